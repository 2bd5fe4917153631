/*
 * Runs four chat scenarios through 走遍坏日子: recording a meal, confirming a deletion, undoing a
 * record and cancelling a proposal. Each entry built by 一件 names the request it writes to, the
 * action to perform, another write to the same collection, and a way to read the day's records
 * back. Setup steps talk to the fake service directly through 问, while the step under test uses
 * the real request functions.
 */
import { v4 as 新编号 } from 'uuid';
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import type { 聊天回复结果 } from '../../../toolkit/contracts/api/chat';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 没等到错误, 轮次找回器 } from '../chat/retrieval';
import { 取消聊天动作, 撤销聊天动作, 确认聊天动作 } from './requests';

// All three modules resolve to the same fake service module.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../shell/consent/ai-consent', () => ({ 确保AI同意: async () => undefined }));

const 一问 = { conversationId: '', 语言: 'zh-CN', 语气: '温柔' } as const;
/** 直接问替身：出事的只是后面那一步。 */
async function 说(问: 问替身, message: string): Promise<聊天回复结果> {
  const data = { message, requestId: 新编号(), conversationId: '', locale: 'zh-CN', tone: '温柔', navigateTargets: [] };
  return (await 问('call-function', { name: 'chat', data })).result;
}
async function 提议(问: 问替身): Promise<string> {
  const [动作] = (await 说(问, '删掉今天的早餐')).pendingActions;
  if (!动作) throw new Error('样例账号今天没有早餐');
  return 动作.pendingId;
}
/** 没听到回答的人会再按一次。服务不认得重复的，说的是“也许办了”：看一眼记录就知道。 */
async function 按到成(按: () => Promise<boolean>): Promise<void> {
  // A throw counts as false. If the first press fails and the service recognises repeats, a second
  // press must succeed; if it does not recognise them, the unclear result is accepted without
  // pressing again.
  if (!((await 按().catch(() => false)) || !服务认得重复() || (await 按()))) throw new Error('没成');
}
const 一件 = (写到: string, 做: (问: 问替身) => Promise<void>) => ({
  写到,
  做,
  别处: (问: 问替身) =>
    问('database', {
      ...{ operation: 'add', collection: 'diet_records' },
      data: { foodName: '梨', date: 取用户业务日期(), meal: 'snack', operationId: '梨' },
    }),
  // Records become sorted strings such as "snack 梨", so the order in which the service returns
  // them makes no difference.
  看: async (问: 问替身) =>
    (await 问('database', { operation: 'get', collection: 'diet_records', filters: { date: 取用户业务日期() } })).data
      .map(({ foodName, meal }: JSON对象) => `${meal} ${foodName}`)
      .toSorted(),
});

走遍坏日子({
  说吃了什么: 一件('chat', async () => {
    const 参数 = { ...一问, 内容: '我中午吃了一碗米饭', requestId: 新编号(), 发送时间: Date.now() };
    const 找回器 = new 轮次找回器();
    const 关页面 = setTimeout(() => 找回器.停止(), 10_000);
    const 等到 = 找回器.请求(参数, false).catch((错误: unknown) => {
      // The retry sends the same 参数, and with it the same requestId, so both attempts stand for
      // one message. Other errors pass through.
      if (错误 instanceof 没等到错误) return 找回器.请求(参数, true);
      throw 错误;
    });
    // Clearing the timer keeps it from stopping the finder after the request has ended.
    await 等到.finally(() => clearTimeout(关页面));
  }),
  确认删一餐: 一件('chat-action/confirm', async (问) => {
    const pendingId = await 提议(问);
    await 按到成(async () => (await 确认聊天动作(pendingId)).类型 === '完成');
  }),
  撤销刚记的: 一件('chat-action/undo', async (问) => {
    await 说(问, '我中午吃了一碗米饭');
    // Two meals are recorded and the second is undone, so the rice should be the one that remains.
    const [做了] = (await 说(问, '我中午吃了一个鸡蛋')).actions;
    await 按到成(() => 撤销聊天动作(做了?.operationId ?? ''));
  }),
  算了不删: 一件('chat-action/cancel', async (问) => {
    await 说(问, '我中午吃了一碗米饭');
    const pendingId = await 提议(问);
    await 按到成(() => 取消聊天动作(pendingId));
  }),
});
