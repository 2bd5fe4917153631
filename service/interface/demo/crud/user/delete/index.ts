import * as z from 'zod';
import { 接口 } from '../../../../../framework/interface';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { Right } from '../../../../../framework/result';
import { 常用接口返回器 } from '../../../../../framework/returner';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查管理员登录 } from '../../../../../interface-logic/check/check-login-jwt-admin';
import { 本地可用 } from '../../../../../interface-logic/payload';

/** 账号的配置、记录和文件都属于它，数据库会一起删掉。 */
const 删除账号 = 接口逻辑.构造(
  [new JSON参数解析插件(z.strictObject({ id: z.string() })), 数据库插件],
  async ({ json: { id }, 数据库 }) => {
    await 数据库.获得句柄().deleteFrom('user').where('id', '=', id).execute();
    return new Right({});
  },
);

export default new 接口(
  '/api/demo/crud/user/delete',
  'post',
  检查管理员登录.绑定(删除账号),
  new 常用接口返回器(z.enum(['未登录', '非管理员']), z.object({})),
  本地可用,
);
