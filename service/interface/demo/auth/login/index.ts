import * as z from 'zod';
import { 接口 } from '../../../../framework/interface';
import { 常用接口返回器 } from '../../../../framework/returner';
import { 本地可用 } from '../../../../interface-logic/payload';
import { 密码登录 } from '../../../../interface-logic/user/sign-in';

export default new 接口(
  '/api/demo/auth/login',
  'post',
  密码登录,
  new 常用接口返回器(z.enum(['用户不存在或密码错误']), z.object({ token: z.string() })),
  本地可用,
);
