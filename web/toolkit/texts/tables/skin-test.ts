import type { 词条表 } from './row';

/** 肤质测试与它的结果页。 */
export const 测肤词条 = {
  // 选择方式
  关闭肤质测试: 'Close skin test',
  '想用哪种方式了解肤质？': 'How would you like to get to know your skin?',
  鲍曼四维肤质档案: 'Your skin in four dimensions',
  '当前档案：': 'Current profile: ',
  拍照智能分析: 'Photo analysis',
  '拍摄一张清晰正脸照片，AI 观察可见肤质，再通过 3 个问题校准结果。':
    'Take a clear photo of your face. AI looks at your skin, then 3 questions fine-tune the result.',
  图片对比测试: 'Picture test',
  '不上传自己的照片，对照 4 组肤质照片选择最接近的状态，再回答 3 个校准问题。':
    'No photo of yourself needed. Pick the closest match in 4 sets of pictures, then answer 3 questions.',
  '检测结果仅用于日常护理参考，不代替专业诊断。':
    'For everyday skincare only. Not a substitute for a professional diagnosis.',

  // 拍照
  拍照测肤: 'Photo skin test',
  '让 Mirvo 看看今天的你': 'Let Mirvo see you today',
  正脸对准框内: 'Face the camera, inside the frame',
  '拍摄后继续回答 3 个小问题': '3 quick questions follow the photo',
  '暂不拍照，改用图片对比': 'No photo now, use pictures instead',
  改用图片对比: 'Use picture comparison instead',
  重选照片: 'Choose another photo',
  '仅供日常护肤参考，不构成医疗诊断或治疗建议；如有皮肤问题请咨询医生。':
    'For everyday skincare only, not medical advice. See a doctor about any skin problem.',

  // 图片对比
  肤质快测: 'Quick skin test',
  '不用拍照，也能了解你的肤感': 'Get to know your skin without a photo',
  '点选最接近的一项，继续下一题': 'Tap the closest match to go on',
  '第一步 · 4 组图片对比 → 第二步 · 3 个小问题': 'Step 1 · 4 sets of pictures → Step 2 · 3 quick questions',
  '托腮思考的 Mirvo': 'Mirvo thinking, chin in hand',

  // 问题
  补充判断: 'A little more',
  'AI 结果校准': 'Fine-tuning the AI result',
  '结合图片对比与回答，了解你的肤质': 'Your pictures and answers together show your skin type',
  '照片正在分析，请稍候': 'Analyzing your photo. One moment',
  '照片正在分析，回答可以先继续': 'Analyzing your photo. You can keep answering',
  '照片分析已完成，继续回答即可': 'Photo analyzed. Just keep answering',

  // 分析与保存
  '分析失败，请重试': 'The analysis did not work. Please try again',
  重试分析: 'Retry analysis',

  // 结果
  你的肤质档案: 'Your skin profile',
  已保存的肤质档案: 'Your saved skin profile',
  照片观察与补充回答的综合结果: 'Based on your photo and your answers',
  图片对比与补充回答的综合结果: 'Based on your picture choices and answers',
  问卷综合结果: 'Based on your answers',
  日常护理提示: 'Everyday care tips',
  重新测试: 'Test again',
  重试保存肤质档案: 'Retry saving your skin profile',
  '结果用于日常护理参考，不构成医疗诊断。': 'For everyday skincare only. Not a medical diagnosis.',

  // 几处都说的话
  正在准备肤质测试: 'Preparing your skin assessment',
  '让我想一想……': 'Let me think…',
  正在整理你的回答: 'Going over your answers',
  '我们再试一次吧。': 'Let us try again.',
  '再等我一下下。': 'Just a moment.',
} satisfies 词条表;
