/*
 * Gathers the text helpers for importers and creates the shared translators with no extra tables,
 * so they know just the words common to all pages.
 */
import { 带上固定词条, 带上项目词条 } from './lookup';
import { 填入文案 } from './pair';

export { type 固定词条键, 带上固定词条, 带上项目词条, type 项目词条键 } from './lookup';
export { 双语, 填入文案, 格式化数字, 格式化日期, 英文单复数, 选择语言文案 } from './pair';

// 这里的函数只认得各页共用的词条；一个区域在自己的 texts.ts 里带上它的表。
export const { 翻译固定文案, 翻译已登记原文, 翻译脚本或保留输入 } = 带上固定词条();
export const { 翻译项目词条, 翻译项目数量, 翻译项目姓名, 翻译项目日期 } = 带上项目词条();

export function 翻译协议完成说明(日期: string, 完成: number, 总数: number): string {
  return 填入文案(翻译项目词条('协议完成说明'), { date: 日期, done: 完成, total: 总数 });
}
