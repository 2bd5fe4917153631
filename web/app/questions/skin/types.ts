/*
 * Turns four skin scores into a four-letter type and the texts that go with it. 计算肤质类型 blends 基础
 * with 补充, rounds the scores, picks one letter per dimension and hands the joined code to 肤质结果的,
 * which looks up label, description and advice. Those texts come from one row table keyed by code,
 * out of which 肤质类型表 and 肤质画像表 are built once at load. The tables keep both languages as pairs; 说
 * passes a pair to 双语 only when a result is made.
 */
import { 双语 } from '../../../toolkit/texts/pair';

/**
 * The order here is the order of letters in a code: 计算肤质类型 joins the letters in this sequence.
 * Reordering it would produce codes that have no row in the table.
 */
export const 维度们 = ['od', 'sr', 'pn', 'wt'] as const;
export type 维度 = (typeof 维度们)[number];
export type 四维分数 = Record<维度, number>;
/**
 * Has no od, because that score is taken from 基础 alone and is never blended.
 */
export type 补充分数 = Omit<四维分数, 'od'>;
/**
 * Expands to 2 × 2 × 2 × 2 = 16 codes, so a Record keyed by it fails to compile when a row is
 * missing.
 */
export type 肤质代码 = `${'D' | 'O'}${'R' | 'S'}${'N' | 'P'}${'T' | 'W'}`;
export type 中英 = { 中: string; 英: string };
export const 对 = (中: string, 英: string): 中英 => ({ 中, 英 });
export const 说 = ({ 中, 英 }: 中英): string => 双语(中, 英);

export const 肤质结果版本 = 'skin-result-v1';
/** 到这个分数，取后一个字母。 */
export const 分界 = 5.5;
/**
 * Position matters: index 0 is the letter below 分界, index 1 the letter from 分界 upwards.
 */
export const 维度字母 = { od: ['D', 'O'], sr: ['R', 'S'], pn: ['N', 'P'], wt: ['T', 'W'] } as const;
type 字母 = (typeof 维度字母)[维度][number];

/**
 * Short words for the one-line description; ORNT becomes 油性 · 耐受 · 非色素 · 紧致. 维度词 words the same
 * letters differently, for the portrait lines.
 */
const 描述词: Record<字母, 中英> = {
  O: 对('油性', 'Oily'),
  D: 对('干性', 'Dry'),
  S: 对('敏感', 'Sensitive'),
  R: 对('耐受', 'Resilient'),
  P: 对('色素', 'Pigmented'),
  N: 对('非色素', 'Non-pigmented'),
  W: 对('皱纹', 'Wrinkle-prone'),
  T: 对('紧致', 'Firm'),
};
export const 维度词: Record<字母, 中英> = {
  D: 对('偏干', 'Dry'),
  O: 对('偏油', 'Oily'),
  R: 对('耐受', 'Resilient'),
  S: 对('敏感', 'Sensitive'),
  N: 对('不易色沉', 'Fades marks easily'),
  P: 对('易色沉', 'Prone to dark marks'),
  T: 对('紧致', 'Firm'),
  W: 对('易细纹', 'Prone to fine lines'),
};

/**
 * Rows refer to these by key, so advice shared by several types is worded once and a mistyped key
 * is a compile error.
 */
const 提示 = {
  保湿: 对('保湿放在首位', 'Put hydration first'),
  强保湿: 对('加强保湿抗氧化', 'Add rich moisture and antioxidants'),
  保湿抗老: 对('保湿兼顾抗老', 'Pair hydration with anti-aging care'),
  温和抗老: 对('温和抗老', 'Keep anti-aging care gentle'),
  逐步抗老: 对('抗老循序渐进', 'Add anti-aging care step by step'),
  谨慎抗老: 对('谨慎尝试抗老', 'Go carefully with anti-aging products'),
  防晒: 对('坚持每天防晒', 'Wear sunscreen every day'),
  强防晒: 对('加强防晒', 'Step up sun protection'),
  严防晒: 对('严格防晒', 'Be strict about sunscreen'),
  轻防晒: 对('选清爽的防晒', 'Choose a light sunscreen'),
  防晒舒缓: 对('防晒兼顾舒缓', 'Protect from sun and keep skin calm'),
  淡印: 对('温和淡化色沉', 'Fade dark marks gently'),
  分段淡印: 对('分阶段淡化色沉', 'Fade dark marks in stages'),
  痘印: 对('留意痘印与色沉', 'Watch acne marks and dark spots'),
  再淡印: 对('再处理痘印色沉', 'Then work on acne marks and dark spots'),
  修护: 对('温和修护优先', 'Start with gentle repair'),
  舒缓修护: 对('舒缓修护优先', 'Soothe and repair first'),
  先修护: 对('先修护再淡斑', 'Repair before treating dark spots'),
  先屏障: 对('屏障修护优先', 'Repair the skin barrier first'),
  屏障: 对('修护皮肤屏障', 'Support the skin barrier'),
  脂质: 对('补充屏障脂质', 'Replenish barrier lipids'),
  维稳: 对('先让皮肤稳定', 'Calm the skin first'),
  舒缓: 对('选择舒缓配方', 'Choose soothing formulas'),
  少刺激: 对('避开刺激成分', 'Avoid irritants'),
  少清洁: 对('避免过度清洁', 'Avoid over-cleansing'),
  水油: 对('控油保湿平衡', 'Balance oil control and hydration'),
  控油: 对('温和控油', 'Control oil gently'),
  控油抗老: 对('控油兼顾抗老', 'Balance oil control and anti-aging care'),
  控油修护: 对('控油兼顾修护', 'Pair oil control with repair'),
  抗氧化: 对('做好抗氧化', 'Add antioxidant care'),
  分段: 对('问题分阶段处理', 'Tackle one problem at a time'),
};

/**
 * The tables below unpack this tuple by position, so a change of order here must be made there
 * too.
 */
type 类型行 = [标签: 中英, 提示: (keyof typeof 提示)[], 画像: 中英];
// biome-ignore format: 一种肤质一行
const 类型行们: Record<肤质代码, 类型行> = {
  DRNT: [对('白玉原石', 'Raw White Jade'), ['保湿', '温和抗老', '防晒'], 对('偏干但很稳定，不爱泛红，也不太留印子的省心皮肤', 'On the dry side but steady: it rarely flushes and marks fade quickly.')],
  DRNW: [对('风蚀石林', 'Wind-Carved Stone Forest'), ['强保湿', '逐步抗老', '强防晒'], 对('偏干、不易泛红，一缺水细纹就先冒出来的皮肤', 'Dry and slow to flush, with fine lines that show as soon as it lacks water.')],
  DRPT: [对('琥珀岩', 'Amber Rock'), ['保湿', '淡印', '严防晒'], 对('偏干、紧实又耐受，只是晒过以后颜色退得慢的皮肤', 'Dry, firm and resilient, though a tan or a mark is slow to fade.')],
  DRPW: [对('斑驳古墙', 'Dappled Old Wall'), ['保湿抗老', '淡印', '防晒'], 对('偏干、不易泛红，日晒容易留下斑点和细纹的皮肤', 'Dry and slow to flush, and the sun tends to leave spots and fine lines.')],
  DSNT: [对('晨霜薄冰', 'Morning Frost'), ['修护', '少刺激', '脂质'], 对('偏干、一冷一热就泛红，好在红退了不留印的皮肤', 'Dry and quick to flush in heat or cold, but the redness leaves no mark.')],
  DSNW: [对('冰裂荒原', 'Cracked Ice Plain'), ['舒缓修护', '温和抗老', '少清洁'], 对('偏干、容易紧绷泛红，干的时候细纹更明显的皮肤', 'Dry, easily tight and red, with lines that show more on dry days.')],
  DSPT: [对('彩色戈壁', 'Painted Desert'), ['先修护', '舒缓', '严防晒'], 对('偏干、容易泛红，受了刺激以后会留下印子的皮肤', 'Dry and easily flushed, and irritation tends to leave a mark behind.')],
  DSPW: [对('风化沙丘', 'Weathered Dunes'), ['先屏障', '分段淡印', '谨慎抗老'], 对('偏干又敏感，印子和细纹都容易留下，要慢慢养的皮肤', 'Dry and sensitive, prone to marks and lines: it does best with patience.')],
  ORNT: [对('翡翠湖', 'Jade Lake'), ['水油', '少清洁', '轻防晒'], 对('偏油但很稳定，饱满紧实，印子也退得快的皮肤', 'Oily but steady, plump and firm, and marks fade quickly.')],
  ORNW: [对('老橡树', 'Old Oak'), ['控油抗老', '抗氧化', '防晒'], 对('偏油、耐受、不爱留印，表情纹却来得早一些的皮肤', 'Oily, resilient and rarely marked, though expression lines come early.')],
  ORPT: [对('黑曜石', 'Obsidian'), ['控油', '痘印', '防晒'], 对('偏油、紧实又耐受，只是痘印要很久才退的皮肤', 'Oily, firm and resilient, but acne marks take a long time to fade.')],
  ORPW: [对('熔岩台地', 'Lava Plateau'), ['控油抗老', '分段淡印', '强防晒'], 对('偏油、不易泛红，印子和细纹都需要早点留意的皮肤', 'Oily and slow to flush, with marks and lines worth watching early.')],
  OSNT: [对('露水草地', 'Dewy Meadow'), ['控油', '少刺激', '屏障'], 对('偏油、容易泛红冒痘，好在恢复快、不太留印的皮肤', 'Oily and quick to flush or break out, but it recovers with few marks.')],
  OSNW: [对('雾中温泉', 'Misty Hot Spring'), ['控油修护', '温和抗老', '少清洁'], 对('偏油又容易泛红，不太留印，但细纹要留心的皮肤', 'Oily and easily flushed, rarely marked, but prone to fine lines.')],
  OSPT: [对('珊瑚浅滩', 'Coral Shallows'), ['维稳', '再淡印', '防晒舒缓'], 对('偏油、容易泛红，痘消了以后印子会待上好几周的皮肤', 'Oily and easily flushed, and marks stay for weeks after pimples clear.')],
  OSPW: [对('热带雨林', 'Tropical Rainforest'), ['先屏障', '分段', '逐步抗老'], 对('偏油又敏感，容易留印也容易长纹，要一样样来的皮肤', 'Oily and sensitive, prone to marks and lines: best cared for one thing at a time.')],
};

/**
 * Object.keys keeps the written order for such keys but is typed as string[], hence the cast.
 */
export const 肤质代码们 = Object.keys(类型行们) as 肤质代码[];
/**
 * Accepts a value of any kind; whatever is not exactly one of the listed codes, null and numbers
 * included, gives false.
 */
export const 是肤质代码 = (值: unknown): 值 is 肤质代码 => 肤质代码们.includes(值 as 肤质代码);
export const 肤质结果可用 = (档案: { baumannType?: string | null | undefined } | null): boolean =>
  是肤质代码(档案?.baumannType);

/** 看得见的迹象；两个字母的行先于一个字母的。 */
const 迹象: Record<字母, 中英> & Record<string, 中英> = {
  D: 对('洗完脸不擦东西会紧绷', 'feels tight after washing'),
  DW: 对('一干，细纹就显出来', 'lines show when it is dry'),
  O: 对('额头和鼻子容易泛油光', 'the forehead and nose get shiny'),
  OW: 对('到了下午就泛油光', 'shine builds by the afternoon'),
  R: 对('换护肤品很少不舒服', 'new products rarely bother it'),
  S: 对('冷、热和干燥都容易让它泛红', 'heat, cold and dry air make it flush'),
  SO: 对('换新产品容易泛红或冒痘', 'new products can bring redness or pimples'),
  N: 对('印子和晒黑都退得快', 'marks and tans do not linger'),
  P: 对('晒过以后颜色退得慢', 'a tan or spot is slow to fade'),
  PO: 对('痘印会待上好几周', 'acne marks stay for weeks'),
  T: 对('不做表情时几乎看不到纹', 'few lines when your face is at rest'),
  W: 对('眼周和额头容易留下纹路', 'lines settle around the eyes and forehead'),
};
/**
 * T and W have no entry, so each type ends up with three cautions, one for each of its first three
 * letters.
 */
const 注意们: Record<Exclude<字母, 'T' | 'W'>, 中英> = {
  D: 对('用温水洗脸，洗完马上涂保湿。', 'Wash with lukewarm water and moisturize right after.'),
  O: 对('一天洗脸不超过两次，别挤痘痘。', 'Wash no more than twice a day, and do not squeeze pimples.'),
  R: 对(
    '新产品一次只加一样，酸类每周不超过两次。',
    'Add one new product at a time, and use acids twice a week at most.',
  ),
  S: 对(
    '新产品先在耳后试 2 天，持续红肿刺痛请看医生。',
    'Patch test behind the ear for 2 days, and see a doctor if redness or stinging lasts.',
  ),
  N: 对(
    '阴天也涂防晒，在户外每两小时补一次。',
    'Wear sunscreen on cloudy days too, and reapply every two hours outdoors.',
  ),
  P: 对(
    '每天防晒，斑或痣变大变色请看医生。',
    'Wear sunscreen daily, and see a doctor if a spot or mole grows or changes color.',
  ),
};

/**
 * Spreads a code into its letters, so DSNW reaches 造 as D, S, N, W together with its row, and
 * collects the answers under the same codes.
 */
const 逐型 = <T>(造: (字母们: 字母[], 行: 类型行) => T) =>
  Object.fromEntries(肤质代码们.map((码) => [码, 造([...码] as 字母[], 类型行们[码])])) as Record<肤质代码, T>;

export const 肤质类型表 = 逐型((字母们, [标签, 提示们]) => ({
  标签,
  描述: 对(字母们.map((字) => 描述词[字].中).join(' · '), 字母们.map((字) => 描述词[字].英).join(' · ')),
  建议组: 提示们.map((名) => 提示[名]),
}));

/**
 * Yields one line for each letter, in code order, each joining the word from 维度词 with a visible
 * sign.
 */
export const 肤质画像表 = 逐型((字母们, [, , 画像]) => ({
  画像,
  维度: 字母们.map((字) => {
    // Tries this letter paired with each letter of the code, then falls back to the letter alone.
    // In OSPW, O finds OW, S finds SO, P finds PO, and W has no pair and uses W. A letter has at
    // most one pair key, so the search order does not affect the outcome.
    const 所见 = 字母们.map((另) => 迹象[字 + 另]).find(Boolean) ?? 迹象[字];
    return 对(`${维度词[字].中}：${所见.中}`, `${维度词[字].英}: ${所见.英}`);
  }),
  注意: 字母们.flatMap((字) => (字 === 'T' || 字 === 'W' ? [] : [注意们[字]])),
}));

export type 肤质结果 = { 代码: 肤质代码; 分数: 四维分数; 标签: string; 描述: string; 建议组: string[] };

/** 没有的分数算 5。 */
export const 补齐分数 = ({ od = 5, sr = 5, pn = 5, wt = 5 }: { [键 in 维度]?: number | undefined } = {}): 四维分数 => ({
  od,
  sr,
  pn,
  wt,
});
/**
 * Clamps to 0–10 and keeps one decimal. The tiny addition lifts a half that floating point left
 * just short: 5.45 becomes 54.5, then 55, then 5.5, which is enough for the second letter.
 */
const 规整 = (分: number) => Math.round(Math.min(10, Math.max(0, 分)) * 10 + 1e-9) / 10;
/** 照片看得准的，照片占得多。 */
const 照片权重 = { sr: 0.3, pn: 0.5, wt: 0.6 };

/**
 * Trusts the given code and does not recompute it from 分数, so the caller must pass a pair that
 * belongs together. The texts are in the language 双语 picks at this call.
 */
export function 肤质结果的(代码: 肤质代码, 分数: 四维分数): 肤质结果 {
  const { 标签, 描述, 建议组 } = 肤质类型表[代码];
  return { 代码, 分数, 标签: 说(标签), 描述: 说(描述), 建议组: 建议组.map(说) };
}

/**
 * With 基础.sr 8 and 补充.sr 4, AI模式 gives 0.3 × 8 + 0.7 × 4 = 5.2, hence R; without it the even split
 * gives 6, hence S.
 */
export function 计算肤质类型(基础: 四维分数, 补充: 补充分数, AI模式: boolean): 肤质结果 {
  const 混合 = (维: keyof 补充分数) => {
    // The weight is the share of 基础; 补充 gets the rest, so the blend stays within the range of its
    // two inputs.
    const 权重 = AI模式 ? 照片权重[维] : 0.5;
    return 规整(权重 * 基础[维] + (1 - 权重) * 补充[维]);
  };
  const 分数 = { od: 规整(基础.od), sr: 混合('sr'), pn: 混合('pn'), wt: 混合('wt') };
  // Compares the rounded scores, the same ones that are returned, so the letter always agrees with
  // the number beside it.
  return 肤质结果的(维度们.map((维) => 维度字母[维][分数[维] >= 分界 ? 1 : 0]).join('') as 肤质代码, 分数);
}
