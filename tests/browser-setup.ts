/*
 * Gives component tests the page styles and a clean start: storage is emptied and the mouse moved
 * away before the tests run, and leftover notices are removed after each one.
 */
import { afterEach } from 'vitest';
import { cdp } from 'vitest/browser';
import { 生成样式表 } from '../web/toolkit/look/style-sheet';
import { 模态对话框变化事件 } from '../web/toolkit/overlay/modal-registry';
import { 说着的 } from './notices';

/** 组件离不开设计变量，所以每个测试页也带上页面样式表。 */
const 样式 = document.createElement('style');
样式.textContent = 生成样式表();
document.head.append(样式);

// 说了一半的话，不带给下一个测试；它们也许跟着对话框离开了文档，先叫回来。
afterEach(() => {
  window.dispatchEvent(new Event(模态对话框变化事件));
  for (const 一句 of 说着的()) 一句.remove();
});

// 同一个浏览器里先跑的文件留下的东西（比如选过的语言、停在那儿的鼠标），不能带给下一个。
localStorage.clear();
sessionStorage.clear();
// Minus one lies outside the page, so nothing is hovered.
await cdp().send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: -1, y: -1 });
