/*
 * Answers with the logged-in user's configuration. The login check is bound in front and supplies
 * the userId that selects the row.
 */
import { 主题模式, 用户配置契约 } from '../../../../web/toolkit/contracts/api/session';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 数据库插件 } from '../../../global/plugin';
import { 检查系统用户登录 } from '../../../interface-logic/check/check-login-jwt';
import { 实现契约 } from '../../../interface-logic/project/app-interface';

const 读取用户配置 = 接口逻辑.构造(
  [new JSON参数解析插件(用户配置契约.正文), 数据库插件],
  async ({ 数据库 }, { userId }: { userId: string }) => {
    const 配置 = await 数据库
      .获得句柄()
      .selectFrom('user_config')
      .select(['id', 'theme'])
      .where('user_id', '=', userId)
      .executeTakeFirst();
    if (!配置) return new Left('用户配置不存在');
    // The stored text is checked against the contract's modes; a value that parse rejects throws
    // instead of reaching the page.
    return new Right({ id: 配置.id, theme: 主题模式.parse(配置.theme) });
  },
);

export default 实现契约(用户配置契约, 检查系统用户登录.绑定(读取用户配置));
