/*
 * Runs the real mascot through poses, faces and scenes by calling 更新 with chosen time steps,
 * without a frame loop. Positions are read from the deformed vertices and faces from the texture
 * canvas, so the checks cover the result and not the internal state. Created mascots are collected
 * and released after each test.
 */
import { Box3, Group, Vector3 } from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import { 小窝主角模型 } from './mascot';
import { 动作们 } from './poses';

const 主角们: 小窝主角模型[] = [];

async function 创建主角(): Promise<小窝主角模型> {
  const 主角 = await 小窝主角模型.创建();
  const 放置 = new Group();
  // 落地 reads this tilt from the parent, so the ground tests also cover the correction for a tilted
  // parent.
  放置.rotation.x = 0.2;
  放置.add(主角.根);
  主角们.push(主角);
  return 主角;
}

function 走(主角: 小窝主角模型, 秒: number, 步 = 1 / 60): void {
  // The small margin keeps rounding in the running sum from adding one extra step.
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

test('吃撑后躺着，最低点陷进地面一点点，起来后落回地上', async () => {
  const 主角 = await 创建主角();
  主角.设置场景('撑', 0);
  主角.设置基础('blink', 'full');
  走(主角, 4);
  // No renderer runs here, so the world matrices have to be brought up to date by hand.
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
  // 1.3 s plus 0.2 s passes the 1.4 s of the jump, so the base face must be back.
  走(主角, 0.2);
  expect(取块(主角, 300, 300, 400, 400)).toBe(平时);
  主角.吃();
  const 嘴们 = new Set<string>();
  // The mouth changes every 0.2 s, so eight samples 0.1 s apart meet both pictures.
  for (let 次 = 0; 次 < 8; 次 += 1) {
    走(主角, 0.1);
    嘴们.add(取块(主角, 400, 560, 160, 80));
  }
  expect(嘴们.size).toBe(2);
});

test('同样的脸不重画，嚼多久也只画两张；场景变了才重画', async () => {
  const 主角 = await 创建主角();
  const 画 = vi.spyOn(CanvasRenderingContext2D.prototype, 'drawImage');
  主角.应用表情('default');
  expect(画).not.toHaveBeenCalled();
  主角.吃();
  走(主角, 2.3);
  // Eating lasts 2.2 s and needs two new pictures; the default face it returns to was drawn by the
  // constructor. Blinking waits meanwhile, so the last 0.1 s adds none.
  expect(画).toHaveBeenCalledTimes(2);
  主角.设置场景('正常', 2);
  expect(画).toHaveBeenCalledTimes(3);
  const 笔 = 取画布(主角).getContext('2d') as CanvasRenderingContext2D;
  // 第一颗痘在脸心右上，第三颗还没有冒出来。
  const 是红的 = (x: number, y: number) => {
    // The 1024 pixels span 0.9 units, with x starting at -0.45 and y running down from 0.9. The
    // point (0.113, 0.52) lands at about pixel (640.6, 432.4).
    const [红 = 0, 绿 = 0] = 笔.getImageData((x + 0.45) * (1024 / 0.9), (0.9 - y) * (1024 / 0.9), 1, 1).data;
    return 红 - 绿 > 90;
  };
  expect([是红的(0.113, 0.52), 是红的(-0.172, 0.555)]).toEqual([true, false]);
});

test('卡顿很久的一帧也不会把身体弹飞', async () => {
  const 主角 = await 创建主角();
  走(主角, 0.1);
  主角.设置基础('sleep', 'sleep');
  // The spring code cuts each 0.1 s step into nine smaller ones.
  走(主角, 3, 0.1);
  const 位置 = 主角.身体.geometry.getAttribute('position').array;
  expect(Math.max(...位置)).toBeLessThan(0.8);
  expect(Math.min(...位置)).toBeGreaterThan(-0.8);
});

test('只在平静时眨眼；眨到一半开心起来，眼睛不会被眨回去', async () => {
  const 主角 = await 创建主角();
  const 换脸 = vi.spyOn(主角, '应用表情');
  // splice empties the record, so each reading lists just the faces since the one before.
  const 换过的 = () => 换脸.mock.calls.splice(0).flat();
  主角.设置基础('hungry', 'hungryBelly');
  走(主角, 6);
  expect(换过的()).toEqual(['hungry']);
  主角.设置基础('happy', 'idle');
  // The blink countdown stood still under the hungry face, so the first blink comes about 2 s into
  // this loop, well inside its 6 s.
  for (let 帧 = 0; 帧 < 360 && !换脸.mock.calls.flat().includes('blink'); 帧 += 1) 主角.更新(1 / 60);
  主角.开心跳();
  走(主角, 1.3);
  expect(换过的()).toEqual(['happy', 'blink', 'superhappy']);
  走(主角, 0.5);
  expect(换过的()).toEqual(['happy']);
});

test('没有哪个动作把手放到地面以下', async () => {
  const 主角 = await 创建主角();
  for (const 动作 of 动作们) {
    主角.设置基础('sleep', 动作);
    // The jump's progress advances only during a temporary reaction; as a base action it would
    // stay at 0.
    if (动作 === 'bounce') 主角.开心跳();
    let 最低 = 1;
    for (let 帧 = 0; 帧 < 100; 帧 += 1) {
      主角.更新(0.05);
      for (const 手 of [主角.左手, 主角.右手]) 最低 = Math.min(最低, new Box3().setFromObject(手).min.y);
    }
    expect(最低, 动作).toBeGreaterThan(0);
  }
});

test('形变：下身摊开、上身被剪切、肚子只往前鼓；网格和单个点走得一样', async () => {
  const { 软体, 身体 } = await 创建主角();
  const 变形 = { 压扁: 0.81, 剪切x: 0.1, 剪切z: -0.05, 摊开: 0.2, 抬: 0.03, 鼓肚: 0.2, 圆顶: 0.1 };
  const 约 = (x: number, y: number, z: number) => ({
    x: expect.closeTo(x, 3),
    y: expect.closeTo(y, 3),
    z: expect.closeTo(z, 3),
  });
  expect(软体.变换点(0.3, 0, 0, 变形)).toEqual(约(0.3721, 0.03, 0));
  expect(软体.变换点(0.1, 0.72, 0, 变形)).toEqual(约(0.2222, 0.6132, -0.05));
  expect(软体.变换点(0, 0.3, 0.3, 变形)).toEqual(约(0.0246, 0.273, 0.3946));
  expect(软体.变换点(0, 0.3, -0.3, 变形)).toEqual(约(0.0246, 0.273, -0.3514));
  const 位置 = 身体.geometry.getAttribute('position');
  // The copy must be taken before 变形, which rewrites this attribute in place.
  const 静位 = 位置.clone();
  软体.变形(变形);
  for (let 序 = 0; 序 < 位置.count; 序 += 97) {
    const 点 = 软体.变换点(静位.getX(序), 静位.getY(序), 静位.getZ(序), 变形);
    expect(点).toEqual(约(位置.getX(序), 位置.getY(序), 位置.getZ(序)));
  }
});
