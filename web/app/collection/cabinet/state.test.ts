/*
 * Checks 排显示顺序 row by row: a few opened figures go in, and the expected order of series comes out
 * as one string.
 */
import { expect, test } from 'vitest';
import type { 盲盒状态 } from '../../../toolkit/contracts/api/collection';
import { 排显示顺序 } from './state';

type 一只 = [系列: string, 时间: string, 盒号?: number];
const [早, 晚] = ['2026-03-01T08:00:00Z', '2026-03-02T08:00:00Z'];

// biome-ignore format: 一例一行
test.each<[string, 一只[], string]>([
  ['一只也没有，照目录', [], 'skincare dessert weather flower identity'],
  ['看各系列最新的那只', [['flower', 晚], ['dessert', 早, 9], ['flower', 早]], 'flower dessert skincare weather identity'],
  ['同时开出的，盒号大的在前', [['dessert', 早], ['flower', 早, 2]], 'flower dessert skincare weather identity'],
  ['都一样就照目录', [['flower', 早, 1], ['weather', 早, 1]], 'weather flower skincare dessert identity'],
  ['时间读不懂的也在空柜子前面，不认得的系列不算', [['identity', '某天'], ['space', 晚]], 'identity skincare dessert weather flower'],
])('柜子的次序：%s', (_, 各只, 预期) => {
  // A row without a box number leaves boxNumber undefined, which the sort must treat as 0.
  const figures = 各只.map(([系列, obtainedAt, boxNumber]) => ({ seriesId: `${系列}-1`, obtainedAt, boxNumber }));
  // The cast lets the records carry just the fields that the ordering reads.
  const 顺序 = 排显示顺序({ 类型: '正常', 状态: { figures } as 盲盒状态 });
  expect(顺序.map(({ id }) => id.replace('-1', '')).join(' ')).toBe(预期);
});
