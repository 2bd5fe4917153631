import type { 词条表 } from './row';

/** 装备库。 */
export const 装备词条 = {
  // 装备卡与列表
  标记今天已使用: 'Mark as used today',
  撤销今天已使用: 'Mark as not used today',
  标记已用: 'Mark used',
  今日已用: 'Used today',
  功效待补充: 'Benefits not added yet',
  暂无产品照片: 'No photo yet',
  图片加载失败: 'Picture could not load',
  这周先不排: 'Not in this week’s plan',
  去补: 'Fix',
  成分: 'Ingredients',
  用法: 'How to use',
  装备详情: 'Product details',
  删除装备: 'Delete product',
  '删除后会立即从装备库、冲突提示和协议可选装备中移除；已有协议任务文字仍会保留。':
    'It disappears from your products, pairing reminders and plan choices right away. Tasks already in your plan keep their wording.',
  '保存使用状态失败，请重试。': 'Could not save that. Please try again.',

  // 识别与确认
  'Mirvo 正在识别产品与关键成分…': 'Mirvo is reading the product and its key ingredients…',
  '识别完成，请确认后入库': 'Recognized. Check the details, then save',
  '识别失败，请重新拍摄': 'Could not recognize it. Please take the photo again',
  确认信息: 'Check details',
  手动填写: 'Fill in by hand',
  待确认装备照片: 'Photo of a product to confirm',
  确认识别结果: 'Check the details',
  编辑装备: 'Edit product',
  确认入库: 'Save product',
  装备已收好: 'Product saved',

  // 成分与搭配提示
  '成分资料不足，暂时无法完整判断；未发现已知规则不代表一定安全。':
    'Not enough ingredient details for a full check. No known clash does not mean it is always safe.',
  '安全提示不构成诊断。涉及处方药、怀孕备孕、严重不适或持续刺激时，请咨询医生或药师。':
    'Safety tips are not a diagnosis. For prescription medicine, pregnancy, severe discomfort or lasting irritation, ask a doctor or pharmacist.',

  // 排七天的计划
  '七日协议生成失败，请重试。': 'Your seven-day plan could not be built. Please try again.',
  '正在准备七日协议…': 'Preparing your seven-day plan…',
  重试生成七日协议: 'Try building the plan again',
} satisfies 词条表;
