/*
 * Reads the static imports and re-exports of the listed source files and reports, as lines of
 * text, imports that climb to a higher floor, imports between forbidden areas, and rings of files
 * that import each other. Floors are judged on the plain joined paths; the ring search first needs
 * those paths turned into listed file names.
 */
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parseSync } from 'vite';
import { 楼层们, 禁止往来 } from './floors.ts';
import { 列出源文件 } from './source-files.ts';

/**
 * The added slash lets a folder import such as web/toolkit match the prefix web/toolkit/. A path
 * that no prefix matches gets Infinity, so a file with a floor may not import it.
 */
const 楼层 = (文件: string) => 楼层们.find(([前缀]) => `${文件}/`.startsWith(前缀))?.[1] ?? Number.POSITIVE_INFINITY;

/** 一个文件静态引入了本仓库的哪些文件；只引类型的也算。 */
function 引到的(文件: string): string[] {
  const { staticImports, staticExports } = parseSync(文件, readFileSync(文件, 'utf8')).module;
  const 目标们 = [
    ...staticImports.map((项) => 项.moduleRequest.value),
    ...staticExports.flatMap((项) => 项.entries.flatMap((入口) => 入口.moduleRequest?.value ?? [])),
  ];
  return [...new Set(目标们)].filter((目标) => 目标.startsWith('.')).map((目标) => join(dirname(文件), 目标));
}

/** 顺着引用走，又走回自己的每一圈。 */
export function 找圈(引用: Map<string, string[]>): string[][] {
  const 走完 = new Set<string>();
  const 圈们: string[][] = [];
  const 走 = (文件: string, 路: string[]): void => {
    const 见过 = 路.indexOf(文件);
    if (见过 >= 0) 圈们.push(路.slice(见过));
    // A file still on the path closes a ring: a → b → a gives [a, b]. A finished file is not
    // walked again, so a ring is not found once more from another start.
    if (见过 >= 0 || 走完.has(文件)) return;
    for (const 下一个 of 引用.get(文件) ?? []) 走(下一个, [...路, 文件]);
    走完.add(文件);
  };
  for (const 文件 of 引用.keys()) 走(文件, []);
  return 圈们;
}

/** 每一处违反楼层的引用，和每一圈引用；测试文件不算。 */
export function 查引用(): string[] {
  const 文件们 = 列出源文件(['web', 'service', 'pages', 'dev']);
  const 引用 = new Map(文件们.map((文件) => [文件, 引到的(文件)]));
  const 找文件 = (目标: string) => [目标, `${目标}.ts`, `${目标}/index.ts`].find((名) => 引用.has(名)) ?? 目标;
  const 越层 = [...引用].flatMap(([文件, 目标们]) =>
    目标们
      .filter(
        (目标) =>
          楼层(目标) > 楼层(文件) || 禁止往来.some(([谁, 用谁]) => 文件.startsWith(谁) && `${目标}/`.startsWith(用谁)),
      )
      .map((目标) => `${文件} must not import ${目标}`),
  );
  const 圈们 = 找圈(new Map([...引用].map(([文件, 目标们]) => [文件, 目标们.map(找文件)])));
  return [...越层, ...圈们.map((圈) => `These import each other in a circle: ${圈.join(' → ')}`)];
}
