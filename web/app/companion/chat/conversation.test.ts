/*
 * Runs several 打开的对话 objects against one in-memory store, each standing for a device or browser
 * tab. The tests change the messages on one side, save or re-read, then compare what is stored
 * with what is still shown. Clearing 各段 plays a deletion made elsewhere, and the hooks 存之前 and 存之后
 * let a test change messages while a save is under way.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 打开的对话 } from './conversation';
import type { 聊天会话, 聊天会话存储, 聊天消息 } from './store';

// Vitest hoists these calls above the imports, so the request modules are already replaced when
// the conversation code loads.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));

const 问 = (content: string, 更多: Partial<聊天消息> = {}): 聊天消息 => ({
  ...{ role: 'user', content, timestamp: 1 },
  ...更多,
});
/**
 * The random timestamp makes two copies of one reply differ in time, so they can match only
 * through requestId and content.
 */
const 答 = (content: string, requestId: string, status: 聊天消息['status'] = 'complete'): 聊天消息 => ({
  ...{ role: 'assistant', content, requestId, status, timestamp: Math.random() },
});

/** 服务手里的各段。 */
let 各段: Map<string, 聊天会话>;
let 存之前: () => unknown;
let 存之后: () => unknown;
const 存储: Pick<聊天会话存储, '保存'> = {
  async 保存(_id, 改) {
    await 存之前();
    // Cloning keeps the devices from sharing message objects through the store, and a null from
    // the callback leaves the stored copy untouched.
    const 要存的 = 改(structuredClone(各段.get(_id)) ?? null);
    if (!要存的) return _id;
    const messages = structuredClone(要存的.消息组.filter(({ status }) => status !== 'typing'));
    各段.set(_id, { _id, locale: 'zh-CN', title: '', updatedAt: 0, ...要存的, messages });
    await 存之后();
    return _id;
  },
};
const 话们 = (消息组: readonly 聊天消息[] = []) => 消息组.map(({ content }) => content).join(' ');
const 存着的 = () => [...各段.values()].map(({ messages }) => 话们(messages));
const 打开 = (最多显示?: number) =>
  new 打开的对话(存储, structuredClone(各段.get('一段')), 最多显示 ? { 最多显示 } : {});

beforeEach(() => {
  存之前 = 存之后 = () => undefined;
  const messages = [问('甲'), 答('乙', '1'), 问('丙'), 答('没答成', '2', 'incomplete')];
  各段 = new Map([
    ['一段', { _id: '一段', conversationId: 'c', locale: 'zh-CN', title: '', messages, createdAt: 1, updatedAt: 1 }],
  ]);
});

test('两台设备接着同一段聊：谁的话都在，已有的不重画，重试掉的不回来', async () => {
  const [手机, 电脑] = [打开(2), 打开()];
  // The phone shows only the last two of four messages, so 甲 and 乙 must survive the save while
  // hidden.
  const 丙 = 手机.消息组[0];
  电脑.消息组.splice(3, 1, 答('丁', '2'));
  电脑.消息组.push(问('戊'));
  await 电脑.保存();
  手机.消息组.push(问('己'));
  await 手机.保存();
  expect(存着的()).toEqual(['甲 乙 丙 丁 戊 己']);
  expect([话们(手机.消息组), 手机.消息组[0] === 丙]).toEqual(['丙 丁 戊 己', true]);
  await 电脑.重读();
  expect([话们(电脑.消息组), 电脑.有没存的]).toEqual(['甲 乙 丙 丁 戊 己', false]);
});

test('在别处删掉了：旧的还看得见，不再存回去，新说的另存一份', async () => {
  const [手机, 电脑] = [打开(), 打开()];
  各段.clear();
  await 电脑.重读();
  手机.消息组.push(问('新的'));
  // The first save after the deletion creates a new copy, and the next one must extend that same
  // copy.
  await 手机.保存();
  手机.消息组.push(问('又一句'));
  await 手机.保存();
  const 旧的 = '甲 乙 丙 没答成';
  expect([话们(电脑.消息组), 电脑.有没存的, 话们(手机.消息组), 存着的()]).toEqual([
    ...[旧的, false, `${旧的} 新的 又一句`, ['新的 又一句']],
  ]);
  手机.删掉();
  各段.clear();
  手机.消息组.push(答('晚到的', '3'));
  await 手机.保存();
  expect(存着的()).toEqual([]);
});

test('问过、存过以后整段在别处删掉了：晚到的回答不会自己另成一段', async () => {
  const 对话 = 打开();
  const 占位 = 答('', '4', 'typing');
  对话.消息组.push(问('早', { requestId: '4' }), 占位);
  await 对话.保存();
  各段.clear();
  // The late reply shares requestId 4 with a question that was already stored before the deletion,
  // and that alone keeps it from being saved.
  对话.消息组 = 对话.消息组.map((消息) => (消息 === 占位 ? 答('到了', '4') : 消息));
  await 对话.保存();
  expect([存着的(), 话们(对话.消息组)]).toEqual([[], '甲 乙 丙 没答成 早 到了']);
});

test.each([
  ['服务照旧接着答', 'c', ''],
  ['服务自己另起了一个', '新的', '新的'],
])('整段在别处删掉了，下一问不再接着它的会话：%s', async (_名, 答的会话, 下一问的) => {
  const 对话 = 打开();
  各段.clear();
  对话.conversationId = 答的会话;
  await 对话.重读();
  // The id c was saved with the deleted copy, so it is cleared; an id the service gave later
  // differs from it and stays.
  expect(对话.conversationId).toBe(下一问的);
  // 删掉以前问的，这时才答。
  对话.conversationId = 'c';
  对话.消息组.push(问('新的'));
  await 对话.保存();
  expect([对话.conversationId, 存着的()]).toEqual(['', ['新的']]);
});

test('两个标签页等着同一轮头一问：存成一份，一问一答', async () => {
  // Both tabs share one 新文档id, so they write to the same copy, and the common requestId makes
  // their questions one.
  const 标签页们 = [1, 2].map(() => new 打开的对话(存储, {}, { 新文档id: '新的一段' }));
  各段.clear();
  const [一, 二] = 标签页们;
  for (const 页 of 标签页们) 页.消息组.push(问('问', { requestId: 'r', timestamp: Math.random() }));
  一?.消息组.push(答('没等到', 'r', 'incomplete'));
  二?.消息组.push(答('等到了', 'r'));
  await Promise.all(标签页们.map((页) => 页.保存()));
  expect(存着的()).toEqual(['问 等到了']);
});

test('同一问没答成，两处说的原因不一样：还是一条', async () => {
  const [这边, 那边] = [打开(), 打开()];
  这边.消息组.push(问('早', { requestId: '4' }), 答('没有网络', '4', 'incomplete'));
  那边.消息组.push(问('早', { requestId: '4' }), 答('没等到', '4', 'incomplete'));
  await 那边.保存();
  await 这边.保存();
  expect(存着的()).toEqual(['甲 乙 丙 没答成 早 没有网络']);
});

test('存的时候又说了一句：正在打的字留在原处，那一句下回再存', async () => {
  const 对话 = 打开();
  对话.消息组.push(问('早'), { ...答('', '4'), status: 'typing' });
  // The two nested microtasks make the push land after the merge has read the messages but before
  // the save resolves.
  存之前 = () => queueMicrotask(() => queueMicrotask(() => 对话.消息组.push(问('晚'))));
  await 对话.保存();
  expect([存着的(), 话们(对话.消息组), 对话.有没存的]).toEqual([
    ['甲 乙 丙 没答成 早'],
    '甲 乙 丙 没答成 早  晚',
    true,
  ]);
});

test('存的时候回复到了：占位不会又回到屏幕上', async () => {
  const 对话 = 打开();
  const 占位 = 答('', '4', 'typing');
  对话.消息组.push(问('早'), 占位);
  存之后 = () => 对话.消息组.splice(对话.消息组.indexOf(占位), 1, 答('到了', '4'));
  await 对话.保存();
  expect([对话.消息组.includes(占位), 话们(对话.消息组)]).toEqual([false, '甲 乙 丙 没答成 早 到了']);
});

test('两个标签页等同一轮，别处等到的先读了进来：自己的也到了，还是一条', async () => {
  const [这边, 那边] = [打开(), 打开()];
  const 占位 = 答('', '4', 'typing');
  这边.消息组.push(问('早', { requestId: '4' }), 占位);
  那边.消息组.push(问('早', { requestId: '4' }), 答('到了', '4'));
  await 那边.保存();
  await 这边.重读();
  // The re-read has already dropped the placeholder in favour of the stored reply, so this map
  // finds nothing to replace.
  这边.消息组 = 这边.消息组.map((消息) => (消息 === 占位 ? 答('到了', '4') : 消息));
  await 这边.保存();
  expect(存着的()).toEqual(['甲 乙 丙 没答成 早 到了']);
});
