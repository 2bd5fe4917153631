/*
 * Gathers the API contracts by importing the contract folder's modules and keeping exports that
 * carry both 路径 and 正文, so a new file is picked up without being registered.
 */
import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';

const 契约目录 = fileURLToPath(new URL('../../../web/toolkit/contracts/api/', import.meta.url));

/** 每一份契约，新写的也在内。 */
export async function 读出契约们(): Promise<[名: string, 约: 契约][]> {
  const 文件们 = readdirSync(契约目录).filter((名) => /^[a-z-]+\.ts$/.test(名));
  const 模块们: Record<string, 契约>[] = await Promise.all(文件们.map((名) => import(契约目录 + 名)));
  return 模块们
    .flatMap((模块) => Object.entries(模块))
    .filter(([, 值]) => typeof 值 === 'object' && '路径' in 值 && '正文' in 值);
}
