/*
 * Opens each listed page in both variants and in two screen setups, and expects visible text, no
 * sideways overflow and no collected errors. The measuring function runs inside the page and
 * returns plain values for the comparison.
 */
import { describe, expect, test } from 'vitest';
import { 页面们 } from '../../scripts/vite/pages.ts';
import { 收集错误 } from '../browser.ts';
import { 准备旅程 } from '../journey.ts';

const 情形们 = [
  { 宽: 360, 高: 640 },
  { 宽: 390, 高: 844, 英文: true, 深色: true },
];

/** 影子根里的文字也算。 */
const 读取画面 = () => {
  const 文字们: string[] = [];
  const 走 = (节点: Node) => {
    // Text inside a style element is left out, or a blank page with styles could pass the test for
    // more than 4 characters.
    if (节点 instanceof Text && 节点.parentElement?.tagName !== 'STYLE') 文字们.push(节点.data.trim());
    if (节点 instanceof Element && 节点.shadowRoot) 走(节点.shadowRoot);
    for (const 子 of 节点.childNodes) 走(子);
  };
  走(document.body);
  // The difference is the sideways overflow in pixels: content 372 wide in a 360 wide window gives
  // 12.
  const { scrollWidth, clientWidth } = document.documentElement;
  return { 文字: 文字们.join(''), 超出: scrollWidth - clientWidth, 语言: document.documentElement.lang };
};

describe.each(['web', 'local'] as const)('%s', (种类) => {
  const 旅程 = 准备旅程(种类);
  test.each(情形们)('每一页都打得开，不报错，不横着滚：%o', async (情形) => {
    const 人 = await 旅程.新的人(情形);
    for (const 名 of 页面们) {
      const 页面 = await 人.newPage();
      const 错误们 = 收集错误(页面);
      await 页面.goto(`/${名}.html`);
      // 忙着的机器上，安静也许一直不来；该有的字下面还会等。
      await 页面.waitForLoadState('networkidle', { timeout: 10_000 }).catch(() => undefined);
      // 有的页会带人去登录：那一刻问它没有回答，再问一次。
      await expect
        .poll(async () => {
          const { 文字, 超出 } = await 页面.evaluate(读取画面);
          return { 名, 有字: 文字.length > 4, 超出 };
        })
        .toEqual({ 名, 有字: true, 超出: 0 });
      expect({ 名, 错误们 }).toEqual({ 名, 错误们: [] });
      await 页面.close();
    }
  });
});
