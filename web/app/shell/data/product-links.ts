/*
 * Product use on the shelf is linked here to today's steps in the newest plan. 同步今日装备打卡 ticks or
 * unticks the matching steps one request at a time, and 标记协议装备已变 rewrites the whole plan to flag
 * steps whose product data changed. The two share 正在重写: check-ins wait for it before reading the
 * plan, so that a whole-plan write does not overwrite a fresh tick.
 */
import * as z from 'zod';
import { 打卡契约 } from '../../../toolkit/contracts/api/check-ins';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { type 协议任务项, type 协议文档, 协议文档模式, type 周计划 } from '../../../toolkit/contracts/plan-document';
import { 认定用户, 调用 } from '../../../toolkit/request/call';
import { 取用户业务日期 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 通知数据已变 } from '../session/signals';
import { 创建用户队列 } from '../session/user-tasks';
import { 撤下离线打卡 } from './checkin-queue';
import { 改写文档, 读取集合, type 问法 } from './document-store';

type 本周协议 = 协议文档 & { weeklyProtocol: 周计划 };

const 只管打卡 = 宽读(打卡契约, z.object({ completed: z.boolean() }));
const 排队 = 创建用户队列();
/**
 * The index is the number of days since the start. A seven-day plan begun eight days ago gives
 * days[8], which is undefined, as does a start in the future.
 */
const 今天的 = <任务>({ startDate, days }: { startDate: string; days: 任务[][] }): 任务[] | undefined =>
  days[计算日期字符串差(startDate, 取用户业务日期())];
/** 整份写回去的计划：只认要看的几样，别的原样带着。 */
const 原样的计划 = z.looseObject({
  weeklyProtocol: z.looseObject({ startDate: z.string(), days: z.array(z.array(z.looseObject({}))) }).nullish(),
});

const 最新的计划 = { orderBy: { field: 'generatedAt', direction: 'desc' } } as const;
/**
 * An empty list for today still counts as covered; only a day outside the plan does not.
 */
const 是本周的 = (协议: 协议文档 | null | undefined): 协议 is 本周协议 =>
  Boolean(协议?.weeklyProtocol && 今天的(协议.weeklyProtocol));

/** 零份或一份。 */
export async function 读取本周协议(问: 问法 = 调用): Promise<本周协议[]> {
  // The newest plan is picked before the date test. If it does not cover today the result is
  // empty, even when an older plan would.
  return (await 读取集合('user_protocols', 协议文档模式, 最新的计划, 问)).slice(0, 1).filter(是本周的);
}

const 今天提到它的 = (协议: 本周协议 | undefined, 产品id: string): 协议任务项[] =>
  (协议 && 今天的(协议.weeklyProtocol)?.filter(({ linkedAssetId }) => linkedAssetId === 产品id)) ?? [];

export async function 查找今日禁用说明(产品id: string, 问?: 问法): Promise<string | null> {
  const [协议] = await 读取本周协议(问);
  return 今天提到它的(协议, 产品id).find((任务) => 任务.linkedAssetAction === '今日禁用')?.content ?? null;
}

/** 早晚都用的，说的是这会儿那一步；只排了一步的，什么时候用了都是它。补剂一天一次，不分早晚。 */
function 跟着勾走的(任务们: readonly 协议任务项[], 用了: boolean, 时刻: number): 协议任务项[] {
  const 建议的 = 任务们.filter(({ linkedAssetAction }) => linkedAssetAction === '建议使用');
  // Supplements are never evening steps, whatever their slot, and neither is a skincare step with
  // no slot.
  const 是晚上的 = ({ category, slot }: 协议任务项) => category === '护肤' && slot === '晚';
  const 时 = new Date(时刻).getHours();
  const 这会儿的 = 建议的.filter((任务) => 是晚上的(任务) === (时 >= 18 || 时 < 3));
  const 禁用的 = 任务们.filter(({ linkedAssetAction }) => 用了 && linkedAssetAction === '今日禁用');
  // If no recommended step fits the hour, all recommended ones are used: at 21:00 a product with
  // only a morning step still ticks that step.
  return [...禁用的, ...(这会儿的.length > 0 ? 这会儿的 : 建议的)];
}

/** “建议使用”跟着产品的勾走；“今日禁用”用了就算没守住，取消时不动它。一项一项打卡，别的任务碰不到。 */
export function 同步今日装备打卡(
  产品id: string,
  用了: boolean,
  问: 问法 = 认定用户().调用,
  时刻 = Date.now(),
): Promise<void> {
  const 用户id = 获得当前用户id() ?? '';
  return 排队(用户id, async () => {
    // The wait sits inside the user's queue and before the read, so the plan fetched next reflects
    // the rewrite this check-in waited for.
    await 等计划写完();
    const [协议] = await 读取本周协议(问);
    if (!协议) return;
    for (const { id, linkedAssetAction } of 跟着勾走的(今天提到它的(协议, 产品id), 用了, 时刻)) {
      // For a forbidden step this is always false: using the product records it as not kept.
      const completed = linkedAssetAction === '建议使用' && 用了;
      await 问(只管打卡, { documentId: 协议._id, itemId: id, completed });
      // The offline check-in for this step is withdrawn only after the service answered. If the
      // request throws, it stays and the remaining steps are not tried.
      撤下离线打卡(用户id, 协议._id, id);
      通知数据已变();
    }
  });
}

let 正在重写: Promise<unknown> = Promise.resolve();
/** 打卡之前等它：不答修订的服务，会把读出计划以后才打的勾写回原样。 */
export const 等计划写完 = (): Promise<unknown> => 正在重写;

export async function 标记协议装备已变(产品id: string, 问?: 问法): Promise<void> {
  const 还没标 = (任务: Record<string, unknown>) => 任务.linkedAssetId === 产品id && !任务.assetDataChanged;
  let 不必等 = () => {};
  // The executor runs at once, so 不必等 is already the real resolver when 改 calls it.
  const 有修订 = new Promise<void>((完成) => {
    不必等 = 完成;
  });
  const 写完 = 改写文档({
    集合: 'user_protocols',
    查询: 最新的计划,
    校验: 原样的计划,
    问,
    改: (协议) => {
      // A plan carrying a revision releases waiting check-ins as soon as it is read, without
      // waiting for the write to end.
      if (协议?.revision !== undefined) 不必等();
      const 周 = 协议?.weeklyProtocol;
      // Null means no change: the plan does not cover today, or every step with this product is
      // already flagged.
      if (!周 || !今天的(周) || !周.days.flat().some(还没标)) return null;
      const days = 周.days.map((当天) =>
        当天.map((任务) => (还没标(任务) ? { ...任务, assetDataChanged: true } : 任务)),
      );
      return { weeklyProtocol: { ...周, days } as unknown as 周计划, updatedAt: Date.now() };
    },
  });
  // The catch keeps a failed rewrite from rejecting the check-ins that wait on it. The caller
  // still gets the failure from the await below.
  正在重写 = Promise.race([写完.catch(() => undefined), 有修订]);
  await 写完;
}
