import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 显示模态框 } from '../../toolkit/overlay/panel';
import { 系统日志组件 } from '../log/log';

/** 一个任务自己的日志，运行中的会接着往下写。 */
class 任务日志组件 extends 系统日志组件 {
  protected override readonly 路径 = '/api/admin-job/get-job-log';
  protected override readonly 请求体: { id: string };

  static {
    组件基类.注册组件('tovk-admin-job-log', 任务日志组件);
  }

  constructor(id = '') {
    super();
    this.请求体 = { id };
  }
}

export function 显示任务日志({ id, name }: { id: string; name: string }): void {
  const 内容 = 创建元素('div', { style: { height: 'min(60vh, 480px)' }, children: new 任务日志组件(id) });
  显示模态框({ 标题: `${name}的日志`, 宽度: '720px' }, 内容);
}
