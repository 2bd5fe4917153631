import type * as z from 'zod';
import { 集线器监听器宿主 } from '../../../service/framework/hub';
import type { 推送通道 } from '../../../service/framework/plugins/web-socket';
import { type 日志条目, 日志模型 } from '../../../service/model/log/log-model';
import type { 日志回答模式 } from '../../../web/toolkit/contracts/api/admin';

const 写成回答 = ({ 时间, 消息 }: 日志条目) => ({ 时间: 时间.getTime(), 消息 });

/** 答现有的日志；页面开着推送通道的话，新的一条一条送去，直到它关闭。 */
export function 读取并跟随日志(模型: 日志模型, 推送通道: 推送通道 | undefined): z.infer<typeof 日志回答模式> {
  if (推送通道) {
    const 宿主 = new 集线器监听器宿主();
    let 在途 = 0;
    模型.添加日志监听器(async (条目) => {
      // 写日志的人会等监听者，所以不等网络：看日志的电脑睡着了，服务不能跟着停。
      if (在途 >= 日志模型.最大日志数量) return 推送通道.关闭();
      在途 += 1;
      void 推送通道.推送({ 新日志: 写成回答(条目) }).finally(() => {
        在途 -= 1;
      });
    }, 宿主);
    // 宿主只由这里留住。
    推送通道.当关闭(() => 宿主.解绑());
  }
  return { 日志列表: 模型.获得日志列表().map(写成回答) };
}
