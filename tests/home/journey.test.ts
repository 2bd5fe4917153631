/*
 * Follows the journey page from a saved starting point to the return seven days later. The tests
 * share a helper that saves the start on 1 December, moves the service clock on and only then
 * opens the page. They check that half-written text survives a lost app but not a logout or a new
 * day, that a replaced photo is removed, and that the share card reaches the user on each kind of
 * device.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { 手机状态 } from '../../dev/phone/state.ts';
import { 默认旅程内容 } from '../../web/app/home/journey/rules.ts';
import { 依次按, 拦在路上, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';

const 旅程 = 准备旅程();

/** 12 月 1 日记过起点的人。 */
async function 记过起点(现在: string, 手机?: Partial<手机状态>): Promise<Page> {
  // The start must be saved while the service believes it is 1 December; the clock moves to the
  // wanted moment only after that.
  await 旅程.站点.控制('clock', { at: '2026-12-01T20:00:00+08:00' });
  const { token } = await 旅程.站点.账号('mid-plan');
  const content = { ...默认旅程内容(), words: '以前' };
  const request = { operation: 'save', milestone: 0, expectedVersion: 0, content, photoId: null };
  await 旅程.站点.请求('journey', { request }, token);
  await 旅程.站点.控制('clock', { at: 现在 });
  // With no phone given, the spread adds no key at all and the page opens as in an ordinary
  // browser.
  return 旅程.打开('/#journey', { 令牌: token, ...(手机 && { 手机 }) });
}
async function 该回来看看了(手机?: Partial<手机状态>): Promise<Page> {
  // Seven days after the start, which matches the 'day-7' in the share card's file name.
  const 页 = await 记过起点('2026-12-08T09:00:00+08:00', 手机);
  await 按(页, '回来看看');
  return 页;
}

test('去拍照时应用被收走：写的还在，接着写得完；存好了、退出登录以后就没有了', async () => {
  const 页 = await 该回来看看了({ 平台: 'android' });
  const 感受 = 页.getByRole('textbox', { name: '真实的感受' });
  const 被收走 = async () => {
    // Not awaited yet: the listener has to be in place before the press, and the promise is
    // awaited after it.
    const 相机 = 页.evaluate(() => new Promise((开了) => 模拟手机.监听('打开相机', 开了)));
    await 按(页, '拍一张');
    await 相机;
    // A reload alone would keep sessionStorage, but an app that was closed by the system loses it.
    // Clearing it means the text must come back from somewhere else.
    await 页.evaluate(() => sessionStorage.clear());
    await 页.reload();
  };
  await 感受.fill('睡得早了一点');
  await 被收走();
  await expect.poll(() => 感受.inputValue()).toBe('睡得早了一点');
  // 写到一半，回头看一眼那时写的。
  await 依次按(页, '返回', '查看起点', '返回', '回来看看');
  expect(await 感受.inputValue()).toBe('睡得早了一点');
  await 按(页, '下一步');
  await 按(页, '只留给自己');
  await 按(页, '回到我的小章节');
  await 页.goto('/#journey');
  // Moving to an address that differs only in its hash does not load the document again, so the
  // reload is what makes the page start over.
  await 页.reload();
  await 按(页, '查看起点');
  await 感受.fill('改了一半');
  await 被收走();
  await expect.poll(() => 感受.inputValue()).toBe('改了一半');
  await 页.goto('/#profile');
  await 依次按(页, '账户与设置', '退出登录', '确定');
  await 页.locator('vorbel-login').waitFor();
  // Both stores are turned into one string, so the text is caught under whatever key it may have
  // been left.
  expect(await 页.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }))).not.toContain('改了一半');
});

test('写了一半的：退出来再打开还在；过了一夜，就不再拿出来', async () => {
  // Late evening, so that moving the clock to nine the next morning crosses midnight after only
  // eleven hours.
  const 页 = await 记过起点('2026-12-03T22:00:00+08:00');
  const 感受 = 页.getByRole('textbox', { name: '真实的感受' });
  await 按(页, '查看起点');
  await 感受.fill('随手改了改');
  await 按(页, '返回');
  await 按(页, '查看起点');
  expect(await 感受.inputValue()).toBe('随手改了改');
  await 按(页, '返回');
  await 按(页, '稍后再说');
  await 页.locator('vorbel-journey').waitFor({ state: 'detached' });
  await 页.goto('/#journey');
  // The page had been left completely, so this text was restored from the draft and not from an
  // open form.
  await expect.poll(() => 感受.inputValue()).toBe('随手改了改');
  await 旅程.站点.控制('clock', { at: '2026-12-04T09:00:00+08:00' });
  await 页.reload();
  await 按(页, '查看起点');
  // '以前' is what the helper saved at the start, so the draft has given way to the stored version.
  expect(await 感受.inputValue()).toBe('以前');
});

test.each([false, true])('存下的照片走开以后还在，换下的没了（只照约定的服务：%s）', async (on) => {
  await 旅程.站点.控制('plain', { on, unknown: 'refuse' });
  const 页 = await 记过起点('2026-12-03T22:00:00+08:00');
  const 眼前的 = () => 页.locator('.journey-photo img').getAttribute('src');
  /** 答一个看这张还在不在的函数。 */
  const 换一张 = async (有照片: boolean) => {
    await 按(页, '查看起点');
    // An existing photo must be on screen first. Otherwise the old source would be read as null,
    // and the old photo turning up late would pass for the new one.
    if (有照片) await expect.poll(眼前的).not.toBeNull();
    // The elements are evaluated in order: the old source is read, then waiting for the file
    // chooser begins, before the press that opens it.
    const [原来的, 选择] = [await 眼前的(), 页.waitForEvent('filechooser')];
    await 按(页, '从相册选');
    await (await 选择).setFiles('public/images/nest/room.webp');
    await expect.poll(眼前的).not.toBe(原来的);
    // Waiting and pressing start together so that a fast upload answer is not missed.
    const [回答] = await Promise.all([页.waitForResponse('**/file/upload*'), 按(页, '保存起点')]);
    // The upload's own authorization is reused, so the photo is later requested as the same user.
    const { authorization = '' } = 回答.request().headers();
    const { url } = (await 回答.json()).data;
    await 按钮(页, '查看起点').waitFor();
    await 按(页, '返回');
    await 页.locator('vorbel-journey').waitFor({ state: 'detached' });
    await 页.goto('/#journey');
    // Returns a question rather than an answer: the status is fetched anew at each call, after
    // later photos may have replaced this one.
    return async () => (await 页.request.get(url, { headers: { authorization } })).status();
  };
  const 第一张 = await 换一张(false);
  const 第二张 = await 换一张(true);
  // The old photo may disappear a little after the new one is saved, so its 404 is polled. The new
  // one has to be there already.
  await expect.poll(第一张).toBe(404);
  expect(await 第二张()).toBe(200);
  await 旅程.站点.控制('plain', { on: false });
});

const 没交到 = '“保存分享卡”没有成功：请回到这张卡，再存一次图片。';
// Each row gives the device, the expected result and whether the user leaves while the card is
// being saved. An undefined phone stands for a plain browser.
test.each<[string, Partial<手机状态> | undefined, string, 走开: boolean]>([
  ['浏览器里下载', undefined, '下载 mirvo-day-7-story.png', false],
  ['正存着就走开了，照样下载', undefined, '下载 mirvo-day-7-story.png', true],
  ['iPhone 交给系统', { 平台: 'ios' }, '分享 mirvo-day-7-story.png', false],
  ['iPhone 上走开了，就告诉她', { 平台: 'ios' }, 没交到, true],
  ['安卓没有系统的分享：摆出整张，截屏留住', { 平台: 'android' }, '截一张屏，它就留在相册里了。', false],
])('分享卡真的留得下来：%s', async (_名, 手机, 结果, 走开) => {
  const 页 = await 该回来看看了(手机);
  const 发生过: string[] = [];
  页.on('download', (下载) => 发生过.push(`下载 ${下载.suggestedFilename()}`));
  // Makes a Node function callable in the page, so that phone events and browser downloads end up
  // in the same list.
  await 页.exposeFunction('记下', (什么: string) => 发生过.push(什么));
  if (手机)
    await 页.evaluate(() => {
      // A lost download is recorded under its own word, so it can never equal the expected result.
      for (const 什么 of ['分享', '丢掉下载']) 模拟手机.监听(什么, (名) => void 记下(`${什么} ${名}`));
    });
  await 页.getByRole('textbox', { name: '真实的感受' }).fill('睡得早了一点');
  await 按(页, '下一步');
  await 页.getByLabel('这些文字准确表达了我的感受').check();
  await 按(页, '看看我的分享卡');
  await 页.getByLabel('我确认这张卡中的文字和公开内容').check();
  // Holding the request guarantees that the save is still under way when the user goes back. When
  // nobody leaves, the release does nothing.
  const 让它存 = 走开 ? await 拦在路上(页, '**/journey*') : () => undefined;
  await 按(页, '保存 Story 图片');
  if (走开) await 按(页, '返回');
  // Released only after going back; letting it go sooner could finish the save on the card itself.
  让它存();
  if (结果 === 没交到) await 提示了(页, 没交到);
  else if (手机?.平台 === 'android') {
    await 说了(页, 结果);
    await 按(页, '返回');
    await 按钮(页, '保存 Story 图片').waitFor();
    // The full picture is shown instead, so neither a share nor a lost download may have been
    // recorded.
    expect(发生过).toEqual([]);
  } else await expect.poll(() => 发生过).toEqual([结果]);
});

/**
 * These declarations only inform the type checker. The callbacks that use the names run in the
 * page, where the globals exist.
 */
declare const 模拟手机: Window['模拟手机'];
declare const 记下: (什么: string) => void;
