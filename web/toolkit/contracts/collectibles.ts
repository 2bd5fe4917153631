/*
 * Holds the catalogue of collectible dolls and the settings for showing some of them as 3D models.
 * Compact rows are expanded when the module loads: 系列 derives number, rarity and model file from a
 * row's position and id, and 配置们 looks the same ids up again to add names and hand clearance. The
 * catalogue must therefore be built before the model settings. The flower-1 series has no model
 * settings, so being in the catalogue does not mean a doll has an entry in both lists.
 */
import { 装扮外壁 } from './costume-walls.ts';

export type 稀有度 = '普通' | '稀有' | '隐藏';

export type 档位 = 'common' | 'rare' | 'hidden';

/**
 * Maps the Chinese rarity stored on a doll to its code and English label. The label for 隐藏 is
 * 'Secret' while its code is 'hidden', so one cannot be derived from the other.
 */
export const 档位表: Readonly<Record<稀有度, { 档位: 档位; 英文名: string }>> = {
  普通: { 档位: 'common', 英文名: 'Common' },
  稀有: { 档位: 'rare', 英文名: 'Rare' },
  隐藏: { 档位: 'hidden', 英文名: 'Secret' },
};

/**
 * One doll after expansion. 序号 counts from 1 within its series, and 中文名 already ends in 绒豆, which
 * 中文短名 takes off again.
 */
export type 绒豆条目 = {
  id: string;
  序号: number;
  中文名: string;
  英文名: string;
  稀有度: 稀有度;
  中文台词: string;
  英文台词: string;
  模型文件名: string;
};

/**
 * The order of 绒豆 carries meaning: 系列 assigned numbers and rarities from it, so sorting or
 * filtering a copy does not change what each doll already holds.
 */
export type 系列目录 = {
  id: string;
  中文名: string;
  英文名: string;
  绒豆: readonly 绒豆条目[];
  /** 盲盒里抽不到，只由服务直接发。 */
  只能指定发放?: boolean;
};

/**
 * Fields are told apart by position alone and are all strings, so the compiler will not notice two
 * swapped columns. The Chinese name is written without the 绒豆 suffix.
 */
type 一行 = [id: string, 中文名: string, 英文名: string, 中文台词: string, 英文台词: string];

/** 每个系列的最后一只是隐藏款，它前面的四分之一是稀有款。 */
function 系列(id: string, 中文名: string, 英文名: string, 各行: 一行[]): 系列目录 {
  // Twelve rows give three rare dolls; six rows give floor(1.5), so one. With fewer than four rows
  // there are none.
  const 稀有数 = Math.floor(各行.length / 4);
  // The inner id and 英文名 belong to the doll and hide the series values of the same name.
  const 绒豆 = 各行.map(([id, 名, 英文名, 中文台词, 英文台词], 序): 绒豆条目 => {
    // Distance from the end, so the last row is 0. Adding a row at the end turns the former hidden
    // doll into a rare one, or into a common one in a series too short to have rare dolls.
    const 倒数 = 各行.length - 1 - 序;
    // In a series of twelve, rows 1 to 8 are common, 9 to 11 rare and 12 hidden; in a series of
    // six, rows 1 to 4 are common, 5 rare and 6 hidden. The zero test must come first, because 0
    // would also pass the rare test.
    const 稀有度 = 倒数 === 0 ? '隐藏' : 倒数 <= 稀有数 ? '稀有' : '普通';
    // The model file follows the id, not the position, so reordering rows changes numbers and
    // rarities but not files.
    return { id, 序号: 序 + 1, 中文名: `${名}绒豆`, 英文名, 稀有度, 中文台词, 英文台词, 模型文件名: `${id}.glb` };
  });
  // 只能指定发放 is left unset here; identity-1 adds it by spreading this result into a new object.
  return { id, 中文名, 英文名, 绒豆 };
}

// biome-ignore format: 一只一行
export const 全部系列: readonly 系列目录[] = [
  系列('skincare-1', '护肤成分系列', 'Skincare Heroes', [
    ['hyaluronic', '玻尿酸', 'Hyaluronic Acid', '今天也要水润润的。', 'Stay dewy today.'],
    ['niacinamide', '烟酰胺', 'Niacinamide', '一点一点，亮起来。', 'A little brighter, bit by bit.'],
    ['ceramide', '神经酰胺', 'Ceramide', '别怕，我替你挡着。', 'Don’t worry, I’ve got you covered.'],
    ['vitaminc', '维C', 'Vitamin C', '早安，分你一点阳光。', 'Morning! Have some of my sunshine.'],
    ['salicylic', '水杨酸', 'Salicylic Acid', '堵着的，慢慢都会通。', 'What’s stuck will clear in time.'],
    ['centella', '积雪草', 'Centella', '红了也没关系，歇一歇。', 'A bit red? Take a rest.'],
    ['panthenol', '泛醇', 'Panthenol', '轻轻地，慢慢好起来。', 'Gently, you’ll mend.'],
    ['squalane', '角鲨烷', 'Squalane', '把柔软留给自己。', 'Keep some softness for yourself.'],
    ['pearl', '珍珠', 'Pearl', '光泽是日子磨出来的。', 'A glow is made day by day.'],
    ['collagen', '胶原蛋白', 'Collagen', '跌一跤，也能弹回来。', 'Take a tumble, bounce right back.'],
    ['retinol', '视黄醇', 'Retinol', '不着急，夜还很长。', 'No hurry, the night is long.'],
    ['moonlight-peptide', '月光胜肽', 'Moonlight Peptide', '你睡着的时候，我在发光。', 'I shine while you sleep.'],
  ]),
  系列('dessert-1', '甜品护肤系列', 'Sweet Treats', [
    ['milk-pudding', '牛奶布丁', 'Milk Pudding', '软一点，也没关系。', 'It’s fine to be soft.'],
    ['honey-balm', '蜂蜜润唇膏', 'Honey Balm', '今天说点甜甜的话吧。', 'Say something sweet today.'],
    ['strawberry-acid', '草莓果酸', 'Strawberry Acid', '酸一下，就是新的我。', 'A little tang, a fresh start.'],
    ['matcha-mask', '抹茶面膜', 'Matcha Mask', '给自己十五分钟。', 'Give yourself fifteen minutes.'],
    ['caramel-serum', '焦糖精华', 'Caramel Serum', '好东西都要慢慢熬。', 'Good things simmer slowly.'],
    ['coconut-lotion', '椰子乳液', 'Coconut Lotion', '闭上眼，就是海边。', 'Close your eyes, it’s the seaside.'],
    ['peach-cream', '蜜桃面霜', 'Peach Cream', '脸红红的也很可爱。', 'Rosy cheeks suit you.'],
    ['mint-toner', '薄荷爽肤水', 'Mint Toner', '深呼吸，清醒一下。', 'Take a deep, fresh breath.'],
    ['macaron-compact', '马卡龙粉饼', 'Macaron Compact', '每种颜色都适合你。', 'Every color suits you.'],
    ['millefeuille', '千层酥', 'Mille-feuille', '一层一层，都算数。', 'Every layer counts.'],
    ['boba-tea', '珍珠奶茶', 'Boba Tea', '惊喜都藏在杯底。', 'The best bits are at the bottom.'],
    ['galaxy-cake', '星河生日蛋糕', 'Galaxy Birthday Cake', '许个愿，星星都在听。', 'Make a wish, the stars are listening.'],
  ]),
  系列('weather-1', '天气护肤系列', 'Whatever the Weather', [
    ['sunny', '晴天防晒', 'Sunny Day SPF', '涂好防晒，去晒太阳。', 'Sunscreen on, out we go.'],
    ['cloudy', '阴天也要涂', 'Cloudy Day SPF', '太阳只是躲起来了。', 'The sun is only hiding.'],
    ['drizzle', '小雨补水', 'Drizzle Dew', '下雨天，适合慢一点。', 'Rainy days are for going slow.'],
    ['windy', '大风护脸', 'Windy Day Shield', '风再大，也抱紧你。', 'However it blows, I’ll hold on to you.'],
    ['humid', '闷热控油', 'Humid Day Oil Control', '扇一扇，心就静了。', 'A little fanning, a calmer mind.'],
    ['dry-cold', '干冷滋润', 'Dry Cold Nourish', '天冷了，多涂一层。', 'It’s cold. One more layer.'],
    ['foggy', '雾天清洁', 'Foggy Day Cleanse', '雾会散的。', 'The fog will lift.'],
    ['aircon', '空调房保湿', 'Air-con Mist', '坐久了，喝口水吧。', 'Been sitting a while? Have some water.'],
    ['rainbow', '雨后彩虹', 'After-rain Rainbow', '等一等，就有彩虹。', 'Wait a little for the rainbow.'],
    ['thunder', '雷雨舒缓', 'Thunderstorm Soothe', '打雷也不怕，有我在。', 'Let it thunder, I’m here.'],
    ['first-snow', '初雪修护', 'First Snow Repair', '第一场雪，想和你一起看。', 'Let’s watch the first snow together.'],
    ['sunrise', '日出焕亮', 'Sunrise Glow', '每天都是新的一天。', 'Every day starts new.'],
  ]),
  系列('flower-1', '四季花草系列', 'Seasonal Blooms', [
    ['rose', '玫瑰', 'Rose', '花开的时候，记得抬头看看。', 'Look up when the roses bloom.'],
    ['lavender', '薰衣草', 'Lavender', '今晚做个紫色的梦。', 'Dream in purple tonight.'],
    ['chamomile', '洋甘菊', 'Chamomile', '小小的花，也很坚强。', 'Small flowers are strong too.'],
    ['tea-tree', '茶树', 'Tea Tree', '清清爽爽地出发吧。', 'Set off feeling fresh.'],
    ['aloe', '芦荟', 'Aloe', '外面带刺，心里很软。', 'Prickly outside, soft within.'],
    ['neroli', '橙花', 'Neroli', '先开花，再结果。', 'First the blossom, then the fruit.'],
    ['sakura', '樱花', 'Sakura', '春天每年都会来。', 'Spring comes every year.'],
    ['calendula', '金盏花', 'Calendula', '朝着有光的地方长。', 'Grow toward the light.'],
    ['snow-lotus', '雪莲', 'Snow Lotus', '再冷的地方也能开花。', 'Even the coldest places bloom.'],
    ['peony', '牡丹', 'Peony', '想开多大，就开多大。', 'Bloom as big as you like.'],
    ['camellia', '山茶', 'Camellia', '按自己的时节开放。', 'Bloom in your own season.'],
    ['four-season-tree', '四季神木', 'Four Seasons Tree', '一年四季，都陪着你长大。', 'Through every season, I grow with you.'],
  ]),
  {
    ...系列('identity-1', '坚持纪念系列', 'Streak Keepsakes', [
      ['early-bird', '早起小鸟', 'Early Bird', '早起的你，真了不起。', 'Look at you, up so early.'],
      ['little-chef', '小厨师', 'Little Chef', '好好吃饭，是头等大事。', 'Eating well comes first.'],
      ['runner', '跑步健将', 'Runner', '慢慢跑，也能跑很远。', 'Slow steps still go far.'],
      ['gardener', '小园丁', 'Gardener', '每天浇一点，就会长大。', 'A little water every day.'],
      ['scholar', '护肤学者', 'Skin Scholar', '最懂你的，是你自己。', 'No one knows you like you do.'],
      ['little-monarch', '坚持之王', 'Streak Monarch', '这顶王冠，是你一天天攒的。', 'You earned this crown day by day.'],
    ]),
    只能指定发放: true,
  },
];

/**
 * Throws on an unknown id instead of returning undefined, so callers can use the result without a
 * check.
 */
export function 取系列目录(系列id: string): 系列目录 {
  const 目录 = 全部系列.find(({ id }) => id === 系列id);
  if (!目录) throw new Error(`未知的系列: ${系列id}`);
  return 目录;
}

export function 取绒豆条目(系列id: string, 绒豆id: string): 绒豆条目 {
  // An unknown series throws from 取系列目录 first; the error below is reached only when the series
  // exists but does not contain the doll.
  const 条目 = 取系列目录(系列id).绒豆.find(({ id }) => id === 绒豆id);
  if (!条目) throw new Error(`未知的绒豆编号: ${绒豆键(系列id, 绒豆id)}`);
  return 条目;
}

/**
 * Includes identity-1, although it is marked 只能指定发放, so this is not a list of series that can be
 * drawn from a blind box.
 */
export const 支持的系列ids = (): string[] => 全部系列.map(({ id }) => id);
/**
 * Joins both ids into one string, such as 'skincare-1/pearl'; the error in 取绒豆条目 uses the same
 * form.
 */
export const 绒豆键 = (系列id: string, 绒豆id: string) => `${系列id}/${绒豆id}`;
/**
 * Only a 绒豆 at the very end is removed, undoing the suffix that 系列 added: 珍珠绒豆 becomes 珍珠.
 */
export const 中文短名 = ({ 中文名 }: 绒豆条目) => 中文名.replace(/绒豆$/, '');

/**
 * Two shapes with no shared tag, so a reader has to test which key is present. The first spells
 * out the outline as pairs of height and radius; the second gives only 自动口高, optionally with node
 * names and a 分位.
 */
export type 手避让 =
  | { 口高: number; 外壁: readonly (readonly [高: number, 半径: number])[] }
  | { 自动口高: number; 衣服节点?: readonly string[]; 分位?: number };
/**
 * Only 手 is required. Entries made with 右 or 左 also carry 靠中补歪, but entries written out by hand
 * may lack it, as bottle_prop on hyaluronic does, so readers must handle its absence.
 */
export type 拿法 = { 手: '左' | '右'; 外歪度?: number; 靠中补歪?: number };

/** 能穿在绒豆身上的那些玩偶。 */
export type 绒豆模型配置 = {
  系列id: string;
  绒豆id: string;
  中文名: string;
  英文名: string;
  身体色: string;
  手颜色?: string;
  /**
   * Absent when a doll has neither a measured outline nor one written in its row.
   */
  手避让?: 手避让;
  裁地面?: number;
  /**
   * Keyed by prop name, and one doll may hold several: sunny has tube_prop in the right hand and
   * tube_cap_prop in the left.
   */
  手持道具?: Readonly<Record<string, 拿法>>;
};

/**
 * Limits a row to the optional fields, so a row cannot replace the ids, names or 身体色 that 配置们
 * fills in.
 */
type 穿法 = Pick<绒豆模型配置, '手颜色' | '手避让' | '裁地面' | '手持道具'>;

/**
 * Also the top of each outline built by 等距外壁, so changing it stretches those outlines. The 0.31
 * written as 自动口高 in some rows is a separate number and would not follow.
 */
export const 通常口高 = 0.31;

/**
 * Spreads the radii evenly from height 0 up to 通常口高. Nine radii are 0.31 / 8 = 0.03875 apart, so
 * strawberry-acid has 0.415 at 0, 0.452 at 0.03875 and the last 0.518 at 0.31. At least two radii
 * are needed, because a single one divides zero by zero and its height becomes NaN.
 */
const 等距外壁 = (半径们: readonly number[]): 手避让 => ({
  口高: 通常口高,
  外壁: 半径们.map((半径, 序) => [(通常口高 * 序) / (半径们.length - 1), 半径]),
});

/** 没有另写手避让的，用从衣服上量出来的外壁；不穿衣服的就不必让。 */
const 配置们 = (系列id: string, 各行: [绒豆id: string, 身体色: string, 穿法?: 穿法][]): 绒豆模型配置[] =>
  各行.map(([绒豆id, 身体色, 穿法]) => {
    // This runs while the module loads, so a mistyped id in a row stops the import with an error
    // instead of producing a nameless model.
    const 条目 = 取绒豆条目(系列id, 绒豆id);
    // Looked up by doll id without the series, which works only while ids are unique across
    // series.
    const 量到的 = 装扮外壁[绒豆id];
    const 名字 = { 中文名: 中文短名(条目), 英文名: 条目.英文名 };
    // Order decides here: 穿法 comes last, so a 手避让 written in a row replaces the measured one, as
    // it does for centella. Spreading undefined adds nothing, which covers both a missing
    // measurement and a row without 穿法, such as pearl.
    return { 系列id, 绒豆id, ...名字, 身体色, ...(量到的 && { 手避让: 等距外壁(量到的) }), ...穿法 };
  });

/**
 * 右() leans 16, 右(10) leans 10, and 靠中补歪 is 2 either way. A row needing another value writes the
 * object out, as centella does with 2.6.
 */
const 右 = (外歪度 = 16): 拿法 => ({ 手: '右', 外歪度, 靠中补歪: 2 });
/**
 * The lean is not negated for the left hand; only 手 tells the sides apart.
 */
const 左 = (外歪度 = 16): 拿法 => ({ 手: '左', 外歪度, 靠中补歪: 2 });

// biome-ignore format: 一只一行
export const 全部绒豆模型配置: readonly 绒豆模型配置[] = [
  ...配置们('skincare-1', [
    ['hyaluronic', '#BCD3F2', { 手避让: { 自动口高: 0.31, 衣服节点: ['cloak'], 分位: 0.5 }, 手持道具: { bottle_prop: { 手: '右', 外歪度: 10 } } }],
    ['ceramide', '#F1DBC4', { 手避让: { 自动口高: 0.27 }, 手持道具: { shield_prop: 左(8) } }],
    ['vitaminc', '#FED08F', { 手避让: { 自动口高: 0.27 }, 手持道具: { dropper_prop: 右() } }],
    ['centella', '#D3E2A4', { 手避让: { 口高: 0.18, 外壁: [[0, 0.47], [0.12, 0.49], [0.18, 0.3]] }, 裁地面: -0.03, 手持道具: { leaf_prop: { 手: '右', 外歪度: 35, 靠中补歪: 2.6 } } }],
    ['panthenol', '#FCE3A8', { 手持道具: { pad_prop: 右() } }],
    ['niacinamide', '#E0D0F7', { 手持道具: { mirror_prop: 右() } }],
    ['salicylic', '#BFEBCB', { 手持道具: { brush_prop: 右(14) } }],
    ['retinol', '#BBA6EA', { 手持道具: { moon_prop: 右() } }],
    ['pearl', '#F4CBCA'],
    ['squalane', '#F5C9A0', { 手持道具: { serum_prop: 右(10) } }],
    ['collagen', '#F6D3C3', { 手持道具: { jar_prop: 右(10) } }],
    ['moonlight-peptide', '#8E9AE0', { 手持道具: { wand_prop: 右() } }],
  ]),
  ...配置们('dessert-1', [
    ['strawberry-acid', '#F7C0BC', { 手避让: 等距外壁([0.415, 0.452, 0.478, 0.495, 0.506, 0.513, 0.517, 0.518, 0.518]) }],
    ['milk-pudding', '#F6E8D2', { 手持道具: { spoon_prop: 右() } }],
    ['honey-balm', '#F5DCB1', { 手持道具: { wand_prop: 右() } }],
    ['matcha-mask', '#D7D08F', { 手持道具: { brush_prop: 右() } }],
    ['caramel-serum', '#F6C489', { 手持道具: { charm_prop: 右(10) } }],
    ['coconut-lotion', '#F6E4D2', { 手持道具: { bottle_prop: 右(10) } }],
    ['peach-cream', '#FCB89E', { 手持道具: { jar_prop: 右(10) } }],
    ['mint-toner', '#CFEED2', { 手持道具: { pad_prop: 右() } }],
    ['macaron-compact', '#FCBDB9', { 手持道具: { compact_prop: 右(10) } }],
    ['millefeuille', '#F1D5B6', { 手持道具: { fork_prop: 右() } }],
    ['boba-tea', '#D3A582', { 手持道具: { charm_prop: 左() } }],
    ['galaxy-cake', '#B4A6E6', { 手避让: { 自动口高: 0.31, 分位: 0.97 } }],
  ]),
  ...配置们('weather-1', [
    ['sunny', '#FAD584', { 手持道具: { tube_prop: 右(), tube_cap_prop: 左() } }],
    ['cloudy', '#CCC0B9', { 手持道具: { bottle_prop: 右(10) } }],
    ['drizzle', '#F2C788', { 手持道具: { umbrella_prop: 右(8) } }],
    ['windy', '#CCAA8E', { 手持道具: { pinwheel_prop: 右() } }],
    ['humid', '#F94E4E', { 手持道具: { fan_prop: { 手: '右', 外歪度: 20 }, notebook_prop: 左(25) } }],
    ['dry-cold', '#C35B37', { 手颜色: '#F3E6CC', 手持道具: { lipbalm_prop: 左(18) } }],
    ['foggy', '#BFD9D0', { 手持道具: { lantern_prop: 右(8) } }],
    ['aircon', '#E9EBA4', { 手持道具: { spray_prop: 右(10) } }],
    ['rainbow', '#CBEDEE', { 手持道具: { charm_prop: 右() } }],
    ['thunder', '#6B6667', { 手持道具: { wand_prop: 右() } }],
    ['first-snow', '#F2A0A4', { 手颜色: '#F9BBC0', 手持道具: { charm_prop: 右(10) } }],
    ['sunrise', '#FACF86', { 手持道具: { serum_prop: 左(10) } }],
  ]),
  ...配置们('identity-1', [
    ['early-bird', '#FDE7A9', { 手持道具: { clock_prop: 右(10) } }],
    ['little-chef', '#F8EEE6', { 手持道具: { pan_prop: 右(20) } }],
    ['runner', '#FBD2BC', { 手持道具: { torch_prop: 右() } }],
    ['gardener', '#DCEBC4', { 手持道具: { trowel_prop: 右(), carrot_prop: 左() } }],
    ['scholar', '#DAD6F3', { 手持道具: { mirror_prop: 右(), notebook_prop: 左() } }],
    ['little-monarch', '#FBDDE4', { 手持道具: { wand_prop: 右(12) } }],
  ]),
];
