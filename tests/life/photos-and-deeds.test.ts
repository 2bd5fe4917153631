/*
 * Checks what remains after photos are replaced or deleted, and that a deletion confirmed in chat
 * happens once even when the answer is slow or lost. Both tests run against two server behaviours,
 * from a fresh mid-plan account made before each test. The page is driven as a user would, while
 * the results are read straight from the server with the same account's token.
 */
import type { Page } from 'playwright';
import { beforeEach, describe, expect, test } from 'vitest';
import { 发, 同意AI } from '../chat/steps.ts';
import { 下午, 依次按, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 照片, 给一张 } from '../shelf/steps.ts';

/** 同样的几件事，在两种服务上都走一遍；整整八天见 life.test.ts。 */
describe.each([
  ['认得重复的服务', { on: false }],
  ['只照约定的服务', { on: true, unknown: 'refuse' }],
])('%s', (_哪种, 照约定) => {
  const 旅程 = 准备旅程();
  let token: string;
  const 问 = async <数据>(路径: string, 正文: object = {}) => (await 旅程.站点.请求<数据>(路径, 正文, token)).data;
  // Judged by content type rather than status: an answer that is not an image counts as gone.
  const 还在 = async (链接: string) =>
    (await fetch(旅程.站点.地址 + 链接, { headers: { authorization: `Bearer ${token}` } })).headers
      .get('content-type')
      ?.startsWith('image/') === true;

  beforeEach(async () => {
    await 旅程.站点.控制('plain', 照约定);
    await 旅程.站点.控制('clock', { at: 下午 });
    ({ token } = await 旅程.站点.账号('mid-plan'));
    await 同意AI(旅程.站点, token);
  });

  /** 记下页面传过的每一张。 */
  async function 打开(路径: string): Promise<{ 页: Page; 传过的: string[] }> {
    const 人 = await 旅程.新的人({ 令牌: token });
    await 人.clock.setSystemTime(下午);
    const 页 = await 人.newPage();
    const 传过的: string[] = [];
    页.on('response', async (回答) => {
      if (!/(file\/upload|\/analyze)(\?|$)/.test(回答.url()) || !回答.ok()) return;
      const { data } = await 回答.json();
      // The address sits in one of three places depending on which endpoint answered: under 图片,
      // under image, or directly in data. Addresses are kept in order of arrival, and the final
      // check relies on that order.
      传过的.push((data.图片 ?? data.image ?? data).url);
    });
    await 页.goto(路径);
    return { 页, 传过的 };
  }
  async function 选(页: Page, 名: string): Promise<void> {
    // Waiting starts together with the press, since the chooser event could otherwise fire before
    // anyone listens.
    const [选择] = await Promise.all([页.waitForEvent('filechooser'), 按(页, 名)]);
    await 选择.setFiles(照片);
  }

  test('照片：旅程和头像留着用着的，换下来的、删掉的餐照和产品照片都不在了', async () => {
    const { 页, 传过的 } = await 打开('/#journey');
    await 页.getByLabel('真实的感受', { exact: true }).fill('睡得早了一点');
    await 选(页, '从相册选');
    await 页.locator('.has-photo').waitFor();
    await 按(页, '保存起点');
    await 说了(页, /^还有 7 天/);

    await 页.goto('/#profile');
    // The journey photo was upload 1, so the two avatars bring the count to 2 and then 3. The
    // second replaces the first, which is the one expected to be gone.
    for (const 张数 of [2, 3]) {
      await 选(页, '更换头像');
      await 按(页, '使用头像');
      await expect.poll(() => 传过的.length).toBe(张数);
      await expect.poll(async () => (await 问<{ avatarUrl: string }>('me')).avatarUrl).toBe(传过的.at(-1));
      await 按钮(页, '使用头像').waitFor({ state: 'detached' });
    }

    await 页.goto('/#diet');
    await 按(页, '拍晚餐');
    await 给一张(页);
    await 依次按(页, '确认记录晚餐', '餐照 1', '删除');
    await 页.locator('.meal-card[data-focus="dinner"] .meal-cover img').waitFor({ state: 'detached' });
    await 按(页, '关闭面板');

    await 页.goto('/#gear');
    await 按(页, '拍照添加装备');
    await 给一张(页);
    await 给一张(页);
    await 依次按(页, '这件你是：刚开始用', '确认入库');
    await 说了(页, '装备已收好');
    await 按(页, '查看护肤品 0.3% A 醇精华');
    await 按(页, '管理');
    await 页.getByRole('menuitem', { name: '删除装备' }).click();
    await 按(页, '删除');

    // 旅程、换下的头像、现在的头像、餐照、产品。
    await expect.poll(() => Promise.all(传过的.map(还在))).toEqual([true, false, true, false, false]);
  });

  test('聊天里确认的事：慢就等着，说办好了；回答丢了也只办一次，不说没办', async () => {
    const { 页 } = await 打开('/#chat');
    const 加餐几条 = async () => {
      const 查询 = { operation: 'get', collection: 'diet_records', filters: { meal: 'snack' } };
      return (await 问<{ data: unknown[] }>('database', 查询)).data.length;
    };
    // After a delay the answer still arrives, so success must be reported. When it is lost, the
    // page may say it heard no result, but must not claim failure.
    const 坏法们 = [
      [{ fault: 'delay', delay: 12_000 }, /^已完成 \d 件事$/],
      [{ fault: 'lost-answer' }, /^已完成 \d 件事$|^没听到结果/],
    ] as const;
    for (const [怎样, 说的] of 坏法们) {
      await 发(页, '加餐吃了一个苹果');
      await expect.poll(加餐几条).toBe(1);
      await 发(页, '删掉今天的加餐');
      // Set just before confirming and limited to one use, so it strikes this confirmation. The
      // count returns to 0 in each round, which lets the next one expect 1 again.
      await 旅程.站点.控制('rules', { path: 'chat-action/confirm', times: 1, ...怎样 });
      await 按(页, '确认删除');
      await expect.poll(加餐几条).toBe(0);
      await 说了(页, 说的);
    }
  });
});
