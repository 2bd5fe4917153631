/*
 * Opens the plan, then its skin guide, and divides the time of a drag over the card track by the
 * number of frames, judged against a yardstick measured beforehand.
 */
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 量标尺, 量用时 } from '../yardstick.ts';
import { 打开计划 } from './plan.ts';

/** 一帧 16 毫秒，慢四倍的处理器上就只剩 4 毫秒：约合 0.3 个标尺。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 帧数 = 多少(60);
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  const { 页 } = await 打开计划(浏览器, 站);
  await 页.getByRole('button', { name: '看本期皮肤说明书' }).click();
  const 轨道 = await 页.locator('.deck-track').elementHandle();
  await 页.waitForTimeout(800);
  const { 全部 } = await 量用时(页, async () => {
    await 轨道?.evaluate(async (元素, 帧数) => {
      // Step 0 presses and each later step moves 5 pixels left: 60 moves go from x 340 to 40.
      for (let 帧 = 0; 帧 <= 帧数; 帧 += 1) {
        元素.dispatchEvent(new PointerEvent(帧 ? 'pointermove' : 'pointerdown', { clientX: 340 - 帧 * 5 }));
        await new Promise(requestAnimationFrame);
      }
    }, 帧数);
  });
  await 页.context().close();
  return [按标尺('skin guide: one frame of dragging a card', 全部 / 帧数, 标尺, 0.3)];
};

export default 测量;
