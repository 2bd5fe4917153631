/*
 * Runs the public call forms against one fake service that replaces both the API manager and the
 * network state. A test sets the answer for a path, may hold or lose the round trip, then compares
 * what the caller gets with the requests the service recorded. The shared state lives in 世界, which
 * is reset before each test and signed in as 甲. Tests that need exact seconds switch to fake
 * timers themselves, and the real ones come back afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as z from 'zod';
import { 世界, 成功, 拒绝, 放行, 登录, 走完, 重来 } from '../../../tests/fake-service';
import { 删除账号契约, 建档完成契约 } from '../contracts/api/account';
import { 确认动作契约 } from '../contracts/api/chat-actions';
import { 宽读 } from '../contracts/api/contract';
import { 旅程契约 } from '../contracts/api/journey';
import { 添加记忆契约, 记忆列表契约, 记忆数契约 } from '../contracts/api/memory';
import { 通知智能体契约 } from '../contracts/api/voice-call';
import { 创建调用者, 安静取得, 安静调用, 换了人码, 监听不认登录, 认定用户, 调用 } from './call';
import { 手动离线码, 读不懂码, 超时码 } from './failure-texts';
import { 登记认得重复 } from './safe-repeats';

/**
 * The mock factory below is hoisted above ordinary constants, so the flag has to be hoisted too or
 * the getter would read it before it exists.
 */
const 设置 = vi.hoisted(() => ({ 有远端服务: true }));
vi.mock('./api-manager', () => import('../../../tests/fake-service'));
vi.mock('./network-state', () => import('../../../tests/fake-service'));
vi.mock('../contracts/settings', async (原来的) => ({
  ...(await 原来的<object>()),
  // A getter is read at each access, so a test can flip the flag after call.ts has already been
  // imported.
  get 有远端服务() {
    return 设置.有远端服务;
  },
}));

const 一句话 = { roomId: '一', taskId: '一', text: '在吗', reply: false };

beforeEach(() => {
  重来();
  登记认得重复(false);
  设置.有远端服务 = true;
  登录('甲');
  // The count depends on the user, so the number itself shows whose token carried the request: 3
  // for 甲, 0 for anyone else.
  世界.路径表.set('memory/count', (_体, 用户id) => 成功({ count: 用户id === '甲' ? 3 : 0 }));
  世界.路径表.set('onboarding/complete', () => 成功());
});
afterEach(() => vi.useRealTimers());

test('等回答时换了人：回答不交出来，除非调用方自己指定了令牌', async () => {
  世界.停在 = '去';
  const 结局们 = Promise.allSettled([
    安静调用(记忆数契约, {}),
    调用(记忆数契约, {}),
    安静取得(记忆数契约, {}),
    调用(记忆数契约, {}, { 授权token: 世界.token }),
  ]);
  // The user changes while all four calls are held. They still arrive as 甲, because the token was
  // fixed when each call began; only the call with an explicit token gets its 3 back.
  登录('乙');
  放行();
  expect(await 结局们).toMatchObject([
    { value: { status: 'unexpected', data: 换了人码 } },
    { reason: { name: 'AbortError' } },
    { reason: { name: 'AbortError' } },
    { value: { count: 3 } },
  ]);
  expect(世界.收到的.map(({ 用户id }) => 用户id)).toEqual(['甲', '甲', '甲', '甲']);
});

test('分几步的事：换了人，后一步不再送出；自己管令牌的不受影响', async () => {
  const 自己的 = 世界.token;
  const 我 = 认定用户();
  await 我.调用(记忆数契约, {});
  登录('乙');
  // The pinned caller compares the current token with the one it started with before sending, so
  // the second step fails and the service has still recorded one request.
  await expect(我.调用(建档完成契约, {})).rejects.toThrow(换了人码);
  expect(世界.收到的).toHaveLength(1);
  // This caller's token source returns the old token each time, so its comparison never sees a
  // change.
  expect(await 创建调用者(() => 自己的).调用(记忆数契约, {})).toEqual({ count: 3 });
});

test('服务不认的是现在用着的令牌，才说一声；不认以前那个人的，不关现在的事', async () => {
  const 听到 = vi.fn();
  监听不认登录(听到);
  世界.路径表.set('memory/count', () => 拒绝('未登录'));
  const 以前的 = 世界.token;
  登录('乙');
  // The refused token belongs to 甲 while 乙 is signed in. Telling the listeners here would end a
  // session that the refusal says nothing about.
  await 安静调用(记忆数契约, {}, { 授权token: 以前的 });
  expect(听到).not.toHaveBeenCalled();
  await 安静调用(记忆数契约, {});
  expect(听到).toHaveBeenCalledOnce();
});

test('没有远端服务：只有远端才答的不送出，别的照常', async () => {
  设置.有远端服务 = false;
  // The refusal is made by the page itself before sending, which is why the recorded paths below
  // hold just the second call.
  expect(await 安静调用(记忆数契约, {})).toEqual(拒绝('功能未开启'));
  await 调用(建档完成契约, {});
  expect(世界.收到的.map(({ 路径 }) => 路径)).toEqual([建档完成契约.路径]);
});

test('过了时限是网络问题；自己取消的照原样抛出', async () => {
  世界.停在 = '回';
  const 控制器 = new AbortController();
  // A limit and a signal are both given, to show that the caller's own reason comes out unchanged
  // instead of the timeout code.
  const 取消的 = 安静调用(记忆数契约, {}, { 时限: 5000, 信号: 控制器.signal });
  await 走完();
  控制器.abort('不要了');
  await expect(取消的).rejects.toBe('不要了');

  vi.useFakeTimers();
  const 结局 = vi.fn();
  // The same spy takes success and failure, so "not called" at 4999 ms means the call has not
  // settled in either way. One millisecond later the limit of 5000 is reached.
  调用(记忆数契约, {}, { 时限: 5000 }).then(结局, 结局);
  await vi.advanceTimersByTimeAsync(4999);
  expect(结局).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(结局).toHaveBeenCalledWith(expect.objectContaining({ 错误码: 超时码 }));
});

test('连接断在半路：再做一遍也一样的，照原样再问一次；别的不问', async () => {
  世界.丢回答 = 1;
  expect(await 安静调用(记忆数契约, {})).toEqual(成功({ count: 3 }));
  世界.路径表.set('voice-action/notify', () => 成功());
  世界.丢回答 = 1;
  expect((await 安静调用(通知智能体契约, 一句话)).status).toBe('unexpected');
  // Two counts and one notify: the lost count was asked again, the lost notify was not.
  expect(世界.收到的.map(({ 路径 }) => 路径.replace(/.*\//, ''))).toEqual(['count', 'count', 'notify']);
});

test.each([
  ['认得', true, 2],
  ['不认得', false, 1],
])(
  '回答丢了，服务%s重复的：只能办一次的照原样再来几次；编号在地址里，下一件的更大，也可以是调用方自己的',
  async (_, 认得, 送几次) => {
    登记认得重复(认得);
    // Collects the number from the address of every arrival, including those whose answer is then
    // lost, so its length equals the number of sends.
    const 编号们: string[] = [];
    世界.路径表.set('memory/add', (_体, _用户id, { 路径 }) => {
      编号们.push(new URLSearchParams(路径.split('?')[1]).get('operationId') ?? '');
      return 成功();
    });
    const 记忆 = { content: '怕晒', category: '护肤', source: '手动' };
    世界.丢回答 = 1;
    expect((await 安静调用(添加记忆契约, 记忆)).status).toBe(认得 ? 'success' : 'unexpected');
    expect(编号们).toEqual(Array(送几次).fill(编号们[0]));
    // A fresh copy of the module stands for a page reload; its number must still be larger than
    // the one used before.
    vi.resetModules();
    const 刷新以后 = await import('./call');
    await 刷新以后.安静调用(添加记忆契约, 记忆);
    await 安静调用(添加记忆契约, { ...记忆, operationId: '排着的' });
    // Numbers have the form device.number. The last entry is the caller's own, so the one before
    // it comes from the reloaded module; splitting both gives device, number, device, number.
    const [设备, 号, 同一台, 更大的] = [编号们[0], 编号们.at(-2)].flatMap((编号) => 编号?.split('.'));
    expect([编号们.at(-1), 同一台]).toEqual(['排着的', 设备]);
    expect(Number(更大的)).toBeGreaterThan(Number(号));
    // 正文里一个多余的成员也没有：不认得的成员，服务可以拒绝。
    expect(世界.收到的.map(({ 体 }) => 体)).toEqual(编号们.map(() => 记忆));
  },
);

test('别的都答了，悬着的过几秒再问一次；做一遍和两遍不一样的不问', async () => {
  vi.useFakeTimers();
  世界.停在 = '去';
  const [数, 加] = [安静调用(记忆数契约, {}), 安静调用(通知智能体契约, 一句话)];
  // Both calls are held before they reach the service. At 6 s nothing has been repeated yet, since
  // patience is 7 s.
  await vi.advanceTimersByTimeAsync(6000);
  世界.停在 = null;
  await 安静调用(记忆数契约, {});
  await vi.advanceTimersByTimeAsync(2000);
  // The two arrivals are the count asked at 6 s and the repeat sent at 7 s. The held requests are
  // not among them.
  expect([await 数, 世界.收到的.length]).toEqual([成功({ count: 3 }), 2]);
  // 6 + 2 + 12 makes 20 s, the general limit, at which the call that may not be repeated gives up.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await 加).toEqual({ status: 'unexpected', data: 超时码 });
});

test('点了头的事要做一分钟：别的都答了，也只等着，不再点一次头', async () => {
  vi.useFakeTimers();
  世界.路径表.set('chat-action/confirm', async () => {
    await new Promise((完成) => setTimeout(完成, 60_000));
    return 成功({ items: [] });
  });
  const 确认 = 安静调用(确认动作契约, { pendingId: '重排' });
  // A quick answer every second keeps the slow-service extension off, so a call on the general
  // limit would have ended at 20 s. This one must last the full 60 s and be sent once.
  for (let 秒 = 0; 秒 < 61; 秒 += 1) {
    await vi.advanceTimersByTimeAsync(1000);
    await 安静调用(记忆数契约, {});
  }
  expect((await 确认).status).toBe('success');
  expect(世界.收到的.filter(({ 路径 }) => 路径 === 确认动作契约.路径)).toHaveLength(1);
});

test('自己选了离线：谁也不问，除了去看好没好的那一个', async () => {
  世界.手动离线 = true;
  expect(await 安静调用(记忆数契约, {})).toEqual({ status: 'unexpected', data: 手动离线码 });
  expect(世界.收到的).toEqual([]);
  expect((await 安静调用(记忆数契约, {}, { 离线也问: true })).status).toBe('success');
});

test('少了字段的回答不算成功，除非页面说了可以少', async () => {
  世界.路径表.set('memory/count', () => 成功());
  expect((await 安静调用(记忆数契约, {})).status).toBe('unexpected');
  // The wider schema supplies 0 for the missing field, so the same answer now counts as read.
  expect(await 调用(宽读(记忆数契约, z.object({ count: z.int().default(0) })), {})).toEqual({ count: 0 });
  // @ts-expect-error 契约里没有这个字段。
  宽读(记忆数契约, z.object({ total: z.int() }));
});

test('有不认得的值：给人看的略过它，改好写回去的不算读到', async () => {
  const 一条 = {
    _id: '1',
    content: '爱散步',
    category: '习惯',
    source: 'chat',
    weight: 1,
    createdAt: '',
    updatedAt: '',
  };
  // The first entry has a null where text is required and is dropped whole; the second merely
  // carries an extra key, which is removed while the entry stays.
  世界.路径表.set('memory/list', () =>
    成功({
      memories: [
        { ...一条, content: null },
        { ...一条, categoryV2: 7 },
      ],
    }),
  );
  expect(await 调用(记忆列表契约, {})).toEqual({ memories: [一条] });

  const 读旅程 = () => 安静调用(旅程契约, { request: { operation: 'list' } });
  世界.路径表.set('journey', () => 成功({ entries: [], serverTime: 1, timeZone: 'UTC' }));
  expect((await 读旅程()).status).toBe('success');
  // An entry that could be skipped for display makes the whole journey unreadable here, because
  // writing back a shortened list would lose it.
  世界.路径表.set('journey', () => 成功({ entries: [{ milestone: 28 }], serverTime: 1, timeZone: 'UTC' }));
  expect(await 读旅程()).toEqual({ status: 'unexpected', data: 读不懂码 });
});

test('服务函数：参数包进去，结果拆出来', async () => {
  世界.路径表.set('call-function', () => 成功({ result: { success: true } }));
  expect(await 调用(删除账号契约, {})).toEqual({ success: true });
  // The body shows the wrapping of a service function: its name beside the arguments, while the
  // caller gets just what was under `result`.
  expect(世界.收到的[0]?.体).toEqual({ name: 'deleteAccount', data: {} });
});
