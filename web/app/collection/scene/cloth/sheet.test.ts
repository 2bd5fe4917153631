/*
 * Drives single cloth sheets without a renderer. Each case wraps a geometry in a stub environment,
 * feeds it pixel coordinates and time steps, then reads the point arrays, pin weights and state.
 * The camera turns pixels into box units at a fixed rate, so a pull of known length is just a
 * pixel offset, and the appearance callback does nothing.
 */
import { BufferGeometry, Float32BufferAttribute, Group, PerspectiveCamera } from 'three';
import { describe, expect, test, vi } from 'vitest';
import { 种子随机 } from '../math';
import { 剪开外壳, type 包装几何, 生成外壳, 生成面片, 盒距离场 } from '../wrappers/geometry';
import { 手感表 } from './feel';
import { 布片 } from './sheet';
import { 到不了 } from './topology';

const 距离场 = 盒距离场();
const 纸 = () => 剪开外壳(生成外壳(0.03, 距离场, false), 0.03, 3, 4);
const 路径 = [[0.3, 0.585] as const, [1.3, 0.585] as const, [1.3, 0] as const];
const 小片 = () => 生成面片({ x起: -0.2, 宽: 0.4, 路径, 偏移: 0.02, 横段: 5, 纵段: 12, 抓点s: 0.5, 抓点t: 0 }, 距离场);

/** 镜头远远地正对着盒子，抓点那一层上 100 像素就是 1 个单位。 */
function 造片(类型: keyof typeof 手感表, 形状: 包装几何 = 小片(), 减少 = false) {
  // At distance 100 the visible height is 2 × 100 × 0.05 = 10 units, spread over the 1000 pixels
  // of the stub stage.
  const 相机 = new PerspectiveCamera((2 * Math.atan(0.05) * 180) / Math.PI, 1, 1, 200);
  相机.position.set(0, 0, 100.6);
  相机.updateMatrixWorld();
  const 环境 = {
    相机,
    盒组: new Group(),
    画面尺寸: () => ({ 宽: 1000, 高: 1000 }),
    减少动态: () => 减少,
    时间: () => 0,
  };
  return new 布片(环境, { 类型, 手感: 手感表[类型], 距离场, 外观: () => undefined, ...形状 });
}

function 过(片: 布片, 秒: number): void {
  for (let 帧 = 0; 帧 < 秒 * 60; 帧 += 1) 片.更新(1 / 60);
}

describe('松手', () => {
  const { 阈值, 拉满 } = 手感表.包装纸;
  test.each([
    ['慢慢拉过了阈值', 1.02, 5000, 'go'],
    ['慢慢拉到一半', 0.5, 5000, 'back'],
    ['甩到一半', 0.5, 10, 'go'],
    ['甩得再快，只拉了一点', 0.4, 1, 'back'],
  ])('%s', (_, 几倍阈值, 毫秒, 结果) => {
    // The first drag has no displacement and only stamps the time, so the second measures its
    // speed over exactly the chosen milliseconds.
    const 钟 = vi.spyOn(performance, 'now').mockReturnValue(1000);
    const 片 = 造片('包装纸');
    片.开始(500, 500);
    片.拖动(500, 500);
    钟.mockReturnValue(1000 + 毫秒);
    // Slow pulls must pass the full threshold. A flick needs 0.45 of it, so 0.5 goes and 0.4
    // returns.
    片.拖动(500 + 100 * 几倍阈值 * 阈值 * 拉满, 500);
    钟.mockRestore();
    expect(片.松手()).toBe(结果);
  });
});

test('纸角跟着手指掀起来，裂口对面和远处的纸不动；放手后分毫不差地回去', () => {
  const 形状 = 纸();
  const 片 = 造片('包装纸', 形状);
  const 走了 = (i: number) =>
    Math.hypot(...[0, 1, 2].map((轴) => (片.p[3 * i + 轴] ?? 0) - (片.静止[3 * i + 轴] ?? 0)));
  // Other points resting at the same spot as the grab point are its twins across the cut. The
  // check below also demands that there is exactly one.
  const 对面 = [...片.钉权.keys()].filter((i) => i !== 形状.抓点 && 片.距离(i, 形状.抓点) === 0);
  片.开始(500, 500);
  片.拖动(560, 450);
  过(片, 0.5);
  expect(走了(形状.抓点)).toBeGreaterThan(0.7);
  expect(对面.map(走了)).toEqual([0]);
  expect([...片.钉权.keys()].filter((i) => 走了(i) > 0.01).length).toBeLessThan(片.点数 / 4);
  片.拖动(5000, 500);
  expect(片.拉出).toBeCloseTo(片.手感.拉满);
  片.放手弹回();
  过(片, 1.5);
  expect(片.状态).toBe('idle');
  // Exact equality holds because settling copies the rest array back instead of merely converging
  // on it.
  expect(片.p).toEqual(片.静止);
});

test('半径是 0 时，再大的力也拉不动；不相连的点永远不脱开', () => {
  const 几何 = new BufferGeometry().setIndex([0, 1, 2]);
  // The fourth vertex belongs to no triangle, so no path along edges reaches it.
  几何.setAttribute('position', new Float32BufferAttribute([0, 2, 0, 0.1, 2, 0, 0, 2.1, 0, 1, 2, 0], 3));
  const 片 = 造片('丝带', { 几何, 抓点: 0 });
  片.加速度.set(500, 500, 500);
  片.更新钉权();
  片.步进();
  expect(片.p).toEqual(片.静止);
  片.半径 = 1000;
  片.更新钉权();
  expect([片.抓点距离[3], ...片.钉权]).toEqual([到不了, 0, 0, 0, 1]);
});

test('卡了 0.2 秒的一帧只算三步', () => {
  const 片 = 造片('丝带');
  const 步进 = vi.spyOn(片, '步进');
  片.开始(0, 0);
  片.更新(0.2);
  expect(步进).toHaveBeenCalledTimes(3);
});

test('减少动态时，揭走只是在原处淡出', () => {
  const 片 = 造片('丝带', 小片(), true);
  片.当揭完 = vi.fn();
  片.揭走();
  // Nine frames make 0.15 s, half of the 0.3 s fade.
  过(片, 0.15);
  expect(片.透明度).toBeCloseTo(0.5);
  expect(片.p).toEqual(片.静止);
  过(片, 1);
  expect(片.当揭完).toHaveBeenCalledOnce();
});

test.each([
  ['封口贴', 小片, 3000],
  ['火漆印', 小片, 3000],
  ['丝带', 小片, 3000],
  ['包装纸', 纸, 400],
  ['塑封膜', 纸, 400],
  ['锡纸袋', 纸, 400],
] as const)('%s 被乱拉乱扔也不会算飞', (类型, 形状, 次数) => {
  const 随机 = 种子随机(7);
  const 片 = 造片(类型, 形状());
  let 最远 = 0;
  for (let 次 = 0; 次 < 次数; 次 += 1) {
    // Drags sent while the sheet springs back, flies or appears are ignored, so the random input
    // exercises those states as well.
    if (片.状态 === 'gone') 片.出现(随机() < 0.3);
    if (片.状态 === 'idle') 片.开始(500, 500);
    片.拖动(300 + 400 * 随机(), 300 + 400 * 随机());
    if (随机() < 0.02) 片.松手();
    片.更新(0.04 * 随机());
    // 有一个 NaN，最大值就是 NaN。
    最远 = 片.p.reduce((最大, 值) => Math.max(最大, Math.abs(值)), 最远);
  }
  expect(最远).toBeLessThan(15);
});

test('缺顶点或索引的几何一开始就被拒绝', () => {
  expect(() => 造片('丝带', { 几何: new BufferGeometry(), 抓点: 0 })).toThrow('包装片缺少顶点');
  expect(() => 造片('丝带', { 几何: 小片().几何.setIndex(null), 抓点: 0 })).toThrow('包装片缺少索引');
});
