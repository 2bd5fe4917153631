import { css } from '../../../toolkit/base';

/** 写字和选日子的框，各处一个样子。 */
export const 输入框样式 = (选择器: string): string => css`
  ${选择器} {
    width: 100%;
    min-height: 48px;
    padding: 10px 14px;
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-中);
    background: var(--输入框背景);
    color: inherit;
    font-size: var(--字号-强调);
    font-weight: 400;
    resize: none;
  }
  ${选择器}:focus-visible {
    border-color: var(--主色调);
    box-shadow: var(--聚焦环);
  }
`;
