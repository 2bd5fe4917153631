/*
 * The table checks which plan steps are ticked when a product is marked as used at a given hour,
 * and which are unticked on cancelling. The fake service returns one plan starting today and logs
 * each toggle as "id completed".
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { 取用户业务日期 } from '../session/business-day';
import { 同步今日装备打卡 } from './product-links';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 一步 = (id: string, linkedAssetId: string, slot: string | null, 其余 = {}) => ({
  ...{ id, linkedAssetId, slot, content: id, category: '护肤', linkedAssetAction: '建议使用', ...其余 },
});
const 今天的 = [
  一步('早洁面', '洁面', '早'),
  一步('晚洁面', '洁面', '晚'),
  一步('防晒', '防晒', '早'),
  一步('晚霜', '晚霜', '晚'),
  一步('旧计划里的', '旧的', null),
  一步('鱼油', '鱼油', '晚', { category: '补剂' }),
  一步('早上的酸', '酸', '早'),
  一步('今晚歇着', '酸', '晚', { linkedAssetAction: '今日禁用' }),
];

beforeEach(() => {
  重来();
  登录('我');
});

// Evening runs from 18:00 until before 3:00, so hour 1 picks 晚洁面. For 酸 at 21:00 the forbidden
// step reports false, and 早上的酸, the only recommended step, is ticked despite the hour.
test.each([
  [13, '洁面', '早洁面 true'],
  [21, '洁面', '晚洁面 true'],
  [1, '洁面', '晚洁面 true'],
  [21, '防晒', '防晒 true'],
  [13, '晚霜', '晚霜 true'],
  [21, '晚霜', '晚霜 true'],
  [13, '旧的', '旧计划里的 true'],
  [21, '旧的', '旧计划里的 true'],
  [13, '鱼油', '鱼油 true'],
  [21, '酸', '今晚歇着 false,早上的酸 true'],
])('%i 点在架上说用了%s，计划里勾的是“%s”；取消的也是它', async (时, 产品, 应是) => {
  const 勾过的: string[] = [];
  // The plan starts today, so index 0 is today's list and the other six days stay empty.
  const days = [今天的, [], [], [], [], [], []];
  const weeklyProtocol = { startDate: 取用户业务日期(), generatedAt: 1, days };
  世界.路径表.set('database', () => 成功({ data: [{ _id: 'p', userId: '我', generatedAt: 1, weeklyProtocol }] }));
  世界.路径表.set('protocol/toggle', ({ itemId, completed }) => {
    勾过的.push(`${itemId} ${completed}`);
    return 成功({ completed: completed === true });
  });
  const 那时 = new Date(2027, 0, 12, 时, 10).getTime();
  await 同步今日装备打卡(产品, true, undefined, 那时);
  // splice(0) returns the log and empties it, so the cancelling run below is judged alone.
  expect(勾过的.splice(0).join()).toBe(应是);
  await 同步今日装备打卡(产品, false, undefined, 那时);
  // Cancelling leaves the forbidden step out, and the recommended one flips from true to false.
  expect(勾过的.join()).toBe(应是.replace(/今晚歇着 false,/, '').replace('true', 'false'));
});
