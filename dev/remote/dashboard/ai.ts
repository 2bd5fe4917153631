/*
 * Answers the dashboard's questions about AI use from the remote_ai_turn table, one row per turn,
 * joined with user where names are needed. Range endpoints aggregate by day, user or session in
 * SQL, while the detail endpoints read whole rows and expand their stored JSON into chat messages.
 * One flag on the user decides whether wording may be shown: without it, text comes back blank or
 * empty while counts and times remain. Where text is about to be shown, the view is recorded and
 * awaited before the reply is returned.
 */
import { sql } from 'kysely';
import {
  AI会话列表契约,
  AI会话契约,
  AI单轮契约,
  type AI步骤,
  AI每日契约,
  type AI每日汇总,
  type AI消息,
  AI用户契约,
  type AI用户行,
  AI轮次列表契约,
  type AI轮次摘要,
  type 会话行,
  全部会话契约,
  回复工具名,
} from '../../../web/toolkit/contracts/api/dashboard-ai';
import { 读轮次原文, type 轮次原文 } from '../model/ai-turns';
import type { 远端表 } from '../model/schema';
import { 搜到, 昵称, 脱敏手机号, 记下查看, 读用户开关 } from './people';
import { 一页, 北京日期, 数行数, 方向, 时刻在, 时间文本, 查, 查一行, 造区间接口, 造后台接口 } from './query';

/**
 * Queries ask for one row more than this, so a 201st row reveals that the list was cut without a
 * separate count.
 */
const 列表上限 = 200;
const 消息字数上限 = 4000;
const 预览字数 = 60;

type 轮次行 = 远端表['remote_ai_turn'];

/**
 * A comparison yields 0 or 1 in SQLite, so total() over it counts the matching turns, and
 * count(compression) counts turns where it is not null. The hit rate divides by sum(), which makes
 * it null rather than an error when there are no tokens.
 */
const 用量 = sql`count(*) as turns, total(input_tokens) as inputTokens, total(output_tokens) as outputTokens,
  total(cached_tokens) / sum(input_tokens) as cacheHitRate, total(cost_cny) as estimatedCostCny,
  total(end_kind = '中断') as turnTimeouts, total(end_kind = '拦截') as outputBlocked,
  count(compression) as compressAttempts, total(compression = '成功') as compressSuccess,
  total(compression = '超时') as compressTimeout, total(compression = '失败') as compressFailed`;
/**
 * Weighted by requests, not by turns: 3000 ms over 3 requests and 3000 ms over 1 give 6000 / 4 =
 * 1500, not the 2000 that averaging the two turns would give.
 */
const 平均响应 = sql`total(request_ms) / sum(model_requests) as avgRequestMs`;

/**
 * A user who is not found counts as not viewable.
 */
const 可看原文 = async (用户id: string) => (await 读用户开关(用户id))?.可看原文 ?? false;
/**
 * When viewing is not allowed, the query itself selects an empty text, so the wording is never
 * read out of the row.
 */
const 预览 = (可看: boolean) =>
  可看 ? sql`substr(coalesce(content_json ->> 'userMessage', ''), 1, ${预览字数})` : sql`''`;

/**
 * The length is that of the whole text even when the content is cut: 5000 characters give 4000 of
 * content, length 5000 and the truncated mark. Null text stays null with length 0. Members passed
 * last override the defaults.
 */
const 消息 = (role: AI消息['role'], 文字: string | null, 时刻: number, 其余: Partial<AI消息> = {}): AI消息 => ({
  role,
  content: 文字?.slice(0, 消息字数上限) ?? null,
  createdAt: 时间文本(时刻),
  contentTruncated: (文字?.length ?? 0) > 消息字数上限,
  contentLength: 文字?.length ?? 0,
  isCompressionSummary: false,
  isInjection: false,
  injectionKind: null,
  toolCalls: [],
  inactiveBranchCount: 0,
  ...其余,
});

/** 一轮留在会话里的消息。 */
function 摊成消息(行: 轮次行): AI消息[] {
  const { summary, injections = [], userMessage, toolCalls = [], finalReply, blocked } = 读轮次原文(行.content_json);
  const [开始, 结束] = [行.started_at, 行.started_at + 行.duration_ms];
  // The final reply is shown as a call to the reply tool, with the text wrapped in its JSON
  // arguments. A blocked turn counts as one inactive branch.
  const 回复 = {
    toolCalls: [{ name: 回复工具名, arguments: JSON.stringify({ reply: finalReply }) }],
    inactiveBranchCount: blocked ? 1 : 0,
  };
  // The order is that of the conversation: summary, injections, question, tool calls each followed
  // by their result, then the reply. Calls to the reply tool are filtered out of the middle, or
  // the reply would appear twice. Only the reply carries the end time; the rest carry the start.
  return [
    ...(summary ? [消息('system', summary, 开始, { isCompressionSummary: true })] : []),
    ...injections.map(({ injectionKind, content }) =>
      消息('system', content, 开始, { isInjection: true, injectionKind }),
    ),
    ...(userMessage === null ? [] : [消息('user', userMessage, 开始)]),
    ...toolCalls
      .filter(({ name }) => name !== 回复工具名)
      .flatMap((调用) => [
        消息('assistant', null, 开始, { toolCalls: [{ name: 调用.name, arguments: 调用.arguments }] }),
        消息('tool', 调用.result, 开始),
      ]),
    ...(finalReply === null ? [] : [消息('assistant', null, 结束, 回复)]),
  ];
}

const 读会话的轮次 = (用户id: string, 会话id: string) =>
  查<轮次行>(
    sql`select * from remote_ai_turn where user_id = ${用户id} and session_id = ${会话id} order by started_at`,
  );

export const AI接口们 = [
  造区间接口(AI每日契约, async (范围) => {
    // One fragment serves both queries, so the total and the days cover the same turns.
    const 选中的 = sql`remote_ai_turn where ${时刻在('started_at', 范围)}`;
    const 各天 = await 查<AI每日汇总['days'][number]>(sql`
      select date, avgRequestMs, turnTimeouts, outputBlocked
      from (select ${北京日期('started_at')} as date, ${用量}, ${平均响应} from ${选中的} group by 1)`);
    // Fills days on which nobody chatted, so the series has no gaps. If the whole range is empty,
    // the list of days is empty instead.
    const 没人聊 = { avgRequestMs: null, turnTimeouts: 0, outputBlocked: 0 };
    return {
      total: await 查一行<AI每日汇总['total']>(
        sql`select ${用量}, ${平均响应}, count(distinct user_id) as activeUsers from ${选中的}`,
      ),
      days: (各天.length > 0 ? 范围.日期们 : []).map(
        (date) => 各天.find((行) => 行.date === date) ?? { date, ...没人聊 },
      ),
    };
  }),

  造区间接口(AI用户契约, async (范围, 正文) => {
    const 各人 = sql`(
      select u.id as userId, ${昵称} as nickname, ${脱敏手机号} as phone,
        u.experience_improvement_enabled as experienceImprovementEnabled, ${用量}
      from remote_ai_turn join user u on u.id = user_id
      where ${时刻在('started_at', 范围)} and ${搜到(正文.search)} group by u.id)`;
    // The user id breaks ties, so rows with equal sort values keep a fixed order from one page to
    // the next.
    const 行们 = await 查<AI用户行>(
      sql`select * from ${各人} order by ${sql.id(正文.sortBy)} ${方向(正文.sortOrder)}, userId ${一页(正文)}`,
    );
    // The total counts the unpaged subquery. SQLite has no boolean type, so the switch is
    // converted from its stored number.
    return {
      items: 行们.map((行) => ({ ...行, experienceImprovementEnabled: Boolean(行.experienceImprovementEnabled) })),
      total: await 数行数(各人),
    };
  }),

  造区间接口(AI轮次列表契约, async (范围, { userId }, 管理员id) => {
    const contentVisible = await 可看原文(userId);
    const 行们 = await 查<Omit<AI轮次摘要, 'startedAt'> & { startedAt: number }>(sql`
      select id as eventGroupId, started_at as startedAt, end_kind as endKind,
        ${预览(contentVisible)} as userMessagePreview, model_requests as modelRequests, input_tokens as inputTokens,
        output_tokens as outputTokens, duration_ms as durationMs, compression is not null as hasCompression
      from remote_ai_turn where user_id = ${userId} and ${时刻在('started_at', 范围)}
      order by started_at desc limit ${列表上限 + 1}`);
    const turns = 行们
      .slice(0, 列表上限)
      .map((行) => ({ ...行, startedAt: 时间文本(行.startedAt), hasCompression: Boolean(行.hasCompression) }));
    // 短的一问，预览就是全文：看了列表也是看了原文。
    if (turns.some(({ userMessagePreview }) => userMessagePreview))
      await 记下查看(管理员id, userId, 'content', 'turns');
    return { contentVisible, truncated: 行们.length > 列表上限, turns };
  }),

  造后台接口(AI单轮契约, async ({ userId, eventGroupId }, 管理员id) => {
    const contentVisible = await 可看原文(userId);
    const [行] = await 查<轮次行>(sql`select * from remote_ai_turn where user_id = ${userId} and id = ${eventGroupId}`);
    // Returns before the view is recorded, as no content was found to look at.
    if (!行) return { found: false, contentVisible, turn: null };
    if (contentVisible) await 记下查看(管理员id, userId, 'content', 'turn', eventGroupId);
    // Without permission this stays empty, and the fallbacks below turn each text member into null
    // or an empty list; model, steps and timing are still returned.
    const 原文: Partial<轮次原文> = contentVisible ? JSON.parse(行.content_json) : {};
    // Read for the context, which takes only turns of the same session that started strictly
    // before this one.
    const 之前的 = contentVisible ? await 读会话的轮次(userId, 行.session_id) : [];
    const turn = {
      model: 行.model,
      steps: JSON.parse(行.steps_json) as AI步骤[],
      startedAt: 时间文本(行.started_at),
      endKind: 行.end_kind,
      endReason: 行.end_reason,
      userMessage: 原文.userMessage ? 消息('user', 原文.userMessage, 行.started_at) : null,
      toolCalls: 原文.toolCalls ?? [],
      blocked: 原文.blocked ?? null,
      finalReply: 原文.finalReply ?? null,
      injections: 原文.injections ?? [],
      context: {
        systemPrompt: 原文.systemPrompt?.slice(0, 消息字数上限) ?? null,
        systemPromptTruncated: (原文.systemPrompt?.length ?? 0) > 消息字数上限,
        toolDefinitions: 原文.toolDefinitions ?? [],
        messages: 之前的.filter(({ started_at }) => started_at < 行.started_at).flatMap(摊成消息),
      },
    };
    return { found: true, contentVisible, turn };
  }),

  造后台接口(AI会话列表契约, async ({ userId }, 管理员id) => {
    const contentVisible = await 可看原文(userId);
    // The latest end of any turn dates the session, and the newest come first.
    const 会话们 = await 查<{ id: string; updatedAt: number; 前身: string | null }>(sql`
      select session_id as id, max(started_at + duration_ms) as updatedAt, max(predecessor_id) as 前身
      from remote_ai_turn where user_id = ${userId} group by 1 order by 2 desc limit ${列表上限 + 1}`);
    const sessions = [];
    for (const { id, updatedAt, 前身 } of 会话们.slice(0, 列表上限)) {
      // Messages are expanded even when wording is hidden, because their number is reported either
      // way.
      const 消息们 = (await 读会话的轮次(userId, id)).flatMap(摊成消息);
      const 第一问 = 消息们.find(({ role }) => role === 'user')?.content ?? '';
      // The title is cut by code points, so an emoji at the limit is not split in half. Derived
      // sessions are searched among all fetched rows, including the extra one beyond the limit.
      sessions.push({
        id,
        updatedAt: 时间文本(updatedAt),
        messageCount: 消息们.length,
        title: contentVisible ? [...第一问].slice(0, 预览字数).join('') : '',
        predecessorSessionId: 前身,
        derivedSessionIds: 会话们.filter((别的) => 别的.前身 === id).map((别的) => 别的.id),
      });
    }
    // Recorded only if at least one title has text; a list of blank titles shows no content.
    if (sessions.some(({ title }) => title)) await 记下查看(管理员id, userId, 'content', 'sessions');
    return { contentVisible, truncated: 会话们.length > 列表上限, sessions };
  }),

  造后台接口(AI会话契约, async ({ userId, sessionId }, 管理员id) => {
    const contentVisible = await 可看原文(userId);
    const 行们 = await 读会话的轮次(userId, sessionId);
    if (行们.length === 0) return { found: false, contentVisible, session: null };
    if (contentVisible) await 记下查看(管理员id, userId, 'content', 'session', sessionId);
    return { found: true, contentVisible, session: { messages: contentVisible ? 行们.flatMap(摊成消息) : [] } };
  }),

  造区间接口(全部会话契约, async (范围, 正文) => {
    // The search also matches any part of a session id. Grouping by user and session gives one row
    // per conversation, with tokens adding input and output.
    const 各会话 = sql`(
      select u.id as userId, ${昵称} as nickname, session_id as providerConversationId, min(started_at) as startedAt,
        max(started_at + duration_ms) as updatedAt, count(*) as turns, sum(input_tokens + output_tokens) as tokens
      from remote_ai_turn join user u on u.id = user_id
      where ${时刻在('started_at', 范围)} and (${搜到(正文.search)} or instr(session_id, ${正文.search?.trim() ?? ''}))
      group by u.id, session_id)`;
    const 行们 = await 查<Omit<会话行, 'startedAt' | 'updatedAt'> & { startedAt: number; updatedAt: number }>(
      sql`select * from ${各会话} order by updatedAt desc, providerConversationId ${一页(正文)}`,
    );
    // Times become text only here, after SQL has sorted them as numbers.
    const items = 行们.map((行) => ({
      ...行,
      startedAt: 时间文本(行.startedAt),
      updatedAt: 时间文本(行.updatedAt),
    }));
    return { items, total: await 数行数(各会话) };
  }),
];
