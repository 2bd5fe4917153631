/*
 * Keeps one bin element for its whole life, attaching it on 显示 and detaching it some time after
 * 隐藏. The flag 已显示 makes repeated calls harmless and also decides whether 命中 may answer true.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块 } from '../../../toolkit/base';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 创建小图 } from './card';
import { 中心 } from './motion';

const 容差 = 16;

export class 垃圾桶 {
  private readonly 身 = 块('垃圾桶身', [
    创建小图('桶关', 素材地址('小窝', '桶关')),
    创建小图('桶开', 素材地址('小窝', '桶开')),
  ]);
  private readonly 元素 = 创建元素('div', { className: '垃圾桶', children: this.身 });
  private 已显示 = false;
  private 移除计时: ReturnType<typeof setTimeout> | undefined;

  显示(父: HTMLElement): void {
    clearTimeout(this.移除计时);
    if (!this.元素.isConnected) 父.append(this.元素);
    if (this.已显示) return;
    this.已显示 = true;
    // Reading the box forces a layout of the newly attached element, so a CSS transition has a
    // starting style before data-显 is set.
    this.元素.getBoundingClientRect();
    this.元素.toggleAttribute('data-显', true);
  }

  隐藏(): void {
    if (!this.已显示) return;
    this.已显示 = false;
    this.设状态('静');
    this.元素.removeAttribute('data-显');
    // The element stays 280 ms so a leaving transition can play; a 显示 within that time cancels the
    // removal and reuses it.
    this.移除计时 = setTimeout(() => this.元素.remove(), 280);
  }

  设状态(状态: '静' | '拖' | '悬'): void {
    if (状态 === '静') delete this.元素.dataset.状态;
    else this.元素.dataset.状态 = 状态;
  }

  晃一晃(): void {
    if (减弱动效中()) return;
    const transform = [0, -14, 14, -14, 14, 0].map((度) => `rotate(${度}deg)`);
    this.身.animate({ transform }, { duration: 700, easing: 'ease-in-out' });
  }

  取中心(): { x: number; y: number } {
    return 中心(this.元素);
  }

  命中(x: number, y: number): boolean {
    const { left, right, top, bottom } = this.元素.getBoundingClientRect();
    // The margin widens each side: a box from x = 100 to 160 is hit from 84 to 176.
    return this.已显示 && x >= left - 容差 && x <= right + 容差 && y >= top - 容差 && y <= bottom + 容差;
  }
}
