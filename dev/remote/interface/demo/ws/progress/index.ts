import { setTimeout as 等 } from 'node:timers/promises';
import * as z from 'zod';
import { 接口 } from '../../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../../service/framework/returner';

const 共几步 = 4;
const 每步毫秒 = 350;

/** 一件要做一会儿的事：每做完一步推送一次；没有推送通道也照样做完。 */
const 一步步做 = 接口逻辑.构造(
  [new JSON参数解析插件(z.strictObject({})), new WebSocket插件()],
  async ({ 推送通道 }) => {
    for (let step = 1; step <= 共几步; step += 1) {
      await 推送通道?.推送({ step, total: 共几步 });
      await 等(每步毫秒);
    }
    return new Right({});
  },
);

export default new 接口('/api/demo/ws/progress', 'post', 一步步做, new 常用接口返回器(z.never(), z.object({})));
