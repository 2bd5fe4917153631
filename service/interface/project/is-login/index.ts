/*
 * Serves 查询登录状态 by POST; z.never() declares that it has no business error, so being logged out is
 * a success with isLogin false.
 */
import * as z from 'zod';
import { 接口 } from '../../../framework/interface';
import { 常用接口返回器 } from '../../../framework/returner';
import { 本地可用 } from '../../../interface-logic/payload';
import { 查询登录状态 } from '../../../interface-logic/user/sign-in';

export default new 接口(
  '/api/project/is-login',
  'post',
  查询登录状态,
  new 常用接口返回器(z.never(), z.object({ isLogin: z.boolean() })),
  本地可用,
);
