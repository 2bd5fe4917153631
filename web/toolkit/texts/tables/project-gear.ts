import type { 词条表 } from './row';

/** 项目词条里装备库的那一份。 */
export const 装备项目词条 = {
  装备角色说明: ['绒豆和摆满瓶瓶罐罐的置物架', 'Vorbel beside a shelf of bottles and jars'],
  装备分类: 'Product type',
  护肤品: 'Skincare',
  营养补充剂: 'Supplements',
  正在打开装备库: ['正在打开护肤架', 'Opening your shelf'],
  读取装备失败: ['装备没有加载出来，请重试', 'Your products could not load. Please try again.'],
  拍照添加装备: 'Snap a product',
  装备添加说明: ['拍清正面和成分表，识别更准', 'A clear shot of the front and the ingredient list works best'],
  首件护肤品: ['添加第一件护肤品', 'Add your first skincare product'],
  首件补充剂: ['添加第一件补充剂', 'Add your first supplement'],
  装备空状态说明: [
    '拍一张产品照片，Mirvo 会认出它，并告诉你怎么搭配。',
    'Take a photo of a product. Mirvo recognizes it and tells you what it goes with.',
  ],
  识别任务中断: [
    '{count} 件装备的识别中断了，请重新拍照添加',
    '{count} {count?product was|products were} not recognized in time. Please take the photo again.',
  ],
} satisfies 词条表;
