import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 创建顶栏 } from './controls';
import { 创建四段进度条 } from './progress';

const 页头外观 = {
  display: 'grid',
  gap: '8px',
  flexShrink: '0',
  padding: 'calc(var(--安全区顶部) + 4px) 0 4px',
} satisfies 样式;
const 页脚外观 = {
  position: 'relative',
  zIndex: '3',
  display: 'grid',
  flexShrink: '0',
  borderRadius: '28px 28px 0 0',
  background: 'var(--实色卡片背景)',
  boxShadow: '0 -8px 24px var(--深阴影颜色)',
} satisfies 样式;

export function 创建流程页头(标题: string, 阶段: number, 返回?: () => void, 隐藏进度 = false): HTMLElement {
  return 创建元素('header', {
    style: 页头外观,
    children: [
      !隐藏进度 && 创建四段进度条(阶段),
      创建元素('div', { 'data-flow-title': '', children: 创建顶栏({ 标题, 返回 }) }),
    ],
  });
}

export function 创建流程页脚(主元素: HTMLElement, 次元素?: HTMLElement, 两行 = true): HTMLElement {
  return 创建元素('footer', {
    style: {
      ...页脚外观,
      ...(两行
        ? { gridTemplateRows: 'auto 44px', padding: '8px 28px calc(22px + var(--安全区底部))' }
        : { padding: '10px 28px calc(12px + var(--安全区底部))' }),
    },
    children: 两行 ? [主元素, 次元素 ?? 创建元素('span')] : 主元素,
  });
}

/** 流程还没画好内容时垫在下面的底。 */
export function 创建流程占位背景(阶段?: number, 标题 = ''): HTMLElement {
  return 创建元素('div', {
    'aria-hidden': 'true',
    style: { width: '100%', height: '100%', background: 'var(--引导页面背景)' },
    children: 阶段 !== undefined && 创建流程页头(标题, 阶段),
  });
}
