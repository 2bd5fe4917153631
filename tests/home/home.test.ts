/*
 * Exercises the home page against a running test service: notices, meal counts, start-up while
 * parts of the service are silent, the feature tour and the offline message. Where the day
 * matters, the service clock is set before the account is created, and the page's clock is then
 * set to the same instant. Faults are switched on by path through the service's rules, so a test
 * can break one endpoint and watch the rest of the page.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 下午, 回到前台, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 数着请求 } from '../quiet.ts';

const 旅程 = 准备旅程();
const 铃铛 = (页: Page) => 页.locator('[data-notice-bell]');

test('45 条公告按 20、20、5 翻完；读一条，角标少一个，重开也是', async () => {
  const { token } = await 旅程.站点.账号('three-months');
  const 页 = await 旅程.打开('/', { 令牌: token });
  const 各条 = 页.locator('.notice-item');
  // The fault is used up by the first list request, so opening the notices shows the retry button
  // and pressing it succeeds.
  await 旅程.站点.控制('rules', { path: 'notice/list', fault: 'gateway', times: 1 });
  await 按(页, '系统公告，3 条未读');
  await 按(页, '加载失败，点击重试');
  // The count is awaited before each press: 20, then 40, and the second press brings the last 5.
  // With 45 shown, the button must be gone.
  for (const 条数 of [20, 40]) {
    await expect.poll(() => 各条.count()).toBe(条数);
    await 按(页, '加载更多');
  }
  await expect.poll(() => 各条.count()).toBe(45);
  expect(await 按钮(页, '加载更多').count()).toBe(0);
  // Opens the same notice twice: the first reading takes the badge from 3 to 2, the second must
  // leave it at 2.
  for (let 次 = 0; 次 < 2; 次 += 1) {
    await 各条.first().click();
    await 说了(页, 'Mirvo 团队');
    await 按(页, '返回公告列表');
    await 说了(页, '2 条未读');
  }
  await 按(页, '返回');
  await expect.poll(() => 铃铛(页).textContent()).toBe('2');
  // After a reload the page's memory is gone, so the 2 has to come from what was stored.
  await 页.reload();
  await 按钮(页, '系统公告，2 条未读').waitFor();
});

test('还没下载好就连点教学清单和铃铛，都只开一屏', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/', { 令牌: token });
  for (const [名, 屏, 返回] of [
    ['教学清单', '.tutorial-screen', '返回首页'],
    ['系统公告，1 条未读', '.notice-screen', '返回'],
  ] as const) {
    // Both clicks land before the screen has had time to open; the count below shows whether the
    // second one opened another.
    await 按钮(页, 名).dblclick();
    await 页.locator(屏).first().waitFor();
    expect(await 页.locator(屏).count(), 名).toBe(1);
    await 按(页, 返回);
  }
});

test('没变的数据再读一遍，节点还是原来的；铃铛、盒子和说明书不回答，计划照样画出来', async () => {
  // 夜里该做的会自己变：钟停在下午。
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
  await 页.clock.setSystemTime(下午);
  // Attached before navigation so that the requests of the first load are covered as well.
  const 都答完了 = 数着请求(页);
  await 页.goto('/');
  // The box and the bell must be drawn before watching starts, or their late arrival would count
  // as a change.
  await 页.locator('.home-box-hit').waitFor();
  await 按钮(页, '系统公告，1 条未读').waitFor();
  await 都答完了();
  // The handle points at the live array inside the page, so the observer keeps adding to it after
  // this call returns, and its length can be read later.
  const 动过的 = await 页.locator('main.home-page').evaluateHandle((主列) => {
    const 记录: MutationRecord[] = [];
    new MutationObserver((这批) => 记录.push(...这批)).observe(主列, { childList: true, subtree: true });
    return 记录;
  });
  // Registered before the page is told to refresh, because a quick answer could otherwise arrive
  // unseen.
  const 读完 = 页.waitForResponse(/collection\/status/);
  await 回到前台(页);
  await 读完;
  await 都答完了();
  expect(await 动过的.evaluate((记录) => 记录.length)).toBe(0);

  for (const path of ['notice/unread-count', 'collection/status'])
    await 旅程.站点.控制('rules', { path, fault: 'silent' });
  // Returning without continuing or aborting leaves the weekly report request hanging; other
  // database requests go on as usual.
  await 页.route('**/database*', (路) =>
    路.request().postData()?.includes('user_weekly_reports') ? undefined : 路.fallback(),
  );
  await 页.reload();
  // 手指按着时，里面的字换了一遍。
  await 页.getByText(/^计划第 4 天/).hover();
  await 页.mouse.down();
  // Swapping the children for clones between press and release removes the very node that was
  // pressed. The tap must still open the plan.
  await 页.locator('.home-week').evaluate((卡) => 卡.replaceChildren(...(卡.cloneNode(true) as Element).children));
  await 页.mouse.up();
  await 页.locator('[data-day="3"]').waitFor();
});

test('三餐都说了没吃：首页也说有交代，不说还没记', async () => {
  // One day after the usual afternoon: the three marks below carry this new date, and the page's
  // clock is set to match it.
  const [businessDate, 次日] = ['2026-12-27', '2026-12-27T05:00:00+08:00'];
  await 旅程.站点.控制('clock', { at: 次日 });
  const { token } = await 旅程.站点.账号('mid-plan');
  for (const targetId of ['breakfast', 'lunch', 'dinner'])
    await 旅程.站点.请求('collection/mark', { kind: '餐次', targetId, businessDate, marked: true }, token);
  const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
  await 页.clock.setSystemTime(次日);
  await 页.goto('/');
  await 说了(页, '三餐都有交代');
});

test('前天漏记的一餐，在饮食页补上：没打开过计划，首页上前天也满了', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token } = await 旅程.站点.账号('mid-plan');
  // The outer data is the service's envelope and the inner one is the list of documents.
  const 文档库 = async (体: object) =>
    (await 旅程.站点.请求<{ data: { _id: string; meal: string }[] }>('database', 体, token)).data.data;
  // The afternoon of the 26th is day 4 of the plan, so the 24th is day 2. That is why the item
  // below is 'd2-meals' and the home card is nth(1).
  const 前天的 = { collection: 'diet_records', filters: { date: '2026-12-24' } };
  for (const { _id, meal } of await 文档库({ ...前天的, operation: 'get' }))
    if (meal === 'dinner') await 文档库({ collection: 'diet_records', operation: 'remove', documentId: _id });
  const [计划] = await 文档库({ collection: 'user_protocols', operation: 'get' });
  // Removing the dinner is not enough to reopen the day: the plan's own meals item is unticked
  // too, which gives the 12/13 awaited below.
  await 旅程.站点.请求('protocol/toggle', { documentId: 计划?._id, itemId: 'd2-meals', completed: false }, token);

  const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
  await 页.clock.setSystemTime(下午);
  await 页.goto('/');
  const 前天 = 页.locator('.home-day').nth(1);
  await 前天.filter({ hasText: '12/13' }).waitFor();
  const 主栏 = 页.getByRole('navigation', { name: '主导航' }).getByRole('button');
  await 主栏.nth(1).click();
  // Two steps back from the 26th. Waiting for each date before the next press keeps the second
  // press from landing on a page still changing.
  for (const 日期 of ['2026-12-25', '2026-12-24']) {
    await 按(页, '前一天');
    await 页.locator(`[data-date="${日期}"]`).waitFor();
  }
  // The right click records the dinner without taking a photo. The test then returns straight
  // home, so 13/13 has to come about without the plan page being visited.
  await 页.locator('[data-focus="dinner"] .meal-camera').click({ button: 'right' });
  await 主栏.nth(0).click();
  await 前天.filter({ hasText: '13/13' }).waitFor();
});

test('只有账号能拖住启动：别的都不答话也进得来，服务好了自己补上', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token } = await 旅程.站点.账号('mid-plan');
  // The account request is not in this list, which is why the greeting can still appear.
  const 不答的 = ['database', 'memory/count', 'collection/status', 'notice/unread-count', 'analytics/track'];
  for (const path of 不答的) await 旅程.站点.控制('rules', { path, fault: 'silent' });
  const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
  // Installed before the page loads so that its timers run on the fake clock and the jumps below
  // can fire them.
  await 页.clock.install({ time: 下午 });
  await 页.goto('/');
  await 页.getByRole('heading', { name: '你好，小满' }).waitFor();
  // The faults are lifted before time moves, so whatever the page asks next gets an answer.
  await 旅程.站点.控制('rules', {}, 'DELETE');
  // 悬着的先到时限，停一停，再读。
  for (const 毫秒 of [20_000, 10_000]) await 页.clock.fastForward(毫秒);
  await 按钮(页, '查看今天的协议').waitFor();
  await 说了(页, /^今天记了 \d 餐/);
});

test('连不上推送：卡片照样画出来，也不连着问', async () => {
  const { token } = await 旅程.站点.账号('no-plan');
  await 旅程.站点.控制('rules', { path: 'protocol/watch', fault: 'fail' });
  const 页 = await 旅程.打开('/', { 令牌: token });
  await 按钮(页, '生成护肤计划').waitFor();
  let 问了几次 = 0;
  // A true comparison adds 1, so this counts API requests. Counting starts once the card is drawn
  // and lasts four real seconds.
  页.on('request', (请求) => (问了几次 += Number(请求.url().includes('/api/'))));
  await 页.waitForTimeout(4000);
  expect(问了几次).toBeLessThan(15);
});

test('概况还没读到就看完了导览：马上走得开，首页不把没读到的说成 0', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  // Set before the page opens, so that no figure can be read even once.
  await 旅程.站点.控制('rules', { path: 'database', fault: 'silent' });
  const 页 = await 旅程.打开('/#guide', { 令牌: token });
  await 按(页, '跳过');
  await 页.locator('.home-card').first().waitFor();
  // The number element must be absent altogether; a drawn 0 would claim something that was never
  // read.
  expect(await 页.locator('.home-card b').count()).toBe(0);
});

test('功能导览：返回键回到上一屏，走完回首页', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/#profile', { 令牌: token });
  await 按(页, '功能导览');
  await 按(页, '下一步');
  await 说了(页, '一份七天的护肤计划');
  // Returns from the second screen to the first, so the loop below begins with the second screen
  // again.
  await 页.goBack();
  await 说了(页, '小满，我是 Mirvo');
  for (const 标题 of ['一份七天的护肤计划', '拍一张，记一餐', '想聊就聊，想打就打', '守住约定，拆开盲盒']) {
    await 按(页, '下一步');
    await 说了(页, 标题);
  }
  await 按(页, '开始吧');
  await 按钮(页, '查看今天的协议').waitFor();
});

test('断网的提示不盖住字：首页的卡片、计划里的步骤都停在它上面', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/#home', { 令牌: token, 手机: { 平台: 'ios' } });
  await 按(页, '查看今天的协议');
  await 页.locator('.protocol-groups').waitFor();
  await 页.evaluate(() => window.模拟手机.修改({ 联网: false }));
  const 提示 = 页.getByText('现在离线，连上后会自动更新');
  const 盖着的 = () =>
    提示.evaluate((字) => {
      const { x, y } = 字.getBoundingClientRect();
      let 里面 = document.elementFromPoint(x, y);
      // elementFromPoint stops at a shadow host, so each shadow root is asked in turn. Getting
      // nothing, or the host again, means the innermost element has been reached.
      while (里面?.shadowRoot) {
        const 再里面: Element | null = 里面.shadowRoot.elementFromPoint(x, y);
        if (!再里面 || 再里面 === 里面) break;
        里面 = 再里面;
      }
      // The name of whatever lies at the message's top left corner. The checks expect the page's
      // host element itself, which means that no card or step inside it is at that point.
      return 里面?.localName;
    });
  await expect.poll(盖着的).toBe('vorbel-protocol-page');
  await 页.goBack();
  await expect.poll(盖着的).toBe('vorbel-app-layout');
});
