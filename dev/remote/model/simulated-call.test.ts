/*
 * Runs voice actions and chat memories over HTTP with two seeded accounts. 甲 owns the call and the
 * memories, while 乙 sends the same ids and must be refused or change nothing. The accounts are
 * seeded once and shared by both tests.
 */
import { beforeAll, expect, test } from 'vitest';
import { 重置到种子 } from '../seeds';
import { 准备替身 } from '../test-remote';

const { 来源 } = 准备替身();
let [甲, 乙] = ['', ''];

beforeAll(async () => {
  [甲, 乙] = [(await 重置到种子('mid-plan', {})).token, (await 重置到种子('english', {})).token];
});

type 数据 = { result: { taskId: string; count: number }; memories: { _id: string; content: string }[] };
async function 问(令牌: string, 路径: string, 正文: object = {}) {
  const headers = { 'content-type': 'application/json', authorization: `Bearer ${令牌}` };
  const 地址 = `${来源()}/api/project/vorbel/${路径}`;
  const 回答 = await fetch(地址, { method: 'POST', headers, body: JSON.stringify(正文) });
  return (await 回答.json()) as { status: string; data: 数据 };
}
const 函数 = async (name: string, data: object) => (await 问(甲, 'call-function', { name, data })).data.result;

test('通话里的动作只做一遍，别人拿着编号也做不了', async () => {
  const { taskId } = await 函数('startVoiceChat', { roomId: '房', tone: '温柔' });
  const 调用 = { taskId, toolCallId: '1', name: 'log_food', arguments: '{"message":"我中午吃了一碗米饭"}' };
  const 头一回 = await 问(甲, 'voice-action/run', 调用);
  expect(头一回.status).toBe('success');
  expect(await 问(甲, 'voice-action/run', 调用)).toEqual(头一回);
  expect((await 问(乙, 'voice-action/run', 调用)).status).toBe('fail');
  expect((await 问(乙, 'voice-action/notify', { taskId, roomId: '房', text: '', reply: true })).status).toBe('fail');
});

test('只记说自己的句子；别人删不掉；删掉的不因为重试又回来', async () => {
  // The walk is said twice and the cat line is a question, so the expected count of 2 fits the
  // walk and the nut allergy.
  const transcript = '用户：你好。我喜欢散步。我喜欢猫吗？\n用户：I’m allergic to nuts.\n用户：我喜欢散步';
  const 整理 = () =>
    函数('extractChatMemories', { transcript, conversationId: '', documentId: '文', lastMessageId: '3' });
  const 散步 = async () => (await 问(甲, 'memory/list')).data.memories.find(({ content }) => content === '我喜欢散步');
  expect((await 整理()).count).toBe(2);
  const id = (await 散步())?._id;
  await 问(乙, 'memory/delete', { id });
  // The delete sent by 乙 is judged by its effect: 甲 still finds the memory under the same id.
  expect([(await 问(乙, 'memory/emphasize', { id })).status, (await 散步())?._id]).toEqual(['fail', id]);
  // Deleting a memory that is already gone must also answer success.
  for (const _ of [1, 2]) expect((await 问(甲, 'memory/delete', { id })).status).toBe('success');
  // The repeated extraction still reports 2, although the deleted sentence does not come back, so
  // the count is no measure of what is stored now.
  expect([(await 整理()).count, await 散步()]).toEqual([2, undefined]);
});
