/*
 * Drives the instant job manager with fake timers and a configurable job that writes what happens
 * into 经过. The tests cover picking order, retries, failing hooks, closing and the forgetting of
 * old jobs. Time moves only when a test advances it, so order and expiry are exact.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Log } from '../../../web/toolkit/contracts/log';
import { type 即时任务, type 即时任务状态, 即时任务管理器类 } from './instant-jobs';

const 一天 = 86_400_000;
/**
 * Shared by the jobs of one test and emptied before each.
 */
let 经过: string[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  经过 = [];
});
afterEach(() => void vi.useRealTimers());

/**
 * A job kept in memory. Its methods are arrow properties, so a test can replace one on a single
 * instance.
 */
class 试任务 implements 即时任务<string> {
  状态: 即时任务状态 = '等待中';
  错误: Error | undefined;
  private 结束: Date | null = null;
  private 开始: Date | null = null;
  private readonly 创建 = new Date();
  private readonly id: string;
  private readonly 选项: {
    优先级?: number;
    重试?: number;
    逻辑?: () => Promise<string>;
    失败钩子?: () => Promise<void>;
  };

  constructor(id: string, 选项: 试任务['选项'] = {}) {
    this.id = id;
    this.选项 = 选项;
  }
  获得id = () => this.id;
  获得当前状态 = () => this.状态;
  设置当前状态 = (状态: 即时任务状态) => {
    this.状态 = 状态;
  };
  获得即时任务优先级 = () => this.选项.优先级 ?? 0;
  获得创建时间 = () => this.创建;
  获得开始时间 = () => this.开始;
  设置开始时间 = (时间: Date) => {
    this.开始 = 时间;
  };
  获得结束时间 = () => this.结束;
  设置结束时间 = (时间: Date) => {
    this.结束 = 时间;
  };
  设置输出结果 = (结果: string) => void 经过.push(`结果 ${结果}`);
  设置错误信息 = (错误: Error) => {
    this.错误 = 错误;
  };
  可以重试 = () => (this.选项.重试 ?? 0) > 0;
  增加重试次数 = () => {
    // Counts down the retries left, so 可以重试 turns false at 0.
    this.选项.重试 = (this.选项.重试 ?? 0) - 1;
  };
  执行前钩子 = async () => {};
  执行成功钩子 = async () => {};
  执行失败钩子 = async () => {
    经过.push('失败钩子');
    await this.选项.失败钩子?.();
  };
  执行完成钩子 = async () => void 经过.push('完成钩子');
  记录日志 = async () => {};
  任务逻辑 = async () => {
    经过.push(this.id);
    return this.选项.逻辑 ? this.选项.逻辑() : '好';
  };
}

const 创建管理器 = (最大并发数 = 1, 历史记录保留天数 = 7) =>
  new 即时任务管理器类({ 最大并发数, 历史记录保留天数, 日志: new Log('试').redirect(() => {}) });
const 失败 = async () => {
  throw new Error('坏了');
};
/**
 * Moves no time, but lets pending promises and timers that are already due run.
 */
const 等一会 = () => vi.advanceTimersByTimeAsync(0);
/**
 * Drops hook and result entries, leaving the ids in the order they ran.
 */
const 运行过的 = () => 经过.filter((项) => !/钩子|结果/.test(项));

test('一次一个，最急的先来，同样急的先到先来', async () => {
  const 管理器 = 创建管理器();
  let 放行 = (_: string) => {};
  // 放行 gets its real function only when the job's logic starts, so the test must wait before
  // calling it.
  管理器.提交任务(new 试任务('占着', { 逻辑: () => new Promise((完成) => (放行 = 完成)) }));
  // Under fake timers 急一 and 急二 share one creation time, so the order of submission decides
  // between them.
  for (const [id, 优先级] of [
    ['不急', 1],
    ['急一', 5],
    ['急二', 5],
  ] as const)
    管理器.提交任务(new 试任务(id, { 优先级 }));
  expect(() => 管理器.提交任务(new 试任务('急一'))).toThrow('任务ID 急一 已存在');
  await 等一会();
  expect(运行过的()).toEqual(['占着']);
  放行('');
  await 等一会();
  expect(运行过的()).toEqual(['占着', '急一', '急二', '不急']);
  await expect(管理器.执行任务('急一')).rejects.toThrow('任务ID 急一 已经完成');
});

test('失败的重试一次，再失败就算失败；之后可以再手动运行', async () => {
  const 管理器 = 创建管理器();
  const 任务 = new 试任务('坏', { 重试: 1, 逻辑: 失败 });
  管理器.提交任务(任务);
  await 等一会();
  // The two rounds are the first run and its one retry, each with both hooks.
  expect(经过).toEqual(['坏', '失败钩子', '完成钩子', '坏', '失败钩子', '完成钩子']);
  expect(任务).toMatchObject({ 状态: '已失败', 错误: new Error('坏了') });
  await 管理器.执行任务('坏');
  // Two automatic runs plus the manual one, which is allowed because 已失败 does not block running.
  expect(运行过的()).toHaveLength(3);
});

test('失败钩子自己也失败时，任务不会停在运行中', async () => {
  const 管理器 = 创建管理器();
  const 任务 = new 试任务('坏', { 逻辑: 失败, 失败钩子: 失败 });
  管理器.提交任务(任务);
  管理器.提交任务(new 试任务('下一个'));
  await 等一会();
  expect(任务.状态).toBe('已失败');
  // The next job starting shows that the place was given back despite the failing hook.
  expect(运行过的()).toEqual(['坏', '下一个']);
});

test('上一次还在收尾，重试不会抢先开始', async () => {
  const 管理器 = 创建管理器(2);
  const 任务 = new 试任务('坏', { 重试: 1, 逻辑: 失败 });
  // Keeps the first run in its final hook for 10 ms while the job already reads 等待中.
  任务.执行完成钩子 = () => new Promise((完成) => setTimeout(完成, 10, undefined));
  管理器.提交任务(任务);
  await 等一会();
  // There is room for two, and submitting triggers a new pick; 坏 must be passed over even though
  // it was there first.
  管理器.提交任务(new 试任务('别的'));
  await 等一会();
  expect(运行过的()).toEqual(['坏', '别的']);
  await vi.advanceTimersByTimeAsync(10);
  expect(运行过的()).toEqual(['坏', '别的', '坏']);
});

test('关闭：等着的取消，运行中的等它结束，失败不再重试', async () => {
  const 管理器 = 创建管理器();
  let 弄坏 = (_: Error) => {};
  const 运行中 = new 试任务('运行中', { 重试: 9, 逻辑: () => new Promise((_, 不成) => (弄坏 = 不成)) });
  const 等着 = new 试任务('等着');
  管理器.提交任务(运行中);
  管理器.提交任务(等着);
  await 等一会();
  // The second call must join the first closing instead of starting another.
  const 关闭 = [管理器.关闭(), 管理器.关闭()];
  expect(等着.状态).toBe('已取消');
  expect(() => 管理器.提交任务(new 试任务('晚了'))).toThrow('即时任务管理器已关闭');
  弄坏(new Error('坏了'));
  await Promise.all(关闭);
  // Nine retries were left, but closing turns the failure into a cancellation and keeps the
  // original error as its cause.
  expect(运行中).toMatchObject({ 状态: '已取消', 错误: { cause: new Error('坏了') } });
  expect(管理器.获得所有任务列表()).toEqual([]);
});

test('结束久了就忘掉，保留期长过定时器的上限也等得满', async () => {
  expect(() => 创建管理器(0)).toThrow('最大并发数必须大于0');
  expect(() => 创建管理器(1, 0)).toThrow('历史记录保留天数必须大于0');
  // Thirty days exceed the roughly 24.8 days that a single setTimeout can hold.
  const 管理器 = 创建管理器(1, 30);
  const 清理 = vi.spyOn(管理器, '清理已完成任务');
  管理器.提交任务(new 试任务('旧'));
  await vi.advanceTimersByTimeAsync(30 * 一天 - 1);
  管理器.提交任务(new 试任务('新'));
  expect(清理).not.toHaveBeenCalled();
  // At exactly 30 days 旧 is not yet older than the limit, so this automatic round keeps it; the
  // manual call 10 ms later removes it.
  await vi.advanceTimersByTimeAsync(1);
  expect(清理).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(10);
  expect(管理器.清理已完成任务()).toBe(1);
  expect(管理器.获得所有任务列表().map((任务) => 任务.获得id())).toEqual(['新']);
});
