/*
 * Checks how one day's records carry across the plan, diet, home and nest pages, including phone
 * reminders. Tests usually set the service clock, prepare an account through requests, then open a
 * simulated phone whose clock agrees with the service. Tasks and meals are written before the page
 * opens, so that only the last step is done on screen.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 日记句库 } from '../../web/app/nest/diary/lines.ts';
import { type 协议文档, 计算日序号 } from '../../web/toolkit/contracts/plan-document.ts';
import { 下午, 关掉WebGL, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 断签几天, 点家具, 点屋里, 等小窝, 跳过讲解, 问宠物 } from './room.ts';

const 旅程 = 准备旅程();
const 许可们 = { 通知: 'granted', 定位: 'prompt', 麦克风: 'prompt', 健康: 'prompt', 跟踪: 'prompt' } as const;
const 深夜 = '2026-12-26T23:30:00+08:00';

async function 拿起手机(令牌: string, 时刻: string, 地址: string): Promise<Page> {
  await 旅程.站点.控制('clock', { at: 时刻 });
  // The offset is the gap between the wanted moment and the real one. The phone therefore starts
  // at 时刻 instead of the machine's own time, in step with the service clock set just above.
  const 人 = await 旅程.新的人({ 令牌, 手机: { 许可们, 时钟偏移: Date.parse(时刻) - Date.now() } });
  const 页 = await 人.newPage();
  // Both have to be in place before goto, because the page reads them as it loads.
  await Promise.all([跳过讲解(页), 关掉WebGL(页)]);
  await 页.goto(地址);
  return 页;
}

const 主栏 = (页: Page, 序: number) => 页.getByRole('navigation', { name: '主导航' }).getByRole('button').nth(序);
/**
 * sort() without a comparer orders by text, which matches numeric order for the five-digit ids
 * expected here.
 */
const 提醒们 = (页: Page) =>
  页.evaluate(() =>
    window.模拟手机
      .读取()
      .通知们.map(({ id }) => id)
      .filter((id) => id > 21000)
      .sort(),
  );

/** 那天的任务，除了 `留下` 的那一项都勾上。 */
async function 勾完今天(令牌: string, 留下 = '', 那天 = 下午.slice(0, 10)): Promise<void> {
  const 查 = { operation: 'get', collection: 'user_protocols', filters: {} };
  const [计划] = (await 旅程.站点.请求<{ data: 协议文档[] }>('database', 查, 令牌)).data.data;
  const 周 = 计划?.weeklyProtocol;
  // With no plan, or a date outside its days, the list is empty and nothing is sent. The item
  // named by 留下 is still sent, with completed false, so it ends up unticked even if it was ticked
  // before.
  for (const { id } of 周?.days[计算日序号(周.startDate, 那天)] ?? []) {
    await 旅程.站点.请求('protocol/toggle', { documentId: 计划?._id, itemId: id, completed: id !== 留下 }, 令牌);
  }
}

test('一打开就在计划页，勾完最后一项：催护肤的提醒撤了，地上多一枚团币；退出以后提醒都不在了', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token } = await 旅程.站点.账号('mid-plan');
  // 三餐没记全，计划页会把那一项的勾取消。
  const data = { date: 下午.slice(0, 10), meal: 'dinner', foodName: '面', amount: 100, calories: 100 };
  await 旅程.站点.请求('database', { operation: 'add', collection: 'diet_records', data }, token);
  await 勾完今天(token, 'd4-pm-cleanse');
  const 页 = await 拿起手机(token, 下午, '/#protocol');
  // Waits until the reminder exists before ticking the task; otherwise its absence afterwards
  // would prove nothing.
  await expect.poll(() => 提醒们(页)).toContain(21001);
  await 页.locator('[data-task-id="d4-pm-cleanse"] button').first().click();
  await expect.poll(() => 提醒们(页)).toEqual([21001, 21002, 22001, 22004]);

  // Going from #protocol to #memory changes only the hash and would not reload the document.
  // Passing through about:blank forces a fresh start.
  await 页.goto('about:blank');
  await 页.goto('/#memory');
  await 等小窝(页);
  await 页.locator('.团币掉落[data-种类="完美打卡"]').click();
  await 按钮(页, '团币 8').waitFor();

  await 主栏(页, 3).click();
  for (const 名 of ['账户与设置', '退出登录', '确定']) await 按(页, 名);
  await 页.locator('vorbel-login').waitFor();
  await expect.poll(() => 提醒们(页)).toEqual([]);
});

test.each([
  ['计划还在走', 1, 4, '连续打卡 3 天'],
  ['计划昨天刚过完', 4, 7, '小窝在回暖'],
])('昨天只差一顿没记：先说不花团币的办法；从那里点到昨天的晚饭，说了没吃就续上了：%s', async (_, 几天, 第, 续上了) => {
  const 令牌 = await 断签几天(旅程.站点, 几天);
  await 勾完今天(令牌, `d${第}-meals`, '2026-12-25');
  // Only dinner is left open, so marking that one meal as skipped completes the day.
  for (const meal of ['breakfast', 'lunch']) {
    const data = { date: '2026-12-25', meal, foodName: '面', amount: 100, calories: 100 };
    await 旅程.站点.请求('database', { operation: 'add', collection: 'diet_records', data }, 令牌);
  }
  const 页 = await 拿起手机(令牌, 下午, '/#memory');
  await 说了(页, /不花团币/);
  await 按(页, '看看昨天的计划');
  // data-day counts from zero while task ids count from one: d4-meals sits under data-day 3.
  await 页.locator(`[data-day="${第 - 1}"] [data-task-id="d${第}-meals"] .record-main`).click();
  await 页.locator('[data-date="2026-12-25"] [data-focus="dinner"] .meal-camera').click({ button: 'right' });
  await 页.locator('[data-focus="dinner"][data-skipped]').waitFor();
  await 主栏(页, 2).click();
  await 说了(页, 续上了);
  // The streak has to come back through the finished day alone, so the weekly make-up must remain
  // unused.
  expect((await 问宠物(旅程.站点, 令牌)).checkin).toMatchObject({ yesterdayNeedsMakeup: false, madeupThisWeek: false });
});

test('只拍了照、还没记食物的一天：计划数着三顿，首页说照片在，日记不说没看到拍饭', async () => {
  const 清早 = '2026-12-27T05:00:00+08:00';
  await 旅程.站点.控制('clock', { at: 清早 });
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 拿起手机(token, '2026-12-27T22:30:00+08:00', '/#protocol');
  // A screenshot of the page serves as a real JPEG, so no image file is needed.
  const 图 = new Uint8Array(await 页.screenshot({ type: 'jpeg' }));
  for (const meal of ['breakfast', 'lunch', 'dinner']) {
    const body = new FormData();
    body.set('locale', 'zh-CN');
    body.set('files', new File([图], 'food.jpg'));
    const 选项 = { method: 'POST', body, headers: { authorization: `Bearer ${token}` } };
    const 回答 = await fetch(`${旅程.站点.地址}/api/project/vorbel/diet/analyze`, 选项);
    const { url } = ((await 回答.json()) as { data: { 图片: { url: string } } }).data.图片;
    // Only the photo is saved. No diet record is added, which is exactly the state this test is
    // about.
    const data = { date: '2026-12-27', meal, photos: [url] };
    await 旅程.站点.请求('database', { operation: 'add', collection: 'meal_photos', data }, token);
  }
  await 页.reload();
  await 说了(页, /^已记 3\/3 顿/);
  await 页.goto('about:blank');
  await 页.goto('/');
  await 说了(页, '照片还没记食物');
  await 主栏(页, 2).click();
  await 等小窝(页);
  await 点家具(页, '日记本');
  await 页.locator('.日记正文 p').first().waitFor();
  const 写了 = await 页.locator('.日记正文 p').allTextContents();
  // Each line gets the name filled in before comparing, since the diary shows it that way. An
  // empty result means none of those lines was written.
  expect(日记句库.没拍饭.中.filter((句) => 写了.includes(句.replace('{name}', '小满')))).toEqual([]);
});

test('餐照读不到，日记照样写今天吃了什么', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 拿起手机(token, 下午, '/#memory');
  await 等小窝(页);
  // Different collections share this path, so the body decides: requests naming meal_photos fail
  // and the others carry on as usual.
  await 页.route('**/database*', (路) =>
    路.request().postData()?.includes('"meal_photos"') ? 路.abort() : 路.fallback(),
  );
  await 点家具(页, '日记本');
  await 页.locator('.日记正文').getByText('咖喱饭').waitFor();
});

test('断签后又接上的那天夜里：叫醒它，它才庆祝；来看过、捡完团币，红点就灭了', async () => {
  const 令牌 = await 断签几天(旅程.站点, 1);
  await 勾完今天(令牌);
  const 页 = await 拿起手机(令牌, 深夜, '/');
  const 红点 = 页.locator('.小红点');
  // The dot must be seen lit first, or its being hidden at the end would say nothing.
  await 红点.waitFor();
  await 主栏(页, 2).click();
  await 按(页, '算了');
  await 页.locator('.补签遮罩').waitFor({ state: 'detached' });
  await 点屋里(页, '.主角钮');
  await 说了(页, '唔……怎么还没睡呀');
  await 说了(页, '连续天数接上啦！');

  for (const _ of (await 问宠物(旅程.站点, 令牌)).coins.pending) {
    // Listening starts before the click so that a quick answer is not missed. Waiting for it keeps
    // the collections one at a time, one for each pending coin.
    const 收到了 = 页.waitForResponse('**/pet/coin/collect*');
    await 页.locator('.团币掉落').first().click();
    await 收到了;
  }
  await 主栏(页, 0).click();
  await 红点.waitFor({ state: 'hidden' });
});
