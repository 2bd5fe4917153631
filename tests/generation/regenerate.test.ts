/*
 * Covers writing a new guide for someone whose plan is already running: failures, leaving halfway,
 * and changes coming from elsewhere. 场景 decides how the site behaves during generation, while
 * 写完说明书, 采纳 and 拿走一件 change the account directly on the site, as another device would. The tests
 * then watch two places on the page: the flow layer, where the guide is read and confirmed, and
 * the reminder above the plan, which reports progress or trouble once the flow is closed.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { JSON对象 } from '../../web/toolkit/contracts/envelope.ts';
import { 回到前台, 按, 按钮, 说了 } from '../helpers.ts';
import { 写完说明书, 拿走一件, 采纳 } from '../home/set-up.ts';
import { 准备旅程 } from '../journey.ts';
import { 答过安全确认 } from './settings.ts';

const 旅程 = 准备旅程();
const 场景 = (scenario: string) => 旅程.站点.控制('scenarios', { scenario });
const 流程关了 = (页: Page) => 页.locator('.flow-layer').waitFor({ state: 'detached' });
const 确认 = (页: Page) => 按(页, '确认，排成护肤计划');

async function 打开计划页(): Promise<Page> {
  const { token } = await 旅程.站点.账号('mid-plan');
  // Done before opening, because 走到同意 relies on earlier answers for the button 和上次一样，没变.
  await 答过安全确认(旅程.站点, token);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  return 页;
}

async function 走到同意(页: Page): Promise<void> {
  // Stops short of the AI consent, so each test can refuse or agree itself.
  for (const 名 of ['重新生成', '开始', '和上次一样，没变', '下一步', '开始生成']) await 按(页, 名);
}

test('不同意 AI 就留在原处；写失败了不说写好；过期的草稿重写以后换成新的计划', async () => {
  await 场景('guide-fails');
  const 页 = await 打开计划页();
  await 走到同意(页);
  await 按(页, '先不用');
  await 说了(页, '你的护肤品');
  // Going back and forward again must ask for consent anew, since the refusal isn't final.
  await 页.goBack();
  await 按(页, '下一步');
  await 按(页, '开始生成');
  await 按(页, '同意并继续');
  await 说了(页, '出了点问题');

  await 场景('guide-done-first');
  await 场景('stale-draft');
  await 按(页, '再试一次');
  await 确认(页);
  await 说了(页, '你的护肤架变了');
  await 按(页, '回到皮肤说明书');
  // Confirming the same outdated draft a second time must be turned down again; only a rewritten
  // one gets through.
  await 确认(页);
  await 说了(页, '你的护肤架变了');
  await 旅程.站点.复原();
  // Limited to the flow layer because the plan page underneath has a button with the same label.
  await 按(页.locator('.flow-layer'), '重新生成');
  await 确认(页);
  await 流程关了(页);
  await expect.poll(() => 按钮(页, '查看今天的协议').textContent()).toContain('第 1 天');
});

test('写到一半按返回键离开：旧的计划照样能打卡，写好了自己打开；回答没变就不另写一份，提醒收得起', async () => {
  await 场景('guide-slow');
  const 页 = await 打开计划页();
  // The listener belongs to the page and survives the reload, so the count covers the whole test.
  let 写了几份 = 0;
  页.on('request', (请求) => {
    if (请求.postData()?.includes('generatePrescription')) 写了几份 += 1;
  });
  await 走到同意(页);
  await 按(页, '同意并继续');
  await 页.locator('.wait-step').first().waitFor();
  await 页.goBack();
  await 流程关了(页);
  await 页.reload();
  await 说了(页, '正在写你的皮肤说明书');
  const 卡 = 页.locator('[data-task-id="d4-pm-cleanse"] button').first();
  await 卡.click();
  await expect.poll(() => 卡.getAttribute('aria-label')).toContain('已完成');

  // Puts the slow guide past its finishing time; it should then open by itself, without a press.
  await 旅程.站点.控制('clock', { offset: 201_000 });
  const 看到说明书 = () => 按钮(页, '确认，排成护肤计划').waitFor();
  await 看到说明书();
  await 页.goBack();
  await 流程关了(页);
  await 按(页, '重新生成');
  await 看到说明书();
  await 页.goBack();
  await 按(页, '下一步');
  await 按(页, '开始生成');
  await 看到说明书();
  // The guide was reached three times, once on its own and twice by way of the buttons, yet only
  // one was requested.
  expect(写了几份).toBe(1);
  await 页.goBack();
  await 说了(页, '你的护肤品');
  await 按(页, '稍后继续');
  await 流程关了(页);

  await 说了(页, '你的皮肤说明书写好了');
  await 按(页, '收起');
  await 页.locator('.tracker').waitFor({ state: 'detached' });
  // 问过了服务，也不再提起收起的这一份。
  const 问过 = 页.waitForResponse((回答) => !!回答.request().postData()?.includes('user_weekly_reports'));
  // The wait for the response is set up before the reload; set up afterwards, it could miss a
  // quick answer and hang.
  await 页.reload();
  await 问过;
  await 按钮(页, '重新生成').waitFor();
  // An absence can't be waited for: a count of zero right after loading might only mean that the
  // reminder hasn't been drawn yet.
  await 页.waitForTimeout(1500);
  expect(await 页.locator('.tracker').count()).toBe(0);
});

test('草稿在别的设备上采纳了：回到前台，就不再请人看', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 草稿 = await 写完说明书(旅程.站点, token);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 说了(页, '你的皮肤说明书写好了');
  await 采纳(旅程.站点, token, 草稿);
  await 回到前台(页);
  await 页.locator('.tracker').waitFor({ state: 'detached' });
});

test('说明书写好以后架子变了，再按提醒：说哪里变了，接着就能重新生成', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 写完说明书(旅程.站点, token);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 说了(页, '你的皮肤说明书写好了');
  await 拿走一件(旅程.站点, token);
  await 按(页, '查看说明书');
  await 说了(页, '你的护肤架变了');
  await 按(页.locator('.flow-layer'), '重新生成');
  await 按(页, '同意并继续');
  await 确认(页);
  await 流程关了(页);
});

test('别的设备又写了一份：确认旧的就请她看新的；在计划页上重试，也不替她采纳没看过的', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 写完说明书(旅程.站点, token);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 按(页, '查看说明书');
  await 按钮(页, '确认，排成护肤计划').waitFor();
  // The page still shows the first guide while the site already holds a second, so confirming must
  // lead to the newer one and not accept either.
  await 写完说明书(旅程.站点, token);
  await 确认(页);
  await 按(页, '同意并继续');
  await 说了(页, /^别处又写了一份/);
  // 还没看过新的就走开，计划页上的“重试”也先给人看。
  await 页.goBack();
  await 流程关了(页);
  await 按(页, '重试');
  await 按钮(页, '确认，排成护肤计划').waitFor();
  // A third guide arrives while the second is on screen. The first confirmation runs into it and
  // the second accepts it, so the newest plan must carry this id.
  const 又一份 = await 写完说明书(旅程.站点, token);
  await 确认(页);
  await 说了(页, /^别处又写了一份/);
  await 确认(页);
  await 流程关了(页);
  const 问计划 = {
    operation: 'get',
    collection: 'user_protocols',
    orderBy: { field: 'generatedAt', direction: 'desc' },
  };
  const { data } = await 旅程.站点.请求<{ data: JSON对象[] }>('database', 问计划, token);
  expect(data.data[0]?.reportId).toBe(又一份);
});

test('选择没存上：“再试一次”就再存一次，接着往下走；断着网没有坏掉的图', async () => {
  const 页 = await 打开计划页();
  for (const 名 of ['重新生成', '开始', '和上次一样，没变', '下一步']) await 按(页, 名);
  // The refusal is installed only once this step is reached, so that saves made on the way here
  // aren't affected.
  await 按钮(页, '开始生成').waitFor();
  await 页.route('**/call-function*', (路) =>
    路.request().postData()?.includes('saveGenerationSettings')
      ? 路.fulfill({ json: { status: 'fail', data: '写不下' } })
      : 路.fallback(),
  );
  await 页.route('**/*.webp', (路) => 路.abort());
  await 按(页, '开始生成');
  await 说了(页, /^没能保存你的选择/);
  // With images blocked, the picture has to be removed from the page; hiding it wouldn't satisfy
  // this wait.
  await 页.locator('.flow-trouble img').waitFor({ state: 'detached' });
  await 页.unrouteAll();
  await 按(页, '再试一次');
  await 按钮(页, '同意并继续').waitFor();
});

test.each([
  ['rebuild-fails', '计划没有重排成功'],
  ['rebuild-interrupted', '计划的重排中断了'],
])('%s：提醒摆在计划上方，按一下就了结', async (名, 提醒) => {
  await 场景(名);
  const 页 = await 打开计划页();
  await 说了(页, '正在重排你的计划');
  await 说了(页, 提醒);
  await 按(页, '刷新查看');
  await 页.locator('.tracker').waitFor({ state: 'detached' });
  // The button may still be disabled for a moment after the reminder goes, so its state is polled.
  await expect.poll(() => 按钮(页, '重新生成').isEnabled()).toBe(true);
});

test('说明书没写成的提醒，收起了就不再说，关了应用也一样；又一次没写成才再说', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 答过安全确认(旅程.站点, token);
  const 又没写成 = () => 写完说明书(旅程.站点, token, 'guide-fails');
  await 又没写成();
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 说了(页, '皮肤说明书没有写成');
  await 按(页, '收起');
  await 页.locator('.tracker').waitFor({ state: 'detached' });
  const 问过 = 页.waitForResponse((回答) => 回答.url().includes('prescription/watch'));
  await 页.reload();
  await 问过;
  await 按钮(页, '重新生成').waitFor();
  await 页.waitForTimeout(1500);
  expect(await 页.locator('.tracker').count()).toBe(0);
  // A second failure must show again, so dismissing has to be tied to one particular failed guide
  // and not to this kind of reminder.
  await 又没写成();
  await 回到前台(页);
  await 说了(页, '皮肤说明书没有写成');
});
