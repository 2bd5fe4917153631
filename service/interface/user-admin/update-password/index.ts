import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 常用接口返回器 } from '../../../framework/returner';
import { 数据库插件 } from '../../../global/plugin';
import { 检查管理员登录 } from '../../../interface-logic/check/check-login-jwt-admin';
import { 本地可用 } from '../../../interface-logic/payload';
import { 生成密码哈希 } from '../../../interface-logic/user/account';
import { 密码错误, 验证密码 } from '../../../model/user/user-validation';

const 参数 = new JSON参数解析插件(z.strictObject({ userId: z.string(), newPassword: z.string() }));

const 重设密码 = 接口逻辑.构造([参数, 数据库插件], async ({ json: { userId, newPassword }, 数据库 }) => {
  const 问题 = 验证密码(newPassword);
  if (问题) return new Left(问题);
  const pwd = await 生成密码哈希(newPassword, 10);
  const 结果 = await 数据库.获得句柄().updateTable('user').set({ pwd }).where('id', '=', userId).executeTakeFirst();
  return 结果.numUpdatedRows === 0n ? new Left('用户不存在') : new Right({});
});

export default new 接口(
  '/api/user-admin/update-password',
  'post',
  检查管理员登录.绑定(重设密码),
  new 常用接口返回器(z.enum(['未登录', '非管理员', '用户不存在', ...密码错误]), z.object({})),
  本地可用,
);
