/*
 * Checks four pieces of usage tracking against a fake service: splitting a call over two days,
 * uploading stored call records, recording funnel steps and limiting rating requests. Each test
 * starts from a reset world with a signed-in user, and handlers put in 世界.路径表 note what reached
 * the server. Two tests also read localStorage back, because what remains there decides what is
 * sent or skipped next time.
 */
import { beforeEach, expect, test, vi } from 'vitest';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));

import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 记录漏斗事件 } from './funnel';
import { 可以请求评分 } from './review-prompt';
import { 上传使用记录, 拆分通话 } from './voice-usage';

beforeEach(() => {
  重来();
  登录('甲');
});

test('跨过凌晨三点的通话分成两天', () => {
  // Thirty seconds before the day changes at three: a 30 second call fits the first day exactly
  // and has no second part, while 90 seconds leave 60 for the next day.
  const 开始 = Date.parse('2026-12-26T02:59:30+08:00');
  const 拆 = (秒数: number) => {
    const { 当天, 次日 } = 拆分通话(开始, 秒数, 'Asia/Shanghai');
    return [当天, 次日].map((段) => 段 && `${段.date} ${段.seconds}`);
  };
  expect([拆(30), 拆(90)]).toEqual([
    ['2026-12-25 30', null],
    ['2026-12-25 30', '2026-12-26 60'],
  ]);
});

test('一条坏的用量不挡住别的；上传时改过的留到下次', async () => {
  const 送到: unknown[] = [];
  const 键 = (id: string) => `vorbel_voice_usage:甲:${id}`;
  const 记录 = (id: string, seconds: number) =>
    JSON.stringify({
      deviceId: 'd',
      brand: 'b',
      model: 'm',
      platform: 'ios',
      appVersion: '1.0.0',
      id,
      kind: 'voice_call',
      date: '2026-12-26',
      startedAt: new Date().toISOString(),
      seconds,
      finished: false,
    });
  localStorage.setItem(键('坏'), '{');
  localStorage.setItem(键('一'), 记录('一', 10));
  localStorage.setItem(键('二'), 记录('二', 10));
  世界.路径表.set('analytics/report', ({ records }: JSON对象) => {
    送到.push(...(records as unknown[]));
    // Rewrites one record while its upload is under way, as a call still going on would. Its text
    // no longer matches what was sent, so it must survive.
    localStorage.setItem(键('二'), 记录('二', 25));
    return 成功();
  });
  await 上传使用记录('甲');
  expect([送到.length, Object.keys(localStorage).filter((项) => 项.startsWith('vorbel_voice'))]).toEqual([
    2,
    [键('二')],
  ]);
});

test('同一步只记一次；没送到的可以再记', async () => {
  const 写过: string[] = [];
  世界.路径表.set('database', ({ documentId }: JSON对象) => {
    写过.push(String(documentId));
    return 成功({ data: [] });
  });
  const 看一步 = (step = '装备', flow_run_id = '1') => 记录漏斗事件('甲', 'plan_step_viewed', { step, flow_run_id });
  世界.断网 = true;
  await 看一步();
  世界.断网 = false;
  await Promise.all([看一步(), 看一步()]);
  await 看一步();
  await 记录漏斗事件('甲', 'gear_saved');
  await 记录漏斗事件('甲', 'gear_saved');
  // The step is written once despite three calls after the network returns, and gear_saved is
  // written twice under different ids: 1 + 2 = 3.
  expect([写过.length, new Set(写过).size, 写过[0]]).toEqual([3, 3, 'analytics:甲:plan_step_viewed:装备:1']);

  // 过去了的那一趟不用再记着，否则越积越多。
  await 记录漏斗事件('甲', 'verdict_opened');
  await 看一步('装备', '2');
  await 看一步('类别', '2');
  // Run 2 pushes out the step remembered for run 1, while verdict_opened, which carries no run id,
  // stays.
  expect(JSON.parse(localStorage.getItem('vorbel_funnel_recorded:甲') ?? '')).toEqual([
    'analytics:甲:verdict_opened',
    'analytics:甲:plan_step_viewed:装备:2',
    'analytics:甲:plan_step_viewed:类别:2',
  ]);
});

test('评分很少请求', () => {
  const 从没 = { 已请求次数: 0, 上次请求时间: null, 计划已用: false, 上次打开反馈时间: null };
  const 一天 = 86_400_000;
  // For 'unbox' the count 7 passes and 6 does not. 89 days after a request is too soon, and three
  // past requests block even after 900 days.
  expect([
    可以请求评分(从没, 'unbox', 0, 7),
    可以请求评分(从没, 'unbox', 0, 6),
    可以请求评分(从没, 'plan', 0, 0),
    可以请求评分({ ...从没, 计划已用: true }, 'plan', 0, 0),
    可以请求评分({ ...从没, 上次请求时间: 0 }, 'unbox', 89 * 一天, 30),
    可以请求评分({ ...从没, 上次打开反馈时间: 0 }, 'unbox', 一天, 30),
    可以请求评分({ ...从没, 已请求次数: 3 }, 'unbox', 900 * 一天, 30),
  ]).toEqual([true, false, true, false, false, false, false]);
});
