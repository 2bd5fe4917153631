/*
 * Decides when background work for a user may run: after the first page has settled, one task
 * after another, or one shared run per user and token. Both factories keep their state in a map of
 * their own, so separate queues do not wait for each other.
 */
import { API管理器 } from '../../../toolkit/request/api-manager';

/** 第一页正忙着问和画：不急的事过两秒，等浏览器也空下来再做。 */
export const 等闲下来 = (): Promise<void> =>
  new Promise((完成) => {
    // Without requestIdleCallback the wait ends after the two seconds; with it, the timeout caps
    // the extra wait at 3000 ms.
    const 空了再说 = () =>
      window.requestIdleCallback ? window.requestIdleCallback(() => 完成(), { timeout: 3000 }) : 完成();
    setTimeout(空了再说, 2000);
  });

/** 同一用户的任务一个接一个；前一个失败，后一个照样开始。 */
export function 创建用户队列(): <T>(用户id: string, 任务: () => Promise<T>) => Promise<T> {
  const 队尾 = new Map<string, Promise<unknown>>();
  return (用户id, 任务) => {
    const 本次 = (队尾.get(用户id) ?? Promise.resolve()).then(任务, 任务);
    // Removes the entry only while it is still the last one; otherwise a new task would miss the
    // queued one and run beside it.
    const 做完 = () => void (队尾.get(用户id) === 本次 && 队尾.delete(用户id));
    队尾.set(用户id, 本次);
    本次.then(做完, 做完);
    return 本次;
  };
}

/**
 * 一个用户同时只跑一次，后来的共用它的结果。
 * 重新登录后令牌换了，旧的那次会自己停下：等它停了再跑新的。
 */
export function 创建独跑任务<T>(
  执行: (用户id: string, token: string | null) => Promise<T>,
): (用户id: string) => Promise<T> {
  const 进行中 = new Map<string, { token: string | null; 结果: Promise<T> }>();
  return (用户id) => {
    const token = API管理器.获得token();
    const 旧的 = 进行中.get(用户id);
    // The same token shares the running promise, including its failure; another token queues a
    // fresh run behind the old one.
    if (旧的?.token === token) return 旧的.结果;
    const 开始 = () => 执行(用户id, token);
    const 结果 = (旧的 ? 旧的.结果.then(开始, 开始) : 开始()).finally(() => {
      if (进行中.get(用户id)?.结果 === 结果) 进行中.delete(用户id);
    });
    进行中.set(用户id, { token, 结果 });
    return 结果;
  };
}
