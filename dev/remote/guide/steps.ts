/*
 * Holds the bilingual wording for the tasks a plan can show: morning and evening skincare steps,
 * the rest-night note, daily records and the day-seven record. 当天的步骤 looks up a skincare row by 组
 * and 角色 together and takes the first match, so each pair may appear only once. A routine decides
 * which rows are used and in what order; the rows supply the text, goals and usage notes.
 */
import type { 护肤品类别 } from '../../../web/toolkit/contracts/guide-document';
import { 文, type 文本 } from '../seeds/content/bilingual';

/**
 * Translated as one object when the plan is built, so each text inside needs both languages.
 */
export type 用法 = { requirement: 文本; technique: 文本; cautions: readonly 文本[] };
export type 护肤步骤 = {
  /**
   * Names the row itself. The task id in a plan is built from the id in the draft's routine, not
   * read from here.
   */
  id: string;
  组: '早' | '晚';
  /**
   * Must equal the role written in the routine, because a step whose role finds no row is dropped
   * from the day without an error.
   */
  角色: 护肤品类别;
  /**
   * For 功效 the part before the first comma is swapped for the ingredient's name, so that text
   * needs a short opening phrase and then a comma. Without the comma the whole sentence would be
   * replaced.
   */
  内容: 文本;
  /**
   * Ids from 目标们. The plan keeps only those the draft has as goals: with just calm and even
   * chosen, am-serum is left with even.
   */
  目标: readonly string[];
  /**
   * When absent, the task's usage is left out of the saved plan.
   */
  用法?: 用法;
};

/**
 * 早晚可能有的每一步，按做的先后；功效那一步的编号和说法看它是哪一种。
 * 页面会从文字里认出睡眠、运动和饮食的记录：这里不要出现“睡、动、吃、餐”这些字。
 */
export const 护肤步骤们: readonly 护肤步骤[] = [
  {
    id: 'am-cleanse',
    组: '早',
    角色: '洁面',
    内容: 文('温和洁面，半分钟就够', 'Cleanse gently, half a minute is enough'),
    目标: ['calm'],
    用法: {
      requirement: 文('不含皂基、洗后不紧绷的洁面。', 'A soap-free cleanser that leaves no tight feeling.'),
      technique: 文('先揉出泡沫再上脸，用温水冲净。', 'Lather in your hands first, then rinse with lukewarm water.'),
      cautions: [文('早上不油的话，只用清水也可以。', 'If your skin is not oily in the morning, water alone is fine.')],
    },
  },
  { id: 'am-toner', 组: '早', 角色: '水', 内容: 文('爽肤水，轻轻拍开', 'Toner, patted in'), 目标: ['moist'] },
  {
    id: 'am-serum',
    组: '早',
    角色: '精华',
    内容: 文('精华，两滴', 'Serum, two drops'),
    目标: ['oil', 'marks', 'even'],
    用法: {
      requirement: 文('温和、用着不刺痛的精华。', 'A gentle serum that does not sting.'),
      technique: 文('点在额头、脸颊和下巴，轻轻按开。', 'Dot on forehead, cheeks and chin, then press in softly.'),
      cautions: [文('发红发热时停两天。', 'Pause for two days if your skin turns red and hot.')],
    },
  },
  {
    id: 'am-cream',
    组: '早',
    角色: '乳霜',
    内容: 文('保湿霜，薄薄一层', 'Cream, one thin layer'),
    目标: ['calm', 'moist'],
  },
  {
    id: 'am-sunscreen',
    组: '早',
    角色: '防晒',
    内容: 文('防晒，两指长的量', 'Sunscreen, two finger lengths'),
    目标: ['marks', 'even'],
    用法: {
      requirement: 文(
        'SPF30 以上，自己愿意每天涂的质地。',
        'SPF30 or more, in a texture you like enough to use daily.',
      ),
      technique: 文('分两次涂，脖子和耳朵也要。', 'Apply in two rounds, neck and ears too.'),
      cautions: [文('在户外每两小时补一次。', 'Outdoors, top up every two hours.')],
    },
  },
  {
    id: 'pm-remove',
    组: '晚',
    角色: '卸妆',
    内容: 文('卸妆，没化妆就跳过', 'Remove makeup, if you wore any'),
    目标: ['calm'],
  },
  {
    id: 'pm-cleanse',
    组: '晚',
    角色: '洁面',
    内容: 文('洁面，把防晒和一天的灰洗干净', 'Cleanse, to wash off sunscreen and the day'),
    目标: ['calm'],
  },
  { id: 'pm-toner', 组: '晚', 角色: '水', 内容: 文('爽肤水，轻轻拍开', 'Toner, patted in'), 目标: ['moist'] },
  {
    id: 'pm-active',
    组: '晚',
    角色: '功效',
    内容: 文('功效产品，薄薄一层', 'Treatment, one thin layer'),
    目标: ['oil', 'marks', 'even'],
    用法: {
      requirement: 文('从低浓度开始，一期只用一种。', 'Start with a low strength, and only one kind per plan.'),
      technique: 文(
        '脸干透再涂，薄薄一层，等十分钟再上霜。',
        'On fully dry skin, a thin layer. Wait ten minutes before the cream.',
      ),
      cautions: [
        文('第一次用，先在耳后试一点，隔天没事再上脸。', 'First time? Try a little behind your ear, then wait a day.'),
        文('当晚不再用别的功效产品。', 'No other active products that evening.'),
        文('第二天早上一定涂防晒。', 'Always wear sunscreen the next morning.'),
        文('刺痛超过一分钟就洗掉。', 'Wash it off if it stings for over a minute.'),
      ],
    },
  },
  {
    id: 'pm-mask',
    组: '晚',
    角色: '面膜',
    内容: 文('面膜，照包装上的用法', 'Mask, as the label says'),
    目标: ['calm', 'moist'],
  },
  {
    id: 'pm-serum',
    组: '晚',
    角色: '精华',
    内容: 文('精华，两滴', 'Serum, two drops'),
    目标: ['oil', 'marks', 'even'],
  },
  {
    id: 'pm-other',
    组: '晚',
    角色: '其他',
    内容: 文('其他护理，照包装上的用法', 'Extra care, as the label says'),
    目标: [],
  },
  {
    id: 'pm-cream',
    组: '晚',
    角色: '乳霜',
    内容: 文('保湿霜，干的地方多按一层', 'Cream, a second layer on dry spots'),
    目标: ['calm', 'moist'],
  },
  {
    id: 'pm-seal',
    组: '晚',
    角色: '封闭',
    内容: 文('封闭，只涂起皮的地方', 'Seal, on flaky spots only'),
    目标: ['moist'],
  },
];

/**
 * Stands apart from the list because it is no step of its own: the plan shows it under the 功效
 * role, marked 今日禁用, on the evening after a treatment night.
 */
export const 歇一晚 = 文('今晚不用功效产品，让皮肤歇一歇', 'No treatment tonight, so your skin can rest');

/** 选了哪一类，每天就记哪一样。 */
export const 记录们 = [
  { id: 'sleep', 类别: '睡眠', 内容: 文('昨晚的睡眠', 'Last night’s sleep') },
  { id: 'exercise', 类别: '运动', 内容: 文('今天的运动', 'Today’s exercise') },
  { id: 'meals', 类别: '饮食', 内容: 文('今天的三餐', 'Today’s meals') },
];

/**
 * Added on the last day only, whatever categories were chosen. Like the steps, it avoids the
 * characters the page reads as sleep, exercise or meal records.
 */
export const 第七天记录 = 文('第 7 天：看看皮肤有什么变化', 'Day 7: see how your skin has changed');
