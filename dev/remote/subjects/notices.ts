/*
 * Stores notices with their recipients and serves the reader's side: a paged list, one notice,
 * marking as read and the unread count. These queries share the 他的公告 fragment, which joins the two
 * tables and lets through only published notices addressed to the user. The management endpoints
 * are added to the same subject.
 */
import { sql } from 'kysely';
import { Left, Right } from '../../../service/framework/result';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import type { 公告受众, 公告状态, 应用公告详情 } from '../../../web/toolkit/contracts/announcement';
import { 公告列表契约, 公告已读契约, 公告详情契约, 未读公告数契约 } from '../../../web/toolkit/contracts/api/notices';
import { 公告管理接口们 } from '../dashboard/notices';
import { 一页, 数行数, 时间文本, 查 } from '../dashboard/query';
import { 放示例公告 } from '../seeds/notices';
import { type 主题, 写迁移, 属于用户 } from './subject';

/**
 * Merges both tables into the shared schema type; the columns here have to agree with the
 * migration below.
 */
declare module '../model/schema' {
  interface 远端表 {
    remote_notice: {
      id: string;
      title_zh: string;
      body_zh: string;
      title_en: string;
      body_en: string;
      status: 公告状态;
      audience: 公告受众;
      created_at: string;
      updated_at: string;
      published_at: string | null;
      revoked_at: string | null;
    };
    /** 草稿的行是挑好的人；发布以后就是收件人。 */
    remote_notice_recipient: { notice_id: string; user_id: string; position: number; read_at: string | null };
  }
}

const 摘要字数 = 80;
function 摘要(正文: string): string {
  // Spreading splits by code point, so an emoji made of a surrogate pair is not cut in half. A
  // text of 80 stays whole; one of 81 becomes 79 plus the ellipsis, again 80.
  const 字们 = [...正文.trim().replace(/\s+/g, ' ')];
  return 字们.length > 摘要字数 ? `${字们.slice(0, 摘要字数 - 1).join('')}…` : 字们.join('');
}

/**
 * Ends inside an open where clause, so callers can append further "and" conditions or an order by.
 */
const 他的公告 = (用户id: string) => sql`remote_notice_recipient join remote_notice on id = notice_id
  where user_id = ${用户id} and status = 'published'`;
const 各列 = sql`id, title_zh as titleZh, title_en as titleEn, body_zh as bodyZh, body_en as bodyEn,
  published_at as publishedAt, read_at as readAt`;
const 读一条 = async (用户id: string, id: string) =>
  (await 查<应用公告详情>(sql`select ${各列} from ${他的公告(用户id)} and id = ${id}`))[0];

export const 公告: 主题 = {
  迁移们: [
    写迁移(
      'remote-notice-0001',
      `create table remote_notice (
        id text not null primary key, title_zh text not null, body_zh text not null, title_en text not null,
        body_en text not null, status text not null, audience text not null, created_at text not null,
        updated_at text not null, published_at text, revoked_at text
      ) strict`,
      `create table remote_notice_recipient (
        notice_id text not null references remote_notice (id) on delete cascade, ${属于用户},
        position integer not null, read_at text, primary key (notice_id, user_id)
      ) strict, without rowid`,
      'create index recipient_by_user on remote_notice_recipient (user_id)',
    ),
  ],
  接口们: [
    ...公告管理接口们,
    造应用接口(公告列表契约, async (用户id, 分页) => {
      // The id breaks ties between equal publication times, so a notice does not drift between
      // pages.
      const 行们 = await 查<应用公告详情>(
        sql`select ${各列} from ${他的公告(用户id)} order by published_at desc, id ${一页(分页)}`,
      );
      const items = 行们.map(({ bodyZh, bodyEn, ...行 }) => ({
        ...行,
        summaryZh: 摘要(bodyZh),
        summaryEn: 摘要(bodyEn),
      }));
      // The total uses the same fragment without paging, so it counts the notices the list can
      // reach.
      return new Right({ items, total: await 数行数(他的公告(用户id)) });
    }),
    造应用接口(公告详情契约, async (用户id, { id }) => {
      const 这条 = await 读一条(用户id, id);
      return 这条 ? new Right(这条) : new Left('公告不存在');
    }),
    造应用接口(公告已读契约, async (用户id, { id }) => {
      // Only an unread row is updated, so a second call keeps the first reading time and returns
      // it.
      await 查(sql`update remote_notice_recipient set read_at = ${时间文本(Date.now())}
        where user_id = ${用户id} and notice_id in (select id from ${他的公告(用户id)} and id = ${id} and read_at is null)`);
      // Read back after the update: no time here means the notice is not published or not
      // addressed to this user.
      const readAt = (await 读一条(用户id, id))?.readAt;
      return readAt ? new Right({ readAt }) : new Left('公告不存在');
    }),
    造应用接口(
      未读公告数契约,
      async (用户id) => new Right({ unread: await 数行数(sql`${他的公告(用户id)} and read_at is null`) }),
    ),
  ],
  放种子: 放示例公告,
};
