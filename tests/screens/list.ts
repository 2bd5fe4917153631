/*
 * Finds screen states by name among the area directories, importing an area's module when a name
 * points to it. Areas are checked against the disk before the import, and a name that matches
 * nothing throws with the choices listed.
 */
import { existsSync, readdirSync } from 'node:fs';
import type { 画面状态, 画面表 } from './state.ts';

const 测试目录 = new URL('../', import.meta.url);

/** 有 `tests/<区域>/screens.ts` 的区域。 */
export const 列出区域 = (): string[] =>
  readdirSync(测试目录).filter((名) => existsSync(new URL(`${名}/screens.ts`, 测试目录)));

/** 名字是 `区域` 或 `区域/状态`，结尾可以有 `*`；不给名字就是全部。只载入点到的区域。 */
export async function 找画面(...名字们: string[]): Promise<[名: string, 状态: 画面状态][]> {
  const 区域们 = 列出区域();
  const 找到的 = new Map<string, 画面状态>();
  for (const 名字 of 名字们.length > 0 ? 名字们 : 区域们) {
    // `shelf/no*` keeps states starting with `no`; bare `shelf` becomes `*`, whose empty prefix
    // matches all.
    const [区域 = '', 要的 = '*'] = 名字.split('/');
    if (!区域们.includes(区域)) throw new Error(`No such area: ${区域}. There are: ${区域们.join(', ')}`);
    const { 画面们 } = (await import(new URL(`${区域}/screens.ts`, 测试目录).href)) as { 画面们: 画面表 };
    const 对上的 = Object.entries(画面们).filter(([名]) =>
      要的.endsWith('*') ? 名.startsWith(要的.slice(0, -1)) : 名 === 要的,
    );
    if (对上的.length === 0) throw new Error(`${区域} has no ${要的}. It has: ${Object.keys(画面们).join(', ')}`);
    // Overlapping names yield one entry, since the Map is keyed by area and state.
    for (const [名, 状态] of 对上的) 找到的.set(`${区域}/${名}`, 状态);
  }
  return [...找到的];
}
