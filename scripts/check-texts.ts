/*
 * Checks the text tables against the code that uses them. The tables are loaded when this module
 * is imported; the calls are then searched in two ways, by regular expression for keys written as
 * literals, and through the syntax view from 读源码 for unused rows, repeated pairs and Chinese
 * without English. 查文案 joins the results into one list of problem lines.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { 固定词条 } from '../web/toolkit/texts/tables/general.ts';
import { 前缀英文, 原因词条 } from '../web/toolkit/texts/tables/reasons.ts';
import { 两种语言, type 词条表 } from '../web/toolkit/texts/tables/row.ts';
import { 找只有中文的 } from './bare-chinese.ts';
import { 列出源文件 } from './source-files.ts';
import { 名字 } from './syntax.ts';
import { 写的字, 没分语言的字, 读源码 } from './written-texts.ts';

/** 文件夹里每个名叫“…词条”的导出都是一张表，不用另外登记。 */
const 表夹 = new URL('../web/toolkit/texts/tables/', import.meta.url);
/**
 * Each entry of the folder is imported and run, so it may hold nothing but importable modules.
 */
const 各文件: Record<string, 词条表>[] = await Promise.all(readdirSync(表夹).map((名) => import(`${表夹}${名}`)));
const 各表 = new Map(各文件.flatMap((导出) => Object.entries(导出)).filter(([名]) => 名.endsWith('词条')));

/** 每个按键取文案的函数查哪些表；键写成字面量的调用才查得了。 */
const 查表 = [
  { 函数: '翻译(?:固定文案|已登记原文)', 带上: '带上固定词条', 共用: ['原因词条', '固定词条'] },
  { 函数: '翻译项目(?:词条|数量|姓名|日期)', 带上: '带上项目词条', 共用: ['项目词条'] },
];
const 字面量 = /'((?:[^'\\\n]|\\.)*)'|"((?:[^"\\\n]|\\.)*)"/.source;

/**
 * Each row gives at most one problem, the first that applies, so a row without English is not also
 * called the same in both languages.
 */
function 查表内容(表: 词条表): string[] {
  return Object.entries(表).flatMap(([键, 行]) => {
    const [中文, 英文] = 两种语言(键, 行);
    if (!中文.trim() || !英文.trim()) return `Text "${键}" lacks a language`;
    if (中文 === 英文) return `Text "${键}" is the same in both languages`;
    return /\p{Script=Han}/u.test(英文) ? `Text "${键}" has Chinese in its English` : [];
  });
}

/** 造出这个函数的那个文件的内容：引它的地方，或者用它的文件自己。 */
function 读出处(文件: string, 代码: string, 函数名: string): string {
  const 路径 = new RegExp(`import \\{[^}]*${函数名}(?! as)[^}]*\\} from '([^']+)'`).exec(代码)?.[1];
  if (!路径) return 代码;
  // Without such a file the empty text means that the function takes no further tables along.
  const 出处 = `${join(dirname(文件), 路径)}.ts`;
  return existsSync(出处) ? readFileSync(出处, 'utf8') : '';
}

function 查用到的键(文件: string, 代码: string): string[] {
  return 查表.flatMap(({ 函数, 带上, 共用 }) =>
    [...代码.matchAll(new RegExp(`(${函数})\\(\\s*(?:${字面量})`, 'g'))].flatMap(([, 函数名 = '', 单引号, 双引号]) => {
      // The key is compared as a value, so its escapes are undone: 'it\'s' becomes it's, and \n
      // becomes a line break before the other backslashes are dropped.
      const 键 = (单引号 ?? 双引号 ?? '').replace(/\\n/g, '\n').replace(/\\(.)/g, '$1');
      const 有它的 = [...各表].filter(([, 表]) => Object.hasOwn(表, 键)).map(([名]) => 名);
      if (有它的.length === 0) return `${文件} uses the unknown text "${键}"`;
      // From 带上固定词条(甲词条, 乙词条) in the file that makes the function, this takes the names 甲词条 and
      // 乙词条. The key must be in one of them or in a shared table.
      const 带上的 = new RegExp(`${带上}\\(([^)]*)\\)`).exec(读出处(文件, 代码, 函数名))?.[1]?.split(/[\s,]+/) ?? [];
      if ([...共用, ...带上的].some((名) => 有它的.includes(名))) return [];
      return `${文件} uses the text "${键}", but its ${函数名} does not take along ${有它的.join(' or ')}`;
    }),
  );
}

/**
 * 没有人用的行。键整个写在代码里才算用到；写在一对“中文、英文”里的不算，那是页面自己又写了一遍。
 * 拼出来的键凭写死的开头认，整张表拿去用的（Object.keys）行行都算。
 */
export function 查没人用的行(表们: ReadonlyMap<string, 词条表>, { 文件们 }: ReturnType<typeof 读源码>): string[] {
  const 写着的 = new Set([...文件们.values()].flatMap(没分语言的字).map((点) => 写的字(点) || 名字(点)));
  // `保存${几}` gives the start 保存, which marks each row beginning with it as used. A start of one
  // Chinese character is ignored.
  const 开头们 = [...写着的].flatMap((字) => /^(\p{Script=Han}{2,})¤/u.exec(字)?.[1] ?? []);
  const 整张用的 = new Set([...文件们.values()].flatMap(({ 整张用的 }) => 整张用的));
  return [...表们].flatMap(([名, 表]) =>
    Object.keys(整张用的.has(名) ? {} : 表)
      .filter((键) => !写着的.has(键) && !开头们.some((开头) => 键.startsWith(开头)))
      .map((键) => `Nothing uses the text "${键}" of ${名}`),
  );
}

/** 手机应用里，一对“中文、英文”只写在一个文件里，也不和处处看得见的表重复；标点不算。 */
export function 查写了两遍的({ 调用们 }: ReturnType<typeof 读源码>, 处处看得见: 词条表): string[] {
  const 各处 = new Map<string, Set<string>>();
  for (const { 点, 在 } of 调用们.get('双语') ?? []) {
    const [中文 = '', 英文 = ''] = 点.arguments.map(写的字);
    if (!英文 || !/\p{L}/u.test(中文) || !在.文件.startsWith('web/app/')) continue;
    const 对 = `"${中文}" / "${英文}"`;
    // A pair that the shared table translates alike begins with one entry, so its first use in the
    // app already makes two and is reported; any other pair needs two files.
    const 有的 = 各处.get(对) ?? new Set(两种语言(中文, 处处看得见[中文] ?? '')[1] === 英文 ? ['a shared table'] : []);
    各处.set(对, 有的.add(在.文件));
  }
  return [...各处].flatMap(([对, 文件们]) => (文件们.size > 1 ? `${对} stands in ${[...文件们].join(' and ')}` : []));
}

const 读代码 = (目录们: string[]) =>
  Object.fromEntries(列出源文件(目录们).map((文件) => [文件, readFileSync(文件, 'utf8')]));

/** 代码用到而没有登记或没有带上的键，缺一种语言的和没人用的词条，只有中文的页面文字。 */
export function 查文案(): string[] {
  const 页面 = 读代码(['web', 'pages']);
  // The table files are left out, or the key of a row would count as its own use.
  const 语法 = 读源码(Object.fromEntries(Object.entries(页面).filter(([文件]) => !文件.includes('/texts/tables/'))));
  // 原因是服务说的，页面只管翻译。
  const 服务说的 = Object.values(读代码(['service', 'dev'])).join('\n');
  // A reason that appears in the code of the service or of dev counts as used. The shortened table
  // replaces 原因词条 only in a copy of 各表, for the unused check.
  const 没人说的原因 = Object.fromEntries(Object.entries(原因词条).filter(([原因]) => !服务说的.includes(原因)));
  const 登记过 = (文字: string) =>
    [...各表.values()].some((表) => Object.hasOwn(表, 文字)) || 前缀英文.some(([前缀]) => 文字.startsWith(前缀));
  return [
    ...new Set([...各表.values()].flatMap(查表内容)),
    ...Object.entries(页面).flatMap(([文件, 代码]) => 查用到的键(文件, 代码)),
    ...查写了两遍的(语法, 固定词条),
    ...查没人用的行(new Map(各表).set('原因词条', 没人说的原因), 语法),
    ...找只有中文的(语法, 登记过).map(({ 文件, 文字 }) => `${文件} shows "${文字}" in Chinese only`),
  ];
}
