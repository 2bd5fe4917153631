/*
 * Shows a context menu at a screen point as a layer of 浮层管理器, with one menu at a time per
 * instance. 显示菜单 takes down the previous menu, builds the new one, opens it and moves focus into
 * it. A chosen item goes through 执行, which closes the menu before it runs the item's callback. The
 * handle and the close callback live on the instance, and 隐藏菜单 takes both out before it waits for
 * anything.
 */
import { 创建元素, 应用样式, type 样式 } from '../base';
import { 按键换焦点 } from './focus';
import { type 浮层句柄, 浮层管理器 } from './manager';
import { 播放入场 } from './motion';

export type 右键菜单项 =
  | '分隔符'
  | {
      文本: string;
      图标?: Element | undefined;
      快捷键?: string | undefined;
      危险?: boolean | undefined;
      禁用?: boolean | undefined;
      回调: () => void | Promise<void>;
    };

const 菜单样式: 样式 = {
  position: 'fixed',
  display: 'grid',
  gap: '2px',
  boxSizing: 'border-box',
  minWidth: '180px',
  maxWidth: 'min(320px, calc(100vw - 16px))',
  maxHeight: 'calc(100vh - 16px)',
  overflow: 'auto',
  padding: 'var(--间距-1)',
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--卡片背景颜色)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
};

const 菜单项样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  gap: 'var(--间距-2)',
  boxSizing: 'border-box',
  width: '100%',
  minHeight: '34px',
  padding: '0 var(--间距-2)',
  border: 'none',
  borderRadius: 'var(--圆角-小)',
  background: 'transparent',
  font: 'inherit',
  textAlign: 'left',
};

const 快捷键样式: 样式 = { flex: 'none', color: 'var(--次要文字颜色)', font: 'inherit', fontSize: 'var(--字号-小)' };
const 边距 = 8;

/** 在一个屏幕位置显示一列操作；同时只有一个。 */
export class 右键菜单管理器 {
  private static 实例: 右键菜单管理器 | undefined;
  private 当前句柄: 浮层句柄 | null = null;
  private 当前关闭回调: (() => void) | null = null;

  static 获得实例(): 右键菜单管理器 {
    右键菜单管理器.实例 ??= new 右键菜单管理器();
    return 右键菜单管理器.实例;
  }

  /** 关闭回调在菜单不论怎样离开时都运行一次。 */
  显示菜单(x: number, y: number, 菜单项们: 右键菜单项[], 关闭回调?: () => void): void {
    // This runs synchronously up to its first await, so the old handle and callback are already
    // taken out when the next line stores the new callback.
    this.隐藏菜单().catch((错误: unknown) => console.error('隐藏右键菜单失败:', 错误));
    this.当前关闭回调 = 关闭回调 ?? null;

    const 可用项: HTMLButtonElement[] = [];
    const 菜单 = 创建元素('div', {
      role: 'menu',
      tabIndex: -1,
      style: 菜单样式,
      // 可用项 is still empty here; it fills while the children are built and is read when a key
      // arrives.
      onkeydown: (事件: KeyboardEvent) => void (按键换焦点(事件, 可用项) && 事件.preventDefault()),
      children: 菜单项们.map((项) => {
        if (项 === '分隔符') return 创建分隔线();
        const 按钮 = 创建菜单项(项, () => this.执行(项.回调));
        // Disabled items stay out of this list, so neither the initial focus nor the key handling
        // gets them.
        if (!项.禁用) 可用项.push(按钮);
        return 按钮;
      }),
    });
    this.当前句柄 = 浮层管理器.打开({
      根元素: 菜单,
      内容元素: 菜单,
      外部关闭: '任意外部',
      请求关闭: () => this.隐藏菜单(),
      位置更新: () => this.调整位置(菜单, x, y),
    });
    播放入场(菜单, { transform: 'scale(0.97)' });
    // With no enabled item the menu itself takes focus, which its tabIndex of -1 allows.
    queueMicrotask(() => (可用项[0] ?? 菜单).focus());
  }

  async 隐藏菜单(): Promise<void> {
    // Both fields are emptied before the await, so a second call finds null and cannot run the
    // same callback again.
    const { 当前句柄: 句柄, 当前关闭回调: 回调 } = this;
    this.当前句柄 = null;
    this.当前关闭回调 = null;
    await 句柄?.关闭();
    回调?.();
  }

  private async 执行(回调: () => void | Promise<void>): Promise<void> {
    try {
      // The menu's own close callback has finished by the time the action starts.
      await this.隐藏菜单();
      await 回调();
    } catch (错误) {
      console.error('执行右键菜单操作失败:', 错误);
    }
  }

  private 调整位置(菜单: HTMLElement, x: number, y: number): void {
    const { offsetWidth: 宽, offsetHeight: 高 } = 菜单;
    // In a window 1000 wide, a menu 200 wide asked for at x = 900 lands at min(900, 792) = 792. If
    // the menu is wider than the room, the outer max still keeps its left edge at 8.
    const left = Math.max(边距, Math.min(x, window.innerWidth - 宽 - 边距));
    const top = Math.max(边距, Math.min(y, window.innerHeight - 高 - 边距));
    应用样式(菜单, { left: `${left}px`, top: `${top}px` });
  }
}

function 创建分隔线(): HTMLElement {
  return 创建元素('div', {
    role: 'separator',
    style: { height: '1px', margin: 'var(--间距-1) 0', background: 'var(--边框颜色)' },
  });
}

function 创建菜单项(项: Exclude<右键菜单项, '分隔符'>, 执行: () => Promise<void>): HTMLButtonElement {
  const { 文本, 图标, 快捷键, 危险, 禁用 = false } = 项;
  const 按钮 = 创建元素('button', {
    role: 'menuitem',
    disabled: 禁用,
    style: {
      ...菜单项样式,
      color: 危险 ? 'var(--错误前景)' : 'var(--文字颜色)',
      cursor: 禁用 ? 'not-allowed' : 'pointer',
      opacity: 禁用 ? 0.5 : 1,
    },
    onclick: () => void 执行(),
    children: [
      图标,
      创建元素('span', { style: { flex: '1', minWidth: '0', overflowWrap: 'anywhere' }, children: 文本 }),
      快捷键 && 创建元素('kbd', { style: 快捷键样式, children: 快捷键 }),
    ],
  });
  if (禁用) return 按钮;
  const 变底色 = (background: string) => () => 应用样式(按钮, { background });
  for (const 事件 of ['pointerenter', 'focus']) 按钮.addEventListener(事件, 变底色('var(--悬浮背景颜色)'));
  for (const 事件 of ['pointerleave', 'blur']) 按钮.addEventListener(事件, 变底色('transparent'));
  return 按钮;
}
