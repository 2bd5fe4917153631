/*
 * Sets the log switch in local storage on load and, in development, ties page-wide event logging
 * to the component's lifetime through its cleanup.
 */
import { 组件基类 } from '../base';
import { 本机存储 } from '../contracts/device-storage';
import { 环境变量 } from '../contracts/settings';
import { 安装事件日志 } from './event-log';

const 特性 = '排除事件';

/** 开发时打开全部日志，并记下整页的事件；正式环境里全部关掉。 */
export class 设置调试组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-set-debug', 设置调试组件);
  }

  /** 排除事件：用 “,” 隔开的事件名，太吵的不记。 */
  constructor(配置: { 排除事件?: string } = {}) {
    super();
    if (配置.排除事件 !== undefined) this.setAttribute(特性, 配置.排除事件);
  }

  protected override 当加载时(): void {
    console.log('当前环境: ', 环境变量.NODE_ENV);
    const 开发中 = 环境变量.NODE_ENV === 'development';
    本机存储.写('debug', 开发中 ? '*' : '');
    // Names are split without trimming, so the list is written `scroll,wheel`, with no space.
    if (开发中) this.注册清理(安装事件日志(this.getAttribute(特性)?.split(',') ?? []));
  }
}
