/*
 * Checks in a browser that the scroll element handed out before attachment is the one in use
 * afterwards, and that a horizontal container hides vertical overflow.
 */
import { expect, it } from 'vitest';
import { 创建元素 } from './base';
import { 滚动容器 } from './scroll-container';

it('加载前后是同一个滚动元素，只按给出的方向滚动', async () => {
  const 容器 = new 滚动容器({ 方向: 'horizontal' });
  const 滚动元素 = 容器.获得滚动元素();
  // A 900px child in a 200px wide parent guarantees room to scroll sideways.
  容器.append(创建元素('div', { style: { width: '900px', height: '900px' } }));
  document.body.append(创建元素('div', { style: { width: '200px', height: '100px' }, children: 容器 }));
  await 容器.等待初始化();
  滚动元素.scrollTo(50, 50);
  expect([滚动元素.isConnected, 滚动元素.scrollLeft, 滚动元素.clientWidth, 容器.offsetHeight]).toEqual([
    true,
    50,
    200,
    100,
  ]);
  expect(getComputedStyle(滚动元素).overflowY).toBe('hidden');
});
