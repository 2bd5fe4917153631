/*
 * Puts the database information, the table browser and the query console into one set of tabs, and
 * refreshes the browser when its tab is shown again.
 */
import { 组件基类 } from '../../toolkit/base';
import { 横向tab组件 } from '../../toolkit/tabs';
import { 刷新标签页内容 } from '../../toolkit/tabs-state';
import { 占满可用空间 } from '../hub/page-frame';
import { 数据库信息组件 } from './database-info';
import { 表浏览组件 } from './database-manager';
import { 查询控制台组件 } from './query-console';

/** 管理员查看服务的数据库，改单独的行，运行自己写的语句。 */
export class 数据库管理组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-admin-sqlite', 数据库管理组件);
  }

  protected override 当加载时(): void {
    占满可用空间(this, { padding: 'var(--间距-4)' });
    const 标签页 = new 横向tab组件();
    const 表浏览 = new 表浏览组件();
    标签页.添加标签页({ 标签: '数据库信息' }, new 数据库信息组件());
    标签页.添加标签页({ 标签: '数据库管理' }, 表浏览);
    标签页.添加标签页({ 标签: '查询' }, new 查询控制台组件());
    // 控制台里的语句可能改过表；控制台自己不刷新，写到一半的语句要留着。
    标签页.addEventListener('切换', (事件) => {
      // The table browser has tabs of its own, whose event may bubble up here; the first entry of
      // the path tells which set switched.
      const 回到表浏览 = 事件.composedPath()[0] === 标签页 && !表浏览.parentElement?.hidden;
      if (回到表浏览) void this.安全执行(() => 刷新标签页内容(表浏览));
    });
    this.shadow.append(标签页);
  }
}
