/*
 * Checks how 打卡 reacts when the service says the day has not come yet. The account starts in
 * another time zone, and the fake service either accepts the toggle after the zone is corrected or
 * refuses every time. Both cases must send toggle, time-zone, toggle: one retry and no more.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 取用户业务日期, 设备时区 } from '../../shell/session/business-day';
import { 更新计划状态 } from '../plan/state';
import { 打卡 } from './deeds';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 任务: 协议任务项 = {
  ...{ id: '洁面', category: '护肤', content: '', completed: false },
  ...{ optional: false, isNew: false, assetDataChanged: false },
};

beforeEach(() => {
  重来();
  // Off the phone there is no offline queue, so a refusal has to reach the caller.
  世界.在手机上 = false;
  登录('甲');
  // The week starts today, which makes 日序号 0 the current business day, and that day holds the
  // single task.
  const weeklyProtocol = { startDate: 取用户业务日期(), generatedAt: 1, days: [[任务], [], [], [], [], [], []] };
  更新计划状态({ 用户id: '甲', 协议: { _id: '计划', userId: '甲', generatedAt: 1, version: 1, weeklyProtocol } });
});

test.each([
  ['把账号带回这里的时区，就勾上了', true],
  ['真的还没到那一天，就照实说', false],
])('服务说这一天还没到：%s', async (_, 是时区) => {
  // The zone the fake account is in; the time-zone handler replaces it with whatever the client
  // sends.
  let 时区 = 'America/Los_Angeles';
  世界.路径表.set('me/time-zone', ({ timeZone }) => {
    时区 = String(timeZone);
    return 成功({ timeZone: 时区, businessDate: 取用户业务日期(), weekStartDate: 取用户业务日期() });
  });
  // In the first case the toggle depends on the zone, so it fails before the correction and
  // succeeds after it. In the second it fails even with matching zones.
  世界.路径表.set('protocol/toggle', () =>
    是时区 && 时区 === 设备时区() ? 成功({ completed: true }) : 拒绝('未来日期不可打卡'),
  );
  const 结局 = 打卡({ 任务, 日序号: 0, 完成: true });
  // A second refusal is passed on with the service's own text.
  await (是时区 ? expect(结局).resolves.toBe(true) : expect(结局).rejects.toThrow('未来日期不可打卡'));
  expect(世界.收到的.map(({ 路径 }) => 路径.split('/').at(-1))).toEqual(['toggle', 'time-zone', 'toggle']);
});
