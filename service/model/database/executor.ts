/**
 * What the dialect and whoever runs the SQL agree on: plain column values, one result shape for
 * both kinds of statement, and a connection that is prepared before use.
 */
export type 列值 = string | number | bigint | Uint8Array | null;

/** 有列的语句给出行，没有列的语句给出改动行数。 */
export type 语句结果 = { rows: Record<string, 列值>[]; 改动行数?: number };

/** 真正运行 SQL 的一方：页面里是嵌套的工作线程，Node 里是一个文件。 */
export interface SQL执行者 {
  /** 打开数据库；已经打开时什么也不做。上次中途停掉的，在这里重新打开。 */
  准备(): Promise<void>;
  执行(sql: string, 参数: readonly unknown[]): Promise<语句结果>;
  /** 逐句执行，丢掉查询的行；出错之前的语句留下。 */
  执行脚本(sql: string): Promise<void>;
  /** 放弃当前连接和它没有提交的事务，下次准备时重新打开。 */
  放弃(): void;
  关闭(): void;
}
