/*
 * Keeps both languages side by side in nested content and reduces the whole tree to one language
 * on request. 文 builds the leaves, and 译出 walks arrays and records recursively, swapping each leaf
 * for its string.
 */
import type { JSON值 } from '../../../../web/toolkit/contracts/envelope';
import type { 语言 } from '../../../../web/toolkit/contracts/language';

/**
 * A class rather than a plain record, because 译出 finds leaves with instanceof; a plain object with
 * the same two keys would be walked as ordinary content.
 */
class 双语文本 {
  readonly 各语言: Readonly<Record<语言, string>>;

  constructor(中文: string, 英文: string) {
    this.各语言 = { 'zh-CN': 中文, 'en-US': 英文 };
  }
}

/** 示例内容里给人读的文字，两种语言写在一起。 */
export const 文 = (中文: string, 英文: string): 双语文本 => new 双语文本(中文, 英文);

export type 文本 = 双语文本;
export type 双语内容 = 双语文本 | string | number | boolean | null | undefined | readonly 双语内容[] | 双语记录;
export type 双语记录 = { readonly [键: string]: 双语内容 };

type 译出的<内容> = 内容 extends 双语文本
  ? string
  : 内容 extends JSON值
    ? 内容
    : 内容 extends readonly (infer 项)[]
      ? 译出的<项>[]
      : { [键 in keyof 内容]: 译出的<内容[键]> };

/** 整份内容换成一种语言；没有值的成员去掉。 */
export function 译出<内容 extends 双语内容>(内容: 内容, 语言: 语言): 译出的<内容> {
  const 换 = (值: 双语内容): unknown => {
    // Must come before the object branch, since a leaf is an object too and would otherwise be
    // rebuilt as a record.
    if (值 instanceof 双语文本) return 值.各语言[语言];
    if (Array.isArray(值)) return 值.map(换);
    if (typeof 值 !== 'object' || 值 === null) return 值;
    // Only undefined members of records are dropped. Null stays, and an undefined array item keeps
    // its place.
    return Object.fromEntries(
      Object.entries(值)
        .filter(([, 成员]) => 成员 !== undefined)
        .map(([键, 成员]) => [键, 换(成员 as 双语内容)]),
    );
  };
  return 换(内容) as 译出的<内容>;
}
