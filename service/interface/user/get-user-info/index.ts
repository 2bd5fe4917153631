/*
 * Answers with the logged-in user's id, name and administrator flag. The bound login check
 * supplies the userId, so the request body does not choose the user.
 */
import { 用户信息契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 数据库插件 } from '../../../global/plugin';
import { 检查系统用户登录 } from '../../../interface-logic/check/check-login-jwt';
import { 实现契约 } from '../../../interface-logic/project/app-interface';

const 读取用户信息 = 接口逻辑.构造(
  [new JSON参数解析插件(用户信息契约.正文), 数据库插件],
  async ({ 数据库 }, { userId }: { userId: string }) => {
    const 用户 = await 数据库
      .获得句柄()
      .selectFrom('user')
      .select(['id', 'name', 'is_admin'])
      .where('id', '=', userId)
      .executeTakeFirst();
    // The name column can be null, and such a user is answered as if there were none.
    if (!用户 || 用户.name === null) return new Left('用户不存在');
    return new Right({ id: 用户.id, name: 用户.name, is_admin: 用户.is_admin === 1 });
  },
);

export default 实现契约(用户信息契约, 检查系统用户登录.绑定(读取用户信息));
