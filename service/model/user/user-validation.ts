/**
 * Checks user names and passwords, returning a message for the first broken rule or null when all
 * hold. Length limits are inclusive.
 */
type 长度规则 = { 最短: number; 最长: number };

/** 给出第一条不满足的规则；都满足时没有。 */
const 验证 =
  <const 名称 extends string>(名称: 名称, { 最短, 最长 }: 长度规则) =>
  (值: string) => {
    if (值.includes(' ')) return `${名称}不能包含空格` as const;
    if (值 === '') return `${名称}不能为空` as const;
    if (值.length < 最短) return `${名称}过短` as const;
    if (值.length > 最长) return `${名称}过长` as const;
    return null;
  };

export const 验证用户名 = 验证('用户名', { 最短: 5, 最长: 20 });
const 验证密码字数 = 验证('密码', { 最短: 6, 最长: 32 });

/** 哈希只看前 72 个字节（24 个汉字），后面的写什么都算对。 */
export const 密码会被截断 = (密码: string): boolean => new TextEncoder().encode(密码).length > 72;

/**
 * Both limits matter: 25 Chinese characters pass the 32-character limit but take 75 bytes.
 */
export const 验证密码 = (密码: string) => 验证密码字数(密码) ?? (密码会被截断(密码) ? '密码过长' : null);
