/*
 * Supplies the option panel, arrow and option look that dropdown controls share. The panel class
 * prepares the trigger's combobox attributes when constructed, then hands its element to the
 * overlay manager on opening and keeps the returned handle. That handle is the only record of
 * being open, so opening and closing both work through it and update the arrow and aria-expanded
 * together. The owner must put the panel element and the arrow into its own tree.
 */
import { 创建元素, 应用样式, type 样式 } from '../base';
import { 创建图标 } from '../icons';
import { type 浮层句柄, 浮层管理器, type 浮层配置 } from '../overlay/manager';

const 面板外观: 样式 = {
  position: 'fixed',
  inset: 'auto',
  margin: '0',
  boxSizing: 'border-box',
  padding: '6px 0',
  border: '1px solid var(--边框颜色)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--浅阴影)',
  overflowX: 'hidden',
  overflowY: 'auto',
  overscrollBehavior: 'contain',
};

/** 两边留出的空隙让焦点环露出来。 */
export const 选项样式: 样式 = {
  boxSizing: 'border-box',
  minHeight: '40px',
  margin: '0 6px',
  padding: '9px 10px',
  borderRadius: 'var(--圆角-小)',
  fontSize: 'var(--字号-正文)',
  overflowWrap: 'anywhere',
};

/** 浮在字段右端，不挡点按。 */
export function 创建下拉箭头(): SVGElement {
  const 箭头 = 创建图标('chevron-down', 14);
  应用样式(箭头, {
    position: 'absolute',
    right: '12px',
    top: 'calc(50% - 7px)',
    color: 'var(--次要文字颜色)',
    pointerEvents: 'none',
    transition: 'transform var(--动画-正常)',
  });
  return 箭头;
}

/** 触发元素下面的选项面板：开合时一并转动箭头、更新无障碍状态。 */
export class 下拉面板 {
  readonly 元素: HTMLElement;
  readonly 箭头 = 创建下拉箭头();
  private readonly 触发元素: HTMLElement;
  private 句柄: 浮层句柄 | null = null;

  constructor(触发元素: HTMLElement, 标识: string, 外观: 样式) {
    this.触发元素 = 触发元素;
    // 不认识弹出层的浏览器靠 hidden 藏起面板；tabindex 免得能滚动的面板自己占一个 Tab 停靠点。
    this.元素 = 创建元素('div', {
      id: 标识,
      role: 'listbox',
      popover: 'manual',
      hidden: true,
      tabIndex: -1,
      style: { ...面板外观, ...外观 },
    });
    触发元素.setAttribute('role', 'combobox');
    触发元素.setAttribute('aria-controls', 标识);
    触发元素.setAttribute('aria-haspopup', 'listbox');
    触发元素.setAttribute('aria-expanded', 'false');
  }

  是否打开(): boolean {
    return this.句柄 !== null;
  }

  打开(配置: Pick<浮层配置, '关闭后恢复焦点' | '请求关闭' | '位置更新'>): void {
    // Opening twice keeps the first overlay and its settings; new ones apply only after a close.
    if (this.句柄) return;
    this.元素.hidden = false;
    this.句柄 = 浮层管理器.打开({
      根元素: this.元素,
      内容元素: this.元素,
      挂载方式: '原位弹出层',
      附加内部元素: [this.触发元素],
      外部关闭: '任意外部',
      // 管理器要到下一帧才放焦点，那时按得快的人已经 Tab 到别处了。
      取得焦点: false,
      ...配置,
    });
    this.显示开合(true);
  }

  async 关闭(): Promise<void> {
    const 句柄 = this.句柄;
    // Cleared before waiting, so the panel counts as closed at once, a second call won't close the
    // same handle again, and 打开 can start anew meanwhile.
    this.句柄 = null;
    this.显示开合(false);
    await 句柄?.关闭();
    // If the panel was reopened during the wait, a new handle is present and the element must stay
    // visible.
    if (!this.句柄) this.元素.hidden = true;
  }

  private 显示开合(打开: boolean): void {
    this.触发元素.setAttribute('aria-expanded', String(打开));
    this.箭头.style.transform = 打开 ? 'rotate(180deg)' : '';
  }
}
