/*
 * Checks when the cached weather still counts, what happens without a location or an answer, and
 * from which level on the UV reminder appears. 手机.位置 plays the phone's location and 问了 counts the
 * requests that reach the weather service.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import type { 粗略位置 } from '../native/location';
import { 写紫外线提醒, 读取今日天气 } from './weather';

/**
 * vi.mock is lifted above the imports, so the object its factory reads has to be hoisted as well.
 */
const 手机 = vi.hoisted(() => ({ 位置: null as 粗略位置 | null }));
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../native/location', () => ({ 读取粗略位置: async () => 手机.位置 }));

const 天气 = { city: '杭州', uvIndex: 7, uvLevel: 'high' } as const;
const 问了 = vi.fn(() => 成功(天气));
beforeEach(() => {
  重来();
  登录('甲');
  问了.mockClear();
  世界.路径表.set('weather/today', 问了);
  手机.位置 = { 纬度: 30.271, 经度: 120.151 };
});

// From 30.271, a move to 30.272 still rounds to 30.27 and needs one request in all; 30.282 rounds
// to 30.28 and needs a second, as does a new date.
test.each([
  ['挪了几步', 30.272, '2026-07-01', 1],
  ['走出一公里', 30.282, '2026-07-01', 2],
  ['到了第二天', 30.271, '2026-07-02', 2],
])('记着的天气还算不算数：%s', async (_名, 纬度, 日期, 次数) => {
  await 读取今日天气('甲', '2026-07-01');
  手机.位置 = { 纬度, 经度: 120.151 };
  await expect(读取今日天气('甲', 日期)).resolves.toEqual({ 已完成: true, 天气 });
  expect(问了).toHaveBeenCalledTimes(次数);
  expect(世界.收到的[0]?.体).toMatchObject({ latitude: 30.27, longitude: 120.15 });
});

test('没有位置就不问；服务没答上来，下次再问', async () => {
  世界.路径表.set('weather/today', () => 拒绝('坏了'));
  await expect(读取今日天气('甲', '2026-07-01')).resolves.toEqual({ 已完成: false, 天气: null });
  手机.位置 = null;
  await expect(读取今日天气('甲', '2026-07-01')).resolves.toEqual({ 已完成: true, 天气: null });
});

test('到了“高”才提醒', () => {
  expect(写紫外线提醒({ ...天气, uvLevel: 'moderate' })).toBeNull();
  expect(写紫外线提醒(天气)?.正文).toMatch(/^杭州紫外线指数 7（高）/);
});
