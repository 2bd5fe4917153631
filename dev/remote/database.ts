/*
 * Runs SQL on one SQLite database through a WebAssembly engine and hands that executor to the
 * shared adapter. 准备 must come before any statement. 执行 reads rows under a size limit and 执行脚本
 * runs text without parameters or a result; both throw when no connection is open. Engine calls
 * are synchronous, so nothing else in the process runs during one.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { dirname } from 'node:path';
import sqlite from 'node-sqlite3-wasm';
import { SQLite适配器 } from '../../service/model/database/dialect';
import type { SQL执行者, 列值, 语句结果 } from '../../service/model/database/executor';

/**
 * 引擎把自己的锁当成别人的，从不回滚被杀时留下的日志，所以用预写日志；它没有共享内存，要先独占才开得了。
 * 每次提交都并回主文件、截掉旧的日志：删掉的内容哪里都不留，主文件也总是完整的。
 * 不等磁盘：怕的是进程被杀，不是断电。
 */
const 连接设置 = `
  pragma locking_mode = exclusive;
  pragma journal_mode = wal;
  pragma wal_autocheckpoint = 1;
  pragma journal_size_limit = 0;
  pragma synchronous = off;
  pragma secure_delete = on;
  pragma foreign_keys = on`;

/** 读出来的全在内存里，读的时候别人都等着。没有哪一页要看这么多。 */
const 一次最多读几个字 = 32 * 1024 * 1024;
/**
 * Only strings count, in UTF-16 units; numbers and blobs add nothing to the sum.
 */
const 字数 = (行: object): number =>
  Object.values(行).reduce((和, 值) => 和 + (typeof 值 === 'string' ? 值.length : 0), 0);

/** 磁盘上的一个 SQLite 文件。 */
class 文件执行者 implements SQL执行者 {
  private readonly 路径: string;
  private 库: InstanceType<typeof sqlite.Database> | undefined;

  constructor(路径: string) {
    this.路径 = 路径;
  }

  async 准备(): Promise<void> {
    // A repeated call must stop here, or it would remove the lock of its own open connection.
    if (this.库) return;
    if (this.路径 !== ':memory:') {
      mkdirSync(dirname(this.路径), { recursive: true });
      // 被杀掉的进程留下锁，之后每次打开都说“database is locked”。
      rmSync(`${this.路径}.lock`, { recursive: true, force: true });
    }
    this.库 = new sqlite.Database(this.路径);
    this.库.exec(连接设置);
  }

  async 执行(sql: string, 参数: readonly unknown[]): Promise<语句结果> {
    const 库 = this.打开着的();
    const rows: Record<string, 列值>[] = [];
    const 语句 = 库.prepare(sql);
    try {
      let 还能读 = 一次最多读几个字;
      for (const 行 of 语句.iterate([...参数] as 列值[])) {
        还能读 -= 字数(行);
        // Thrown before the row is stored, so the collected text stays within the limit.
        if (还能读 < 0) throw new Error('一次读出的太多');
        rows.push(行 as Record<string, 列值>);
      }
    } finally {
      // Also runs after the limit error, releasing the half-read statement so that later ones can
      // proceed.
      语句.finalize();
    }
    if (rows.length > 0) return { rows };
    // changes() belongs to the connection, so it is read before another statement can run. A
    // statement that returned rows reports no count.
    return { rows, 改动行数: Number(库.get('select changes() as 行数')?.行数) };
  }

  async 执行脚本(sql: string): Promise<void> {
    this.打开着的().exec(sql);
  }

  放弃(): void {
    this.库?.close();
    // Clearing the field makes later statements throw and lets 准备 open the database again.
    this.库 = undefined;
  }

  关闭(): void {
    this.放弃();
  }

  private 打开着的(): InstanceType<typeof sqlite.Database> {
    if (!this.库) throw new Error('数据库连接已关闭');
    return this.库;
  }
}

/**
 * 和页面里同一套表、同一套查询，只是放在磁盘上。
 * 一个文件只给一个进程：先占住端口，再打开它。
 */
export function 创建文件数据库适配器(路径: string): SQLite适配器 {
  return new SQLite适配器(new 文件执行者(路径));
}
