/*
 * Checks that a refused location request is not repeated, and that a later grant yields
 * coordinates.
 */
import { expect, test, vi } from 'vitest';
import { 读取粗略位置 } from './location';

const 手机 = vi.hoisted(() => ({ 许可: 'prompt', 问了: 0 }));
vi.mock('./plugins', () => ({ 在手机上: () => true, 有插件: () => true }));
vi.mock('@capacitor/geolocation', () => {
  const 现在 = async () => ({ location: 手机.许可, coarseLocation: 手机.许可 });
  const requestPermissions = () => {
    手机.问了 += 1;
    // Stands for the state after a refusal: no longer plain 'prompt', yet not 'denied' either.
    手机.许可 = 'prompt-with-rationale';
    return 现在();
  };
  const getCurrentPosition = async () => ({ coords: { latitude: 31, longitude: 121 } });
  return { Geolocation: { checkPermissions: 现在, requestPermissions, getCurrentPosition } };
});

test('安卓上拒绝过一次定位：以后打开首页不再问', async () => {
  // Array items are evaluated in order, so the counter is read after both calls.
  expect([await 读取粗略位置(), await 读取粗略位置(), 手机.问了]).toEqual([null, null, 1]);
  手机.许可 = 'granted';
  expect(await 读取粗略位置()).toEqual({ 纬度: 31, 经度: 121 });
});
