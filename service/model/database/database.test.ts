/*
 * Runs the database layer against real files in a temporary directory: reopening, transactions,
 * the connection timeout, migrations, reset and file names. Each test that needs a database opens
 * its own file through 打开, which also migrates it. 填满 supplies rows for the tests that compare or
 * count data afterwards.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { sql } from 'kysely';
import { afterAll, expect, test, vi } from 'vitest';
import { 创建文件数据库适配器 } from '../../../dev/remote/database';
import { Left, Right } from '../../framework/result';
import { 数据库文件名 } from '../../worker/sqlite-adapter';
import { 浏览器迁移列表, type 迁移 } from '../project/migrations';
import { 数据库管理器 } from './manager';
import { 迁移到最新, 重置数据库 } from './migrate';

const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-db-'));
const 开着的: 数据库管理器[] = [];
afterAll(async () => {
  // Closing comes before removing the directory, since some platforms refuse to delete open files.
  // Closing a manager twice does no harm.
  for (const 管理器 of 开着的) await 管理器.关闭();
  rmSync(目录, { recursive: true });
});

async function 打开(文件: string, 列表: readonly 迁移[] = 浏览器迁移列表) {
  const 管理器 = new 数据库管理器(() => 创建文件数据库适配器(join(目录, 文件)));
  // Registered before migrating, so a manager whose migration fails can still be closed.
  开着的.push(管理器);
  await 迁移到最新(管理器.获得句柄(), 列表);
  return { 管理器, db: 管理器.获得句柄() };
}

type 库 = Awaited<ReturnType<typeof 打开>>['db'];

/**
 * Users inserted by these tests have no name, which keeps the seeded administrator out of the
 * list.
 */
const 用户们 = async ({ db }: Awaited<ReturnType<typeof 打开>>) =>
  (await db.selectFrom('user').select('id').where('name', 'is', null).execute()).map(({ id }) => id);

test('重新打开还在；被杀的进程留下的锁不碍事', async () => {
  const 第一次 = await 打开('again.db');
  await 第一次.db.insertInto('user').values({ id: '甲' }).execute();
  await 第一次.管理器.关闭();
  // Stands in for the lock that a killed process leaves behind; the next opening must get past it.
  mkdirSync(join(目录, 'again.db.lock'));
  await expect(用户们(await 打开('again.db'))).resolves.toEqual(['甲']);
});

test('事务：Left 和异常都不留痕迹，同时来的一个接一个', async () => {
  const 库 = await 打开('transaction.db');
  // The insert runs before the outcome is known, so a Left or an exception has something to roll
  // back.
  const 写 = (id: string, 结局: () => Left<string> | Right<string>) =>
    库.管理器.执行事务Either<string, string>(async (事务) => {
      await 事务.insertInto('user').values({ id }).execute();
      return 结局();
    });
  await expect(写('退回', () => new Left('不行'))).resolves.toEqual(new Left('不行'));
  const 坏了 = () => {
    throw new Error('坏了');
  };
  await expect(写('抛出', 坏了)).rejects.toThrow('坏了');
  // Started together on a single connection, they must queue; the ids then show that all three
  // were kept and the two failures were not.
  await Promise.all(['1', '2', '3'].map((id) => 写(id, () => new Right(id))));
  await expect(用户们(库)).resolves.toEqual(['1', '2', '3']);
});

test('事务里用了事务之外的查询：超时报错，之后照常', async () => {
  vi.useFakeTimers();
  const 库 = await 打开('deadlock.db');
  // The transaction holds the only connection while its body waits for a query that needs the same
  // one.
  const 互等 = 库.db.transaction().execute(() => 用户们(库));
  // The rejection arrives while the timers are being advanced, before the expectation below is
  // attached; without this handler it would count as unhandled.
  互等.catch(() => undefined);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await expect(互等).rejects.toThrow('等数据库连接超时');
  // Shows that the waiter that gave up passed its turn on.
  await expect(用户们(库)).resolves.toEqual([]);
});

/** 每张表一行，每一列都有值；所有文本都一样，外键就都对得上。给出再读这些列的办法。 */
async function 填满(db: 库) {
  type 列 = { 表: string; name: string; type: string };
  const { rows: 列们 } = await sql<列>`
    select 表.name as 表, 列.name, 列.type from sqlite_schema as 表, pragma_table_info(表.name) as 列
    where 表.type = 'table' and 表.name != 'schema_migration'
  `.execute(db);
  // Groups the flat column list by table, one entry each.
  const 表们 = [...new Set(列们.map(({ 表 }) => 表))].map((表) => ({ 表, 列们: 列们.filter((列) => 列.表 === 表) }));
  const 列名 = (列们: 列[]) => sql.join(列们.map(({ name }) => sql.ref(name)));
  for (const { 表, 列们 } of 表们) {
    const 值们 = sql.join(列们.map(({ type }) => (type === 'TEXT' ? '甲' : 1)));
    await sql`insert into ${sql.table(表)} (${列名(列们)}) values (${值们})`.execute(db);
  }
  // The reader keeps the columns found at filling time, so after an upgrade it still asks for the
  // old set and fails if one is gone.
  return (db: 库) =>
    Promise.all(表们.map(({ 表, 列们 }) => sql`select ${列名(列们)} from ${sql.table(表)}`.execute(db)));
}

test('第一版的文件带着数据升级到最新，一列不丢；升级到一半失败，原样不动', async () => {
  const 旧 = await 打开('upgrade.db', 浏览器迁移列表.slice(0, 1));
  const 读全部 = await 填满(旧.db);
  const 原有 = (await 读全部(旧.db)).map(({ rows }) => rows);
  await 旧.管理器.关闭();

  const 加表: 迁移 = { 名称: '加表', 执行: async (事务) => void (await sql`create table 新表 (a)`.execute(事务)) };
  const 坏的: 迁移 = { 名称: '坏的', 执行: async (事务) => void (await sql`坏的语句`.execute(事务)) };
  // 加表 succeeds before 坏的 fails, so its table has to be rolled back along with the rest.
  await expect(打开('upgrade.db', [...浏览器迁移列表, 加表, 坏的])).rejects.toThrow('syntax error');
  await 开着的.at(-1)?.关闭();

  // The first round would fail if the broken upgrade had left 新表 without its record; the second
  // finds nothing pending and must not create the table again.
  for (const _ of [1, 2]) {
    const 新 = await 打开('upgrade.db', [...浏览器迁移列表, 加表]);
    expect((await 读全部(新.db)).map(({ rows }) => rows)).toEqual(原有);
    await expect(sql`select * from 新表`.execute(新.db)).resolves.toMatchObject({ rows: [] });
    await 新.管理器.关闭();
  }
});

test('删除账号带走它的一切；重置回到第一次启动', async () => {
  const 库 = await 打开('reset.db');
  const { db } = 库;
  const 读全部 = await 填满(db);
  await db.deleteFrom('user').where('id', '=', '甲').execute();
  // 剩下的是管理员、它的配置，和两行系统配置。
  expect((await 读全部(db)).flatMap(({ rows }) => rows)).toHaveLength(4);

  await db.insertInto('user').values({ id: '乙' }).execute();
  await 重置数据库(db, 浏览器迁移列表);
  await expect(用户们(库)).resolves.toEqual([]);
  // A single row means the one from 填满 is gone and the migrations have put theirs back.
  await expect(db.selectFrom('system_config').select('enable_register').execute()).resolves.toEqual([
    { enable_register: 1 },
  ]);
  // Resetting switches foreign keys off for a while; this proves they are on again.
  await expect(db.insertInto('user_config').values({ id: '1', user_id: '没有' }).execute()).rejects.toThrow(
    'FOREIGN KEY',
  );
});

test.each([
  ['./db/prod-web.db', 'tovk-vorbel-protocol-prod-web.db'],
  ['C:\\数据\\a.db', 'tovk-vorbel-protocol-a.db'],
])('%s 的文件名', (路径, 文件名) => expect(数据库文件名(路径)).toBe(文件名));

test('没有文件名的路径', () => expect(() => 数据库文件名('./db/')).toThrow('无法从数据库路径获得文件名'));
