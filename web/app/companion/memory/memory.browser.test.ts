/*
 * Checks what needs real layout and events: that planet labels show their whole text in a legible
 * size, and that the viewport turns pointer sequences into the expected offset, scale and click.
 * Each test starts with fake timers and Chinese as the language, and ends with an empty body.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 创建平移缩放视口 } from './pan-zoom';
import { 记忆页样式 } from './style';
import { 创建记忆宇宙视图 } from './universe';

beforeEach(() => {
  vi.useFakeTimers();
  记住当前语言('zh-CN');
});
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

test('短短一句，星球的名牌上读得全；再长的词，字也还看得清', () => {
  const 话们 = ['换季时脸颊容易发红', 'Learning photography', 'methylchloroisothiazolinone'];
  const 记忆组 = 话们.map((content) => ({ _id: content, content }));
  const 不做事 = () => undefined;
  document.body.append(记忆页样式(), 创建记忆宇宙视图(记忆组, '', 不做事, null, new Map(), 不做事));
  const 名牌们 = [...document.querySelectorAll('.memory-planet span')];
  // The height may overflow by one pixel, the width not at all.
  const 读得全 = 名牌们.map((牌) => 牌.scrollWidth <= 牌.clientWidth && 牌.scrollHeight <= 牌.clientHeight + 1);
  expect(读得全).toEqual([true, true, true]);
  expect(Math.min(...名牌们.map((牌) => Number.parseFloat(getComputedStyle(牌).fontSize)))).toBeGreaterThan(8);
});

/** 200 × 200 的视口，中心在 (100, 100)；一步写作 [事件, 手指, x]。 */
test.each<[string, number | undefined, [string, number, number][], [x: number, 缩放: number, 点开了: boolean]]>([
  [
    '轻轻一晃还是点击',
    500,
    [
      ['down', 1, 100],
      ['move', 1, 102],
    ],
    [0, 1, true],
  ],
  [
    '拖过就不算点击',
    500,
    [
      ['down', 1, 100],
      ['move', 1, 103],
    ],
    [3, 1, false],
  ],
  [
    '没有半径时最多拖开一屏',
    undefined,
    [
      ['down', 1, 0],
      ['move', 1, 900],
    ],
    [200, 1, false],
  ],
  [
    '两指张开，不动的那根下面的东西也不动',
    500,
    [
      ['down', 1, 100],
      ['down', 2, 150],
      ['move', 2, 200],
    ],
    [0, 2, false],
  ],
  [
    '两指从同一点出发只是平移',
    500,
    [
      ['down', 1, 100],
      ['down', 2, 100],
      ['move', 2, 140],
    ],
    [20, 1, false],
  ],
])('视口：%s', (_, 半径, 各步, 结果) => {
  // In the pinch case the fingers sit at 0 and 50 from the centre and the second moves to 100. The
  // distance doubles, so the scale is 2; zooming around 25 moves x to -25, and half of the 50
  // pixel move brings it back to 0.
  const 点开 = vi.fn();
  const 内容 = Object.assign(document.createElement('div'), { onclick: 点开 });
  const 视口 = document.body.appendChild(创建平移缩放视口(内容, 半径 ? { 半径 } : {}));
  视口.style.cssText = 'position: fixed; inset: 0; width: 200px; height: 200px';
  for (const [事件, pointerId, clientX] of 各步) {
    内容.dispatchEvent(new PointerEvent(`pointer${事件}`, { pointerId, clientX, clientY: 100, bubbles: true }));
  }
  // detail 1 marks a pointer click; with 0 the viewport would let it through even after a drag.
  内容.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }));
  // In the parsed matrix e is the horizontal offset and a the horizontal scale.
  const { e: x, a: 缩放 } = new DOMMatrix(内容.style.transform);
  expect([x, 缩放, 点开.mock.calls.length > 0]).toEqual(结果);
});
