/*
 * Gives the dashboard its query helpers and wraps handlers as admin endpoints. The wrappers stack:
 * `造统计接口` brings the counts up to date, `造区间接口` checks the dates and turns them into a range, and
 * `造后台接口` turns the handler's result into a failure or an answer. An invalid range is refused
 * before any counting starts.
 */
import { type RawBuilder, sql } from 'kysely';
import type { 接口 } from '../../../service/framework/interface';
import { Left, Right } from '../../../service/framework/result';
import type { 收到的正文 } from '../../../service/interface-logic/project/app-interface';
import type { 回答, 契约 } from '../../../web/toolkit/contracts/api/contract';
import { 区间最长天数 } from '../../../web/toolkit/contracts/api/dashboard';
import { 业务日期Schema, 业务日期偏移, 计算日期字符串差 } from '../../../web/toolkit/contracts/business-date';
import { 造管理接口 } from '../interface/admin-endpoint';
import { 远端句柄 } from '../model/schema';
import { 数到最新 } from './counting';

export type 片段 = RawBuilder<unknown>;

export const 查 = async <行>(语句: 片段): Promise<行[]> => (await 语句.execute(远端句柄())).rows as 行[];

/** 汇总的查询总有一行。 */
export const 查一行 = async <行>(语句: 片段): Promise<行> => (await 查<行>(语句))[0] as 行;

/**
 * Takes whatever may follow `from`, joins and conditions included.
 */
export const 数行数 = async (从哪里: 片段): Promise<number> =>
  (await 查一行<{ n: number }>(sql`select count(*) as n from ${从哪里}`)).n;

/**
 * Pages start at 1: page 3 of size 20 skips 40 rows.
 */
export const 一页 = ({ page, size }: { page: number; size: number }): 片段 =>
  sql`limit ${size} offset ${(page - 1) * size}`;

export const 方向 = (次序: 'asc' | 'desc'): 片段 => (次序 === 'asc' ? sql`asc` : sql`desc`);

export const 时间文本 = (毫秒: number): string => new Date(毫秒).toISOString();

export const 一天 = 86_400_000;
export const 北京零点 = (日期: string): number => Date.parse(`${日期}T00:00:00+08:00`);
export const 北京日期 = (列: string): 片段 => sql`date(${sql.ref(列)} / 1000, 'unixepoch', '+8 hours')`;

export type 范围 = { start: string; end: string; 日期们: string[]; 从: number; 到: number };

/** `从` 和 `到` 是北京时间的两个零点，不含后一个。 */
function 读范围({ start, end }: { start: string; end: string }): 范围 | undefined {
  if (![start, end].every((日期) => /^[12]/.test(日期) && 业务日期Schema.safeParse(日期).success)) return undefined;
  // Both end days count, so the 12th to the 24th is 13 days; an end before the start falls below 1
  // and is refused.
  const 天数 = 计算日期字符串差(start, end) + 1;
  if (天数 < 1 || 天数 > 区间最长天数) return undefined;
  const 日期们 = Array.from({ length: 天数 }, (_, 序) => 业务日期偏移(start, 序));
  return { start, end, 日期们, 从: 北京零点(start), 到: 北京零点(end) + 一天 };
}

export const 时刻在 = (列: string, { 从, 到 }: 范围): 片段 => sql`${sql.ref(列)} between ${从} and ${到 - 1}`;
/**
 * Compares as text, which works only for columns written in the same form as `时间文本`, in UTC with
 * milliseconds. `到` is exclusive, hence the minus one.
 */
export const 文本时刻在 = (列: string, { 从, 到 }: 范围): 片段 =>
  sql`${sql.ref(列)} between ${时间文本(从)} and ${时间文本(到 - 1)}`;
export const 日期在 = (列: string, { start, end }: Pick<范围, 'start' | 'end'>): 片段 =>
  sql`${sql.ref(列)} between ${start} and ${end}`;

type 后台契约 = 契约 & { 身份: '管理员' };
/** 给出文字就是失败的原因。 */
type 结局<约 extends 契约> = Promise<回答<约> | (约 extends { 失败: readonly (infer 原因)[] } ? 原因 : never)>;

export function 造后台接口<约 extends 后台契约>(
  约: 约,
  执行: NoInfer<(正文: 收到的正文<约>, 管理员id: string) => 结局<约>>,
): 接口 {
  return 造管理接口(约, (async (正文: 收到的正文<约>, _通道: unknown, 管理员id: string) => {
    const 结果 = await 执行(正文, 管理员id);
    // Any string is taken as a failure, so a successful answer must not be a bare string.
    return typeof 结果 === 'string' ? new Left(结果) : new Right(结果);
  }) as never);
}

export function 造区间接口<约 extends 后台契约>(
  约: 约,
  执行: NoInfer<(范围: 范围, 正文: 收到的正文<约>, 管理员id: string) => 结局<约>>,
): 接口 {
  return 造后台接口(约, async (正文, 管理员id) => {
    const 范围 = 读范围(正文 as { start: string; end: string });
    return 范围 ? 执行(范围, 正文, 管理员id) : ('日期区间无效' as never);
  });
}

/** 答的是加起来的数：先把新发生的数进去。 */
export const 造统计接口 = <约 extends 后台契约 & { 时限: number }>(
  约: 约,
  执行: NoInfer<(范围: 范围, 正文: 收到的正文<约>, 管理员id: string) => 结局<约>>,
): 接口 =>
  造区间接口(约, async (...参数) => {
    await 数到最新();
    return 执行(...参数);
  });
