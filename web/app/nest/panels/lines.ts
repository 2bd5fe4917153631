/*
 * Holds the pet's lines as Chinese and English pairs and returns one as a string through 双语. Full
 * and spoiled lines are drawn at random, feeding lines follow a counter kept by the caller, and
 * group lines are looked up by food group.
 */
import { 双语 } from '../../../toolkit/texts';
import type { 文案对 } from '../../../toolkit/texts/pair';
import type { 食物分组 } from '../food-icons';

const 吃饱话: 文案对[] = [
  ['吃不下啦', "I'm stuffed"],
  ['肚子圆滚滚的，装不下了', 'My tummy is full, no more room'],
  ['留着明天……啊不对，明天会坏的', "Maybe later... oh wait, it'll go bad"],
];

const 变质话: 文案对[] = [
  ['这个放了一天，变质啦，不能吃了', "This sat for a day. It's spoiled, can't eat it"],
  ['坏掉了，帮我扔掉好不好', 'It went bad... can you throw it away for me?'],
  ['闻起来怪怪的，我不吃', "Smells weird. I won't eat it"],
];

const 喂食话: 文案对[] = [
  ['和你吃一样的，真好', 'I love eating what you eat'],
  ['啊呜，好吃！', 'Nom. So good!'],
  ['肚子暖暖的', 'My tummy feels all warm'],
  ['谢谢你记得我', 'Thanks for thinking of me'],
  ['嚼嚼嚼……一点都没剩', 'Munch, munch... all gone'],
];

/**
 * A group may be left out: 取分组话 then returns undefined and the caller falls back to a feeding
 * line.
 */
const 分组话: Partial<Record<食物分组, 文案对>> = {
  主食: ['主食给我力气，掺点粗粮更耐饿', 'Staples keep me going. Whole grains last longer'],
  肉类: ['有蛋白质，皮肤才有材料修补自己', 'Protein is what skin repairs itself with'],
  水产: ['鱼虾真鲜', 'So fresh!'],
  蛋奶: ['蛋和奶，蛋白质和钙都有啦', 'Eggs and dairy bring protein and calcium'],
  豆类: ['是豆子亲戚！植物蛋白满满', 'A fellow bean! Full of plant protein'],
  蔬菜: ['蔬菜的颜色越多，营养越全', 'The more colors of veg, the better'],
  水果: ['水果有维 C，整个吃比榨汁好', 'Fruit has vitamin C. Whole beats juiced'],
  坚果: ['坚果有维 E，一小把刚刚好', 'Nuts have vitamin E. A handful is plenty'],
  汤锅: ['热乎乎的！汤有点咸，记得喝水', 'Nice and warm! Broth is salty, so sip some water'],
  快餐: ['好香！下一顿加点蔬菜吧', 'Tasty! Let’s add some greens next time'],
  甜点: ['甜甜的，偶尔来一点就很开心', 'So sweet. A little now and then is lovely'],
  饮品: ['好喝！白水也别忘了哦', 'Yum! Don’t forget plain water too'],
};

/**
 * The remainder wraps the counter: with five lines, 5 gives index 0 and 6 gives index 1. Lists
 * need at least one pair, or there is nothing to spread.
 */
const 第几句 = (话们: 文案对[], 序: number) => 双语(...(话们[序 % 话们.length] as 文案对));
/**
 * The same line can come up twice running.
 */
const 随便一句 = (话们: 文案对[]) => 第几句(话们, Math.floor(Math.random() * 话们.length));

export const 取吃饱话 = (): string => 随便一句(吃饱话);
export const 取变质话 = (): string => 随便一句(变质话);
export const 取喂食话 = (序: number): string => 第几句(喂食话, 序);

export function 取分组话(分组: 食物分组): string | undefined {
  const 句 = 分组话[分组];
  return 句 && 双语(...句);
}
