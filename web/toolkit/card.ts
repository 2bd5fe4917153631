/*
 * Card element that builds a bordered section in its shadow root from a configuration object. The
 * header appears only when there is a title, a description or an action area, and the body is
 * either the configured element or a slot for the card's own children. The danger emphasis changes
 * just the border and title colours.
 */
import { 创建元素, 应用宿主样式, type 样式, 组件基类 } from './base';

export type 卡片配置 = {
  标题?: string | undefined;
  描述?: string | undefined;
  /** 放在标题右边，例如几个按钮。 */
  操作区?: HTMLElement | undefined;
  /** 不给时显示卡片元素自己的子元素。 */
  内容?: HTMLElement | undefined;
  强调?: '危险' | undefined;
  宿主样式?: 样式 | undefined;
};

const 外框: 样式 = {
  display: 'flex',
  flexDirection: 'column',
  gap: 'var(--间距-4)',
  // 并排的卡片被拉到一样高时，边框也跟着。
  minHeight: '100%',
  padding: 'var(--间距-5)',
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-大)',
  background: 'var(--卡片背景颜色)',
  boxShadow: 'var(--浅阴影)',
};
const 头部: 样式 = {
  display: 'flex',
  justifyContent: 'space-between',
  alignItems: 'flex-start',
  gap: 'var(--间距-3)',
};
const 标题样式: 样式 = { margin: '0', fontSize: 'var(--字号-标题)', lineHeight: 'var(--行高-紧凑)' };
const 描述样式: 样式 = { margin: 'var(--间距-1) 0 0', color: 'var(--次要文字颜色)' };

/** 带边框的一块内容。 */
export class 卡片组件 extends 组件基类 {
  private readonly 配置: 卡片配置;

  static {
    组件基类.注册组件('tovk-card', 卡片组件);
  }

  constructor(配置: 卡片配置 = {}) {
    super();
    this.配置 = 配置;
  }

  protected override 当加载时(): void {
    const { 标题, 描述, 操作区, 内容, 强调, 宿主样式 } = this.配置;
    const 危险 = 强调 === '危险';
    // An inline display already set on the element is kept, while the configured host styles are
    // applied afterwards and can override both.
    if (!this.style.display) this.style.display = 'block';
    应用宿主样式(this.style, 宿主样式);
    // Empty strings count as absent, so no empty header takes up a gap. When this is false, the
    // child builder skips it.
    const 有头部 = Boolean(标题 || 描述 || 操作区);
    // A re-render empties the shadow root first, and the configured action and content elements
    // are then moved into the new section, not copied.
    this.shadow.append(
      创建元素('section', {
        style: 危险 ? { ...外框, borderColor: 'var(--错误颜色)' } : 外框,
        children: [
          有头部 &&
            创建元素('header', {
              style: 头部,
              children: [
                创建元素('div', {
                  // 按钮先占它要的宽度，文字在剩下的地方换行。
                  style: { flex: '1 1 0', minWidth: '40%', overflowWrap: 'anywhere' },
                  children: [
                    标题 &&
                      创建元素('h2', {
                        style: { ...标题样式, color: 危险 ? 'var(--错误前景)' : 'var(--文字颜色)' },
                        children: 标题,
                      }),
                    描述 && 创建元素('p', { style: 描述样式, children: 描述 }),
                  ],
                }),
                操作区,
              ],
            }),
          内容 ?? 创建元素('slot'),
        ],
      }),
    );
  }
}
