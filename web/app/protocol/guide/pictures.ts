/*
 * Chooses pictures for guide text, cards and product types. Text is matched against keyword
 * tables, where the keyword mentioned earliest decides, unless the entry names its own
 * illustration. The opening card instead combines all skin concerns it finds into the name of one
 * face, and product types use a direct lookup. Each choice has a fallback, so unmatched input
 * still gives a string.
 */
import { 列出素材, 素材地址 } from '../../../toolkit/assets';
import type { 护肤品类别, 说明书 } from '../../../toolkit/contracts/guide-document';

/**
 * 词们 is the source of a regular expression with alternatives split by |. Its Latin words must be
 * lower case because the text is lowered before the search.
 */
type 配图 = { 类别: string; 词们: string; 图: string; 默认?: true };

const 图 = (名: Parameters<typeof 素材地址<'说明书'>>[1]) => 素材地址('说明书', 名);
const 脸 = (名: Parameters<typeof 素材地址<'困扰脸'>>[1]) => 素材地址('困扰脸', 名);

/**
 * 皮脂 alone isn't a keyword, since 皮脂少 points to dry skin and 皮脂多 to oily skin. The order of
 * entries settles ties at the same position.
 */
const 皮肤: 配图[] = [
  { 类别: 'acne', 词们: '痘|角质|粉刺|闭口|acne|spot|pore|old cells|marks', 图: 脸('acne') },
  { 类别: 'dry', 词们: '干|水分|紧绷|起皮|皮脂少|dry|moist|tight|flak|little sebum', 图: 图('水滴') },
  { 类别: 'oil', 词们: '油|皮脂多|oil|shine|of sebum', 图: 脸('oil') },
  { 类别: 'barrier', 词们: '屏障|红|敏感|barrier|red|sensitive', 图: 素材地址('等待步骤', 'allergy') },
  { 类别: 'sun', 词们: '晒|紫外线|斑|sun|uv', 图: 图('太阳') },
];
const 作息: 配图[] = [
  { 类别: 'sleep', 词们: '睡|熬夜|手机|sleep|late night|bedtime|phone', 图: 素材地址('清单', '睡眠') },
  { 类别: 'water', 词们: '饮料|喝|茶|drink|tea', 图: 素材地址('食物', 'tea') },
  { 类别: 'diet', 词们: '餐|吃|糖|蔬菜|meal|food|sugar|vegetable', 图: 素材地址('计划类别', '饮食') },
  { 类别: 'exercise', 词们: '运动|散步|汗|exercise|walk|sweat', 图: 素材地址('清单', '运动') },
];

/**
 * The default entry has no keywords and is found through its flag. Life advice leaves out the skin
 * entries, so a word like 痘 there doesn't bring up a face.
 */
const 分区配图: Record<'原因' | '生活' | '复盘', 配图[]> = {
  原因: [...皮肤, ...作息, { 类别: 'other', 词们: '', 图: 素材地址('安全筛查', 'activeCondition'), 默认: true }],
  生活: [...作息, { 类别: 'other', 词们: '', 图: 素材地址('运动强度', 'walk'), 默认: true }],
  复盘: [...皮肤, ...作息, { 类别: 'other', 词们: '', 图: 图('靶子'), 默认: true }],
};

/** 最先说到什么，就配什么。 */
export function 选择分区配图(
  分区: keyof typeof 分区配图,
  文字: string,
  条目?: { illustration?: string | undefined },
): string {
  const 表 = 分区配图[分区];
  const 小写 = 文字.toLowerCase();
  // An empty pattern would match at position 0 and always win, so it is set to -1 and filtered
  // out. For 熬夜后长痘 under 原因, sleep matches at 0 and acne at 4, so the sleep picture is used.
  const [最先] = 表
    .map((项) => ({ 项, 位置: 项.词们 ? 小写.search(项.词们) : -1 }))
    .filter(({ 位置 }) => 位置 >= 0)
    .sort((甲, 乙) => 甲.位置 - 乙.位置);
  return (表.find(({ 类别 }) => 类别 === 条目?.illustration) ?? 最先?.项 ?? 表.find(({ 默认 }) => 默认))?.图 ?? '';
}

/**
 * The order of the keys matters: matched names are joined with + in this order, and the result
 * must equal an asset name.
 */
const 困扰组 = {
  acne: /痘|粉刺|闭口|acne/i,
  dry: /干|脱皮|\bdry/i,
  oil: /油|\boil/i,
  sensitive: /敏感|红|sensitive|redness/i,
};

export function 选择卡片插画(序号: number, { concerns = [], situation }: 说明书): string {
  // Cards after the first have fixed pictures by number, so card 1 takes the first of the four.
  // From card 5 on there is no picture.
  if (序号 > 0) return [素材地址('安全筛查', 'activeCondition'), 图('靶子'), 图('日历'), 图('警灯')][序号 - 1] ?? '';
  const 文字 = `${concerns.join(' ')} ${situation}`;
  const 组合 = Object.entries(困扰组).flatMap(([组, 词]) => (词.test(文字) ? [组] : []));
  // Dry and oily together give dry+oil. If there is no face of exactly that name, or no concern
  // was found, the neutral none is used.
  return 脸(列出素材('困扰脸').find((名) => 名 === 组合.join('+')) ?? 'none');
}

const 类别图: Partial<Record<护肤品类别, string>> = {
  洁面: 图('洁面'),
  卸妆: 图('洁面'),
  水: 图('水滴'),
  精华: 素材地址('计划类别', '护肤'),
  乳霜: 素材地址('清单', '面霜'),
  封闭: 素材地址('清单', '面霜'),
  防晒: 图('太阳'),
  功效: 图('软管'),
  面膜: 图('面膜'),
};

/**
 * Looks at own keys alone, so a string such as toString can't pick up an inherited member. Types
 * without an entry, such as 其他, get the fallback.
 */
export const 类别配图 = (类别: string, 后备 = 素材地址('等待步骤', 'default')): string =>
  (Object.hasOwn(类别图, 类别) && 类别图[类别 as 护肤品类别]) || 后备;
