/*
 * Runs a chat round from request to reply and stores the result, so that a repeated request id
 * gets the same answer without doing the deed again. A round claims its conversation, lets the
 * intent answer through timed steps, saves the result, sends the text out in pieces and records
 * the turn for the back office. Running rounds are held in memory per user and finished ones in
 * remote_chat_round, and memory is asked first.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import type { Kysely } from 'kysely';
import { v4 as 新编号 } from 'uuid';
import type * as z from 'zod';
import { globalLog } from '../../../service/global/global';
import {
  type 步骤种类,
  type 聊天回复结果,
  聊天回复结果模式,
  type 聊天契约,
  type 聊天步骤,
  轮次保留毫秒,
} from '../../../web/toolkit/contracts/api/chat';
import type { AI步骤 } from '../../../web/toolkit/contracts/api/dashboard-ai';
import { type AI轮次, 删着的会话们, 记录AI轮次 } from '../model/ai-turns';
import { 每用户内存 } from '../model/per-user';
import { type 全部表, 远端事务, 远端句柄 } from '../model/schema';
import { 写迁移, 属于用户 } from '../subjects/subject';
import { 带路回来, type 意图, 收到照片, 认出意图 } from './intents';
import { 更新聊天进度 } from './progress';
import type { 一轮, 答复 } from './turn';

/**
 * Adds the table to the shared schema type, so that queries on it are type-checked.
 */
declare module '../model/schema' {
  interface 远端表 {
    remote_chat_round: { id: string; user_id: string; result_json: string; created_at: number };
  }
}

/**
 * The key includes the user, so two users may send the same request id without meeting.
 */
export const 聊天轮次表迁移 = 写迁移(
  'remote-chat-round-0001',
  `create table remote_chat_round (
    id text not null, ${属于用户}, result_json text not null, created_at integer not null, primary key (user_id, id)
  ) strict`,
);

/** 结果还要留两小时，好让重试不再做一遍；对话删掉了，里面就不留话。 */
export const 删对话迁移 = 写迁移(
  'remote-chat-round-0002',
  `create trigger forget_rounds_after_conversation after delete on vorbel_chat_conversation
  begin
    update remote_chat_round set result_json = json_set(result_json,
      '$.messages', json('[]'), '$.actions', json('[]'), '$.pendingActions', json('[]'))
    where user_id = old.user_id and result_json ->> 'conversationId' = old.provider_conversation_id;
  end`,
);

/**
 * Replaces the earlier trigger with one that runs before the delete and covers every conversation
 * id 删着的会话们 yields. The row itself stays, with its status and ids, so a retry still finds a
 * finished round and does not repeat it.
 */
export const 删几个会话迁移 = 写迁移(
  'remote-chat-round-0003',
  'drop trigger forget_rounds_after_conversation',
  `create trigger forget_rounds_with_conversation before delete on vorbel_chat_conversation
  begin
    update remote_chat_round set result_json = json_set(result_json,
      '$.messages', json('[]'), '$.actions', json('[]'), '$.pendingActions', json('[]'))
    where user_id = old.user_id and result_json ->> 'conversationId' in (${删着的会话们});
  end`,
);

type 请求 = z.output<typeof 聊天契约.正文>;
/** 场景要的毛病。 */
export type 脾气 = { 每步毫秒?: number; 写不出?: boolean; 确认缺一项?: boolean };

const 每片字数 = 8;
const 每片毫秒 = 40;

const 在做的 = 每用户内存<Map<string, Promise<聊天回复结果>>>();

/**
 * Rows past the retention time count as absent even while they are still in the table.
 */
async function 读结果(用户id: string, requestId: string): Promise<聊天回复结果 | undefined> {
  const 行 = await 远端句柄()
    .selectFrom('remote_chat_round')
    .select('result_json')
    .where('user_id', '=', 用户id)
    .where('id', '=', requestId)
    .where('created_at', '>=', Date.now() - 轮次保留毫秒)
    .executeTakeFirst();
  return 行 && 聊天回复结果模式.parse(JSON.parse(行.result_json));
}

export async function 查一轮(用户id: string, requestId: string) {
  // Must come before the database: the result is saved before its text has been sent out, so a
  // stored row does not yet mean the round is over.
  if (在做的.get(用户id)?.has(requestId)) return { status: 'running' } as const;
  return (await 读结果(用户id, requestId)) ?? ({ status: 'unknown' } as const);
}

/** 同一个编号再来，就等着同一个结果。请求断了，这一轮照样做完。 */
export function 做一轮(用户id: string, 请求: 请求, 脾气: 脾气 = {}): Promise<聊天回复结果> {
  // No await stands between looking up the round and storing its promise, so two calls arriving
  // together cannot both start one.
  const 各轮 = 在做的.get(用户id) ?? new Map<string, Promise<聊天回复结果>>();
  在做的.set(用户id, 各轮);
  const { requestId } = 请求;
  // Looks for a running round, then a stored result, and only then starts anew. A joining call's
  // own message and 脾气 are ignored. The entry is removed when the round settles, whether it
  // succeeded or not.
  const 任务 =
    各轮.get(requestId) ??
    读结果(用户id, requestId)
      .then((已有) => 已有 ?? new 聊天轮次(用户id, 请求, 脾气).做完())
      .finally(() => 各轮.delete(requestId));
  各轮.set(requestId, 任务);
  return 任务;
}

class 聊天轮次 {
  private readonly 用户id: string;
  private readonly 请求: 请求;
  private readonly 脾气: 脾气;
  private readonly 意图: 意图;
  private readonly 开始时间 = Date.now();
  private readonly 步骤: 聊天步骤[] = [];
  private readonly 步骤记录: AI步骤[] = [];
  private conversationId = 新编号();
  /**
   * Once set, the reply and any change are in the database, and a later failure must not turn the
   * round into a failed one.
   */
  private 已存的: 聊天回复结果 | undefined;

  constructor(用户id: string, 请求: 请求, 脾气: 脾气) {
    this.用户id = 用户id;
    this.请求 = 请求;
    this.脾气 = 脾气;
    // A return from a guided page takes precedence over a photo, and a photo over the message.
    this.意图 = 请求.guideReturn ? 带路回来(请求.guideReturn) : 请求.imageId ? 收到照片 : 认出意图(请求.message);
  }

  async 做完(): Promise<聊天回复结果> {
    // Has to come first, because the records and the result below carry the conversation id.
    await this.认领会话();
    await this.记给后台('未结束');
    let 结果: 聊天回复结果;
    try {
      结果 = await this.回答();
    } catch (错误) {
      void globalLog.warn('这一轮聊天没有答成', 错误);
      const 空的 = { messages: [], actions: [], pendingActions: [] };
      // If sending the text fails after the save, the saved success still stands. Otherwise the
      // failure itself is stored, so a retry with the same id gets that failure back and needs a
      // new id to try again.
      结果 = this.已存的 ?? (await this.存下({ ...空的, status: 'failed', error: 'reply_failed' }));
    }
    await this.记给后台(结果.status === 'success' ? '完成' : '异常', 结果);
    await 更新聊天进度(this.用户id, { ...this.现状(), 状态: 'done', 结束时间: Date.now(), 结局: 结果.status });
    return 结果;
  }

  private async 回答(): Promise<聊天回复结果> {
    const { 用户id, 请求, 脾气 } = this;
    await this.推送();
    await this.查照片();
    // Fails before the intent runs, so no data has been changed.
    if (脾气.写不出) await this.一步('写回复', () => Promise.reject(new Error('场景要它失败')));
    const 轮: 一轮 = {
      ...{ 用户id, 原话: 请求.message, 语言: 请求.locale, 说: this.说, 确认缺一项: 脾气.确认缺一项 },
      读: (种类, 读) => this.一步(种类, 读),
      写: async (写) => {
        // The result is saved in the deed's own transaction, so both are kept or neither is. A
        // change without a stored result would be made again on a retry.
        const [答复, 结果] = await this.一步('改数据', () =>
          远端事务(async (事务) => {
            const 答复 = await 写(事务);
            return [答复, await this.存下(this.写成结果(答复), 事务)] as const;
          }),
        );
        // Reached only after the commit; a rolled-back deed leaves this unset.
        this.已存的 = 结果;
        return 答复;
      },
    };
    const 答复 = await this.意图.答(轮);
    // A deed has already stored its result, and a second insert would break the primary key.
    // Answers that only read are saved here.
    const 结果 = this.已存的 ?? (await this.存下(this.写成结果(答复)));
    this.已存的 = 结果;
    await this.一步('写回复', () => this.一片片送出(结果.messages.join('')));
    return 结果;
  }

  /**
   * An arrow function keeps its this when handed to the intents inside 轮. Any locale other than
   * en-US gets Chinese.
   */
  private readonly 说 = (中文: string, 英文: string) => (this.请求.locale === 'en-US' ? 英文 : 中文);

  private 写成结果({ 话, 带路, 做了, 提议 }: 答复) {
    const { 损 } = this.意图;
    // The English line needs a space before the reply; the Chinese one does not.
    const 开头 = this.请求.tone === '毒舌' && 损 ? this.说(损[0], `${损[1]} `) : '';
    return {
      status: 'success' as const,
      messages: [开头 + 话],
      actions: 做了 ? [做了] : [],
      pendingActions: 提议 ? [提议] : [],
      ...(带路 && this.请求.navigateTargets.includes(带路) && { guideCard: 带路 }),
    };
  }

  private async 存下(内容: Omit<聊天回复结果, 'conversationId' | 'attemptId'>, db: Kysely<全部表> = 远端句柄()) {
    const 结果: 聊天回复结果 = { ...内容, conversationId: this.conversationId, attemptId: 新编号() };
    const 现在 = Date.now();
    // Clears expired rows of all users. This also frees the request's own id, because an expired
    // row is invisible to 读结果 but would still block the insert.
    await db
      .deleteFrom('remote_chat_round')
      .where('created_at', '<', 现在 - 轮次保留毫秒)
      .execute();
    await db
      .insertInto('remote_chat_round')
      .values({ id: this.请求.requestId, user_id: this.用户id, result_json: JSON.stringify(结果), created_at: 现在 })
      .execute();
    return 结果;
  }

  /** 不是这个人的会话，就另起一个。 */
  private async 认领会话(): Promise<void> {
    const 自己的 = await 远端句柄()
      .selectFrom('remote_ai_turn')
      .select('session_id')
      .where('user_id', '=', this.用户id)
      .where('session_id', '=', this.请求.conversationId)
      .executeTakeFirst();
    // Without a match, as with an empty conversationId, the fresh id from the field stays.
    if (自己的) this.conversationId = 自己的.session_id;
  }

  private async 查照片(): Promise<void> {
    if (!this.请求.imageId) return;
    // Throws when the photo is absent or belongs to someone else, which ends the round as failed.
    await 远端句柄()
      .selectFrom('vorbel_file')
      .select('id')
      .where('user_id', '=', this.用户id)
      .where('id', '=', this.请求.imageId)
      .executeTakeFirstOrThrow();
  }

  private async 一步<结果>(种类: 步骤种类, 做: () => Promise<结果>): Promise<结果> {
    const 步: 聊天步骤 = { 种类, 状态: 'running' };
    const 开始 = Date.now();
    this.步骤.push(步);
    // Progress is pushed as a step starts but not as it ends; its final state goes out with the
    // next push.
    await this.推送();
    try {
      await 等(this.脾气.每步毫秒 ?? 0);
      const 结果 = await 做();
      步.状态 = 'done';
      return 结果;
    } finally {
      // Still running here means that 做 threw. The error passes on to the caller after the step is
      // recorded.
      if (步.状态 !== 'done') 步.状态 = 'failed';
      // Message and reply lengths serve as the token numbers; the output is 0 while no result is
      // saved.
      const 用量 = { inputTokens: this.请求.message.length, outputTokens: this.已存的?.messages.join('').length ?? 0 };
      this.步骤记录.push({
        ...{ title: 种类, startedAt: new Date(开始).toISOString(), durationMs: Date.now() - 开始 },
        ...(种类 === '写回复' ? { kind: '模型请求', ...用量 } : { kind: 种类 === '改数据' ? '工具调用' : '流程信息' }),
        ...(步.状态 === 'failed' && { error: 'step_failed' }),
      });
    }
  }

  private async 一片片送出(全文: string): Promise<void> {
    // Splitting by code point keeps a piece from ending in the middle of an emoji's surrogate
    // pair.
    const 字们 = [...全文];
    // The bound reaches one piece past the end so that the remainder is sent: 20 characters go out
    // as 8, 16 and then all 20. Empty text sends nothing.
    for (let 到 = 每片字数; 到 < 字们.length + 每片字数; 到 += 每片字数) {
      await this.推送(字们.slice(0, 到).join(''));
      await 等(每片毫秒);
    }
  }

  private 现状() {
    return { 轮次id: this.请求.requestId, 开始时间: this.开始时间, 步骤: this.步骤 };
  }

  private 推送(正文?: string): Promise<void> {
    return 更新聊天进度(this.用户id, { ...this.现状(), 状态: 'running', ...(正文 && { 正文 }) });
  }

  private 记给后台(endKind: AI轮次['endKind'], 结果?: 聊天回复结果): Promise<void> {
    const { requestId, message } = this.请求;
    // Takes the first data-changing step's time, or 0 without one, and gives it to every action of
    // the round.
    const durationMs = this.步骤记录.find(({ kind }) => kind === '工具调用')?.durationMs ?? 0;
    return 记录AI轮次(this.用户id, {
      ...{ requestId, conversationId: this.conversationId, endKind, steps: this.步骤记录 },
      ...{ startedAt: this.开始时间, durationMs: Date.now() - this.开始时间 },
      ...(结果?.error && { endReason: 结果.error }),
      userMessage: message || null,
      finalReply: 结果?.messages.join('\n') || null,
      toolCalls: (结果?.actions ?? []).map(({ description }) => ({
        ...{ name: this.意图.名称, status: '成功', durationMs },
        ...{ arguments: JSON.stringify({ message }), result: JSON.stringify({ description }) },
      })),
    });
  }
}
