import { setTimeout as 等 } from 'node:timers/promises';
import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 实现契约 } from '../../../../../../service/interface-logic/project/app-interface';
import { 示例进度契约 } from '../../../../../../web/toolkit/contracts/api/demo';

const 共几步 = 4;
const 每步毫秒 = 350;

/** 一件要做一会儿的事：每做完一步推送一次；没有推送通道也照样做完。 */
const 一步步做 = 接口逻辑.构造([new JSON参数解析插件(示例进度契约.正文), new WebSocket插件()], async ({ 推送通道 }) => {
  for (let step = 1; step <= 共几步; step += 1) {
    await 推送通道?.推送({ step, total: 共几步 });
    await 等(每步毫秒);
  }
  return new Right({});
});

export default 实现契约(示例进度契约, 一步步做);
