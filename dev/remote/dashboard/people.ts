/*
 * Holds the shared SQL for who counts as an app user, how a person is searched for and how a phone
 * number is shown, plus the reading of consent switches and the log of views. The fragments are
 * spliced into other queries, which must supply the alias `u` where they use it.
 */
import { sql } from 'kysely';
import type { 查看类型 } from '../../../web/toolkit/contracts/api/dashboard';
import { 查, type 片段 } from './query';

/** 这里的片段都把用户表叫作 u。注册过应用的人才有档案；管理员不算。 */
export const 应用用户 = sql`user u join vorbel_profile p on p.user_id = u.id and u.is_admin = 0`;

export const 昵称 = sql`coalesce(u.nickname, '')`;

/**
 * '+8613900000090' becomes '139****0090'. A null phone makes the whole concatenation null, hence
 * the empty string.
 */
export const 脱敏手机号 = sql`coalesce(
  substr(replace(u.phone, '+86', ''), 1, 3) || '****' || substr(u.phone, -4), '')`;

/** 完整的号码要整个对上：只凭一段就能搜到，号码就能一位一位试出来，还不留记录。 */
export function 搜到(搜索词: string | undefined): 片段 {
  const 词 = 搜索词?.trim().toLowerCase();
  if (!词) return sql`true`;
  // Partial matches run against the masked number, so hidden digits can't be found piecemeal.
  return sql`(instr(lower(${昵称}), ${词}) or instr(lower(u.id), ${词}) or instr(${脱敏手机号}, ${词})
    or u.phone in (${词}, ${`+86${词}`}))`;
}

const 不统计的人 = sql`(select id from user where optional_analytics_enabled = 0 or is_admin = 1)`;

/** 关了可选分析的人，以前报上来的也不再算。 */
export const 可用事件 = sql`(select * from remote_analytics_event where user_id not in ${不统计的人})`;

export type 用户开关 = { timeZone: string; phone: string | null; 可分析: boolean; 可看原文: boolean };

/** 每个请求都重新读：用户一关，下一个回答就照办。 */
export async function 读用户开关(用户id: string): Promise<用户开关 | undefined> {
  const [行] = await 查<{ timeZone: string; phone: string | null; 分析: number | null; 原文: number }>(sql`
    select time_zone as timeZone, phone, optional_analytics_enabled as 分析, experience_improvement_enabled as 原文
    from user where id = ${用户id}`);
  // Null means yes for analytics but no for reading the original text.
  return 行 && { timeZone: 行.timeZone, phone: 行.phone, 可分析: 行.分析 !== 0, 可看原文: 行.原文 === 1 };
}

/** 先记下再回答：记不下，就不给看。 */
export async function 记下查看(
  管理员id: string,
  用户id: string,
  类型: 查看类型,
  对象 = '',
  对象id = '',
): Promise<void> {
  await 查(sql`
    insert into remote_view_record (kind, viewer_id, subject_id, target_kind, target_id, viewed_at)
    values (${类型}, ${管理员id}, ${用户id}, ${对象}, ${对象id}, ${Date.now()})`);
}
