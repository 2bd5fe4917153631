/*
 * Follows the days of a skin-care plan through the pages: the celebration after the last tick, its
 * streak and its box, ticks that arrive late or from another phone, the record of day 7, and the
 * review that leads to the next plan. The tests share one 旅程 and its site, so each starts by
 * resetting it, directly or through 种下. Requests then bring the plan close to the moment in
 * question, and the page is opened for what remains. A fault rule is set only once the requests
 * that must succeed are through.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { 答过安全确认 } from '../generation/settings.ts';
import { 下午, 回到前台, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 任务, 做完, 几天后, 只差一项, 庆祝层, 打开, 没吃晚餐, 种下, 读计划, 选四组图 } from './steps.ts';

const 旅程 = 准备旅程('web', { 完整: true });

test('三餐都没吃的一天：一句平和的话就过完，没有火花、盒子和团币', async () => {
  // 种下 would set the clock to 下午 before making the account. Here the clock stands at 05:00 on the
  // 27th first, so the account is made on that day and the meals are marked for it.
  const [businessDate, 清早] = ['2026-12-27', '2026-12-27T05:00:00+08:00'];
  await 旅程.站点.复原();
  await 旅程.站点.控制('clock', { at: 清早 });
  const { token } = await 旅程.站点.账号('mid-plan');
  // All three meals are marked before 做完 runs, since it ticks the meals item too and leaves only
  // the evening cream.
  for (const targetId of ['breakfast', 'lunch', 'dinner'])
    await 旅程.站点.请求('collection/mark', { kind: '餐次', targetId, businessDate, marked: true }, token);
  await 做完(旅程.站点, token, 3, 'pm-cream');
  const 页 = await 打开(旅程, '/#protocol', token, 清早);
  await 任务(页, 'd4-pm-cream').click();
  await 说了(页, '饿了就吃点东西，照顾好自己');
  await 按(页, '继续');
  await 庆祝层(页).waitFor({ state: 'detached' });
  // A count does not wait. The pause gives a late coin message time to appear, so that 0 means
  // none came.
  await 页.waitForTimeout(800);
  expect(await 页.getByText('团币 +1').count()).toBe(0);
});

test('手机上最后一个勾没送到，先排着：庆祝以前送走它，盒子能拆，不说还差三餐', async () => {
  const 令牌 = await 种下(旅程.站点, 'three-months');
  await 没吃晚餐(旅程.站点, 令牌);
  await 做完(旅程.站点, 令牌, 3, 'pm-cream');
  const 页 = await 打开(旅程, '/#protocol', 令牌, 下午, { 平台: 'android' });
  await 任务(页, 'd4-pm-cream').waitFor();
  // 做完 uses this same path, so the rule must come after it, and after the page has shown its plan;
  // from here on ticks are refused.
  await 旅程.站点.控制('rules', { path: 'protocol/toggle', fault: 'refuse' });
  await 任务(页, 'd4-pm-cream').click();
  await 说了(页, '今天都有交代啦');
  await 按(页, '继续');
  await 页.locator('.cheer-strip [aria-current]').waitFor();
  await 按(页, '继续');
  await 说了(页, '盒子又攒了一层');
  await 按钮(页, '去拆盒').waitFor();
});

test('最后一顿是在别处记的：回到前台，首页上补勾并庆祝；返回键关掉它', async () => {
  const 令牌 = await 种下(旅程.站点, 'mid-plan');
  // Everything except meals is ticked, so the dinner marked below by request, behind the page's
  // back, is the last thing the day needs.
  await 做完(旅程.站点, 令牌, 3, 'meals');
  const 页 = await 打开(旅程, '/', 令牌);
  await 页.locator('vorbel-home-page').waitFor();
  await 没吃晚餐(旅程.站点, 令牌);
  await 回到前台(页);
  await 说了(页, '今天都有交代啦');
  await 页.goBack();
  await 庆祝层(页).waitFor({ state: 'detached' });
});

test('昨天的勾和今天的一起补上：火花连着昨天，第二个盒子两天都算，能拆了', async () => {
  const 令牌 = await 种下(旅程.站点, 'mid-plan');
  // The clock goes back to the 25th just for opening the first box, then forward again, so that
  // the 25th and 26th are the two days counted for the second one.
  await 旅程.站点.控制('clock', { at: 几天后(-1) });
  const 开盒 = { operationId: randomUUID(), supportedSeriesIds: ['flower-1'] };
  expect(await 旅程.站点.请求('collection/open', 开盒, 令牌)).toMatchObject({ status: 'success' });
  await 旅程.站点.控制('clock', { at: 下午 });
  // 昨天的三餐齐了，却还没打勾；今天只差晚餐。
  await 做完(旅程.站点, 令牌, 3, 'meals');
  const { _id } = await 读计划(旅程.站点, 令牌);
  // Takes back yesterday's tick while its meals stay recorded: d3 is the 25th, as d4 is the 26th.
  // The page has to put this tick back itself.
  await 旅程.站点.请求('protocol/toggle', { documentId: _id, itemId: 'd3-meals', completed: false }, 令牌);
  const 页 = await 打开(旅程, '/#diet', 令牌);
  await 页.route('**/database', async (路) => {
    // Holds back the answers about the 25th by 300 ms, so yesterday's data arrives later than
    // today's. Requests for other dates go on at once through fallback.
    if (路.request().postDataJSON().filters?.date === '2026-12-25') await setTimeout(300);
    await 路.fallback();
  });
  await 页.locator('[data-focus="dinner"] .meal-camera').click({ button: 'right' });
  await 说了(页, '今天都有交代啦');
  await 按(页, '继续');
  await 说了(页, '连续打卡 3 天');
  await 按(页, '继续');
  await 说了(页, '盒子能拆啦');
});

test('庆祝着就放下了手机：第二天回来，昨天的庆祝自己收起', async () => {
  const 令牌 = await 只差一项(旅程.站点);
  const 页 = await 打开(旅程, '/#protocol', 令牌);
  await 任务(页, 'd4-pm-cream').click();
  await 说了(页, '今天都有交代啦');
  await 回到前台(页);
  await 页.waitForTimeout(500);
  // Coming back on the same day must leave the celebration open; the half second before this gives
  // a wrong closing time to happen.
  expect(await 庆祝层(页).count()).toBe(1);
  // The site's clock and the browser's both move to the 27th before the page returns to the
  // foreground, so they agree on the day when it looks again.
  await 旅程.站点.控制('clock', { at: 几天后(1) });
  await 页.context().clock.setSystemTime(几天后(1));
  await 回到前台(页);
  await 庆祝层(页).waitFor({ state: 'detached' });
  await 任务(页, 'd5-am-cleanse').waitFor();
});

test('两部手机：一部上打的卡，另一部回到前台就看得见；庆祝只在做完的那部上', async () => {
  const 令牌 = await 只差一项(旅程.站点);
  const [计划页, 首页] = [await 打开(旅程, '/#protocol', 令牌), await 打开(旅程, '/', 令牌)];
  // Both pages must have shown the unfinished day before the third one ticks. Otherwise the tick
  // could come from their first load and say nothing about returning to the foreground.
  await 任务(计划页, 'd4-pm-cream').waitFor();
  await 说了(首页, '还有 1 件');
  const 做完的 = await 打开(旅程, '/#protocol', 令牌);
  await 任务(做完的, 'd4-pm-cream').click();
  await 说了(做完的, '今天都有交代啦');

  await 回到前台(计划页);
  // Waits for attached and not for the default, visible, because the ticked button only has to be
  // in the document.
  await 计划页.locator('[data-task-id="d4-pm-cream"] [aria-pressed="true"]').waitFor({ state: 'attached' });
  await 回到前台(首页);
  // The stored key shows that the home page has already dealt with the finished day. Without this
  // wait, a count of 0 might only mean that it had not got there yet.
  await 首页.waitForFunction(() => Object.keys(localStorage).some((键) => 键.startsWith('vorbel_day_celebrated')));
  await 首页.waitForTimeout(800);
  expect([await 庆祝层(计划页).count(), await 庆祝层(首页).count()]).toEqual([0, 0]);
});

test('做完时读不到盒子：回到前台再庆祝', async () => {
  const 令牌 = await 只差一项(旅程.站点);
  const 页 = await 打开(旅程, '/#protocol', 令牌);
  await 任务(页, 'd4-pm-cream').waitFor();
  // Only the box's status fails. The tick goes out on another path, so the day is completed while
  // the celebration lacks what it needs.
  await 旅程.站点.控制('rules', { path: 'collection/status', fault: 'maintenance' });
  await 任务(页, 'd4-pm-cream').click();
  await 页.waitForResponse('**/collection/status');
  await 旅程.站点.控制('rules', {}, 'DELETE');
  await 页.goto('/');
  await 页.locator('.home-week').waitFor();
  await 回到前台(页);
  await 说了(页, '今天都有交代啦');
});

test('第 7 天先拍照再改用图片：用不了的照片说出原因，没存成不丢答案，重新打开还勾着', async () => {
  const 令牌 = await 种下(旅程.站点, 'mid-plan');
  // Day index 3 is the 26th, so three days later is index 6, the day whose ids start with d7.
  const 页 = await 打开(旅程, '/#protocol', 令牌, 几天后(3));
  await 任务(页, 'd7-skin-record').click();
  await 按(页, /拍一张肤质照片/);
  // Starts waiting before the bad file is handed over, since a message that shows briefly could be
  // gone by the time it is looked for.
  const 说过原因 = 说了(页, '无法读取照片，请选择 JPG、PNG 或可预览的照片');
  // The listener must exist before the press that opens the chooser, or the event would be missed.
  const 选文件 = 页.waitForEvent('filechooser');
  await 按(页, '相册');
  await (await 选文件).setFiles({ name: '坏的.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('不是照片') });
  await 说过原因;
  await 按(页, '拍照');
  await 说了(页, '第 7 天照片已留好');
  await 页.reload();
  await 说了(页, '第 7 天照片已留好');

  // With times: 1 only the first save fails, so 重试保存 gets through and the four chosen answers must
  // still be there.
  await 旅程.站点.控制('rules', { path: 'skin/record-save', fault: 'maintenance', times: 1 });
  await 任务(页, 'd7-skin-record').click();
  await 说了(页, '想重新记录一次吗？');
  expect(await 按钮(页, '没做').count()).toBe(0);
  await 按(页, /做一组图片对比/);
  await 选四组图(页);
  await 按(页, '重试保存');
  await 说了(页, '已做图片对比 · 4 组');
});

test('复盘答了有刺激：下一期说改了什么，往期里看得到这份复盘', async () => {
  const 令牌 = await 种下(旅程.站点, 'ended-plan');
  await 答过安全确认(旅程.站点, 令牌);
  await 旅程.站点.控制('scenarios', { scenario: 'guide-done-first' });
  const 页 = await 打开(旅程, '/#protocol', 令牌);
  for (const 名 of ['生成下一组协议', '开始', '和上次一样，没变', '下一步', '开始生成', '同意并继续']) await 按(页, 名);
  await 说了(页, '回头看看第 1 期');
  // all() takes the buttons present at this moment without waiting, which is why the review's
  // opening sentence is awaited first.
  for (const 做到 of await 按钮(页, '做到了').all()) await 做到.click();
  await 按(页, '有');
  await 按(页, '生成下一期');
  await 按(页, '和上一期比改了什么');
  await 说了(页, '上一期有过刺激，这一期只留温和的基础护肤。');

  const 我的 = await 打开(旅程, '/#profile', 令牌);
  await 按(我的, '我的皮肤说明书');
  await 按(我的, /^第 1 期/);
  await 按(我的, /查看本期复盘 · 完成率 96%/);
  await 说了(我的, '守住了 7 天');
  await 我的.goBack();
  await 我的.locator('.review-page').waitFor({ state: 'detached' });
  // Issue 1 must not offer to become a plan, while issue 2, opened below, must. The count is read
  // only after the review page has gone.
  expect(await 按钮(我的, '确认，排成护肤计划').count()).toBe(0);
  await 按(我的.locator('.guide-screen'), '返回');
  await 按(我的, /^第 2 期/);
  await 按钮(我的, '确认，排成护肤计划').waitFor();
});
