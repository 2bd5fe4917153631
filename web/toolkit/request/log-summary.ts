/** 请求日志里只出现这些摘要，从不出现正文和令牌。 */

const 隐藏的头 = new Set(['authorization', 'cookie']);

/**
 * Names are compared in lower case, so Authorization is hidden too, while the returned keys keep
 * their spelling.
 */
export function 脱敏请求头(头们: Record<string, string>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(头们).map(([名, 值]) => [名, 隐藏的头.has(名.toLowerCase()) ? '[已隐藏]' : 值]),
  );
}

/**
 * FormData is counted by entry, so a repeated name counts each time.
 */
export function 获得请求体摘要(体: string | FormData) {
  return typeof 体 === 'string'
    ? { 类型: '文本', 字符数量: 体.length }
    : { 类型: 'FormData', 字段数量: [...体].length };
}

export function 获得错误摘要(错误: unknown) {
  return { 类型: 错误 instanceof Error ? 错误.name : typeof 错误 };
}
