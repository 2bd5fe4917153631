/*
 * Builds a confirm card that has to be answered and turns the tap into a promise of true or false.
 * The card is restyled into a column with an icon on top and full-width buttons, then opened as an
 * interaction layer. A second helper builds body text whose last paragraph stands out.
 */
import { 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 创建确认卡片, 创建确认遮罩样式, type 确认卡片选项 } from '../../../toolkit/overlay/confirm-card';
import { 关闭交互层, 打开交互层 } from '../layers/interaction-layer';
import { 轻触反馈 } from '../native/haptics';

type 选择配置 = 确认卡片选项 & { 标题: string; 图标: SVGElement };

const 图标底外观 = {
  display: 'grid',
  placeItems: 'center',
  flex: 'none',
  width: '52px',
  height: '52px',
  borderRadius: '18px',
  background: 'var(--提示信息底)',
  color: 'var(--提示信息图标)',
} satisfies 样式;
const 整行: 样式 = { flex: 'none', width: '100%' };

/** 一定要选一个：返回键、历史和点空白处都关不掉；卡片离开之后才给出回答。 */
export function 询问必选(根: HTMLElement | ShadowRoot, 配置: 选择配置): Promise<boolean> {
  const { 面板, 取消按钮, 确定按钮 } = 创建确认卡片(配置);
  const 按钮行 = 取消按钮.parentElement;
  // The row is found through the cancel button's parent, so this fails loudly if the card is ever
  // built without one.
  if (!按钮行) throw new Error('可选分析选择缺少按钮区域');
  应用样式(面板, { gap: '16px', textAlign: 'left' });
  面板.prepend(创建元素('span', { style: 图标底外观, children: 配置.图标 }));
  应用样式(按钮行, { flexDirection: 'column', flexWrap: 'nowrap', gap: '8px' });
  应用样式(取消按钮, { ...整行, border: '1px solid var(--边框颜色)', background: 'var(--实色卡片背景)' });
  应用样式(确定按钮, 整行);
  const 遮罩 = 创建元素('div', { style: 创建确认遮罩样式(), children: 面板 });
  return new Promise((完成) => {
    // Makes the handler for one answer. These handlers are the only callers of 完成.
    const 选 = (回答: boolean) => () => {
      轻触反馈();
      // Both buttons are disabled before closing starts, so a second tap during the exit cannot
      // give another answer.
      取消按钮.disabled = true;
      确定按钮.disabled = true;
      // The promise resolves in the closing callback, not on the tap, so whatever the caller opens
      // next does not overlap this card.
      关闭交互层(遮罩, false, () => 完成(回答));
    };
    取消按钮.onclick = 选(false);
    确定按钮.onclick = 选(true);
    打开交互层(根, 遮罩, 面板, 'confirm', undefined, () => false);
  });
}

const 正文外观 = {
  display: 'flex',
  flexDirection: 'column',
  gap: '12px',
  color: 'var(--次要文字颜色)',
  fontSize: 'var(--字号-正文)',
  lineHeight: '1.65',
} satisfies 样式;

export function 创建选择正文(段落们: readonly string[], 末段: string): HTMLElement {
  const 段 = (文字: string, style: 样式 = {}) => 创建元素('p', { style: { margin: '0', ...style }, children: 文字 });
  return 创建元素('div', {
    style: 正文外观,
    children: [
      段落们.map((文字) => 段(文字)),
      段(末段, { color: 'var(--文字颜色)', fontSize: 'var(--字号-说明)', fontWeight: '600' }),
    ],
  });
}
