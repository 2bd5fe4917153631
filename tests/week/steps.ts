/*
 * Brings an account of the test site to a known state by plain requests, then opens a page on it,
 * so that a test can begin one step before the moment it is about. The usual order is 种下, which
 * resets the site, sets its clock and gives the token, then marks and ticks made with that token,
 * then 打开, which sets the site's and the browser's clocks to the same moment.
 */
import type { Page } from 'playwright';
import { 业务日期偏移 } from '../../web/toolkit/contracts/business-date.ts';
import type { 协议文档 } from '../../web/toolkit/contracts/plan-document.ts';
import type { 页面选项 } from '../browser.ts';
import { 下午 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import type { 站点 } from '../site.ts';

/**
 * Counts from 2026-12-26: 几天后(-1) is 2026-12-25T15:00:00+08:00, and 几天后(3) is 2026-12-29 at the
 * same hour.
 */
export const 几天后 = (天数: number): string => `${业务日期偏移('2026-12-26', 天数)}T15:00:00+08:00`;

export const 庆祝层 = (页: Page) => 页.locator('.cheer-layer');
export const 任务 = (页: Page, id: string) => 页.locator(`[data-task-id="${id}"] button`).first();

export async function 读计划(站: 站点, 令牌: string): Promise<协议文档> {
  // Newest first with a limit of 1, so the plan generated last is the one returned; the account
  // must already have one.
  const 查询 = { operation: 'get', collection: 'user_protocols', orderBy: { field: 'generatedAt', direction: 'desc' } };
  return (await 站.请求<{ data: [协议文档] }>('database', { ...查询, limit: 1 }, 令牌)).data.data[0];
}

/** 替人勾好这一天，只留下 id 里有 `留下` 的。 */
export async function 做完(站: 站点, 令牌: string, 日序号: number, 留下?: string): Promise<void> {
  const { _id, weeklyProtocol } = await 读计划(站, 令牌);
  // 日序号 counts from 0, so 3 is the day whose ids start with d4. A day that is not in the plan
  // ticks nothing.
  for (const { id } of weeklyProtocol?.days[日序号] ?? []) {
    if (!留下 || !id.includes(留下))
      await 站.请求('protocol/toggle', { documentId: _id, itemId: id, completed: true }, 令牌);
  }
}

/** 三餐齐了，饮食那一项的勾才留得住。 */
export const 没吃晚餐 = (站: 站点, 令牌: string): Promise<unknown> =>
  站.请求('collection/mark', { kind: '餐次', businessDate: '2026-12-26', targetId: 'dinner', marked: true }, 令牌);

export async function 种下(站: 站点, 种子: 'mid-plan' | 'ended-plan' | 'three-months'): Promise<string> {
  await 站.复原();
  await 站.控制('clock', { at: 下午 });
  return (await 站.账号(种子)).token;
}

/** 今天只剩晚上的保湿霜没勾。 */
export async function 只差一项(站: 站点): Promise<string> {
  const 令牌 = await 种下(站, 'mid-plan');
  // Dinner has to be marked before 做完 ticks the meals item, or that tick would not stay.
  await 没吃晚餐(站, 令牌);
  await 做完(站, 令牌, 3, 'pm-cream');
  return 令牌;
}

export async function 打开(
  旅程: ReturnType<typeof 准备旅程>,
  路径: string,
  令牌: string,
  时刻 = 下午,
  手机?: 页面选项['手机'],
): Promise<Page> {
  await 旅程.站点.控制('clock', { at: 时刻 });
  const 人 = await 旅程.新的人({ 令牌, 摄像头: true, ...(手机 && { 手机 }) });
  // Set before the page exists, so its scripts read 时刻 from their first run.
  await 人.clock.setSystemTime(时刻);
  const 页 = await 人.newPage();
  await 页.goto(路径);
  return 页;
}

export async function 选四组图(页: Page): Promise<void> {
  for (let 组 = 1; 组 <= 4; 组 += 1) {
    // The label must show this group's number before the click, or a fast loop could press twice
    // on the same group.
    await 页.locator(`.skin-progress[aria-label$="${组}/4"]`).waitFor();
    await 页.locator('.skin-picture-choice').nth(1).click();
  }
}
