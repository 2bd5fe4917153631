/*
 * The tests run the job manager on a fake clock, so time moves only when a test advances it. A
 * configurable job writes its messages to one shared array, which the assertions compare as the
 * complete, ordered log. Each test starts a manager, moves the clock or triggers by hand, then
 * reads fresh copies of the task information.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type 定时任务, 定时任务管理器类 } from './scheduled-jobs';

let 日志: string[] = [];
beforeEach(() => {
  // Starting at second 30 puts the first firing of the default expression 30 seconds away, so a
  // one-minute advance (00:30 to 01:30) crosses exactly one firing.
  vi.useFakeTimers({ now: new Date('2026-01-01T00:00:30Z') });
  日志 = [];
});
afterEach(() => void vi.useRealTimers());

class 试任务 implements 定时任务 {
  表达式 = '0 * * * * *';
  自动 = true;
  逻辑 = async () => {};
  等表达式 = async () => {};

  constructor(改动: Partial<试任务> = {}) {
    // Runs after the field initialisers, so the overrides win over the defaults.
    Object.assign(this, 改动);
  }
  获得名称 = () => '试';
  自动调度 = () => this.自动;
  任务逻辑 = () => this.逻辑();
  记录日志 = async (...内容: unknown[]) => void 日志.push(内容.join(' '));
  获得cron表达式 = async () => {
    await this.等表达式();
    return this.表达式;
  };
}

async function 启动(...任务们: 试任务[]) {
  const 管理器 = new 定时任务管理器类();
  await 管理器.执行(任务们);
  const 信息 = (序号 = 0) => {
    const 一项 = 管理器.获取任务列表()[序号];
    if (!一项) throw new Error('没有这一项');
    return 一项;
  };
  return { 管理器, 信息 };
}
const 过一分钟 = () => vi.advanceTimersByTimeAsync(60_000);
/**
 * Characters 14 to 18 of the ISO text are minutes and seconds: 2026-01-01T00:01:00.000Z gives
 * 01:00.
 */
const 秒 = (时间: Date | null) => 时间?.toISOString().slice(14, 19);

test('按时运行；上一次还没完就跳过', async () => {
  let 放行 = () => {};
  const { 信息, 管理器 } = await 启动(new 试任务({ 逻辑: () => new Promise((完成) => (放行 = 完成)) }));
  expect(秒(信息().下次执行时间)).toBe('01:00');
  await 过一分钟();
  expect(信息()).toMatchObject({ 状态: '运行中', 执行次数: 1 });
  expect(秒(信息().下次执行时间)).toBe('02:00');
  // The first run's promise is still unsettled at 02:00, so this firing logs one skip and the
  // manual trigger below adds a second.
  await 过一分钟();
  await expect(管理器.手动触发任务(信息().id)).resolves.toBe(false);
  expect(日志).toEqual(['任务已在执行中，跳过本次执行', '任务已在执行中，跳过本次执行', '手动触发已跳过: 正在运行']);
  expect(信息()).toMatchObject({ 执行次数: 1 });
  放行();
  // Advancing by zero lets the pending promise continuations run, which is where the status is
  // reset.
  await vi.advanceTimersByTimeAsync(0);
  expect(信息().状态).toBe('未启动');
  管理器.取消所有任务();
});

test('手动的只在触发时运行，失败写进日志', async () => {
  const 失败 = async () => {
    throw '坏了';
  };
  const { 信息, 管理器 } = await 启动(new 试任务({ 自动: false }), new 试任务({ 自动: false, 逻辑: 失败 }));
  await 过一分钟();
  expect(信息()).toMatchObject({ 执行次数: 0, 下次执行时间: null });
  await expect(管理器.手动触发任务(信息(0).id)).resolves.toBe(true);
  await expect(管理器.手动触发任务(信息(1).id)).resolves.toBe(false);
  await expect(管理器.手动触发任务('没有')).resolves.toBe(false);
  expect(日志).toEqual(['手动触发成功', '执行失败: 坏了', '手动触发失败: 坏了']);
});

test('坏的表达式拦住后面的，前面的照常', async () => {
  const 管理器 = new 定时任务管理器类();
  await expect(管理器.执行([new 试任务(), new 试任务({ 表达式: '每天' })])).rejects.toThrow('无效的 cron 表达式: 每天');
  await expect(管理器.执行([])).rejects.toThrow('不可以多次启动');
  await 过一分钟();
  expect(管理器.获取任务列表()).toMatchObject([{ 执行次数: 1 }]);
  管理器.取消所有任务();
});

test('刷新：换了表达式就改期，被拒绝时旧的还在，取消后不再复活', async () => {
  const 任务 = new 试任务();
  const { 信息, 管理器 } = await 启动(任务);
  任务.表达式 = '坏';
  await expect(管理器.刷新任务()).rejects.toThrow('无效的 cron 表达式: 坏');
  expect(秒(信息().下次执行时间)).toBe('01:00');
  任务.表达式 = '45 * * * * *';
  await 管理器.刷新任务();
  expect(秒(信息().下次执行时间)).toBe('00:45');
  任务.自动 = false;
  await 管理器.刷新任务();
  expect(信息().下次执行时间).toBeNull();
  expect(日志).toEqual(['cron表达式已从 0 * * * * * 更新为: 45 * * * * *']);

  任务.自动 = true;
  // Cancels inside the very await after which the refresh must check that its entry is still
  // listed.
  任务.等表达式 = async () => 管理器.取消所有任务();
  const 运行 = vi.spyOn(任务, '逻辑');
  await 管理器.刷新任务();
  await 过一分钟();
  expect(运行).not.toHaveBeenCalled();
});

test('关闭：停掉调度，等运行中的结束', async () => {
  let 放行 = () => {};
  const { 管理器 } = await 启动(new 试任务({ 逻辑: () => new Promise((完成) => (放行 = 完成)) }));
  await 过一分钟();
  const 结束 = vi.fn();
  const 关闭 = 管理器.关闭().then(结束);
  await 过一分钟();
  expect(结束).not.toHaveBeenCalled();
  // The list empties at once, while the closing promise still waits for the run.
  expect(管理器.获取任务列表()).toEqual([]);
  放行();
  await 关闭;
  await expect(管理器.执行([])).rejects.toThrow('定时任务管理器已关闭');
});
