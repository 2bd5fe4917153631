import { rm, stat, utimes, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { type Kysely, type RawBuilder, sql } from 'kysely';
import { v4 as randomUUID, v5 as 由名字得编号 } from 'uuid';
import { 文件目录, 设置 } from '../settings';
import { 每用户内存 } from './per-user';
import { type 全部表, 远端句柄 } from './schema';

declare module './schema' {
  interface 远端表 {
    /** 刚有记录放下它的文件；提交之前看还有没有别的记录在用。 */
    remote_let_go_file: { id: string };
  }
}

/** 名字来自数据库，管理员能改它；不论写成什么，都出不了文件目录。 */
export const 文件路径 = (id: string, 扩展名: string): string => join(文件目录(), basename(`${id}.${扩展名}`));

/** 前 12 个字节，写成十六进制。 */
const 图片开头: readonly (readonly [扩展名: string, 开头: RegExp])[] = [
  ['jpg', /^ffd8ff/],
  ['png', /^89504e470d0a1a0a/],
  ['webp', /^52494646.{8}57454250/],
];

/** 只看内容，不信文件名。 */
export function 认出图片(内容: Uint8Array): string | undefined {
  const 开头 = Buffer.from(内容.subarray(0, 12)).toString('hex');
  return 图片开头.find(([, 样子]) => 样子.test(开头))?.[0];
}

type 存下的文件 = { id: string; url: string };
const 占用的字节 = 每用户内存<number>();

async function 量出占用(用户id: string): Promise<number> {
  const 文件们 = await 远端句柄().selectFrom('vorbel_file').selectAll().where('user_id', '=', 用户id).execute();
  const 大小 = ({ id, extension }: (typeof 文件们)[number]) =>
    stat(文件路径(id, extension)).then(
      ({ size }) => size,
      () => 0,
    );
  return (await Promise.all(文件们.map(大小))).reduce((和, 一个) => 和 + 一个, 0);
}

/** 带着同一个操作编号再来，还是那一份：文件的编号由它算出。答 undefined：这个人的照片太多，存不下了。 */
export async function 存放文件(
  用户id: string,
  内容: Uint8Array,
  扩展名: string,
  操作编号: string = randomUUID(),
): Promise<存下的文件 | undefined> {
  const 占用 = (占用的字节.get(用户id) ?? (await 量出占用(用户id))) + 内容.length;
  if (占用 > 设置.每人最多字节) return undefined;
  占用的字节.set(用户id, 占用);
  const id = 由名字得编号(`${用户id} ${操作编号}`, 由名字得编号.URL);
  await writeFile(文件路径(id, 扩展名), 内容);
  // 钟拨过的话，文件系统不知道。
  await utimes(文件路径(id, 扩展名), new Date(), new Date());
  await 远端句柄()
    .insertInto('vorbel_file')
    .values({ id, user_id: 用户id, extension: 扩展名 })
    .onConflict((冲突) => 冲突.doNothing())
    .execute();
  return { id, url: `/api/project/vorbel/file/${id}.${扩展名}` };
}

/** 存文件编号或链接的列都这样起名，新的表不用来这里登记。说明书里那份产品图的链接不算：产品删了，图就没了。 */
const 指向文件的列名 = /file_id|image|photo|avatar/;
const 取编号 = (列: RawBuilder<unknown>) =>
  sql`iif(instr(${列}, '/file/'), substr(${列}, instr(${列}, '/file/') + 6, 36), ${列})`;

/** 有记录在用的文件的编号。 */
let 在用的 = sql`select null where false`;

/** 表都建好以后来一次：哪条记录放下了文件，不论从哪条路，数据库都自己记下。 */
export async function 看住文件(): Promise<void> {
  const { rows } = await sql<{ 表: string; 列: string }>`
    select t.name as 表, c.name as 列 from sqlite_schema t join pragma_table_info(t.name) c
    where t.type = 'table'`.execute(远端句柄());
  const 各列 = rows.filter(({ 列 }) => 指向文件的列名.test(列));
  for (const { 表, 列 } of 各列) {
    const 旧的 = sql`old.${sql.id(列)}`;
    for (const [名, 时机] of [
      ['delete', sql`delete`],
      ['update', sql`update of ${sql.id(列)}`],
    ] as const)
      await sql`create trigger if not exists ${sql.id(`let_go_${表}_${列}_${名}`)}
        after ${时机} on ${sql.id(表)} when ${旧的} is not null
        begin
          insert or ignore into remote_let_go_file select id from vorbel_file where id = ${取编号(旧的)};
        end`.execute(远端句柄());
  }
  在用的 = sql.join(
    各列.map(({ 表, 列 }) => sql`select ${取编号(sql.id(列))} from ${sql.id(表)} where ${sql.id(列)} is not null`),
    sql` union all `,
  );
}

export const 没人用 = () => sql<boolean>`id not in (${在用的})`;

/** 每次提交之前：记录走了，只有它用的文件跟着走。还没有哪条记录用过的不动，记录也许正在路上。 */
export async function 放掉没人用的(db: Kysely<全部表>): Promise<void> {
  const 放下的 = (await db.selectFrom('remote_let_go_file').select('id').execute()).map(({ id }) => id);
  if (放下的.length === 0) return;
  await db.deleteFrom('vorbel_file').where('id', 'in', 放下的).where(没人用()).execute();
  await db.deleteFrom('remote_let_go_file').execute();
}

/** 行删掉时，数据库自己记下文件名；回滚了的删除不会留下记录，文件也就还在。 */
export async function 清掉已删的文件(): Promise<void> {
  for (const { id, extension } of await 远端句柄().selectFrom('remote_deleted_file').selectAll().execute()) {
    占用的字节.clear();
    await rm(文件路径(id, extension), { force: true });
    await 远端句柄().deleteFrom('remote_deleted_file').where('id', '=', id).execute();
  }
}
