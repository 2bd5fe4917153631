import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../service/app/cross-origin';
import { 接口 } from '../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../service/framework/plugins';
import { Left, Right } from '../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../service/framework/returner';
import { 检查系统用户登录 } from '../../../../service/interface-logic/check/check-login-jwt';
import { 云函数路径 } from '../../../../web/toolkit/contracts/api/contract';
import { JSON对象模式 } from '../../../../web/toolkit/contracts/envelope';
import { 服务函数表 } from '../../functions';
import { 临时替换 } from '../../overrides';

const 参数 = new JSON参数解析插件(z.strictObject({ name: z.string(), data: JSON对象模式 }));

/** 一条路径，许多函数：按名字找到它，照它自己的模式查参数。 */
const 调用函数 = 接口逻辑.构造([参数], async ({ json: { name, data } }, { userId }: { userId: string }) => {
  const 函数 = 临时替换.服务函数.get(name) ?? 服务函数表.get(name);
  if (!函数) return new Left('功能未开启');
  const 结果 = await 函数(userId, data);
  return 结果 ? new Right({ result: 结果 }) : new Left('请求无效');
});

export default new 接口(
  云函数路径,
  'post',
  检查系统用户登录.绑定(调用函数),
  new 常用接口返回器(z.enum(['未登录', '功能未开启', '请求无效']), z.object({ result: JSON对象模式 }), Vorbel跨域头),
);
