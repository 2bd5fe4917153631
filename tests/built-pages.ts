/*
 * Lets the journeys share one build of a kind. The setup hands out a temporary folder and deletes
 * it at the end. Whoever creates the subfolder first starts the build in a new Node process; all
 * callers then wait for the result file beside it.
 */
import { execFile } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as 等 } from 'node:timers/promises';
import type { TestProject } from 'vitest/node';
import type { 构建种类 } from './site.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    /** 每种构建在它下面有一个同名的文件夹。 */
    构建目录: string;
  }
}

export default function 准备构建目录(项目: TestProject): () => void {
  const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-journeys-'));
  项目.provide('构建目录', 目录);
  return () => rmSync(目录, { recursive: true, force: true });
}

/** 每种构建只做一次，而且有人要才做：先建成文件夹的去构建，别的旅程等它的结果。 */
export async function 要构建(总目录: string, 种类: 构建种类 | '替身'): Promise<string> {
  const 目录 = join(总目录, 种类);
  const 结果 = `${目录}.result`;
  if (抢到(目录)) {
    const 做 = 种类 === '替身' ? '备好替身(' : `构建页面('${种类}', `;
    // After -e, argv[1] is the first extra argument, here the folder.
    const 脚本 = `import('./tests/site.ts').then((站) => 站.${做}process.argv[1]))`;
    execFile(process.execPath, ['--import', 'tsx', '-e', 脚本, 目录], (错误) => {
      // Written under another name and then renamed, so a waiting reader never finds half a
      // message. Empty text means success.
      writeFileSync(`${结果}.part`, 错误?.message ?? '');
      renameSync(`${结果}.part`, 结果);
    });
  }
  while (!existsSync(结果)) await 等(100);
  const 错误 = readFileSync(结果, 'utf8');
  if (错误) throw new Error(`${种类} 没有构建成：${错误}`);
  return 目录;
}

function 抢到(目录: string): boolean {
  try {
    // mkdir either makes the folder or fails with EEXIST, so two callers cannot both win.
    mkdirSync(目录);
    return true;
  } catch (错误) {
    if ((错误 as NodeJS.ErrnoException).code === 'EEXIST') return false;
    throw 错误;
  }
}
