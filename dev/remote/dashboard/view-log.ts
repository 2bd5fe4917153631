/*
 * Pages through the view log and fills in the names of viewer and subject. Both endpoints share
 * 读记录 and differ in the condition they pass.
 */
import { sql } from 'kysely';
import { type 查看记录, 查看记录契约 } from '../../../web/toolkit/contracts/api/dashboard';
import { AI查看记录契约 } from '../../../web/toolkit/contracts/api/dashboard-ai';
import { 昵称 } from './people';
import { 一页, 数行数, 时刻在, 时间文本, 查, type 片段, 造区间接口, 造后台接口 } from './query';

/**
 * 条件 goes into both the joined query and the plain count, so its column names must be unambiguous
 * in each. Left joins keep records whose accounts are gone.
 */
async function 读记录(条件: 片段, 分页: { page: number; size: number }) {
  const 行们 = await 查<Omit<查看记录, 'viewedAt'> & { viewedAt: number }>(sql`
    select r.id, kind, viewed_at as viewedAt, viewer_id as adminUserId, coalesce(管理员.name, '') as adminName,
      subject_id as targetUserId, ${昵称} as targetNickname, target_kind as targetKind, target_id as targetId
    from remote_view_record r left join user u on u.id = subject_id left join user 管理员 on 管理员.id = viewer_id
    where ${条件} order by viewed_at desc, r.id desc ${一页(分页)}`);
  return {
    items: 行们.map((行) => ({ ...行, viewedAt: 时间文本(行.viewedAt) })),
    total: await 数行数(sql`remote_view_record where ${条件}`),
  };
}

/**
 * A kind of 'all' makes its in test true for every row. admins includes past viewers who are no
 * longer admins, so their records can still be filtered.
 */
export const 查看记录接口们 = [
  造区间接口(查看记录契约, async (范围, 正文) => ({
    ...(await 读记录(
      sql`${时刻在('viewed_at', 范围)} and ${正文.kind} in ('all', kind) and ${正文.adminUserId ?? ''} in ('', viewer_id)`,
      正文,
    )),
    admins: await 查<{ userId: string; name: string }>(sql`
      select id as userId, coalesce(name, '') as name from user
      where is_admin = 1 or id in (select viewer_id from remote_view_record) order by name`),
  })),

  造后台接口(AI查看记录契约, (正文) => 读记录(sql`kind = 'content'`, 正文)),
];
