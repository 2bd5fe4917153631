/*
 * Decides where a generation flow picks up, and keeps the last position and a few answers in
 * per-user storage. Unfinished work on the service wins in a fixed order: a draft being accepted,
 * a running task, then a draft ready to read. The stored record is checked against a schema and
 * its age before use.
 */
import * as z from 'zod';
import { type 计划类别, 计划类别模式 } from '../../../toolkit/contracts/guide-document';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import { type 上一期, type 约定守住, type 说明书草稿, 读取可续接草稿, type 预检结果 } from '../guide/lookups';
import type { 步骤位置 } from './controller';
import { type 生成缘由, 说明书生成 } from './guide-task';
import { type 生成步骤, 生成步骤们 } from './step-names';

export type 生成流程选项 = 生成缘由 & { 起点?: 生成步骤; 刚从装备页返回?: boolean; 直接生成?: boolean };

/** 一趟流程里攒下的回答。 */
export type 流程回答 = 生成缘由 & {
  类别组?: 计划类别[] | undefined;
  /** 架上是空的，人说过先不加：不再问第二次。 */
  不加护肤品?: boolean | undefined;
  待复盘?: 上一期 | null;
  约定守住?: 约定守住[];
  草稿?: 说明书草稿;
  接着采纳?: boolean;
  从草稿恢复?: boolean;
};
export type 续接位置 = 步骤位置 & { 状态补充: 流程回答 };

export const 指定了起点 = ({ 起点, 刚从装备页返回, 直接生成 }: 生成流程选项): boolean =>
  Boolean(起点 || 刚从装备页返回 || 直接生成);

/** 服务那边还有没了结的事，就先回到那里：采纳、生成、写好了的草稿。 */
export function 决定续接位置(预检: 预检结果, 选项: 生成流程选项): 续接位置 | null {
  if (选项.直接生成) return null;
  if (预检.草稿 && 预检.草稿.报告id === 预检.accepting)
    return { 当前: '说明书', 历史: [], 状态补充: { 草稿: 预检.草稿, 接着采纳: true } };
  const 任务 = 说明书生成.当前任务;
  if (任务) return { 当前: '生成', 历史: [], 状态补充: { 原因: 任务.原因, 复盘: 任务.复盘 } };
  // A requested starting point skips the ready draft, but only 直接生成 also skips an acceptance or a
  // running task.
  const 草稿 = 指定了起点(选项) ? null : 读取可续接草稿(预检);
  return 草稿 && { 当前: '说明书', 历史: ['安全确认', '类别多选'], 状态补充: { 草稿, 从草稿恢复: true } };
}

const 续接记录模式 = z.object({
  当前: z.enum(生成步骤们),
  历史: z.array(z.enum(生成步骤们)),
  时间: z.number(),
  类别组: z.array(计划类别模式).optional(),
  不加护肤品: z.boolean().optional(),
});
/** 隔了一天的人多半忘了走到哪：从头走，答过的都在。 */
const 记录有效毫秒 = 86_400_000;
/**
 * Reaching one of these steps writes null over the position saved earlier.
 */
const 不能续接: ReadonlySet<生成步骤> = new Set(['准备清单', '再次生成起始', '肤质结果', '说明书', '说明书草稿']);
const 记录键 = (用户id: string) => 用户键(每用户存储键.流程续接, 用户id);

export function 保存生成流程续接(用户id: string, { 当前, 历史 }: 步骤位置, { 类别组, 不加护肤品 }: 流程回答): void {
  const 退回类别 = 当前 === '生成' || 当前 === '复盘';
  // History is cut before 类别多选: 安全确认, 类别多选, 推荐加护肤品 becomes 安全确认. When it is absent indexOf gives
  // -1, and Math.max turns that into an empty history instead of dropping just the last entry.
  const 位置 = 退回类别
    ? { 当前: '类别多选', 历史: 历史.slice(0, Math.max(0, 历史.indexOf('类别多选'))) }
    : { 当前, 历史 };
  写入存储(
    记录键(用户id),
    不能续接.has(当前) ? null : JSON.stringify({ ...位置, 时间: Date.now(), 类别组, 不加护肤品 }),
  );
}

export function 读取生成流程续接(用户id: string): 续接位置 | null {
  const 记录 = 读取存储JSON(记录键(用户id), 续接记录模式);
  if (!记录 || Date.now() - 记录.时间 > 记录有效毫秒) return null;
  const { 当前, 历史, 类别组, 不加护肤品 } = 记录;
  return { 当前, 历史, 状态补充: { 类别组, 不加护肤品 } };
}
