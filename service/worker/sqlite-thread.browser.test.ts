/*
 * Exercises the database thread in a real browser against stored files: killing it mid-write,
 * sharing a file between two threads, crashing it, running scripts and erasing data. Each test
 * opens a migrated database through one helper, which also queues the adapter for closing
 * afterwards. Files get random names, so runs don't meet each other's data.
 */
import { sql } from 'kysely';
import { afterEach, expect, test } from 'vitest';
import { SQLite适配器 } from '../model/database/dialect';
import { 数据库管理器 } from '../model/database/manager';
import { 迁移到最新 } from '../model/database/migrate';
import { 浏览器迁移列表 } from '../model/project/migrations';
import { SQLite线程 } from './sqlite-thread';

const 线程地址 = new URL('/worker-assets/local-sqlite-worker.js', document.baseURI);
const 用完要关: SQLite适配器[] = [];
afterEach(() => {
  // splice(0) empties the list while handing it over, so the next test doesn't close these
  // adapters again.
  for (const 适配器 of 用完要关.splice(0)) 适配器.关闭();
});

async function 打开(文件名: string) {
  const 线程 = new SQLite线程(文件名, 线程地址);
  const 适配器 = new SQLite适配器(线程);
  用完要关.push(适配器);
  const db = new 数据库管理器(() => 适配器).获得句柄();
  await 迁移到最新(db, 浏览器迁移列表);
  return { 线程, 适配器, db };
}
type 库 = Awaited<ReturnType<typeof 打开>>['db'];

/** 一批事件属于同一个账号，在一个事务里写完。 */
async function 写一批(db: 库, 批号: string, 数量: number): Promise<void> {
  // The account and its events share one transaction, so a kill may leave the whole batch or
  // nothing, but no part of it.
  await db.transaction().execute(async (事务) => {
    await 事务.insertInto('user').values({ id: 批号 }).execute();
    for (let 序号 = 0; 序号 < 数量; 序号++) {
      await 事务
        .insertInto('vorbel_event')
        .values({ id: `${批号}:${序号}`, user_id: 批号, kind: '试', created_at: 'x'.repeat(200) })
        .execute();
    }
  });
}

const 每批 = 8;

/** 不停地写，直到被杀；返回得到答应的批号。 */
async function 写到被杀({ db, 适配器 }: Awaited<ReturnType<typeof 打开>>, 轮: number): Promise<string[]> {
  const 已答应: string[] = [];
  const 再写一批 = async () => {
    const 批号 = `${轮}-${已答应.length}`;
    await 写一批(db, 批号, 每批);
    // Reached only after the commit has been answered; a batch cut off by the kill is not
    // recorded.
    已答应.push(批号);
  };
  // 按一批实际用的时间挑时刻：机器不论快慢，都会杀在写、提交和答应的各处。
  const 开始 = performance.now();
  await 再写一批();
  // The delay runs from zero to twice the first batch's time: if that took 20 ms, the kill comes 0
  // to 40 ms later.
  setTimeout(() => 适配器.关闭(), Math.random() * 2 * (performance.now() - 开始));
  // The loop has no exit of its own, so the rejection caused by the kill is what ends it.
  await expect(async () => {
    for (;;) await 再写一批();
  }).rejects.toThrow('数据库线程已停止');
  return 已答应;
}

async function 核对完好(db: 库, 已答应: readonly string[]): Promise<void> {
  const { rows: 检查 } = await sql`pragma integrity_check`.execute(db);
  expect(检查).toEqual([{ integrity_check: 'ok' }]);
  const 批们 = await db
    .selectFrom('user')
    .leftJoin('vorbel_event', 'user_id', 'user.id')
    .select(['user.id', (式) => 式.fn.count<number>('user_id').as('数量')])
    .where('name', 'is', null)
    .groupBy('user.id')
    .execute();
  // The left join keeps an account without events and counts it as 0, so a batch with a missing
  // tail shows up here as well as one with no events at all.
  expect(批们.filter(({ 数量 }) => 数量 !== 每批)).toEqual([]);
  // Extra batches are allowed: a commit can reach storage although the kill swallowed its answer.
  expect(批们.map(({ id }) => id)).toEqual(expect.arrayContaining([...已答应]));
}

async function 杀十次(): Promise<void> {
  const 文件名 = `killed-${crypto.randomUUID()}.db`;
  const 已答应: string[] = [];
  let 连接 = await 打开(文件名);
  for (let 轮 = 0; 轮 < 10; 轮++) {
    已答应.push(...(await 写到被杀(连接, 轮)));
    // Reopening the same file makes the new thread recover whatever the killed one left behind.
    连接 = await 打开(文件名);
    await 核对完好(连接.db, 已答应);
  }
}

test('写到一半被杀掉 50 次：每次文件都完好，事务要么全在，要么全不在，答应过的都在', async () => {
  // Five files with ten kills each make the 50, running side by side.
  await Promise.all(Array.from({ length: 5 }, 杀十次));
}, 300_000);

test('两个线程各写 100 次，排着同一把锁：一行也不少', async () => {
  const 文件名 = `shared-${crypto.randomUUID()}.db`;
  const 甲 = await 打开(文件名);
  const 乙 = await 打开(文件名);
  await 甲.db.insertInto('user').values({ id: '计数', nickname: '0' }).execute();
  // Reading and writing back are separate statements, so the lock has to span both; otherwise two
  // threads could read the same number and lose an increment.
  const 加一 = ({ db }: typeof 甲) =>
    navigator.locks.request(文件名, async () => {
      const { nickname } = await db
        .selectFrom('user')
        .select('nickname')
        .where('id', '=', '计数')
        .executeTakeFirstOrThrow();
      await db
        .updateTable('user')
        .set({ nickname: String(Number(nickname) + 1) })
        .where('id', '=', '计数')
        .execute();
    });
  // Odd indexes go to 甲 and even ones to 乙, 100 each.
  await Promise.all(Array.from({ length: 200 }, (_, 序号) => 加一(序号 % 2 ? 甲 : 乙)));
  await expect(甲.db.selectFrom('user').select('nickname').where('id', '=', '计数').execute()).resolves.toEqual([
    { nickname: '200' },
  ]);
});

test('线程死了：等着的失败，事务的后半截不落地，下一次换新的', async () => {
  const { db, 线程 } = await 打开(`dead-${crypto.randomUUID()}.db`);
  const 事务 = db.transaction().execute(async (事务) => {
    await 事务.insertInto('user').values({ id: '前半截' }).execute();
    // The event is made by hand, but the thread object's listener treats it as a crash and
    // terminates the worker at once.
    线程.工作线程?.dispatchEvent(new ErrorEvent('error', { message: '内存用完了' }));
    await 事务.insertInto('user').values({ id: '后半截' }).execute();
  });
  await expect(事务).rejects.toThrow('数据库线程已停止');

  const 查询 = () => db.selectFrom('user').select('name').execute();
  // Only the migrated admin is there: the first half would have added a row whose name is null.
  await expect(查询()).resolves.toEqual([{ name: 'admin' }]);
  // The event below is dispatched before any reply can be handled, so this request is still
  // pending and fails with the crash message.
  const 等着的 = 线程.执行('select 1', []);
  线程.工作线程?.dispatchEvent(new ErrorEvent('error', { message: '内存用完了' }));
  await expect(等着的).rejects.toThrow('数据库线程异常终止: 内存用完了');
  await expect(查询()).resolves.toEqual([{ name: 'admin' }]);
});

test('脚本逐句执行：出错之前的留下，查询的行丢掉；别的请求说明原因', async () => {
  const { db, 线程 } = await 打开(':memory:');
  const 脚本 = (数据: unknown) => 线程.自定义请求('execute-script', 数据);
  await expect(脚本("insert into user (id) values ('1'); insert into 没有 values (1);")).rejects.toThrow('没有');
  await expect(脚本('select * from user; select 1')).resolves.toBeNull();
  // The insert before the failing statement has stayed, because the script runs without a
  // transaction around it.
  await expect(db.selectFrom('user').select('id').where('id', '=', '1').execute()).resolves.toHaveLength(1);
  await expect(脚本(5)).rejects.toThrow('必须是文本');
  await expect(线程.自定义请求('drop', '')).rejects.toThrow('不支持的 SQLite Worker 请求: drop');

  线程.放弃();
  // An in-memory database ends with its worker, so the replacement starts without tables.
  await expect(db.selectFrom('user').select('id').execute()).rejects.toThrow('no such table');
});

/** 浏览器的存储里，这个文件的每一块，当作文本。 */
async function 读存着的字节(文件名: string): Promise<string> {
  const 等 = <值>(请求: IDBRequest<值>) =>
    new Promise<值>((完成, 失败) => {
      请求.onsuccess = () => 完成(请求.result);
      请求.onerror = () => 失败(请求.error);
    });
  let 文本 = '';
  for (const { name = '' } of await indexedDB.databases()) {
    const 存储 = await 等(indexedDB.open(name));
    if (存储.objectStoreNames.contains('blocks')) {
      const 块们: { path: string; data: Uint8Array }[] = await 等(
        存储.transaction('blocks').objectStore('blocks').getAll(),
      );
      // Decoding replaces invalid bytes instead of throwing, so binary blocks can be searched as
      // text too.
      for (const { path, data } of 块们) if (path.includes(文件名)) 文本 += new TextDecoder().decode(data);
    }
    存储.close();
  }
  return 文本;
}

test('删掉的账号，文件里也读不出它写过的话', async () => {
  const 文件名 = `erased-${crypto.randomUUID()}.db`;
  const { db } = await 打开(文件名);
  const 还读得出 = async () => (await 读存着的字节(文件名)).includes('私密的话');
  // With 2000 copies, a block boundary may cut through some of them and still leave whole ones to
  // find.
  await db
    .insertInto('user')
    .values({ id: '甲', nickname: '私密的话'.repeat(2000) })
    .execute();
  await expect(还读得出()).resolves.toBe(true);
  await db.deleteFrom('user').where('id', '=', '甲').execute();
  await expect.poll(还读得出).toBe(false);
});
