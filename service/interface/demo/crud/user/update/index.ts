/*
 * Renames a user on behalf of an administrator. The search for a taken name and the update share
 * one transaction, and two different Left messages tell a taken name from a missing user.
 */
import { 改用户名契约 } from '../../../../../../web/toolkit/contracts/api/demo';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { Left, Right } from '../../../../../framework/result';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查管理员登录 } from '../../../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../../../interface-logic/project/app-interface';

const 改名 = 接口逻辑.构造(
  [new JSON参数解析插件(改用户名契约.正文), 数据库插件],
  ({ json: { userId, newName }, 数据库 }) =>
    数据库.执行事务Either(async (事务) => {
      // The user's own row is excluded, so saving the current name again is no conflict.
      const 同名 = await 事务
        .selectFrom('user')
        .select('id')
        .where('name', '=', newName)
        .where('id', '!=', userId)
        .executeTakeFirst();
      if (同名) return new Left('用户名已存在');
      const 结果 = await 事务.updateTable('user').set({ name: newName }).where('id', '=', userId).executeTakeFirst();
      // Kysely reports the row count as a bigint, hence 0n; zero means no row has this id.
      return 结果.numUpdatedRows === 0n ? new Left('用户不存在') : new Right({});
    }),
);

export default 实现契约(改用户名契约, 检查管理员登录.绑定(改名));
