/**
 * Spaces out retries of failed work: a failure arms one timer, and the pause grows with the time
 * since the first failure. The moment the service asked to be left alone until is module state, so
 * it delays every instance.
 */
const 最短 = 5000;
const 最长 = 60_000;
/** 服务说的也许不对：再久也隔这么久看一眼。 */
const 最多听它 = 300_000;

/** 服务说的回来的时候，`performance.now()` 的一刻。 */
let 服务回来于 = 0;

/** 服务自己说了多久以后再来：在那之前谁也不自动再问。0 是它已经好了。 */
export function 服务说过会儿再来(毫秒: number): void {
  服务回来于 = 毫秒 && performance.now() + Math.min(毫秒, 最多听它);
}

/**
 * 没成的事隔一会儿再做：故障越久，问得越稀；页面看不见时不问。
 * 每次没成都说一声 `没成`，成了说 `成了`；已经约好的不再约一次。
 * `别的好着`：服务在答话，只有这一件坏着；多问不会早些好，所以稀得快。
 */
export class 重试节奏 {
  private readonly 再来: () => void;
  private 起点: number | null = null;
  private 计时: ReturnType<typeof setTimeout> | undefined;

  constructor(再来: () => void) {
    this.再来 = 再来;
  }

  没成(别的好着 = false): void {
    if (this.计时 !== undefined) return;
    const 现在 = performance.now();
    this.起点 ??= 现在;
    const 坏了多久 = 现在 - this.起点;
    // After 60 s of failure the pause is 20 s, or the 60 s cap when the rest works.
    const 停顿 = Math.max(最短, Math.min(最长, 别的好着 ? 2 * 坏了多久 : 坏了多久 / 3));
    // 一半到全部：大家不在同一刻再来，服务才站得起来。
    const 错开 = 停顿 * (0.5 + Math.random() / 2);
    this.计时 = setTimeout(() => this.到点(), Math.max(0, 服务回来于 - 现在) + 错开);
  }

  成了(): void {
    clearTimeout(this.计时);
    this.计时 = undefined;
    this.起点 = null;
  }

  private 到点(): void {
    if (globalThis.document?.hidden) {
      // 计时 keeps the spent timer id while the page is hidden, so further 没成 calls book nothing.
      document.addEventListener('visibilitychange', () => this.计时 !== undefined && this.到点(), { once: true });
      return;
    }
    this.计时 = undefined;
    this.再来();
  }
}
