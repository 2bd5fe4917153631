/*
 * Keeps per-user data in memory so that one call can drop it for a user. 每用户内存 registers each map
 * it makes in 全部, which 忘掉用户 walks, and 只做一次 stores its promises in one of those maps.
 */
import { 记到最后 } from '../../../service/framework/values';
import { 设置 } from '../settings';

const 全部: Map<string, unknown>[] = [];

/** 按用户编号记在内存里的东西；账号删掉时一起忘掉。 */
export function 每用户内存<值>(): Map<string, 值> {
  const 表 = new Map<string, 值>();
  全部.push(表);
  return 表;
}

const 做过的 = 每用户内存<Map<string, Promise<unknown>>>();

/** 同一个编号再来，等的是同一个结果；没做成的可以再做。不给编号，或者 `只照约定`，就照做。 */
export function 只做一次<结果>(用户id: string, 编号: string | undefined, 做: () => Promise<结果>): Promise<结果> {
  if (编号 === undefined || 设置.只照约定) return 做();
  const 各次 = 做过的.get(用户id) ?? new Map<string, Promise<unknown>>();
  做过的.set(用户id, 各次);
  // The promise itself is stored, so a second call that arrives while the first is still running
  // joins it.
  const 那一次 = 各次.get(编号) as Promise<结果> | undefined;
  if (那一次 !== undefined) return 那一次;
  const 这一次 = 做();
  void 这一次.catch(() => 各次.delete(编号));
  void 记到最后(各次, 编号, 这一次, 1000);
  return 这一次;
}

export function 忘掉用户(用户id: string): void {
  for (const 表 of 全部) 表.delete(用户id);
}
