/*
 * Takes a new plan to the home page, plays the gift and the teaching cards once, and checks that
 * they do not return. The local marks are put back before each repeat, so only the service's
 * record of what was seen can hold the scenes back.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 写完说明书, 采纳 } from './set-up.ts';

const 旅程 = 准备旅程();

test('计划到了首页：送盒，三张教学卡；重开、换一台手机都不再来', async () => {
  const { token, userId } = await 旅程.站点.账号('no-plan');
  await 采纳(旅程.站点, token, await 写完说明书(旅程.站点, token));
  // Recreates the moment after signing: the plan unseen and the tutorial due, with the other
  // prompts already marked as done. The reload makes the app read these marks.
  const 收尾刚完 = async (页: Page) => {
    await 页.locator('.home-week').waitFor();
    await 页.evaluate((id) => {
      localStorage.setItem(`vorbel_plan_unseen:${id}`, 'unseen');
      localStorage.setItem(`vorbel_forced_guide:${id}`, 'tutorial');
      localStorage.setItem(`vorbel_feature_guide_done:${id}`, 'true');
      for (const 段 of ['plan-preview-done', 'promise-signed', 'notification-guide-seen'])
        localStorage.setItem(`tovk-vorbel-protocol:${段}:${id}`, '1');
    }, userId);
    await 页.reload();
  };
  const 标记 = (页: Page) => 页.evaluate((id) => localStorage.getItem(`vorbel_forced_guide:${id}`), userId);
  const 页 = await 旅程.打开('/', { 令牌: token });
  const 错误们 = 收集错误(页);
  await 收尾刚完(页);
  for (const 名 of ['有礼物？', '盲盒', '好的', '下一步']) await 按(页, 名);
  await 说了(页, '吃了什么、用什么护肤品，记在这里。');
  await 按(页, '下一步');
  await 按(页, '知道了');
  await 页.locator('vorbel-practice-session').waitFor({ state: 'detached' });
  await 按(页, '点我看看盲盒');
  await 页.getByRole('dialog', { name: '拆盲盒' }).waitFor();
  await 页.goBack();
  await expect.poll(async () => [await 标记(页), 错误们]).toEqual([null, []]);
  // 看过的，别的手机要听服务说才知道。
  const 服务记着的 = async () => (await 旅程.站点.请求<{ seenMarks: string[] }>('me', {}, token)).data.seenMarks;
  // Must be settled before the repeats, since the second device has nothing else to learn from.
  await expect.poll(服务记着的).toEqual(expect.arrayContaining(['home', 'gift-box-cutscene']));

  for (const 又一次 of [页, await 旅程.打开('/', { 令牌: token })]) {
    await 收尾刚完(又一次);
    // The cleared mark shows that the app has dealt with the tutorial; counting scenes any earlier
    // could find none simply because they had not started.
    await expect.poll(() => 标记(又一次)).toBeNull();
    expect(await 又一次.locator('.gift-scene, vorbel-practice-session').count()).toBe(0);
  }
});
