/*
 * Exercises a real substitute service over HTTP and WebSocket, from login, files and chat to
 * injected faults and staged scenarios. 发送 makes the raw request, 问 and 控制 unwrap the JSON
 * envelope for the application and the dev controls, and 登录 builds a token out of them. The
 * service, its database and its clock are shared by the whole file, so afterEach clears rules and
 * resets the clock, and most tests use a phone number of their own. The last tests check
 * structure: cascading deletes and names that don't collide.
 */
import { once } from 'node:events';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { get } from 'node:http';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { sql } from 'kysely';
import { afterAll, afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import type * as z from 'zod';
import { 全局日志单例 } from '../../service/framework/logger';
import { 本地接口列表 } from '../../service/interface';
import { 安全回答模式 } from '../../web/toolkit/contracts/api/guide';
import { 原因词条 } from '../../web/toolkit/texts/tables/reasons';
import { 远端接口列表 } from './interface';
import { 远端句柄 } from './model/schema';
import { 启动替身, type 替身 } from './start';
import { 主题们 } from './subjects';

const 应用 = '/api/project/vorbel';
const 数据目录 = mkdtempSync(join(tmpdir(), 'mirvo-remote-'));
let 服务: 替身;

beforeAll(async () => {
  // Port 0 lets the system choose a free port, so addresses have to be built from 服务.来源 after this
  // has resolved. The extra page origin is the one the cross-origin table below expects to be
  // allowed.
  服务 = await 启动替身({ 数据目录, 端口: 0, 页面来源们: ['https://pages.example'] });
});

afterAll(async () => {
  // 永远不答的请求也拦不住关闭。
  await 控制('rules', { path: 'me', fault: 'silent', times: 1 });
  // The catch is attached at once, so the broken connection becomes a value and not an unhandled
  // rejection. Waiting for the rule to be used up then shows that the request is already held by
  // the service when closing begins.
  const 扣着的 = 问('/me').catch(() => '断开了');
  await 规则用完();
  await 服务.关闭();
  expect(await 扣着的).toBe('断开了');
  rmSync(数据目录, { recursive: true });
});

afterEach(async () => {
  // Clearing the rules also undoes scenarios, so a test that fails halfway doesn't leave its
  // scenario to the next one.
  await 控制('rules', undefined, 'DELETE');
  await 控制('clock', { offset: 0 });
});

type 选项 = { 令牌?: string | undefined; 方法?: string; 头?: Record<string, string> };

function 发送(路径: string, 正文?: unknown, { 令牌, 方法 = 'POST', 头 = {} }: 选项 = {}): Promise<Response> {
  const 是表单 = 正文 instanceof FormData;
  return fetch(服务.来源 + 路径, {
    method: 方法,
    headers: {
      ...(是表单 ? {} : { 'Content-Type': 'application/json' }),
      ...(令牌 ? { authorization: `Bearer ${令牌}` } : {}),
      ...头,
    },
    ...(方法 === 'GET' ? {} : { body: 是表单 ? 正文 : JSON.stringify(正文 ?? {}) }),
  });
}

// biome-ignore lint/suspicious/noExplicitAny: 各条路径的回答样子不同，由断言来查。
type 信封 = { status: string; data: any; detail?: string };
const 问 = async (路径: string, 正文?: unknown, 选项?: 选项): Promise<信封> =>
  (await 发送(应用 + 路径, 正文, 选项)).json() as Promise<信封>;
const 控制 = async (路径: string, 正文?: unknown, 方法 = 'POST'): Promise<信封> =>
  (await 发送(`/api/dev/${路径}`, 正文, { 方法 })).json() as Promise<信封>;

/**
 * A rule with a times limit leaves the state once it has been used up. This waits until the list
 * is empty, so another rule without a limit would keep it waiting until the timeout.
 */
const 规则用完 = () =>
  vi.waitUntil(async () => (await 控制('state', undefined, 'GET')).data.rules.length === 0, 30_000);

async function 登录(phone: string): Promise<string> {
  const { data } = await 问('/auth/phone', { phone });
  // The service hands the code back as testCode, which lets a login run without receiving a
  // message.
  const 验证 = { phone, code: data.testCode, verificationId: data.verificationId, timeZone: 'Asia/Shanghai' };
  return (await 问('/auth/sms/verify', 验证)).data.token;
}

test('用验证码登录：错的不放行，试太多次作废，用过的不能再用', async () => {
  const phone = '13900000001';
  const 开始 = await 问('/auth/phone', { phone });
  expect(开始.data).toMatchObject({ action: 'verify', retryAfterSeconds: 60 });
  const { verificationId, testCode } = 开始.data;
  const 验证 = (code: string, 号码 = phone) =>
    问('/auth/sms/verify', { phone: 号码, code, verificationId, timeZone: 'Asia/Shanghai' });
  // Picks a wrong code that can't equal the real one, even if that happens to be 000000.
  const 错的 = testCode === '000000' ? '000001' : '000000';

  await expect(验证(错的)).resolves.toMatchObject({ status: 'fail', data: '验证码不正确' });
  // The right code with another number is refused, but it doesn't use up the verification: the
  // owner's attempt right after it succeeds.
  await expect(验证(testCode, '13900000002')).resolves.toMatchObject({ data: '验证码已失效，请重新获取' });
  const { token } = (await 验证(testCode)).data;
  await expect(验证(testCode)).resolves.toMatchObject({ data: '验证码已失效，请重新获取' });
  await expect(问('/memory/count', {}, { 令牌: token })).resolves.toEqual({ status: 'success', data: { count: 0 } });

  // A new verification starts the count afresh. Five wrong codes use it up, so the sixth attempt
  // fails although its code is right.
  const 再来 = (await 问('/auth/phone', { phone })).data;
  for (let 次 = 0; 次 < 5; 次 += 1) {
    await 问('/auth/sms/verify', { phone, code: 错的, verificationId: 再来.verificationId, timeZone: 'Asia/Shanghai' });
  }
  const 结果 = await 问('/auth/sms/verify', {
    phone,
    code: 再来.testCode,
    verificationId: 再来.verificationId,
    timeZone: 'Asia/Shanghai',
  });
  expect(结果.data).toBe('验证码错误次数太多，请重新获取');
});

test('钟拨到明天再拨回来，还能马上要到新的验证码', async () => {
  const phone = '13900000006';
  // The first code is issued a day ahead. Once the clock is back, that issue time lies in the
  // future, and a waiting period measured from it could last about a day; the full 60 seconds show
  // that a new code was sent.
  await 控制('clock', { offset: 86_400_000 });
  await 问('/auth/phone', { phone });
  await 控制('clock', { offset: 0 });
  expect((await 问('/auth/phone', { phone })).data.retryAfterSeconds).toBe(60);
});

test('用户的话和号码不进日志；令牌七天后失效', async () => {
  const 日志: string[] = [];
  // The log is tapped before the login, so the phone number and token are covered from the moment
  // they first appear.
  全局日志单例.pipe((_级别, _空间, 文本) => void 日志.push(文本));
  const phone = '13900000007';
  const 令牌 = await 登录(phone);
  const { id } = (await 问('/me', {}, { 令牌 })).data;
  await 问('/memory/add', { content: '我怕黑', category: '偏好', source: 'chat' }, { 令牌 });
  // The unknown member makes this request invalid, so the log of a refused body is checked too.
  await 发送(`${应用}/memory/add`, { content: '我怕黑', 怕黑: 1 }, { 令牌 });
  await 问('/memory/list', {}, { 令牌 });
  // Proves that lines were really captured; with an empty log the next check would pass for
  // nothing.
  expect(日志.some((行) => 行.includes('/memory/list'))).toBe(true);
  expect(日志.filter((行) => [phone, '怕黑', 令牌, id].some((秘密) => 行.includes(秘密)))).toEqual([]);

  // The two offsets sit on either side of the seven-day limit, at 596,160,000 and 613,440,000 ms
  // against 604,800,000.
  for (const [天数, status] of [
    [6.9, 'success'],
    [7.1, 'fail'],
  ] as const) {
    await 控制('clock', { offset: Math.round(天数 * 86_400_000) });
    expect((await 问('/me', {}, { 令牌 })).status).toBe(status);
  }
});

test.each([
  ['capacitor://localhost', `${应用}/me`, true],
  ['https://localhost', `${应用}/nowhere`, true],
  ['capacitor://localhost', '/api/user/get-user-config', true],
  ['https://localhost', '/api/dev/seeds', false],
  ['https://localhost', '/api/project/login', false],
  ['https://pages.example', `${应用}/auth/phone`, true],
  ['https://example.com', `${应用}/auth/phone`, false],
  ['http://localhost:5173', `${应用}/auth/phone`, false],
  ['null', `${应用}/me`, false],
])('从 %s 读 %s：%s', async (origin, 路径, 准许) => {
  // The surplus member makes the body invalid on purpose: the header must also be right on failed
  // answers and on unknown paths, or the page couldn't read the error. OPTIONS covers the
  // preflight.
  for (const 方法 of ['POST', 'OPTIONS']) {
    const 回答 = await 发送(路径, { 多余: 1 }, { 方法, 头: { origin } });
    expect(回答.headers.get('access-control-allow-origin'), 方法).toBe(准许 ? origin : null);
  }
});

test('昵称和列表长得过分就不收；早先存下的照旧，也不妨碍改别的', async () => {
  const 令牌 = await 登录('13900000031');
  const { id } = (await 问('/me', {}, { 令牌 })).data;
  const 写 = async (collection: string, data: object, operation = 'set') =>
    (await 问('/database', { operation, collection, documentId: id, data }, { 令牌 })).status;
  const 长昵称 = '豆'.repeat(60);
  expect(await 写('user_profiles', { nickname: 长昵称 })).toBe('fail');
  await 写('user_profiles', { nickname: '小豆' });
  // Writes straight to the table to plant a nickname that the endpoint would refuse, standing for
  // one saved before the limit.
  await 远端句柄().updateTable('user').set({ nickname: 长昵称 }).where('id', '=', id).execute();
  // An update that doesn't touch the nickname passes despite the long stored one, while the next
  // one changes it to another long value and fails.
  expect(await 写('user_profiles', { height: 170 }, 'update')).toBe('success');
  expect(await 写('user_profiles', { nickname: `${长昵称}!` }, 'update')).toBe('fail');
  expect((await 问('/me', {}, { 令牌 })).data.nickname).toBe(长昵称);

  const 产品们 = (几样: number, 批: string) => ({
    assets: Array.from({ length: 几样 }, (_, 第) => ({
      id: 批 + 第,
      type: 'supplement',
      name: '豆',
      status: 'used_up',
    })),
  });
  expect(await 写('user_assets', 产品们(2001, '甲'))).toBe('fail');
  // Used-up items stay when a later write omits them, so the limit applies to the merged list:
  // 1500 + 501 = 2001 is refused and 1500 + 500 = 2000 is accepted.
  expect(await 写('user_assets', 产品们(1500, '甲'))).toBe('success');
  // 用完的没带上也留着，不能一批一批地攒。
  expect(await 写('user_assets', 产品们(501, '乙'))).toBe('fail');
  expect(await 写('user_assets', 产品们(500, '乙'))).toBe('success');
  const messages = Array.from({ length: 3001 }, () => ({ role: 'user', content: '豆' }));
  expect(await 写('user_chat_conversations', { messages })).toBe('fail');
});

test('先认人，再读文件；一次也只收一张照片', async () => {
  const 送 = (份数: number, 令牌?: string) => {
    const 表单 = new FormData();
    表单.set('kind', 'journey');
    for (let 份 = 0; 份 < 份数; 份 += 1) 表单.append('files', new Blob(['图']), 'a.jpg');
    return 发送(`${应用}/file/upload`, 表单, { 令牌 });
  };
  const 令牌 = await 登录('13900000010');
  // Two files get through the form parser and are refused by the endpoint, while three already
  // fail in the parser. The same three without a token answer 未登录, which shows that the user is
  // checked before the form is read.
  expect(await (await 送(2, 令牌)).json()).toMatchObject({ data: '请选择一张图片' });
  expect(await (await 送(3, 令牌)).text()).toMatch(/^Form 解析失败/);
  expect(await (await 送(3)).json()).toEqual({ status: 'fail', data: '未登录' });
});

test('回答丢了，同一次上传再送一遍，还是那一份', async () => {
  const 令牌 = await 登录('13900000012');
  const 送 = async (operationId: string) => {
    const 表单 = new FormData();
    for (const [名, 值] of Object.entries({ kind: 'journey', operationId })) 表单.set(名, 值);
    表单.set('files', new Blob([Buffer.from('ffd8ffe000104a4649460001', 'hex')]), 'a.jpg');
    return ((await (await 发送(`${应用}/file/upload`, 表单, { 令牌 })).json()) as 信封).data.id;
  };
  const [头一遍, 再送, 另一次] = [await 送('甲'), await 送('甲'), await 送('乙')];
  // The bytes are the same in all three uploads, so the operationId alone decides whether the
  // earlier file is returned.
  expect([再送, 另一次 === 头一遍]).toEqual([头一遍, false]);
});

test('对话删掉以后，运营者读不到说过的话，用量还在；答到一半删掉的也一样', async () => {
  const { token: 令牌, userId } = (await 控制('seeds', { seed: 'new' })).data;
  const 管理员 = (await 控制('seeds', { seed: 'administrator' })).data.token;
  const 聊 = async (requestId: string, conversationId: string) => {
    const data = { message: '我怕黑', conversationId, requestId, locale: 'zh-CN', tone: '温柔', navigateTargets: [] };
    return (await 问('/call-function', { name: 'chat', data }, { 令牌 })).data.result;
  };
  const 存对话 = (conversationId: string) =>
    问('/database', { operation: 'add', collection: 'user_chat_conversations', data: { conversationId } }, { 令牌 });
  const 看 = async (路径: string, 正文: object) => (await 问(`/dashboard/ai/${路径}`, 正文, { 令牌: 管理员 })).data;
  // Gathers the places where the words could still surface, three operator views and the user's
  // own chatResult, into one string that can be searched.
  const 都看一遍 = async (sessionId: string, eventGroupId: string) =>
    JSON.stringify([
      await 看('sessions', { userId }),
      await 看('session', { userId, sessionId }),
      await 看('turn', { userId, eventGroupId }),
      (await 问('/call-function', { name: 'chatResult', data: { requestId: eventGroupId } }, { 令牌 })).data,
    ]);

  const { conversationId, messages } = await 聊('一', '');
  const { id: documentId } = (await 存对话(conversationId)).data;
  // Confirms that the text is visible before the deletion; otherwise its absence later would prove
  // nothing.
  expect(await 都看一遍(conversationId, '一')).toContain('我怕黑');
  await 控制('scenarios', { scenario: 'chat-slow' });
  // Not awaited, because the conversation has to be deleted while this answer is still running.
  // Clearing the rules then ends the slow scenario so that the answer can finish.
  const 答到一半 = 聊('二', conversationId);
  await vi.waitUntil(async () => (await 都看一遍(conversationId, '二')).includes('running'), 30_000);
  await 问('/database', { operation: 'remove', collection: 'user_chat_conversations', documentId }, { 令牌 });
  await 控制('rules', undefined, 'DELETE');
  await 答到一半;
  for (const 轮 of ['一', '二']) {
    const 看到的 = await 都看一遍(conversationId, 轮);
    expect(看到的).not.toContain('我怕黑');
    // For the first turn the reply is known as well, so it too has to be gone.
    if (轮 === '一') expect(看到的).not.toContain(messages[0]);
  }
  // 聊的时候北京也许过了零点：连昨天一起看。
  const 北京 = (几天前: number) => new Date(Date.now() + (8 - 24 * 几天前) * 3_600_000).toISOString().slice(0, 10);
  const { turns } = await 看('turns', { userId, start: 北京(1), end: 北京(0) });
  expect(turns.map(({ inputTokens }: { inputTokens: number }) => inputTokens)).toEqual([3, 3]);
});

test.each([
  ['localhost', 200],
  ['10.0.2.2:80', 200],
  ['[::1]:80', 200],
  ['localhost.example.com', 403],
])('别人的域名指到这台机器，也算不上同源：%s', async (host, 状态码) => {
  // Port 80 in the table isn't the real port, so the host name alone decides, and
  // localhost.example.com shows that a matching prefix isn't enough.
  const [回答] = await once(get(`${服务.来源}/api/dev/state`, { headers: { host } }), 'response');
  expect(回答.resume().statusCode).toBe(状态码);
});

test('别人替我标的“今天没做”不算数', async () => {
  const [我, 别人] = [await 登录('13900000008'), await 登录('13900000009')];
  const 今天 = (await 问('/me', {}, { 令牌: 我 })).data.calendar.businessDate;
  const data = { weeklyProtocol: { startDate: 今天, days: [[{ id: '洗脸' }]] } };
  const { id } = (await 问('/database', { operation: 'add', collection: 'user_protocols', data }, { 令牌: 我 })).data;
  const 标记 = { kind: '协议任务', targetId: '洗脸', protocolId: id, businessDate: 今天, marked: true };
  // The order matters: the other user's mark is tried first and must change nothing, and then the
  // owner's identical mark completes the day, whose plan holds a single task.
  for (const [令牌, 结果] of [
    [别人, '未完成'],
    [我, '完成'],
  ]) {
    await 问('/collection/mark', 标记, { 令牌 });
    expect((await 问('/collection/status', { supportedSeriesIds: [] }, { 令牌: 我 })).data.today).toBe(结果);
  }
});

test('应用的接口会答的每一种失败，都有英文', () => {
  // Reads the finite set of failure values from each interface's error schema through zod's
  // internals. A schema without such a set contributes nothing, and what remains are reasons with
  // no entry in 原因词条.
  const 没有的 = [...本地接口列表, ...远端接口列表]
    .filter((接口) => String(接口.获得路径()).startsWith(应用))
    .flatMap((接口) => [...((接口.获得接口返回器().获得接口错误形式() as z.ZodObject).shape.data._zod.values ?? [])])
    .filter((原因) => !Object.hasOwn(原因词条, 原因));
  expect(没有的).toEqual([]);
});

test('文件只给它的主人；不是图片的不收；主人被删掉，文件也没了', async () => {
  const 主人 = await 登录('13900000003');
  const 别人 = await 登录('13900000004');
  const 图片 = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex');
  const 上传 = (内容: Buffer) => {
    const 表单 = new FormData();
    表单.set('kind', 'journey');
    表单.set('files', new Blob([new Uint8Array(内容)]), 'journey.jpg');
    return 问('/file/upload', 表单, { 令牌: 主人 });
  };
  const { data } = await 上传(图片);
  // The upload was named journey.jpg, so the .png ending shows that the type is taken from the
  // content and not from the file name.
  expect(data.url).toBe(`${应用}/file/${data.id}.png`);

  const 读到 = await 发送(data.url, undefined, { 令牌: 主人, 方法: 'GET' });
  expect(读到.headers.get('content-type')).toBe('image/png');
  expect(Buffer.from(await 读到.arrayBuffer())).toEqual(图片);
  // A stranger and a visitor without a token both get 404, the same as for a file that doesn't
  // exist.
  for (const 令牌 of [别人, undefined]) {
    expect((await 发送(data.url, undefined, { 令牌, 方法: 'GET' })).status).toBe(404);
  }
  await expect(上传(Buffer.from('<script>'))).resolves.toMatchObject({ status: 'fail' });

  const 在磁盘上 = () => readdirSync(join(数据目录, 'files')).includes(`${data.id}.png`);
  const { id } = (await 问('/me', {}, { 令牌: 主人 })).data;
  const 管理员 = (await 控制('seeds', { seed: 'administrator' })).data.token;
  expect(在磁盘上()).toBe(true);
  await 发送('/api/demo/crud/user/delete', { id }, { 令牌: 管理员 });
  // The file may go shortly after the delete request is answered, so the disk is polled.
  await expect.poll(在磁盘上).toBe(false);
});

/** 先连好推送，再发请求；推送都记在 `推送们` 里。 */
async function 带着推送问(路径: string, 令牌?: string) {
  // The same id goes into the socket address and the request header, which is how the service
  // knows where to push. 推送们 keeps filling after this function has returned, so callers can poll
  // it.
  const id = crypto.randomUUID();
  const 连接 = new WebSocket(`${服务.来源.replace('http', 'ws')}/ws?id=${id}`);
  const 推送们: 信封['data'][] = [];
  连接.on('message', (消息) => 推送们.push(JSON.parse(String(消息))));
  await once(连接, 'open');
  const 回答 = (await (await 发送(路径, {}, { 令牌, 头: { 'ws-client-id': id } })).json()) as 信封;
  return { 回答, 推送们, 连接 };
}

test('推送的连接可以被断开；扣着的连接自己断了，服务不受影响', async () => {
  const 路径 = '/api/demo/ws/progress';
  await 控制('rules', { path: 路径, fault: 'drop-push' });
  const { 回答, 推送们, 连接 } = await 带着推送问(路径);
  // The request itself succeeds; just the push channel is cut, with nothing delivered on it.
  expect([回答.status, 推送们, 连接.readyState === WebSocket.OPEN]).toEqual(['success', [], false]);

  await 控制('rules', undefined, 'DELETE');
  await 控制('rules', { path: '/ws', fault: 'silent', times: 1 });
  // A plain socket writes the upgrade request by hand, so the connection can be reset while the
  // service is still holding it without an answer.
  const 插座 = connect(Number(new URL(服务.来源).port), '127.0.0.1');
  插座.write('GET /ws?id=a HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n');
  await 规则用完();
  await once(插座.resetAndDestroy(), 'close');
  // The message text is what matters here: it comes from a service that is still answering.
  expect((await 问('/me')).data).toBe('未登录');
});

describe('场景', () => {
  const 跟随 = `${应用}/prescription/watch`;
  // The offset counts from real time, not from the previous offset, so a later step within a test
  // needs a larger number.
  const 往前拨 = (秒: number) => 控制('clock', { offset: 秒 * 1000 });
  // Takes the question names from the schema, so a new question is answered with false here
  // without a change to the test.
  const 都说没有 = Object.fromEntries(安全回答模式.keyof().options.map((题) => [题, false]));

  async function 开始(scenario: string, seed = 'ended-plan') {
    const 令牌: string = (await 控制('seeds', { seed })).data.token;
    await 控制('scenarios', { scenario });
    const 读 = async (collection: string, _id: string) =>
      (await 问('/database', { operation: 'get', collection, filters: { _id } }, { 令牌 })).data.data[0];
    const 调用 = async (name: string, data = {}) => (await 问('/call-function', { name, data }, { 令牌 })).data;
    await 调用('saveGenerationSettings', { categories: [], safetyScreen: { ...都说没有, confirmedAt: Date.now() } });
    return { 令牌, 读, 调用 };
  }

  test.each([
    ['guide-quick', 'no-plan', 3],
    ['guide-slow', 'ended-plan', 200],
  ])('%s：先存好草稿，再推送结果', async (场景, 种子, 秒) => {
    const { 令牌, 读, 调用 } = await 开始(场景, 种子);
    // The subscription comes before the generation starts, so the answer is idle and both later
    // states arrive as pushes, in order.
    const { 回答, 推送们 } = await 带着推送问(跟随, 令牌);
    expect(回答.data).toEqual({ 生成: { 状态: 'idle' } });
    const { taskId } = (await 调用('generatePrescription', { reason: '换季' })).result;
    await 往前拨(秒);
    await expect.poll(() => 推送们.map(({ 生成 }) => 生成.状态)).toEqual(['running', 'done']);
    const { 任务id, 结局, 入参 } = 推送们[1].生成;
    expect([任务id, 入参]).toEqual([taskId, { reason: '换季' }]);
    expect((await 读('user_weekly_reports', 结局.reportId)).prescription.status).toBe('draft');
  });

  test('没写成的说出原因；清除之后，又写得成了', async () => {
    const { 令牌, 调用 } = await 开始('guide-fails');
    await 调用('generatePrescription');
    await 往前拨(3);
    await expect
      .poll(async () => (await 问('/prescription/watch', {}, { 令牌 })).data.生成.结局)
      .toEqual({ success: false, error: 'report_generation_failed' });
    await 控制('rules', undefined, 'DELETE');
    await 调用('generatePrescription');
    // Six and not three: the clock already stands at 3, so this moves the second job on by another
    // three seconds.
    await 往前拨(6);
    await expect.poll(async () => (await 问('/prescription/watch', {}, { 令牌 })).data.生成.结局?.success).toBe(true);
  });

  test('“写好了”先推送，回答说的还是“在写”；慢的采纳问两次只排一份计划', async () => {
    const { 令牌, 读, 调用 } = await 开始('guide-done-first');
    await 调用('generatePrescription');
    const { 回答, 推送们 } = await 带着推送问(跟随, 令牌);
    // The push already says done while the answer to the same watch request still says running, so
    // a client mustn't let the late answer overwrite the newer state.
    expect([推送们[0].生成.状态, 回答.data.生成.状态]).toEqual(['done', 'running']);

    const { reportId } = 推送们[0].生成.结局;
    await 控制('scenarios', { scenario: 'stale-draft' });
    // The refusal must leave the draft untouched, because the same report is accepted below.
    expect((await 调用('acceptPrescription', { reportId })).result).toMatchObject({ error: 'prescription_stale' });
    await 控制('scenarios', { scenario: 'accept-slow' });
    const 两次 = Promise.all([1, 2].map(() => 调用('acceptPrescription', { reportId })));
    let 答了 = false;
    void 两次.then(() => {
      答了 = true;
    });
    // Moves the clock on in growing steps of 200 seconds until both calls have answered. Awaiting
    // them directly would stall, as the slow acceptance waits on this clock.
    for (let 秒 = 200; !答了; 秒 += 200) await 往前拨(秒);
    const [甲, 乙] = await 两次;
    // Equal answers include the same protocolId, so the two calls led to one plan.
    expect(乙).toEqual(甲);
    expect(await 读('user_protocols', 甲.result.protocolId)).toMatchObject({ reportId });
    expect((await 读('user_weekly_reports', reportId)).prescription.status).toBe('accepted');
  });

  test('照片先退回后通过；打卡作废；必须更新', async () => {
    // Three scenarios run side by side here. The photo refusal applies to one request, so the
    // second upload already succeeds.
    for (const scenario of ['photo-refused', 'merge-discards', 'forced-update']) await 控制('scenarios', { scenario });
    expect(await 问('/skin/analyze', new FormData())).toMatchObject({ status: 'fail', data: '照片质量不足' });
    expect(await 问('/skin/analyze', new FormData())).toMatchObject({ status: 'success', data: { od: 7 } });
    expect((await 问('/protocol/merge-checkins', { changes: [{ operationId: '甲', itemId: 'x' }] })).data).toEqual({
      appliedOperationIds: [],
      discardedOperations: [{ operationId: '甲' }],
    });
    expect((await 问('/app-update/get')).data.ios.forceUpdate).toBe(true);
  });
});

test('按规则捣乱，用完次数就恢复', async () => {
  const 令牌 = await 登录('13900000005');
  const 数记忆 = () => 发送(`${应用}/memory/count`, {}, { 令牌 });
  const 正常 = { status: 'success', data: { count: 0 } };
  const 各种: [规则: object, 状态码: number, 正文: unknown][] = [
    [{ fault: 'fail', text: '不行', detail: '歇一会儿' }, 200, { status: 'fail', data: '不行', detail: '歇一会儿' }],
    [{ fault: 'maintenance', minutes: 15 }, 200, { status: 'fail', data: { 错误码: '服务维护中', 预计恢复分钟: 15 } }],
    [{ fault: 'answer', data: [1] }, 200, { status: 'success', data: [1] }],
    [{ fault: 'expired-token' }, 200, { status: 'fail', data: '未登录' }],
    [{ fault: 'gateway' }, 502, expect.stringContaining('<title>502 Bad Gateway</title>')],
    [{ fault: 'not-found' }, 404, ''],
  ];
  for (const [规则, 状态码, 正文] of 各种) {
    // The rule is spread last and can override the defaults. Because times is 1, the second
    // request of each round must be back to normal.
    await 控制('rules', { path: 'memory/*', times: 1, ...规则 });
    const 回答 = await 数记忆();
    const 文本 = await 回答.text();
    // The gateway page is HTML and the 404 body is empty, so just text that starts with a brace is
    // parsed.
    expect([回答.status, 文本.startsWith('{') ? JSON.parse(文本) : 文本]).toEqual([状态码, 正文]);
    await expect((await 数记忆()).json()).resolves.toEqual(正常);
  }
  await 控制('rules', { path: 'memory/count', fault: 'refuse', times: 1 });
  // This fault cuts the connection, so fetch rejects and there is no status to compare.
  await expect(数记忆()).rejects.toThrow('fetch failed');
});

test('端口关上一阵，自己再打开', async () => {
  const 通吗 = () =>
    发送('/terms', undefined, { 方法: 'GET' }).then(
      ({ ok }) => ok,
      () => false,
    );
  await 控制('offline', { seconds: 2 });
  await expect.poll(通吗).toBe(false);
  await expect.poll(通吗).toBe(true);
});

test('重置到种子：计划是完整的，登录还有效；离线打卡只并进一次', async () => {
  const { token: 令牌 } = (await 控制('seeds', { seed: 'mid-plan' })).data;
  const 读计划 = async () =>
    (await 问('/database', { operation: 'get', collection: 'user_protocols' }, { 令牌 })).data.data[0];
  const 计划 = await 读计划();
  expect(计划.weeklyProtocol.days.map((天: unknown[]) => 天.length > 10)).toEqual(Array(7).fill(true));

  const 今天 = (await 问('/pet/state', {}, { 令牌 })).data.businessDate;
  // days[3] is today's list in this seed, and the task must still be open, or the merge from false
  // to true would have nothing to change.
  const 没做的 = 计划.weeklyProtocol.days[3].find(({ completed }: { completed: boolean }) => !completed).id;
  const 标记 = { kind: '协议任务', targetId: 没做的, protocolId: 计划._id, businessDate: 今天, marked: true };
  await 问('/collection/mark', 标记, { 令牌 });
  const 读标记 = async () => (await 问('/collection/status', { supportedSeriesIds: [] }, { 令牌 })).data.marks;
  await expect(读标记()).resolves.toHaveLength(1);

  const 改动 = { itemId: 没做的, businessDate: 今天, baseCompleted: false, completed: true };
  const 合并 = (...changes: object[]) =>
    问('/protocol/merge-checkins', { documentId: 计划._id, baseVersion: 1, changes }, { 令牌 });
  const 第一次 = [
    { ...改动, operationId: '做了' },
    { ...改动, operationId: '没有这件事', itemId: 'x' },
  ];
  const 答 = { appliedOperationIds: ['做了'], discardedOperations: [{ operationId: '没有这件事' }] };
  await expect(合并(...第一次)).resolves.toEqual({ status: 'success', data: 答 });
  // 做了，就不再是“今天没做”。
  await expect(读标记()).resolves.toEqual([]);
  await 合并({ ...改动, operationId: '撤回', baseCompleted: true, completed: false });
  // 第一次的回答丢了，手机又送来一遍：不能把撤回的又勾上。
  await expect(合并(...第一次)).resolves.toEqual({ status: 'success', data: 答 });
  // The repeated batch got its old answer back but wasn't applied again, so the withdrawn tick
  // stays false.
  expect((await 读计划()).weeklyProtocol.completedMap[今天][没做的]).toBe(false);

  await 控制('seeds', { seed: 'mid-plan', language: 'en-US' });
  // The token from before the reset still reads the plan, and none of its task texts contain a
  // Chinese character.
  const 英文计划 = await 读计划();
  expect(
    JSON.stringify(英文计划.weeklyProtocol.days.flat().map(({ content }: { content: string }) => content)),
  ).not.toMatch(/\p{Script=Han}/u);
});

test('回答丢了：事情只办一次，问的人却不知道', async () => {
  const 令牌 = await 登录('13900000077');
  await 控制('rules', { path: 'memory/add', fault: 'lost-answer', times: 1 });
  // The answer is lost only after the work is done: the caller sees an error, yet the count below
  // is 1.
  await expect(问('/memory/add', { content: '怕晒', category: '护肤', source: 'chat' }, { 令牌 })).rejects.toThrow();
  expect((await 问('/memory/count', {}, { 令牌 })).data).toEqual({ count: 1 });
});

test('每张有 user_id 的表都跟着账号一起删', async () => {
  // Lists tables that have a user_id column but no foreign key on it with cascading delete. A
  // table found here would keep its rows after the account is gone.
  const { rows } = await sql`
    select 表.name from sqlite_schema 表, pragma_table_info(表.name) 列
    where 表.type = 'table' and 列.name = 'user_id' and not exists (
      select 1 from pragma_foreign_key_list(表.name) where "from" = 'user_id' and on_delete = 'CASCADE'
    )`.execute(远端句柄());
  expect(rows).toEqual([]);
});

test('各主题的路径和迁移不重名', () => {
  const 路径们 = [...本地接口列表, ...远端接口列表].map((项) => `${项.获得方法()} ${项.获得路径()}`);
  // Migrations, functions and scenarios go into one pool with the paths, so a name shared between
  // two kinds also counts as a clash. The filter keeps second and later occurrences, which names
  // the culprit when the test fails.
  const 别的 = 主题们.flatMap(({ 迁移们 = [], 函数们 = [], 场景们 = {} }) => [
    ...迁移们.map(({ 名称 }) => 名称),
    ...函数们.map(([名]) => 名),
    ...Object.keys(场景们),
  ]);
  expect([...路径们, ...别的].filter((名, 序号, 全部) => 全部.indexOf(名) !== 序号)).toEqual([]);
});
