/*
 * Tracks conversations whose latest words may not have reached the service and decides whether the
 * person can leave yet. 存下 is the central path: success clears the conversation from 没存好的, failure
 * puts it back with a flag for refusal, and the page hears either result. Leaving and switching
 * wait a bounded time on that path, while the final save bypasses it and reports nothing.
 */
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import type { 问法 } from '../../shell/data/document-store';
import type { 打开的对话 } from './conversation';
import { 轮次箱 } from './pending-round';

/** 要离开、要换一段的人不多等：再久，会以为按钮坏了。 */
export const 最多让人等 = 2500;

export type 保管的页面 = {
  用户id: string;
  开着的(): 打开的对话;
  存好了(对话: 打开的对话, 原来的删了: boolean): void;
  /** 过一会儿还要再存；`没收` 是服务不肯收，多半再存也一样。 */
  没存上(对话: 打开的对话, 没收: boolean): void;
};

/** 还没存好的：开着的那一段，和人换开以后没存上的那几段。 */
export class 对话保管 {
  private readonly 页面: 保管的页面;
  private readonly 没存好的 = new Map<打开的对话, boolean>();

  constructor(页面: 保管的页面) {
    this.页面 = 页面;
  }

  /** 给了 `问`，就是别的设备也许接着聊了：没有要存的也读一遍。 */
  async 存下(对话: 打开的对话, 问?: 问法): Promise<void> {
    // Read before the await, because saving may change the id and the comparison below needs the
    // old one.
    const { 历史文档id } = 对话;
    try {
      await (问 ? 对话.重读(问) : 对话.保存());
      this.没存好的.delete(对话);
      this.页面.存好了(对话, 历史文档id !== undefined && 历史文档id !== 对话.历史文档id);
    } catch (错误) {
      if (对话.有没存的) {
        const 没收 = 错误 instanceof 接口请求错误 && !('留着' in 错误);
        this.没存好的.set(对话, 没收);
        this.页面.没存上(对话, 没收);
      }
      throw 错误;
    }
  }

  async 重读各段(问: 问法): Promise<void> {
    for (const 对话 of this.各段) await this.存下(对话, 问);
  }

  /** 换一段之前先存；存得慢就在背后接着存。 */
  async 放下这一段(): Promise<void> {
    const 对话 = this.页面.开着的();
    if (!对话.有没存的) return;
    // Registered before the save starts, so the conversation stays in 各段 after the page opens
    // another.
    this.没存好的.set(对话, false);
    await 最多等(this.存下(对话), 最多让人等);
  }

  /** 问过的那几轮，页面走了也会存好：设备上记着。只有别的话，和服务不收的，值得人等。 */
  async 走得放心(): Promise<boolean> {
    const 记着的 = new Set(轮次箱.排着的(this.页面.用户id).map(({ requestId }) => requestId));
    const 会丢的 = this.各段.filter(
      (对话) => this.没存好的.get(对话) || 对话.新说的.some(({ requestId = '' }) => !记着的.has(requestId)),
    );
    const 存好了 = Promise.all(会丢的.map((对话) => this.存下(对话))).then(() => true);
    // A timeout does not yield true and a failed save is caught, so both answer false.
    return (await 最多等(存好了, 最多让人等).catch(() => false)) === true;
  }

  /** 页面走了：不再等，也不再说什么。 */
  最后存一次(问: 问法): Promise<unknown> {
    return Promise.all(this.各段.map((对话) => 对话.保存(问)));
  }

  /** 人把它删了：还在路上的回答也不再存。 */
  删掉(文档id: string): void {
    for (const 对话 of this.各段) if (对话.文档id === 文档id) 对话.删掉();
  }

  private get 各段(): 打开的对话[] {
    return [...new Set([this.页面.开着的(), ...this.没存好的.keys()])];
  }
}
