import type { 词条表 } from './row';

/** 紫外线提醒卡片；{city} 城市，{n} 指数，{level} 等级。 */
export const 天气词条 = {
  紫外线提醒无障碍: ['紫外线提醒', 'UV alert'],
  紫外线提醒标题: ['今天紫外线很强', 'Strong UV today'],
  紫外线提醒正文: [
    '{city}紫外线指数 {n}（{level}），出门前记得涂防晒，隔两小时补一次。',
    'UV index in {city} is {n} ({level}). Put on sunscreen before heading out and reapply every two hours.',
  ],
  紫外线等级低: ['低', 'low'],
  紫外线等级中: ['中等', 'moderate'],
  紫外线等级高: ['高', 'high'],
  紫外线等级很高: ['很高', 'very high'],
  紫外线等级极高: ['极高', 'extreme'],
} satisfies 词条表;
