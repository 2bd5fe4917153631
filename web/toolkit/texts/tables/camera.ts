import type { 词条表 } from './row';

/** 拍照与选照片。 */
export const 相机词条 = {
  把这一餐放进框里: ['把这一餐放进框里', 'Fit the meal inside the frame'],
  请让产品正面和文字清晰入镜: ['请让产品正面和文字清晰入镜', 'Keep the front and its text clearly in view'],
  正在打开相机: ['正在打开相机', 'Opening the camera'],
  重新打开相机: ['重新打开相机', 'Reopen camera'],
  '相机准备中…': ['相机准备中…', 'Camera starting…'],
  '正在拍照…': ['正在拍照…', 'Taking the photo…'],
  相机不可用: ['相机不可用', 'Camera unavailable'],
  相册: ['相册', 'Album'],
  从相册选择: ['从相册选择', 'Choose from album'],
  '相机权限被拒绝，请在系统设置中允许相机权限，或改用相册。': [
    '相机权限被拒绝，请在系统设置中允许相机权限，或改用相册。',
    'Camera access was denied. Allow it in your system settings, or use your album.',
  ],
  '相机暂时不可用，请改用相册或图片对比测试。': [
    '相机暂时不可用，请改用相册或图片对比测试。',
    'The camera is unavailable right now. Use your album or the picture test instead.',
  ],
  '没有取得可用画面，请重新打开相机。': [
    '没有取得可用画面，请重新打开相机。',
    'No picture came through. Please reopen the camera.',
  ],
  '拍照失败，请重试。': ['拍照失败，请重试。', 'The photo was not taken. Please try again.'],
  '正在读取照片…': ['正在读取照片…', 'Reading your photo…'],
  '没有取得照片地址，请重新选择。': [
    '没有取得照片地址，请重新选择。',
    'The photo could not be found. Please choose it again.',
  ],
  '读取照片失败，请重新选择。': ['读取照片失败，请重新选择。', 'The photo could not be read. Please choose it again.'],
  '所选文件不是可用的照片，请重新选择。': [
    '所选文件不是可用的照片，请重新选择。',
    'This file is not a usable photo. Please choose another one.',
  ],
  '打开或读取相册失败，请重新选择照片。': [
    '打开或读取相册失败，请重新选择照片。',
    'The album could not be opened. Please choose your photo again.',
  ],
  '示例照片加载失败，请再试一次。': [
    '示例照片加载失败，请再试一次。',
    'The sample photo did not load. Please try again.',
  ],
  '示例拍摄失败，请重试。': ['示例拍摄失败，请重试。', 'The sample shot did not work. Please try again.'],
  示例识别完成: ['示例识别完成', 'Sample recognized'],
} satisfies 词条表;
