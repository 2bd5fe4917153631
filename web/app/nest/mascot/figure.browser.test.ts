/*
 * Checks in a browser that a collectible figure stands on the ground, scales to its height and
 * hops twice, and that a failed model load is not handed out again.
 */
import { Box3 } from 'three';
import { expect, test } from 'vitest';
import { 取绒豆模型地址 } from '../../collection/catalogue';
import { 取模型 } from '../../shell/three/model-cache';
import { 装扮模型 } from './figure';

test('玩偶站在地上、按高度缩放，开心时跳两下', async () => {
  const 玩偶 = await 装扮模型.创建(取绒豆模型地址('flower-1', 'rose'));
  const 盒 = new Box3().setFromObject(玩偶.根);
  expect(盒.min.y).toBeCloseTo(0, 3);
  expect(盒.max.y).toBeCloseTo(0.75, 3);
  玩偶.开心跳();
  // With 0.1 s steps, index 1 is 0.2 s into the 0.8 s jump, its first peak, and index 8 lies past
  // the end.
  const 高们 = Array.from({ length: 9 }, () => {
    玩偶.更新(0.1);
    return 玩偶.根.position.y;
  });
  expect(高们[1]).toBeCloseTo(0.18, 2);
  expect(高们[3]).toBeCloseTo(0, 2);
  expect(高们[5]).toBeCloseTo(0.18, 2);
  expect(高们[8]).toBeCloseTo(0, 6);
  玩偶.释放();
});

test('加载失败的模型会被忘掉，下次重来', async () => {
  const 首次 = 取模型('/models/none.glb');
  await expect(首次).rejects.toThrow();
  const 再次 = 取模型('/models/none.glb');
  expect(再次).not.toBe(首次);
  await expect(再次).rejects.toThrow();
});
