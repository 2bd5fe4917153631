const 最短 = 5000;
const 最长 = 60_000;

/**
 * 没成的事隔一会儿再做：故障越久，问得越稀；页面看不见时不问。
 * 每次没成都说一声 `没成`，成了说 `成了`；已经约好的不再约一次。
 */
export class 重试节奏 {
  private readonly 再来: () => void;
  private 起点: number | null = null;
  private 计时: ReturnType<typeof setTimeout> | undefined;

  constructor(再来: () => void) {
    this.再来 = 再来;
  }

  没成(): void {
    if (this.计时 !== undefined) return;
    const 现在 = performance.now();
    this.起点 ??= 现在;
    const 停顿 = Math.min(最长, Math.max(最短, (现在 - this.起点) / 3));
    this.计时 = setTimeout(() => this.到点(), 停顿);
  }

  成了(): void {
    clearTimeout(this.计时);
    this.计时 = undefined;
    this.起点 = null;
  }

  private 到点(): void {
    if (globalThis.document?.hidden) {
      document.addEventListener('visibilitychange', () => this.计时 !== undefined && this.到点(), { once: true });
      return;
    }
    this.计时 = undefined;
    this.再来();
  }
}
