/**
 * Wraps localStorage and sessionStorage so that callers keep working when the browser refuses to
 * store. Reads ask the device first and then memory; 写 falls back to memory, while 存住 throws if
 * the device will not keep the value. When a write fails, keys that 可以让位 accepts are removed one
 * at a time and the write is tried again.
 */
type 设备的 = {
  getItem(键: string): string | null;
  setItem(键: string, 值: string): void;
  removeItem(键: string): void;
};

/**
 * 浏览器的两处存储都从这里用。设备不肯存（关着、满了），就由这一页的内存记着：人照样用得了，只是关掉就忘。
 * 内存里的，设备上一定没有；设备上又有了，就是别的标签页后来存的。
 */
class 存处 {
  private readonly 名: 'localStorage' | 'sessionStorage';
  private readonly 内存 = new Map<string, string>();
  /** 服务那里还有的：地方不够时，它们让给别的。 */
  可以让位 = (_键: string): boolean => false;

  constructor(名: 'localStorage' | 'sessionStorage') {
    this.名 = 名;
  }

  读(键: string): string | null {
    return this.试(() => this.设备.getItem(键)) ?? this.内存.get(键) ?? null;
  }

  /** 从不抛出；null 是删掉。 */
  写(键: string, 值: string | null): void {
    if (值 !== null && this.试(() => this.存住(键, 值))) return;
    // A stale device copy must go, because 读 would prefer it to the newer value in memory.
    this.试(() => this.设备.removeItem(键));
    if (值 === null) this.内存.delete(键);
    else this.内存.set(键, 值);
  }

  /** 存不住就抛出，原来的还在：说过“留在这台设备上”的，不能只在内存里。 */
  存住(键: string, 值: string): true {
    // Filled once, on the first failure, and shortened on each retry, so the loop must end.
    let 让位的: string[] | undefined;
    for (;;) {
      try {
        this.设备.setItem(键, 值);
        this.内存.delete(键);
        return true;
      } catch (错误) {
        // A key that may itself be evicted gets an empty list, so one cache cannot push out
        // another.
        让位的 ??= this.可以让位(键) ? [] : this.键们().filter(this.可以让位);
        const 一个 = 让位的.pop();
        if (一个 === undefined) throw 错误;
        this.写(一个, null);
      }
    }
  }

  /** 现在存下的，下次打开还在不在。 */
  留得住(): boolean {
    const 键 = 'storage-probe';
    // A sizeable value, because storage that is nearly full may still accept a tiny one.
    const 住了 = this.试(() => this.存住(键, '0'.repeat(2000))) === true;
    this.写(键, null);
    return 住了;
  }

  键们(): string[] {
    return [...new Set([...(this.试(() => Object.keys(this.设备)) ?? []), ...this.内存.keys()])];
  }

  /** 每次现取：关着的存储，连取它都会抛出；工作线程里没有它。 */
  private get 设备(): 设备的 {
    return (globalThis as unknown as Record<string, 设备的>)[this.名] as 设备的;
  }

  private 试<T>(做: () => T): T | undefined {
    try {
      return 做();
    } catch {
      return undefined;
    }
  }
}

export const 本机存储 = new 存处('localStorage');
/** 只在这个标签页里，重新载入后还在。 */
export const 标签页存储 = new 存处('sessionStorage');
