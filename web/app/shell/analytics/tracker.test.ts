/*
 * Runs the tracker against a fake service and a fake clock, and checks which events arrive. 打开应用
 * starts a tracker for 甲 and makes it visible; tests then move the clock, change pages or
 * visibility, and read 收到 through 简记. Storage, login and network are shared state that 重来 and 登录
 * prepare before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';

// vi.mock is hoisted above the imports, so the tracker already gets the fake request modules when
// it loads.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/app-info', () => ({ 获得应用信息: async () => ({ 平台: 'ios', 版本: '2.3.0' }) }));

import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import type { 埋点事件 } from '../../../toolkit/contracts/analytics-events';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 更新账号偏好 } from '../session/preferences';
import { 每用户存储键, 用户键 } from '../storage-keys';
import { 安装页面观察 } from './page-observers';
import { 埋点页面栈 } from './page-stack';
import { 埋点跟踪器 } from './tracker';

let 收到: 埋点事件[];
const 开始 = Date.parse('2026-12-26T08:00:00Z');
const 没有 = { skincare: false, overview: false, water: false, calories: false, cycle: false, nest: false };
const 造 = () =>
  new 埋点跟踪器({
    在手机上: true,
    读取每日状态: async () => ({ widgets: 没有, notificationPermission: 'granted', toxicMode: false }),
  });
const 过 = (毫秒: number) => vi.advanceTimersByTimeAsync(毫秒);
const 简记 = () =>
  收到.map(({ kind, page, data }) =>
    kind === 'page_leave'
      ? `${page}→${data.to} ${data.durationMs}`
      : kind === 'app_session'
        ? `会话 ${data.foregroundMs} ${data.source}`
        : kind,
  );

beforeEach(() => {
  // queueMicrotask is left real because the tracker commits page changes in one; awaiting lets it
  // run.
  vi.useFakeTimers({ now: 开始, toFake: ['Date', 'setTimeout', 'setInterval', 'clearTimeout'] });
  // The first session may begin at page load, so the load time has to match the fake clock for the
  // expected durations to hold.
  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(开始);
  重来();
  登录('甲');
  收到 = [];
  世界.路径表.set('analytics/track', ({ events }: JSON对象) => {
    收到.push(...(events as unknown as 埋点事件[]));
    return 成功();
  });
  埋点页面栈.设置基础页面('diet');
});

async function 打开应用() {
  const 跟踪器 = 造();
  await 跟踪器.启动('甲');
  跟踪器.设置可见(true);
  return 跟踪器;
}

test('在一页待过再回到桌面', async () => {
  const 跟踪器 = await 打开应用();
  await 过(500);
  埋点页面栈.设置基础页面('chat');
  await 过(12_000);
  // Three changes in one go: the gear layer is added and removed before the microtask runs, so it
  // must leave no event.
  埋点页面栈.压入页面层('一', 'voice');
  埋点页面栈.压入页面层('二', 'gear');
  埋点页面栈.移除页面层('二');
  await 过(3000);
  跟踪器.设置可见(false);
  await 过(1);
  // The page times add up to the session: 500 + 12000 + 3000 = 15500.
  expect(简记()).toEqual([
    'diet→chat 500',
    'chat→voice 12000',
    'voice→background 3000',
    '会话 15500 icon',
    'daily_state',
  ]);
  // The page stack is shared by the whole module, so a layer left here would carry into the next
  // test.
  埋点页面栈.移除页面层('一');
});

test('被杀掉的会话，下次在它最后活跃的时候结束，只记一次', async () => {
  const 跟踪器 = await 打开应用();
  await 过(20_000);
  // The heartbeat saves 20 seconds as the last activity; the hour after it must not count.
  跟踪器.心跳();
  await 过(3600_000);
  // A second tracker over the same storage stands for the next launch. It is never made visible,
  // so the only session it can report is the old one.
  const 新的 = 造();
  await 新的.启动('甲');
  await 过(1);
  expect(简记().at(-1)).toBe('会话 20000 icon');
  // The first relaunch already removed the stored session, so this one finds nothing to end.
  const 再开 = 造();
  await 再开.启动('甲');
  await 过(1);
  expect(收到.filter(({ kind }) => kind === 'app_session')).toHaveLength(1);
});

test.each([
  ['一下就打开了', 0],
  ['启动花了二十秒', 20_000],
])('点通知打开的会话记着来源：%s', async (_名字, 启动用了) => {
  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(开始 - 启动用了);
  const 跟踪器 = await 打开应用();
  await 过(2000);
  // Two seconds after the session opened, inside the five-second window. The window runs from that
  // moment and not from page load, so the slow start passes as well.
  跟踪器.记录打开来源({ source: 'notification', notificationKind: 'streak_reminder' });
  await 过(9000);
  // Eleven seconds in is too late, so the notification stays the source.
  跟踪器.记录打开来源({ source: 'share_link' });
  跟踪器.设置可见(false);
  await 过(1);
  expect(简记()).toContain(`会话 ${启动用了 + 11_000} notification`);
});

test('没送到的留着重发；服务收到的每条只有一份', async () => {
  世界.路径表.set('analytics/track', () => 拒绝('忙'));
  const 跟踪器 = await 打开应用();
  跟踪器.设置可见(false);
  await 过(20_000);
  expect(收到).toEqual([]);
  世界.路径表.set('analytics/track', ({ events }: JSON对象) => {
    收到.push(...(events as unknown as 埋点事件[]));
    return 成功();
  });
  // The service takes the batch but the reply is lost, so the tracker keeps the events and sends
  // them again.
  世界.丢回答 = 1;
  await 跟踪器.发送(true);
  await 跟踪器.发送(true);
  const 编号们 = 收到.map(({ eventId }) => eventId);
  // Three events, page leave, session and daily state, arrive twice: six in all, three different
  // ids.
  expect([编号们.length, new Set(编号们).size]).toEqual([6, 3]);
});

test('关掉使用分析，已经攒下的也删掉', async () => {
  世界.断网 = true;
  const 跟踪器 = await 打开应用();
  跟踪器.设置可见(false);
  await 过(1);
  更新账号偏好('甲', { optionalAnalyticsEnabled: false });
  // Clearing happens here, while still offline; the later send has nothing left to deliver.
  跟踪器.重新评估();
  世界.断网 = false;
  await 跟踪器.发送(true);
  expect([收到, Object.keys(localStorage).filter((键) => 键.startsWith('vorbel_event'))]).toEqual([[], []]);
});

test('设置页里换了语气，离开时才记；回一趟桌面不算离开', async () => {
  const 跟踪器 = await 打开应用();
  安装页面观察(跟踪器);
  const 去一趟设置 = async (毒舌: boolean) => {
    埋点页面栈.压入页面层('设置', 'settings');
    await 过(1);
    localStorage.setItem(用户键(每用户存储键.毒舌模式, '甲'), String(毒舌));
    // Away and back while still in settings, after the tone was changed: neither step may reset
    // the value noted on entry.
    for (const 可见 of [false, true]) 跟踪器.设置可见(可见);
    埋点页面栈.移除页面层('设置');
    await 过(1);
  };
  // The second visit keeps the same tone, so three visits give only two changes.
  for (const 毒舌 of [true, true, false]) await 去一趟设置(毒舌);
  await 跟踪器.发送(true);
  expect(收到.filter(({ kind }) => kind === 'toxic_mode_change').map(({ data }) => data)).toEqual([
    { enabled: true },
    { enabled: false },
  ]);
});

test('没送出的不会算到下一个人名下', async () => {
  const 跟踪器 = await 打开应用();
  世界.断网 = true;
  await 过(1000);
  跟踪器.设置可见(false);
  await 过(1000);
  世界.断网 = false;
  // The tracker still holds the queue of 甲 while 乙 is signed in, so the send must stop without
  // losing anything.
  登录('乙');
  await 跟踪器.发送(true);
  expect(收到).toEqual([]);
  登录('甲');
  await 跟踪器.发送(true);
  expect(简记()).toContain('会话 1000 icon');
});
