/*
 * Compares the custom properties read through var() or getPropertyValue() with the token table and
 * with the names set in the same folder, and reports those found in neither.
 */
import { readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { 设计变量 } from '../web/toolkit/look/tokens.ts';
import { 列出源文件 } from './source-files.ts';

const 名称 = '--[\\w\\u4e00-\\u9fff-]+';
/** 拼出来的名字（后面紧跟 ${）查不了，放过。 */
const 读取处 = new RegExp(`(?:var\\(\\s*|getPropertyValue\\(\\s*['"\`])(${名称})(?![\\w\\u4e00-\\u9fff-]|\\$\\{)`, 'g');
const 任何提到 = new RegExp(名称, 'g');

function 找出(文本: string): { 读: string[]; 写: string[] } {
  const 读 = [...文本.matchAll(读取处)].map(([, 名]) => 名 ?? '');
  // Reads are cut out before the rest is searched; otherwise each read would count as its own
  // declaration. Any other mention counts as setting the name.
  return { 读, 写: 文本.replace(读取处, '').match(任何提到) ?? [] };
}

/** 用到却没有人声明的设计变量：表里没有，同一个目录也没有自己设置它。 */
export function 查设计变量(): string[] {
  const 文件们 = 列出源文件(['web', 'pages'], /\.(ts|html|css)$/).map((文件) => ({
    文件,
    ...找出(readFileSync(文件, 'utf8')),
  }));
  const 本地 = new Set(文件们.flatMap(({ 文件, 写 }) => 写.map((名) => `${dirname(文件)} ${名}`)));
  return 文件们.flatMap(({ 文件, 读 }) =>
    [...new Set(读)]
      .filter((名) => !(名 in 设计变量) && !本地.has(`${dirname(文件)} ${名}`))
      .map((名) => `${文件} uses the undeclared ${名}`),
  );
}
