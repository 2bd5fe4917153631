/*
 * Defines the faults that can be played on a request, as a table from name to behaviour. Some
 * entries answer in the service's place, some leave the request without an answer, and the rest
 * adjust the request, the response or the push connection and let the service carry on. Those that
 * touch the response replace its end method, so they act at the moment the service finishes its
 * answer.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { json as 读JSON } from 'node:stream/consumers';
import * as z from 'zod';
import { type JSON值, JSON值模式, 服务不可用码, 服务维护码 } from '../../../web/toolkit/contracts/envelope';

export const 故障参数模式 = z.object({
  text: z.string().optional(),
  detail: z.string().optional(),
  minutes: z.int().positive().optional(),
  data: JSON值模式.optional(),
});
export type 故障参数 = z.infer<typeof 故障参数模式>;

type 回答 = { 状态码: number; 类型: string; 正文: string };

/** 三种做法：代替服务回答；断开或不理；动一动手脚，再让服务照常回答。 */
export type 故障 = { 说明: string; 参数?: readonly (keyof 故障参数)[] } & (
  | { 回答: (参数: 故障参数, 请求: IncomingMessage) => 回答 | Promise<回答> }
  | { 不回答: '断开' | '不理' }
  | { 放行: (请求: IncomingMessage, 推送: 推送控制, 响应: ServerResponse, 参数: 故障参数) => void }
);

export type 推送控制 = {
  断开: (客户端id: string) => void;
  乱序: (客户端id: string) => void;
  改写: (客户端id: string, 改: (文本: string) => string) => void;
};

const 写信封 = (status: string, data: JSON值, detail?: string): 回答 => ({
  状态码: 200,
  类型: 'application/json; charset=utf-8',
  正文: JSON.stringify({ status, data, detail }),
});

function 对推送(做什么: '断开' | '乱序') {
  return ({ headers }: IncomingMessage, 推送: 推送控制) => {
    const id = headers['ws-client-id'];
    // The header can be missing; without an id the pushes are left alone.
    if (typeof id === 'string') 推送[做什么](id);
  };
}

/** 回答开了头才断：一个字节也没收到的话，浏览器会自己把请求再送一遍。 */
function 弄丢回答(_请求: IncomingMessage, _推送: 推送控制, 响应: ServerResponse): void {
  响应.end = () => {
    // Destroys only in the write callback, once the first byte has been handed over.
    响应.write('{', () => 响应.destroy());
    return 响应;
  };
}

function 不答就断(_请求: IncomingMessage, _推送: 推送控制, 响应: ServerResponse): void {
  响应.end = () => {
    响应.socket?.destroy();
    return 响应;
  };
}

// biome-ignore lint/suspicious/noExplicitAny: 各条路径的回答样子不同，由改的人来挑。
type 信封 = { status: string; data: any };

/** 回答照常写好，送出以前再改；不是信封的，例如出错的网页，照原样送出。 */
export function 改写回答(响应: ServerResponse, 改: (信封: 信封) => void): void {
  // Bound before end is replaced, or 送出 would call the replacement again.
  const 送出 = 响应.end.bind(响应) as (正文: string) => ServerResponse;
  响应.end = (正文?: unknown) => {
    if (!String(响应.getHeader('Content-Type')).includes('json')) return 送出(正文 as string);
    const 信封: 信封 = JSON.parse(String(正文));
    改(信封);
    // The rewritten body may differ in length, and the old Content-Length would no longer match
    // it.
    响应.removeHeader('Content-Length');
    return 送出(JSON.stringify(信封));
  };
}

/** 模型的话没有准：`data` 里写着“哪一处”和换成什么，例如 `result.foods.0.carbs`；没有那一处就照旧。 */
function 换掉几处(_请求: IncomingMessage, _推送: 推送控制, 响应: ServerResponse, { data }: 故障参数): void {
  改写回答(响应, (信封) => {
    for (const [路, 值] of Object.entries(data ?? {})) {
      const 键们 = 路.split('.');
      const 末键 = 键们.pop() ?? '';
      // For result.foods.0.carbs this walks result, foods and 0, and carbs is then set on what it
      // finds. A missing step gives undefined and the entry is skipped.
      const 里面 = 键们.reduce((层, 键) => 层?.[键], 信封.data);
      if (里面) 里面[末键] = 值;
    }
  });
}

/**
 * A body of another shape counts as no changes instead of throwing.
 */
const 打卡们模式 = z.object({ changes: z.array(z.object({ operationId: z.string() })) }).catch({ changes: [] });

export const 故障表 = {
  delay: { 说明: '只是慢（配合延迟）', 放行: () => undefined },
  fail: {
    说明: '答 fail 和指定的文字',
    参数: ['text', 'detail'],
    回答: ({ text, detail }) => 写信封('fail', text ?? '出错了', detail),
  },
  unexpected: { 说明: '答 unexpected', 回答: () => 写信封('unexpected', {}) },
  maintenance: {
    说明: '服务维护中',
    参数: ['minutes'],
    // Without minutes the key is left out altogether.
    回答: ({ minutes }) =>
      写信封('fail', { 错误码: 服务维护码, ...(minutes === undefined ? {} : { 预计恢复分钟: minutes }) }),
  },
  unavailable: { 说明: '服务暂时不可用', 回答: () => 写信封('unexpected', { 错误码: 服务不可用码 }) },
  gateway: {
    说明: '网关的 502 网页',
    回答: () => ({
      状态码: 502,
      类型: 'text/html',
      正文: '<html><head><title>502 Bad Gateway</title></head><body><h1>502 Bad Gateway</h1></body></html>',
    }),
  },
  'too-large': {
    说明: '413：内容过大',
    回答: () => ({ 状态码: 413, 类型: 'text/html', 正文: '<h1>413 Request Entity Too Large</h1>' }),
  },
  'not-found': { 说明: '404，没有内容', 回答: () => ({ 状态码: 404, 类型: 'text/plain', 正文: '' }) },
  answer: {
    说明: '答 success 和指定的数据；给一个列表，就是坏掉的成功回答',
    参数: ['data'],
    // Without data the answer is a success holding an empty list.
    回答: ({ data }) => 写信封('success', data ?? []),
  },
  discard: {
    说明: '送来的离线打卡全部作废',
    回答: async (_参数, 请求) => {
      // A body that is not JSON becomes null and then an empty list. Parsing also drops other
      // fields, so each discarded entry holds just its operationId.
      const { changes } = 打卡们模式.parse(await 读JSON(请求).catch(() => null));
      return 写信封('success', { appliedOperationIds: [], discardedOperations: changes });
    },
  },
  odd: { 说明: '照常回答，只把指定的几处换成别的值', 参数: ['data'], 放行: 换掉几处 },
  silent: { 说明: '收下请求，永远不答', 不回答: '不理' },
  refuse: { 说明: '直接断开连接', 不回答: '断开' },
  'lost-answer': { 说明: '事情办了，回答丢在路上', 放行: 弄丢回答 },
  'sent-twice': { 说明: '事情办了，一个字节也没答就断：浏览器自己再送一遍', 放行: 不答就断 },
  'expired-token': {
    说明: '当作登录已过期',
    放行: (请求) => {
      // Taken off before the service handles the request, which then arrives as if nobody were
      // logged in.
      delete 请求.headers.authorization;
    },
  },
  'drop-push': { 说明: '断开这个请求的推送连接', 放行: 对推送('断开') },
  'reverse-push': { 说明: '两条推送调换先后', 放行: 对推送('乱序') },
} satisfies Record<string, 故障>;

/**
 * The table uses satisfies, which keeps its literal keys, so this is the union of the exact names
 * rather than string.
 */
export type 故障名 = keyof typeof 故障表;
export const 故障名们 = Object.keys(故障表) as [故障名, ...故障名[]];
