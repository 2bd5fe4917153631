/*
 * Pins down how sentences turn into foods and grams, that each name in the table resolves to its
 * own row, and that long repetitive input is read quickly.
 */
import { expect, test } from 'vitest';
import { 解析食物 } from './parse';
import { 食物表 } from './table';

test.each([
  ['两个鸡蛋和半碗米饭', '鸡蛋 100, 米饭 75'],
  ['早饭8点吃了三明治，二两米饭', '三明治 180, 米饭 100'],
  ['米饭２００ｇ 鸡蛋两个', '米饭 200, 鸡蛋 100'],
  ['十二个饺子、一个半苹果', '饺子 240, 苹果 300'],
  ['三个包子一杯豆浆', '包子 240, 豆浆 250'],
  ['番茄炒蛋，1.5碗面', '番茄炒蛋 250, 面条 450'],
  ['Two eggs and half a bowl of rice.', '鸡蛋 100, 米饭 75'],
  ['2 boiled eggs, 200 g chicken breast with a glass of milk', '水煮蛋 100, 鸡胸肉 200, 牛奶 250'],
  ['eggplant at a fair price', '茄子 150'],
  ['在外面吃饭，捡了两块石头', ''],
])('%s', (句子, 应该) => {
  const 认出的 = 解析食物(句子).map(({ name, estimatedGrams }) => `${name} ${estimatedGrams}`);
  expect(认出的.join(', ')).toBe(应该);
});

test('表里的每个叫法都认得出，而且认成自己', () => {
  for (const [中文, 英文] of 食物表) {
    for (const 叫法 of `${中文}|${英文}`.split('|')) {
      expect(
        解析食物(叫法, 'en-US').map(({ name }) => name),
        叫法,
      ).toEqual([英文.split('|')[0]]);
    }
  }
});

// The five-character sentence is repeated 20,000 times to fill 100,000 characters and must give
// one food per repeat; the bare numerals give none.
test.each(['一', '一个鸡蛋，', '一 '])('十万字的“%s”也一下就读完', (一段) => {
  expect(解析食物(一段.repeat(100_000 / 一段.length)).length).toBe(一段.includes('蛋') ? 20_000 : 0);
});
