/*
 * Serves the shared 本地登录 logic at the application's own path with Vorbel跨域头. The error enum
 * repeats the two Left strings of 本地登录, so they must change together.
 */
import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../app/cross-origin';
import { 接口 } from '../../../../../framework/interface';
import { 常用接口返回器 } from '../../../../../framework/returner';
import { 本地可用 } from '../../../../../interface-logic/payload';
import { 本地登录 } from '../../../../../interface-logic/user/sign-in';

export default new 接口(
  '/api/project/vorbel/auth/local-login',
  'post',
  本地登录,
  new 常用接口返回器(z.enum(['未开启本地模式', '默认系统用户不存在']), z.object({ token: z.string() }), Vorbel跨域头),
  本地可用,
);
