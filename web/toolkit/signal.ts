/*
 * Builds a notify and subscribe pair around a private set of listeners.
 */
import { 获得网页日志 } from './contracts/log';

type 监听器<T> = (内容: T) => void;

/** 一个监听器出错，不挡住别的，也不惊动发出的一方。 */
export function 创建信号<T = void>(): [通知: (内容: T) => void, 监听: (监听: 监听器<T>) => () => void] {
  const 监听器们 = new Set<监听器<T>>();
  return [
    (内容) => {
      // Iterating over a copy means a listener added during a notification is first called by the
      // next one.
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
