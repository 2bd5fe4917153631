import { Group, Vector3 } from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import { 小窝主角模型 } from './mascot';

const 主角们: 小窝主角模型[] = [];

async function 创建主角(): Promise<小窝主角模型> {
  const 主角 = await 小窝主角模型.创建();
  const 放置 = new Group();
  放置.rotation.x = 0.2;
  放置.add(主角.根);
  主角们.push(主角);
  return 主角;
}

function 走(主角: 小窝主角模型, 秒: number, 步 = 1 / 60): void {
  for (let 已过 = 0; 已过 < 秒 - 1e-6; 已过 += 步) 主角.更新(步);
}

function 取画布(主角: 小窝主角模型): HTMLCanvasElement {
  return 主角.身体.material.map?.image as HTMLCanvasElement;
}

/** 贴图上一块地方的像素，拿来比较两张脸。 */
function 取块(主角: 小窝主角模型, x: number, y: number, 宽: number, 高: number): string {
  return 取画布(主角).getContext('2d')?.getImageData(x, y, 宽, 高).data.join() ?? '';
}

afterEach(() => {
  for (const 主角 of 主角们.splice(0)) 主角.释放();
  vi.restoreAllMocks();
});

test('吃撑后躺着，最低点陷进地面一点点，影子跟着贴地处', async () => {
  const 主角 = await 创建主角();
  主角.设置场景('撑', 0);
  主角.设置基础('blink', 'full');
  走(主角, 4);
  主角.根.parent?.updateMatrixWorld(true);
  const 位置 = 主角.身体.geometry.getAttribute('position');
  const 点 = new Vector3();
  let 最低 = Number.POSITIVE_INFINITY;
  for (let 序 = 0; 序 < 位置.count; 序 += 1) {
    最低 = Math.min(最低, 点.fromBufferAttribute(位置, 序).applyMatrix4(主角.身体.matrixWorld).y);
  }
  expect(最低).toBeCloseTo(-0.05, 2);
  主角.设置场景('正常', 0);
  走(主角, 6);
  expect(主角.接触x()).toBe(0);
  expect(主角.摆动组.position.y).toBe(0);
});

test('开心跳 1.4 秒后回到平时的样子，吃的时候嘴在动', async () => {
  const 主角 = await 创建主角();
  vi.spyOn(Math, 'random').mockReturnValue(0.99);
  主角.设置基础('sulk', 'sulkPose');
  走(主角, 0.5);
  const 平时 = 取块(主角, 300, 300, 400, 400);
  主角.开心跳();
  走(主角, 1.3);
  expect(取块(主角, 300, 300, 400, 400)).not.toBe(平时);
  走(主角, 0.2);
  expect(取块(主角, 300, 300, 400, 400)).toBe(平时);
  主角.吃();
  const 嘴们 = new Set<string>();
  for (let 次 = 0; 次 < 8; 次 += 1) {
    走(主角, 0.1);
    嘴们.add(取块(主角, 400, 560, 160, 80));
  }
  expect(嘴们.size).toBe(2);
});

test('同样的脸不重画；打嗝只换嘴，痘痘和裂纹留在原处', async () => {
  const 主角 = await 创建主角();
  const 笔 = 取画布(主角).getContext('2d') as CanvasRenderingContext2D;
  主角.应用表情('blink');
  const 画 = vi.spyOn(笔, 'drawImage');
  主角.应用表情('blink');
  expect(画).not.toHaveBeenCalled();
  主角.设置场景('正常', 2);
  主角.应用表情('happy');
  expect(画).toHaveBeenCalled();
  // 第一颗痘在脸心右上，第三颗还没有冒出来。
  const 是红的 = (x: number, y: number) => {
    const [红 = 0, 绿 = 0] = 笔.getImageData((x + 0.45) * (1024 / 0.9), (0.9 - y) * (1024 / 0.9), 1, 1).data;
    return 红 - 绿 > 90;
  };
  expect([是红的(0.113, 0.52), 是红的(-0.172, 0.555)]).toEqual([true, false]);
});

test('卡顿很久的一帧也不会把身体弹飞', async () => {
  const 主角 = await 创建主角();
  走(主角, 0.1);
  主角.设置基础('sleep', 'sleep');
  走(主角, 3, 0.1);
  const 位置 = 主角.身体.geometry.getAttribute('position').array;
  expect(Math.max(...位置)).toBeLessThan(0.8);
  expect(Math.min(...位置)).toBeGreaterThan(-0.8);
});
