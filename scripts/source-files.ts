import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** 几个目录里的源文件；测试不算。 */
export const 列出源文件 = (目录们: readonly string[], 种类 = /\.ts$/): string[] =>
  目录们.flatMap((目录) =>
    readdirSync(目录, { recursive: true, encoding: 'utf8' })
      .filter((名) => 种类.test(名) && !名.endsWith('.test.ts'))
      .map((名) => join(目录, 名)),
  );
