/*
 * Values are made ready for the log here. Two functions walk nested arrays and objects and return
 * copies, with sensitive keys replaced or long text cut; another reduces a value to its kind and
 * JSON size. The last works on a finished line.
 */
import type { Log } from './logger';

/** `code` 起是登录时的凭证：短信验证码、Apple 的令牌、安装来源的密钥；管理员的语句和参数里什么都可能有。 */
const 敏感字段 =
  /^(userPassword|newPassword|pwd|password|token|authorization|cookie|code|testCode|identityToken|authorizationCode|secret|sql|parameters)$/i;
const 替代文字 = '[已隐藏]';
const 最长字数 = 1000;

/** 抄一份，其中的密码、令牌、验证码和 Cookie 不论多深、大小写如何，都已隐藏。 */
export function 隐藏敏感值(值: unknown): unknown {
  if (typeof 值 !== 'object' || 值 === null) return 值;
  if (Array.isArray(值)) return 值.map(隐藏敏感值);
  // The key decides before the value is looked at, so a whole object under a sensitive key becomes
  // one short text.
  return Object.fromEntries(Object.entries(值).map(([键, 项]) => [键, 敏感字段.test(键) ? 替代文字 : 隐藏敏感值(项)]));
}

export const 截断字符串 = (文本: string): string => (文本.length > 最长字数 ? `${文本.slice(0, 最长字数)}...` : 文本);

/** 抄一份，其中每段文本都已截短。 */
export function 递归截断字符串(值: unknown): unknown {
  if (typeof 值 === 'string') return 截断字符串(值);
  if (typeof 值 !== 'object' || 值 === null) return 值;
  if (Array.isArray(值)) return 值.map(递归截断字符串);
  return Object.fromEntries(Object.entries(值).map(([键, 项]) => [键, 递归截断字符串(项)]));
}

const 各类型 = { string: '文本', number: '数字', boolean: '布尔', undefined: '无' } as Record<string, string>;

/**
 * 请求体、查询和回答只以这个样子进日志：是什么，有多大。
 * 里面是用户的话和身体；答应过不看的，看日志的人也不该看到。
 */
export function 描述数据(值: unknown): string {
  const 类型 = Array.isArray(值) ? '列表' : 值 === null ? '空' : (各类型[typeof 值] ?? '记录');
  try {
    return `${类型}，${JSON.stringify(值)?.length ?? 0} 字`;
  } catch {
    // 循环引用、大整数：量不出来，请求照常往下走。
    return 类型;
  }
}

/** 每个请求都要记的数据；没有人看 trace 时连大小都不量。 */
export async function 记录数据(日志: Log, 模板: string, 值: unknown): Promise<void> {
  if (await 日志.有人看('trace')) await 日志.trace(模板, 描述数据(值));
}

const 一行最长 = 10_000;
/**
 * The last four digits are only looked at, not consumed, so they survive: 13800000001 becomes
 * 138****0001. A word character or dot just before, or a word character just after, prevents the
 * match.
 */
const 手机号 = /(?<![\w.])((?:\+?86)?1[3-9]\d)\d{4}(?=\d{4}(?!\w))/g;

/** 留给人看的每一行日志最后都过这里：错误的说明里也会带出号码，或者长得占满内存。 */
export function 收拾日志行(文本: string): string {
  // Masking comes before the cut, because a number split at the limit would no longer match.
  const 行 = 文本.replace(手机号, '$1****');
  return 行.length > 一行最长 ? `${行.slice(0, 一行最长)}...` : 行;
}
