/*
 * Follows a newcomer from consent to the home page, in each of the two settings, and then reloads
 * to see that the login holds. The recorded verify requests show what was really sent, and the
 * server is asked directly whether onboarding and consent were stored.
 */
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 准备旅程 } from '../journey.ts';
import { 数着请求 } from '../quiet.ts';
import { 两处, 到了首页, 要验证码, 记下请求, 读验证码, 验证码 } from './steps.ts';

const 旅程 = 准备旅程();

test.each(两处)('%s里的新人：同意、手机号、验证码，幕布把他带到首页；再打开还在', async (_哪里, 选项) => {
  const 页 = await 旅程.打开('/#diet', { ...选项, 少动: false });
  const [错误们, 都答完了] = [收集错误(页), 数着请求(页)];
  const 核对 = 记下请求(页, '/auth/sms/verify');
  const 码 = await 要验证码(页);
  // 去短信里看验证码的工夫，页面被系统收走了；手机上是整个应用。
  if (选项.手机) await 页.evaluate(() => sessionStorage.clear());
  await 页.reload();
  await expect.poll(() => 读验证码(页)).toBe(码);
  await expect.poll(() => 验证码(页).inputValue()).toBe('');
  const 幕布露面 = 页.getByText('正在为你准备…').first().waitFor();
  // Holds this request until the curtain has been seen; a fast answer could otherwise lift it
  // before the test looks.
  await 页.route('**/memory/count', (路) => 幕布露面.then(() => 路.continue()));
  // A seventh digit and Enter are typed on purpose: there must still be one request, carrying the
  // six digits alone.
  await 页.keyboard.type(`${码}7`);
  await 页.keyboard.press('Enter');
  await 幕布露面;
  await 到了首页(页);
  expect(核对).toEqual([
    expect.objectContaining({
      code: 码,
      ...(选项.手机 && { device: { id: 'simulated-phone', source: 'android_id' } }),
    }),
  ]);
  expect(new URL(页.url()).hash).toMatch(/^#home(\?|$)/);
  const 令牌 = await 页.evaluate(() => localStorage.getItem('tovk-vorbel-protocol-api-token') ?? '');
  expect((await 旅程.站点.请求('me', {}, 令牌)).data).toMatchObject({
    hasOnboarded: true,
    privacyPolicyVersion: '2026-11-24',
  });
  // 首次引导接上、请求都答完了再重开：被掐断的请求会写进控制台。
  await 页.getByRole('button', { name: '你好 Mirvo！' }).waitFor();
  await 都答完了();
  await 页.reload();
  await 到了首页(页);
  expect(错误们).toEqual([]);
});
