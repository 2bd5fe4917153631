/*
 * Connects Kysely to an SQL执行者 that runs the statements. Query building and introspection come
 * from Kysely's own SQLite parts, while the driver here hands one connection around in a queue. A
 * caller waits for the one before it, has the executor made ready, and keeps the connection until
 * release, so a transaction is not mixed with other queries. Waiting has a limit, because a
 * transaction that waits for an outside query would otherwise hang for good.
 */
import {
  CompiledQuery,
  type DatabaseConnection,
  type DatabaseIntrospector,
  type Dialect,
  type Driver,
  type Kysely,
  type QueryResult,
  SqliteAdapter,
  SqliteIntrospector,
  SqliteQueryCompiler,
} from 'kysely';
import type { SQL执行者 } from './executor';

/** 查询构建器的 SQLite 方言，SQL 交给执行者运行。 */
export class SQLite适配器 implements Dialect {
  readonly 执行者: SQL执行者;
  private 已关闭 = false;

  constructor(执行者: SQL执行者) {
    this.执行者 = 执行者;
  }

  get 是否已关闭(): boolean {
    return this.已关闭;
  }

  /** 查询构建器自己也会来关，只有第一次算数。 */
  关闭(): void {
    if (this.已关闭) return;
    this.已关闭 = true;
    this.执行者.关闭();
  }

  createDriver(): Driver {
    return new 驱动(this);
  }

  createAdapter(): SqliteAdapter {
    return new SqliteAdapter();
  }

  createIntrospector(db: Kysely<unknown>): DatabaseIntrospector {
    return new SqliteIntrospector(db);
  }

  createQueryCompiler(): SqliteQueryCompiler {
    return new SqliteQueryCompiler();
  }
}

/** 引擎把空字符当作文本的结尾，后面的字会悄悄丢掉；截断留下的半个表情，会存成不合法的 UTF-8。 */
const 换掉坏字符 = (值: unknown): unknown => (typeof 值 === 'string' ? 值.replace(/[\0\p{Cs}]/gu, '\uFFFD') : 值);

const 最长等待毫秒 = 10_000;

/** 事务里等着事务之外的查询，两边会互相等下去，而所有标签页都在等这个回答。 */
async function 及时(前一位: Promise<void>): Promise<boolean> {
  let 定时器: ReturnType<typeof setTimeout> | undefined;
  const 超时 = new Promise<false>((完成) => {
    定时器 = setTimeout(完成, 最长等待毫秒, false);
  });
  const 结果 = await Promise.race([前一位.then(() => true), 超时]);
  // Without this, a timer would stay pending after each quick turn.
  clearTimeout(定时器);
  return 结果;
}

/** 只有一个连接。拿着它的人（事务从头拿到尾）用完之前，别人都等着。 */
class 驱动 implements Driver {
  private readonly 适配器: SQLite适配器;
  private readonly 连接: DatabaseConnection;
  /**
   * Settles once everyone now in the queue has let go.
   */
  private 队尾: Promise<void> = Promise.resolve();
  private 放开: () => void = () => undefined;

  constructor(适配器: SQLite适配器) {
    this.适配器 = 适配器;
    const 执行 = async <R>({ sql, parameters }: CompiledQuery): Promise<QueryResult<R>> => {
      const { rows, 改动行数 } = await 适配器.执行者.执行(sql, parameters.map(换掉坏字符));
      // Rows-only results leave numAffectedRows out rather than reporting 0.
      return { rows: rows as R[], ...(改动行数 === undefined ? {} : { numAffectedRows: BigInt(改动行数) }) };
    };
    this.连接 = {
      executeQuery: 执行,
      async *streamQuery<R>(查询: CompiledQuery) {
        // No real streaming: the whole result comes as one chunk.
        yield await 执行<R>(查询);
      },
    };
  }

  async init(): Promise<void> {}

  async acquireConnection(): Promise<DatabaseConnection> {
    const 前一位 = this.队尾;
    let 放开 = (): void => undefined;
    // The place in the queue is taken before the first await, so turns follow the order of the
    // calls.
    this.队尾 = new Promise((完成) => {
      放开 = 完成;
    });
    if (!(await 及时(前一位))) {
      // Whoever gives up still has a place in the queue. It opens only when the one before lets
      // go; opening it now would let the next caller into a running transaction.
      void 前一位.then(放开);
      throw new Error('等数据库连接超时：可能在事务里用了事务之外的查询');
    }
    // Set only when the turn has come; earlier, it would overwrite the release of the current
    // holder.
    this.放开 = 放开;
    try {
      await this.适配器.执行者.准备();
    } catch (错误) {
      // Kysely does not release a connection it never received, so a failed opening has to pass
      // the turn on here.
      放开();
      throw 错误;
    }
    return this.连接;
  }

  async releaseConnection(): Promise<void> {
    this.放开();
  }

  async beginTransaction(连接: DatabaseConnection): Promise<void> {
    // Takes the write lock at once, so a transaction that reads first cannot fail later when it
    // turns to writing because another connection wrote in between.
    await 连接.executeQuery(CompiledQuery.raw('begin immediate'));
  }

  async commitTransaction(连接: DatabaseConnection): Promise<void> {
    await 连接.executeQuery(CompiledQuery.raw('commit'));
  }

  async rollbackTransaction(连接: DatabaseConnection): Promise<void> {
    try {
      await 连接.executeQuery(CompiledQuery.raw('rollback'));
    } catch {
      // 磁盘满之类的错误已经自己回滚过；说不清的，换一个干净的连接。调用方要看到的是原来的错误。
      this.适配器.执行者.放弃();
    }
  }

  async destroy(): Promise<void> {
    this.适配器.关闭();
  }
}
