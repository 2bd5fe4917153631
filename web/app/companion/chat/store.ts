import * as z from 'zod';
import { 带路目标模式 } from '../../../toolkit/contracts/api/chat';
import type { 正文 } from '../../../toolkit/contracts/api/contract';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 获得当前语言, type 语言, 语言模式 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得, 调用 } from '../../../toolkit/request/call';
import { 限时 } from '../../shell/data/time-limit';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 翻译固定文案 } from './texts';
import { 去掉半个字 } from './typing';

const 时间 = z.union([z.number(), z.string().transform(Date.parse).pipe(z.number())]);
const 可缺文本 = z.string().optional();

const 聊天消息模式 = z.object({
  role: z.enum(['user', 'assistant']),
  content: z.string(),
  timestamp: 时间,
  /** “failed”是服务说没成；“incomplete”是不知道成没成，重试要用原来的编号。 */
  status: z.enum(['read', 'complete', 'typing', 'incomplete', 'failed']).optional().catch(undefined),
  requestId: 可缺文本,
  attemptId: 可缺文本,
  retryContent: 可缺文本,
  retryImageId: 可缺文本,
  completedActions: z.array(z.string()).optional(),
  guideCard: 带路目标模式.optional().catch(undefined),
  imageId: 可缺文本,
  imageUrl: 可缺文本,
});
export type 聊天消息 = z.infer<typeof 聊天消息模式> & {
  /** 回复还在打字时露出的那一段；不保存。 */
  已打出?: string | undefined;
};

const 聊天会话模式 = z.object({
  _id: z.string(),
  conversationId: z.string().default(''),
  locale: 语言模式.catch(获得当前语言),
  title: z.string().default(''),
  messages: z.array(聊天消息模式),
  createdAt: 时间,
  updatedAt: 时间,
});
export type 聊天会话 = z.infer<typeof 聊天会话模式>;

export const 没有答完 = ({ role, status }: 聊天消息): boolean =>
  role === 'assistant' && (status === 'failed' || status === 'incomplete');

export const 转成存储消息 = (消息组: readonly 聊天消息[]) =>
  消息组
    .filter(({ status }) => status !== 'typing')
    .map(({ role, content, timestamp, guideCard, imageId, imageUrl, retryImageId, ...其余 }) => ({
      ...{ role, content, timestamp },
      status: 其余.status ?? 'complete',
      requestId: 其余.requestId ?? '',
      attemptId: 其余.attemptId ?? '',
      retryContent: 其余.retryContent ?? '',
      completedActions: 其余.completedActions ?? [],
      ...(guideCard ? { guideCard } : {}),
      ...(imageId ? { imageId } : {}),
      ...(imageUrl ? { imageUrl } : {}),
      ...(retryImageId ? { retryImageId } : {}),
    }));

const 文字倒序 = (甲: string, 乙: string) => Number(甲 < 乙) - Number(甲 > 乙);
const 最新的三十个 = { orderBy: { field: 'updatedAt', direction: 'desc' }, limit: 30 } as const;
type 请求 = Omit<正文<typeof 文档契约>, 'collection'>;

/** 一个用户的对话文档。失败时已经提示过用户，并且抛出。 */
export class 聊天会话存储 {
  private readonly 用户id: string;
  private readonly 授权token: string | null | undefined;

  /** 给了 `授权token`，人退出登录以后也照样写进他自己的账号。 */
  constructor(用户id: string, 授权token?: string | null) {
    this.用户id = 用户id;
    this.授权token = 授权token;
  }

  async 加载指定(documentId: string): Promise<聊天会话 | undefined> {
    return (await this.读取({ documentId }))[0];
  }

  async 加载当日最近(): Promise<聊天会话 | undefined> {
    const filters = { type: 'text', businessDate: 取用户业务日期(), conversationKind: 'normal' };
    return (await this.读取({ filters, ...最新的三十个 })).sort(
      (甲, 乙) => 乙.updatedAt - 甲.updatedAt || 乙.createdAt - 甲.createdAt || 文字倒序(甲._id, 乙._id),
    )[0];
  }

  async 加载历史(): Promise<聊天会话[]> {
    return (await this.读取({ filters: { type: 'text' }, ...最新的三十个 })).sort(
      (甲, 乙) => 乙.updatedAt - 甲.updatedAt || 文字倒序(甲.conversationId, 乙.conversationId),
    );
  }

  async 删除(documentId: string): Promise<void> {
    const { deleted } = await this.请求({ operation: 'remove', documentId });
    if (deleted !== 1) throw new Error('删除会话失败：对话不存在');
  }

  /** 答文档的编号。带着同一个 `新文档id` 再新建一次，写的还是那一份。 */
  async 保存(
    documentId: string | undefined,
    conversationId: string,
    消息组: readonly 聊天消息[],
    createdAt: number,
    { 语言 = 获得当前语言(), 新文档id }: { 语言?: 语言; 新文档id?: string } = {},
  ): Promise<string> {
    const messages = 转成存储消息(消息组);
    const 头一问 = messages.find(({ role }) => role === 'user');
    const data = {
      accountKey: this.用户id,
      businessDate: 取用户业务日期(),
      type: 'text',
      workflowStatus: 'active',
      conversationId,
      locale: 语言,
      title: 头一问 ? 去掉半个字(头一问.content.slice(0, 15)) : 翻译固定文案('和 Mirvo 的对话'),
      messages,
      messageCount: messages.length,
      createdAt,
      updatedAt: Date.now(),
    };
    if (documentId === undefined) {
      const { id } = await this.请求({ operation: 'add', data: 新文档id ? { ...data, _id: 新文档id } : data });
      if (!id) throw new Error('保存会话后未返回编号');
      return id;
    }
    const { updated } = await this.请求({ operation: 'update', documentId, data });
    if (updated !== 1) throw new Error('保存会话失败：对话不存在');
    return documentId;
  }

  /** 读不懂的文档整份跳过：只读出一半再存回去，另一半就没了。 */
  private async 读取(条件: Omit<请求, 'operation'>): Promise<聊天会话[]> {
    return (await this.请求({ operation: 'get', ...条件 })).data.flatMap((文档) => {
      const 读出 = 聊天会话模式.safeParse(文档);
      if (!读出.success) void 获得网页日志().warn('跳过读不懂的对话', 文档._id);
      return 读出.success ? [读出.data] : [];
    });
  }

  private async 请求(请求: 请求) {
    // 排着队的保存可能等到了下一个人登录。
    const { 授权token } = this;
    if (!授权token && 获得当前用户id() !== this.用户id) throw new DOMException('已经换了人', 'AbortError');
    const 正文 = { collection: 'user_chat_conversations' as const, filters: {}, limit: 1, skip: 0, ...请求 };
    return 授权token ? 安静取得(文档契约, 正文, { ...限时, 授权token }) : 调用(文档契约, 正文, 限时);
  }
}
