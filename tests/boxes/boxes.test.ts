/*
 * Plays box opening in a browser page while the site is told to lose, withhold or delay certain
 * answers, then checks the text on screen and, in some tests, the stored figures. Each test starts
 * from a named scenario, and some prepare state through direct requests before the page is opened.
 */
import { expect, test } from 'vitest';
import { 教程标识Schema } from '../../web/toolkit/contracts/api/account.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 做完 } from './days.ts';
import { 一个人, 场景, 点首页的盒子 } from './scene.ts';

const 旅程 = 准备旅程();

test('连拆三个：丢了回答、没翻开就关上，也只得一只，一个不少；最后按返回，收下它回到首页', async () => {
  const { 页, 状态 } = await 一个人(旅程, 'given-boxes');
  // The first opening loses its answer once, and the dialog is then closed before the reveal. Two
  // boxes must still remain after the next try, so neither mishap may use up another box.
  await 旅程.站点.控制('rules', { path: 'collection/open-bonus', fault: 'lost-answer', times: 1 });
  await 页.goto('/');
  await 点首页的盒子(页);
  await 页.getByRole('dialog', { name: '拆盲盒' }).waitFor();
  await 按(页, '点一下拆开');
  await 按钮(页, '点一下翻开').waitFor();
  await 按(页, '关闭拆盒');
  await 场景(页).waitFor({ state: 'detached' });
  await 点首页的盒子(页);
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
  // Three boxes were opened here and five figures are expected in all, so a duplicate would show
  // up as a sixth.
  expect((await 状态()).figures.map(({ revealedAt }) => Boolean(revealedAt))).toEqual(Array(5).fill(true));
});

test('收下时、等下一个盒子时都没有回音：随时走得了，走了就不再自己打开；那只没有丢', async () => {
  const { 页, 状态 } = await 一个人(旅程, 'given-boxes');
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
  // Listening starts before the clicks, since the response could otherwise arrive unnoticed.
  const 揭晓了 = 页.waitForResponse('**/collection/reveal*');
  await 拆一个();
  await 揭晓了;
  await 页.goBack();
  await 场景(页).waitFor({ state: 'detached' });
  // 首页问得比场景晚：它读到了，场景等的回答也早就到了。
  await 说了(页, '可拆 1 个');
  expect(await 场景(页).count()).toBe(0);
  // The figure whose reveal got no answer earlier must count as revealed too.
  expect((await 状态()).figures.filter(({ revealedAt }) => !revealedAt)).toEqual([]);
});

test('第一只住进了展柜：首页说过一次，再来就说还差几天', async () => {
  const { 页, 问 } = await 一个人(旅程, 'mid-plan');
  const { figure } = (await 问('collection/open', { operationId: '甲', supportedSeriesIds: ['flower-1'] })) as {
    figure: { id: string };
  };
  await 问('collection/reveal', { figureRecordId: figure.id });
  // Every mark except the cabinet one is reported as seen, so the home page still has that one
  // thing to announce.
  const 看过的 = 教程标识Schema.options.filter((标识) => 标识 !== 'blindbox-cabinet');
  const data = { seenMarks: 看过的, tutorialSeen: [] };
  await 旅程.站点.控制('rules', { path: 'me', fault: 'odd', data });
  await 页.goto('/');
  await 说了(页, /^新伙伴住进展柜啦/);
  // Only the hash changes, so the page is not reloaded and what it remembers lasts until going
  // back.
  await 页.goto('/#protocol');
  await 页.locator('.protocol-gift').waitFor();
  await 页.goBack();
  await 说了(页, '还差 2 天开下个盲盒');
});

test('如实说完“今天没做”的一天，晚上不再被催', async () => {
  const { 页, 问 } = await 一个人(旅程, 'five-day-box', { 手机: true });
  const 催几晚 = () => 页.evaluate(() => window.模拟手机.读取().通知们.filter(({ id }) => id < 20_100).length);
  await 页.goto('/');
  await expect.poll(催几晚).toBe(3);
  await 做完(问, 0);
  await 页.reload();
  await expect.poll(催几晚).toBe(2);
});
