/*
 * Checks when a milestone falls due, where a title splits and how lines wrap, using small tables
 * of inputs and results.
 */
import { expect, test } from 'vitest';
import type { 旅程节点 } from '../../../toolkit/contracts/api/journey';
import { 折行, 拆标题, 计算到期旅程节点, 默认旅程内容 } from './rules';

// The start at 01:00 on March 2 still counts as March 1, because the day turns at 03:00: one
// minute earlier March 8 is day 6, then day 7.
test.each<[string, 旅程节点[], number | null]>([
  ['2026-03-08T02:59', [0], null],
  ['2026-03-08T03:00', [0], 7],
  ['2026-03-16T12:00', [0], 14],
  ['2026-03-16T12:00', [0, 14], null],
  ['2026-04-01T12:00', [], null],
])('3 月 1 日夜里出发，%s，记过 %j：该写 %s', (现在, 记过, 该写) => {
  const createdAt = Date.parse('2026-03-02T01:00+08:00');
  const entries = 记过.map((milestone) => ({
    milestone,
    version: 1,
    content: 默认旅程内容(),
    photoId: null,
    photoUrl: null,
    createdAt,
  }));
  expect(计算到期旅程节点({ entries, serverTime: Date.parse(`${现在}+08:00`), timeZone: 'Asia/Shanghai' })).toBe(该写);
});

test.each([
  ['Slow days. Still growing.', ['Slow days.', 'Still growing.']],
  ['One. Two\nthree', ['One. Two', 'three']],
  ['慢慢来。 也在变好', ['慢慢来。 也在变好']],
  ['Slept 7.5 hours', ['Slept 7.5 hours']],
])('标题 %j', (标题, 各段) => {
  expect(拆标题(标题)).toEqual(各段);
});

// Width is the character count here, so 今天很好 plus 啊， makes 6 and wraps.
test.each([
  ['a long word', ['a', 'long', 'word']],
  ['今天很好啊，真的', ['今天很好', '啊，真的']],
  ['unbreakable', ['unbre', 'akabl', 'e']],
])('一行五个字：%s', (文字, 行们) => {
  expect(折行(文字, 5, ({ length }) => length)).toEqual(行们);
});
