/*
 * Serves the admin side of announcements: listing, reading, saving, publishing, revoking and
 * deleting them, and looking up who received and read them. A notice starts as a draft, becomes
 * published, and can go between published and revoked after that. Recipients live in
 * `remote_notice_recipient`: a draft for selected users stores them on each save, one for
 * everybody gets them at first publication. Handlers return a string to refuse and an object to
 * answer.
 */
import { sql } from 'kysely';
import { v4 as 新编号 } from 'uuid';
import type { 公告候选用户, 公告收件人, 公告状态, 公告详情 } from '../../../web/toolkit/contracts/announcement';
import {
  保存公告契约,
  公告找人契约,
  公告收件人契约,
  删除公告契约,
  发布公告契约,
  后台公告列表契约,
  后台公告详情契约,
  撤回公告契约,
  用户公告契约,
} from '../../../web/toolkit/contracts/api/dashboard-notices';
import { 远端事务 } from '../model/schema';
import { 应用用户, 搜到, 脱敏手机号 } from './people';
import { 一页, 数行数, 时间文本, 查, 查一行, 造后台接口 } from './query';

const 候选人 = sql`u.id as userId, nullif(coalesce(u.nickname, u.name), '') as nickname, ${脱敏手机号} as phone`;
const 收件人数 = sql`(select count(*) from remote_notice_recipient where notice_id = n.id)`;
/**
 * `count(read_at)` skips nulls, so only recipients who have read it are counted. Like the other
 * fragments here, it needs the notice table aliased as `n`.
 */
const 已读人数 = sql`(select count(read_at) from remote_notice_recipient where notice_id = n.id)`;
const 标题列 = sql`n.id, title_zh as titleZh, title_en as titleEn, status, published_at as publishedAt`;
const 摘要列 = sql`${标题列}, audience, created_at as createdAt, updated_at as updatedAt,
  ${收件人数} as targetCount, ${已读人数} as readCount, ${收件人数} - ${已读人数} as unreadCount`;

/** 名单在第一次发布时定下，之后不再变。 */
const 读公告 = async (id: string): Promise<公告详情 | undefined> =>
  (
    await 查<公告详情>(sql`
      select ${摘要列}, body_zh as bodyZh, body_en as bodyEn, revoked_at as revokedAt,
        iif(audience = 'all' and status = 'draft', (select count(*) from ${应用用户}), ${收件人数}) as expectedCount
      from remote_notice n where id = ${id}`)
  )[0];

export const 公告管理接口们 = [
  造后台接口(后台公告列表契约, async (正文) => {
    const summary = await 查一行<Record<公告状态 | 'all', number>>(sql`
      select count(*) as "all", total(status = 'published') as published, total(status = 'draft') as draft,
        total(status = 'revoked') as revoked
      from remote_notice`);
    // Without a status, `coalesce` compares each row's status with itself and lets every row
    // through. The id breaks ties in `created_at`, so pages don't overlap.
    const items = await 查<公告详情>(sql`
      select ${摘要列} from remote_notice n where status = coalesce(${正文.status}, status)
      order by created_at desc, id ${一页(正文)}`);
    return { summary, items, total: summary[正文.status ?? 'all'] };
  }),

  造后台接口(后台公告详情契约, async ({ id }) => (await 读公告(id)) ?? '公告不存在'),

  造后台接口(公告收件人契约, async (正文) => {
    const 公告 = await 读公告(正文.id);
    if (!公告) return '公告不存在';
    // Shared by the count and the page, so `matched` and `items` follow the same conditions. With
    // filter 'unread', a row whose `read_at` is null gives 'unread' in ('all', 'unread') and
    // stays; filter 'all' matches whatever the row is.
    const 合条件的 = sql`remote_notice_recipient join user u on u.id = user_id
      where notice_id = ${正文.id} and ${搜到(正文.search)}
        and ${正文.filter} in ('all', iif(read_at is null, 'unread', 'read'))`;
    return {
      target: 公告.targetCount,
      read: 公告.readCount,
      unread: 公告.unreadCount,
      matched: await 数行数(合条件的),
      items: await 查<公告收件人>(
        sql`select ${候选人}, read_at as readAt from ${合条件的} order by read_at desc, position, u.id ${一页(正文)}`,
      ),
    };
  }),

  造后台接口(公告找人契约, async (正文) => {
    const 合条件的 = sql`${应用用户} where ${搜到(正文.keyword)}`;
    return {
      items: await 查<公告候选用户>(
        sql`select ${候选人} from ${合条件的} order by u.phone is null, u.rowid desc ${一页(正文)}`,
      ),
      total: await 数行数(合条件的),
    };
  }),

  造后台接口(保存公告契约, ({ id: 原id, copy, audience, userIds = [] }) =>
    远端事务(async (事务) => {
      const id = 原id ?? 新编号();
      const 原有 = await 事务.selectFrom('remote_notice').selectAll().where('id', '=', id).executeTakeFirst();
      // A null id asks for a new notice. An id that was given but isn't found is refused, not
      // created.
      if (原id !== null && !原有) return '公告不存在';
      const 是草稿 = !原有 || 原有.status === 'draft';
      if (!copy.titleZh.trim()) return '中文标题不能为空';
      if (!是草稿 && !copy.bodyZh.trim()) return '中文正文不能为空';
      if (!是草稿 && audience !== 原有.audience) return '已发布的公告不能修改发送范围';
      // The array index becomes `position`, so the chosen order is kept and duplicates drop out
      // first: b, a, b is stored as b at 0 and a at 1. For everybody, or once published, the list
      // is empty and the check below finds nobody missing.
      const 名单 = sql`json_each(${JSON.stringify(是草稿 && audience === 'selected' ? [...new Set(userIds)] : [])})`;
      const 不在的 =
        await sql`select 1 from ${名单} where not exists (select 1 from ${应用用户} where u.id = value)`.execute(事务);
      if (不在的.rows.length > 0) return '部分用户不存在';

      const updated_at = 时间文本(Date.now());
      const { titleZh: title_zh, bodyZh: body_zh, titleEn: title_en, bodyEn: body_en } = copy;
      const 改的 = { title_zh, body_zh, title_en, body_en, audience, updated_at };
      // On conflict only the fields in `改的` are overwritten, so an existing notice keeps its
      // status and `created_at`.
      await 事务
        .insertInto('remote_notice')
        .values({ id, ...改的, status: 'draft', created_at: updated_at })
        .onConflict((冲突) => 冲突.column('id').doUpdateSet(改的))
        .execute();
      // Past the draft stage the recipients are left alone, because their rows also hold
      // `read_at`.
      if (是草稿) {
        await sql`delete from remote_notice_recipient where notice_id = ${id}`.execute(事务);
        await sql`insert into remote_notice_recipient (notice_id, user_id, position)
          select ${id}, value, key from ${名单}`.execute(事务);
      }
      return { id };
    }),
  ),

  // 回答丢了再发一次，什么也不变；撤回过的可以再发，名单和已读都还在。
  造后台接口(发布公告契约, async ({ id }) => {
    const 公告 = await 读公告(id);
    if (!公告) return '公告不存在';
    if (!公告.titleZh.trim()) return '中文标题不能为空';
    if (!公告.bodyZh.trim()) return '中文正文不能为空';
    // Only selected notices are checked: a draft for everybody has no stored recipients yet, so
    // its count is 0 here.
    if (公告.audience === 'selected' && 公告.targetCount === 0) return '指定用户不能为空';
    const 现在 = 时间文本(Date.now());
    await 远端事务(async (事务) => {
      // Must run before the status changes, since it only acts on a draft. A revoked notice
      // therefore skips it and goes out again to its old recipients. For a notice already
      // published neither statement touches a row.
      await sql`insert into remote_notice_recipient (notice_id, user_id, position)
        select n.id, u.id, u.rowid from remote_notice n, ${应用用户}
          where n.id = ${id} and n.status = 'draft' and n.audience = 'all'`.execute(事务);
      await sql`update remote_notice set status = 'published', published_at = ${现在}, updated_at = ${现在}, revoked_at = null
        where id = ${id} and status <> 'published'`.execute(事务);
    });
    return {};
  }),

  造后台接口(撤回公告契约, async ({ id }) => {
    const 现在 = 时间文本(Date.now());
    // The status condition makes a repeat harmless: a second revoke changes nothing and keeps the
    // first `revoked_at`. The notice is read afterwards to tell a missing one or a draft from
    // success.
    await 查(sql`update remote_notice set status = 'revoked', revoked_at = ${现在}, updated_at = ${现在}
      where id = ${id} and status = 'published'`);
    const 公告 = await 读公告(id);
    if (!公告) return '公告不存在';
    return 公告.status === 'draft' ? '草稿不能撤回' : {};
  }),

  // 已经没有了，也是删掉了：回答丢了会再问一次。
  造后台接口(删除公告契约, async ({ id }) => {
    await 查(sql`delete from remote_notice where id = ${id} and status = 'draft'`);
    return (await 读公告(id)) ? '只有草稿可以删除' : {};
  }),

  造后台接口(用户公告契约, async (正文) => {
    // Drafts are left out because a draft for selected users already has recipient rows. Revoked
    // notices still show.
    const 他的 = sql`remote_notice_recipient join remote_notice n on n.id = notice_id
      where user_id = ${正文.userId} and status <> 'draft'`;
    return {
      ...(await 查一行<{ total: number; read: number }>(
        sql`select count(*) as total, count(read_at) as read from ${他的}`,
      )),
      items: await 查<公告详情 & { readAt: string | null }>(
        sql`select ${标题列}, read_at as readAt from ${他的} order by published_at desc, n.id ${一页(正文)}`,
      ),
    };
  }),
];
