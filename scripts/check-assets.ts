/*
 * Compares the asset tables and the paths quoted in the web sources with the files under public.
 * It reports files that are missing, files nobody mentions, single files over their limit and
 * groups of families that are too large together. Every finding is a line of text, and an empty
 * list means all is well.
 */
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { 列出玩偶文件 } from '../web/toolkit/assets/collectibles.ts';
import { 列出素材, 素材族们, type 素材族名, 素材路径 } from '../web/toolkit/assets/index.ts';
import { 列出源文件 } from './source-files.ts';

/** 玩偶的文件不在总表里，是从目录推出来的。 */
const 玩偶文件 = 列出玩偶文件();
type 玩偶族名 = keyof typeof 玩偶文件;
type 族名 = 素材族名 | 玩偶族名;
const 全部族 = [...素材族们, ...(Object.keys(玩偶文件) as 玩偶族名[])];

/** 每种文件最多多大（KB）；超过说明画得太大或压得不够。 */
const 上限: Record<string, number> = { '.svg': 12, '.png': 60, '.webp': 60, '.glb': 160, '.wav': 40, '.m4a': 200 };
/** 另有上限的族：每个文件最多多大（KB）。 */
const 族上限: Partial<Record<族名, number>> = {
  装扮模型: 100,
  剪影: 10,
  展柜: 200,
  小窝房间: 250,
  装饰: 20,
  食物: 10,
};
/** 几族加起来最多多大（KB）。 */
const 合计上限: [族们: 族名[], 上限: number][] = [
  [['玩偶模型', '装扮模型'], 11_000],
  [['玩偶卡', '卡背'], 5000],
  [['小窝房间', '小窝点击图', '光环', '小窝', '装饰'], 700],
  [['展柜', '展柜灯光', '展柜遮盖', '展厅'], 2500],
  [['食物'], 500],
];
const 画出来的目录 = ['images', 'models', 'sounds', 'music'];
/**
 * Matches only complete quoted paths; one assembled with a placeholder is not recognised, so such
 * files must be covered by the tables.
 */
const 文中路径 = /["'`/]((?:images|models|sounds|music)\/[\w./-]+\.\w+)["'`]/g;

/**
 * A folder that does not exist counts as empty instead of throwing.
 */
const 列出 = (目录: string) =>
  existsSync(目录) ? readdirSync(目录, { recursive: true, encoding: 'utf8' }).map((名) => join(目录, 名)) : [];

const 是玩偶族 = (族: 族名): 族 is 玩偶族名 => 族 in 玩偶文件;
const 族里的 = (族: 族名) => (是玩偶族(族) ? 玩偶文件[族] : 列出素材(族).map((名) => 素材路径(族, 名 as never)));
/**
 * In KB. A missing file counts as 0, so the totals can still be computed while its absence is
 * reported separately.
 */
const 大小 = (路径: string) => (statSync(join('public', 路径), { throwIfNoEntry: false })?.size ?? 0) / 1024;

/** 表里或代码里提到却没有的文件、没有人认领的文件、过大的文件。 */
export function 查素材(): string[] {
  const 表里 = 全部族.flatMap(族里的);
  const 另定的 = new Map(全部族.flatMap((族) => 族里的(族).map((路径) => [路径, 族上限[族]] as const)));
  // The family limit comes first, then the one for the extension: a .png in 剪影 may have 10 KB, not
  // 60. An unlisted extension gets 0, so any file of that kind with content is reported.
  const 最多 = (路径: string) => 另定的.get(路径) ?? 上限[extname(路径)] ?? 0;
  const 文里 = 列出源文件(['web']).flatMap((文件) =>
    [...readFileSync(文件, 'utf8').matchAll(文中路径)].map((处) => 处[1] ?? ''),
  );
  const 要有 = new Set([...表里, ...文里]);
  // The public/ prefix is cut off so that these paths compare equal to those in the tables.
  const 现有 = 画出来的目录
    .flatMap((目录) => 列出(join('public', 目录)))
    .filter((文件) => statSync(文件).isFile())
    .map((文件) => 文件.slice('public/'.length));
  return [
    ...[...要有]
      .filter((路径) => !existsSync(join('public', 路径)))
      .map((路径) => `public/${路径} is missing: npm run art`),
    ...现有.filter((路径) => !要有.has(路径)).map((路径) => `public/${路径} is not in the asset table`),
    ...现有
      .filter((路径) => 大小(路径) > 最多(路径))
      .map((路径) => `public/${路径} is too large: at most ${最多(路径)} KB`),
    ...合计上限
      .filter(([族们, 限]) => 族们.flatMap(族里的).reduce((和, 路径) => 和 + 大小(路径), 0) > 限)
      .map(([族们, 限]) => `${族们.join(', ')} are too large together: at most ${限} KB`),
  ];
}
