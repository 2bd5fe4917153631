import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left, Right } from '../../../framework/result';
import { 常用接口返回器 } from '../../../framework/returner';
import { 数据库插件 } from '../../../global/plugin';
import { 检查系统用户登录 } from '../../../interface-logic/check/check-login-jwt';
import { 本地可用 } from '../../../interface-logic/payload';
import { 主题模式 } from '../../../model/user/theme';

const 读取用户配置 = 接口逻辑.构造(
  [new JSON参数解析插件(z.strictObject({})), 数据库插件],
  async ({ 数据库 }, { userId }: { userId: string }) => {
    const 配置 = await 数据库
      .获得句柄()
      .selectFrom('user_config')
      .select(['id', 'theme'])
      .where('user_id', '=', userId)
      .executeTakeFirst();
    if (!配置) return new Left('用户配置不存在');
    return new Right({ id: 配置.id, theme: 主题模式.parse(配置.theme) });
  },
);

export default new 接口(
  '/api/user/get-user-config',
  'post',
  检查系统用户登录.绑定(读取用户配置),
  new 常用接口返回器(z.enum(['未登录', '用户配置不存在']), z.object({ id: z.string(), theme: 主题模式 })),
  本地可用,
);
