import { type Kysely, sql, type Transaction } from 'kysely';
import type { 迁移 } from '../project/migrations';
import type { 数据库表 } from '../project/schema';

/*
 * 没有用查询构建器自带的迁移器：它在 SQLite 上不开事务，中途被杀会留下半套表，
 * 也不能和清空放进同一个事务。
 */

type 查询者 = Kysely<数据库表>;

async function 读取已执行(db: 查询者): Promise<Set<string>> {
  const { rows: 记录表 } = await sql`select 1 from sqlite_schema where name = 'schema_migration'`.execute(db);
  if (记录表.length === 0) return new Set();
  const { rows } = await sql<{ name: string }>`select name from schema_migration`.execute(db);
  return new Set(rows.map(({ name }) => name));
}

async function 执行迁移(事务: Transaction<数据库表>, 列表: readonly 迁移[]): Promise<void> {
  await sql`create table if not exists schema_migration (name text not null primary key, applied_at text not null) strict`.execute(
    事务,
  );
  const 已执行 = await 读取已执行(事务);
  for (const { 名称, 执行 } of 列表) {
    if (已执行.has(名称)) continue;
    await 执行(事务);
    await sql`insert into schema_migration values (${名称}, ${new Date().toISOString()})`.execute(事务);
  }
}

/** 把文件带到最新的表结构：全部做成，或者原样不动。 */
export async function 迁移到最新(db: 查询者, 列表: readonly 迁移[]): Promise<void> {
  const 已执行 = await 读取已执行(db);
  if (列表.every(({ 名称 }) => 已执行.has(名称))) return;
  await db.transaction().execute((事务) => 执行迁移(事务, 列表));
}

/** 回到第一次启动的样子。在文件里面清空，不删除文件：别的标签页可能开着它。 */
export async function 重置数据库(db: 查询者, 列表: readonly 迁移[]): Promise<void> {
  await db.connection().execute(async (连接) => {
    await sql`pragma foreign_keys = off`.execute(连接);
    try {
      await 连接.transaction().execute(async (事务) => {
        const { rows } = await sql<{ type: string; name: string }>`
          select type, name from sqlite_schema where type in ('table', 'view') and name not like 'sqlite_%'
        `.execute(事务);
        for (const { type, name } of rows) await sql`drop ${sql.raw(type)} ${sql.ref(name)}`.execute(事务);
        await 执行迁移(事务, 列表);
      });
    } finally {
      await sql`pragma foreign_keys = on`.execute(连接);
    }
    // 删掉的行还留在空闲页里，整理之后才真的没有了。
    await sql`vacuum`.execute(连接);
  });
}
