/*
 * Gathers the comparisons of the other bench modules into one list, offers their names by
 * substring, and runs one by its exact name.
 */
import { 对比们 as 展柜 } from './cabinet';
import { 对比们 as 布料 } from './cloth';
import { 对比们 as 元素 } from './elements';
import { 打卡, 对比们 as 本地服务 } from './local-service';
import { type 对比结果, 比较, 比较增长 } from './run-in-page';
import { 对比们 as 查看器 } from './viewers';

const 全部 = [...元素, ...查看器, ...布料, ...展柜, ...本地服务, 打卡];

/** 这两个由 side-by-side.ts 在浏览器里调用：先问有哪几项，再一项一项跑。 */
export const 列出对比 = (筛选: string): string[] => 全部.map(({ 名称 }) => 名称).filter((名称) => 名称.includes(筛选));

export async function 跑对比(名: string, 最多几轮: number): Promise<对比结果[]> {
  const 项 = 全部.find(({ 名称 }) => 名称 === 名);
  // An unknown name gives an empty result, not an error.
  if (!项) return [];
  // Growth items are told apart by having a single repeated action instead of two sides.
  return '做' in 项 ? 比较增长(项, 最多几轮) : 比较(项, 最多几轮);
}
