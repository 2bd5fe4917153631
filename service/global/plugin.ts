/*
 * Supplies request logic with token claims, a token signer and the database. Both JWT tasks draw
 * on one lazily built plugin, so the signing key is read from the host on first use and 设置宿主 must
 * have run by then.
 */
import * as z from 'zod';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import { JWT异步插件 } from '../app/token/plugins';
import { 插件 } from '../framework/plugins/plugin';
import { LazyDeferValue, Right, Task } from '../framework/result';
import type { 登录声明 } from '../interface-logic/user/login-claims';
import { 数据库管理器 } from '../model/database/manager';
import { 全局资源 } from './global';
import { 获得宿主 } from './host';

/**
 * Claims are all optional here, so logic that needs a userId has to test for undefined itself.
 */
const 声明模式: z.ZodType<登录声明> = z.object({
  userId: z.string().optional(),
  generation: z.int().optional(),
  iat: z.int().optional(),
});

/** 第一次有请求用到令牌时才建，全进程一份。 */
const 令牌插件 = new LazyDeferValue(() => new JWT异步插件(声明模式, 获得宿主().签名密钥, 环境变量.JWT_EXPIRES_IN));

export const jwt插件 = {
  /** 贡献令牌里的话，主要是 `userId`：没有有效的令牌时没有它。 */
  解析器: new Task(async () => 令牌插件.run().异步解析器),
  /** 贡献 `signJwt`。 */
  签名器: new Task(async () => 令牌插件.run().异步签名器),
};

export class 数据库插件类<键 extends string> extends 插件<Record<键, 数据库管理器>, never> {
  constructor(键名: 键, 来源: 数据库管理器 | (() => 数据库管理器)) {
    const 形式 = z.object({ [键名]: z.instanceof(数据库管理器) }) as unknown as z.ZodType<Record<键, 数据库管理器>>;
    super(z.never(), 形式, async () => {
      // A function source is called when the plugin runs, not when it is constructed.
      const 管理器 = 来源 instanceof 数据库管理器 ? 来源 : 来源();
      return new Right({ [键名]: 管理器 } as Record<键, 数据库管理器>);
    });
  }
}

/** 贡献 `数据库`。 */
export const 数据库插件 = new 数据库插件类('数据库', () => 全局资源.获得数据库());
