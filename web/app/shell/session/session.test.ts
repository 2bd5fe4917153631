/*
 * Runs session loading, the business date, preferences, drafts and stored keys together against a
 * fake service. 世界 holds the routes, the token and the network state, and 偏好库 plays the
 * preferences the service remembers per user. The usual course is to sign in through 进入, change
 * the world, and then compare what the service and the device hold. Where order matters, 世界.停在
 * holds a request and 放行 lets it go on.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import * as z from 'zod';
import { 世界, 成功, 拒绝, 放行, 登录, 窗口, 走完, 重来 } from '../../../../tests/fake-service';
import { 每个开关 } from '../../../toolkit/contracts/account';
import { 业务日期偏移, 计算用户业务日期 } from '../../../toolkit/contracts/business-date';
import type { JSON对象, 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { 清理本机业务数据, 清除本机数据 } from '../data/local-data';
import { 发件箱 } from '../data/outbox';
import { 每用户存储键 } from '../storage-keys';
import { 取用户业务日期, 登录时区, 登记业务日期锚点, 补上日期 } from './business-day';
import { type 当前用户, 有离线数据, 获得当前用户, 获得当前用户id } from './current-user';
import { 草稿箱 } from './drafts';
import { 使用分析变化事件, 同步账号偏好, 更新账号偏好, 读取本机偏好 } from './preferences';
import { 加载登录会话, 回到前台刷新账号, 载入缓存用户, 退出登录清理 } from './session';
import { 监听别处改动 } from './signals';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 在时区 = (timeZone: string | undefined) =>
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue({ timeZone } as never);
const 没选过 = { ...每个开关(() => null), aiConsent: null };
/**
 * Read before a test overrides the zone, so the default account agrees with the device and no zone
 * change is reported.
 */
const 时区 = Intl.DateTimeFormat().resolvedOptions().timeZone;
const 账号 = (id: string): 当前用户 => ({
  id,
  nickname: `${id}的名字`,
  avatarUrl: null,
  phone: null,
  hasOnboarded: true,
  timeZone: 时区,
  experienceImprovementEnabled: false,
  privacyPolicyVersion: null,
  seenMarks: [],
  seenSets: {},
  preferences: 没选过,
  signupSourceAnswered: true,
  calendar: { businessDate: '2026-01-10', weekStartDate: '2026-01-05' },
});

/** 服务记着的每个人的偏好。 */
let 偏好库: Record<string, JSON对象>;
let 还收几项: number;

beforeEach(() => {
  重来();
  // Module state outlives a test, so the user of the previous one is signed out first.
  退出登录清理();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 0, 10, 12) });
  偏好库 = { 甲: { ...没选过 }, 乙: { ...没选过 } };
  还收几项 = Number.POSITIVE_INFINITY;
  世界.路径表.set('me', (_体, id) =>
    id ? 成功({ ...账号(id), preferences: { ...偏好库[id] } } as JSON对象) : 拒绝('未登录'),
  );
  世界.路径表.set('me/preferences', ({ fillOnly, ...修改 }, id) => {
    const 偏好 = 偏好库[id ?? ''];
    // 还收几项 counts down per upload; with 1 the first goes through and the next is refused.
    if (!偏好 || 还收几项-- <= 0) return 拒绝('未登录');
    // fillOnly writes just the fields that are still null, which is what protects a later choice
    // made elsewhere.
    for (const [字段, 值] of Object.entries(修改)) if (!fillOnly || 偏好[字段] === null) 偏好[字段] = 值;
    return 成功({ preferences: { ...偏好 } });
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const 进入 = async (用户id: string) => {
  登录(用户id);
  const 会话 = await 加载登录会话();
  // Entering starts uploads that 加载登录会话 does not wait for; this lets them finish.
  await 走完();
  return 会话;
};

describe('进入应用', () => {
  const 维护 = { 错误码: '服务维护中', 预计恢复分钟: 5 };
  type 结果 = { 来源: string; 用户: string | null } | string;
  test.each<[string, () => unknown, 结果]>([
    ['一切正常', () => undefined, { 来源: 'remote', 用户: '甲' }],
    ['断网：用上次的', () => Object.assign(世界, { 断网: true }), { 来源: 'cache', 用户: '甲' }],
    ['断网的浏览器', () => Object.assign(世界, { 断网: true, 在手机上: false }), '暂时无法连接服务'],
    ['断网，令牌是别人的', () => [登录('乙'), Object.assign(世界, { 断网: true })], '暂时无法连接服务'],
    ['令牌不认了', () => 世界.路径表.set('me', () => 拒绝('未登录')), { 来源: 'remote', 用户: null }],
    ['在维护', () => 世界.路径表.set('me', () => ({ status: 'unexpected', data: 维护 })), '服务正在升级'],
    ['在维护，却说成拒绝', () => 世界.路径表.set('me', () => 拒绝(维护)), '服务正在升级'],
  ])('%s', async (_名字, 变化, 结果) => {
    await 进入('甲');
    变化();
    const 会话 = 加载登录会话().then(({ 来源, 用户 }) => ({ 来源, 用户: 用户?.id ?? null }));
    // A string in the table is the expected error message; an object is the expected session.
    if (typeof 结果 === 'string') await expect(会话).rejects.toThrow(结果);
    else await expect(会话).resolves.toEqual(结果);
  });
});

test('退出以后，迟到的账号不算数，离线也进不去', async () => {
  await 进入('甲');
  expect(有离线数据()).toBe(true);
  世界.停在 = '回';
  // Both questions are under way when the user leaves, so their answers arrive for somebody who
  // has gone.
  const 迟到的 = [加载登录会话(), 回到前台刷新账号()];
  await 走完();
  退出登录清理();
  放行();
  await expect(Promise.all(迟到的)).resolves.toEqual([{ 用户: null, 来源: 'remote' }, '正常']);
  expect([获得当前用户(), 获得当前用户id(), 有离线数据()]).toEqual([null, null, false]);
  expect(载入缓存用户).toThrow('本机没有可离线使用的缓存用户');
});

test('回到前台只带回服务会改的；令牌不认了才要重新登录', async () => {
  await 进入('甲');
  // Changed in memory alone. The service still answers with the old nickname, so the refresh must
  // not copy the whole account.
  Object.assign(获得当前用户() ?? {}, { nickname: '刚改的' });
  世界.路径表.set('me', () =>
    成功({ ...账号('甲'), experienceImprovementEnabled: true, safeRepeats: true } as JSON对象),
  );
  await expect(回到前台刷新账号()).resolves.toBe('正常');
  expect(获得当前用户()).toMatchObject({ nickname: '刚改的', experienceImprovementEnabled: true, safeRepeats: true });
  世界.路径表.set('me', () => 拒绝({ 错误码: '服务暂时不可用' }));
  // This refusal carries an outage code, so it must not be taken for a rejected token.
  await expect(回到前台刷新账号()).resolves.toBe('没人答');
  世界.路径表.set('me', () => 拒绝('未登录'));
  await expect(回到前台刷新账号()).resolves.toBe('登录失效');
});

test('到了别处才打开：不等服务，马上就是那里的今天；服务知道以后，眼前的页面重读', async () => {
  const 重读 = vi.fn();
  const 不听了 = 监听别处改动(重读);
  在时区('America/Los_Angeles');
  // Noon on the 10th in Shanghai is 20:00 on the 9th in Los Angeles.
  vi.setSystemTime('2026-01-10T12:00:00+08:00');
  世界.路径表.set('me', (_体, id) => 成功({ ...账号(id ?? ''), timeZone: 'Asia/Shanghai' } as JSON对象));
  let 答: (响应: 标准接口响应) => void = () => undefined;
  // The answer stays open until 答 is called, so the entry has to succeed without it.
  世界.路径表.set('me/time-zone', () => new Promise((到了) => (答 = 到了)));
  await expect(进入('甲')).resolves.toMatchObject({ 用户: { id: '甲' } });
  expect([取用户业务日期(), 重读.mock.calls.length]).toEqual(['2026-01-09', 0]);
  答(成功({ timeZone: 'America/Los_Angeles', businessDate: '2026-01-09', weekStartDate: '2026-01-05' }));
  await 走完();
  expect([取用户业务日期(), 重读.mock.calls.length]).toEqual(['2026-01-09', 1]);
  不听了();
});

test('飞到别处，应用一直开着：回到前台就是那里的今天；没能告诉服务，今天也不退回去，下次再告诉它', async () => {
  世界.路径表.set('me', (_体, id) => 成功({ ...账号(id ?? ''), timeZone: 账号的时区 } as JSON对象));
  let 坏着 = true;
  世界.路径表.set('me/time-zone', ({ timeZone = '' }) => {
    if (坏着) return { status: 'unexpected', data: '' };
    账号的时区 = String(timeZone);
    return 成功({ timeZone, businessDate: 计算用户业务日期(Date.now(), 账号的时区), weekStartDate: '2026-01-05' });
  });
  let 账号的时区 = 'Asia/Shanghai';
  在时区('Asia/Shanghai');
  vi.setSystemTime('2026-01-10T12:00:00+08:00');
  await 进入('甲');
  在时区('America/Los_Angeles');
  世界.停在 = '回';
  const 刷新 = 回到前台刷新账号();
  // Nothing has been awaited yet, so the switch has to happen in the synchronous part of the
  // refresh.
  expect(取用户业务日期()).toBe('2026-01-09');
  放行();
  await 刷新;
  await 走完();
  // The failed upload leaves the account in Asia/Shanghai, and the refreshed answer must not pull
  // the date back to the 10th.
  expect([取用户业务日期(), 账号的时区]).toEqual(['2026-01-09', 'Asia/Shanghai']);
  坏着 = false;
  await 回到前台刷新账号();
  await 走完();
  expect([取用户业务日期(), 账号的时区]).toEqual(['2026-01-09', 'America/Los_Angeles']);
});

test.each([
  ['Etc/Unknown', -480, 'Etc/GMT-8'],
  [undefined, 300, 'Etc/GMT+5'],
])('设备说自己在 %s：登录时照时差；照样进得来，按账号的时区，不改它', async (说的, 时差, timeZone) => {
  在时区(说的);
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(时差);
  expect(登录时区()).toBe(timeZone);
  await expect(进入('甲')).resolves.toMatchObject({ 用户: { id: '甲' } });
  expect(世界.收到的.map(({ 路径 }) => 路径)).not.toContain('/api/project/vorbel/me/time-zone');
  退出登录清理();
  // With nobody signed in and no usable device zone, the date falls back to Asia/Shanghai.
  expect(取用户业务日期()).toBe('2026-01-10');
});

test.each([
  ['快两分钟，还没到三点', '2026-01-11T03:01:00+08:00', '2026-01-10'],
  ['慢两分钟，已过三点', '2026-01-11T02:59:00+08:00', '2026-01-11'],
])('钟%s时打开：过一会儿的今天是对的', async (_名, 设备的, businessDate) => {
  在时区('Asia/Shanghai');
  vi.setSystemTime(设备的);
  const calendar = { businessDate, weekStartDate: '2026-01-05' };
  世界.路径表.set('me', (_体, id) => 成功({ ...账号(id ?? ''), timeZone: 'Asia/Shanghai', calendar } as JSON对象));
  await 进入('甲');
  vi.setSystemTime('2026-01-11T03:05:00+08:00');
  // In the first row the device reads 03:01 and the service says the 10th. One hour earlier the
  // device would also say the 10th, so the lag is 0 and 03:05 gives the 11th; a lag of -1 would
  // have left it on the 10th.
  expect(取用户业务日期()).toBe('2026-01-11');
});

test('今天以服务说的为准，随设备往前走，不倒退', async () => {
  vi.setSystemTime(new Date(2026, 0, 8, 12));
  await 进入('甲');
  const 几号 = (...时刻: [日: number, 时: number]) => {
    vi.setSystemTime(new Date(2026, 0, ...时刻));
    return 取用户业务日期();
  };
  // The device is on the 8th and the service on the 10th, a lag of 2. The 7th would give the 9th,
  // so the anchor holds it at the 10th. At 02:00 on the 9th the business day is still the 8th, and
  // at 03:00 the answer moves on to the 11th.
  expect([几号(8, 12), 几号(7, 12), 几号(9, 2), 几号(9, 3), 几号(10, 12)]).toEqual([
    '2026-01-10',
    '2026-01-10',
    '2026-01-10',
    '2026-01-11',
    '2026-01-12',
  ]);
});

// The service says the 10th in each row. A phone showing the 11th gets a lag of -1, so opened on
// the 12th it answers the 11th; with the clock corrected to the 10th the sum is the 9th and the
// anchor lifts it to the 10th.
test.each([
  ['快一天的手机', '2026-01-11T21:00:00', '2026-01-11T22:00:00', '2026-01-10'],
  ['第二天才打开', '2026-01-11T21:00:00', '2026-01-12T08:00:00', '2026-01-11'],
  ['钟后来拨对了', '2026-01-11T21:00:00', '2026-01-10T22:00:00', '2026-01-10'],
  ['没电以后，钟回到了从前', '2026-01-10T21:00:00', '2020-01-01T00:05:00', '2026-01-10'],
  ['钟一直是对的', '2026-01-10T21:00:00', '2026-01-11T08:00:00', '2026-01-11'],
])('没有网时打开，今天也是对的：%s', async (_名, 联网时, 打开时, 今天) => {
  vi.setSystemTime(联网时);
  await 进入('甲');
  vi.setSystemTime(打开时);
  世界.断网 = true;
  // 重新打开的页面，知道的只有设备上的。
  vi.resetModules();
  // Fresh module copies start with empty memory and read the anchor from storage.
  const [再来, 日子] = await Promise.all([import('./session'), import('./business-day')]);
  await 再来.加载登录会话();
  expect(日子.取用户业务日期()).toBe(今天);
});

const 登录过期 = async () => {
  const 原来 = 世界.路径表.get('me');
  世界.路径表.set('me', () => 拒绝('未登录'));
  await 加载登录会话();
  if (原来) 世界.路径表.set('me', 原来);
};
// The remaining life of 0.02 days is about 29 minutes, so after 40 minutes the token has run out
// by itself. The last column says whether the unsent record and the expiry mark are there.
test.each([
  ['一分钟后：是删掉了，不留下什么', 7, 1, [false, false]],
  ['两小时后：登录自己过期了', 7, 120, [true, true]],
  ['四十分钟后，登录本来就快到期', 0.02, 40, [true, true]],
])('送出了删除，没有回答，后来不认登录了。%s', async (_名, 还有几天, 分钟, 留着) => {
  const { 删除云端账号 } = await import('../../home/profile/requests');
  const id = crypto.randomUUID();
  // Only the payload part is filled, with the user id and an expiry in seconds.
  世界.token = `.${btoa(JSON.stringify({ userId: id, exp: Date.now() / 1000 + 还有几天 * 86_400 }))}.`;
  世界.路径表.set('me', () => 成功({ ...账号(id), tutorialSeen: [], seenSets: { journeyHidden: [] } } as JSON对象));
  await 加载登录会话();
  localStorage.setItem(`vorbel_diet_pending:${id}`, '没送到的');
  await expect(删除云端账号(id, '这一次')).rejects.toThrow();
  vi.setSystemTime(Date.now() + 分钟 * 60_000);
  await 登录过期();
  expect([`vorbel_diet_pending:${id}`, 'vorbel_login_expired'].map((键) => localStorage.getItem(键) !== null)).toEqual(
    留着,
  );
});

const 清缓存 = async () => {
  清理本机业务数据();
  await 清除本机数据(true);
};

/** 早先的版本已经这样存着了：键一个字也不能改。 */
test('设备上的每一种键：登录过期、自己退出、清缓存以后还在不在', async () => {
  // The three letters follow the order of the loop below: login expired, signed out, cache
  // cleared. 在 means the key is still there. The made-up vorbel_新的 is removed in all three, so an
  // unknown key with that prefix does not survive.
  const 该 = {
    'tovk-vorbel-protocol-language': '在在在',
    'tovk-theme-local': '在在在',
    vorbel_privacy_consent: '在在在',
    vorbel_attribution_installation: '在在在',
    vorbel_optional_analytics_consent: '在在在',
    'vorbel_optional_analytics:甲': '在在在',
    'vorbel_source_question_answer:甲': '在在在',
    'vorbel_diet_pending:甲': '在在在',
    'vorbel_nest_pending:甲': '在在在',
    'tovk-vorbel-protocol:box-layers-pending:甲': '在在在',
    'tovk-vorbel-protocol:vorbel-name:甲': '在在在',
    'tovk-vorbel-protocol:vorbel-name-pending:甲': '在在在',
    'vorbel_protocol_pending:甲': '在在没',
    'tovk-vorbel-protocol:box-layers:甲': '在在没',
    别的网页: '在在没',
    'vorbel_draft_chat:甲': '在没没',
    'vorbel_nest_first_hints:甲': '在在没',
    vorbel_sound_enabled: '没没在',
    vorbel_session_user: '没没在',
    'vorbel_read_cache:甲:diet_records': '没没没',
    vorbel_新的: '没没没',
  };
  const 还在 = Object.fromEntries(Object.keys(该).map((键) => [键, '']));
  for (const 遇到 of [登录过期, 退出登录清理, 清缓存]) {
    for (const 键 of Object.keys(该)) localStorage.setItem(键, 'x');
    await 遇到();
    for (const 键 of Object.keys(该)) 还在[键] += localStorage.getItem(键) === null ? '没' : '在';
  }
  expect(还在).toEqual(该);
});

describe('记着的东西，只回到它的人那里，而且要来得及', () => {
  const 我 = () => 获得当前用户id() ?? '';
  const 信箱 = new 发件箱({
    键: 每用户存储键.小窝里做的,
    模式: z.string(),
    哪一队: String,
    送出: async () => undefined,
  });
  // A new box is built on each call because it fixes its user when constructed.
  const 一句话 = () => new 草稿箱('chat', z.string());
  const 今天的表 = () => new 草稿箱('journey', z.string(), 取用户业务日期());
  const 各种: Record<string, [记下: () => unknown, 还在: () => boolean]> = {
    一句话: [() => 一句话().写('最近长痘'), () => 一句话().读() !== null],
    今天的表: [() => 今天的表().写('起点'), () => 今天的表().读() !== null],
    做过的事: [() => 信箱.记下(我(), '一杯水'), () => 信箱.排着的(我()).length > 0],
    没送到的选择: [
      () => 更新账号偏好(我(), { hapticsEnabled: false }),
      () => 读取本机偏好(我()).hapticsEnabled === false,
    ],
  };
  const 过了 = (分钟: number) => () => vi.setSystemTime(Date.now() + 分钟 * 60_000);
  // The last column lists what can still be read. An hour exceeds the 30 minutes a dated draft
  // lasts; fifteen hours from noon is 03:00, when the next business day begins.
  test.each<[名: string, 遇到: () => unknown, 回来的: string, 还在: string[]]>([
    ['登录过期，她自己又登录', 登录过期, '甲', ['一句话', '今天的表', '做过的事', '没送到的选择']],
    ['登录过期，来了别人', 登录过期, '乙', []],
    ['自己退出又登录', 退出登录清理, '甲', ['做过的事', '没送到的选择']],
    ['清缓存', 清缓存, '甲', ['做过的事', '没送到的选择']],
    ['过了一小时', 过了(60), '甲', ['一句话', '做过的事', '没送到的选择']],
    ['到了第二天', 过了(15 * 60), '甲', ['一句话', '做过的事', '没送到的选择']],
  ])('%s', async (_名, 遇到, 回来的, 还在) => {
    await 进入('甲');
    世界.断网 = true;
    for (const [记下] of Object.values(各种)) 记下();
    await 走完();
    世界.断网 = false;
    await 遇到();
    await 进入(回来的);
    expect(Object.keys(各种).filter((名) => 各种[名]?.[1]())).toEqual(还在);
  });
});

describe('偏好', () => {
  const 同意 = { version: '2026-11-24', agreedAt: new Date(2026, 0, 10, 12).toISOString() };

  test('以前只在设备上选过的补给服务，以后以服务为准', async () => {
    localStorage.setItem('vorbel_sound_enabled', 'false');
    偏好库.甲 = { ...没选过, hapticsEnabled: false };
    await 进入('甲');
    expect(偏好库.甲).toEqual({ ...没选过, soundEnabled: false, hapticsEnabled: false });
    // The migration mark is set by now, so the null from the service wins over the device's false.
    偏好库.甲.soundEnabled = null;
    await 进入('甲');
    expect(读取本机偏好('甲')).toEqual({ ...没选过, hapticsEnabled: false });
  });

  test('正在上传时又改了，两次都送到', async () => {
    await 进入('甲');
    世界.停在 = '去';
    更新账号偏好('甲', { soundEnabled: false, aiConsent: 同意 });
    await 走完();
    // The first upload carries false and is still held. The newer true differs from it, so it
    // stays pending and goes out next.
    更新账号偏好('甲', { soundEnabled: true });
    放行();
    await 走完();
    expect(偏好库.甲).toMatchObject({ soundEnabled: true, aiConsent: 同意 });
    expect(读取本机偏好('甲')).toMatchObject({ soundEnabled: true, aiConsent: 同意 });
  });

  test('日期快了一天的手机：刚说的同意照样送到', async () => {
    await 进入('甲');
    // The lag becomes -1 and 补上日期 gives a time 24 hours before the device clock. Age measured
    // against the raw clock would be a day, and the consent would be dropped as late.
    登记业务日期锚点(业务日期偏移(取用户业务日期(), -1));
    const 刚说的 = { ...同意, agreedAt: new Date(补上日期()).toISOString() };
    更新账号偏好('甲', { aiConsent: 刚说的 });
    await 走完();
    expect(偏好库.甲?.aiConsent).toEqual(刚说的);
  });

  test('回到前台时问的账号晚到了：等它的工夫收回的同意，不会又算数', async () => {
    await 进入('甲');
    更新账号偏好('甲', { aiConsent: 同意 });
    await 走完();
    世界.停在 = '回';
    const 晚到的 = 回到前台刷新账号();
    await 走完();
    世界.停在 = null;
    更新账号偏好('甲', { aiConsent: null });
    await 走完();
    // The released answer was made before the consent was withdrawn and still contains it.
    放行();
    await 晚到的;
    await 走完();
    expect([偏好库.甲?.aiConsent, 读取本机偏好('甲').aiConsent]).toEqual([null, null]);
  });

  /** 网络一回来，问账号和送出排着的一起开始。 */
  test.each<[名: string, 停在: '去' | '回' | null, 先: () => unknown, 后: () => unknown]>([
    ['都送到了，账号才答', '回', 回到前台刷新账号, () => 同步账号偏好('甲', 世界.token, null)],
    ['还在送，账号就答了', '去', () => 同步账号偏好('甲', 世界.token, null), 回到前台刷新账号],
    ['只送到一项', null, () => (还收几项 = 1), 回到前台刷新账号],
  ])('断网时关掉的，早先的回答不能又打开：%s', async (_名, 停在, 先, 后) => {
    偏好库.甲 = { soundEnabled: true, hapticsEnabled: true, optionalAnalyticsEnabled: true, aiConsent: 同意 };
    await 进入('甲');
    世界.断网 = true;
    const 关掉 = { soundEnabled: false, hapticsEnabled: false, optionalAnalyticsEnabled: false, aiConsent: null };
    更新账号偏好('甲', 关掉);
    await 走完();
    // The row decides where the first request is held while the second one runs; null holds
    // neither.
    Object.assign(世界, { 断网: false, 停在 });
    const 停着的 = 先();
    await 走完();
    世界.停在 = null;
    await 后();
    放行();
    await 停着的;
    await 走完();
    expect(读取本机偏好('甲')).toEqual(关掉);
  });

  test('断网时收回的同意，退出再登录也算数', async () => {
    await 进入('甲');
    更新账号偏好('甲', { aiConsent: 同意 });
    await 走完();
    世界.断网 = true;
    更新账号偏好('甲', { aiConsent: null });
    await 走完();
    世界.断网 = false;
    退出登录清理();
    await 进入('甲');
    expect([偏好库.甲?.aiConsent, 读取本机偏好('甲').aiConsent]).toEqual([null, null]);
  });

  test.each([
    ['退出', () => 退出登录清理()],
    ['令牌失效', 登录过期],
  ])('%s以后换一个人，上一个人的选择不算到他头上', async (_名字, 离开) => {
    await 进入('甲');
    更新账号偏好('甲', { soundEnabled: false, hapticsEnabled: false, optionalAnalyticsEnabled: true, aiConsent: 同意 });
    await 走完();
    await 离开();
    await 进入('乙');
    // The sound and haptics keys carry no user id; left behind, they would be uploaded as 乙's own
    // choices by the migration.
    expect([偏好库.乙, 读取本机偏好('乙')]).toEqual([没选过, 没选过]);
  });

  // The columns are the service's start, the offline choice, a later choice made elsewhere, and
  // what must win at the end; an empty last object means the choice elsewhere stands.
  test.each<[名: string, 先: object, 离线时说: object, 别处后来: object, 最后: object]>([
    ['一样没动过', {}, { soundEnabled: false }, {}, { soundEnabled: false }],
    ['第一次选，别处后来也选了', {}, { optionalAnalyticsEnabled: true }, { optionalAnalyticsEnabled: false }, {}],
    [
      '不让统计，别处却开着',
      {},
      { optionalAnalyticsEnabled: false },
      { optionalAnalyticsEnabled: true },
      { optionalAnalyticsEnabled: false },
    ],
    ['改了选过的', { hapticsEnabled: true }, { hapticsEnabled: false }, {}, { hapticsEnabled: false }],
    ['同意了 AI，别处后来收回', {}, { aiConsent: 同意 }, { aiConsent: null }, {}],
    ['收回了 AI', { aiConsent: 同意 }, { aiConsent: null }, {}, { aiConsent: null }],
  ])('隔了两天才送到：%s', async (_名, 先, 离线时说, 别处后来, 最后) => {
    Object.assign(偏好库.甲 ?? {}, 先);
    await 进入('甲');
    世界.断网 = true;
    更新账号偏好('甲', 离线时说);
    await 走完();
    世界.断网 = false;
    Object.assign(偏好库.甲 ?? {}, 别处后来);
    vi.setSystemTime(new Date(2026, 0, 12, 12));
    // The service's date has to move with the clock. If it stayed on the 10th the lag would be -2
    // and the two days of delay would vanish.
    const calendar = { businessDate: '2026-01-12', weekStartDate: '2026-01-12' };
    世界.路径表.set('me', (_体, id) => 成功({ ...账号(id ?? ''), calendar } as JSON对象));
    await 进入('甲');
    const 该是 = { ...没选过, ...先, ...别处后来, ...最后 };
    expect([偏好库.甲, 读取本机偏好('甲')]).toEqual([该是, 该是]);
  });

  test('使用分析的开关变了才通知', async () => {
    const 通知 = vi.fn();
    窗口.addEventListener(使用分析变化事件, 通知);
    await 进入('甲');
    更新账号偏好('甲', { optionalAnalyticsEnabled: true });
    // optionalAnalyticsEnabled keeps its value here, so only the first call counts.
    更新账号偏好('甲', { optionalAnalyticsEnabled: true, soundEnabled: true });
    await 走完();
    窗口.removeEventListener(使用分析变化事件, 通知);
    expect(通知).toHaveBeenCalledTimes(1);
  });
});

test('没送出的字：退出以后，还在收尾的页面也不替人写回来；换了人看不见', async () => {
  const 打开 = () => new 草稿箱('chat', z.string());
  await 进入('甲');
  const 甲的 = 打开();
  甲的.写('最近长痘');
  退出登录清理();
  甲的.写('最近长痘');
  await 进入('甲');
  // Signing out removed the draft, and the write after it was ignored because the user no longer
  // matched.
  expect(打开().读()).toBeNull();
  甲的.写('最近长痘');
  await 进入('乙');
  expect(打开().读()).toBeNull();
});
