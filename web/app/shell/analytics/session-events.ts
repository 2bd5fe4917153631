/*
 * Defines the stored shape of a session and turns a finished one into events. 生成会话结束事件 reuses the
 * ids fixed at the start and yields a page leave, if a page was open, followed by the session
 * itself. The results are drafts, to be completed with version, platform and device.
 */
import * as z from 'zod';
import {
  type 埋点事件,
  埋点页面模式,
  组件状态模式,
  组件种类模式,
  通知种类模式,
} from '../../../toolkit/contracts/analytics-events';

const 一天 = 86_400_000;

/**
 * The source decides which extra fields are required, and the chosen object is spread into the
 * session event as it is.
 */
const 来源模式 = z.discriminatedUnion('source', [
  z.object({ source: z.enum(['icon', 'other', 'share_link']) }),
  z.object({ source: z.literal('notification'), notificationKind: 通知种类模式 }),
  z.object({ source: z.literal('widget'), widgetKind: 组件种类模式, widgetState: 组件状态模式 }),
]);
export type 来源 = z.infer<typeof 来源模式>;

/** 结束事件的编号在开始时就定好：同一段会话结束两次，服务也只记一次。 */
export const 会话模式 = z.object({
  会话id: z.string(),
  事件id: z.string(),
  开始时间: z.number(),
  来源: 来源模式,
  最后活跃: z.number(),
  页面: z.object({ 页面: 埋点页面模式, 进入时间: z.number(), 事件id: z.string() }).nullable(),
});
export type 埋点会话 = z.infer<typeof 会话模式>;

type 公共 = 'appVersion' | 'platform' | 'deviceId';
/**
 * The conditional applies Omit to each event kind separately; a plain Omit on the union would lose
 * the link between kind and data.
 */
type 去掉公共<事件> = 事件 extends unknown ? Omit<事件, 公共> : never;
/** 还没带上版本、平台和设备的事件。 */
export type 埋点草稿 = 去掉公共<埋点事件>;

/**
 * A clock set back gives 0 and a very long span gives one day.
 */
export const 时长 = (从: number, 到: number): number => Math.min(一天, Math.max(0, Math.round(到 - 从)));

export function 生成会话结束事件(会话: 埋点会话, 时间: number): 埋点草稿[] {
  // Never ends before it started, even if the clock moved back.
  const 结束 = Math.max(时间, 会话.开始时间);
  const { 页面, 会话id: sessionId } = 会话;
  const 会话事件: 埋点草稿 = {
    kind: 'app_session',
    eventId: 会话.事件id,
    occurredAt: 结束,
    sessionId,
    page: 页面?.页面 ?? 'other',
    data: { ...会话.来源, startedAt: 会话.开始时间, foregroundMs: 时长(会话.开始时间, 结束) },
  };
  if (!页面) return [会话事件];
  const 离开事件: 埋点草稿 = {
    kind: 'page_leave',
    eventId: 页面.事件id,
    occurredAt: 结束,
    sessionId,
    page: 页面.页面,
    data: { durationMs: 时长(页面.进入时间, 结束), to: 'background' },
  };
  return [离开事件, 会话事件];
}
