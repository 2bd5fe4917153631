/*
 * Recognises actives, risks and product kind from label text by matching it against a table of
 * known ingredients. 名单识别 cleans each ingredient, splits off its percentage, looks up a row
 * through 查名单 and collects findings, then examines the product name for what the ingredients did
 * not show. Lookups go from exact aliases to looser patterns, and the order decides which row
 * wins. It also returns the normalised names it recognised, which 被名单覆盖 later uses to reject
 * overlapping AI entries.
 */
import { 未标浓度, type 活性, type 风险 } from './attribute-card';
import { 成分名单, type 成分行 } from './ingredient-table';

export const 名单版本 = '2026-10-23.1';

/** 位数有上限：不然一长串数字要回溯几十秒，别的请求都得等着。 */
const 百分比 = /(\d{1,9}(?:\.\d{1,9})?)\s*[%％]/;
const 括号 = /[()（）]/g;

/**
 * Reads only the first percentage. 视黄醇（0.3%） loses the number, the emptied brackets become spaces,
 * and trimming leaves 视黄醇; without a percentage, brackets stay.
 */
export function 拆浓度(文本: string): { 名: string; 数: number | null; 文本: string } {
  const 数字 = 文本.match(百分比)?.[1];
  if (数字 === undefined) return { 名: 文本.trim(), 数: null, 文本: 未标浓度 };
  return { 名: 文本.replace(百分比, '').replace(括号, ' ').trim(), 数: Number(数字), 文本: `${数字}%` };
}

/** 同一种成分的不同写法，规范后一样。 */
export const 规范名 = (文本: string): string =>
  文本
    .replace(百分比, '')
    .replace(/[\s()（）\-_·]/g, '')
    .toLowerCase();

/**
 * Entries in 覆盖成分 must already be normalised, as only the first argument is normalised here.
 */
export function 被名单覆盖(成分名: string, 覆盖成分: readonly string[]): boolean {
  const 名 = 规范名(成分名);
  return 名 !== '' && 覆盖成分.some((项) => 项 !== '' && (名.includes(项) || 项.includes(名)));
}

const 精油植物 =
  '茶树|互叶白千层|薰衣草|玫瑰|尤加利|桉叶|薄荷|柠檬|甜橙|佛手柑|葡萄柚|tea tree|lavender|rose|eucalyptus|peppermint|lemon|orange|bergamot|grapefruit';
const 精油词 = new RegExp(`精油|叶油|花油|果皮油|essential oil|(?:${精油植物}).{0,6}(?:油|oil)`);
const 基础油词 = /果油|籽油|种子油|仁油|seed oil|kernel/;

export function 是精油成分(成分名: string): boolean {
  const 名 = 成分名.toLowerCase();
  return 精油词.test(名) && !基础油词.test(名);
}

/** 英文成分表写的是取油的部位，如 “Citrus Limon (Lemon) Peel Oil”。 */
const 像精油 = (成分名: string): boolean => 是精油成分(成分名) || /\b(?:leaf|flower|peel) oil\b/i.test(成分名);

/* 下面的词都用来查小写的文本。 */
const 柑橘词 = /柠檬|甜橙|橙|佛手柑|葡萄柚|lemon|orange|bergamot|grapefruit/;
const 茶树词 = /茶树|互叶白千层|tea tree|melaleuca/;
const 衍生物词 = /葡糖苷|磷酸|棕榈酸|乙基|四己基癸酯|glucoside|phosphate|palmitate|ethyl|tetrahexyl|ascorbyl/;
/** 名字像活性成分、其实不是的防晒剂和保湿剂。 */
const 防晒保湿词 = new RegExp(
  [
    '乙基己基三嗪酮|胡莫柳酯|阿伏苯宗|丁基甲氧基二苯甲酰基甲烷|奥克立林|二乙氨羟苯甲酰基苯甲酸己酯',
    '双-?乙基己氧苯酚甲氧苯基三嗪|甲氧基肉桂酸乙基己酯|水杨酸乙基己酯|奥西诺酯|氧化锌|二氧化钛',
    '甲酚曲唑三硅氧烷|对苯二亚甲基二樟脑磺酸|ethylhexyl triazone|homosalate|avobenzone|octocrylene',
    'diethylamino hydroxybenzoyl hexyl benzoate|bis-?ethylhexyloxyphenol methoxyphenyl triazine',
    'ethylhexyl methoxycinnamate|ethylhexyl salicylate|zinc oxide|titanium dioxide|drometrizole trisiloxane',
    'terephthalylidene dicamphor sulfonic acid|甘油|透明质酸钠|神经酰胺|角鲨烷|泛醇|尿囊素|积雪草|维生素e|生育酚',
    'glycerin|sodium hyaluronate|ceramide|squalane|panthenol|allantoin|centella|tocopherol',
  ].join('|'),
);

const 维C词 = /抗坏血酸|维生素c|维c|ascorb/;
const 维A词 = /视黄|维生素a|维a|retin(?:ol|al|yl|oi|oate|am)/;
/** 食品级抗氧化剂，和淡斑用的氢醌是两回事。 */
const 叔丁基氢醌 = /叔丁基(?:氢醌|对苯二酚)|tbhq|butylhydroquinone/;

/**
 * Tested against normalised names, hence no spaces. The anchors keep out fatty alcohols such as
 * cetyl alcohol.
 */
const 酒精词 = /^(?:乙醇|酒精|变性乙醇|变性酒精|alcohol|alcoholdenat\.?|sdalcohol.*|ethanol)$/;
const 香精词 = /香精|日用香精|fragrance|parfum/;
/**
 * Polyethylene is anchored so that polyethylene glycol and similar names do not count as abrasive.
 */
const 磨砂词 =
  /核桃壳|杏核|杏仁壳|桃核|橄榄核|浮石|珍珠岩|walnut shell|apricot seed powder|pumice|perlite|^聚乙烯$|^polyethylene$/;
const 消毒词 = /聚维酮碘|碘伏|次氯酸|过氧化氢|双氧水|高锰酸钾|povidone.?iodine|hypochlor|hydrogen peroxide/;
const 消毒品名 = /消毒|碘伏|酒精棉|免洗洗手|杀菌液|sanitizer|disinfect|antiseptic/;
/** 成分表按含量排列，排在这之前的酒精才多到会刺激皮肤。 */
const 高位名次 = 5;
const 消毒酒精浓度 = 60;
const 最低有效浓度 = 1;

const 别名们 = ([中文名, 英文名]: 成分行): string[] => `${中文名}/${英文名}`.split('/').map(规范名);
/** 别名里有很短的缩写，拿来比对会误伤别的成分。 */
const 常用名们 = ([中文名, 英文名]: 成分行): string[] => [中文名, 英文名].map((名) => 规范名(名.split('/')[0] ?? ''));
/**
 * If two rows share an alias, the later row wins.
 */
const 按名查 = new Map(成分名单.flatMap((行) => 别名们(行).map((名) => [名, 行] as const)));
/**
 * The lookahead refuses a name directly followed by 酯, so an ester is not taken for the drug it is
 * named after.
 */
const 外用药名单 = 成分名单
  .filter((行) => 行[7] === '外用药')
  .flatMap((行) => 别名们(行).map((名) => ({ 行, 模式: new RegExp(`${名}(?!酯)`) })));

const 茶树精油: 成分行 = ['茶树精油', 'Tea Tree Oil', '祛痘', '无', '中', '只晚', '不确定'];
/**
 * Rows serve as map keys by identity, so several unlisted derivatives in one product share this
 * row and only the first is reported.
 */
const 其他维C衍生物: 成分行 = ['维C衍生物', 'Vitamin C Derivative', '抗氧化', '维C', '低', '早晚都行', '可以'];

/** 药名够特别，写在长名字或产品名里也认得出。 */
const 查外用药 = (名: string): 成分行 | undefined =>
  叔丁基氢醌.test(名) ? undefined : 外用药名单.find(({ 模式 }) => 模式.test(名))?.行;

/** 浓度的单位，和句末的标点、脚注记号，都不是名字的一部分。 */
const 去掉记号 = (原文: string): string =>
  原文
    .replace(/\b[wv]\/[wv]\b/gi, '')
    .trim()
    .replace(/[\s.。,，;；、*＊†‡^®™]{1,9}$/, '');

const 一对括号 = /[(（[【]([^()（）[\]【】]*)[)）\]】]/g;

/** 长的在前：一边是统称、一边是学名时，学名总是长些。 */
const 括号内外 = (名: string): string[] =>
  [名.replace(一对括号, ''), ...[...名.matchAll(一对括号)].map(([, 里面 = '']) => 里面)].sort(
    (甲, 乙) => 规范名(乙).length - 规范名(甲).length,
  );

/** 标签常把中英文写在一起，所以整个名字、每一段、每段的中文和外文都试。 */
function 按写法查(名: string): 成分行 | undefined {
  // 烟酰胺 Niacinamide matches no alias as a whole may be found once the Latin run is removed,
  // leaving 烟酰胺. The whole name is tried before its parts.
  const 写法们 = [名, ...名.split(/[/|,，、;；]/)].flatMap((段) => [
    段,
    段.replace(/[a-z][a-z\s'.-]{2,}/gi, ''),
    段.replace(/\p{Script=Han}+/gu, ''),
  ]);
  return 写法们.map((写法) => 按名查.get(规范名(写法))).find(Boolean);
}

/** 光写 “BHA” 的是抗氧化剂，用量到不了这么多；到了，说的才是水杨酸。 */
const BHA是酸的浓度 = 0.5;

function 查名单(名: string, 浓度: number | null): 成分行 | undefined {
  const 全名 = 规范名(名);
  // BHA (Salicylic Acid) is settled by the bracket split: the longer Salicylic Acid is tried
  // before BHA.
  const 行 = 按写法查(名) ?? 查外用药(全名) ?? 括号内外(名).map(按写法查).find(Boolean);
  if (行) return 行;
  // BHA 2% counts as 水杨酸; with no percentage it is treated as 0 and stays unrecognised.
  if (全名 === 'bha' && (浓度 ?? 0) >= BHA是酸的浓度) return 按名查.get('水杨酸');
  // The broad vitamin patterns come after the exact lookups, so an ingredient with its own row
  // keeps that row's values.
  if (维A词.test(全名)) return 按名查.get('视黄醇');
  if (维C词.test(全名)) return 衍生物词.test(全名) ? 其他维C衍生物 : 按名查.get('抗坏血酸');
  return 像精油(名) && 茶树词.test(名.toLowerCase()) ? 茶树精油 : undefined;
}

/** 洗掉的产品在脸上待不久。 */
const 减弱 = { 高: '中', 中: '低', 低: '低' } as const;

/**
 * Rinse-off lowers strength by one level, 高 to 中, with 低 as the floor.
 */
const 造活性 = ([, , 作用, 冲突组, 强度, 时段, 孕期]: 成分行, 成分: string, 浓度: string, 洗掉型: boolean): 活性 => ({
  成分,
  浓度,
  作用,
  冲突组,
  强度: 洗掉型 ? 减弱[强度] : 强度,
  时段,
  孕期,
  来源: '名单',
});

export type 名单发现 = {
  /** 名单认得的成分，规范后的名字；其中不是活性的也算认得。 */
  覆盖成分: string[];
  外用药: boolean;
  疑似消毒: boolean;
  风险: 风险[];
  纯精油: boolean;
  精油拿不准: boolean;
  柑橘精油: boolean;
  活性: 活性[];
};

export function 名单识别(成分们: readonly string[], 洗掉型: boolean, 产品名: string): 名单发现 {
  const 品名 = 产品名.toLowerCase();
  const 覆盖成分 = new Set<string>();
  const 活性们 = new Map<成分行, 活性>();
  const 风险们 = new Set<风险>();
  let 疑似消毒 = 消毒品名.test(品名);

  // Rank starts at 0, so 名次 < 高位名次 means the first five ingredients.
  for (const [名次, 原文] of 成分们.map(去掉记号).entries()) {
    const { 名, 数, 文本: 浓度 } = 拆浓度(原文);
    const 小写 = 名.toLowerCase();
    // The original text is passed, not 名, because 拆浓度 has already removed the brackets that 括号内外
    // needs: 水杨酸（BHA）2% must arrive as 水杨酸（BHA）.
    const 行 = 查名单(原文.replace(百分比, ''), 数);
    if (行) {
      // Names are covered even if the amount proves too small below, so the AI cannot bring the
      // ingredient back as an active.
      for (const 叫法 of [规范名(名), ...常用名们(行)]) 覆盖成分.add(叫法);
      const 写进品名 = 常用名们(行).some((叫法) => 规范名(产品名).includes(叫法));
      // Rows marked 标浓度 need at least 1%, or, with no percentage, a mention in the product name:
      // 乳酸 counts in 乳酸 10% 焕肤精华, but the 柠檬酸 beside it does not.
      const 够多 = 行[7] !== '标浓度' || (数 === null ? 写进品名 : 数 >= 最低有效浓度);
      // The first occurrence of a row supplies the name and concentration.
      if (够多 && !活性们.has(行)) 活性们.set(行, 造活性(行, 名, 浓度, 洗掉型));
    } else if (防晒保湿词.test(小写)) 覆盖成分.add(规范名(名));

    const 是酒精 = 酒精词.test(规范名(名));
    if (是酒精 && !洗掉型 && 名次 < 高位名次) 风险们.add('高位酒精');
    if (香精词.test(小写)) 风险们.add('香精');
    if (像精油(名)) 风险们.add('精油');
    if (洗掉型 && 磨砂词.test(小写)) 风险们.add('物理磨砂');
    // Once set, the suspicion stays. Alcohol at 75% passes the threshold of 60, while alcohol
    // without a percentage counts as 0.
    疑似消毒 ||= 消毒词.test(小写) || (是酒精 && (数 ?? 0) >= 消毒酒精浓度);
  }

  // Catches drugs named only on the package: 阿达帕林凝胶 0.1% with no ingredients still yields 阿达帕林 at
  // 0.1%.
  const 品名里的药 = 查外用药(规范名(产品名));
  if (品名里的药 && !活性们.has(品名里的药)) {
    活性们.set(品名里的药, 造活性(品名里的药, 品名里的药[0].split('/')[0] ?? '', 拆浓度(产品名).文本, 洗掉型));
    for (const 叫法 of 常用名们(品名里的药)) 覆盖成分.add(叫法);
  }

  const 精油们 = 成分们.filter(像精油);
  // The name claims an oil that no ingredient confirms; only then may the product name decide the
  // citrus flag below.
  const 精油拿不准 = 精油们.length === 0 && /精油|essential oil/.test(品名);
  return {
    覆盖成分: [...覆盖成分],
    外用药: [...活性们.keys()].some((行) => 行[7] === '外用药'),
    疑似消毒,
    风险: [...风险们],
    纯精油: 精油们.length > 0 && 精油们.length === 成分们.length,
    精油拿不准,
    柑橘精油: [...精油们, ...(精油拿不准 ? [品名] : [])].some((名) => 柑橘词.test(名.toLowerCase())),
    活性: [...活性们.values()],
  };
}
