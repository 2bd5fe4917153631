/*
 * Reads the system configuration row for an administrator. The login check is bound in front of
 * the read, and the integer flags go out as booleans.
 */
import { 系统配置契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 系统配置ID } from '../../../global/const';
import { 数据库插件 } from '../../../global/plugin';
import { 检查管理员登录 } from '../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../interface-logic/project/app-interface';

const 读取系统配置 = 接口逻辑.构造([new JSON参数解析插件(系统配置契约.正文), 数据库插件], async ({ 数据库 }) => {
  const 配置 = await 数据库
    .获得句柄()
    .selectFrom('system_config')
    .selectAll()
    .where('id', '=', 系统配置ID)
    .executeTakeFirst();
  if (!配置) return new Left('系统配置不存在');
  // Fields are named one by one, so a column added to the table is not sent along by itself. Any
  // number other than 1 reads as false.
  return new Right({
    id: 配置.id,
    is_initialized: 配置.is_initialized === 1,
    enable_register: 配置.enable_register === 1,
    enable_get_interface_type: 配置.enable_get_interface_type === 1,
  });
});

export default 实现契约(系统配置契约, 检查管理员登录.绑定(读取系统配置));
