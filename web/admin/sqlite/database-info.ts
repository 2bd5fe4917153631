/*
 * Shows the SQLite version in a card, reading it at load with the render's signal. A failed read
 * is logged and replaced by a short text.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 卡片组件 } from '../../toolkit/card';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 读取版本 } from './database';

export class 数据库信息组件 extends 组件基类 {
  private readonly 值元素 = 创建元素('div', { role: 'status', style: { fontSize: '16px' } });

  static {
    组件基类.注册组件('tovk-admin-sqlite-database-info', 数据库信息组件);
  }

  protected override 当加载时(): Promise<void> {
    this.shadow.append(new 卡片组件({ 标题: '数据库信息', 内容: this.值元素 }));
    return this.刷新数据(this.渲染信号);
  }

  async 刷新数据(信号: AbortSignal): Promise<void> {
    try {
      this.值元素.textContent = `SQLite版本: ${await 读取版本(信号)}`;
    } catch (错误) {
      // An aborted read belongs to a finished render and leaves the text untouched.
      if (是中止错误(错误, 信号)) return;
      console.error('获取数据库信息失败:', 错误);
      this.值元素.textContent = '获取版本失败';
    }
  }
}
