/*
 * Draws the row of dots with previous and next buttons and moves the current mark by transforms;
 * it keeps no index itself, so the owner calls 指向 after each change.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts';
import { 创建图标按钮 } from '../../shell/kit/controls';

const 点距 = 13;

/** 一个柜子一个点；当前的那个是一小条，后面的点给它让出地方。 */
export function 创建滑动指示(个数: number, 翻: (方向: -1 | 1) => void) {
  const 上一个 = 创建图标按钮('chevron-left', 双语('上一个系列', 'Previous series'), { onclick: () => 翻(-1) });
  const 下一个 = 创建图标按钮('chevron-right', 双语('下一个系列', 'Next series'), { onclick: () => 翻(1) });
  const 点们 = Array.from({ length: 个数 }, () => 创建元素('span', { className: '圆点' }));
  const 当前条 = 创建元素('span', { className: '当前条' });
  const 一排 = 创建元素('span', {
    className: '圆点排',
    style: { width: `${(个数 - 1) * 点距 + 18}px` },
    children: [点们, 当前条],
  });
  return {
    元素: 创建元素('div', { className: '滑动指示', children: [上一个, 一排, 下一个] }),
    指向(当前: number): void {
      上一个.disabled = 当前 <= 0;
      下一个.disabled = 当前 >= 个数 - 1;
      for (const [序, 点] of 点们.entries()) {
        // With 当前 1 the dots sit at 0, 13, 39, 52 and the bar at 13, so the gap after it is two
        // steps wide.
        点.style.transform = `translateX(${点距 * (序 > 当前 ? 序 + 1 : 序)}px)`;
        点.classList.toggle('当前', 序 === 当前);
      }
      当前条.style.transform = `translateX(${点距 * Math.max(0, 当前)}px)`;
    },
  };
}
