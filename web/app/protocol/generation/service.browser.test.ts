/*
 * Tests how guide generation, adoption and plan rearrangement follow a pushed stream when answers
 * come early, late, twice or for someone else. The request function is replaced: a path ending in
 * “watch” records a connection and returns the current 服务 state, and other calls run 服务.函数. Tests
 * change 服务 for what a new connection will read, and use 推 or 断 for what happens on an open one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 协议生成推送, 生成状态 } from '../../../toolkit/contracts/api/guide';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 写入强制引导标记, 读取强制引导标记 } from '../../shell/data/first-run';
import { type 当前用户, 设置当前用户 } from '../../shell/session/current-user';
import { 重置会话数据 } from '../../shell/session/signals';
import { 后台采纳说明书, 读取采纳中报告id } from './adoption';
import { 确保说明书生成订阅, 说明书生成 } from './guide-task';
import { 启动说明书生成 } from './launch';
import { 协议重排进行中, 确保协议生成订阅, 读取协议重排观察 } from './plan-stream';
import { 创建待定 } from './state';

// The newest draft is fixed at r, so a finished task naming another report finds no match.
vi.mock('../guide/lookups', () => ({ 读取最新说明书草稿: async () => ({ 报告id: 'r', 说明书: {} }) }));

type 连接 = { 推(消息: JSON对象): void; 断(): void };
let 服务: { 生成: 生成状态; 协议: 协议生成推送; 函数: () => Promise<unknown> };
let 连接们: 连接[];

const 在跑: 生成状态 = { 状态: 'running', 任务id: 't', 开始时间: 5 };
const 做完 = (结局: Extract<生成状态, { 状态: 'done' }>['结局'] = { success: true, reportId: 'r' }): 生成状态 => ({
  状态: 'done',
  任务id: 't',
  结局,
  入参: { reason: '换季' },
});
const 重排 = (revision: number, 状态: 协议生成推送['状态'], 服务id = '甲机'): 协议生成推送 => ({
  服务id,
  revision,
  状态,
  任务id: 'x',
});
const 推 = (消息: object) => 连接们.at(-1)?.推(消息 as JSON对象);

beforeEach(() => {
  服务 = { 生成: { 状态: 'idle' }, 协议: 重排(1, 'idle'), 函数: async () => ({ taskId: 't' }) };
  连接们 = [];
  localStorage.clear();
  设置当前用户({ id: '甲' } as 当前用户);
  vi.spyOn(API管理器, '获得token').mockReturnValue('令牌');
  vi.spyOn(API管理器, '请求postJson').mockImplementation((async (
    路径: string,
    _体: unknown,
    推: 连接['推'],
    _连上: unknown,
    断: 连接['断'],
  ) => {
    if (!路径.endsWith('watch')) return { status: 'success', data: { result: await 服务.函数() } };
    连接们.push({ 推, 断 });
    return { status: 'success', data: { 生成: 服务.生成, 协议: 服务.协议 } };
  }) as never);
});
afterEach(() => {
  重置会话数据();
  vi.restoreAllMocks();
});

async function 开始一次() {
  服务.生成 = 在跑;
  const 任务 = 启动说明书生成({ 原因: '换季' });
  await expect.poll(() => 任务.开始时间).toBe(5);
  return 任务;
}

test('结果比“开始了”的回答先到，也算数', async () => {
  await 确保说明书生成订阅();
  服务.函数 = async () => {
    // Pushed while the start call is still pending, so the result exists before the app knows the
    // task id.
    推({ 生成: 做完() });
    return { taskId: 't' };
  };
  expect(await 启动说明书生成({}).任务).toMatchObject({ 成功: true, 报告id: 'r' });
});

test('连接断开的工夫写完了：自己接回去，拿到结果', async () => {
  const { 任务 } = await 开始一次();
  连接们[0]?.断();
  // No push follows: the finished state can only come from the snapshot of the second connection.
  服务.生成 = 做完();
  expect(await 任务).toMatchObject({ 成功: true });
  expect(连接们).toHaveLength(2);
});

test.each<[生成状态, string]>([
  [{ 状态: 'idle' }, '后端丢失了说明书生成任务'],
  [做完({ success: true, reportId: '别的' }), '没有找到对应的草稿'],
])('推来 %j：任务失败，留下重试要的原因', async (生成, 错误) => {
  const { 任务 } = await 开始一次();
  推({ 生成 });
  await expect(任务).rejects.toThrow(错误);
  expect(说明书生成).toMatchObject({ 当前任务: null, 最近生成失败: { 原因: '换季' } });
});

test('别处开始的那一次失败了：只记一回，不建任务', async () => {
  服务.生成 = 做完({ success: false, error: 'x' });
  await 确保说明书生成订阅();
  expect(说明书生成).toMatchObject({ 当前任务: null, 最近生成失败: { 原因: '换季' } });
  说明书生成.最近生成失败 = null;
  // The same outcome arrives again after the failure was cleared; recording it twice would bring
  // it back.
  推({ 生成: 服务.生成 });
  expect(说明书生成.最近生成失败).toBeNull();
});

test('退出登录：上一个人的生成和采纳，什么也不留给下一个人', async () => {
  const { 任务 } = await 开始一次();
  // Kept open so that the adoption is still waiting when the session resets; its success arrives
  // afterwards and must be dropped.
  const 回答 = 创建待定<unknown>();
  服务.函数 = () => 回答.结果;
  const 采纳 = 后台采纳说明书('r');
  重置会话数据();
  推({ 生成: 做完({ success: false, error: 'x' }) });
  回答.完成({ success: true, protocolId: 'p' });
  await expect(任务).rejects.toThrow('已经换了人');
  await expect(采纳).rejects.toThrow('已经换了人');
  expect(说明书生成).toEqual({ 当前任务: null, 最近推送: null, 最近生成失败: null });
  expect([读取采纳中报告id(), localStorage.length]).toEqual([null, 0]);
});

test('采纳：过期的不动标记；成了的只问一次，引导走到收尾', async () => {
  写入强制引导标记('甲', 'flow');
  服务.函数 = async () => ({ error: 'prescription_stale' });
  await expect(后台采纳说明书('r')).rejects.toMatchObject({ 过期原因: 'other', 新增装备: [] });
  expect(读取强制引导标记('甲')).toBe('flow');
  服务.函数 = vi.fn(async () => ({ success: true, protocolId: 'p' }));
  await Promise.all([后台采纳说明书('r'), 后台采纳说明书('r')]);
  expect(服务.函数).toHaveBeenCalledOnce();
  expect(读取强制引导标记('甲')).toBe('tutorial');
});

test('重排：旧的修订不算；换了服务就断开，也不再挡着生成；回来是空闲就是中断了', async () => {
  await 确保协议生成订阅();
  推({ 协议: 重排(3, 'running') });
  推({ 协议: 重排(2, 'done') });
  expect(协议重排进行中()).toBe(true);
  // Revision 4 is higher than 3, but it comes from another 服务id, so it is not taken as the end of
  // this run.
  推({ 协议: 重排(4, 'done', '乙机') });
  expect([读取协议重排观察().读取失败, 协议重排进行中()]).toEqual([true, false]);
  // The fresh snapshot is idle, and since a run had been seen, that reads as interrupted.
  await 确保协议生成订阅();
  expect(读取协议重排观察()).toMatchObject({ 读取失败: false, 任务中断: true });
});
