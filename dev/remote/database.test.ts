/*
 * Checks the database adapter's behaviour: a process killed during a commit, deleted text in the
 * raw bytes, backups of an open database and the read limit. File tests each work in their own
 * temporary directory, and the read limit is tested in memory.
 */
import { execFile } from 'node:child_process';
import { copyFileSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, onTestFinished, test } from 'vitest';
import { 创建文件数据库适配器 } from './database';

function 新目录(): string {
  const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-file-'));
  onTestFinished(() => rmSync(目录, { recursive: true }));
  return 目录;
}

/**
 * Vitest runs these hooks in reverse order, so the connection closes before 新目录 removes the files.
 */
async function 打开(路径: string) {
  const { 执行者 } = 创建文件数据库适配器(路径);
  await 执行者.准备();
  onTestFinished(() => 执行者.关闭());
  return async (sql: string, ...参数: string[]) => (await 执行者.执行(sql, 参数)).rows;
}

/** 第一次提交数出一共写几次盘；第二次写到那个比例时杀掉自己。 */
const 写到被杀 = `
  const fs = require('node:fs');
  const [模块, 路径, 比例] = process.argv.slice(1);
  const { 执行者 } = require(模块).创建文件数据库适配器(路径);
  (async () => {
    await 执行者.准备();
    await 执行者.执行脚本(\`
      create table 行 (轮, 内容);
      create index 按轮 on 行 (轮);
      insert into 行 with recursive 数(n) as (select 1 union all select n + 1 from 数 where n < 100)
      select 0, randomblob(3000) from 数\`);
    let [次数, 死在] = [0, Infinity];
    const 写 = fs.writeSync;
    fs.writeSync = (...参数) => (++次数 >= 死在 ? process.kill(process.pid, 'SIGKILL') : 写(...参数));
    await 执行者.执行脚本('update 行 set 轮 = 1');
    死在 = 次数 * (1 + Number(比例));
    await 执行者.执行脚本('update 行 set 轮 = 2');
  })();
`;

// If the first update takes 10 writes, 0.3 sets the limit to 13: writes 11 and 12 go through, and
// the process dies in place of write 13.
test.each([0.3, 0.9])('提交写到 %s 时被杀：文件完好，答应过的都在，事务不留一半', async (比例) => {
  const 路径 = join(新目录(), 'killed.db');
  const 模块 = join(import.meta.dirname, 'database.ts');
  const 参数 = ['--require', 'tsx/cjs', '--input-type=commonjs', '--eval', 写到被杀, 模块, 路径, String(比例)];
  // A rejection with empty stderr points to the kill, since a script error would have printed
  // something.
  await expect(promisify(execFile)(process.execPath, 参数)).rejects.toMatchObject({ stderr: '' });
  const 查 = await 打开(路径);
  await expect(查('pragma integrity_check')).resolves.toEqual([{ integrity_check: 'ok' }]);
  // not indexed forces a read of the table itself. Round 1 was confirmed, so 0 is not allowed,
  // while 2 is valid if the commit had already taken effect. A half-applied update would show two
  // groups.
  await expect(查('select 轮, count(*) as 行数 from 行 not indexed group by 轮')).resolves.toEqual([
    { 轮: expect.toBeOneOf([1, 2]), 行数: 100 },
  ]);
});

test('删掉的话在哪个文件里都读不出；开着也能压缩和备份', async () => {
  const 目录 = 新目录();
  const 路径 = join(目录, 'open.db');
  const 查 = await 打开(路径);
  // Searches the raw bytes of every file in the directory, including any the engine keeps beside
  // the database.
  const 还读得出 = () =>
    readdirSync(目录, { withFileTypes: true }).some(
      (项) => 项.isFile() && readFileSync(join(目录, 项.name)).includes('私密的话'),
    );
  await 查('create table 笔记 (内容)');
  // 写进去的那次提交比删掉的那次大得多，旧的日志不会碰巧被盖住。
  await 查('insert into 笔记 values (?), (zeroblob(300000)), (?)', '留下', '私密的话'.repeat(2000));
  // Proves the search can find the text, so the false after the delete means something.
  expect(还读得出()).toBe(true);
  await 查('delete from 笔记 where 内容 like ?', '私密%');
  expect(还读得出()).toBe(false);

  await 查('delete from 笔记 where 内容 != ?', '留下');
  // The large blob is already deleted, but its free pages still count towards the size until
  // vacuum releases them.
  const 之前 = statSync(路径).size;
  await 查('vacuum');
  expect(statSync(路径).size).toBeLessThan(之前 / 10);

  await 查('insert into 笔记 values (?)', '刚写的');
  await 查('vacuum into ?', join(目录, 'exported.db'));
  // A plain copy of the main file is enough because each commit has already been merged into it.
  copyFileSync(路径, join(目录, 'copied.db'));
  for (const 备份 of ['exported.db', 'copied.db']) {
    const 查备份 = await 打开(join(目录, 备份));
    await expect(查备份('select 内容 from 笔记')).resolves.toEqual([{ 内容: '留下' }, { 内容: '刚写的' }]);
  }
});

test('一次读不出太多，读到一半停下也不妨碍后面的', async () => {
  const 查 = await 打开(':memory:');
  // Five rows of 8000000 characters make 40000000, above the limit of 33554432, and the fifth row
  // is the one that crosses it.
  const 四十兆 = `with recursive 数(n) as (select 1 union all select n + 1 from 数 where n < 5)
    select printf('%.*c', 8000000, 'x') from 数`;
  await expect(查(四十兆)).rejects.toThrow('一次读出的太多');
  // Runs on the same connection, so it would notice a statement left open by the error.
  expect(await 查('select 1 as n')).toEqual([{ n: 1 }]);
});
