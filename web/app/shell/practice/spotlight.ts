/*
 * Points at one element of the live page with a single-step guide. Every way out, such as the
 * button, a vanished target, a hash change or a new showing, goes through `停止`, which reads and
 * clears the shared `这一次`.
 */
import { 带上项目词条, 翻译固定文案 } from '../../../toolkit/texts';
import { 首页项目词条 } from '../../../toolkit/texts/tables/project-home';
import { 练习指引 } from './guide';

const { 翻译项目词条 } = 带上项目词条(首页项目词条);

/** 在真页面上指一下进度在哪儿；一页一个，再展示就换掉上一次。 */
export class 进度指引 {
  private readonly 根: ShadowRoot;
  private 这一次: { 指引: 练习指引; 停止后: (() => void) | undefined } | null = null;

  constructor(根: ShadowRoot) {
    this.根 = 根;
  }

  async 展示(目标: HTMLElement, 停止后?: () => void): Promise<void> {
    this.停止();
    const 指引 = new 练习指引(this.根, this.停止);
    this.这一次 = { 指引, 停止后 };
    // The record is stored before this check, so a detached target still gets its `停止后` called.
    if (!目标.isConnected) return this.停止();
    目标.scrollIntoView({ block: 'center', behavior: 'instant' });
    window.addEventListener('hashchange', this.停止);
    const 标题 = 翻译项目词条('进度指引标题');
    const 文字 = { 标题, 说明: 翻译项目词条('进度指引说明'), 行动: 翻译固定文案('知道了'), 教学名称: 标题 };
    await 指引.展示({ 目标, 形式: '指引', 允许目标操作: false, ...文字 }, this.停止, { 目标没了: this.停止 });
    指引.激活();
  }

  readonly 停止 = (): void => {
    // Take the record and clear it first: a nested call then finds null, and `停止后` runs once per
    // showing.
    const { 这一次 } = this;
    this.这一次 = null;
    window.removeEventListener('hashchange', this.停止);
    这一次?.指引.停止();
    这一次?.停止后?.();
  };
}
