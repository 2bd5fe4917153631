/**
 * Cuts a free-text allergy answer into separate names, drops stock phrases and answers like
 * “none”, and returns null when nothing is left.
 */
export type 过敏摘要 = { 词组: string[]; 更多: boolean };

/** 不知道对什么过敏，也不是一样过敏原。 */
const 没有 =
  /^(暂?无|没有|我?也?不太?(清楚|知道|确定)|none|no|n\/a|(i[’']?m )?not sure|unsure|unknown|(i )?don[’']?t know)$/i;
const 套话 = /^(我?对(?=.+过敏$)|(i[’']?m )?allergic to )|(?!^)(过敏| allerg(y|ies))$/gi;
/** “我对酒精过敏”说的是酒精；“对羟基苯甲酸酯”是一样东西。 */
const 过敏原 = (回答: string): string =>
  回答
    .trim()
    .replace(/^有过敏[：:]\s*/, '')
    .replace(套话, '')
    .replace(没有, '');

/** 空格只在挨着汉字时才是分隔：tea tree oil 是一样东西。 */
const 分隔 = /[、，,;；/和及与]|\s(?=\p{Script=Han})/u;

const 分成各样 = (回答: string | null | undefined): string[] =>
  过敏原(回答 ?? '')
    .replace(/(\p{Script=Han})\s/gu, '$1、')
    .split(分隔)
    .map(过敏原)
    .filter(Boolean);

/** 给了 `原来`，只说后来添的。 */
export function 解析过敏摘要(回答: string | null | undefined, 原来?: string | null): 过敏摘要 | null {
  const 说过的 = 分成各样(原来);
  const 各样 = 分成各样(回答).filter((样) => !说过的.includes(样));
  // Three names such as 花生、虾、牛奶 give 花生 and 虾 in 词组, with 更多 true; exactly two leave it false.
  return 各样.length > 0 ? { 词组: 各样.slice(0, 2), 更多: 各样.length > 2 } : null;
}
