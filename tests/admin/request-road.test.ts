import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import { 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 演示页 = '/demo/index.html?tab=data';

const 示例 = (页: Page) => 页.locator('tovk-request-road-demo');
/**
 * Returns a function, not a promise, so expect.poll can read the text afresh on each try; a single
 * read calls it at once, as in 读(页, '网络')().
 */
const 读 = (页: Page, name: string) => () => 页.getByRole('status', { name, exact: true }).textContent();

type 失败 = [按钮: string, 接到的: string, 吐司?: string];

/** 每一行都在新载入的页面上试：接连的失败会合并成一条吐司。 */
async function 试遍失败(页: Page, 失败们: 失败[]): Promise<void> {
  for (const [按钮, 接到的, 吐司] of 失败们) {
    // Waiting for the network to fall quiet keeps the page's own start-up requests apart from the
    // one the button sends.
    await 页.goto(演示页, { waitUntil: 'networkidle' });
    await 按(示例(页), 按钮);
    await expect.poll(读(页, 按钮)).toBe(接到的);
    // The whole list is compared, so a row without a third entry demands that no error notice is
    // shown. The button name only labels a failed assertion.
    expect(await 页.locator('[data-notice=error]').allTextContents(), 按钮).toEqual(吐司 ? [吐司] : []);
  }
}

const 通用 = '发生了问题，请稍后重试。';

describe('对着服务的替身', () => {
  const 旅程 = 准备旅程();
  const 打开 = async () => 旅程.打开(演示页, { 令牌: (await 旅程.站点.账号('administrator')).token });

  test('每一种失败有自己的说法', async () => {
    await 试遍失败(await 打开(), [
      ['服务拒绝', '接口请求错误 · 未登录', '未登录'],
      ['请求无效', '接口请求错误 · 请求无效', '请求无效（demo/trouble）'],
      ['服务出了意外', `网络请求错误 · ${通用}`, 通用],
      ['维护中', '接口请求错误 · 服务正在升级，请稍后再试。', '服务正在升级，请稍后再试。'],
      ['网关的错误页', '网络请求错误 · 服务暂时出了点问题，请稍后再试。', '服务暂时出了点问题，请稍后再试。'],
      ['内容过大', `网络请求错误 · ${通用}`, 通用],
      ['读不懂的回答', `网络请求错误 · ${通用}`, 通用],
      ['连接断了', `网络请求错误 · ${通用}`, 通用],
      ['等不及，取消', '已取消，不算失败'],
      ['服务函数的请求写错了', '请求没有发出'],
    ]);
  });

  test('用验证码登录，凭令牌看到照片；照片取不到时可以重试', async () => {
    const 页 = await 打开();
    await 旅程.站点.控制('rules', { path: 'file/*', fault: 'not-found' });
    await 旅程.站点.控制('rules', { path: 'file/upload', fault: 'delay' });
    await 按(示例(页), '获取验证码');
    await expect.poll(() => 页.getByRole('textbox', { name: '验证码' }).inputValue()).toMatch(/^\d{6}$/);
    await 按(示例(页), '验证并登录');
    const 重试 = 页.locator('tovk-request-road-demo').getByRole('button', { name: /重试/ });
    await 重试.waitFor();
    // The faults have to be lifted before the retry is pressed, or the photo would be refused
    // again.
    await 旅程.站点.复原();
    await 重试.click();
    const 照片 = 页.getByRole('img', { name: '自己的照片' });
    // An img element exists even when its picture failed to load, but its naturalWidth is then 0.
    await expect.poll(() => 照片.evaluate((图: HTMLImageElement) => 图.naturalWidth)).toBeGreaterThan(0);
    await 页.getByText('不带令牌，同一个地址答 404').waitFor();
  });

  test('推送比回答先到；乱序照实送到；连不上推送，回答照样到', async () => {
    const 页 = await 打开();
    for (const [按钮, 先后] of [
      ['跟随', '1 → 2 → 3 → 4 → 回答'],
      ['乱序', '2 → 1 → 4 → 3 → 回答'],
      ['连不上', '回答'],
    ] as const) {
      await 按(示例(页), 按钮);
      await expect.poll(读(页, '到达的先后')).toBe(先后);
    }
  });

  test('端口关上，离线条出现；打开后自己收起，其间没有吐司', async () => {
    const 页 = await 打开();
    await 按(示例(页), '断开网络');
    const 离线条 = 页.getByText('没有网络', { exact: true });
    await 离线条.waitFor();
    // Waiting for the bar to appear comes first; a wait for its absence alone would pass before
    // the network was ever cut.
    await 离线条.waitFor({ state: 'detached' });
    expect(await 读(页, '网络')()).toBe('又连上了');
    expect(await 页.locator('[data-notice=error]').count()).toBe(0);
  });
});

describe('对着页面里的线程', () => {
  const 旅程 = 准备旅程('local');

  test('每一种失败有自己的说法', async () => {
    // 管理页在本地模式下自己登录。
    const 页 = await 旅程.打开('/admin.html');
    // 试遍失败 leaves this page at once, so the token must already be in localStorage by then.
    await 页.waitForFunction(() => Object.keys(localStorage).some((键) => 键.endsWith('-api-token')));
    await 试遍失败(页, [
      ['服务拒绝', '接口请求错误 · 未登录', '未登录'],
      ['上传文件', `网络请求错误 · ${通用}`, 通用],
      ['浏览器没有锁', `网络请求错误 · ${通用}`, 通用],
      ['等着时离开页面', '已取消，不算失败'],
    ]);
  });
});
