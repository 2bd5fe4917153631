/*
 * Lets the user choose one of the last seven business days and a meal, then hands both to the
 * callback. 打开 sets today's date and fills a 小抽屉; picking a day rebuilds the date row, and tapping
 * a meal closes the drawer before reporting.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 业务日期偏移, 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 餐次名称 } from '../../diet/meals';
import { 写日期 } from '../../protocol/preview/texts';
import type { 餐次 } from '../../shell/data/diet-shape';
import { 创建设计图标 } from '../../shell/kit/design-icons';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再, 轻触反馈 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 翻译固定文案 } from '../texts';
import { 小抽屉 } from './small-drawer';

const 各餐: readonly 餐次[] = ['breakfast', 'lunch', 'dinner', 'snack'];
/**
 * The end hour is excluded, so 10 is lunch, not breakfast. Hours in no range, such as 15 or 22,
 * fall to snack.
 */
const 饭点: [餐次, 起: number, 止: number][] = [
  ['breakfast', 5, 10],
  ['lunch', 10, 14],
  ['dinner', 17, 21],
];

export const 默认餐次 = (小时: number): 餐次 => 饭点.find(([, 起, 止]) => 小时 >= 起 && 小时 < 止)?.[0] ?? 'snack';

export function 选餐日期文字(日期: string, 今天: string): string {
  const 月日 = 写日期(日期, { month: 'short', day: 'numeric' });
  // The day difference is the index: 0 is today, 1 is yesterday, and from 2 on there is no prefix,
  // only the date.
  const 前缀 = (['小窝选餐今天', '小窝选餐昨天'] as const)[计算日期字符串差(日期, 今天)];
  return 前缀 ? `${翻译固定文案(前缀)} ${月日}` : 月日;
}

/** 选哪一天的哪一餐去拍。 */
export class 选餐抽屉 {
  private readonly 抽屉: 小抽屉;
  private readonly 选好: (日期: string, 餐次: 餐次) => void;
  private readonly 日期钮 = 创建元素('button', { className: '选餐日期' });
  private readonly 日期行 = 创建元素('div', { className: '选餐日期行' });
  private 日期 = '';

  constructor(挂载点: HTMLElement, 选好: (日期: string, 餐次: 餐次) => void) {
    this.选好 = 选好;
    this.抽屉 = new 小抽屉(挂载点, '选餐抽屉');
    this.抽屉.遮罩.classList.add('选餐遮罩');
    this.日期钮.onclick = 轻触再(() => this.展开日期(this.日期钮.ariaExpanded !== 'true'));
  }

  打开(): void {
    const 今天 = 取用户业务日期();
    // Today is read once per opening and passed along, so the seven days do not shift if the date
    // changes while the drawer is open.
    this.选日期(今天, 今天);
    const 关闭钮 = this.抽屉.创建关闭钮();
    关闭钮.classList.add('选餐关');
    const 头 = 创建元素('div', { className: '选餐头', children: [this.日期钮, 关闭钮] });
    const 格组 = 创建元素('div', { className: '选餐格组', children: 各餐.map((餐) => this.创建格(餐)) });
    this.抽屉.打开([头, this.日期行, 格组], 翻译固定文案('小窝去记一餐'));
  }

  关闭(): void {
    this.抽屉.关闭();
  }

  private 展开日期(展开: boolean): void {
    this.日期行.hidden = !展开;
    this.日期钮.ariaExpanded = String(展开);
  }

  /**
   * Rebuilds all seven buttons to move the selected mark, and folds the row again.
   */
  private 选日期(日期: string, 今天: string): void {
    this.日期 = 日期;
    this.展开日期(false);
    this.日期钮.replaceChildren(选餐日期文字(日期, 今天), 创建线条图标('chevron-down', 16, 2.4));
    const 七天 = Array.from({ length: 7 }, (_, 几天前) => {
      const 那天 = 业务日期偏移(今天, -几天前);
      return 创建元素('button', {
        className: '选餐日期项',
        'data-选中': 那天 === 日期 ? '' : undefined,
        children: 选餐日期文字(那天, 今天),
        onclick: 轻触再(() => this.选日期(那天, 今天)),
      });
    });
    this.日期行.replaceChildren(...七天);
  }

  private 创建格(餐: 餐次): HTMLElement {
    return 创建元素('button', {
      className: '选餐格',
      'data-默认': 餐 === 默认餐次(new Date().getHours()) ? '' : undefined,
      children: [创建设计图标(餐, 44), 餐次名称(餐)],
      onclick: () => {
        // The closed drawer stays in the page while it slides out, so a second tap could otherwise
        // report another meal.
        if (!this.抽屉.是否打开()) return;
        轻触反馈();
        this.关闭();
        this.选好(this.日期, 餐);
      },
    });
  }
}
