/*
 * Puts the two job lists on tabs and keeps the type parameter of the address in step with the open
 * one.
 */
import { 组件基类 } from '../../toolkit/base';
import { 横向tab组件 } from '../../toolkit/tabs';
import { 占满可用空间 } from '../hub/page-frame';
import { 即时任务列表 } from './instant-jobs';
import { 定时任务列表 } from './scheduled-jobs';

/** 即时任务和定时任务各一页；地址栏记得开着哪一页。 */
export class 任务管理组件 extends 组件基类 {
  private readonly 标签页 = new 横向tab组件();

  static {
    组件基类.注册组件('tovk-admin-job', 任务管理组件);
  }

  constructor() {
    super();
    this.标签页.添加标签页({ 标签: '即时任务' }, new 即时任务列表());
    this.标签页.添加标签页({ 标签: '定时任务' }, new 定时任务列表());
    this.标签页.监听发出事件<{ 当前索引: number }>('切换', ({ detail }) => {
      // Starts from the current query, so other parameters survive. Replacing the history entry
      // means that the back button doesn't step through tabs.
      const 查询 = new URLSearchParams(location.search);
      查询.set('type', detail.当前索引 === 0 ? 'instant' : 'scheduled');
      history.replaceState(null, '', `${location.pathname}?${查询}`);
    });
  }

  protected override 当加载时(): void {
    占满可用空间(this, { padding: 'var(--间距-4)' });
    this.shadow.append(this.标签页);
    // Index 1 is the second tab added in the constructor; any other type leaves the tab as it is.
    if (new URLSearchParams(location.search).get('type') === 'scheduled') this.标签页.设置当前索引(1);
  }
}
