/*
 * Holds the rules and bilingual texts from which a guide is put together, as plain data with
 * almost no logic. Concerns and skin type letters map to a small set of traits, and rows carrying
 * a 当 apply to people with that trait. Further tables recognise steps, ingredients, allergens and
 * supplements by pattern, and fix the weekly nights. Ids tie the tables to the rest: goal ids are
 * named by the skincare steps, and agreement ids become task ids that the review counts. Renaming
 * one here without the other side breaks the link without an error.
 */
import type { 成分分类 } from '../../../web/app/diet/shelf/ingredient-categories';
import type { 护肤品类别, 排表格名们, 星期 } from '../../../web/toolkit/contracts/guide-document';
import { 文, type 文本 } from '../seeds/content/bilingual';

/** 写说明书的全部规则。建议都很平常，宁可少做。 */

export type 特征 = '油' | '干' | '敏' | '痘' | '斑' | '纹' | '晚睡' | '熬夜' | '少动';
/** 不写 `当` 的，人人都有。 */
type 规则 = { 当?: 特征 };

/**
 * Several concerns can lead to one trait: 出油, 毛孔粗大 and 黑头 all give 油, so a list of concerns may
 * yield duplicates. A concern not listed gives undefined, although the type promises a 特征. 晚睡, 熬夜
 * and 少动 come neither from here nor from the skin type letters.
 */
export const 困扰的特征: Record<string, 特征> = {
  ...{ 出油: '油', 毛孔粗大: '油', 黑头: '油', 痘痘: '痘', 闭口粉刺: '痘', 痘印: '痘' },
  ...{ 干燥脱皮: '干', 敏感泛红: '敏', 暗沉: '斑', 色斑晒斑: '斑', 肤色不均: '斑' },
  ...{ 细纹: '纹', 松弛: '纹', 眼纹: '纹' },
};
/**
 * Letters are looked up one at a time. OSPW gives 油, 敏, 斑 and 纹, while DRNT gives only 干, because
 * R, N and T have no entry. T is missing from the next table too, so nothing there speaks against
 * a 纹 that comes from a chosen concern.
 */
export const 肤质字母的特征: Record<string, 特征> = { O: '油', D: '干', S: '敏', P: '斑', W: '纹' };
/** 皮肤是什么样，测试说了算；选的困扰只说想改善什么。 */
export const 肤质字母不认的特征: Record<string, 特征> = { O: '干', D: '油', R: '敏', N: '斑' };

/**
 * The last row has no 当, so even someone without a single trait has one sentence that fits.
 */
export const 情况们: (规则 & { text: 文本 })[] = [
  {
    当: '油',
    text: 文('你的皮肤出油偏多，T 区到中午容易泛油。', 'Your skin runs oily, and your T-zone tends to shine by noon.'),
  },
  { 当: '干', text: 文('你的皮肤偏干，洗完脸容易紧绷。', 'Your skin runs dry and can feel tight after washing.') },
  {
    当: '痘',
    text: 文('痘痘和它留下的印子，是你眼下在意的事。', 'Spots, and the marks they leave, are on your mind.'),
  },
  {
    当: '敏',
    text: 文(
      '屏障比较薄，换季或换产品时容易发红。',
      'Your barrier is on the thin side, so new seasons or products can bring redness.',
    ),
  },
  { 当: '斑', text: 文('晒过以后，颜色容易留下来。', 'Color tends to linger after time in the sun.') },
  { 当: '纹', text: 文('缺水的时候，细纹会更明显。', 'Fine lines show more when your skin is short of water.') },
  { text: 文('这一期先把每天的节奏固定下来。', 'This week is about settling into a daily rhythm.') },
];

/**
 * The row without 当 has to stay last: it fits everyone, and a lookup taking the first fit would
 * never get past it. For someone with both 油 and 干, the 油 row comes first.
 */
export const 主线们: (规则 & { id: string; 标题: 文本; 一句话: 文本 })[] = [
  {
    当: '油',
    id: 'oily',
    标题: 文('先稳住，再控油', 'Steady first, then less shine'),
    一句话: 文('少一点折腾，多一点休息', 'Less fuss, more rest'),
  },
  {
    当: '干',
    id: 'dry',
    标题: 文('先把水留住', 'Hold on to moisture'),
    一句话: 文('少洗一点，多留一点', 'Wash less away, keep more in'),
  },
  {
    id: 'steady',
    标题: 文('把节奏固定下来', 'Find your rhythm'),
    一句话: 文('每天做一点，比偶尔做很多管用', 'A little every day beats a lot now and then'),
  },
];
/**
 * Kept outside 主线们 because no trait leads to it. It has the same fields as those rows, so it can
 * take the place of one.
 */
export const 基础主线 = {
  id: 'basic',
  标题: 文('只做基础三步', 'Just the three basics'),
  一句话: 文('这段时间，简单就是最好的照顾', 'For now, simple is the best care'),
};

/**
 * Each basis has to be true of every way its trait can arise. 油, 干 and 敏 can come from the skin
 * test or from a concern, so both are named; 痘 has no skin type letter, so its basis names the
 * concerns alone. A new source for a trait means checking this text as well.
 */
export const 原因们: (规则 & { title: 文本; text: 文本; basis: 文本 })[] = [
  {
    当: '油',
    title: 文('油脂分泌旺', 'Busy oil glands'),
    text: 文(
      '皮脂多是天生的；洗得太用力，只会又干又油。',
      'Some skin simply makes more sebum. Scrubbing it away leaves it tight, and still oily.',
    ),
    basis: 文('肤质测试和你选的困扰', 'your skin test and concerns'),
  },
  {
    当: '干',
    title: 文('水分留不住', 'Moisture slips away'),
    text: 文(
      '皮脂少，屏障的缝隙就多，水分跑得快。',
      'With little sebum the barrier has more gaps, and water leaves quickly.',
    ),
    basis: 文('肤质测试和你选的困扰', 'your skin test and concerns'),
  },
  {
    当: '痘',
    title: 文('毛孔里有旧角质', 'Old cells in the pores'),
    text: 文('角质堵住出口，油出不来，就成了痘。', 'Old cells block the way out, and trapped oil becomes a spot.'),
    basis: 文('你选的困扰', 'the concerns you picked'),
  },
  {
    当: '敏',
    title: 文('屏障有点薄', 'A thin barrier'),
    text: 文(
      '屏障薄的时候，冷热和香精都更容易引起发红。',
      'When the barrier is thin, heat, cold and fragrance bring redness more easily.',
    ),
    basis: 文('肤质测试和你选的困扰', 'your skin test and concerns'),
  },
  {
    当: '熬夜',
    title: 文('晚上休息得晚', 'Late nights'),
    text: 文('熬夜的第二天，出油和发红都会更明显。', 'After a late night, both shine and redness show more.'),
    basis: 文('你常在十二点以后才躺下', 'you often go to bed after midnight'),
  },
  {
    title: 文('每天都在晒', 'Everyday sun'),
    text: 文('紫外线阴天也有，会让印子和斑留得更久。', 'UV is there on cloudy days too, and makes marks stay longer.'),
    basis: 文('对每种肤质都成立', 'what holds for every skin type'),
  },
];

/**
 * The ids calm, oil, moist, marks and even are the ones listed in 目标 of the skincare steps. A step
 * pointing to an id the draft lacks simply loses that goal. calm and even carry no 当, so they suit
 * everyone.
 */
export const 目标们: (规则 & { id: string; text: 文本; measure: 文本 })[] = [
  {
    id: 'calm',
    text: 文('洗完脸不再紧绷', 'No tight feeling after washing'),
    measure: 文('七天里有五天舒服', 'Comfortable on five of seven days'),
  },
  {
    当: '油',
    id: 'oil',
    text: 文('中午少泛一点油', 'Less shine at noon'),
    measure: 文('吸油纸从两张减到一张', 'One blotting sheet instead of two'),
  },
  {
    当: '干',
    id: 'moist',
    text: 文('脸颊不起皮', 'No flaking on the cheeks'),
    measure: 文('下午摸起来还是软的', 'Still soft to the touch in the afternoon'),
  },
  {
    当: '痘',
    id: 'marks',
    text: 文('痘印不再变多', 'No new marks'),
    measure: 文('第 1 天和第 7 天各数一遍', 'Count them on day 1 and day 7'),
  },
  {
    id: 'even',
    text: 文('每天都涂防晒', 'Sunscreen every day'),
    measure: 文('七个早上都打了勾', 'Checked off on all seven mornings'),
  },
];

/**
 * unit decides how often the agreement becomes a task: 每天 gives seven, 每周 only one, on the last
 * day. The review counts finished tasks by the same id, so hands-off can reach 7 kept days and
 * pillowcase at most 1.
 */
export const 约定们: (规则 & { id: string; text: 文本; basis: 文本; unit: '每天' | '每周' })[] = [
  {
    当: '痘',
    id: 'hands-off',
    text: 文('手不碰脸，也不挤痘', 'Hands off your face, no squeezing'),
    basis: 文('挤过的地方最容易留印', 'Squeezed spots leave the longest marks'),
    unit: '每天',
  },
  {
    当: '干',
    id: 'lukewarm',
    text: 文('洗脸只用温水', 'Only lukewarm water on your face'),
    basis: 文('热水会带走护着皮肤的油脂', 'Hot water takes the oils that protect your skin'),
    unit: '每天',
  },
  {
    id: 'pillowcase',
    text: 文('每周换一次枕巾', 'Change the pillowcase once a week'),
    basis: 文('脸颊每晚都贴着它', 'Your cheeks rest on it every night'),
    unit: '每周',
  },
];

/** 每一类取第一条合得上的。 */
export const 生活们: (规则 & { category: '饮食' | '运动' | '睡眠'; text: 文本; basis?: 文本 })[] = [
  {
    当: '油',
    category: '饮食',
    text: 文('甜饮料换成水或无糖茶', 'Swap sweet drinks for water or unsweetened tea'),
    basis: 文('甜的喝多了，出油会更明显', 'Sugary drinks can make skin oilier'),
  },
  { category: '饮食', text: 文('三餐按时，每餐有一份蔬菜', 'Regular meals, each with some vegetables') },
  {
    当: '少动',
    category: '运动',
    text: 文('晚饭后散步十分钟', 'Walk for ten minutes after dinner'),
    basis: 文('你平时很少运动，从小处开始', 'You rarely exercise, so start small'),
  },
  { category: '运动', text: 文('照常运动，出汗后用清水洗脸', 'Exercise as usual, and rinse your face after sweating') },
  { 当: '晚睡', category: '睡眠', text: 文('先试着早睡一刻钟', 'Try fifteen minutes earlier to begin with') },
  { category: '睡眠', text: 文('保持现在的入睡时间', 'Keep your current bedtime') },
];

/**
 * 产品平常的叫法说的是哪一步，合上的头一行算数。认错了会天天涂错，所以单说“霜”不算：也可能是药膏。
 * 没有步骤的那一行不是给整张脸护肤的，问一声再排。
 */
export const 步骤的叫法: { 认: RegExp; 步骤?: 护肤品类别 }[] = [
  { 认: /卸妆|make-?up remov|micellar|cleansing (?:oil|balm)/i, 步骤: '卸妆' },
  {
    认: /唇|眼|护手|手霜|身体|背|沐浴|[洗护]发|粉底|遮瑕|隔离|妆前|\b(?:lips?|eyes?|hands?|body|hair|foot|lash|foundation|concealer|primer)\b/i,
  },
  { 认: /[面泥]膜|\bmask/i, 步骤: '面膜' },
  { 认: /洁面|洁颜|洗面|洗颜|洗脸|cleans|fac(?:e|ial) ?wash/i, 步骤: '洁面' },
  { 认: /防晒|\bspf|sun ?(?:screen|block|cream)/i, 步骤: '防晒' },
  { 认: /[肤妆华湿]水|喷雾|\b(?:toner|mist)\b/i, 步骤: '水' },
  { 认: /精华(?!面?霜|乳)|\bserum/i, 步骤: '精华' },
  { 认: /[面日晚]霜|乳液|保湿|moisturi[sz]|\b(?:face|day|night) cream/i, 步骤: '乳霜' },
  {
    认: /洗|皂|贴|[口内]服|吃|胶囊|(?<!棉)片|鸡眼|疣|\b(?:back|wash|shampoo|soap|patch|peel|oral|capsule|tablet|pill|corn|wart)/i,
  },
];
/** “洗脸后点涂”说的不是洁面。 */
export const 先后 = /洗完脸|(?:卸妆|洁面|洗脸|水|精华|乳液|霜)[以之]?[前后]|\b(?:before|after) [^,]*/gi;
/** 只说治什么，没说怎么用：洁面和面膜也会这样说，所以最后才看。治痘的药膏多是凝胶，治湿疹和癣的多是乳膏。 */
export const 治痘的说法 =
  /痘(?!痘?肌)|痤疮|点涂|药膏.*\n.*凝胶|(?:acne|blemish|breakout)(?!.prone| balm)|pimple|\bzit|spot treat/i;

/**
 * One kind of ingredient, with how to recognise it, what to say about it and how carefully to
 * schedule it. Each entry needs 分类, 认 or both, otherwise there is nothing to recognise it by.
 */
export type 成分 = {
  id: string;
  /** 护肤架认得的，照它的认：架上提醒的和计划里排的，才是同一回事。 */
  分类?: readonly 成分分类[];
  /**
   * Patterns may tell the first line, the product name, from the ingredients below. In the acid
   * entry, ^.* without the m flag cannot cross a line break, so 乳酸 counts on the first line only;
   * adding the flag would let it match on any line. The lookarounds shut out lookalikes: 乳酸菌 is no
   * acid treatment, and 熊果酸 and 苹果酸 do not count as 果酸.
   */
  认?: RegExp;
  name: 文本;
  note: 文本;
  /**
   * Typed against the list of allowed cell names, so a misspelt one fails to compile. 氢醌, 磨砂,
   * 温和去角质 and 神经酰胺 have none.
   */
  格名?: (typeof 排表格名们)[number];
  /** 会刺激皮肤，基础模式里不用。功效留在脸上就不能天天用；去角质的让温和的先排；磨砂不排。 */
  强?: '功效' | '去角质' | '磨砂';
  /**
   * Left out when there is no such limit; false is not a permitted value. Vitamin C is the only
   * entry that sets it.
   */
  只在早上?: true;
};
/**
 * name also ends up inside a sentence: the plan puts it in front of the comma of the evening
 * treatment step, giving “Retinoid, one thin layer”. It should therefore stay a short noun that
 * can open a line. Five entries are 功效, one is 去角质 and one 磨砂; the other three have no 强.
 */
export const 成分们: 成分[] = [
  {
    id: 'retinoid',
    强: '功效',
    格名: '维A',
    分类: ['retinoid'],
    name: 文('维A', 'Retinoid'),
    note: 文('让皮肤更新得更快，刚开始容易干和起皮。', 'It speeds up renewal, and can dry the skin at first.'),
  },
  {
    id: 'azelaic',
    强: '功效',
    格名: '壬二酸',
    认: /壬二酸|azelaic/i,
    name: 文('壬二酸', 'Azelaic acid'),
    note: 文(
      '对痘痘和痘印都有帮助，刚涂上可能有点痒。',
      'It helps with spots and marks, and may itch a little at first.',
    ),
  },
  {
    id: 'acid',
    强: '功效',
    格名: '酸',
    分类: ['bha'],
    // 乳酸、苹果酸多半只用来调酸碱；写进名字（第一行）的乳酸才是主角。
    认: /^.*(乳酸(?![菌杆球钠])|lactic acid(?! bact))|(?<![熊苹])果酸|扁桃酸|杏仁酸|羟基乙酸|乙醇酸|甘醇酸|glycolic|mandelic|\baha\b/i,
    name: 文('酸类', 'Exfoliating acid'),
    note: 文('能松开毛孔里的旧角质，用多了会干。', 'It loosens old cells inside the pores. Too much dries the skin.'),
  },
  {
    id: 'hydroquinone',
    强: '功效',
    分类: ['hydroquinone'],
    name: 文('氢醌', 'Hydroquinone'),
    note: 文('淡斑用的，容易刺激，先问医生。', 'It fades dark spots and can irritate. Ask a doctor first.'),
  },
  {
    id: 'acne',
    强: '功效',
    格名: '祛痘',
    分类: ['benzoyl'],
    name: 文('过氧化苯甲酰', 'Benzoyl peroxide'),
    note: 文('只点在痘上；会让毛巾褪色。', 'Dab it on spots only. It bleaches towels.'),
  },
  {
    id: 'scrub',
    强: '磨砂',
    分类: ['scrub'],
    name: 文('磨砂', 'Scrubs'),
    note: 文('会磨掉旧角质，太勤就伤皮肤。', 'They wear old cells away. Too often, and they hurt your skin.'),
  },
  {
    id: 'enzyme',
    强: '去角质',
    认: /去角质|蛋白酶|(?<!辅)酵素|exfoliat|papain|bromelain|protease|(?<!co-?)enzyme/i,
    name: 文('温和去角质', 'Gentle exfoliants'),
    note: 文('能化掉旧角质，觉得干就少用。', 'They dissolve old cells. Use them less if your skin feels dry.'),
  },
  {
    id: 'niacinamide',
    格名: '烟酰胺',
    认: /烟酰胺|niacinamide/i,
    name: 文('烟酰胺', 'Niacinamide'),
    note: 文('控油，也让痘印慢慢变淡。', 'It keeps oil down and slowly fades marks.'),
  },
  {
    id: 'vitamin-c',
    格名: '抗氧化',
    只在早上: true,
    分类: ['vitamin_c'],
    name: 文('维C', 'Vitamin C'),
    note: 文('抗氧化，帮肤色慢慢变匀。', 'An antioxidant that slowly evens out tone.'),
  },
  {
    id: 'ceramide',
    认: /神经酰胺|ceramide/i,
    name: 文('神经酰胺', 'Ceramides'),
    note: 文(
      '皮肤自己就有的油脂，补上后不容易发红。',
      'Lipids your skin already has. Topping them up means less redness.',
    ),
  },
];

/** 过敏物写的是一种叫法，成分表上可能是另一种。 */
export const 同一种过敏物: string[][] = [
  ['酒精', '乙醇', 'alcohol', 'ethanol'],
  ['香精', '香料', 'fragrance', 'parfum'],
  ['水杨酸', 'salicylic'],
  ['烟酰胺', 'niacinamide'],
  ['燕麦', 'oat'],
  ['鱼', 'fish'],
  ['海鲜', 'seafood', 'shellfish', '鱼', '虾', '甲壳', 'fish', 'krill', 'shrimp', 'chitosan'],
  ['坚果', 'nuts', '杏仁油', '核桃', '花生', '榛', 'almond', 'walnut', 'peanut', 'hazelnut', 'macadamia'],
  ['乳胶', 'latex'],
];

/**
 * The key is the number of nights a week. No two nights in a row are neighbours, so each can be
 * followed by a rest: with 3, treatment falls on 周一, 周三 and 周五, and 周二, 周四 and 周六 are free. There
 * is no entry for 0 or for more than 3, and looking one up gives undefined despite the type.
 */
export const 功效的夜: Record<number, 星期[]> = { 1: ['周二'], 2: ['周二', '周五'], 3: ['周一', '周三', '周五'] };
/**
 * 周日 is in none of the treatment rows above, and neither is 周六, so a mask meets neither a
 * treatment night nor the evening right after one. Moving a treatment night means checking this
 * day again.
 */
export const 面膜的夜: 星期[] = ['周日'];
/**
 * Four days out of seven. The names must be spelled as in 星期们, since the plan compares them as
 * text.
 */
export const 隔天: 星期[] = ['周一', '周三', '周五', '周日'];

/**
 * Covers exactly the three basic steps: cleanse, moisturise, protect from the sun. These are
 * fragments, not sentences: the Chinese what ends in 的 so that a noun can follow, and the English
 * starts in lower case. Keep new texts in that form.
 */
export const 基础缺口 = {
  洁面: {
    what: 文('温和、不含皂基的', 'gentle and soap-free'),
    fallback: 文('先用温水洗', 'lukewarm water will do for now'),
  },
  乳霜: {
    what: 文('不含香精的', 'free of fragrance'),
    fallback: 文('洗脸尽量快，少用热水', 'keep washing short and not too warm'),
  },
  防晒: { what: 文('SPF30 以上的', 'SPF30 or more'), fallback: 文('先用帽子和伞', 'a hat or some shade for now') },
};

/**
 * Whole sentences, one for each verdict on a product. 基础 and 刺激过 both hold a product back in
 * favour of basic care, but only the second says last week's irritation is the cause. Some texts
 * state a schedule and must agree with the tables: 刚开始 promises every other day, and 磨砂 says
 * scrubs stay out of the daily steps.
 */
export const 判决原因 = {
  过敏: 文('里面有你说过会过敏的成分。', 'It contains something you told us you are allergic to.'),
  基础: 文(
    '这一期只做清洁、保湿和防晒；想用它，先问问医生。',
    'This week is only cleansing, moisturizing and sunscreen. Ask a doctor before using it.',
  ),
  刺激过: 文(
    '上一期有过刺激，这一期只留温和的基础护肤。',
    'Your skin was irritated last week, so this plan keeps to the gentle basics.',
  ),
  先备防晒: 文(
    '刚开始用功效产品，早上离不开防晒。计划里有了防晒再开始。',
    'A new treatment needs sunscreen every morning. Start it once your plan has one.',
  ),
  未分类: 文('还不知道它用在哪一步。', 'We do not know yet which step it belongs to.'),
  只排一种: 文('一期只排一种功效，这件下一期再看。', 'One treatment per plan. This one can wait for the next.'),
  重复: 文(
    '这一步已经有一件了，用完再换它。',
    'Another product covers this step. Switch to this one when it runs out.',
  ),
  磨砂: 文(
    '一周最多一次，也不和功效产品一起用，所以不排进每天的步骤。',
    'Once a week at most, and never alongside a treatment, so it stays out of the daily steps.',
  ),
  用不上: 文('这一期用不上，需要时再拿出来。', 'Not needed this week. Keep it for when you do.'),
  不天天用: 文('有用，但不必天天用。', 'Useful, but not for every day.'),
  刚开始: 文('刚开始用，先隔天一次。', 'It is new to you, so start with every other day.'),
  合适: 文('适合每天用。', 'Fine for every day.'),
};

/**
 * Order matters when one product fits two patterns: a combined iron and vitamin D pill takes the
 * id iron, being the earlier row. The plan uses only id and 认 from here and reads the timing from
 * the draft, where anything other than 早 goes into the evening slot.
 */
export const 补剂们 = [
  // 和钙、锌隔开：一起吃，哪样都吸收得少。
  { id: 'iron', 认: /铁|iron/i, timing: '早' },
  { id: 'vitamin-d', 认: /维生素\s?d|vitamin\s?d/i, timing: '早' },
  { id: 'fish-oil', 认: /鱼油|fish oil/i, timing: '随餐' },
] as const;

/**
 * Three levels, from getting help at once, to stopping a product, to seeing a doctor if things
 * don't settle. The one-minute limit for stinging is also written in the cautions of pm-active, so
 * the two should change together.
 */
export const 注意 = {
  emergency: [
    文(
      '大面积红肿、起水疱或呼吸不畅：停用所有产品，马上就医。',
      'Widespread swelling, blisters or trouble breathing: stop every product and get medical help at once.',
    ),
  ],
  stop: [文('刺痛超过一分钟，或第二天还在发红。', 'Stinging for over a minute, or redness the next day.')],
  hospital: [
    文(
      '停用三天没有好转，或痘痘又深又痛。',
      'No better three days after stopping, or spots that are deep and painful.',
    ),
  ],
};
/**
 * Day 8 follows from the plan's length: seven days end on the start date plus 6, and the next day
 * is the eighth. Another length would need another text here.
 */
export const 预期们 = [
  文(
    '三天左右，洗完脸会更舒服；印子和纹路要几周才看得出。',
    'In about three days washing should feel better. Marks and lines take weeks.',
  ),
  文('第 8 天一起回头看看，再定下一期。', 'On day 8 we look back together and set up the next plan.'),
];
/**
 * The terms repeat words used in the guide's own texts, such as 皮脂 and “sebum” or 角质 and “Old
 * cells” in 原因们. If those texts are reworded, the entry here has to follow, or it explains a word
 * the reader no longer meets. 角质 also lists ingredientNotes, because several notes in 成分们 mention
 * it.
 */
export const 术语们 = [
  {
    term: 文('屏障', 'barrier'),
    explanation: 文(
      '皮肤最外面的一层，留住水分，挡住刺激。',
      'The outermost layer of skin. It keeps water in and irritants out.',
    ),
    sections: ['causes', 'expectations'],
  },
  {
    term: 文('皮脂', 'sebum'),
    explanation: 文('皮肤自己分泌的油。', 'The oil that skin makes by itself.'),
    sections: ['causes'],
  },
  {
    term: 文('角质', 'Old cells'),
    explanation: 文(
      '皮肤表面老去的细胞，平时会自己脱落。',
      'Spent cells on the surface, which normally shed by themselves.',
    ),
    sections: ['causes', 'ingredientNotes'],
  },
];
