/*
 * Checks the sampled silhouette's row order, width and end heights, then how lookups treat heights
 * outside the body and an empty table.
 */
import { expect, test } from 'vitest';
import { 取轮廓, 身体高, 轮廓采样 } from './outline';

test('轮廓从地面平滑长到头顶', () => {
  expect(轮廓采样).toHaveLength(56);
  expect(轮廓采样[0]?.[0]).toBe(0);
  expect(轮廓采样.at(-1)?.[0]).toBeCloseTo(身体高, 6);
  for (const [序, [高, 左, 右]] of 轮廓采样.entries()) {
    if (序 > 0) expect(高, `第 ${序} 行`).toBeGreaterThan(轮廓采样[序 - 1]?.[0] ?? 0);
    // The tiny tolerance lets the two edges meet at the crown, where the width is zero apart from
    // rounding.
    expect(右 - 左).toBeGreaterThanOrEqual(-1e-9);
  }
  const { 左, 右, 半深 } = 取轮廓(0.26);
  expect(右 - 左).toBeCloseTo(0.875, 2);
  expect(半深).toBeCloseTo((右 - 左) * 0.4, 6);
});

test('高度出了范围取最近的一端，空表报错', () => {
  expect(取轮廓(-1)).toEqual(取轮廓(0));
  expect(取轮廓(9)).toEqual(取轮廓(身体高));
  expect(() => 取轮廓(0.3, [])).toThrow('轮廓采样为空');
});
