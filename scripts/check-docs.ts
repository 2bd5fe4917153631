/*
 * Looks in the README and the docs for backquoted files and folders that no longer exist, and
 * returns one message with document and line for each.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const 目录们 = ['art', 'bench', 'dev', 'docs', 'pages', 'public', 'scripts', 'service', 'tests', 'web'];
const 文档们 = [
  'README.md',
  ...readdirSync('docs')
    .filter((名) => 名.endsWith('.md'))
    .map((名) => join('docs', 名)),
];
/** 反引号里的文件，或者以斜线结尾的文件夹；`<名字>` 和 `*` 可以是任何东西。 */
const 文件或文件夹 = /`([\w./*<> -]+(?:\.(?:ts|mjs|html|md)|\/))`/g;
/** 构建或运行时才有的，和只用来举例的。 */
const 不查 = /^(dist|node_modules|\.data|\/|x\.)|^screens\//;

/** 文档说的文件搬走了。只写路径的后半截也行，只要有文件以它结尾。 */
export function 查文档(): string[] {
  // Each path gets a leading slash, and folders a trailing one, so a name matches only from the
  // start of a path segment.
  const 现有 = 目录们
    .flatMap((目录) => readdirSync(目录, { recursive: true, withFileTypes: true }))
    .map((项) => `/${join(项.parentPath, 项.name)}${项.isDirectory() ? '/' : ''}`);
  const 全部 = [...目录们.map((目录) => `/${目录}/`), ...现有].join('\n');
  // Matches the end of any listed path: log.ts fits /web/admin/log/log.ts but not
  // /subjects/skin-log.ts. A placeholder stands for one or more characters, slashes included.
  const 有 = (路径: string) =>
    new RegExp(`/${路径.replaceAll('.', '\\.').replace(/<[^>]*>|\*/g, '[^\\n]+')}$`, 'm').test(全部);
  return 文档们.flatMap((文档) =>
    readFileSync(文档, 'utf8')
      .split('\n')
      .flatMap((行, 序) =>
        [...行.matchAll(文件或文件夹)]
          .map(([, 路径 = '']) => 路径)
          .filter((路径) => !不查.test(路径) && !有(路径))
          .map((路径) => `${文档}:${序 + 1} names ${路径}, which is not there`),
      ),
  );
}
