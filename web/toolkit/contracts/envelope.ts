/*
 * Defines the answer envelope shared by the interfaces and checks that unknown values fit it.
 * 解析接口响应 validates the shape, then adds the rule that successful data must be an object, while
 * 是标准接口响应 tests the shape alone. The JSON checks walk the value recursively.
 */
import * as z from 'zod';

export type JSON值 = string | number | boolean | null | JSON值[] | JSON对象;
export type JSON对象 = { [键: string]: JSON值 };

/** 有字段可读的对象，不是数组。 */
export const 是记录 = (值: unknown): 值 is Record<string, unknown> =>
  typeof 值 === 'object' && 值 !== null && !Array.isArray(值);

function 是普通对象(值: unknown): 值 is Record<string, unknown> {
  if (typeof 值 !== 'object' || 值 === null) return false;
  const 原型: unknown = Object.getPrototypeOf(值);
  // Accepts objects with no prototype or with one at the root of its chain, as literals have.
  // Dates, maps, arrays and class instances sit a level deeper and are refused.
  return 原型 === null || Object.getPrototypeOf(原型) === null;
}

function 是JSON值(值: unknown): 值 is JSON值 {
  // NaN and the infinities are refused, since JSON cannot express them.
  if (typeof 值 === 'number') return Number.isFinite(值);
  if (值 === null || typeof 值 === 'string' || typeof 值 === 'boolean') return true;
  // Anything else, undefined and functions included, ends at the object check and fails there, so
  // { a: undefined } is refused.
  return Array.isArray(值) ? 值.every(是JSON值) : 是JSON对象(值);
}

function 是JSON对象(值: unknown): 值 is JSON对象 {
  return 是普通对象(值) && Object.values(值).every(是JSON值);
}

// 每个响应都要整棵查一遍；手写的判断比 z.json() 快几十倍，手机上大文档也不卡。
export const JSON值模式 = z.custom<JSON值>(是JSON值, '必须是 JSON 值');
export const JSON对象模式 = z.custom<JSON对象>(是JSON对象, '必须是 JSON 对象');

/** 两条路上的每个接口都这样回答。 */
export type 标准接口响应 =
  | { status: 'success'; data: JSON对象; detail?: string }
  | { status: 'fail'; data: JSON值; detail?: string }
  | { status: 'unexpected'; data: JSON值; detail?: string };

const 响应模式 = z.strictObject({
  status: z.enum(['success', 'fail', 'unexpected']),
  data: JSON值模式,
  detail: z.string().optional(),
});

/** 只看外形；成功时 data 是不是对象由 `解析接口响应` 把关。 */
export function 是标准接口响应(值: unknown): 值 is 标准接口响应 {
  return 响应模式.safeParse(值).success;
}

export function 解析接口响应(值: unknown): 标准接口响应 {
  // Tested first so that missing data gets its own message instead of a schema error.
  if (typeof 值 !== 'object' || 值 === null || !Object.hasOwn(值, 'data')) {
    throw new Error('接口响应缺少必要的 data 字段');
  }
  const 响应 = 响应模式.parse(值);
  if (响应.status === 'success' && !是普通对象(响应.data)) throw new Error('接口成功响应的 data 必须是对象');
  // The cast is needed because the schema does not tie the type of data to status; the line above
  // has checked that link.
  return 响应 as 标准接口响应;
}

const 网关标题 = /<title>\s*50[234]\s+(?:Bad Gateway|Service Temporarily Unavailable|Gateway Time-?out)\s*<\/title>/i;

/** 服务前面的网关自己答的错误页，说明服务此刻不在。 */
export function 是网关错误页(文本: string): boolean {
  return 网关标题.test(文本);
}

/** 服务宣布维护时放进 data 的编码，也可以在 `{错误码, 预计恢复分钟}` 里。 */
export const 服务维护码 = '服务维护中';
export const 服务维护原文 = '服务维护中，请稍后再试 Under maintenance, please try again later';
export const 服务不可用码 = '服务暂时不可用';
