/**
 * Delays scene changes and neighbour preloading until the cabinet rests. The host reports
 * movement, a chosen target and rest; rest starts a sync timer and a preload, and new movement
 * cancels both. The host must call 已同步 after a change, or 待同步 stays set and the next rest syncs
 * again.
 */
export type 同步宿主 = {
  取当前系列id(): string;
  已停稳(): boolean;
  同步场景(): void;
  无手势(): boolean;
  预载相邻(): void;
};

const 同步延迟 = 60;

/** 换场景和预载都很重：等柜子停稳、手指离开了再做。 */
export class 展柜系列同步器 {
  待同步 = false;
  已同步系列id: string | undefined;
  private 同步定时器: ReturnType<typeof setTimeout> | undefined;
  private 撤销预载: (() => void) | undefined;
  private readonly 宿主: 同步宿主;

  constructor(宿主: 同步宿主) {
    this.宿主 = 宿主;
  }

  目标定了(): void {
    if (this.宿主.取当前系列id() !== this.已同步系列id) this.待同步 = true;
  }

  已同步(系列id: string): void {
    this.待同步 = false;
    this.已同步系列id = 系列id;
  }

  停稳了(): void {
    if (this.待同步)
      this.同步定时器 ??= setTimeout(() => {
        this.同步定时器 = undefined;
        // Checked again because the state may have changed during the 60 ms.
        if (this.宿主.已停稳() && this.待同步) this.宿主.同步场景();
      }, 同步延迟);
    this.安排预载();
  }

  开始动了(): void {
    this.取消全部();
  }

  安排预载(): void {
    this.取消预载();
    const 预载 = () => {
      this.撤销预载 = undefined;
      if (this.宿主.已停稳() && this.宿主.无手势()) this.宿主.预载相邻();
    };
    if (window.requestIdleCallback) {
      const 号 = window.requestIdleCallback(预载, { timeout: 2000 });
      this.撤销预载 = () => window.cancelIdleCallback?.(号);
    } else {
      const 号 = setTimeout(预载, 50);
      this.撤销预载 = () => clearTimeout(号);
    }
  }

  取消全部(): void {
    this.取消同步();
    this.取消预载();
  }

  /**
   * 待同步 is kept, so the next 停稳了 schedules the change again.
   */
  取消同步(): void {
    clearTimeout(this.同步定时器);
    this.同步定时器 = undefined;
  }

  取消预载(): void {
    this.撤销预载?.();
    this.撤销预载 = undefined;
  }
}
