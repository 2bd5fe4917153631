/*
 * Checks bubble placement, line counting and the choice of lines as plain functions, without a
 * page. Random numbers come from a seeded source, so the runs of 300 and 60 picks can be repeated.
 */
import { expect, test } from 'vitest';
import { 种子随机 } from '../../scene/math';
import { 估算行数, 气泡台词 } from './lines';
import { 找位置, type 矩形 } from './placement';

// 不受挡时，气泡占着 [160, 132, 240, 174]。
test.each<[string, 矩形[], number, object]>([
  ['边碰边不算挡着', [[0, 174, 400, 180]], 0, { 偏移x: 0, 抬高: 0, 在下方: false }],
  ['抬高 12 比挪 24 省', [[160, 170, 170, 174]], 0, { 偏移x: 0, 抬高: 12 }],
  ['左右都行时先往右', [[199, 0, 201, 174]], 0, { 偏移x: 48, 抬高: 0 }],
  ['头上没地方才去脚下', [], 133, { 偏移x: 0, 抬高: 0, 在下方: true }],
  ['哪里都不行', [[0, 0, 400, 900]], 0, { 有效: false, 在下方: false }],
])('找位置：%s', (_, 障碍, 顶部限位, 预期) => {
  // The top of the box is 200 - 26 - 42 = 132, so a limit of 133 rules out every place above the
  // head and leaves 230 + 26 = 256 below.
  const 位置 = 找位置({ 云宽: 80, 云高: 42 }, { x: 200, 头: 200, 脚: 230 }, 障碍, { 层宽: 400, 顶部限位 });
  expect(位置).toMatchObject({ 有效: true, ...预期 });
});

test.each([
  [' \n', 0],
  ['一二三四五', 1],
  ['一二三四五六', 2],
  ['ab  cd', 1],
  ['abc de', 2],
  ['a abcdefghijk', 4],
])('估算行数：%j 是 %i 行', (文字, 行数) => {
  // 52 leaves 50 usable and each character is 10 wide, so five fit on a line.
  expect(估算行数(文字, 52, (片) => 片.length * 10)).toBe(行数);
});

function 说很多句(语言: 'zh' | 'en', 记忆们: [内容: string, 分类: string][]): string[] {
  const 台词 = new 气泡台词(语言, [], 种子随机(1));
  台词.设置记忆(记忆们.map(([内容, 分类]) => ({ 内容, 分类 })));
  return Array.from({ length: 300 }, (_, 序) => 台词.选文字(序 % 2 ? 'rose' : 'pearl', (句) => 句.length < 40));
}

test.each([
  ['zh', '偏好：爱吃草莓。', '偏好', '我记得：爱吃草莓'],
  ['en', 'Saves $& a week', '习惯', 'Noted: Saves $& a week'],
] as const)('记忆说成一句话：%s %s', (语言, 内容, 分类, 预期) => {
  expect(说很多句(语言, [[内容, 分类]])).toContain(预期);
});

test.each([
  ['zh', '脸颊容易红', '困扰'],
  ['zh', '在准备考试', '最近'],
  ['zh', '过敏信息：花粉', '偏好'],
  ['zh', '每晚吃避孕药', '习惯'],
  ['zh', '经期爱吃甜的', '偏好'],
  ['en', 'No wine while pregnant', '习惯'],
  ['en', '爱吃草莓', '偏好'],
  ['en', 'Likes very long walks along the river after work', '偏好'],
] as const)('这条记忆从不出现：%s %s', (语言, 内容, 分类) => {
  // Sets are compared, not sequences, because a usable but overlong memory still draws a random
  // number and can shift the order.
  expect(new Set(说很多句(语言, [[内容, 分类]]))).toEqual(new Set(说很多句(语言, [])));
});

test('还有别的可说，就不重复最近的八句', () => {
  const 台词 = new 气泡台词('zh', ['甲', '乙'], 种子随机(2));
  const 各句 = Array.from({ length: 60 }, () => 台词.选文字('rose', () => true));
  expect(各句.filter((句, 序) => 各句.slice(Math.max(0, 序 - 8), 序).includes(句))).toEqual([]);
});
