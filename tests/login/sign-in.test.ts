/*
 * Covers the login page where things go wrong: bad input, lost network, silent or failing service,
 * storage that refuses to save, and several tabs at once. Tests set a fault on the server, act on
 * the page, and read the one message line to see what the user is told. Many then lift the fault
 * and go on to the home page, to show that the way forward stays open. Where time matters, the
 * page's clock is replaced, so timeouts and countdowns are stepped through rather than waited for.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 发, 能发了, 输入框 } from '../chat/steps.ts';
import { 不肯存, 依次按, 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import {
  两处,
  到了首页,
  安卓,
  手机号,
  新号码,
  要验证码,
  记下请求,
  读验证码,
  走到手机号,
  那一行,
  验证码,
} from './steps.ts';

const 旅程 = 准备旅程();

const 没同意 = '请先阅读并同意用户协议和隐私政策';
const 没发出 = '验证码没有发出去，请检查网络，再试一次';
const 没登录 = '没有登录成功，请核对验证码和网络，再试一次';
const 说着 = (页: Page, 文字: string) => expect.poll(() => 那一行(页)).toBe(文字);
test.each(两处)('%s里每一种失败都说清楚，填的还在，可以再试', async (_哪里, 选项) => {
  const 页 = await 旅程.打开('/', { ...选项 });
  await 页.clock.install();
  // On the simulated phone the network state comes from the phone; elsewhere the browser context
  // itself is cut off.
  const 联网 = (联网: boolean) =>
    选项.手机 ? 页.evaluate((联网) => window.模拟手机.修改({ 联网 }), 联网) : 页.context().setOffline(!联网);
  const [发送, 核对] = [记下请求(页, '/auth/phone'), 记下请求(页, '/auth/sms/verify')];
  const 号码 = 新号码();
  await 走到手机号(页);

  await 手机号(页).fill('12900001111');
  await 按(页, '发送验证码');
  await 说着(页, '请输入正确的 11 位手机号');
  await 手机号(页).fill(号码);
  await 联网(false);
  await 按(页, '发送验证码');
  await 说着(页, 没发出);
  await 联网(true);

  // Forgets the earlier attempts, so that the counts below concern the silent request alone.
  发送.length = 0;
  await 旅程.站点.控制('rules', { path: 'auth/phone', fault: 'silent' });
  await 按(页, '发送验证码');
  await 说着(页, '正在发送验证码…');
  await expect.poll(() => 发送.length).toBe(1);
  // Enter while a request is under way must not start another: the count is still 1 after the
  // timeout, and the number is still in the field.
  await 手机号(页).press('Enter');
  await 页.clock.fastForward(20_000);
  await 说着(页, 没发出);
  expect([发送.length, await 手机号(页).inputValue()]).toEqual([1, 号码]);
  await 旅程.站点.复原();
  await 按(页, '发送验证码');
  const 码 = await 读验证码(页);

  await 按(页, '登录 / 注册');
  await 说着(页, '请输入 6 位验证码');
  await 页.getByRole('checkbox').uncheck();
  await 验证码(页).fill(码);
  // A complete code submits by itself, but without consent it must stop here, which the empty list
  // of verify requests confirms.
  await 说着(页, 没同意);
  expect(核对).toEqual([]);
  await 页.getByRole('checkbox').check();
  // Whatever the real code is, this one differs: 000000 unless that is the code, and then 111111.
  const 错的 = 码 === '000000' ? '111111' : '000000';
  await 验证码(页).fill(错的);
  await 说着(页, '验证码不正确');
  await expect.poll(() => 验证码(页).inputValue()).toBe(错的);

  await 联网(false);
  // Filling the code submits it, this time without a network. Once back online, the button sends
  // the same digits without retyping.
  await 验证码(页).fill(码);
  await 说着(页, 没登录);
  await 联网(true);
  await 按(页, '登录 / 注册');
  await 到了首页(页);
});

test.each(['关着', '满了'] as const)('存储%s：说一句记不住，新人照样到得了首页，AI 也同意得了', async (怎样) => {
  // Goes from the first screen to a submitted code with storage refusing to save. With no number
  // given, a new one is used, which makes the person a newcomer.
  const 进来 = async (号码?: string) => {
    const 人 = await 旅程.新的人();
    // Applied to the context before a page exists, so the app meets the refusal from its first
    // line.
    await 不肯存(人, 怎样);
    const 页 = await 人.newPage();
    const 错误们 = 收集错误(页);
    await 页.goto('/');
    await 按(页, '同意并继续');
    await 说着(页, '这台设备记不住登录，下次要再登录一次。');
    await 页.getByRole('checkbox').check();
    await 按(页, '手机号登录');
    await 手机号(页).fill(号码 ?? 新号码());
    await 按(页, '发送验证码');
    await 验证码(页).fill(await 读验证码(页));
    return { 页, 错误们 };
  };
  const 新人 = await 进来();
  await 到了首页(新人.页);
  await 按(新人.页, '你好 Mirvo！');
  await 新人.页.getByText('我能做什么').waitFor();

  await 旅程.站点.账号('mid-plan');
  const 老用户 = await 进来('13800000002');
  await 到了首页(老用户.页, '你好，小满');
  await 老用户.页.evaluate(() => (location.hash = '#chat'));
  await 发(老用户.页, '你好');
  await 按(老用户.页, '同意并继续');
  await 能发了(老用户.页);
  expect([新人.错误们, 老用户.错误们]).toEqual([[], []]);
});

test('没勾协议会抖一下；看完协议回来，页面还是原样；带空格的号码粘贴得进去', async () => {
  const 页 = await 旅程.打开('/', { ...安卓, 少动: false });
  await 按(页, '同意并继续');
  // Waiting begins before the press because the shake is short; it ends as soon as the agreement
  // area has a running animation.
  const 抖过 = 页.waitForFunction(
    (区域) => 区域?.getAnimations().length,
    await 页.locator('.agreement').elementHandle(),
  );
  await 按(页, '手机号登录');
  await Promise.all([抖过, 说着(页, 没同意)]);
  await 页.getByRole('link', { name: '《隐私政策》' }).click();
  await 页.frameLocator('iframe').locator('#experience-improvement').waitFor();
  await 页.evaluate(() => window.模拟手机.按返回键());
  await 页.locator('iframe').waitFor({ state: 'detached' });
  await 旅程.站点.控制('rules', { path: '/terms', fault: 'gateway' });
  await 页.getByRole('link', { name: '《用户协议》' }).click();
  await 页.getByText('协议内容加载失败，请检查网络后重试。').waitFor();
  await 按(页, '← 返回');
  expect(await 页.getByRole('checkbox').isChecked()).toBe(false);
  await 页.getByRole('checkbox').check();
  await 说着(页, '');
  await 按(页, '手机号登录');
  await 页.context().grantPermissions(['clipboard-write']);
  await 页.evaluate(() => navigator.clipboard.writeText('139 0000 1234'));
  // Nothing is clicked first, so the paste also shows that the field has the focus. The 13 pasted
  // characters must end as 11 digits.
  await 页.keyboard.press('ControlOrMeta+V');
  await expect.poll(() => 手机号(页).inputValue()).toBe('13900001234');
});

test('返回键退回上一步，发送中也退得回；再往前还是那个验证码；六十秒后才能重发；重发失败，旧的还能用', async () => {
  await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/', 安卓);
  await 页.clock.install();
  const 按返回键 = () => 页.evaluate(() => window.模拟手机.按返回键());
  await 旅程.站点.控制('rules', { path: 'auth/phone', fault: 'silent' });
  await 走到手机号(页);
  await 手机号(页).fill('13800000002');
  await 按(页, '发送验证码');
  await 说着(页, '正在发送验证码…');
  // Goes back while the request hangs. The fault is then lifted, and sending again has to work
  // despite the abandoned attempt.
  await 按返回键();
  await 旅程.站点.复原();
  await 按(页, '手机号登录');
  await 按(页, '发送验证码');
  const 码 = await 读验证码(页);
  await 按返回键();
  await 按(页, '发送验证码');
  // Within the sixty seconds, going back and forward must show the code already sent instead of
  // asking for another.
  await expect.poll(() => 读验证码(页)).toBe(码);
  expect(await 页.getByRole('button', { name: /^\d+ 秒后可重发$/ }).isDisabled()).toBe(true);
  // runFor fires the timers one after another, so the countdown really ticks; fastForward would
  // fire a due timer at most once.
  await 页.clock.runFor(60_000);
  await 旅程.站点.控制('rules', { path: 'auth/phone', fault: 'fail' });
  await 按(页, '重新发送验证码');
  await 说着(页, '出错了');
  // The failed resend must leave the earlier code valid, on the page as well as on the server.
  await 验证码(页).fill(码);
  await 到了首页(页, '你好，小满');
});

test('验证码用掉了，回答却丢了：不用等六十秒，再要一个就进得去', async () => {
  const 页 = await 旅程.打开('/');
  const 码 = await 要验证码(页);
  // The server uses up the code, but the page does not hear of it. The clock is not advanced
  // before the resend, so the button must be free at once.
  await 旅程.站点.控制('rules', { path: 'auth/sms/verify', fault: 'lost-answer', times: 1 });
  await 验证码(页).fill(码);
  await 按(页, '重新发送验证码');
  await 验证码(页).fill(await 读验证码(页));
  await 到了首页(页);
});

test.each([
  ['me', 'maintenance', '服务正在升级'],
  ['me', 'expired-token', '页面没能打开'],
  ['me', 'silent', '暂时连不上服务'],
])('登录之后 %s 遇到 %s：幕布拉开，后面是“%s”，重试有路可走', async (path, fault, 标题) => {
  const 页 = await 旅程.打开('/');
  await 页.clock.install();
  const 码 = await 要验证码(页);
  await 旅程.站点.控制('rules', { path, fault });
  // Set up before the code is filled, since filling submits and the request may follow
  // immediately.
  const 问到了 = 页.waitForRequest(`**/vorbel/${path}`);
  await 验证码(页).fill(码);
  await 问到了;
  // A silent service gives no answer to react to, so the user has to end the wait.
  if (fault === 'silent') await 按(页, '不等了');
  await 页.getByRole('heading', { name: 标题 }).waitFor();
  await 页.locator('.login-curtain').waitFor({ state: 'detached' });
  await 旅程.站点.复原();
  await 页
    .locator('vorbel-startup-screen')
    .getByRole('button', { name: /重试|重新连接/ })
    .click();
  // Retrying cannot revive an expired token; this case ends at the login page.
  if (fault === 'expired-token') return 页.locator('vorbel-login').waitFor();
  // 勾过的同意还没来得及记下，就再问一次。
  await 按(页, '同意并继续');
  await 到了首页(页);
});

test('海外的苹果手机：读不到登录方式可以重读；用 Apple 登录，取消不算失败', async () => {
  const 页 = await 旅程.打开('/', { 手机: { 平台: 'ios' }, 英文: true });
  // Replaces the native bridge call so that one getLoginMarket request fails. The wrapper puts the
  // original back as it does so, and other calls pass through unchanged.
  await 页.evaluate(`{
    const { nativePromise } = Capacitor;
    Capacitor.nativePromise = (插件, 方法, 选项) => {
      if (方法 !== 'getLoginMarket') return nativePromise(插件, 方法, 选项);
      Capacitor.nativePromise = nativePromise;
      return Promise.reject(new Error('没有答'));
    };
  }`);
  await 按(页, 'Agree and continue');
  await 说着(页, 'Sign-in is unavailable right now. Please reload.');
  await 按(页, 'Reload');
  await 说着(页, '');
  await 页.getByRole('checkbox').check();
  // Listens before the press, because the dialog appears during it. Dismissing stands for
  // cancelling, after which the message line must stay empty.
  const 取消了 = 页.waitForEvent('dialog').then((问题) => 问题.dismiss());
  await 按(页, 'Sign in with Apple');
  await 取消了;
  await 说着(页, '');
  页.once('dialog', (问题) => void 问题.accept());
  await 按(页, 'Sign in with Apple');
  await 到了首页(页, 'Hi, ');
});

test('在一个标签页退出，别的标签页也马上没有了他的饮食', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 人 = await 旅程.新的人({ 令牌 });
  // Two pages of one context share localStorage, as two tabs of one browser do.
  const [一页, 另一页] = [await 人.newPage(), await 人.newPage()];
  await 另一页.goto('/#diet');
  const 饮食 = 另一页.locator('vorbel-diet-page');
  await 饮食.getByText(/kcal/).first().waitFor();
  await 一页.goto('/#profile');
  await 依次按(一页, '账户与设置', '退出登录', '确定');
  await 一页.locator('vorbel-login').waitFor();
  await 另一页.locator('vorbel-login').waitFor();
  expect(await 饮食.count()).toBe(0);
});

test('两个标签页：一页登录，另一页跟着进去；同一个人再登录，不打断正写着的；退出时，路上的打勾照样办完', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 人 = await 旅程.新的人();
  const [一页, 另一页] = [await 人.newPage(), await 人.newPage()];
  await 另一页.goto('/#chat');
  await 按(另一页, '同意并继续');
  await 另一页.locator('vorbel-login').waitFor();
  await 一页.goto('/login.html');
  // Writes the token from the other tab on purpose: a storage event reaches the other documents of
  // an origin, not the one that made the change.
  const 换令牌 = (新的: string) =>
    一页.evaluate((新的) => localStorage.setItem('tovk-vorbel-protocol-api-token', 新的), 新的);
  await 换令牌(令牌);
  await 能发了(另一页);

  await 输入框(另一页).fill('写到一半');
  await 另一页.evaluate(() => window.addEventListener('storage', () => document.body.setAttribute('data-heard', '')));
  // The added dot makes the value differ, since writing an equal value would fire no storage
  // event.
  await 换令牌(`${令牌}.`);
  await 另一页.locator('[data-heard]').waitFor({ state: 'attached' });
  // That nothing happens cannot be waited for, so the page gets half a second in which it could
  // wrongly reload and lose the draft.
  await 另一页.waitForTimeout(500);
  expect(await 输入框(另一页).inputValue()).toBe('写到一半');
  await 换令牌(令牌);

  await 另一页.evaluate(() => (location.hash = '#protocol'));
  // Holds the tick at the network until released, which keeps it on its way while the other tab
  // logs out.
  let 放行 = () => {};
  const 扣着 = new Promise<void>((到了) => (放行 = 到了));
  await 另一页.route('**/protocol/toggle*', (路) => 扣着.then(() => 路.continue()));
  const 打勾 = 另一页.waitForRequest('**/protocol/toggle*');
  await 另一页.locator('[data-task-id="d4-vitamin-d"] button').first().click();
  await 打勾;
  await 一页.goto('/#profile');
  await 依次按(一页, '账户与设置', '退出登录', '确定');
  await 一页.locator('vorbel-login').waitFor();
  // The second tab hides its content at once but must not leave yet. The login page is expected
  // after the held request has been released and answered with success.
  await 另一页.waitForFunction(() => document.documentElement.hidden);
  const 答了 = 另一页.waitForResponse('**/protocol/toggle*');
  放行();
  expect((await (await 答了).json()).status).toBe('success');
  await 另一页.locator('vorbel-login').waitFor();
});
