import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

const 文件 = fileURLToPath(new URL('../.data/signing-key', import.meta.url));

/** 登录令牌的签名密钥：每台机器随机生成一次，不进仓库；换掉它，所有人都要重新登录。 */
export function 读取签名密钥(): string {
  if (!existsSync(文件)) {
    mkdirSync(dirname(文件), { recursive: true });
    // 两个进程同时第一次启动时，先写成的算数。
    try {
      writeFileSync(文件, randomBytes(48).toString('base64url'), { flag: 'wx', mode: 0o600 });
    } catch (错误) {
      if ((错误 as NodeJS.ErrnoException).code !== 'EEXIST') throw 错误;
    }
  }
  return readFileSync(文件, 'utf8').trim();
}
