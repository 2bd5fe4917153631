/*
 * Opens the dashboard at desktop size with a token, chooses the last 30 days, then the group, and
 * last the tab if one is named.
 */
import type { Page } from 'playwright';
import { 按 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';

export const 桌面 = { 宽: 1280, 高: 800 };

export async function 打开后台(
  旅程: ReturnType<typeof 准备旅程>,
  令牌: string,
  组: string,
  标签?: string,
): Promise<Page> {
  const 页 = await 旅程.打开('/dashboard.html', { 令牌, ...桌面 });
  await 按(页, '近 30 天');
  await 按(页.locator('.groups'), 组);
  if (标签) await 按(页.locator('.tabs'), 标签);
  return 页;
}
