/*
 * Pins the order and size of the look list: 1 original, 42 costumes and 12 dolls make 55 distinct
 * ids, so index 43 is the first doll.
 */
import { expect, test } from 'vitest';
import { 列出全部造型 } from './looks';

test('原味在前，然后是 42 身装扮和 12 只自己上场的花草', () => {
  const 造型们 = 列出全部造型();
  expect(new Set(造型们.map(({ id }) => id)).size).toBe(55);
  expect(造型们.filter(({ 装扮 }) => 装扮)).toHaveLength(42);
  expect(造型们[0]?.绒豆键).toBeUndefined();
  expect(造型们[2]).toMatchObject({ id: 'costume/skincare-1/ceramide', 绒豆键: 'skincare-1/ceramide' });
  expect(造型们[43]).toMatchObject({ id: 'flower-1/rose', 中文名: '玫瑰', 模型文件名: 'rose.glb' });
});
