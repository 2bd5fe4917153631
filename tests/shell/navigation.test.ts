/*
 * Walks a trial app through short scripts of steps and compares where it ends: page, title, number
 * of layers and history length. A script is split at spaces, each step is carried out and left to
 * settle, and the app's own report must then say 对得上. The account is fetched once and its token
 * shared by the tests. Later tests cover held requests, scroll position and a tab with no history
 * before the app.
 */
import type { Page } from 'playwright';
import { beforeAll, expect, test } from 'vitest';
import type {} from '../../dev/phone/trial/remote-control.ts';
import { 收集错误, type 页面选项 } from '../browser.ts';
import { 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';

const 旅程 = 准备旅程('probe');
let 令牌: string;
beforeAll(async () => {
  令牌 = (await 旅程.站点.账号('mid-plan')).token;
});

async function 停稳(页: Page) {
  // A reload replaces the page's globals, so the trial object has to be awaited before it is
  // called.
  await 页.waitForFunction(() => globalThis.试验页面);
  return 页.evaluate(() => 试验页面.停稳().then(试验页面.画面));
}

async function 打开(页面 = 'diet', 选项: 页面选项 = {}): Promise<Page> {
  const 页 = await 旅程.打开(`/?trial#${页面}`, { 令牌, 少动: true, ...选项 });
  await 页.locator('vorbel-lazy-page').first().waitFor();
  await 停稳(页);
  return 页;
}

/** ← → ↻ 是浏览器自己的三个按钮，#… 是手输的地址，其余是页面上的按钮。 */
async function 走一步(页: Page, 步: string) {
  const 动作们: Record<string, () => Promise<unknown>> = {
    '←': () => 页.goBack(),
    '→': () => 页.goForward(),
    '↻': () => 页.reload().then(() => 页.locator('vorbel-lazy-page').first().waitFor()),
    Esc: () => 页.keyboard.press('Escape'),
    返回键: () => 页.evaluate(() => window.模拟手机.按返回键()),
    写字: () => 页.getByRole('textbox', { name: '草稿' }).fill('几个字'),
    步骤: () => 按(页, '步骤、详情和弹层'),
    草稿: () => 按(页, '不肯离开的页面'),
    流程: () => 按(页, '带子任务的流程'),
  };
  // Named actions win, then anything starting with # is loaded as an address, and the rest is
  // taken as a button's name. So #gear loads /?trial#gear, while 下一步 is pressed on the page.
  await (动作们[步]?.() ?? (步.startsWith('#') ? 页.goto(`/?trial${步}`) : 按(页, 步)));
  return 停稳(页);
}

async function 走(页: Page, 步们: string) {
  // Checked after each step, with the step as the message, so a failure names the step that broke
  // rather than only the script's end state.
  for (const 步 of 步们.split(' ')) expect(await 走一步(页, 步), 步).toMatchObject({ 对得上: true });
  return 停稳(页);
}

// The last number is how much the history grew. In "步骤 下一步 ← ← 草稿 →" two entries are added and
// walked back; 草稿 then replaces both forward entries with its own, so growth is 1 and → has
// nowhere to go.
test.each<[步们: string, 页面: string, 标题: string, 层数: number, 多出的历史: number]>([
  ['步骤 ←', 'diet', '长列表', 0, 1],
  ['步骤 ← →', 'journey', '第 1 步', 0, 1],
  ['步骤 下一步 下一步 ←', 'journey', '第 2 步', 0, 3],
  ['步骤 下一步 下一步 ← ← →', 'journey', '第 2 步', 0, 3],
  ['步骤 下一步 ← ← → → ←', 'diet', '长列表', 0, 2],
  ['步骤 下一步 返回', 'journey', '第 1 步', 0, 2],
  ['步骤 下一步 不做了 →', 'diet', '长列表', 0, 2],
  ['步骤 看详情 ← →', 'journey', '第 1 步', 0, 2],
  ['步骤 看详情 改名字 清空… ←', 'journey', '改名字', 2, 4],
  ['步骤 看详情 去聊天 ←', 'journey', '详情', 1, 3],
  ['步骤 下一步 ← ← 草稿 →', 'gear', '草稿', 0, 1],
  ['步骤 看详情 回首页 饮食', 'diet', '长列表', 0, 2],
  ['草稿 写字 ← 留下', 'gear', '草稿', 0, 2],
  ['草稿 写字 ← ←', 'gear', '草稿', 0, 2],
  ['草稿 写字 ← 丢掉', 'diet', '长列表', 0, 2],
  ['流程 下一步 下一步 ← ←', 'diet', '流程 1', 1, 4],
  ['流程 下一步 ← ← →', 'diet', '长列表', 0, 3],
  ['流程 下一步 去做子任务 ←', 'diet', '流程 2', 1, 4],
  ['流程 #gear ←', 'diet', '长列表', 0, 3],
  ['#gear #journey ← ←', 'diet', '长列表', 0, 2],
  ['步骤 看详情 #gear ←', 'journey', '详情', 1, 3],
  ['#/diet?x 步骤 返回', 'diet', '长列表', 0, 1],
  ['#没有这页 ←', 'diet', '长列表', 0, 1],
  ['步骤 ↻ ← →', 'journey', '第 1 步', 0, 1],
  ['步骤 下一步 看详情 ↻ ←', 'diet', '长列表', 0, 3],
  ['步骤 看详情 去聊天 ↻ 返回 返回', 'diet', '长列表', 0, 3],
])('%s：停在 %s 的“%s”', async (步们, 页面, 标题, 层数, 多出的历史) => {
  const 页 = await 打开();
  const 错误们 = 收集错误(页);
  // Counted from the settled start, since the tab's own history length before the script is not
  // fixed here.
  const 历史长度 = (await 停稳(页)).历史长度 + 多出的历史;
  expect(await 走(页, 步们)).toMatchObject({ 页面, 标题, 层数, 历史长度 });
  expect(错误们).toEqual([]);
});

test.each<[string, 页面选项]>([
  ['←', { 少动: false }],
  ['←', { 少动: true }],
  ['Esc', { 少动: false }],
  ['返回键', { 少动: false, 手机: { 平台: 'android' } }],
])('%s 一次只收最上面的一层：%j', async (返回, 选项) => {
  const 页 = await 打开('diet', 选项);
  const 标题们 = [(await 走(页, '步骤 下一步 看详情 改名字 清空…')).标题];
  // The starting title plus five returns make the six titles below. A return that closed two
  // layers at once would skip one of them.
  for (let 次 = 0; 次 < 5; 次 += 1) 标题们.push((await 走(页, 返回)).标题);
  expect(标题们).toEqual(['清空名字？', '改名字', '详情', '第 2 步', '第 1 步', '长列表']);
});

test('子任务的“完成”和“取消”都交回流程；流程完成后到首页，退不回去', async () => {
  const 页 = await 打开('diet', { 手机: { 平台: 'android' } });
  await 走(页, '流程');
  for (const 结果 of ['完成', '取消']) {
    await 走(页, '去做子任务');
    // The search stays inside the subtask's layer, because the flow ends with a 完成 button of its
    // own.
    await 页.locator('.chat-page-layer').getByRole('button', { name: 结果 }).click();
    await 页.getByText(`子任务：${结果}`).waitFor();
  }
  await 走(页, '下一步 下一步 下一步 完成');
  expect(await 走(页, '返回键')).toMatchObject({ 页面: 'home', 层数: 0 });
  await 提示了(页, '再按一次返回键退出应用');
});

test('保存中的表单也关得上；存好以后，在人所在的地方说', async () => {
  const 页 = await 打开();
  // The route handler holds the request and hands out a function that lets it continue. The save
  // thus stays pending until the test calls that function, after the form has been closed.
  const 请求 = new Promise<() => Promise<void>>((到了) => {
    void 页.route('**/is-login', (路由) => 到了(() => 路由.continue()));
  });
  await 走(页, '步骤 看详情 改名字 保存');
  expect(await 走(页, 'Esc')).toMatchObject({ 层数: 1 });
  await (await 请求)();
  await 提示了(页, '存好了：绒豆');
  expect(await 停稳(页)).toMatchObject({ 层数: 1 });
});

test('滚过的长列表，打开一页再退回，一个像素也不差', async () => {
  const 页 = await 打开('diet', { 少动: false });
  const 行 = 页.getByRole('button', { name: '第 87 行' });
  await 行.scrollIntoViewIfNeeded();
  const 原处 = await 行.boundingBox();
  await 行.click();
  expect(await 停稳(页)).toMatchObject({ 页面: 'protocol' });
  // Leaves and returns a second time by another page, so the position has to outlast more than one
  // trip.
  await 走(页, '← #profile ←');
  expect(await 行.boundingBox()).toEqual(原处);
});

/** 应用前面不留别的历史，怎么退也退不出去。 */
async function 开在最前面(): Promise<Page> {
  const 页 = await (await 旅程.新的人({ 令牌, 少动: true })).newPage();
  // replace overwrites the blank tab's entry, which makes the app's first entry the first one in
  // the history as well.
  await 页.evaluate((地址) => location.replace(地址), `${旅程.站点.地址}/?trial#diet`);
  await 页.getByRole('heading', { name: '长列表' }).waitFor();
  await 停稳(页);
  return 页;
}

test('前面没有别的网页：重新载入以后退到了头，紧接着的一下也有用', async () => {
  const 页 = await 开在最前面();
  await 走(页, '步骤 看详情 回首页 ↻ 我的');
  await 页.goBack();
  // Follows goBack without waiting for the app to settle, so the press may arrive while the app is
  // still handling the step back.
  await 按(页, '饮食');
  expect(await 停稳(页)).toMatchObject({ 页面: 'diet', 对得上: true });
});

test('乱走五百步，有时不等停稳就接着按：总在有效的记录上，屏幕总有东西可按', { timeout: 600_000 }, async () => {
  const 页 = await 开在最前面();
  // 两次移动撞在一起时，浏览器会掐断在路上的请求：只看没有人接住的错。
  const 错误们: Error[] = [];
  页.on('pageerror', (错误) => 错误们.push(错误));
  expect(await 页.evaluate(() => 试验页面.乱走(500, 7))).toBeNull();
  expect(错误们).toEqual([]);
});
