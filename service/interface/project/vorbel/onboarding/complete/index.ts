import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../app/cross-origin';
import { 接口 } from '../../../../../framework/interface';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { Right } from '../../../../../framework/result';
import { 常用接口返回器 } from '../../../../../framework/returner';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查系统用户登录 } from '../../../../../interface-logic/check/check-login-jwt';
import { 本地可用 } from '../../../../../interface-logic/payload';

/** 建档走完了；之后每次启动都直接进主页。 */
const 记下建档完成 = 接口逻辑.构造(
  [new JSON参数解析插件(z.strictObject({})), 数据库插件],
  async ({ 数据库 }, { userId }: { userId: string }) => {
    await 数据库.获得句柄().updateTable('user').set({ has_onboarded: 1 }).where('id', '=', userId).execute();
    return new Right({});
  },
);

export default new 接口(
  '/api/project/vorbel/onboarding/complete',
  'post',
  检查系统用户登录.绑定(记下建档完成),
  new 常用接口返回器(z.enum(['未登录']), z.object({}), Vorbel跨域头),
  本地可用,
);
