import { expect, test } from 'vitest';
import type { 种子名 } from '../../dev/remote/seeds/index.ts';
import { 教程标识Schema } from '../../web/toolkit/contracts/api/account.ts';
import type { 盲盒状态 } from '../../web/toolkit/contracts/api/collection.ts';
import { 关掉WebGL, 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 中午, 做完 } from './days.ts';
import { 场景, 拖开一层, 点首页的盒子 } from './scene.ts';

const 旅程 = 准备旅程();
const 许可们 = { 通知: 'granted', 定位: 'denied', 麦克风: 'denied', 健康: 'denied', 跟踪: 'denied' } as const;

async function 一个人(种子: 种子名, { 三维 = false, 手机 = false } = {}) {
  await 旅程.站点.控制('clock', { at: 中午(0) });
  const { token: 令牌 } = await 旅程.站点.账号(种子);
  const 人 = await 旅程.新的人({ 令牌, ...(手机 && { 手机: { 许可们, 时钟偏移: Date.parse(中午(0)) - Date.now() } }) });
  if (!手机) await 人.clock.setSystemTime(中午(0));
  if (!三维) await 关掉WebGL(人);
  const 问 = async (路径: string, 正文: object) => (await 旅程.站点.请求(路径, 正文, 令牌)).data;
  const 状态 = async () => (await 问('collection/status', { supportedSeriesIds: ['flower-1'] })) as 盲盒状态;
  return { 页: await 人.newPage(), 问, 状态 };
}

test('从计划页去拆今天的一层：场景这时才下载，拖开的层报给服务', async () => {
  const { 页, 问, 状态 } = await 一个人('five-day-box', { 三维: true });
  await 做完(问, 0);
  await 页.goto('/#protocol');
  await 说了(页, '去拆一层');
  expect(await 页.evaluate(() => customElements.get('vorbel-collection-unbox') === undefined)).toBe(true);
  await 按(页, '去拆一层');
  await 拖开一层(页);
  await expect.poll(状态).toMatchObject({ openedLayers: 1 });
  await 按(页, '关闭拆盒');
  await 说了(页, '再 4 天');
});

test('连拆三个：丢了回答也只得一只；最后按返回，收下它回到首页', async () => {
  const { 页, 状态 } = await 一个人('given-boxes');
  await 旅程.站点.控制('rules', { path: 'collection/open-bonus', fault: 'lost-answer', times: 1 });
  await 页.goto('/');
  await 点首页的盒子(页);
  await 页.getByRole('dialog', { name: '拆盲盒' }).waitFor();
  await 按(页, '点一下拆开');
  await 按(页, '点一下翻开');
  await 按(页, '继续拆（还有 2 个）');
  await 说了(页, '送你的盲盒，还有 1 个');
  await 按(页, '点一下拆开');
  await 按(页, '点一下翻开');
  await 按(页, '继续拆（还有 1 个）');
  for (const 已拆 of [0, 1, 2]) {
    await 说了(页, `已拆 ${已拆} / 3 层，可拆 ${3 - 已拆} 层`);
    await 按(页, '点一下拆开');
  }
  await 按(页, '点一下翻开');
  await 说了(页, '收进展柜');
  await 页.goBack();
  await 场景(页).waitFor({ state: 'detached' });
  await 说了(页, '还差 4 天开下个盲盒');
  expect(await 页.locator('dialog[open]').count()).toBe(0);
  expect((await 状态()).figures.map(({ revealedAt }) => Boolean(revealedAt))).toEqual(Array(5).fill(true));
});

test('收下时、等下一个盒子时都没有回音：随时走得了，走了就不再自己打开；那只没有丢', async () => {
  const { 页, 状态 } = await 一个人('given-boxes');
  await 页.goto('/');
  const 拆一个 = async () => {
    await 点首页的盒子(页);
    await 按(页, '点一下拆开');
    await 按(页, '点一下翻开');
    await 按(页, /^继续拆/);
  };
  await 旅程.站点.控制('rules', { path: 'collection/reveal', fault: 'silent' });
  await 拆一个();
  await 页.keyboard.press('Escape');
  await 场景(页).waitFor({ state: 'detached' });

  await 旅程.站点.控制('rules', { path: 'collection/reveal' }, 'DELETE');
  await 旅程.站点.控制('rules', { path: 'collection/status', fault: 'delay', delay: 4000 });
  const 揭晓了 = 页.waitForResponse('**/collection/reveal*');
  await 拆一个();
  await 揭晓了;
  await 页.goBack();
  await 场景(页).waitFor({ state: 'detached' });
  // 首页问得比场景晚：它读到了，场景等的回答也早就到了。
  await 说了(页, '可拆 1 个');
  expect(await 场景(页).count()).toBe(0);
  expect((await 状态()).figures.filter(({ revealedAt }) => !revealedAt)).toEqual([]);
});

test('第一只住进了展柜：首页说过一次，再来就说还差几天', async () => {
  const { 页, 问 } = await 一个人('mid-plan');
  const { figure } = (await 问('collection/open', { operationId: '甲', supportedSeriesIds: ['flower-1'] })) as {
    figure: { id: string };
  };
  await 问('collection/reveal', { figureRecordId: figure.id });
  const 看过的 = 教程标识Schema.options.filter((标识) => 标识 !== 'blindbox-cabinet');
  const data = { seenMarks: 看过的, tutorialSeen: [] };
  await 旅程.站点.控制('rules', { path: 'me', fault: 'odd', data });
  await 页.goto('/');
  await 说了(页, /^新伙伴住进展柜啦/);
  await 页.goto('/#protocol');
  await 页.locator('.protocol-gift').waitFor();
  await 页.goBack();
  await 说了(页, '还差 2 天开下个盲盒');
});

test('如实说完“今天没做”的一天，晚上不再被催', async () => {
  const { 页, 问 } = await 一个人('five-day-box', { 手机: true });
  const 催几晚 = () => 页.evaluate(() => window.模拟手机.读取().通知们.filter(({ id }) => id < 20_100).length);
  await 页.goto('/');
  await expect.poll(催几晚).toBe(3);
  await 做完(问, 0);
  await 页.reload();
  await expect.poll(催几晚).toBe(2);
});
