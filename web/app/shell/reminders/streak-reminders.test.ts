/*
 * Tests the scheduling of phone reminders against an in-memory notification plugin. The faked
 * schedule appends to 排着的, the faked cancel empties it and getPending hands out a copy, so the
 * tests can read the outcome straight from that list. The first test drives the listener through
 * fake time and window events, while the rest call 排提醒 or 取消全部本地通知 directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 窗口, 重来 } from '../../../../tests/fake-service';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../native/plugins', () => ({ 在手机上: () => true }));
/**
 * The mock factory below uses this list, and vi.mock is lifted above the imports, so the list has
 * to be hoisted with it.
 */
const 排着的 = vi.hoisted((): { id: number }[] => []);
const 许可 = vi.hoisted(() => ({ display: 'granted', 问了: 0 }));
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: {
    checkPermissions: async () => 许可,
    requestPermissions: async () => {
      许可.问了 += 1;
      return 许可;
    },
    getPending: async () => ({ notifications: [...排着的] }),
    getDeliveredNotifications: async () => ({ notifications: [] }),
    cancel: async () => void 排着的.splice(0),
    schedule: async ({ notifications }: { notifications: { id: number }[] }) => void 排着的.push(...notifications),
  },
}));

import { 通知盲盒状态已读取 } from '../data/honest-marks';
import { 重置会话数据 } from '../session/signals';
import { 取消全部本地通知, 排提醒, 通知库 } from './notifications';
import { 启动断签提醒监听, 护肤提醒已排事件 } from './streak-reminders';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 26, 12), toFake: ['Date', 'setTimeout'] });
  vi.stubGlobal('document', new EventTarget());
  重来();
  登录('甲');
  排着的.splice(0);
  世界.路径表.set('collection/status', () => 成功({ today: '未完成', marks: [] }));
});
afterEach(() => {
  世界.token = null;
  重置会话数据();
  vi.useRealTimers();
});

const 问了几次 = () => 世界.收到的.filter(({ 路径 }) => 路径.endsWith('collection/status')).length;

test.each([
  ['第一页问到了状态：照它的回答排，不再问', true, 0],
  ['没有页面问：过一会儿自己问', false, 1],
])('%s', async (_名字, 页面问了, 该问几次) => {
  启动断签提醒监听();
  await vi.advanceTimersByTimeAsync(3000);
  if (页面问了) {
    // Three seconds is inside the ten-second wait, so the timer finds a status newer than its own
    // start and sends no question.
    通知盲盒状态已读取({ today: '完成' });
    窗口.dispatchEvent(new Event(护肤提醒已排事件));
  }
  await vi.advanceTimersByTimeAsync(10_000);
  await vi.waitFor(() => expect(排着的).toHaveLength(页面问了 ? 2 : 3), 30_000);
  expect(问了几次()).toBe(该问几次);
});

test('每天几点的提醒：已经排着就不再排，人到了别的时区才重排', async () => {
  const 早上 = { id: 21001, title: '早', body: '', schedule: { on: { hour: 8, minute: 0 } } };
  const 排 = () => 排提醒('每日护肤', [早上]);
  expect([await 排(), await 排()]).toEqual([true, false]);
  const 时区 = vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions');
  // The reminder rings by wall clock, so the same 08:00 counts as unplanned once the zone differs
  // from the one it was planned in.
  时区.mockReturnValue({ timeZone: 'Pacific/Auckland' } as never);
  expect([await 排(), await 排()]).toEqual([true, false]);
  时区.mockRestore();
});

test('已经过了的时刻，哪一种提醒都不排：手机会马上响', async () => {
  const 响 = (id: number, 差: number) => ({ id, title: '', body: '', schedule: { at: new Date(Date.now() + 差) } });
  // 22002 lies a minute in the past and is dropped; 22004 lies a minute ahead and stays.
  await 排提醒('宠物', [响(22002, -60_000), 响(22004, 60_000)]);
  expect(排着的.map(({ id }) => id)).toEqual([22004]);
});

test('安卓上拒绝过一次通知：下次打开不再问', async () => {
  许可.display = 'prompt-with-rationale';
  const 提醒 = { id: 20001, title: '断签', body: '', schedule: { at: new Date() } };
  expect([await 排提醒('断签', [提醒], { 可以问: true }), 许可.问了]).toEqual([null, 0]);
  // 许可 is shared and beforeEach does not reset it, so the permission has to be put back here.
  许可.display = 'granted';
});

test('手机不肯撤下通知：退出、重置照样往下走', async () => {
  const { LocalNotifications } = await 通知库();
  vi.spyOn(LocalNotifications, 'getPending').mockRejectedValueOnce(new Error('插件坏了'));
  await expect(取消全部本地通知()).resolves.toBeUndefined();
});
