/*
 * Checks that 尽量读出 loses as little as possible when part of an answer is malformed. 表 pairs a
 * schema with a sample answer and the paths it cannot do without. The first test damages the
 * sample one path at a time, in five ways, and compares the paths that make the whole answer
 * unreadable with that list. A second table gives malformed answers together with what must still
 * be read from them.
 */
import { expect, test } from 'vitest';
import * as z from 'zod';
import { 账号契约 } from './api/account';
import { 聊天契约, 聊天结果契约, 跟随聊天进度契约 } from './api/chat';
import { 确认动作契约 } from './api/chat-actions';
import { 手机号契约 } from './api/dashboard';
import { AI单轮契约, 全部会话契约, 补算一批契约 } from './api/dashboard-ai';
import { 公告收件人契约 } from './api/dashboard-notices';
import { 食物服务契约, 餐照识别契约 } from './api/food';
import { 改判决契约, 生成协议契约, 生成预检契约, 采纳说明书契约 } from './api/guide';
import { 记忆列表契约 } from './api/memory';
import { 成分表识别契约, 装备文档模式, 装备识别契约 } from './api/products';
import { 肤质分析契约 } from './api/skin';
import { 执行通话动作契约 } from './api/voice-call';
import { 说明书读取模式 } from './guide-document';
import { 协议文档模式 } from './plan-document';
import { 尽量读出 } from './reading';
import { 存着的饮食记录模式 } from './stored/diet-record';

const 服务id = '00000000-0000-4000-8000-000000000000';
const 做了 = { operationId: '1', description: '记了一碗饭', undoable: true };
const 提议 = { pendingId: '1', kind: 'k', title: '改计划', lines: ['删掉散步'], confirmLabel: '好', description: '改' };
/**
 * Lists hold two entries, so that dropping the damaged one can be told from losing the whole list.
 */
const 聊天回答 = {
  ...{ status: 'success', conversationId: 'c', attemptId: 'a', messages: ['记好了', '多喝水'], guideCard: 'gear' },
  ...{ actions: [做了, 做了], pendingActions: [提议, 提议] },
};
const 食物 = { id: '1', name: '粥', calories: 60, protein: 1, fat: 1, carbs: 12, estimatedGrams: 200, per100g: true };
const 资料 = {
  type: 'skincare',
  name: '精华',
  brand: '豆',
  role: '精华',
  instructions: '晚上用',
  ingredients: ['水', '视黄醇'],
};
const 任务 = {
  ...{ id: 'd1-a', category: '护肤', slot: '晚', content: '用精华', linkedAssetId: 'x', linkedAssetAction: '建议使用' },
  value: { kind: 'exercise', level: 'walk', activities: ['run'], savedAt: 1 },
};
const 步骤 = { id: 's', role: '精华', assetId: 'x', assetName: '精华', onlyOnDays: ['周一'] };
/**
 * Only paths present in this sample get damaged, so a new member of the guide needs a value here
 * to be checked.
 */
const 说明书 = {
  ...{ schemaVersion: 1, language: 'zh-CN', periodNumber: 1, status: 'draft', createdAt: 1, mode: 'full' },
  ...{ categories: ['护肤'], situation: '偏干', situationExtra: ['起皮'], sources: [{ label: '照片', date: '今天' }] },
  ...{ causes: [{ text: '天冷', basis: '天气' }], goals: [{ id: 'g', text: '不起皮', measure: '摸' }] },
  ...{
    routine: { morning: [步骤], evening: [步骤, 步骤] },
    weekSchedule: [{ day: '周一', slot: '酸' }],
    alternation: '隔天',
  },
  assetVerdicts: [{ assetId: 'x', name: '精华', role: '精华', verdict: '主力', reason: '合适' }],
  ...{ unknown: [{ assetId: 'y', question: '是什么' }], needs: [{ role: '防晒', what: '要一支' }] },
  ingredientNotes: [{ name: '视黄醇', note: '怀孕不能用', relatedAssetIds: ['x'] }],
  agreements: [{ id: 'a', text: '早睡', basis: '熬夜', unit: '每天' }],
  lifestyle: [{ category: '睡眠', text: '早睡', goalIds: ['g'] }],
  supplements: [{ assetId: 'z', name: '维C', timing: '早', note: '随餐' }],
  cautions: { emergency: ['肿了就停'], stop: ['刺痛'], hospital: ['流脓'] },
  ...{ expectations: ['两周'], prerequisites: '不在孕期' },
};

// 提醒缺了一句的说明书，不能让人照着做。
const 说明书少不了的 =
  'periodNumber status createdAt assetVerdicts ingredientNotes.*.name ingredientNotes.*.note ' +
  'cautions.emergency.* cautions.stop.* cautions.hospital.* prerequisites';

/**
 * 模型答的每一样。后一栏是少不了的成员：它怪了，人看到的是“没读懂”，而不是剩下的一半。
 * 其余的怪了，只少那个成员，或者列表里的那一项。
 */
const 表: Record<string, [模式: z.ZodType, 回答: object, 少不了的: string]> = {
  聊天: [聊天契约.成功, 聊天回答, 'status messages.*'],
  取回聊天: [聊天结果契约.成功, 聊天回答, 'status messages.*'],
  聊天进度: [
    跟随聊天进度契约.推送,
    {
      进度: {
        状态: 'running',
        服务id,
        revision: 1,
        轮次id: 'r',
        开始时间: 1,
        步骤: [{ 种类: '写回复', 状态: 'done' }],
        正文: '你',
      },
    },
    '进度.状态 进度.服务id 进度.revision 进度.轮次id 进度.开始时间',
  ],
  // 漏看一项没成的，就会说成都办好了。
  确认动作: [
    确认动作契约.成功,
    { description: '改', result: '好', items: [{ description: '删散步', ok: true, message: '' }] },
    'items.*.description items.*.ok items.*.message',
  ],
  通话动作: [执行通话动作契约.成功, { content: '好', actions: [做了], pendingActions: [提议] }, 'content'],
  认食物: [食物服务契约.成功, { success: true, foods: [食物, 食物] }, ''],
  认餐照: [
    餐照识别契约.成功,
    { 图片: { id: '1', url: '/x', mimeType: 'image/png', size: 1 }, 食物组: [食物, 食物], 识别错误: null },
    '图片.id 图片.url 图片.mimeType 图片.size',
  ],
  认产品: [装备识别契约.成功, { ...资料, image: { id: '1', url: '/x' } }, 'image.id image.url'],
  认成分: [成分表识别契约.成功, { ingredients: ['水', '视黄醇'] }, ''],
  // 超出 10 分的是别的量表，四个都不能信。
  肤质: [肤质分析契约.成功, { od: 3, sr: 4, pn: 5, wt: 6, confidence: 0.9 }, 'od sr pn wt'],
  记忆: [
    记忆列表契约.成功,
    {
      memories: [1, 2].map((号) => ({
        _id: `${号}`,
        content: '爱散步',
        category: '习惯',
        source: 'chat',
        weight: 1,
        createdAt: '',
        updatedAt: '',
      })),
    },
    'memories',
  ],
  预检: [
    生成预检契约.成功,
    {
      ...{ needsOnboarding: false, generating: false, accepting: null, firstGenerationDone: true, activeSkincare: 2 },
      draft: { reportId: 'r', stale: true, staleReason: 'gear', addedGear: ['精华'], removedGear: [] },
      ...{ lackingIngredients: ['乳液'], pendingAssets: 0, lastCategories: ['护肤', '饮食'] },
      serverTime: 1,
    },
    'needsOnboarding generating firstGenerationDone activeSkincare draft.reportId draft.stale pendingAssets',
  ],
  采纳: [采纳说明书契约.成功, { success: true, protocolId: 'p' }, 'success protocolId'],
  生成被拒: [采纳说明书契约.成功, { error: 'prescription_stale', staleReason: 'gear', addedGear: ['精华'] }, 'error'],
  排计划: [生成协议契约.成功, { success: true, documentId: 'd' }, ''],
  说明书: [说明书读取模式, 说明书, 说明书少不了的],
  改过的说明书: [
    改判决契约.成功,
    { success: true, prescription: 说明书 },
    `success ${说明书少不了的.replace(/\S+/g, 'prescription.$&')}`,
  ],
  存着的计划: [
    协议文档模式,
    {
      _id: 'p',
      userId: 'u',
      generatedAt: 1,
      weeklyProtocol: {
        startDate: '2026-03-02',
        generatedAt: 1,
        days: [[任务, 任务], ...Array(6).fill([])],
        completedMap: {},
      },
    },
    '_id generatedAt weeklyProtocol.startDate weeklyProtocol.days.*',
  ],
  存着的产品: [
    装备文档模式,
    { _id: 'u', assets: [1, 2].map((号) => ({ ...资料, id: `${号}`, status: 'active', usage: 'new' })) },
    '_id assets',
  ],
  存着的饮食: [
    存着的饮食记录模式,
    { _id: '1', foodName: '粥', date: '2026-03-02', meal: 'lunch', calories: 90, carbs: 20 },
    '_id date',
  ],
};

type 树 = Record<string, unknown>;
/**
 * Lists the path of each node, containers as well as leaves, parents first and without the root:
 * {a: [1]} gives ['a'] and ['a', '0']. An empty list gives just its own path.
 */
const 各处 = (值: unknown, 路: string[] = []): string[][] =>
  typeof 值 !== 'object' || 值 === null
    ? [路]
    : [...(路.length > 0 ? [路] : []), ...Object.entries(值).flatMap(([键, 里面]) => 各处(里面, [...路, 键]))];
function 弄怪(回答: object, 路: string[], 怪: unknown): object {
  // The copy keeps the shared samples intact. Going through JSON also separates an object used
  // twice, such as 做了 in actions, so damage to one entry does not reach the other.
  const 新的 = JSON.parse(JSON.stringify(回答));
  // Finds the parent of the spot; for a path of one key that is the copy itself.
  const 里面 = 路.slice(0, -1).reduce((层, 键) => 层[键] as 树, 新的 as 树);
  // undefined means the part is missing. A list entry is spliced out, because delete would leave a
  // hole instead of a shorter list.
  if (怪 === undefined && Array.isArray(里面)) 里面.splice(Number(路.at(-1)), 1);
  else if (怪 === undefined) delete 里面[路.at(-1) as string];
  else 里面[路.at(-1) as string] = 怪;
  return 新的;
}
/**
 * Some of these fit a member by chance, as an unknown word does where free text is allowed, which
 * is why several are tried on each path.
 */
const 怪样们 = { 空着: null, 少了: undefined, 没见过的值: '没见过', 别的东西: { 别的: [1] }, 大得离谱: 1e9 };

/** 这几样缺了一处就会说反，所以整个不要：漏掉一种成分，孕期的提醒也就漏了。 */
const 整个不要 = /ingredients|lines|value/;

/**
 * True when 外 is a proper ancestor of 里: ['a'] is one of ['a', '0'], but not of itself.
 */
const 在里面 = (里: string[], 外: string[]) => 外.length < 里.length && 外.every((键, 序) => 键 === 里[序]);

test.each(Object.entries(表))('%s：一处怪了，别的都还在', (_名, [模式, 回答, 少不了的]) => {
  const 路们 = 各处(回答);
  // Does two jobs: it collects the paths whose damage loses the whole answer and, when something
  // is left, checks that unrelated text survived.
  const 没了的 = 路们.filter((路) => {
    const 读出的 = Object.values(怪样们).map((怪) => 尽量读出(模式, 弄怪(回答, 路, 怪)));
    // The list entry around the damage, which may be dropped with it: foods.0.name gives foods.0.
    // Outside a list findLastIndex gives -1, so the slice is empty and the length check below
    // skips it.
    const 那一项 = 路.slice(0, 路.findLastIndex((键) => /^\d+$/.test(键)) + 1);
    for (const { 值: 剩下的 } of 读出的) {
      if (剩下的 === undefined || 整个不要.test(路.join('.'))) continue;
      const 还在的 = JSON.stringify(剩下的);
      for (const 别处 of 路们) {
        const 值 = 别处.reduce<unknown>((层, 键) => (层 as 树)[键], 回答);
        // Only text is compared, since a number such as 1 could turn up in the JSON by accident.
        // The damaged path, its list entry and whatever lies under either are exempt.
        if (typeof 值 === 'string' && ![路, 那一项].some((外) => 外.length > 0 && (外 === 别处 || 在里面(别处, 外))))
          expect(还在的, `${路.join('.')} 怪了，${别处.join('.')} 也没了`).toContain(值);
      }
    }
    // One unreadable result out of the five is enough to count the path as indispensable.
    return 读出的.some(({ 值 }) => 值 === undefined);
  });
  // Keeps the deepest paths: if items, items.0 and items.0.ok all fail, only items.0.ok remains.
  const 最里面的 = 没了的.filter((路) => !没了的.some((别处) => 在里面(别处, 路)));
  // Indexes become *, so messages.0 and messages.1 fold into one messages.*. The Set keeps the
  // order of the sample's members, and 少不了的 must be written in that order.
  const 写成 = new Set(最里面的.map((路) => 路.join('.').replace(/\b\d+\b/g, '*')));
  // The match is exact, so a row also fails when a listed member stops being indispensable.
  expect([...写成].join(' ')).toBe(少不了的);
});

const 会话 = {
  ...{ userId: 'u', providerConversationId: 'c', startedAt: '', updatedAt: '' },
  ...{ turns: 1, tokens: 1 },
};
/**
 * Builds both the input and the expected value of the last row, where the unknown override 观察 must
 * be read as 不建议用.
 */
const 改判 = (verdict: unknown) => ({
  assetVerdicts: [{ ...说明书.assetVerdicts[0], userOverride: { verdict } }],
});
const 没绑的 = 账号契约.成功.pick({ phone: true, avatarUrl: true });
/**
 * A text where a list belongs. The step must go, because losing only the limit would turn a Monday
 * step into a daily one.
 */
const 只说周一 = { ...步骤, onlyOnDays: '周一' };
// toMatchObject compares just the members named in 值, but lists must have equal length, which
// proves that an unreadable entry was dropped. Conversions are pinned too: 79.2 becomes 79 where a
// whole number is wanted, and one second past 1970 becomes 1000.
test.each([
  ['只办了事、没有话：办了的照样说得出', 聊天契约.成功, { ...聊天回答, messages: null }, { actions: [做了, 做了] }],
  [
    '办好的一项没有话：还是办好了',
    确认动作契约.成功,
    { items: [{ ok: true, message: null }] },
    { items: [{ ok: true }] },
  ],
  [
    '没有昵称的人：后台也列得出来',
    全部会话契约.成功,
    { items: [{ ...会话, nickname: null }], total: 1 },
    { items: [{ ...会话, nickname: '' }] },
  ],
  [
    '读不出只在哪几天用：不说成天天用',
    说明书读取模式,
    { ...说明书, routine: { evening: [只说周一, 步骤] } },
    { routine: { evening: [步骤] } },
  ],
  ['写成文字的数就是那个数', 肤质分析契约.成功, { od: '8.5', sr: ' 3 ', pn: '很高' }, { od: 8.5, sr: 3 }],
  [
    '克数写成文字也算数；读不出的不当成没说',
    食物服务契约.成功,
    { foods: ['300', '一大碗', null].map((estimatedGrams) => ({ ...食物, estimatedGrams })) },
    { foods: [{ estimatedGrams: 300 }, { estimatedGrams: Number.NaN }, { name: '粥' }] },
  ],
  [
    '同一件事的几种写法：空着的不写，时刻是毫秒或文字，数有零头',
    z.object({
      ...{ name: z.string().nullable(), kind: z.enum(['gift']).nullable(), tag: z.string().optional() },
      ...{ readAt: z.string(), savedAt: z.number(), calories: z.int(), items: z.array(z.object({ id: z.string() })) },
    }),
    { kind: '', tag: null, readAt: 0, savedAt: '1970-01-01T00:00:01.000Z', calories: 79.2, items: [{}, { id: '1' }] },
    { name: null, kind: null, readAt: '1970-01-01T00:00:00.000Z', savedAt: 1000, calories: 79, items: [{ id: '1' }] },
  ],
  [
    '没有编号、没有号码，写成空的文字也是没有',
    z.object({
      ...补算一批契约.成功.pick({ 下一个起始用户id: true }).shape,
      ...手机号契约.成功.shape,
      ...没绑的.shape,
    }),
    { 下一个起始用户id: '', 手机号: '', phone: '', avatarUrl: '' },
    { 下一个起始用户id: null, 手机号: null, phone: null, avatarUrl: null },
  ],
  [
    '不知道手机号的收件人，也还在名单里',
    公告收件人契约.成功,
    {
      target: 2,
      read: 0,
      unread: 2,
      matched: 2,
      items: [{ userId: '甲' }, { userId: '乙', nickname: '', phone: null }],
    },
    { items: [{ userId: '甲' }, { userId: '乙', nickname: null, phone: '' }] },
  ],
  [
    '不给看原文的一轮，过程照样读得出',
    AI单轮契约.成功,
    { found: true, contentVisible: false, turn: { startedAt: 0, endKind: '完成', steps: [], finalReply: '' } },
    { turn: { toolCalls: [], injections: [], finalReply: null } },
  ],
  ['不认得的改判不算推荐', 说明书读取模式, { ...说明书, ...改判('观察') }, 改判('不建议用')],
])('%s', (_名, 模式, 回答, 值) => expect(尽量读出(模式, 回答)).toMatchObject({ 值 }));

// The schema is a bare number with no member or list entry around it to drop, so the reader has to
// give up.
test('要一个数，来的是一段文字：读不出，也不一直试下去', () => {
  expect(尽量读出(z.number(), '8')).not.toHaveProperty('值');
});
