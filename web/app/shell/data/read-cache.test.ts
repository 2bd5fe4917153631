/*
 * Checks the offline side of the data layer: which cached reads survive, whose they are, which
 * errors they may cover, and how a cached plan is combined with check-ins still waiting. A small
 * number-valued read stands in for a real interface, with -1 as its fallback, so a -1 means that
 * nothing was cached. The last test covers the ordering of memories, which needs no network.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import * as z from 'zod';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 排入离线打卡 } from './checkin-queue';
import { 整理记忆 } from './memories';
import { 读取当前护肤计划, 读取最近护肤计划 } from './plans';
import { 离线读缓存读取 } from './read-cache';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

beforeEach(() => {
  重来();
  登录('甲');
});

const 读 = (条件: number, 加载: () => Promise<number> = async () => 条件) =>
  离线读缓存读取({ 接口: '数', 条件, 校验: z.number(), 加载, 无缓存兜底: () => -1 });

test('断网时答自己上次读到的；最多留六十条，最久没读的先走', async () => {
  // Reads 0 to 59 fill all sixty places. Reading 0 again moves it to the end, so adding 60 pushes
  // out 1, and 1 then answers -1 while 0 and 2 are still there.
  for (let 数 = 0; 数 < 60; 数 += 1) await 读(数);
  await 读(0);
  await 读(60);
  世界.断网 = true;
  const 断网读 = (数: number) => 读(数, () => Promise.reject(new Error('断了')));
  await expect(Promise.all([0, 1, 2, 60].map(断网读))).resolves.toEqual([0, -1, 2, 60]);
  登录('乙');
  await expect(断网读(0)).resolves.toBe(-1);
});

test('服务的拒绝不被缓存掩盖；换了人的回答不留下', async () => {
  await 读(1);
  await expect(读(1, () => Promise.reject(new 接口请求错误('不行')))).rejects.toThrow('不行');
  // The user changes during the load. The caller still gets 2, but it is not stored, so 甲 finds
  // only the fallback later.
  await 读(2, async () => {
    登录('乙');
    return 2;
  });
  登录('甲');
  世界.断网 = true;
  await expect(读(2, () => Promise.reject(new Error('断了')))).resolves.toBe(-1);
});

test('断网时打开上次的计划，带着还没送到的打卡；过期的和别的计划不算', async () => {
  const 计划 = {
    _id: '计划',
    userId: '甲',
    generatedAt: 1,
    reportId: null,
    weeklyProtocol: { startDate: '2026-03-02', generatedAt: 1, days: [[], [], [], [], [], [], []] },
  };
  世界.路径表.set('database', () => 成功({ data: [计划] as unknown as JSON对象[] }));
  // 8 March is the seventh day of the week that starts on 2 March, so the plan is still current;
  // moving on to 9 March makes it expired.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 8, 12) });
  await 读取最近护肤计划(2);
  世界.断网 = true;
  排入离线打卡('甲', {
    protocolId: '计划',
    itemId: '洁面',
    baseVersion: 1,
    businessDate: '2026-03-08',
    baseCompleted: false,
    completed: true,
  });
  // The cached plan has no completedMap; this one comes entirely from the queued check-in.
  const 打过卡 = { weeklyProtocol: { completedMap: { '2026-03-08': { 洁面: true } } } };
  await expect(读取当前护肤计划('甲')).resolves.toMatchObject({ 来源: 'cache', 协议: 打过卡 });
  await expect(读取最近护肤计划(2)).resolves.toMatchObject([打过卡]);
  await expect(读取当前护肤计划('甲', '另一份')).rejects.toThrow('没有可离线打开');
  vi.setSystemTime(new Date(2026, 2, 9, 12));
  await expect(读取当前护肤计划('甲')).rejects.toThrow('没有可离线打开');
  vi.useRealTimers();
});

// Weight 2 comes before any date, 2 January comes before 1 January, and entries with neither come
// last.
test('记忆先按轻重、再按新旧排，重复的留后来的内容', () => {
  const 记忆 = (_id: string, 其余: object = {}) => ({ _id, content: _id, ...其余 });
  const 排好 = 整理记忆([
    记忆('b'),
    记忆('a'),
    记忆('新', { updatedAt: '2026-01-02T00:00:00Z' }),
    记忆('旧', { createdAt: '2026-01-01T00:00:00Z' }),
    记忆('重', { weight: 2 }),
    记忆('b', { content: '改过' }),
  ]);
  expect(排好.map(({ content }) => content)).toEqual(['重', '新', '旧', 'a', '改过']);
});
