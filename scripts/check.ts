/*
 * Runs the type check, the style check and then this folder's own checks in turn. A failed one
 * does not stop the next; 失败 remembers it and decides the exit code at the end.
 */
import { spawnSync } from 'node:child_process';
import { 查素材 } from './check-assets.ts';
import { 查文档 } from './check-docs.ts';
import { 查引用 } from './check-imports.ts';
import { 查监听 } from './check-listeners.ts';
import { 查外观 } from './check-looks.ts';
import { 查文案 } from './check-texts.ts';
import { 查设计变量 } from './check-tokens.ts';

/** 不开浏览器的检查，几秒钟就完；提交前跑它，测试也先跑它。 */
const 命令们: [名称: string, 程序: string, 参数: string[]][] = [
  ['types', 'tsc', ['-b']],
  ['style', 'biome', ['check', '--error-on-warnings', '.']],
];
const 自查们: [名称: string, 查: () => string[]][] = [
  ['imports', 查引用],
  ['listeners', 查监听],
  ['design tokens', 查设计变量],
  ['looks', 查外观],
  ['texts', 查文案],
  ['assets', 查素材],
  ['docs', 查文档],
];

let 失败 = false;
for (const [名称, 程序, 参数] of 命令们) {
  // status is null when the program could not start or was ended by a signal, and that counts as
  // failed too.
  const { status } = spawnSync(`node_modules/.bin/${程序}`, 参数, { stdio: 'inherit' });
  console.log(`${status === 0 ? '✓' : '✗'} ${名称}`);
  失败 ||= status !== 0;
}
for (const [名称, 查] of 自查们) {
  const 问题们 = 查();
  for (const 问题 of 问题们) console.error(`  ${问题}`);
  console.log(`${问题们.length === 0 ? '✓' : '✗'} ${名称}`);
  失败 ||= 问题们.length > 0;
}
process.exit(失败 ? 1 : 0);
