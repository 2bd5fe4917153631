/*
 * Keeps one row for each AI turn: its figures, its steps and, in a single column, what was said.
 * The migrations create the table and the trigger that blanks that column when a conversation is
 * deleted; 记录AI轮次 writes the rows and 读轮次原文 unpacks the column. The three share one rule: '{}'
 * means the words are gone, and recording the turn again does not bring them back.
 */
import { type Kysely, sql } from 'kysely';
import type { AI单轮记录, AI步骤, 结束方式 } from '../../../web/toolkit/contracts/api/dashboard-ai';
import { 写迁移, 属于用户 } from '../subjects/subject';
import { type 全部表, 远端句柄 } from './schema';

type 压缩结局 = '成功' | '超时' | '失败';

/**
 * Adds the table to the shared schema type so that queries are typed. Nothing ties it to the SQL
 * below, so a changed column has to be changed in both places.
 */
declare module './schema' {
  interface 远端表 {
    remote_ai_turn: {
      id: string;
      user_id: string;
      session_id: string;
      predecessor_id: string | null;
      started_at: number;
      duration_ms: number;
      end_kind: 结束方式;
      end_reason: string | null;
      model: string | null;
      model_requests: number;
      request_ms: number;
      input_tokens: number;
      output_tokens: number;
      cached_tokens: number;
      cost_cny: number;
      compression: 压缩结局 | null;
      steps_json: string;
      /** 原文全在这一列：用户关了开关，就不读它；关着的时候说的，和删了的对话，是 `{}`。 */
      content_json: string;
    };
  }
}

/**
 * The primary key (user_id, id) is also the conflict target in 记录AI轮次; the upsert depends on it.
 */
export const 轮次表迁移 = 写迁移(
  'remote-ai-turn-0001',
  `create table remote_ai_turn (
    id text not null, ${属于用户}, session_id text not null, predecessor_id text,
    started_at integer not null, duration_ms integer not null, end_kind text not null, end_reason text,
    model text, model_requests integer not null, request_ms integer not null,
    input_tokens integer not null, output_tokens integer not null, cached_tokens integer not null,
    cost_cny real not null, compression text, steps_json text not null, content_json text not null,
    primary key (user_id, id)
  ) strict`,
  'create index ai_turn_by_time on remote_ai_turn (started_at)',
  'create index ai_turn_by_session on remote_ai_turn (user_id, session_id, started_at)',
);

/** 对话删掉时，每一轮说过的话在同一个事务里没有了，连同压缩前的；次数和用量留着。 */
export const 删对话迁移 = 写迁移(
  'remote-ai-turn-0002',
  `create trigger forget_turns_after_conversation after delete on vorbel_chat_conversation
  begin
    update remote_ai_turn set content_json = '{}' where user_id = old.user_id and session_id in (
      with recursive 前身 (id) as (
        select old.provider_conversation_id
        union select predecessor_id from remote_ai_turn join 前身 on session_id = 前身.id and user_id = old.user_id
      ) select id from 前身
    );
  end`,
);

/**
 * 一段对话可以有几个会话：头一问的回答丢了，下一问就另起了一个。它的每一问都找得到自己的那一个。
 * 在删之前看：删了以后，消息已经跟着没了。
 */
export const 删着的会话们 = `with recursive 会话 (id) as (
  select old.provider_conversation_id
  union select session_id from remote_ai_turn where user_id = old.user_id
    and id in (select request_id from vorbel_chat_message where conversation_id = old.id)
  union select predecessor_id from remote_ai_turn join 会话 on session_id = 会话.id and user_id = old.user_id
) select id from 会话`;

/**
 * Drops the older trigger and puts a "before delete" one in its place, since the query has to read
 * messages that are still there. It starts from the conversation's own session, adds the sessions
 * its messages were answered in, and follows predecessor_id back. If session B was compressed from
 * A, deleting the conversation of B blanks the turns of both. The union drops duplicates, so even
 * a circular chain comes to an end.
 */
export const 删几个会话迁移 = 写迁移(
  'remote-ai-turn-0003',
  'drop trigger forget_turns_after_conversation',
  `create trigger forget_turns_with_conversation before delete on vorbel_chat_conversation
  begin
    update remote_ai_turn set content_json = '{}' where user_id = old.user_id and session_id in (${删着的会话们});
  end`,
);

/**
 * The two required fields can be null and the rest can be absent, because a row blanked to '{}'
 * has to fit this type too.
 */
export type 轮次原文 = { userMessage: string | null; finalReply: string | null; summary?: string } & Partial<
  Pick<AI单轮记录, 'toolCalls' | 'blocked' | 'injections'> &
    Pick<AI单轮记录['context'], 'systemPrompt' | 'toolDefinitions'>
>;

export type AI轮次 = 轮次原文 & {
  requestId: string;
  conversationId: string;
  startedAt: number;
  durationMs: number;
  endKind: 结束方式;
  /** 代码，不是原文；步骤的标题也一样。 */
  endReason?: string;
  steps: AI步骤[];
  model?: string;
  cachedTokens?: number;
  costCny?: number;
  compression?: 压缩结局;
  /** 这个会话是从哪个会话压缩来的；摘要在 `summary`。 */
  predecessorId?: string;
};

/**
 * Stored keys override the two nulls, so '{}' reads as a turn with no message and no reply rather
 * than with undefined fields.
 */
export const 读轮次原文 = (content_json: string): 轮次原文 => ({
  userMessage: null,
  finalReply: null,
  ...JSON.parse(content_json),
});

/** 还在答的时候对话就删掉了，或者开关关过，答完也不再写回原文。 */
const 没删才写 = sql<string>`iif(remote_ai_turn.content_json = '{}', '{}', excluded.content_json)`;

/** 不给看的就不写下：再打开开关，也看不到关着的时候说的。 */
const 给看才写 = (用户id: string, 原文: object) => sql<string>`iif(
  (select experience_improvement_enabled from user where id = ${用户id}), ${JSON.stringify(原文)}, '{}')`;

/** 同一轮再记一次，以后来的为准。请求次数、响应时间和用量都从“模型请求”的步骤里加出来。 */
export async function 记录AI轮次(用户id: string, 轮: AI轮次, db: Kysely<全部表> = 远端句柄()): Promise<void> {
  const { userMessage, finalReply, summary, toolCalls, blocked, injections, systemPrompt, toolDefinitions } = 轮;
  // Only these fields count as words; everything else stays in the row after a deletion.
  // JSON.stringify drops undefined fields but keeps null, so userMessage and finalReply are
  // present in any real text and it cannot be mistaken for '{}'.
  const 原文 = { userMessage, finalReply, summary, toolCalls, blocked, injections, systemPrompt, toolDefinitions };
  const 请求们 = 轮.steps.filter(({ kind }) => kind === '模型请求');
  // Missing values count as 0, and rounding comes after adding: three steps of 0.4 give 1.2 and
  // then 1, where rounding each first would give 0. The result must be whole because the strict
  // table refuses fractions in integer columns.
  const 合计 = (键: 'durationMs' | 'inputTokens' | 'outputTokens') =>
    Math.round(请求们.reduce((和, 步) => 和 + (步[键] ?? 0), 0));
  // Serves both the insert and the update, so a new column added here reaches both.
  const 行 = {
    session_id: 轮.conversationId,
    predecessor_id: 轮.predecessorId ?? null,
    started_at: Math.round(轮.startedAt),
    duration_ms: Math.round(轮.durationMs),
    end_kind: 轮.endKind,
    end_reason: 轮.endReason ?? null,
    model: 轮.model ?? null,
    model_requests: 请求们.length,
    request_ms: 合计('durationMs'),
    input_tokens: 合计('inputTokens'),
    output_tokens: 合计('outputTokens'),
    cached_tokens: 轮.cachedTokens ?? 0,
    cost_cny: 轮.costCny ?? 0,
    compression: 轮.compression ?? null,
    steps_json: JSON.stringify(轮.steps),
    content_json: 给看才写(用户id, 原文),
  };
  // On a repeat every column in 行 is replaced, but content_json goes through 没删才写. A stored '{}'
  // stays; otherwise the new value is taken, which is itself '{}' if the user has the switch off
  // by now, so the earlier words go too.
  await db
    .insertInto('remote_ai_turn')
    .values({ id: 轮.requestId, user_id: 用户id, ...行 })
    .onConflict((冲突) => 冲突.columns(['user_id', 'id']).doUpdateSet({ ...行, content_json: 没删才写 }))
    .execute();
}
