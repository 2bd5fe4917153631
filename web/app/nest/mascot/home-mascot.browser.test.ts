/*
 * Tests the home page portrait element in a browser, from the outside: screenshots compare the
 * live canvas with the still image, and a spy on the WebGL context counts draw calls. Elements
 * start paused, so the picture holds still until a test resumes it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 首页角色模型元素 } from './home-mascot';

const 边长 = 138;

function 放上页面(): 首页角色模型元素 {
  const 元素 = new 首页角色模型元素();
  Object.assign(元素.style, { width: `${边长}px`, height: `${边长}px`, background: '#3b2d4c' });
  // Pausing before the element is attached means the model shows a single still frame once loaded,
  // which makes screenshots comparable.
  元素.暂停播放();
  document.body.append(元素);
  return 元素;
}

async function 等画布(元素: HTMLElement): Promise<HTMLCanvasElement> {
  return vi.waitUntil(() => 元素.shadowRoot?.querySelector('canvas'), 60_000);
}

/** 人在屏幕上看到的；缩小一些，绒毛和抗锯齿的差别才不算数。 */
async function 截图(元素: HTMLElement): Promise<Uint8ClampedArray> {
  const 图 = new Image();
  图.src = `data:image/png;base64,${await page.screenshot({ element: 元素, save: false })}`;
  await 图.decode();
  const 笔 = new OffscreenCanvas(34, 34).getContext('2d') as OffscreenCanvasRenderingContext2D;
  笔.imageSmoothingQuality = 'high';
  // Shrinking 138 to 34 averages roughly four pixels into one along each side.
  笔.drawImage(图, 0, 0, 34, 34);
  return 笔.getImageData(0, 0, 34, 34).data;
}

const 最大差 = (甲: Uint8ClampedArray, 乙: Uint8ClampedArray) =>
  甲.reduce((大, 值, 序) => Math.max(大, Math.abs(值 - (乙[序] ?? 0))), 0);

const 过几帧 = async () => {
  // Three frames leave time for a frame that was already booked to run and for a new one to
  // follow.
  for (let 帧 = 0; 帧 < 3; 帧 += 1) await new Promise(requestAnimationFrame);
};

afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

test('活的头像和静态头像看不出差别；显存被收走时退回图片，还回来就接着活', async () => {
  const 元素 = 放上页面();
  const 画布 = await 等画布(元素);
  const 活的 = await 截图(元素);
  const 开关 = 画布.getContext('webgl2')?.getExtension('WEBGL_lose_context');
  开关?.loseContext();
  await expect.element(画布).not.toBeVisible();
  // 边缘的抗锯齿差几十；表情、姿势或取景不同，会差一百多。
  expect(最大差(活的, await 截图(元素))).toBeLessThan(60);
  开关?.restoreContext();
  await expect.element(画布).toBeVisible();
  expect(最大差(活的, await 截图(元素))).toBeLessThan(4);
});

test('暂停时、整屏的层盖着时，一帧也不画；离开页面就交还显存', async () => {
  const 元素 = 放上页面();
  // Asking again for the same context type returns the context the renderer already uses, so the
  // spy sees its real calls.
  const 上下文 = (await 等画布(元素)).getContext('webgl2') as WebGL2RenderingContext;
  const 画 = vi.spyOn(上下文, 'drawElements');
  await 过几帧();
  expect(画).not.toHaveBeenCalled();
  元素.继续播放();
  // The second call must be harmless: the loop is already running and returns early.
  元素.继续播放();
  await 过几帧();
  expect(画).toHaveBeenCalled();
  const 层 = document.createElement('div');
  打开交互层(document.body, 层, 层, 'detail');
  // Calls made before the layer opened have to be forgotten, or the next check would count them.
  画.mockClear();
  await 过几帧();
  expect(画).not.toHaveBeenCalled();
  关闭交互层(层, true);
  await 过几帧();
  expect(画).toHaveBeenCalled();
  元素.暂停播放();
  画.mockClear();
  await 过几帧();
  expect(画).not.toHaveBeenCalled();
  元素.remove();
  // The loss is reported asynchronously, so this polls instead of checking once.
  await expect.poll(() => 上下文.isContextLost()).toBe(true);
});
