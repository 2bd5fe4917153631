/*
 * Serves the collection: honest "not done" marks, and the blind boxes with their layers, opening
 * and reveal. Box endpoints share one wrapper, which works out the user's business date, opens
 * that user's box and passes both the box and the transaction on. Marks skip the wrapper, because
 * they need no box.
 */
import { type Kysely, sql } from 'kysely';
import { Left, Right } from '../../../service/framework/result';
import { type 契约结局, type 收到的正文, 造事务接口 } from '../../../service/interface-logic/project/app-interface';
import { 读取用户日历 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import {
  如实标记契约,
  开盒契约,
  拆层契约,
  拆送的盒子契约,
  揭晓契约,
  盲盒状态契约,
} from '../../../web/toolkit/contracts/api/collection';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';
import { 盲盒 } from '../collection/box';
import { 放收藏 } from '../collection/seeds';
import { 来的日子迁移, 盲盒表迁移 } from '../collection/tables';
import { type 全部表, 认得远端表 } from '../model/schema';
import type { 主题 } from './subject';

/** 每个请求一个事务：抽到一只和换上下一个盒子，要么都发生，要么都不发生。 */
const 造盲盒接口 = <约 extends 契约 & { 身份?: never }>(
  约: 约,
  执行: NoInfer<(盒: 盲盒, 正文: 收到的正文<约>, 库: Kysely<全部表>, 用户id: string) => 契约结局<约>>,
) =>
  造事务接口(约, async (事务, 用户id, 正文) => {
    // Read in the same transaction as the box, so the date and the box state belong together.
    const { businessDate } = await 读取用户日历(事务, 用户id);
    const 库 = 事务 as unknown as Kysely<全部表>;
    return 执行(await 盲盒.打开(库, 用户id, businessDate), 正文, 库, 用户id);
  });

/** “今天没做”和“这餐没吃”：如实说了，就留着。 */
const 如实标记 = 造事务接口(如实标记契约, async (事务, userId, { marked, ...内容 }) => {
  // The same object is the inserted row and the delete condition, so taking a mark back finds just
  // the row that setting it wrote. Setting a mark twice leaves one row.
  const 标记 = {
    user_id: userId,
    kind: 内容.kind,
    business_date: 内容.businessDate,
    target_id: 内容.targetId,
    protocol_id: 内容.kind === '协议任务' ? 内容.protocolId : '',
  };
  const 库 = 认得远端表(事务);
  if (marked) {
    await 库
      .insertInto('remote_collection_mark')
      .values(标记)
      .onConflict((冲突) => 冲突.doNothing())
      .execute();
  } else {
    await 库
      .deleteFrom('remote_collection_mark')
      .where(({ and }) => and(标记))
      .execute();
  }
  return new Right({});
});

const 接口们 = [
  如实标记,

  造盲盒接口(盲盒状态契约, async (盒, { supportedSeriesIds }, 库, 用户id) => {
    // 几年下来有几千个，翻得到的只有近来的：给眼前的计划和它之前四周的。
    const 从 = sql<string>`coalesce((select date(max(week_start_date), '-28 days') from vorbel_protocol
      where user_id = ${用户id}), '')`;
    // The lower bound is 28 days before the start of the latest plan: a plan starting on 29 May
    // brings marks from 1 May on.
    const marks = await 库
      .selectFrom('remote_collection_mark')
      .select(['kind', 'business_date as businessDate', 'target_id as targetId'])
      .where('user_id', '=', 用户id)
      .where('business_date', '>=', 从)
      .orderBy('business_date')
      .execute();
    return new Right({ ...盒.状态(supportedSeriesIds), marks });
  }),

  造盲盒接口(拆层契约, async (盒, { boxNumber, openedLayers }) => {
    await 盒.记拆层(boxNumber, openedLayers);
    return new Right({});
  }),

  造盲盒接口(开盒契约, async (盒, { operationId, supportedSeriesIds }) => {
    const figure = await 盒.开盒(operationId, supportedSeriesIds);
    // A string is the reason why no figure came out; anything else is the figure itself.
    return typeof figure === 'string' ? new Left(figure) : new Right({ figure });
  }),

  造盲盒接口(拆送的盒子契约, async (盒, { operationId, supportedSeriesIds }) => {
    const figure = await 盒.拆送的(operationId, supportedSeriesIds);
    return typeof figure === 'string' ? new Left(figure) : new Right({ figure });
  }),

  造盲盒接口(揭晓契约, async (_盒, { figureRecordId }, 库, 用户id) => {
    // Coalesce keeps the first reveal time, so revealing again succeeds and changes nothing. The
    // row still counts as updated then; zero means the id doesn't exist or belongs to someone
    // else.
    const { numUpdatedRows } = await 库
      .updateTable('remote_figure')
      .set(({ fn, val }) => ({ revealed_at: fn.coalesce('revealed_at', val(new Date().toISOString())) }))
      .where('user_id', '=', 用户id)
      .where('id', '=', figureRecordId)
      .executeTakeFirstOrThrow();
    return numUpdatedRows ? new Right({}) : new Left('绒豆不存在');
  }),
];

export const 收藏: 主题 = { 迁移们: [盲盒表迁移, 来的日子迁移], 接口们, 放种子: 放收藏 };
