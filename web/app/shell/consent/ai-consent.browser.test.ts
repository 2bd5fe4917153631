/*
 * Measures the consent dialog on a 320 by 568 screen in English to make sure its content fits
 * without scrolling.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { AI用途 } from '../../../toolkit/contracts/api/contract';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 征求AI同意 } from './ai-consent';

vi.mock('../navigation/router', () => ({ 获得路由影子: () => document.body }));
vi.mock('../session/current-user', async (原来的) => ({ ...(await 原来的<object>()), 获得当前用户id: () => '甲' }));
vi.mock('../session/preferences', async (原来的) => ({
  ...(await 原来的<object>()),
  // Empty preferences mean no consent is on record, so each purpose opens the dialog again.
  读取本机偏好: () => ({}),
  更新账号偏好() {},
}));

afterEach(() => page.viewport(390, 844));

test('最小的手机上，同意之前也不用滚，就看得到最后一句', async () => {
  记住当前语言('en-US');
  await page.viewport(320, 568);
  document.documentElement.style.setProperty('--安全区顶部', '20px');
  for (const 用途 of ['skin', 'chat', 'memory'] satisfies AI用途[]) {
    const 回答 = 征求AI同意(用途);
    const 卡 = document.querySelector('dialog section') as HTMLElement;
    // Equal heights mean nothing overflows; the purpose is passed along to label a failure.
    expect(卡.scrollHeight, 用途).toBe(卡.clientHeight);
    卡.querySelector('button')?.click();
    expect(await 回答).toBe(false);
  }
});
