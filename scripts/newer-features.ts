/*
 * Works out from the browser compatibility data which interfaces, members and selectors at least
 * one of the oldest supported browsers lacks, and writes copies of TypeScript's library types in
 * which those may be undefined. The lists are computed on import; the files are written only when
 * 写浏览器类型 is called.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import type { CompatData, Identifier } from '@mdn/browser-compat-data/types';
import { 最老的浏览器 } from './oldest-browsers.ts';

const 需要 = createRequire(import.meta.url);
const { api, css, javascript } = 需要('@mdn/browser-compat-data') as CompatData;
const 接口们: Identifier = { ...api, ...javascript.builtins };

/**
 * '≤37' is read as 37. A value without a number, such as false or undefined, becomes Infinity,
 * which means never.
 */
const 版本 = (值: string | false | undefined) => Number.parseFloat(String(值).replace('≤', '')) || Infinity;

const 太新 = (项: Identifier | undefined): boolean =>
  Object.entries(最老的浏览器).some(([名, 哪版]) => {
    const 支持 = 项?.__compat?.support[名 as keyof typeof 最老的浏览器];
    // A range counts if it needs no flag or prefix and covers the oldest version: for Chrome 105,
    // added in 100 and not removed counts, added in 110 does not. Missing data for a browser is
    // not taken as too new.
    const 那时有 = [支持 ?? []]
      .flat()
      .some((段) => !段.flags && !段.prefix && 版本(段.version_added) <= 哪版 && 哪版 < 版本(段.version_removed));
    return 支持 !== undefined && !那时有;
  });
const 挑太新的 = (组: Identifier | undefined) =>
  Object.keys(组 ?? {}).filter((名) => 名 !== '__compat' && 太新(组?.[名]));

/** 它们里至少有一种还没有的接口，和别的接口里还没有的成员；静态的成员，名字后面带着 `_static`。 */
export const 太新的接口 = 挑太新的(接口们);
export const 太新的成员 = Object.keys(接口们)
  .filter((接口) => !太新的接口.includes(接口))
  .flatMap((接口) => 挑太新的(接口们[接口]).map((成员): [接口: string, 成员: string] => [接口, 成员]));
/** `matches` 这些遇到不认识的选择器，会抛错。 */
export const 太新的选择器 = 挑太新的(css.selectors);

/** 太新的都变成“也许没有”：没先问一声就用，类型检查通不过。 */
function 改写类型(文本: string): string {
  const 新 = new Set([...太新的接口, ...太新的成员.map((项) => 项.join('.'))]);
  // 类型里的有些接口，浏览器里没有，它们的成员分在用到它们的接口里。
  const 用到它的 = new Map<string, string[]>();
  // From `interface A extends B, C {` this notes A under both B and C, so that members of a B
  // without data of its own are looked up as members of A.
  for (const [, 接口 = '', 用到的 = ''] of 文本.matchAll(/^interface (\w+) extends (.*) \{$/gm)) {
    for (const 名 of 用到的.split(', ')) 用到它的.set(名, [...(用到它的.get(名) ?? []), 接口]);
  }
  let 在: string[] = [];
  let 静态 = '';
  return 文本
    .split('\n')
    .flatMap((行) => {
      const [, 种类, 名 = ''] = /^(interface|declare var|declare function) (\w+)/.exec(行) ?? [];
      // 全局的函数从 window 上问，没有也不会抛错。
      if (种类 === 'declare function') return 新.has(`Window.${名}`) ? [] : 行;
      if (种类) {
        const 接口 = 名.replace(/^ReadonlyArray$/, 'Array');
        在 = 接口们[接口] ? [接口] : (用到它的.get(接口) ?? []);
        静态 = 种类 === 'interface' ? '' : '_static';
        // Only the variable changes: `declare var X: {` becomes `declare var X: undefined | {`,
        // while the interface X stays usable as a type.
        return 静态 && 新.has(接口) ? 行.replace(/: \{$/, ': undefined | {') : 行;
      }
      // Members are known by their indent of exactly four spaces; `foo(): void` becomes `foo?():
      // void`. 在 and 静态 come from the last heading passed, so the lines must be read in order.
      return 行.replace(/^( {4}(?:readonly )?(\w+))(?=[<(:])/, (原文, 头, 成员) =>
        在.some((接口) => 新.has(`${接口}.${成员}${静态}`)) ? `${头}?` : 原文,
      );
    })
    .join('\n');
}

/** 打开了 `libReplacement` 的 tsconfig，用这里写下的类型代替 TypeScript 自己的。 */
export function 写浏览器类型(): void {
  const 原来的 = dirname(需要.resolve(`@typescript/typescript-${process.platform}-${process.arch}/package.json`));
  for (const [库, 文件] of [
    ['dom', 'lib-dom/index.d.ts'],
    ['webworker', 'lib-webworker/index.d.ts'],
    ['es2023.array', 'lib-es2023/array.d.ts'],
  ] as const) {
    const 到 = join(原来的, '..', 文件);
    const 类型 = 改写类型(readFileSync(join(原来的, `lib/lib.${库}.d.ts`), 'utf8'));
    // A file that already has this content is left untouched.
    if (existsSync(到) && readFileSync(到, 'utf8') === 类型) continue;
    mkdirSync(dirname(到), { recursive: true });
    writeFileSync(到, 类型);
  }
}
