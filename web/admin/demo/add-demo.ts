/*
 * Sends two numbers to the service and shows their sum. Each input event stores its number and
 * starts 计算结果, which first aborts the request before it. A generation number and the abort signal
 * together decide whether an answer may still be written, and unloading uses the same pair to
 * silence whatever is on its way.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 加法契约 } from '../../toolkit/contracts/api/demo';
import { 数字输入框 } from '../../toolkit/form/inputs';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';

/** 两个数交给服务相加；打字很快时，只有最后一次的回答算数。 */
export class 加法演示 extends 组件基类 {
  /**
   * null stands for a box without a number; 计算结果 then asks for input and sends nothing.
   */
  private a: number | null;
  private b: number | null;
  /**
   * Goes up with each calculation and at unload. If typing 1 and then 12 starts calls 1 and 2, the
   * first finds 2 here when its answer comes and writes nothing.
   */
  private 请求代次 = 0;
  private 请求控制器: AbortController | undefined;
  private readonly 结果 = 创建元素('output', {
    style: { minHeight: '32px', fontSize: '20px', fontWeight: '700', fontVariantNumeric: 'tabular-nums' },
  });

  static {
    组件基类.注册组件('tovk-add-demo', 加法演示);
  }

  constructor({ a = 0, b = 0 }: { a?: number; b?: number } = {}) {
    super();
    this.a = a;
    this.b = b;
  }

  async 计算结果(): Promise<void> {
    const { a, b } = this;
    this.请求代次 += 1;
    const 代次 = this.请求代次;
    this.请求控制器?.abort();
    const 控制器 = new AbortController();
    const 信号 = 控制器.signal;
    this.请求控制器 = 控制器;
    // Checked after the abort and the new generation, so emptying a box also cancels the running
    // request, whose answer would otherwise replace this prompt.
    if (a === null || b === null) {
      this.结果.textContent = 双语('请输入两个数字', 'Enter two numbers');
      return;
    }
    try {
      const { res } = await 调用(加法契约, { a, b }, { 信号 });
      if (代次 === this.请求代次 && !信号.aborted) this.结果.textContent = String(res);
    } catch (错误) {
      // An abort through this call's own signal is expected and ends quietly; other errors go on
      // to the caller.
      if (!是中止错误(错误, 信号)) throw 错误;
    }
  }

  protected override 当加载时(): void {
    const 第一个 = 双语('输入第一个数字', 'First number');
    const 第二个 = 双语('输入第二个数字', 'Second number');
    const 输入框a = new 数字输入框({ 值: this.a, 占位符: 第一个, 可访问名称: 第一个 });
    const 输入框b = new 数字输入框({ 值: this.b, 占位符: 第二个, 可访问名称: 第二个 });
    输入框a.监听发出事件('输入', () => {
      this.a = 输入框a.获得值();
      return this.计算结果();
    });
    输入框b.监听发出事件('输入', () => {
      this.b = 输入框b.获得值();
      return this.计算结果();
    });
    this.shadow.append(创建竖排([输入框a, 输入框b, this.结果]));
    // 不等它：离开文档时要立刻中止，不能排在一次慢请求后面。
    void this.安全执行(() => this.计算结果());
  }

  protected override 当卸载时(): void {
    this.请求代次 += 1;
    this.请求控制器?.abort();
  }
}
