/*
 * Tests the server end to end over real HTTP and WebSocket connections on local ports. The
 * endpoint table gives each behaviour its own path, and one server started before all tests is
 * shared by most of them; tests of starting and closing create their own. That server's log lines
 * are collected, and some tests read them to learn what has reached it. Forwarded address headers
 * stand for different clients, since every connection really comes from this machine.
 */
import { connect } from 'node:net';
import { Readable } from 'node:stream';
import { gzipSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import * as z from 'zod';
import { 接口 } from '../interface';
import { 接口逻辑 } from '../logic';
import {
  Form参数解析插件,
  JSON参数解析插件,
  Query参数解析插件,
  UrlEncoded参数解析插件,
  WebSocket插件,
  路径解析插件,
} from '../plugins';
import { type Either, Left, Right } from '../result';
import { 常用接口返回器 } from '../returner';
import { 文件流式下载返回器, 虚拟文件返回器, 静态文件返回器 } from './file-returners';
import { 服务器, type 服务器选项 } from './server';

const 任意记录 = z.record(z.string(), z.unknown());
/**
 * For endpoints that declare no business error: no value fits it.
 */
const 不失败 = z.never();
const 空逻辑 = 接口逻辑.空逻辑();
/** 到了“/慢”的请求等在这里，由测试放行。 */
const 等着的: (() => void)[] = [];

/** 返回器收到的东西由测试在请求里指定，好试遍各种结局。 */
const 结局们: Record<string, Either<unknown, unknown>> = {
  正常: new Right({ 数: 1 }),
  多一项: new Right({ 数: 1, 秘密: '不该出去' }),
  不合模式: new Right({ 数: '一' }),
  未登录: new Left('未登录'),
  带详情: new Left({ 错误: '未登录', 详情: '请重新登录' }),
  无详情: new Left({ 错误: '未登录' }),
  未声明的错误: new Left('别的错误'),
};

const 接口们 = [
  new 接口(
    '/结局',
    'post',
    空逻辑.绑定(
      接口逻辑.构造([new JSON参数解析插件(z.strictObject({ 选: z.string() }))], async ({ json }) => {
        // The cast lets results the endpoint never declared past the type checker, so that the
        // runtime checks are what gets tested.
        return 结局们[json.选] as Either<'未登录', { 数: number }>;
      }),
    ),
    new 常用接口返回器(z.enum(['未登录']), z.object({ 数: z.number() }), { 'X-Own': 'bean' }),
  ),
  new 接口(
    '/登录后',
    'post',
    空逻辑
      .绑定(接口逻辑.构造([], async () => new Left('未登录')))
      .绑定(接口逻辑.构造([new JSON参数解析插件(z.strictObject({}))], async () => new Right({}))),
    new 常用接口返回器(z.enum(['未登录']), z.object({})),
  ),
  new 接口(
    '/上传',
    'post',
    空逻辑.绑定(
      接口逻辑.构造(
        [new Form参数解析插件(z.object({ kind: z.string() }), { limits: { fileSize: 1000 } })],
        async ({ form }) =>
          new Right({
            kind: form.data.kind,
            文件们: form.files.map(({ buffer, ...其余 }) => ({ ...其余, 内容: new TextDecoder().decode(buffer) })),
          }),
      ),
    ),
    new 常用接口返回器(不失败, 任意记录),
  ),
  new 接口(
    '/参数',
    'post',
    空逻辑.绑定(
      接口逻辑.构造(
        [new Query参数解析插件(任意记录), new UrlEncoded参数解析插件(任意记录), new 路径解析插件()],
        async ({ query, urlencoded, path }) => new Right({ query, urlencoded, path }),
      ),
    ),
    new 常用接口返回器(不失败, 任意记录),
  ),
  new 接口(
    '/推送',
    'post',
    空逻辑.绑定(
      接口逻辑.构造([new WebSocket插件()], async ({ 推送通道 }) => {
        // Without a push channel each entry is undefined, which JSON turns into null inside an
        // array.
        const 送到: (boolean | undefined)[] = [];
        // Each push is awaited before the endpoint answers, which fixes the order the test relies
        // on.
        for (const 第 of [1, 2, 3]) 送到.push(await 推送通道?.推送({ 第 }));
        // The handler outlives the request: it goes on echoing after the answer has been sent.
        推送通道?.当收到((文本) => void 推送通道.推送({ 回声: 文本 }));
        return new Right({ 送到 });
      }),
    ),
    new 常用接口返回器(不失败, 任意记录),
  ),
  new 接口(
    '/慢',
    'post',
    空逻辑.绑定(接口逻辑.构造([], () => new Promise<void>((放行) => 等着的.push(放行)).then(() => new Right({})))),
    new 常用接口返回器(不失败, z.object({})),
  ),
  new 接口(
    /^\/文件\/(.+)$/g,
    'get',
    空逻辑.绑定(
      接口逻辑.构造([new 路径解析插件()], async () => new Right({ filePath: `${import.meta.dirname}/server.ts` })),
    ),
    new 静态文件返回器({ 缓存控制: 'private', MIME类型映射: { '.ts': 'text/plain' } }),
  ),
  new 接口(
    '/文件/没有',
    'get',
    空逻辑.绑定(接口逻辑.构造([], async () => new Right({ filePath: '/没有/这个.文件夹/文件' }))),
    new 静态文件返回器(),
  ),
  new 接口(
    '/虚拟',
    'get',
    空逻辑.绑定(
      接口逻辑.构造([], async () => new Right({ fileContent: new Uint8Array([1, 2, 3]), MIMEType: 'image/png' })),
    ),
    new 虚拟文件返回器(),
  ),
  new 接口(
    '/下载',
    'get',
    空逻辑.绑定(
      接口逻辑.构造([], async () => new Right({ data: Readable.from(['一', '二']), filename: '照片 a.jpg' })),
    ),
    new 文件流式下载返回器(不失败),
  ),
  new 接口(
    '/坏下载',
    'get',
    空逻辑.绑定(
      接口逻辑.构造([], async () => {
        // Fails on the first read, before any chunk exists.
        const data = new Readable({ read: () => data.destroy(new Error('源头坏了')) });
        return new Right({ data, filename: 'a.jpg' });
      }),
    ),
    new 文件流式下载返回器(不失败),
  ),
];

const 日志们: string[] = [];

async function 启动(选项: Partial<服务器选项> = {}) {
  // Port 0 lets the system pick a free one; the real number is read from the address run returns.
  // Options come last, so a test can ask for a particular port.
  const 主机 = new 服务器({ 接口们, 端口: 0, ...选项 });
  const { ip, server } = await 主机.run();
  const 端口 = Number(new URL(ip[0] as string).port);
  return { 主机, server, 端口, 地址: `http://127.0.0.1:${端口}` };
}

let 运行中: Awaited<ReturnType<typeof 启动>>;
beforeAll(async () => {
  运行中 = await 启动({ 日志回调: (级别, 空间, 文本) => void 日志们.push(`${级别} ${空间} ${文本}`) });
});
afterAll(() => 运行中.主机.close());

const 送JSON = (路径: string, 正文: string | Uint8Array<ArrayBuffer>, 头: Record<string, string> = {}) =>
  fetch(运行中.地址 + 路径, { method: 'POST', body: 正文, headers: { 'Content-Type': 'application/json', ...头 } });

test.each([
  ['正常', 200, { status: 'success', data: { 数: 1 } }],
  ['多一项', 200, { status: 'success', data: { 数: 1 } }],
  ['未登录', 200, { status: 'fail', data: '未登录' }],
  ['带详情', 200, { status: 'fail', data: '未登录', detail: '请重新登录' }],
  ['无详情', 200, { status: 'fail', data: '未登录' }],
  ['不合模式', 500, 'Internal Server Error'],
  ['未声明的错误', 500, 'Internal Server Error'],
])('结局“%s”答 %i', async (选, 状态, 期望) => {
  // The escaped path and the query string show that lookup uses the decoded path alone.
  const 回答 = await 送JSON('/%E7%BB%93%E5%B1%80?x=1', JSON.stringify({ 选 }));
  expect(回答.status).toBe(状态);
  // The endpoint's own header is there on failures and 500s too.
  expect(回答.headers.get('X-Own')).toBe('bean');
  expect(状态 === 200 ? await 回答.json() : await 回答.text()).toEqual(期望);
});

test('读不懂或不合模式的请求体在登录检查之前就被拒绝，且不会被当成网页', async () => {
  // In order: valid JSON that the schema refuses, two kinds of broken syntax, and 30,000 nested
  // arrays, which must hit the depth limit and not exhaust the stack. This endpoint's login step
  // always fails, so a 400 proves the body was judged first.
  for (const [正文, 开头] of [
    ['{"<script>":1}', '解析 JSON 失败: '],
    ['{"pwd":"hunter2",x}', 'JSON 解析失败: SyntaxError'],
    ['{"a":abc,"pwd":"hunter2"}', 'JSON 解析失败: SyntaxError'],
    [`{"a":${'['.repeat(30_000)}${']'.repeat(30_000)}}`, 'JSON 解析失败: Error: 嵌套超过 64 层'],
  ] as const) {
    const 回答 = await 送JSON('/登录后', 正文);
    expect(回答.status).toBe(400);
    expect(回答.headers.get('Content-Type')).toMatch('text/plain');
    expect((await 回答.text()).startsWith(开头)).toBe(true);
  }
  // With no body at all there is nothing to refuse, and the login failure comes through.
  expect(await (await fetch(`${运行中.地址}/登录后`, { method: 'POST' })).json()).toEqual({
    status: 'fail',
    data: '未登录',
  });
});

test('正文大、或看不出多大时，先认人再读；里面的值太多就不去解析', async () => {
  // About 750 kB, below the 1 MiB limit, with 1 + 250,000 × 2 = 500,001 counted marks. The array
  // is never closed, so getting the count error and not a syntax error shows that counting comes
  // before parsing.
  const 大的 = `[${'{},'.repeat(250_000)}`;
  for (const [正文, 头] of [
    [大的, {}],
    [gzipSync(大的), { 'Content-Encoding': 'gzip' }],
  ] as const) {
    const 先认人 = await 送JSON('/登录后', 正文, 头);
    expect(await 先认人.json()).toEqual({ status: 'fail', data: '未登录' });
    const 不用认人 = await 送JSON('/结局', 正文, 头);
    expect(await 不用认人.text()).toBe('JSON 解析失败: Error: 内容超过 200000 项');
  }
});

test('一个人同时只读几份大的：多的排队，不碍别人；送到一半走了，就轮到后面的', async () => {
  const 上传 = (来处: string) => {
    const body = new FormData();
    body.set('kind', '头像');
    return fetch(`${运行中.地址}/上传`, { method: 'POST', body, headers: { 'x-forwarded-for': 来处 } });
  };
  // Promises 900,000 bytes but sends just the first boundary, so the server goes on waiting for
  // the rest.
  const 送一半 = () => {
    const 插座 = connect(运行中.端口, '127.0.0.1');
    插座.write(`POST /%E4%B8%8A%E4%BC%A0 HTTP/1.1\r\nHost: x\r\nX-Forwarded-For: 192.0.2.7\r\nContent-Length: 900000\r
Content-Type: multipart/form-data; boundary=b\r\n\r\n--b\r\n`);
    return 插座;
  };
  // The log is the one sign that a half-sent request has arrived, as it gets no answer.
  const 来过几个 = () => 日志们.filter((行) => 行.includes("收到请求, 路径: '/上传'")).length;
  const 之前 = 来过几个();
  const 各个 = Array.from({ length: 12 }, 送一半);
  // All twelve must be in before the next upload starts; otherwise that one could slip ahead of
  // them.
  await expect.poll(来过几个).toBe(之前 + 12);
  let 轮到了 = false;
  const 排着的 = 上传('192.0.2.7').then((回答) => {
    轮到了 = true;
    return 回答.status;
  });
  // Another address is served at once while the first is still held up.
  expect((await 上传('192.0.2.8')).status).toBe(200);
  expect(轮到了).toBe(false);
  for (const 插座 of 各个) 插座.destroy();
  expect(await 排着的).toBe(200);
});

test('上传：中文文件名完好；太大时用页面认得的说法拒绝', async () => {
  const 上传 = (内容: string) => {
    const 表单 = new FormData();
    表单.set('kind', '头像');
    表单.append('任何字段', new Blob([内容], { type: 'image/jpeg' }), '我的照片 é.jpg');
    return fetch(`${运行中.地址}/上传`, { method: 'POST', body: 表单 });
  };
  const { data } = await (await 上传('图')).json();
  // The size counts bytes: this one character takes 3 in UTF-8.
  expect(data).toEqual({
    kind: '头像',
    文件们: [expect.objectContaining({ originalname: '我的照片 é.jpg', mimetype: 'image/jpeg', size: 3, 内容: '图' })],
  });
  // 1,000 characters make 3,000 bytes, over the endpoint's limit of 1,000.
  const 过大 = await 上传('图'.repeat(1000));
  expect([过大.status, await 过大.text()]).toEqual([
    400,
    'Form 解析失败: PayloadTooLargeError: request entity too large',
  ]);
});

test('查询、表单编码和路径', async () => {
  // Bracketed names are read as nested objects.
  const 正文 = new URLSearchParams({ 'a[b]': '1' });
  const { data } = await (await fetch(`${运行中.地址}/参数?q=豆`, { method: 'POST', body: 正文 })).json();
  expect(data).toEqual({
    query: { q: '豆' },
    urlencoded: { a: { b: '1' } },
    path: { rawPath: '/参数', dir: '/', file: '参数', ext: '' },
  });
});

test('没有的路径答 404，坏的转义答 500，都不影响后面的请求', async () => {
  // The second path exists but for POST, so a GET misses it. The third stops in the middle of a
  // character and can't be decoded.
  for (const [路径, 状态, 正文] of [
    ['/没有', 404, ''],
    ['/结局', 404, ''],
    ['/%E7%BB', 500, 'Internal Server Error'],
  ] as const) {
    const 回答 = await fetch(运行中.地址 + 路径);
    expect([回答.status, await 回答.text()]).toEqual([状态, 正文]);
  }
});

test('文件：类型、缓存、下载名；带模式的路径连用两次都匹配，固定路径优先', async () => {
  const 取 = async (路径: string) => {
    const 回答 = await fetch(运行中.地址 + 路径);
    const 头 = (名: string) => 回答.headers.get(名);
    return {
      状态: 回答.status,
      类型: 头('Content-Type'),
      缓存: 头('Cache-Control'),
      下载: 头('Content-Disposition'),
      正文: await 回答.text(),
    };
  };
  // The route's pattern has the g flag, which makes a RegExp remember its position between
  // matches; a second identical request would expose that.
  for (const _ of [1, 2])
    expect(await 取('/文件/a')).toMatchObject({
      状态: 200,
      类型: expect.stringMatching('text/plain'),
      缓存: 'private',
    });
  // The pattern route fits this path too and would answer 200, so the 500 shows that the fixed
  // route was chosen.
  expect(await 取('/文件/没有')).toMatchObject({ 状态: 500, 正文: '{"error":"读取文件失败"}' });
  // The three bytes arrive as they are, not as a JSON rendering of the array.
  expect(await 取('/虚拟')).toMatchObject({ 类型: 'image/png', 缓存: null, 正文: '\x01\x02\x03' });
  expect(await 取('/下载')).toMatchObject({
    类型: null,
    下载: "attachment; filename*=UTF-8''%E7%85%A7%E7%89%87%20a.jpg",
    正文: '一二',
  });
  // No download name on the error: the source failed before the headers were set.
  expect(await 取('/坏下载')).toMatchObject({ 状态: 500, 下载: null, 正文: 'Internal Server Error' });
});

/** 打开推送连接，记下收到的和关闭时的说法。 */
async function 连接(查询: string, 来处 = '192.0.2.1') {
  const headers = { 'x-forwarded-for': 来处 };
  const 连接 = new WebSocket(`${运行中.地址}/ws${查询}`.replace('http', 'ws'), { headers });
  const 收到: unknown[] = [];
  // Listeners are attached before waiting for open, so an early message or an immediate close
  // isn't missed.
  连接.on('message', (数据) => 收到.push(JSON.parse(String(数据))));
  const 关闭 = new Promise<[number, string]>((完成) => 连接.on('close', (代码, 原因) => 完成([代码, String(原因)])));
  await new Promise((完成) => 连接.once('open', 完成));
  return { 连接, 收到, 关闭 };
}

test('推送在回答之前到；回答之后连接还能用', async () => {
  const { 连接: 推送连接, 收到, 关闭 } = await 连接('?id=a');
  const 回答 = await (await 送JSON('/推送', '{}', { 'ws-client-id': 'a' })).json();
  // No polling here: the pushes must already be in when the answer has been read.
  expect(收到).toEqual([{ 第: 1 }, { 第: 2 }, { 第: 3 }]);
  expect(回答.data).toEqual({ 送到: [true, true, true] });
  推送连接.send('你好');
  await expect.poll(() => 收到.at(-1)).toEqual({ 回声: '你好' });
  推送连接.close();
  await 关闭;
  // 连接没了，请求照常得到回答。
  await expect
    .poll(async () => (await (await 送JSON('/推送', '{}', { 'ws-client-id': 'a' })).json()).data)
    .toEqual({ 送到: [null, null, null] });
});

test('一条连接只归一个请求：再说出它的 id，也推送不到那里，说一句也不会回来几遍', async () => {
  const { 连接: 推送连接, 收到 } = await 连接('?id=c');
  const 送到 = async () => (await (await 送JSON('/推送', '{}', { 'ws-client-id': 'c' })).json()).data.送到[0];
  // The first request takes the connection; the second names the same id and gets no channel.
  expect([await 送到(), await 送到()]).toEqual([true, null]);
  // Three messages, not six.
  expect(收到).toHaveLength(3);
  推送连接.close();
});

test('推送来了对方不读，就断开，不替它攒着', async () => {
  const { 连接: 不读的, 收到, 关闭 } = await 连接('?id=g');
  await 送JSON('/推送', '{}', { 'ws-client-id': 'g' });
  // The client stops reading, so the echoes pile up towards it.
  不读的.pause();
  // 2,000 messages of 15,000 bytes, some 30 MB to be echoed.
  for (let 次 = 0; 次 < 2000; 次 += 1) 不读的.send('话'.repeat(5000));
  // Waits until the client has nothing left to send.
  await expect.poll(() => 不读的.bufferedAmount, { timeout: 10_000 }).toBe(0);
  // Reading has to resume, or the client would not notice the close.
  不读的.resume();
  await 关闭;
  expect(收到.length).toBeLessThan(2000);
});

test('推送连接只收短短的话；一处也占不了多少条，不管它有多少个地址', async () => {
  const { 连接: 话多的, 关闭 } = await 连接('?id=d');
  // 18,000 bytes in a fragment that is never finished: the limit must act without waiting for the
  // end of the message. 1009 is the standard code for a message too big.
  话多的.send('话'.repeat(6000), { fin: false });
  expect((await 关闭)[0]).toBe(1009);
  const 一户 = '2001:db8:0:7';
  // The addresses differ after the first four groups, so they share one /64 prefix, and that
  // prefix is what gets counted. All 200 are held open at once.
  const 各条 = await Promise.all(Array.from({ length: 200 }, (_, 第) => 连接(`?id=e${第}`, `${一户}:${第}::1`)));
  expect(await (await 连接('?id=f', `${一户}::9`)).关闭).toEqual([4003, '连接太多']);
  // A neighbouring prefix can still connect.
  (await 连接('?id=h', '2001:db8:0:8::1')).连接.terminate();
  各条[0]?.连接.close();
  await 各条[0]?.关闭;
  await 送JSON('/登录后', '{}');
  // Closing one connection frees a place, and the id refused above can be used again.
  const 补上的 = await 连接('?id=f', `${一户}::9`);
  // A refused connection also opens for a moment, so a delivered push is the proof that this one
  // was accepted.
  expect((await (await 送JSON('/推送', '{}', { 'ws-client-id': 'f' })).json()).data.送到[0]).toBe(true);
  for (const { 连接: 一条 } of [...各条, 补上的]) 一条.terminate();
});

test('没有 id 或 id 重复的连接被关闭；关闭后同一个 id 可以再连', async () => {
  // Refusals come as close codes after the connection opens, which is why the helper can wait for
  // open first.
  expect(await (await 连接('')).关闭).toEqual([4001, '缺少客户端 ID']);
  const 首个 = await 连接('?id=b');
  expect(await (await 连接('?id=b')).关闭).toEqual([4002, '客户端 ID 已存在']);
  // The newcomer is turned away; the holder of the id keeps its connection.
  expect(首个.连接.readyState).toBe(WebSocket.OPEN);
  首个.连接.close();
  await 首个.关闭;
  const 再连 = await 连接('?id=b');
  await 送JSON('/推送', '{}', { 'ws-client-id': 'b' });
  await expect.poll(() => 再连.收到).toHaveLength(3);
  再连.连接.close();
});

test('乱来的升级请求和坏帧弄不垮进程', async () => {
  // A raw socket, since an ordinary client would send neither this request target nor invalid
  // frames.
  const 插座 = connect(运行中.端口, '127.0.0.1');
  // Without a listener, a reset connection would raise an unhandled error and fail the test run.
  插座.on('error', () => {});
  插座.write(
    'GET // HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n',
  );
  await new Promise((完成) => 插座.once('data', 完成));
  // Sent after the upgrade has been answered, so these bytes are read as a WebSocket frame, with
  // reserved bits set.
  插座.write(Buffer.from([0xff, 0xff, 0xff, 0xff]));
  await new Promise((完成) => 插座.once('close', 完成));
  expect((await 送JSON('/登录后', '{}')).status).toBe(200);
});

test('日志里有请求和大小，没有送来和答出的内容', async () => {
  // This result breaks the endpoint's schema, so the marker word also travels the path where an
  // answer is rejected.
  结局们.秘密 = new Right({ 数: '秘密', token: '秘密' });
  // One body reaches that result, and the others fail the schema by an extra key, a missing one,
  // or not being an object.
  const 正文们 = [{ 选: '秘密' }, { 选: '正常', 秘密: 1 }, { 秘密: '秘密' }, '秘密'];
  for (const 正文 of 正文们) await 送JSON('/结局', JSON.stringify(正文));
  // Broken syntax, whose error message could quote the input.
  await 送JSON('/结局', '{"秘密": 秘密}');
  expect(日志们.filter((行) => 行.includes('秘密'))).toEqual([]);
  // The log gives kind and length instead: {"选":"秘密"} has 10 characters.
  expect(日志们.some((行) => 行.includes("准备解析 JSON 参数：'记录，10 字'"))).toBe(true);
  expect(日志们.find((行) => 行.includes('收到请求'))).toMatch(
    /^debug @tovk:net-core:\S+ 收到请求, 路径: '\/结局', 方法: 'post'$/,
  );
});

test('关闭：答完手上的请求，断开推送，放开端口；只关一次', async () => {
  const { 主机, 地址, 端口 } = await 启动();
  const 推送连接 = new WebSocket(`${地址}/ws?id=a`.replace('http', 'ws'));
  await new Promise((完成) => 推送连接.once('open', 完成));
  const 断开 = new Promise((完成) => 推送连接.once('close', 完成));
  const 慢请求 = fetch(`${地址}/慢`, { method: 'POST' });
  // Closing has to wait until the slow request is inside its handler, or it could be refused
  // instead of finished.
  await expect.poll(() => 等着的).toHaveLength(1);
  const 关闭 = 主机.close();
  // A second call returns the same promise and doesn't start another shutdown.
  expect(主机.close()).toBe(关闭);
  // The push connection drops while the slow request is still pending.
  await 断开;
  等着的.pop()?.();
  await 关闭;
  expect(await (await 慢请求).json()).toEqual({ status: 'success', data: {} });
  await expect(fetch(`${地址}/慢`, { method: 'POST' })).rejects.toThrow();
  await expect(主机.run()).rejects.toThrow('服务器不可以多次启动');
  // Binding the same port again succeeds only if it was really released.
  const 后来者 = await 启动({ 端口 });
  await 后来者.主机.close();
});

test('启动失败会收拾干净；关闭过的、重复的都说得清', async () => {
  // Takes the port the shared server is already listening on.
  const 占用 = new 服务器({ 接口们, 端口: 运行中.端口 });
  await expect(占用.run()).rejects.toMatchObject({ code: 'EADDRINUSE' });
  const 没开过 = new 服务器({ 接口们, 端口: 0 });
  await 没开过.close();
  await expect(没开过.run()).rejects.toThrow('服务器已关闭，不能再次启动');
  const 半路关闭 = new 服务器({ 接口们, 端口: 0 });
  // Not awaited, so that close arrives while the start is still under way; the start must then
  // reject and not leave a server running.
  const 启动中 = 半路关闭.run();
  await 半路关闭.close();
  await expect(启动中).rejects.toThrow();
  const 重复 = [1, 2].map((数) => {
    const 逻辑 = 接口逻辑.构造([], async () => new Right({ 数 }));
    return new 接口('/a', 'post', 逻辑, new 常用接口返回器(不失败, 任意记录));
  });
  // Duplicates are found on construction, before any port is opened.
  expect(() => new 服务器({ 接口们: 重复, 端口: 0 })).toThrow('发现重复接口: POST /a');
});
