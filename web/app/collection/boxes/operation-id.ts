/*
 * Stores one operation id per user and box, so repeated requests for the same box carry the same
 * id until it is dropped.
 */
import { v4 as 新编号 } from 'uuid';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';

const 编号键 = (用户id: string, 盒号: number) => `${用户键(每用户存储键.拆盒操作编号, 用户id)}:${盒号}`;
/** 有就是去开过这个盒子，还没看到揭晓：回答也许丢了，盒子也许已经开了。 */
export const 留着的编号 = (用户id: string, 盒号: number): string | undefined =>
  读取存储(编号键(用户id, 盒号)) ?? undefined;

/** 从第一次请求留到揭晓：回答丢了再问，得到的还是那一只。 */
export function 取操作编号(用户id: string, 盒号: number): string {
  const 键 = 编号键(用户id, 盒号);
  // The stored id wins; a new one is made only when none is left.
  const 编号 = 读取存储(键) ?? 新编号();
  写入存储(键, 编号);
  return 编号;
}

/** `编号` 已经不是留着的那个，就是下一个盒子的了：不动它。 */
export function 丢掉操作编号(用户id: string, 盒号: number, 编号: string | undefined): void {
  if (留着的编号(用户id, 盒号) === 编号) 写入存储(编号键(用户id, 盒号), null);
}
