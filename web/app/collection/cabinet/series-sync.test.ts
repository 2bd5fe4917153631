/*
 * Drives the synchroniser with fake timers and records what the host is asked to do.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { 展柜系列同步器 } from './series-sync';

afterEach(() => vi.useRealTimers());

it('连着翻几个柜子，只在最后停稳时换一次场景；手指还按着就不预载', () => {
  // An empty window has no requestIdleCallback, so preloading takes the 50 ms timer.
  vi.stubGlobal('window', {});
  vi.useFakeTimers();
  const 做了: string[] = [];
  const 页 = { 系列: 'a', 无手势: true };
  const 同步器: 展柜系列同步器 = new 展柜系列同步器({
    取当前系列id: () => 页.系列,
    已停稳: () => true,
    无手势: () => 页.无手势,
    同步场景: () => {
      做了.push(页.系列);
      同步器.已同步(页.系列);
    },
    预载相邻: () => 做了.push('预载'),
  });
  const 翻到 = (系列: string, 停多久: number) => {
    同步器.开始动了();
    页.系列 = 系列;
    同步器.目标定了();
    同步器.停稳了();
    vi.advanceTimersByTime(停多久);
  };
  翻到('b', 40);
  // b is cancelled at 40 ms; c preloads at 50 and syncs at 60.
  翻到('c', 500);
  expect(做了.splice(0)).toEqual(['预载', 'c']);
  页.无手势 = false;
  翻到('c', 500);
  expect(做了).toEqual([]);
});
