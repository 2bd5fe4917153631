/*
 * Runs the bundled request client in Chromium against a local HTTP and WebSocket server and
 * compares what both sides saw. The client is built once; each test gets a new page, registers
 * answers by path, calls the client inside the page through window.客户端 and checks the returned
 * envelopes, notices and offline state. One test swaps the small server for the real service
 * framework, and the last group answers from a worker script instead. Answers must be registered
 * before the page asks, since unregistered paths get the HTML page.
 */
import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { type Browser, chromium, type Page } from 'playwright';
import { build, type Rolldown } from 'vite';
import { afterAll, beforeAll, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { type WebSocket, WebSocketServer } from 'ws';
import * as z from 'zod';
import { 准备浏览器, 启动参数 } from '../../../scripts/browser.ts';
import { 虚拟文件返回器 } from '../../../service/framework/host/file-returners';
import { 服务器 } from '../../../service/framework/host/server';
import { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { Form参数解析插件, JSON参数解析插件, WebSocket插件 } from '../../../service/framework/plugins';
import { Left, Right } from '../../../service/framework/result';
import { 常用接口返回器 } from '../../../service/framework/returner';

/** 真浏览器里的请求客户端，对着一个真的 HTTP 与 WebSocket 服务。 */
type 客户端 = typeof import('./api-manager') &
  typeof import('./network-state') &
  typeof import('./offline-bar') &
  Pick<typeof import('./call'), '安静调用' | '调用'> &
  typeof import('./following') &
  Pick<typeof import('../contracts/api/memory'), '记忆数契约'> &
  Pick<typeof import('../contracts/api/guide'), '跟随协议契约'> &
  Pick<typeof import('./authorized-images'), '获得授权资源Blob地址'> &
  Pick<typeof import('../contracts/settings'), '环境变量'> &
  typeof import('../page/login-check');
declare global {
  interface Window {
    客户端: 客户端;
  }
}

/**
 * Names exported by two of these modules are taken from the one listed first, because the spreads
 * below are written in reverse order.
 */
const 模块们 = [
  'request/api-manager',
  'request/network-state',
  'request/offline-bar',
  'request/call',
  'request/following',
  'contracts/api/memory',
  'contracts/api/guide',
  'request/authorized-images',
  'contracts/settings',
  'page/login-check',
];

/**
 * Builds a virtual entry that imports the listed modules and puts their exports on window, then
 * bundles it in memory. Code splitting is off, so the first output holds the whole client.
 */
async function 打包客户端(): Promise<string> {
  const 目录 = fileURLToPath(new URL('..', import.meta.url));
  const 入口 = `${模块们.map((模块, 序) => `import * as m${序} from ${JSON.stringify(目录 + 模块)};`).join('')}
    window.客户端 = { ${模块们
      .map((_, 序) => `...m${序}`)
      .reverse()
      .join(', ')} };`;
  const { output } = (await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    define: { __BUILD_SETTINGS__: '{}' },
    plugins: [
      { name: 'entry', resolveId: (名) => (名 === 'entry' ? 名 : null), load: (名) => (名 === 'entry' ? 入口 : null) },
    ],
    build: { write: false, minify: false, rolldownOptions: { input: 'entry', output: { codeSplitting: false } } },
  })) as Rolldown.RolldownOutput;
  return output[0].code;
}

type 回答 = (请求: IncomingMessage, 响应: ServerResponse, 正文: string) => void;
const JSON回答 =
  (值: unknown): 回答 =>
  (_请求, 响应) =>
    响应.end(JSON.stringify(值));

let 来源 = '';
let 浏览器: Browser;
let 页: Page;
let 脚本 = '';
let 关闭服务: () => void;
/** 每个测试自己写路径的回答。 */
const 回答们 = new Map<string, 回答>();
/**
 * Keyed by the id in the connection's query, the same id the request carries in its ws-client-id
 * header.
 */
const 连接们 = new Map<string, WebSocket>();
let 拒绝推送 = false;

beforeAll(async () => {
  脚本 = await 打包客户端();
  const 服务 = createServer(async (请求, 响应) => {
    let 正文 = '';
    // The body is read to its end before an answer is chosen, so answers get it as a plain string.
    for await (const 块 of 请求) 正文 += 块;
    响应.setHeader('Access-Control-Allow-Origin', '*');
    const 路径 = decodeURI(new URL(请求.url ?? '', 'http://x').pathname);
    const 回答 = 回答们.get(路径);
    // Registered answers come first, then the bundle; other paths, /admin.html included, get the
    // page that loads it.
    if (回答) return 回答(请求, 响应, 正文);
    if (路径 === '/client.js') return 响应.setHeader('Content-Type', 'text/javascript').end(脚本);
    响应
      .setHeader('Content-Type', 'text/html')
      .end('<!doctype html><body><script type="module" src="/client.js"></script>');
  });
  // The flag is read at each handshake, so one test can turn pushes away without rebuilding the
  // server.
  const 推送 = new WebSocketServer({ server: 服务, path: '/ws', verifyClient: () => !拒绝推送 });
  推送.on('connection', (连接, 请求) => {
    连接们.set(new URL(请求.url ?? '', 'http://x').searchParams.get('id') ?? '', 连接);
  });
  // Port 0 lets the system choose a free port; the address can be read only after listening.
  服务.listen(0);
  await once(服务, 'listening');
  来源 = `http://localhost:${(服务.address() as AddressInfo).port}`;
  关闭服务 = () => {
    服务.close();
    // close() alone waits for open connections, and some tests leave requests hanging on purpose.
    服务.closeAllConnections();
  };
  浏览器 = await chromium.launch({ executablePath: 准备浏览器(), args: 启动参数 });
});

afterAll(async () => {
  await 浏览器?.close();
  关闭服务?.();
});

async function 打开页面(路径 = '/'): Promise<Page> {
  // browser.newPage makes a context of its own, so tokens and storage don't leak between tests.
  const 新页 = await 浏览器.newPage({ locale: 'zh-CN' });
  await 新页.goto(来源 + 路径);
  // The bundle sets this global last, so its presence means the client is ready.
  await 新页.waitForFunction(() => window.客户端);
  return 新页;
}

beforeEach(async () => {
  回答们.clear();
  拒绝推送 = false;
  页 = await 打开页面();
  return () => 页.context().close();
});

const 通用说明 = '发生了问题，请稍后重试。';
const 网关页 = '<html><head><title> 502 Bad Gateway </title></head></html>';
const 无法解析 = 'Error: 服务器返回了无法解析的响应，请稍后重试。';

const 是回答 = (值: unknown): 值 is 回答 => typeof 值 === 'function';

test('到了时限，来回本身也断开；不等的人走了，悬着的也不会一直占着连接', async () => {
  const 断开了: string[] = [];
  // This answer never responds; it only notes when the socket closes.
  回答们.set('/api/project/vorbel/memory/count', (请求) => {
    请求.socket.on('close', () => 断开了.push('断'));
  });
  const 结局 = await 页.evaluate(async () => {
    const { 安静调用, 记忆数契约 } = window.客户端;
    const 不等了 = new AbortController();
    // This caller leaves at once with AbortError, while the next one waits out its 300 ms. Both
    // sockets must still be closed.
    const 走了的 = 安静调用(记忆数契约, {}, { 时限: 300, 信号: 不等了.signal }).catch((错误: Error) => 错误.name);
    不等了.abort();
    return [await 走了的, await 安静调用(记忆数契约, {}, { 时限: 300 })];
  });
  expect(结局).toEqual(['AbortError', { status: 'unexpected', data: '请求超时' }]);
  await vi.waitFor(() => expect(断开了).toHaveLength(2), 30_000);
});

describe('每种失败各有各的说法', () => {
  // A case without 提示 expects no toast and an offline state; 说明 falls back to 提示, and 路径 to
  // /api/x.
  type 情形 = { 路径?: string; 答: 回答 | object | string; 信封: object; 提示?: string; 错误: string; 说明?: string };
  const 情形们: [名称: string, 情形: 情形][] = [
    [
      '服务拒绝',
      {
        答: { status: 'fail', data: '未登录' },
        信封: { status: 'fail', data: '未登录' },
        提示: '未登录',
        错误: '接口请求错误',
      },
    ],
    [
      '服务另给了说明',
      {
        答: { status: 'fail', data: 'x', detail: '照片太暗了' },
        信封: { status: 'fail', data: 'x', detail: '照片太暗了' },
        提示: '照片太暗了',
        错误: '接口请求错误',
      },
    ],
    [
      '请求写错了，提示里带上接口',
      {
        路径: '/api/project/vorbel/diet/analyze',
        答: { status: 'fail', data: '请求无效' },
        信封: { status: 'fail', data: '请求无效' },
        提示: '请求无效（diet/analyze）',
        错误: '接口请求错误',
        说明: '请求无效',
      },
    ],
    [
      '服务出了意外',
      {
        答: { status: 'unexpected', data: '库坏了' },
        信封: { status: 'unexpected', data: '库坏了' },
        提示: 通用说明,
        错误: '网络请求错误',
      },
    ],
    [
      '维护中',
      {
        答: { status: 'fail', data: { 错误码: '服务维护中', 预计恢复分钟: 15 } },
        信封: { status: 'fail', data: { 错误码: '服务维护中', 预计恢复分钟: 15 } },
        提示: '服务正在升级，请稍后再试。',
        错误: '接口请求错误',
      },
    ],
    [
      '网关错误页',
      {
        答: 网关页,
        信封: { status: 'unexpected', data: { 错误码: '服务暂时不可用' } },
        提示: '服务暂时出了点问题，请稍后再试。',
        错误: '网络请求错误',
      },
    ],
    [
      '内容过大',
      {
        答: '<h1>413 Request Entity Too Large</h1>',
        信封: { status: 'unexpected', data: 'Error: 图片或请求内容过大，请缩小图片后重试。' },
        提示: 通用说明,
        错误: '网络请求错误',
      },
    ],
    [
      '成功却给了列表',
      {
        答: { status: 'success', data: [] },
        信封: { status: 'unexpected', data: 无法解析 },
        提示: 通用说明,
        错误: '网络请求错误',
      },
    ],
    ...[{ code: 401 }, { detail: null }].map((多的): [string, 情形] => [
      `信封不合约定：${JSON.stringify(多的)}`,
      {
        答: { status: 'fail', data: '未登录', ...多的 },
        信封: { status: 'unexpected', data: 无法解析 },
        提示: 通用说明,
        错误: '网络请求错误',
      },
    ]),
    [
      '连接断了：离线条已经说明，不再提示',
      {
        // Dropping the socket makes fetch reject. The two calls in the test body are then two
        // failures in a row, enough to count as offline.
        答: (请求) => 请求.socket.destroy(),
        信封: { status: 'unexpected', data: 'TypeError: Failed to fetch' },
        错误: '网络请求错误',
        说明: '网络断开了，连上后再试一次。',
      },
    ],
  ];

  // Each case makes the same request twice: the plain call must return the envelope, and the
  // error-handling call must throw with the envelope's data as 错误码.
  test.each(情形们)('%s', async (_名称, { 路径 = '/api/x', 答, 信封, 提示, 错误, 说明 = 提示 }) => {
    await 页.evaluate(() => void window.客户端.安装离线提示('没有网络'));
    // Strings go out as they are, to imitate pages from a gateway; objects are sent as JSON.
    回答们.set(路径, 是回答(答) ? 答 : (_, 响应) => 响应.end(typeof 答 === 'string' ? 答 : JSON.stringify(答)));
    expect(await 页.evaluate((p) => window.客户端.API管理器.请求postJson(p, {}), 路径)).toEqual(信封);
    const 抛出 = await 页.evaluate(async (p) => {
      try {
        await window.客户端.API管理器.请求postJson并处理错误(p, {});
        return undefined;
      } catch (e) {
        const { name, message, 接口路径, 错误码 } = e as Error & { 接口路径: string; 错误码: unknown };
        return { name, message, 接口路径, 错误码 };
      }
    }, 路径);
    expect(抛出).toEqual({ name: 错误, message: 说明, 接口路径: 路径, 错误码: (信封 as { data: unknown }).data });
    // The list must hold one toast at most, though the path was asked twice.
    expect(await 页.locator('[data-notice=error]').allTextContents()).toEqual(提示 ? [提示] : []);
    expect(await 页.evaluate(() => window.客户端.当前网络不可用())).toBe(提示 === undefined);
  });
});

/** 原样说出服务收到了什么。 */
const 复述: 回答 = (请求, 响应, 正文) =>
  响应.end(JSON.stringify({ status: 'success', data: { 头: 请求.headers, 正文: 正文 ? JSON.parse(正文) : null } }));

test('令牌从存储里接着用，只随该带的请求发出', async () => {
  回答们.set('/api/x', 复述);
  // The template gives 1abc, since the string's length is 1.
  await 页.evaluate(() => window.客户端.API管理器.设置token(`${'甲'.length}abc`));
  // Reloading drops the page's memory, so the token must come back from storage.
  await 页.reload();
  await 页.waitForFunction(() => window.客户端);
  const 收到的 = await 页.evaluate(async (来源) => {
    const { API管理器 } = window.客户端;
    // In order: the stored token, none at all, a replacement, and a remote prefix, which sends no
    // token even though it points to the same server.
    const 选项们 = [undefined, { 授权token: null }, { 授权token: 'other' }, { 远程地址前缀: `${来源}/` }];
    const 响应们 = await Promise.all(选项们.map((选项) => API管理器.请求postJson('/api/x', {}, 选项)));
    return 响应们.map(({ data }) => (data as { 头: Record<string, string> }).头.authorization ?? null);
  }, 来源);
  expect(收到的).toEqual(['Bearer 1abc', null, 'Bearer other', null]);
});

test('手机的版本在请求头里，也在推送的地址里、编号之前', async () => {
  回答们.set('/api/x', 复述);
  const [头, 地址] = await 页.evaluate(async () => {
    const getAppInfo = () => '{"platform":"harmony","version":"2.10.0","buildNumber":7}';
    // The app bridge is put on window before the request, and its version must show up in the
    // header and the push address.
    Object.assign(window, { VorbelHarmony: { getAppInfo } });
    let 地址 = '';
    const { data } = await window.客户端.API管理器.请求postJson(
      '/api/x',
      {},
      () => undefined,
      (_发送, 连接) => {
        地址 = 连接.url;
      },
    );
    return [(data as { 头: Record<string, string> }).头, 地址] as const;
  });
  expect(头).toMatchObject({ 'x-vorbel-app-version': '2.10.0', 'accept-language': 'zh-CN' });
  // Replacing http with ws in the origin gives the socket address; the id matches the header of
  // the same request.
  expect(地址).toBe(`${来源.replace('http', 'ws')}/ws?app_version=2.10.0&id=${头['ws-client-id']}`);
});

test('对着只用框架起的服务：JSON、表单、推送、文本，和它的各种拒绝', async () => {
  // 结果 must be an integer or a string. Dividing 6 by 2 gives 3 and passes, while 6 by 4 gives 1.5
  // and becomes an unreadable answer.
  const 返回器 = new 常用接口返回器(z.literal('不能除以零'), z.object({ 结果: z.union([z.int(), z.string()]) }));
  const 文件 = (路径: string, fileContent: string, MIMEType: string) =>
    new 接口(
      路径,
      'get',
      接口逻辑.构造([], async () => new Right({ fileContent, MIMEType })),
      new 虚拟文件返回器(),
    );
  const 除法 = 接口逻辑.构造(
    [new JSON参数解析插件(z.strictObject({ 除数: z.number() })), new WebSocket插件()],
    async ({ json: { 除数 }, 推送通道 }) => {
      await 推送通道?.推送({ 正在除: 除数 });
      // The extra field isn't in the result schema, and the expected answer below doesn't contain
      // it.
      return 除数 === 0 ? new Left('不能除以零') : new Right({ 结果: 6 / 除数, 多余的: 1 });
    },
  );
  // The limit is 10 bytes: 小 takes 3 in UTF-8, ten times 大 takes 30.
  const 上传 = 接口逻辑.构造(
    [new Form参数解析插件(z.object({}), { limits: { fileSize: 10 } })],
    async ({ form }) => new Right({ 结果: form.files[0]?.originalname ?? '' }),
  );
  // The page and bundle are served by this host too, so the relative paths below reach the
  // framework.
  const 主机 = new 服务器({
    端口: 0,
    接口们: [
      文件('/', '<!doctype html><body><script type="module" src="/client.js"></script>', 'text/html'),
      文件('/client.js', 脚本, 'text/javascript'),
      文件('/问候', '你好', 'text/plain'),
      new 接口('/除法', 'post', 除法, 返回器),
      new 接口('/上传', 'post', 上传, 返回器),
    ],
  });
  const { server } = await 主机.run();
  onTestFinished(() => {
    // Open connections are cut first so that closing the host doesn't wait for them.
    server.closeAllConnections();
    return 主机.close();
  });
  await 页.goto(`http://localhost:${(server.address() as AddressInfo).port}/`);
  await 页.waitForFunction(() => window.客户端);

  const 结果们 = await 页.evaluate(async () => {
    const { API管理器 } = window.客户端;
    const 上传 = (内容: string) => {
      const 表单 = new FormData();
      表单.set('files', new Blob([内容]), '早餐.jpg');
      return API管理器.请求form('/上传', 表单);
    };
    // The first entry resolves with the first pushed message and ignores the HTTP answer.
    return {
      推送: await new Promise((收到) => void API管理器.请求postJson('/除法', { 除数: 1 }, 收到)),
      成功: await API管理器.请求postJson('/除法', { 除数: 2 }),
      拒绝: await API管理器.请求postJson('/除法', { 除数: 0 }),
      请求不合模式: await API管理器.请求postJson('/除法', {}),
      结果不合模式: await API管理器.请求postJson('/除法', { 除数: 4 }),
      没有这个接口: await API管理器.请求postJson('/没有', {}),
      上传: await 上传('小'),
      太大: await 上传('大'.repeat(10)),
      文本: [await API管理器.请求get文本('/问候'), await API管理器.请求get文本('/没有', { a: '1' })],
      断网: window.客户端.当前网络不可用(),
    };
  });
  // Three refusals share this envelope: a body outside the schema, a result outside the schema and
  // an unknown path.
  const 读不懂 = { status: 'unexpected', data: 无法解析 };
  expect(结果们).toEqual({
    推送: { 正在除: 1 },
    成功: { status: 'success', data: { 结果: 3 } },
    拒绝: { status: 'fail', data: '不能除以零' },
    请求不合模式: 读不懂,
    结果不合模式: 读不懂,
    没有这个接口: 读不懂,
    上传: { status: 'success', data: { 结果: '早餐.jpg' } },
    太大: { status: 'unexpected', data: 'Error: 图片或请求内容过大，请缩小图片后重试。' },
    文本: [
      { status: 'success', data: '你好' },
      { status: 'fail', data: '' },
    ],
    断网: false,
  });
});

test('云函数请求带上界面语言，写错的请求体根本不发出', async () => {
  let 次数 = 0;
  回答们.set('/api/project/vorbel/call-function', (...参数) => {
    次数 += 1;
    复述(...参数);
  });
  // The cast lets wrong bodies reach the runtime check; a rejected call comes back as a plain
  // word.
  const 调用 = (体: object) =>
    页.evaluate(
      (体) =>
        window.客户端.API管理器.请求postJson('/api/project/vorbel/call-function', 体 as never).then(
          ({ data }) => (data as { 正文: unknown }).正文,
          () => '被拒绝',
        ),
      体,
    );
  expect(await 调用({ name: 'f', data: {} })).toEqual({ name: 'f', data: { locale: 'zh-CN' } });
  expect(await 调用({ name: 'f', data: { locale: 'en-US' } })).toEqual({ name: 'f', data: { locale: 'en-US' } });
  expect(await 调用({ name: 'f', data: {}, extra: 1 })).toBe('被拒绝');
  // Three calls, two arrivals: the body with an extra field was stopped in the page.
  expect(次数).toBe(2);
});

test.each([
  ['没读到的两样合成一句', true, '网络不太好，部分内容没加载出来重试'],
  ['没做成的两件各说各的原因', false, '密码不对'],
])('接连两次没成：%s', async (_名, 只是看, 说的) => {
  回答们.set('/api/project/vorbel/memory/count', JSON回答({ status: 'fail', data: '密码不对' }));
  await 页.evaluate(async (只是看) => {
    const { 记忆数契约 } = window.客户端;
    // Removing 可重问 is the only difference between the two rows; the server gives the same refusal
    // in both.
    const 约 = 只是看 ? 记忆数契约 : { ...记忆数契约, 可重问: undefined };
    for (let 次 = 0; 次 < 2; 次 += 1) await window.客户端.调用(约 as typeof 记忆数契约, {}).catch(() => undefined);
  }, 只是看);
  await expect.poll(() => 页.locator('[data-notice=error]').allTextContents()).toEqual([说的]);
});

test('取消只停止等待：没有提示，也不算断网', async () => {
  // No response is sent, so only the abort after 50 ms can end the request.
  回答们.set('/api/x', () => undefined);
  const 结果 = await 页.evaluate(async () => {
    const 控制器 = new AbortController();
    setTimeout(() => 控制器.abort(), 50);
    const 错误 = await window.客户端.API管理器.请求postJson并处理错误('/api/x', {}, { 信号: 控制器.signal }).catch(
      (e: Error) => e.name,
    );
    return [错误, window.客户端.当前网络不可用()];
  });
  expect(结果).toEqual(['AbortError', false]);
  expect(await 页.locator('[data-notice=error]').count()).toBe(0);
});

describe('推送', () => {
  /** 先推送，再回答。 */
  const 推送后回答: 回答 = (请求, 响应) => {
    const 连接 = 连接们.get(String(请求.headers['ws-client-id']));
    // Only the two objects should reach the callback; the array and the text that isn't JSON are
    // dropped.
    for (const 文本 of ['{"步":1}', '[1]', '不是 JSON', '{"步":2}']) 连接?.send(文本);
    const 答 = () => JSON回答({ status: 'success', data: { 有连接: 连接 !== undefined } })(请求, 响应, '');
    // 推送和回答走两条连接；浏览器回了 pong，前面的推送就都到了。
    if (连接?.readyState === 1)
      连接
        .once('pong', 答)
        .once('close', () => 响应.end())
        .ping();
    else 答();
  };

  test('回答之前就收到推送，只转交对象；连接回调出错也照常请求', async () => {
    回答们.set('/api/watch', 推送后回答);
    const 经过 = await 页.evaluate(async () => {
      const 经过: unknown[] = [];
      const { data } = await window.客户端.API管理器.请求postJson(
        '/api/watch',
        {},
        (消息) => void 经过.push(消息),
        () => {
          throw new Error('回调坏了');
        },
      );
      return [...经过, data];
    });
    // The open callback threw, yet both pushes and the answer arrive, in that order.
    expect(经过).toEqual([{ 步: 1 }, { 步: 2 }, { 有连接: true }]);
  });

  test('连不上推送，回答仍然到达', async () => {
    // The handshake is refused, so the error callback runs once and the HTTP answer finds no
    // connection for its id.
    拒绝推送 = true;
    回答们.set('/api/watch', 推送后回答);
    const 结果 = await 页.evaluate(async () => {
      let 出错 = 0;
      const 响应 = await window.客户端.API管理器.请求postJson(
        '/api/watch',
        {},
        () => undefined,
        undefined,
        undefined,
        () => {
          出错 += 1;
        },
      );
      return [响应, 出错];
    });
    expect(结果).toEqual([{ status: 'success', data: { 有连接: false } }, 1]);
  });

  test('已经取消的请求立即结束，连接一打开就关上', async () => {
    回答们.set('/api/watch', 推送后回答);
    const 结果 = await 页.evaluate(
      () =>
        new Promise((完成) => {
          const 经过: string[] = [];
          // The signal is aborted before the call. Only the close callback settles the outer
          // promise, so the test would hang if the socket stayed open, and 推送 or 连接 in the list
          // would mean a callback ran.
          window.客户端.API管理器.请求postJson(
            '/api/watch',
            {},
            () => void 经过.push('推送'),
            () => void 经过.push('连接'),
            () => 完成([...经过, '关闭']),
            undefined,
            { 信号: AbortSignal.abort() },
          ).catch((e: Error) => 经过.push(e.name));
        }),
    );
    expect(结果).toEqual(['AbortError', '关闭']);
  });
});

test.each([true, false])('跟着长事的路径坏了：有结果在等，才算断网（在等 %s）', async (在等) => {
  回答们.set('/api/project/vorbel/protocol/watch', ({ socket }) => socket.destroy());
  const 断网 = await 页.evaluate(async (在等) => {
    const { 跟随, 跟随协议契约, 当前网络不可用, API管理器 } = window.客户端;
    API管理器.设置token('甲');
    const 跟着 = new 跟随({ 契约: 跟随协议契约, 收到: () => undefined, 在等: () => 在等 });
    // Two failures are needed, since one alone doesn't count as offline.
    for (let 次 = 0; 次 < 2; 次 += 1) await 跟着.问().catch(() => undefined);
    return 当前网络不可用();
  }, 在等);
  expect(断网).toBe(在等);
});

describe('要令牌的图片', () => {
  const 文件 = (名: string) => `/api/project/vorbel/file/${名}`;
  const 兆 = 1024 * 1024;
  const 小图 = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64');

  test('缓存不超过上限，同一张只下载一次，换了令牌就清空', async () => {
    const 下载们: string[] = [];
    for (const 名 of ['1', '2', '3']) {
      回答们.set(文件(名), (请求, 响应) => {
        下载们.push(`${名} ${请求.headers.authorization}`);
        响应.end(Buffer.alloc(15 * 兆));
      });
    }
    const 取 = (token: string, ...名们: string[]) =>
      页.evaluate(
        async ([token, 路径们]) => {
          for (const 路径 of 路径们) {
            const 取一次 = () => window.客户端.获得授权资源Blob地址(路径, token);
            // Two requests at the same moment must share one download and one blob address.
            const [甲, 乙] = await Promise.all([取一次(), 取一次()]);
            if (甲 !== 乙) throw new Error('同时要同一张，应当共用');
          }
        },
        [token, 名们.map(文件)] as const,
      );
    // At 15 MB each, two images fit and three don't. Loading 3 pushes out 1; asking for 3 and then
    // 2 leaves 3 as the least recently used.
    await 取('A', '1', '2', '3', '3', '2');
    expect(下载们.splice(0)).toEqual(['1 Bearer A', '2 Bearer A', '3 Bearer A']);
    // Fetching 1 therefore drops 3, 2 is still there, and 3 has to be downloaded again.
    await 取('A', '1', '2', '3');
    expect(下载们.splice(0)).toEqual(['1 Bearer A', '3 Bearer A']);
    // 3 was just cached under A, yet the new token downloads it again.
    await 取('B', '3');
    expect(下载们).toEqual(['3 Bearer B']);
  });

  test('令牌只交给服务自己的文件路径', async () => {
    const 收到的: (string | undefined)[] = [];
    for (const 路径 of [文件('a'), '/other/a']) {
      回答们.set(路径, (请求, 响应) => {
        收到的.push(请求.headers.authorization);
        响应.end(小图);
      });
    }
    // The same server under another host name is another origin, so it gets no token.
    const 别处 = 来源.replace('localhost', '127.0.0.1');
    // The last address starts with the file path, but its dot segments resolve to /other/a, which
    // must not receive the token either.
    await 页.evaluate(
      async (地址们) => {
        for (const 地址 of 地址们) await window.客户端.获得授权资源Blob地址(地址, 'A');
      },
      [文件('a'), `${来源}${文件('a')}`, `${别处}${文件('a')}`, `${文件('x')}/../../../../../../other/a`],
    );
    expect(收到的).toEqual(['Bearer A', 'Bearer A', undefined, undefined]);
  });

  test('坏图重新下载一次，再坏就显示占位；迟到的图不盖住新的', async () => {
    const 下载们: string[] = [];
    const 供图 = (名: string, 给出: (第几次: number) => string | Buffer, 延迟 = 0) =>
      回答们.set(文件(名), (_, 响应) => {
        下载们.push(名);
        // The count includes the current download, so the first call passes 1.
        const 内容 = 给出(下载们.filter((项) => 项 === 名).length);
        setTimeout(() => 响应.end(内容), 延迟);
      });
    供图('先坏', (第几次) => (第几次 === 1 ? '不是图片' : 小图));
    供图('全坏', () => '不是图片');
    供图('慢', () => 小图, 200);
    const 显示 = (...路径们: string[]) =>
      页.evaluate((路径们) => {
        window.客户端.API管理器.设置token('A');
        const 图片 = new Image();
        document.body.replaceChildren(图片);
        for (const 路径 of 路径们) window.客户端.设置API图片地址(图片, 路径, 'data:,占位');
      }, 路径们.map(文件));
    // The first four letters of src tell a downloaded blob from the data placeholder; a width of 0
    // means no picture was decoded.
    const 结果 = async () => [
      await 页.locator('img').evaluate((图片: HTMLImageElement) => [图片.src.slice(0, 4), 图片.naturalWidth]),
      下载们.join(),
    ];
    await 显示('先坏');
    await expect.poll(结果).toEqual([['blob', 1], '先坏,先坏']);
    下载们.length = 0;
    await 显示('全坏');
    await expect.poll(结果).toEqual([['data', 0], '全坏,全坏']);
    // 下载得到、却不是图片的，以后也不会是：回到前台不再为它下载。
    await 页.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    // A fixed wait, because the check is that no further download happens.
    await 页.waitForTimeout(300);
    expect(下载们).toEqual(['全坏', '全坏']);
    下载们.length = 0;
    // 慢 answers after 200 ms, while 先坏 is already cached and starts no download, so it is shown
    // first.
    await 显示('慢', '先坏');
    await expect.poll(结果).toEqual([['blob', 1], '慢']);
    const 当时 = await 页.locator('img').getAttribute('src');
    // Long enough for the slow answer to arrive; src must stay the same.
    await 页.waitForTimeout(300);
    expect(await 页.locator('img').getAttribute('src')).toBe(当时);
  });

  test('断网时替它站着的，网络好了就换回图片', async () => {
    回答们.set(文件('断'), (请求) => 请求.socket.destroy());
    await 页.evaluate((路径) => {
      window.客户端.API管理器.设置token('A');
      const 图片 = new Image();
      document.body.replaceChildren(图片);
      // With a factory given, an hr takes the image's place while it can't be loaded.
      window.客户端.设置API图片地址(图片, 路径, '', () => document.createElement('hr'));
    }, 文件('断'));
    await 页.locator('hr').waitFor();
    回答们.set(文件('断'), (_, 响应) => 响应.end(小图));
    await 页.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await 页.locator('img').waitFor();
    expect(await 页.locator('hr').count()).toBe(0);
  });
});

test('离线条在断网时出现，请求成功后收起，恢复只通知一次', async () => {
  回答们.set('/api/x', (请求) => 请求.socket.destroy());
  const 请求 = () => 页.evaluate(() => window.客户端.API管理器.请求postJson('/api/x', {}));
  await 页.evaluate(() => {
    const { 安装离线提示, 监听网络恢复 } = window.客户端;
    安装离线提示('没有网络');
    // The second text is ignored because one is already installed.
    安装离线提示('换一句');
    监听网络恢复(() => document.body.append('恢复。'));
  });
  const 离线条 = 页.locator('[data-notice]');
  await 请求();
  await 请求();
  await 离线条.getByText('没有网络').waitFor();
  回答们.set('/api/x', JSON回答({ status: 'success', data: {} }));
  await 请求();
  await 请求();
  await 离线条.waitFor({ state: 'detached' });
  // Two successes, one notice: the pending flag was cleared by the first.
  expect(await 页.evaluate(() => document.body.textContent.match(/恢复。/g)?.length)).toBe(1);
});

describe('登录检查', () => {
  const 打开管理页 = async () => {
    const 管理页 = await 打开页面('/admin.html?表=用户');
    await 管理页.evaluate(() => document.body.append(document.createElement('tovk-login-check')));
    return 管理页;
  };

  test('没有登录就去登录页，并记得回来的路', async () => {
    回答们.set('/api/project/is-login', JSON回答({ status: 'success', data: { isLogin: false } }));
    // With local login refused as well, the login page is the only way left.
    回答们.set('/api/project/local-login', JSON回答({ status: 'fail', data: '未开启本地模式' }));
    const 管理页 = await 打开管理页();
    await 管理页.waitForURL('**/login.html*');
    const 回来 = new URL(管理页.url()).searchParams.get('redirect');
    // The browser percent-encodes the Chinese characters in its address; decodeURI turns them back
    // for the comparison.
    expect(decodeURI(回来 ?? '')).toBe('/admin.html?表=用户');
    await 管理页.context().close();
  });

  test('本地模式自动登录，留在原页', async () => {
    回答们.set('/api/project/is-login', JSON回答({ status: 'success', data: { isLogin: false } }));
    回答们.set('/api/project/local-login', JSON回答({ status: 'success', data: { token: '本机' } }));
    const 管理页 = await 打开管理页();
    await 管理页.waitForFunction(() => window.客户端.API管理器.获得token() === '本机');
    expect(管理页.url()).toContain('/admin.html');
    await 管理页.context().close();
  });
});

describe('请求由页面里的线程回答', () => {
  /** 照约定回答的小线程：先说一句没人等的话，再把消息原样答回。 */
  const 线程脚本 = `onmessage = ({ data }) => {
    if (data.path === '/崩溃') setTimeout(() => { throw new Error('炸了'); });
    if (data.path === '/崩溃' || data.path === '/沉默') return;
    postMessage({ id: -1, status: 200, body: '无人等' });
    postMessage({ id: data.id, status: 200, body: JSON.stringify({ status: 'success', data }) });
  };`;

  // The outer setup has already cleared the answers and opened the page. Switching the build
  // target sends later requests to the worker.
  beforeEach(async () => {
    回答们.set('/worker-assets/pure-frontend-api-worker.js', (_, 响应) =>
      响应.setHeader('Content-Type', 'text/javascript').end(线程脚本),
    );
    await 页.evaluate(() => {
      window.客户端.环境变量.BUILD_TARGET = 'pure-frontend';
    });
  });

  test('线程崩溃只连累在等的请求，排在后面的用新线程；表单被拒绝', async () => {
    const 响应们 = await 页.evaluate(() => {
      const { API管理器 } = window.客户端;
      // The lock lets one request through at a time, so only the crashing one is waiting when the
      // worker dies; /b then starts a new worker. Ids keep counting across workers, which gives /b
      // the number 3, and the form is refused before it takes one.
      return Promise.all([
        API管理器.请求postJson('/a', { 甲: 1 }),
        API管理器.请求postJson('/崩溃', {}),
        API管理器.请求postJson('/b', {}),
        API管理器.请求form('/c', new FormData()),
      ]);
    });
    expect(响应们).toMatchObject([
      { status: 'success', data: { id: 1, path: '/a', method: 'POST', body: '{"甲":1}' } },
      { status: 'unexpected' },
      { status: 'success', data: { id: 3, path: '/b' } },
      { status: 'unexpected', data: '纯前端模式暂不支持 FormData 接口' },
    ]);
  });

  test('上传也能取消', async () => {
    const 结果 = await 页.evaluate(() => {
      // Back to the web target, where forms go over HTTP.
      Object.assign(window.客户端.环境变量, { BUILD_TARGET: 'web' });
      const 控制 = new AbortController();
      const 上传 = window.客户端.API管理器.请求form并处理错误('/上传', new FormData(), { 信号: 控制.signal });
      控制.abort();
      return 上传.catch((错误: Error) => 错误.name);
    });
    expect(结果).toBe('AbortError');
  });

  test('离开页面时，在等的请求算被取消，不提示', async () => {
    const 结果 = await 页.evaluate(async () => {
      const 请求 = window.客户端.API管理器.请求postJson并处理错误('/沉默', {}).catch((e: Error) => e.name);
      // Gives the message time to get through the lock to the worker; without a waiting request
      // there would be nothing for pagehide to reject.
      await new Promise((完成) => setTimeout(完成, 100));
      window.dispatchEvent(new Event('pagehide'));
      return 请求;
    });
    expect(结果).toBe('AbortError');
    expect(await 页.locator('[data-notice=error]').count()).toBe(0);
  });
});
