/*
 * Checks version ordering and how the shell is recognised from global objects.
 */
import { expect, test, vi } from 'vitest';
import { 比较应用版本 } from './app-info';

test('版本按数字比较，写法不对就拒绝', () => {
  expect([比较应用版本('2.10.0', '2.9.3'), 比较应用版本('1.9.9', '2.0.0'), 比较应用版本('2.3.0', '2.3.0')]).toEqual([
    1, -1, 0,
  ]);
  // `2.03.0` fails for its leading zero.
  expect(() => 比较应用版本('2.03.0', '2.3.0')).toThrow('版本必须为 major.minor.patch');
});

test.each<[外壳: string, 全局: object, 结果: unknown]>([
  [
    '鸿蒙',
    { VorbelHarmony: { getAppInfo: () => '{"platform":"harmony","version":"2.4.1","buildNumber":7,"x":1}' } },
    ['harmony', '2.4.1', '2.4.1'],
  ],
  ['桌面', { electronAPI: { 获取应用版本: async () => '2.3.9' } }, ['electron', '2.3.9', null]],
  ['网页', {}, ['web', '2.3.0', null]],
])('%s的应用信息', async (_外壳, 全局, 结果) => {
  // The query result is kept in a module variable, so each case needs a fresh copy of the module,
  // imported after its globals are in place.
  vi.resetModules();
  for (const [名, 值] of Object.entries(全局)) vi.stubGlobal(名, 值);
  const { 获得应用信息, 获得原生应用版本 } = await import('./app-info');
  const { 平台, 版本 } = await 获得应用信息();
  expect([平台, 版本, await 获得原生应用版本()]).toEqual(结果);
  vi.unstubAllGlobals();
});
