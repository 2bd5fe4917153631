/*
 * Wraps a native date input so that people see a formatted text label, while the input itself,
 * stretched over the frame and fully transparent, still takes the taps, the focus and the value.
 * The label is redrawn from the input's value once while wrapping and again on its input and
 * change events.
 */
import { css, 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 格式化日期 } from '../../../toolkit/texts';

/** 和别的输入框一个样：只有底色的，像是不能改。 */
const 外框外观 = {
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  minHeight: '52px',
  padding: '0 14px',
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--输入框背景)',
  fontSize: 'var(--字号-强调)',
} satisfies 样式;
const 输入外观 = {
  position: 'absolute',
  inset: '0',
  width: '100%',
  height: '100%',
  margin: '0',
  opacity: '0',
} satisfies 样式;
const 焦点样式 = css`
  [data-date-input]:focus-within {
    box-shadow: var(--聚焦环);
  }
`;

/** 让日期显示成“2026年3月8日”；点哪里都打开系统的日期选择。 */
export function 包装日期输入(输入: HTMLInputElement): HTMLElement {
  const 标签 = 创建元素('span', { 'aria-hidden': 'true' });
  const 更新 = () => {
    // 不带时间的日期会按 UTC 算，差一天。
    const 日期 = new Date(`${输入.value}T00:00:00`);
    标签.textContent = 输入.value
      ? 格式化日期(日期, { year: 'numeric', month: 'short', day: 'numeric' })
      : 输入.ariaLabel;
    标签.style.color = 输入.value ? '' : 'var(--占位文字)';
  };
  输入.lang = 获得当前语言();
  应用样式(输入, 输入外观);
  输入.addEventListener('input', 更新);
  输入.addEventListener('change', 更新);
  输入.addEventListener('click', () => {
    try {
      输入.showPicker();
    } catch {
      // 旧的网页视图点一下就会自己打开。
    }
  });
  // Assigning the value from code fires neither event, so a starting value has to be set before
  // wrapping for this first draw to show it.
  更新();
  return 创建元素('div', {
    'data-date-input': '',
    style: 外框外观,
    children: [创建元素('style', { textContent: 焦点样式 }), 标签, 输入],
  });
}
