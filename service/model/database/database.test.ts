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
  for (const 管理器 of 开着的) await 管理器.关闭();
  rmSync(目录, { recursive: true });
});

async function 打开(文件: string, 列表: readonly 迁移[] = 浏览器迁移列表) {
  const 管理器 = new 数据库管理器(() => 创建文件数据库适配器(join(目录, 文件)));
  开着的.push(管理器);
  await 迁移到最新(管理器.获得句柄(), 列表);
  return { 管理器, db: 管理器.获得句柄() };
}

const 用户们 = async ({ db }: Awaited<ReturnType<typeof 打开>>) =>
  (await db.selectFrom('user').select('id').where('name', 'is', null).execute()).map(({ id }) => id);

test('重新打开还在；被杀的进程留下的锁不碍事', async () => {
  const 第一次 = await 打开('again.db');
  await 第一次.db.insertInto('user').values({ id: '甲' }).execute();
  await 第一次.管理器.关闭();
  mkdirSync(join(目录, 'again.db.lock'));
  await expect(用户们(await 打开('again.db'))).resolves.toEqual(['甲']);
});

test('事务：Left 和异常都不留痕迹，同时来的一个接一个', async () => {
  const 库 = await 打开('transaction.db');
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
  await Promise.all(['1', '2', '3'].map((id) => 写(id, () => new Right(id))));
  await expect(用户们(库)).resolves.toEqual(['1', '2', '3']);
});

test('事务里用了事务之外的查询：超时报错，之后照常', async () => {
  vi.useFakeTimers();
  const 库 = await 打开('deadlock.db');
  const 互等 = 库.db.transaction().execute(() => 用户们(库));
  互等.catch(() => undefined);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await expect(互等).rejects.toThrow('等数据库连接超时');
  await expect(用户们(库)).resolves.toEqual([]);
});

test('旧版本的文件带着数据升级；升级到一半失败，原样不动', async () => {
  const 旧 = await 打开('upgrade.db');
  await 旧.db.insertInto('user').values({ id: '甲' }).execute();
  await 旧.管理器.关闭();

  const 加表: 迁移 = { 名称: '0002', 执行: async (事务) => void (await sql`create table 新表 (a)`.execute(事务)) };
  const 坏的: 迁移 = { 名称: '0003', 执行: async (事务) => void (await sql`坏的语句`.execute(事务)) };
  await expect(打开('upgrade.db', [...浏览器迁移列表, 加表, 坏的])).rejects.toThrow('syntax error');
  await 开着的.at(-1)?.关闭();

  for (const _ of [1, 2]) {
    const 新 = await 打开('upgrade.db', [...浏览器迁移列表, 加表]);
    await expect(用户们(新)).resolves.toEqual(['甲']);
    await expect(sql`select * from 新表`.execute(新.db)).resolves.toMatchObject({ rows: [] });
    await 新.管理器.关闭();
  }
});

test('删除账号带走它的一切；重置回到第一次启动', async () => {
  const 库 = await 打开('reset.db');
  const { db } = 库;
  const 时间 = { created_at: '2026-01-01', updated_at: '2026-01-01' };
  const 建一套 = async (id: string) => {
    await db.insertInto('user').values({ id }).execute();
    await db
      .insertInto('vorbel_protocol')
      .values({ id, user_id: id, week_start_date: '', generated_at: '', ...时间 })
      .execute();
    await db
      .insertInto('vorbel_protocol_task')
      .values({ id, protocol_id: id, source_task_id: '', business_date: '', position: 0, category: '', content: '' })
      .execute();
    await db.insertInto('vorbel_protocol_checkin').values({ task_id: id }).execute();
  };
  await 建一套('甲');
  await 建一套('乙');
  await db.deleteFrom('user').where('id', '=', '甲').execute();
  await expect(db.selectFrom('vorbel_protocol_checkin').select('task_id').execute()).resolves.toEqual([
    { task_id: '乙' },
  ]);

  await 重置数据库(db, 浏览器迁移列表);
  await expect(用户们(库)).resolves.toEqual([]);
  await expect(db.selectFrom('system_config').select('enable_register').execute()).resolves.toEqual([
    { enable_register: 1 },
  ]);
  await expect(db.insertInto('user_config').values({ id: '1', user_id: '没有' }).execute()).rejects.toThrow(
    'FOREIGN KEY',
  );
});

test.each([
  ['./db/prod-web.db', 'tovk-vorbel-protocol-prod-web.db'],
  ['C:\\数据\\a.db', 'tovk-vorbel-protocol-a.db'],
])('%s 的文件名', (路径, 文件名) => expect(数据库文件名(路径)).toBe(文件名));

test('没有文件名的路径', () => expect(() => 数据库文件名('./db/')).toThrow('无法从数据库路径获得文件名'));
