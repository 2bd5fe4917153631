/*
 * Runs an update check and, when a newer version exists, shows a dialog that can hold back
 * startup. 启动 drives 运行, which registers the controller, listens for the return to the foreground,
 * checks, and then waits on a promise while the dialog is open. 完成 resolves that promise and 停止
 * follows to clean up, so a controller is good for one run. The abort signal of 事件控制器 is the
 * shared stop flag: listeners, the request and later steps depend on it.
 */
import type { PluginListenerHandle } from '@capacitor/core';
import { css, 创建元素, type 样式 } from '../../../toolkit/base';
import { 主要按钮, type 按钮配置, 普通按钮 } from '../../../toolkit/buttons';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 登记模态对话框, 通知模态对话框关闭 } from '../../../toolkit/overlay/modal-registry';
import { 比较应用版本, 获得应用信息 } from '../../../toolkit/request/app-info';
import { type 固定词条键, 填入文案, 翻译固定文案 } from '../../../toolkit/texts';
import { 显示短提示 } from '../kit/toasts/short-toast';
import { 在手机上 } from '../native/plugins';
import { 前往更新地址, type 更新信息, 检查应用更新 } from './check';

/** 只有账号能一直拖住启动。答得更慢的新版本，随后盖在应用上说。 */
const 最多拖住启动 = 2000;

const 对话框外观 = {
  width: '100%',
  maxWidth: 'min(420px, 85vw)',
  padding: '28px',
  border: 'none',
  borderRadius: '24px',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
  textAlign: 'center',
} satisfies 样式;
const 整行: 样式 = { width: '100%' };

/** 正在运行的控制器们；返回键先问它们。 */
const 控制器们 = new Set<应用更新控制器>();

/** 返回键按下时先叫它；答 true 就已经处理了。 */
export function 处理更新返回键(): boolean {
  return [...控制器们].some((控制器) => 控制器.处理返回键());
}

/** 问有没有新版本。必须更新时，启动就等在它后面。 */
export class 应用更新控制器 {
  private readonly 宿主: ShadowRoot;
  private readonly 信号: AbortSignal | undefined;
  private readonly 标题 = 创建元素('h2', { style: { margin: '0', fontSize: '20px' } });
  private readonly 状态 = 创建元素('p', {
    role: 'status',
    style: { margin: '10px 0 20px', color: 'var(--次要文字颜色)', lineHeight: '1.8' },
  });
  /**
   * The buttons must be initialised before 对话框, whose children list reads them.
   */
  private readonly 更新按钮 = this.创建按钮(主要按钮, '前往更新', () => this.前往更新());
  private readonly 重试按钮 = this.创建按钮(普通按钮, '重新检查', () => this.检查(false));
  private readonly 稍后按钮 = this.创建按钮(普通按钮, '稍后更新', () => this.完成());
  private readonly 对话框 = 创建元素('dialog', {
    ariaLabel: 翻译固定文案('应用更新'),
    style: 对话框外观,
    children: [
      创建元素('style', {
        textContent: css`
          dialog::backdrop {
            background: var(--遮罩颜色);
          }
        `,
      }),
      this.标题,
      this.状态,
      创建元素('div', {
        style: { display: 'grid', gap: '12px' },
        children: [this.更新按钮, this.重试按钮, this.稍后按钮],
      }),
    ],
    oncancel: (事件: Event) => {
      // Stops the browser closing the dialog by itself, so 处理返回键 decides; a forced update stays
      // open.
      事件.preventDefault();
      this.处理返回键();
    },
    /** 连按两次返回时浏览器不许拦，直接关了：必须更新的重新打开，别的就当稍后再说。 */
    onclose: () => {
      // 完成 clears 继续启动 before it closes the dialog, so a close made by the code ends here and is
      // not handled twice.
      if (!this.继续启动 || this.已停止()) return;
      if (this.更新?.强制) this.打开对话框();
      else this.完成();
    },
  });
  private 更新: 更新信息 | null = null;
  private 继续启动: (() => void) | null = null;
  private readonly 事件控制器 = new AbortController();
  private 前台监听: PluginListenerHandle | null = null;
  private 正在检查 = false;

  constructor(宿主: ShadowRoot, 信号?: AbortSignal) {
    this.宿主 = 宿主;
    this.信号 = 信号;
  }

  /** 没有新版本、稍后再说，或者不必再等时才答复。 */
  async 启动(手动 = false): Promise<void> {
    const 全程 = this.运行(手动);
    if (!手动) await 最多等(全程, 最多拖住启动);
    // If the dialog is already open when the time limit passes, startup goes on waiting until the
    // run ends.
    if (手动 || this.对话框.open) await 全程;
  }

  private async 运行(手动: boolean): Promise<void> {
    控制器们.add(this);
    try {
      if (this.信号?.aborted) return;
      this.信号?.addEventListener('abort', () => void this.停止(), { signal: this.事件控制器.signal });
      await this.监听回到前台();
      await this.检查(手动);
      // With no dialog open there is no choice to wait for, so the run ends here.
      if (!this.对话框.open || this.已停止()) return;
      await new Promise<void>((继续) => {
        this.继续启动 = 继续;
      });
    } finally {
      await this.停止();
    }
  }

  async 检查(手动: boolean): Promise<void> {
    // Focus and appStateChange can both fire on one return, so a second check is dropped while one
    // is under way.
    if (this.正在检查 || this.已停止()) return;
    this.正在检查 = true;
    try {
      const { 平台, 版本 } = await 获得应用信息();
      const 更新 = await 检查应用更新(平台, this.事件控制器.signal);
      // Both awaits may outlast the controller or its host, so nothing is shown until this is
      // tested.
      if (!this.可以操作()) return;
      if (!更新) {
        this.没有更新(手动, 平台 === 'web' ? '网页版随网站发布更新。' : '更新渠道尚未配置。');
      } else if (比较应用版本(版本, 更新.版本) >= 0) {
        this.没有更新(手动, '当前已是最新版本。');
      } else {
        this.显示更新(更新, 版本);
      }
    } catch (错误) {
      if (!this.可以操作()) return;
      if (this.对话框.open) this.状态.textContent = 翻译固定文案('检查更新失败，请重试；仍可前往下载页面更新。');
      else if (手动) 显示短提示(翻译固定文案('检查更新失败，请稍后重试。'));
      else void 获得网页日志().warn('启动检查更新失败，本次继续使用。', 错误);
    } finally {
      this.正在检查 = false;
    }
  }

  完成(): void {
    // The callback is taken out before it is called, so 停止 can call 完成 again without effect.
    const 继续 = this.继续启动;
    this.继续启动 = null;
    if (this.对话框.open) {
      this.对话框.close();
      通知模态对话框关闭();
    }
    继续?.();
  }

  async 停止(): Promise<void> {
    // Aborting comes first so that the close event raised by 完成 finds the controller stopped and
    // cannot reopen a forced update.
    this.事件控制器.abort();
    this.完成();
    this.对话框.remove();
    控制器们.delete(this);
    const 监听 = this.前台监听;
    this.前台监听 = null;
    await 监听?.remove().catch(() => undefined);
  }

  /** 可以稍后的更新，返回键就是稍后；必须更新的哪儿也不去。 */
  处理返回键(): boolean {
    if (!this.对话框.open) return false;
    if (!this.更新?.强制) this.完成();
    return true;
  }

  可以操作(): boolean {
    return !this.已停止() && this.宿主.host.isConnected;
  }

  private 已停止(): boolean {
    return this.事件控制器.signal.aborted;
  }

  private 创建按钮(
    种类: new (配置: 按钮配置) => 主要按钮 | 普通按钮,
    文字: 固定词条键,
    点击处理函数: () => void | Promise<void>,
  ): 主要按钮 | 普通按钮 {
    return new 种类({ 文本: 翻译固定文案(文字), 宿主样式: 整行, 元素样式: 整行, 点击处理函数 });
  }

  /** 去更新之后回来，版本可能已经够新。 */
  private async 监听回到前台(): Promise<void> {
    const 再查 = () => {
      if (this.对话框.open) void this.检查(false);
    };
    window.addEventListener('focus', 再查, { signal: this.事件控制器.signal });
    if (!在手机上()) return;
    try {
      const { App } = await import('@capacitor/app');
      const 监听 = await App.addListener('appStateChange', ({ isActive }) => {
        if (isActive) 再查();
      });
      // 停止 may have run while the listener was being added; it could not see this handle, so the
      // handle is removed here.
      if (this.已停止()) await 监听.remove();
      else this.前台监听 = 监听;
    } catch (错误) {
      void 获得网页日志().warn('更新检查未能监听应用返回前台，请使用重新检查按钮。', 错误);
    }
  }

  private 没有更新(手动: boolean, 说明: 固定词条键): void {
    // A recheck can find that the installed version is now new enough; this closes the open dialog
    // and lets startup go on.
    this.完成();
    if (手动) 显示短提示(翻译固定文案(说明));
  }

  private 显示更新(更新: 更新信息, current: string): void {
    this.更新 = 更新;
    this.标题.textContent = 翻译固定文案(更新.强制 ? '请更新应用后继续使用' : '发现新版本');
    this.状态.textContent = 填入文案(翻译固定文案('当前版本 {current}，最新版本 {latest}。请前往{channel}下载更新。'), {
      current,
      latest: 更新.版本,
      channel: 更新.渠道,
    });
    this.稍后按钮.hidden = 更新.强制;
    if (!this.对话框.open) this.打开对话框();
  }

  private 打开对话框(): void {
    // showModal throws on an element outside the document, so the dialog is attached first.
    if (!this.对话框.isConnected) this.宿主.append(this.对话框);
    this.对话框.showModal();
    登记模态对话框(this.对话框);
  }

  private async 前往更新(): Promise<void> {
    if (!this.更新?.下载地址) return;
    try {
      await 前往更新地址(this.更新.下载地址);
    } catch (错误) {
      void 获得网页日志().warn('打开更新地址失败', 错误);
      this.状态.textContent = 翻译固定文案('无法打开下载页面，请稍后重试。');
    }
  }
}
