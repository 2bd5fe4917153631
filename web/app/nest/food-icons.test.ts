/*
 * Tests the icon chosen for dish names in both languages, and the table behind it. Many examples
 * contain several foods at once, so they pin down which one wins; changing the order of a rule may
 * break a name that looks unrelated.
 */
import { expect, test } from 'vitest';
import { 列出素材 } from '../../toolkit/assets';
import { 获得当前语言 } from '../../toolkit/contracts/language';
import { 匹配食物图标, 食物图标表 } from './food-icons';

// biome-ignore format: 一行一类规则
const 例子 = {
  鱼豆腐汤: 'tofu', 牛肉丸面: 'meatballs',
  番茄鸡蛋面: 'noodles', 面包片: 'bread', 红豆汤圆: 'tangyuan', 苹果派: 'pie', 青椒派: 'pie', 蛋炒饭: 'fried-rice',
  红烧肉盖饭: 'rice', 汤汁红烧肉: 'braised-pork', 蒜蓉西兰花: 'broccoli',
  清蒸鲈鱼: 'fish', 鱼香茄子: 'eggplant', 糖醋排骨: 'ribs', 西红柿炒鸡蛋: 'tomato-egg', 水煮蛋: 'egg', 鸡蛋灌饼: 'flatbread',
  乳清蛋白粉: 'milk', 螺蛳粉: 'rice-noodles', 无糖豆浆: 'soy-milk', 蒸红薯: 'sweet-potato', 凉拌黄瓜: 'cucumber', 鱼香肉丝: 'stir-fry', 蚝油生菜: 'greens', 可乐鸡翅: 'chicken',
  ' STEAK ': 'steak', 'Grilled steak': 'steak', 'Roasted eggplant': 'eggplant', 'Pineapple slices': 'pineapple',
  'A piece of chicken': 'chicken', 'Shrimp fried rice': 'fried-rice', 'Steamed sea bass': 'fish', 'Green tea': 'tea', 'Red wine': 'wine', 红酒: 'wine', 黄酒: 'beer',
  'Brown sugar milk tea': 'drink', 'Apple pie': 'pie', 'Salmon salad': 'salad', 'Oatmeal with milk': 'oatmeal',
  'Chicken soba': 'noodles', 'Tofu and mushroom soup': 'soup', 'Steamed sweet potato': 'sweet-potato',
  'Beef and tomato rice': 'rice', 'Tomato and egg noodles': 'noodles', 'Unsweetened soy milk': 'soy-milk',
};

test.each(Object.entries(例子))('%s 是 %s', (菜名, id) => {
  expect(匹配食物图标(菜名)).toBe(id);
});

test.each(['', '神秘料理', 'Steamed something'])('认不出“%s”，用界面语言的那一张', (菜名) => {
  expect(匹配食物图标(菜名)).toBe(获得当前语言() === 'zh-CN' ? 'generic-zh' : 'generic-en');
});

test('每张图有一行，没有哪个英文名被前面更短的名字挡住', () => {
  expect(食物图标表.map(({ id }) => id).sort()).toEqual(列出素材('食物').sort());
  // The added "my " prevents an exact match, so each English name has to get through the alias and
  // containment steps, where an earlier, shorter name could take it.
  expect(食物图标表.filter(({ id, 英文名 }) => 匹配食物图标(`my ${英文名}`) !== id)).toEqual([]);
});
