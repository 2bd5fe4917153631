/*
 * Tracks the page in view as a base page with keyed layers above it; the top layer wins, and real
 * changes to the stack call 变化后.
 */
import type { 埋点页面 } from '../../../toolkit/contracts/analytics-events';

/** 用户眼前是哪一页：路由给的基础页，加上流程、内页和弹层叠上去的。 */
class 页面栈 {
  /** 栈变化后调用；使用分析在这里接上。 */
  变化后: (() => void) | null = null;
  private 基础: 埋点页面 = 'other';
  private readonly 层: { 键: string; 页面: 埋点页面 }[] = [];

  获得当前页面(): 埋点页面 {
    return this.层.at(-1)?.页面 ?? this.基础;
  }

  设置基础页面(页面: 埋点页面): void {
    this.基础 = 页面;
    this.变化后?.();
  }

  压入页面层(键: string, 页面: 埋点页面): void {
    // Pushing a key twice is ignored, so one removal is enough.
    if (this.层.some((项) => 项.键 === 键)) return;
    this.层.push({ 键, 页面 });
    this.变化后?.();
  }

  移除页面层(键: string): void {
    const 位置 = this.层.findIndex((项) => 项.键 === 键);
    if (位置 < 0) return;
    this.层.splice(位置, 1);
    this.变化后?.();
  }
}

export const 埋点页面栈 = new 页面栈();
