import { 组件基类 } from '../../toolkit/base';
import { 横向tab组件 } from '../../toolkit/tabs';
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
    标签页.添加标签页({ 标签: '数据库信息' }, new 数据库信息组件());
    标签页.添加标签页({ 标签: '数据库管理' }, new 表浏览组件());
    标签页.添加标签页({ 标签: '查询' }, new 查询控制台组件());
    this.shadow.append(标签页);
  }
}
