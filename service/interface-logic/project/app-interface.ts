import type { Transaction } from 'kysely';
import * as z from 'zod';
import { Vorbel跨域头 } from '../../app/cross-origin';
import { 接口 } from '../../framework/interface';
import { 接口逻辑 } from '../../framework/logic';
import { JSON参数解析插件 } from '../../framework/plugins';
import type { Either } from '../../framework/result';
import { 常用接口返回器 } from '../../framework/returner';
import { 全局数据库管理器 } from '../../global/global';
import type { 数据库表 } from '../../model/project/schema';
import { 检查系统用户登录 } from '../check/check-login-jwt';
import { 本地可用 } from '../payload';

type 形式<正文, 失败, 成功> = {
  正文: 正文;
  /** 除了“未登录”还会答的失败。 */
  失败?: readonly 失败[];
  成功: 成功;
};

type 登录者 = { userId: string };

/** 应用自己的接口都是一个样子：先查登录，再做一件事。 */
export function 造应用接口<正文 extends z.ZodType, 失败 extends string, 成功 extends z.ZodType>(
  路径: string,
  { 正文, 失败 = [], 成功 }: 形式<正文, 失败, 成功>,
  执行: (userId: string, 正文: z.output<正文>) => Promise<Either<NoInfer<失败>, z.input<NoInfer<成功>>>>,
  负载: Readonly<Record<string, unknown>> = 本地可用,
): 接口 {
  const 步骤 = 接口逻辑.构造([new JSON参数解析插件(正文)], ({ json }, { userId }: 登录者) => 执行(userId, json));
  const 返回器 = new 常用接口返回器(z.literal(['未登录', ...失败]), 成功, Vorbel跨域头);
  return new 接口(路径, 'post', 检查系统用户登录.绑定(步骤), 返回器, 负载);
}

/** 在一个事务里做事：只等待这个事务的查询；答失败或抛出异常，什么也不留下。 */
export function 造事务接口<正文 extends z.ZodType, 失败 extends string, 成功 extends z.ZodType>(
  路径: string,
  形式: 形式<正文, 失败, 成功>,
  执行: (
    事务: Transaction<数据库表>,
    userId: string,
    正文: z.output<正文>,
  ) => Promise<Either<NoInfer<失败>, z.input<NoInfer<成功>>>>,
): 接口 {
  return 造应用接口(路径, 形式, (userId, 正文) => 全局数据库管理器.执行事务Either((事务) => 执行(事务, userId, 正文)));
}
