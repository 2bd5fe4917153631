/*
 * Lets an administrator give a user a new password. The password is validated and hashed first;
 * the row update and the handling of the administrator's own token then share one transaction.
 */
import { 重设密码契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { jwt插件, 数据库插件 } from '../../../global/plugin';
import { 检查管理员登录 } from '../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../interface-logic/project/app-interface';
import { 生成密码哈希 } from '../../../interface-logic/user/account';
import { 留下令牌 } from '../../../interface-logic/user/login-claims';
import { 验证密码 } from '../../../model/user/user-validation';

const 参数 = new JSON参数解析插件(重设密码契约.正文);

type 管理员 = { userId: string };

const 重设密码 = 接口逻辑.构造([参数, jwt插件.解析器, 数据库插件], async ({ json, iat, 数据库 }, 谁: 管理员) => {
  const { userId, newPassword } = json;
  const 问题 = 验证密码(newPassword);
  if (问题) return new Left(问题);
  // Done before the transaction begins, so the database connection is not held while hashing.
  const pwd = await 生成密码哈希(newPassword, '', 10);
  return 数据库.执行事务Either(async (事务) => {
    const 结果 = await 事务.updateTable('user').set({ pwd }).where('id', '=', userId).executeTakeFirst();
    if (结果.numUpdatedRows === 0n) return new Left('用户不存在' as const);
    // Applies when administrators reset their own password. A failure here undoes the new password
    // too.
    if (userId === 谁.userId) await 留下令牌(事务, userId, iat);
    return new Right({});
  });
});

export default 实现契约(重设密码契约, 检查管理员登录.绑定(重设密码));
