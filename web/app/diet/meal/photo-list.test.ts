import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 待加入的餐照 } from './photo-list';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

let 各人的餐照: Record<string, JSON对象[]>;

beforeEach(() => {
  重来();
  登录('甲');
  vi.useFakeTimers();
  各人的餐照 = { 甲: [], 乙: [] };
  世界.路径表.set('database', ({ operation, data }, 谁) => {
    const 这个人的 = 各人的餐照[谁 ?? ''] ?? [];
    if (operation !== 'get') 这个人的[0] = { _id: 'm', ...这个人的[0], ...(data as JSON对象) };
    return 成功({ data: 这个人的, updated: 1 });
  });
});

test('照片存下了，写进这一餐时断了网：网络回来自己写进去，只写一遍，也不写给后来登录的人', async () => {
  const 刷新 = vi.fn(async () => undefined);
  const 这一餐 = new 待加入的餐照({ 日期: '2026-03-04', 餐次: 'lunch', 刷新 });
  世界.断网 = true;
  const 头一次 = 这一餐.写(['/a.jpg']);
  await vi.advanceTimersByTimeAsync(20_000);
  await 头一次;
  expect([各人的餐照.甲, 刷新.mock.calls.length]).toEqual([[], 0]);
  登录('乙');
  世界.断网 = false;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(各人的餐照).toMatchObject({ 甲: [{ photos: ['/a.jpg'] }], 乙: [] });
  expect(刷新).toHaveBeenCalledTimes(1);
});
