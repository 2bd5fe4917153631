import { 重设密码契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 数据库插件 } from '../../../global/plugin';
import { 检查管理员登录 } from '../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../interface-logic/project/app-interface';
import { 生成密码哈希 } from '../../../interface-logic/user/account';
import { 验证密码 } from '../../../model/user/user-validation';

const 参数 = new JSON参数解析插件(重设密码契约.正文);

const 重设密码 = 接口逻辑.构造([参数, 数据库插件], async ({ json: { userId, newPassword }, 数据库 }) => {
  const 问题 = 验证密码(newPassword);
  if (问题) return new Left(问题);
  const pwd = await 生成密码哈希(newPassword, 10);
  const 结果 = await 数据库.获得句柄().updateTable('user').set({ pwd }).where('id', '=', userId).executeTakeFirst();
  return 结果.numUpdatedRows === 0n ? new Left('用户不存在') : new Right({});
});

export default 实现契约(重设密码契约, 检查管理员登录.绑定(重设密码));
