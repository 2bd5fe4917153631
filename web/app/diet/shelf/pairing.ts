/*
 * Turns ingredient lists into categories, and from these derives pairing reminders between
 * products and advice for pregnancy. Recognition folds the text into one way of writing, erases
 * lookalike terms per category and then searches for keywords. 算作哪几类 narrows the result by product
 * type, and both the reminders and the pregnancy advice build on that narrowed set. Recognition
 * results are cached per ingredient array.
 */
import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 双语 } from '../../../toolkit/texts';
import { 折成一种写法 } from '../../../toolkit/texts/one-writing';
import { type 成分分类, 成分分类表 } from './ingredient-categories';

type 搭配规则 = {
  id: string;
  pair: readonly [成分分类, 成分分类];
  level: 'warning' | 'caution';
  title: string;
  desc: string;
  advice: string;
};

// biome-ignore format: 一条规则一行
const 规则行们: readonly (readonly [string, 成分分类, 成分分类, 搭配规则['level'], string, string, string])[] = [
  ['retinoid-aha', 'retinoid', 'aha', 'warning', 'A 醇 × 果酸', '刺激可能叠加。', '建议隔天交替或早晚分开，并观察皮肤反应。'],
  ['retinoid-bha', 'retinoid', 'bha', 'warning', 'A 醇 × 水杨酸', '同时使用可能增加屏障刺激。', '建议分开使用并逐步建立耐受。'],
  ['retinoid-vitamin-c', 'retinoid', 'vitamin_c', 'caution', 'A 醇 × 维 C', '部分配方同用时可能增加刺激。', '可考虑早 C 晚 A，并根据耐受调整频率。'],
  ['retinoid-benzoyl', 'retinoid', 'benzoyl', 'warning', 'A 醇 × 过氧化苯甲酰', '两者可能相互影响并增加刺激。', '建议隔天交替；处方用药请先咨询医生或药师。'],
  ['aha-bha', 'aha', 'bha', 'caution', '果酸 × 水杨酸', '去角质作用可能叠加。', '注意降低频率并避免同一时段叠加。'],
  ['scrub-retinoid', 'scrub', 'retinoid', 'warning', '磨砂 × A 醇', '物理摩擦和活性成分可能共同增加刺激。', '使用 A 醇期间建议暂停磨砂。'],
  ['calcium-iron', 'calcium', 'iron', 'warning', '钙 × 铁', '同服可能影响吸收。', '建议间隔两小时以上，具体服法请咨询医生或药师。'],
  ['calcium-zinc', 'calcium', 'zinc', 'caution', '钙 × 锌', '大剂量同服可能影响吸收。', '建议错开服用。'],
  ['iron-zinc', 'iron', 'zinc', 'caution', '铁 × 锌', '同服可能存在吸收竞争。', '建议分早晚使用。'],
  ['oral-retinoid-retinoid', 'oral_retinoid', 'retinoid', 'warning', '口服维A酸 × 外用A醇', '叠加可能显著增加刺激。', '请遵循处方医生指导，不要自行停药或调整剂量。'],
  ['oral-retinoid-aha', 'oral_retinoid', 'aha', 'warning', '口服维A酸 × 果酸', '叠加可能增加屏障刺激。', '使用方案请咨询处方医生或药师。'],
  ['oral-retinoid-bha', 'oral_retinoid', 'bha', 'warning', '口服维A酸 × 水杨酸', '叠加可能增加屏障刺激。', '使用方案请咨询处方医生或药师。'],
  ['oral-retinoid-vitamin-a', 'oral_retinoid', 'vitamin_a', 'warning', '口服维A酸 × 维生素A', '不要一起吃，维生素A容易过量。', '维生素A先停，今天就问医生。'],
];

export const 搭配规则表: readonly 搭配规则[] = 规则行们.map(([id, 甲, 乙, level, title, desc, advice]) => ({
  ...{ id, pair: [甲, 乙] },
  ...{ level, title, desc, advice },
}));

export type 搭配提醒 = 搭配规则 & {
  otherAssetId: string;
  otherAssetName: string;
  categories: 搭配规则['pair'];
  source: 'confirmed-ingredients';
  ruleVersion: string;
  ruleStatus: 'local-rules';
};
export type 成分分类结果 = { 分类集: ReadonlySet<成分分类>; 来源: 'confirmed-ingredients' };
type 产品 = Pick<装备, 'id' | 'type' | 'name' | 'ingredients'>;

const 转义 = (词: string) => 词.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
/** 很短的，和以单个字母结尾的（vitamin c），不能是别的单词的一截。 */
const 要整词 = (词: string) => /^[a-z0-9 -]+$/.test(词) && (词.length <= 3 || /\s[a-z]$/.test(词));

/**
 * Built once on loading. Whole-word keywords need no escaping, as 要整词 admits only letters, digits,
 * spaces and hyphens. Only letters block a match: vc is found in 20%vc but not in pvc, and aha not
 * in sahara. The patterns have no g flag, so repeated tests carry no position over.
 */
const 各类的找法 = 成分分类表.map(({ id, keywords, excludes = [] }) => ({
  id,
  excludes: excludes.map(折成一种写法),
  有关键词: new RegExp(
    keywords.map((词) => (要整词(词) ? `(?<![a-z])${词}(?![a-z])` : 转义(折成一种写法(词)))).join('|'),
  ),
}));

/** 每张卡都要看遍别的产品；一份成分表只读一回。 */
const 读过的 = new WeakMap<readonly string[], 成分分类结果>();

export function 识别成分分类({ ingredients = [] }: { ingredients?: readonly string[] }): 成分分类结果 {
  // The key is the array object, not its content. A list changed in place would keep its old
  // result, so pass a new array after a change.
  const 已有 = 读过的.get(ingredients);
  if (已有) return 已有;
  // The marker in front lets the 排头 keywords see only the first ingredient: Sucrose, Glycerin
  // becomes "排头 sucrose glycerin" and counts as a scrub, while sucrose in second place does not
  // follow the marker.
  const 全文 = 折成一种写法(['排头', ...ingredients].join(' ')).replace(/[()\s]+/g, ' ');
  // Each category starts again from the full text, so 乳酸钙 is erased for aha yet still counts as
  // calcium. Erased terms become a space, which keeps their neighbours from joining into a new
  // word. In 乳酸 乳酸钠 the first word survives and gives aha.
  const 分类们 = 各类的找法.filter(({ excludes, 有关键词 }) =>
    有关键词.test(excludes.reduce((文, 词) => 文.replaceAll(词, ' '), 全文)),
  );
  const 结果: 成分分类结果 = { 分类集: new Set(分类们.map(({ id }) => id)), 来源: 'confirmed-ingredients' };
  读过的.set(ingredients, 结果);
  return 结果;
}

/**
 * These categories count only for supplements, and the others only for products that are not
 * supplements.
 */
const 吃的: readonly 成分分类[] = ['calcium', 'iron', 'zinc', 'oral_retinoid', 'vitamin_a'];

/** 吸收说的是吃下去的，刺激说的是涂上去的：防晒里的氧化锌不是锌片，涂的维A酸和 A 醇一样。 */
const 算作哪几类 = (产品: 产品): ReadonlySet<成分分类> =>
  new Set([...识别成分分类(产品).分类集].filter((类) => 吃的.includes(类) === (产品.type === 'supplement')));

/**
 * 怀孕、备孕或哺乳时为什么不能用它；能用时为 null。和说明书一样，名字里写的也算。
 * 维生素 A 只看名字：孕妇维生素和复合维生素里本来就有。
 */
export function 孕期停用原因(产品: 产品): string | null {
  // The name goes into a new array, so the product's own list and its cached result stay as they
  // are.
  const 分类集 = 算作哪几类({ ...产品, ingredients: [...产品.ingredients, 产品.name] });
  if (分类集.has('oral_retinoid'))
    return 双语(
      '怀孕、备孕或哺乳时不能吃维A酸类药物，它会伤到宝宝。先别再吃，今天就联系医生。',
      'Don’t take oral retinoids while you’re pregnant, trying or nursing: they can harm a baby. Stop, and call your doctor today.',
    );
  // Names of combined products are exempt from the vitamin A advice, but the lookahead refuses the
  // exemption once 肝油 or liver appears. The letters are lower case, so the name has to be folded
  // before the test.
  const 复合的 = /^(?!.*(肝油|liver)).*(孕|[复複综綜]合|多[种種维元]|multi|natal|pregnan|a([-–]| to )z)/;
  if (!复合的.test(折成一种写法(产品.name)) && 算作哪几类({ ...产品, ingredients: [产品.name] }).has('vitamin_a'))
    return 双语(
      '里面有维生素A，吃多了可能伤到宝宝。怀孕、备孕或哺乳时先不吃，想吃先问医生。',
      'It contains vitamin A, and too much can harm a baby. Leave it out while you’re pregnant, trying or nursing, and ask a doctor.',
    );
  // Supplements end here with null, since 算作哪几类 has already removed these two skin categories for
  // them.
  if (!分类集.has('retinoid') && !分类集.has('hydroquinone')) return null;
  const 成分 = 分类集.has('retinoid') ? 双语('维A类成分', 'a retinoid') : 双语('氢醌', 'hydroquinone');
  return 双语(
    `里面有${成分}，怀孕、备孕或哺乳时先不用。想用它，先问医生。`,
    `It contains ${成分}, which is best avoided while you’re pregnant, trying or nursing. Ask a doctor before using it.`,
  );
}

export function 查找搭配提醒(这件: 产品, 产品们: readonly 产品[]): 搭配提醒[] {
  const 自己的 = 算作哪几类(这件);
  // Narrowing the rules first means a product without relevant categories walks an empty list
  // below and reads no other product.
  const 相关的 = 搭配规则表.filter(({ pair }) => pair.some((类) => 自己的.has(类)));
  const 提醒们: 搭配提醒[] = [];
  for (const 那件 of 相关的.length > 0 ? 产品们 : []) {
    if (那件.id === 这件.id) continue;
    const 它的 = 算作哪几类(那件);
    for (const { id, pair, level, title, desc, advice } of 相关的) {
      const [甲, 乙] = pair;
      // A rule applies in either direction: a retinoid product meets scrub-retinoid through its
      // second half when the other product is the scrub.
      if (!(自己的.has(甲) && 它的.has(乙)) && !(自己的.has(乙) && 它的.has(甲))) continue;
      提醒们.push({
        id: `${id}:${那件.id}`,
        pair,
        level,
        title,
        desc,
        advice,
        otherAssetId: 那件.id,
        otherAssetName: 那件.name,
        categories: pair,
        source: 'confirmed-ingredients',
        ruleVersion: 'local-2026-08-22',
        ruleStatus: 'local-rules',
      });
    }
  }
  return 提醒们;
}
