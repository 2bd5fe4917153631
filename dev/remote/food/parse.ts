/*
 * Finds foods from a fixed table in a free sentence, Chinese or English, and estimates the grams
 * of each. The text is normalised first, then food names are matched and masked, and quantities
 * and clause breaks are looked for in what remains. Each clause then pairs its own foods and
 * quantities by position, and a food without a quantity gets its usual portion.
 */
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 食物表 } from './table';

/** 营养是每 100 克的；克数是句子里说的，没说就是平常的一份。 */
export type 认出的食物 = {
  name: string;
  calories: number;
  carbs: number;
  protein: number;
  fat: number;
  estimatedGrams: number;
};

type 食物 = (typeof 食物表)[number];
type 词 = { 起: number; 止: number };
type 食物词 = 词 & { 食物: 食物; 叫法: string };
type 数量词 = 词 & { 数: number; 单位: string };

/** 每行：叫法，和一个这样的单位是几克、是“一份”还是“一个”。 */
const 单位表: readonly (readonly [string, number | '份' | '个'])[] = [
  ['克|毫升|g|gram|ml', 1],
  ['千克|公斤|升|kg|l|liter|litre', 1000],
  ['斤', 500],
  ['两', 50],
  ['oz|ounce', 28.35],
  ['勺|spoon|spoonful|tablespoon|tbsp', 15],
  ['碗|杯|盘|碟|份|瓶|罐|盒|袋|包|把|笼|bowl|cup|glass|plate|serving|portion|bottle|can|bag|handful', '份'],
  ['个|只|颗|粒|枚|片|块|根|条|串|张|piece|slice', '个'],
];
const 英文数 = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten', 'eleven', 'twelve'];
const 中文数 = '一二三四五六七八九';
const 大小的倍数: Record<string, number> = { 大: 1.3, large: 1.3, big: 1.3, 小: 0.7, small: 0.7 };
const 最多克数 = 100_000;
/** “早饭”“外面”里也有这些字：只在数量后面，或单独说的时候才是食物。 */
const 含糊的叫法 = new Set('饭面蛋肉菜奶茶汤');

/**
 * Keys are lower case because the sentence is lowercased before matching. A name listed in two
 * rows would resolve to the later one.
 */
const 按叫法 = new Map(
  食物表.flatMap((行) => `${行[0]}|${行[1]}`.split('|').map((名) => [名.toLowerCase(), 行] as const)),
);
const 按单位 = new Map(单位表.flatMap(([叫法们, 多少]) => 叫法们.split('|').map((名) => [名, 多少] as const)));

/** 长的先试；英文要是整个词，可以带复数。 */
const 其中之一 = (名们: Iterable<string>) =>
  [...名们]
    .sort((甲, 乙) => 乙.length - 甲.length)
    .map((名) => (/^[a-z]/.test(名) ? `(?<![a-z])${名}(?=(?:e?s)?(?![a-z]))` : 名))
    .join('|');

const 食物式 = new RegExp(`(${其中之一(按叫法.keys())})(?:e?s)?`, 'g');
/** 每一处重复都有个头：不然一长串“一”或空格，从每个字起都要试到末尾。 */
const 数量式 = new RegExp(
  `(?<数>\\d+/[1-9]\\d*|\\d+(?:\\.\\d+)?|[${中文数}两十百]{1,6}?|半|\\b(?:(?:a )?half(?: of)?(?: an?)?|an?|${英文数.join('|')})\\b)` +
    `(?:\\s{0,4}(?<大小>大|小|large|big|small)?\\s{0,4}(?<单位>${其中之一(按单位.keys())})(?:e?s)?(?<又半>半)?|(?<=[\\da-z]))`,
  'g',
);
/**
 * A full stop followed by a digit does not split, so "1.5碗面" stays in one clause.
 */
const 分句式 = /[,，、;；。!！?？+\n]|\.(?!\d)|还有|以及|然后|[和跟与]|\b(?:and|with|plus|then)\b/g;

function 读数(文字: string): number {
  if (/^\d/.test(文字)) {
    // Handles plain numbers and fractions: "1/2" gives 0.5, while "3" has no second part and is
    // divided by 1. 数量式 admits no denominator starting with 0.
    const [分子 = 0, 分母 = 1] = 文字.split('/').map(Number);
    return 分子 / 分母;
  }
  // Has to come before the English words, since "a half" also starts with a letter and would
  // otherwise count as 1.
  if (/半|half/.test(文字)) return 0.5;
  // "a" and "an" are not in the list, so their index of -1 becomes 0 and is raised to 1.
  if (/^[a-z]/.test(文字)) return Math.max(1, 英文数.indexOf(文字) + 1);
  let [合计, 个位] = [0, 0];
  for (const 字 of 文字.replaceAll('两', '二')) {
    // A multiplier with no digit before it counts as one: "十二" goes to 10 and then 12, and "一百二十"
    // to 100 and then 120.
    if (字 === '十' || 字 === '百') [合计, 个位] = [合计 + (个位 || 1) * (字 === '十' ? 10 : 100), 0];
    else 个位 = 中文数.indexOf(字) + 1;
  }
  return 合计 + 个位;
}

function 算克数([, , , , , , 一份, 每个 = 一份]: 食物, 数量: 数量词 | undefined): number {
  if (!数量) return 一份;
  // No unit means a count of pieces. Half a bowl of rice at 150 g a portion gives 75, while 二两
  // gives 2 × 50 = 100.
  const 多少 = 按单位.get(数量.单位) ?? '个';
  const 克数 = 数量.数 * (多少 === '份' ? 一份 : 多少 === '个' ? 每个 : 多少);
  return Math.max(1, Math.min(最多克数, Math.round(克数)));
}

const 位置 = (处: RegExpExecArray): 词 => ({ 起: 处.index, 止: 处.index + 处[0].length });

/** 词们已经按位置排好：每次取走到某处为止、还没取过的。 */
function 依次取<某词 extends 词>(词们: 某词[]): (到: number) => 某词[] {
  // The position only moves forward, so callers must ask with ascending limits; a word once handed
  // out is not handed out again.
  let 取到 = 0;
  return (到) => {
    const 从 = 取到;
    while ((词们[取到]?.起 ?? Number.POSITIVE_INFINITY) < 到) 取到 += 1;
    return 词们.slice(从, 取到);
  };
}

/** 先找食物再找别的：“三明治”里的三不是数量。 */
export function 解析食物(句子: string, 语言: 语言 = 'zh-CN'): 认出的食物[] {
  const 原文 = 句子.normalize('NFKC').toLowerCase();
  const 食物们 = [...原文.matchAll(食物式)].map(
    (处): 食物词 => ({ ...位置(处), 叫法: 处[1] ?? '', 食物: 按叫法.get(处[1] ?? '') as 食物 }),
  );
  // The mask has the same length as the name, so positions in 其余 and 原文 stay interchangeable.
  const 其余 = 原文.replace(食物式, (名) => '□'.repeat(名.length));
  const 数量们 = [...其余.matchAll(数量式)].map((处): 数量词 => {
    const { 数 = '', 大小 = '', 单位 = '', 又半 } = 处.groups ?? {};
    return { ...位置(处), 单位, 数: (读数(数) + (又半 ? 0.5 : 0)) * (大小的倍数[大小] ?? 1) };
  });
  const 断处 = [-1, ...[...其余.matchAll(分句式)].map(({ index }) => index), 原文.length];

  const [取数量, 取食物] = [依次取(数量们), 依次取(食物们)];
  return 断处.slice(1).flatMap((止, 序) => {
    const 起 = 断处[序] ?? 0;
    // 不带单位的数只管紧跟着的食物：“8点吃了米饭”不是八碗。
    const 句里的数量 = 取数量(止).filter(({ 单位, 止 }) => 单位 || /^\s*([a-z-]+\s+)?□/.test(其余.slice(止)));
    const 数量后面 = new Set(句里的数量.map(({ 止 }) => 止));
    // An ambiguous name needs evidence around it. In "早饭" the 饭 sits at index 1, after 早 and not
    // at the clause start, so it is dropped.
    const 句里的食物 = 取食物(止).filter(
      (词) =>
        !含糊的叫法.has(词.叫法) ||
        词.起 === 起 + 1 ||
        '喝了点些'.includes(原文[词.起 - 1] ?? '') ||
        数量后面.has(词.起),
    );
    // “米饭 200g 鸡蛋两个”：数量跟在后面。
    const 数量在后 =
      (句里的数量[0]?.起 ?? 0) > (句里的食物[0]?.起 ?? 0) &&
      (句里的数量.at(-1)?.起 ?? 0) > (句里的食物.at(-1)?.起 ?? 0);
    const 取这样的 = 依次取(句里的数量);
    return 句里的食物.map(({ 食物, 起: 这里 }, 第几) => {
      // With trailing quantities a food takes the first one before the next food; otherwise it
      // takes the nearest one ahead of itself.
      const 数量 = 数量在后 ? 取这样的(句里的食物[第几 + 1]?.起 ?? 止)[0] : 取这样的(这里).at(-1);
      const [中文, 英文, calories, carbs, protein, fat] = 食物;
      const name = (语言 === 'en-US' ? 英文 : 中文).split('|')[0] ?? '';
      return { name, calories, carbs, protein, fat, estimatedGrams: 算克数(食物, 数量) };
    });
  });
}
