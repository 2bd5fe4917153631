/*
 * Covers feeding, water, missed days and poor connections in the nest. Each test starts with a
 * fresh account at the same afternoon moment, acts through the page and compares the result with
 * the service. Faults come either from rules set on the service or from requests intercepted in
 * the browser, which separates a lost answer from a request that was never sent.
 */
import type { Page } from 'playwright';
import { beforeEach, expect, test, vi } from 'vitest';
import { 下午, 关掉WebGL, 回到前台, 拦在路上, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';
import { 当天的菜, 断签几天, 点家具, 点屋里, 等小窝, 跳过讲解, 进小窝, 问宠物 } from './room.ts';

const 旅程 = 准备旅程();
let 令牌: string;

beforeEach(async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  令牌 = (await 旅程.站点.账号('mid-plan')).token;
});

/**
 * Reads 令牌 at call time, so it follows tests that replace the account with one from 断签几天.
 */
const 服务里 = () => 问宠物(旅程.站点, 令牌);
const 读数 = (页: Page, 指标: string) => 页.locator(`[data-指标="${指标}"] .状态值`).textContent();

async function 把中间的菜拖到(页: Page, 目标: string): Promise<void> {
  await 页.locator('.转盘项[data-中]').hover();
  // 宠物的状态一到，卡片就换成新的；刚好在那一刻问，答案是空的。
  const 框 = (选择器: string) =>
    vi.waitFor(
      async () => (await 页.locator(选择器).boundingBox()) ?? Promise.reject(new Error(`看不见 ${选择器}`)),
      30_000,
    );
  // Both boxes are measured before the button goes down, while the cards are at rest.
  const [从, 到] = [await 框('.转盘项[data-中]'), await 框(目标)];
  await 页.mouse.down();
  // Lifts the card straight up to its top edge first and only then heads for the target, so the
  // gesture starts out vertical.
  await 页.mouse.move(从.x + 从.width / 2, 从.y, { steps: 3 });
  await 页.mouse.move(到.x + 到.width / 2, 到.y + 到.height / 2, { steps: 3 });
  await 页.mouse.up();
}

test('喂一口，饱腹重开也在；开着过了 03:00，吃过的不回来，没吃的坏了可以扔', async () => {
  const 页 = await 进小窝(旅程, 令牌);
  const 菜们 = await 当天的菜(旅程.站点, 令牌);
  await 点屋里(页, '.主角钮');
  await 把中间的菜拖到(页, '.主角钮');
  await expect.poll(async () => (await 服务里()).feeds).toMatchObject([{ action: '喂' }]);
  const 饱腹 = await 读数(页, '饱腹');
  expect(饱腹).not.toBe('0%');
  await 页.reload();
  await 等小窝(页);
  await expect.poll(() => 读数(页, '饱腹')).toBe(饱腹);

  await 点家具(页, '餐桌');
  // 面板还没打开就过了天，先来的会是补签的弹窗。
  await 页.locator('.转盘项').first().waitFor();
  const 凌晨 = '2026-12-27T03:05:00+08:00';
  await 旅程.站点.控制('clock', { at: 凌晨 });
  // The service and the page keep separate clocks, and both have to pass 03:00 for the day to
  // change.
  await 页.clock.setSystemTime(凌晨);
  await 回到前台(页);
  await expect.poll(() => 读数(页, '饱腹')).toBe('0%');
  // One dish was eaten, so with three dishes two would be marked as spoiled.
  await expect.poll(() => 页.getByText('变质了').count()).toBe(菜们.length - 1);
  await 把中间的菜拖到(页, '.垃圾桶');
  await expect.poll(async () => (await 服务里()).feeds.map(({ action }) => action).sort()).toEqual(['喂', '扔']);
});

test('三杯水，丢一个回答，撤销一杯：屏幕和服务一样；没同步上可以重试', async () => {
  const 页 = await 进小窝(旅程, 令牌);
  const 杯数 = async () => (await 服务里()).water.length;
  const 喝一杯 = async (之后: number) => {
    await 按(页, '记一杯水');
    await expect.poll(杯数).toBe(之后);
  };
  await 喝一杯(1);
  await 旅程.站点.控制('rules', { path: 'pet/water/add', fault: 'lost-answer', times: 1 });
  // 页面自己再问一次，服务也只记一杯。
  const 又问了 = 页.waitForResponse('**/pet/water/add*');
  await 喝一杯(2);
  await 又问了;
  await expect.poll(() => 读数(页, '水分')).toBe('30%');
  await 喝一杯(3);
  await 按(页, /^撤销/);
  await expect.poll(杯数).toBe(2);
  await expect.poll(() => 读数(页, '水分')).toBe('30%');

  await 旅程.站点.控制('rules', { path: 'pet/state', fault: 'maintenance' });
  await 页.reload();
  await 说了(页, '小窝没有同步上');
  // The fault is lifted only once the retry has sent its visit request. That request is held until
  // the service has recovered, so the retry cannot fail on the old rule.
  await 页.route('**/pet/visit', async (路) => {
    await 旅程.站点.控制('rules', {}, 'DELETE');
    await 路.continue();
  });
  await 按(页, '重试');
  await expect.poll(() => 读数(页, '水分')).toBe('30%');
  await 页.locator('.同步失败条').waitFor({ state: 'hidden' });
});

test('一直没有回音，先给一个重试；吃的还没读到，不先喊渴：说饿，点它就是喂', async () => {
  const 人 = await 旅程.新的人({ 令牌 });
  await 人.clock.install({ time: 下午 });
  const 页 = await 人.newPage();
  await Promise.all([跳过讲解(页), 关掉WebGL(页)]);
  // Both requests are held from the very first load, which lets the test release pet state and
  // food records separately.
  const 放行状态 = await 拦在路上(页, '**/pet/state*');
  const 放行饮食 = await 拦在路上(页, '**/database*');
  await 页.goto('/#memory');
  await 页.locator('.主角替身').waitFor();
  await 页.clock.runFor(8000);
  // 网好了，原来那次还悬着。钟停在这里：它等不到时限。
  await 页.clock.pauseAt(await 页.evaluate(() => Date.now() + 100));
  // New state requests now pass, while the first one stays held until 放行状态 is called.
  await 页.unroute('**/pet/state*');
  await 按(页, '重试');
  await 页.locator('[data-指标="水分"][data-低="true"]').waitFor();
  await 页.clock.resume();
  放行状态();
  // Five more seconds pass with the food still unread, and the bubble must stay empty although
  // water is low.
  await 页.clock.runFor(5000);
  expect(await 页.locator('.气泡').textContent()).toBe('');
  放行饮食();
  await 页.locator('.气泡', { hasText: '饿得走不动啦' }).click();
  await 说了(页, '喂团团');
  expect(await 页.locator('.同步失败条').isVisible()).toBe(false);
});

test('只照约定的服务：请求丢了一个，水照样记上；总是送不到，点一下再试，还是一杯', async () => {
  await 旅程.站点.控制('plain', { on: true, unknown: 'refuse' });
  const 页 = await 进小窝(旅程, 令牌);
  const 丢 = (times: number) => 页.route('**/pet/water/add*', (路) => 路.abort('connectionreset'), { times });
  await 丢(1);
  await 按(页, '记一杯水');
  await expect.poll(async () => (await 服务里()).water.length).toBe(1);
  // Two requests are dropped this time, so it takes the click on 重试 to get the cup recorded.
  await 丢(2);
  await 按(页, '记一杯水');
  await 按(页, '重试');
  await expect.poll(async () => (await 服务里()).water.length).toBe(2);
  await expect.poll(() => 读数(页, '水分')).toBe('30%');
  // The setting belongs to the shared site, so it is switched off again for whatever runs next.
  await 旅程.站点.控制('plain', { on: false });
});

test('断了两天：付钱以前说只补昨天，以后也不说连续天数保住了', async () => {
  令牌 = await 断签几天(旅程.站点, 2);
  const 页 = await 进小窝(旅程, 令牌);
  await 按钮(页.locator('.补签卡'), '用 2 团币只补昨天').waitFor();
  // Declining must not lose the offer: the streak row brings it back.
  await 按(页, '算了');
  await 页.locator('.连续行').click();
  await 按(页, '用 2 团币只补昨天');
  await 提示了(页, '昨天补上了');
  // Only yesterday is repaired and the day before stays missing, so the streak is 1, not the
  // earlier count.
  await 说了(页, '连续打卡 1 天');
});

test('断了一天就下雪；画不了三维也能补签，屋子又暖了；捡的团币重开也在', async () => {
  令牌 = await 断签几天(旅程.站点, 1);
  const 页 = await 进小窝(旅程, 令牌);
  await 页.locator('.雪窗').waitFor();
  await 按(页, '用 2 团币只补昨天');
  await 说了(页, '连续打卡 3 天');
  await 页.locator('.雪窗').waitFor({ state: 'hidden' });
  await 按(页, '捡起团币');
  await 按钮(页, '团币 6').waitFor();
  await 页.reload();
  await 按钮(页, '团币 6').waitFor();
  expect(await 页.locator('.补签卡, .团币掉落').count()).toBe(0);
});
