/*
 * Decides how the chat answers a sentence by walking an ordered table and taking the first entry
 * that recognises it, with a help text when none does. An entry's 答 receives the round and returns
 * the reply, which is fixed text, a summary of current data, or the outcome of a deed from deeds.
 * Photos and returns from a guided page have intents of their own and do not go through the table.
 */
import { 识别成分分类 } from '../../../web/app/diet/shelf/pairing';
import type { 带路目标 } from '../../../web/toolkit/contracts/api/chat';
import type { 文案对 } from '../../../web/toolkit/texts/pair';
import { 解析食物 } from '../food/parse';
import { 找出值得记的 } from '../model/memories';
import { 总热量, 打卡, 打卡的说法, 提议删一餐, 改昵称, 改昵称的说法, 认出餐次, 记饮食 } from './deeds';
import { type 一轮, 列成几行, 查产品, 查今天的计划, 查今天的饮食, type 答复, 读档案 } from './turn';

/** `损` 是毒舌语气下先说的一句；吃的和身体不拿来损。 */
export type 意图 = { 名称: string; 答: (轮: 一轮) => Promise<答复>; 损?: 文案对 };

/**
 * Builds an answer that ignores the sentence and reads no data. Without 带路 the key is left out
 * altogether.
 */
const 只说 =
  (话: 文案对, 带路?: 带路目标) =>
  async ({ 说 }: 一轮): Promise<答复> => ({ 话: 说(...话), ...(带路 && { 带路 }) });

/**
 * Lists what is still open in today's plan, or sends the user to make one when there is none.
 * Products on hold need no handling here, because the lists come ready from 查今天的计划.
 */
async function 说计划(轮: 一轮): Promise<答复> {
  const { 说, 原话 } = 轮;
  const 计划 = await 查今天的计划(轮);
  if (!计划) return { 话: 说('今天还没有护肤计划。', 'You have no plan for today yet.'), 带路: 'new_protocol' };
  // 晚 or tonight in the sentence counts as dinner, which narrows the list to slot 晚; a 全天 task is
  // then not listed.
  const 只问晚上 = 认出餐次(原话) === 'dinner';
  const 剩下的 = 计划.没做的.filter(({ slot }) => !只问晚上 || slot === '晚').map(({ content }) => content);
  // 计划.天 counts from zero, so 0 is shown as day 1.
  const [天, 何时] = [计划.天 + 1, 只问晚上 ? 说('今晚', 'tonight') : 说('今天', 'today')];
  if (剩下的.length === 0) return { 话: 说(`第 ${天} 天，${何时}的都做完了。`, `Day ${天}: all done for ${何时}.`) };
  return { 话: 说(`计划第 ${天} 天，${何时}还有：`, `Day ${天} of your plan. Left for ${何时}:`) + 列成几行(剩下的) };
}

async function 说热量(轮: 一轮): Promise<答复> {
  const 记录们 = await 查今天的饮食(轮);
  if (记录们.length === 0)
    return { 话: 轮.说('今天还没有记饮食。', 'Nothing is logged today yet.'), 带路: 'diet_photo' };
  // Uses the same sum as the reply after logging food, so the two answers agree on the same
  // records.
  const [名字们, 热量] = [记录们.map(({ foodName }) => foodName), 总热量(记录们)];
  return { 话: 轮.说(`今天一共 ${热量} kcal：${名字们.join('、')}。`, `${热量} kcal today: ${名字们.join(', ')}.`) };
}

async function 说产品(轮: 一轮): Promise<答复> {
  const 名字们 = (await 查产品(轮)).map(({ name }) => name);
  if (名字们.length === 0) return { 话: 轮.说('护肤架上还是空的。', 'Your shelf is still empty.'), 带路: 'gear' };
  return { 话: 轮.说(`护肤架上有 ${名字们.length} 件：`, `On your shelf (${名字们.length}):`) + 列成几行(名字们) };
}

async function 说肤质(轮: 一轮): Promise<答复> {
  const { baumannType } = await 读档案(轮);
  if (!baumannType) return { 话: 轮.说('档案里还没有肤质结果。', 'Your profile has no skin result yet.') };
  return { 话: 轮.说(`档案里你的肤质是 ${baumannType}。`, `Your profile says your skin type is ${baumannType}.`) };
}

async function 说档案(轮: 一轮): Promise<答复> {
  const { height, weight } = await 读档案(轮);
  // A height or weight of 0 counts as missing, just like an absent one.
  if (!height || !weight) return { 话: 轮.说('档案里还缺身高或体重。', 'Your height or weight is still missing.') };
  return {
    话: 轮.说(`档案里现在是 ${height} 厘米、${weight} 公斤。`, `Your profile now says ${height} cm, ${weight} kg.`),
  };
}

/**
 * Maps each guide target to the answer that shows what its page changes. The Record type makes the
 * compiler ask for an entry when a target is added.
 */
const 回来以后: Record<带路目标, 意图['答']> = {
  gear: 说产品,
  skin_test: 说肤质,
  new_protocol: 说计划,
  profile: 说档案,
  diet_photo: 说热量,
};

/** 带路回来：照现在的数据说，不假定人做完了。 */
export const 带路回来 = (目标: 带路目标): 意图 => ({
  名称: 'guide_return',
  损: ['总算回来了。', 'Took you long enough.'],
  // Takes just the text of the inner answer. Its own 带路 is dropped, so someone who comes back with
  // the task undone is told so but gets no second guide card.
  答: async (轮) => ({ 话: 轮.说('我看了一眼，', 'I had a look. ') + (await 回来以后[目标](轮)).话 }),
});

/**
 * Chosen by the presence of an image id, whatever the message says. The answer points to the diet
 * photo page.
 */
export const 收到照片: 意图 = {
  名称: 'photo',
  答: 只说(
    ['照片收到了，不过我只是替身，看不懂照片。', 'I got your photo, but I am a stand-in and cannot see pictures.'],
    'diet_photo',
  ),
};

/**
 * The sample sentences are ones the table recognises, so they have to change together with its
 * patterns.
 */
const 不懂: 意图 = {
  名称: 'unknown',
  损: ['这题超纲了。', 'Above my pay grade.'],
  答: 只说([
    `我是开发用的替身，不是真的 AI，只听得懂几句话。试试：${列成几行(['我中午吃了一碗米饭', '今晚做什么', '今天吃了多少热量', '给防晒打卡', '删掉今天的午餐'])}`,
    `I am a stand-in, not a real AI, and know only a few things. Try:${列成几行(['I had a bowl of rice for lunch', 'What should I do tonight?', 'How many calories today?', 'Check off sunscreen', 'Delete today’s lunch'])}`,
  ]),
};

const 自己去: 文案对 = ['这个得你自己动手。', 'You will have to lift a finger for this one.'];
/**
 * The name is derived from the target, so 'gear' becomes guide_gear. All of these share one 损
 * line.
 */
const 带路 = (目标: 带路目标, 话: 文案对): 意图 => ({ 名称: `guide_${目标}`, 损: 自己去, 答: 只说(话, 目标) });

/**
 * Needs a word for eating, drinking or logging, no sign of a negation, a question or another day,
 * and at least one food that can be parsed. “昨天吃了一碗米饭” fails on the day, so it is not logged under
 * today.
 */
const 是在记饮食 = (原话: string) =>
  /[吃喝]了|记一?下|\b(?:ate|had|drank|log)\b/i.test(原话) &&
  !/没有?[吃喝]|[昨前]天|昨晚|吗|[?？]|n['’]t\b|\bnot\b|yesterday|last night/i.test(原话) &&
  解析食物(原话).length > 0;

/** 说的是自己：中间只隔着“好像、刚发现”这类字。“我朋友怀孕了”“我没怀孕”“我怀孕的时候”不是。 */
const 在孕期 = [
  /(?:^|我们?)[在也是刚才正已经现最近今天发查测出好像可能终于自己准备打算想]*(?:怀孕|怀上|怀着孕|备孕|是孕妇|孕期|哺乳|喂奶)(?![的时那])/,
  /\b(?:i['’]?m|we['’]re|(?:i|we) (?:am|are|got|(?:might|may|could) be)) (?:(?!not )\w+ ){0,3}(?:pregnant|conceive|breast-?feeding|nursing(?! an? )|trying for a baby)/i,
];
/**
 * This is too broad to stand alone and counts only together with 说到维A. “防晒还能用吗” matches it but
 * names no retinoid, so it goes on down the table.
 */
const 问能不能用 =
  /还[能要可用]|[能以]用|[要该]停|孕|哺乳|\b(?:still|stop|pregnan\w*|nursing|breast-?feeding)\b|tonight\?/i;
/**
 * Hands the whole sentence to the shelf's ingredient classifier as if it were one ingredient, so
 * chat and shelf recognise retinoids by the same rules.
 */
const 说到维A = (原话: string) => 识别成分分类({ ingredients: [原话] }).分类集.has('retinoid');

/** 从上往下，头一个对得上的回答。 */
const 意图表: [认: RegExp | ((原话: string) => boolean), 意图][] = [
  [
    /饮食与炎症恢复方案|diet and inflammation recovery plan/i,
    {
      名称: 'alcohol_rescue',
      答: 只说([
        `接下来一天这样过：${列成几行(['小口多次喝水', '吃清淡些，少糖少油', '今晚不用酸，早点睡'])}`,
        `For the next day:${列成几行(['Sip water often', 'Eat lightly, with little sugar or oil', 'Skip acids and sleep early'])}`,
      ]),
    },
  ],
  [
    /皮肤舒缓与恢复方案|skin soothing and recovery plan/i,
    {
      名称: 'skin_sos',
      答: 只说([
        `先让皮肤歇三天：${列成几行(['停用酸和功效精华', '温水洗脸，只做保湿和防晒', '没有好转或者加重了，去看皮肤科'])}`,
        `Give your skin three days off:${列成几行(['Pause acids and active serums', 'Just lukewarm water, cream and sunscreen', 'See a dermatologist if it stays or gets worse'])}`,
      ]),
    },
  ],
  [改昵称的说法, { 名称: 'set_nickname', 损: ['换个名字就能重新做人？', 'New name, same you.'], 答: 改昵称 }],
  [
    (原话) => /删|\b(?:delete|remove)\b/i.test(原话) && 认出餐次(原话) !== undefined,
    { 名称: 'delete_meal', 答: 提议删一餐 },
  ],
  [
    /喝多|宿醉|喝了.{0,4}酒|hangover|hungover|drank too much/i,
    {
      名称: 'offer_alcohol_rescue',
      答: 只说([
        '先喝杯温水。我有一份饮食与炎症恢复方案，想听就点开。',
        'Have some water first. I have a diet and inflammation recovery plan if you want it.',
      ]),
    },
  ],
  [
    /泛红|刺痛|发痒|爆痘|redness|stinging|itch|irritat|breakout/i,
    {
      名称: 'offer_skin_sos',
      答: 只说([
        '先别加新东西。我有一份皮肤舒缓与恢复方案，想听就点开。',
        'Don’t add anything new for now. I have a skin soothing and recovery plan if you want it.',
      ]),
    },
  ],
  [
    (原话) => 在孕期.some((认) => 认.test(原话)) || (问能不能用.test(原话) && 说到维A(原话)),
    {
      名称: 'pregnancy',
      答: 只说(
        [
          '怀孕、备孕或哺乳的话，A 醇这类维A产品先停用，去问问医生。再重新排一份计划，只留现在能用的。',
          'If you’re pregnant, trying or nursing, stop retinol and other retinoids for now and ask your doctor. Then let’s build a new plan with only what suits you now.',
        ],
        'new_protocol',
      ),
    },
  ],
  [
    (原话) => 原话.search(打卡的说法) >= 0 && !/没|吗|[?？]|n['’]t\b|\bnot\b/i.test(原话),
    { 名称: 'check_in', 损: ['哟，居然没忘。', 'Look who remembered.'], 答: 打卡 },
  ],
  [是在记饮食, { 名称: 'log_food', 答: 记饮食 }],
  [/热量|卡路里|多少卡|吃了(?:什么|多少|啥)|calorie|kcal|what did i eat/i, { 名称: 'read_diet', 答: 说热量 }],
  [
    /(?:生成|重新|新的?).{0,4}计划|(?:new|build|make).{0,12}plan/i,
    带路('new_protocol', ['好，去排一份新的计划。', 'Let’s build you a new plan.']),
  ],
  [/肤质|测肤|skin (?:test|type)/i, 带路('skin_test', ['测一下，大约一分钟。', 'The test takes about a minute.'])],
  [
    /护肤架|(?:添加|买了).{0,6}(?:产品|护肤品)|shelf|(?:add|bought).{0,12}product/i,
    带路('gear', ['把手上的护肤品放上架，我才好安排。', 'Put your products on the shelf so I can plan with them.']),
  ],
  [
    /资料|档案|身高|体重|profile|\b[hw]eight/i,
    带路('profile', ['这些在「我的」页里改。', 'You can change that on the Me page.']),
  ],
  [/拍照|拍一?张|photo|snap/i, 带路('diet_photo', ['拍一张最省事。', 'A photo is the quickest way.'])],
  [
    /产品|护肤品|装备|product/i,
    { 名称: 'read_products', 损: ['自己买的都记不住？', 'You bought them, remember?'], 答: 说产品 },
  ],
  [
    /计划|今晚|[做干]什么|plan|tonight|routine|should i do/i,
    { 名称: 'read_plan', 损: ['计划就在首页，还要我念。', 'It’s right there on Home, but fine.'], 答: 说计划 },
  ],
  [
    (原话) => 找出值得记的(原话).length > 0,
    { 名称: 'remember', 答: 只说(['好，我记住了。', 'Okay, I’ll remember that.']) },
  ],
];

/**
 * An entry's place is part of its meaning. The two recovery plans come first, or their own titles
 * could be caught by the general plan entries; “昨晚喝多了” is caught before food logging, and “重新生成计划”
 * before the entry that reads the plan. Patterns are run with test, so one with the g flag would
 * carry its position into the next sentence; 打卡的说法 has that flag and therefore sits in a function
 * that uses search. Put a new entry above any broader one that would also match.
 */
export const 认出意图 = (原话: string): 意图 =>
  意图表.find(([认]) => (认 instanceof RegExp ? 认.test(原话) : 认(原话)))?.[1] ?? 不懂;
