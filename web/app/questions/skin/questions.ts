/*
 * Holds the question data: three supplementary questions, four basic ones and four picture groups,
 * each tied to one skin dimension and offering scored answers in two languages. 题 and 图 turn
 * compact arguments into the objects that the question pages render. Position in each array is the
 * question's index, so order and length matter to whoever stores progress.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { type 中英, 对, type 维度 } from './types';

/**
 * Scores should differ within one 选项组, since the pages find the earlier choice by comparing
 * scores.
 */
export type 题目 = { 维度: 维度; 问题: 中英; 选项组: { 标签: 中英; 分数: number }[] };
/**
 * Each option is a tuple of score, Chinese and English, so [2, '从来不会', 'Never'] becomes a label
 * pair with 分数 2. Options keep the order they are written in.
 */
const 题 = (维度: 维度, 问题: 中英, ...选项们: [number, string, string][]): 题目 => ({
  维度,
  问题,
  选项组: 选项们.map(([分数, 中, 英]) => ({ 标签: 对(中, 英), 分数 })),
});

/**
 * The saved-progress schema accepts indexes 0 to 2 while these are being answered, so a fourth
 * question would need that limit raised too. Display order isn't score order: the sun question
 * runs 8, 5, 2.
 */
export const 补充问卷题组 = [
  题(
    'sr',
    对('涂护肤品时，会刺痛或发热吗？', 'Do skincare products sting or burn?'),
    [2, '从来不会', 'Never'],
    [6, '偶尔会', 'Sometimes'],
    [9, '经常会', 'Often'],
  ),
  题(
    'pn',
    对('晒过太阳，皮肤通常会怎样？', 'How does your skin react to sun?'),
    [8, '很容易晒黑', 'It tans easily'],
    [5, '先发红，再变黑', 'It reddens, then tans'],
    [2, '只发红，不太变黑', 'It reddens without tanning'],
  ),
  题(
    'wt',
    对('和同龄人比，父母的皮肤看起来？', 'How does your parents’ skin look for their age?'),
    [2, '明显更年轻', 'Clearly younger'],
    [5, '差不多，或不清楚', 'About the same, or not sure'],
    [8, '更显年纪一些', 'Rather older'],
  ),
];

/**
 * Covers all four dimensions, adding od to the three above. Its last index, 3, is the highest 当前题号
 * that saved progress can hold.
 */
export const 基础问卷题组 = [
  题(
    'od',
    对('洗完脸两小时，皮肤是什么感觉？', 'How does your face feel two hours after washing?'),
    [2, '紧绷', 'Tight'],
    [5, '刚刚好', 'Comfortable'],
    [8, '泛油光', 'Shiny'],
  ),
  题(
    'sr',
    对('脸颊容易泛红吗？', 'Do your cheeks flush easily?'),
    [2, '很少', 'Rarely'],
    [6, '有时', 'Sometimes'],
    [9, '经常', 'Often'],
  ),
  题(
    'pn',
    对('痘印多久会退？', 'How long do acne marks last?'),
    [2, '几天', 'A few days'],
    [5, '一两周', 'A week or two'],
    [9, '一个月以上', 'A month or more'],
  ),
  题(
    'wt',
    对('不做表情时，看得到纹路吗？', 'Do you see lines when your face is at rest?'),
    [2, '看不到', 'None'],
    [6, '有一点', 'A few'],
    [9, '很明显', 'Clearly'],
  ),
];

/**
 * The name is typed against the 肤况 assets, so a misspelt picture fails type checking.
 */
const 图 = (名: 素材名<'肤况'>, 分数: number, 标签: 中英, 说明: 中英) => ({
  地址: 素材地址('肤况', 名),
  分数,
  标签,
  说明,
});
/** 每一组里“没事”的那张是同一张图。 */
const 平常 = 'skin-tzone-normal';

/** 顺序就是 `维度们` 的顺序。 */
export const 肤质图片题组 = [
  {
    维度: 'od',
    气泡: 对('先看看额头和鼻子', 'Start with forehead and nose'),
    提示: 对('到了中午，你的 T\u00a0区更像哪张？', 'Which looks like your T-\u2060zone by midday?'),
    图片组: [
      图('skin-tzone-dry', 2, 对('干燥', 'Dry'), 对('紧绷，会起皮', 'Tight or flaky')),
      图(平常, 4.5, 对('清爽', 'Balanced'), 对('不油也不干', 'Not oily, not dry')),
      图('skin-tzone-slightly-oily', 6.5, 对('微油', 'A little oily'), 对('有一点反光', 'A slight shine')),
      图('skin-tzone-very-oily', 9, 对('很油', 'Very oily'), 对('油光很明显', 'Clearly shiny')),
    ],
  },
  {
    维度: 'sr',
    气泡: 对('再看看两颊', 'Now your cheeks'),
    提示: 对('平时，你的脸颊更像哪张？', 'Which looks like your cheeks most days?'),
    图片组: [
      图(平常, 2, 对('不泛红', 'Calm'), 对('颜色均匀', 'Even color')),
      图('skin-cheek-slight-red', 6, 对('微微泛红', 'A bit red'), 对('冷热时会红', 'In heat or cold')),
      图('skin-cheek-very-red', 9, 对('明显泛红', 'Very red'), 对('常红，有血丝', 'Often flushed')),
    ],
  },
  {
    维度: 'pn',
    气泡: 对('再看看肤色', 'Now your skin tone'),
    提示: 对('脸上的斑点和印子有多少？', 'How many spots or marks do you see?'),
    图片组: [
      图(平常, 2, 对('几乎没有斑点', 'Hardly any marks'), 对('肤色均匀', 'Even tone')),
      图('skin-pigment-slight', 6, 对('有一些斑点', 'A few marks'), 对('零星的浅印', 'Light, scattered')),
      图('skin-pigment-heavy', 9, 对('斑点比较多', 'Many marks'), 对('成片，颜色深', 'Darker patches')),
    ],
  },
  {
    维度: 'wt',
    气泡: 对('最后一组啦', 'Last set!'),
    提示: 对('不做表情时，纹路更像哪张？', 'Which looks like your face at rest?'),
    图片组: [
      图(平常, 2, 对('紧致', 'Firm'), 对('看不到纹', 'No lines')),
      图('skin-wrinkle-slight', 6, 对('有细纹', 'Fine lines'), 对('凑近看得到', 'Seen up close')),
      图('skin-wrinkle-deep', 9, 对('纹路明显', 'Deep lines'), 对('一眼看得到', 'Easy to see')),
    ],
  },
] as const;
