/*
 * Checks through the HTTP interface that a write sent again under the same operationId takes
 * effect once and gets the same answer, and that an older one arriving late does not undo a newer
 * one. 各行 supplies, for each contract, the bodies to send and a way to read the state they change;
 * one parameterised test runs through these rows. The tests after it cover single cases such as
 * refusals, merged offline check-ins and expiry. Tests that move the clock set it back themselves.
 */
import { expect, test } from 'vitest';
import { 读出契约们 } from '../../tests/all-contracts';
import { 应用前缀 } from '../../web/toolkit/contracts/api/contract';
import { 食物服务契约 } from '../../web/toolkit/contracts/api/food';
import { 业务日期偏移 } from '../../web/toolkit/contracts/business-date';
import { 装饰位, 装饰放得下 } from '../../web/toolkit/contracts/decorations';
import { 列出全部造型 } from '../../web/toolkit/contracts/looks';
import { 远端句柄 } from './model/schema';
import { 准备替身 } from './test-remote';

const { 发 } = 准备替身();

// biome-ignore lint/suspicious/noExplicitAny: 各条路径的回答样子不同，由看的人来挑。
type 问 = (路径: string, 正文?: object) => Promise<any>;
type 一行 = {
  种子?: string;
  /** 先备好，再给出正文；给两份的，后一份把前一份改了回去或改成别的。 */
  正文: (问: 问) => object[] | Promise<object[]>;
  /**
   * Reads the state that the contract changes. Results are compared by equality, so two reads with
   * no write between them must agree.
   */
  看: (问: 问) => Promise<unknown>;
};

const 宠物 = (问: 问) => 问('pet/state');
const 计划 = async (问: 问) => (await 问('database', { operation: 'get', collection: 'user_protocols' })).data[0];
/**
 * Points at a morning item of day one; rows that need another item override itemId after the
 * spread.
 */
const 任务 = async (问: 问) => ({ documentId: (await 计划(问))._id, itemId: 'd1-am-cleanse' });
/**
 * Reads the first item of day one, which the tests using it expect to be d1-am-cleanse.
 */
const 勾 = async (问: 问) => (await 计划(问)).weeklyProtocol.days[0][0].completed;
const 散步 = { kind: 'exercise', level: 'walk', activities: [], savedAt: 1 };
const 标记 = async (问: 问) => (await 问('collection/status', { supportedSeriesIds: [] })).marks.length;
/**
 * Content and weight are both returned, so an added memory and a changed weight each show up as a
 * difference.
 */
const 记忆们 = async (问: 问) =>
  (await 问('memory/list')).memories.map(({ content, weight }: { content: string; weight: number }) => [
    content,
    weight,
  ]);
function 照片(字段: Record<string, string>): FormData {
  const 表单 = new FormData();
  for (const [名, 值] of Object.entries(字段)) 表单.set(名, 值);
  表单.set('files', new Blob([Buffer.from('89504e470d0a1a0a0000000000000000', 'hex')]), '头像.png');
  return 表单;
}
const 传头像 = async (问: 问): Promise<string> => (await 问('file/upload', 照片({ kind: 'avatar' }))).url;
const 存着几张 = async () => (await 远端句柄().selectFrom('vorbel_file').select('id').execute()).length;

/**
 * The keys are the exported names of the contracts, because the tests look each contract up by its
 * key.
 */
const 各行: Record<string, 一行> = {
  记水契约: { 正文: () => [{ amountMl: 250 }], 看: async (问) => (await 宠物(问)).water.length },
  删水契约: {
    // The drink is added while the body is being prepared, so it is already part of the state
    // before, and the delete shows as one fewer.
    正文: async (问) => [{ id: (await 问('pet/water/add', { amountMl: 250 })).id }],
    看: async (问) => (await 宠物(问)).water.length,
  },
  喂食契约: {
    async 正文(问) {
      // 天没亮时，示例账号今天还没吃过。
      const data = { date: (await 宠物(问)).businessDate, meal: 'snack', foodName: '粥' };
      const { id } = await 问('database', { operation: 'add', collection: 'diet_records', data });
      return [{ dietRecordId: id, action: '喂' }];
    },
    看: async (问) => (await 宠物(问)).feeds.length,
  },
  收团币契约: {
    async 正文(问) {
      // The visit comes before the state is read, so that there is a pending coin to pick.
      await 问('pet/visit');
      return [{ coinId: (await 宠物(问)).coins.pending[0].id }];
    },
    看: async (问) => (await 宠物(问)).coins,
  },
  买装饰契约: {
    正文: async (问) => [{ itemId: (await 宠物(问)).shop[0].id }],
    看: async (问) => (await 宠物(问)).coins.balance,
  },
  补签契约: {
    async 正文(问) {
      // Unticks an item of day three first, which leaves something for the call under test to make
      // up.
      await 问('protocol/toggle', { ...(await 任务(问)), itemId: 'd3-am-cleanse', completed: false });
      return [{}];
    },
    看: async (问) => (await 宠物(问)).coins.balance,
  },
  摆放装饰契约: {
    async 正文(问) {
      const { id } = (await 宠物(问)).shop[0];
      await 问('pet/shop/buy', { itemId: id });
      // Looks for a slot that can hold the first shop item. The second body names only the slot,
      // so the decoration must no longer be shown there.
      const slotId = 装饰位.find((位) => 装饰放得下(id, 位.id))?.id;
      return [{ slotId, decorationId: id }, { slotId }];
    },
    看: async (问) => (await 宠物(问)).decorations,
  },
  换造型契约: {
    种子: 'all-figures',
    // Takes two different looks, so the later body changes what the first one set; the seed named
    // above has to allow both.
    正文: () =>
      列出全部造型()
        .slice(-2)
        .map(({ id }) => ({ costumeId: id })),
    看: async (问) => (await 宠物(问)).costumeId,
  },
  打卡契约: {
    async 正文(问) {
      // Both bodies tick the same item and differ only in the level of exercise. The completed
      // flag alone would not show the second change, so the row compares the whole of day three.
      const 哪一项 = { ...(await 任务(问)), itemId: 'd3-exercise' };
      return [
        { ...哪一项, completed: true, value: 散步 },
        { ...哪一项, completed: true, value: { ...散步, level: 'over30' } },
      ];
    },
    看: async (问) => JSON.stringify((await 计划(问)).weeklyProtocol.days[2]),
  },
  合并打卡契约: {
    async 正文(问) {
      const { _id: documentId, version: baseVersion, weeklyProtocol } = await 计划(问);
      // Only one body is given, so this row stops after the replay check; the competing toggle has
      // its own test below.
      const 一次 = { operationId: '甲', itemId: 'd1-am-cleanse', businessDate: weeklyProtocol.startDate };
      return [{ documentId, baseVersion, changes: [{ ...一次, baseCompleted: true, completed: false }] }];
    },
    看: 勾,
  },
  如实标记契约: {
    async 正文(问) {
      // Marking and then unmarking the same meal brings the count of marks back to where it began.
      const 餐 = { kind: '餐次', targetId: 'lunch', businessDate: (await 宠物(问)).businessDate };
      return [
        { ...餐, marked: true },
        { ...餐, marked: false },
      ];
    },
    看: 标记,
  },
  添加记忆契约: { 正文: () => [{ content: '怕晒', category: '困扰', source: 'manual' }], 看: 记忆们 },
  重点记住契约: {
    async 正文(问) {
      await 问('memory/add', { content: '爱喝茶', category: '偏好', source: 'manual' });
      return [{ id: (await 问('memory/list')).memories[0]._id }];
    },
    看: 记忆们,
  },
  时区契约: {
    正文: () => [{ timeZone: 'Asia/Tokyo' }, { timeZone: 'America/New_York' }],
    看: async (问) => (await 问('me')).timeZone,
  },
  体验优化契约: {
    正文: () => [{ enabled: false }, { enabled: true }],
    看: async (问) => (await 问('me')).experienceImprovementEnabled,
  },
  偏好契约: {
    正文: () => [{ soundEnabled: false }, { soundEnabled: true }],
    看: async (问) => (await 问('me')).preferences,
  },
  改昵称契约: {
    正文: () => [{ nickname: '小豆' }, { nickname: '大豆' }],
    看: async (问) => (await 问('me')).nickname,
  },
  改头像契约: {
    async 正文(问) {
      const images = [await 传头像(问), await 传头像(问)];
      // 别处也用着，换下了才还在。
      await 问('database', { operation: 'add', collection: 'user_feedback', data: { content: '两张', images } });
      return images.map((avatarUrl) => ({ avatarUrl }));
    },
    看: async (问) => (await 问('me')).avatarUrl,
  },
  上传图片契约: { 正文: () => [照片({ kind: 'chat' })], 看: 存着几张 },
  装备识别契约: { 正文: () => [照片({ locale: 'zh-CN' })], 看: 存着几张 },
  保存肤质记录契约: {
    种子: 'ended-plan',
    async 正文(问) {
      const { reportId } = await 计划(问);
      // Gives all four dimensions the same score, so the two bodies differ by 3 against 5.
      const 选 = (score: number) => ['od', 'sr', 'pn', 'wt'].map((dimension) => ({ dimension, score }));
      return [
        { reportId, choices: 选(3) },
        { reportId, choices: 选(5) },
      ];
    },
    看: async (问) => (await 问('skin/review', { reportId: (await 计划(问)).reportId })).day7,
  },
};

async function 新的人(种子 = 'mid-plan'): Promise<问> {
  // Seeds an account and returns a sender bound to its token, so a test can act as that person
  // without passing the token along.
  const { token } = await 发('dev/seeds', { seed: 种子 });
  return (路径, 正文 = {}) => 发(`project/vorbel/${路径}`, 正文, token);
}

test('要办一次的契约都在这里走过', async () => {
  // 认食物的见下面；餐照只存一份，菜照样再认：tests/diet/meals.test.ts。
  const 别处走的 = ['食物服务契约', '餐照识别契约'];
  // Fails when a contract marked 办一次 has no row, and also when a row has no such contract. Both
  // sides are sorted, so the order of rows does not matter.
  const 要走的 = (await 读出契约们()).flatMap(([名, { 办一次 }]) => (办一次 && !别处走的.includes(名) ? 名 : []));
  expect(要走的.toSorted()).toEqual(Object.keys(各行).toSorted());
});

test.each(Object.entries(各行))('%s：照样再来，只办一次，答的也一样；早先送的迟到了，改不了后来的', async (名, 行) => {
  const 约 = new Map(await 读出契约们()).get(名);
  const 问 = await 新的人(行.种子);
  const 送 = (体: object | undefined, operationId?: string) => {
    // The contract holds the full path, while 问 adds the prefix itself, so it is cut off here.
    const 路径 = 约?.路径.slice(应用前缀.length) ?? '';
    return 问(operationId ? `${路径}?operationId=${operationId}` : 路径, 体);
  };
  // The bodies are built before the state is read, so the preparation does not count as an effect
  // of the call.
  const [先, 后] = await 行.正文(问);
  const 之前 = await 行.看(问);
  const 头次 = await 送(先, '这台.5');
  const 办了 = await 行.看(问);
  // A refusal comes back as a plain string, as in the refusal test below, so an object means the
  // call was accepted.
  expect(头次, '被拒绝了').toBeTypeOf('object');
  expect(办了).not.toEqual(之前);
  expect(await 送(先, '这台.5')).toEqual(头次);
  expect(await 行.看(问)).toEqual(办了);
  // With a single body there is nothing newer to protect, so the rest applies only to rows with
  // two.
  if (!后) return;
  const 后来的 = await 送(后, '这台.7');
  const 改了 = await 行.看(问);
  expect(改了).not.toEqual(办了);
  // 这台.5 was already used, while 这台.6 is new but numbered below 这台.7 from the same device. Both
  // must get the later answer and leave the state alone.
  for (const 编号 of ['这台.5', '这台.6']) expect(await 送(先, 编号)).toEqual(后来的);
  expect(await 行.看(问)).toEqual(改了);
  // 两台设备不比钟点：后到的算数。没有编号的旧页面也一样。
  for (const 编号 of ['那台.1', undefined]) {
    // Sends the later body again to restore its state; after that the earlier body, from another
    // device or without an id, has to win.
    await 送(后);
    await 送(先, 编号);
    expect(await 行.看(问)).toEqual(办了);
  }
});

test('费模型工夫的，同一个编号一起来也只做一遍', async () => {
  const 问 = await 新的人();
  const 认 = (operationId: string) =>
    问(`call-function?operationId=${operationId}`, {
      ...{ name: 食物服务契约.函数名, data: { action: 'parse', text: '两个鸡蛋' } },
    });
  // 每认一遍，食物的编号都是新的。
  const [头次, 又来, 下一句] = await Promise.all([认('甲'), 认('甲'), 认('乙')]);
  expect(又来).toEqual(头次);
  // A different id must give a different answer, which shows that the match above comes from
  // sharing one run and not from a fixed reply.
  expect(下一句).not.toEqual(头次);
});

test('拒绝了的那次迟到，也不会又办成；拒绝时什么也没留下', async () => {
  const 问 = await 新的人();
  const 早了 = { ...(await 任务(问)), itemId: '还没有', completed: false, operationId: '这台.1' };
  expect(await 问('protocol/toggle', 早了)).toBe('协议项目不存在');
  // The item is valid this time, but the operationId was already refused, so the old refusal is
  // repeated and nothing is unticked.
  expect(await 问('protocol/toggle', { ...早了, itemId: 'd1-am-cleanse' })).toBe('协议项目不存在');
  expect(await 勾(问)).toBe(true);
});

test('断网以前送的打卡还在路上，队里的先并进去了：它来了也不算', async () => {
  const 问 = await 新的人();
  const { documentId, itemId } = await 任务(问);
  const { version: baseVersion, weeklyProtocol } = await 计划(问);
  const 取消 = {
    operationId: '甲',
    itemId,
    businessDate: weeklyProtocol.startDate,
    baseCompleted: true,
    completed: false,
  };
  await 问('protocol/merge-checkins', { documentId, baseVersion, changes: [取消], operationId: '这台.9' });
  // 8 is below 9 on the same device, so this toggle is older than the merge. The answer is the
  // state the merge left, not the true that was asked for.
  expect(await 问('protocol/toggle', { documentId, itemId, completed: true, operationId: '这台.8' })).toEqual({
    completed: false,
  });
  expect(await 勾(问)).toBe(false);
});

test('打完今天的卡再往西飞，账号的今天退回去一天：勾照样并进去', async () => {
  // At this moment it is 02:00 UTC on 1 January, but 18:00 on 31 December in Los Angeles, so
  // moving the account there takes its today back by one day.
  await 发('dev/clock', { at: '2031-01-01T10:00:00+08:00' });
  const 问 = await 新的人();
  const { _id: documentId, version: baseVersion, weeklyProtocol } = await 计划(问);
  const 今天的 = {
    operationId: '甲',
    itemId: 'd4-pm-cleanse',
    businessDate: 业务日期偏移(weeklyProtocol.startDate, 3),
  };
  await 问('me/time-zone', { timeZone: 'America/Los_Angeles' });
  expect(await 问('protocol/toggle', { documentId, itemId: 今天的.itemId, completed: true })).toBe('未来日期不可打卡');
  const changes = [{ ...今天的, baseCompleted: false, completed: true }];
  // The merge accepts days up to today at UTC+14, which is 16:00 on 1 January here, so the item
  // refused above is taken.
  const 并了 = await 问('protocol/merge-checkins', { documentId, baseVersion, changes });
  // The clock goes back before the assertion, so a failure here does not leave later tests with a
  // shifted clock.
  await 发('dev/clock', { offset: 0 });
  expect(并了).toMatchObject({ appliedOperationIds: ['甲'] });
});

test('一次并进几项打卡，编号看不出先后也行', async () => {
  const 问 = await 新的人();
  const { _id: documentId, version: baseVersion, weeklyProtocol } = await 计划(问);
  const changes = ['d1-am-cleanse', 'd1-exercise'].map((itemId) => ({
    ...{ operationId: itemId, itemId, businessDate: weeklyProtocol.startDate },
    ...{ baseCompleted: true, completed: false },
  }));
  // The request has an id without a device and number; each change inside it still has its own
  // operationId, and those are what the answer lists.
  const 并了 = await 问('protocol/merge-checkins', { documentId, baseVersion, changes, operationId: '随便写的' });
  expect(并了).toMatchObject({ appliedOperationIds: changes.map(({ operationId }) => operationId) });
});

test('在另一台上又改过的，早先那次迟到，答的是现在的', async () => {
  const 问 = await 新的人();
  const 改名 = (nickname: string, operationId: string) => 问('profile/update', { nickname, operationId });
  // Both ids are used up with the old name first, one with a number and one without, so that the
  // later sends are repeats.
  for (const 编号 of ['这台.1', '没有先后的']) await 改名('旧豆豆', 编号);
  await 改名('新豆豆', '那台.1');
  // The stored answer held the old name; a repeat must report the present one and must not rename
  // again.
  for (const 编号 of ['这台.1', '没有先后的']) expect(await 改名('旧豆豆', 编号)).toEqual({ nickname: '新豆豆' });
});

test('一个月后，再也不来的人办过的事也不留着', async () => {
  // Reads the stored outcomes of all users, so the checks below do not depend on whose account is
  // asking.
  const 记着的 = async () =>
    (await 远端句柄().selectFrom('vorbel_operation').select('outcome_json').execute()).map((行) => 行.outcome_json);
  await (await 新的人())('profile/update', { nickname: '走了的豆', operationId: '这台.1' });
  // Proves that the outcome was stored at all; without this the last check could pass on an empty
  // table.
  expect((await 记着的()).join()).toContain('走了的豆');
  await 发('dev/clock', { offset: 31 * 86_400_000 });
  // The operation comes from a different person after 31 days have passed, so the old record has
  // to go without its owner coming back.
  await (await 新的人('new'))('memory/add', { content: '怕晒', category: '困扰', source: 'manual', operationId: '乙' });
  await 发('dev/clock', { offset: 0 });
  expect((await 记着的()).join()).not.toContain('走了的豆');
});
