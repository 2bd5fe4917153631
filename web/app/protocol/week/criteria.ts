/*
 * Prepares, for each skin type and each combination of concern groups, the three sentences used to
 * judge whether the skin got worse. The table is built once when the module loads; afterwards a
 * caller only makes a key with 自查标准键 and looks it up. Both sides must spell keys alike: skin code,
 * two underscores, then the group names in alphabetical order or none.
 */
import { type 困扰键, 整理困扰选择 } from '../../questions/skin/concerns';
import { type 中英, 对, 肤质类型表 } from '../../questions/skin/types';

/** 按字母顺序。敏感不在其中：肤质代码里的 S、R 已经说了。 */
const 困扰组们 = {
  acne: ['痘痘', '闭口粉刺'],
  dry: ['干燥脱皮'],
  oil: ['出油', '毛孔粗大', '黑头'],
} satisfies Record<string, 困扰键[]>;
type 困扰组 = keyof typeof 困扰组们;
/**
 * The eight subsets of three groups. A name must list its parts in the order of 困扰组们, or the key
 * made from a profile will not find it.
 */
const 组合们 = ['acne', 'acne_dry', 'acne_dry_oil', 'acne_oil', 'dry', 'dry_oil', 'none', 'oil'];

/** 每一句都是“做到了就没有变差”，看一眼、摸一下就知道。 */
const 句子 = {
  acne: 对(
    '这 7 天新长的红肿、会痛的痘不超过 2 颗，也不比第 1 天前后多。',
    'No more than 2 new red, swollen, painful pimples in the 7 days, and no more than around day 1.',
  ),
  dry: 对(
    '洗脸后不比第 1 天更紧绷，起皮的范围也没有变大。',
    'Skin feels no tighter after washing than on day 1, and flaky patches have not spread.',
  ),
  oil: 对(
    '中午 T 区的油光不比第 1 天重，两颊也没有更紧绷。',
    'At noon your T-zone is no shinier than on day 1, and your cheeks feel no tighter.',
  ),
  干燥连耐受: 对(
    '洗后的紧绷和起皮不比第 1 天重，整周也没有刺痛、泛红或灼热。',
    'Tightness after washing and flaking are no worse than on day 1. No stinging, redness or burning all week.',
  ),
  S: 对(
    '整周每一步护肤之后都没有刺痛、泛红或灼热，脱皮也没有加重。',
    'All week, no step caused stinging, redness or burning, and flaking did not get worse.',
  ),
  R: 对('整周没有刺痛、泛红或灼热，脱皮也没有加重。', 'No stinging, redness, burning or extra flaking all week.'),
  P: 对(
    '在同样的光线下，斑点、旧痘印和暗沉不比第 1 天深。',
    'In the same light, dark spots, old acne marks and dullness look no darker than on day 1.',
  ),
  W: 对(
    '不做表情时，眼角和法令纹旁的细纹不比第 1 天深。',
    'With your face at rest, lines by your eyes and smile lines look no deeper than on day 1.',
  ),
  PW: 对(
    '在同样的光线下，斑点和痘印不比第 1 天深，眼角的细纹也没有加深。',
    'In the same light, spots and old marks look no darker than on day 1, and lines by your eyes no deeper.',
  ),
  D: 对(
    '涂完保湿到下一次洗脸，脸颊不比第 1 天更干。',
    'Between moisturizing and the next wash, your cheeks feel no drier than on day 1.',
  ),
  O: 对('到了下午，额头和鼻子不比第 1 天更油。', 'By afternoon, your forehead and nose are no oilier than on day 1.'),
  触感: 对('洗净后轻轻摸一摸，皮肤不比第 1 天粗糙。', 'Freshly washed, your skin feels no rougher than on day 1.'),
} satisfies Record<string, 中英>;
type 句名 = keyof typeof 句子;

/** 先是每组困扰，再是耐受；三句里还有位置，才轮到这种肤质自己的特点。 */
function 选句子(代码: string, 组们: 困扰组[]): 句名[] {
  // Three groups would fill all the places and push tolerance out, so dryness and tolerance share
  // one sentence here.
  if (组们.length === 3) return ['acne', 'oil', '干燥连耐受'];
  const 字母 = (...候选: 句名[]) => 候选.filter((名) => 代码.includes(名));
  // With one group and a tolerance sentence only one place is left, so P and W are merged. With no
  // group there is room for both.
  const 特点 = 组们.length === 1 && 代码.endsWith('PW') ? (['PW'] as const) : 字母('P', 'W');
  // Leaves out the dry or oily trait when the matching concern already has its own sentence.
  const 油干 = 字母('D', 'O').filter((名) => !组们.includes(名 === 'D' ? 'dry' : 'oil'));
  // DSPW with acne gives acne, S and PW, and the rest is cut off. ORNT without concerns gives R, O
  // and the touch sentence, which fills a place left over.
  return [...组们, ...字母('S', 'R'), ...特点, ...油干, '触感' as const].slice(0, 3);
}

export type 自查标准 = { 中: string[]; 英: string[] };

export const 复盘自查标准表: Readonly<Record<string, 自查标准>> = Object.fromEntries(
  Object.keys(肤质类型表)
    .sort()
    .flatMap((代码) =>
      组合们.map((组合) => {
        // none must not reach split, which would turn it into a group of that name.
        const 各句 = 选句子(代码, 组合 === 'none' ? [] : (组合.split('_') as 困扰组[])).map((名) => 句子[名]);
        return [`${代码}__${组合}`, { 中: 各句.map(({ 中 }) => 中), 英: 各句.map(({ 英 }) => 英) }];
      }),
    ),
);

export function 自查标准键(肤质: string, 困扰们: readonly string[]): string {
  const { 选中 } = 整理困扰选择(困扰们);
  // Keeps the order in which 困扰组们 is declared, so choosing blackheads before pimples still gives
  // acne_oil.
  const 组们 = Object.entries(困扰组们).filter(([, 键们]) => 键们.some((键) => 选中.includes(键)));
  return `${肤质}__${组们.map(([组]) => 组).join('_') || 'none'}`;
}
