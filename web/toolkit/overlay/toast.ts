import { 创建元素, 应用样式, type 样式 } from '../base';
import { 创建图标 } from '../icons';
import { 创建类型图标, type 提示类型, 类型外观 } from '../notice-kinds';
import { 双语 } from '../texts/pair';
import { 浮层管理器 } from './manager';
import { 模态对话框变化事件, 获得最上层模态对话框 } from './modal-registry';
import { 播放入场, 播放离场 } from './motion';

type 吐司类型 = 'success' | 'error' | 'warning' | 'info';
type 吐司位置 = 'top' | 'bottom' | 'center';

export type 吐司选项 = {
  类型?: 吐司类型 | undefined;
  位置?: 吐司位置 | undefined;
  /** 毫秒；0 表示一直留着，直到用句柄关闭。 */
  持续时间?: number | undefined;
  操作?: { 文字: string; 点击: () => void } | undefined;
  图标?: (() => Element) | undefined;
  /** 不写时，留得久的和带操作的才有关闭按钮。 */
  可关闭?: boolean | undefined;
  紧凑?: boolean | undefined;
  /** 让出页面底部导航的高度，像素。 */
  底部留白?: number | undefined;
};

export type 吐司句柄 = { 关闭: () => void; 看得见: () => boolean };
type 活动吐司 = { 位置: 吐司位置; 底部留白: number; 常驻: boolean; 移除: () => void };

const 默认持续时间 = 3000;
const 最多条数 = 3;

const 样式配置: Record<吐司类型, 提示类型> = { success: '成功', error: '错误', warning: '警告', info: '信息' };

const 容器样式: 样式 = {
  position: 'fixed',
  left: '12px',
  right: '12px',
  zIndex: 'calc(var(--浮层起始层级) + 100)',
  display: 'flex',
  alignItems: 'center',
  gap: '8px',
  width: 'auto',
  height: 'fit-content',
  margin: '0',
  padding: '0',
  border: 'none',
  background: 'none',
  color: 'inherit',
  overflow: 'visible',
  pointerEvents: 'none',
};

const 位置样式: Record<吐司位置, 样式> = {
  top: { top: 'calc(var(--安全区顶部) + 60px)', bottom: 'auto', flexDirection: 'column' },
  bottom: { top: 'auto', bottom: 'calc(var(--安全区底部) + 16px)', flexDirection: 'column-reverse' },
  center: { top: '0', bottom: '0', margin: 'auto 0', flexDirection: 'column' },
};

const 吐司样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  gap: 'var(--间距-2)',
  boxSizing: 'border-box',
  maxWidth: 'min(100%, 440px)',
  minHeight: '48px',
  padding: '6px var(--间距-4)',
  borderRadius: 'var(--圆角-大)',
  color: 'var(--吐司文字颜色)',
  boxShadow: 'var(--吐司阴影)',
  fontSize: 'var(--字号-正文)',
  lineHeight: 'var(--行高-紧凑)',
};

const 紧凑样式: 样式 = { minHeight: '36px', padding: '4px var(--间距-3)', fontSize: '13px' };
const 文字样式: 样式 = { minWidth: '0', padding: '4px 0', whiteSpace: 'pre-line', overflowWrap: 'anywhere' };

const 按钮样式: 样式 = {
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 'none',
  minWidth: '36px',
  minHeight: '36px',
  padding: '0 var(--间距-2)',
  border: 'none',
  borderRadius: 'var(--圆角-中)',
  background: 'transparent',
  font: 'inherit',
  fontWeight: '700',
  cursor: 'pointer',
};

class 吐司管理器类 {
  private readonly 容器映射 = new Map<吐司位置, HTMLElement>();
  private readonly 活动吐司映射 = new Map<HTMLElement, 活动吐司>();

  constructor() {
    window.addEventListener(模态对话框变化事件, () => this.全部提到最上层());
  }

  显示(文字: string, 选项: 吐司选项 = {}): 吐司句柄 {
    const { 位置 = 'top', 持续时间 = 默认持续时间, 底部留白 = 0 } = 选项;
    let 计时器: ReturnType<typeof setTimeout> | undefined;
    let 正在离开 = false;
    const 移除 = () => {
      clearTimeout(计时器);
      吐司.remove();
      if (this.活动吐司映射.delete(吐司)) this.收拾容器(位置);
    };
    const 关闭 = () => {
      if (正在离开 || !this.活动吐司映射.has(吐司)) return;
      正在离开 = true;
      void 播放离场(吐司, this.获得隐藏变换(位置)).then(移除);
    };

    const 吐司 = 创建吐司(文字, 选项, 持续时间 === 0, 关闭);
    const 容器 = this.获得容器(位置);
    容器.append(吐司);
    this.活动吐司映射.set(吐司, { 位置, 底部留白, 常驻: 持续时间 === 0, 移除 });
    this.限制条数(位置);
    this.收拾容器(位置);
    this.同步常驻条显隐();
    播放入场(吐司, this.获得隐藏变换(位置));
    if (持续时间 > 0) 计时器 = setTimeout(关闭, 持续时间);
    return { 关闭, 看得见: () => 吐司.isConnected && 吐司.style.visibility !== 'hidden' };
  }

  private 获得活动吐司(位置: 吐司位置): 活动吐司[] {
    return [...this.活动吐司映射.values()].filter((项) => 项.位置 === 位置);
  }

  private 限制条数(位置: 吐司位置): void {
    for (const 项 of this.获得活动吐司(位置).slice(0, -最多条数)) 项.移除();
  }

  private 获得容器(位置: 吐司位置): HTMLElement {
    const 已有 = this.容器映射.get(位置);
    if (已有?.isConnected) return 已有;
    const 容器 = 创建元素('div', { popover: 'manual', style: { ...容器样式, ...位置样式[位置] } });
    this.容器映射.set(位置, 容器);
    this.提到最上层(容器);
    return 容器;
  }

  /** 空了就移走；还有时，按最高的留白让出底部导航。页面自己的底栏会长高，由页面说到哪里为止。 */
  private 收拾容器(位置: 吐司位置): void {
    const 容器 = this.容器映射.get(位置);
    const 活动的 = this.获得活动吐司(位置);
    if (!容器) return;
    if (位置 === 'bottom') {
      // 一直留着的那条不盖住页尾：会滚的页面多留这么高。
      const 到 = 活动的.filter(({ 常驻 }) => 常驻).map((项) => 项.底部留白 + 72);
      document.documentElement.style.setProperty('--常驻提示到', `${Math.max(0, ...到)}px`);
    }
    if (活动的.length === 0) return this.移除容器(容器, 位置);
    if (位置 !== 'bottom') return;
    const 留白 = Math.max(...活动的.map((项) => 项.底部留白));
    容器.style.bottom = `max(var(--安全区底部) + ${16 + 留白}px, var(--页面底栏到))`;
  }

  /** 重新显示一次，它就成了顶层里最新的元素，盖住先打开的对话框和弹出层。 */
  private 提到最上层(容器: HTMLElement): void {
    this.挂到可交互宿主(容器);
    隐藏弹出层(容器);
    容器.showPopover?.();
  }

  private 挂到可交互宿主(容器: HTMLElement): void {
    const 宿主 = 浮层管理器.获得门户根();
    if (容器.parentElement === 宿主) return;
    隐藏弹出层(容器);
    宿主.append(容器);
  }

  private 全部提到最上层(): void {
    for (const 容器 of this.容器映射.values()) {
      // 对话框可能先被移走、再来通知；跟着它离开的吐司也要接回来。
      if (容器.isConnected || 容器.closest('dialog')) this.提到最上层(容器);
    }
    this.同步常驻条显隐();
  }

  /** 面板和确认框上面不该横着一条离线提示；占着的位置不变。 */
  private 同步常驻条显隐(): void {
    const 形式 = 获得最上层模态对话框()?.dataset.interaction ?? '';
    const visibility = ['sheet', 'confirm', 'fade'].includes(形式) ? 'hidden' : 'visible';
    for (const 容器 of this.容器映射.values()) {
      for (const 条 of 容器.querySelectorAll<HTMLElement>('[data-persistent="true"]')) 应用样式(条, { visibility });
    }
  }

  private 移除容器(容器: HTMLElement, 位置: 吐司位置): void {
    隐藏弹出层(容器);
    容器.remove();
    this.容器映射.delete(位置);
  }

  private 获得隐藏变换(位置: 吐司位置): Keyframe {
    const 变换 = { top: 'translateY(-14px)', bottom: 'translateY(14px)', center: 'scale(0.96)' };
    return { transform: 变换[位置] };
  }
}

const 吐司管理器 = new 吐司管理器类();

export function 显示吐司(文字: string, 选项: 吐司选项 = {}): 吐司句柄 {
  return 吐司管理器.显示(文字, 选项);
}

export const 成功提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'success', 持续时间 });
export const 错误提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'error', 持续时间 });
export const 警告提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'warning', 持续时间 });
export const 信息提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'info', 持续时间 });

/** 底栏里有人要看、要点的东西：它在屏幕上时，底部的提示停在它上面。答让它不再管的操作。 */
export function 提示停在上面(底栏: HTMLElement, 叠进 = 0): () => void {
  const 全页 = document.documentElement.style;
  let 看着 = true;
  const 观察 = new ResizeObserver(() =>
    // 到下一帧再改：在观察的回调里改被观察的尺寸，浏览器会报循环。
    requestAnimationFrame(() => {
      if (看着 && 底栏.isConnected) 全页.setProperty('--页面底栏到', `${底栏.offsetHeight - 叠进}px`);
    }),
  );
  观察.observe(底栏);
  return () => {
    看着 = false;
    观察.disconnect();
    全页.removeProperty('--页面底栏到');
  };
}

function 隐藏弹出层(容器: HTMLElement): void {
  try {
    if (容器.matches(':popover-open')) 容器.hidePopover?.();
  } catch {
    // 旧网页视图不认识弹出层，容器就留在挂着的地方。
  }
}

function 创建吐司(文字: string, 选项: 吐司选项, 常驻: boolean, 关闭: () => void): HTMLElement {
  const { 类型 = 'info', 操作, 图标, 可关闭 = 常驻 || 操作 !== undefined, 紧凑 } = 选项;
  const { 前景: color, 背景: background } = 类型外观[样式配置[类型]];
  return 创建元素('div', {
    role: 类型 === 'error' || 类型 === 'warning' ? 'alert' : 'status',
    'data-persistent': 常驻 ? 'true' : undefined,
    // 没有可点的，就让手指点到底下的东西。
    style: { ...吐司样式, ...(紧凑 && 紧凑样式), background, pointerEvents: 操作 || 可关闭 ? 'auto' : 'none' },
    children: [
      图标
        ? 创建元素('span', { style: { display: 'inline-flex', flex: 'none', color }, children: 图标() })
        : 创建类型图标(样式配置[类型], 紧凑 ? 18 : 20),
      创建元素('span', { style: 文字样式, children: 文字 }),
      操作 &&
        创建元素('button', {
          type: 'button',
          style: { ...按钮样式, color },
          children: 操作.文字,
          onclick: () => {
            关闭();
            操作.点击();
          },
        }),
      可关闭 &&
        创建元素('button', {
          type: 'button',
          ariaLabel: 双语('关闭', 'Close'),
          style: { ...按钮样式, color: 'var(--次要文字颜色)' },
          children: 创建图标('close', 16),
          onclick: 关闭,
        }),
    ],
  });
}
