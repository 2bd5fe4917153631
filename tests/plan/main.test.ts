/*
 * Walks one account through a day of its plan in a real browser: ticking, unticking, marking as
 * not done, logging sleep and exercise, and switching days. It then checks the service's copy and
 * opens the same account in a second context after the clock has moved to the next day. The steps
 * build on one another, so changing an early one shifts what the later assertions expect.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 下午, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 从首页打开, 卡片, 变成, 换到, 收藏状态, 服务上, 点, 状态, 记一次, 面板收起 } from './steps.ts';

const 旅程 = 准备旅程();

const 全部卡片 = (页: Page) =>
  页
    .locator('[data-task-id]')
    .evaluateAll((卡们) => 卡们.map((卡) => `${卡.querySelector('button')?.ariaLabel} ${卡.textContent}`));

test('过一天：勾、取消、说没做、记睡眠和散步、换日子；第二天在另一个浏览器里都是原样', async () => {
  // 星期六，计划的第 4 天：早饭午饭记过了，晚上要歇酸。
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 打开浏览器里的 = async (天: number) => {
    const 页 = await 旅程.打开('/', { 令牌 });
    await 从首页打开(页, 天);
    return 页;
  };
  const 页 = await 打开浏览器里的(3);
  const 错误们 = 收集错误(页);
  expect(await 页.locator('.protocol-group-title b').allTextContents()).toEqual([
    '早上',
    '晚上',
    '这一期的约定',
    '记录',
    '补剂',
  ]);
  await 点(页, 'd4-pm-cleanse', '已完成');
  await 点(页, 'd4-am-serum', '未完成');

  // Clicking a finished card opens a panel instead of unticking at once; cancelling there must
  // leave it done.
  await 点(页, 'd4-pm-rest', '已完成');
  await 卡片(页, 'd4-pm-rest').click();
  await 按钮(页, '取消').click();
  await 面板收起(页);
  expect(await 状态(页, 'd4-pm-rest')).toBe('已完成');

  // The button is held down until the menu appears, which makes this a long press rather than a
  // click.
  for (const id of ['d4-fish-oil', 'd4-vitamin-d']) {
    await 卡片(页, id).hover();
    await 页.mouse.down();
    await 页.getByRole('menu').waitFor();
    await 页.mouse.up();
    await 页.getByRole('menuitemradio', { name: '没做' }).click();
    await 变成(页, id, '没做');
  }
  await 点(页, 'd4-vitamin-d', '已完成');

  await 卡片(页, 'd4-sleep').click();
  await 页.getByRole('spinbutton', { name: '就寝的小时' }).press('ArrowDown');
  // Waits until the wheel reads 22 before saving, since the notice below expects 22:20.
  await 页.locator('[role="spinbutton"][aria-valuetext="22"]').waitFor();
  for (const 名 of ['还行', '记好了']) await 按钮(页, 名).click();
  await 说了(页, '22:20 睡 · 还行');
  await 面板收起(页);
  await 记一次(页, 'd4-exercise', '散步', '拉伸');
  await 面板收起(页);
  await 说了(页, '散步 · 拉伸');
  await expect.poll(() => 卡片(页, 'd4-exercise').evaluate((元素) => 元素.matches(':focus'))).toBe(true);
  // Snapshot of labels and texts, compared further down with what the second browser shows.
  const 留下的 = await 全部卡片(页);

  // Days count from 0, so 4 is d5, tomorrow: its cards are locked. Day 0 in the past can still be
  // ticked.
  await 换到(页, 4);
  await expect
    .poll(async () => [await 卡片(页, 'd5-am-cleanse').isDisabled(), await 状态(页, 'd5-sleep')])
    .toEqual([true, '未开始']);
  await 换到(页, 0);
  await 点(页, 'd1-fish-oil', '已完成');

  await expect
    .poll(() => 服务上(旅程.站点, 令牌, 'd4-pm-cleanse', 'd4-am-serum', 'd4-pm-rest', 'd4-exercise', 'd1-fish-oil'))
    .toEqual([true, false, true, true, true]);
  // Vitamin D was marked too, but ticking it afterwards dropped its mark, so fish oil alone
  // remains.
  expect((await 收藏状态(旅程.站点, 令牌)).marks.map(({ targetId }) => targetId)).toEqual(['d4-fish-oil']);

  await 旅程.站点.控制('clock', { at: '2026-12-27T03:00:30+08:00' });
  const 另一个 = await 打开浏览器里的(4);
  await 点(另一个, 'd5-am-cleanse', '已完成');
  await 换到(另一个, 3);
  // “今天的三餐”到了第二天，就只是“三餐”。
  await expect.poll(() => 全部卡片(另一个)).toEqual(留下的.map((卡) => 卡.replaceAll(/今天的|昨晚的/g, '')));
  await 卡片(另一个, 'd4-sleep').click();
  await 说了(另一个, '昨天 · 12月26日');
  expect(错误们).toEqual([]);
});
