/**
 * 给样式表的文本打上记号，得到的仍是那段字符串：有了记号，Biome 才读得到里面的样式，
 * `scripts/check-looks.ts` 才知道有哪些类名。
 */
export const css = (片段们: TemplateStringsArray, ...值们: (string | number)[]): string => String.raw(片段们, ...值们);
