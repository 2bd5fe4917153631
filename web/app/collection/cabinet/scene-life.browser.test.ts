/*
 * Checks how often the cabinet rebuilds its 3D after losing the context, using a fake renderer
 * that hands out bare canvases.
 */
import { expect, test, vi } from 'vitest';
import { 没读全事件 } from '../../shell/kit/failure/incomplete';
import { 展柜没协议提示 } from './no-plan-hint';
import { 展柜三维 } from './scene-life';

/**
 * Hoisted because vi.mock moves above ordinary declarations and its factory needs this list.
 */
const 起过的 = vi.hoisted(() => [] as HTMLCanvasElement[]);
vi.mock('./stage/renderer', () => ({
  展柜渲染器: {
    创建: async () => {
      const 画布 = document.createElement('canvas');
      起过的.push(画布);
      return { 获得画布: () => 画布, 添加帧回调() {}, 设置画面比例() {}, 设置没协议点击回调() {}, 销毁() {} };
    },
  },
}));

test('显存总被收走的手机：起过三次就留在平面，不再请页面重读', async () => {
  起过的.length = 0;
  const 气泡层 = document.createElement('div');
  const 请重读 = vi.fn();
  气泡层.addEventListener(没读全事件, 请重读);
  const 依赖 = { 减少动态: true, 取柜缩放: () => 1, 平面了: vi.fn(), 起来了: vi.fn() };
  const 三维 = new 展柜三维({ 气泡层, 没协议提示: new 展柜没协议提示(vi.fn()), ...依赖 });
  const { signal } = new AbortController();
  // Losses one and two ask for a reread; the third does not, so rounds four and five return before
  // creating a canvas.
  for (let 次 = 0; 次 < 5; 次 += 1) {
    await 三维.启动三维(signal);
    起过的.at(-1)?.dispatchEvent(new Event('webglcontextlost'));
  }
  expect([起过的.length, 请重读.mock.calls.length]).toEqual([3, 2]);
  expect(依赖.平面了).toHaveBeenLastCalledWith(true);
});
