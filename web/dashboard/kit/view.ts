/*
 * Runs reads whose answers are drawn into a spot on the page, keeping just the latest one. 最新加载
 * numbers each run and aborts the one before; 填入 and 后台数据视图 put placeholders, results and errors
 * around that. A read that fails puts its reader into a map shared by the whole module, and
 * 再读没读出来的 later runs what is in there, while starting or cancelling a read takes its entry out.
 */
import type { 子内容 } from '../../toolkit/base';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 创建加载占位, 创建读取失败块, 创建错误行 } from './blocks';
import { 块, 换内容 } from './controls';
import { type 日期范围, 错误文案 } from './formats';

export type 后台嵌入视图 = { readonly 根元素: HTMLElement; 打开(): Promise<void>; 销毁(): void };
export type 读取日期 = () => 日期范围;

/** 眼前没读出来的各处，和各自怎样再读。 */
const 没读出来的 = new Map<object, () => unknown>();
export const 记下没读出来 = (谁: object, 再读: () => unknown) => void 没读出来的.set(谁, 再读);
export const 不用再读 = (谁: object) => void 没读出来的.delete(谁);

/** 只把没读出来的再读一遍：别处的筛选、页码和正在写的字都不动。 */
export function 再读没读出来的(): void {
  const 各处 = [...没读出来的.values()];
  // Emptied before the rerun, which works on a copy: a read that fails again puts itself back, and
  // clearing afterwards would drop it.
  没读出来的.clear();
  for (const 再读 of 各处) void 再读();
}

/** 一块地方的加载：只有最新的一次算数，早先的回答和错误都丢掉。 */
export class 最新加载 {
  private 请求序号 = 0;
  private 控制器: AbortController | undefined;

  取消(): void {
    // The number is what makes old answers stale, since a read may ignore its signal and still
    // finish: a second run raises it from 1 to 2, and 仍有效 of the first then compares 1 with 2.
    this.请求序号 += 1;
    this.控制器?.abort();
    不用再读(this);
  }

  开始(): { 信号: AbortSignal; 仍有效: () => boolean } {
    this.取消();
    this.控制器 = new AbortController();
    const 序号 = this.请求序号;
    return { 信号: this.控制器.signal, 仍有效: () => 序号 === this.请求序号 };
  }

  async 运行<值>(
    读: (信号: AbortSignal) => Promise<值>,
    画: (值: 值, 信号: AbortSignal) => unknown,
    失败: (错误: unknown) => void,
    再读: () => unknown = () => this.运行(读, 画, 失败),
  ): Promise<void> {
    const { 信号, 仍有效 } = this.开始();
    try {
      const 值 = await 读(信号);
      if (仍有效()) await 画(值, 信号);
    } catch (错误) {
      if (!仍有效() || 是中止错误(错误, 信号)) return;
      记下没读出来(this, 再读);
      失败(错误);
    }
  }

  /** 先放占位，再放内容；失败了可以重试。 */
  填入<值>(区域: HTMLElement, 读: (信号: AbortSignal) => Promise<值>, 画: (值: 值) => 子内容): Promise<void> {
    const 再读 = () => this.填入(区域, 读, 画);
    换内容(区域, 创建加载占位());
    return this.运行(
      读,
      (值) => 换内容(区域, 画(值)),
      (错误) => 换内容(区域, 创建读取失败块(错误, 再读)),
      () => 区域.isConnected && 再读(),
    );
  }
}

/** 按当前的日期读一次，画出来。 */
export class 后台数据视图<回答> implements 后台嵌入视图 {
  readonly 根元素 = 块('ds-stack');
  private readonly 加载 = new 最新加载();
  readonly 打开: () => Promise<void>;

  constructor(
    读取日期: 读取日期,
    读取数据命令: (范围: 日期范围, 信号: AbortSignal) => Promise<回答>,
    渲染: (回答: 回答, 范围: 日期范围) => 子内容,
    读全了: (回答: 回答) => boolean = () => true,
  ) {
    this.打开 = () => {
      const 范围 = 读取日期();
      换内容(this.根元素, 创建加载占位());
      return this.加载.运行(
        (信号) => 读取数据命令(范围, 信号),
        (回答) => {
          换内容(this.根元素, 渲染(回答, 范围));
          // An incomplete answer is still shown, but registered for rereading as if it had failed.
          if (!读全了(回答)) 记下没读出来(this.加载, this.打开);
        },
        (错误) => 换内容(this.根元素, 创建错误行(错误)),
        this.打开,
      );
    };
  }

  销毁(): void {
    this.加载.取消();
  }
}

export type 读取结果<值> = { 状态: 'ok'; 值: 值 } | { 状态: 'error'; 错误: string };

export async function 包装读取结果<值>(读: () => Promise<值>): Promise<读取结果<值>> {
  try {
    return { 状态: 'ok', 值: await 读() };
  } catch (错误) {
    return { 状态: 'error', 错误: 错误文案(错误) };
  }
}
