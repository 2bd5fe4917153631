/*
 * Holds what the notice list and detail views do alike: reading and acting. 读取 numbers each read,
 * so a later one turns the earlier answer into undefined, and registers a failed one to run 刷新
 * again. 问过再做 asks, acts and refreshes, with 忙碌 turning away a second action meanwhile.
 */
import { 双语 } from '../../toolkit/texts/pair';
import { 创建按钮, 块, 换内容, 状态行 } from '../kit/controls';
import { 不用再读, 记下没读出来 } from '../kit/view';
import { 翻译固定文案 } from '../texts';
import type { 公告结果 } from './shared';

const 也许办了 = () => 双语('也许已经办好了，先看看它现在的状态。', ' It may have worked: check its status first.');

/** 列表和详情共有的：编了号的加载，和一次只做一件的操作。 */
export abstract class 公告视图基类 {
  readonly 根元素 = 块('ds-stack');
  protected readonly 状态 = new 状态行();
  private 请求序号 = 0;
  private 忙碌 = false;

  abstract 刷新(): Promise<void>;

  取消请求(): void {
    this.请求序号 += 1;
    不用再读(this);
  }

  /** 过时的回答是空的；失败的原因已经写在状态行里。 */
  protected async 读取<数据>(提示: string, 请求: Promise<公告结果<数据>>): Promise<公告结果<数据> | undefined> {
    this.取消请求();
    const 序号 = this.请求序号;
    this.状态.说(提示);
    const 结果 = await 请求;
    if (序号 !== this.请求序号) return undefined;
    this.状态.说(结果.成功 ? '' : 结果.消息, !结果.成功);
    if (!结果.成功) 记下没读出来(this, () => this.刷新());
    return 结果;
  }

  protected 放重试(区: HTMLElement, 名称: string): void {
    换内容(
      区,
      块(
        '',
        创建按钮(翻译固定文案('重试'), () => this.刷新(), { 名称 }),
      ),
    );
  }

  protected async 问过再做(问: () => Promise<boolean>, 做: () => Promise<公告结果<unknown>>): Promise<void> {
    if (this.忙碌 || !(await 问())) return;
    this.忙碌 = true;
    try {
      const 结果 = await 做();
      // A missing answer may hide a success, so the view is refreshed then too. The message comes
      // after that, since 读取 overwrites the status line.
      if (结果.成功 || 结果.没回音) await this.刷新();
      if (!结果.成功) this.状态.说(结果.消息 + (结果.没回音 ? 也许办了() : ''), true);
    } finally {
      this.忙碌 = false;
    }
  }
}
