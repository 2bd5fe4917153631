/*
 * Lets an administrator change the system switches. The switches present in the body are gathered
 * first and then written to the one configuration row in a single update.
 */
import { 修改系统配置契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 系统配置ID } from '../../../global/const';
import { 数据库插件 } from '../../../global/plugin';
import { 检查管理员登录 } from '../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../interface-logic/project/app-interface';
import type { 修改 } from '../../../model/project/schema';

const 参数 = new JSON参数解析插件(修改系统配置契约.正文);

const 修改系统配置 = 接口逻辑.构造([参数, 数据库插件], async ({ json, 数据库 }) => {
  const 改动: 修改<'system_config'> = {};
  for (const 键 of ['enable_register', 'enable_get_interface_type'] as const) {
    // A missing key means leave it alone, while false is a real change: { enable_register: false }
    // becomes { enable_register: 0 }.
    if (json[键] !== undefined) 改动[键] = json[键] ? 1 : 0;
  }
  if (Object.keys(改动).length === 0) return new Left('输入参数错误');
  const 结果 = await 数据库
    .获得句柄()
    .updateTable('system_config')
    .set(改动)
    .where('id', '=', 系统配置ID)
    .executeTakeFirst();
  // The count is a bigint, hence 1n. A missing row is thrown, because no input from the caller
  // could cure it.
  if (结果.numUpdatedRows !== 1n) throw new Error('系统配置更新失败：配置不存在');
  return new Right({});
});

export default 实现契约(修改系统配置契约, 检查管理员登录.绑定(修改系统配置));
