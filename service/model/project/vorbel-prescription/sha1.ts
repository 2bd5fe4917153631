/**
 * Computes a SHA-1 digest in plain synchronous arithmetic. Text becomes UTF-8 bytes, 补足 pads them
 * to whole 64-byte blocks, and each block is mixed into five 32-bit words that carry over to the
 * next block.
 */
const 左旋 = (值: number, 位数: number): number => (值 << 位数) | (值 >>> (32 - 位数));

/** 把末尾补足到 64 字节的倍数：一个 1 位，若干 0，最后 8 字节是位数。 */
function 补足(内容: Uint8Array): DataView {
  // The 9 extra bytes are the marker and the length: 55 bytes fill one block exactly, 56 need two.
  const 结果 = new Uint8Array(Math.ceil((内容.length + 9) / 64) * 64);
  结果.set(内容);
  结果[内容.length] = 0x80;
  const 视图 = new DataView(结果.buffer);
  视图.setBigUint64(结果.length - 8, BigInt(内容.length) * 8n);
  return 视图;
}

/**
 * 同步的 SHA-1，给出小写十六进制。只用来认出内容有没有变，不用来保密；
 * 平台自带的只有异步版本，而且在非安全来源的页面里没有。
 */
export function sha1(文本: string): string {
  const 视图 = 补足(new TextEncoder().encode(文本));
  const 状态 = Uint32Array.of(0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0);
  const 字 = new Int32Array(80);
  for (let 块 = 0; 块 < 视图.byteLength; 块 += 64) {
    for (let i = 0; i < 80; i++) {
      const 取 = (距离: number) => 字[i - 距离] ?? 0;
      // The first 16 words are read big-endian, as SHA-1 requires; the other 64 derive from
      // earlier ones.
      字[i] = i < 16 ? 视图.getInt32(块 + i * 4) : 左旋(取(3) ^ 取(8) ^ 取(14) ^ 取(16), 1);
    }
    let [a = 0, b = 0, c = 0, d = 0, e = 0] = 状态;
    for (let i = 0; i < 80; i++) {
      const [混合, 常数] =
        i < 20
          ? [(b & c) | (~b & d), 0x5a827999]
          : i < 40
            ? [b ^ c ^ d, 0x6ed9eba1]
            : i < 60
              ? [(b & c) | (b & d) | (c & d), 0x8f1bbcdc]
              : [b ^ c ^ d, 0xca62c1d6];
      [a, b, c, d, e] = [(左旋(a, 5) + 混合 + e + 常数 + (字[i] ?? 0)) | 0, a, 左旋(b, 30), c, d];
    }
    // 数组自己把和截到 32 位。
    for (const [i, 值] of [a, b, c, d, e].entries()) 状态[i] = (状态[i] ?? 0) + 值;
  }
  // The state is unsigned, so no word prints a minus sign, and padding keeps leading zeros.
  return Array.from(状态, (值) => 值.toString(16).padStart(8, '0')).join('');
}
