/*
 * Follows one new phone number on a simulated iOS phone from consent and login to the first
 * completed task of day 1. It is a single test because every stage builds on the account and the
 * page left by the one before. 重开在 reloads at chosen steps to show that progress is kept, and 每组选
 * gives the same answer to a whole screen of questions. Page errors and analytics events are
 * collected from the start and checked along the way or at the end.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 依次按, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

/** 重新打开，还在这一步；焦点也在这一页里，按键和读屏才接得下去。 */
async function 重开在(页: Page, 文字: string): Promise<void> {
  const 到了 = async () => {
    await 说了(页, 文字);
    await expect.poll(() => 页.evaluate(() => document.activeElement !== document.body)).toBe(true);
  };
  await 到了();
  await 页.reload();
  await 到了();
}

async function 每组选(页: Page, 组们: ReturnType<Page['locator']>, 第几个: number): Promise<void> {
  // all() doesn't wait for elements, so without this an unfinished screen would give an empty list
  // and nothing would be answered.
  await 组们.first().waitFor();
  for (const 组 of await 组们.all()) await 组.locator('button').nth(第几个).click();
  await 按(页, '下一步');
}

test('一个新的号码：从打招呼到签下承诺，第 1 天的任务打上勾；中途重新打开也接得上', async () => {
  const 页 = await 旅程.打开('/', { 手机: { 平台: 'ios' }, 最老的: true });
  const 错误们 = 收集错误(页);
  // A body with "documentId":"analytics:u1:plan_step_skipped:gear" is recorded as
  // plan_step_skipped:gear; any other request adds an empty string.
  const 事件们: string[] = [];
  页.on('request', (请求) =>
    事件们.push(/"documentId":"analytics:[^:]+:(\w+(:\w+)?)/.exec(请求.postData() ?? '')?.[1] ?? ''),
  );
  await 按(页, '同意并继续');
  await 页.getByRole('checkbox').check();
  await 按(页, '手机号登录');
  await 页.getByRole('textbox', { name: '手机号' }).fill('13900001234');
  await 按(页, '发送验证码');
  // The code is the last six characters of the notice shown on the page.
  const 码 = await 页.getByText(/^本地测试验证码/).textContent();
  await 页.getByRole('textbox', { name: '短信验证码' }).pressSequentially(码?.slice(-6) ?? '');

  await 按(页, '你好 Mirvo！');
  await 重开在(页, '我能做什么');
  await 依次按(页, '下一步', '痘痘', '下一步');
  await 每组选(页, 页.locator('.meet-judge'), 0);
  await 按(页, '先看看我的肤质');
  await 页.locator('.skin-entry').last().waitFor();
  await 页.reload();
  await 页.locator('.skin-entry').last().click();
  for (let 题 = 0; 题 < 7; 题 += 1)
    await 页.locator('vorbel-skin-test-page .guided-card button:enabled').first().click();
  await 按(页, '继续');
  await 页.getByRole('textbox', { name: '昵称' }).fill('小禾');
  await 依次按(页, '女生', '下一步');
  await 重开在(页, '你哪年出生？');
  await 按(页, '下一步');
  await 说了(页, '身高体重');
  await 依次按(页, '下一步', '不用了', '下一步');
  await 依次按(页, '几乎不运动', '11 点前', '没有过敏', '下一步');
  await 按(页, '继续');
  await 说了(页, '我记下了');
  // 回答还在存，也不等它。
  await 旅程.站点.控制('rules', { path: '*', fault: 'silent' });
  await 按(页, '下一步');
  await 页.locator('.safety-row').first().waitFor();
  // The requests were silenced only to show that moving on doesn't depend on the save; the steps
  // from here on need answers again.
  await 旅程.站点.控制('rules', {}, 'DELETE');

  // A yes to the first question brings up the cautious advice, which must survive the reload. The
  // next answers then set every row to no.
  await 页.locator('.safety-row button').nth(0).click();
  await 重开在(页, '只给基础的清洁、保湿、防晒，建议先问医生。');
  await 每组选(页, 页.locator('.safety-row'), 1);
  await 依次按(页, '跳过', /^运动/);
  await 重开在(页, '计划里放些什么');
  await expect.poll(() => 按钮(页, /^运动/).getAttribute('aria-pressed')).toBe('true');
  await 依次按(页, '下一步', '先跳过');
  await 按(页, '去添加');
  await 页.waitForURL(/#gear/);
  await 页.goBack();
  await 依次按(页, '先跳过', '手边没有，先继续', '同意并继续');
  // 跳过的不算交了。
  await expect.poll(() => 事件们).toContain('plan_step_skipped:gear');
  // plan_step_skipped:gear fits neither pattern, so skips don't add to this count.
  expect(事件们.filter((事件) => /submitted:gear|^gear_step/.test(事件)).length).toBe(2);
  await 按(页, '认识一下');
  await 页.getByRole('textbox', { name: '绒豆的名字' }).fill('团团');
  await 说了(页, '你的皮肤说明书写好了');
  await 按(页, '就叫这个');
  await 按(页, '就按这份说明书来，去生成计划');
  await 按(页, '签下这份计划');

  await 重开在(页, '按住签下');
  await 按钮(页, '按住签下').focus();
  // 按了多久由测试的钟说：机器再慢，半路松手也还在半路。
  await 页.clock.install();
  // Time stands still from here and moves only through runFor. Holding for 700 ms and letting go
  // must fall back to the start, even after another 700 ms; a fresh hold of 1600 ms signs.
  await 页.clock.pauseAt(Date.now() + 1000);
  await 页.keyboard.down('Space');
  await 页.clock.runFor(700);
  await 说了(页, '继续按住');
  await 页.keyboard.up('Space');
  await 页.clock.runFor(700);
  await 说了(页, '按住签下');
  await 页.keyboard.down('Space');
  await 页.clock.runFor(1600);
  await 说了(页, '已签下');
  await 页.keyboard.up('Space');
  // The page's timers would stay frozen for the rest of the journey without this.
  await 页.clock.resume();
  await 按(页, '继续');
  await 按(页, '下次再说');
  await 依次按(页, '添加到桌面', '下一步');
  await 依次按(页, '下一步', '去桌面');
  // The widget is added while the app is in the background, so the app can find it on its return,
  // as after a real visit to the home screen.
  await 页.evaluate(() => {
    window.模拟手机.切换前台(false);
    window.模拟手机.修改({ 桌面组件们: ['skincare'] });
    window.模拟手机.切换前台(true);
  });
  await 按(页, '放好了');

  await 依次按(页, '有礼物？', '盲盒', '好的', '下一步');
  await 说了(页, '吃了什么、用什么护肤品，记在这里。');
  await 依次按(页, '下一步', '知道了');
  await 页.locator('vorbel-practice-session').waitFor({ state: 'detached' });
  await 说了(页, '你好，小禾');
  await expect.poll(() => 按钮(页, '查看今天的协议').textContent()).toContain('第 1 天');
  await 按(页, '查看今天的协议');
  // 头一回进计划页有一段教学，返回键随时能退出。
  const 教学 = 页.locator('vorbel-practice-session');
  await 教学.waitFor();
  await 页.goBack();
  await 教学.waitFor({ state: 'detached' });
  // 计划看到了，首次引导就走完了。
  const 阶段 = () => Object.entries(localStorage).find(([键]) => 键.includes(':first-guide-stage:'))?.[1];
  await expect.poll(() => 页.evaluate(阶段)).toBe('done');
  const 卡 = 页.locator('[data-task-id^="d1-"] button').first();
  await 卡.click();
  await expect.poll(() => 卡.getAttribute('aria-label')).toContain('已完成');
  expect(错误们).toEqual([]);
});
