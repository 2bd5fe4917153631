/*
 * A drawer shell that slides up with content given by its caller. 打开 mounts mask and panel and
 * marks them open two frames later; 关闭 removes the mark at once and the elements after the slide,
 * so one instance can be opened again.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 收起反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from '../texts';
import { 返回时先收起 } from './back';
import { 点遮罩时 } from './motion';

/** 从小窝底部升起的小抽屉，内容由打开它的人给。 */
export class 小抽屉 {
  readonly 遮罩 = 创建元素('div', { className: '小抽屉遮罩' });
  readonly 面板 = 创建元素('section', { className: '小抽屉', role: 'dialog', tabIndex: -1 });
  private readonly 挂载点: HTMLElement;
  private 已关闭 = true;
  private 收好了 = () => {};
  private 开场帧 = 0;
  private 移除计时: ReturnType<typeof setTimeout> | undefined;

  constructor(挂载点: HTMLElement, 类名: string) {
    this.挂载点 = 挂载点;
    this.面板.classList.add(类名);
    点遮罩时(this.遮罩, () => this.关闭());
  }

  是否打开(): boolean {
    return !this.已关闭;
  }

  创建关闭钮(): HTMLButtonElement {
    return 创建元素('button', {
      className: '小抽屉关',
      ariaLabel: 翻译固定文案('小窝选餐关闭'),
      children: 创建线条图标('close', 18, 2.4),
      onclick: () => this.关闭(),
    });
  }

  打开(内容: readonly Node[], 读屏名称?: string): void {
    if (!this.已关闭) return;
    this.已关闭 = false;
    // Reopened within 420 ms of closing, the pending removal would otherwise take the new content
    // away.
    clearTimeout(this.移除计时);
    this.面板.ariaLabel = 读屏名称 ?? null;
    this.面板.replaceChildren(...内容);
    this.挂载点.append(this.遮罩, this.面板);
    this.收好了 = 返回时先收起(this.面板, () => this.关闭(), this.遮罩);
    // Two frames let the closed position be drawn first; marked at once, the drawer could appear
    // without sliding.
    this.开场帧 = requestAnimationFrame(() => {
      this.开场帧 = requestAnimationFrame(() => this.标记(true));
    });
  }

  关闭(): void {
    if (this.已关闭) return;
    this.已关闭 = true;
    收起反馈();
    // A close before the second frame must cancel it, or data-开 would be set on a closed drawer.
    cancelAnimationFrame(this.开场帧);
    this.标记(false);
    this.收好了();
    this.移除计时 = setTimeout(() => {
      this.遮罩.remove();
      this.面板.remove();
    }, 420);
  }

  private 标记(开: boolean): void {
    for (const 元素 of [this.遮罩, this.面板]) 元素.toggleAttribute('data-开', 开);
  }
}
