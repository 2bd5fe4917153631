/*
 * Creates accounts, hashes and checks passwords, resets the administrator's password and reports
 * whether registration is open. Hashing and comparing share one queue, so a burst of logins also
 * delays new hashes.
 */
import { compare, hash } from 'bcryptjs';
import { v4 as randomUUID } from 'uuid';
import { 环境变量 } from '../../../web/toolkit/contracts/settings';
import { 哪一处 } from '../../framework/request';
import { type Either, Left, Right } from '../../framework/result';
import { 轮流 } from '../../framework/turns';
import { 系统配置ID } from '../../global/const';
import type { 数据库管理器 } from '../../model/database/manager';
import { 密码会被截断, 验证密码 } from '../../model/user/user-validation';

/** 算一次要占住处理器几十毫秒：一个一个地算，各处轮着来，中间让别人的请求先走。 */
const 一个一个 = new 轮流(1, 1);

export const 生成密码哈希 = (密码: string, 来处 = '', 轮数 = 环境变量.BCRYPT_ROUNDS): Promise<string> =>
  一个一个.办(哪一处(来处), () => hash(密码, 轮数));

export const 密码对得上 = (密码: string, 哈希: string, 来处 = ''): Promise<boolean> =>
  一个一个.办(哪一处(来处), () => compare(密码, 哈希));

type 新账号 = { name: string; 密码: string; 是管理员: boolean; 来处?: string | undefined };

/** 账号和它的配置一起建成；登录靠名字找人，所以名字不能重。 */
export async function 创建账号(
  数据库: 数据库管理器,
  { name, 密码, 是管理员, 来处 }: 新账号,
): Promise<Either<'用户名已存在' | '密码过长', Record<never, never>>> {
  // bcrypt reads just the first 72 bytes, so a longer password would match anything sharing that
  // beginning.
  if (密码会被截断(密码)) return new Left('密码过长');
  // Hashing may have to queue, so it is finished before the transaction opens.
  const pwd = await 生成密码哈希(密码, 来处);
  const id = randomUUID();
  return 数据库.执行事务Either(async (事务) => {
    // The name lookup shares the transaction with both inserts.
    const 同名 = await 事务.selectFrom('user').select('id').where('name', '=', name).executeTakeFirst();
    if (同名) return new Left('用户名已存在');
    await 事务
      .insertInto('user')
      .values({ id, name, pwd, is_admin: 是管理员 ? 1 : 0 })
      .execute();
    await 事务.insertInto('user_config').values({ id: randomUUID(), user_id: id }).execute();
    return new Right({});
  });
}

/** 默认的管理员没有密码，忘了也没人能问；在这台设备上可以直接重设。账号不在了就重新建。 */
export async function 重置管理员密码(
  数据库: 数据库管理器,
  密码: string,
): Promise<Either<string, Record<never, never>>> {
  const 问题 = 验证密码(密码);
  if (问题) return new Left(问题);
  const name = 环境变量.DEFAULT_SYSTEM_USER;
  const 结果 = await 数据库
    .获得句柄()
    .updateTable('user')
    .set({ pwd: await 生成密码哈希(密码) })
    .where('name', '=', name)
    .executeTakeFirst();
  // The count is a bigint, hence `0n`. With no row updated, the account is created, which hashes
  // the password again and can itself return a Left.
  return 结果.numUpdatedRows > 0n ? new Right({}) : 创建账号(数据库, { name, 密码, 是管理员: true });
}

export async function 注册开着(数据库: 数据库管理器): Promise<boolean> {
  const 配置 = await 数据库
    .获得句柄()
    .selectFrom('system_config')
    .select('enable_register')
    .where('id', '=', 系统配置ID)
    .executeTakeFirst();
  // An absent configuration row is an error, not a closed registration.
  if (!配置) throw new Error('系统配置不存在');
  return 配置.enable_register === 1;
}
