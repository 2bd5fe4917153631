/** 定时器数不了更长的毫秒数：超过它，会立刻触发。 */
const 单次上限 = 2 ** 31 - 1;

/** 可以长过 24 天的重复定时；返回停止它的函数。 */
export function 长间隔重复(间隔毫秒: number, 回调: () => void): () => void {
  // Reassigned for every leg, so the returned stop function clears whichever timer is pending at
  // that moment.
  let 定时器: ReturnType<typeof setTimeout>;
  const 等 = (剩余: number) => {
    const 这次 = Math.min(剩余, 单次上限);
    定时器 = setTimeout(() => {
      if (剩余 > 这次) return 等(剩余 - 这次);
      // Rearming before the callback lets a stop call made inside it cancel the next round.
      等(间隔毫秒);
      回调();
    }, 这次);
    // 在 Node 里，只剩它时进程应当能结束。
    (定时器 as { unref?: () => void }).unref?.();
  };
  等(间隔毫秒);
  return () => clearTimeout(定时器);
}
