/*
 * Sends real touch or mouse input through the DevTools protocol from tests that run inside a
 * frame. 按住 presses and returns a hand that moves and lets go; its calls share one position and
 * one clock, so they have to be awaited in order.
 */
import { cdp } from 'vitest/browser';

export type 点 = { x: number; y: number };
type 阶段 = '按' | '移' | '松';

const 触摸事件 = { 按: 'touchStart', 移: 'touchMove', 松: 'touchEnd' } as const;
const 鼠标事件 = { 按: 'mousePressed', 移: 'mouseMoved', 松: 'mouseReleased' } as const;

export function 正中(元素: Element): 点 {
  const { left, top, width, height } = 元素.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
}

/** 还在滑进来的东西，量完就不在那里了：连着几帧没动才算数。一直在晃的，不等过一秒。 */
async function 停稳的正中(元素: Element): Promise<点> {
  let 此处 = 正中(元素);
  // Three unchanged frames in a row end the wait, and any movement sets the count back to 0; after
  // 60 frames the last position is taken.
  for (let 没动 = 0, 帧 = 0; 没动 < 3 && 帧 < 60; 帧 += 1) {
    await new Promise(requestAnimationFrame);
    const { x, y } = 正中(元素);
    没动 = x === 此处.x && y === 此处.y ? 没动 + 1 : 0;
    此处 = { x, y };
  }
  return 此处;
}

/** 浏览器测试里真的手指或鼠标。事件的时间是写定的，所以甩得多快与机器忙不忙无关。 */
export async function 按住(哪里: 点 | Element, 用: '手指' | '鼠标' = '手指') {
  const 起点 = 哪里 instanceof Element ? await 停稳的正中(哪里) : 哪里;
  const 框 = (window.frameElement as Element).getBoundingClientRect();
  // The frame may be drawn scaled: 400 wide for an innerWidth of 800 gives 0.5, so x 100 in a
  // frame at left 20 is sent as 70.
  const 倍 = 框.width / innerWidth;
  let 时刻 = performance.timeOrigin + performance.now();
  let 此处 = 起点;
  const 发 = async (阶段: 阶段, 过了: number) => {
    时刻 += 过了;
    const 位置 = { x: 框.left + 此处.x * 倍, y: 框.top + 此处.y * 倍 };
    const timestamp = 时刻 / 1000;
    if (用 === '手指') {
      // A touch end carries no points, as no finger is left on the screen.
      const touchPoints = 阶段 === '松' ? [] : [位置];
      await cdp().send('Input.dispatchTouchEvent', { type: 触摸事件[阶段], touchPoints, timestamp });
    } else {
      const 键 = { button: 'left', buttons: 阶段 === '松' ? 0 : 1, clickCount: 1 } as const;
      await cdp().send('Input.dispatchMouseEvent', { type: 鼠标事件[阶段], ...位置, ...键, timestamp });
    }
    await new Promise(requestAnimationFrame);
  };
  await 发('按', 0);
  const 手 = {
    async 移到(终点: 点, 毫秒 = 400, 步数 = 4) {
      const { x, y } = 此处;
      for (let 步 = 1; 步 <= 步数; 步++) {
        // Counted from the fixed start, so rounding doesn't add up: 0 to 200 in four steps gives
        // 50, 100, 150, 200.
        此处 = { x: x + ((终点.x - x) * 步) / 步数, y: y + ((终点.y - y) * 步) / 步数 };
        await 发('移', 毫秒 / 步数);
      }
    },
    移动: (dx: number, dy: number, 毫秒?: number, 步数?: number) =>
      手.移到({ x: 此处.x + dx, y: 此处.y + dy }, 毫秒, 步数),
    松开: (停了 = 5) => 发('松', 停了),
  };
  return 手;
}

export const 点一下 = async (位置: 点 | Element): Promise<void> => (await 按住(位置)).松开();

export async function 拖到(起点: 点, 终点: 点): Promise<void> {
  const 手 = await 按住(起点);
  await 手.移动(0, -30, 50, 1);
  await 手.移到(终点);
  await 手.松开();
}
