/*
 * Runs the keyboard listener in a real browser and shrinks the viewport the way an Android
 * keyboard would.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 创建元素 } from '../../../toolkit/base';
import { 监听软键盘 } from './keyboard';

// Reporting Android skips the iOS branch, and the fake plugin never fires an event, so only the
// resize listener can scroll.
vi.mock('./plugins', () => ({ 在手机上: () => true, 获得平台: () => 'android' }));
vi.mock('@capacitor/keyboard', () => ({
  Keyboard: { addListener: async () => ({ remove: async () => undefined }) },
  KeyboardResize: {},
}));

test('安卓的键盘把页面挤矮：正在写的露出来；收起键盘时，人正读着的不跳走', async () => {
  await page.viewport(390, 700);
  // At 600px from the top the input is visible in a 700px viewport but hidden in a 400px one.
  const 输入 = 创建元素('input', { style: { display: 'block', margin: '600px 0 1000px' } });
  const 滚动区 = 创建元素('div', { style: { position: 'fixed', inset: '0', overflow: 'auto' }, children: 输入 });
  document.body.append(滚动区);
  const 句柄们 = await 监听软键盘(document.body);
  // preventScroll keeps the browser from revealing the input itself.
  输入.focus({ preventScroll: true });
  await page.viewport(390, 400);
  await expect.poll(() => 输入.getBoundingClientRect().bottom).toBeLessThan(400);
  滚动区.scrollTop = 0;
  await page.viewport(390, 700);
  await new Promise((到了) => requestAnimationFrame(() => requestAnimationFrame(到了)));
  expect(滚动区.scrollTop).toBe(0);
  for (const 句柄 of 句柄们) await 句柄.remove();
  滚动区.remove();
});
