/*
 * Tests 看停用, which for a given date tells whether a task is paused and in what words, with null
 * meaning it is not. Some cases write plan state directly, others run 载入计划 against a fake service
 * or answer the safety questions through 摆出安全题. Together they cover who answered what, when it was
 * said relative to the date and the guide, and what happens while data is slow or unreadable.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import type { 用户档案 } from '../../shell/data/profiles';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 摆出安全题 } from '../generation/safety-rule';
import type { 说明书概要 } from '../guide-records';
import { 载入计划 } from './load';
import { 看停用 } from './paused';
import { 取计划状态, 更新计划状态, 订阅计划状态 } from './state';

// Vitest hoists these calls above the imports, so the code under test gets the fakes too. All
// three paths lead to the same module, which is the one whose 世界 the tests fill.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

beforeEach(() => {
  重来();
  登录('甲');
});

const 一天 = 86_400_000;
/**
 * Leaves pregnancy out on purpose of the type: each answer set built from it states its own value.
 */
const 否 = { acneMedication: false, activeCondition: false, recentProcedure: false, severeLesion: false };
const 医美 = { ...否, pregnancy: false, recentProcedure: true };
const 怀孕 = { ...否, pregnancy: true };
type 怎样 = { mode?: string; slot?: string; 动作?: string; 含A醇?: true; 几天前说的?: number; 哪天?: number };

// Each row gives a title, the answers, the step's role, options and the expected words. Anchored
// patterns demand exactly that text; /维A类/ only has to occur in it.
test.each<[string, object, string, 怎样, null | RegExp]>([
  ['都是“否”', { ...否, pregnancy: false }, '功效', { 含A醇: true }, null],
  ['做过医美', 医美, '功效', {}, /^先问医生$/],
  ['做过医美', 医美, '水', {}, /^先问医生$/],
  ['做过医美，说明书知道', 医美, '功效', { mode: 'basic' }, null],
  ['说好今晚不用的', 医美, '功效', { 动作: '今日禁用' }, null],
  ...['洁面', '乳霜', '防晒', '卸妆', '补剂'].map((role): [string, object, string, 怎样, null] => [
    ...(['做过医美', 医美, role, {}, null] as const),
  ]),
  ['一条早上的记录', 医美, '', { slot: '全天' }, null],
  ['怀孕，架上停用的霜', 怀孕, '乳霜', { 含A醇: true }, /维A类/],
  ['怀孕，架上停用的霜，说明书知道', 怀孕, '乳霜', { 含A醇: true, mode: 'basic' }, /维A类/],
  ['怀孕，说不出成分的祛痘凝胶', 怀孕, '功效', {}, /^先问医生$/],
  ['今天才说的，昨天照旧', 医美, '功效', { 哪天: -1 }, null],
  ['今天才说的，明天', 医美, '功效', { 哪天: 1 }, /^先问医生$/],
  ['前天说的，昨天', 医美, '功效', { 哪天: -1, 几天前说的: 2 }, /^先问医生$/],
  ['说的时候钟快了三天，今天', 医美, '功效', { 几天前说的: -3 }, /^先问医生$/],
])('%s（%j）：%s %j', (_, 答案, role, 怎样, 该说) => {
  const { mode = 'full', slot = '早', 动作 = '建议使用', 含A醇, 几天前说的 = 0, 哪天 = 0 } = 怎样;
  // 2 puts the answer two days back; -3 puts it three days ahead, as a fast clock would.
  const safetyScreen = { ...答案, confirmedAt: Date.now() - 几天前说的 * 一天 };
  更新计划状态({
    用户id: '甲',
    档案: { _id: '甲', gender: 'female', onboardingStages: { safetyScreen } } as unknown as 用户档案,
    说明书: { mode, taskMeta: { 一步: { slot, role } } } as unknown as 说明书概要,
    孕期提醒们: { 一件: 含A醇 ? '里面有维A类成分' : null },
  });
  const 任务 = { id: '一步', linkedAssetId: '一件', linkedAssetAction: 动作 } as 协议任务项;
  const 说的 = 看停用(业务日期偏移(取用户业务日期(), 哪天))(任务);
  if (该说) expect(说的).toMatch(该说);
  else expect(说的).toBeNull();
});

test('别的设备上说了做过医美，护肤架却读不到：功效那一步照样停着', async () => {
  // Emptied first, so the pause can come only from what this load reads.
  更新计划状态({ 档案: null, 说明书: null });
  const weeklyProtocol = { startDate: 取用户业务日期(), generatedAt: 1, days: Array(7).fill([]) };
  const 文档们: Record<string, JSON对象> = {
    user_protocols: { _id: '计划', userId: '甲', reportId: '报告', generatedAt: 1, weeklyProtocol },
    user_weekly_reports: { prescription: { taskMeta: { 一步: { slot: '晚', role: '功效' } } } },
    user_profiles: { _id: '甲', onboardingStages: { safetyScreen: { ...医美, confirmedAt: Date.now() } } },
  };
  // user_assets has no entry in the table, so the shelf request is the one refused here.
  世界.路径表.set('database', ({ collection }) => {
    const 文档 = 文档们[String(collection)];
    return 文档 ? 成功({ data: [文档] }) : 拒绝('读不到');
  });
  await 载入计划('甲', null);
  expect(看停用(取用户业务日期())({ id: '一步' } as 协议任务项)).toBe('先问医生');
});

test.each(['都慢两秒', '档案慢一秒', '护肤架不回答'])('怀着孕，%s：计划照样打得开，从不劝她用 A 醇', async (怎样) => {
  // 用到时才取的代码，假的钟催不来。
  await import('../../diet/shelf/pairing');
  vi.useFakeTimers();
  const 那一步 = { id: '一步', content: '精华', linkedAssetId: 'A醇', linkedAssetAction: '建议使用' };
  const days = [[那一步], ...Array(6).fill([])];
  const 一件 = { id: 'A醇', name: 'A醇', type: 'skincare', status: 'active', ingredients: ['Retinol'] };
  const 文档们: Record<string, JSON对象> = {
    user_protocols: {
      _id: '计划',
      userId: '甲',
      generatedAt: 1,
      weeklyProtocol: { startDate: 取用户业务日期(), days },
    },
    user_assets: { _id: '架', assets: [一件] },
    user_profiles: { _id: '甲', onboardingStages: { safetyScreen: { ...怀孕, confirmedAt: Date.now() } } },
  };
  世界.路径表.set('database', async ({ collection }) => {
    if (怎样 === '护肤架不回答' && collection === 'user_assets') return new Promise(() => undefined);
    // Two seconds is longer than the 1.5 seconds 载入计划 waits for the extra parts, so they miss the
    // plan; a profile that takes one second still arrives with it.
    const 慢 = 怎样 !== '档案慢一秒' ? 2000 : collection === 'user_profiles' ? 1000 : 0;
    await new Promise((完成) => setTimeout(完成, 慢));
    return 成功({ data: [文档们[String(collection)] ?? {}] });
  });
  更新计划状态({ 协议: null, 档案: null, 装备文档: null, 孕期提醒们: {} });
  const 劝过: unknown[] = [];
  const 计划来了: unknown[] = [];
  // Samples the answer at every state change, so even a brief moment in which the product document
  // is present and the step not paused is caught as a null.
  const 不听了 = 订阅计划状态(() => {
    const 停着 = 看停用(取用户业务日期())(那一步 as 协议任务项);
    if (取计划状态().协议) 计划来了.push(停着);
    if (取计划状态().装备文档) 劝过.push(停着);
  });
  // Not awaited, because with a shelf that never answers this promise never settles.
  void 载入计划('甲', null);
  // With two-second answers the plan is read at 2000 ms and goes up at 3500 ms, when the wait runs
  // out, so it must be there by 3600.
  await vi.advanceTimersByTimeAsync(3600);
  expect(取计划状态().协议?._id).toBe('计划');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(劝过).not.toContain(null);
  // Guards the check above from passing on an empty list. Only with the silent shelf does the
  // product document never come, and then the list must be empty.
  expect(劝过.length > 0).toBe(怎样 !== '护肤架不回答');
  // 只慢一会儿的，和计划一起到。
  if (怎样 === '档案慢一秒') expect(计划来了).not.toContain(null);
  不听了();
  vi.useRealTimers();
});

test.each(['没按下一步', '按了下一步，今天又说“没变”'])(
  '昨天说了“是”，到今天才联上网，%s：昨天停着的还算停着',
  (怎样) => {
    // Only Date is faked, so timers run as usual while the calendar can be moved by a day. 昨天 is
    // read before the move and so names the day of the first answer.
    vi.useFakeTimers({ toFake: ['Date'] });
    const [档案, 昨天] = [{ _id: '甲', gender: 'male' } as 用户档案, 取用户业务日期()];
    const 说明书 = { taskMeta: { 一步: { slot: '晚', role: '功效' } } } as unknown as 说明书概要;
    更新计划状态({ 用户id: '甲', 档案, 说明书 });
    const 题 = 摆出安全题('甲', 档案);
    Object.assign(题.答案, 医美);
    题.点了();
    if (怎样 !== '没按下一步') 题.确认();
    vi.setSystemTime(Date.now() + 一天);
    if (怎样 !== '没按下一步') 摆出安全题('甲', 档案).确认();
    expect(看停用(昨天)({ id: '一步' } as 协议任务项)).toBe('先问医生');
    vi.useRealTimers();
  },
);

test.each([
  ['后来在别的设备上都答了“否”，写了一份平常的：不再停', 1, 0, null],
  ['后来在别的设备上写了一份平常的，采纳时又都答了“否”：不再停', 1, 20, null],
  ['计划写好以后才说的：停', -1, 0, '先问医生'],
])('这台设备上说过“是”，没记下那时的说明书，%s', (_, 写在几小时后, 答在几小时后, 该说) => {
  // The extra minute makes the profile's "no" later than the "yes" given on this device just
  // below. The second row moves it to 20 hours ahead, after the guide written at one hour.
  const 安全 = { ...否, pregnancy: false, confirmedAt: Date.now() + 60_000 + 答在几小时后 * 3_600_000 };
  const 档案 = { _id: '甲', gender: 'female', onboardingStages: { safetyScreen: 安全 } } as unknown as 用户档案;
  const 题 = 摆出安全题('甲', null);
  Object.assign(题.答案, 医美);
  题.点了();
  // In the third row the guide is an hour older than the "yes", so it can't have taken it into
  // account, and the step stays paused despite the later "no".
  const createdAt = Date.now() + 写在几小时后 * 3_600_000;
  const 说明书 = { createdAt, taskMeta: { 一步: { slot: '晚', role: '功效' } } } as unknown as 说明书概要;
  更新计划状态({ 用户id: '甲', 档案, 说明书 });
  expect(看停用(取用户业务日期())({ id: '一步' } as 协议任务项)).toBe(该说);
});

test('说过“是”，又确认了“没变”；别处改口写了平常的一份，档案还没读到新的：不再停', () => {
  const safetyScreen = { ...医美, confirmedAt: Date.now() };
  const 档案 = { _id: '甲', gender: 'female', onboardingStages: { safetyScreen } } as unknown as 用户档案;
  摆出安全题('甲', 档案).确认();
  // Created a minute after the confirmation, while the profile still says "yes": the newer guide
  // alone has to lift the pause.
  const 说明书 = { createdAt: Date.now() + 60_000, taskMeta: { 一步: { slot: '晚', role: '功效' } } };
  更新计划状态({ 用户id: '甲', 档案, 说明书: 说明书 as unknown as 说明书概要 });
  expect(看停用(取用户业务日期())({ id: '一步' } as 协议任务项)).toBeNull();
});
