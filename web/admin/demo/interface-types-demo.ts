/*
 * Fetches TypeScript type text from the service when a button is pressed and shows it in a
 * scrollable code box, which stays hidden until the first answer arrives.
 */
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 接口类型契约 } from '../../toolkit/contracts/api/demo';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';

const 代码样式: 样式 = {
  maxHeight: '320px',
  margin: '0',
  padding: 'var(--间距-3) var(--间距-4)',
  overflow: 'auto',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--次要背景颜色)',
  fontFamily: 'ui-monospace, monospace',
  fontSize: '13px',
  lineHeight: 'var(--行高-正文)',
  userSelect: 'text',
};

/** 服务按它校验请求和回答的那些模式，写出每个接口的 TypeScript 类型。 */
export class 接口类型演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-interface-types-demo', 接口类型演示);
  }

  protected override 当加载时(): void {
    // The tab index lets keyboard users focus the box and scroll it.
    const 代码 = 创建元素('pre', { tabIndex: 0, hidden: true, style: 代码样式 });
    const 按钮 = new 主要按钮({
      文本: 双语('获取接口类型', 'Fetch the types'),
      点击处理函数: async () => {
        // The text is set before the box is revealed; a failed first call leaves it hidden.
        代码.textContent = (await 调用(接口类型契约, {}, { 信号: this.渲染信号 })).types;
        代码.hidden = false;
      },
    });
    this.shadow.append(创建竖排([创建元素('div', { children: 按钮 }), 代码]));
  }
}
