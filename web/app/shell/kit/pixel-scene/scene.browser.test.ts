/*
 * Checks the pixel scene in a real browser, once by comparing painted pixels and once by driving
 * the canvas loop by hand. Both tests compare serialized pixels.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 素材地址 } from '../../../../toolkit/assets';
import { 创建元素 } from '../../../../toolkit/base';
import { 创建像素加载画布 } from './canvas';
import { type 像素场景状态, 绘制像素加载帧 } from './frame';

const 颜色 = { 云: 'white', 远景: 'pink', 地面: 'plum', 路沿: 'purple', 路牌: 'indigo', 木色: 'brown' };

afterEach(() => {
  vi.restoreAllMocks();
  document.body.replaceChildren();
});

/** 角色站的那一条：云飘不到这里。 */
function 画(图集: HTMLImageElement, 状态: 像素场景状态, t: number): string {
  const 画笔 = 创建元素('canvas', { width: 360, height: 216 }).getContext('2d') as CanvasRenderingContext2D;
  绘制像素加载帧(画笔, 图集, 状态, t, 颜色);
  return 画笔.getImageData(0, 90, 360, 70).data.join();
}

test('三种状态里角色都在动，而且各不相同；图集没到时只有风景', async () => {
  const 图集 = 创建元素('img', { src: 素材地址('像素', '启动图集') });
  await 图集.decode();
  // Three states with one scenery-only picture and three moments each make 12. The state name is
  // appended to the scenery entries so they differ by label.
  const 画面们 = (['loading', 'slow', 'error'] as const).flatMap((状态) => [
    画(new Image(), 状态, 0) + 状态,
    ...[0, 500, 1500].map((t) => 画(图集, 状态, t)),
  ]);
  expect(new Set(画面们).size).toBe(12);
  expect(画(new Image(), 'error', 0) === 画(new Image(), 'error', 1500)).toBe(true);
});

test.each([false, true])('减弱动效 %s：时间才不走；离开文档两秒就不再要帧', (减弱) => {
  const 帧们: FrameRequestCallback[] = [];
  // Callbacks are collected instead of run, so the test decides when each frame happens.
  vi.spyOn(window, 'requestAnimationFrame').mockImplementation((回调) => 帧们.push(回调));
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: 减弱 } as MediaQueryList);
  const 画布 = document.body.appendChild(创建像素加载画布('loading'));
  let 现在 = 0;
  const 走 = (几帧: number) => {
    // Each step runs one waiting callback and moves the clock 16 ms.
    for (const 到 = 现在 + 几帧 * 16; 现在 < 到; 现在 += 16) 帧们.pop()?.(现在);
    return 画布.toDataURL();
  };
  expect(走(1) === 走(30)).toBe(减弱);
  画布.remove();
  // One frame beyond the limit of 120 misses, after which nothing may be queued.
  走(121);
  expect(帧们).toEqual([]);
});
