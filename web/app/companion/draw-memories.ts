/*
 * Sends what the user said in chats and calls to memory extraction, in batches, and remembers per
 * document how far it got. 要整理 records a starting point, 补整理通话记忆 later loads the recorded
 * conversations, and 整理 sends what is newer than that point. Progress moves after a batch
 * succeeds, so an interrupted run resumes at the first unsent batch. A change of user or consent
 * empties the readable progress, which stops a run between batches.
 */
import * as z from 'zod';
import { 提取聊天记忆契约 } from '../../toolkit/contracts/api/chat';
import { 记下失败 } from '../../toolkit/contracts/log';
import { 安静取得, 认定用户 } from '../../toolkit/request/call';
import { 哪次同意, 已有AI同意, 确保AI同意 } from '../shell/consent/ai-consent';
import { 获得当前用户id } from '../shell/session/current-user';
import { 创建用户队列 } from '../shell/session/user-tasks';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../shell/storage-keys';
import { type 聊天会话, 聊天会话存储, type 聊天消息 } from './chat/store';
import { 翻译固定文案 } from './chat/texts';
import { 通知记忆变化 } from './memory-changes';

const 每批行数 = 20;
const 每批字数 = 4000;
const 行首 = '用户：';

export function 分批(消息组: readonly 聊天消息[], 之后: number): 聊天消息[][] {
  const 各批: 聊天消息[][] = [];
  let 字数 = 0;
  for (const 消息 of 消息组) {
    const content = 消息.content.trim();
    // 打字说的急事在设备上答了，没有交给 AI，这里也不交。
    const 是急事 = 消息.status === 'read' && !消息.requestId;
    if (消息.role !== 'user' || content.length <= 1 || 消息.timestamp <= 之后 || 是急事) continue;
    const 这一批 = 各批.at(-1);
    // The 4 covers the three-character prefix and the joining newline. A 996-character message
    // therefore costs 1000, and four of them fill a batch.
    const 占 = content.length + 4;
    if (这一批 && 这一批.length < 每批行数 && 字数 + 占 <= 每批字数) {
      这一批.push({ ...消息, content });
      字数 += 占;
    } else {
      // A message longer than the limit is not split; it gets a batch that nothing can join.
      各批.push([{ ...消息, content }]);
      字数 = 占;
    }
  }
  return 各批;
}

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

/** 只送用户说的话。答送到了哪个时间；`每批之后` 抛出就停下。 */
export async function 分批整理通话记忆(
  消息组: readonly 聊天消息[],
  之后: number,
  conversationId: string,
  documentId: string | undefined,
  开始时间: number,
  每批之后?: (送到: number) => void,
): Promise<number> {
  const 记忆键 = conversationId || documentId || `local-${开始时间}`;
  let 送到 = 之后;
  for (const 一批 of 分批(消息组, 之后)) {
    送到 = 一批.at(-1)?.timestamp ?? 送到;
    await 提取聊天记忆(一批.map(({ content }) => 行首 + content).join('\n'), conversationId, 记忆键, String(送到));
    每批之后?.(送到);
  }
  return 送到;
}

const 待整理键 = (用户id: string) => 用户键(每用户存储键.待整理通话, 用户id);

/**
 * 还没整理完的通话和聊天：文档编号 → 整理到了哪个时间。不存说过的话。
 * `同意` 是说的时候的那一次：收回过，就都不整理了，以后又同意了也不。上一版没有记它。
 */
function 读取待整理(用户id: string): Record<string, number> {
  const 现在的 = 哪次同意();
  // Records without a consent stamp count as belonging to the current consent.
  const { 同意 = 现在的, ...各段 } = 读取存储JSON(待整理键(用户id), z.record(z.string(), z.number())) ?? {};
  // 有的服务只记到秒。
  return 获得当前用户id() === 用户id && Math.abs(同意 - 现在的) < 1000 ? 各段 : {};
}
/**
 * Passing undefined removes the document, because JSON.stringify omits undefined values. Entries
 * from an earlier consent disappear here too, since the read returns none of them.
 */
const 记下进度 = (用户id: string, 文档id: string, 送到: number | undefined) =>
  写入存储(待整理键(用户id), JSON.stringify({ ...读取待整理(用户id), [文档id]: 送到, 同意: 哪次同意() }));

/** 说了一句：离开聊天、挂断以后再整理。正在整理的那一趟不算它。 */
export function 要整理(用户id: string, 文档id: string, 说于: number): void {
  正在整理.delete(文档id);
  // With no entry, a message said at 1000 stores 999, so the strict "newer than" filter still
  // includes it. An earlier mark such as 500 is kept.
  记下进度(用户id, 文档id, Math.min(读取待整理(用户id)[文档id] ?? 说于, 说于 - 1));
}

const 正在整理 = new Set<string>();
const 一趟趟来 = 创建用户队列();

type 一段 = Pick<聊天会话, '_id' | 'conversationId' | 'messages'>;
/** 只整理还记着的：收回了同意、换了人，剩下的也不再送。 */
export async function 整理(用户id: string, { _id: 文档id, conversationId, messages }: 一段): Promise<void> {
  const 之后 = () => 读取待整理(用户id)[文档id];
  const 走到 = (送到?: number) => {
    if (之后() === undefined) throw new DOMException('不再整理', 'AbortError');
    记下进度(用户id, 文档id, 送到);
  };
  if (之后() === undefined || 正在整理.has(文档id)) return;
  正在整理.add(文档id);
  try {
    await 分批整理通话记忆(messages, 之后() ?? 0, conversationId, 文档id, 0, 走到);
    // 要整理 removes the id when something new is said during a run; the entry must then stay for the
    // next run.
    if (正在整理.has(文档id)) 走到();
  } catch (错误) {
    // If the entry is gone, the run was called off, so the error is swallowed.
    if (之后() !== undefined) throw 错误;
  } finally {
    正在整理.delete(文档id);
  }
}

/** 离开聊天时整理新说的，打开时接着整理没做完的；对话已经删了的就算了，刚说的也许还没存上。 */
export const 补整理通话记忆 = (用户id: string) =>
  一趟趟来(用户id, async () => {
    if (获得当前用户id() === 用户id && !已有AI同意()) 写入存储(待整理键(用户id), null);
    for (const [文档id, 之后] of Object.entries(读取待整理(用户id))) {
      try {
        const 会话 = await new 聊天会话存储(用户id).加载指定(文档id, 安静取得);
        if (会话) await 整理(用户id, 会话);
        else if (Date.now() - 之后 > 7 * 86_400_000) 记下进度(用户id, 文档id, undefined);
      } catch (错误) {
        记下失败('语音通话记忆整理失败')(错误);
      }
    }
  });
