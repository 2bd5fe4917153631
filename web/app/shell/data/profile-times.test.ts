/*
 * Checks which time stamps and version number 改写用户档案 adds to a profile write. The clock stands at
 * 此刻 and the fake database answers a get with 档案, or with an empty list when it is null, so each
 * row can compare the data of the last request exactly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 改写用户档案, type 档案字段 } from './profiles';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 此刻 = 1_790_000_000_000;
const 周期 = { enabled: true, helpPreferences: ['diet'] };
const 分数 = { od: 6, sr: 5, pn: 5, wt: 5 };
const 存着的 = { _id: '甲', height: 160, menstrual: 周期, profileVersion: 4, fieldUpdatedAt: { weight: 7 } };
const 改了身高 = { height: 161, profileDataChangedAt: 此刻 };
let 档案: JSON对象 | null;

beforeEach(() => {
  重来();
  登录('甲');
  // Only Date is faked; timers and promises keep running normally while Date.now() stays at 此刻.
  vi.useFakeTimers({ now: 此刻, toFake: ['Date'] });
  世界.路径表.set('database', ({ operation }) => 成功({ data: 档案 && operation === 'get' ? [档案] : [], id: '甲' }));
});

// Starting from version 4, an ordinary height edit expects 5, while the same edit as an onboarding
// answer expects no version at all. Among the answers, only changed baumannScores raise it.
test.each<[string, 原来: JSON对象 | null, 改的: 档案字段, 是回答: boolean, 另外写的: JSON对象]>([
  [
    '头一次写下的档案',
    null,
    { height: 161 },
    false,
    { ...改了身高, _id: '甲', createdAt: 此刻, profileVersion: 1, fieldUpdatedAt: { height: 此刻 } },
  ],
  ['头一次只有记号', null, { onboardingStages: {} }, false, { _id: '甲', createdAt: 此刻, onboardingStages: {} }],
  [
    '改身高，别的成员的时间留着',
    存着的,
    { height: 161 },
    false,
    { ...改了身高, profileVersion: 5, fieldUpdatedAt: { weight: 7, height: 此刻 } },
  ],
  ['起名字、打记号不算', 存着的, { vorbelName: '豆' }, false, { vorbelName: '豆' }],
  ['引导里的回答', 存着的, { height: 161 }, true, 改了身高],
  ['同一个回答又送了一遍', 存着的, { height: 160, menstrual: 周期 }, true, { height: 160, menstrual: 周期 }],
  [
    '引导里测了肤质',
    存着的,
    { baumannScores: 分数 },
    true,
    { baumannScores: 分数, profileDataChangedAt: 此刻, profileVersion: 5 },
  ],
])('%s', async (_名, 原来, 改的, 是回答, 写下的) => {
  档案 = 原来;
  await 改写用户档案('甲', () => 改的, { 是回答 });
  expect(世界.收到的.at(-1)?.体.data).toEqual({ ...写下的, updatedAt: 此刻 });
});
