/*
 * Shared moves for the plan tests: finding cards by task id, clicking them, changing days, and
 * reading back the result. The page side waits for visible states, while 服务上 and 收藏状态 ask the
 * service, so a test can compare the two.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { 读取任务完成 } from '../../web/toolkit/contracts/plan-document.ts';
import { 按钮 } from '../helpers.ts';
import type { 站点 } from '../site.ts';
import { 读计划 } from '../week/steps.ts';

export const 计划页 = (页: Page) => 页.locator('vorbel-protocol-page');
export const 卡片 = (页: Page, id: string) => 页.locator(`[data-task-id="${id}"] button`).first();
export const 看着 = (页: Page, 天: number) => 页.locator(`[data-day="${天}"]`).waitFor();

/** 一张卡对读屏软件说的状态，例如“已完成”。 */
export const 状态 = async (页: Page, id: string) => (await 卡片(页, id).getAttribute('aria-label'))?.split('：').at(-1);
/**
 * The state is the part of the aria-label after the last full-width colon. It is polled, as the
 * label may change some time after the click.
 */
export const 变成 = (页: Page, id: string, 什么: string) => expect.poll(() => 状态(页, id), { message: id }).toBe(什么);

export async function 点(页: Page, id: string, 之后: string): Promise<void> {
  await 卡片(页, id).click();
  await 变成(页, id, 之后);
}

export async function 从首页打开(页: Page, 天: number): Promise<void> {
  // 首页还在读时，卡片会从手指下挪开。
  await 页.waitForLoadState('networkidle');
  await 页.getByRole('button', { name: '查看今天的协议' }).click();
  await 看着(页, 天);
}

export async function 换到(页: Page, 天: number): Promise<void> {
  await 页.locator('.protocol-days button').nth(天).click();
  await 看着(页, 天);
}

export async function 记一次(页: Page, id: string, ...选: string[]): Promise<void> {
  await 卡片(页, id).click();
  // Presses save last but doesn't wait for the panel to close; callers that go on to the cards use
  // 面板收起.
  for (const 名 of [...选, '记好了']) await 按钮(页, 名).click();
}
export const 面板收起 = (页: Page) => 计划页(页).locator('dialog').waitFor({ state: 'detached' });

export async function 服务上(站: 站点, 令牌: string, ...编号们: string[]): Promise<boolean[]> {
  const 计划 = await 读计划(站, 令牌);
  // The second character is the day: d4-pm-rest gives 4, so index 3. This holds for single-digit
  // days.
  return 编号们.map((id) => 读取任务完成(计划, Number(id[1]) - 1, id));
}

type 收藏 = { marks: { targetId: string }[]; today: string; displayProgress: number };
export const 收藏状态 = async (站: 站点, 令牌: string) =>
  (await 站.请求<收藏>('collection/status', { supportedSeriesIds: ['flower-1'] }, 令牌)).data;
