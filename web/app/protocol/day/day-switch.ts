/*
 * Draws the strip of seven day buttons and turns the page from one day to another. 列出日子 supplies
 * the data, 创建日期条 reports a press through its callback, and the function from 创建翻页 animates the
 * old page out before asking for the new day.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 翻译协议完成说明 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 选中反馈 } from '../../shell/native/haptics';
import { 写日期 } from '../preview/texts';

export type 日子 = { 日期: string; 完成: number; 总数: number; 是今天: boolean };

export const 列出日子 = (
  开始日期: string,
  今天: string,
  数: (日序号: number) => { 完成: number; 总数: number },
): 日子[] =>
  Array.from({ length: 7 }, (_, 日序号) => {
    // 日序号 counts from 0, so the start date itself is day 0.
    const 日期 = 业务日期偏移(开始日期, 日序号);
    return { 日期, 是今天: 日期 === 今天, ...数(日序号) };
  });

/** 七天一排：每天一个圈，做了多少就画多少。 */
export function 创建日期条(日子们: readonly 日子[], 日序号: number, 选择: (日序号: number) => void): HTMLElement {
  return 创建元素('nav', {
    className: 'protocol-days',
    ariaLabel: 双语('这七天', 'The seven days'),
    children: 日子们.map(({ 日期, 完成, 总数, 是今天 }, 序号) => {
      const 按钮 = 创建元素('button', {
        className: 是今天 ? 'today' : '',
        'data-focus': `day-${序号}`,
        'aria-pressed': String(序号 === 日序号),
        'aria-current': 是今天 ? 'date' : null,
        'aria-label': 翻译协议完成说明(写日期(日期, { month: 'long', day: 'numeric', weekday: 'long' }), 完成, 总数),
        onclick: () => 选择(序号),
        children: [
          创建元素('span', { children: 写日期(日期, { weekday: 'narrow' }) }),
          创建元素('b', { children: String(Number(日期.slice(8))) }),
        ],
      });
      // 2 of 3 done gives 67%. A day without tasks gives 0%, which avoids dividing by zero.
      按钮.style.setProperty('--今日完成进度', `${总数 === 0 ? 0 : Math.round((完成 / 总数) * 100)}%`);
      return 按钮;
    }),
  });
}

/** 翻过这一天再换；动画没完时不理会别的点击。 */
export function 创建翻页(页面: () => HTMLElement, 日序号: number, 切换日期: (日序号: number) => void) {
  let 翻着 = false;
  return async (去哪天: number): Promise<void> => {
    if (去哪天 === 日序号 || 翻着) return;
    翻着 = true;
    选中反馈();
    // Going to a later day tilts and shifts the page left, an earlier one right.
    const 方向 = 去哪天 > 日序号 ? -1 : 1;
    // The page is fetched at the press, since the caller may create it after this function.
    const 动画 = 页面().animate(
      [
        { transform: 'perspective(900px) rotateY(0) translateX(0)', opacity: 1 },
        { transform: `perspective(900px) rotateY(${18 * 方向}deg) translateX(${20 * 方向}px)`, opacity: 0 },
      ],
      { duration: 减弱动效中() ? 0 : 180, easing: 'ease-in', fill: 'forwards' },
    );
    await 等待动画(动画);
    翻着 = false;
    // A cancelled animation is not finished, so the day stays as it was.
    if (动画.playState === 'finished') 切换日期(去哪天);
  };
}
