/*
 * Walks through making a first plan in a real browser, starting from accounts that have no plan.
 * Each test creates an account through the shared 旅程, arranges the site's state with its token,
 * then presses buttons by their visible labels and waits for text or elements. 回到首次引导 puts a page
 * into the guided flow; the tests without it enter from the home page or the plan page.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 回到首次引导 } from '../guide-viewer/drafts.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 写完说明书, 采纳 } from '../home/set-up.ts';
import { 准备旅程 } from '../journey.ts';
import { 答过安全确认 } from './settings.ts';

const 旅程 = 准备旅程();
const 流程关了 = (页: Page) => 页.locator('.flow-layer').waitFor({ state: 'detached' });

test('不是被带着走的第一份：起完名字回首页等，写好了在首页上看；下一期重新问安全问题', async () => {
  const { token } = await 旅程.站点.账号('no-plan');
  await 答过安全确认(旅程.站点, token);
  await 旅程.站点.控制('scenarios', { scenario: 'guide-slow' });
  const 页 = await 旅程.打开('/', { 令牌: token });
  const 错误们 = 收集错误(页);
  for (const 名 of ['生成护肤计划', '和上次一样，没变', '下一步', '开始生成', '同意并继续']) await 按(页, 名);
  await 说了(页, '趁这会儿，给你介绍个朋友');
  for (const 名 of ['认识一下', '跳过']) await 按(页, 名);
  await 流程关了(页);
  await 说了(页, '先回家等一会儿');

  // Moving the clock 201 seconds ahead lets the slow guide finish without the test really waiting.
  await 旅程.站点.控制('clock', { offset: 201_000 });
  await 按(页, '皮肤说明书好了，先看看');
  expect(await 页.getByText('从原来的入口进来').count()).toBe(0);
  await 按(页, '确认，排成护肤计划');
  await 流程关了(页);
  // Searches the values rather than the keys, so flow choices left behind under any key fail the
  // test.
  expect(await 页.evaluate(() => Object.values(localStorage).filter((值) => 值.includes('类别多选')))).toEqual([]);
  expect(错误们).toEqual([]);
});

test('到了安全确认才发现缺一项资料：直接去补那一项，补完接着走', async () => {
  const { token, userId } = await 旅程.站点.账号('no-plan');
  const 页 = await 旅程.打开('/', { 令牌: token });
  await 按(页, '生成护肤计划');
  await 页.locator('.safety-row button').nth(1).click();
  const 改 = { operation: 'update', collection: 'user_profiles', documentId: userId, data: { birthday: '' } };
  // The birthday is blanked on the site while the page is open and one safety answer has already
  // been given, so the gap only comes to light after the reload.
  await 旅程.站点.请求('database', 改, token);
  await 页.reload();
  await 页.locator('.home-onboarding-clickable, .home-plan-primary').click();
  await 说了(页, '有资料没记全，先补一下。');
  await 说了(页, '你哪年出生？');
  await 按(页, '下一步');
  await 页.locator('.safety-row').first().waitFor();
});

test('计划页被要求直接排一份：进度条走到头，换成第 1 天', async () => {
  const { token } = await 旅程.站点.账号('no-plan');
  await 答过安全确认(旅程.站点, token);
  const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
  // The flag has to be in place before the app's own code runs, which is why a bare page is opened
  // here and navigated only afterwards.
  await 页.addInitScript(() => sessionStorage.setItem('vorbel_generate_initial_protocol', 'true'));
  await 页.goto('/#protocol');
  await 按(页, '同意并继续');
  await 页.getByRole('progressbar', { name: '协议生成预估进度' }).waitFor();
  await 页.locator('[data-task-id^="d1-"]').first().waitFor();
});

test('被带着走的人：流程盖着的首页不跟它抢着问；退出来，首页才读', async () => {
  const { token } = await 旅程.站点.账号('no-plan');
  const 页 = await 旅程.打开('/', { 令牌: token });
  await 按钮(页, '生成护肤计划').waitFor();
  const 问过: string[] = [];
  // Listening starts once the home page has loaded, so its first reads don't count. An address
  // ending in /vorbel/prescription/watch is kept as prescription/watch; one without that prefix
  // becomes an empty string.
  页.on('request', (请求) => 问过.push(请求.url().split('/vorbel/')[1] ?? ''));
  await 回到首次引导({ 页, 站点: 旅程.站点, 令牌: token }, 'flow');
  await 页.locator('.safety-row').first().waitFor();
  expect(问过).toContain('prescription/watch');
  // Only means something after the safety questions have appeared; before that, the request might
  // simply not have been sent yet.
  expect(问过).not.toContain('collection/status');
  await 按(页, '稍后继续');
  await 按钮(页, '生成护肤计划').waitFor();
  await expect.poll(() => 问过).toContain('collection/status');
});

test.each<[什么: string, 拖住: (页: Page) => Promise<unknown>]>([
  ['首页的概况', () => 旅程.站点.控制('rules', { path: 'database', fault: 'silent' })],
  [
    '流程的代码',
    (页) =>
      页.route('**/assets/*.js', async (路) => {
        const 回答 = await 路.fetch();
        // The chunk containing that export is never answered, so its import stays pending instead
        // of failing; the other scripts are passed on unchanged.
        if (!(await 回答.text()).includes('as 开始生成流程')) await 路.fulfill({ response: 回答 });
      }),
  ],
])('%s迟迟不来：被带着走的人先看到等候的一页；关掉它，首页就能用', async (_什么, 拖住) => {
  const { token } = await 旅程.站点.账号('no-plan');
  const 页 = await 旅程.打开('/', { 令牌: token });
  // Applied after the first open, so that the initial load isn't held up.
  await 拖住(页);
  await 回到首次引导({ 页, 站点: 旅程.站点, 令牌: token }, 'flow');
  await 按(页, '稍后继续');
  await 按(页, '教学清单');
  await 说了(页, '选一个，跟着练一次');
});

test('第一份计划在别的设备上做完、签过了：这一台不再请人签', async () => {
  const { token } = await 旅程.站点.账号('no-plan');
  await 采纳(旅程.站点, token, await 写完说明书(旅程.站点, token));
  await 旅程.站点.请求('me/tutorials', { seen: ['first-guide-stage-active'] }, token);
  const 页 = await 旅程.打开('/', { 令牌: token });
  await 回到首次引导({ 页, 站点: 旅程.站点, 令牌: token }, 'flow');
  // Runs inside the page, so it can use nothing from this module. A missing mark is turned into
  // null because toBeNull doesn't accept undefined.
  const 引导标记 = () => Object.entries(localStorage).find(([键]) => 键.startsWith('vorbel_forced_guide'))?.[1] ?? null;
  await expect.poll(() => 页.evaluate(引导标记)).toBeNull();
  await 按钮(页, '查看今天的协议').waitFor();
  expect(await 页.locator('.flow-layer').count()).toBe(0);
});
