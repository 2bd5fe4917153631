/*
 * Checks how a running plan reacts to safety answers: steps that no longer suit are paused, come
 * back when the answer is changed, and don't stop the day from counting as complete. 只剩晚上的账号
 * prepares an account whose remaining work is the evening of day 4; the tests then answer in the
 * browser or straight through the service, and compare the page with the stored completion and the
 * streak.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { type 协议文档, 读取任务完成 } from '../../web/toolkit/contracts/plan-document.ts';
import { 答过安全确认 } from '../generation/settings.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 换成A醇 } from './retinol.ts';

const 旅程 = 准备旅程();
/** 星期五晚上，计划的第 4 天：排着 A 醇，别的都做完了，只剩晚上那几步。 */
const [今天, 那一步] = ['2026-12-25', 'd4-pm-acid'];
const 今晚 = `${今天}T21:00:00+08:00`;
const 明早 = '2026-12-26T08:00:00+08:00';

async function 只剩晚上的账号() {
  await 旅程.站点.控制('clock', { at: 今晚 });
  const { token } = await 旅程.站点.账号('mid-plan');
  await 换成A醇(旅程.站点, token);
  const 问 = async <答>(路径: string, 正文: object) => (await 旅程.站点.请求<答>(路径, 正文, token)).data;
  const 读计划 = async () => {
    const 读 = { operation: 'get', collection: 'user_protocols', limit: 1 };
    return (await 问<{ data: 协议文档[] }>('database', 读)).data[0] as 协议文档;
  };
  const { _id: documentId, weeklyProtocol } = await 读计划();
  await 问('collection/mark', { kind: '餐次', targetId: 'dinner', businessDate: 今天, marked: true });
  // days[3] is day 4. Whatever lacks -pm- in its id is completed here, so the day's result hangs
  // on the evening steps alone.
  for (const { id: itemId } of weeklyProtocol?.days[3] ?? [])
    if (!itemId.includes('-pm-')) await 问('protocol/toggle', { documentId, itemId, completed: true });
  return {
    token,
    // Both helpers ask the service again on each call, so they show what was stored and not what a
    // page believes.
    用了: async () => 读取任务完成(await 读计划(), 3, 那一步),
    连续: async () => (await 问<{ checkin: { streakDays: number } }>('pet/state', {})).checkin.streakDays,
  };
}

const 五题 = [
  '你正在怀孕、备孕或哺乳吗？',
  '你正在用治疗痘痘的处方药吗？',
  '湿疹、皮炎或玫瑰痤疮正在发作吗？',
  '最近两周做过激光、刷酸等医美项目吗？',
  '脸上有破溃、化脓或大片红肿吗？',
];

const 勾 = (页: Page) => 页.locator(`[data-task-id="${那一步}"] button`).first();
/** 点了一下就关掉流程：这句话还只有这台设备知道。 */
async function 说怀孕(页: Page, 答: '是' | '否', ...先按: string[]): Promise<void> {
  // The first run through the questions needs 开始 pressed before the answer; a later run goes
  // without it.
  for (const 名 of ['重新生成', ...先按, `你正在怀孕、备孕或哺乳吗？：${答}`, '稍后继续']) await 按(页, 名);
  // The layer has to be gone, or it could catch the next click on the plan.
  await 页.locator('.flow-layer').waitFor({ state: 'detached' });
}

test('说了怀孕就关掉流程：正过着的计划马上停用 A 醇，整组完成不勾它，这一天照样算完成', async () => {
  const { token, 用了, 连续 } = await 只剩晚上的账号();
  const 之前 = await 连续();
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 说了(页, /^建议使用 · 2% 水杨酸/);
  await 说怀孕(页, '是', '开始');
  await 说了(页, /^里面有维A类成分/);
  expect(await 勾(页).isDisabled()).toBe(true);
  await 按(页, '整组完成：晚上');
  await 说了(页, '今天都有交代啦');
  await 旅程.站点.控制('clock', { at: 明早 });
  // Read the next morning: the paused step stays unticked, yet the streak grew by one, so the
  // pause did not break the day.
  expect([await 用了(), await 连续()]).toEqual([false, 之前 + 1]);
});

test('近期做过医美，按了下一步就走开：计划只留基础的几步，别的设备也知道；改口说否，都回来了', async () => {
  const { token } = await 只剩晚上的账号();
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  const 答 = async (医美: '是' | '否') => {
    await 按(页, '重新生成');
    // The second time round the five questions are folded away and have to be expanded first.
    await 按(页, 医美 === '是' ? '开始' : /展开 5 个问题/);
    for (const 题 of 五题) await 按(页, `${题}：${题.includes('医美') ? 医美 : '否'}`);
    await 按(页, '下一步');
    await 按(页, '稍后继续');
    await 页.locator('.flow-layer').waitFor({ state: 'detached' });
  };
  await 答('是');
  await 说了(页, /^只给基础的清洁、保湿、防晒/);
  const 停着的 = async (哪页: Page) =>
    (await 哪页.locator('article:has(small:text("先问医生"))').allTextContents()).join();
  // All paused cards are joined into one string, so this equality also proves that no second card
  // is paused.
  expect(await 停着的(页)).toBe('酸类，薄薄一层先问医生2% 水杨酸凝胶');
  const 别的设备 = await 旅程.打开('/#protocol', { 令牌: token });
  await 说了(别的设备, /^只给基础的清洁、保湿、防晒/);
  expect(await 停着的(别的设备)).toBe(await 停着的(页));
  await 别的设备.locator('[data-task-id="d4-am-cleanse"] .protocol-task-usage').click();
  await 按(别的设备, '看为什么');
  await 说了(别的设备, '你现在的情况');
  // 要翻走的话，这时已经翻走了。
  await 别的设备.waitForTimeout(1000);
  expect(await 别的设备.locator('.guide-alert').first().isVisible()).toBe(true);
  await 答('否');
  await 说了(页, /^建议使用 · 2% 水杨酸/);
  expect(await 停着的(页)).toBe('');
});

test('手滑说了怀孕，改口说否：那一步回来了，照样能勾', async () => {
  const { token, 用了 } = await 只剩晚上的账号();
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 说怀孕(页, '是', '开始');
  await 说了(页, /^里面有维A类成分/);
  await 说怀孕(页, '否');
  await 勾(页).click();
  await expect.poll(用了).toBe(true);
});

test('在别的设备上说了怀孕，手机又断着网：重开也停用着，不替她排着打勾；第二天联上网，昨天还是完成了', async () => {
  const { token, 用了, 连续 } = await 只剩晚上的账号();
  const 之前 = await 连续();
  await 答过安全确认(旅程.站点, token, { pregnancy: true });
  await 旅程.站点.控制('rules', { path: 'collection/mark', fault: 'fail' });
  // The offset puts the phone at the same evening as the service; the two clocks are set
  // separately and must move together.
  const 页 = await 旅程.打开('/#protocol', { 令牌: token, 手机: { 时钟偏移: Date.parse(今晚) - Date.now() } });
  const 手机改成 = (样子: object) => 页.evaluate((样子) => window.模拟手机.修改(样子), 样子);
  await 说了(页, /^里面有维A类成分/);
  await 手机改成({ 联网: false });
  await 页.reload();
  await 说了(页, /^里面有维A类成分/);
  await 按(页, '整组完成：晚上');
  await 按钮(页, '都有交代了：晚上').waitFor();

  // Lifts the fault on collection/mark before reconnecting, so that marks can get through again.
  await 旅程.站点.控制('rules', {}, 'DELETE');
  await 旅程.站点.控制('clock', { at: 明早 });
  await 手机改成({ 联网: true, 时钟偏移: Date.parse(明早) - Date.now() });
  // The streak is awaited first. Before the sync has gone through, the unticked step below would
  // prove nothing.
  await expect.poll(连续).toBe(之前 + 1);
  expect(await 用了()).toBe(false);
});
