/*
 * Cuts the service down to what the contracts describe. For a POST to a contracted path or to the
 * function endpoint, it reads the whole body, clears the extra records in the database, strips
 * members the contract does not know and returns a rebuilt request. Before returning, it hooks the
 * response and the push channel, so that answers lose their extras and change notation as well.
 * Other requests come back untouched, and undefined means a reply has already been written. Two
 * sets remember earlier calls for the life of the process.
 */
import { IncomingMessage, type ServerResponse } from 'node:http';
import { buffer as 读完 } from 'node:stream/consumers';
import { sql } from 'kysely';
import { tsImport } from 'tsx/esm/api';
import * as z from 'zod';
import { 云函数路径, type 契约, 应用前缀 } from '../../../web/toolkit/contracts/api/contract';
import { 远端句柄 } from '../model/schema';
import { 设置 } from '../settings';
import { type 推送控制, 改写回答 } from './faults';

type 多会的 = {
  /** 请求里，约好的服务不认得的。 */
  问?: string[];
  /** 约好的服务收下，却不看的。 */
  不看?: string[];
  /** 约好的服务不答的。 */
  答?: string[];
  /** 凭这个成员只办一次：再来，答已经没有了。 */
  用完?: string;
  /** 约好的服务没有它。 */
  没有?: true;
};

/**
 * 替身比约好的服务多会的：接口或服务函数 → 哪几处，写成 `a.b`，`*` 是每一项。
 * 契约里也没有的成员、地址里的编号，不用写在这里。
 */
const 多会的们: Record<string, 多会的> = {
  me: { 答: ['safeRepeats'] },
  database: { 不看: ['data.revision', 'filters.revision'], 答: ['data.*.revision'] },
  'file/upload': { 问: ['operationId'] },
  'diet/analyze': { 问: ['operationId'] },
  'asset/analyze': { 问: ['operationId'] },
  foodService: { 问: ['operationId'] },
  'protocol/merge-checkins': { 问: ['operationId'] },
  'pet/water/add': { 答: ['id'] },
  saveGenerationSettings: { 问: ['safetyScreen.confirmedAt'] },
  generationPrecheck: { 没有: true },
  'chat-action/confirm': { 用完: 'pendingId' },
  'chat-action/cancel': { 用完: 'pendingId' },
  'chat-action/undo': { 用完: 'operationId' },
};

/** 只是去看看，或者可以迟到的，约好的服务头一次可以不答应；凭正文分得出是哪一次。 */
const 头一次不答应的 = new Set(['chatResult', 'collection/layers']);
const 来过的 = new Set<string>();

/** 约好的服务自己盖更新的时刻，它的钟快一些。 */
const 钟快 = 90_000;

/** 替身多记着的：删掉的文档、办过的事、放下的文件、收回过的同意。每个请求之前忘掉。 */
const 忘掉 = [
  'delete from vorbel_document_revision',
  'delete from vorbel_operation',
  'delete from remote_let_go_file',
  'update user set ai_consent_withdrawn_at = null where ai_consent_withdrawn_at is not null',
];

/** 契约是一份份现读的：打成一个文件的替身，自己读不了 .ts。 */
const 读契约们 = (): Promise<[string, 契约][]> =>
  tsImport('./contracts.ts', import.meta.url).then(({ 读出契约们 }: typeof import('./contracts')) => 读出契约们());

type 层 = Record<string, unknown>;
/**
 * Arrays pass too, so the walkers below treat their indices as keys.
 */
const 是层 = (值: unknown): 值 is 层 => typeof 值 === 'object' && 值 !== null;

/** 答本来有没有那一处。 */
function 去掉(值: unknown, [键 = '', ...其余]: readonly string[]): boolean {
  if (!是层(值)) return false;
  // Uses filter rather than some, because some would stop at the first removal. For
  // data.*.revision with two documents, both lose their revision and the result is true.
  if (键 === '*') return Object.values(值).filter((项) => 去掉(项, 其余)).length > 0;
  // True only when the last key was really there; the caller relies on this to tell which members
  // were sent.
  return 其余.length > 0 ? 去掉(值[键], 其余) : 键 in 值 && delete 值[键];
}

/** 值说了等于没说。 */
const 空着的 = (值: unknown): boolean =>
  值 === null || 值 === '' || (Array.isArray(值) && 值.length === 0) || (是层(值) && Object.keys(值).length === 0);

/** 没有的编号、时刻和手机号写成空的文字；别的没有就不写。这些都不是人写的话。 */
const 没有写成空的 = /(id|Id|At|phone|手机号)$/;

/** 一样的意思，换成约定里许的另一种写法：空着的不写或写成空的，时刻是毫秒或文字，热量有零头。 */
function 换种写法(值: unknown, 模式: z.core.$ZodType | undefined): void {
  if (!是层(值)) return;
  // Unions are settled by the value at hand, so the member schemas below belong to the variant
  // actually present.
  const 里面 = 模式 && 拆开(模式, 值);
  const 每项 = 里面 instanceof z.ZodArray ? 里面.element : undefined;
  const 各成员 = 里面 instanceof z.ZodObject ? 里面.shape : {};
  // For example, { calories: 250, createdAt: 0 } becomes { calories: 250.04, createdAt:
  // '1970-01-01T00:00:00.000Z' }. A time given as text goes the other way, to milliseconds, and
  // text that does not parse as a date stays as it is.
  for (const [名, 成员] of Object.entries(值)) {
    const 它的 = 每项 ?? 各成员[名];
    const 可以少 = 它的 && z.safeParse(它的, undefined).success;
    // Null goes in any case, other empty values only where the schema accepts undefined. Array
    // items are spared, since deleting one would leave a hole.
    if (!Array.isArray(值) && (成员 === null || (可以少 && 空着的(成员)))) {
      if (它的 && 没有写成空的.test(名) && z.safeParse(它的, '').success) 值[名] = '';
      else delete 值[名];
    } else if (名 === 'calories' && Number.isInteger(成员)) 值[名] = Number(成员) + 0.04;
    else if (!名.endsWith('At')) 换种写法(成员, 它的);
    else if (typeof 成员 === 'number') 值[名] = new Date(成员).toISOString();
    else if (Date.parse(String(成员))) 值[名] = Date.parse(String(成员));
  }
}

/**
 * Peels wrappers such as optional or default, and takes the input side of a pipe, until a plain
 * schema is left. A union yields its first option that accepts the value, or undefined if none
 * does.
 */
function 拆开(模式: z.core.$ZodType, 值: unknown): z.core.$ZodType | undefined {
  if (模式 instanceof z.ZodUnion) return 模式.options.find((一种) => z.safeParse(一种, 值).success);
  const { innerType, in: 进来的 } = 模式._zod.def as { innerType?: z.core.$ZodType; in?: z.core.$ZodType };
  const 里面 = innerType ?? 进来的;
  return 里面 ? 拆开(里面, 值) : 模式;
}

/** 送来了，模式却没有收下的几处。 */
const 不认得的 = (送来的: unknown, 收下的: unknown): string[][] =>
  是层(送来的) && 是层(收下的)
    ? Object.entries(送来的).flatMap(([键, 值]) =>
        键 in 收下的 ? 不认得的(值, 收下的[键]).map((里面) => [键, ...里面]) : [[键]],
      )
    : [];

/** 正文已经读完了：换一个装着新正文的，后面的人看不出来。 */
async function 换上正文(请求: IncomingMessage, 正文: Response): Promise<IncomingMessage> {
  const 新的 = new IncomingMessage(请求.socket);
  const { method, httpVersion, headers } = 请求;
  const 字节 = Buffer.from(await 正文.arrayBuffer());
  Object.assign(新的, { method, httpVersion, url: 请求.url?.replace(/\?.*/s, ''), complete: true });
  // Later spreads win: a form encoded again has a new boundary in its content-type, and
  // content-length must match the trimmed bytes.
  新的.headers = { ...headers, ...Object.fromEntries(正文.headers), 'content-length': String(字节.length) };
  新的.push(字节);
  // Ends the stream; without it, whoever reads the body would wait forever.
  新的.push(null);
  return 新的;
}

const 信封头 = { 'Content-Type': 'application/json; charset=utf-8' };
/**
 * Holds the promise rather than the map, so requests arriving during the first load share it.
 */
let 契约们: Promise<Map<string, 契约>> | undefined;
const 用完了的 = new Set<string>();

/** 给出约好的服务看得懂的请求；什么也不给，就是已经回答了。 */
export async function 只照约定(
  请求: IncomingMessage,
  响应: ServerResponse,
  推送: 推送控制,
): Promise<IncomingMessage | undefined> {
  const 路径 = 请求.url?.replace(/\?.*/s, '').replace(应用前缀, '') ?? '';
  契约们 ??= 读契约们().then((各份) => new Map(各份.map(([, 约]) => [约.函数名 ?? 约.路径.replace(应用前缀, ''), 约])));
  const 各份 = await 契约们;
  if (请求.method !== 'POST' || !(各份.has(路径) || 应用前缀 + 路径 === 云函数路径)) return 请求;
  for (const 语句 of 忘掉) await sql.raw(语句).execute(远端句柄());

  const 类型 = String(请求.headers['content-type']);
  const 送来的 = new Response(await 读完(请求), { headers: { 'content-type': 类型 } });
  const 表单 = 类型.startsWith('multipart/') ? await 送来的.formData() : undefined;
  const 全文: unknown = 表单 ? Object.fromEntries(表单) : JSON.parse((await 送来的.text()) || '{}');
  // A body sent to a path without a contract is a function call: { name: 'chatResult', data } is
  // then looked up as chatResult, with data as the body to trim.
  const 函数 = 是层(全文) && 各份.get(路径) === undefined ? 全文 : undefined;
  const [名, 体] = 函数 ? [String(函数.name), 函数.data] : [路径, 全文];
  const 约 = 各份.get(名);
  const { 问 = [], 不看 = [], 答 = [], 用完, 没有 } = 多会的们[名] ?? {};
  // Removed silently: these never count as unknown, so they cannot cause a refusal.
  for (const 路 of 不看) 去掉(体, 路.split('.'));
  // 页面给每个服务函数都加上语言。
  const 总认得 = ['locale', ...(约?.文件 ?? [])];
  // The last filter does the removing and keeps only paths that were present, so one listed twice
  // is reported once. If the body fails its schema there is no parsed data to compare with, and
  // only the listed extras are looked for.
  const 多的 = [...问.map((路) => 路.split('.')), ...不认得的(体, 约?.正文.safeParse(体).data)]
    .filter(([头 = '']) => !总认得.includes(头))
    .filter((路) => 去掉(体, 路));
  if (多的.length > 0 && 设置.只照约定 === 'refuse') {
    响应.writeHead(400, { 'Content-Type': 'text/plain; charset=utf-8' }).end(`不认得 ${多的.join(' ')}`);
    return undefined;
  }
  const 不答应 = (data: string) => void 响应.writeHead(200, 信封头).end(JSON.stringify({ status: 'fail', data }));
  if (没有) return 不答应('请求无效');
  // Built from the caller, the name and the trimmed body, so an identical second attempt gets
  // through.
  const 这一次 = `${请求.headers.authorization} ${名} ${JSON.stringify(体)}`;
  if (头一次不答应的.has(名) && !来过的.has(这一次)) {
    来过的.add(这一次);
    return 不答应('请稍后再试');
  }
  if (名 === 'database' && 是层(体) && 是层(体.data) && 'updatedAt' in 体.data) 体.data.updatedAt = Date.now() + 钟快;
  if (用完 && 是层(体)) {
    // The first confirm with a given pendingId passes unchanged; a second one has the id
    // overwritten, so the listeners no longer receive the id that was sent.
    const 凭 = `${名} ${体[用完]}`;
    if (用完了的.has(凭)) 体[用完] = '没有了';
    用完了的.add(凭);
  }
  const { 'ws-client-id': 客户端id } = 请求.headers;
  if (约?.推送 && typeof 客户端id === 'string')
    推送.改写(客户端id, (文本) => {
      const 消息: unknown = JSON.parse(文本);
      换种写法(消息, 约.推送);
      return JSON.stringify(消息);
    });
  改写回答(响应, ({ status, data }) => {
    if (status !== 'success') return;
    // Function calls carry their own result one level deeper, inside data.
    const 内容 = 函数 ? data.result : data;
    for (const 路 of 答) 去掉(内容, 路.split('.'));
    // 存着的文档，时刻总是毫秒。
    if (名 !== 'database') 换种写法(内容, 约?.成功);
  });
  // The object made from the form was a copy, so the fields must also be deleted from the form
  // that is sent on. JSON needs no such step, because the body was trimmed in place.
  for (const [路] of 多的) 表单?.delete(String(路));
  return 换上正文(请求, 表单 ? new Response(表单) : Response.json(全文));
}
