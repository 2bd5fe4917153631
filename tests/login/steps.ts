/*
 * Drives the login component as far as a test needs to go. The helpers follow the screens: consent
 * and phone sign-in, then a number, then the code read off the status line, then arrival at the
 * home page. Each one assumes the page is where the previous step left it.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { 页面选项 } from '../browser.ts';
import { 按 } from '../helpers.ts';

export const 安卓: 页面选项 = { 手机: { 平台: 'android' } };
export const 两处: [string, 页面选项][] = [
  ['浏览器', {}],
  ['手机', 安卓],
];

/**
 * Incremented before use, so the first number is 13900000001 and calls sharing this module never
 * repeat one.
 */
let 用过的号码 = 13_900_000_000;
export const 新号码 = () => String(++用过的号码);

export const 那一行 = (页: Page) => 页.locator('vorbel-login .line').textContent();
export const 手机号 = (页: Page) => 页.getByRole('textbox', { name: '手机号' });
export const 验证码 = (页: Page) => 页.getByRole('textbox', { name: '短信验证码' });

export async function 走到手机号(页: Page): Promise<void> {
  await 按(页, '同意并继续');
  await 页.getByRole('checkbox').check();
  await 按(页, '手机号登录');
}

export async function 读验证码(页: Page): Promise<string> {
  // Polls because the code appears after the click; taking six characters earlier could cut up
  // another message.
  await expect.poll(() => 那一行(页)).toMatch(/^本地测试验证码 \d{6}$/);
  return (await 那一行(页))?.slice(-6) ?? '';
}

export async function 要验证码(页: Page, 号码 = 新号码()): Promise<string> {
  await 走到手机号(页);
  await 手机号(页).fill(号码);
  await 按(页, '发送验证码');
  return 读验证码(页);
}

export async function 到了首页(页: Page, 问候 = '你好，新朋友'): Promise<void> {
  await 页.getByRole('heading', { name: 问候 }).waitFor();
  await 页.locator('.login-curtain').waitFor({ state: 'detached' });
}

/** 发往这个路径的请求，随到随记。 */
export function 记下请求(页: Page, 路径: string): unknown[] {
  const 正文们: unknown[] = [];
  页.on('request', (请求) => 请求.url().endsWith(路径) && 正文们.push(请求.postDataJSON()));
  return 正文们;
}
