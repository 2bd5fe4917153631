/*
 * Follows calls through the ways they can end or go on out of sight: leaving the page, signing
 * out, withdrawing consent, reloading, losing the network, a lost answer or a refused microphone.
 * 说 speaks for the person, 电话们 lists the agents still running on the site, and 存下的话 reads what was
 * saved. The last test is about the memory page alone.
 */
import { beforeEach, expect, test } from 'vitest';
import { 同意AI } from '../chat/steps.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 各通电话, 在通话里说, 拖到上面, 拨号, 接通, 星球, 没有面板, 读存下的话 } from './steps.ts';

const 旅程 = 准备旅程();
let 令牌: string;

// 令牌 is read when a helper runs, so a test may swap in another account.
beforeEach(async () => {
  令牌 = (await 旅程.站点.账号('mid-plan')).token;
  await 同意AI(旅程.站点, 令牌);
});

const 说 = (话: string) => 在通话里说(旅程.站点, 话);
const 电话们 = () => 各通电话(旅程.站点);
const 存下的话 = () => 读存下的话(旅程.站点, 令牌);

test('收起以后去别的页，还回得来；退出登录就挂断，记录存给拨号的人', async () => {
  const 页 = await 旅程.打开('/', { 令牌 });
  await 接通(页);
  await 说('今晚做什么');
  await 说了(页, '今晚做什么');
  await 按(页, '收起通话，返回首页');
  await 拨号(页);
  await 按钮(页, '挂断').waitFor();
  // Escape puts the call away and does not end it: the next words still get through.
  await 页.keyboard.press('Escape');
  await 按(页, '饮食');
  await 说('我中午吃了一碗米饭');
  // 午餐里已经有别的，或者还没有。
  await 说了(页.locator('vorbel-diet-page'), /(^|、)米饭$/);
  await 页.goto('/#protocol');
  await 页.locator('.chat-page-layer [data-day]').first().waitFor();
  await 按(页, '返回通话');
  await 说了(页, '我中午吃了一碗米饭');
  await 页.goBack();
  await 按钮(页, '返回通话').waitFor();
  // 急事的提示不能留在收起来的面板里；认错了，也不打断眼前的事。
  await 说('我喘不上气');
  await 说了(页, /请立即拨打 120/);
  await 按钮(页, '返回通话').waitFor();
  // The address shows that the urgent notice did not pull the person off the plan page.
  expect(页.url()).toContain('#protocol');
  await 页.goBack();
  for (const 名 of ['我的', '账户与设置', '退出登录', '确定']) await 按(页, 名);
  await 没有面板(页);
  await expect.poll(电话们).toEqual([]);
  // The browser has signed out, but the test still holds the token of the person who dialled.
  await expect.poll(存下的话).toContain('今晚做什么');
});

test('收回对 AI 的同意，收起来的通话就挂断，说过的话不拿去记；以前版本的同意也收得回', async () => {
  const 页 = await 旅程.打开('/', { 令牌 });
  const 同意 = async () =>
    (await 旅程.站点.请求<{ preferences: { aiConsent: unknown } }>('me', {}, 令牌)).data.preferences.aiConsent;
  const 收回 = async () => {
    for (const 名 of ['账户与设置', '撤回 AI 数据处理同意', '确定']) await 按(页, 名);
    // Waits for the site to have it, so that later checks do not run too early.
    await expect.poll(同意).toBe(null);
  };
  await 接通(页);
  await 说('我喜欢下班后散步');
  await 说了(页, '我喜欢下班后散步');
  await 按(页, '收起通话，返回首页');
  await 按(页, '我的');
  await 收回();
  await 没有面板(页);
  expect(await 电话们()).toEqual([]);
  await expect.poll(存下的话).toContain('我喜欢下班后散步');
  expect(await 按钮(页, '同意并继续').count()).toBe(0);

  const 旧的 = { version: '2025-01-01', agreedAt: new Date().toISOString() };
  await 旅程.站点.请求('me/preferences', { aiConsent: 旧的 }, 令牌);
  await 页.goto('/#profile');
  // Changing only the hash does not load the page again, and the consent was written past the
  // page.
  await 页.reload();
  await 收回();
});

test('通话时重新载入：智能体停下，说过的话存着，打开聊天时整理成记忆', async () => {
  const 页 = await 旅程.打开('/', { 令牌 });
  await 接通(页);
  await 说('我喜欢下班后散步');
  await 说了(页, '我喜欢下班后散步');
  await 页.reload();
  await expect.poll(电话们).toEqual([]);
  await expect.poll(存下的话).toContain('我喜欢下班后散步');
  await 页.goto('/#chat');
  const 记忆们 = async () =>
    JSON.stringify((await 旅程.站点.请求('memory/list', {}, 令牌)).data).includes('下班后散步');
  await expect.poll(记忆们).toBe(true);
});

test('断着网挂断：说过的话留在手机里，连上网以后存好，也整理成记忆', async () => {
  const 页 = await 旅程.打开('/', { 令牌 });
  // 断了网还取得到刚才那张：浏览器自己什么时候忘掉它，说不准。
  const 招手 = 'images/mascot/pose/waving.webp';
  await 页.route(`**/${招手}`, (路) => 路.fulfill({ path: `public/${招手}` }));
  await 接通(页);
  await 说('我喜欢下班后散步');
  await 说了(页, '我喜欢下班后散步');
  await 页.context().setOffline(true);
  await 按(页, '挂断');
  await 说了(页, '通话记录先留在这台设备上，连上网会自动保存');
  // The test asks from outside the browser, so being offline does not stop this read.
  expect(await 存下的话()).toEqual([]);
  await 拨号(页);
  await 说了(页, '这次没能顺利接通');
  // An image that could not be loaded has a natural width of 0.
  const 绒豆宽 = () => 页.locator('.call-figure img').evaluate((图: HTMLImageElement) => 图.naturalWidth);
  await expect.poll(绒豆宽, { message: '没摆过的姿势取不来' }).toBeGreaterThan(0);
  await 按(页, '收起通话，返回首页');
  await 页.context().setOffline(false);
  await expect.poll(存下的话).toContain('我喜欢下班后散步');
  const 记忆们 = async () => JSON.stringify((await 旅程.站点.请求('memory/list', {}, 令牌)).data);
  await expect.poll(记忆们).toContain('下班后散步');
});

test('头一通电话的教学卡片，给撤销让路', async () => {
  令牌 = (await 旅程.站点.账号('no-plan')).token;
  await 同意AI(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/', { 令牌 });
  await 接通(页);
  await 说了(页, '接通后，直接说话。');
  await 说('我中午吃了一碗米饭');
  // The click only goes through if the card does not cover the button.
  await 按(页, '撤销');
  await 说了(页, '已撤销');
  await 按(页, '挂断');
  await 没有面板(页);
});

test('拨号时挂断、开始的回答丢了：智能体都会停下', async () => {
  const 页 = await 旅程.打开('/', { 令牌 });
  let 放行 = () => {};
  let 弄丢 = false;
  await 页.route('**/call-function*', async (路) => {
    // The site has already handled the request here; what is held back or dropped is the answer.
    // So the agent runs while the page does not know it.
    const response = await 路.fetch();
    const 是开始 = 路.request().postData()?.includes('startVoiceChat');
    if (是开始 && 弄丢) return 路.abort();
    if (是开始) await new Promise<void>((好) => (放行 = 好));
    await 路.fulfill({ response });
  });
  await 拨号(页);
  await expect.poll(电话们).toHaveLength(1);
  await 按(页, '挂断');
  await 按钮(页, '挂断').waitFor({ state: 'hidden' });
  放行();
  await expect.poll(电话们).toEqual([]);

  弄丢 = true;
  // The first panel has to be gone, or the next dial could meet the old call.
  await 没有面板(页);
  await 拨号(页);
  await 说了(页, '这次没能顺利接通');
  await expect.poll(电话们).toEqual([]);
});

test('手机不给麦克风：说出原因，返回就关上；给了以后重拨能通', async () => {
  await 旅程.站点.控制('scenarios', { scenario: 'call-microphone' });
  const 许可们 = { 通知: 'granted', 定位: 'denied', 健康: 'denied', 跟踪: 'denied', 麦克风: 'denied' } as const;
  const 页 = await 旅程.打开('/', { 令牌, 手机: { 平台: 'android', 许可们 } });
  await 拨号(页);
  await 说了(页, /^没有麦克风权限/);
  await 页.evaluate(() => window.模拟手机.按返回键());
  await 没有面板(页);
  await 拨号(页);
  await 说了(页, /^没有麦克风权限/);
  // The other permissions are passed along, so that only the microphone changes.
  await 页.evaluate((许可们) => window.模拟手机.修改({ 许可们: { ...许可们, 麦克风: 'granted' } }), 许可们);
  await 按(页, '重新拨打');
  await 说了(页, '你好呀，这是一通模拟的通话。');
  await 按(页, '挂断');
  await expect.poll(电话们).toEqual([]);
});

test('记忆：拖走两颗再撤销，什么也不送；删不掉的会回来；添加、重点记住、删除都留得住', async () => {
  const 页 = await 旅程.打开('/#memory-book', { 令牌 });
  const 删除请求: string[] = [];
  页.on('request', (请求) => 请求.url().includes('memory/delete') && 删除请求.push(请求.url()));
  for (const 文字 of ['防晒', '瑜伽']) {
    await 拖到上面(页, 文字);
    await 页.mouse.up();
  }
  await 说了(页, '已移除 2 条记忆，5 秒内可撤销');
  await 按(页, '撤销');
  // Fails once; the deletion further down goes through.
  await 旅程.站点.控制('rules', { path: 'memory/delete', fault: 'fail', text: '请求无效', times: 1 });
  await 星球(页, '发红').press('Delete');
  // 焦点和鼠标停在“撤销”上，就一直等着。
  await 页.keyboard.press('Tab');
  await 页.mouse.move(0, 0);
  await 说了(页, '删除失败，记忆已恢复：请求无效');
  // Only the third deletion was sent: two were undone. All three memories are still there.
  expect([删除请求.length, await 星球(页).count()]).toEqual([1, 3]);

  await 按(页, '添加记忆');
  // Blank text is refused, a known memory is recognised despite the spaces around it, and a new
  // one makes four.
  for (const [内容, 回答] of [
    ['  ', /^请输入 1～200/],
    [' 不喜欢黏的防晒 ', /^这条记忆已经存在/],
    ['养了一只猫', '你的4条记忆 我都记得的'],
  ] as const) {
    await 页.getByLabel('记忆内容').fill(内容);
    await 按(页, '保存记忆');
    await 说了(页, 回答);
  }
  await 星球(页, '瑜伽').click();
  await 按(页, '重点记住');
  await 说了(页, '已重点记住');
  await 按(页, '思绪');
  await 按(页, '不喜欢黏的防晒');
  await 按(页, '删除记忆');
  await 按(页, '删除');
  await 页.locator('.memory-dialog').waitFor({ state: 'detached' });
  await 页.reload();
  // Four, less the deleted one, leaves three.
  await expect.poll(() => 星球(页).allTextContents()).toEqual(['周三晚上有瑜伽课', '养了一只猫', '换季时脸颊容易发红']);
});
