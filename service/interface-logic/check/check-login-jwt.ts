/*
 * Confirms a login against an account table that the creator of the check picks. The plugins
 * supply the claims and the database, and 实现 turns them into one query, so the account id and 令牌有效
 * must hold for the same row. Only the userId is passed on.
 */
import { sql } from 'kysely';
import { 接口逻辑 } from '../../framework/logic';
import type { 插件项 } from '../../framework/plugins/plugin';
import { type Either, Left, Right } from '../../framework/result';
import { jwt插件, 数据库插件 } from '../../global/plugin';
import type { 数据库管理器 } from '../../model/database/manager';
import type { 数据库表 } from '../../model/project/schema';
import { 令牌有效, type 登录声明 } from '../user/login-claims';

type 参数 = 登录声明 & { 数据库: 数据库管理器 };
type 登录插件们 = readonly [插件项<登录声明>, 插件项<Pick<参数, '数据库'>>];
type 账号位置 = { 表名: keyof 数据库表; id字段: string };

/** 令牌有效、没有作废，而且它说的账号还在；往下传 {userId}。 */
export class 检查登录<上游 = object> extends 接口逻辑<参数, 上游, '未登录', { userId: string }> {
  private readonly 插件们: 登录插件们;
  /**
   * Receives the upstream value, so the table and id column can differ from request to request.
   */
  private readonly 查找位置: (上游: 上游) => 账号位置;

  constructor(插件们: 登录插件们, 查找位置: (上游: 上游) => 账号位置) {
    super();
    this.插件们 = 插件们;
    this.查找位置 = 查找位置;
  }

  override 获得插件们(): 登录插件们 {
    return this.插件们;
  }

  override async 实现({ 数据库, ...声明 }: 参数, 上游: 上游): Promise<Either<'未登录', { userId: string }>> {
    const { userId } = 声明;
    // Without a userId there is no account to look for, so it answers before any query.
    if (userId === undefined) return new Left('未登录');
    const { 表名, id字段 } = this.查找位置(上游);
    const 账号 = await 数据库
      .获得句柄()
      .selectFrom(表名)
      .select(sql`1`.as('存在'))
      .where(sql.ref(id字段), '=', userId)
      .where(令牌有效(声明))
      .limit(1)
      .executeTakeFirst();
    return 账号 ? new Right({ userId }) : new Left('未登录');
  }
}

export const 检查系统用户登录 = new 检查登录([jwt插件.解析器, 数据库插件], () => ({ 表名: 'user', id字段: 'id' }));
