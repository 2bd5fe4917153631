import { expect, test, vi } from 'vitest';
import { 问到有回答 } from './exchange';
import { 超时码 } from './failure-texts';

test('好几个一起悬着，再问时放开了前一次：各个还是到时限就结束', async () => {
  vi.useFakeTimers();
  const 送出 = (来回信号: AbortSignal) =>
    new Promise<never>((_, 失败) =>
      来回信号.addEventListener('abort', () => 失败(new DOMException('断开', 'AbortError'))),
    );
  const 问一个 = () => 问到有回答({ 送出, 本次: new AbortController(), 信号: undefined, 时限: 20_000, 可重问: true });
  const 结局 = vi.fn();
  for (let 个 = 0; 个 < 6; 个 += 1) void 问一个().then(({ data }) => 结局(data));
  await vi.advanceTimersByTimeAsync(20_100);
  expect(结局.mock.calls).toEqual(Array.from({ length: 6 }, () => [超时码]));
  vi.useRealTimers();
});

test('再问也悬着：到了时限，哪一次都不再占着连接', async () => {
  vi.useFakeTimers();
  const 来回们: AbortSignal[] = [];
  const 送出 = (来回信号: AbortSignal) => {
    来回们.push(来回信号);
    return new Promise<never>(() => undefined);
  };
  const 结果 = 问到有回答({ 送出, 本次: new AbortController(), 信号: undefined, 时限: 20_000, 可重问: true });
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await 结果).toMatchObject({ data: 超时码 });
  expect([来回们.length > 1, 来回们.every(({ aborted }) => aborted)]).toEqual([true, true]);
  vi.useRealTimers();
});
