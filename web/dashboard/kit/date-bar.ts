/*
 * Provides the date range toolbar: four shortcuts, a custom button, two date inputs and a query
 * button. The two inputs are the only store of the range; shortcuts write into them, and pages
 * read them through 读取日期. A shortcut or the query button triggers a reload, while editing a date
 * merely updates which shortcut is highlighted. Days are counted in Beijing time, whatever the
 * device's zone.
 */
import { 创建元素 } from '../../toolkit/base';
import { 双语, 翻译项目词条 } from '../../toolkit/texts';
import { 翻译固定文案 } from '../texts';
import { 创建按钮, type 动作, 块, 字 } from './controls';
import { 北京日期, type 日期范围 } from './formats';

/**
 * value must be in YYYY-MM-DD form; a date input shows anything else as empty.
 */
export const 创建日期输入 = (名称: string, value: string) =>
  创建元素('input', { type: 'date', 'aria-label': 名称, value });

export class 后台日期栏 {
  readonly 开始输入 = 创建日期输入(翻译固定文案('开始日期'), 北京日期());
  readonly 结束输入 = 创建日期输入(翻译固定文案('结束日期'), 北京日期());
  readonly 查询按钮: HTMLButtonElement;
  /**
   * A place for a page's own controls. It is display: contents, so whatever is put inside lines up
   * as a direct item of the toolbar.
   */
  readonly 插槽 = 块('ds-contents');
  readonly 根元素: HTMLElement;
  private readonly 日期控件: HTMLElement;
  private readonly 快捷们: { 按钮: HTMLButtonElement; 开始: number; 结束: number }[];
  /**
   * Only moves the focus to the start date. It lights up once the dates match none of the
   * shortcuts.
   */
  private readonly 自定义 = 创建元素('button', {
    children: 双语('自定义', 'Custom'),
    onclick: () => this.开始输入.focus(),
  });

  constructor(重新加载: 动作) {
    const 查询 = () => {
      this.更新高亮();
      return 重新加载();
    };
    // Both offsets are inclusive and relative to today, so "last 7 days" runs from -6 to 0.
    const 快捷 = (children: string, 开始: number, 结束: number) => {
      // The dates are worked out at the click, so a page left open past midnight uses the new day.
      // Setting value from code fires no input event, which is why 查询 refreshes the highlight
      // itself.
      const onclick = () => {
        this.开始输入.value = 北京日期(开始);
        this.结束输入.value = 北京日期(结束);
        void 查询();
      };
      return { 开始, 结束, 按钮: 创建元素('button', { children, onclick }) };
    };
    this.快捷们 = [
      快捷(翻译项目词条('今天'), 0, 0),
      快捷(翻译项目词条('昨天'), -1, -1),
      快捷(双语('近 7 天', 'Last 7 days'), -6, 0),
      快捷(双语('近 30 天', 'Last 30 days'), -29, 0),
    ];
    this.查询按钮 = 创建按钮(翻译固定文案('查询'), 查询, { 样式: '主要' });
    for (const 输入 of [this.开始输入, this.结束输入]) 输入.oninput = () => this.更新高亮();
    this.日期控件 = 块(
      'ds-contents',
      块('ds-seg', [...this.快捷们.map(({ 按钮 }) => 按钮), this.自定义]),
      块('ds-row', this.开始输入, 字('ds-muted', 翻译固定文案('至')), this.结束输入, this.查询按钮),
    );
    this.根元素 = 块('toolbar', this.日期控件, this.插槽);
    // Needs the inputs and 快捷们 to be in place. Both inputs start at today, so the "today" shortcut
    // is lit first.
    this.更新高亮();
  }

  /**
   * An arrow function held in a field keeps its this, so it can be handed to a page as a plain
   * callback.
   */
  readonly 读取日期 = (): 日期范围 => ({ 开始: this.开始输入.value, 结束: this.结束输入.value });

  设置隐藏(隐藏: boolean): void {
    this.根元素.hidden = 隐藏;
  }

  设置日期隐藏(隐藏: boolean): void {
    this.日期控件.hidden = 隐藏;
  }

  更新高亮(): void {
    const { 开始, 结束 } = this.读取日期();
    // The offsets are turned into dates again on each call. If today is 2026-05-04, the range
    // 2026-04-28 to 2026-05-04 matches -6 and 0; a range that matches no shortcut falls to the
    // custom button.
    const 亮的 =
      this.快捷们.find((它) => 北京日期(它.开始) === 开始 && 北京日期(它.结束) === 结束)?.按钮 ?? this.自定义;
    for (const 按钮 of [...this.快捷们.map(({ 按钮 }) => 按钮), this.自定义]) {
      按钮.classList.toggle('on', 按钮 === 亮的);
      按钮.ariaPressed = String(按钮 === 亮的);
    }
  }
}
