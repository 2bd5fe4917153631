import { 组件基类 } from '../../toolkit/base';
import { 横向tab组件 } from '../../toolkit/tabs';
import { 占满可用空间 } from '../hub/page-frame';
import { 即时任务列表 } from './instant-jobs';
import { 定时任务列表 } from './scheduled-jobs';

/** 即时任务和定时任务各一页；地址栏记得开着哪一页。 */
export class 任务管理组件 extends 组件基类 {
  private readonly 标签页 = new 横向tab组件({ 路由键: 'type' });

  static {
    组件基类.注册组件('tovk-admin-job', 任务管理组件);
  }

  constructor() {
    super();
    this.标签页.添加标签页({ 标签: '即时任务', 标识: 'instant' }, new 即时任务列表());
    this.标签页.添加标签页({ 标签: '定时任务', 标识: 'scheduled' }, new 定时任务列表());
  }

  protected override 当加载时(): void {
    占满可用空间(this, { padding: 'var(--间距-4)' });
    this.shadow.append(this.标签页);
  }
}
