import type { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 实现契约, type 收到的正文 } from '../../../../../service/interface-logic/project/app-interface';
import type { 契约 } from '../../../../../web/toolkit/contracts/api/contract';

/** 这台机器上没有桌面外壳：要它做的事写进日志，在日志页面看得到。 */
export function 造桌面外壳接口<约 extends 契约>(约: 约, 说明: (正文: 收到的正文<约>) => string): 接口 {
  const 转告 = 接口逻辑.构造([new JSON参数解析插件<约['正文']>(约.正文)], async ({ json }, _上游: object, { log }) => {
    await log.info('桌面外壳: %s', 说明(json));
    return new Right({});
  });
  return 实现契约<契约>(约, 转告);
}
