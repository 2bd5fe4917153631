/**
 * Measures time in 200 ms ticks that count either as running or as held, and tells whether a
 * pointer or keyboard focus rests inside an element.
 */
const 一步毫秒 = 200;
/** 鼠标忘在上面的，也总有到时的时候。 */
export const 最多停毫秒 = 60_000;

/** 鼠标停在上面，或者用键盘走到了里面。手指按过的也有焦点，那不算。 */
export const 有人停在 = (处: Element | null): boolean =>
  处 !== null && (处.matches(':hover') || 处.querySelector(':focus-visible') !== null);

/** 停着就不走的钟；设备睡着的工夫也不算。答停下的操作。 */
export function 走钟(停着: () => boolean, 每步: (走了: number, 停着: boolean) => void): () => void {
  let [走了, 停了, 上次] = [0, 0, Date.now()];
  const 计时 = setInterval(() => {
    const 现在 = Date.now();
    // A tick counts for at most 400 ms, so waking after ten minutes of sleep adds 400 ms, not
    // 600,000.
    const 过了 = Math.min(现在 - 上次, 2 * 一步毫秒);
    // Held time adds up over the clock's whole life, not per pause; once it reaches 60 s the clock
    // runs on regardless.
    const 停 = 停了 < 最多停毫秒 && 停着();
    if (停) 停了 += 过了;
    else 走了 += 过了;
    上次 = 现在;
    每步(走了, 停);
  }, 一步毫秒);
  return () => clearInterval(计时);
}
