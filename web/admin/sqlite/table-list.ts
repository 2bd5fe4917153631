/*
 * Shows the table names as buttons and reports a click as an event carrying the name. The names
 * are read on load and again when 刷新数据 is called, and each result replaces the whole list.
 */
import { css, 创建元素, 组件基类 } from '../../toolkit/base';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 读取表名们 } from './database';
import { 创建居中消息 } from './message';

const 列表样式 = css`
  button {
    display: block;
    width: 100%;
    min-height: 40px;
    padding: var(--间距-2) var(--间距-3);
    border: 0;
    border-radius: var(--圆角-小);
    background: transparent;
    color: var(--文字颜色);
    font: inherit;
    text-align: left;
    overflow-wrap: anywhere;
    cursor: pointer;
  }
  @media (hover: hover) {
    button:hover {
      background: var(--悬浮背景颜色);
    }
  }
`;

/** 事件：选择表 {表名}。 */
export class 表列表组件 extends 组件基类 {
  private readonly 列表 = 创建元素('div');

  static {
    组件基类.注册组件('tovk-admin-sqlite-table-list', 表列表组件);
  }

  protected override 当加载时(): Promise<void> {
    this.shadow.append(创建元素('style', { textContent: 列表样式 }), this.列表);
    return this.刷新数据(this.渲染信号);
  }

  async 刷新数据(信号: AbortSignal): Promise<void> {
    try {
      this.渲染表列表(await 读取表名们(信号));
    } catch (错误) {
      // A cancelled read leaves the current list standing; other failures replace it with a
      // message.
      if (是中止错误(错误, 信号)) return;
      console.error('获取表列表失败:', 错误);
      this.列表.replaceChildren(创建居中消息('获取表列表失败'));
    }
  }

  渲染表列表(表名们: readonly string[]): void {
    const 项们 = 表名们.map((表名) => 创建元素('button', { onclick: () => this.选择表(表名), children: 表名 }));
    // An empty result has its own message, so it can be told apart from a failed read.
    this.列表.replaceChildren(...(项们.length > 0 ? 项们 : [创建居中消息('没有找到表')]));
  }

  选择表(表名: string): void {
    this.派发事件('选择表', { 表名 });
  }
}
