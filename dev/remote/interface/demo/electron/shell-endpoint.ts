import * as z from 'zod';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';

/** 这台机器上没有桌面外壳：要它做的事写进日志，在日志页面看得到。 */
export function 造桌面外壳接口<正文 extends z.ZodType>(
  名称: string,
  正文: 正文,
  说明: (正文: z.output<正文>) => string,
): 接口 {
  const 转告 = 接口逻辑.构造([new JSON参数解析插件(正文)], async ({ json }, _上游: object, { log }) => {
    await log.info('桌面外壳: %s', 说明(json));
    return new Right({});
  });
  return new 接口(`/api/demo/electron/${名称}`, 'post', 转告, new 常用接口返回器(z.never(), z.object({})));
}
