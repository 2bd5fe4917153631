/*
 * Owns one lazily built Kysely handle and runs work in transactions that also roll back on a
 * returned Left. Such a Left is wrapped, thrown through Kysely and unwrapped on the other side, so
 * callers get it as a normal result while real exceptions go on.
 */
import { Kysely, type Transaction } from 'kysely';
import type { Either } from '../../framework/result';
import type { 数据库表 } from '../project/schema';
import type { SQLite适配器 } from './dialect';

/** 事务里只有抛出异常才会回滚，所以失败的结果借它带出来。 */
class 失败结果 {
  readonly 结果: unknown;
  constructor(结果: unknown) {
    this.结果 = 结果;
  }
}

/** 一个数据库。适配器到第一次用时才建，让宿主先说清文件在哪里。 */
export class 数据库管理器 {
  private readonly 创建适配器: () => SQLite适配器;
  private 句柄: Kysely<数据库表> | undefined;
  /** 宿主在每次提交之前、同一个事务里还要做的。 */
  提交前: ((事务: Transaction<数据库表>) => Promise<unknown>) | undefined;

  constructor(创建适配器: () => SQLite适配器) {
    this.创建适配器 = 创建适配器;
  }

  获得句柄(): Kysely<数据库表> {
    // Callers share this one handle, and with it the driver's single queue.
    this.句柄 ??= new Kysely<数据库表>({ dialect: this.创建适配器() });
    return this.句柄;
  }

  /**
   * 全部留下，或者一点不留：返回 Left 和抛出异常都会回滚。
   * 工作里只等待事务自己的查询；在这里等 `获得句柄()` 的查询，等到超时也等不来。
   */
  async 执行事务Either<错误, 结果>(
    工作: (事务: Transaction<数据库表>) => Promise<Either<错误, 结果>>,
  ): Promise<Either<错误, 结果>> {
    try {
      return await this.获得句柄()
        .transaction()
        .execute(async (事务) => {
          const 结果 = await 工作(事务);
          if (结果.isLeft()) throw new 失败结果(结果);
          // Reached only with a Right; if it throws, the work is rolled back too.
          await this.提交前?.(事务);
          return 结果;
        });
    } catch (错误) {
      if (错误 instanceof 失败结果) return 错误.结果 as Either<错误, 结果>;
      throw 错误;
    }
  }

  /** 停掉连接；之后再用，会重新打开。 */
  async 关闭(): Promise<void> {
    const { 句柄 } = this;
    // Cleared before waiting, so a call made during closing gets a new handle, not the one going
    // away.
    this.句柄 = undefined;
    await 句柄?.destroy();
  }
}
