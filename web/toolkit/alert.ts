/*
 * A custom element that shows one notice within the page, taking its colours, icon and
 * screen-reader role from its kind. Closing marks it hidden and sends an event but leaves it in
 * the document, so removing it is up to its owner.
 */
import { 创建元素, 应用样式, type 样式, 组件基类 } from './base';
import { 文本按钮 } from './buttons';
import { 创建类型图标, type 提示类型, 类型外观 } from './notice-kinds';
import { 双语 } from './texts/pair';

export type 警告提示配置 = {
  内容: string;
  标题?: string | undefined;
  类型?: 提示类型 | undefined;
  可关闭?: boolean | undefined;
};

const 外框样式: 样式 = {
  display: 'flex',
  alignItems: 'flex-start',
  gap: 'var(--间距-3)',
  padding: 'var(--间距-3) var(--间距-4)',
  borderRadius: 'var(--圆角-中)',
  color: 'var(--提示文字)',
};

/**
 * minWidth 0 lets this flex column shrink below its longest word, so the text wraps instead of
 * pushing the close button out; pre-wrap keeps line breaks in the text.
 */
const 文字栏样式: 样式 = { flex: '1', minWidth: '0', whiteSpace: 'pre-wrap', overflowWrap: 'anywhere' };

/** 页面里的一条提醒。事件：关闭。 */
export class 警告提示组件 extends 组件基类 {
  private readonly 配置: 警告提示配置;

  static {
    组件基类.注册组件('tovk-alert', 警告提示组件);
  }

  constructor(配置: 警告提示配置 = { 内容: '' }) {
    super();
    this.配置 = 配置;
  }

  protected override 当加载时(): void {
    const { 内容, 标题, 类型 = '信息', 可关闭 } = this.配置;
    const { 前景, 背景 } = 类型外观[类型];
    应用样式(this, { display: 'block' });
    // Screen readers announce an alert at once, while a status waits for a pause.
    this.setAttribute('role', 类型 === '错误' || 类型 === '警告' ? 'alert' : 'status');
    this.shadow.append(
      创建元素('div', {
        style: { ...外框样式, border: `1px solid ${前景}`, background: 背景 },
        children: [
          创建类型图标(类型, 20),
          创建元素('div', {
            style: 文字栏样式,
            children: [标题 && 创建元素('strong', { style: { display: 'block' }, children: 标题 }), 内容],
          }),
          可关闭 && this.创建关闭按钮(),
        ],
      }),
    );
  }

  关闭(): void {
    // Set before the event goes out, so listeners already find hidden true.
    this.hidden = true;
    this.派发事件('关闭');
  }

  private 创建关闭按钮(): 文本按钮 {
    return new 文本按钮({
      文本: 双语('关闭', 'Close'),
      标题: 双语('关闭提示', 'Dismiss this notice'),
      尺寸: '紧凑',
      // 让按钮的文字与第一行对齐，而不把整条提醒撑高。
      宿主样式: { margin: '-7px calc(-1 * var(--间距-2)) -7px 0' },
      点击处理函数: () => this.关闭(),
    });
  }
}
