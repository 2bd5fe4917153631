/*
 * Opens the pages in 页面们 at two viewport settings and under two base addresses, and checks that
 * they load without collected errors, hold some text and don't overflow sideways. The tests share
 * one browser, while each setting gets its own context.
 */
import type { Browser } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { 页面们 } from '../scripts/vite/pages.ts';
import { 打开浏览器, 收集错误, 新的人 } from './browser.ts';

let 浏览器: Browser;
beforeAll(async () => {
  浏览器 = await 打开浏览器();
});
afterAll(() => 浏览器.close());

const 情形们 = [
  { 宽: 360, 高: 640 },
  { 宽: 390, 高: 844, 英文: true, 深色: true },
];

/** 影子根里的文字也算。 */
const 读取画面 = () => {
  const 文字们: string[] = [];
  const 走 = (节点: Node) => {
    // Style text is skipped, or a blank page with a stylesheet in its shadow root would pass as
    // having content.
    if (节点 instanceof Text && 节点.parentElement?.tagName !== 'STYLE') 文字们.push(节点.data.trim());
    if (节点 instanceof Element && 节点.shadowRoot) 走(节点.shadowRoot);
    for (const 子 of 节点.childNodes) 走(子);
  };
  走(document.body);
  const { scrollWidth, clientWidth } = document.documentElement;
  return { 文字: 文字们.join(''), 超出: scrollWidth - clientWidth, 语言: document.documentElement.lang };
};

test.each(['页面地址', '本地页面地址'] as const)('%s：每一页都打得开，不报错，不横着滚', async (哪一种) => {
  for (const 情形 of 情形们) {
    const 人 = await 新的人(浏览器, 情形);
    for (const 名 of 页面们) {
      const 页面 = await 人.newPage();
      const 错误们 = 收集错误(页面);
      await 页面.goto(`${inject(哪一种)}${名}.html`, { waitUntil: 'networkidle' });
      const 画面 = await 页面.evaluate(读取画面);
      // The name stands on both sides so that a failing diff shows which page it was.
      expect({ 名, 错误们, 超出: 画面.超出 }).toEqual({ 名, 错误们: [], 超出: 0 });
      expect(画面.文字.length, `${名} 是空的`).toBeGreaterThan(4);
      await 页面.close();
    }
    await 人.close();
  }
});
