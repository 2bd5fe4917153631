/**
 * Pairs a WeakSet, which spots duplicates, with a set of WeakRefs, which can be walked.
 */
const 最低门槛 = 200;

/** 可以逐个走过、又不让成员活着的集合；涨到门槛时清掉已经没了的。 */
export class 弱集合<T extends object> {
  private readonly 引用们 = new Set<WeakRef<T>>();
  private readonly 已有 = new WeakSet<T>();
  private 门槛 = 最低门槛;

  加入(成员: T): void {
    if (this.已有.has(成员)) return;
    this.已有.add(成员);
    this.引用们.add(new WeakRef(成员));
    // With 150 survivors the next sweep waits for 300 references; with 80 it waits for 200.
    if (this.引用们.size >= this.门槛) this.门槛 = Math.max(最低门槛, 2 * this.活着的().length);
  }

  活着的(): T[] {
    return [...this.引用们].flatMap((引用) => {
      const 成员 = 引用.deref();
      if (!成员) this.引用们.delete(引用);
      return 成员 ?? [];
    });
  }
}
