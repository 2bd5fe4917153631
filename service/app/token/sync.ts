/*
 * Signs and verifies HS256 tokens synchronously with Node's HMAC, in the same three-part form the
 * jose-based manager uses. Parsing goes in a fixed order: split the text, check the signature, and
 * after that decode the payload and look at its times. The plugins below mirror the asynchronous
 * ones, with a signing function that returns a string instead of a promise.
 */
import { createHmac } from 'node:crypto';
import type { JWTPayload } from 'jose';
import * as z from 'zod';
import { 插件 } from '../../framework/plugins/plugin';
import { Right } from '../../framework/result';
import { 时长秒数 } from './manager';
import { 从不拒绝, 授权头 } from './plugins';

const 编码 = (值: object) => Buffer.from(JSON.stringify(值)).toString('base64url');
const 解码 = (段: string) => JSON.parse(Buffer.from(段, 'base64url').toString());
const 现在 = () => Math.floor(Date.now() / 1000);

/** 令牌和 `JWT管理器` 的通用。只能在服务进程里用：浏览器没有同步的签名。 */
export class 同步JWT管理器<声明 extends object> {
  private readonly secret: string;
  private readonly expiresIn: number;

  constructor(secret: string, expiresIn: string) {
    this.secret = secret;
    this.expiresIn = 时长秒数(expiresIn);
  }

  签名(声明: 声明): string {
    const iat = 现在();
    // iat and exp come after the spread, so claims that already carry them cannot set their own
    // lifetime.
    const 正文 = `${编码({ alg: 'HS256', typ: 'JWT' })}.${编码({ ...声明, iat, exp: iat + this.expiresIn })}`;
    return `${正文}.${this.摘要(正文)}`;
  }

  解析(文本: string | undefined): (声明 & JWTPayload) | undefined {
    // Each part needs at least one base64url character and nothing may follow the third, so a
    // trailing dot is enough to fail. Undefined input becomes '' and fails the same way.
    const [, 头, 载荷, 签名] = /^(?:Bearer\s+)?([\w-]+)\.([\w-]+)\.([\w-]+)$/i.exec(文本 ?? '') ?? [];
    if (!头 || !载荷 || !签名) return undefined;
    // 两边再各签一次才比较：比较花的时间就透露不了正确的签名。
    if (this.摘要(签名) !== this.摘要(this.摘要(`${头}.${载荷}`))) return undefined;
    try {
      // The payload may still be something other than an object; reading a field of null throws
      // and ends in the catch.
      const 声明 = 解码(载荷);
      // exp is exclusive: in the very second it names, the token has already expired.
      const 有效 = typeof 声明.exp === 'number' && 声明.exp > 现在() && (声明.nbf ?? 0) <= 现在();
      return 有效 && 解码(头).alg === 'HS256' ? 声明 : undefined;
    } catch {
      return undefined;
    }
  }

  private 摘要(文本: string): string {
    return createHmac('sha256', this.secret).update(文本).digest('base64url');
  }
}

export class JWT解析插件<声明 extends object> extends 插件<Partial<声明>, never> {
  constructor(声明模式: z.ZodType<声明>, 管理器: 同步JWT管理器<声明>) {
    super(从不拒绝, 声明模式 as z.ZodType<Partial<声明>>, async (请求) => {
      return new Right(声明模式.safeParse(管理器.解析(授权头(请求))).data ?? {});
    });
  }
}

type 签名操作<声明> = (声明: 声明) => string;

export class JWT签名插件<声明 extends object> extends 插件<{ signJwt: 签名操作<声明> }, never> {
  constructor(管理器: 同步JWT管理器<声明>) {
    const signJwt: 签名操作<声明> = (声明) => 管理器.签名(声明);
    super(从不拒绝, z.object({ signJwt: z.custom<签名操作<声明>>((值) => typeof 值 === 'function') }), async () => {
      return new Right({ signJwt });
    });
  }
}

export class JWT插件<声明 extends object> {
  readonly jwt实例: 同步JWT管理器<声明>;
  readonly 解析器: JWT解析插件<声明>;
  readonly 签名器: JWT签名插件<声明>;

  constructor(声明模式: z.ZodType<声明>, secret: string, expiresIn: string) {
    this.jwt实例 = new 同步JWT管理器(secret, expiresIn);
    this.解析器 = new JWT解析插件(声明模式, this.jwt实例);
    this.签名器 = new JWT签名插件(this.jwt实例);
  }
}
