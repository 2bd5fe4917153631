/*
 * Defines the signals through which session code tells other code about changes. Each signal is a
 * pair of functions over one private set: notifying runs the current listeners synchronously,
 * listening returns a function that unsubscribes. Nothing is kept for listeners that join later.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';

type 监听器<T> = (内容: T) => void;

/** 一个监听器出错，不挡住别的，也不惊动发出的一方。 */
function 创建信号<T = void>(): [通知: (内容: T) => void, 监听: (监听: 监听器<T>) => () => void] {
  const 监听器们 = new Set<监听器<T>>();
  return [
    (内容) => {
      // Runs over a copy, so a listener added during a round waits for the next one.
      for (const 监听 of [...监听器们]) {
        try {
          监听(内容);
        } catch (错误) {
          void 获得网页日志().error('信号监听器出错', 错误);
        }
      }
    },
    (监听) => {
      监听器们.add(监听);
      return () => 监听器们.delete(监听);
    },
  ];
}

/** 换了人或没有人了：内存里属于上一个用户的东西都要清空。 */
export const [重置会话数据, 监听会话重置] = 创建信号();

/** 服务答了账号（离线时没有服务端的内容）：跟着账号走的标记这时对齐。 */
export const [通知账号已载入, 监听账号已载入] = 创建信号<{
  用户id: string;
  token: string | null;
  服务端?: { 已展示: readonly string[]; 已看集合: Readonly<Record<string, unknown>> };
}>();

/** 声音的开关变了：正在响的要停，音乐要跟上。 */
export const [刷新声音开关, 监听声音开关] = 创建信号();

/** 用户的数据写过了：缓存着的页面再显示时要重读。 */
export const [通知数据已变, 监听数据已变] = 创建信号();

/** 打卡有了结果时，打卡的那一页已经不在眼前：现在显示着计划的要重读。 */
export const [通知打卡晚到, 监听打卡晚到] = 创建信号();

/** 自己选了离线进入的人，又够得着服务了。 */
export const [通知离线结束, 监听离线结束] = 创建信号();

export const [通知饮食变更, 订阅饮食变更] = 创建信号<{ 刷新饮食记录: boolean }>();

/** 饮食记录或餐照写过了。 */
export function 标记饮食数据已更新(): void {
  通知饮食变更({ 刷新饮食记录: true });
  通知数据已变();
}
