/*
 * Checks that work outlives its page: meals being saved, a photo, a product tick and half-typed
 * text. Several tests hold a write back with `拦在门口`, then open another page in the same browser
 * context, whose local storage is shared, and wait for the work to turn up. Results are read from
 * the server where possible, so a page that merely looks right is not enough.
 */
import type { BrowserContext, Page } from 'playwright';
import { beforeEach, expect, test } from 'vitest';
import type { 协议文档 } from '../../web/toolkit/contracts/plan-document.ts';
import type { 页面选项 } from '../browser.ts';
import { 下午, 依次按, 按, 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 读架子 } from '../shelf/steps.ts';
import { 来一个人 } from './steps.ts';

const 旅程 = 准备旅程('web', { 完整: true });
let 令牌: string;

beforeEach(async () => {
  // Server and browser have to agree on the day. `来一个人` puts the browser at the same `下午`, and
  // `晚上吃的` asks for 2026-12-26, so `下午` must fall on that date.
  await 旅程.站点.控制('clock', { at: 下午 });
  ({ token: 令牌 } = await 旅程.站点.账号('mid-plan'));
});

async function 打开(人: BrowserContext, 路径 = '/#diet'): Promise<Page> {
  const 页 = await 人.newPage();
  await 页.goto(路径);
  return 页;
}

const 晚餐 = (页: Page) => 页.locator('.meal-card[data-focus="dinner"]');
const 读 = async <文档>(collection: string, 其余 = {}): Promise<文档[]> => {
  const 查询 = { operation: 'get', collection, filters: {}, limit: 1000, skip: 0, ...其余 };
  return (await 旅程.站点.请求<{ data: 文档[] }>('database', 查询, 令牌)).data.data;
};
/**
 * Duplicates are kept, so a meal stored twice shows up as an extra name. The sort goes by
 * character code, which is why 米饭 (7C73) is expected before 鸡蛋 (9E21).
 */
const 晚上吃的 = async () =>
  (await 读<{ foodName: string; meal: string }>('diet_records', { filters: { date: '2026-12-26' } }))
    .filter(({ meal }) => meal === 'dinner')
    .map(({ foodName }) => foodName)
    .sort();

/** 这样的请求出不了门，直到页面没了。答拦下了几个。 */
async function 拦在门口(页: Page, 路径: string, 是它: (体: string) => boolean): Promise<() => number> {
  let 几个 = 0;
  await 页.route(路径, (路由) => {
    if (!是它(路由.request().postData() ?? '')) return 路由.fallback();
    几个 += 1;
    // Ending without fulfilling, continuing or aborting leaves the request hanging, so the page
    // hears neither success nor failure.
    return undefined;
  });
  // A function rather than a number, so that `expect.poll` can read the count while it grows.
  return () => 几个;
}
/**
 * Recognises a write by its text: the quoted collection name must occur and `"get"` must not, so
 * reads of the same collection still pass.
 */
const 是写 = (集合: string) => (体: string) => 体.includes(`"${集合}"`) && !体.includes('"get"');

async function 记两样(页: Page): Promise<() => number> {
  await 晚餐(页).locator('.meal-open').click({ delay: 350 });
  await 页.getByLabel('吃了什么').fill('两个鸡蛋和半碗米饭');
  await 页.keyboard.press('Enter');
  await 按(页, '同意并继续');
  await 按钮(页, '保存所选食物').waitFor();
  // Goes in right before the save is pressed, so both writes are caught while the recognition
  // before it runs undisturbed.
  const 拦下的 = await 拦在门口(页, '**/database*', 是写('diet_records'));
  await 按(页, '保存所选食物');
  return 拦下的;
}

test.each<[string, 页面选项]>([
  ['浏览器', {}],
  ['手机', { 手机: { 平台: 'android' } }],
])('%s里正在存一餐，页面没了：再打开时都在，各一条', async (_名, 选项) => {
  const 人 = await 来一个人(旅程, 令牌, 选项);
  const 页 = await 打开(人);
  const 拦下的 = await 记两样(页);
  // Eggs and rice are separate records, so two held requests mean that both were sent; the empty
  // list on the next line shows that neither arrived.
  await expect.poll(拦下的).toBe(2);
  expect(await 晚上吃的()).toEqual([]);
  await 页.close();
  const 再打开 = await 打开(人);
  await expect.poll(晚上吃的).toEqual(['米饭', '鸡蛋']);
  await 晚餐(再打开).getByText('kcal').first().waitFor();
  // 已经在存的那句话不再摆出来：再按一下，就又吃了一遍。
  await 晚餐(再打开).locator('.meal-open').click({ delay: 350 });
  expect(await 再打开.getByLabel('吃了什么').inputValue()).toBe('');
  expect(
    await 再打开.evaluate(() => Object.keys(localStorage).filter((键) => 键.startsWith('vorbel_diet_pending'))),
  ).toEqual([]);
});

test('另一个标签页先替它送到了：原来那页也听得到存好了，各一条', async () => {
  const 人 = await 来一个人(旅程, 令牌);
  const 页 = await 打开(人);
  const 拦下的 = await 记两样(页);
  await expect.poll(拦下的).toBe(2);
  // The trap belongs to the first page alone, so this one can deliver what the shared storage
  // still holds.
  await 打开(人);
  await expect.poll(晚上吃的).toEqual(['米饭', '鸡蛋']);
  // Lifted only once both records are on the server, so their delivery is the second page's work.
  await 页.unrouteAll({ behavior: 'ignoreErrors' });
  await 按钮(页, '正在保存…').waitFor({ state: 'hidden' });
  expect(await 晚上吃的()).toEqual(['米饭', '鸡蛋']);
});

test('拍下的照片还没进那一餐，页面没了：再打开时在封面上', async () => {
  const 人 = await 来一个人(旅程, 令牌, { 摄像头: true });
  const 页 = await 打开(人);
  await 按(页, '拍晚餐');
  const 拦下的 = await 拦在门口(页, '**/database*', 是写('meal_photos'));
  await 页.locator('[data-preview-ready] .camera-shutter').click();
  await 按(页, '同意并继续');
  await expect.poll(拦下的).toBe(1);
  await 页.close();
  await 晚餐(await 打开(人))
    .locator('.meal-cover img')
    .waitFor();
});

test('勾了产品，计划里的那一项还没勾上，页面没了：再打开时勾上', async () => {
  const 今天的任务 = async () => {
    const [计划] = await 读<协议文档>('user_protocols', { orderBy: { field: 'generatedAt', direction: 'desc' } });
    // Index 3 is the plan's fourth day, taken from the newest plan; without a plan the list is
    // empty.
    return 计划?.weeklyProtocol?.days[3] ?? [];
  };
  const 没用的 = (await 读架子(旅程.站点, 令牌)).filter(({ usedToday }) => !usedToday);
  // Looks for an unfinished task tied to a product not yet used today, so that one press has
  // something to change in both places.
  const 那项 = (await 今天的任务()).find(
    ({ linkedAssetAction, linkedAssetId, completed }) =>
      linkedAssetAction === '建议使用' && !completed && 没用的.some(({ id }) => id === linkedAssetId),
  );
  const 产品 = 没用的.find(({ id }) => id === 那项?.linkedAssetId);
  const 勾上了 = async () => (await 今天的任务()).find(({ id }) => id === 那项?.id)?.completed;
  const 人 = await 来一个人(旅程, 令牌);
  // 早上的都勾过了，剩下的是晚上那一步。
  await 人.clock.setSystemTime('2026-12-26T21:00:00+08:00');
  const 页 = await 打开(人, '/#gear');
  const 拦下的 = await 拦在门口(页, '**/protocol/toggle*', () => true);
  await 按(页, `标记今天已使用 ${产品?.name}`);
  await expect.poll(拦下的).toBe(1);
  await 页.close();
  // Read while the toggle is held and the page is closed, so the later `true` can only come from
  // the reopened page.
  expect(await 勾上了()).toBe(false);
  await 打开(人, '/#home');
  await expect.poll(勾上了).toBe(true);
});

test('打字时手机收走应用：同一餐、同一件产品接着写，别处看不见；自己关上、存好、退出登录以后就没有了', async () => {
  const 页 = await 打开(await 来一个人(旅程, 令牌, { 手机: { 平台: 'android' } }));
  // Imitates the system reclaiming the app: session storage is emptied before the reload, so a
  // draft that comes back was kept somewhere more lasting.
  const 被收走 = async () => {
    await 页.evaluate(() => sessionStorage.clear());
    await 页.reload();
  };
  const 开餐 = (餐次: string) => 页.locator(`.meal-card[data-focus="${餐次}"] .meal-open`).click({ delay: 350 });
  const [吃了什么, 名称] = [页.getByLabel('吃了什么'), 页.getByLabel('食物名称')];
  await 开餐('dinner');
  await 吃了什么.fill('一碗面');
  await 按(页, '手动录入');
  await 名称.fill('煎饼');
  await 被收走();
  await 开餐('lunch');
  // The draft was written for dinner, so lunch has to open with both fields empty.
  expect([await 吃了什么.inputValue(), await 名称.inputValue()]).toEqual(['', '']);
  await 按(页, '关闭面板');
  await 开餐('dinner');
  expect([await 吃了什么.inputValue(), await 名称.inputValue()]).toEqual(['一碗面', '煎饼']);
  await 按(页, '手动录入');
  await 页.getByRole('textbox', { name: '热量', exact: true }).fill('200');
  await 按(页, '添加');
  await 按(页, '保存所选食物');
  await expect.poll(晚上吃的).toEqual(['煎饼']);
  await 按钮(页, '编辑 煎饼').waitFor();
  await 被收走();
  await 开餐('dinner');
  // Saving used up the hand-entered name, while the sentence was never saved and therefore
  // remains.
  expect([await 吃了什么.inputValue(), await 名称.inputValue()]).toEqual(['一碗面', '']);
  await 按(页, '关闭面板');
  await 开餐('dinner');
  // Closing the panel by hand drops the sentence, though being reclaimed just before did not.
  expect(await 吃了什么.inputValue()).toBe('');

  const 用法 = 页.getByLabel('用法');
  const 编辑 = async (名: string) => {
    await 页.goto('/#gear');
    // Going to an address that differs only after `#` does not load the document again, so the
    // reload gives each edit a fresh start.
    await 页.reload();
    await 按(页, `查看护肤品 ${名}`);
    await 按(页, `编辑护肤品 ${名}`);
    return 用法.inputValue();
  };
  const 原来的 = await 编辑('神经酰胺保湿霜');
  await 用法.fill('只在晚上用');
  await 被收走();
  expect(await 编辑('氨基酸洁面乳')).not.toBe('只在晚上用');
  await 按(页, '取消');
  expect(await 编辑('神经酰胺保湿霜')).toBe('只在晚上用');
  await 按(页, '取消');
  expect(await 编辑('神经酰胺保湿霜')).toBe(原来的);
  await 用法.fill('每晚一次');
  await 被收走();
  await 页.goto('/#profile');
  await 依次按(页, '账户与设置', '退出登录', '确定');
  await 页.locator('vorbel-login').waitFor();
  // Searches the contents of both storages instead of one key, so the draft is found whichever key
  // holds it.
  expect(await 页.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }))).not.toContain('每晚一次');
});
