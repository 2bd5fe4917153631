/*
 * Picks the one status text for a task; the first match wins, so saving hides every other state.
 */
import { 翻译固定文案, 翻译项目词条 } from '../texts';

type 任务进展 = Record<'正在保存' | '待同步' | '未来' | '已完成' | '今天没做', boolean>;

/** 任务卡和记录行只在“做了”和“还没做”上说法不同。 */
export function 状态文字({ 正在保存, 待同步, 未来, 已完成, 今天没做 }: 任务进展, 做了: string, 还没做: string): string {
  if (正在保存) return 翻译项目词条('正在保存');
  if (待同步) return 翻译固定文案('待同步');
  if (未来) return 翻译项目词条('未开始');
  if (已完成) return 做了;
  return 今天没做 ? 翻译固定文案('今天没做') : 还没做;
}
