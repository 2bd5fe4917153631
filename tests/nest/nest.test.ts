import type { Page } from 'playwright';
import { beforeEach, expect, test, vi } from 'vitest';
import type { 页面选项 } from '../browser.ts';
import { 下午, 关掉WebGL, 回到前台, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';
import { 当天的菜, 断签几天, 点家具, 点屋里, 等小窝, 跳过讲解, 问宠物 } from './room.ts';

const 旅程 = 准备旅程();
let 令牌: string;

beforeEach(async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  令牌 = (await 旅程.站点.账号('mid-plan')).token;
});

/** 没有显卡的机器上三维很慢，只有头一回来的那一趟带着它。 */
async function 进小窝({ 头一回 = false, ...选项 }: 页面选项 & { 头一回?: boolean } = {}): Promise<Page> {
  const 人 = await 旅程.新的人({ 令牌, ...选项 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  if (!头一回) await Promise.all([跳过讲解(页), 关掉WebGL(页)]);
  await 页.goto('/#memory');
  await 等小窝(页);
  return 页;
}

const 服务里 = () => 问宠物(旅程.站点, 令牌);
const 读数 = (页: Page, 指标: string) => 页.locator(`[data-指标="${指标}"] .状态值`).textContent();
const 面板收起 = (页: Page) => 页.locator('.面板').waitFor({ state: 'detached' });
/** 气泡时不时盖住后排家具的下半截。 */
const 穿过气泡 = (页: Page) => 页.locator('.气泡').evaluate(({ style }) => style.setProperty('pointer-events', 'none'));

async function 把中间的菜拖到(页: Page, 目标: string): Promise<void> {
  await 页.locator('.转盘项[data-中]').hover();
  // 宠物的状态一到，卡片就换成新的；刚好在那一刻问，答案是空的。
  const 框 = (选择器: string) =>
    vi.waitFor(
      async () => (await 页.locator(选择器).boundingBox()) ?? Promise.reject(new Error(`看不见 ${选择器}`)),
      30_000,
    );
  const [从, 到] = [await 框('.转盘项[data-中]'), await 框(目标)];
  await 页.mouse.down();
  await 页.mouse.move(从.x + 从.width / 2, 从.y, { steps: 3 });
  await 页.mouse.move(到.x + 到.width / 2, 到.y + 到.height / 2, { steps: 3 });
  await 页.mouse.up();
}

test('头一回来：三句话讲完，七件家具在小屏幕上都点得到；讲解和卡片只有一次', async () => {
  const 页 = await 进小窝({ 头一回: true, 宽: 360, 高: 640 });
  for (const 页码 of ['1/3', '2/3', '3/3']) {
    await 说了(页, 页码);
    await 页.keyboard.press('Shift+Tab');
    expect(await 页.locator('.头部 :focus, .舞台 :focus').count(), '讲着的时候，键盘到不了屋里').toBe(0);
    await 按(页, '下一句');
  }
  await 穿过气泡(页);
  const 去了再回来 = async (地址: string) => {
    await 页.waitForURL(`**/#${地址}`);
    await 页.goBack();
    await 按钮(页, '再看一遍小窝讲解').hover();
  };
  await 点家具(页, '记忆窗');
  await 去了再回来('memory-book');
  await 点家具(页, '展柜');
  await 按(页, '去看展柜');
  await 去了再回来('cabinet');
  await 点家具(页, '日记本');
  await 按(页, '关闭');
  await 页.locator('.日记遮罩').waitFor({ state: 'detached' });
  await 点家具(页, '收纳箱');
  await 按(页, '完成');
  await 点家具(页, '餐桌');
  await 说了(页, '喂团团');
  await 页.mouse.click(20, 30);
  await 面板收起(页);
  await 点家具(页, '商店');
  await 按(页, '去逛商店');
  await 说了(页, '小窝商店');

  await 页.reload();
  await 等小窝(页);
  await 穿过气泡(页);
  await 点家具(页, '衣柜');
  await 按钮(页, '去看盲盒').waitFor();
  await 页.keyboard.press('Escape');
  await 点家具(页, '展柜');
  await 页.waitForURL('**/#cabinet');
});

test('喂一口，饱腹重开也在；开着过了 03:00，吃过的不回来，没吃的坏了可以扔', async () => {
  const 页 = await 进小窝();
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
  await 页.clock.setSystemTime(凌晨);
  await 回到前台(页);
  await expect.poll(() => 读数(页, '饱腹')).toBe('0%');
  await expect.poll(() => 页.getByText('变质了').count()).toBe(菜们.length - 1);
  await 把中间的菜拖到(页, '.垃圾桶');
  await expect.poll(async () => (await 服务里()).feeds.map(({ action }) => action).sort()).toEqual(['喂', '扔']);
});

test('三杯水，丢一个回答，撤销一杯：屏幕和服务一样；没同步上可以重试', async () => {
  const 页 = await 进小窝();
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
  await 页.route('**/pet/visit', async (路) => {
    await 旅程.站点.控制('rules', {}, 'DELETE');
    await 路.continue();
  });
  await 按(页, '重试');
  await expect.poll(() => 读数(页, '水分')).toBe('30%');
  await 页.locator('.同步失败条').waitFor({ state: 'hidden' });
});

test('只照约定的服务：请求丢了一个，水照样记上；总是送不到，点一下再试，还是一杯', async () => {
  await 旅程.站点.控制('plain', { on: true, unknown: 'refuse' });
  const 页 = await 进小窝();
  const 丢 = (times: number) => 页.route('**/pet/water/add*', (路) => 路.abort('connectionreset'), { times });
  await 丢(1);
  await 按(页, '记一杯水');
  await expect.poll(async () => (await 服务里()).water.length).toBe(1);
  await 丢(2);
  await 按(页, '记一杯水');
  await 按(页, '重试');
  await expect.poll(async () => (await 服务里()).water.length).toBe(2);
  await expect.poll(() => 读数(页, '水分')).toBe('30%');
  await 旅程.站点.控制('plain', { on: false });
});

test('断了两天：付钱以前说只补昨天，以后也不说连续天数保住了', async () => {
  令牌 = await 断签几天(旅程.站点, 2);
  const 页 = await 进小窝();
  await 按钮(页.locator('.补签卡'), '用 2 团币只补昨天').waitFor();
  await 按(页, '算了');
  await 页.locator('.连续行').click();
  await 按(页, '用 2 团币只补昨天');
  await 提示了(页, '昨天补上了');
  await 说了(页, '连续打卡 1 天');
});

test('断了一天就下雪；画不了三维也能补签，屋子又暖了；捡的团币重开也在', async () => {
  令牌 = await 断签几天(旅程.站点, 1);
  const 页 = await 进小窝();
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
