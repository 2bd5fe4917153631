/*
 * Signs and verifies HS256 login tokens asynchronously through jose. The constructor turns a
 * lifetime such as "7d" into seconds once, and each signature adds it to the current second.
 */
import { type JWTPayload, jwtVerify, SignJWT } from 'jose';

const 单位秒数: Record<string, number> = { s: 1, m: 60, h: 3600, d: 86_400 };

export function 时长秒数(文本: string): number {
  // Without a match the unit falls back to '', which has no entry in the table, so the check below
  // throws. "7d" gives 7 × 86,400 = 604,800.
  const [, 数量, 单位 = ''] = /^(\d+)([smhd])$/.exec(文本) ?? [];
  const 每份 = 单位秒数[单位];
  if (!每份) throw new Error(`无效的令牌有效期: ${文本}`);
  return Number(数量) * 每份;
}

/** 签发和验证登录令牌，只认 HS256。 */
export class JWT管理器<声明 extends object> {
  private readonly secret: Uint8Array;
  private readonly expiresIn: number;

  constructor(secret: string, expiresIn: string) {
    this.secret = new TextEncoder().encode(secret);
    this.expiresIn = 时长秒数(expiresIn);
  }

  异步签名(声明: 声明): Promise<string> {
    const 签发时间 = Math.floor(Date.now() / 1000);
    return new SignJWT(声明 as JWTPayload)
      .setProtectedHeader({ alg: 'HS256', typ: 'JWT' })
      .setIssuedAt(签发时间)
      .setExpirationTime(签发时间 + this.expiresIn)
      .sign(this.secret);
  }

  /** 过期、被改过、别处签的、没有有效期的令牌，都当作没有。 */
  async 异步解析(文本: string | undefined): Promise<(声明 & JWTPayload) | undefined> {
    if (文本 === undefined) return undefined;
    try {
      // The Bearer prefix is optional and its case doesn't matter.
      const { payload } = await jwtVerify<声明>(文本.replace(/^Bearer\s+/i, ''), this.secret, {
        algorithms: ['HS256'],
        requiredClaims: ['exp'],
      });
      return payload;
    } catch {
      return undefined;
    }
  }
}
