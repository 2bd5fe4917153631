/*
 * Builds a panel as one scrolling dialog section, with a sticky header above the content. The
 * heading carries the id that aria-labelledby points to, so callers must pass one that is unique
 * on the page. The caller's look is spread over the base style and wins where both set the same
 * property.
 */
import { 创建元素, type 子内容, type 样式 } from '../base';
import { 文本按钮 } from '../buttons';
import { 创建图标, type 图标名 } from '../icons';

type 面板框配置 = {
  标题: string;
  标题标识: string;
  /** 标题右边的图标按钮。 */
  按钮们: 子内容;
  内容: HTMLElement;
  /** 大小、位置和底色。 */
  外观: 样式;
  分隔线?: boolean;
};

/** 整个面板一起滚动，标题栏贴在上面：焦点在标题栏时方向键也能滚动内容。 */
const 面板样式: 样式 = {
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  maxWidth: '100%',
  maxHeight: '100%',
  overflow: 'auto',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
};

/**
 * The background is inherited from the panel, whose base style sets none. Without one in 外观,
 * scrolled content would show through the header.
 */
const 标题栏样式: 样式 = {
  position: 'sticky',
  top: '0',
  zIndex: '1',
  display: 'flex',
  alignItems: 'center',
  flex: 'none',
  minHeight: '56px',
  boxSizing: 'border-box',
  padding: 'var(--间距-2) var(--间距-2) var(--间距-2) var(--间距-5)',
  background: 'inherit',
};

const 标题样式: 样式 = {
  flex: '1',
  minWidth: '0',
  margin: '0',
  fontSize: 'var(--字号-标题)',
  lineHeight: 'var(--行高-紧凑)',
  overflowWrap: 'anywhere',
};

/**
 * Grows into spare height but does not shrink, so tall content makes the panel scroll instead of
 * being squeezed.
 */
const 内容样式: 样式 = {
  flex: '1 0 auto',
  boxSizing: 'border-box',
  maxWidth: '100%',
  padding: 'var(--间距-1) var(--间距-5) var(--间距-5)',
};

/** 模态框和抽屉共用的面板：标题栏下面是内容。 */
export function 创建面板框({ 标题, 标题标识, 按钮们, 内容, 外观, 分隔线 = false }: 面板框配置): HTMLElement {
  return 创建元素('section', {
    tabIndex: -1,
    role: 'dialog',
    'aria-modal': 'true',
    'aria-labelledby': 标题标识,
    style: { ...面板样式, ...外观 },
    children: [
      创建元素('header', {
        style: { ...标题栏样式, ...(分隔线 ? { borderBottom: '1px solid var(--边框颜色)' } : {}) },
        children: [创建元素('h2', { id: 标题标识, style: 标题样式, children: 标题 }), 按钮们],
      }),
      创建元素('div', {
        style: { ...内容样式, ...(分隔线 ? { paddingTop: 'var(--间距-4)' } : {}) },
        children: 内容,
      }),
    ],
  });
}

export function 创建标题栏按钮(图标: 图标名, 名称: string, 点击处理函数: () => void | Promise<void>): 文本按钮 {
  return new 文本按钮({ 图标: 创建图标(图标), 标题: 名称, ariaLabel: 名称, 自动加载: false, 点击处理函数 });
}
