/*
 * Reading members and awaiting the proxy are harmless, while calling or constructing it throws
 * with the full member path.
 */
import { expect, test } from 'vitest';
import 替身 from './server-only';

type 随便用 = { (): void; new (): object; from: 随便用; Server: 随便用 };

test('取成员和等待都没事，一用就说出用的是什么', async () => {
  const 模块 = 替身 as 随便用;
  expect(await 模块).toBe(模块);
  expect(`${模块.from}`).toBe('[Mock default.from]');
  expect(() => 模块()).toThrow('(尝试执行: default())。');
  expect(() => new 模块.Server.from()).toThrow('(尝试执行: new default.Server.from())。');
});
