import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { 画架 } from '../art/easel.ts';
import { 画家们 } from '../art/index.ts';

/** npm run art 全部重画；后面写名字只画那几族，比如 npm run art -- 五官。 */
const 要画 = process.argv.slice(2);
const 未知 = 要画.filter((名) => !(名 in 画家们));
if (未知.length > 0) {
  console.error(`没有这一族：${未知.join('、')}。可以写：${Object.keys(画家们).join('、')}`);
  process.exit(1);
}

const 架 = new 画架();
try {
  for (const [名, 画] of Object.entries(画家们)) {
    if (要画.length > 0 && !要画.includes(名)) continue;
    const 开始 = Date.now();
    const 产物们 = await 画(架);
    const 变了 = 产物们.filter(({ 路径, 内容 }) => 写入(join('public', 路径), 内容));
    console.log(`✓ ${名}：${产物们.length} 个文件，${变了.length} 个有变化，${Date.now() - 开始} 毫秒`);
  }
} finally {
  await 架.收起();
}

/** 内容没变就不动文件；返回有没有写。 */
function 写入(文件: string, 内容: string | Uint8Array): boolean {
  const 字节 = Buffer.from(内容);
  try {
    if (readFileSync(文件).equals(字节)) return false;
  } catch {
    mkdirSync(dirname(文件), { recursive: true });
  }
  writeFileSync(文件, 字节);
  return true;
}
