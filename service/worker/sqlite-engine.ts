/*
 * Runs SQL against one open database, one request at a time. Opening builds the library's API from
 * the loaded module, opens the file and applies the connection settings before the instance is
 * handed out. Requests then wait on a promise chain, and both statement runners share one loop
 * that prepares and finalizes each statement.
 */
import * as SQLite from '@journeyapps/wa-sqlite';
import type { 列值, 语句结果 } from '../model/database/executor';
import type { 请求内容 } from './sqlite-protocol';

/**
 * 缓存够大，一个事务才能一次写进浏览器的存储。
 * full：提交等到存储确认为止；normal 在浏览器被杀掉时丢过已经答应的事务。
 * secure_delete：删掉的内容抹成零，不留在空闲页里。
 */
const 连接设置 =
  'pragma cache_size = -16000; pragma synchronous = full; pragma secure_delete = on; pragma foreign_keys = on';

/** 一个打开着的数据库。 */
export class SQLite引擎 {
  private readonly 接口: SQLiteAPI;
  private readonly 库: number;
  private 队尾: Promise<unknown> = Promise.resolve();

  private constructor(接口: SQLiteAPI, 库: number) {
    this.接口 = 接口;
    this.库 = 库;
  }

  static async 打开(模块: unknown, 文件名: string, 文件库?: SQLiteVFS): Promise<SQLite引擎> {
    const 接口 = SQLite.Factory(模块);
    // Registered as the default before opening, because open_v2 below names no file system.
    if (文件库) 接口.vfs_register(文件库, true);
    const 引擎 = new SQLite引擎(接口, await 接口.open_v2(文件名));
    await 引擎.执行脚本(连接设置);
    return 引擎;
  }

  /** 严格一个接一个：引擎还没出来就再进去一次，数据会坏。 */
  处理(内容: 请求内容): Promise<unknown> {
    const 完成 = this.队尾.then(() => this.处理一个(内容));
    // The tail swallows a failure so the next request still runs; the caller gets the rejection
    // through 完成.
    this.队尾 = 完成.catch(() => undefined);
    return 完成;
  }

  private async 处理一个(内容: 请求内容): Promise<unknown> {
    switch (内容.操作) {
      case '打开':
        return null;
      case '执行':
        return this.执行(内容.sql, 内容.参数);
      case '自定义':
        if (内容.类型 !== 'execute-script') throw new Error(`不支持的 SQLite Worker 请求: ${内容.类型}`);
        if (typeof 内容.数据 !== 'string') throw new TypeError('SQLite 脚本必须是文本');
        return this.执行脚本(内容.数据);
      case '关闭':
        await this.接口.close(this.库);
        return null;
    }
  }

  private async 执行脚本(sql: string): Promise<null> {
    await this.逐句(sql, async (语句) => {
      let 状态码 = await this.接口.step(语句);
      // Rows of a script are stepped over and dropped.
      while (状态码 === SQLite.SQLITE_ROW) 状态码 = await this.接口.step(语句);
      if (状态码 !== SQLite.SQLITE_DONE) throw new Error(`SQLite 脚本执行失败，状态码: ${状态码}`);
    });
    return null;
  }

  private async 执行(sql: string, 参数: readonly unknown[]): Promise<语句结果> {
    const rows: Record<string, 列值>[] = [];
    let 有列 = false;
    await this.逐句(sql, async (语句) => {
      if (参数.length > 0) this.接口.bind_collection(语句, [...参数] as SQLiteCompatibleType[]);
      const 列名 = this.接口.column_names(语句);
      有列 = 列名.length > 0;
      while ((await this.接口.step(语句)) === SQLite.SQLITE_ROW) {
        const 行 = this.接口.row(语句);
        // Two columns with the same name share one key, and the later value wins.
        rows.push(Object.fromEntries(列名.map((名, 位置) => [名, 行[位置] as 列值])));
      }
    });
    // The change count is given only when the last statement has no columns, so an insert with
    // "returning" yields rows instead.
    return 有列 ? { rows } : { rows, 改动行数: this.接口.changes(this.库) };
  }

  /** 库自带的清理不等做完就返回，下一次调用会撞上还在动的锁；所以自己收尾，并且等它。 */
  private async 逐句(sql: string, 处理: (语句: number) => Promise<void>): Promise<void> {
    for await (const 语句 of this.接口.statements(this.库, sql, { unscoped: true })) {
      try {
        await 处理(语句);
      } finally {
        await this.接口.finalize(语句);
      }
    }
  }
}
