/*
 * Builds a complete skin guide as one JSON object from the shared steps and products plus fixed
 * bilingual prose. Routine, weekly schedule and product verdicts are derived from the lists in
 * steps.ts and shelf.ts, so a change there shows up here; causes, goals, agreements and advice are
 * written out by hand. Everything is assembled in both languages first and reduced to the
 * requested one at the very end.
 */
import type { JSON对象 } from '../../../../web/toolkit/contracts/envelope';
import type { 语言 } from '../../../../web/toolkit/contracts/language';
import { 文, 译出 } from './bilingual';
import { 产品们, type 产品名 } from './shelf';
import { 敷面膜的日子, 星期们, 步骤们, 用酸的日子 } from './steps';

export type 说明书选项 = {
  语言: 语言;
  /**
   * Above 1 the guide gains changesFromLast. For the first period that member is undefined, and 译出
   * removes it.
   */
  期数: number;
  /**
   * Also used as the date of both entries in sources, besides periodStart.
   */
  开始日期: string;
  /**
   * Taken as given and not computed from the start, so the caller has to keep the two dates
   * consistent.
   */
  结束日期: string;
  /**
   * Fills both createdAt and acceptedAt, so the guide counts as accepted the moment it is created.
   */
  时间: number;
  /**
   * Called again at every mention of a product: 洁面 is looked up for the morning, the evening and
   * the verdicts. It must return the same id for the same name each time, or the sections would
   * point at different products.
   */
  产品编号: (产品: 产品名) => string;
  任务资料: JSON对象;
};

/**
 * Computed once at load, as it depends only on the weekday lists. Product names are kept here
 * instead of ids, because ids are known only once 创建示例说明书 receives 产品编号.
 */
const 每日安排 = 星期们.map((day) => {
  // Acid is tested first, so a day put in both lists would show acid and lose its mask. With the
  // present lists 周二 and 周五 get 酸, 周日 gets 面膜, and the other four days have no product.
  const [slot, 产品]: [string, 产品名?] = 用酸的日子.includes(day)
    ? ['酸', '酸']
    : 敷面膜的日子.includes(day)
      ? ['面膜', '面膜']
      : [''];
  return { day, slot, 产品 };
});

/** 一份写全了的皮肤说明书：油性、偶尔发红、下巴长痘的人。 */
export function 创建示例说明书(选项: 说明书选项): JSON对象 {
  const { 语言, 期数, 开始日期, 结束日期, 时间, 产品编号, 任务资料 } = 选项;
  // Keeps the order of 步骤们 and leaves out steps marked 今日禁用, so the evening runs pm-cleanse,
  // pm-acid, pm-mask, pm-serum, pm-cream without pm-rest. onlyOnDays takes weekday lists only; the
  // text value '最后一天' becomes undefined and the member disappears in 译出, as do the asset fields of
  // a step without a product.
  const 流程 = (组: '早' | '晚') =>
    步骤们
      .filter((步骤) => 步骤.组 === 组 && !步骤.今日禁用)
      .map(({ id, 角色, 产品, 只在 }) => ({
        id,
        role: 角色,
        assetId: 产品 && 产品编号(产品),
        assetName: 产品 && 产品们[产品].name,
        onlyOnDays: Array.isArray(只在) ? 只在 : undefined,
      }));
  // Supplements are left out here because they have their own hand-written section below. The six
  // skincare products that remain each get a verdict: 减频 for 酸, 备用 for 面膜, 主力 for the other four.
  const 护肤品 = (Object.keys(产品们) as 产品名[]).filter((名) => 产品们[名].type === 'skincare');
  // Only values made with 文 change with the language; plain strings such as '护肤' or '减频' come out
  // the same in both. Several ids are repeated elsewhere as literals and have to change together:
  // the goals calm, oil and marks appear in the 目标 of the steps, in goalIds below and in the
  // review answers in accounts.ts, and the agreements hands-off and pillowcase appear in the 约定 of
  // the steps.
  const 内容 = {
    schemaVersion: 1,
    language: 语言,
    periodNumber: 期数,
    status: 'accepted',
    createdAt: 时间,
    acceptedAt: 时间,
    periodStart: 开始日期,
    periodEnd: 结束日期,
    periodTitle: 文('先稳住，再控油', 'Steady first, then less shine'),
    headline: 文('皮肤不缺产品，缺的是休息', 'Your skin does not need more products. It needs rest.'),
    mainline: 文('少而稳的早晚流程，每周两晚用酸。', 'A short, steady routine, with acid on two evenings a week.'),
    causesSummary: 文(
      '出油多，屏障有点薄，换产品太勤。',
      'Plenty of oil, a slightly thin barrier, products changed too often.',
    ),
    concerns: ['痘痘', '出油'],
    base: { coreId: 'oily-sensitive', coreVersion: 1, overlayIds: ['acne'] },
    mode: 'full',
    categories: ['护肤', '饮食', '运动', '睡眠', '补剂'],
    situation: 文(
      'T 区中午就泛油，脸颊换季时发红，下巴每月长两三颗痘。',
      'Your T-zone shines by noon, your cheeks redden when the season turns, and two or three spots appear on your chin each month.',
    ),
    situationExtra: [
      文('洗完脸紧绷，说明清洁可以再轻一点。', 'Skin feels tight after washing, so cleansing can be lighter.'),
    ],
    sources: [
      { label: 文('肤质测试', 'Skin test'), date: 开始日期 },
      { label: 文('你的护肤品', 'Your products'), date: 开始日期 },
    ],
    causes: [
      {
        title: 文('洗得太干净', 'Washing too much'),
        text: 文('油被洗光后，皮肤会补上更多。', 'When all the oil is washed away, skin makes up for it with more.'),
        basis: 文('你说洗完脸会紧绷', 'You said your skin feels tight after washing'),
      },
      {
        title: 文('毛孔里有旧角质', 'Old cells in the pores'),
        text: 文('角质堵住出口，油出不来，就成了痘。', 'Old cells block the way out, and trapped oil becomes a spot.'),
        basis: 文('痘痘集中在下巴和额头', 'Your spots sit on the chin and forehead'),
      },
      {
        title: 文('晚上休息得晚', 'Late nights'),
        text: 文('熬夜的第二天，出油和发红都会更明显。', 'After a late night, both shine and redness show more.'),
        basis: 文('你常在十二点以后才躺下', 'You often lie down after midnight'),
      },
    ],
    goals: [
      {
        id: 'calm',
        text: 文('洗完脸不再紧绷', 'No tight feeling after washing'),
        measure: 文('七天里有五天舒服', 'Comfortable on five of seven days'),
      },
      {
        id: 'oil',
        text: 文('中午少泛一点油', 'Less shine at noon'),
        measure: 文('吸油纸从两张减到一张', 'One blotting paper instead of two'),
      },
      {
        id: 'marks',
        text: 文('痘印不再变深', 'Marks stop getting darker'),
        measure: 文('第 7 天和第 1 天的照片对比', 'Compare the photos of day 7 and day 1'),
      },
    ],
    routine: { morning: 流程('早'), evening: 流程('晚') },
    weekSchedule: 每日安排.map(({ day, slot, 产品 }) => ({ day, slot, assetId: 产品 && 产品编号(产品) })),
    alternation: 文(
      '周二和周五晚上用水杨酸，第二晚只保湿；周日敷一次面膜。',
      'Use salicylic acid on Tuesday and Friday evenings and only moisturize the next night. Sunday is for the mask.',
    ),
    assetVerdicts: 护肤品.map((名) => ({
      assetId: 产品编号(名),
      name: 产品们[名].name,
      role: 产品们[名].role,
      verdict: 名 === '酸' ? '减频' : 名 === '面膜' ? '备用' : '主力',
    })),
    unknown: [],
    needs: [],
    missingSlots: [],
    ingredientNotes: [
      {
        name: 文('水杨酸', 'Salicylic acid'),
        note: 文(
          '能进到毛孔里松动旧角质，用多了会干。',
          'It loosens old cells inside the pores. Too much dries the skin.',
        ),
        relatedAssetIds: [产品编号('酸')],
      },
      {
        name: 文('烟酰胺', 'Niacinamide'),
        note: 文('控油，也让痘印慢慢变淡。', 'It keeps oil down and slowly fades marks.'),
        relatedAssetIds: [产品编号('精华')],
      },
      {
        name: 文('神经酰胺', 'Ceramides'),
        note: 文(
          '皮肤自己就有的油脂，补上后不容易发红。',
          'Lipids your skin already has. Topping them up means less redness.',
        ),
        relatedAssetIds: [产品编号('乳霜')],
      },
    ],
    agreements: [
      {
        id: 'hands-off',
        text: 文('手不碰脸，也不挤痘', 'Hands off your face, no squeezing'),
        basis: 文('挤过的地方最容易留印', 'Squeezed spots leave the longest marks'),
        category: '护肤',
        unit: '每天',
      },
      {
        id: 'pillowcase',
        text: 文('每周换一次枕巾', 'Change the pillowcase once a week'),
        basis: 文('脸颊每晚都贴着它', 'Your cheeks rest on it every night'),
        category: '护肤',
        unit: '每周',
      },
    ],
    lifestyle: [
      {
        category: '饮食',
        text: 文('下午的奶茶换成无糖茶', 'Swap the afternoon milk tea for unsweetened tea'),
        goalIds: ['oil'],
        basis: 文('甜的喝多了，出油会更明显', 'Sugary drinks can make skin oilier'),
      },
      { category: '运动', text: 文('晚饭后散步二十分钟', 'Walk for twenty minutes after dinner'), goalIds: ['calm'] },
      {
        category: '睡眠',
        text: 文('十一点半前放下手机', 'Put the phone away by half past eleven'),
        goalIds: ['calm', 'oil'],
      },
    ],
    supplements: [
      {
        assetId: 产品编号('维生素'),
        name: 产品们.维生素.name,
        timing: '早',
        note: 文('冬天晒太阳少，可以继续。', 'Little sun in winter, so keep taking it.'),
      },
      {
        assetId: 产品编号('鱼油'),
        name: 产品们.鱼油.name,
        timing: '随餐',
        note: 文('和饭一起，不容易反味。', 'With food it sits better.'),
      },
    ],
    cautions: {
      emergency: [
        文(
          '大面积红肿或水疱：用清水冲洗，马上停用所有产品。',
          'Widespread swelling or blisters: rinse with water and stop every product at once.',
        ),
      ],
      stop: [文('刺痛超过一分钟，或第二天还在发红。', 'Stinging for over a minute, or redness the next day.')],
      hospital: [
        文('三天没有好转，或痘痘又深又痛。', 'No better after three days, or spots that are deep and painful.'),
      ],
    },
    expectations: [
      文('第 3 天：洗完脸更舒服。', 'Day 3: your skin feels better after washing.'),
      文('第 7 天：中午的油会少一点；痘印要更久。', 'Day 7: a little less shine at noon. Marks take longer.'),
    ],
    prerequisites: 文(
      '皮肤没有破口，最近两周没有刷酸或做过医美。',
      'No broken skin, and no peel or clinic treatment in the last two weeks.',
    ),
    changesFromLast:
      期数 > 1 ? [文('面膜从每周两次减到一次。', 'The mask goes from twice to once a week.')] : undefined,
    glossary: [
      {
        term: 文('屏障', 'barrier'),
        explanation: 文(
          '皮肤最外面的一层，留住水分，挡住刺激。',
          'The outermost layer of skin. It keeps water in and irritants out.',
        ),
        sections: ['causes', 'expectations'],
      },
    ],
  };
  // taskMeta is added after translation, so the caller's data goes in as it came, without being
  // walked or having members removed.
  return { ...(译出(内容, 语言) as JSON对象), taskMeta: 任务资料 };
}
