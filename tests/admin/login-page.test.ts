/*
 * Puts the login page through one shared scenario under two journeys, 'web' and 'local': register,
 * fail with a wrong password, then log in with awkward redirect values. Each journey adds a test
 * of its own, one for being sent to login from an admin page and one for resetting the local
 * administrator password.
 */
import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import { 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

async function 填写(页: Page, 各项: Record<string, string>): Promise<void> {
  for (const [名称, 值] of Object.entries(各项)) await 页.getByLabel(名称, { exact: true }).fill(值);
  // Enter goes to the field filled last, so the form is submitted without looking for its button.
  await 页.keyboard.press('Enter');
}

async function 注册并登录(旅程: ReturnType<typeof 准备旅程>): Promise<void> {
  const { 地址 } = 旅程.站点;
  const 账号 = { 用户名: 'someone', 密码: 'secret-1' };
  const 页 = await 旅程.打开('/login.html?redirect=%2Fadmin-log.html%3Ftab%3D2');
  await 按钮(页, '注册新账号').click();
  await 填写(页, { ...账号, 再次输入密码: 账号.密码 });
  await 页.waitForURL(`${地址}/admin-log.html?tab=2`);

  await 页.goto('/login.html');
  // The later key wins over the spread: the name stays 'someone' and only the password becomes
  // 'wrong-1'.
  await 填写(页, { ...账号, 密码: 'wrong-1' });
  await 页.locator('tovk-login').getByText('用户不存在或密码错误').waitFor();

  await 页.route(`${地址}/evil.example`, (路由) => 路由.fulfill({ body: '还在本站' }));
  // The first value resolves to the path //evil.example, which would name another host if it were
  // read as an address once more. The second is already a full address with that path.
  for (const 重定向 of ['/.//evil.example', `${地址}//evil.example`]) {
    await 页.goto(`/login.html?redirect=${encodeURIComponent(重定向)}`);
    await 填写(页, 账号);
    await 页.waitForURL(`${地址}/evil.example`);
  }
}

describe('web', () => {
  const 旅程 = 准备旅程('web');

  test('注册后登录；密码不对说明原因；不管地址里写着什么，都留在本站', () => 注册并登录(旅程));

  test('没登录的人被管理页面送去登录，登录后回到原处', async () => {
    const 页 = await 旅程.打开('/admin-job.html?type=scheduled');
    await 页.waitForURL('**/login.html?redirect=%2Fadmin-job.html%3Ftype%3Dscheduled');
    await 填写(页, { 用户名: 'admin', 密码: 'mirvo-admin' });
    await 页.getByRole('cell', { name: '清理过期验证码' }).waitFor();
    // Holds only if the login page is no longer the previous history entry.
    await 页.goBack();
    expect(页.url()).not.toContain('login.html');
  });
});

describe('local', () => {
  const 旅程 = 准备旅程('local');

  test('注册后登录；密码不对说明原因；不管地址里写着什么，都留在本站', () => 注册并登录(旅程));

  test('重设本机管理员密码：空的不收，设好的能登录，示例页也认', async () => {
    const 页 = await 旅程.打开('/login.html');
    const 重设 = async (密码: string) => {
      await 按钮(页, '重设本机管理员密码').click();
      for (const 问 of ['请输入新的本机管理员密码', '请再次输入新的本机管理员密码']) {
        await 页.locator(`input[aria-label="${问}"]`).fill(密码);
        await 页.keyboard.press('Enter');
      }
    };
    await 重设('');
    await 页.getByRole('status').getByText(/密码/).waitFor();
    // count() does not wait, so the status message has to be awaited first.
    expect(await 页.getByText('密码已重设').count()).toBe(0);
    await 重设('secret-2');
    await 页.getByText('密码已重设').waitFor();

    await 页.goto('/demo/login.html');
    await 填写(页, { 用户名: 'admin', 密码: 'secret-2' });
    await 页.getByRole('tab', { name: '业务示例' }).click();
    await 页.getByRole('cell', { name: 'admin', exact: true }).waitFor();
  });
});
