/*
 * Defines the shape of stored chat messages and conversations, and reads and writes one user's
 * conversation documents. Documents pass the schema on the way in, and messages are put into a
 * fixed stored form on the way out. An ordinary save rewrites the current document through a
 * callback, so the caller merges with what is there now; 新建 adds a document in a single request.
 * With a token, requests go through it instead of the signed-in session.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 文档写入契约, 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 获得当前语言, type 语言, 语言模式 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 可缺 } from '../../../toolkit/contracts/plan-document';
import { 调用 } from '../../../toolkit/request/call';
import { 改写文档, 查询请求体, 用令牌问, 留着再来, type 问法 } from '../../shell/data/document-store';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 翻译固定文案 } from './texts';
import { 去掉半个字 } from './typing';

/**
 * Accepts milliseconds or a date string. An unparsable string becomes NaN, which z.number()
 * rejects, so the document fails to parse.
 */
const 时间 = z.union([z.number(), z.string().transform(Date.parse).pipe(z.number())]);
const 可缺文本 = 可缺(z.string());

const 认得的成员 = z.object({
  role: z.enum(['user', 'assistant']),
  content: z.string(),
  timestamp: 时间,
  /** “failed”是服务说没成；“incomplete”是不知道成没成，重试要用原来的编号。 */
  status: 可缺文本,
  requestId: 可缺文本,
  attemptId: 可缺文本,
  retryContent: 可缺文本,
  retryImageId: 可缺文本,
  completedActions: 可缺(z.array(z.string())),
  guideCard: 可缺文本,
  imageId: 可缺文本,
  imageUrl: 可缺文本,
});
/** 整份写回去的：不认得的值和成员都留着。 */
export const 聊天消息模式 = 认得的成员.loose() as unknown as typeof 认得的成员;
/**
 * Since 已打出 is not in the schema, conversion for storage has to strip it by hand.
 */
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

/**
 * False for undefined, so the last message of an empty conversation can be passed directly.
 */
export const 没有答完 = (消息: 聊天消息 | undefined): boolean =>
  消息?.role === 'assistant' && (消息.status === 'failed' || 消息.status === 'incomplete');

/**
 * Typing placeholders are left out, so a save during a round stores no half-finished bubble.
 * Missing text fields become '', while absent image and card fields are omitted.
 */
export const 转成存储消息 = (消息组: readonly 聊天消息[]) =>
  消息组
    .filter(({ status }) => status !== 'typing')
    .map(({ guideCard, imageId, imageUrl, retryImageId, 已打出: _, ...消息 }) => {
      // Known members are peeled off in two steps so that what remains is exactly the unknown
      // ones, spread back at the end. The fixed member order also matters to 保存, which compares
      // JSON text.
      const { role, content, timestamp, status = 'complete', requestId = '', attemptId = '', ...其余 } = 消息;
      const { retryContent = '', completedActions = [], ...不认得的 } = 其余;
      return {
        ...{ role, content, timestamp, status, requestId, attemptId, retryContent, completedActions },
        ...(guideCard ? { guideCard } : {}),
        ...(imageId ? { imageId } : {}),
        ...(imageUrl ? { imageUrl } : {}),
        ...(retryImageId ? { retryImageId } : {}),
        ...不认得的,
      };
    });

/**
 * Descending order for sort: 'a' against 'b' gives 1, so 'b' comes first. Equal strings give 0.
 */
const 文字倒序 = (甲: string, 乙: string) => Number(甲 < 乙) - Number(甲 > 乙);
const 最新的三十个 = { orderBy: { field: 'updatedAt', direction: 'desc' }, limit: 30 } as const;
type 条件 = Parameters<typeof 查询请求体>[1];

export type 要存的会话 = {
  conversationId: string;
  消息组: readonly 聊天消息[];
  createdAt: number;
  语言?: 语言;
};

/** 一个用户的对话文档。失败时已经提示过用户，并且抛出；给了 `问` 就不提示。 */
export class 聊天会话存储 {
  private readonly 用户id: string;
  private readonly 问: 问法 | undefined;

  /** 给了 `授权token`，人退出登录以后也照样写进他自己的账号。 */
  constructor(用户id: string, 授权token?: string | null) {
    this.用户id = 用户id;
    // Stays undefined without a token, which also turns on the check for a changed user.
    this.问 = 授权token ? 用令牌问(授权token) : undefined;
  }

  async 加载指定(documentId: string, 问?: 问法): Promise<聊天会话 | undefined> {
    return (await this.读取({ documentId }, 问))[0];
  }

  async 加载当日最近(问?: 问法): Promise<聊天会话 | undefined> {
    const filters = { type: 'text', businessDate: 取用户业务日期(), conversationKind: 'normal' };
    // Equal update times fall back to creation time and then to the id, so the choice does not
    // depend on the order in which the service returned them.
    return (await this.读取({ filters, ...最新的三十个 }, 问)).sort(
      (甲, 乙) => 乙.updatedAt - 甲.updatedAt || 乙.createdAt - 甲.createdAt || 文字倒序(甲._id, 乙._id),
    )[0];
  }

  async 加载历史(): Promise<聊天会话[]> {
    return (await this.读取({ filters: { type: 'text' }, ...最新的三十个 })).sort(
      (甲, 乙) => 乙.updatedAt - 甲.updatedAt || 文字倒序(甲.conversationId, 乙.conversationId),
    );
  }

  /** 在别处已经删掉的，也算删好了。 */
  async 删除(documentId: string): Promise<void> {
    this.要求没换人();
    await (this.问 ?? 调用)(文档写入契约, {
      operation: 'remove',
      collection: 'user_chat_conversations',
      documentId,
    });
  }

  /**
   * 照着现在存着的那一份改：别的设备这中间说的话都还在。还没有这一份，或者在别处删掉了，`改` 拿到的是 null。
   * `改` 答 null，就什么也不写。答文档的编号。
   */
  async 保存(documentId: string, 改: (现在的: 聊天会话 | null) => 要存的会话 | null, 问 = this.问): Promise<string> {
    this.要求没换人();
    const { 编号 } = await 改写文档({
      ...{ 集合: 'user_chat_conversations', 查询: { documentId }, 校验: 聊天会话模式, 问, 用户id: this.用户id },
      // Runs on the document as it is now and may return null to skip the write.
      改: (现在的: 聊天会话 | null) => {
        const 要存的 = 改(现在的);
        if (!要存的) return null;
        const data = this.写成文档(要存的);
        // Both sides go through the same conversion, so defaults filled in on writing do not count
        // as a change. With no current document the first comparison fails and the write goes
        // ahead.
        const 没变 =
          现在的?.conversationId === 要存的.conversationId &&
          JSON.stringify(转成存储消息(现在的.messages)) === JSON.stringify(data.messages);
        // The id is added only for a new document; skipping an unchanged one leaves updatedAt
        // alone, so it does not rise in the history.
        return 没变 ? null : { ...data, ...(现在的 ? {} : { _id: documentId }) };
      },
    });
    // Falls back to the requested id when the rewrite reports none.
    return 编号 ?? documentId;
  }

  /** 只用一个请求：页面正在离开，等不到先读一遍。再来一次写的还是那一份，也盖不掉后来接着聊的。 */
  async 新建(_id: string, 会话: 要存的会话): Promise<string> {
    // The caller picks the id, so repeating the call aims at the same document.
    const data = { ...this.写成文档(会话), _id, revision: 新编号() };
    const { id = _id } = await (this.问 ?? 调用)(文档写入契约, {
      operation: 'add',
      collection: 'user_chat_conversations',
      filters: { revision: null },
      data,
    });
    return id;
  }

  private 写成文档({ conversationId, 消息组, createdAt, 语言: locale = 获得当前语言() }: 要存的会话) {
    const messages = 转成存储消息(消息组);
    // The title uses the first 15 UTF-16 units of the first question. That cut can split a
    // surrogate pair, so the result goes through 去掉半个字.
    const 头一问 = messages.find(({ role }) => role === 'user');
    return {
      accountKey: this.用户id,
      businessDate: 取用户业务日期(),
      type: 'text' as const,
      workflowStatus: 'active' as const,
      ...{ conversationId, locale, createdAt },
      title: 头一问 ? 去掉半个字(头一问.content.slice(0, 15)) : 翻译固定文案('和 Mirvo 的对话'),
      messages,
      messageCount: messages.length,
      updatedAt: Date.now(),
    };
  }

  /** 读不懂的文档整份跳过：只读出一半再存回去，另一半就没了。 */
  private async 读取(条件: 条件, 问 = this.问 ?? 调用): Promise<聊天会话[]> {
    // Checked before the request, so a page left over from another user asks for nothing.
    this.要求没换人();
    const { data } = await 问(文档契约, 查询请求体('user_chat_conversations', 条件)).catch(留着再来);
    // One unreadable document is logged by id and dropped, while the rest of the list still loads.
    return data.flatMap((文档) => {
      const 读出 = 聊天会话模式.safeParse(文档);
      if (!读出.success) void 获得网页日志().warn('跳过读不懂的对话', 文档._id);
      return 读出.success ? [读出.data] : [];
    });
  }

  /** 拿着旧页面的人可能已经不是现在登录的人。 */
  private 要求没换人(): void {
    // A token names its own account, so the check applies only without one. The error is named
    // AbortError, as for a cancelled request.
    if (!this.问 && 获得当前用户id() !== this.用户id) throw new DOMException('已经换了人', 'AbortError');
  }
}
