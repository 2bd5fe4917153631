/**
 * Gives asset files typed names and turns a family and a name into a path. Each family in 素材族
 * holds a directory, a suffix and a table from code name to file name; 素材路径 joins the three, and
 * 素材地址 adds the slash a page needs. The name types are taken from that table, so a new entry there
 * widens both what callers may pass and what 列出素材 returns. Types vouch only for names, not for
 * files: an entry without a file on disk still compiles and still yields a path.
 */
const 物件目录 = 'images/objects';
/**
 * Calls 同名 far above its definition, which works because function declarations are hoisted; turned
 * into a const arrow function, it would throw here while the module loads. The cabinet and the
 * lamp families share this table, so each series needs two pictures: 'dessert-1' stands for
 * images/cabinet/room/dessert-1.webp and images/cabinet/light/dessert-1.webp.
 */
const 各系列 = 同名(['skincare-1', 'dessert-1', 'weather-1', 'flower-1', 'identity-1']);

/**
 * public/ 里画出来的文件都在这张表里有名字；页面只认这里的名字，画它们的脚本也照这张表写文件。
 * 一族的文件同在一个目录、同一种格式；左边是代码里的名字，右边是文件名。
 */
const 素材族 = {
  /** 绒豆的五官，画到身体贴图上。 */
  五官: {
    目录: 'images/mascot/face',
    后缀: 'svg',
    文件: 同名([
      'default',
      'happy',
      'blink',
      'superhappy',
      'yummy',
      'yummyb',
      'hungry',
      'dry',
      'sulk',
      'sleep',
      'expect',
      'angry',
      'cry',
      'eat',
      'sad',
      'shy',
      'surprise',
      'think',
      'wink',
    ]),
  },
  /** 绒豆头上的小符号。 */
  符号: {
    目录: 'images/mascot/symbol',
    后缀: 'svg',
    文件: { 睡眠: 'sleep', 怒气: 'anger', 干裂: 'crack', 嗝气: 'burp' },
  },
  /** 绒豆的静态图片，都是小窝里那个模型的定格。 */
  绒豆: {
    目录: 'images/mascot',
    后缀: 'webp',
    文件: {
      头像: 'portrait',
      微笑: 'vorbel-smile',
      惊讶: 'surprised',
      坐着: 'sitting',
      问候: 'greeting',
      启动: 'startup',
      探头: 'peeking',
      抱盒: 'holding-box',
      捧星: 'holding-star',
      记笔记: 'notebook',
      跳起: 'jumping',
    },
  },
  /** 会说话的绒豆：同一取景，换姿势时身体不跳。 */
  姿势: {
    目录: 'images/mascot/pose',
    后缀: 'webp',
    文件: {
      招手: 'waving',
      思考: 'thinking',
      歪头: 'tilted',
      合十: 'palms',
      握拳: 'fist',
      比耶: 'victory',
      托腮: 'chin',
      竖食指: 'finger',
    },
  },
  品牌: { 目录: 'images/brand', 后缀: 'svg', 文件: { 字标: 'wordmark' } },
  /** 底部导航栏；off 是未选中，on 是选中。 */
  底栏: {
    目录: 'images/tabs',
    后缀: 'svg',
    文件: 同名(['home-off', 'home-on', 'diet-off', 'diet-on', 'memory-off', 'memory-on', 'profile-off', 'profile-on']),
  },
  像素: {
    目录: 'images/pixel',
    后缀: 'png',
    文件: { 启动图集: 'startup-pixel-atlas', 教学伙伴: 'companion-atlas', 白绒豆伙伴: 'white-companion-atlas' },
  },
  清单: {
    目录: 物件目录,
    后缀: 'webp',
    文件: { 面霜: 'cream-jar', 相机: 'camera', 运动: 'running-shoe', 睡眠: 'moon-cloud' },
  },
  礼盒: { 目录: 物件目录, 后缀: 'webp', 文件: { 登场: 'gift-box', 怀里: 'gift-box-held' } },
  肤质记录: { 目录: 物件目录, 后缀: 'webp', 文件: { 'day7-camera': 'camera', 'day7-clipboard': 'form' } },
  计划类别: {
    目录: 物件目录,
    后缀: 'webp',
    文件: { 护肤: 'serum', 饮食: 'bowl', 运动: 'dumbbell', 睡眠: 'pillow', 补剂: 'capsule' },
  },
  安全筛查: {
    目录: 物件目录,
    后缀: 'webp',
    文件: {
      pregnancy: 'baby-bottle',
      acneMedication: 'pill-jar',
      activeCondition: 'magnifier',
      recentProcedure: 'plaster',
      severeLesion: 'first-aid',
    },
  },
  /** 昨晚睡得怎样，看绒豆今早的脸。 */
  睡眠质量: { 目录: 'images/mascot/sleep', 后缀: 'webp', 文件: 同名(['good', 'ok', 'poor']) },
  运动强度: {
    目录: 物件目录,
    后缀: 'webp',
    文件: { none: 'armchair', walk: 'tree', under30: 'stopwatch-half', over30: 'stopwatch-full' },
  },
  运动项目: {
    目录: 物件目录,
    后缀: 'webp',
    文件: { run: 'running-shoe', yoga: 'yoga-mat', strength: 'dumbbell', bike: 'bicycle', stretch: 'stretch-band' },
  },
  说明书: {
    目录: 物件目录,
    后缀: 'webp',
    文件: {
      靶子: 'target',
      日历: 'week-bars',
      警灯: 'warning-light',
      太阳: 'sun-face',
      水滴: 'water-drop',
      洁面: 'cleanser',
      软管: 'gel-tube',
      面膜: 'sheet-mask',
    },
  },
  /** 说明书第一章的脸，带着这个人的困扰。 */
  困扰脸: {
    目录: 物件目录,
    后缀: 'webp',
    文件: {
      none: 'face-none',
      acne: 'face-acne',
      dry: 'face-dry',
      oil: 'face-oil',
      sensitive: 'face-sensitive',
      'acne+oil': 'face-acne-oil',
      'acne+sensitive': 'face-acne-sensitive',
      'dry+sensitive': 'face-dry-sensitive',
      'oil+sensitive': 'face-oil-sensitive',
      'acne+oil+sensitive': 'face-acne-oil-sensitive',
    },
  },
  等待步骤: {
    目录: 物件目录,
    后缀: 'webp',
    文件: { default: 'cream-lens', allergy: 'shield-flower', questionnaire: 'form' },
  },
  食物: {
    目录: 'images/food',
    后缀: 'webp',
    // biome-ignore format: 一行一个太长
    文件: 同名([
      'apple', 'avocado', 'banana', 'beef', 'beer', 'blueberry', 'braised-pork', 'bread',
      'broccoli', 'burger', 'cake', 'candy', 'carrot', 'cheese', 'chicken', 'chips',
      'chocolate', 'coffee', 'congee', 'cookies', 'corn', 'crab', 'croissant', 'cucumber',
      'curry-rice', 'donut', 'drink', 'duck', 'dumplings', 'egg', 'egg-tart', 'eggplant',
      'fish', 'flatbread', 'fried-chicken', 'fried-rice', 'fries', 'fruit', 'generic-en', 'generic-zh',
      'grapes', 'greens', 'hot-pot', 'ice-cream', 'juice', 'kung-pao', 'malatang', 'mapo-tofu',
      'meatballs', 'milk', 'mooncake', 'mushroom', 'noodles', 'nuts', 'oatmeal', 'oden',
      'orange', 'pancakes', 'peach', 'pear', 'pie', 'pineapple', 'pizza', 'potato',
      'pudding', 'pumpkin', 'ramen', 'ribs', 'rice', 'rice-ball', 'rice-noodles', 'salad',
      'sandwich', 'sausage', 'shaomai', 'shaved-ice', 'shellfish', 'shrimp', 'skewers', 'soda',
      'soup', 'soy-milk', 'spaghetti', 'spring-rolls', 'steak', 'steamed-bread', 'steamed-bun', 'stew',
      'stir-fry', 'stone-pot-bibimbap', 'strawberry', 'sushi', 'sweet-potato', 'tangyuan', 'tea', 'tofu',
      'tomato', 'tomato-egg', 'waffle', 'watermelon', 'wine', 'xiaolongbao', 'yogurt', 'youtiao', 'zongzi',
    ]),
  },
  /** 两种主题各一张，东西的位置完全一样。 */
  小窝房间: { 目录: 'images/nest', 后缀: 'webp', 文件: { 浅色: 'room', 深色: 'room-dark' } },
  小窝点击图: { 目录: 'images/nest', 后缀: 'png', 文件: { 家具: 'furniture-hit' } },
  光环: {
    目录: 'images/nest',
    后缀: 'webp',
    文件: 同名(['glow-0', 'glow-1', 'glow-2', 'glow-3', 'glow-4', 'glow-5', 'glow-6']),
  },
  小窝: {
    目录: 'images/nest',
    后缀: 'webp',
    文件: {
      团币: 'coin',
      空碗: 'empty-bowl',
      桶关: 'bin-closed',
      桶开: 'bin-open',
      拍照占位: 'take-photo',
      饱腹: 'satiety',
      水分: 'water',
      气色: 'complexion',
      日记本: 'diary-book',
      果冻空: 'jelly-empty',
      果冻满: 'jelly-full',
      雪窗: 'snow-window',
    },
  },
  装饰: {
    目录: 'images/decorations',
    后缀: 'webp',
    文件: 同名([
      'flower-rug',
      'egg-rug',
      'night-rug',
      'wall-clock',
      'hill-painting',
      'rainbow-hanging',
      'flower-wreath',
      'moon-mobile',
      'tulip-vase',
      'cactus',
      'candle',
      'mushroom-lamp',
      'radio',
      'teddy-bear',
      'lemon-tree',
      'floor-lamp',
      'star-cushion',
      'play-tent',
    ]),
  },
  记忆宇宙: {
    目录: 'images/memory',
    后缀: 'svg',
    文件: { 中心环: 'ring-centre', 内环: 'ring-1', 二环: 'ring-2', 外环: 'ring-far', 星空: 'stars', 思绪: 'thoughts' },
  },
  记忆漫画: { 目录: 'images/memory', 后缀: 'webp', 文件: { 中文: 'comic', 英文: 'comic-en' } },
  记忆星球: {
    目录: 'images/memory/planet',
    后缀: 'svg',
    文件: { 丁香: 'lilac', 玫瑰: 'rose', 薄荷: 'mint', 杏子: 'apricot', 天蓝: 'sky', 奶油: 'cream' },
  },
  餐次: { 目录: 'images/meals', 后缀: 'webp', 文件: 同名(['breakfast', 'lunch', 'dinner', 'snack']) },
  /** 练习里按快门“拍到”的东西。 */
  示例照片: { 目录: 'images/samples', 后缀: 'svg', 文件: { 早餐: 'breakfast', 保湿乳: 'moisturiser' } },
  介绍点缀: { 目录: 物件目录, 后缀: 'webp', 文件: { 星球: 'planet', 星尘: 'star-dust' } },
  /** 功能介绍里的两台手机，屏幕是从应用里拍下来的。 */
  介绍截图: { 目录: 'images/intro', 后缀: 'webp', 文件: 同名(['guide', 'guide-en', 'plan', 'plan-en']) },
  /** 肤质图鉴：文件名是小写的肤质代码。 */
  肤质图鉴: {
    目录: 'images/skin-type',
    后缀: 'webp',
    文件: 同名([
      'drnt',
      'drnw',
      'drpt',
      'drpw',
      'dsnt',
      'dsnw',
      'dspt',
      'dspw',
      'ornt',
      'ornw',
      'orpt',
      'orpw',
      'osnt',
      'osnw',
      'ospt',
      'ospw',
    ]),
  },
  /** 肤质快测的对比图：一张虚构的脸，只有要比较的那一样不同。 */
  肤况: {
    目录: 'images/skin-test',
    后缀: 'webp',
    文件: 同名([
      'skin-tzone-dry',
      'skin-tzone-normal',
      'skin-tzone-slightly-oily',
      'skin-tzone-very-oily',
      'skin-cheek-slight-red',
      'skin-cheek-very-red',
      'skin-pigment-slight',
      'skin-pigment-heavy',
      'skin-wrinkle-slight',
      'skin-wrinkle-deep',
    ]),
  },
  /** 每个系列一个柜子和一盏顶灯。 */
  展柜: { 目录: 'images/cabinet/room', 后缀: 'webp', 文件: 各系列 },
  展柜灯光: { 目录: 'images/cabinet/light', 后缀: 'webp', 文件: 各系列 },
  展柜遮盖: {
    目录: 'images/cabinet',
    后缀: 'webp',
    文件: { 盖布: 'cover', 暗敞开: 'dim-open', 暗盖着: 'dim-covered', 暗共用: 'dim-rack' },
  },
  展厅: { 目录: 'images/cabinet', 后缀: 'webp', 文件: { 浅色: 'hall', 深色: 'hall-dark' } },
  短音: {
    目录: 'sounds',
    后缀: 'wav',
    文件: 同名([
      'check',
      'uncheck',
      'danger',
      'error',
      'tick',
      'next',
      'send',
      'reply',
      'option-0',
      'option-1',
      'option-2',
      'option-3',
      'option-4',
      'undo-done',
      'nest-water',
      'nest-trash',
      'nest-coin',
    ]),
  },
  长音: {
    目录: 'sounds',
    后缀: 'm4a',
    文件: 同名([
      'success',
      'undo-show',
      'day-complete',
      'plan-done',
      'profile-done',
      'streak',
      'reward',
      'hug-box',
      'nest-feed',
      'mirvo-cheer',
      'mirvo-clap',
      'mirvo-wow',
    ]),
  },
  音乐: { 目录: 'music', 后缀: 'm4a', 文件: 同名(['intro-bgm']) },
} as const satisfies Record<string, { 目录: string; 后缀: string; 文件: Record<string, string> }>;

/**
 * Builds a table whose code names equal its file names: 'good' and 'ok' give { good: 'good', ok:
 * 'ok' }. The type parameter captures the literal names, so the keys of the result are known one
 * by one and a misspelt name is rejected where it is used. A name listed twice yields a single
 * key.
 */
function 同名<const 名 extends string>(名们: readonly 名[]): { readonly [键 in 名]: 键 } {
  // Object.fromEntries is typed with plain string keys, so the cast brings the exact names back.
  // It holds because every name is paired with itself in the same expression; if the pairs ever
  // change, the return type has to change with them.
  return Object.fromEntries(名们.map((名) => [名, 名])) as { [键 in 名]: 键 };
}

/**
 * Taken from the value, so a family added to 素材族 is accepted here without further edits. This
 * depends on the satisfies at the end of the table, which checks the shape but keeps the precise
 * keys; a Record annotation on the constant would reduce them to string.
 */
export type 素材族名 = keyof typeof 素材族;
/**
 * The names depend on the family: 礼盒 allows 登场 and 怀里, and a name that exists only in another
 * family is a type error. When the family is itself a union, only names common to all its members
 * remain. The intersection with string leaves out number and symbol keys.
 */
export type 素材名<族 extends 素材族名> = keyof (typeof 素材族)[族]['文件'] & string;

/** 相对 public/ 的路径。 */
export function 素材路径<族 extends 素材族名>(族: 族, 名: 素材名<族>): string {
  // For a generic family the compiler cannot match 名 to the right 文件 table, so the entry is read
  // as plain strings. The signature still ties the name to the family, which is why the lookup
  // below has no fallback; a name cast past the types would put the word undefined into the path.
  const { 目录, 后缀, 文件 } = 素材族[族] as { 目录: string; 后缀: string; 文件: Record<string, string> };
  // The file name comes from the table and may differ from the code name: 礼盒 with 登场 gives
  // images/objects/gift-box.webp. Two names can also lead to one file, as 运动 in 清单 and run in 运动项目
  // both give images/objects/running-shoe.webp.
  return `${目录}/${文件[名]}.${后缀}`;
}

/**
 * The leading slash makes the address start at the site root, so it resolves the same whatever
 * route the page is on: 绒豆 with 头像 gives /images/mascot/portrait.webp. Use 素材路径 where the path is
 * joined to a folder or looked up as a key, as the sound test does with its table of lengths.
 */
export function 素材地址<族 extends 素材族名>(族: 族, 名: 素材名<族>): string {
  return `/${素材路径(族, 名)}`;
}

/**
 * Returns code names, not file names, so each result can be handed back to 素材路径 with the same
 * family. The order is that of the table, since string keys keep the order in which they were
 * inserted.
 */
export function 列出素材<族 extends 素材族名>(族: 族): 素材名<族>[] {
  return Object.keys(素材族[族].文件) as 素材名<族>[];
}

/**
 * Object.keys returns plain strings, and the cast is sound because the table is a constant with
 * exactly these keys. Walking all families can meet the same file more than once: camera.webp
 * belongs to both 清单 and 肤质记录.
 */
export const 素材族们 = Object.keys(素材族) as 素材族名[];
