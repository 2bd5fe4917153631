/**
 * Broadcasts a value to listeners that live only as long as their host object. Adding a listener
 * ties it to a host through a WeakMap, while the hub keeps just a WeakRef; unbinding the host, or
 * its collection, takes the reference out of the set. A host carries one listener at a time and
 * can be bound again after unbinding.
 */
export type 监听器<值> = (值: 值) => Promise<void> | void;
export type 错误处理器<值> = (值: 值, 序号: number, 错误: unknown) => Promise<void> | void;

/** 监听器跟着宿主活：宿主解绑或不再存在，监听也就没了。 */
export class 集线器监听器宿主 {
  private 解除回调: (() => void) | null = null;

  绑定回调(函数: () => void): void {
    if (this.解除回调) throw new Error('此宿主已被绑定到一个监听器，不可重复绑定');
    this.解除回调 = 函数;
  }

  解绑(): void {
    const 解除 = this.解除回调;
    this.解除回调 = null;
    解除?.();
  }
}

/**
 * 宿主 → 它的监听器。集线器自己只弱引用监听器，
 * 所以监听器里用到宿主（多半会用到），也不会让宿主一直活着。
 */
const 监听器归属 = new WeakMap<集线器监听器宿主, WeakKey>();
const 清理注册器 = new FinalizationRegistry<() => void>((移除) => 移除());

/** 把值送给一组随时增减的异步监听器。 */
export class 集线器模型<值> {
  private readonly 监听器集合 = new Set<WeakRef<监听器<值>>>();
  private 错误处理器: 错误处理器<值> | null = null;

  设置错误处理器(处理器: 错误处理器<值> | null): void {
    this.错误处理器 = 处理器;
  }

  添加监听器(监听器: 监听器<值>, 宿主: 集线器监听器宿主): void {
    const 引用 = new WeakRef(监听器);
    // Held weakly so that neither the host's callback nor the finalization registry keeps the hub
    // alive.
    const 集线器 = new WeakRef(this);
    const 移除 = () => 集线器.deref()?.监听器集合.delete(引用);
    宿主.绑定回调(() => {
      移除();
      清理注册器.unregister(引用);
    });
    监听器归属.set(宿主, 监听器);
    this.监听器集合.add(引用);
    清理注册器.register(宿主, 移除, 引用);
  }

  /** 等所有监听器都有了结果，再按次序报告失败。 */
  async 广播(值: 值): Promise<void> {
    // Takes a snapshot, so listeners added during the broadcast wait for the next one. Collected
    // listeners are left out, and the reported positions count only those still alive.
    const 监听器们 = [...this.监听器集合].flatMap((引用) => 引用.deref() ?? []);
    // The async wrapper turns a synchronous throw into a rejection, so one bad listener cannot
    // stop the others from being called.
    const 结果们 = await Promise.allSettled(监听器们.map(async (监听器) => 监听器(值)));
    for (const [序号, 结果] of 结果们.entries()) {
      if (结果.status === 'rejected') await this.错误处理器?.(值, 序号, 结果.reason);
    }
  }
}
