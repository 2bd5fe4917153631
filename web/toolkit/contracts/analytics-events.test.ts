/*
 * Runs 校验埋点事件 over a table of events and compares the outcome with the expected word. 判断 puts each
 * row's kind and data into an otherwise valid envelope, so a refusal comes from what the row
 * supplies. No clock is passed, so time_out_of_range cannot occur here and an occurredAt of 1 is
 * accepted.
 */
import { expect, test } from 'vitest';
import { 校验埋点事件 } from './analytics-events';

const 编号 = '3f2b8c1e-5d4a-4c6b-9e7f-1a2b3c4d5e6f';
const 会话 = { startedAt: 0, foregroundMs: 0 };
const 组件 = { skincare: true, overview: false, water: false, calories: false, cycle: false, nest: false };
/**
 * Leaves out nest to show that a widget missing from the report is refused, not read as false.
 */
const { nest: _, ...缺小窝 } = 组件;
const 日常 = { widgets: 组件, notificationPermission: 'granted', toxicMode: false };

/**
 * 其他 is spread last, so a row can replace occurredAt or appVersion, or add a key such as 昵称 that
 * the strict envelope refuses.
 */
function 判断(kind: string, data: unknown, 其他: object = {}): string {
  const 结果 = 校验埋点事件({
    eventId: 编号,
    occurredAt: 1,
    sessionId: 编号,
    page: 'home',
    appVersion: '2.3.0-beta+1',
    platform: 'web',
    deviceId: 编号,
    kind,
    data,
    ...其他,
  });
  return 结果.通过 ? '通过' : 结果.原因;
}

// Limits are tried on both sides: 86_400_000 ms passes and 86_400_001 fails.
test.each<[期望: string, kind: string, data: unknown, 其他?: object]>([
  ['unknown_kind', 'page_view', {}],
  ['通过', 'page_leave', { durationMs: 86_400_000, to: 'background' }],
  ['invalid_fields', 'page_leave', { durationMs: 86_400_001, to: 'background' }],
  ['invalid_fields', 'page_leave', { durationMs: 1, to: '别处' }],
  ['invalid_fields', 'page_leave', { durationMs: 1, to: 'home' }, { 昵称: '小明' }],
  ['通过', 'page_leave', { durationMs: 1, to: 'home' }, { occurredAt: 4_102_444_800_000 }],
  ['invalid_fields', 'page_leave', { durationMs: 1, to: 'home' }, { occurredAt: 4_102_444_800_001 }],
  ['invalid_fields', 'page_leave', { durationMs: 1, to: 'home' }, { appVersion: '2.3 .0' }],
  ['invalid_fields', 'page_leave', { durationMs: 1, to: 'home' }, { appVersion: '1'.repeat(51) }],
  ['通过', 'app_session', { ...会话, source: 'icon' }],
  ['invalid_fields', 'app_session', { ...会话, source: 'icon', widgetKind: 'water' }],
  ['invalid_fields', 'app_session', { ...会话, source: 'widget', widgetKind: 'water' }],
  ['通过', 'app_session', { ...会话, source: 'widget', widgetKind: 'water', widgetState: 's15' }],
  ['通过', 'app_session', { ...会话, source: 'notification', notificationKind: 'pet_feed' }],
  ['invalid_fields', 'app_session', { ...会话, foregroundMs: 0.5, source: 'icon' }],
  ['通过', 'daily_state', 日常],
  ['invalid_fields', 'daily_state', { ...日常, widgets: 缺小窝 }],
  ['invalid_fields', 'costume_change', { itemCount: 51 }],
])('%s：%s %j', (期望, kind, data, 其他) => {
  expect(判断(kind, data, 其他)).toBe(期望);
});
