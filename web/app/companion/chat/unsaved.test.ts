/*
 * Exercises what happens to unsaved conversation rounds when someone leaves, when a save fails,
 * when an answer never comes and when sign-out clears storage. A fake service replaces the network
 * and a fake clock replaces time, so waits are stepped by hand. Most cases first record round `r`
 * through 问过, then check both what the page is told and what remains queued.
 */
import { v4 as 新编号 } from 'uuid';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { 接口请求错误, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 清掉存储 } from '../../shell/storage-keys';
import { 打开的对话 } from './conversation';
import { 记录待找回轮次, 走完一半, 轮次箱, 页面接手的 } from './pending-round';
import { 补看动作 } from './recovery';
import type { 聊天会话存储 } from './store';
import { 对话保管 } from './unsaved';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 问过 = (requestId: string) =>
  记录待找回轮次({
    ...{ 用户id: '甲', requestId, 内容: '怕黑', 会话id: '', 历史文档id: null },
    ...{ 发送时间: Date.now(), 业务日期: '2026-01-01' },
  });

// The fake clock goes in first because 问过 stamps rounds with Date.now(), and later cases shift
// time relative to that stamp.
beforeEach(() => {
  vi.useFakeTimers();
  重来();
  登录('甲');
});
afterEach(() => vi.useRealTimers());

/**
 * Never settles, so the only way out of a wait on it is the timeout.
 */
const 存不完 = () => new Promise<string>(() => undefined);
const 存得下: 聊天会话存储['保存'] = async (编号, 改) => {
  改(null);
  return 编号;
};
// In the first row `r` is on the device, so nothing needs saving and the answer comes at 0 ms. A
// message without a requestId must be saved, so a stuck save answers false once 2500 ms pass.
test.each([
  ['问过的一轮：设备上记着，马上走', 'r', 存不完, 0, true],
  ['急事没有记，存得慢：不多等，问一句', undefined, 存不完, 2500, false],
  ['急事存好了就走', undefined, 存得下, 0, true],
])('离开时，%s', async (_, requestId, 保存, 过多久, 放心) => {
  问过('r');
  const 对话 = new 打开的对话({ 保存 });
  const 页面 = { 用户id: '甲', 开着的: () => 对话, 存好了: vi.fn(), 没存上: vi.fn() };
  const 答 = vi.fn();
  对话.消息组.push({ role: 'user', content: '话', timestamp: 1, requestId });
  void new 对话保管(页面).走得放心().then(答);
  await vi.advanceTimersByTimeAsync(过多久);
  expect(答.mock.calls).toEqual([[放心]]);
});

test.each([
  ['服务不收', new 接口请求错误('太长了'), true, false],
  ['去看一眼也不答应', Object.assign(new 接口请求错误(''), { 留着: true }), false, true],
  ['没有回答', new 网络请求错误(''), false, true],
])('问过的一轮没存上，%s：说的是真话，会丢的先问一句才走', async (_, 错误, 没收, 放心) => {
  问过('r');
  const 对话 = new 打开的对话({ 保存: () => Promise.reject(错误) });
  const 页面 = { 用户id: '甲', 开着的: () => 对话, 存好了: vi.fn(), 没存上: vi.fn() };
  对话.消息组.push({ role: 'user', content: '话', timestamp: 1, requestId: 'r' });
  const 保管 = new 对话保管(页面);
  await expect(保管.存下(对话)).rejects.toBe(错误);
  // The array evaluates left to right, so the flag is read before 走得放心 retries a refused save and
  // calls 没存上 again.
  expect([页面.没存上.mock.lastCall?.[1], await 保管.走得放心()]).toEqual([没收, 放心]);
});

// The rows bracket two limits: a running round is still kept at 119 minutes but not at 121, and an
// idle one survives one refusal but not nine.
test.each([
  ['running', 119, 9, 1],
  ['running', 121, 9, 0],
  ['idle', 2, 9, 0],
  ['idle', 2, 1, 1],
])('进度说 %s，问了 %i 分钟，服务答了 %i 次“没成”：还等着 %i 轮', async (状态, 几分钟, 几次, 还等着) => {
  问过('r');
  const 答们 = Array(几次).fill(拒绝('还没有结果'));
  // Refusals are popped one per call; once they run out, the service reports the round as still
  // running.
  世界.路径表.set('call-function', () => 答们.pop() ?? 成功({ result: { status: 'running' } }));
  const 进度 = { 状态, 服务id: 新编号(), revision: 1, 轮次id: 'r', 开始时间: 1 };
  世界.路径表.set('chat/progress/watch', () => 成功({ 进度 }));
  世界.路径表.set('database', ({ operation }) => 成功(operation === 'get' ? { data: [] } : { id: 'r' }));
  vi.setSystemTime(Date.now() + 几分钟 * 60_000);
  const 送完 = 轮次箱.送出排着的('甲');
  await vi.advanceTimersByTimeAsync(10_000);
  await 送完;
  const 存下了 = 世界.收到的.some(({ 体 }) => 体.operation === 'add');
  expect([轮次箱.排着的('甲').length, 存下了]).toEqual([还等着, !还等着]);
});

test('存好了、还没人来看动作的一问：退出登录以后，说过的话读不到', () => {
  问过('r');
  走完一半('甲', 'r', '存好了');
  清掉存储('退出');
  // The entry must survive sign-out while its words do not, hence both a count and a search of the
  // whole storage.
  expect([轮次箱.排着的('甲').length, JSON.stringify(localStorage)]).toEqual([1, expect.not.stringContaining('怕黑')]);
});

test('页面不在时做完的事，问得慢的时候又来看一遍：只给人看一遍', async () => {
  问过('r');
  走完一半('甲', 'r', '存好了');
  const 处理 = vi.fn(() => true);
  const 结果 = { actions: [{ operationId: '1', description: '', undoable: true }], pendingActions: [] };
  const 看一眼 = () => new Promise((好) => setTimeout(() => 好(结果), 8000));
  // The two looks overlap: the first would answer at 8 s, the second starts at 4 s.
  const 看 = () => 补看动作({ 处理 } as never, { 看一眼 } as never, '甲');
  void 看();
  await vi.advanceTimersByTimeAsync(4000);
  void 看();
  await vi.advanceTimersByTimeAsync(20_000);
  expect([处理.mock.calls, 轮次箱.排着的('甲'), [...页面接手的]]).toEqual([[[[{ ...结果, 对话id: 'r' }]]], [], []]);
});
