/*
 * Checks that putting a round back into a conversation gives the right order and changes nothing
 * when repeated, and that members unknown to the schema survive a parse and store cycle.
 */
import { expect, test, vi } from 'vitest';
import { 补进一轮 } from './round';
import { type 聊天消息, 聊天消息模式, 转成存储消息 } from './store';

// Vitest hoists these mocks above the imports, so the modules under test load with the fake
// service.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));

const 问 = (content: string, timestamp: number, requestId = `${timestamp}`): 聊天消息 => ({
  ...{ role: 'user', status: 'read' },
  ...{ content, timestamp, requestId },
});
const 答 = (content: string, timestamp: number, requestId = `${timestamp}`): 聊天消息 => ({
  ...{ role: 'assistant', status: 'complete' },
  ...{ content, timestamp, requestId },
});
const 没答成 = (retryContent: string, requestId: string): 聊天消息 => ({
  ...答('没答成', 1, requestId),
  ...{ status: 'failed', retryContent },
});

// Each row holds a name, the starting messages and the expected contents in order. In the retry
// row the bubble has id '1' and the new round id '5', so only the matching retryContent lets it be
// replaced.
test.each<[string, 聊天消息[], string]>([
  ['空的', [], '问 答'],
  ['后一问先存好了', [问('早', 1), 问('晚', 9), 答('晚答', 9)], '早 问 答 晚 晚答'],
  ['问题存过了', [问('问', 5), 问('晚', 9)], '问 答 晚'],
  ['答过了', [问('问', 5), 答('答', 5)], '问 答'],
  ['换了编号的重试', [问('问', 1), 没答成('问', '1')], '问 答'],
  ['别的没答成', [问('早', 1), 没答成('早', '1')], '早 没答成 问 答'],
  ['同样的话刚问过', [问('问', 4), 答('先答', 4)], '问 先答 问 答'],
])('放回一轮：%s', (_, 消息组, 之后) => {
  const 一次 = 补进一轮(消息组, 问('问', 5), [答('答', 5)]);
  const 两次 = 补进一轮(一次, 问('问', 5), [答('答', 5)]);
  expect([一次, 两次].map((各条) => 各条.map(({ content }) => content).join(' '))).toEqual([之后, 之后]);
});

test('更新的应用写下的，旧页面再存一遍也还在', () => {
  const 存着的 = { ...答('答', 1), status: '读过了', 语音: { 秒: 3 } };
  expect(转成存储消息([聊天消息模式.parse(存着的)])).toMatchObject([存着的]);
});
