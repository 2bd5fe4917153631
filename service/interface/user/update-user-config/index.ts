import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Right } from '../../../framework/result';
import { 常用接口返回器 } from '../../../framework/returner';
import { 数据库插件 } from '../../../global/plugin';
import { 检查系统用户登录 } from '../../../interface-logic/check/check-login-jwt';
import { 本地可用 } from '../../../interface-logic/payload';
import { 主题模式 } from '../../../model/user/theme';

const 修改用户配置 = 接口逻辑.构造(
  [new JSON参数解析插件(z.strictObject({ theme: 主题模式 })), 数据库插件],
  async ({ json: { theme }, 数据库 }, { userId }: { userId: string }) => {
    const 结果 = await 数据库
      .获得句柄()
      .updateTable('user_config')
      .set({ theme })
      .where('user_id', '=', userId)
      .executeTakeFirst();
    if (结果.numUpdatedRows !== 1n) throw new Error('用户配置更新失败：配置不存在');
    return new Right({});
  },
);

export default new 接口(
  '/api/user/update-user-config',
  'post',
  检查系统用户登录.绑定(修改用户配置),
  new 常用接口返回器(z.enum(['未登录', '输入参数错误']), z.object({})),
  本地可用,
);
