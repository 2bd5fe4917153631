import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 打开的对话 } from './conversation';
import { 聊天会话存储 } from './store';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 哪一段 = { collection: 'user_chat_conversations', documentId: '一段' };
const 说 = (content: string) => ({ role: 'user' as const, content, timestamp: 1 });

const 读 = async (问: 问替身): Promise<JSON对象[]> =>
  (await 问('database', { operation: 'get', collection: 哪一段.collection })).data;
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

走遍坏日子({
  接着聊: {
    做: async (问) => {
      const data = { _id: 哪一段.documentId, createdAt: 1, messages: [] };
      await 问('database', { operation: 'add', ...哪一段, data });
      await 在手机上说(哪一段.documentId);
    },
    别处: 在电脑上说,
    看: async (问) => (await 各段说了什么(问)).flat(),
  },
  头一句: { 做: () => 在手机上说(), 别处: 在电脑上说, 看: 各段说了什么 },
});
