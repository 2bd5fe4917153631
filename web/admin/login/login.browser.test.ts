/*
 * Runs the login component in a real browser page with its POST requests answered by a stub. 打开登录
 * fixes the language, installs the stub and waits for the component to initialise, so the tests
 * can look elements up by their Chinese labels. The stub passes the path to a callback that
 * returns data or throws, which is how a test plays a refusal. Cleanup empties the page and
 * restores the spies after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { JSON对象 } from '../../toolkit/contracts/envelope';
import { 记住当前语言 } from '../../toolkit/contracts/language';
import { API管理器 } from '../../toolkit/request/api-manager';
import { 网络请求错误 } from '../../toolkit/request/failure-texts';
import { 登录组件 } from './login';

const 按钮 = (name: string) => page.getByRole('button', { name, exact: true });

async function 打开登录(回答: (路径: string) => JSON对象): Promise<登录组件> {
  记住当前语言('zh-CN');
  vi.spyOn(API管理器, '请求postJson').mockImplementation(async (...[路径]) => ({
    status: 'success',
    data: 回答(路径),
  }));
  const 登录 = new 登录组件();
  document.body.append(登录);
  await 登录.等待初始化();
  return 登录;
}

afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

test('注册没开就不提供；没填密码不发请求；被拒绝时说明原因', async () => {
  await 打开登录((路径) => {
    if (路径.endsWith('get-enable-registration')) return { enable_register: false };
    throw new 网络请求错误('用户不存在或密码错误');
  });
  const 请求 = vi.mocked(API管理器.请求postJson);
  await expect.element(按钮('注册新账号')).not.toBeInTheDocument();

  await userEvent.fill(page.getByLabelText('用户名'), 'someone');
  await 按钮('登录').click();
  await expect.element(page.getByText('密码为必填项').first()).toBeVisible();
  // The one call is the registration query made at load; the attempt without a password added
  // none.
  expect(请求).toHaveBeenCalledTimes(1);

  await userEvent.fill(page.getByLabelText('密码'), '不对的密码');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('用户不存在或密码错误').first()).toBeVisible();
  expect(请求).toHaveBeenLastCalledWith(
    '/api/project/login',
    { userName: 'someone', userPassword: '不对的密码' },
    expect.anything(),
  );
});

test('重设本机密码：取消什么也不说，两次不同不发送，空的也交给服务判断', async () => {
  const 登录 = await 打开登录(() => ({ enable_register: true }));
  const 重置 = vi.spyOn(API管理器, '重置纯前端管理员密码').mockResolvedValue();
  const 状态 = document.createElement('div');
  // Answers the dialogs in turn: a text is typed and confirmed, '' is confirmed untouched and null
  // presses cancel. The result is what the status element says afterwards.
  const 回答 = async (...各次: (string | null)[]) => {
    const 结束 = 登录.重设本机密码(状态);
    for (const [第几次, 文字] of 各次.entries()) {
      const name = 第几次 === 0 ? '请输入新的本机管理员密码' : '请再次输入新的本机管理员密码';
      const 输入框 = page.getByRole('dialog', { name }).getByPlaceholder('请输入内容');
      await expect.element(输入框).toHaveAttribute('type', 'password');
      if (文字) await userEvent.fill(输入框, 文字);
      await 按钮(文字 === null ? '取消' : '确定').click();
      await expect.element(输入框).not.toBeInTheDocument();
    }
    await 结束;
    return 状态.textContent;
  };
  expect(await 回答('secret-1', null)).toBe('');
  expect(await 回答('secret-1', 'secret-2')).toBe('两次输入的密码不一致');
  expect(重置).not.toHaveBeenCalled();
  expect(await 回答('secret-1', 'secret-1')).toBe('密码已重设');
  重置.mockRejectedValue(new Error('密码不能为空'));
  expect(await 回答('', '')).toBe('密码不能为空');
  // The cancelled and mismatched attempts left no call, so just the matching pair and the empty
  // pair appear.
  expect(重置.mock.calls).toEqual([['secret-1'], ['']]);
});
