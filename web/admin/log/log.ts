/*
 * Shows the service's recent log and keeps appending what arrives later. One request both returns
 * the list and delivers pushes, so a push may come before the list; such entries wait in a local
 * buffer and are merged without repeats. A failed load sets a flag, and the retry listener
 * refreshes the component when it finds that flag set.
 */
import { 应用样式, 组件基类 } from '../../toolkit/base';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 运行日志契约 } from '../../toolkit/contracts/api/admin';
import type { 推送消息 } from '../../toolkit/contracts/api/contract';
import { 日志组件 } from '../../toolkit/log-viewer';
import { 调用, type 调用选项 } from '../../toolkit/request/call';
import { 监听重试失败请求 } from '../../toolkit/request/failure-toasts';
import { 占满可用空间 } from '../hub/page-frame';

type 日志记录 = 推送消息<typeof 运行日志契约>['新日志'];

const 写成键 = ({ 时间, 消息 }: 日志记录): string => `${时间} ${消息}`;

/** 服务最近的日志，新的一行一行接在后面，直到离开页面。 */
export class 系统日志组件 extends 组件基类 {
  private readonly 日志 = new 日志组件();
  private 加载失败 = false;

  static {
    组件基类.注册组件('tovk-admin-log', 系统日志组件);
  }

  protected override 当加载时(): Promise<void> {
    占满可用空间(this);
    应用样式(this.日志, { flex: '1', minHeight: '0', background: 'var(--面板背景颜色)' });
    // 重新渲染会再要一遍整份列表。
    this.日志.清空日志();
    this.shadow.append(this.日志);
    this.加载失败 = false;
    this.注册清理(监听重试失败请求(() => this.加载失败 && void this.安全执行(() => this.刷新())));
    return this.加载日志(this.渲染信号);
  }

  protected 请求日志(选项: 调用选项<typeof 运行日志契约>) {
    return 调用(运行日志契约, {}, 选项);
  }

  async 加载日志(信号: AbortSignal): Promise<void> {
    /** 比列表先到的，等列表来了再接上。 */
    let 早到的: 日志记录[] | null = [];
    const 收到推送 = ({ 新日志 }: 推送消息<typeof 运行日志契约>) => {
      if (信号.aborted) return;
      if (早到的) 早到的.push(新日志);
      else this.添加新日志(新日志);
    };
    this.日志.设置加载状态(true);
    try {
      const { 日志列表 } = await this.请求日志({ 信号, 当推送: 收到推送 });
      const 已有 = new Set(日志列表.map(写成键));
      // With list A, B and early pushes B, C the viewer gets A, B, C; repeats inside the list
      // itself stay.
      const 全部 = [...日志列表, ...早到的.filter((记录) => !已有.has(写成键(记录)))];
      this.日志.添加多条日志(全部.map((记录) => this.格式化日志(记录)));
      this.日志.设置加载状态(false);
    } catch (错误) {
      if (是中止错误(错误, 信号)) return;
      console.error('加载日志失败:', 错误);
      this.加载失败 = true;
      this.日志.设置加载状态(false);
      this.日志.添加日志('加载日志失败');
    } finally {
      // Runs after success and failure alike: from here on pushes go straight to the viewer
      // instead of into a buffer nobody reads.
      早到的 = null;
    }
  }

  添加新日志(记录: 日志记录): void {
    this.日志.添加日志(this.格式化日志(记录));
  }

  格式化日志({ 时间, 消息 }: 日志记录): string {
    return `[${new Date(时间).toLocaleString()}] ${消息}`;
  }
}
