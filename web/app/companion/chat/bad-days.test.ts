/*
 * Runs three ways of saving a chat through 走遍坏日子 against a fake service. The phone side uses the
 * real store, conversation and outbox code, the computer side writes to the fake database
 * directly, and a reader returns what ended up stored.
 */
import { v4 as 新编号 } from 'uuid';
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 打开的对话 } from './conversation';
import { 记录待找回轮次, 轮次箱 } from './pending-round';
import { 聊天会话存储 } from './store';

// vi.mock is hoisted above the imports, so the code under test gets the fake module for all three
// of these.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 哪一段 = { collection: 'user_chat_conversations', documentId: '一段' };
const 说 = (content: string) => ({ role: 'user' as const, content, timestamp: 1 });

const 读 = async (问: 问替身): Promise<JSON对象[]> =>
  (await 问('database', { operation: 'get', collection: 哪一段.collection })).data;
/**
 * Sorted inside each conversation and then across them, so the order of messages or documents
 * makes no difference.
 */
const 各段说了什么 = async (问: 问替身) =>
  (await 读(问)).map(({ messages }) => (messages as JSON对象[]).map(({ content }) => content).toSorted()).toSorted();

/** 没有这一段就新起一段。 */
async function 在电脑上说(问: 问替身): Promise<void> {
  const 现有 = (await 读(问)).find(({ _id }) => _id === 哪一段.documentId);
  const data = { _id: 哪一段.documentId, createdAt: 1, messages: [...((现有?.messages as []) ?? []), 说('电脑')] };
  await 问('database', { operation: 现有 ? 'update' : 'add', ...哪一段, data });
}

async function 在手机上说(documentId?: string): Promise<void> {
  const 存储 = new 聊天会话存储(获得当前用户id() ?? '');
  const 开着的 = new 打开的对话(存储, documentId ? await 存储.加载指定(documentId) : {});
  开着的.消息组.push(说('手机'));
  await 开着的.保存();
}

/** 问完就关掉了页面：回答由发件箱取回来。 */
async function 问完就走(问: 问替身): Promise<void> {
  const [用户id, requestId, 内容] = [获得当前用户id() ?? '', 新编号(), '我喜欢下班后散步'];
  const 哪段 = { 会话id: '', 历史文档id: null, 新文档id: 哪一段.documentId };
  // Recorded before the call, as 聊天页 does, so the round is already in the outbox if the call
  // fails.
  记录待找回轮次({ 用户id, requestId, 内容, ...哪段, 发送时间: Date.now(), 业务日期: 取用户业务日期() });
  const 其余 = { conversationId: '', locale: 'zh-CN', tone: '温柔', navigateTargets: [] };
  await 问('call-function', { name: 'chat', data: { message: 内容, requestId, ...其余 } });
  await 送完();
}
async function 送完(): Promise<void> {
  const 用户id = 获得当前用户id() ?? '';
  // One pass may leave something queued, so there are three; whatever remains after that fails the
  // step.
  for (let 次 = 0; 次 < 3; 次 += 1) await 轮次箱.送出排着的(用户id);
  if (轮次箱.排着的(用户id).length > 0) throw new Error('还排着');
}

走遍坏日子({
  问完就走: { 做: 问完就走, 重开: 送完, 别处: 在电脑上说, 看: 各段说了什么 },
  接着聊: {
    做: async (问) => {
      const data = { _id: 哪一段.documentId, createdAt: 1, messages: [] };
      await 问('database', { operation: 'add', ...哪一段, data });
      await 在手机上说(哪一段.documentId);
    },
    别处: 在电脑上说,
    // Flattened: what counts here is which messages exist, not how they are spread over documents.
    看: async (问) => (await 各段说了什么(问)).flat(),
  },
  头一句: {
    做: () => 在手机上说(),
    // The later change in this scenario is a deletion of the conversations that the history
    // returns.
    async 再改() {
      const 存储 = new 聊天会话存储(获得当前用户id() ?? '');
      for (const { _id } of await 存储.加载历史()) await 存储.删除(_id);
    },
    别处: 在电脑上说,
    看: 各段说了什么,
  },
});
