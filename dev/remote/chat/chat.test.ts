/*
 * Tests the chat from the recognised sentence to the stored data. Intent recognition is checked on
 * its own first; after that, whole rounds run through 做一轮, and the database is read back through
 * 办文档 to see what changed. The accounts are looked up once before the tests and shared by them, so
 * a test that writes does so to an account other tests use too.
 */
import { beforeAll, expect, test } from 'vitest';
import { 聊天动作登记 } from '../../../service/interface-logic/project/chat-action-registry';
import { 设置协议任务完成状态 } from '../../../service/interface-logic/project/protocol-checkin';
import { 装备文档模式 } from '../../../web/toolkit/contracts/api/products';
import { 协议文档模式 } from '../../../web/toolkit/contracts/plan-document';
import type { 集合名 } from '../../../web/toolkit/contracts/stored/documents';
import { 远端句柄 } from '../model/schema';
import { 准备替身 } from '../test-remote';
import { 认出意图 } from './intents';
import { 做一轮, 查一轮, type 脾气 } from './rounds';
import { 办文档 } from './turn';

准备替身();
let [甲, 乙, 过完的] = ['', '', ''];

beforeAll(async () => {
  // Throws when no phone number ends this way, so missing seed data stops the run here and not in
  // some later comparison.
  const 找 = async (尾号: string) =>
    (await 远端句柄().selectFrom('user').select('id').where('phone', 'like', `%${尾号}`).executeTakeFirstOrThrow()).id;
  [甲, 乙, 过完的] = [await 找('00000002'), await 找('00000005'), await 找('00000003')];
});

/**
 * Each call gets a fresh requestId unless 更多 overrides it, so a round repeats only where a test
 * asks for that. The empty navigateTargets means that no guide card can come back.
 */
function 说(用户id: string, message: string, 更多 = {}, 脾气?: 脾气) {
  const 请求 = { message, conversationId: '', requestId: crypto.randomUUID(), navigateTargets: [] };
  return 做一轮(用户id, { ...请求, locale: 'zh-CN', tone: '温柔', ...更多 }, 脾气);
}

// These pairs guard both the patterns and the order of the intent table. “我没怀孕，今晚用什么” has to slip
// past the pregnancy entry and reach the plan, while “用了 A 醇脸刺痛，还能用吗” has to stop at the
// irritation entry, which comes before the retinoid question.
test.each([
  ['I had a bowl of rice for lunch', 'log_food'],
  ['我今天没吃米饭', 'unknown'],
  ['昨天吃了一碗米饭', 'unknown'],
  ['今天吃了多少热量', 'read_diet'],
  ['防晒还没打卡', 'unknown'],
  ['Tick off sunscreen', 'check_in'],
  ['Delete today’s lunch', 'delete_meal'],
  ['昨晚喝多了', 'offer_alcohol_rescue'],
  ['请继续讲讲刚才提到的皮肤舒缓与恢复方案。', 'skin_sos'],
  ['重新生成计划', 'guide_new_protocol'],
  ['What should I do tonight?', 'read_plan'],
  ['我怀孕了', 'pregnancy'],
  ['我好像怀孕了，今晚做什么', 'pregnancy'],
  ['那今晚的 A 醇还能用吗', 'pregnancy'],
  ['I’m pregnant', 'pregnancy'],
  ['can I still use retinol tonight?', 'pregnancy'],
  ['Is retinol safe during pregnancy?', 'pregnancy'],
  ['我朋友怀孕了', 'unknown'],
  ['我没怀孕，今晚用什么', 'read_plan'],
  ['My sister is pregnant', 'unknown'],
  ['I’m not pregnant. What should I do tonight?', 'read_plan'],
  ['I’m nursing a cold', 'unknown'],
  ['防晒还能用吗', 'unknown'],
  ['A 醇涂完了', 'check_in'],
  ['我现在是孕妇，今晚用什么', 'pregnancy'],
  ['今晚的视黄醇还要涂吗', 'pregnancy'],
  ['We’re trying for a baby', 'pregnancy'],
  ['我怀孕那会儿没长痘', 'unknown'],
  ['用了 A 醇脸刺痛，还能用吗', 'offer_skin_sos'],
])('%s → %s', (原话, 名称) => expect(认出意图(原话).名称).toBe(名称));

test.each(['我中午吃了一碗米饭', '删掉今天的午餐', '今天吃了多少热量', '昨晚喝多了', '脸有点泛红', '我怀孕了'])(
  '毒舌也不拿吃的和身体损人：%s',
  (原话) => expect(认出意图(原话).损).toBeUndefined(),
);

test('同一个编号只做一遍；轮次、会话和照片都只属于自己', async () => {
  const 问 = () => 说(甲, '加餐吃了一个苹果', { requestId: '一' });
  // Two calls overlap and the third starts after they end, so this covers both joining a running
  // round and reading a stored one.
  const [头一遍, ...其余] = [...(await Promise.all([问(), 问()])), await 问()];
  expect([...其余, await 查一轮(甲, '一')]).toEqual([头一遍, 头一遍, 头一遍]);
  const { data } = await 办文档(甲, { operation: 'get', collection: 'diet_records', filters: { source: 'ai' } });
  // One record after three calls shows that the food was written once, not merely answered alike.
  expect(data).toHaveLength(1);

  const conversationId = 头一遍?.conversationId;
  // 乙 uses the very id 甲 used, and still finds nothing.
  expect(await 查一轮(乙, '一')).toEqual({ status: 'unknown' });
  expect((await 说(甲, '你好', { conversationId })).conversationId).toBe(conversationId);
  expect((await 说(乙, '你好', { conversationId })).conversationId).not.toBe(conversationId);
  // The photo lookup throws inside the round, which turns into a failed status and not a rejected
  // promise.
  expect((await 说(乙, '看看', { imageId: '别人的' })).status).toBe('failed');
});

test.each([
  ['给鱼油打卡', 'user_protocols'],
  ['以后叫我阿圆吧', 'user_profiles'],
] as const)('“%s”真的改了数据，撤销又改回去', async (原话, collection) => {
  const 现状 = async () => {
    const [文档] = (await 办文档(甲, { operation: 'get', collection })).data;
    // Splitting gives one piece more than there are completed tasks, so two done tasks give 3.
    // Together with the nickname, this one pair shows the effect of either sentence.
    return [文档?.nickname, JSON.stringify(文档).split('"completed":true').length];
  };
  const 之前 = await 现状();
  const [动作] = (await 说(甲, 原话)).actions;
  expect(await 现状()).not.toEqual(之前);
  await 聊天动作登记.撤销(甲, 动作?.operationId ?? '');
  expect(await 现状()).toEqual(之前);
});

test('打过卡的不再打，也不拿别的顶替；计划过完了，就没有可打的', async () => {
  const 回答 = async (用户id: string, 原话: string) => {
    const { messages, actions } = await 说(用户id, 原话);
    return [messages.join(''), actions.length];
  };
  await 说(甲, '给防晒打卡');
  // The second request must name the same task and carry no action, so there is nothing to undo.
  expect(await 回答(甲, '给防晒打卡')).toEqual([expect.stringMatching(/^「防晒，.*已经打过卡了/), 0]);
  expect(await 回答(过完的, '洁面做完了')).toEqual(['今天没有计划可以打卡。', 0]);
});

test('说好不用的那一样，也是一件要打卡的：没打，就不说都做完了', async () => {
  const [计划] = (await 办文档(乙, { operation: 'get', collection: 'user_protocols' })).data;
  // The test relies on index 3 being the list the chat treats as today's.
  const 任务们 = 协议文档模式.parse(计划).weeklyProtocol?.days[3] ?? [];
  const 歇着 = 任务们.find(({ id }) => id.includes('-pm-'))?.id ?? '';
  await 远端句柄()
    .updateTable('vorbel_protocol_task')
    .set({ linked_asset_action: '今日禁用' })
    .where('source_task_id', '=', 歇着)
    .execute();
  // Everything but 歇着 is completed, leaving the banned task as the sole open one.
  for (const { id: 项目id } of 任务们)
    await 设置协议任务完成状态(远端句柄() as never, {
      ...{ 用户id: 乙, 协议id: String(计划?._id), 项目id, completed: 项目id !== 歇着 },
    });
  // The pattern allows one bullet up to the end of the text, so a second open task would break the
  // match.
  expect((await 说(乙, '今天还要做什么')).messages.join('')).toMatch(/还有：\n· [^·]+$/);
});

test('账号上说了怀孕，或者刚做过医美：先停着的那一步不劝她做，也不替她打卡', async () => {
  const 读 = async (collection: 集合名) => (await 办文档(甲, { operation: 'get', collection })).data[0] ?? {};
  const 改 = async (collection: 集合名, data: object) =>
    办文档(甲, { operation: 'update', collection, documentId: String((await 读(collection))._id), data } as never);
  const 今天的 = 协议文档模式.parse(await 读('user_protocols')).weeklyProtocol?.days[3] ?? [];
  // If no such task exists, content is empty, and the not.toContain check below then fails,
  // because every string contains the empty one.
  const { content = '', linkedAssetId } =
    今天的.find(({ slot, linkedAssetAction: 做 }) => slot === '晚' && 做 === '建议使用') ?? {};
  const { assets } = 装备文档模式.parse(await 读('user_assets'));
  // The product linked to the chosen step gets a retinoid, which gives the pregnancy answer
  // something to hold back.
  await 改('user_assets', {
    assets: assets.map((一件) => (一件.id === linkedAssetId ? { ...一件, ingredients: ['Retinol'] } : 一件)),
  });
  const 答 = (safetyScreen: object) => 改('user_profiles', { onboardingStages: { safetyScreen } });
  for (const 是 of ['recentProcedure', 'pregnancy']) {
    // Clearing the answers first and seeing the step return keeps the second reason from passing
    // on what the first one left behind.
    await 答({ pregnancy: false });
    expect((await 说(甲, '今晚做什么')).messages.join('')).toContain(content);
    await 答({ pregnancy: false, [是]: true });
    const 今晚 = (await 说(甲, '今晚做什么')).messages.join('');
    expect(今晚).not.toContain(content);
    // The s flag lets the match run across the line breaks between bullets.
    expect(今晚).toMatch(/洁面.*保湿霜/s);
  }
  // The loop ends with pregnancy set, so even naming the step outright must not check it off.
  expect(JSON.stringify((await 说(甲, `${content}，做完了`)).actions)).not.toContain(content);
});

test('确认的事可以只成一部分', async () => {
  await 说(乙, '加餐吃了一个苹果和一根香蕉');
  // 确认缺一项 leaves the last record undeleted, hence one success followed by one failure.
  const [提议] = (await 说(乙, '删掉加餐', {}, { 确认缺一项: true })).pendingActions;
  expect(await 聊天动作登记.确认(乙, 提议?.pendingId ?? '')).toMatchObject({ 项组: [{ 成功: true }, { 成功: false }] });
});

test('对话的日期、次序和份数在库里挑，别的条件不因此漏掉', async () => {
  const collection = 'user_chat_conversations';
  // Gives 第0 and 第1 on the first day and 第2 on the second, each updated later than the one before.
  for (const [序, 日] of ['01', '01', '02'].entries()) {
    const data = { title: `第${序}`, businessDate: `2020-01-${日}`, locale: 'zh-CN', updatedAt: 1e12 + 序 };
    await 办文档(乙, { operation: 'add', collection, data: { ...data, messages: [{ content: `话${序}` }] } });
  }
  const orderBy = { field: 'updatedAt', direction: 'desc' } as const;
  const 最新的 = async (filters: Record<string, string>) =>
    (await 办文档(乙, { operation: 'get', collection, filters, orderBy, limit: 1 })).data;
  const 当天 = { type: 'text', businessDate: '2020-01-01', conversationKind: 'normal' };
  // The newest conversation overall is 第2, on another day. Cutting to one before filtering by date
  // would return nothing here.
  expect(await 最新的(当天)).toMatchObject([{ messages: [{ content: '话1' }] }]);
  // 第0 is the oldest of the three, so it is found only if the title is also applied before the
  // limit.
  expect(await 最新的({ type: 'text', title: '第0' })).toMatchObject([{ title: '第0' }]);
});
