/*
 * Pins the ring split and the hash to fixed results, and steps sixty planets through 900 seconds
 * to check that their centres stay more than 56 apart.
 */
import { expect, test } from 'vitest';
import { 分圈, 分配记忆轨道位置, 散列, 计算记忆轨道半径, 轨道上的点 } from './orbits';

test('分圈和散列', () => {
  expect([0, 10, 11, 21, 25].map(分圈)).toEqual([[], [10], [6, 5], [7, 7, 7], [9, 8, 8]]);
  expect(散列('abc')).toBe(4042018138);
  expect(() => 分配记忆轨道位置(10, 11, '', [181])).toThrow('记忆轨道分配超出范围');
});

test('六十颗最大的星球，转到哪里都碰不着', () => {
  const 半径们 = 计算记忆轨道半径(Array(60).fill({ w: 56, h: 56 }));
  const 位置们 = Array.from({ length: 60 }, (_, 序) => 分配记忆轨道位置(序, 60, `记忆${序}`, 半径们));
  let 最近 = Number.POSITIVE_INFINITY;
  for (let 秒 = 0; 秒 < 900; 秒 += 1) {
    // A turn takes longer on wider rings: about 112 seconds at radius 181.5.
    const 点们 = 位置们.map(({ 半径, 角度, 方向 }) =>
      轨道上的点(半径, 角度 + (方向 * 2 * Math.PI * 秒) / (90 + 0.12 * 半径)),
    );
    for (const [序, 甲] of 点们.entries()) {
      for (const 乙 of 点们.slice(序 + 1)) 最近 = Math.min(最近, Math.hypot(甲.x - 乙.x, 甲.y - 乙.y));
    }
  }
  expect(最近).toBeGreaterThan(56);
});
