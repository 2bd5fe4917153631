/*
 * Runs three checks before building: any problem is printed and ends the process with code 1, so
 * Vite starts only on an empty list.
 */
import { build } from 'vite';
import { 查素材 } from './check-assets.ts';
import { 查文案 } from './check-texts.ts';
import { 查设计变量 } from './check-tokens.ts';

// 缺了的文案、设计变量和图不妨碍打包，要到用户眼前才露出来。
const 问题们 = [...查文案(), ...查设计变量(), ...查素材()];
if (问题们.length > 0) {
  console.error(问题们.join('\n'));
  process.exit(1);
}
await build({ mode: process.env.NODE_ENV || 'production' });
