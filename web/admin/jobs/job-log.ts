/*
 * Shows one job's log in a modal by giving the system log component a different request; the rest
 * of its behaviour is inherited.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 任务日志契约 } from '../../toolkit/contracts/api/admin';
import { 显示模态框 } from '../../toolkit/overlay/panel';
import { 调用, type 调用选项 } from '../../toolkit/request/call';
import { 系统日志组件 } from '../log/log';

/** 一个任务自己的日志，运行中的会接着往下写。 */
class 任务日志组件 extends 系统日志组件 {
  private readonly 任务id: string;

  static {
    组件基类.注册组件('tovk-admin-job-log', 任务日志组件);
  }

  constructor(id = '') {
    super();
    // Set after super(), so 请求日志 would find no id if the parent's constructor called it.
    this.任务id = id;
  }

  protected override 请求日志(选项: 调用选项<typeof 任务日志契约>) {
    return 调用(任务日志契约, { id: this.任务id }, 选项);
  }
}

export function 显示任务日志({ id, name }: { id: string; name: string }): void {
  // The log gets 60% of the window's height, up to 480px.
  const 内容 = 创建元素('div', { style: { height: 'min(60vh, 480px)' }, children: new 任务日志组件(id) });
  显示模态框({ 标题: `${name}的日志`, 宽度: '720px' }, 内容);
}
