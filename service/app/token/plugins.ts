/*
 * Connects the asynchronous token manager to the request pipeline. Some plugins hand on the raw
 * header or token, one turns the header into checked claims, and one offers a signing function to
 * the logic. The last class builds the manager and shares it between parser and signer, so both
 * use the same secret and lifetime.
 */
import * as z from 'zod';
import { 插件 } from '../../framework/plugins/plugin';
import type { 请求 } from '../../framework/request';
import { Right } from '../../framework/result';
import { JWT管理器 } from './manager';

/** 这里的插件都不拒绝请求：没有令牌算不算错，由登录检查决定。 */
export const 从不拒绝 = z.never();

export function 授权头({ headers: { authorization } }: 请求): string | undefined {
  return typeof authorization === 'string' ? authorization : undefined;
}

export class GetAuthorization插件 extends 插件<{ authorization?: string | undefined }, never> {
  constructor() {
    super(从不拒绝, z.object({ authorization: z.string().optional() }), async (请求) => {
      return new Right({ authorization: 授权头(请求) });
    });
  }
}

export class GetToken插件 extends 插件<{ token?: string | undefined }, never> {
  constructor() {
    super(从不拒绝, z.object({ token: z.string().optional() }), async (请求) => {
      return new Right({ token: 授权头(请求)?.replace('Bearer ', '') });
    });
  }
}

/** 令牌里的声明；没有有效的令牌时什么也不给。 */
export class JWT异步解析插件<声明 extends object> extends 插件<Partial<声明>, never> {
  constructor(声明模式: z.ZodType<声明>, 管理器: JWT管理器<声明>) {
    // The cast admits the empty object below, which the full claims schema may refuse.
    super(从不拒绝, 声明模式 as z.ZodType<Partial<声明>>, async (请求) => {
      // A valid signature is not enough: the claims must also fit the schema. A missing or
      // rejected token arrives here as undefined, which an object schema refuses, so it ends as {}
      // too.
      const 声明 = 声明模式.safeParse(await 管理器.异步解析(授权头(请求)));
      return new Right(声明.success ? 声明.data : {});
    });
  }
}

export type 签名操作<声明> = (声明: 声明) => Promise<string>;

export class JWT异步签名插件<声明 extends object> extends 插件<{ signJwt: 签名操作<声明> }, never> {
  constructor(管理器: JWT管理器<声明>) {
    // Created once per plugin; every request receives the same function.
    const signJwt: 签名操作<声明> = (声明) => 管理器.异步签名(声明);
    super(从不拒绝, z.object({ signJwt: z.custom<签名操作<声明>>((值) => typeof 值 === 'function') }), async () => {
      return new Right({ signJwt });
    });
  }
}

export class JWT异步插件<声明 extends object> {
  readonly jwt实例: JWT管理器<声明>;
  readonly 异步解析器: JWT异步解析插件<声明>;
  readonly 异步签名器: JWT异步签名插件<声明>;

  constructor(声明模式: z.ZodType<声明>, secret: string, expiresIn: string) {
    this.jwt实例 = new JWT管理器(secret, expiresIn);
    this.异步解析器 = new JWT异步解析插件(声明模式, this.jwt实例);
    this.异步签名器 = new JWT异步签名插件(this.jwt实例);
  }
}
