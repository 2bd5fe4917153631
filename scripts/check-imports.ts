import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parseSync } from 'vite';
import { 楼层们, 禁止往来 } from './floors.ts';
import { 列出源文件 } from './source-files.ts';

const 楼层 = (文件: string) => 楼层们.find(([前缀]) => `${文件}/`.startsWith(前缀))?.[1] ?? Number.POSITIVE_INFINITY;

/** 每一处违反楼层的引用；测试文件不算。 */
export function 查引用(): string[] {
  return 列出源文件(['web', 'service', 'pages', 'dev']).flatMap((文件) => {
    const { staticImports, staticExports } = parseSync(文件, readFileSync(文件, 'utf8')).module;
    const 目标们 = [
      ...staticImports.map((项) => 项.moduleRequest.value),
      ...staticExports.flatMap((项) => 项.entries.flatMap((入口) => 入口.moduleRequest?.value ?? [])),
    ];
    return [...new Set(目标们)]
      .filter((目标) => 目标.startsWith('.'))
      .map((目标) => join(dirname(文件), 目标))
      .filter(
        (目标) =>
          楼层(目标) > 楼层(文件) || 禁止往来.some(([谁, 用谁]) => 文件.startsWith(谁) && `${目标}/`.startsWith(用谁)),
      )
      .map((目标) => `${文件} must not import ${目标}`);
  });
}
