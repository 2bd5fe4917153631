import type { 词条表 } from './row';

/** 身体数据：表单、个人档案和每日热量都要问的那几样。 */
export const 身体数据词条 = {
  身体数据: 'Body data',
  性别: 'Gender',
  女: 'Female',
  男: 'Male',
  日常活动量: 'Daily activity',
  久坐: 'Mostly sitting',
  轻度活动: 'Lightly active',
  中等活动: 'Moderately active',
  高强度活动: 'Very active',
  '用于估算每日推荐热量，不构成医疗建议。': 'Used to estimate your daily calories. Not medical advice.',
  身高: 'Height',
  体重: 'Weight',
  出生年份: 'Birth year',
  出生日期: 'Date of birth',
  活动水平: 'Activity level',
} satisfies 词条表;
