/*
 * Keeps one random secret per role in the .data folder, creating it on first request and reading
 * it back afterwards. Creation writes a temporary file and hard-links it into place, so processes
 * that race all read the same value.
 */
import { randomBytes, randomUUID } from 'node:crypto';
import { existsSync, linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

/** 页面的那把编进线程的脚本，谁都读得到，所以服务不能也用它。 */
const 密钥文件 = { 页面: 'page-signing-key', 服务: 'signing-key' };

/** 登录令牌的签名密钥：每台机器随机生成一次，不进仓库；换掉它，所有人都要重新登录。 */
export function 读取签名密钥(谁的: keyof typeof 密钥文件): string {
  const 文件 = fileURLToPath(new URL(`../.data/${密钥文件[谁的]}`, import.meta.url));
  if (!existsSync(文件)) {
    mkdirSync(dirname(文件), { recursive: true });
    // 几个进程同时第一次启动：先放好的算数，而且谁也读不到写了一半的。
    const 写好的 = `${文件}.${randomUUID()}`;
    // 48 random bytes become 64 base64url characters, and mode 0o600 gives access to the file's
    // owner alone.
    writeFileSync(写好的, randomBytes(48).toString('base64url'), { mode: 0o600 });
    try {
      // Unlike a rename, a link fails when the name exists: the loser of the race gets EEXIST,
      // drops its own value and reads the winner's below.
      linkSync(写好的, 文件);
    } catch (错误) {
      if ((错误 as NodeJS.ErrnoException).code !== 'EEXIST') throw 错误;
    } finally {
      rmSync(写好的);
    }
  }
  return readFileSync(文件, 'utf8').trim();
}
