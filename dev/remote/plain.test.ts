/*
 * Runs the substitute service with 只照约定 switched on and checks what callers then see: repeated
 * requests are carried out again, extra fields are left out of answers, and absent values take
 * another form. 来一个人 creates a seeded user and returns helpers bound to its token. 设置 is shared
 * with the running service, so a test can switch the mode to 'refuse' halfway, and beforeEach puts
 * 'ignore' back for the next one.
 */
import { readdirSync } from 'node:fs';
import { beforeEach, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { 设置 } from './settings';
import { 准备替身 } from './test-remote';

const { 发, 来源 } = 准备替身({ 只照约定: 'ignore' });

async function 来一个人() {
  const { token } = await 发('dev/seeds', { seed: 'mid-plan' });
  const 问 = (路径: string, 正文: object = {}) => 发(`project/vorbel/${路径}`, 正文, token);
  const 有文件 = async (url: string) =>
    (await fetch(来源() + url, { headers: { authorization: `Bearer ${token}` } })).ok;
  async function 上传(kind: string) {
    const 表单 = new FormData();
    表单.append('files', new Blob([Buffer.from('ffd8ffe000104a46494600ff', 'hex')]), 'a.jpg');
    表单.append('kind', kind);
    // The operationId is the same in form and query for both uploads of a test, and the bytes are
    // too, so two different ids prove that nothing was recognised as a repeat.
    表单.append('operationId', '同一次');
    return (await 问('file/upload?operationId=同一次', 表单)) as { id: string; url: string };
  }
  return { 问, 上传, 有文件, token };
}

beforeEach(() => {
  设置.只照约定 = 'ignore';
});

test('来几次办几次：两杯一样的水是两杯，同一次上传存两份', async () => {
  const { 问, 上传 } = await 来一个人();
  const 一杯 = { amountMl: 250, operationId: '这台.1' };
  await 问('pet/water/add?operationId=这台.1', 一杯);
  const 答的 = await 问('pet/water/add?operationId=这台.1', 一杯);
  expect(答的.water).toHaveLength(2);
  // In pet.test.ts the same endpoint also answers with an id; here water must be the sole member.
  expect(Object.keys(答的)).toEqual(['water']);
  expect((await 上传('chat')).id).not.toBe((await 上传('chat')).id);
});

test('文件说删就删，哪怕有记录在用；没人说删，换下来的头像也还在', async () => {
  const { 问, 上传, 有文件 } = await 来一个人();
  const [旧的, 新的] = [await 上传('avatar'), await 上传('avatar')];
  for (const { url } of [旧的, 新的]) await 问('profile/avatar', { avatarUrl: url });
  expect([await 有文件(旧的.url), await 有文件(新的.url)]).toEqual([true, true]);
  await 问('file/delete', { id: 新的.id });
  // Replacing the avatar leaves the old file in place, and an explicit delete removes the new one
  // although the profile still points to it.
  expect([await 有文件(旧的.url), await 有文件(新的.url)]).toEqual([true, false]);
  expect((await 问('me')).avatarUrl).toBe(新的.url);
  expect(readdirSync(`${设置.数据目录}/files`).length).toBeGreaterThan(0);
});

test('不说约定以外的：账号不说认得重复，文档没有修订，写的时候也不看它；删掉的再存就又有了', async () => {
  const { 问 } = await 来一个人();
  expect(await 问('me')).not.toHaveProperty('safeRepeats');
  const 文档 = (operation: string, 其余: object = {}) =>
    问('database', { operation, collection: 'user_menstrual_cycles', documentId: '一次', ...其余 });
  const data = { _id: '一次', startDate: '2026-01-01', revision: '我的' };
  // The filter names a revision that doesn't match, and the write must go through regardless.
  // Setting the same id again after the removal must bring the document back.
  await 文档('set', { data, filters: { revision: '不对的' } });
  await 文档('remove');
  await 文档('set', { data });
  const { data: 读到的 } = await 文档('get');
  expect(读到的).toHaveLength(1);
  expect(读到的[0]).not.toHaveProperty('revision');
});

test('说的一样，写法不同：空着的不写，时刻是毫秒，更新的时刻由服务来盖', async () => {
  const { 问 } = await 来一个人();
  const { memories } = await 问('memory/list');
  expect(memories[0].createdAt).toBeTypeOf('number');
  const 会话 = await 问('me');
  expect(Object.values(会话)).not.toContain(null);
  const [从前, 条] = [Date.now(), { _id: '一条', foodName: '苹果', date: '2026-01-01', meal: '早餐', updatedAt: 1 }];
  await 问('database', { operation: 'add', collection: 'diet_records', data: 条 });
  const { data } = await 问('database', { operation: 'get', collection: 'diet_records', documentId: '一条' });
  // The caller sent updatedAt 1. The bound lies a minute past the test's own clock, so neither
  // that 1 nor the runner's current time would pass.
  expect(data[0].updatedAt).toBeGreaterThan(从前 + 60_000);
});

test('没有的编号、时刻和号码是空的文字，别的没有就不写；人写的话不变成空的', async () => {
  const { 问 } = await 来一个人();
  const 内容 = { direction: 'rest', title: '', words: '早睡', energy: 3, less: [], more: [], template: 'story' };
  const content = { ...内容, showWords: true, showEnergy: true, showDay: true };
  const 存 = { operation: 'save', milestone: 0, expectedVersion: 0, content, photoId: null };
  const { entries } = await 问('journey', { request: 存 });
  // The null photoId returns as an empty string and the empty title stays as written, while a
  // missing photoUrl has no key at all.
  expect(entries).toEqual([expect.objectContaining({ content, photoId: '' })]);
  expect(entries[0]).not.toHaveProperty('photoUrl');
});

test('编号已经有了就不收：原来的那条不动', async () => {
  const { 问 } = await 来一个人();
  const 添加 = (foodName: string) => {
    const data = { _id: '一条', foodName, date: '2026-01-01', meal: '早餐', operationId: '同一次' };
    return 问('database', { operation: 'add', collection: 'diet_records', data });
  };
  expect(await 添加('苹果')).toMatchObject({ id: '一条' });
  // The operationId is the same as before, but this mode doesn't treat that as a repeat: the taken
  // _id alone decides, and the second food name is dropped.
  expect(await 添加('梨')).toBe('请求无效');
  const { data } = await 问('database', { operation: 'get', collection: 'diet_records', documentId: '一条' });
  expect(data[0].foodName).toBe('苹果');
});

test('还没采纳的草稿再写一份，还在同一份报告里，只是写好的时刻新了', async () => {
  const { 问 } = await 来一个人();
  const 写一份 = async () => {
    await 问('call-function', { name: 'generatePrescription', data: {} });
    // Generation may still be running when the call returns, so the state is polled before the
    // report is read.
    await expect.poll(async () => (await 问('prescription/watch')).生成.状态).toBe('done');
    // 没给过什么，就不说给过什么。
    expect((await 问('prescription/watch')).生成).not.toHaveProperty('入参');
    const { data } = await 问('database', { operation: 'get', collection: 'user_weekly_reports' });
    const 草稿们 = data.filter(
      ({ prescription }: { prescription: { status: string } }) => prescription.status === 'draft',
    );
    expect(草稿们).toHaveLength(1);
    return 草稿们[0];
  };
  const [旧的, 新的] = [await 写一份(), await 写一份()];
  expect(新的._id).toBe(旧的._id);
  expect(新的.prescription.createdAt).toBeGreaterThan(旧的.prescription.createdAt);
});

test('删掉的账号，什么都答未登录，再删一次也是', async () => {
  const { 问 } = await 来一个人();
  const 删除 = () => 问('call-function', { name: 'deleteAccount', data: { userId: '', operationId: '一' } });
  expect(await 删除()).toEqual({ result: { success: true } });
  // The second delete carries the same operationId and still doesn't get the first success back,
  // because the token no longer belongs to an account.
  expect([await 删除(), await 问('me')]).toEqual(['未登录', '未登录']);
});

test('推送也一样：还没有步骤，就不写步骤', async () => {
  const { 问, token } = await 来一个人();
  const id = '00000000-0000-4000-8000-000000000001';
  const 连接 = new WebSocket(`${来源().replace('http', 'ws')}/ws?id=${id}`);
  await new Promise((好) => 连接.once('open', 好));
  // The listener is attached before the watch request goes out, so the first push can't be missed.
  // The ws-client-id header below ties that request to this socket.
  const 头一条 = new Promise((好) => 连接.once('message', (文本) => 好(JSON.parse(String(文本)))));
  await fetch(`${来源()}/api/project/vorbel/chat/progress/watch`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', authorization: `Bearer ${token}`, 'ws-client-id': id },
    body: '{}',
  });
  const 一轮 = {
    conversationId: '',
    requestId: '一',
    locale: 'zh-CN',
    tone: '温柔',
    navigateTargets: [],
    message: '嗨',
  };
  await 问('call-function', { name: 'chat', data: 一轮 });
  expect(await 头一条).toEqual({ 进度: expect.not.objectContaining({ 步骤: [] }) });
  连接.close();
});

test('收回过同意、安全回答旧了，都照办；安全回答从送到的那一刻算起', async () => {
  const { 问 } = await 来一个人();
  await 问('me/preferences', { aiConsent: null });
  const 函数 = async (name: string, data: object) => (await 问('call-function', { name, data })).result;
  expect(await 函数('foodService', { action: 'parse', text: '一个苹果' })).toMatchObject({ success: true });
  // The earlier consent reset doesn't stop foodService, whereas the precheck gives no result in
  // this mode.
  expect((await 问('call-function', { name: 'generationPrecheck', data: {} })).result).toBeUndefined();
  const 安全 = Object.fromEntries(
    ['pregnancy', 'acneMedication', 'activeCondition', 'recentProcedure', 'severeLesion'].map((题) => [题, false]),
  );
  const 保存 = (多的: object) =>
    函数('saveGenerationSettings', { categories: ['护肤'], safetyScreen: { ...安全, ...多的 }, locale: 'zh-CN' });
  expect(await 保存({ confirmedAt: 1 })).toEqual({ success: true });
  // An old confirmedAt of 1 was accepted above; in 'refuse' mode the answers are sent without that
  // member and must be accepted as well.
  设置.只照约定 = 'refuse';
  expect(await 保存({})).toEqual({ success: true });
});

test('提议用过就没有了：再确认一次答过期', async () => {
  const { 问 } = await 来一个人();
  const 说 = (message: string) => {
    const 一轮 = { conversationId: '', requestId: message, locale: 'zh-CN', tone: '温柔', navigateTargets: [] };
    return 问('call-function', { name: 'chat', data: { ...一轮, message } });
  };
  await 说('我中午吃了一碗米饭');
  const 回答 = await 说('删掉今天的午饭');
  // Asking for a deletion yields a pending action, not a finished one. Confirming uses up its id,
  // so the second confirm finds nothing.
  const { pendingId } = 回答.result.pendingActions[0];
  expect(await 问('chat-action/confirm', { pendingId })).toHaveProperty('items');
  expect(await 问('chat-action/confirm', { pendingId })).toBe('操作不存在或已过期');
});

test('也可以拒绝不认得的：400，什么也没做；约好的成员照收', async () => {
  const { 问, token } = await 来一个人();
  设置.只照约定 = 'refuse';
  // Returns the bare HTTP status, since a refusal here is told by its 400 and not by a message.
  const 送 = (路径: string, 正文: object) =>
    fetch(`${来源()}/api/project/vorbel/${路径}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', authorization: `Bearer ${token}` },
      body: JSON.stringify(正文),
    }).then(({ status }) => status);
  // The same operationId is refused as a body member of this endpoint, accepted in the query
  // string, and accepted inside a database record's data. The state check between them shows that
  // the refused drink wasn't stored.
  expect(await 送('pet/water/add', { amountMl: 250, operationId: '一' })).toBe(400);
  expect(await 问('pet/state')).not.toHaveProperty('water.0');
  expect(await 送('pet/water/add?operationId=1', { amountMl: 250 })).toBe(200);
  const 一条 = { _id: '一条', foodName: '苹果', date: '2026-01-01', meal: '早餐', operationId: '一', calories: 52 };
  expect(await 送('database', { operation: 'add', collection: 'diet_records', data: 一条 })).toBe(200);
});
