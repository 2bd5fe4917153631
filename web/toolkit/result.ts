/*
 * Renders the outcome of an operation as a centred block: an icon on a coloured disc, a heading,
 * and an optional description and action area. The constructor only stores the configuration, and
 * 当加载时 builds the shadow content from it. The empty state reuses that whole path and differs only
 * in its tag and default title.
 */
import { 创建元素, 应用样式, type 样式, 组件基类 } from './base';
import { 创建类型图标, type 提示类型, 类型外观 } from './notice-kinds';
import { 双语 } from './texts/pair';

export type 结果配置 = {
  标题: string;
  类型?: 提示类型 | undefined;
  描述?: string | undefined;
  操作区?: HTMLElement | undefined;
};

const 外框样式: 样式 = {
  display: 'grid',
  justifyItems: 'center',
  gap: 'var(--间距-3)',
  padding: 'var(--间距-6) var(--间距-4)',
  textAlign: 'center',
  overflowWrap: 'anywhere',
};

const 图标底样式: 样式 = { display: 'grid', placeItems: 'center', width: '72px', height: '72px', borderRadius: '50%' };
const 标题样式: 样式 = { margin: '0', fontSize: 'var(--字号-标题)', lineHeight: 'var(--行高-紧凑)' };
/**
 * pre-line keeps the line breaks of the description but collapses its other white space.
 */
const 描述样式: 样式 = { margin: '0', maxWidth: '36em', color: 'var(--次要文字颜色)', whiteSpace: 'pre-line' };

/** 一次操作的结果。 */
export class 结果组件 extends 组件基类 {
  private readonly 配置: 结果配置;

  static {
    组件基类.注册组件('tovk-result', 结果组件);
  }

  constructor(配置: 结果配置 = { 标题: '' }) {
    super();
    this.配置 = 配置;
  }

  protected override 当加载时(): void {
    const { 标题, 类型 = '信息', 描述, 操作区 } = this.配置;
    应用样式(this, { display: 'block' });
    this.shadow.append(
      创建元素('section', {
        style: 外框样式,
        children: [
          创建元素('div', {
            style: { ...图标底样式, background: 类型外观[类型].背景 },
            children: 创建类型图标(类型, 36),
          }),
          创建元素('h2', { style: 标题样式, children: 标题 }),
          描述 && 创建元素('p', { style: 描述样式, children: 描述 }),
          操作区,
        ],
      }),
    );
  }
}

/** 还没有内容时的样子。 */
export class 空状态组件 extends 结果组件 {
  static {
    组件基类.注册组件('tovk-empty', 空状态组件);
  }

  /**
   * 类型 cannot be passed here, so the 信息 default applies; only a missing title gets the fallback
   * text.
   */
  constructor({ 标题, 描述, 操作区 }: Partial<Omit<结果配置, '类型'>> = {}) {
    const 默认标题 = 双语('暂无数据', 'Nothing here yet');
    super({ 标题: 标题 ?? 默认标题, 描述, 操作区 });
  }
}
