import type { PluginListenerHandle } from '@capacitor/core';
import { 应用宿主样式, 组件基类 } from '../../../toolkit/base';
import { 初始化语言 } from '../../../toolkit/language';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 使用分析服务 } from '../analytics/usage-service';
import { 核对隐私政策同意 } from '../consent-page/policy-check';
import { 合并离线打卡 } from '../data/checkin-queue';
import { 补传离线饮食记录 } from '../data/diet-flush';
import { 设置手动离线模式 } from '../data/read-cache';
import { 记录建档完成 } from '../first-run';
import { 应用布局 } from '../frame/app-layout';
import { 底部导航栏 } from '../frame/bottom-bar';
import { 监听软键盘 } from '../keyboard';
import { 按钮按压反馈, 结束按压反馈 } from '../layers/press-feedback';
import { 启动教程标记同步 } from '../marks/mark-sync';
import { 安装返回键处理, type 返回键 } from '../navigation/back-key';
import { 解析地址页面, type 页面名 } from '../navigation/page-ids';
import { 切换主栏, 安装路由 } from '../navigation/router';
import { 启动断签提醒监听 } from '../reminders/streak-reminders';
import { type 当前用户, 有离线数据 } from '../session/current-user';
import { 加载登录会话, 回到前台刷新账号, type 登录会话, 载入缓存用户, 退出登录清理 } from '../session/session';
import { 生成错误详情文本 } from '../startup/error-details';
import { 判断网络错误, 取服务状态 } from '../startup/service-status';
import { 启动页面 } from '../startup/startup-screen';
import { 应用更新控制器 } from '../update/controller';
import { 页面宿主 } from './page-host';
import { 应用页面表, type 页面表 } from './page-table';
import { 点空白收键盘 } from './tap-to-dismiss';

/** 手机应用的根：启动、登录与否，以及装着所有页面的外框。 */
export class 应用根组件 extends 组件基类 {
  private readonly 框架 = new 应用布局();
  private readonly 底部导航 = new 底部导航栏((页面) => 切换主栏(页面));
  private readonly 宿主: 页面宿主;
  private readonly 使用分析 = new 使用分析服务();
  private 键盘监听组: PluginListenerHandle[] = [];
  private 返回键: 返回键 | null = null;
  /** 离开文档，或者人等不及、先用本机数据进去了：迟到的联网结果不再改变屏幕。 */
  private 联网启动控制器 = new AbortController();

  static {
    组件基类.注册组件('vorbel-app', 应用根组件);
    // 它听账号载入的消息，要在第一次载入之前，整个页面只一次。
    启动教程标记同步();
  }

  constructor({ 页面表 = 应用页面表 }: { 页面表?: 页面表 } = {}) {
    super();
    this.宿主 = new 页面宿主(this.shadow, this.框架, this.底部导航, 页面表);
  }

  protected override async 当加载时(): Promise<void> {
    await 初始化语言();
    this.联网启动控制器 = new AbortController();
    this.注册清理(() => this.联网启动控制器.abort());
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
    this.只显示(new 启动页面('loading', null, this.离线出路()));
    await this.联网启动();
  }

  protected override async 当卸载时(): Promise<void> {
    this.宿主.清理();
    for (const 句柄 of this.键盘监听组.splice(0)) await 句柄.remove();
    await this.返回键?.清理();
    this.返回键 = null;
    this.style.removeProperty('--软键盘高度');
    await this.使用分析.停止();
  }

  private async 联网启动(): Promise<void> {
    const { signal: 放弃 } = this.联网启动控制器;
    try {
      await new 应用更新控制器(this.shadow, 放弃).启动();
      if (放弃.aborted) return;
      const { 用户, 来源 } = await 加载登录会话();
      if (放弃.aborted) return;
      if (!用户) return await this.显示登录();
      if ((await this.准备账号(用户, 来源, false)) && !放弃.aborted) this.进入应用(用户);
    } catch (错误) {
      if (!放弃.aborted) this.显示错误(错误);
    }
  }

  /** 登录着的人进应用之前要做的；答 false 表示他退出了登录。 */
  private async 准备账号(用户: 当前用户, 来源: 登录会话['来源'], 登录页已同意: boolean): Promise<boolean> {
    await this.开始分析(用户);
    if (来源 === 'cache') return true;
    const 退出登录 = () => this.退出登录并回到登录页();
    if ((await 核对隐私政策同意(this.shadow, 用户, 来源, { 登录页已同意, 退出登录 })) === '已退出登录') return false;
    if (!用户.hasOnboarded) await 记录建档完成(用户);
    // 没送到的留在队列里，不挡着人进来。
    await 合并离线打卡(用户.id).catch((错误: unknown) => this.log.warn('合并离线打卡失败', 错误));
    补传离线饮食记录(this.shadow, 用户.id, () => this.宿主.刷新当前页面()).catch((错误: unknown) =>
      this.log.warn('补传离线饮食记录失败', 错误),
    );
    启动断签提醒监听();
    return true;
  }

  /** 启动页上的“离线进入”；这台设备上没有数据就没有这条路。 */
  private 离线出路(): (() => void) | undefined {
    if (!有离线数据()) return undefined;
    return () => {
      this.联网启动控制器.abort();
      设置手动离线模式(true);
      this.离线进入();
    };
  }

  private 离线进入(): void {
    try {
      const { 用户 } = 载入缓存用户();
      void this.开始分析(用户);
      this.进入应用(用户);
    } catch (错误) {
      this.显示错误(错误, false);
    }
  }

  private 开始分析(用户: 当前用户): Promise<void> {
    return this.使用分析.设置用户(用户.id).catch((错误: unknown) => void this.log.warn('使用分析没有开始', 错误));
  }

  private 进入应用(用户: 当前用户, 页面: 页面名 = 解析地址页面(location.hash)): void {
    this.宿主.设置环境({ 用户, 退出登录: () => this.退出登录并回到登录页() });
    this.宿主.渲染页面(页面);
  }

  /** 多数人已经登录：登录要用的页面到时才下载。 */
  private async 显示登录(): Promise<void> {
    this.宿主.清空页面缓存();
    try {
      const { 带人登录 } = await import('./sign-in');
      带人登录({
        影子: this.shadow,
        显示: (页面) => this.只显示(页面),
        准备账号: (用户) => this.准备账号(用户, 'remote', true),
        进入首页: (用户) => this.进入应用(用户, 'home'),
        失败: (错误) => this.显示错误(错误),
      });
    } catch (错误) {
      this.显示错误(错误);
    }
  }

  /** 只是没有网，而本机有数据：直接离线进去。 */
  private 显示错误(错误: unknown, 可以离线 = true): void {
    this.宿主.清空页面缓存();
    void this.log.error('应用页面加载失败', 错误);
    const 是网络错误 = 判断网络错误(错误, 当前网络不可用());
    if (是网络错误 && 可以离线 && 有离线数据()) return this.离线进入();
    const 信息 = {
      是网络错误,
      详情文本: 生成错误详情文本(错误),
      服务状态: 取服务状态(错误),
    };
    this.只显示(new 启动页面('error', null, this.离线出路(), 信息));
  }

  private 只显示(页面: HTMLElement): void {
    this.框架.内容区域.replaceChildren(页面);
    this.框架.导航区域.replaceChildren();
  }

  private async 退出登录并回到登录页(): Promise<void> {
    await this.使用分析.停止();
    退出登录清理();
    设置手动离线模式(false);
    this.宿主.设置环境(null);
    await this.显示登录();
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
