/*
 * Runs the app on the simulated phone and checks what a phone adds: reminders, the back key, a
 * page whose origin differs from the service, and a refused photo permission. Each test gets its
 * people and pages from 旅程, then drives or reads the phone through window.模拟手机.
 */
import { expect, test } from 'vitest';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

declare global {
  /** 交给系统的通知，一条一份。 */
  var 排过的: string[];
}

/**
 * Runs inside the page, because addInitScript sends only the function's source, so it can't use
 * anything from this module. Without a bridge it returns before creating 排过的, and a later read of
 * that global throws.
 */
function 记下排过的(): void {
  const 桥 = (globalThis as { Capacitor?: { nativePromise: (...参数: unknown[]) => unknown } }).Capacitor;
  if (!桥) return;
  globalThis.排过的 = [];
  const 原来的 = 桥.nativePromise;
  桥.nativePromise = (插件, 方法, 选项) => {
    // Each notification is kept as JSON text, since a Set compares objects by identity and would
    // never find two equal ones.
    if (方法 === 'schedule')
      排过的.push(...(选项 as { notifications: object[] }).notifications.map((项) => JSON.stringify(项)));
    return 原来的(插件, 方法, 选项);
  };
}

test.each(['android', 'ios'] as const)('%s：每一条提醒只排一次，没有人被带出应用', async (平台) => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 人 = await 旅程.新的人({ 令牌: token, 手机: { 平台, 许可们: { 通知: 'granted' } } });
  await 人.addInitScript(记下排过的);
  const 页 = await 人.newPage();
  // The clock is installed before the page loads, so timers started during loading can be driven
  // by runFor too.
  await 页.clock.install();
  await 页.goto('/');
  const 手机 = () => 页.evaluate(() => window.模拟手机.读取());
  // Groups ids by thousands: 21000 and 21999 both count as 21.
  const 各种 = async () => new Set((await 手机()).通知们.map(({ id }) => Math.floor(id / 1000)));
  await expect.poll(各种).toEqual(new Set([20, 21, 22]));
  // Three rounds of going to the background, coming back and letting 20 seconds of page time pass
  // give the app repeated chances to schedule again.
  for (let 次 = 0; 次 < 3; 次 += 1) {
    await 页.evaluate(() => [false, true].map((前台) => window.模拟手机.切换前台(前台)));
    await 页.clock.runFor(20_000);
  }
  const 排了 = await 页.evaluate(() => 排过的);
  // A Set keeps the first of equal entries, so [a, b, a] becomes [a, b] and the comparison fails
  // on a repeat.
  expect(排了).toEqual([...new Set(排了)]);
  expect((await 手机()).被带去设置).toBe(0);
});

test('返回先收最上面的：桌面组件的引导、长按的菜单、护肤品的“管理”；屏幕一直点得动', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/#profile', { 令牌: token, 手机: { 平台: 'android' } });
  const 返回键 = () => 页.evaluate(() => window.模拟手机.按返回键());
  const 菜单 = 页.getByRole('menu');
  await 按(页, '账户与设置');
  await 页.getByText('添加桌面组件').click();
  await 页.getByRole('button', { name: '添加到桌面' }).waitFor();
  await 返回键();
  // One back press may close only the top layer, so exactly one dialog must still be open.
  await expect.poll(() => 页.locator('dialog[open]').count()).toBe(1);
  await 返回键();
  await 按(页, '首页');
  await 按(页, '查看今天的协议');
  // 先画的是手机上的那份，要等服务的标记到了才按得出菜单。
  const 按出菜单 = async (第几个: number) => {
    await 页.locator('.protocol-task-main').nth(第几个).click({ button: 'right' });
    return 菜单.waitFor({ timeout: 1000 }).then(
      () => true,
      () => false,
    );
  };
  // The first task is tried with the phone's back key, the second with browser history.
  for (const [第几个, 返回] of [返回键, () => 页.goBack()].entries()) {
    await expect.poll(() => 按出菜单(第几个), { timeout: 30_000 }).toBe(true);
    await 返回();
    await 菜单.waitFor({ state: 'detached' });
    // The hash must not change: the back step was spent on closing the menu, not on leaving the
    // page.
    expect(new URL(页.url()).hash).toBe('#protocol');
  }
  await 页.evaluate(() => location.assign('#gear'));
  await 页.locator('.gear-card-open').first().click();
  await 按(页, '管理');
  await 返回键();
  await 菜单.waitFor({ state: 'detached' });
  await 按(页, '管理');
});

test('外壳里的页面和服务不同源：深色的手机上读得到协议，主题也跟着', async () => {
  const 壳 = 'https://localhost';
  const { 地址 } = 旅程.站点;
  const 人 = await 旅程.新的人({ 深色: true, 手机: { 平台: 'android' } });
  // 文件在壳里，没有网页服务器的头；服务的地址本来是构建时写进去的。
  await 人.route(`${壳}/**`, async (路) => {
    const 回答 = await 路.fetch({ url: 路.request().url().replace(壳, 地址) });
    const contentType = 回答.headers()['content-type'] ?? '';
    if (!contentType.includes('javascript')) return 路.fulfill({ contentType, body: await 回答.body() });
    // The pattern accepts three quote styles because a build may write the empty string in any of
    // them; $1 puts the key back in front of the address.
    const 代码 = (await 回答.text()).replace(/(VORBEL_API_BASE_URL:)(``|""|'')/, `$1"${地址}"`);
    return 路.fulfill({ contentType, body: 代码 });
  });
  await 人.grantPermissions(['local-network-access']);
  const 页 = await 人.newPage();
  await 页.goto(壳);
  await expect.poll(() => 页.evaluate(() => document.documentElement.dataset.theme)).toBe('dark');
  await 按(页, '同意并继续');
  await 页.getByRole('link', { name: '《用户协议》' }).click();
  await 页.frameLocator('iframe').getByRole('heading', { name: '用户协议' }).waitFor();
});

test('iPhone 没有允许照片：说清去哪里打开，而不是再选一次', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/#diet', { 令牌: token, 手机: { 平台: 'ios', 许可们: { 照片: 'denied' } } });
  await 页.locator('.meal-camera').first().click();
  await 按(页, '相册');
  await 说了(页, '没有照片权限，请在系统设置里允许后再选。');
});
