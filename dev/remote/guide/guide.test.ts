/*
 * Tests the guide from two sides. The first part calls the writer and planner directly with small
 * made-up shelves, then checks verdicts, wording and how often each product appears in a week. The
 * second part signs in seeded users on a test server and goes through the same life cycle by
 * request: generate, edit, accept, replace. Helpers near the top of each part supply harmless
 * defaults, so a case states only what it changes.
 */
import { expect, test } from 'vitest';
import { 说明书完整模式 } from '../../../web/toolkit/contracts/guide-document';
import { type 周计划, 周计划模式 } from '../../../web/toolkit/contracts/plan-document';
import { 准备替身 } from '../test-remote';
import { 认步骤 } from './inputs';
import { 排计划 } from './plan';
import { type 产品, type 依据, 写说明书, type 底稿, 改判决 } from './writer';

/**
 * The id doubles as the name, so in these tests the name takes part in recognition as well as the
 * ingredients.
 */
const 一件 = (id: string, role: string, ...ingredients: string[]): 产品 => ({
  id,
  name: id,
  type: 'skincare',
  role,
  ingredients,
});
/**
 * The shared shelf holds two competing actives, an alcohol-based toner, and one item with neither
 * role nor ingredients that the writer cannot place.
 */
const 架子 = [
  一件('foam', '洁面'),
  一件('gel', '功效', '水杨酸'),
  一件('night', '乳霜', 'Retinol'),
  一件('mist', '水', '乙醇'),
  一件('new', ''),
];
const 安全 = {
  pregnancy: false,
  acneMedication: false,
  activeCondition: false,
  recentProcedure: false,
  severeLesion: false,
};
/**
 * The changes are spread last and override the defaults. Date and time are fixed, so results do
 * not depend on the day of the run.
 */
const 写 = (改动: Partial<依据> = {}, 有刺激 = false) =>
  写说明书(
    { 肤质: 'ORNT', 困扰: [], 运动: '', 就寝: '', 过敏: '无', 类别: ['护肤', '睡眠'], 安全, 产品们: 架子, ...改动 },
    { 语言: 'en-US', 期数: 1, 日期: '2026-12-21', 时间: 0, 有刺激 },
  );
/**
 * Parsing with the plan schema makes each use of this helper a check of the plan's shape too.
 */
const 七天 = (底稿: 底稿) =>
  周计划模式
    .parse(排计划(底稿, { 计划编号: '', 报告编号: '', 开始日期: '2026-12-21', 时间: 0 }).计划.weeklyProtocol)
    .days.flat();
/**
 * Counts only tasks that recommend using a product. An unscheduled product is absent from the
 * result rather than 0; 14 means morning and evening for seven days, 7 once a day.
 */
function 各用几次(底稿: 底稿) {
  const 次数: Record<string, number> = {};
  for (const { linkedAssetId: id = '', linkedAssetAction } of 七天(底稿)) {
    if (linkedAssetAction === '建议使用') 次数[id] = (次数[id] ?? 0) + 1;
  }
  return 次数;
}

// Each row gives the expected uses per week and the roles reported as missing. On the default
// shelf gel gets 2 and night does not appear, because only one active is scheduled. The allergy to
// 酒精 removes mist through its ingredient 乙醇, so synonyms have to match.
test.each([
  ['油皮：两种功效只排一种', 写(), { foam: 14, mist: 14, gel: 2 }, ['乳霜', '防晒']],
  ['上一期有刺激：只留温和的基础', 写({}, true), { foam: 14 }, ['乳霜', '防晒']],
  ['对酒精过敏', 写({ 过敏: '酒精' }), { foam: 14, gel: 2 }, ['乳霜', '防晒']],
  ['过敏那一栏写的是 N/A', 写({ 过敏: 'N/A' }), { foam: 14, mist: 14, gel: 2 }, ['乳霜', '防晒']],
  ['干皮，架子是空的', 写({ 肤质: 'DSNT', 产品们: [] }), {}, ['洁面', '乳霜', '防晒']],
  ['怀孕：带维A的面霜也不用', 写({ 安全: { ...安全, pregnancy: true } }), { foam: 14 }, ['乳霜', '防晒']],
])('%s', (_名, 底稿, 用到的, 缺的) => {
  说明书完整模式.parse(底稿);
  expect([各用几次(底稿), 底稿.needs.map(({ role }) => role)]).toEqual([用到的, 缺的]);
  // The guide is written in English here, so no Chinese character may slip into the tasks or the
  // summary.
  expect(
    七天(底稿)
      .map(({ content }) => content)
      .join() + 底稿.situation,
  ).not.toMatch(/[\u4e00-\u9fff]/);
});

// The same three concerns are given to two skin types. For ORNT the text must not claim dryness or
// a weak barrier, while for DSPT it has to mention them, in the order the pattern sets.
test('说明书不和肤质测试、也不和自己唱反调', () => {
  const 选的 = ['暗沉', '敏感泛红', '干燥脱皮'];
  const 说的 = ({ situation, situationExtra, causes, periodTitle }: 底稿) =>
    [situation, ...situationExtra, ...causes.map(({ text }) => text), periodTitle].join();
  expect(说的(写({ 肤质: 'ORNT', 困扰: 选的 }))).not.toMatch(/linger after|barrier|runs dry|moisture/i);
  expect(说的(写({ 肤质: 'DSPT', 困扰: 选的 }))).toMatch(/runs dry.*barrier.*linger after/i);
  expect(写({ 困扰: 选的 }).goals.map(({ id }) => id)).toContain('moist');
  const 睡觉 = (就寝: string) => 写({ 就寝 }).lifestyle.find(({ category }) => category === '睡眠')?.text;
  // 00:30 must be treated as later than 23:30, not as an early hour, so both get the advice to
  // move bedtime forward.
  expect(['23:00', '23:30', '00:30'].map(睡觉)).toEqual([
    expect.stringMatching('Keep'),
    ...Array(2).fill(expect.stringMatching('Try fifteen minutes earlier')),
  ]);
});

const 磨砂 = 一件('polish', '洁面', '水', 'Juglans Regia (Walnut) Shell Powder');
const 酵素粉 = 一件('powder', '洁面', '滑石粉', '木瓜蛋白酶');
const 防晒霜 = 一件('sunscreen', '防晒', '水杨酸乙基己酯');
// The columns are the products, the expected uses per week, the verdict on the first product, and
// optional changes to the basis. In the first row the scrub comes first on the shelf, yet foam
// gets all 14 cleansing slots and polish is paused.
test.each<[string, 产品[], 用几次: Record<string, number>, 判决: string, Partial<依据>?]>([
  ['排在前头也轮不到磨砂，旁边有 A 醇就停', [磨砂, 架子[0], 架子[2]] as 产品[], { foam: 14, night: 2 }, '暂停'],
  ['只有两支磨砂，没有洁面', [磨砂, { ...磨砂, id: 'salt', name: '海盐磨砂膏' }], {}, '备用'],
  ['只有一支温和去角质的洁面，就用它', [{ ...酵素粉, name: 'Exfoliating Cleanser' }], { powder: 14 }, '主力'],
  ['有更温和的就用那支', [酵素粉, 一件('foam', '洁面')], { foam: 14 }, '备用'],
  ['湿疹正在发作', [酵素粉, 磨砂], {}, '暂停', { 安全: { ...安全, activeCondition: true } }],
  ['带点酸的水不抢 A 醇的位置', [一件('toner', '水', '水杨酸'), 一件('serum', '精华', '视黄醇')], { serum: 2 }, '暂停'],
  ['名字里就写着乳酸', [{ ...一件('serum', '精华', '水'), name: '10% 乳酸精华' }], { serum: 2 }, '减频'],
  ['药膏里增稠的纤维素', [一件('药膏', '功效', '阿达帕林', '羟乙纤维素')], { 药膏: 2 }, '减频'],
  ['带酸的泥膜还是面膜', [一件('clay', '面膜', '高岭土', '水杨酸')], { clay: 1 }, '减频'],
  [
    '手填成“功效护理”的泥膜也要洗掉',
    [{ ...一件('clay', '功效', '水杨酸'), name: 'Salicylic Clay Mask' }],
    { clay: 1 },
    '减频',
  ],
  ['说不出用在哪一步的，问过才排', [{ ...一件('wash', '', '水杨酸'), name: 'Salicylic body wash' }], {}, '备用'],
  ['成分表上才看得出的酸', [一件('水', '水', '水', '羟基乙酸')], { 水: 2 }, '减频'],
  ['面霜里的粉末和乳酸只是质地', [一件('霜', '乳霜', '水', '纤维素', '乳酸')], { 霜: 14 }, '主力'],
  ['怀孕了，防晒照涂', [防晒霜], { sunscreen: 7 }, '主力', { 安全: { ...安全, pregnancy: true } }],
  ['在吃异维A酸', [架子[2] as 产品, { ...一件('胶囊', '补剂', '异维A酸'), type: 'supplement' }], {}, '暂停'],
])('伤皮肤的不天天用：%s', (_名, 产品们, 用几次, 判决, 其余 = {}) => {
  const 底稿 = 写({ 产品们, ...其余 });
  const 头一件 = 底稿.assetVerdicts.find(({ assetId }) => assetId === 产品们[0]?.id);
  expect([各用几次(底稿), 头一件?.verdict]).toEqual([用几次, 判决]);
  // The two rows led by the scrub also check that a manual change cannot promote it to main
  // product.
  if (产品们[0] === 磨砂) expect(改判决(底稿, 'polish', '主力')).toBe('verdict_change_not_allowed');
});

// A row without a third value expects the product to be advised against. The shellfish row guards
// against matching on a shared common word: "Glycolic acid" must not rule out "Hyaluronic Acid".
// The last row makes sure a denial is not read as an allergy.
test.each([
  ['我对积雪草过敏', '积雪草舒缓面霜'],
  ['有过敏：香精 积雪草。', '积雪草舒缓面霜'],
  ['虾会过敏，积雪草也有点敏感', '积雪草舒缓面霜'],
  ["I'm allergic to Centella Asiatica.", 'Centella Asiatica Cream'],
  ['Shellfish. Glycolic acid', 'Hyaluronic Acid Serum', '主力'],
  ['海鲜过敏', '鱼子精华面霜'],
  ['nuts, latex', 'Sweet Almond Oil Cream'],
  ['没有过敏', '积雪草舒缓面霜', '主力'],
])('过敏写的是“%s”：%s', (过敏, name, 判成 = '不建议用') => {
  // The product has no ingredient list, so the match has to come from its name alone.
  const { assetVerdicts } = 写({ 过敏, 产品们: [{ ...一件('霜', '乳霜'), name }] });
  expect(assetVerdicts.map(({ verdict }) => verdict)).toEqual([判成]);
});

const 刚买的 = { usage: 'new' };
const 维C = { ...一件('vc', '精华', '抗坏血酸'), ...刚买的 };
const A醇 = { ...一件('retinol', '功效', '视黄醇'), ...刚买的 };
// Newly bought products start at a reduced rate. Retinol gets one night instead of two, and none
// without sunscreen; vitamin C gets 4 of 7 mornings, which is every other day. The new hyaluronic
// serum is not held back and reaches all 14 slots.
test.each<[string, 产品[], Record<string, number>]>([
  ['刚买的 A 醇，没有防晒先不用', [A醇], {}],
  ['有了防晒，从一周一晚开始', [A醇, 防晒霜], { retinol: 1, sunscreen: 7 }],
  ['用惯了的照用', [{ ...A醇, usage: 'ongoing' }], { retinol: 2 }],
  ['刚买的维C：隔天，只在早上', [维C], { vc: 4 }],
  ['用惯了的维C：每天早上', [{ ...维C, usage: 'ongoing' }], { vc: 7 }],
  ['刚买的保湿精华，早晚都行', [{ ...一件('serum', '精华', '透明质酸钠'), ...刚买的 }], { serum: 14 }],
])('从少到多：%s', (_名, 产品们, 用几次) => {
  expect(各用几次(写({ 产品们 }))).toEqual(用几次);
});

// The second period starts on 2026-12-28. If the first ended on the 27th it has been completed and
// full frequency applies; an end on the 31st means it was cut short, so the starting rate stays.
test.each([
  ['用过一期，就不再是刚开始', '2026-12-27', { retinol: 2, vc: 7, sunscreen: 7 }],
  ['才用了几天就重新生成，还照刚开始的来', '2026-12-31', { retinol: 1, vc: 4, sunscreen: 7 }],
])('%s', (_名, periodEnd, 用几次) => {
  const 头一份 = { ...写({ 产品们: [A醇, 维C, 防晒霜] }), periodEnd };
  const { 依据 } = 头一份.generatorRaw;
  const 本期 = { 语言: 'en-US', 期数: 2, 日期: '2026-12-28', 时间: 0 } as const;
  // Ends six days after its start, so the regeneration on the same date falls inside a running
  // period.
  const 第二份 = { ...写说明书(依据, { ...本期, 上一份: 头一份 }), periodEnd: '2027-01-03' };
  // 第二期也在半路重新生成一次：还是一样。
  for (const 底稿 of [第二份, 写说明书(依据, { ...本期, 上一份: 第二份 })]) expect(各用几次(底稿)).toEqual(用几次);
});

test('有过刺激的下一期：温和的接着用，新买的都不开始；说的变化都是真的', () => {
  const 卸妆水 = 一件('micellar', '卸妆');
  const 上一份 = 写({ 产品们: [卸妆水, 一件('foam', '洁面'), A醇, 防晒霜] });
  // By default new-foam stands ahead of the known products and vc comes last, so shelf order alone
  // would favour the newcomer.
  const 下一份 = (有刺激: boolean, 产品们 = [一件('new-foam', '洁面'), ...上一份.generatorRaw.依据.产品们, 维C]) =>
    写说明书({ ...上一份.generatorRaw.依据, 产品们 }, { 语言: 'en-US', 期数: 2, 日期: '', 时间: 0, 有刺激, 上一份 });
  // After irritation the familiar foam keeps its 14 uses although new-foam precedes it, and
  // neither retinol nor vc is scheduled.
  expect(各用几次(下一份(true))).toEqual({ micellar: 7, foam: 14, sunscreen: 7 });
  expect(下一份(true).changesFromLast).toEqual([expect.stringMatching('irritated'), 'retinol sits this week out.']);
  expect(下一份(true, [卸妆水, 一件('foam', '洁面'), 防晒霜]).changesFromLast).toEqual(['retinol sits this week out.']);
  expect(下一份(false).changesFromLast).toEqual(['vc joins your routine.']);
  // Pausing vc in the draft must also withdraw the sentence announcing it, which leaves no changes
  // to report.
  expect((改判决(下一份(false), 'vc', '暂停') as 底稿).changesFromLast).toEqual([]);
});

// The first entry is the expected step, the rest are names with an empty role. Where two words
// compete, the more specific use wins: "Day Cream SPF30" is sunscreen, not cream. undefined means
// that the step must be asked for; "Body lotion SPF30" belongs there despite its SPF.
test.each<[步骤: string | undefined, ...名字们: string[]]>([
  ['洁面', 'Foaming face wash', '氨基酸洗面奶', 'Cream Cleanser'],
  ['乳霜', 'Oil-free moisturizer', '保湿霜', '精华面霜', 'Night cream'],
  ['防晒', 'Day Cream SPF30', '清爽防晒乳'],
  ['面膜', '清洁面膜', 'Deep cleansing mask'],
  ['水', '保湿喷雾', '精华水', 'Rose Toner'],
  ['精华', '保湿精华', 'Moisturizing Serum'],
  ['卸妆', '眼唇卸妆液', 'Cleansing Balm'],
  [undefined, 'Hydrocortisone cream', '护手霜', 'Eye cream', '香水', '保湿粉底液', 'Body lotion SPF30'],
])('手动添加、没写步骤的，照平常的叫法认：%s', (步骤, ...名字们) => {
  const 认出 = 名字们.map((name) => 认步骤({ type: 'skincare', role: '', name }));
  expect(认出).toEqual(名字们.map(() => 步骤));
});

// Here the role is free text, and the name and ingredients may support or contradict it. An acne
// remark does not outweigh a name that says cleanser, mask or sunscreen. Words that merely tell
// when to apply something, as in "after cleanser and toner", must not turn a spot treatment into a
// cleanser.
test.each<[步骤: string | undefined, ...产品们: [role: string, name: string, ...ingredients: string[]][]]>([
  [
    '功效',
    ['祛痘', '药房的凝胶'],
    ['洗脸后点涂', '白色凝胶'],
    ['药膏', '夫西地酸乳膏'],
    ['药膏', '药房的凝胶'],
    ['痤疮', '凝胶'],
    ['洗完脸涂痘痘', '凝胶'],
    ['Spot treatment after face wash', 'Blue gel'],
    ['On pimples, after cleanser and toner', 'Blue gel'],
  ],
  [
    '功效',
    ['', '阿达帕林凝胶'],
    ['晚上', '达芙凝胶', '卡波姆', '阿达帕林'],
    ['', '水杨酸凝胶'],
    ['For acne', 'BPO 5% gel'],
  ],
  ['洁面', ['祛痘洁面', 'Blue gel'], ['祛痘', '水杨酸洁面乳'], ['acne', 'Salicylic Acid Cleanser']],
  ['面膜', ['祛痘', '祛痘泥膜']],
  ['乳霜', ['面霜', '净颜霜', '水', '水杨酸'], ['痘肌保湿', '舒缓凝露']],
  ['防晒', ['', '祛痘防晒乳', '烟酰胺']],
  // 治别的病的、吃的、要洗掉的，说是药膏也先问一声。
  [
    undefined,
    ['护手药膏', '白色药膏'],
    ['药膏', '丁酸氢化可的松乳膏'],
    ['药膏', '白色乳膏', '糠酸莫米松'],
    ['药膏', '润唇膏'],
    ['药膏', '白色乳膏', '卤米松'],
    ['药膏', '复方乳膏', '夫西地酸', '氢化可的松'],
  ],
  [
    undefined,
    ['点涂', '遮瑕膏'],
    ['适合痘痘肌', '舒缓凝露'],
    ['Scalp treatment', 'Night drops'],
    ['Ointment', 'Healing jelly', 'Petrolatum'],
  ],
  [undefined, ['祛痘', '异维A酸软胶囊'], ['', 'Benzoyl peroxide wash'], ['祛痘', '硫磺皂'], ['', 'Healing ointment']],
])('长痘的人自己写的说法：%s', (步骤, ...产品们) => {
  const 认出 = 产品们.map(([role, name, ...ingredients]) => 认步骤({ type: 'skincare', role, name, ingredients }));
  expect(认出).toEqual(产品们.map(() => 步骤));
});

// A refused change comes back as an error code. night conflicts with the active already scheduled,
// while new has no known step, mist contains the allergen and gel is barred in pregnancy.
test('改判决：不许的不改；换下一种功效，才排得进另一种', () => {
  expect([
    改判决(写(), 'night', '主力'),
    改判决(写(), 'new', '主力'),
    改判决(写({ 过敏: '酒精' }), 'mist', '主力'),
    改判决(写({ 安全: { ...安全, pregnancy: true } }), 'gel', '减频'),
  ]).toEqual(['verdict_conflicts_schedule', ...Array(3).fill('verdict_change_not_allowed')]);
  // Each change builds on the previous result: pausing gel makes room for night, and giving new
  // the role of cleanser lets it take over the 14 cleansing uses.
  const 换过 = 改判决(改判决(写({}, true), 'gel', '暂停') as 底稿, 'night', '主力') as 底稿;
  expect(各用几次(改判决(换过, 'new', '主力', '洁面') as 底稿)).toEqual({ new: 14, night: 1 });
});

const { 发 } = 准备替身();

/**
 * Signs in a fresh user from a seed and returns helpers bound to that token. 改 uses the user id as
 * document id, so it fits only collections with one document per user.
 */
async function 一个人(seed: string) {
  const { token, userId } = await 发('dev/seeds', { seed });
  const 问 = (路径: string, 正文: object = {}) => 发(`project/vorbel/${路径}`, 正文, token);
  const 函数 = async (name: string, data = {}) => (await 问('call-function', { name, data })).result;
  const 读 = async (collection: string, filters = {}) =>
    (await 问('database', { operation: 'get', collection, filters, limit: 9 })).data;
  const 改 = (collection: string, data: object) =>
    问('database', { operation: 'update', collection, documentId: userId, filters: {}, data });
  // Confirms the physical condition right away, since generation is refused without a recent
  // answer. A seed without a profile gets an error here, which is ignored.
  await 函数('saveGenerationSettings', { categories: [], safetyScreen: { ...安全, confirmedAt: Date.now() } });
  return { 问, 函数, 读, 改 };
}

test('草稿改过再采纳；起名不算过期，动了架子算；采纳两次是同一份计划', async () => {
  const { 函数, 读, 改 } = await 一个人('ended-plan');
  await 函数('generatePrescription', { review: { goalSelfCheck: { calm: '变差' }, irritation: true } });
  // Generation goes on after the call has returned, so the test polls until a draft that is not
  // stale shows up.
  await expect.poll(async () => (await 函数('generationPrecheck')).draft?.stale).toBe(false);
  const { reportId } = (await 函数('generationPrecheck')).draft;
  const [{ assets }] = await 读('user_assets');
  const 酸 = assets.find(({ role }: 产品) => role === '功效');
  await 函数('updateAssetVerdict', { reportId, assetId: 酸.id, verdict: '暂停' });
  // 再删一次也算成功：回答丢了会再来。
  for (const _ of '两遍')
    expect(await 函数('removeAgreement', { reportId, agreementId: 'hands-off' })).toMatchObject({ success: true });

  // 没有成分表的一件也在架上，只是不排进计划，草稿也就没有过期。
  const 原来几件 = (await 函数('generationPrecheck')).activeSkincare;
  await 改('user_assets', { assets: [...assets, { ...酸, id: 'unread', name: '没拍的', ingredients: [] }] });
  expect(await 函数('generationPrecheck')).toMatchObject({
    draft: { stale: false },
    activeSkincare: 原来几件 + 1,
    lackingIngredients: expect.arrayContaining(['没拍的']),
  });
  await 改('user_assets', { assets: assets.map((项: 产品) => (项 === 酸 ? { ...项, status: 'used_up' } : 项)) });
  // Marking the acid as used up changes the basis of the draft, so acceptance is refused and names
  // the product that went away.
  expect(await 函数('acceptPrescription', { reportId })).toMatchObject({ staleReason: 'gear', removedGear: [酸.name] });
  await 改('user_assets', { assets });
  await 改('user_profiles', { allergies: '燕麦' });
  expect((await 函数('generationPrecheck')).draft).toMatchObject({ stale: true, staleReason: 'other' });
  // Restoring the allergies makes the draft valid again. The new nickname is set in the same
  // update and must not count as a change of basis.
  await 改('user_profiles', { allergies: '', vorbelName: '豆豆' });

  // Two acceptances are sent at once; both must succeed with the same plan id, so only one of them
  // may create a plan.
  const [甲, 乙] = await Promise.all([1, 2].map(() => 函数('acceptPrescription', { reportId })));
  expect([甲.success, 乙]).toEqual([true, 甲]);
  const 计划 = JSON.stringify(await 读('user_protocols', { _id: 甲.protocolId }));
  // The plan is searched as text: the paused acid and the removed agreement must be gone, while
  // the pillowcase and skin record tasks of day seven remain.
  expect([酸.id, 'hands-off', 'd7-pillowcase', 'd7-skin-record'].map((名) => 计划.includes(名))).toEqual([
    false,
    false,
    true,
    true,
  ]);
  // The review given when generating ends up on report 1, the earlier period, and not on the new
  // draft.
  expect((await 读('user_weekly_reports', { reportNumber: 1 }))[0].review).toMatchObject({ irritation: true });
});

test('步骤说过一次就记在架上：草稿不因此过期，下一份也不再问；自己写的说法留着', async () => {
  const { 函数, 读, 改 } = await 一个人('no-plan');
  const 一瓶 = (id: string, name: string, role = '') => ({ ...一件(id, role, '水'), name, status: 'active' });
  const 架上 = [一瓶('a', 'Blue bottle'), 一瓶('b', 'Face wash'), 一瓶('c', '白瓶', '晚上的面霜')];
  await 改('user_assets', { assets: 架上 });
  const 写一份 = async () => {
    await 函数('generatePrescription');
    await expect.poll(async () => (await 函数('generationPrecheck')).generating).toBe(false);
    return (await 函数('generationPrecheck')).draft;
  };
  const { reportId } = await 写一份();
  await 函数('updateAssetVerdict', { reportId, assetId: 'a', verdict: '主力', role: '防晒' });
  expect((await 函数('generationPrecheck')).draft).toMatchObject({ reportId, stale: false });
  const [{ assets }] = await 读('user_assets');
  // Three ways a role is settled: "a" was told by the user, "b" was recognised by its name, and
  // "c" keeps its own wording because that is already understood.
  expect(assets.map(({ role }: 产品) => role)).toEqual(['防晒', '洁面', '晚上的面霜']);
  // 后来在架上改成自己的说法：再动草稿，也不把它改回去。
  await 改('user_assets', { assets: assets.map((它: 产品) => (它.id === 'a' ? { ...它, role: '海边用' } : 它)) });
  expect(await 函数('removeAgreement', { reportId, agreementId: 'pillowcase' })).toMatchObject({ success: true });
  expect((await 读('user_assets'))[0].assets[0].role).toBe('海边用');
  await 改('user_assets', { assets });
  const 新的 = await 写一份();
  const [{ prescription }] = await 读('user_weekly_reports', { _id: 新的.reportId });
  // With sunscreen, cleanser and cream all known from the shelf, the new draft has nothing to ask
  // and nothing to report as missing.
  expect([prescription.unknown, prescription.needs]).toEqual([[], []]);
});

test('直接排计划：缺什么就说什么', async () => {
  const { 函数, 读, 改 } = await 一个人('no-plan');
  const [{ assets }] = await 读('user_assets');
  const 一步步: [集合: string, 改动: object, 码: string][] = [
    ['user_assets', { assets: [{ ...assets[0], status: 'pending' }] }, 'assets_pending'],
    ['user_profiles', { onboardTasks: { menstrual: false } }, 'menstrual_incomplete'],
    ['user_profiles', { gender: '' }, 'gender_confirmation_required'],
  ];
  // The changes pile up and are not undone between rounds. The second round must therefore report
  // the menstrual question although the assets are still pending, which fixes the order of the
  // checks as well.
  for (const [集合, 改动, error] of 一步步) {
    await 改(集合, 改动);
    expect(await 函数('generateProtocol')).toMatchObject({ error });
  }
  expect(await 读('user_protocols')).toEqual([]);
});

test('一天以前确认的身体情况不算数：不收，也不照它写；昨天写好的说明书说成过期，装着上一版的手机也有路走', async () => {
  const { 函数 } = await 一个人('mid-plan');
  await 函数('generatePrescription');
  const 草稿 = async () => (await 函数('generationPrecheck')).draft;
  await expect.poll(草稿).toMatchObject({ stale: false });
  // 25 hours is just past the one-day validity of the answers.
  const 一天多前 = Date.now() - 25 * 3_600_000;
  const 存 = (confirmedAt: number) =>
    函数('saveGenerationSettings', { categories: ['护肤'], safetyScreen: { ...安全, confirmedAt } });
  expect(await 存(一天多前)).toEqual({ error: 'safety_confirmation_required' });
  // Moves the server's clock instead of waiting, so the confirmation made at sign-in and the draft
  // both become too old.
  await 发('dev/clock', { offset: 25 * 3_600_000 });
  for (const 名 of ['generatePrescription', 'generateProtocol'])
    expect(await 函数(名)).toMatchObject({ error: 'safety_confirmation_required' });
  const { reportId } = await 草稿();
  expect(await 函数('acceptPrescription', { reportId })).toEqual({ error: 'prescription_stale', staleReason: 'other' });
  // The clock belongs to the server that the other tests also use, so it has to be set back.
  await 发('dev/clock', { offset: 0 });
});

test('直接排计划：没建档的被拒绝；同一个请求只排一份；重排换出一份新的', async () => {
  expect(await (await 一个人('new')).函数('generateProtocol')).toMatchObject({ error: 'profile_incomplete' });
  const { 问, 函数, 读 } = await 一个人('ended-plan');
  const 排 = () => 函数('generateProtocol', { requestId: '甲' });
  // The second call repeats the same requestId and must get the first answer again rather than a
  // second plan.
  expect(await 排()).toEqual(await 排());
  await 发('dev/scenarios', { scenario: 'rebuild-done' });
  expect((await 问('protocol/watch')).协议.状态).toBe('running');
  await expect.poll(async () => (await 问('protocol/watch')).协议.结局?.success).toBe(true);
  // A duplicate from the repeated request would show up here as a fourth plan.
  expect(await 读('user_protocols')).toHaveLength(3);
});

test('当天换一份计划：做过的、记下的都还在；补剂认的是产品，不是位置', async () => {
  const { 问, 函数, 读, 改 } = await 一个人('mid-plan');
  const safetyScreen = { ...安全, confirmedAt: Date.now() };
  await 函数('saveGenerationSettings', { categories: ['护肤', '睡眠', '运动', '补剂'], safetyScreen });
  const [旧的] = await 读('user_protocols');
  const [{ assets }] = await 读('user_assets');
  // Rebuilds the shelf from the original assets each time, so supplements of an earlier call are
  // gone, then creates a new plan for the same day. It also checks that nothing on the following
  // day is marked as done.
  const 换一份 = async (...补剂们: string[]) => {
    const 加上 = 补剂们.map((name) => ({ ...assets[0], id: name, name, type: 'supplement', role: '' }));
    await 改('user_assets', { assets: [...assets, ...加上] });
    const { documentId } = await 函数('generateProtocol');
    const [{ weeklyProtocol }] = await 读('user_protocols', { _id: documentId });
    const [今天的, 明天的] = weeklyProtocol.days as 周计划['days'];
    expect(明天的?.some(({ completed }) => completed)).toBe(false);
    return { documentId, 今天的: 今天的 ?? [], 做过的: 今天的?.filter(({ completed }) => completed) ?? [] };
  };

  const 新的 = await 换一份('锌', '胶原');
  const 早上的 = 新的.今天的.filter(({ id }) => id.startsWith('d1-am-'));
  expect(新的.做过的).toEqual([...早上的, expect.objectContaining({ id: 'd1-sleep' })]);
  // The old plan is in its fourth day, so the value recorded under d4-sleep has to reappear under
  // d1-sleep in the new one.
  const 记下的 = 旧的.weeklyProtocol.days[3].find(({ id }: { id: string }) => id === 'd4-sleep').value;
  expect([早上的.length > 0, 新的.做过的.at(-1)?.value]).toEqual([true, 记下的]);

  const itemId = 新的.今天的.find(({ content }) => content === '胶原')?.id;
  await 问('protocol/toggle', { documentId: 新的.documentId, itemId, completed: true });
  // 胶原 was second among the supplements when ticked and is now alone, yet it stays completed. In
  // the next plan 锌 takes that place and must not inherit the tick.
  expect((await 换一份('胶原')).做过的.map(({ content }) => content)).toContain('胶原');
  expect((await 换一份('锌')).做过的.map(({ content }) => content)).not.toContain('锌');
});
