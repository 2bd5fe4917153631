/*
 * Creates and recognises cancellation errors, and lets a caller stop waiting for a promise when a
 * signal aborts.
 */
import { 获得当前语言 } from './language';

/** 信号自带原因时原样返回，调用方据此认出自己的取消。 */
export function 创建中止错误(信号: AbortSignal): unknown {
  if (信号.reason !== undefined) return 信号.reason;
  return new DOMException(获得当前语言() === 'en-US' ? 'The operation was cancelled' : '操作已取消', 'AbortError');
}

export function 是中止错误(错误: unknown, 信号?: AbortSignal): boolean {
  // A custom reason can be any value, so it is recognised only by identity and only when its
  // signal is passed in.
  if (信号?.aborted && 错误 === 信号.reason) return true;
  return 错误 instanceof DOMException && 错误.name === 'AbortError';
}

/** 只停止等待；任务本身照常跑完，迟到的结果被丢弃。 */
export function 等待可取消任务<T>(任务: Promise<T>, 信号?: AbortSignal): Promise<T> {
  if (!信号) return 任务;
  return new Promise<T>((完成, 失败) => {
    const 中止 = () => 失败(创建中止错误(信号));
    // 已经中止时也接住任务，免得它迟到的失败无人处理。
    任务.then(完成, 失败).finally(() => 信号.removeEventListener('abort', 中止));
    if (信号.aborted) 中止();
    else 信号.addEventListener('abort', 中止, { once: true });
  });
}
