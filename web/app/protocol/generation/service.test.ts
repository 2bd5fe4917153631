/*
 * Runs guide generation, adoption, plan rescheduling and draft edits against one scripted backend
 * held in 服务. Requests made through the mocked 请求postJson are sorted by path: watch paths become
 * fake connections that a test can push to or cut, database reads return a single plan row, and
 * other calls are logged by name and answered by 服务.函数. Fake timers drive retries and timeouts, so
 * a test sets the backend state, lets seconds pass, then checks the promise, the toasts or the
 * number of calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 重来 } from '../../../../tests/fake-service';
import {
  type 协议生成推送,
  type 说明书生成推送,
  跟随协议契约,
  跟随说明书契约,
} from '../../../toolkit/contracts/api/guide';
import { type JSON对象, 服务不可用码, type 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 网络请求错误, 读不懂码 } from '../../../toolkit/request/failure-texts';
import { 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 写生成现况 } from '../../home/page/generation-status';
import { 推导首页协议状态, 无事发生 } from '../../home/page/plan-state';
import { 写入强制引导标记, 读取强制引导标记 } from '../../shell/data/first-run';
import { type 当前用户, 设置当前用户 } from '../../shell/session/current-user';
import { 重置会话数据 } from '../../shell/session/signals';
import { 创建草稿修改 } from '../guide/edits';
import { 后台采纳说明书, 说明书过期错误, 读取采纳中报告id } from './adoption';
import { 确保说明书生成订阅, 说明书生成 } from './guide-task';
import { 启动说明书生成 } from './launch';
import { 请求生成协议 } from './plan-request';
import { 协议重排进行中, 确保协议生成订阅, 读取协议重排观察 } from './plan-stream';

/**
 * Hoisted code runs before the imports, so modules that touch document while loading already find
 * this EventTarget. Dispatching visibilitychange on it with hidden false imitates a return to the
 * foreground.
 */
const 页面 = vi.hoisted(() => {
  const 页面 = Object.assign(new EventTarget(), { hidden: false });
  Object.assign(globalThis, { document: 页面 });
  return 页面;
});
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
const 网络回来时 = vi.hoisted(() => new Set<() => void>());
vi.mock('../../../toolkit/request/network-state', async () => ({
  ...(await import('../../../../tests/fake-service')),
  // Set.add returns the set itself, which is truthy, so the && hands back the unsubscribe
  // function.
  监听网络恢复: (做: () => void) => 网络回来时.add(做) && (() => 网络回来时.delete(做)),
}));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../shell/consent/ai-consent', () => ({ 确保AI同意: async () => undefined }));
const 提示们 = vi.hoisted((): string[] => []);
vi.mock('../../../toolkit/overlay/toast', () => {
  const 提示 = (文字: string) => void 提示们.push(文字);
  return { 成功提示: 提示, 信息提示: 提示, 警告提示: 提示 };
});

type 连接 = { 路径: string; 推(消息: object): void; 断(): void };
const 断线 = { status: 'unexpected', data: 'TypeError: Failed to fetch' } as const;
/**
 * The result is merged into 服务 to replace 函数; setTimeout passes 响应 on to 答 once the given seconds
 * have run.
 */
const 过一会儿 = (响应: 标准接口响应, 秒 = 5) => ({
  函数: () => new Promise<标准接口响应>((答) => setTimeout(答, 秒 * 1000, 响应)),
});
const 网关出错: 标准接口响应 = { status: 'unexpected', data: { 错误码: 服务不可用码 } };
const 读不懂: 标准接口响应 = { status: 'unexpected', data: `Error: ${读不懂码}` };
const 答 = (result: object): 标准接口响应 => ({ status: 'success', data: { result: result as JSON对象 } });
let 服务: {
  生成: 说明书生成推送;
  协议: 协议生成推送;
  草稿: string | null;
  说明书: object;
  计划: string | null;
  排于: number;
  推送不通: boolean;
  跟不上: boolean;
  函数: (名: string) => 标准接口响应 | Promise<标准接口响应>;
};
let 连接们: 连接[];
let 函数们: string[];

vi.mock('../guide/lookups', async (原来的) => ({
  ...(await 原来的<object>()),
  读取最新说明书草稿: async () => {
    // The draft id 读不到 stands for a read that throws, which differs from null, where the read
    // succeeds and finds no draft.
    if (服务.草稿 === '读不到') throw new Error('读不到');
    return 服务.草稿 && { 报告id: 服务.草稿, 说明书: 服务.说明书 };
  },
}));

const 在跑: 说明书生成推送 = { 状态: 'running', 任务id: 't', 开始时间: 5 };
const 做完 = (
  结局: Extract<说明书生成推送, { 状态: 'done' }>['结局'] = { success: true, reportId: 'r' },
): 说明书生成推送 => ({
  ...{ 状态: 'done', 任务id: 't', 结局 },
  入参: { reason: '换季', review: { goalSelfCheck: { 控油: '做到' }, irritation: false } },
});
const 重排 = (revision: number, 状态: 协议生成推送['状态'], 服务id = '甲机'): 协议生成推送 => ({
  ...{ 服务id, revision, 状态, 任务id: 'x' },
});
/**
 * Only the newest connection receives the message; with no connection open, nothing happens.
 */
const 推 = (消息: object) => 连接们.at(-1)?.推(消息);
const 问过 = ({ 路径 }: { 路径: string }) => 连接们.filter((连接) => 连接.路径 === 路径).length;
/**
 * The async variant also lets pending promises settle, so 过(0) flushes finished work without
 * moving the clock.
 */
const 过 = (秒: number) => vi.advanceTimersByTimeAsync(秒 * 1000);

beforeEach(() => {
  vi.useFakeTimers();
  重来();
  Object.assign(世界, { 在手机上: false, token: '令牌' });
  设置当前用户({ id: '甲' } as 当前用户);
  重置会话数据();
  const 起初 = { 说明书: {}, 生成: { 状态: 'idle' }, 协议: 重排(1, 'idle'), 草稿: 'r', 计划: '旧', 排于: 1 } as const;
  服务 = { ...起初, 推送不通: false, 跟不上: false, 函数: () => 答({ taskId: 't' }) };
  // The toast list is emptied in place because the hoisted mock holds that same array; the other
  // two lists can simply be replaced.
  [连接们, 函数们, 提示们.length] = [[], [], 0];
  vi.spyOn(API管理器, '请求postJson').mockImplementation((async (
    路径: string,
    体: JSON对象,
    推: 连接['推'],
    _连上: unknown,
    断: 连接['断'],
  ) => {
    // The row id joins plan and time, so raising 排于 from 1 to 3 turns r1 into r3: a new plan for
    // the same report.
    if (路径.endsWith('database'))
      return {
        status: 'success',
        data: { data: [{ _id: `${服务.计划}${服务.排于}`, reportId: 服务.计划, generatedAt: 服务.排于 }] },
      };
    if (!路径.endsWith('watch')) {
      const 名 = String(体.name);
      函数们.push(名);
      return 服务.函数(名);
    }
    // The attempt is recorded before it can fail, so tests that limit reconnects also count the
    // unsuccessful ones.
    连接们.push({ 路径, 推, 断 });
    // 推送不通 cuts the connection but still answers with the current state, while 跟不上 makes the
    // answer itself fail.
    if (服务.推送不通) 断();
    return 服务.跟不上 ? 断线 : { status: 'success', data: { 生成: 服务.生成, 协议: 服务.协议 } };
  }) as never);
});
afterEach(() => {
  重置会话数据();
  vi.restoreAllMocks();
  vi.useRealTimers();
  // One table case switches this on, and leaving it on would change how later tests treat failed
  // requests.
  登记认得重复(false);
});

/**
 * Returns once the task has taken start time 5 from the running state, which shows that it is
 * attached to the service's own run.
 */
async function 开始一次() {
  服务.生成 = 在跑;
  const 任务 = 启动说明书生成({ 原因: '换季', 原有草稿: '' });
  await 过(0);
  expect(任务.开始时间).toBe(5);
  return 任务;
}
const 写好了 = { 成功: true, 报告id: 'r' };

test('结果比“开始了”的回答先到，也算数', async () => {
  // Subscribing first opens the connection that the start call below pushes its result through,
  // before its own answer returns.
  await 确保说明书生成订阅();
  服务.函数 = () => {
    推({ 生成: 做完() });
    return 答({ taskId: 't' });
  };
  expect(await 启动说明书生成({}).任务).toMatchObject(写好了);
  // 首页还没重读，卡片就和提示一起变。
  expect(推导首页协议状态(false, {} as never, { ...无事发生, ...写生成现况(null) })?.状态).toBe('草稿');
});

test.each<[string, () => void, number]>([
  ['连接断了', () => 连接们.at(-1)?.断(), 5],
  ['连接死了，没有人说；回到前台', () => 页面.dispatchEvent(new Event('visibilitychange')), 0],
  ['连接死了，没有人说，也一直开着', () => undefined, 31],
])('%s：写完了的说明书拿得到', async (_, 出事, 秒) => {
  const { 任务 } = await 开始一次();
  服务.生成 = 做完();
  出事();
  await 过(秒);
  expect(await 任务).toMatchObject(写好了);
  // Two connections: the first one and a single replacement, whose opening answer already carries
  // the finished state, so no push is needed.
  expect(问过(跟随说明书契约)).toBe(2);
});

test('没有网就不去连，说没问到；网络一回来就问，写完了的拿得到', async () => {
  const { 任务 } = await 开始一次();
  世界.断网 = true;
  连接们.at(-1)?.断();
  await 过(60);
  await expect(确保协议生成订阅()).rejects.toThrow();
  // Sixty offline seconds add no connection to the first one, and the plan subscription fails
  // without ever reaching the request layer.
  expect([连接们.length, 读取协议重排观察().读取失败]).toEqual([1, true]);

  服务.生成 = 做完();
  世界.断网 = false;
  for (const 做 of 网络回来时) 做();
  await 过(0);
  expect(await 任务).toMatchObject(写好了);
  expect([问过(跟随说明书契约), 问过(跟随协议契约)]).toEqual([2, 1]);
});

test.each([
  ['推送不通', { 推送不通: true }, 1],
  ['问不到', { 跟不上: true }, 11],
])('%s的网络里：有结果在等，一分钟也只问几次，好了就拿得到', async (_, 怎样, 最多) => {
  Object.assign(服务, 怎样);
  // Subscribing may reject in these networks, and allSettled lets the test go on to count the
  // attempts.
  await Promise.allSettled([确保说明书生成订阅(), 确保协议生成订阅()]);
  await 过(300);
  expect(问过(跟随说明书契约)).toBeLessThanOrEqual(最多);
  expect(问过(跟随协议契约)).toBeLessThanOrEqual(最多);

  服务.生成 = 在跑;
  // Clearing the list makes the next count cover only the 120 seconds in which a task is waiting.
  连接们 = [];
  const { 任务 } = 启动说明书生成({});
  await 过(120);
  expect(问过(跟随说明书契约)).toBeLessThan(16);
  Object.assign(服务, { 跟不上: false, 生成: 做完() });
  await 过(90);
  expect(await 任务).toMatchObject(写好了);
});

test.each<[string, () => void, boolean]>([
  ['服务在写', () => Object.assign(服务, { 生成: 在跑 }), true],
  ['已经写好了', () => undefined, true],
  ['只有原来的那份', () => Object.assign(服务, { 说明书: { createdAt: 1 } }), false],
])('开始的回答丢了，%s：先去看，再说成没成', async (_, 其实, 成了) => {
  // The start takes effect on the service first and only then is the answer lost, so resending
  // blindly could write a second guide.
  服务.函数 = () => {
    其实();
    return 断线;
  };
  // 服务也许把新的写回原来的报告里。
  服务.说明书 = { createdAt: 2 };
  // The earlier draft is r 1. A guide with createdAt 1 is that same draft and the task fails,
  // while createdAt 2 under the same report id counts as new.
  const { 任务 } = 启动说明书生成({ 原因: '换季', 原有草稿: 'r 1' });
  // The handler is attached before time moves, so a rejection during the waits is not reported as
  // unhandled.
  任务.catch(() => undefined);
  await 过(1);
  服务.生成 = 做完();
  await 过(31);
  if (成了) expect(await 任务).toMatchObject(写好了);
  else await expect(任务).rejects.toThrow();
  expect(函数们).toHaveLength(1);
  expect(说明书生成.最近生成失败 === null).toBe(成了);
});

test('说了没成以后它才写好：再试一次拿到的是它，不再写一份', async () => {
  Object.assign(服务, { 函数: () => 断线, 草稿: null });
  const 头一次 = 启动说明书生成({ 原有草稿: '' });
  await expect(头一次.任务).rejects.toThrow();
  服务.草稿 = 'r';
  // 这时流程刚读到的，它已经是“原有”的了。
  expect(await 启动说明书生成({ 原有草稿: 'r' }).任务).toMatchObject(写好了);
  // The second start names r as its earlier draft, yet still resolves with it and sends nothing,
  // because r appeared after the failed attempt.
  expect(函数们).toHaveLength(1);
});

test('写好的那份读不懂：再试一次写新的，不再等到它', async () => {
  服务.草稿 = null;
  const { 任务 } = await 开始一次();
  服务.生成 = { 状态: 'idle' };
  推({ 生成: 做完() });
  await expect(任务).rejects.toThrow();
  // The unreadable result must not satisfy this retry, so a second start call is expected.
  启动说明书生成({ 原有草稿: 'r' }).任务.catch(() => undefined);
  await 过(1);
  expect(函数们).toHaveLength(2);
});

test('没有带着什么开始的，结局里就不说：照样拿得到', async () => {
  const { 任务 } = await 开始一次();
  const { 入参: _没说, ...生成 } = 做完() as Extract<说明书生成推送, { 状态: 'done' }>;
  推({ 生成 });
  await 过(0);
  // Racing against a plain string turns a task that is still pending into a failed match instead
  // of a test that hangs.
  expect(await Promise.race([任务, '还在等'])).toMatchObject(写好了);
});

test('写好的草稿这会儿读不到：过一会儿再读，不说没写成', async () => {
  服务.草稿 = '读不到';
  const { 任务 } = await 开始一次();
  推({ 生成: 做完() });
  await 过(0);
  服务.草稿 = 'r';
  await 过(5);
  expect(await 任务).toMatchObject(写好了);
  // One toast in total proves that no failure was announced while the draft could not be read.
  expect(提示们).toHaveLength(1);
});

test.each<[说明书生成推送, string]>([
  [{ 状态: 'idle' }, '后端丢失了说明书生成任务'],
  [做完({ success: true, reportId: '别的' }), '没有找到对应的草稿'],
])('推来 %j：任务失败，留下重试要的原因', async (生成, 错误) => {
  const { 任务 } = await 开始一次();
  任务.catch(() => undefined);
  服务.草稿 = null;
  推({ 生成 });
  await 过(0);
  await expect(任务).rejects.toThrow(错误);
  expect(说明书生成).toMatchObject({ 当前任务: null, 最近生成失败: { 原因: '换季' } });
});

test('重新打开过页面才失败：复盘的回答从服务拿回来，不用再填', async () => {
  服务.生成 = 在跑;
  await 确保说明书生成订阅();
  推({ 生成: 做完({ success: false, error: 'x' }) });
  expect(说明书生成.最近生成失败).toMatchObject({ 原因: '换季', 复盘: { 目标自评: { 控油: '做到' }, 有刺激: false } });
  // A start without arguments takes over the review answers kept in the failure record.
  expect(启动说明书生成({}).复盘).toEqual({ 目标自评: { 控油: '做到' }, 有刺激: false });
});

test('别处开始的那一次失败了：只记一回，不建任务', async () => {
  服务.生成 = 做完({ success: false, error: 'x' });
  await 确保说明书生成订阅();
  expect(说明书生成).toMatchObject({ 当前任务: null, 最近生成失败: { 原因: '换季' } });
  // After the record is cleared, pushing the same finished result again must not bring it back.
  说明书生成.最近生成失败 = null;
  推({ 生成: 服务.生成 });
  expect(说明书生成.最近生成失败).toBeNull();
});

test('退出登录：上一个人的生成和采纳，什么也不留给下一个人', async () => {
  const { 任务 } = await 开始一次();
  // The test completes this answer by hand after the session reset, so the reply lands when the
  // adopting session is already gone.
  const 回答 = 创建待定<标准接口响应>();
  服务.函数 = () => 回答.结果;
  const 采纳 = 后台采纳说明书('r');
  重置会话数据();
  推({ 生成: 做完({ success: false, error: 'x' }) });
  回答.完成(答({ success: true, protocolId: 'p' }));
  await expect(任务).rejects.toThrow('已经换了人');
  await expect(采纳).rejects.toThrow('已经换了人');
  expect(说明书生成).toEqual({ 当前任务: null, 最近推送: null, 刚写好: null, 最近生成失败: null });
  // The in-memory id is cleared, but the stored marker stays under the key of user 甲, where
  // another user id does not find it.
  expect([读取采纳中报告id(), Object.keys(localStorage)]).toEqual([null, ['vorbel_guide_accepting:甲']]);
});

test('采纳：过期的不动标记；成了的只问一次，引导走到收尾', async () => {
  写入强制引导标记('甲', 'flow');
  // 架子变了，服务自己也重排了同一份报告原来的计划：那不是她要的这一份。
  Object.assign(服务, { 计划: 'r', 排于: 3, 函数: () => 答({ error: 'prescription_stale' }) });
  // The plan list already shows r at time 3, but the explicit stale reply wins. With no reason
  // given, 过期原因 falls back to other and the gear list is empty.
  await expect(后台采纳说明书('r', 2)).rejects.toMatchObject({ 过期原因: 'other', 新增装备: [] });
  expect(读取强制引导标记('甲')).toBe('flow');
  服务.函数 = () => 答({ success: true, protocolId: 'p' });
  await Promise.all([后台采纳说明书('r'), 后台采纳说明书('r')]);
  // One call for the stale attempt and one shared by the two simultaneous adoptions.
  expect(函数们).toHaveLength(2);
  expect(读取强制引导标记('甲')).toBe('tutorial');
});

test.each<[string, 标准接口响应, 消息: string]>([
  ['说哪里变了，码不认得', 答({ error: 'stale_guide', staleReason: 'gear', addedGear: ['面霜'] }), 'stale_guide'],
  // 不认得的码不是给人看的。
  ['说不出哪里变了', 答({ error: 'busy', staleReason: null }), ''],
  ['一送就断', 断线, '发生了问题，请稍后重试。'],
  ['服务自己出了错', 读不懂, '发生了问题，请稍后重试。'],
])('采纳没成，%s：当场就说，也说得出是不是过期', async (_, 响应, 消息) => {
  服务.函数 = () => 响应;
  const 错误 = 后台采纳说明书('r').catch((原因: unknown) => 原因);
  await 过(1);
  expect(提示们).toHaveLength(1);
  expect(await 错误).toMatchObject({ message: 消息 });
  // A stated staleReason makes the error a stale one even though its code is unknown; the busy
  // reply with a null reason does not.
  expect((await 错误) instanceof 说明书过期错误).toBe(消息 === 'stale_guide');
});

test.each([
  ['网关出错', 网关出错, false],
  ['网关出错，服务认得重复', 网关出错, true],
  ['读不懂', 读不懂, false],
  ['成了，却说不全', 答({ success: true }), false],
])('采纳时过了十秒，答的是%s：二十秒里就说，不当作还在排', async (_, 响应, 认得) => {
  登记认得重复(认得);
  Object.assign(服务, 过一会儿(响应, 10));
  const 错误 = 后台采纳说明书('r').catch((原因: unknown) => 原因);
  // The reply comes at ten seconds, so the toast has to appear within the five that follow.
  await 过(15);
  expect(提示们).toHaveLength(1);
  expect(await 错误).toBeInstanceOf(网络请求错误);
});

test('采纳时服务正在重排，答得读不懂：重排完了也没有它的计划，就说没成', async () => {
  Object.assign(服务, { 函数: () => 读不懂, 协议: 重排(2, 'running') });
  后台采纳说明书('r').catch(() => undefined);
  // While the reschedule runs, the unreadable reply proves nothing, so fifty seconds pass in
  // silence. Failure is announced only after it has finished without a plan for r.
  await 过(50);
  expect(提示们).toEqual([]);
  服务.协议 = 重排(3, 'done');
  推({ 协议: 服务.协议 });
  await 过(45);
  expect(提示们).toHaveLength(1);
});

/**
 * Writes the adoption marker as an earlier page would have left it: report id, send time and, in
 * one case, the time 2 that is also passed to 后台采纳说明书.
 */
const 记着 = (...几样: string[]) => localStorage.setItem('vorbel_guide_accepting:甲', 几样.join(' '));
test.each<[string, () => void, number]>([
  ['丢了回答', () => Object.assign(服务, 过一会儿(断线)), 1],
  ['网关等不及了', () => Object.assign(服务, 过一会儿(读不懂, 40)), 1],
  ['一直不答', () => Object.assign(服务, { 函数: () => new Promise(() => undefined) }), 1],
  [
    '别处已经在排，当场拒绝',
    () => Object.assign(服务, { 函数: () => 答({ error: 'busy' }), 协议: 重排(2, 'running') }),
    1,
  ],
  ['送出以后重新打开了应用', () => 记着('r', `${Date.now()}`, '2'), 0],
  ['送出以后更新了应用', () => Object.assign(服务, { 计划: '旧' }, 记着('r', `${Date.now()}`)), 0],
])('采纳时%s，服务却在排：只送一次，等它排完；同一份报告原来的计划不算', async (_, 出事, 次) => {
  // A plan for r at time 1 exists from the start in most cases. As the adoption passes 2, that
  // plan must not count, while the one at 3 set below does.
  服务.计划 = 'r';
  出事();
  const 采纳 = 后台采纳说明书('r', 2);
  await 过(150);
  expect(提示们).toEqual([]);
  Object.assign(服务, { 计划: 'r', 排于: 3 });
  await 过(21);
  await 采纳;
  // The two cases with a stored marker expect no call at all, since the request was already sent
  // before the page opened.
  expect(函数们).toHaveLength(次);
  expect([提示们, localStorage.getItem('vorbel_guide_accepting:甲')]).toEqual([['你的护肤计划已经排好了。'], null]);
});

test('直接排计划，丢了回答：只送一次，等到新的计划', async () => {
  Object.assign(服务, 过一会儿(断线));
  const 排 = 请求生成协议({ requestId: '一' });
  await 过(100);
  // The row id goes from 旧1 to 新1, which is how the lost answer is made up for.
  服务.计划 = '新';
  await 过(25);
  await 排;
  expect(函数们).toEqual(['generateProtocol']);
});

test('改草稿丢了回答：只送一次，看说明书里改成了没有', async () => {
  服务.函数 = () => 断线;
  服务.说明书 = { assetVerdicts: [{ assetId: '霜', verdict: '备用' }], agreements: [{ id: '早睡' }] };
  const { 改判决, 删约定 } = 创建草稿修改('r');
  // 霜 already reads 备用 and 防晒 is not among the agreements, so both edits count as done. The next
  // two contradict the stored guide and reject. Each edit is sent once, giving four calls.
  expect(await 改判决('霜', '备用')).toBe(服务.说明书);
  expect(await 删约定('防晒')).toBe(服务.说明书);
  await expect(改判决('霜', '暂停')).rejects.toThrow();
  await expect(删约定('早睡')).rejects.toThrow();
  expect(函数们).toHaveLength(4);
});

test('重排：旧的修订不算；换了服务就断开，也不再挡着生成；回来是空闲就是中断了', async () => {
  await 确保协议生成订阅();
  推({ 协议: 重排(3, 'running') });
  // Revision 2 is older than the 3 already seen, so its done state is ignored and the reschedule
  // still counts as running.
  推({ 协议: 重排(2, 'done') });
  expect(协议重排进行中()).toBe(true);
  连接们.at(-1)?.断();
  expect(协议重排进行中()).toBe(true);
  await 过(5);
  推({ 协议: 重排(4, 'running') });
  // A different 服务id makes the revisions incomparable: the watch is marked as failed and stops
  // blocking generation until the reconnect five seconds later.
  推({ 协议: 重排(5, 'done', '乙机') });
  expect([读取协议重排观察().读取失败, 协议重排进行中()]).toEqual([true, false]);
  await 过(5);
  expect(读取协议重排观察()).toMatchObject({ 读取失败: false, 任务中断: true });
});
