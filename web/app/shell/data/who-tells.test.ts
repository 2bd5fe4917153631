/*
 * Checks that writes announce changed data only once the service has accepted them. The listener
 * notes 写下了 at the moment it is called, so a true shows that the write came first. Each row runs
 * its write twice, against a service that accepts and then against one that refuses, where nothing
 * may be announced.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { 监听数据已变 } from '../session/signals';
import { 提交没做标记, 提交没吃标记 } from './honest-marks';
import { 改写餐照 } from './meal-photos';
import { 添加生理期开始日期 } from './periods';
import { 修改装备们 } from './products';
import { 改写用户档案, 更新用户档案 } from './profiles';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

let 写下了: boolean;
/** 每次听到时，服务是不是已经写下了。 */
let 听到的: boolean[];
监听数据已变(() => 听到的.push(写下了));

beforeEach(() => {
  重来();
  登录('甲');
  写下了 = false;
  听到的 = [];
  const 写下 = () => {
    写下了 = true;
    return 成功({ data: [], id: '甲', marked: true });
  };
  // Reads come back empty and leave the flag alone; any other operation counts as a write.
  世界.其余路径 = ({ operation }) => (operation === 'get' ? 成功({ data: [] }) : 写下());
});

test.each<[string, () => Promise<unknown>, 说几次: number]>([
  ['餐照', () => 改写餐照('2026-05-01', 'lunch', () => ['一张']), 1],
  ['没有变的餐照', () => 改写餐照('2026-05-01', 'lunch', () => []), 0],
  ['生理期', () => 添加生理期开始日期('2026-05-01'), 1],
  ['产品', () => 修改装备们(() => []), 1],
  ['档案', () => 更新用户档案('甲', { weight: 50 }), 1],
  ['一题接一题的回答', () => 改写用户档案('甲', () => ({ weight: 50 }), { 是回答: true }), 0],
  ['今天没做', () => 提交没做标记('计划', '防晒', '2026-05-01', true), 1],
  ['这顿没吃', () => 提交没吃标记('lunch', '2026-05-01', true), 1],
])('%s：服务写下了才告诉别处，不收就不说', async (_名, 写, 几次) => {
  await 写();
  expect(听到的).toEqual(Array(几次).fill(true));
  听到的 = [];
  世界.其余路径 = ({ operation }) => (operation === 'get' ? 成功({ data: [] }) : 拒绝('请求无效'));
  // Whether a refused write rejects is left open here; only the silence afterwards is checked.
  await 写().catch(() => undefined);
  expect(听到的).toEqual([]);
});
