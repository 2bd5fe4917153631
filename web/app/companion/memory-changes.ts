import { 提取聊天记忆契约 } from '../../toolkit/contracts/api/chat';
import { 认定用户 } from '../../toolkit/request/call';
import { 确保AI同意 } from '../shell/consent/ai-consent';
import { 创建信号 } from '../shell/session/signals';
import { 翻译固定文案 } from './chat/texts';

export const [通知记忆变化, 订阅记忆变化] = 创建信号();

/** 答新记下了几条。 */
export async function 提取聊天记忆(
  transcript: string,
  conversationId: string,
  documentId: string,
  lastMessageId: string,
): Promise<number> {
  const 我 = 认定用户();
  await 确保AI同意('memory');
  const 回答 = await 我.安静调用(提取聊天记忆契约, { transcript, conversationId, documentId, lastMessageId });
  if (回答.status !== 'success') throw new Error(翻译固定文案('这次聊天暂未整理，请稍后重试。'));
  通知记忆变化();
  return 回答.data.count;
}
