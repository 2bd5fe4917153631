/*
 * Checks that saying yes to reminders finishes the page whatever the phone answers, and that the
 * settings hint appears only when permission was not granted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 通知引导页 } from './notification-guide';

/**
 * vi.mock is hoisted above this line, so its factory reads 问系统 only inside a call.
 */
const 问系统 = vi.fn();
vi.mock('@capacitor/local-notifications', () => ({ LocalNotifications: { requestPermissions: () => 问系统() } }));
vi.mock('../../shell/native/plugins', async (原来的) => ({ ...(await 原来的<object>()), 在手机上: () => true }));

beforeEach(() => 记住当前语言('zh-CN'));
afterEach(() => document.body.replaceChildren());

test.each([
  ['granted', false],
  ['denied', true],
  ['prompt-with-rationale', true],
])('答应要提醒，手机答 %s：说去哪里打开 %s，然后接着往下走', async (display, 说) => {
  问系统.mockResolvedValue({ display });
  const 走完 = 通知引导页(document.body, 'u1');
  await page.getByRole('button', { name: '好，提醒我' }).click();
  await 走完;
  expect(document.body.textContent?.includes('系统设置')).toBe(说);
});
