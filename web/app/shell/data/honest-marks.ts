/*
 * Reads and submits the marks with which a user admits that a plan item or a meal was skipped. The
 * marks come in the same answer as the blind box state, are turned into text keys and then looked
 * up by key. Reading also announces the box state through a window event. Submitting doesn't
 * change a mark set already read; it only signals that data has changed.
 */
import * as z from 'zod';
import { 如实标记契约, 盲盒状态契约 } from '../../../toolkit/contracts/api/collection';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 支持的系列ids } from '../../../toolkit/contracts/collectibles';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 盲盒状态已读取事件 } from '../../../toolkit/request/api-manager';
import { 安静取得, 安静调用 } from '../../../toolkit/request/call';
import { 标记饮食数据已更新, 通知数据已变 } from '../session/signals';
import type { 餐次 } from './diet-shape';

/** 如实说了“今天没做”的计划项目，和“这顿没吃”的餐次。 */
export type 标记种类 = '协议任务' | '餐次';
/** 里面是 `标记键`。 */
export type 如实标记集 = ReadonlySet<string>;

/**
 * Meal marks for lunch on 2026-03-02 become `餐次|2026-03-02|lunch`. Lookups must build their keys
 * here too, or they won't match.
 */
export const 标记键 = (种类: 标记种类, 业务日期: string, 目标id: string): string => `${种类}|${业务日期}|${目标id}`;

/**
 * `没吃的餐` answers in this order, and `三餐都没吃` compares with this length.
 */
export const 三餐 = ['breakfast', 'lunch', 'dinner'] as const;

/** 说了没吃、后来也没有记的正餐。 */
export const 没吃的餐 = (
  标记: 如实标记集 | null,
  业务日期: string,
  记过的: ReadonlySet<string | undefined>,
): string[] => 三餐.filter((餐) => !记过的.has(餐) && 标记?.has(标记键('餐次', 业务日期, 餐)));

/** 只看说过的：这样的一天照样有交代，但不庆祝，也没有团币。 */
export const 三餐都没吃 = (标记: 如实标记集 | null, 业务日期: string): boolean =>
  没吃的餐(标记, 业务日期, new Set()).length === 三餐.length;

/**
 * `kind` is any text, so an unfamiliar kind doesn't make the whole answer unreadable.
 */
const 标记们 = z.array(z.object({ kind: z.string(), businessDate: z.string(), targetId: z.string() }));
const 标记们模式 = z.looseObject({ marks: 标记们 });
export const 收成标记集 = (marks: z.infer<typeof 标记们>): Set<string> =>
  new Set(marks.map(({ kind, businessDate, targetId }) => 标记键(kind as 标记种类, businessDate, targetId)));

/** 会提示失败的请求自己会发这个事件；安静地问到的，由问的人来发。 */
export function 通知盲盒状态已读取(状态: object): void {
  window.dispatchEvent(new CustomEvent(盲盒状态已读取事件, { detail: 状态 }));
}

/** 标记和盒子的进度在同一个回答里。失败时抛出，不惊动用户；本地的服务不记这些，答 null。 */
export async function 问收藏状态(): Promise<{ 标记: Set<string>; 状态: JSON对象 } | null> {
  if (!有远端服务) return null;
  const 响应 = await 安静调用(宽读(盲盒状态契约, 标记们模式), { supportedSeriesIds: 支持的系列ids() });
  // Failures come back as a status, so they are turned into an exception for the caller here.
  if (响应.status !== 'success') throw new Error(JSON.stringify(响应.data));
  通知盲盒状态已读取(响应.data);
  return { 标记: 收成标记集(响应.data.marks), 状态: 响应.data as JSON对象 };
}

/** 不知道时答 null：没有标记照样能打卡。还要看回答里别的东西，就给 `顺便看`。 */
export async function 读取如实记录标记(顺便看?: (状态: JSON对象) => void): Promise<Set<string> | null> {
  try {
    const 回答 = await 问收藏状态();
    // This runs inside the try, so a callback that throws is logged as well and makes the answer
    // null.
    if (回答) 顺便看?.(回答.状态);
    return 回答?.标记 ?? null;
  } catch (错误) {
    void 获得网页日志().warn('读取如实记录标记失败', 错误);
    return null;
  }
}

export async function 提交没做标记(
  protocolId: string,
  targetId: string,
  businessDate: string,
  marked: boolean,
  问 = 安静取得,
): Promise<void> {
  // If the request throws, the change signal below isn't sent.
  await 问(如实标记契约, { kind: '协议任务', targetId, protocolId, businessDate, marked });
  通知数据已变();
}

export async function 提交没吃标记(餐次: 餐次, businessDate: string, marked: boolean): Promise<void> {
  // A meal belongs to no plan, hence no `protocolId`, and the signal is the one for diet data.
  await 安静取得(如实标记契约, { kind: '餐次', targetId: 餐次, businessDate, marked });
  标记饮食数据已更新();
}
