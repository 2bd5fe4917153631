import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Right } from '../../../framework/result';
import { 常用接口返回器 } from '../../../framework/returner';
import { 数据库插件 } from '../../../global/plugin';
import { 本地可用 } from '../../../interface-logic/payload';
import { 注册开着 } from '../../../interface-logic/user/account';

/** 登录页在有人登录之前就问，所以不查登录。 */
const 查询注册开关 = 接口逻辑.构造([new JSON参数解析插件(z.strictObject({})), 数据库插件], async ({ 数据库 }) => {
  return new Right({ enable_register: await 注册开着(数据库) });
});

export default new 接口(
  '/api/system/get-enable-registration',
  'post',
  查询注册开关,
  new 常用接口返回器(z.never(), z.object({ enable_register: z.boolean() })),
  本地可用,
);
