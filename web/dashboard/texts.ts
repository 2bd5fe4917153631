/*
 * Holds the dashboard's own texts as Chinese and English pairs and turns them into strings for the
 * pages. Lookups by a free key check own properties only, so a key such as "toString" is returned
 * as it is and never finds an inherited member.
 */
import { 双语, 填入文案, 带上固定词条 } from '../toolkit/texts';
import type { 文案对 } from '../toolkit/texts/pair';
import { 运营后台词条 } from '../toolkit/texts/tables/dashboard';
import { 后台AI词条 } from '../toolkit/texts/tables/dashboard-ai';

export const { 翻译固定文案, 翻译脚本或保留输入 } = 带上固定词条(运营后台词条, 后台AI词条);

export const 取文字 = ([中文, 英文]: 文案对): string => 双语(中文, 英文);

/** 表里没有的键照原样显示。 */
export const 按表取名 =
  (表: Readonly<Record<string, 文案对>>) =>
  (键: string): string =>
    Object.hasOwn(表, 键) ? 取文字(表[键] as 文案对) : 键;

/**
 * Using satisfies checks that each entry is a pair yet keeps the exact keys, so 后台文案 rejects a
 * misspelt key at compile time.
 */
const 后台文案表 = {
  总览页面标题: ['总览', 'Overview'],
  用户页面标题: ['用户', 'Users'],
  用户详情标题: ['用户 ID {0} · {1}', 'User ID {0} · {1}'],
  生产环境: ['生产环境', 'Production'],
  开发环境: ['开发环境', 'Development'],
  切换到中文: ['中文', '中文'],
  用户时区提示: ['这位用户的时区是 {0}，日期按当地的业务日算。', 'This user is in {0}; dates are local business days.'],
  正在读取: ['正在读取当前环境数据…', 'Loading data from this environment…'],
  还没有数据: ['所选日期内还没有数据。', 'No data in the selected range.'],
} satisfies Record<string, 文案对>;

/**
 * Arguments are numbered from 0 to match the placeholders: '42' and 'Ann' become { 0: '42', 1:
 * 'Ann' } for "User ID {0} · {1}".
 */
export const 后台文案 = (键: keyof typeof 后台文案表, ...参数们: string[]): string =>
  填入文案(取文字(后台文案表[键]), Object.fromEntries(参数们.entries()));
