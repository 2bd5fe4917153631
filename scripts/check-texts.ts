import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { 原因词条 } from '../web/toolkit/texts/tables/reasons.ts';
import type { 词条表 } from '../web/toolkit/texts/tables/row.ts';
import { 列出源文件 } from './source-files.ts';

/** 文件夹里每个名叫“…词条”的导出都是一张表，不用另外登记。 */
const 表夹 = new URL('../web/toolkit/texts/tables/', import.meta.url);
const 各文件: Record<string, 词条表>[] = await Promise.all(readdirSync(表夹).map((名) => import(`${表夹}${名}`)));
const 各表 = new Map(各文件.flatMap((导出) => Object.entries(导出)).filter(([名]) => 名.endsWith('词条')));
各表.set('原因词条', 原因词条());

/** 每个按键取文案的函数查哪些表；键写成字面量的调用才查得了。 */
const 查表 = [
  { 函数: '翻译(?:固定文案|已登记原文)', 带上: '带上固定词条', 共用: ['原因词条', '固定词条'] },
  { 函数: '翻译项目(?:词条|数量|姓名|日期)', 带上: '带上项目词条', 共用: ['项目词条'] },
];
const 字面量 = /'((?:[^'\\\n]|\\.)*)'|"((?:[^"\\\n]|\\.)*)"/.source;

function 查表内容(表: 词条表): string[] {
  return Object.entries(表).flatMap(([键, [中文 = '', 英文 = '']]) => {
    if (!中文.trim() || !英文.trim()) return `Text "${键}" lacks a language`;
    if (中文 === 英文) return `Text "${键}" is the same in both languages`;
    return /\p{Script=Han}/u.test(英文) ? `Text "${键}" has Chinese in its English` : [];
  });
}

/** 造出这个函数的那个文件的内容：引它的地方，或者用它的文件自己。 */
function 读出处(文件: string, 代码: string, 函数名: string): string {
  const 路径 = new RegExp(`import \\{[^}]*${函数名}[^}]*\\} from '([^']+)'`).exec(代码)?.[1];
  if (!路径) return 代码;
  const 出处 = `${join(dirname(文件), 路径)}.ts`;
  return existsSync(出处) ? readFileSync(出处, 'utf8') : '';
}

function 查用到的键(文件: string): string[] {
  const 代码 = readFileSync(文件, 'utf8');
  return 查表.flatMap(({ 函数, 带上, 共用 }) =>
    [...代码.matchAll(new RegExp(`(${函数})\\(\\s*(?:${字面量})`, 'g'))].flatMap(([, 函数名 = '', 单引号, 双引号]) => {
      const 键 = (单引号 ?? 双引号 ?? '').replace(/\\n/g, '\n').replace(/\\(.)/g, '$1');
      const 有它的 = [...各表].filter(([, 表]) => Object.hasOwn(表, 键)).map(([名]) => 名);
      if (有它的.length === 0) return `${文件} uses the unknown text "${键}"`;
      const 带上的 = new RegExp(`${带上}\\(([^)]*)\\)`).exec(读出处(文件, 代码, 函数名))?.[1]?.split(/[\s,]+/) ?? [];
      if ([...共用, ...带上的].some((名) => 有它的.includes(名))) return [];
      return `${文件} uses the text "${键}", but its ${函数名} does not take along ${有它的.join(' or ')}`;
    }),
  );
}

/** 代码用到而没有登记或没有带上的键，以及缺一种语言的词条。 */
export function 查文案(): string[] {
  const 用到的 = 列出源文件(['web', 'pages']).flatMap(查用到的键);
  return [...new Set([...各表.values()].flatMap(查表内容)), ...用到的];
}
