/*
 * Creates an account on behalf of an administrator. The creation is bound behind 检查管理员登录, and the
 * result of 创建账号 is passed on as it is, so its errors are the ones the contract has to cover.
 */
import { 新建用户契约 } from '../../../../../../web/toolkit/contracts/api/demo';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查管理员登录 } from '../../../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../../../interface-logic/project/app-interface';
import { 创建账号 } from '../../../../../interface-logic/user/account';

const 参数 = new JSON参数解析插件(新建用户契约.正文);

export default 实现契约(
  新建用户契约,
  检查管理员登录.绑定(
    接口逻辑.构造([参数, 数据库插件], ({ json: { name, pwd, isAdmin }, 数据库 }) =>
      创建账号(数据库, { name, 密码: pwd, 是管理员: isAdmin }),
    ),
  ),
);
