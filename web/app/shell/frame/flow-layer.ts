import { 创建元素, 组件基类 } from '../../../toolkit/base';
import { 登记模态对话框, 通知模态对话框关闭 } from '../../../toolkit/overlay/modal-registry';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../haptics';
import { 减弱动效中 } from '../motion';
import type { 渲染方向 } from '../navigation/history-manager';
import { 停用页面, type 应用页面, 激活页面 } from './page-element';

type 流程项 = { 对话框: HTMLDialogElement; 页面: 应用页面; 观察器: ResizeObserver };

const 层样式 = `
.chat-page-layer {
  position: fixed;
  inset: 0;
  z-index: 80;
  box-sizing: border-box;
  width: 100%;
  max-width: none;
  height: 100%;
  max-height: none;
  margin: 0;
  padding: 0;
  border: 0;
  overflow: hidden auto;
  overscroll-behavior: contain;
  background: var(--背景颜色);
  color: inherit;
}
/* 整层得到焦点时不画焦点环：滑动时它会成为一条边。 */
dialog.chat-page-layer, dialog.chat-page-layer:focus-visible {
  outline: none;
  box-shadow: -12px 0 36px rgba(0, 0, 0, .12) !important;
}
.chat-page-layer::backdrop { background: transparent; }
`;
const 返回外观 = {
  position: 'fixed',
  top: 'calc(var(--安全区顶部) + 12px)',
  right: '20px',
  zIndex: '100',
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
};

/** 盖在主页上的流程页：从右边滑进来，历史不再通向它时滑出去。 */
export class 流程页面过渡层 {
  private readonly 宿主: ShadowRoot;
  private readonly 返回: () => void;
  private readonly 页面表 = new Map<string, 流程项>();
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
    if (this.当前标识 === 标识 && this.页面表.has(标识)) return;
    this.停下当前();
    this.当前标识 = 标识;
    const 已有 = this.页面表.get(标识);
    if (已有) {
      已有.观察器.observe(已有.对话框);
      激活页面(已有.页面);
      return;
    }
    const 对话框 = 创建元素('dialog', {
      className: 'chat-page-layer',
      ariaLabel: 标签,
      tabIndex: -1,
      autofocus: true,
      children: [创建元素('style', { textContent: 层样式 }), 页面],
    });
    const 更新高度 = () => 对话框.style.setProperty('--主页面可用高度', `${对话框.clientHeight}px`);
    const 项: 流程项 = { 对话框, 页面, 观察器: new ResizeObserver(更新高度) };
    对话框.addEventListener('cancel', (事件) => {
      if (事件.target !== 对话框) return;
      事件.preventDefault();
      this.返回();
    });
    对话框.addEventListener('close', (事件) => {
      // 连按两次时浏览器不许拦，直接关了对话框；去留仍由导航决定。
      if (事件.target === 对话框 && this.页面表.get(标识) === 项) 打开(对话框);
    });
    this.页面表.set(标识, 项);
    this.宿主.append(对话框);
    打开(对话框);
    更新高度();
    项.观察器.observe(对话框);
    if (!是聊天) this.添加加载返回(对话框, 页面);
    if (方向 === '前进') 滑入(对话框);
    else this.让退出层在上面();
  }

  添加加载返回(对话框: HTMLElement, 页面: HTMLElement): void {
    if (!(页面 instanceof 组件基类)) return;
    const 按钮 = 创建元素('button', {
      type: 'button',
      ariaLabel: 翻译固定文案('返回上一页'),
      style: 返回外观,
      children: 翻译固定文案('返回'),
      onclick: () => {
        轻触反馈();
        this.返回();
      },
    });
    对话框.append(按钮);
    const 移除 = () => 按钮.remove();
    页面.等待初始化().then(移除, 移除);
  }

  保留(标识们: ReadonlySet<string>, 播放动画: boolean): void {
    for (const [标识, 项] of [...this.页面表]) {
      if (标识们.has(标识)) continue;
      this.页面表.delete(标识);
      if (标识 === this.当前标识) 停用页面(项.页面);
      this.移除页面(项, 播放动画);
    }
  }

  关闭(): void {
    this.保留(new Set(), true);
    this.当前标识 = null;
  }

  移除页面(项: 流程项, 播放动画: boolean): void {
    const { 对话框, 观察器 } = 项;
    this.退出层.add(项);
    观察器.disconnect();
    对话框.style.pointerEvents = 'none';
    const 现在的位置 = getComputedStyle(对话框).transform;
    for (const 动画 of 对话框.getAnimations()) 动画.cancel();
    const 结束 = () => {
      if (this.退出层.delete(项)) 收掉(对话框);
    };
    if (!播放动画 || 减弱动效中()) return 结束();
    const 动画 = 对话框.animate([{ transform: 现在的位置 }, { transform: 'translateX(100%)' }], {
      duration: 240,
      easing: 'cubic-bezier(.4, 0, .2, 1)',
      fill: 'forwards',
    });
    动画.finished.then(结束, 结束);
  }

  清理(): void {
    const 全部 = [...this.退出层, ...this.页面表.values()];
    this.退出层.clear();
    this.页面表.clear();
    this.当前标识 = null;
    for (const { 对话框, 页面, 观察器 } of 全部) {
      观察器.disconnect();
      停用页面(页面);
      for (const 动画 of 对话框.getAnimations()) 动画.cancel();
      收掉(对话框);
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
      对话框.close();
      对话框.showModal();
    }
  }
}

function 打开(对话框: HTMLDialogElement): void {
  对话框.showModal();
  登记模态对话框(对话框);
}

function 收掉(对话框: HTMLDialogElement): void {
  对话框.close();
  通知模态对话框关闭();
  对话框.remove();
}

function 滑入(对话框: HTMLElement): void {
  if (减弱动效中()) return;
  对话框.animate([{ transform: 'translateX(100%)' }, { transform: 'translateX(0)' }], {
    duration: 300,
    easing: 'cubic-bezier(.22, .8, .24, 1)',
  });
}
