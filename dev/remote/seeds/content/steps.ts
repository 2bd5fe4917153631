/*
 * Defines the weekday rules and the ordered list of everything a day can contain, from morning
 * care to records and supplements. Each step names its product, goals and agreement by key, and
 * limits itself to certain days through the weekday lists. guide.ts reads the same steps and
 * lists, which keeps its routine and weekly schedule in agreement with them.
 */
import { type 双语内容, 文 } from './bilingual';
import type { 产品名 } from './shelf';

/**
 * Monday comes first, and the weekly schedule in guide.ts follows this order. The literal types
 * also define 星期, so a mistyped day in the lists below fails type checking.
 */
export const 星期们 = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'] as const;
export type 星期 = (typeof 星期们)[number];

export const 用酸的日子: readonly 星期[] = ['周二', '周五'];
/**
 * Each rest day is the day after an acid day: 周二 leads to 周三, 周五 to 周六. The list is written by
 * hand, so it has to be moved along with 用酸的日子, or the pm-rest text about acid last night becomes
 * untrue.
 */
export const 歇酸的日子: readonly 星期[] = ['周三', '周六'];
export const 敷面膜的日子: readonly 星期[] = ['周日'];
/**
 * Works out to 周一, 周三, 周四, 周六 and 周日. pm-serum uses it, so serum and acid never fall on the same
 * evening, even after the acid days change.
 */
const 不用酸的日子 = 星期们.filter((天) => !用酸的日子.includes(天));

export type 步骤 = {
  /**
   * Other seed code compares step ids as literals: accounts.ts looks for 'sleep', 'exercise' and
   * 'fish-oil', and plan.ts keys its sample records by 'sleep' and 'exercise'. A renamed id would
   * still compile but no longer match.
   */
  id: string;
  /**
   * Separate from 时段: vitamin-d is taken in the morning yet belongs to 补剂, so it stays out of the
   * morning routine in guide.ts, which selects by this field.
   */
  组: '早' | '晚' | '约定' | '记录' | '补剂';
  时段: '早' | '晚' | '全天';
  类别: string;
  角色?: string;
  /**
   * Stays bilingual here; a language is chosen only when 译出 runs over the content.
   */
  内容: 双语内容;
  /**
   * Absent for agreements and records, which involve no product.
   */
  产品?: 产品名;
  /**
   * Marks a step that says what to leave out. pm-rest names 酸 as the product to skip, so the
   * guide's routine must filter it out or acid would be listed a second time.
   */
  今日禁用?: true;
  /** 只在星期几；或只在计划的最后一天。 */
  只在?: readonly 星期[] | '最后一天';
  /**
   * Has to equal the id of an entry in the guide's agreements. The type is a plain string, so a
   * mismatch isn't caught by the compiler.
   */
  约定?: string;
  /**
   * Goal ids from the guide: calm, oil or marks. A step may serve several, as the serum does with
   * oil and marks.
   */
  目标?: readonly string[];
  用法?: { requirement: 双语内容; technique: 双语内容; cautions: readonly 双语内容[] };
};

/**
 * 一天里可能有的每一件事，按做的先后。
 * 页面会从文字里认出睡眠、运动和饮食的记录：别的任务里不要出现“睡、动、吃、餐”这些字。
 */
export const 步骤们: readonly 步骤[] = [
  {
    id: 'am-cleanse',
    组: '早',
    时段: '早',
    类别: '护肤',
    角色: '洁面',
    内容: 文('温和洁面，半分钟就够', 'Cleanse gently, half a minute is enough'),
    产品: '洁面',
    目标: ['calm'],
    用法: {
      requirement: 文('不含皂基、洗后不紧绷的洁面。', 'A soap-free cleanser that leaves no tight feeling.'),
      technique: 文('先揉出泡沫再上脸，用温水冲净。', 'Lather in your hands first, then rinse with lukewarm water.'),
      cautions: [文('早上不油的话，只用清水也可以。', 'If your skin is not oily in the morning, water alone is fine.')],
    },
  },
  {
    id: 'am-serum',
    组: '早',
    时段: '早',
    类别: '护肤',
    角色: '精华',
    内容: 文('烟酰胺精华，两滴', 'Niacinamide serum, two drops'),
    产品: '精华',
    目标: ['oil', 'marks'],
    用法: {
      requirement: 文('烟酰胺浓度在 5% 左右，再高容易刺痛。', 'About 5% niacinamide. Stronger ones can sting.'),
      technique: 文('点在额头、脸颊和下巴，轻轻按开。', 'Dot on forehead, cheeks and chin, then press in softly.'),
      cautions: [文('发红发热时停两天。', 'Pause for two days if your skin turns red and hot.')],
    },
  },
  {
    id: 'am-cream',
    组: '早',
    时段: '早',
    类别: '护肤',
    角色: '乳霜',
    内容: 文('保湿霜，薄薄一层', 'Cream, one thin layer'),
    产品: '乳霜',
    目标: ['calm'],
  },
  {
    id: 'am-sunscreen',
    组: '早',
    时段: '早',
    类别: '护肤',
    角色: '防晒',
    内容: 文('防晒，两指长的量', 'Sunscreen, two finger lengths'),
    产品: '防晒',
    目标: ['marks'],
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
    id: 'pm-cleanse',
    组: '晚',
    时段: '晚',
    类别: '护肤',
    角色: '洁面',
    内容: 文('把防晒和一天的灰洗干净', 'Wash off the sunscreen and the day'),
    产品: '洁面',
    目标: ['calm'],
  },
  {
    id: 'pm-acid',
    组: '晚',
    时段: '晚',
    类别: '护肤',
    角色: '功效',
    内容: 文('水杨酸，只涂 T 区', 'Salicylic acid, on the T-zone only'),
    产品: '酸',
    只在: 用酸的日子,
    目标: ['oil'],
    用法: {
      requirement: 文('2% 以内的水杨酸，凝胶或棉片都可以。', 'Salicylic acid up to 2%, as a gel or pads.'),
      technique: 文(
        '脸干透再涂，薄薄一层，等十分钟再上霜。',
        'On fully dry skin, a thin layer. Wait ten minutes before the cream.',
      ),
      cautions: [
        文('当晚不再用别的功效产品。', 'No other active products that evening.'),
        文('刺痛超过一分钟就洗掉。', 'Wash it off if it stings for over a minute.'),
      ],
    },
  },
  {
    id: 'pm-rest',
    组: '晚',
    时段: '晚',
    类别: '护肤',
    角色: '功效',
    内容: 文('昨晚用过酸，今晚让皮肤歇一歇', 'Acid last night, so your skin rests tonight'),
    产品: '酸',
    今日禁用: true,
    只在: 歇酸的日子,
    目标: ['calm'],
  },
  {
    id: 'pm-mask',
    组: '晚',
    时段: '晚',
    类别: '护肤',
    角色: '面膜',
    内容: 文('舒缓面膜，十五分钟', 'Soothing mask, fifteen minutes'),
    产品: '面膜',
    只在: 敷面膜的日子,
    目标: ['calm'],
  },
  {
    id: 'pm-serum',
    组: '晚',
    时段: '晚',
    类别: '护肤',
    角色: '精华',
    内容: 文('烟酰胺精华，两滴', 'Niacinamide serum, two drops'),
    产品: '精华',
    只在: 不用酸的日子,
    目标: ['oil', 'marks'],
  },
  {
    id: 'pm-cream',
    组: '晚',
    时段: '晚',
    类别: '护肤',
    角色: '乳霜',
    内容: 文('保湿霜，干的地方多按一层', 'Cream, a second layer on dry spots'),
    产品: '乳霜',
    目标: ['calm'],
  },
  {
    id: 'hands-off',
    组: '约定',
    时段: '全天',
    类别: '护肤',
    内容: 文('手不碰脸，也不挤痘', 'Hands off your face, no squeezing'),
    约定: 'hands-off',
    目标: ['marks'],
  },
  {
    id: 'pillowcase',
    组: '约定',
    时段: '全天',
    类别: '护肤',
    内容: 文('这周换过一次枕巾', 'Changed the pillowcase this week'),
    约定: 'pillowcase',
    只在: '最后一天',
    目标: ['calm'],
  },
  { id: 'sleep', 组: '记录', 时段: '全天', 类别: '睡眠', 内容: 文('昨晚的睡眠', 'Last night’s sleep') },
  { id: 'exercise', 组: '记录', 时段: '全天', 类别: '运动', 内容: 文('今天的运动', 'Today’s exercise') },
  { id: 'meals', 组: '记录', 时段: '全天', 类别: '饮食', 内容: 文('今天的三餐', 'Today’s meals') },
  {
    id: 'skin-record',
    组: '记录',
    时段: '全天',
    类别: '肤质记录',
    内容: 文('第 7 天：看看皮肤有什么变化', 'Day 7: see how your skin has changed'),
    只在: '最后一天',
  },
  {
    id: 'vitamin-d',
    组: '补剂',
    时段: '早',
    类别: '补剂',
    角色: '补剂',
    内容: 文('维生素 D3，一粒', 'Vitamin D3, one softgel'),
    产品: '维生素',
  },
  {
    id: 'fish-oil',
    组: '补剂',
    时段: '晚',
    类别: '补剂',
    角色: '补剂',
    内容: 文('鱼油，一粒', 'Fish oil, one softgel'),
    产品: '鱼油',
  },
];
