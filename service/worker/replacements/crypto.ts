/* 线程里顶替 node:crypto：随机数来自浏览器；它没有同步的摘要。 */

const 取值个数 = 2 ** 32;
/**
 * getRandomValues refuses more than 65536 bytes in one call, so larger requests throw.
 */
const 随机字节 = (个数: number) => crypto.getRandomValues(new Uint8Array(个数));
const 十六进制 = (字节们: Uint8Array) => Array.from(字节们, (字节) => 字节.toString(16).padStart(2, '0')).join('');

/** 不是 https 的页面没有自带的那个。 */
export function randomUUID(): string {
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID();
  try {
    // Byte 6 carries version 4 and byte 8 the variant bits: 0xff becomes 0x4f and 0xbf.
    const 字节们 = 随机字节(16).map((字节, 位) =>
      位 === 6 ? (字节 & 0x0f) | 0x40 : 位 === 8 ? (字节 & 0x3f) | 0x80 : 字节,
    );
    // Groups the 32 digits as 8-4-4-4-12.
    return 十六进制(字节们).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
  } catch (cause) {
    throw new Error('生成 UUID 失败', { cause });
  }
}

export function randomInt(甲: number, 乙?: number): number {
  // With one argument the range starts at 0; the upper bound is excluded.
  const [下限, 上限] = 乙 === undefined ? [0, 甲] : [甲, 乙];
  if (![下限, 上限].every(Number.isSafeInteger) || 上限 <= 下限) throw new Error('randomInt 参数不合法');
  const 范围 = 上限 - 下限;
  // One 32-bit draw must be able to reach every value in the range.
  if (范围 > 取值个数) throw new Error('randomInt 范围超出支持上限');
  // 除不尽的那一截丢掉重抽，每个数的机会才一样。
  const 界限 = Math.floor(取值个数 / 范围) * 范围;
  for (;;) {
    const [值] = crypto.getRandomValues(new Uint32Array(1));
    if (值 === undefined) throw new Error('生成随机整数失败');
    // For a range of 3 the bound is 4294967295, so only that one draw is rejected.
    if (值 < 界限) return 下限 + (值 % 范围);
  }
}

export function randomBytes(个数: number): { toString(编码?: string): string } {
  const 字节们 = 随机字节(个数);
  return {
    toString(编码) {
      if (编码 !== 'hex') throw new Error(`Unsupported randomBytes encoding: ${编码}`);
      return 十六进制(字节们);
    },
  };
}

export function createHash(_算法: string): never {
  // Throws when called, not when imported, so modules that merely import it still load.
  throw new Error('浏览器模式不支持服务端摘要签名');
}

export function createHmac(_算法: string, _密钥: unknown): never {
  throw new Error('浏览器模式不支持服务端消息签名');
}

export default { randomUUID, randomInt, randomBytes, createHash, createHmac };
