import type { PluginListenerHandle } from '@capacitor/core';
import { 应用宿主样式, 组件基类 } from '../../../toolkit/base';
import { 初始化语言 } from '../../../toolkit/language';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 翻译固定文案, 选择语言文案 } from '../../../toolkit/texts';
import { 应用布局 } from '../frame/app-layout';
import { 底部导航栏 } from '../frame/bottom-bar';
import { 监听软键盘 } from '../keyboard';
import { 按钮按压反馈, 结束按压反馈 } from '../layers/press-feedback';
import { 安装返回键处理, type 返回键 } from '../navigation/back-key';
import { 解析地址页面 } from '../navigation/page-ids';
import { 切换主栏, 安装路由 } from '../navigation/router';
import { type 当前用户, 有离线数据 } from '../session/current-user';
import { 加载登录会话, 回到前台刷新账号, 载入缓存用户, 退出登录清理 } from '../session/session';
import { 生成错误详情文本 } from '../startup/error-details';
import { 判断网络错误, 取服务状态 } from '../startup/service-status';
import { 启动页面 } from '../startup/startup-screen';
import { 页面宿主 } from './page-host';
import { 应用页面表, type 页面表 } from './page-table';
import { 点空白收键盘 } from './tap-to-dismiss';

/** 手机应用的根：启动、登录与否，以及装着所有页面的外框。 */
export class 应用根组件 extends 组件基类 {
  private readonly 框架 = new 应用布局();
  private readonly 底部导航 = new 底部导航栏((页面) => 切换主栏(页面));
  private readonly 宿主: 页面宿主;
  private 键盘监听组: PluginListenerHandle[] = [];
  private 返回键: 返回键 | null = null;
  /** 人等不及，先用本机数据进去了：迟到的联网结果不再改变屏幕。 */
  private 联网启动已放弃 = false;

  static {
    组件基类.注册组件('vorbel-app', 应用根组件);
  }

  constructor({ 页面表 = 应用页面表 }: { 页面表?: 页面表 } = {}) {
    super();
    this.宿主 = new 页面宿主(this.shadow, this.框架, this.底部导航, 页面表);
  }

  protected override async 当加载时(): Promise<void> {
    await 初始化语言();
    document.title = 翻译固定文案('绒豆协议');
    应用宿主样式(this.style, { display: 'block', height: '100dvh', overflow: 'hidden', background: 'transparent' });
    this.安装监听();
    this.键盘监听组 = await 监听软键盘(this).catch((错误: unknown) => {
      void this.log.error('监听键盘失败', 错误);
      return [];
    });
    this.shadow.append(this.框架);
    await this.框架.等待初始化();
    this.注册清理(
      安装路由(this.shadow, ({ 页面 }, 方向) => {
        if (页面 !== 'home') this.返回键?.重置首页返回计时();
        this.宿主.渲染页面(页面, 方向);
      }),
    );
    this.底部导航.点击回调 = (页面) => this.宿主.导航回顶(页面);
    this.返回键 = 安装返回键处理({ 影子: this.shadow, 获得当前页面: () => this.宿主.当前页面 });
    if (!navigator.onLine && 有离线数据()) return this.离线进入();
    this.显示启动页(new 启动页面('loading', null, this.离线出路()));
    await this.联网启动();
  }

  protected override async 当卸载时(): Promise<void> {
    this.宿主.清理();
    for (const 句柄 of this.键盘监听组.splice(0)) await 句柄.remove();
    await this.返回键?.清理();
    this.返回键 = null;
    this.style.removeProperty('--软键盘高度');
  }

  private async 联网启动(): Promise<void> {
    const { 渲染信号 } = this;
    const 已放弃 = () => 渲染信号.aborted || this.联网启动已放弃;
    try {
      const { 用户 } = await 加载登录会话();
      if (已放弃()) return;
      if (用户) this.进入应用(用户);
      else this.显示登录();
    } catch (错误) {
      if (!已放弃()) this.显示错误(错误);
    }
  }

  /** 启动页上的“离线进入”；这台设备上没有数据就没有这条路。 */
  private 离线出路(): (() => void) | undefined {
    if (!有离线数据()) return undefined;
    return () => {
      this.联网启动已放弃 = true;
      this.离线进入();
    };
  }

  private 离线进入(): void {
    try {
      this.进入应用(载入缓存用户().用户);
    } catch (错误) {
      this.显示错误(错误);
    }
  }

  private 进入应用(用户: 当前用户): void {
    this.宿主.设置环境({ 用户, 退出登录: () => this.退出登录并回到登录页() });
    this.宿主.渲染页面(解析地址页面(location.hash));
  }

  private 显示登录(): void {
    this.宿主.清空页面缓存();
    const 文案 = 选择语言文案(
      () => ({ 标签: '还没有登录', 标题: '你好，我是 Mirvo', 说明: '登录之后，我们就可以开始了。', 重试: '重新检查' }),
      () => ({
        标签: 'Not signed in',
        标题: 'Hi, I’m Mirvo',
        说明: 'Sign in and we can get started.',
        重试: 'Check again',
      }),
    );
    this.显示启动页(new 启动页面('error', { ...文案, 提示: '' }));
  }

  private 显示错误(错误: unknown): void {
    this.宿主.清空页面缓存();
    void this.log.error('应用页面加载失败', 错误);
    const 信息 = {
      是网络错误: 判断网络错误(错误, 当前网络不可用()),
      详情文本: 生成错误详情文本(错误),
      服务状态: 取服务状态(错误),
    };
    this.显示启动页(new 启动页面('error', null, this.离线出路(), 信息));
  }

  private 显示启动页(页面: 启动页面): void {
    this.框架.内容区域.replaceChildren(页面);
    this.框架.导航区域.replaceChildren();
  }

  private async 退出登录并回到登录页(): Promise<void> {
    退出登录清理();
    this.宿主.设置环境(null);
    this.显示登录();
  }

  private 安装监听(): void {
    const 监听 = new AbortController();
    this.注册清理(() => 监听.abort());
    const 选项 = { capture: true, passive: true, signal: 监听.signal };
    document.addEventListener('pointerdown', 按钮按压反馈, 选项);
    for (const 类型 of ['pointerup', 'pointercancel']) document.addEventListener(类型, 结束按压反馈, 选项);
    this.addEventListener('click', 点空白收键盘, { signal: 监听.signal });
    document.addEventListener('visibilitychange', () => void this.回到前台(), { signal: 监听.signal });
  }

  private async 回到前台(): Promise<void> {
    if (document.visibilityState !== 'visible') return;
    try {
      if ((await 回到前台刷新账号()) === '登录失效') await this.退出登录并回到登录页();
    } catch (错误) {
      void this.log.error('刷新后端日期和教程状态失败', 错误);
    }
  }
}
