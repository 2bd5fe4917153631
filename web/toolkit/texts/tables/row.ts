/** 一行是一条文案：键: [中文, English]。 */
export type 词条表 = Record<string, readonly [中文: string, English: string]>;
