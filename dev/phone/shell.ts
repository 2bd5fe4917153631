/*
 * Applies the stored phone state to the page as a clock offset, connection events, safe-area
 * variables, visibility and a keyboard, and sends the matching plugin events through the bridge.
 * Requests from the plugins come back as events under the name '手机', and the constructor
 * subscribes to the two that change the shell's own behaviour.
 */
import { 获得当前焦点 } from '../../web/toolkit/overlay/focus';
import { 拨动时钟 } from '../clock';
import { 原生桥 } from './bridge';
import { 接管网络 } from './network';
import { 修改手机, type 手机改动, type 手机状态, 读取手机 } from './state';
import { 管下载分享和相机 } from './web-view';

/** 各平台的刘海和底部横条。 */
const 安全区: Partial<Record<手机状态['平台'], [顶部: number, 底部: number]>> = {
  ios: [47, 34],
  android: [28, 16],
  harmony: [32, 16],
};

/** 面板和测试从这里操作手机：`window.模拟手机`。 */
class 模拟手机 {
  private readonly 桥 = new 原生桥();
  /** 苹果的键盘插件起初自己把网页挤矮，要到页面说了不用。 */
  private 键盘盖着 = false;
  private readonly 安全区样式 = new CSSStyleSheet();

  constructor() {
    const { 平台, 时钟偏移 } = 读取手机();
    拨动时钟(时钟偏移);
    接管网络();
    // 测试里它比文档的根元素来得还早。
    document.adoptedStyleSheets.push(this.安全区样式);
    this.摆安全区(false);
    // Platforms with no entry in the table, 'desktop' and 'none', get neither the keyboard polling
    // nor the call below.
    if (平台 in 安全区) this.跟着输入框开关键盘();
    if (平台 in 安全区) 管下载分享和相机((什么, 文件名) => this.桥.发事件('手机', 什么, 文件名));
    this.监听('键盘盖着', (盖着) => {
      this.键盘盖着 = 盖着 === true;
    });
    this.监听('去设置', (回来) => {
      修改手机({ 被带去设置: 读取手机().被带去设置 + 1 });
      // The app goes to the background and returns after 300 ms; only then does the waiting caller
      // continue.
      this.切换前台(false);
      setTimeout(() => {
        this.切换前台(true);
        (回来 as () => void)();
      }, 300);
    });
  }

  读取 = 读取手机;

  修改(改动: 手机改动): void {
    // Taken before the write, so a connection event fires only when 联网 really changes.
    const 旧 = 读取手机();
    const { 联网, 时钟偏移 } = 修改手机(改动);
    拨动时钟(时钟偏移);
    if (联网 !== 旧.联网) window.dispatchEvent(new Event(联网 ? 'online' : 'offline'));
  }

  按返回键(): void {
    if (this.桥.发事件('App', 'backButton', { canGoBack: true }) === 0) history.back();
  }

  /** 回到桌面，或者再打开。 */
  切换前台(isActive: boolean): void {
    // Own properties shadow the document's read-only ones, and configurable lets the next call
    // redefine them. Both are set before the event, so its listeners read the new values.
    Object.defineProperty(document, 'visibilityState', {
      configurable: true,
      get: () => (isActive ? 'visible' : 'hidden'),
    });
    Object.defineProperty(document, 'hidden', { configurable: true, get: () => !isActive });
    document.dispatchEvent(new Event('visibilitychange'));
    this.桥.发事件('App', 'appStateChange', { isActive });
    this.桥.发事件('App', isActive ? 'resume' : 'pause');
  }

  点通知(id: number): void {
    const notification = 读取手机().通知们.find((项) => 项.id === id);
    if (notification) {
      this.桥.发事件('LocalNotifications', 'localNotificationActionPerformed', { actionId: 'tap', notification });
    }
  }

  打开链接(url: string): void {
    this.桥.发事件('App', 'appUrlOpen', { url });
  }

  /** 手机自己的事（震动、退出应用……），给面板看。 */
  监听(事件名: string, 回调: (数据: unknown) => void): void {
    void this.桥.监听('手机', 事件名, 回调);
  }

  /** 安卓的键盘盖住了底下的横条，就不再报它。 */
  private 摆安全区(开着键盘: boolean): void {
    const { 平台, 安全区: 有安全区 } = 读取手机();
    const [顶部, 底部] = (有安全区 && 安全区[平台]) || [0, 0];
    // An open keyboard turns Android's 16 into 0, while the 34 of iOS stays.
    const 露着的 = 开着键盘 && 平台 !== 'ios' ? 0 : 底部;
    this.安全区样式.replaceSync(`html:root { --安全区顶部: ${顶部}px; --安全区底部: ${露着的}px; }`);
  }

  private 跟着输入框开关键盘(): void {
    let 开着 = false;
    const 更新 = () => {
      const 该开 = 正在输入();
      // Without this check every 80 ms poll would send the keyboard events again.
      if (该开 === 开着) return;
      开着 = 该开;
      const 数据 = { keyboardHeight: 读取手机().键盘高度 };
      this.桥.发事件('Keyboard', 该开 ? 'keyboardWillShow' : 'keyboardWillHide', 数据);
      setTimeout(() => this.桥.发事件('Keyboard', 该开 ? 'keyboardDidShow' : 'keyboardDidHide', 数据), 250);
      const 高度 = 该开 ? 数据.keyboardHeight : 0;
      this.桥.发事件('手机', '键盘', 高度);
      this.摆安全区(该开);
      // 苹果等键盘升到顶了才挤。
      const 挤矮 = () => this.桥.发事件('手机', '挤矮页面', this.键盘盖着 ? 0 : 高度);
      // Only opening on iOS waits. 键盘盖着 is read when 挤矮 runs, so a mode the page sets during the
      // 450 ms still counts.
      if (读取手机().平台 === 'ios' && 该开) setTimeout(挤矮, 450);
      else 挤矮();
    };
    // 焦点在同一个影子根里移动时，文档上听不到任何事件。
    setInterval(更新, 80);
  }
}

function 正在输入(): boolean {
  const 焦点 = 获得当前焦点();
  return (
    焦点 instanceof HTMLTextAreaElement ||
    (焦点 instanceof HTMLInputElement && !['button', 'checkbox', 'radio', 'file', 'range'].includes(焦点.type))
  );
}

export type { 模拟手机 };

// 只在模拟手机的框里才装；同一个页面直接打开时就是普通网页。
if (window.name === '模拟手机') Object.assign(window, { 模拟手机: new 模拟手机() });
