/*
 * Checks that no request body, however large, deep or awkward, keeps another user waiting for an
 * answer. A local server is started once, and a worker thread with a different user's token keeps
 * sending small requests to it. Each test case posts one family of bodies to the contracts' paths,
 * telling the worker beforehand which request is in flight. At the end the worker hands back the
 * labels under which it went a whole unit of hashing work without an answer, and that list must be
 * empty.
 */
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { 读出契约们 } from '../../tests/all-contracts';
import { type 口味, 日期, 某编号, 造正文 } from '../../tests/made-bodies';
import { 启动替身, 找空闲端口 } from '../../tests/site';
import { 删除账号契约 } from '../../web/toolkit/contracts/api/account';
import type { 契约 } from '../../web/toolkit/contracts/api/contract';
import { 业务集合组, 文档契约 } from '../../web/toolkit/contracts/api/documents';
import type { 种子名 } from './seeds';

/**
 * 另一个人，在自己的线程里一个接一个地发小请求。旁边反复做着一份分量固定的活：
 * 做完一份还一个回答也没等到，就是等得太久。机器慢时两边一样慢，所以不看钟点。
 */
const 另一个人 = `
const { pbkdf2 } = require('node:crypto');
const { parentPort, workerData: { 地址, 令牌 } } = require('node:worker_threads');
const 头 = { authorization: 'Bearer ' + 令牌, 'content-type': 'application/json' };
const 等久了 = new Set();
let 正在 = '', 答了 = 0;
parentPort.on('message', (什么) => (什么 === null ? parentPort.postMessage([...等久了]) : (正在 = 什么)));
(async () => { for (;;) { const 答 = await fetch(地址, { method: 'POST', headers: 头, body: '{}' }); if ((await 答.json()).status === 'success') 答了++; } })();
(function 干活() {
  const [原先, 开始时] = [答了, 正在];
  pbkdf2('', '', 2_500_000, 32, 'sha256', () => { if (答了 === 原先) 等久了.add(开始时); 干活(); });
})();
`;
let 线程: Worker;
let 来源: string;
let 令牌: string;
let 契约们: 契约[];
let 停止: () => Promise<void>;

/**
 * Reads 来源, so it works only after beforeAll has started the server and set that variable.
 */
async function 取令牌(seed: 种子名): Promise<string> {
  const 请求 = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify({ seed }) };
  return (await (await fetch(`${来源}/api/dev/seeds`, 请求)).json()).data.token;
}

beforeAll(async () => {
  const 端口 = await 找空闲端口();
  停止 = await 启动替身(端口, mkdtempSync(join(tmpdir(), 'mirvo-remote-')));
  来源 = `http://127.0.0.1:${端口}`;
  令牌 = await 取令牌('new');
  // The worker gets a token from a different seed than 令牌, so its small requests belong to another
  // user than the heavy ones.
  const workerData = { 地址: `${来源}/api/project/vorbel/me`, 令牌: await 取令牌('mid-plan') };
  线程 = new Worker(另一个人, { eval: true, workerData });
  // Account deletion is left out: the sweep reuses one token, and deleting its account midway
  // would change what the later requests exercise.
  契约们 = (await 读出契约们()).map(([, 约]) => 约).filter(({ 函数名 }) => 函数名 !== 删除账号契约.函数名);
}, 120_000);
// The worker's loops have no end of their own, so it is terminated first; stopping the server
// earlier would make its pending fetch reject.
afterAll(async () => {
  await 线程.terminate();
  await 停止();
});

type 字节们 = Buffer<ArrayBuffer>;
const 写成 = (值: unknown): 字节们 => Buffer.from(JSON.stringify(值));
/**
 * Repeats past the length and then cuts: three characters stretched to 49 are repeated 17 times
 * (51) and sliced back to 49.
 */
const 重复到 = (字: string, 多长: number) => 字.repeat(Math.ceil(多长 / 字.length)).slice(0, 多长);
const 长短 = [100_000, 50_000, 10_000, 2000, 1000, 500, 200, 100, 50, 40, 20, 10];
/** 写得不好的模式遇到它们，会一试再试。 */
const 磨人的字 = [' ', '1', 'a', '/', '一', '我喜欢', '不要', '吃了，'];

/** 哪个集合都收的一份文档，里面的列表都这么长。 */
function 长列表文档(项数: number) {
  const 每项 = <项>(造: (id: string) => 项) => Array.from({ length: 项数 }, (_, 第) => 造(String(第)));
  const 文们 = 每项(() => 'x');
  return {
    ...{ type: 'text', meal: 'lunch', date: 日期(0), startDate: 日期(0), weekStart: 日期(0), content: 'x' },
    ...{ eventName: 'x', foodName: 'x', photos: 文们, images: 文们, skinConcerns: 文们 },
    messages: 每项(() => ({ role: 'user', content: 'x' })),
    assets: 每项((id) => ({ id, type: 'skincare', name: 'x', ingredients: ['水'] })),
    weeklyProtocol: { startDate: 日期(0), days: [每项((id) => ({ id }))] },
  };
}
const 写文档们 = (项数: number): 字节们[] =>
  业务集合组.map((collection) => 写成({ operation: 'set', collection, documentId: 某编号, data: 长列表文档(项数) }));

/**
 * Contracts with a 函数名 share one path and are told apart by name, so their body is wrapped as name
 * plus data; the others are sent bare.
 */
function 照模式(约: 契约, 口味: 口味): 字节们 {
  const 体 = 造正文(约.正文, 口味);
  return 写成(约.函数名 ? { name: 约.函数名, data: 体 } : 体);
}

/**
 * Well-formed JSON of about 9.6 million bytes: 3.2 million empty arrays, closed by a final 1 so
 * that no trailing comma is left.
 */
const 很大的 = Buffer.from(`{"x":[${'[],'.repeat(3_200_000)}1]}`);
const 很深的 = Buffer.from('['.repeat(9_000_000));
const 正文们: Record<string, (约: 契约) => 字节们[]> = {
  很大: () => [很大的],
  很深: () => [很深的],
  列表很长: (约) => [
    照模式(约, { 项数们: [20_000, 1000, 100, 20] }),
    ...(约.路径 === 文档契约.路径 ? [1500, 15_000].flatMap(写文档们) : []),
  ],
  // The closing "!" takes up the last of the 多长 characters. It breaks an otherwise uniform run at
  // its very end, which is where a backtracking pattern starts retrying.
  磨模式: (约) => 磨人的字.map((字) => 照模式(约, { 文们: 长短.map((多长) => `${重复到(字, 多长 - 1)}!`) })),
};

test.each(Object.entries(正文们))(
  '有人把%s的正文送遍每个接口，别人的小请求照样及时得到回答',
  async (_名, 造) => {
    // 许多函数共用一条路径，同样的正文送一次就够。
    const 送过的 = new Set<string>();
    for (const 约 of 契约们) {
      for (const body of 造(约)) {
        const 名称 = `${约.路径} ${body.subarray(0, 1000)}`;
        if (送过的.has(名称)) continue;
        送过的.add(名称);
        // Must precede the requests: the worker files a missed answer under the label that was
        // current when its unit of work began.
        线程.postMessage(名称.slice(0, 200));
        await Promise.all(
          ['', `Bearer ${令牌}`].map(async (authorization) => {
            const headers = { 'content-type': 'application/json', authorization };
            // 服务早早答完就断开，剩下的送不出去；它垮了的话，别人也得不到回答。
            const 答 = await fetch(来源 + 约.路径, { method: 'POST', headers, body }).catch(() => null);
            // The label is compared along with the status so that a failure names the request that
            // caused it.
            expect([名称, 答?.status === 500]).toEqual([名称, false]);
            await 答?.arrayBuffer().catch(() => null);
          }),
        );
      }
    }
    线程.postMessage(null);
    // The listener is attached in the same turn as the null message is posted, so the reply cannot
    // arrive before it.
    expect((await once(线程, 'message'))[0]).toEqual([]);
  },
  600_000,
);
