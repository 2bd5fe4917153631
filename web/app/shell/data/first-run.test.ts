/*
 * Checks how the end of onboarding is recorded, using a fake service that answers by path. The
 * cases cover what is written to the profile, how long start-up waits for a silent or slow
 * service, signing out in mid-request, and when the forced guide flag is restored. `文档库` holds the
 * documents served by collection and is emptied before each test together with the session.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 记录隐私政策同意 } from '../consent/policy-record';
import { type 当前用户, 获得当前用户, 设置当前用户 } from '../session/current-user';
import { 补写强制引导标记, 记录建档完成, 读取强制引导标记 } from './first-run';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 新人 = () => ({ id: '甲', hasOnboarded: false }) as 当前用户;
const 周报 = (status: string) => ({ _id: status, prescription: { ...老样子的说明书, status } });
const 意外 = (data: string) => ({ status: 'unexpected', data }) as const;
let 文档库: Record<string, JSON对象[]>;

beforeEach(() => {
  重来();
  登录('甲');
  设置当前用户(null);
  文档库 = {};
  // A collection that wasn't filled answers with an empty list, so a test sets up just what it
  // needs.
  世界.路径表.set('database', ({ collection }) => 成功({ data: 文档库[String(collection)] ?? [] }));
  世界.路径表.set('onboarding/complete', () => 成功());
});

// Without a profile the write must be an add under the user's id; with one it must be an update
// that keeps `quizV2` beside the new flags.
test.each([
  [[], { operation: 'add', data: { _id: '甲', onboardingStages: { featureGuide: true, forcedV3: true } } }],
  [
    [{ _id: '甲', onboardingStages: { quizV2: 1 } }],
    { operation: 'update', data: { onboardingStages: { quizV2: 1, featureGuide: true, forcedV3: true } } },
  ],
])('记录建档：档案是 %j 时别的阶段都留着', async (档案们, 写入) => {
  文档库.user_profiles = 档案们;
  expect(await 记录建档完成(新人())).toBe(true);
  expect(世界.收到的[1]?.体).toMatchObject(写入);
  expect([获得当前用户()?.hasOnboarded, 读取强制引导标记('甲')]).toEqual([true, 'flow']);
});

// The two booleans say whether the user got into the app and whether `hasOnboarded` was set in the
// end.
test.each<[string, () => unknown, boolean, boolean]>([
  ['亲口拒绝', () => 拒绝('请求无效'), false, false],
  ['回答丢了', () => 意外('TypeError: 断了'), true, false],
  ['一直不答', () => new Promise(() => undefined), true, false],
  ['答得慢', () => new Promise((完成) => setTimeout(() => 完成(成功()), 8000)), true, true],
])('记录建档：服务%s，启动不多等', async (_情形, 回答, 进了应用, 后来记下) => {
  vi.useFakeTimers();
  世界.路径表.set('onboarding/complete', 回答 as never);
  const 在记 = 记录建档完成(新人());
  // 3500 ms is past the 3000 ms start-up limit but before the slow answer at 8000 ms; the next 10
  // seconds let that answer land.
  await vi.advanceTimersByTimeAsync(3500);
  expect([await 在记, 读取强制引导标记('甲')]).toEqual([进了应用, 进了应用 ? 'flow' : null]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(获得当前用户()?.hasOnboarded === true).toBe(后来记下);
  vi.useRealTimers();
});

test.each([
  ['onboarding/complete', 记录建档完成],
  ['me/privacy-policy', 记录隐私政策同意],
])('等 %s 回答的时候退出了登录：他不会被写回来', async (路径, 记录) => {
  世界.路径表.set(路径, () => {
    // The token disappears inside the handler, so the answer comes back to a user who has already
    // signed out.
    世界.token = null;
    return 成功({ version: '2026-11-24' });
  });
  expect([await 记录(新人()), 获得当前用户(), 读取强制引导标记('甲')]).toEqual([false, null, null]);
});

test.each<[boolean, string[], number, string | null]>([
  [true, [], 0, 'flow'],
  [true, [], 1, null],
  [false, [], 0, null],
  [true, ['draft'], 0, 'flow'],
  [true, ['accepted'], 0, null],
])('被带过 %s、说明书 %j、%i 份计划：补写的标记是 %s', async (forcedV3, 说明书们, 协议数, 标记) => {
  文档库 = {
    user_profiles: [{ _id: '甲', onboardingStages: { forcedV3 } }],
    user_weekly_reports: 说明书们.map(周报),
  };
  await 补写强制引导标记(新人(), 协议数);
  expect(读取强制引导标记('甲')).toBe(标记);
});
