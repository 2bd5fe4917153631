/*
 * Covers the calorie target, the cycle phases and the mascot name kept both on the device and in
 * the profile. The first two are plain calculations on a fixed date. The name tests run against a
 * fake service that can go offline or change user, with one shared profile object standing for
 * what the service holds.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 走完, 重来 } from '../../../../tests/fake-service';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 用户档案模式 } from '../../../toolkit/contracts/stored/profile';
import { 同步绒豆名字, 绒豆名字键, 设置绒豆名字, 读取绒豆名字 } from '../data/mascot-name';
import { 列出缺失档案项, 计算每日热量目标 } from './calorie-target';
import { 估算周期阶段 } from './cycle-phase';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

beforeEach(() => {
  重来();
  登录('甲');
  // Only `Date` is faked; real timers keep running, so asynchronous work can still finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 2, 12) });
});
afterEach(() => vi.useRealTimers());

test('每日热量目标', () => {
  const 她 = { gender: 'female', birthday: '1996-03-02', height: 165, weight: 60, activityLevel: 'moderate' };
  // 600 + 1031.25 − 150 − 161 is 1320.25, and times 1.55 that rounds to 2046.
  expect(计算每日热量目标(她)).toBe(2046);
  // 明天才满三十岁：少算一岁，多五千卡的基础代谢乘系数。
  expect(计算每日热量目标({ ...她, birthday: '1996-03-03' })).toBe(2054);
  // The male constant is 166 higher: 1486.25 × 1.55 rounds to 2304.
  expect(计算每日热量目标({ ...她, gender: 'male' })).toBe(2304);
  // An unknown activity level counts as filled in, yet there is no factor for it, so the target is
  // null.
  expect([计算每日热量目标({ ...她, activityLevel: 'athlete' }), 列出缺失档案项(她)]).toEqual([null, []]);
  expect(列出缺失档案项({ ...她, gender: '', height: 0 })).toEqual(['性别', '身高']);
  expect(计算每日热量目标({ ...她, birthday: '不记得' })).toBeNull();
});

const 怀着 = { safetyScreen: { pregnancy: true } };
// The columns are the overrides, the target and the missing entries. In the thin and active case,
// 35 kg is raised to about 50.4 before the factor 1.725, giving 2206. A weight of 41.625 kg at 150
// cm is exactly BMI 18.5, so the 1800 minimum does not apply and 1251 stands.
test.each<[string, object, number | null, string[]]>([
  ['小个子的九十岁老人，不低于 1200', { birthday: '1936-01-01', height: 148, weight: 41 }, 1200, []],
  ['十五岁的女孩，不照成年人节食', { birthday: '2011-01-01', height: 158, weight: 46 }, 1800, []],
  ['怀着、备着、喂着孩子', { weight: 50, onboardingStages: 怀着 }, 1800, []],
  ['男性以前答的“是”不算', { gender: 'male', onboardingStages: 怀着 }, 1784, []],
  ['太瘦的人', { birthday: '2007-01-01', weight: 35 }, 1800, []],
  ['太瘦又好动，照不瘦的体重算', { birthday: '2007-01-01', weight: 35, activityLevel: 'active' }, 2206, []],
  ['刚好不算瘦：BMI 18.5', { height: 150, weight: 41.625 }, 1251, []],
  ['身高按米填', { height: 1.68 }, null, ['身高']],
  ['体重多打了个零', { weight: 600 }, null, ['体重']],
  ['还没到的生日', { birthday: '2062-03-02' }, null, ['出生日期']],
  ['两百多岁', { birthday: '0996-03-02' }, null, ['出生日期']],
])('存着的身体数据：%s', (_名, 存着的, 目标, 缺) => {
  const 她 = {
    _id: '甲',
    gender: 'female',
    birthday: '1996-03-02',
    height: 165,
    weight: 60,
    activityLevel: 'sedentary',
  };
  // Stored data passes the profile schema first. An impossible value does not make parsing fail;
  // it ends up listed as missing.
  const 档案 = 用户档案模式.parse({ ...她, ...存着的 });
  expect([计算每日热量目标(档案), 列出缺失档案项(档案)]).toEqual([目标, 缺]);
});

const 开始 = '2026-03-02';
const 简写 = { menstrual: '经', follicular: '卵', ovulation: '排', luteal: '黄', unknown: '？' };
// Each character is one day, beginning with the start date. The last one in the regular rows is
// the first day of the next cycle.
test.each<[string, number, number, string, string]>([
  ['规律 28 天', 5, 28, 'regular', '经经经经经卵卵卵卵卵卵卵卵排排排黄黄黄黄黄黄黄黄黄黄黄黄经'],
  ['规律 21 天、经期 8 天', 8, 21, 'regular', '经经经经经经经经排排排黄黄黄黄黄黄黄黄黄黄经'],
  ['周期太短', 5, 20, 'regular', '？？'],
  ['不规律', 3, 28, 'irregular', '经经经？？'],
])('周期阶段：%s', (_名字, 平均经期天数, 平均周期天数, 规律性, 预期) => {
  const 资料 = { 最近开始日期: 开始, 平均经期天数, 平均周期天数, 规律性 };
  const 各天 = [...预期].map((_, 天) => 简写[估算周期阶段({ ...资料, 日期: 业务日期偏移(开始, 天) }).阶段]);
  expect(各天.join('')).toBe(预期);
  // A date before the recorded start gives no estimate.
  expect(估算周期阶段({ ...资料, 日期: '2026-03-01' }).阶段).toBe('unknown');
});

describe('绒豆的名字', () => {
  let 档案: JSON对象 | undefined;
  beforeEach(() => {
    档案 = { _id: '甲' };
    // Writes land in this one profile whoever is signed in, so a write made under the wrong
    // account would show up in it.
    世界.路径表.set('database', ({ operation, data }, 用户id) => {
      if (operation === 'get') return 成功({ data: 用户id === '甲' && 档案 ? [档案] : [{ _id: '乙' }] });
      Object.assign(档案 ?? {}, data);
      return 成功({ data: [] });
    });
  });
  const 读到档案 = async () => {
    同步绒豆名字('甲', 档案?.vorbelName as string | undefined);
    await 走完();
  };

  test('先在本机取名，读到档案时写上去；在别处改名、清掉，这里跟着变', async () => {
    expect(读取绒豆名字('甲')).toBe('绒豆');
    // The spaces are deliberate: the name must reach the profile trimmed.
    localStorage.setItem(绒豆名字键('甲'), ' 豆豆 ');
    await 读到档案();
    expect(档案?.vorbelName).toBe('豆豆');
    档案 = { _id: '甲', vorbelName: '团团' };
    await 读到档案();
    expect(读取绒豆名字('甲')).toBe('团团');
    档案 = { _id: '甲', vorbelName: null };
    await 读到档案();
    expect(读取绒豆名字('甲')).toBe('绒豆');
  });

  // The columns are the name on the service, how many days later than now it was saved, and the
  // name that should win. In the last row the service copy is newer but still holds the name seen
  // before going offline, so the local rename wins.
  test.each([
    ['这里改得晚', '团团', -1, '豆豆'],
    ['别处改得晚', '团团', 1, '团团'],
    ['别处只是存过别的', '绒绒', 1, '豆豆'],
  ])('改名时断了网，%s：两边都叫最后改的那个', async (_情形, 服务上的, 晚几天, 叫) => {
    档案 = { _id: '甲', vorbelName: '绒绒' };
    await 读到档案();
    世界.断网 = true;
    设置绒豆名字('甲', '豆豆');
    await 走完();
    世界.断网 = false;
    档案 = { _id: '甲', vorbelName: 服务上的, updatedAt: Date.now() + 晚几天 * 86_400_000 };
    await 读到档案();
    expect([档案.vorbelName, 读取绒豆名字('甲')]).toEqual([叫, 叫]);
    // A second sync must settle on the same name and not swap it back.
    await 读到档案();
    expect([档案.vorbelName, 读取绒豆名字('甲')]).toEqual([叫, 叫]);
  });

  test('断网时没写成，下次再写；换了人不写到他的档案里', async () => {
    localStorage.setItem(绒豆名字键('甲'), '豆豆');
    世界.断网 = true;
    await 读到档案();
    世界.断网 = false;
    // The sync still names 甲 while 乙 is signed in, so nothing may be written until 甲 returns.
    登录('乙');
    await 读到档案();
    expect(档案).toEqual({ _id: '甲' });
    登录('甲');
    await 读到档案();
    expect(档案?.vorbelName).toBe('豆豆');
  });
});
