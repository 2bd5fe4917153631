/*
 * Chooses a food icon for a dish name in Chinese or English. 匹配食物图标 tries steps from the most
 * certain to the loosest: exact name, a few overriding patterns, the kind of dish, the main
 * ingredient, a contained English name, and last a generic picture. The two middle steps read the
 * same match positions in opposite ways: for a kind of dish the match ending last wins, for an
 * ingredient the one starting first. Because ties fall to the earlier row, the order of the tables
 * is part of the rules.
 */
import type { 素材名 } from '../../toolkit/assets';
import { 获得当前语言 } from '../../toolkit/contracts/language';

/**
 * Tied to the names of the food pictures, so a row whose id has no picture does not pass type
 * checking.
 */
export type 食物图标id = 素材名<'食物'>;
export type 食物分组 =
  '主食' | '肉类' | '水产' | '蛋奶' | '豆类' | '蔬菜' | '水果' | '坚果' | '汤锅' | '快餐' | '甜点' | '饮品' | '其他';
/**
 * 甜 and 油辣 are never both true in the table, since each row carries at most one taste.
 */
export type 食物图标项 = { id: 食物图标id; 中文名: string; 英文名: string; 分组: 食物分组; 甜: boolean; 油辣: boolean };

/**
 * 英文菜名按“含有”来认，靠前的行先算，所以次序有讲究：长的名字在它所含的短名字之前（Eggplant 先于 Egg），
 * 成品在原料之前（Soup 先于 Tofu）。藏在常用词里的短名字（steamed 里的 tea、piece 里的 pie）不单独用。
 */
const 各行: [id: 食物图标id, 中文名: string, 英文名: string, 分组: 食物分组, 口味?: '甜' | '油辣'][] = [
  ['mooncake', '月饼', 'Mooncake', '甜点', '甜'],
  ['pancakes', '松饼', 'Pancake', '甜点', '甜'],
  ['cake', '蛋糕', 'Cake', '甜点', '甜'],
  ['ice-cream', '冰淇淋', 'Ice cream', '甜点', '甜'],
  ['shaved-ice', '刨冰', 'Shaved ice', '甜点', '甜'],
  ['cookies', '饼干', 'Cookie', '甜点', '甜'],
  ['egg-tart', '蛋挞', 'Egg tart', '甜点', '甜'],
  ['pudding', '布丁', 'Pudding', '甜点', '甜'],
  ['donut', '甜甜圈', 'Donut', '甜点', '甜'],
  ['waffle', '华夫饼', 'Waffle', '甜点', '甜'],
  ['pie', '水果派', 'Fruit pie', '甜点', '甜'],
  ['tangyuan', '汤圆', 'Tangyuan', '甜点', '甜'],
  ['drink', '奶茶', 'Milk tea', '饮品', '甜'],
  ['coffee', '咖啡', 'Coffee', '饮品'],
  ['juice', '果汁', 'Juice', '饮品', '甜'],
  ['yogurt', '酸奶', 'Yogurt', '蛋奶'],
  ['burger', '汉堡', 'Burger', '快餐', '油辣'],
  ['sandwich', '三明治', 'Sandwich', '主食'],
  ['pizza', '披萨', 'Pizza', '快餐', '油辣'],
  ['sushi', '寿司', 'Sushi', '主食'],
  ['hot-pot', '火锅', 'Hot pot', '汤锅', '油辣'],
  ['malatang', '麻辣烫', 'Malatang', '汤锅', '油辣'],
  ['oden', '关东煮', 'Japanese oden', '汤锅'],
  ['salad', '沙拉', 'Salad', '蔬菜'],
  ['ramen', '拉面', 'Ramen', '主食'],
  ['spaghetti', '意大利面', 'Spaghetti', '主食'],
  ['rice-noodles', '米线', 'Rice noodle', '主食'],
  ['noodles', '面条', 'Noodle', '主食'],
  ['xiaolongbao', '小笼包', 'Soup dumpling', '主食'],
  ['zongzi', '粽子', 'Zongzi', '主食'],
  ['dumplings', '饺子', 'Dumpling', '主食'],
  ['shaomai', '烧麦', 'Shumai', '主食'],
  ['soup', '汤', 'Soup', '汤锅'],
  ['stew', '炖菜', 'Stew', '汤锅'],
  ['congee', '粥', 'Congee', '主食'],
  ['oatmeal', '燕麦片', 'Oatmeal', '主食'],
  ['rice-ball', '饭团', 'Rice ball', '主食'],
  ['fried-rice', '炒饭', 'Fried rice', '主食', '油辣'],
  ['curry-rice', '咖喱饭', 'Curry', '主食'],
  ['stone-pot-bibimbap', '石锅拌饭', 'Bibimbap', '主食'],
  ['rice', '米饭', 'Rice', '主食'],
  ['steamed-bread', '馒头', 'Mantou', '主食'],
  ['steamed-bun', '包子', 'Bun', '主食'],
  ['youtiao', '油条', 'Fried dough', '主食', '油辣'],
  ['spring-rolls', '春卷', 'Spring roll', '快餐', '油辣'],
  ['flatbread', '煎饼', 'Flatbread', '主食'],
  ['croissant', '可颂', 'Croissant', '主食'],
  ['fries', '薯条', 'Fries', '快餐', '油辣'],
  ['chips', '薯片', 'Chips', '快餐', '油辣'],
  ['fried-chicken', '炸鸡', 'Fried chicken', '快餐', '油辣'],
  ['skewers', '烤串', 'Skewer', '肉类', '油辣'],
  ['kung-pao', '宫保鸡丁', 'Kung pao', '肉类', '油辣'],
  ['mapo-tofu', '麻婆豆腐', 'Mapo tofu', '豆类', '油辣'],
  ['tomato-egg', '番茄炒蛋', 'Tomato and egg', '蛋奶'],
  ['meatballs', '肉丸', 'Meatball', '肉类'],
  ['sausage', '香肠', 'Sausage', '肉类', '油辣'],
  ['steak', '牛排', 'Steak', '肉类'],
  ['ribs', '排骨', 'Ribs', '肉类'],
  ['braised-pork', '红烧肉', 'Braised pork', '肉类', '油辣'],
  ['beef', '牛肉', 'Beef', '肉类'],
  ['chicken', '鸡肉', 'Chicken', '肉类'],
  ['duck', '烤鸭', 'Duck', '肉类', '油辣'],
  ['stir-fry', '小炒肉', 'Pork', '肉类'],
  ['shellfish', '贝类', 'Shellfish', '水产'],
  ['shrimp', '虾', 'Shrimp', '水产'],
  ['crab', '螃蟹', 'Crab', '水产'],
  ['fish', '鱼', 'Fish', '水产'],
  ['bread', '面包', 'Bread', '主食'],
  ['tofu', '豆腐', 'Tofu', '豆类'],
  ['soy-milk', '豆浆', 'Soy milk', '豆类'],
  ['chocolate', '巧克力', 'Chocolate', '甜点', '甜'],
  ['candy', '糖果', 'Candy', '甜点', '甜'],
  ['milk', '牛奶', 'Milk', '蛋奶'],
  ['soda', '汽水', 'Soda', '饮品', '甜'],
  ['beer', '啤酒', 'Beer', '饮品'],
  ['wine', '葡萄酒', 'Wine', '饮品'],
  ['tea', '茶', 'Cup of tea', '饮品'],
  ['eggplant', '茄子', 'Eggplant', '蔬菜'],
  ['egg', '鸡蛋', 'Egg', '蛋奶'],
  ['cheese', '奶酪', 'Cheese', '蛋奶'],
  ['broccoli', '西兰花', 'Broccoli', '蔬菜'],
  ['cucumber', '黄瓜', 'Cucumber', '蔬菜'],
  ['tomato', '番茄', 'Tomato', '蔬菜'],
  ['carrot', '萝卜', 'Carrot', '蔬菜'],
  ['mushroom', '蘑菇', 'Mushroom', '蔬菜'],
  ['pumpkin', '南瓜', 'Pumpkin', '蔬菜'],
  ['greens', '青菜', 'Greens', '蔬菜'],
  ['sweet-potato', '红薯', 'Sweet potato', '主食'],
  ['potato', '土豆', 'Potato', '蔬菜'],
  ['corn', '玉米', 'Corn', '主食'],
  ['pineapple', '菠萝', 'Pineapple', '水果'],
  ['apple', '苹果', 'Apple', '水果'],
  ['banana', '香蕉', 'Banana', '水果'],
  ['orange', '橙子', 'Orange', '水果'],
  ['strawberry', '草莓', 'Strawberry', '水果'],
  ['blueberry', '蓝莓', 'Berries', '水果'],
  ['watermelon', '西瓜', 'Melon', '水果'],
  ['peach', '桃子', 'Peach', '水果'],
  ['avocado', '牛油果', 'Avocado', '水果'],
  ['fruit', '水果', 'Fruit', '水果'],
  ['grapes', '葡萄', 'Grape', '水果'],
  ['pear', '梨', 'Fresh pear', '水果'],
  ['nuts', '坚果', 'Nuts', '坚果'],
  ['generic-zh', '一道菜', 'Covered bowl', '其他'],
  ['generic-en', '一份餐点', 'Covered dish', '其他'],
];

/**
 * Keeps the order of the rows, which the search for contained English names depends on. A row
 * without a taste gets false for both flags.
 */
export const 食物图标表: readonly 食物图标项[] = 各行.map(([id, 中文名, 英文名, 分组, 口味]) => ({
  id,
  中文名,
  英文名,
  分组,
  甜: 口味 === '甜',
  油辣: 口味 === '油辣',
}));

/**
 * Every expression needs the g flag, because matchAll throws a TypeError without it.
 */
type 正则表 = readonly (readonly [RegExp, 食物图标id])[];

/**
 * Checked before the kind of dish, whose rule would otherwise prefer the ending: 鱼豆腐汤 would become
 * soup and 牛肉丸面 noodles. Here the first matching row wins, wherever its match stands in the name.
 */
const 优先菜式正则表: 正则表 = [
  [/鱼豆腐|千页豆腐|冻豆腐/g, 'tofu'],
  [/鱼丸|虾丸|牛肉丸|贡丸/g, 'meatballs'],
  [/关东煮/g, 'oden'],
];

/**
 * Row order decides only when two matches cover the same characters; otherwise position does. The
 * exclusions keep one character from claiming another food: 面 does not match in 面包, nor 汤 in 汤圆. 派
 * on its own counts only at the end of the name.
 */
const 菜式正则表: 正则表 = [
  [/蛋糕|慕斯|千层|瑞士卷|提拉米苏/g, 'cake'],
  [/面包|吐司|贝果/g, 'bread'],
  [/冰淇淋|冰激凌|雪糕|圣代/g, 'ice-cream'],
  [/饼干|曲奇/g, 'cookies'],
  [/蛋挞/g, 'egg-tart'],
  [/布丁/g, 'pudding'],
  [/甜甜圈/g, 'donut'],
  [/奶茶|果茶/g, 'drink'],
  [/拿铁|咖啡|美式|摩卡/g, 'coffee'],
  [/果汁/g, 'juice'],
  [/酸奶/g, 'yogurt'],
  [/饭团/g, 'rice-ball'],
  [/月饼/g, 'mooncake'],
  [/松饼|班戟|热香饼/g, 'pancakes'],
  [/华夫/g, 'waffle'],
  [/可颂|牛角包/g, 'croissant'],
  [/刨冰|冰沙/g, 'shaved-ice'],
  [/果派|梨派|桃派|派$/g, 'pie'],
  [/馒头|花卷/g, 'steamed-bread'],
  [/包子/g, 'steamed-bun'],
  [/烧麦|烧卖/g, 'shaomai'],
  [/小笼包/g, 'xiaolongbao'],
  [/油条/g, 'youtiao'],
  [/粽子/g, 'zongzi'],
  [/汤圆|元宵/g, 'tangyuan'],
  [/春卷/g, 'spring-rolls'],
  [/方便面|泡面|拉面/g, 'ramen'],
  [/米线|米粉|河粉/g, 'rice-noodles'],
  [/意面|意大利面|通心粉/g, 'spaghetti'],
  [/面(?!包)/g, 'noodles'],
  [/炒饭/g, 'fried-rice'],
  [/咖喱饭/g, 'curry-rice'],
  [/拌饭/g, 'stone-pot-bibimbap'],
  [/饭/g, 'rice'],
  [/粥/g, 'congee'],
  [/汤(?!圆)/g, 'soup'],
  [/饺|馄饨|云吞/g, 'dumplings'],
  [/沙拉/g, 'salad'],
  [/烩|炖|煲|焖/g, 'stew'],
  [/火锅/g, 'hot-pot'],
  [/麻辣烫|香锅|冒菜/g, 'malatang'],
  [/三明治/g, 'sandwich'],
  [/汉堡/g, 'burger'],
  [/披萨|比萨/g, 'pizza'],
  [/寿司/g, 'sushi'],
];

/** 起头最早的算数，所以写成 ^.* 的行（“……饼”“……汁”）压得过前面的原料。 */
const 中文食材表: 正则表 = [
  [/^.*汁$/g, 'juice'],
  [/^.*茶$/g, 'tea'],
  [/^.*[红萄]酒$/g, 'wine'],
  [/^.*酒$/g, 'beer'],
  [/^.*糖$/g, 'candy'],
  [/^.*[饼馍]$|煎饼/g, 'flatbread'],
  [/^.*包$|生煎/g, 'steamed-bun'],
  [/^.*(?:蛋白|奶)粉$/g, 'milk'],
  [/^.*粉$|凉皮|粉丝/g, 'rice-noodles'],
  [/^.*粽$/g, 'zongzi'],
  [/^.*串$|烧烤|烤肉/g, 'skewers'],
  [/^.*丸子?$|狮子头/g, 'meatballs'],
  [/^.*(?:肉丝|肉片|炒肉)$|回锅肉|里脊|地三鲜|青椒|猪|肉/g, 'stir-fry'],
  [/(?:番茄|西红柿)炒?鸡?蛋/g, 'tomato-egg'],
  [/锅贴|抄手/g, 'dumplings'],
  [/毛血旺|串串|干锅/g, 'malatang'],
  [/咖喱/g, 'curry-rice'],
  [/炸鸡|鸡排|鸡块|鸡米花/g, 'fried-chicken'],
  [/鸡丁|辣子鸡/g, 'kung-pao'],
  [/五花|东坡肉|扣肉|叉烧|卤肉|猪蹄|肘子/g, 'braised-pork'],
  [/排骨|[小大羊猪]排/g, 'ribs'],
  [/牛排/g, 'steak'],
  [/[香腊烤]肠|火腿|培根|热狗/g, 'sausage'],
  [/牛奶|鲜奶|羊奶|燕麦奶/g, 'milk'],
  [/奶酪|芝士/g, 'cheese'],
  [/[鸡鸭]?蛋|茶叶蛋/g, 'egg'],
  [/[牛羊]/g, 'beef'],
  [/鸡/g, 'chicken'],
  [/[鸭鹅]/g, 'duck'],
  [/虾/g, 'shrimp'],
  [/蟹/g, 'crab'],
  [/[贝蛤蚝蛏]|花甲|鲍鱼|海鲜/g, 'shellfish'],
  [/鱼|刺身/g, 'fish'],
  [/豆浆|豆奶/g, 'soy-milk'],
  [/豆腐|豆干|香干|腐竹|豆皮|豆花/g, 'tofu'],
  [/燕麦|麦片/g, 'oatmeal'],
  [/薯条/g, 'fries'],
  [/薯片|爆米花|锅巴/g, 'chips'],
  [/[红紫番]薯|地瓜|山药|芋/g, 'sweet-potato'],
  [/土豆|马铃薯/g, 'potato'],
  [/玉米/g, 'corn'],
  [/南瓜/g, 'pumpkin'],
  [/[黄丝苦冬青]瓜|西葫芦/g, 'cucumber'],
  [/番茄|西红柿|圣女果/g, 'tomato'],
  [/茄子?/g, 'eggplant'],
  [/萝卜/g, 'carrot'],
  [/[菇菌]|木耳/g, 'mushroom'],
  [/菜花|花菜|西蓝花/g, 'broccoli'],
  [/[青白菠生芹韭油包]菜|菜心|空心菜|油麦菜|娃娃菜|蔬|芥[兰蓝]|笋|藕|豆芽|豆角|[季兰毛]豆|秋葵|海带/g, 'greens'],
  [/坚果|核桃|杏仁|腰果|花生|瓜子|开心果|栗/g, 'nuts'],
  [/苹果/g, 'apple'],
  [/香蕉/g, 'banana'],
  [/[橙橘柑柚]/g, 'orange'],
  [/葡萄|提子/g, 'grapes'],
  [/草莓/g, 'strawberry'],
  [/莓|桑葚/g, 'blueberry'],
  [/[西甜蜜密]瓜/g, 'watermelon'],
  [/菠萝|凤梨/g, 'pineapple'],
  [/水果|芒果|火龙果|猕猴桃|樱桃|车厘子|荔枝|木瓜|榴莲|枣|柿子/g, 'fruit'],
  [/桃/g, 'peach'],
  [/梨/g, 'pear'],
  [/可乐$|汽水|苏打水/g, 'soda'],
];

/** 图标表的英文名管不到的别名。只认句末的整词，“salmon salad”才仍是沙拉。 */
const 英文别名: [string, 食物图标id][] = [
  ['(?:milk|bubble|boba) tea|milkshake', 'drink'],
  ['tea', 'tea'],
  ['pie', 'pie'],
  ['pear', 'pear'],
  ['oden', 'oden'],
  ['protein (?:powder|shake)|whey|milk powder', 'milk'],
  ['latte|cappuccino|espresso|americano|mocha', 'coffee'],
  ['smoothie|lemonade', 'juice'],
  ['cola', 'soda'],
  ['toast|bagel|baguette', 'bread'],
  ['soba|udon|mein', 'noodles'],
  ['pasta|macaroni|lasagna', 'spaghetti'],
  ['porridge', 'congee'],
  ['oat|cereal|granola', 'oatmeal'],
  ['wonton', 'dumplings'],
  ['wrap|burrito|taco', 'flatbread'],
  ['doughnut', 'donut'],
  ['biscuit|cracker', 'cookies'],
  ['muffin|brownie', 'cake'],
  ['(?:bass|salmon|cod|tuna|trout)(?: fillet| steak)?|sashimi', 'fish'],
  ['prawn|lobster', 'shrimp'],
  ['clam|oyster|mussel|scallop', 'shellfish'],
  ['bacon|ham|hot dog', 'sausage'],
  ['lamb|mutton', 'beef'],
  ['omelet|omelette', 'egg'],
  ['vegetable|veggie|spinach|cabbage|lettuce|bok choy|kale|green bean', 'greens'],
  ['strawberries', 'strawberry'],
  ['almond|walnut|peanut|cashew', 'nuts'],
  ['mango|kiwi|cherries', 'fruit'],
];

/**
 * Aliases join the Chinese ingredients in one table, so both compete by position. The word
 * boundary keeps tea from matching inside steamed, the optional s accepts simple plurals, and the
 * i flag is needed because the name arrives here with its capitals.
 */
const 食材正则表: 正则表 = [
  ...中文食材表,
  ...英文别名.map(([词, id]) => [new RegExp(`\\b(?:${词})s?$`, 'gi'), id] as const),
];

/** 说的是味道、做法或分量，不是主料。 */
const 去词正则 = /鱼香|糖醋|[无低少半]糖|[蚝牛鸡]油(?!果)|蟹黄|蛋黄|肉末|肉沫|茄汁|酸菜|[（(][^）)]*[）)]/g;

/**
 * 起 is the first matched character and 止 the position just after the last one.
 */
export type 匹配 = { id: 食物图标id; 起: number; 止: number };

/**
 * Collects matches row by row, so the result starts out in table order and a stable sort can use
 * that to settle ties. For 蛋炒饭 the dish table gives fried-rice at 1 to 3 and rice at 2 to 3.
 * matchAll works on a copy of the expression, so the shared ones keep no position between calls.
 */
export const 找全部匹配 = (文本: string, 表: 正则表): 匹配[] =>
  表.flatMap(([正则, id]) => [...文本.matchAll(正则)].map((处) => ({ id, 起: 处.index, 止: 处.index + 处[0].length })));

/**
 * Accepts any string and gives undefined for an id that is not in the table, so callers have to
 * handle that case.
 */
export const 按id取食物图标 = (id: string): 食物图标项 | undefined => 食物图标表.find((项) => 项.id === id);

/** 排序是稳定的：并列时靠前的行赢。 */
function 认菜式(名: string): 食物图标id | undefined {
  // In a Chinese dish name the kind of dish tends to come last, so the latest end wins: 番茄鸡蛋面 is
  // noodles. With equal ends the earlier start wins, which makes 蛋炒饭 fried-rice and not plain
  // rice.
  const [菜式] = 找全部匹配(名, 菜式正则表).sort((甲, 乙) => 乙.止 - 甲.止 || 甲.起 - 乙.起);
  // Looks for full table names inside the dish name, longest first. Names under three characters
  // are left out, since something like 牛肉 is often just an ingredient and belongs to 认食材.
  const [所含] = 食物图标表
    .filter(({ 中文名 }) => 中文名.length >= 3 && 名.includes(中文名))
    .sort((甲, 乙) => 乙.中文名.length - 甲.中文名.length);
  // The contained name wins unless a dish pattern ends after it. In 汤汁红烧肉, 汤 ends at 1 and 红烧肉 at
  // 5, so the result is braised-pork; in 红烧肉盖饭, 饭 ends at 6 and 红烧肉 at 3, so it is rice.
  if (所含 && (!菜式 || 菜式.止 <= 名.indexOf(所含.中文名) + 所含.中文名.length)) return 所含.id;
  return 菜式?.id;
}

function 认食材(名: string): 食物图标id | undefined {
  // Flavour words go first, or 鱼香茄子 would count as fish. If nothing remains, as with 蟹黄, the full
  // name is used instead.
  const 主料 = 名.replace(去词正则, '').trim() || 名;
  // The earliest start wins, then the longest match: in 鸡蛋灌饼 both 鸡蛋 and the whole-name pattern
  // for 饼 start at 0, and the longer one gives flatbread. In 乳清蛋白粉 two patterns cover the whole
  // name, so the earlier row decides and the result is milk.
  return 找全部匹配(主料, 食材正则表).sort((甲, 乙) => 甲.起 - 乙.起 || 乙.止 - 甲.止)[0]?.id;
}

/**
 * Never comes back empty-handed: a name that no step recognises gets the generic picture for the
 * interface language, not for the language of the name.
 */
export function 匹配食物图标(菜名: string): 食物图标id {
  const 名 = 菜名.trim();
  const 小写 = 名.toLowerCase();
  // Each step runs only if those before it found nothing. "Apple pie" stops at the aliases with
  // pie, before the containment step could find Apple. "Beef and tomato rice" matches no alias and
  // reaches that step, where Rice stands above Beef and Tomato in the table and wins.
  return (
    食物图标表.find(({ 中文名, 英文名 }) => 中文名 === 名 || 英文名.toLowerCase() === 小写)?.id ??
    找全部匹配(名, 优先菜式正则表)[0]?.id ??
    认菜式(名) ??
    认食材(名) ??
    食物图标表.find(({ 英文名 }) => 小写.includes(英文名.toLowerCase()))?.id ??
    (获得当前语言() === 'zh-CN' ? 'generic-zh' : 'generic-en')
  );
}
