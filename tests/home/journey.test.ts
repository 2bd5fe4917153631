import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { 手机状态 } from '../../dev/phone/state.ts';
import { 默认旅程内容 } from '../../web/app/home/journey/rules.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

/** 七天前记过起点的人。 */
async function 该回来看看了(手机?: Partial<手机状态>): Promise<Page> {
  await 旅程.站点.控制('clock', { at: '2026-12-01T20:00:00+08:00' });
  const { token } = await 旅程.站点.账号('mid-plan');
  const content = { ...默认旅程内容(), words: '以前' };
  const request = { operation: 'save', milestone: 0, expectedVersion: 0, content, photoId: null };
  await 旅程.站点.请求('journey', { request }, token);
  await 旅程.站点.控制('clock', { at: '2026-12-08T09:00:00+08:00' });
  const 页 = await 旅程.打开('/#journey', { 令牌: token, ...(手机 && { 手机 }) });
  await 按(页, '回来看看');
  return 页;
}

test('去拍照时应用被收走：写的还在，接着写得完；存好了、退出登录以后就没有了', async () => {
  const 页 = await 该回来看看了({ 平台: 'android' });
  const 感受 = 页.getByRole('textbox', { name: '真实的感受' });
  const 被收走 = async () => {
    const 相机 = 页.evaluate(() => new Promise((开了) => 模拟手机.监听('打开相机', 开了)));
    await 按(页, '拍一张');
    await 相机;
    await 页.evaluate(() => sessionStorage.clear());
    await 页.reload();
  };
  await 感受.fill('睡得早了一点');
  await 被收走();
  await expect.poll(() => 感受.inputValue()).toBe('睡得早了一点');
  await 按(页, '下一步');
  await 按(页, '只留给自己');
  await 按(页, '回到我的小章节');
  await 页.goto('/#journey');
  await 页.reload();
  await 按(页, '查看起点');
  await 感受.fill('改了一半');
  await 被收走();
  await expect.poll(() => 感受.inputValue()).toBe('改了一半');
  await 页.evaluate(() => {
    for (const 键 of Object.keys(localStorage)) if (键.endsWith('-api-token')) localStorage.removeItem(键);
  });
  await 页.reload();
  await 页.locator('vorbel-login').waitFor();
  expect(await 页.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }))).not.toContain('改了一半');
});

test.each<[string, Partial<手机状态> | undefined, string]>([
  ['浏览器里下载', undefined, '下载 mirvo-day-7-story.png'],
  ['iPhone 交给系统', { 平台: 'ios' }, '分享 mirvo-day-7-story.png'],
  ['安卓没有系统的分享：摆出整张，截屏留住', { 平台: 'android' }, '截一张屏，它就留在相册里了。'],
])('分享卡真的留得下来：%s', async (_名, 手机, 结果) => {
  const 页 = await 该回来看看了(手机);
  const 发生过: string[] = [];
  页.on('download', (下载) => 发生过.push(`下载 ${下载.suggestedFilename()}`));
  await 页.exposeFunction('记下', (什么: string) => 发生过.push(什么));
  if (手机)
    await 页.evaluate(() => {
      for (const 什么 of ['分享', '丢掉下载']) 模拟手机.监听(什么, (名) => void 记下(`${什么} ${名}`));
    });
  await 页.getByRole('textbox', { name: '真实的感受' }).fill('睡得早了一点');
  await 按(页, '下一步');
  await 页.getByLabel('这些文字准确表达了我的感受').check();
  await 按(页, '看看我的分享卡');
  await 页.getByLabel('我确认这张卡中的文字和公开内容').check();
  await 按(页, '保存 Story 图片');
  if (手机?.平台 === 'android') {
    await 说了(页, 结果);
    await 按(页, '返回');
    await 按钮(页, '保存 Story 图片').waitFor();
    expect(发生过).toEqual([]);
  } else await expect.poll(() => 发生过).toEqual([结果]);
});

declare const 模拟手机: Window['模拟手机'];
declare const 记下: (什么: string) => void;
