import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 常用接口返回器 } from '../../../framework/returner';
import { 系统配置ID } from '../../../global/const';
import { 数据库插件 } from '../../../global/plugin';
import { 检查管理员登录 } from '../../../interface-logic/check/check-login-jwt-admin';
import { 本地可用 } from '../../../interface-logic/payload';
import type { 修改 } from '../../../model/project/schema';

const 参数 = new JSON参数解析插件(
  z.strictObject({ enable_register: z.boolean().optional(), enable_get_interface_type: z.boolean().optional() }),
);

const 修改系统配置 = 接口逻辑.构造([参数, 数据库插件], async ({ json, 数据库 }) => {
  const 改动: 修改<'system_config'> = {};
  for (const 键 of ['enable_register', 'enable_get_interface_type'] as const) {
    if (json[键] !== undefined) 改动[键] = json[键] ? 1 : 0;
  }
  if (Object.keys(改动).length === 0) return new Left('输入参数错误');
  const 结果 = await 数据库
    .获得句柄()
    .updateTable('system_config')
    .set(改动)
    .where('id', '=', 系统配置ID)
    .executeTakeFirst();
  if (结果.numUpdatedRows !== 1n) throw new Error('系统配置更新失败：配置不存在');
  return new Right({});
});

export default new 接口(
  '/api/system/update-system-config',
  'post',
  检查管理员登录.绑定(修改系统配置),
  new 常用接口返回器(z.enum(['未登录', '非管理员', '输入参数错误']), z.object({})),
  本地可用,
);
