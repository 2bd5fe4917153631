/*
 * Drives the widget link handler with fake timers and a stub app that records opened sources and
 * visited pages. The cases cover link parsing, repeated links and waiting for the app to become
 * ready.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 创建组件链接处理, 取走组件喝水请求, type 跳转时机 } from './widget-links';

function 准备(起初: 跳转时机 = '可以') {
  const 应用 = { 时机: 起初, 来源们: [] as string[], 去过: [] as string[], 停止: new AbortController() };
  const 打开 = 创建组件链接处理({
    信号: 应用.停止.signal,
    记录打开来源: ({ widgetKind, widgetState }) => 应用.来源们.push(`${widgetKind} ${widgetState}`),
    时机: () => 应用.时机,
    跳转: (页面) => 应用.去过.push(页面),
  });
  return { 应用, 打开 };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// An unknown kind falls back to the link's own widget, and login is recorded without a jump.
// Taking the water request also empties it for the next row.
test.each([
  ['vorbel://skincare?kind=overview&state=s3', ['overview s3'], ['protocol'], false],
  ['vorbel://widget/water/?kind=乱写&state=s99', ['water unknown'], ['memory'], true],
  ['vorbel://nest', ['nest unknown'], ['memory'], false],
  ['vorbel://login', ['skincare unknown'], [], false],
  ['vorbel://constructor', [], [], false],
])('%s', (地址, 来源们, 去过, 要喝水) => {
  const { 应用, 打开 } = 准备();
  打开(地址);
  vi.advanceTimersByTime(1000);
  expect([应用.来源们, 应用.去过, 取走组件喝水请求() !== null]).toEqual([来源们, 去过, 要喝水]);
});

// The taps fall at 0, 1499 and 1500 ms; the ignored second tap does not restart the interval, so
// the third one jumps.
test('一秒半之内的同一种链接只跳一次', () => {
  const { 应用, 打开 } = 准备();
  for (const 过了 of [0, 1499, 1]) {
    vi.advanceTimersByTime(过了);
    打开('vorbel://cycle');
  }
  expect(应用.去过).toEqual(['profile', 'profile']);
});

test.each<[跳转时机, number, string[]]>([
  ['还没准备好', 19_000, ['diet']],
  ['还没准备好', 20_000, []],
  ['不能打断', 0, []],
])('应用说“%s”，%i 毫秒后可以了：去 %j，而且只认最后一个链接', (时机, 毫秒, 去过) => {
  const { 应用, 打开 } = 准备(时机);
  打开('vorbel://cycle');
  打开('vorbel://calories');
  vi.advanceTimersByTime(毫秒);
  应用.时机 = '可以';
  vi.advanceTimersByTime(1000);
  expect([应用.去过, vi.getTimerCount()]).toEqual([去过, 0]);
});
