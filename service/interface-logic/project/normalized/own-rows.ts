import { type Kysely, sql } from 'kysely';
import type { 写入, 数据库表 } from '../../../model/project/schema';

/** 数据库句柄，或一个已经打开的事务。 */
export type 查询者 = Kysely<数据库表>;

/** 以 id 为键、有主人的表。 */
export type 有主表 =
  | 'vorbel_asset'
  | 'vorbel_chat_conversation'
  | 'vorbel_diet_record'
  | 'vorbel_event'
  | 'vorbel_feedback'
  | 'vorbel_menstrual_cycle'
  | 'vorbel_protocol'
  | 'vorbel_weekly_report';

export type 列值 = string | number | null;
type 通用行 = { [列: string]: 列值; id: string; user_id: string };

/** 表名到运行时才知道的查询；列的类型由调用者负责。 */
export const 按名查表 = (db: 查询者) => db as unknown as Kysely<Record<string, 通用行>>;

/** 一句 SQL 至多带 32,766 个值，行多了就分几句写。 */
const 每批行数 = 1000;

export const 分批 = <行>(行们: readonly 行[]): 行[][] =>
  Array.from({ length: Math.ceil(行们.length / 每批行数) }, (_, 批) => 行们.slice(批 * 每批行数, (批 + 1) * 每批行数));

/** 同一个键的行已在时，`列们`都换成新值。 */
export const 换成新值 = (列们: readonly string[]) =>
  Object.fromEntries(列们.map((列) => [列, sql<never>`${sql.ref(`excluded.${列}`)}`]));

/**
 * 新建或改写。编号由页面给出，可能是别人的：那样的行不会改动，整次写入作废。
 * 几行要有同样的列；`保留`的列只在新建时写。
 */
export async function 写入自己的行<表名 extends 有主表>(
  db: 查询者,
  表: 表名,
  行们: readonly 写入<表名>[],
  保留: readonly string[] = ['created_at'],
): Promise<void> {
  const 改写列 = Object.keys(行们[0] ?? {}).filter((列) => !['id', 'user_id', ...保留].includes(列));
  for (const 一批 of 分批(行们)) {
    const { numInsertedOrUpdatedRows } = await 按名查表(db)
      .insertInto(表 as string)
      .values(一批 as unknown as 通用行[])
      .onConflict((冲突) =>
        冲突
          .column('id')
          .doUpdateSet(换成新值(改写列))
          .where(sql.ref(`${表}.user_id`), '=', sql.ref('excluded.user_id')),
      )
      .executeTakeFirstOrThrow();
    if (numInsertedOrUpdatedRows !== BigInt(一批.length)) throw new Error('文档属于其他用户');
  }
}
