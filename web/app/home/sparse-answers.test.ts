/*
 * Checks that client calls still give a full result when the service answers with only the fields
 * it cannot leave out. Each row names a path, the sparse answer, the call to make and the expected
 * reading. The test body plants the answer in the fake service's path table, runs the call, then
 * compares.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../tests/fake-service';
import { 旅程契约 } from '../../toolkit/contracts/api/journey';
import { 公告已读契约 } from '../../toolkit/contracts/api/notices';
import type { JSON对象 } from '../../toolkit/contracts/envelope';
import { 安静取得 } from '../../toolkit/request/call';
import { 切换体验优化, 确认绑定手机号 } from './profile/requests';

// The three mocks load the same fake module that the test imports, so the answers set on 世界 are
// the ones the code under test receives.
vi.mock('../../toolkit/request/api-manager', () => import('../../../tests/fake-service'));
vi.mock('../../toolkit/request/network-state', () => import('../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../tests/fake-service'));

beforeEach(() => {
  // Reset comes before login, otherwise it could wipe the account just signed in.
  重来();
  登录('甲');
});

const 内容 = {
  ...{ words: '累', energy: 3, title: '', direction: 'skin', less: [], more: [], template: 'story' },
  ...{ showWords: true, showEnergy: true, showDay: true },
};
/**
 * Two characters repeated 200 times, so 400 in all.
 */
const 长 = '很长'.repeat(200);
const 很长的 = { ...内容, words: 长, title: 长, less: [长, '二', '三', '四'] };
/**
 * Leaves out photoId and photoUrl on purpose; the rows that use it expect null for them, whether
 * they are missing or empty strings.
 */
const 起点 = { milestone: 0, version: 1, content: 内容 };
const 读列表 = () => 安静取得(旅程契约, { request: { operation: 'list' } });
const 那天 = '2026-03-01T01:00:00.000Z';

test.each<[string, 路径: string, 只答: JSON对象, () => Promise<unknown>, 读出: unknown]>([
  ['开关存好了', 'me/experience-improvement', { enabled: false }, () => 切换体验优化(false), false],
  ['绑好了', 'me/phone/confirm', { phone: '13900001234' }, () => 确认绑定手机号('1', '2', '3'), '13900001234'],
  [
    '旅程：时刻是文字，没有照片的不写',
    'journey',
    { entries: [{ ...起点, createdAt: 那天 }], serverTime: 那天, timeZone: 'UTC' },
    读列表,
    { entries: [{ photoId: null, photoUrl: null, createdAt: Date.parse(那天) }], serverTime: Date.parse(那天) },
  ],
  [
    '旅程：没有照片的写成空',
    'journey',
    { entries: [{ ...起点, photoId: '', photoUrl: '', createdAt: 1 }], serverTime: 1, timeZone: 'UTC' },
    读列表,
    { entries: [{ photoId: null, content: 内容 }] },
  ],
  [
    '旅程：存着的比这里写得下的长',
    'journey',
    { entries: [{ ...起点, content: 很长的, createdAt: 1 }], serverTime: 1, timeZone: 'UTC' },
    读列表,
    { entries: [{ content: 很长的 }] },
  ],
  ['公告读过了', 'notice/read', {}, () => 安静取得(公告已读契约, { id: '一' }), {}],
])('服务只答少不了的：%s', async (_名, 路径, 只答, 做, 读出) => {
  世界.路径表.set(路径, () => 成功(只答));
  const 结果 = await 做();
  // Objects are matched partially, so a row lists just the fields it cares about and extra ones
  // pass. Plain values such as false or a phone number must be identical.
  if (typeof 读出 === 'object') expect(结果).toMatchObject(读出 as object);
  else expect(结果).toBe(读出);
});
