/*
 * Checks that consent already given on the login page lets the user in without waiting for the
 * server: fetch never settles, yet the answer is '继续'.
 */
import { expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import type { 当前用户 } from '../session/current-user';
import { 核对隐私政策同意 } from './policy-check';

test('服务迟迟不记下同意，人照样进去', async () => {
  const 请求 = vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => undefined));
  const 影子 = 创建元素('div').attachShadow({ mode: 'open' });
  const 用户 = { privacyPolicyVersion: null } as 当前用户;
  const 退出登录 = async () => undefined;
  expect(await 核对隐私政策同意(影子, 用户, 'remote', { 登录页已同意: true, 退出登录 })).toBe('继续');
  // Nothing awaits the request, so the test polls until it shows up.
  await expect.poll(() => String(请求.mock.calls[0]?.[0])).toContain('privacy-policy');
});
