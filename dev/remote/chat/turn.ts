/*
 * Gathers what a chat reply needs to know about one person: profile, today's meals, active assets
 * and today's plan. The lookups take the 一轮 of the current turn and wrap their work in its 读, so
 * each shows up as one step on the page. Documents go through 办文档, while 查产品 queries its table
 * directly. What counts as today comes from the user's calendar through 读日历.
 */
import type { Transaction } from 'kysely';
import { Vorbel文档服务 } from '../../../service/interface-logic/project/vorbel-document-service';
import { 读取用户日历 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 孕期停用原因 } from '../../../web/app/diet/shelf/pairing';
import { 说明书概要模式, 超出基础 } from '../../../web/app/protocol/guide-records';
import { 饮食记录模式 } from '../../../web/app/shell/data/diet-shape';
import type { 带路目标, 步骤种类 } from '../../../web/toolkit/contracts/api/chat';
import type { 已执行动作, 待确认动作 } from '../../../web/toolkit/contracts/api/chat-actions';
import type { 正文 } from '../../../web/toolkit/contracts/api/contract';
import { type 文档契约, 文档请求 } from '../../../web/toolkit/contracts/api/documents';
import { 装备文档模式 } from '../../../web/toolkit/contracts/api/products';
import { 计算日期字符串差 } from '../../../web/toolkit/contracts/business-date';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { type 协议任务项, 协议文档模式, 读取任务完成 } from '../../../web/toolkit/contracts/plan-document';
import type { 集合名 } from '../../../web/toolkit/contracts/stored/documents';
import { 用户档案模式 } from '../../../web/toolkit/contracts/stored/profile';
import { type 全部表, 远端句柄 } from '../model/schema';

export type 答复 = { 话: string; 带路?: 带路目标; 做了?: 已执行动作; 提议?: 待确认动作 };

/** 回答一句话时手里有的东西。 */
export type 一轮 = {
  用户id: string;
  原话: string;
  语言: 语言;
  说: (中文: string, 英文: string) => string;
  /** 每次读和写都是页面上看得见的一步。 */
  读: <结果>(种类: 步骤种类, 读: () => Promise<结果>) => Promise<结果>;
  /** 改动和这一轮的结果在同一个事务里落下：服务半路停了，重试也不会改第二遍。 */
  写: (写: (事务: Transaction<全部表>) => Promise<答复>) => Promise<答复>;
  /** 场景：确认时最后一项做不成。 */
  确认缺一项?: boolean | undefined;
};

/**
 * With 事务 the request runs inside the caller's transaction, so a change made within 写 commits or
 * rolls back with the turn's result; without it the handle from 远端句柄 is used. A malformed request
 * throws in the parse, before the service executes anything.
 */
export const 办文档 = (用户id: string, 请求: 正文<typeof 文档契约>, 事务?: Transaction<全部表>) =>
  new Vorbel文档服务((事务 ?? 远端句柄()) as never).执行(用户id, 文档请求.parse(请求));

export const 读日历 = (用户id: string) => 读取用户日历(远端句柄() as never, 用户id);

export const 读档案 = ({ 用户id, 读 }: 一轮) =>
  读('读档案', async () => (await 办文档(用户id, { operation: 'get', collection: 'user_profiles' })).data[0] ?? {});

export const 查今天的饮食 = ({ 用户id, 读 }: 一轮) =>
  读('查饮食', async () => {
    const filters = { date: (await 读日历(用户id)).businessDate };
    const orderBy = { field: 'createdAt', direction: 'asc' } as const;
    const { data } = await 办文档(用户id, { operation: 'get', collection: 'diet_records', filters, orderBy });
    return 饮食记录模式.array().parse(data);
  });

export const 查产品 = ({ 用户id, 读 }: 一轮) =>
  读('查装备', () =>
    远端句柄()
      .selectFrom('vorbel_asset')
      .select('name')
      .where('user_id', '=', 用户id)
      .where('status', '=', 'active')
      .orderBy('position')
      .execute(),
  );

/** 账号上说过“是”、计划却不知道的人：和计划页一样，停着的几步不劝她做。 */
async function 看停用(用户id: string, _id = ''): Promise<(任务: 协议任务项) => unknown> {
  const 读 = async (collection: 集合名, filters = {}) =>
    (await 办文档(用户id, { operation: 'get', collection, filters })).data[0];
  const 说的 = 用户档案模式.safeParse(await 读('user_profiles')).data?.onboardingStages?.safetyScreen ?? {};
  // Only an answer that is exactly true counts, so a confirmation timestamp among the answers does
  // not. With none, nothing is withheld and the report and shelf reads are skipped.
  if (!Object.values(说的).includes(true)) return () => false;
  const 说明书 = 说明书概要模式.parse((await 读('user_weekly_reports', { _id }))?.prescription ?? {});
  const 架子 = 说的.pregnancy ? 装备文档模式.safeParse(await 读('user_assets')).data : undefined;
  const 停用的 = 架子?.assets.filter(孕期停用原因).map(({ id }) => id);
  // The shelf is read only for pregnancy; otherwise 停用的 is undefined and the decision rests on
  // 超出基础 alone.
  return ({ id, linkedAssetId = '' }) => 停用的?.includes(linkedAssetId) || 超出基础(说明书, id);
}

/** 今天不在任何计划里，就答 undefined。 */
export const 查今天的计划 = ({ 用户id, 读 }: 一轮) =>
  读('查计划', async () => {
    const orderBy = { field: 'generatedAt', direction: 'desc' } as const;
    const { data } = await 办文档(用户id, { operation: 'get', collection: 'user_protocols', orderBy, limit: 1 });
    const [协议] = 协议文档模式.array().parse(data);
    if (!协议?.weeklyProtocol) return undefined;
    // Used as an index into days: a plan that started three days ago gives 3. A plan already over
    // or not yet begun has no entry there, so the result is undefined.
    const 天 = 计算日期字符串差(协议.weeklyProtocol.startDate, (await 读日历(用户id)).businessDate);
    const 停用 = await 看停用(用户id, 协议.reportId);
    // A task marked 今日禁用 stays in the list even when 停用 would hold it back.
    const 任务们 = 协议.weeklyProtocol.days[天]?.filter((它) => 它.linkedAssetAction === '今日禁用' || !停用(它));
    return 任务们 && { 协议id: 协议._id, 天, 任务们, 没做的: 任务们.filter(({ id }) => !读取任务完成(协议, 天, id)) };
  });

export const 列成几行 = (各项: readonly string[]): string => 各项.map((项) => `\n· ${项}`).join('');
