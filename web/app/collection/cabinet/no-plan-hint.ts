/*
 * Shows a call to make a plan on top of each cabinet while there is none. One hint per series is
 * built at the start; 同步兜底 shows or hides the whole layer, the motion code places the hints
 * through 摆放没协议, and the scene's frame callback turns the arrow towards the white figure. Tapping
 * a bubble or that figure runs the same callback.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 全部系列 } from '../../../toolkit/contracts/collectibles';
import { 双语 } from '../../../toolkit/texts';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 夹 } from '../scene/math';
import { 柜中线 } from './layout';
import type { 展柜渲染器 } from './stage/renderer';
import { 写亮度, 写位置, 写样式, 写透明度 } from './write-style';

/** 箭头离正中最远这么多像素，再远就出了气泡。 */
const 箭头最远 = 76;

/** 还没有计划时，每个柜顶上的一句话；没有三维时，白绒豆也由它来画。 */
export class 展柜没协议提示 {
  readonly 层: HTMLElement;
  private readonly 各柜;
  private readonly 去做计划: () => void;

  constructor(去做计划: () => void) {
    this.去做计划 = 去做计划;
    this.各柜 = 全部系列.map(({ id }) => {
      const 箭头 = 创建元素('span', { className: '提示箭头' });
      const 文字 = 双语('定好护肤计划，我们就搬进来', 'Make a plan and we’ll move in');
      const 气泡 = 创建元素('button', {
        className: '提示气泡',
        onclick: 去做计划,
        children: [文字, 创建线条图标('arrow-right', 14), 箭头],
      });
      const 替身 = 创建元素('img', { className: '提示替身', src: 素材地址('绒豆', '问候'), alt: '', draggable: false });
      return { id, 箭头, 气泡, 根: 创建元素('div', { className: '没协议提示', children: [替身, 气泡] }) };
    });
    this.层 = 创建元素('div', { className: '没协议层', hidden: true, children: this.各柜.map(({ 根 }) => 根) });
  }

  同步兜底(没有协议: boolean): void {
    this.层.hidden = !没有协议;
  }

  /** 点白绒豆和点气泡一样；箭头指着它走。 */
  接入场景(场景: 展柜渲染器, 取柜缩放: () => number): void {
    场景.设置没协议点击回调(this.去做计划);
    场景.添加帧回调(() => {
      if (this.层.hidden) return;
      const 头 = 场景.获得头顶列表().find(({ 种类 }) => 种类 === '初始');
      // With no such figure on stage the centre line stands in, which gives an offset of 0.
      this.摆箭头(场景.取当前系列id(), ((头?.x ?? 柜中线) - 柜中线) * 取柜缩放());
    });
  }

  三维不可用(): void {
    this.摆箭头(undefined, 0);
  }

  摆放没协议(目录序号: number, dx: number, dy: number, 缩放比: number, 透明度: number, 亮度: number): void {
    const 一柜 = this.各柜[目录序号];
    // A hidden layer is skipped, so a placement is needed again after it is shown.
    if (!一柜 || this.层.hidden) return;
    写位置(一柜.根, dx, dy, 缩放比);
    写透明度(一柜.根, 透明度, 0.01);
    写亮度(一柜.根, 亮度);
    // Only the hint in the middle, within 20 px and above 0.97 of full size, can be pressed.
    const 在旁边 = 缩放比 <= 0.97 || Math.abs(dx) >= 20;
    if (一柜.气泡.disabled !== 在旁边) 一柜.气泡.disabled = 在旁边;
  }

  private 摆箭头(系列id: string | undefined, dx: number): void {
    for (const { id, 箭头 } of this.各柜)
      写样式(箭头, '--箭头偏移', `${id === 系列id ? 夹(dx, -箭头最远, 箭头最远).toFixed(1) : 0}px`);
  }
}
