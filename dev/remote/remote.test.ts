import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { 启动替身, type 替身 } from './start';

const 应用 = '/api/project/vorbel';
const 数据目录 = mkdtempSync(join(tmpdir(), 'mirvo-remote-'));
let 服务: 替身;

beforeAll(async () => {
  服务 = await 启动替身({ 数据目录, 端口: 0 });
}, 60_000);

afterAll(async () => {
  await 服务.关闭();
  rmSync(数据目录, { recursive: true });
});

afterEach(() => 控制('rules', undefined, 'DELETE'));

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

async function 登录(phone: string): Promise<string> {
  const { data } = await 问('/auth/phone', { phone });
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
  const 错的 = testCode === '000000' ? '000001' : '000000';

  await expect(验证(错的)).resolves.toMatchObject({ status: 'fail', data: '验证码不正确' });
  await expect(验证(testCode, '13900000002')).resolves.toMatchObject({ data: '验证码已失效，请重新获取' });
  const { token } = (await 验证(testCode)).data;
  await expect(验证(testCode)).resolves.toMatchObject({ data: '验证码已失效，请重新获取' });
  await expect(问('/memory/count', {}, { 令牌: token })).resolves.toEqual({ status: 'success', data: { count: 0 } });

  const 再来 = (await 问('/auth/phone', { phone })).data;
  for (let 次 = 0; 次 < 5; 次 += 1) {
    await 问('/auth/sms/verify', { phone, code: 错的, verificationId: 再来.verificationId, timeZone: 'Asia/Shanghai' });
  }
  // 马上再要一个，还是作废的那个：不能靠重发来多猜几次。
  const { data: 第三次 } = await 问('/auth/sms/send', { phone });
  const 结果 = await 问('/auth/sms/verify', {
    phone,
    code: 第三次.testCode,
    verificationId: 第三次.verificationId,
    timeZone: 'Asia/Shanghai',
  });
  expect(结果.data).toBe('验证码错误次数太多，请重新获取');
});

test('钟拨到明天再拨回来，还能马上要到新的验证码', async () => {
  const phone = '13900000006';
  try {
    await 控制('clock', { offset: 86_400_000 });
    await 问('/auth/phone', { phone });
  } finally {
    await 控制('clock', { offset: 0 });
  }
  expect((await 问('/auth/phone', { phone })).data.retryAfterSeconds).toBe(60);
});

test('文件只给它的主人；不是图片的不收', async () => {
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
  expect(data.url).toBe(`${应用}/file/${data.id}.png`);

  const 读到 = await 发送(data.url, undefined, { 令牌: 主人, 方法: 'GET' });
  expect(读到.headers.get('content-type')).toBe('image/png');
  expect(Buffer.from(await 读到.arrayBuffer())).toEqual(图片);
  for (const 令牌 of [别人, undefined]) {
    expect((await 发送(data.url, undefined, { 令牌, 方法: 'GET' })).status).toBe(404);
  }
  await expect(上传(Buffer.from('<script>'))).resolves.toMatchObject({ status: 'fail' });
});

/** 打开推送连接，做一次推送测试；记下各条推送和回答到达的次序。 */
async function 跟着进度(): Promise<string[]> {
  const id = crypto.randomUUID();
  const 连接 = new WebSocket(`${服务.来源.replace('http', 'ws')}/ws?id=${id}`);
  const 到达: string[] = [];
  连接.on('message', (消息) => 到达.push(JSON.parse(String(消息)).data));
  await new Promise((完成, 失败) => 连接.once('open', 完成).once('error', 失败));
  await (await 发送('/api/demo/ws/ws-test', {}, { 头: { 'ws-client-id': id } })).json();
  到达.push('回答');
  连接.close();
  return 到达;
}

test('推送先到，回答后到；可以让推送乱序，也可以不让连', async () => {
  const 正常 = ['收到请求', '正在处理：1/3', '正在处理：2/3', '正在处理：3/3', '回答'];
  await expect(跟着进度()).resolves.toEqual(正常);
  await 控制('rules', { path: '/api/demo/ws/ws-test', fault: 'reverse-push' });
  await expect(跟着进度()).resolves.toEqual([正常[1], 正常[0], 正常[3], 正常[2], '回答']);
  await 控制('rules', { path: '/ws', fault: 'refuse' });
  await expect(跟着进度()).rejects.toThrow();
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
    await 控制('rules', { path: 'memory/*', times: 1, ...规则 });
    const 回答 = await 数记忆();
    const 文本 = await 回答.text();
    expect([回答.status, 文本.startsWith('{') ? JSON.parse(文本) : 文本]).toEqual([状态码, 正文]);
    await expect((await 数记忆()).json()).resolves.toEqual(正常);
  }
  await 控制('rules', { path: 'memory/count', fault: 'refuse', times: 1 });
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
  await expect.poll(通吗, { timeout: 10_000 }).toBe(true);
});

test('重置到种子：计划是完整的，登录还有效；离线打卡只并进一次', async () => {
  const { token: 令牌 } = (await 控制('seeds', { seed: 'mid-plan' })).data;
  const 读计划 = async () =>
    (await 问('/database', { operation: 'get', collection: 'user_protocols' }, { 令牌 })).data.data[0];
  const 计划 = await 读计划();
  expect(计划.weeklyProtocol.days.map((天: unknown[]) => 天.length > 10)).toEqual(Array(7).fill(true));

  const 今天 = (await 问('/pet/state', {}, { 令牌 })).data.businessDate;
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
  expect((await 读计划()).weeklyProtocol.completedMap[今天][没做的]).toBe(false);

  await 控制('seeds', { seed: 'mid-plan', language: 'en-US' });
  const 英文计划 = await 读计划();
  expect(
    JSON.stringify(英文计划.weeklyProtocol.days.flat().map(({ content }: { content: string }) => content)),
  ).not.toMatch(/\p{Script=Han}/u);
});
