import * as z from 'zod';
import { 接口 } from '../../../../../framework/interface';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { 常用接口返回器 } from '../../../../../framework/returner';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查管理员登录 } from '../../../../../interface-logic/check/check-login-jwt-admin';
import { 本地可用 } from '../../../../../interface-logic/payload';
import { 创建账号 } from '../../../../../interface-logic/user/account';

const 参数 = new JSON参数解析插件(
  z.strictObject({ name: z.string(), pwd: z.string(), isAdmin: z.boolean().default(false) }),
);

export default new 接口(
  '/api/demo/crud/user/create',
  'post',
  检查管理员登录.绑定(
    接口逻辑.构造([参数, 数据库插件], ({ json: { name, pwd, isAdmin }, 数据库 }) =>
      创建账号(数据库, { name, 密码: pwd, 是管理员: isAdmin }),
    ),
  ),
  new 常用接口返回器(z.enum(['未登录', '非管理员', '用户名已存在']), z.object({})),
  本地可用,
);
