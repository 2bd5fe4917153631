/*
 * Contracts for a voice call from start to finish. Minting a token gives a room, starting puts an
 * agent in that `roomId` and returns a `taskId`, and that id is then used to run tool actions, to
 * notify the agent and to stop it. The simulated call has its own pair: one reads events from a
 * given position, the other posts results back. Function answers have optional fields apart from
 * `success`, so check it before using a room or an agent.
 */
import * as z from 'zod';
import { 语言模式 } from '../language';
import { 编号文本, 限长文本 } from '../limited-text';
import { 已执行动作模式, 待确认动作模式 } from './chat-actions';
import { 定函数契约, 定远端契约, 认得才重问 } from './contract';

/**
 * `json` is checked for length and not for content, so the receiver still has to parse it.
 */
export const 模拟通话回传契约 = 定远端契约('voice-test/reply', {
  正文: z.object({ magic: z.literal('func'), json: 限长文本(100_000) }),
  失败: ['请求无效', '没有在等这个结果'],
  成功: z.object({}),
});

/** 没办成时只有 `success` 和 `error`。 */
const 函数结果 = <形状 extends z.ZodRawShape>(形状: 形状) =>
  z
    .object(形状)
    .partial()
    .extend({ success: z.boolean(), error: z.string().optional(), simulated: z.boolean().optional() });

/**
 * All fields are required here, but the token answer takes just the shape and makes it partial, so
 * each can be undefined there.
 */
export const 房间模式 = z.object({ appId: z.string(), roomId: z.string(), userId: z.string(), token: z.string() });
export const 智能体模式 = z.object({ taskId: z.string(), botUserId: z.string(), roomId: z.string() });

export const 通话令牌契约 = 定函数契约({
  函数名: 'mintRtcToken',
  交给AI: 'voice',
  正文: z.object({ userId: 编号文本.optional() }),
  成功: 函数结果(房间模式.shape),
  /** 每次给一个新房间；没有人进去的那个，自己过期。 */
  可重问: true,
});

/** 一个房间只开始一次：再来答的还是那个智能体。 */
export const 开始通话契约 = 定函数契约({
  函数名: 'startVoiceChat',
  交给AI: 'voice',
  正文: z.looseObject({ roomId: 编号文本.min(1), tone: z.enum(['温柔', '毒舌']), locale: 语言模式.default('zh-CN') }),
  成功: 函数结果(智能体模式.shape),
});

/** 开始的回答丢了，就没有 `taskId`：空着它，按房间停；停过的房间不再开始。 */
export const 停止通话契约 = 定函数契约({
  函数名: 'stopVoiceChat',
  正文: z.object({ taskId: 编号文本, userId: 编号文本.optional(), roomId: 编号文本.optional() }),
  成功: 函数结果({}),
  可重问: true,
});

/** 用 GET 问，`正文` 在查询串里。 */
export const 模拟通话事件契约 = 定远端契约('voice-test/events', {
  正文: z.object({ after: z.coerce.number().min(0) }),
  失败: ['通话尚未开始'],
  成功: z.object({ events: z.array(z.object({ seq: z.int(), magic: z.string(), json: z.string() })) }),
});

/** 这两个工具由页面自己回答，不交给服务。 */
export const 确认工具名 = 'pending_confirm';
export const 取消工具名 = 'pending_cancel';

/** 同一个 `toolCallId` 只做一遍；通话得是令牌的主人的。 */
export const 执行通话动作契约 = 定远端契约('voice-action/run', {
  正文: z.object({ taskId: 编号文本, toolCallId: 编号文本, name: 编号文本, arguments: 限长文本(100_000) }),
  失败: ['通话尚未开始', '请求无效'],
  成功: z.object({
    content: z.string(),
    actions: z.array(已执行动作模式).default([]),
    pendingActions: z.array(待确认动作模式).default([]),
  }),
  可重问: 认得才重问,
});

/** 把用户在屏幕上做的事告诉智能体；`reply`：要不要它开口回应。 */
export const 通知智能体契约 = 定远端契约('voice-action/notify', {
  正文: z.object({ roomId: 编号文本, taskId: 编号文本, text: 限长文本(10_000), reply: z.boolean() }),
  失败: ['通话尚未开始'],
  成功: z.object({}),
});
