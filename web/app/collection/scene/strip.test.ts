/*
 * Checks the strip's vertices and ring position at four tear amounts, with jitter at zero so that
 * the untorn part must lie exactly flat.
 */
import { Object3D, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { 封条尺寸, 封条形状 } from './strip';

const { 长, 段数, 起点 } = 封条尺寸;

test.each([起点, 0.3, 0.65, 1])('撕到 %f：撕过的翘起来而不陷进盒盖，其余平贴，拉环跟在撕口旁', (进度) => {
  const [形状, 拉环] = [new 封条形状(), new Object3D()];
  形状.更新(进度, 0, 拉环);
  const 位置 = 形状.几何.getAttribute('position');
  const 点们 = Array.from({ length: 位置.count }, (_, i) => new Vector3().fromBufferAttribute(位置, i));
  // Five vertices per cross-section: at 0.3, floor(19.2) + 1 = 20 sections, or 100 vertices. The
  // tiny addition absorbs rounding errors.
  const 翘起数 = 5 * (Math.floor(进度 * 段数 + 1e-9) + 1);
  const 盖上的 = 点们.slice(0, 翘起数).filter(({ x, z }) => Math.abs(x) <= 1 && Math.abs(z) <= 0.575);
  expect(Math.min(...盖上的.map(({ y }) => y))).toBeGreaterThan(0.0139);
  expect(Math.max(...盖上的.map(({ y }) => y))).toBeGreaterThan(0.06);
  expect(点们.slice(翘起数).filter(({ y }) => y !== 0)).toEqual([]);
  expect(拉环.position.distanceTo(new Vector3((进度 - 0.5) * 长, 0, 0))).toBeLessThan(0.1);
});
