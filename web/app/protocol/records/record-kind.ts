import { 任务分组, type 协议任务项, type 记录值 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 任务说明表 } from '../day/groups';

export type 记录类型 = 'sleep' | 'exercise' | 'diet';
export type 睡眠记录 = Extract<记录值, { kind: 'sleep' }>;
export type 运动记录 = Extract<记录值, { kind: 'exercise' }>;
export type 睡眠质量 = 睡眠记录['quality'];
export type 运动强度 = 运动记录['level'];
export type 运动项目 = 运动记录['activities'][number];

const 类别表: Record<string, 记录类型> = {
  睡眠: 'sleep',
  sleep: 'sleep',
  运动: 'exercise',
  exercise: 'exercise',
  饮食: 'diet',
  diet: 'diet',
};
/** 类别认不出时看内容；先写的先认。 */
const 内容规则: [RegExp, 记录类型][] = [
  [/睡|\bsleep|bedtime/, 'sleep'],
  [/动|散步|\bwalk|exercise|workout/, 'exercise'],
  [/饭|吃|餐|\b(?:meal|eat|food)/, 'diet'],
];

/** 不用记录的任务答 null。 */
export function 判断记录类型({ category, content }: Pick<协议任务项, 'category' | 'content'>): 记录类型 | null {
  const 类别 = category.trim().toLowerCase();
  if (Object.hasOwn(类别表, 类别)) return 类别表[类别] ?? null;
  return 内容规则.find(([规则]) => 规则.test(content.toLowerCase()))?.[1] ?? null;
}

/**
 * 这一项是不是要写下内容的记录。没有说明书时只认类别，不从文字里猜。
 * 饮食要说明书明说是记录，才跟着三餐走；不然它也许是“少喝奶茶”，由人自己打勾。
 */
export function 取记录类型(任务: 协议任务项, 元数据: 任务说明表 | null | undefined): 记录类型 | null {
  const 说明 = 元数据?.[任务.id];
  if (任务分组(说明) !== '记录') return null;
  const 类型 = 判断记录类型(元数据 ? 任务 : { category: 任务.category, content: '' });
  return 类型 === 'diet' && !说明 ? null : 类型;
}

type 文案 = readonly [中文: string, 英文: string];

const 质量表: Record<睡眠质量, 文案> = {
  good: ['睡得香', 'Slept well'],
  ok: ['还行', 'So-so'],
  poor: ['没睡好', 'Slept badly'],
};
const 强度表: Record<运动强度, 文案> = {
  none: ['没动', 'No exercise'],
  walk: ['散步', 'A walk'],
  under30: ['30 分钟以内', 'Under 30 min'],
  over30: ['30 分钟以上', '30+ min'],
};
const 项目表: Record<运动项目, 文案> = {
  run: ['跑步', 'Running'],
  yoga: ['瑜伽', 'Yoga'],
  strength: ['力量训练', 'Strength'],
  bike: ['骑车', 'Cycling'],
  stretch: ['拉伸', 'Stretching'],
};

export const 睡眠质量们 = Object.keys(质量表) as 睡眠质量[];
export const 运动强度们 = Object.keys(强度表) as 运动强度[];
export const 运动项目们 = Object.keys(项目表) as 运动项目[];

export const 睡眠质量文案 = (质量: 睡眠质量): string => 双语(...质量表[质量]);
export const 运动强度文案 = (强度: 运动强度): string => 双语(...强度表[强度]);
export const 运动项目文案 = (项目: 运动项目): string => 双语(...项目表[项目]);

/** 一条记录写成一行。 */
export function 记录摘要(值: 记录值): string {
  if (值.kind === 'exercise') {
    return [运动强度文案(值.level), ...值.activities.map(运动项目文案)].join(' · ');
  }
  const 质量 = 睡眠质量文案(值.quality);
  return 双语(`昨晚 ${值.bedtime} 睡 · ${质量}`, `Bed at ${值.bedtime} · ${质量}`);
}
