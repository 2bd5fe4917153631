/*
 * Builds the browser's SQLite adapter around a new thread object, naming the database file after
 * the last segment of a path.
 */
import { 项目标识 } from '../../web/toolkit/contracts/identity';
import { SQLite适配器 } from '../model/database/dialect';
import { SQLite线程 } from './sqlite-thread';

/** 两个脚本放在同一个目录里。 */
export function 创建浏览器sqlite数据库适配器(
  文件名: string,
  线程地址: string | URL = new URL('local-sqlite-worker.js', self.location.href),
): SQLite适配器 {
  return new SQLite适配器(new SQLite线程(文件名, 线程地址));
}

export function 数据库文件名(路径: string): string {
  const 末段 = 路径.split(/[/\\]/).at(-1);
  // A path that is empty or ends in a slash leaves an empty last segment.
  if (!末段) throw new Error('无法从数据库路径获得文件名');
  return `${项目标识}-${末段}`;
}

export function 创建sqlite数据库适配器(路径: string): SQLite适配器 {
  return 创建浏览器sqlite数据库适配器(数据库文件名(路径));
}
