import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 已有AI同意 } from '../../shell/consent/ai-consent';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 尽量写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import { 聊天会话存储, type 聊天消息 } from '../chat/store';
import { 提取聊天记忆 } from '../memory-changes';
import { 翻译固定文案 } from './texts';

const 每批行数 = 20;
const 每批字数 = 4000;
const 行首 = '用户：';

export function 分批(消息组: readonly 聊天消息[], 之后: number): 聊天消息[][] {
  const 各批: 聊天消息[][] = [];
  let 字数 = 0;
  for (const 消息 of 消息组) {
    const content = 消息.content.trim();
    if (消息.role !== 'user' || content.length <= 1 || 消息.timestamp <= 之后) continue;
    const 这一批 = 各批.at(-1);
    const 占 = content.length + 4;
    if (这一批 && 这一批.length < 每批行数 && 字数 + 占 <= 每批字数) {
      这一批.push({ ...消息, content });
      字数 += 占;
    } else {
      各批.push([{ ...消息, content }]);
      字数 = 占;
    }
  }
  return 各批;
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

/** 还没整理完的通话：文档编号 → 整理到了哪个时间。不存说过的话。 */
const 待整理键 = (用户id: string) => 用户键(每用户存储键.待整理通话, 用户id);
const 读取待整理 = (用户id: string) => 读取存储JSON(待整理键(用户id), z.record(z.string(), z.number())) ?? {};
const 记下进度 = (用户id: string, 文档id: string, 送到: number | undefined) =>
  尽量写入存储(待整理键(用户id), JSON.stringify({ ...读取待整理(用户id), [文档id]: 送到 }));

const 正在整理 = new Set<string>();

async function 整理(用户id: string, 文档id: string, 消息组: readonly 聊天消息[], 之后: number): Promise<void> {
  const 走到 = (送到: number) => {
    记下进度(用户id, 文档id, 送到);
    // 剩下的等他自己再登录：这些话不能记到下一个人头上。
    if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  };
  if (正在整理.has(文档id)) return;
  正在整理.add(文档id);
  try {
    走到(之后);
    await 分批整理通话记忆(消息组, 之后, '', 文档id, 0, 走到);
    记下进度(用户id, 文档id, undefined);
  } finally {
    正在整理.delete(文档id);
  }
}

/** `新文档id` 不变，回答丢了再存一次也还是那一份。 */
export async function 保存通话记录(
  用户id: string,
  消息组: readonly 聊天消息[],
  开始时间: number,
  清空字幕: () => void,
  { 授权token, 新文档id }: { 授权token: string | null; 新文档id: string },
): Promise<void> {
  const 说一声 =
    (文字: string) =>
    (错误: unknown): never => {
      if (获得当前用户id() === 用户id) 警告提示(文字);
      throw 错误;
    };
  // 页面正在离开的话，等不到回答：下次打开聊天时再整理。
  记下进度(用户id, 新文档id, 0);
  const 文档id = await new 聊天会话存储(用户id, 授权token)
    .新建(新文档id, { conversationId: '', 消息组, createdAt: 开始时间 })
    .catch(说一声(翻译固定文案('通话记录保存失败，本次内容无法自动补写记忆')));
  清空字幕();
  await 整理(用户id, 文档id, 消息组, 0).catch(说一声(翻译固定文案('通话已保存，记忆整理失败；稍后打开聊天可重试')));
}

/** 打开聊天时接着整理；对话已经删了的就算了。 */
export async function 补整理通话记忆(用户id: string): Promise<void> {
  if (!已有AI同意()) return;
  for (const [文档id, 之后] of Object.entries(读取待整理(用户id))) {
    try {
      const 会话 = await new 聊天会话存储(用户id).加载指定(文档id);
      await 整理(用户id, 文档id, 会话?.messages ?? [], 之后);
    } catch (错误) {
      void 获得网页日志().warn('语音通话记忆整理失败', 错误);
    }
  }
}
