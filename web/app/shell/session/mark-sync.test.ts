/*
 * Runs the tutorial mark sync against a fake service that collects marks in 服务 and answers with
 * all it has. 载入 plays the account arriving with that content, which starts a sync; 走完 then lets
 * the pending requests finish.
 */
import { beforeEach, expect, test, vi } from 'vitest';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));

import { 世界, 成功, 登录, 走完, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 启动教程标记同步, 设置教程标记 } from './mark-sync';
import { 通知账号已载入, 重置会话数据 } from './signals';
import { 保存已看记录, 教程标记已设置 } from './tutorial-marks';

// Registers the listeners once for all tests; 载入 would reach nobody without it.
启动教程标记同步();

const 服务 = { 标记: new Set<string>(), 项目: new Set<string>(), 次数: 0 };
const 载入 = () =>
  通知账号已载入({
    用户id: '甲',
    token: 世界.token,
    服务端: { 已展示: [...服务.标记], 已看集合: { journeyHidden: [...服务.项目] } },
  });

beforeEach(() => {
  重置会话数据();
  重来();
  Object.assign(服务, { 标记: new Set(), 项目: new Set(), 次数: 0 });
  登录('甲');
  世界.路径表.set('me/tutorials', ({ seen, seenSets }: JSON对象) => {
    服务.次数 += 1;
    for (const 标记 of seen as string[]) 服务.标记.add(标记);
    for (const 项目 of (seenSets as { journeyHidden: string[] }).journeyHidden) 服务.项目.add(项目);
    return 成功({ seenMarks: [...服务.标记], seenSets: { journeyHidden: [...服务.项目] } });
  });
});

test('换一台设备，看过的提示不再出现', async () => {
  载入();
  设置教程标记('甲', 'home');
  设置教程标记('甲', 'first-guide-stage-done');
  await 走完();
  // Emptying storage and resetting the session stands for a new device, where the marks can come
  // from the service alone.
  for (const 键 of Object.keys(localStorage)) localStorage.removeItem(键);
  重置会话数据();
  载入();
  expect(
    ['home', 'first-guide-stage-active', 'first-guide-stage-done', 'diet'].map((标记) =>
      教程标记已设置('甲', 标记 as 'home'),
    ),
  ).toEqual([true, true, true, false]);
});

test('分段的标记只前进', () => {
  设置教程标记('甲', 'first-guide-stage-done');
  设置教程标记('甲', 'first-guide-stage-active');
  设置教程标记('甲', 'diet-teaching-done');
  设置教程标记('甲', 'diet-teaching-invited');
  // Both stages still count as reached although an earlier one was written last.
  expect(
    ['first-guide-stage-draft-seen', 'diet-teaching-started'].map((标记) => 教程标记已设置('甲', 标记 as 'home')),
  ).toEqual([true, true]);
});

test('很多项分几次送完，太长的不送', async () => {
  for (let 序号 = 0; 序号 < 60; 序号 += 1) 保存已看记录('甲', 'journeyHidden', `第${序号}`);
  保存已看记录('甲', 'journeyHidden', '长'.repeat(121));
  载入();
  await 走完();
  // Sixty items at fifty per request make 50 and 10; the item of 121 characters is over the limit
  // of 120 and stays here.
  expect([服务.项目.size, 服务.次数]).toEqual([60, 2]);
});

test('服务没有确认时停下，不反复地送', async () => {
  世界.路径表.set('me/tutorials', () => {
    服务.次数 += 1;
    return 成功({ seenMarks: [], seenSets: {} });
  });
  载入();
  设置教程标记('甲', 'home');
  await 走完();
  // The answer succeeds but lacks the mark, so one attempt is enough to stop the loop.
  expect(服务.次数).toBe(1);
});
