import { readFileSync } from 'node:fs';
import { 全部固定词条, 项目词条 } from '../web/toolkit/texts/tables/index.ts';
import { 列出源文件 } from './source-files.ts';

/** 每个按键取文案的函数查哪张表；键写成字面量的调用才查得了。 */
const 查表: [函数: string, 表: object][] = [
  ['翻译(?:固定文案|已登记原文)', 全部固定词条],
  ['翻译项目(?:词条|数量|姓名|日期)', 项目词条],
];
const 字面量 = /'((?:[^'\\\n]|\\.)*)'|"((?:[^"\\\n]|\\.)*)"/.source;

function 查表内容(表: Record<string, readonly string[]>): string[] {
  return Object.entries(表).flatMap(([键, [中文 = '', 英文 = '']]) => {
    if (!中文.trim() || !英文.trim()) return `词条“${键}”缺少一种语言`;
    if (中文 === 英文) return `词条“${键}”两种语言相同`;
    return /\p{Script=Han}/u.test(英文) ? `词条“${键}”的英文里有中文` : [];
  });
}

function 查用到的键(文件: string): string[] {
  const 代码 = readFileSync(文件, 'utf8');
  return 查表.flatMap(([函数, 表]) =>
    [...代码.matchAll(new RegExp(`${函数}\\(\\s*(?:${字面量})`, 'g'))]
      .map(([, 单引号, 双引号]) => (单引号 ?? 双引号 ?? '').replace(/\\n/g, '\n').replace(/\\(.)/g, '$1'))
      .filter((键) => !Object.hasOwn(表, 键))
      .map((键) => `${文件} 用了没有登记的文案“${键}”`),
  );
}

/** 代码用到而没有登记的键，以及缺一种语言的词条。 */
export function 查文案(): string[] {
  const 用到的 = 列出源文件(['web', 'pages']).flatMap(查用到的键);
  return [...查表内容(全部固定词条), ...查表内容(项目词条), ...用到的];
}
