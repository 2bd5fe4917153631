/*
 * Compares building rows and connecting custom elements through the project's own helpers with
 * handwritten DOM and with lit. The row builders take a count and return the function to be timed,
 * and each must produce the same visible rows for the ratio to mean anything. The two small
 * components likewise show the same text under the same styles. Both are registered while the
 * module loads, before any comparison can create them by tag name.
 */
import { html, LitElement, render, unsafeCSS } from 'lit';
import { 创建元素, 组件基类 } from '../web/toolkit/base';
import type { 对比 } from './run-in-page';

const 行样式 = { display: 'flex', gap: '8px', padding: '4px' };

const 用创建元素 = (数量: number) => () =>
  document.body.append(
    创建元素('div', {
      children: Array.from({ length: 数量 }, (_, 序) =>
        创建元素('div', {
          className: '行',
          style: 行样式,
          children: [创建元素('b', { children: 序 }), 创建元素('span', { title: '说明', children: `第 ${序} 行` })],
        }),
      ),
    }),
  );

/**
 * Classes, inline styles, title and text here mirror the other two row builders; a change to one
 * row has to be made in all three. Rows are gathered in a detached parent, so the document is
 * touched once.
 */
const 手写 = (数量: number) => () => {
  const 外 = document.createElement('div');
  for (let 序 = 0; 序 < 数量; 序 += 1) {
    const 行 = document.createElement('div');
    行.className = '行';
    行.style.display = 'flex';
    行.style.gap = '8px';
    行.style.padding = '4px';
    const 号 = document.createElement('b');
    号.append(String(序));
    const 字 = document.createElement('span');
    字.title = '说明';
    字.append(`第 ${序} 行`);
    行.append(号, 字);
    外.append(行);
  }
  document.body.append(外);
};

const 用模板库 = (数量: number) => () => {
  const 外 = document.createElement('div');
  render(
    Array.from(
      { length: 数量 },
      (_, 序) =>
        html`<div class="行" style="display:flex;gap:8px;padding:4px"><b>${序}</b><span title="说明">第 ${序} 行</span></div>`,
    ),
    外,
  );
  document.body.append(外);
};

class 小组件 extends 组件基类 {
  /**
   * Registration has to happen inside the class, because instances are constructed right below and
   * the browser refuses to construct an unregistered element.
   */
  static {
    组件基类.注册组件('bench-own', 小组件);
  }
  protected override 当加载时(): void {
    this.shadow.append(创建元素('span', { children: '绒豆' }));
  }
}

/** 对照的组件要显示得一样，所以带上同样的滚动条、高亮和焦点规则。 */
const 同样的样式 = new 小组件().shadow.querySelector('style')?.textContent ?? '';

class 模板库组件 extends LitElement {
  /**
   * Styles come from two places on a throwaway instance: the text of its style element and its
   * adopted sheets.
   */
  static override styles = [unsafeCSS(同样的样式), ...new 小组件().shadow.adoptedStyleSheets];
  static {
    customElements.define('bench-lit', 模板库组件);
  }
  override render() {
    return html`<span>绒豆</span>`;
  }
}

/**
 * Creation, insertion and the wait for all 1,000 elements fall inside the timed run. The caller
 * supplies the wait because the two base classes announce their first finished render differently.
 */
const 连接组件 = (标签: string, 等待: (元素: Element) => Promise<unknown>) => async () => {
  const 元素们 = Array.from({ length: 1000 }, () => document.createElement(标签));
  document.body.append(...元素们);
  await Promise.all(元素们.map(等待));
};

/** 一轮只有二十来毫秒的，多跑几轮中位数才稳。 */
const 轮数 = 101;

export const 对比们: 对比[] = [
  { 名称: '1,000 rows: 创建元素 / hand-written DOM', 上限: 1.15, 轮数, 我们: 用创建元素(1000), 对照: 手写(1000) },
  { 名称: '10,000 rows: 创建元素 / hand-written DOM', 上限: 1.15, 我们: 用创建元素(10_000), 对照: 手写(10_000) },
  { 名称: '1,000 rows: 创建元素 / lit', 上限: 1, 轮数, 我们: 用创建元素(1000), 对照: 用模板库(1000) },
  { 名称: '10,000 rows: 创建元素 / lit', 上限: 1, 我们: 用创建元素(10_000), 对照: 用模板库(10_000) },
  {
    名称: 'connect 1,000 elements: 组件基类 / LitElement',
    上限: 1.3,
    轮数,
    我们: 连接组件('bench-own', (元素) => (元素 as 小组件).等待初始化()),
    对照: 连接组件('bench-lit', (元素) => (元素 as 模板库组件).updateComplete),
  },
];
