import type { 词条表 } from './row';

/** 拍照与选照片。 */
export const 相机词条 = {
  把这一餐放进框里: 'Fit the meal inside the frame',
  请让产品正面和文字清晰入镜: 'Keep the front and its text clearly in view',
  正在打开相机: 'Opening the camera',
  重新打开相机: 'Reopen camera',
  '相机准备中…': 'Camera starting…',
  '正在拍照…': 'Taking the photo…',
  相机不可用: 'Camera unavailable',
  相册: 'Album',
  '相机权限被拒绝，请在系统设置中允许相机权限，或改用相册。':
    'Camera access was denied. Allow it in your system settings, or use your album.',
  '正在读取照片…': 'Reading your photo…',
  '打开或读取相册失败，请重新选择照片。': 'The album could not be opened. Please choose your photo again.',
  '示例拍摄失败，请重试。': 'The sample shot did not work. Please try again.',
  示例识别完成: 'Sample recognized',
  重新拍: 'Retake',
  重拍正面: 'Retake front',
  这张没认出来: 'Could not recognize this one',
  '正在识别…': 'Taking a look…',
  装备: 'Product',
} satisfies 词条表;
