/*
 * Runs a new user through generating a skin plan in the app and checks after each stage that the
 * dashboard's funnel has counted it. The same walk is done twice, once staying on the home page
 * and once closing the app while the guide is being written. The counts come from events the app
 * reports itself, so they are polled.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { 回答 } from '../../web/toolkit/contracts/api/contract.ts';
import type { 新手漏斗契约 } from '../../web/toolkit/contracts/api/dashboard.ts';
import { 答过安全确认 } from '../generation/settings.ts';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();
const 流程关了 = (页: Page) => 页.locator('.flow-layer').waitFor({ state: 'detached' });

/** 说明书还在写的时候，人去了哪里，又怎样看到它。 */
const 各种走法: [说: string, 走: (页: Page, 写好: () => Promise<unknown>) => Promise<Page>][] = [
  [
    '在首页等到写好',
    async (页, 写好) => {
      await 写好();
      return 页;
    },
  ],
  [
    '关掉应用，写好以后才回来',
    async (页, 写好) => {
      // The context is kept before the page closes, because the new page needs the same login.
      const 这个人 = 页.context();
      await 页.close();
      await 写好();
      const 新页 = await 这个人.newPage();
      await 新页.goto('/');
      return 新页;
    },
  ],
];

test.each(各种走法)('应用自己报的事件：%s，再确认，漏斗里也走到了点确认', async (_说, 走) => {
  const { 站点: 站 } = 旅程;
  const { token: 管理员 } = await 站.账号('administrator');
  const { token } = await 站.账号('no-plan');
  // Adding eight hours before taking the UTC date gives the day in China: 20:00 UTC on the 1st is
  // already the 2nd.
  const 今天 = new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 10);
  const 漏斗 = async () =>
    (await 站.请求<回答<typeof 新手漏斗契约>>('dashboard/onboarding-funnel', { start: 今天, end: 今天 }, 管理员)).data
      .platforms.all.steps;

  await 答过安全确认(站, token);
  await 站.控制('scenarios', { scenario: 'guide-slow' });
  const 页 = await 旅程.打开('/', { 令牌: token, 手机: { 平台: 'android' } });
  for (const 名 of ['生成护肤计划', '和上次一样，没变', '下一步', '开始生成', '同意并继续']) await 按(页, 名);
  await 说了(页, '趁这会儿，给你介绍个朋友');
  for (const 名 of ['认识一下', '跳过']) await 按(页, 名);
  await 流程关了(页);
  // Generation has started but must not count as done while the guide is still being written.
  await expect.poll(漏斗).toMatchObject({ generate_start: 1, generate_done: 0 });

  // The walk decides when the clock moves 201 seconds ahead, either with the app open or after it
  // was closed, and returns the page to continue on.
  const 回来的 = await 走(页, () => 站.控制('clock', { offset: 201_000 }));
  await 按(回来的, '皮肤说明书好了，先看看');
  await expect.poll(漏斗).toMatchObject({ generate_done: 1, verdict_opened: 1, verdict_confirmed: 0 });
  await 按(回来的, '确认，排成护肤计划');
  await expect.poll(漏斗).toMatchObject({ verdict_confirmed: 1, intro_0: 0 });
});
