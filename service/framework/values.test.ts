/*
 * The tests show that merging goes key by key into a new object, and that short columns are filled
 * with undefined.
 */
import { expect, test } from 'vitest';
import { 数组合并, 普通对象深合并 } from './values';

test('普通对象深合并', () => {
  const 基础 = { a: { x: 1, y: 2 }, b: 1 };
  expect(普通对象深合并(基础, { a: { y: 3 }, c: [1] })).toEqual({ a: { x: 1, y: 3 }, b: 1, c: [1] });
  expect(基础).toEqual({ a: { x: 1, y: 2 }, b: 1 });
  // An array is not a plain object, so it replaces the base whole.
  expect(普通对象深合并(基础, [1])).toEqual([1]);
});

test('数组合并', () => {
  expect(数组合并([1, 2, 3], ['a'])).toEqual([
    [1, 'a'],
    [2, undefined],
    [3, undefined],
  ]);
  expect(数组合并()).toEqual([]);
});
