/*
 * Shows pages over the home page, each in its own full-screen modal dialog under 宿主, and keeps
 * them by identifier so that going back finds the same element. 显示 suspends the current page, then
 * wakes the kept one or builds a new dialog. 保留 drops the entries its caller no longer lists,
 * moving them from 页面表 to 退出层 while they slide out, and 收掉 does the final teardown. 清理 skips the
 * animation and tears down both collections at once.
 */
import { css, 创建元素, type 样式, 组件基类 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 页面过渡参数 } from '../kit/page-transition';
import { 从标题读起 } from '../layers/heading';
import { 清扫交互层 } from '../layers/interaction-layer';
import { 全屏对话框外观, 关闭模态, 打开模态, 挡住连点, 接管关闭请求 } from '../layers/modal';
import { 减弱动效中, 等待动画 } from '../layers/motion';
import { 轻触再 } from '../native/haptics';
import type { 渲染方向 } from '../navigation/history-manager';
import { 有活动流程, 获得界面桥 } from '../navigation/router';
import { 停用页面, type 应用页面, 激活页面 } from './page-element';

type 流程项 = { 对话框: HTMLDialogElement; 页面: 应用页面; 观察器: ResizeObserver; 监听: AbortController };

const 层外观 = {
  ...全屏对话框外观,
  zIndex: '80',
  overflow: 'hidden auto',
  overscrollBehavior: 'contain',
} satisfies 样式;
const 层样式 = css`
  .chat-page-layer::backdrop {
    background: transparent;
  }
`;
const 返回外观 = {
  position: 'fixed',
  top: 'calc(var(--安全区顶部) + 12px)',
  right: '20px',
  zIndex: 'var(--层级-弹层)',
  minHeight: '44px',
  padding: '0 18px',
  border: '0',
  borderRadius: '999px',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--浅阴影)',
  font: 'inherit',
  fontWeight: '600',
  cursor: 'pointer',
} satisfies 样式;

/** 盖在主页上的流程页：从右边滑进来，历史不再通向它时滑出去。 */
export class 流程页面过渡层 {
  private readonly 宿主: ShadowRoot;
  private readonly 返回: () => void;
  private readonly 页面表 = new Map<string, 流程项>();
  /**
   * An entry here has left 页面表 but its dialog is still in the document. Whoever takes it out of
   * this set does the teardown, so it happens once.
   */
  private readonly 退出层 = new Set<流程项>();
  private 当前标识: string | null = null;

  constructor(宿主: ShadowRoot, 返回: () => void) {
    this.宿主 = 宿主;
    this.返回 = 返回;
  }

  获得页面(标识: string): HTMLElement | null {
    return this.页面表.get(标识)?.页面 ?? null;
  }

  显示(页面: HTMLElement, 标签: string, 标识: string, 方向: 渲染方向, 是聊天: boolean): void {
    // The identifier alone is not enough: 保留 can delete the current entry and leave 当前标识 as it
    // was, and the page then has to be built again.
    if (this.当前标识 === 标识 && this.页面表.has(标识)) return;
    this.停下当前();
    this.当前标识 = 标识;
    const 已有 = this.页面表.get(标识);
    if (已有) {
      // 停下当前 disconnected this observer when the page was left, so it has to be attached again or
      // the height variable would go stale.
      已有.观察器.observe(已有.对话框);
      激活页面(已有.页面);
      return;
    }
    // 正在做计划时打开的页面是流程的一步，要像它的一步那样进出。
    const 在流程中 = 有活动流程();
    const 对话框 = 创建元素('dialog', {
      className: 'chat-page-layer',
      ariaLabel: 标签,
      tabIndex: -1,
      autofocus: true,
      style: {
        ...层外观,
        ...(在流程中
          ? { background: 'var(--引导页面背景)' }
          : { background: 'var(--背景颜色)', boxShadow: '-12px 0 36px rgba(0, 0, 0, 0.12)' }),
      },
      children: [创建元素('style', { textContent: 层样式 }), 页面],
    });
    const 更新高度 = () => 对话框.style.setProperty('--主页面可用高度', `${对话框.clientHeight}px`);
    const 项: 流程项 = { 对话框, 页面, 观察器: new ResizeObserver(更新高度), 监听: new AbortController() };
    接管关闭请求(对话框, this.返回, 项.监听.signal);
    this.页面表.set(标识, 项);
    this.宿主.append(对话框);
    打开模态(对话框);
    // The observer reports later, and a dialog that is not open has a clientHeight of 0, so the
    // first height is set by hand once it is open.
    更新高度();
    项.观察器.observe(对话框);
    if (!是聊天) this.添加加载返回(对话框, 页面);
    if (页面 instanceof 组件基类) {
      const 说出 = () => {
        // Initialisation may finish after another page has been shown, so the label changes only
        // while this page is current. An empty heading falls back to 标签.
        if (this.当前标识 === 标识) 对话框.ariaLabel = 从标题读起(页面) || 标签;
      };
      页面.等待初始化().then(说出, () => undefined);
    }
    // Only a forward move slides in. Otherwise the page was rebuilt beneath the one being left, so
    // it stays still and the leaving layers are raised above it.
    if (方向 === '前进') 进入(对话框, 在流程中 && !是聊天);
    else this.让退出层在上面();
  }

  /**
   * Gives a way out while the page is still initialising. The button goes away on success and on
   * failure alike; a page that is not a 组件基类 has no initialisation to wait for and gets none.
   */
  添加加载返回(对话框: HTMLElement, 页面: HTMLElement): void {
    if (!(页面 instanceof 组件基类)) return;
    const 按钮 = 创建元素('button', {
      ariaLabel: 翻译固定文案('返回上一页'),
      style: 返回外观,
      children: 翻译固定文案('返回'),
      onclick: 轻触再(this.返回),
    });
    对话框.append(按钮);
    const 移除 = () => 按钮.remove();
    页面.等待初始化().then(移除, 移除);
  }

  保留(标识们: ReadonlySet<string>, 播放动画: boolean): void {
    for (const [标识, 项] of [...this.页面表]) {
      if (标识们.has(标识)) continue;
      this.页面表.delete(标识);
      获得界面桥().忘记页面内容(标识);
      // Other entries were already suspended by 停下当前 when they stopped being current.
      if (标识 === this.当前标识) 停用页面(项.页面);
      this.移除页面(项, 播放动画);
    }
  }

  关闭(): void {
    this.保留(new Set(), true);
    // Cleared last, because 保留 compares against it to know which page to suspend.
    this.当前标识 = null;
  }

  移除页面(项: 流程项, 播放动画: boolean): void {
    const { 对话框, 观察器 } = 项;
    this.退出层.add(项);
    观察器.disconnect();
    对话框.style.pointerEvents = 'none';
    // Read before the cancel below, which drops the effect of a running entrance. A page stopped
    // 200px short of its place then leaves from 200px instead of jumping to 0 first.
    const 现在的位置 = getComputedStyle(对话框).transform;
    for (const 动画 of 对话框.getAnimations()) 动画.cancel();
    const 结束 = () => {
      // 清理 may have emptied the set and torn this entry down already; delete then answers false
      // and nothing is done twice.
      if (this.退出层.delete(项)) 收掉(项);
    };
    if (!播放动画 || 减弱动效中()) return 结束();
    const { 离开帧, 离开 } = 页面过渡参数;
    const [帧们, duration, easing] = 有活动流程()
      ? [离开帧('返回'), 离开.毫秒, 离开.曲线]
      : [[{ transform: 现在的位置 }, { transform: 'translateX(100%)' }], 240, 'cubic-bezier(.4, 0, .2, 1)'];
    void 等待动画(对话框.animate(帧们, { duration, easing, fill: 'forwards' })).then(结束);
  }

  清理(): void {
    const 全部 = [...this.退出层, ...this.页面表.values()];
    this.退出层.clear();
    this.页面表.clear();
    this.当前标识 = null;
    for (const 项 of 全部) {
      停用页面(项.页面);
      收掉(项);
    }
  }

  private 停下当前(): void {
    const 项 = this.当前标识 === null ? undefined : this.页面表.get(this.当前标识);
    if (!项) return;
    停用页面(项.页面);
    项.观察器.disconnect();
  }

  /** 退回到一个刚刚重建的页面时，离开的那一页仍要在它上面滑走。 */
  private 让退出层在上面(): void {
    for (const { 对话框 } of this.退出层) {
      // Modal dialogs stack in the order they were opened, so closing and reopening is what brings
      // one to the top.
      对话框.close();
      打开模态(对话框);
    }
  }
}

function 收掉({ 对话框, 观察器, 监听 }: 流程项): void {
  观察器.disconnect();
  监听.abort();
  for (const 动画 of 对话框.getAnimations()) 动画.cancel();
  关闭模态(对话框);
  对话框.remove();
  清扫交互层();
}

function 进入(对话框: HTMLElement, 是流程的一步: boolean): void {
  if (减弱动效中()) return;
  const { 进入帧, 进入 } = 页面过渡参数;
  const [帧们, duration, easing] = 是流程的一步
    ? [进入帧, 进入.毫秒, 进入.曲线]
    : [[{ transform: 'translateX(100%)' }, { transform: 'translateX(0)' }], 300, 'cubic-bezier(.22, .8, .24, 1)'];
  对话框.animate(帧们, { duration, easing });
  挡住连点(对话框);
}
