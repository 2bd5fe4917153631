import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../service/app/cross-origin';
import { 接口 } from '../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../service/framework/plugins';
import { Left, Right } from '../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../service/framework/returner';
import { jwt插件 } from '../../../../service/global/plugin';
import { 地址里的编号 } from '../../../../service/interface-logic/project/app-interface';
import { 令牌有效, type 登录声明 } from '../../../../service/interface-logic/user/login-claims';
import { 云函数路径, 没同意AI } from '../../../../web/toolkit/contracts/api/contract';
import { type JSON对象, JSON对象模式 } from '../../../../web/toolkit/contracts/envelope';
import { 服务函数表 } from '../../functions';
import { 是删除的重试 } from '../../functions/delete-account';
import { 远端句柄 } from '../../model/schema';
import { 临时替换 } from '../../overrides';

/** 照片写成数据地址，也从这里来。 */
const 参数 = new JSON参数解析插件(z.strictObject({ name: z.string(), data: JSON对象模式 }), { limit: '10mb' });

/** 账号可能刚刚删掉了，所以先只看令牌。 */
const 检查令牌 = 接口逻辑.构造([jwt插件.解析器], async ({ userId, generation, iat }, _上游: object) =>
  userId === undefined ? new Left('未登录') : new Right({ userId, generation, iat }),
);

/** 一条路径，许多函数：按名字找到它，照它自己的模式查参数。 */
const 调用函数 = 接口逻辑.构造(
  [参数, 地址里的编号] as const,
  async ({ json, query }, 声明: 登录声明 & { userId: string }) => {
    const { userId } = 声明;
    const [name, data]: [string, JSON对象] = [json.name, { ...(query as JSON对象), ...json.data }];
    if (
      !(await 远端句柄()
        .selectFrom('user')
        .select('id')
        .where('id', '=', userId)
        .where(令牌有效(声明))
        .executeTakeFirst())
    ) {
      const 删过了 = await 是删除的重试(userId, name, data.operationId);
      return 删过了 ? new Right({ result: { success: true } as JSON对象 }) : new Left('未登录');
    }
    const 函数 = 临时替换.服务函数.get(name) ?? 服务函数表.get(name);
    if (!函数) return new Left('功能未开启');
    const 结果 = await 函数(userId, data);
    if (结果 === 没同意AI) return new Left(没同意AI);
    return 结果 ? new Right({ result: 结果 }) : new Left('请求无效');
  },
);

export default new 接口(
  云函数路径,
  'post',
  检查令牌.绑定(调用函数),
  new 常用接口返回器(
    z.enum(['未登录', '功能未开启', '请求无效', 没同意AI]),
    z.object({ result: JSON对象模式 }),
    Vorbel跨域头,
  ),
);
