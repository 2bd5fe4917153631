import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { 列出素材, 素材族们, 素材路径 } from '../web/toolkit/assets/index.ts';
import { 列出源文件 } from './source-files.ts';

/** 每种文件最多多大（KB）；超过说明画得太大或压得不够。 */
const 上限: Record<string, number> = { '.svg': 12, '.png': 60, '.webp': 60, '.glb': 400, '.wav': 40, '.m4a': 200 };
const 画出来的目录 = ['images', 'models', 'sounds', 'music'];
const 文中路径 = /["'`/]((?:images|models|sounds|music)\/[\w./-]+\.\w+)["'`]/g;

const 列出 = (目录: string) =>
  existsSync(目录) ? readdirSync(目录, { recursive: true, encoding: 'utf8' }).map((名) => join(目录, 名)) : [];

/** 表里或代码里提到却没有的文件、没有人认领的文件、过大的文件。 */
export function 查素材(): string[] {
  const 表里 = 素材族们.flatMap((族) => 列出素材(族).map((名) => 素材路径(族, 名 as never)));
  const 文里 = 列出源文件(['web']).flatMap((文件) =>
    [...readFileSync(文件, 'utf8').matchAll(文中路径)].map((处) => 处[1] ?? ''),
  );
  const 要有 = new Set([...表里, ...文里]);
  const 现有 = 画出来的目录
    .flatMap((目录) => 列出(join('public', 目录)))
    .filter((文件) => statSync(文件).isFile())
    .map((文件) => 文件.slice('public/'.length));
  return [
    ...[...要有]
      .filter((路径) => !existsSync(join('public', 路径)))
      .map((路径) => `public/${路径} 不存在：npm run art`),
    ...现有.filter((路径) => !要有.has(路径)).map((路径) => `public/${路径} 不在素材表里`),
    ...现有
      .filter((路径) => statSync(join('public', 路径)).size > (上限[extname(路径)] ?? 0) * 1024)
      .map((路径) => `public/${路径} 太大：${extname(路径)} 最多 ${上限[extname(路径)] ?? 0} KB`),
  ];
}
