/*
 * Builds the layer of rings laid over the room, one button per entry in 家具表, and lights those
 * rings on request. 创建光环层 tags each button with `data-家具`; the two lighting functions find rings
 * through that attribute, so they need the layer it returned. A ring stacks two copies of one
 * image, and a flash animates just the copy classed 亮.
 */
import { 创建元素, 块 } from '../../toolkit/base';
import { 双语 } from '../../toolkit/texts/pair';
import { 按设计矩形放置 } from './design-units';
import { 光环图, 房间图 } from './pictures';
import { type 家具名, 家具表 } from './room-layout';

const 英文名: Record<家具名, string> = {
  记忆窗: 'Memory window',
  展柜: 'Cabinet',
  衣柜: 'Wardrobe',
  餐桌: 'Dining table',
  商店: 'Shop',
  日记本: 'Diary',
  收纳箱: 'Decoration box',
};
export const 家具名称 = (名: 家具名): string => 双语(名, 英文名[名]);

export const 当前房间图 = (): string => 房间图(document.documentElement.dataset.theme === 'dark');

/** 手指点的是点击图；光环同时是给键盘和读屏的按钮。 */
export const 创建光环层 = (点了: (名: 家具名) => void): HTMLElement =>
  块(
    '光环层',
    家具表.map(({ 名, 光环, 光环序号 }, 序) => {
      const 图 = { src: 光环图(光环序号), alt: '', draggable: false };
      const 元素 = 创建元素('button', {
        className: '光环',
        'data-家具': 名,
        ariaLabel: 家具名称(名),
        children: [
          创建元素('img', { ...图, style: { animationDelay: `${-0.25 * 序}s` } }),
          创建元素('img', { ...图, className: '亮' }),
        ],
        onclick: (事件: Event) => {
          事件.stopPropagation();
          点了(名);
        },
      });
      按设计矩形放置(元素, 光环);
      return 元素;
    }),
  );

export function 闪家具光环(光环层: HTMLElement, 名: 家具名, 次数 = 1): void {
  const 亮层 = 光环层.querySelector(`[data-家具="${名}"] .亮`);
  // Cancelling first keeps quick repeated flashes from piling up on one ring.
  for (const 动画 of 亮层?.getAnimations() ?? []) 动画.cancel();
  亮层?.animate({ opacity: [0, 1, 0], offset: [0, 0.25, 1] }, { duration: 420, easing: 'ease-out', iterations: 次数 });
}

/** `独亮` 时别的光环都熄掉。 */
export function 高亮家具光环(光环层: HTMLElement, 名们: readonly string[], 独亮 = false): void {
  // An empty 名们 leaves the other rings undimmed even when 独亮 is set.
  if (独亮 && 名们.length > 0) 光环层.setAttribute('data-独亮', '1');
  else 光环层.removeAttribute('data-独亮');
  for (const 光环 of 光环层.children) {
    const 点到 = 名们.includes(光环.getAttribute('data-家具') ?? '');
    光环.classList.toggle('教学亮', 点到);
    if (独亮 && !点到) for (const 动画 of 光环.querySelector('.亮')?.getAnimations() ?? []) 动画.cancel();
  }
}
