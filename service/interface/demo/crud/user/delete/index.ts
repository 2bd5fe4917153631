/*
 * Deletes one account by id, bound behind the administrator check 检查管理员登录.
 */
import { 删除用户契约 } from '../../../../../../web/toolkit/contracts/api/demo';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { Right } from '../../../../../framework/result';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查管理员登录 } from '../../../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../../../interface-logic/project/app-interface';

/** 账号的配置、记录和文件都属于它，数据库会一起删掉。 */
const 删除账号 = 接口逻辑.构造(
  [new JSON参数解析插件(删除用户契约.正文), 数据库插件],
  async ({ json: { id }, 数据库 }) => {
    await 数据库.获得句柄().deleteFrom('user').where('id', '=', id).execute();
    // The number of deleted rows isn't looked at: an id that doesn't exist gets the same Right, so
    // a repeated delete answers like the first.
    return new Right({});
  },
);

export default 实现契约(删除用户契约, 检查管理员登录.绑定(删除账号));
