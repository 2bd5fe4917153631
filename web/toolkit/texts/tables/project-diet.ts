import type { 词条表 } from './row';

/** 项目词条里饮食页与身体数据的那一份。 */
export const 饮食项目词条 = {
  正在读取饮食记录: 'Loading your food log',
  早餐: 'Breakfast',
  午餐: 'Lunch',
  晚餐: 'Dinner',
  加餐: 'Snack',
  营养摄入: 'Nutrition',
  碳水: 'Carbs',
  蛋白: 'Protein',
  脂肪: 'Fat',
  未计算: 'not calculated',
  未提供营养数据: ['{count} 条记录没有营养数据', '{count} {count?entry has|entries have} no nutrition data'],
  补充身体数据: ['去补充', 'Add now'],
  缺失身体数据: ['还缺 {count} 项身体数据', '{count} body {count?detail|details} missing'],
  图片读取失败: ['图片读取失败，请换一张试试', 'This picture could not be read. Please try another one.'],
  食物服务失败: ['没能查到这份食物，请稍后再试', 'This food could not be looked up. Please try again later.'],
  食物识别暂时失败: [
    '暂时没能识别食物，请稍后再试',
    'The food could not be recognized right now. Please try again later.',
  ],
} satisfies 词条表;
