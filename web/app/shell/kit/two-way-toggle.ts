/*
 * Draws a pill of up to two buttons and marks the one whose value equals the current one. A tap
 * passes that button's value to 选了, and the choice is not stored here.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 加说明 } from '../../../toolkit/texts/pair';
import { 轻触再 } from '../native/haptics';

export type 双选项<值> = { 值: 值; 文字: string; 选中色: string };

const 轨道样式 = {
  display: 'flex',
  flex: 'none',
  gap: '2px',
  padding: '3px',
  borderRadius: '99px',
  background: 'var(--次要背景颜色)',
} satisfies 样式;
const 按钮样式 = {
  flex: 1,
  minHeight: '34px',
  padding: 0,
  border: 0,
  borderRadius: '99px',
  fontFamily: 'inherit',
  fontWeight: 800,
  cursor: 'pointer',
} satisfies 样式;

/** 自己不变样子：选了以后由调用的人重画。 */
export function 创建双选切换<值>(
  选项们: readonly 双选项<值>[],
  当前值: NoInfer<值> | null | undefined,
  选了: (值: 值) => void,
  标签: string,
  宽度: '100%' | number,
  字号 = 15,
): HTMLElement {
  // Compared with ===, so a null or undefined current value leaves both unpressed unless an option
  // holds that very value.
  const 按钮 = ({ 值, 文字, 选中色 }: 双选项<值>) =>
    创建元素('button', {
      ariaLabel: 加说明(标签, 文字),
      ariaPressed: String(值 === 当前值),
      children: 文字,
      style: {
        ...按钮样式,
        fontSize: `${字号}px`,
        ...(值 === 当前值
          ? {
              background: 选中色,
              color: 'var(--主色调文字)',
              boxShadow: `0 3px 8px color-mix(in srgb, ${选中色} 40%, transparent)`,
            }
          : { background: 'transparent', color: 'var(--次要文字颜色)' }),
      },
      onclick: 轻触再(() => 选了(值)),
    });
  // A full width includes the padding, while a number counts the content only: 120 comes out 126px
  // wide with 3px on each side.
  const 宽 =
    宽度 === '100%' ? { width: 宽度, boxSizing: 'border-box' } : { width: `${宽度}px`, boxSizing: 'content-box' };
  return 创建元素('div', { style: { ...轨道样式, ...宽 }, children: 选项们.slice(0, 2).map(按钮) });
}
