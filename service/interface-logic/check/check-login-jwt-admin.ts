/*
 * Passes a request on only if its token names a user whose row meets 令牌有效 and has is_admin equal
 * to 1. A missing account and a refused token both answer 未登录, while 非管理员 requires a valid login
 * first.
 */
import { 接口逻辑 } from '../../framework/logic';
import { Left, Right } from '../../framework/result';
import { jwt插件, 数据库插件 } from '../../global/plugin';
import { 令牌有效 } from '../user/login-claims';

/** 已登录的管理员；往下传 {userId}。 */
export const 检查管理员登录 = 接口逻辑.构造(
  [jwt插件.解析器, 数据库插件],
  async ({ 数据库, ...声明 }, _上游: object) => {
    const { userId } = 声明;
    if (userId === undefined) return new Left('未登录');
    const 用户 = await 数据库
      .获得句柄()
      .selectFrom('user')
      .select('is_admin')
      .where('id', '=', userId)
      .where(令牌有效(声明))
      .executeTakeFirst();
    if (!用户) return new Left('未登录');
    return 用户.is_admin === 1 ? new Right({ userId }) : new Left('非管理员');
  },
);
