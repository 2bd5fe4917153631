import * as z from 'zod';
import { 接口 } from '../../../../framework/interface';
import { 接口逻辑 } from '../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../framework/plugins';
import { Right } from '../../../../framework/result';
import { 常用接口返回器 } from '../../../../framework/returner';
import { 本地可用 } from '../../../../interface-logic/payload';

const 逻辑 = 接口逻辑.空逻辑().绑定(
  接口逻辑.构造(
    [new JSON参数解析插件(z.strictObject({ a: z.number(), b: z.number() }))],
    async ({ json: { a, b } }) => {
      return new Right({ res: a + b });
    },
  ),
);

/** 只有加法这一步，不经过接口也能用。 */
export const 加法示例接口 = 逻辑.获得最后接口();

export default new 接口(
  '/api/demo/base/add',
  'post',
  逻辑,
  new 常用接口返回器(z.never(), z.object({ res: z.number() })),
  本地可用,
);
