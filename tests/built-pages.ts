import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';
import { 构建种类们, 构建页面 } from './site.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    /** 每种构建在它下面有一个同名的文件夹。 */
    构建目录: string;
  }
}

/** 每种构建只做一次，供所有旅程使用。 */
export default async function 准备构建好的页面(项目: TestProject): Promise<() => void> {
  const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-journeys-'));
  for (const 种类 of 构建种类们) await 构建页面(种类, join(目录, 种类));
  项目.provide('构建目录', 目录);
  return () => rmSync(目录, { recursive: true, force: true });
}
