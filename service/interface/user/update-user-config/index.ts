/*
 * Saves the logged-in user's theme. The login check runs in front and supplies the userId.
 */
import { 修改用户配置契约 } from '../../../../web/toolkit/contracts/api/session';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Right } from '../../../framework/result';
import { 数据库插件 } from '../../../global/plugin';
import { 检查系统用户登录 } from '../../../interface-logic/check/check-login-jwt';
import { 实现契约 } from '../../../interface-logic/project/app-interface';

const 修改用户配置 = 接口逻辑.构造(
  [new JSON参数解析插件(修改用户配置契约.正文), 数据库插件],
  async ({ json: { theme }, 数据库 }, { userId }: { userId: string }) => {
    const 结果 = await 数据库
      .获得句柄()
      .updateTable('user_config')
      .set({ theme })
      .where('user_id', '=', userId)
      .executeTakeFirst();
    // Nothing is inserted here, so the row must exist already. SQLite counts matched rows, so
    // saving the same theme again still gives 1n.
    if (结果.numUpdatedRows !== 1n) throw new Error('用户配置更新失败：配置不存在');
    return new Right({});
  },
);

export default 实现契约(修改用户配置契约, 检查系统用户登录.绑定(修改用户配置));
