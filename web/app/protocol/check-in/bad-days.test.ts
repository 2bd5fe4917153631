/*
 * Runs four check-in actions through the shared 走遍坏日子 harness against the fake service. Each case
 * supplies an action, a follow-up that reverses or changes it, the path it writes to and a way to
 * read the result back from the service. The actions load the plan first and then call the real 打卡
 * or 保存没做标记, so the state and request code between them is exercised too.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { type 协议任务项, type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 载入计划 } from '../plan/load';
import { 取计划状态 } from '../plan/state';
import { 保存没做标记, 打卡 } from './deeds';

// Vitest hoists these mocks above the imports, so the modules under test already receive the fake
// service when they load.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 服务的计划 = async (问: 问替身): Promise<协议文档> =>
  (await 问('database', { operation: 'get', collection: 'user_protocols' })).data[0];

/** 样例账号在第 4 天；昨天和以前的都可以补。 */
async function 找(日序号: number, id: string): Promise<{ 任务: 协议任务项; 日序号: number }> {
  await 载入计划(获得当前用户id() ?? '', null);
  const 任务 = 取计划状态().协议?.weeklyProtocol?.days[日序号]?.find((项) => 项.id === id);
  if (!任务) throw new Error(`计划里没有 ${id}`);
  return { 任务, 日序号 };
}
/**
 * 打卡 and 保存没做标记 answer false when nothing was sent; here that becomes an error so it cannot pass
 * as success.
 */
async function 成(做: Promise<boolean>): Promise<void> {
  if (!(await 做)) throw new Error('没成');
}
/**
 * Collects the completion and value of every task on every day plus the ids of all marks, so an
 * unwanted change to another item shows as well. savedAt is set to 0 because it would differ
 * between otherwise equal runs.
 */
const 看勾 = async (问: 问替身) => {
  const 计划 = await 服务的计划(问);
  const { marks } = await 问('collection/status', { supportedSeriesIds: [] });
  return [
    计划.weeklyProtocol?.days.flatMap((当天, 日序号) =>
      当天.map(({ id, value }) => [读取任务完成(计划, 日序号, id), value && { ...value, savedAt: 0 }]),
    ),
    marks.map(({ targetId }: { targetId: string }) => targetId),
  ];
};
/**
 * 写到 defaults to the toggle path; the not-done case overrides it because it writes a mark instead.
 */
const 一件 = (做: () => Promise<unknown>, 再改: () => Promise<unknown>, 写到 = 'protocol/toggle') => ({
  做,
  再改,
  写到,
  迟到算没成: true as const,
  看: 看勾,
  // A change made directly at the service, to a first-day item that none of the four cases
  // touches, so it can be told apart from their own writes.
  别处: async (问: 问替身) =>
    问('protocol/toggle', { documentId: (await 服务的计划(问))._id, itemId: 'd1-am-cleanse', completed: false }),
});

const 勾 = (id: string, 完成: boolean) => async () => 成(打卡({ ...(await 找(3, id)), 完成 }));
/**
 * Sends a value along with the tick; the follow-up changes the level while the item stays
 * completed.
 */
const 记运动 = (level: 'walk' | 'over30') => async () =>
  成(打卡({ ...(await 找(3, 'd4-exercise')), 完成: true, 值: { kind: 'exercise', level, activities: [] } }));
const 说没做 = (没做: boolean) => async () => 成(保存没做标记(await 找(3, 'd4-fish-oil'), 没做));

走遍坏日子({
  勾上一项: 一件(勾('d4-pm-cleanse', true), 勾('d4-pm-cleanse', false)),
  取消一项: 一件(勾('d4-am-serum', false), 勾('d4-am-serum', true)),
  记下散步: 一件(记运动('walk'), 记运动('over30')),
  说没做: 一件(说没做(true), 说没做(false), 'collection/mark'),
});
