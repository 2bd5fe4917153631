import type * as z from 'zod';
import { 集线器监听器宿主 } from '../../../service/framework/hub';
import type { 推送通道 } from '../../../service/framework/plugins/web-socket';
import { type 日志条目, 日志模型 } from '../../../service/model/log/log-model';
import type { 日志回答模式 } from '../../../web/toolkit/contracts/api/admin';
import { 远端句柄 } from '../model/schema';

const 写成回答 = ({ 时间, 消息 }: 日志条目) => ({ 时间: 时间.getTime(), 消息 });

/** 不再是管理员、换了密码，它就和原来不一样。 */
async function 读身份(管理员id: string): Promise<string | undefined> {
  const 账号 = 远端句柄().selectFrom('user').select('token_generation').where('is_admin', '=', 1);
  return (await 账号.where('id', '=', 管理员id).executeTakeFirst())?.token_generation.toString();
}

/** 答现有的日志；页面开着推送通道的话，新的一条一条送去，直到它关闭，或者看的人不能再看。 */
export async function 读取并跟随日志(
  模型: 日志模型,
  推送通道: 推送通道 | undefined,
  管理员id: string,
): Promise<z.infer<typeof 日志回答模式>> {
  if (推送通道) {
    const 身份 = await 读身份(管理员id);
    const 送去 = async (条目: 日志条目) => {
      if (身份 !== undefined && (await 读身份(管理员id)) === 身份) await 推送通道.推送({ 新日志: 写成回答(条目) });
      else 推送通道.关闭();
    };
    const 宿主 = new 集线器监听器宿主();
    let 在途 = 0;
    模型.添加日志监听器(async (条目) => {
      // 写日志的人会等监听者，所以不等网络：看日志的电脑睡着了，服务不能跟着停。
      if (在途 >= 日志模型.最大日志数量) return 推送通道.关闭();
      在途 += 1;
      // 服务正在关的时候，也就读不到身份了。
      void 送去(条目)
        .catch(() => 推送通道.关闭())
        .finally(() => {
          在途 -= 1;
        });
    }, 宿主);
    // 宿主只由这里留住。
    推送通道.当关闭(() => 宿主.解绑());
  }
  return { 日志列表: 模型.获得日志列表().map(写成回答) };
}
