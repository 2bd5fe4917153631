/*
 * Draws the project's pictures and sounds with one shared easel. With look as first argument it
 * renders a preview under .data/art; otherwise it runs the chosen families and writes their
 * products under public, touching only files whose content changed. The easel is put away even
 * when drawing throws.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { 画架 } from '../art/easel.ts';
import { 画家们 } from '../art/index.ts';

/**
 * npm run art                      全部重画
 * npm run art -- 绒豆 声音          只画这几族
 * npm run art -- 姿势/招手          只画一族里的这一张
 * npm run art -- 看 bowl 招手 56    不写文件，按显示大小摆在两种底色上
 */
const 参数 = process.argv.slice(2);
const 架 = new 画架();
try {
  if (参数[0] === 'look') await 看(参数.slice(1));
  else await 画(参数);
} finally {
  await 架.收起();
}

async function 看(参数: string[]): Promise<void> {
  const 宽 = 参数.find((项) => /^\d+$/.test(项));
  const 名们 = 参数.filter((项) => 项 !== 宽);
  // Names become the file name: bowl and 姿势/招手 give bowl+姿势-招手.png, cut to 60 characters before
  // the extension, or all.png without names.
  const 试看图 = `.data/art/${名们.join('+').replaceAll('/', '-').slice(0, 60) || 'all'}.png`;
  写入(试看图, await 架.画图('preview', '看', 名们, 宽 && Number(宽)));
  console.log(试看图);
}

async function 画(要画: string[]): Promise<void> {
  // Family names are checked before anything is drawn, so a typo in one argument leaves every file
  // untouched.
  const 未知 = 要画.filter((项) => !((项.split('/')[0] ?? '') in 画家们));
  if (未知.length > 0) {
    throw new Error(`No such family: ${未知.join(', ')}. There are: ${Object.keys(画家们).join(', ')}`);
  }
  for (const [名, 画一族] of Object.entries(画家们)) {
    const 整族 = 要画.length === 0 || 要画.includes(名);
    if (!整族 && !要画.some((项) => 项.startsWith(`${名}/`))) continue;
    const 开始 = Date.now();
    const 产物们 = await 画一族(架, (一张) => 整族 || 要画.includes(`${名}/${一张}`));
    if (产物们.length === 0) throw new Error(`No such picture in ${名}`);
    // The filter does the writing as well: it keeps the products for which 写入 reports a change.
    const 变了 = 产物们.filter(({ 路径, 内容 }) => 写入(join('public', 路径), 内容));
    console.log(`✓ ${名}: ${产物们.length} files, ${变了.length} changed, ${Date.now() - 开始} ms`);
  }
}

/** 内容没变就不动文件；返回有没有写。 */
function 写入(文件: string, 内容: string | Uint8Array): boolean {
  const 字节 = Buffer.from(内容);
  try {
    // A file that cannot be read, usually because it is new, lands in the catch, which makes its
    // folder before the write below.
    if (readFileSync(文件).equals(字节)) return false;
  } catch {
    mkdirSync(dirname(文件), { recursive: true });
  }
  writeFileSync(文件, 字节);
  return true;
}
