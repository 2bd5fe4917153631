/*
 * Builds the scrollbar rules for a given selector, covering both the standard properties and the
 * WebKit pseudo-elements; colours and sizes come from custom properties, which inherit into shadow
 * trees.
 */
import { css } from './css.ts';

/** 页面规则进不了影子树，所以每个影子根都重复这几条滚动条样式。 */
export function 获得滚动条样式(选择器 = ':host'): string {
  return css`
    ${选择器} {
      scrollbar-width: var(--滚动条标准宽度);
      scrollbar-color: var(--滚动条滑块颜色) var(--滚动条轨道颜色);
    }
    ${选择器}::-webkit-scrollbar {
      width: var(--滚动条宽度);
      height: var(--滚动条宽度);
    }
    ${选择器}::-webkit-scrollbar-track {
      background: var(--滚动条轨道颜色);
    }
    ${选择器}::-webkit-scrollbar-thumb {
      background: var(--滚动条滑块颜色);
      border-radius: var(--滚动条圆角);
    }
    ${选择器}::-webkit-scrollbar-thumb:hover {
      background: var(--滚动条滑块悬浮颜色);
    }
  `;
}
