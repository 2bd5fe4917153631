/*
 * Shows a small dialog beside a piece of furniture, with a cut-out of the room picture, a text and
 * a button. 显示 builds a new card each time and registers 关闭 with 返回时先收起; the backdrop, the button
 * and going back all end in 关闭, which undoes the registration and tells the owner through 关了.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 创建按钮 } from '../../shell/kit/controls';
import { 按设计坐标放置 } from '../design-units';
import { 家具名称, 当前房间图 } from '../furniture';
import { 刚打开, 返回时先收起 } from '../panels/back';
import { type 家具名, 家具表, 房间宽, 房间高 } from '../room-layout';
import { 翻译固定文案 } from '../texts';
import { 家具卡位置 } from './card-place';

const 文案表 = {
  衣柜空: ['小窝家具卡衣柜空', '小窝家具卡钮衣柜空'],
  衣柜: ['小窝家具卡衣柜', '小窝家具卡钮衣柜'],
  展柜: ['小窝家具卡展柜', '小窝家具卡钮展柜'],
  商店: ['小窝家具卡商店', '小窝家具卡钮商店'],
} as const;

export type 卡片种类 = '衣柜' | '展柜' | '商店';
export const 家具卡种类 = (名: 家具名): 卡片种类 | null =>
  名 === '衣柜' || 名 === '展柜' || 名 === '商店' ? 名 : null;

type 卡片依赖 = { 去(种类: 卡片种类, 衣柜空: boolean): void; 关了(): void };

/** 头一回点到一件家具时，先说说它是做什么的。 */
export class 家具卡 {
  private readonly 依赖: 卡片依赖;
  private readonly 定位区 = 创建元素('div', { className: '卡片定位区' });
  private 收好了 = () => {};
  /**
   * This initializer uses 定位区, so that field has to stay declared above it.
   */
  readonly 元素 = 创建元素('div', {
    className: '卡片幕',
    hidden: true,
    children: this.定位区,
    onclick: () => 刚打开() || this.关闭(),
  });

  constructor(依赖: 卡片依赖) {
    this.依赖 = 依赖;
  }

  开着(): boolean {
    return !this.元素.hidden;
  }

  显示(种类: 卡片种类, 衣柜空: boolean): void {
    const 框 = 家具表.find(({ 名 }) => 名 === 种类)?.光环;
    if (!框) return;
    const [正文键, 按钮键] = 文案表[衣柜空 ? '衣柜空' : 种类];
    const { 方向, x, y, 宽, 尖 } = 家具卡位置(框);
    // The thumbnail is the room picture scaled up behind a small box: a frame 201 units wide gives
    // a size of 600%. CSS percentage positions refer to the space left over, hence the division by
    // room size minus frame size.
    const 缩略 = 创建元素('div', {
      className: '家具缩略',
      style: {
        aspectRatio: `${框.宽} / ${框.高}`,
        backgroundImage: `url("${当前房间图()}")`,
        backgroundSize: `${(房间宽 / 框.宽) * 100}% auto`,
        backgroundPosition: `${(框.x / (房间宽 - 框.宽)) * 100}% ${(框.y / (房间高 - 框.高)) * 100}%`,
      },
    });
    const 按钮 = 创建按钮(翻译固定文案(按钮键), {
      大小: '小',
      className: '家具卡钮',
      onclick: () => {
        // Closing first lets 关了 clean up before 去 moves on.
        this.关闭();
        this.依赖.去(种类, 衣柜空);
      },
    });
    const 正文 = 创建元素('p', { className: '家具卡字', children: 翻译固定文案(正文键) });
    const 卡 = 创建元素('div', {
      className: '家具卡',
      role: 'dialog',
      ariaLabel: 家具名称(种类),
      'data-方向': 方向,
      style: { width: `${(宽 / 房间宽) * 100}%` },
      // Keeps clicks inside the card from reaching the backdrop, which would close it.
      onclick: (事件: Event) => 事件.stopPropagation(),
      children: [缩略, 创建元素('div', { className: '家具卡右', children: [正文, 按钮] })],
    });
    卡.style.setProperty('--尖', `${尖 * 100}%`);
    按设计坐标放置(卡, x, y);
    this.定位区.replaceChildren(卡);
    this.元素.hidden = false;
    this.收好了 = 返回时先收起(this.元素, () => this.关闭(), this.元素);
    按钮.focus({ preventScroll: true });
  }

  关闭(): void {
    // Makes repeated calls harmless, so 关了 runs once per opening.
    if (!this.开着()) return;
    this.收好了();
    this.元素.hidden = true;
    this.定位区.replaceChildren();
    this.依赖.关了();
  }
}
