import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left } from '../../../framework/result';
import { 常用接口返回器 } from '../../../framework/returner';
import { 数据库插件 } from '../../../global/plugin';
import { 本地可用 } from '../../../interface-logic/payload';
import { 创建账号, 注册开着 } from '../../../interface-logic/user/account';
import { 密码错误, 用户名错误, 验证密码, 验证用户名 } from '../../../model/user/user-validation';

const 参数 = new JSON参数解析插件(z.strictObject({ userName: z.string(), userPassword: z.string() }));

const 注册 = 接口逻辑.构造([参数, 数据库插件], async ({ json: { userName, userPassword }, 数据库 }) => {
  if (!(await 注册开着(数据库))) return new Left('注册未启用');
  const 问题 = 验证用户名(userName) ?? 验证密码(userPassword);
  if (问题) return new Left(问题);
  return 创建账号(数据库, { name: userName, 密码: userPassword, 是管理员: false });
});

export default new 接口(
  '/api/project/register',
  'post',
  注册,
  new 常用接口返回器(z.enum(['用户名已存在', ...用户名错误, ...密码错误, '注册未启用']), z.object({})),
  本地可用,
);
