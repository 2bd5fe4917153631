/*
 * Plays the unboxing scene in a browser through its director: tests press, drag and release at
 * screen points, let time pass, then compare recorded interface calls and director state. A shared
 * opening helper builds the stage, lets it settle and registers the cleanup. The groups follow the
 * player's path from wrapping layers to the tear strip and the reveal, and end with sizing,
 * painting and disposal. Several cases hold back or fail the role on purpose, because the scene
 * has to wait for it without losing progress.
 */
import { Mesh } from 'three';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { 层序列 } from '../../../toolkit/contracts/box-layers';
import { 翻译固定文案 } from '../boxes/texts';
import { 画金盒面 } from './box-painters';
import { 封条尺寸 } from './strip';
import { 搭台, 样品 } from './test-stage';
import { 加载卡面贴图, 画贴图 } from './textures';

function 开场(...参数: Parameters<typeof 搭台>) {
  const 台 = 搭台(...参数);
  // Destroying twice does no harm, so tests that destroy the director themselves can use this
  // helper too.
  onTestFinished(() => {
    台.导演.销毁();
    vi.restoreAllMocks();
  });
  // The box camera swings in over 0.7 s, so screen points read after this second no longer shift
  // with it.
  台.过(1);
  const 撕了 = () => (台.导演.获得状态().撕开进度 - 封条尺寸.起点) / (1 - 封条尺寸.起点);
  // Reversed so that the names read from the outside in, like 序列.
  const 看得见的 = () => [...台.导演.拆层.片表.values()].flatMap((片) => (片.组.visible ? 片.类型 : [])).reverse();
  return { ...台, 撕了, 看得见的 };
}

describe('包装', () => {
  test('五层的盒子一层层撕开：每层报告一次，提示跟着换，最后才去抽', async () => {
    const 序列 = 层序列(5);
    const { 导演, 界面, 拉, 指, 过 } = 开场({ 序列, 可拆层数: 5 });
    await 导演.准备角色(样品.common());
    for (const [序号, 层] of 序列.entries()) {
      expect(界面).toMatchObject({ 显示提示: true, 请求数: 0 });
      expect(界面.提示).toBe(翻译固定文案(层 === '盒盖' ? '拆层提示金环' : `拆层提示${层}`));
      指('up', 拉(200, -60));
      过(1.5);
      // Cutting off the earlier reports shows that each pull adds exactly one.
      expect(界面.报告们.slice(序号)).toEqual([
        { 序号, 层, 是最后一层: 序号 === 4, 已拆: 序号 + 1, 总层数: 5, 可拆: 4 - 序号 },
      ]);
    }
    expect(界面).toMatchObject({ 请求数: 1, 显示提示: false, 标记: null });
    expect(导演.获得状态()).toMatchObject({ 阶段: 'seq', 卡模式: 'fly' });
  });

  test('拉一点就放手会弹回去，别的手指插不上手；机会用完以后只晃一晃提示', () => {
    const { 导演, 界面, 拉, 指, 过 } = 开场({ 序列: ['丝带', '包装纸', '盒盖'] });
    const { x, y } = 界面.标记 ?? { x: 0, y: 0 };
    // A press 80 pixels beside the marker is not taken, so it remains free for other uses.
    expect(导演.拆层.指针按下(x + 80, y, 1)).toBe(false);
    const 手指 = 拉(20);
    // A second pointer moves far and lifts while the first still holds the sheet; neither event
    // may affect the pull.
    指('move', { x: 390, y: 0 }, 2);
    指('up', { x: 390, y: 0 }, 2);
    // A cancelled pointer counts as a release, and 20 pixels are too few to take the layer off.
    指('cancel', 手指);
    过(1.5);
    expect(界面.报告们).toEqual([]);
    指('up', 拉(200));
    过(1.5);
    expect(界面).toMatchObject({ 提示: 翻译固定文案('拆层提示没机会'), 标记: null });
    指('down', 导演.拆层.片表.get(1)?.抓点屏幕() ?? 手指);
    导演.代为操作();
    过(1.5);
    expect([界面.晃动数, 界面.报告们.length]).toEqual([2, 1]);
  });

  test('被盖住的层不画，撕开的口子里却看得见下一层', () => {
    const { 导演, 看得见的, 拉, 过 } = 开场({ 序列: ['丝带', '火漆印', '包装纸', '塑封膜', '盒盖'], 可拆层数: 3 });
    expect(看得见的()).toEqual(['丝带', '包装纸']);
    for (const 剩下 of [['火漆印', '包装纸'], ['包装纸']]) {
      导演.代为操作();
      过(1.5);
      expect(看得见的()).toEqual(剩下);
    }
    // The film below is drawn only once the paper above it is being pulled open.
    拉(60);
    expect(看得见的()).toEqual(['包装纸', '塑封膜']);
  });

  test('最后一层是纸：角色没到就捏在手里，抽取失败就弹回，角色到了自己飞走', async () => {
    const { 导演, 界面, 拉, 过 } = 开场({ 序列: ['包装纸'] });
    拉(250);
    过(3);
    // Pulled far enough, but without a role the last sheet stays in hand: one request and no
    // report yet.
    expect(界面).toMatchObject({ 等待: true, 请求数: 1, 报告们: [] });
    导演.允许重新请求();
    过(1.5);
    expect(界面.等待).toBe(false);
    // The failed draw cleared the request flag, so this second pull asks again and the count
    // reaches 2.
    拉(250);
    await 导演.准备角色(样品.common());
    过(1.5);
    expect(界面).toMatchObject({ 等待: false, 请求数: 2, 报告们: [{ 是最后一层: true }] });
    expect(导演.是盒阶段()).toBe(false);
  });

  test('包回去的层从里到外落定，落定之前拆不了', () => {
    const { 导演, 界面, 过 } = 开场({ 序列: 层序列(4), 包回: { 起始层号: 0, 层数: 2 } });
    const 状态们 = () => [0, 1].map((层号) => 导演.拆层.片表.get(层号)?.状态);
    过(0.9);
    导演.代为操作();
    expect([状态们(), 界面.标记]).toEqual([['appear', 'idle'], null]);
    过(1);
    expect(状态们()).toEqual(['idle', 'idle']);
    expect(界面.标记).not.toBeNull();
  });
});

describe('封条', () => {
  test('过了 45% 才去抽；抽得慢就停在 64.9%，角色一到自己撕完', async () => {
    const { 导演, 界面, 拉, 指, 过, 撕了 } = 开场();
    指('up', 拉(60));
    const 停在 = 撕了();
    过(1);
    // Letting go leaves the strip where it is, and below 45% no request is made.
    expect([撕了(), 界面.请求数]).toEqual([停在, 0]);
    expect(停在).toBeGreaterThan(0.2);
    指('up', 拉(200));
    过(3);
    // The pull passes 65% without a role, so the strip is held just short of the point where it
    // would finish by itself.
    expect(撕了()).toBeCloseTo(0.649, 5);
    expect(界面).toMatchObject({ 等待: true, 请求数: 1, 报告们: [] });
    await 导演.准备角色(样品.common());
    // Longer than the 0.25 s the automatic tear takes.
    过(0.3);
    expect(导演.获得状态()).toMatchObject({ 阶段: 'seq', 撕开进度: 1 });
    expect(界面).toMatchObject({ 等待: false, 请求数: 1, 报告们: [{ 层: '盒盖' }] });
  });

  test.each([
    ['允许重新请求', 2],
    ['停止等待', 1],
  ] as const)('抽取失败后%s：不再显示等待，还按着的手指不会再去请求', (操作, 再拉后的请求数) => {
    const { 导演, 界面, 拉, 指, 过 } = 开场();
    const 手指 = 拉(200);
    导演[操作]();
    // Both operations drop the strip from the finger still holding it, so this move no longer
    // reaches the tearing code.
    指('move', 手指);
    过(0.1);
    expect(界面).toMatchObject({ 等待: false, 请求数: 1 });
    拉(40);
    // Only 允许重新请求 clears the request flag, so a new pull asks a second time there and not after
    // 停止等待.
    expect(界面.请求数).toBe(再拉后的请求数);
  });

  test.each([
    [95, '还没到自己撕完的地方'],
    [200, '已经在等'],
  ])('拉了 %i 就断了网，%s：重试成功以后自己撕完', async (距离) => {
    const { 导演, 界面, 拉, 指, 过, 撕了 } = 开场();
    指('up', 拉(距离));
    导演.允许重新请求();
    过(1);
    // 95 pixels stop between the request point and 65%, while 200 park the strip at 64.9%. Both
    // have asked once, and both must finish without another pull.
    expect([导演.是盒阶段(), 界面.请求数, 撕了() < 0.64]).toEqual([true, 1, 距离 === 95]);
    await 导演.准备角色(样品.common());
    过(0.4);
    expect([导演.是盒阶段(), 界面.等待]).toEqual([false, false]);
  });

  test('素材加载不了就不算就绪，可以再准备一次', async () => {
    const { 导演 } = 开场();
    await expect(导演.准备角色({ ...样品.common(), 卡片地址: '/none.webp' })).rejects.toThrow(
      '卡面加载失败: /none.webp',
    );
    // Readiness is set after all loading, so a rejected load leaves it false and a later attempt
    // can succeed.
    expect(导演.角色就绪).toBe(false);
    await 导演.准备角色(样品.common());
    expect(导演.角色就绪).toBe(true);
  });
});

describe('揭晓', () => {
  test.each([
    ['common', false, ['common1']],
    ['hidden', false, ['hidden1', 'hidden3']],
    ['hidden', true, ['hidden1']],
  ] as const)('%s，减少动态 %s：卡片等人来翻，手办落在台上', async (档位, 减少, 叮们) => {
    const { 导演, 界面, 指, 过 } = 开场({}, 减少);
    const 叮 = vi.spyOn(导演.音效, '叮');
    await 导演.准备角色(样品[档位]());
    导演.代为操作();
    过(减少 ? 1 : 3.3);
    expect(导演.舞台.镜头模式).toBe('fig');
    过(5);
    expect(导演.获得状态()).toMatchObject({ 卡模式: 'wait', 卡正面是卡背: true, 手办模式: 'off' });
    // This press is too far from the card to turn it; the one at 400 is within reach.
    指('down', { x: 195, y: 800 });
    expect(界面).toMatchObject({ 可翻: true, 结果: false });
    指('down', { x: 195, y: 400 });
    过(减少 ? 0.8 : 1.8);
    expect(导演.获得状态()).toMatchObject({ 卡正面是卡背: false, 手办模式: 'burst' });
    // Equals the number of chimes less one: 1 only for the hidden tier with full motion.
    expect(导演.手办.着色参数.uSil.value).toBe(叮们.length - 1);
    过(减少 ? 0.6 : 1.5);
    // The angle is taken out because it keeps changing. It is compared two seconds later, when it
    // must have grown unless motion is reduced.
    const { 转角, ...状态 } = 导演.获得状态();
    expect(状态).toMatchObject({ 手办模式: 'idle', 手办位置: [0, 0, 0] });
    expect(界面).toMatchObject({ 可翻: false, 结果: true, 光晕: 减少 ? 0 : 1 });
    expect(叮.mock.calls.map((参数) => 参数.join(''))).toEqual(叮们);
    过(2);
    expect(导演.获得状态().转角 > 转角).toBe(!减少);
  });

  test('补播没有盒子，也不再去抽；甩出去的手办有最高转速，慢慢停下', async () => {
    const { 导演, 界面, 指, 过 } = 开场({ 序列: 层序列(3) }, true, true);
    expect([导演.盒.组.visible, 界面.标记, 界面.显示提示]).toEqual([false, null, false]);
    await 导演.准备角色(样品.rare());
    导演.补播();
    过(0.5);
    expect([导演.盒.组.visible, 界面.请求数, 界面.显示提示, 界面.可翻]).toEqual([false, 0, false, true]);
    导演.翻面();
    过(2);
    // Jumps 2000 pixels at once, far more than the permitted spin speed.
    for (const [动作, x] of [['down', 0] as const, ['move', 2000] as const, ['up', 2000] as const])
      指(动作, { x, y: 0 });
    const 松手时 = 导演.获得状态().转角;
    过(5);
    // A speed of 9 that decays at 2.2 per second adds up to 9 / 2.2 ≈ 4.09. Precision 0 accepts a
    // difference below 0.5.
    expect(导演.获得状态().转角 - 松手时).toBeCloseTo(9 / 2.2, 0);
  });
});

describe('舞台', () => {
  test('窄屏上盒子撑满宽度，宽屏上不再拉近', () => {
    const { 导演 } = 开场();
    expect(导演.舞台.相机距离).toBeCloseTo(13.1, 1);
    导演.调整尺寸(600, 600);
    expect(导演.舞台.相机距离).toBeCloseTo(12.09, 2);
  });

  test('盒面每次画出来都一样；卡面的四角是透明的', async () => {
    const 画一张 = () => 画贴图(640, 400, 画金盒面).image.toDataURL();
    // Comparing the encoded images catches any unseeded randomness in the painter.
    expect(画一张()).toBe(画一张());
    const { image } = await 加载卡面贴图(样品.common().卡片地址);
    // Reads the alpha of one pixel in row 4: the corner at x = 4 must be clear and x = 384 opaque.
    const 浓 = (x: number) => image.getContext('2d')?.getImageData(x, 4, 1, 1).data[3];
    expect([浓(4), 浓(384)]).toEqual([0, 255]);
  });

  test('七层包装的着色器都编译得过；销毁时显存、上下文、声音和指针都还回去', async () => {
    const { 导演, 界面, 画, 拉, 指 } = 开场({ 序列: 层序列(7) });
    const 报错 = vi.spyOn(console, 'error');
    const [开声, 关声] = [vi.spyOn(AudioContext.prototype, 'createBuffer'), vi.spyOn(AudioContext.prototype, 'close')];
    await 导演.加载卡背(样品.common().卡背地址);
    await 导演.准备角色(样品.hidden());
    拉(40);
    导演.调整尺寸(40, 80);
    // Shaders are built when something is drawn, so hidden or off-screen nodes are forced into the
    // picture.
    导演.舞台.场景.traverse((节点) =>
      Object.assign(节点, { visible: true }, 节点 instanceof Mesh && { frustumCulled: false }),
    );
    画();
    const { 渲染器 } = 导演.舞台;
    expect(渲染器.info.memory.textures).toBeGreaterThan(10);
    导演.销毁();
    expect(报错).not.toHaveBeenCalled();
    expect(渲染器.info.memory).toEqual({ textures: 0, geometries: 0 });
    expect(渲染器.getContext().isContextLost()).toBe(true);
    expect(关声).toHaveBeenCalledOnce();
    // Forgets earlier sounds, so the check below counts only those made after destruction.
    开声.mockClear();
    指('down', 界面.标记 ?? { x: 0, y: 0 });
    导演.翻面();
    expect(开声).not.toHaveBeenCalled();
  });

  test('上下文丢了也能销毁，还在路上的角色不再碰场景', async () => {
    const { 导演, 舞台画布, 拉 } = 开场();
    const 关声 = vi.spyOn(AudioContext.prototype, 'close');
    拉(30);
    导演.舞台.渲染器.forceContextLoss();
    // The loss is reported by an event some time after the call, so the test waits for it before
    // destroying.
    await new Promise((完成) => 舞台画布.addEventListener('webglcontextlost', 完成));
    // Loading starts before destruction and ends after it. It must resolve quietly and leave the
    // role not ready.
    const 准备 = 导演.准备角色(样品.common());
    导演.销毁();
    await 准备;
    expect(导演.角色就绪).toBe(false);
    expect(关声).toHaveBeenCalledOnce();
  });
});
