/**
 * Resolves a row of text to its Chinese and English pair; a bare string is the English, with the
 * key as Chinese.
 */
type 一行 = string | readonly [中文: string, English: string];

/** 一行是一条文案：键: [中文, English]；中文就是键的，只写英文。 */
export type 词条表 = Record<string, 一行>;

export const 两种语言 = (键: string, 行: 一行): readonly [中文: string, English: string] =>
  typeof 行 === 'string' ? [键, 行] : 行;
