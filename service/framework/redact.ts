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

/** 请求体、查询和回答只以这个样子进日志：敏感的隐藏，长文本截短。一遍走完，大文档也不慢。 */
export function 写成日志JSON(值: unknown): string {
  try {
    return String(
      JSON.stringify(值, (键, 项) => {
        if (敏感字段.test(键)) return 替代文字;
        return typeof 项 === 'string' ? 截断字符串(项) : 项;
      }),
    );
  } catch {
    // 循环引用、大整数：日志写不出来，请求照常往下走。
    return '[无法写成 JSON]';
  }
}

/** 每个请求都要记的数据；没有人看 trace 时连 JSON 都不写。 */
export async function 记录数据(日志: Log, 模板: string, 值: unknown): Promise<void> {
  if (await 日志.有人看('trace')) await 日志.trace(模板, 写成日志JSON(值));
}
