/*
 * Shows a tooltip beside a target element as a layer that takes neither focus nor Escape. 显示 hides
 * the current tooltip, links the new one to its target for screen readers, opens the layer and
 * starts watching the target. 隐藏 undoes all of that and can be called when nothing is shown. The
 * target and id kept on the manager are what 隐藏 needs to remove the link again.
 */
import { 创建元素, 应用样式, type 样式 } from '../base';
import { type 浮层句柄, 浮层管理器 } from './manager';
import { 播放入场 } from './motion';

type 提示内容 = { 文本?: string | undefined; 内容?: HTMLElement | undefined };

const 提示样式: 样式 = {
  position: 'fixed',
  boxSizing: 'border-box',
  width: 'max-content',
  maxWidth: 'min(350px, calc(100vw - 16px))',
  maxHeight: 'min(480px, 80vh)',
  overflow: 'auto',
  padding: 'var(--间距-3)',
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--卡片背景颜色)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--浅阴影)',
  lineHeight: 'var(--行高-正文)',
  whiteSpace: 'pre-line',
  overflowWrap: 'anywhere',
  pointerEvents: 'none',
};

const 边距 = 8;
let 提示序号 = 0;

function 读取描述列表(目标: HTMLElement): string[] {
  // A missing or blank attribute gives an empty list.
  return (目标.getAttribute('aria-describedby') ?? '').split(/\s+/).filter(Boolean);
}

/** 目标旁边的一段说明；同时只有一个，从不拿走焦点。 */
class 提示管理器类 {
  private 句柄: 浮层句柄 | null = null;
  private 当前目标: HTMLElement | null = null;
  private 当前提示标识: string | null = null;
  private 目标观察器: IntersectionObserver | null = null;

  显示({ 文本, 内容 }: 提示内容, 目标: HTMLElement): void {
    // Must come first: the old target's link is removed through fields that are overwritten below.
    this.隐藏();
    提示序号 += 1;
    const 标识 = `tovk-tooltip-${提示序号}`;
    const 提示 = 创建元素('div', { id: 标识, role: 'tooltip', style: 提示样式, children: 内容 ?? 文本 });
    // Ids the target already had are kept, so its other descriptions are still read out.
    目标.setAttribute('aria-describedby', [...new Set([...读取描述列表(目标), 标识])].join(' '));
    // 标识在影子树里找不到页面上的元素，那里的目标直接带着文字。
    if (目标.getRootNode() !== document) 目标.setAttribute('aria-description', 提示.textContent ?? '');
    this.当前目标 = 目标;
    this.当前提示标识 = 标识;
    this.句柄 = 浮层管理器.打开({
      根元素: 提示,
      内容元素: 提示,
      允许Escape关闭: false,
      取得焦点: false,
      关闭后恢复焦点: false,
      位置更新: () => this.更新位置(提示, 目标),
    });
    this.观察目标(目标);
    播放入场(提示, {});
  }

  隐藏(): void {
    this.目标观察器?.disconnect();
    // Reads the current target and id, so it has to run before they are cleared.
    this.移除目标描述关联();
    const 句柄 = this.句柄;
    this.句柄 = null;
    this.当前目标 = null;
    this.当前提示标识 = null;
    // Not awaited; the fields are already empty, so a new tooltip can open while the old layer
    // closes.
    句柄?.关闭().catch((错误: unknown) => console.error('关闭提示浮层失败:', 错误));
  }

  /** 目标被移走或滚出视野时不会有离开事件，提示不能就此留在屏幕上。 */
  private 观察目标(目标: HTMLElement): void {
    // The observer also reports the starting state. A target that begins out of view keeps its
    // tooltip until it has been seen once and leaves, unless it is no longer in the page.
    let 见过 = false;
    this.目标观察器 = new IntersectionObserver(([项]) => {
      if (项?.isIntersecting) 见过 = true;
      else if (见过 || !目标.isConnected) this.隐藏();
    });
    this.目标观察器.observe(目标);
  }

  private 移除目标描述关联(): void {
    const { 当前目标: 目标, 当前提示标识: 标识 } = this;
    if (!目标) return;
    目标.removeAttribute('aria-description');
    const 剩下 = 读取描述列表(目标).filter((项) => 项 !== 标识);
    if (剩下.length > 0) 目标.setAttribute('aria-describedby', 剩下.join(' '));
    else 目标.removeAttribute('aria-describedby');
  }

  private 更新位置(提示: HTMLElement, 目标: HTMLElement): void {
    const { left: 目标左, top: 目标上, bottom: 目标下 } = 目标.getBoundingClientRect();
    const { offsetWidth: 宽, offsetHeight: 高 } = 提示;
    const 下方 = 目标下 + 边距;
    const left = Math.max(边距, Math.min(目标左, window.innerWidth - 宽 - 边距));
    // Below if it fits, otherwise above. In a window 800 high with a target from 700 to 740, a
    // tooltip 100 high would end at 848, past 792, so its top goes to 700 − 100 − 8 = 592. Without
    // room above either, it stops at 8.
    const top = 下方 + 高 <= window.innerHeight - 边距 ? 下方 : Math.max(边距, 目标上 - 高 - 边距);
    应用样式(提示, { left: `${left}px`, top: `${top}px` });
  }
}

export const 提示管理器 = new 提示管理器类();
