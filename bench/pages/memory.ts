/*
 * Drives the memory page with made-up pointer events, one step per animation frame, first with one
 * finger and then with two on the same page, and divides each gesture's time by its frames.
 */
import { 新的人 } from '../../tests/browser.ts';
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 量标尺, 量用时 } from '../yardstick.ts';

/** 一帧 16 毫秒，慢四倍的处理器上就只剩 4 毫秒：约合 0.3 个标尺。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 帧数 = 多少(90);
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  const { token } = await 站.账号('three-months');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token })).newPage();
  await 页.goto('/#memory-book', { waitUntil: 'networkidle' });
  // Index 59 is the sixtieth planet, so at least 60 are there before timing starts.
  await 页.locator('.memory-planet').nth(59).waitFor();
  await 页.waitForTimeout(1000);
  const 视口 = await 页.locator('.memory-pan-zoom').elementHandle();
  async function 一帧(手指数: number): Promise<number> {
    const { 全部 } = await 量用时(页, async () => {
      await 视口?.evaluate(
        async (元素, { 帧数, 手指数 }) => {
          for (let 帧 = 0; 帧 <= 帧数; 帧 += 1) {
            const 事件 = 帧 === 0 ? 'pointerdown' : 帧 === 帧数 ? 'pointerup' : 'pointermove';
            for (let 指 = 0; 指 < 手指数; 指 += 1) {
              // In 90 frames finger 0 goes from x 365 to 230 and finger 1 from 25 to 160, so the
              // gap shrinks from 340 to 70.
              const clientX = 195 + (指 ? -1 : 1) * (170 - 帧 * 1.5);
              元素.dispatchEvent(new PointerEvent(事件, { pointerId: 指, clientX, clientY: 400 }));
            }
            await new Promise(requestAnimationFrame);
          }
        },
        { 帧数, 手指数 },
      );
    });
    return 全部 / 帧数;
  }
  const [平移, 缩放] = [await 一帧(1), await 一帧(2)];
  await 页.context().close();
  return [
    按标尺('memory universe: one frame of dragging 60 planets', 平移, 标尺, 0.3),
    按标尺('memory universe: one frame of pinching', 缩放, 标尺, 0.3),
  ];
};

export default 测量;
