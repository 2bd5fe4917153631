/*
 * Runs the whole cabinet renderer in a real browser and checks what a viewer would notice: who is
 * present, what is drawn, and where the white figure appears on screen. Most tests open a scene
 * through the shared helper, drive it by calling the simulation by hand, and read back its public
 * state. Anything opened is queued for cleanup after the test. A fixed random seed makes the
 * figures' choices repeatable.
 */
import { DefaultLoadingManager } from 'three';
import { afterEach, expect, it, vi } from 'vitest';
import { 全部系列, 取系列目录 } from '../../../../toolkit/contracts/collectibles';
import { 种子随机 } from '../../scene/math';
import { 站到 } from './moves';
import { 展柜渲染器 } from './renderer';

const 比例 = 0.2;
const 全员 = (系列id: string) => 取系列目录(系列id).绒豆.map(({ id }) => id);
const 在场 = (场景: 展柜渲染器) => 场景.演员表.map(({ id }) => id);
const 收拾们: (() => void)[] = [];

afterEach(() => {
  // splice empties the list as it is read, so a cleanup runs for one test only. 销毁 returns early
  // if the test has already called it.
  for (const 收拾 of 收拾们.splice(0)) 收拾();
  DefaultLoadingManager.setURLModifier(undefined);
  vi.restoreAllMocks();
});

async function 开场(减少动态: boolean) {
  const 场景 = await 展柜渲染器.创建(减少动态, 种子随机(3));
  场景.设置画面比例(比例);
  收拾们.push(() => 场景.销毁());
  return 场景;
}

function 柜子(序号 = 0) {
  const 容器 = document.createElement('div');
  // Cabinets are laid side by side at the drawing scale: one step is 1083 × 0.2 = 216.6 pixels.
  容器.style.cssText = `position:fixed;top:0;left:${序号 * 1083 * 比例}px;width:1170px;height:2100px;transform-origin:0 0;transform:scale(${比例})`;
  document.body.append(容器);
  收拾们.push(() => 容器.remove());
  return 容器;
}

it('少一个模型、多一个不认识的，别的照样画出来；下一次再试', async () => {
  const 记错 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  DefaultLoadingManager.setURLModifier((地址) => (地址.endsWith('/lavender.glb') ? 'data:,broken' : 地址));
  const 场景 = await 开场(true);
  const 要的 = ['lavender', 'from-the-future', 'rose', 'aloe'];
  // One tenth of the 1170 × 2100 frame, which is why positions are divided by 10 when pixels are
  // read back.
  const 笔 = new OffscreenCanvas(117, 210).getContext('2d') as OffscreenCanvasRenderingContext2D;
  // The copy is taken straight after rendering, because a WebGL buffer may be cleared once the
  // browser has shown it.
  场景.添加帧回调(() => {
    笔.clearRect(0, 0, 117, 210);
    笔.drawImage(场景.画布, 0, 0, 117, 210);
  });
  await 场景.准备后切换('flower-1', 要的, 柜子());
  expect(在场(场景)).toEqual(['initial', 'rose', 'aloe']);
  expect(记错.mock.calls.map(([, 错误]) => String(错误))).toContain('Error: 未知的绒豆编号: flower-1/from-the-future');
  // Samples a point 70% of the way down each body; alpha 255 there means the figure was really
  // drawn.
  const 不透明 = 场景.获得头顶列表().map(({ x, y, 高 }) => 笔.getImageData(x / 10, (y + 高 * 0.7) / 10, 1, 1).data[3]);
  expect(不透明).toEqual([255, 255, 255]);

  DefaultLoadingManager.setURLModifier(undefined);
  // Same cabinet id, so only the missing figure is fetched again. It joins last because the others
  // are already standing.
  await 场景.切换系列('flower-1', 要的);
  expect(在场(场景)).toEqual(['initial', 'rose', 'aloe', 'lavender']);
});

it('十一只走乱了、起点被占着，第十二只也马上出现', async () => {
  const 场景 = await 开场(false);
  const ids = 全员('skincare-1');
  await 场景.切换系列('skincare-1', ids.slice(0, 11));
  const 起点 = 场景.舞台.落脚点表.get(场景.舞台.配置.绒豆模型配置表[11]?.起始落脚点 ?? '');
  // Lets the eleven wander for up to 1000 simulated seconds until one of them takes the twelfth
  // figure's start place. The next check confirms that this really happened.
  for (let 步 = 0; 步 < 20_000 && !起点?.占用.size; 步 += 1) 场景.模拟(0.05);
  expect(起点?.占用.size).toBe(1);
  await 场景.切换系列('skincare-1', ids);
  expect(在场(场景)).toEqual(['initial', ...ids]);
  const 新来的 = 场景.演员表.at(-1);
  // The newcomer must be alone on its place, so it was moved elsewhere rather than squeezed in.
  expect([...(新来的?.节点.占用 ?? [])]).toEqual([新来的]);
});

it('先要的柜子晚到，不会盖掉后要的', async () => {
  const 场景 = await 开场(true);
  // Preparing weather-1 in advance lets it overtake dessert-1, which is asked for first below.
  await 场景.舞台.准备环境('weather-1');
  await Promise.all([场景.切换系列('dessert-1', ['boba-tea']), 场景.切换系列('weather-1', ['sunny'])]);
  expect([场景.舞台.配置.系列id, 在场(场景)]).toEqual(['weather-1', ['initial', 'sunny']]);
});

it('把柜子翻上两遍，显存里的东西不会越来越多；销毁后都还回去', async () => {
  const 场景 = await 开场(true);
  const 容器 = 柜子();
  const { memory: 显存 } = 场景.舞台.渲染器.info;
  const 翻一遍 = async () => {
    for (const { id } of 全部系列) await 场景.准备后切换(id, 全员(id).slice(0, 2), 容器);
    // The counters are a live object, so a copy is needed to compare one round with the next.
    return { ...显存 };
  };
  const 第一遍 = await 翻一遍();
  expect(await 翻一遍()).toEqual(第一遍);
  场景.销毁();
  // Polled, because cached models are released in promise callbacks after 销毁 returns.
  await expect.poll(() => 显存.geometries).toBe(0);
  expect([场景.舞台.渲染器.getContext().isContextLost(), 容器.children.length]).toEqual([true, 0]);
});

it('在两个柜子之间翻来翻去，反光贴图不会一做再做', async () => {
  const 场景 = await 开场(true);
  // The cast reaches the private queue, so each round can wait until its preloading has finished.
  const 里面 = 场景 as unknown as { 预载队列: Promise<void> };
  const 做 = vi.spyOn(场景.舞台 as unknown as { 构建环境(): unknown }, '构建环境');
  const 容器 = 柜子();
  for (const 序号 of [0, 1, 0, 1]) {
    await 场景.准备后切换(全部系列[序号]?.id ?? '', [], 容器);
    场景.预载(全部系列.flatMap(({ id }, 序) => (序 === 序号 ? [] : [[id, 全员(id).slice(0, 1)] as const])));
    await 里面.预载队列;
  }
  // Counts builds, not requests: four in total, even though each round also asks to preload all
  // the other cabinets.
  expect(做.mock.calls.length).toBe(4);
});

it('没有协议时拖着行李一个柜子一个柜子地跟过去，换柜子的那一刻在屏幕上不动', async () => {
  const 场景 = await 开场(false);
  // 时间由测试来推。
  vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(0);
  const 柜子们 = 全部系列.slice(0, 3).map(({ id }, 序) => ({ 系列id: id, 画布容器: 柜子(序) }));
  const 结束 = vi.fn();
  // The cabinet after the third is undefined, so the journey has an end.
  场景.跳转.设置下一跳来源((id) => 柜子们[柜子们.findIndex(({ 系列id }) => 系列id === id) + 1]);
  场景.跳转.设置结束回调(结束);
  场景.设置没有协议(true);
  await 场景.准备后切换('skincare-1', ['pearl'], 柜子们[0]?.画布容器 as HTMLElement);
  expect([在场(场景), 场景.画布.style.left, 场景.画布.style.width]).toEqual([['initial'], '-1100px', '3400px']);
  const [白的, 靠边] = [场景.取绒豆(), 场景.舞台.落脚点表.get('roof1')];
  if (白的 && 靠边) 站到(白的, 靠边);
  const 屏幕上 = () => {
    const [头] = 场景.获得头顶列表();
    // Turns the head position from frame units into screen pixels. The containers all sit at top
    // 0, so only x needs an offset.
    return [(场景.画布.parentElement?.getBoundingClientRect().left ?? 0) + (头?.x ?? 0) * 比例, (头?.y ?? 0) * 比例];
  };
  const 原处 = 屏幕上();

  场景.开始();
  expect(场景.跳转.请求()).toBe(true);
  await expect.poll(() => 场景.取当前系列id()).toBe('dessert-1');
  场景.模拟(0.02);
  // 头顶比脚离相机近一点，偏到旁边时差不到两个像素。
  expect(Math.hypot(...屏幕上().map((值, 轴) => 值 - (原处[轴] ?? 0)))).toBeLessThan(2.5);
  await expect
    .poll(() => {
      // Each poll advances a quarter of a simulated second, leaving real time in between for
      // loading to finish.
      for (let 步 = 0; 步 < 5; 步 += 1) 场景.模拟(0.05);
      return 结束.mock.calls.length;
    })
    .toBe(1);
  expect(场景.画布.parentElement).toBe(柜子们[2]?.画布容器);
  expect(场景.取绒豆()).toBe(白的);
  expect([场景.舞台.配置.系列id, 白的?.节点.id, 白的?.拖行李, 白的?.垫高偏移]).toEqual(['weather-1', 'roof2', true, 0]);
});

it.each([
  [20, [false, true], 2],
  [60, [false], 0],
])('开头每秒 %i 帧：低配 %j，%i 只不再走动', async (帧率, 听到的, 站着的) => {
  const 场景 = await 开场(false);
  const 听到: boolean[] = [];
  场景.监听低配变化((低配) => 听到.push(低配));
  await 场景.切换系列('flower-1', 全员('flower-1').slice(0, 7));
  const 原宽 = 场景.画布.width;
  for (let 帧 = 0; 帧 < 5 * 帧率; 帧 += 1) {
    场景.模拟(1 / 帧率);
    场景.检测帧率(1 / 帧率);
  }
  // Seven collected figures plus the white one make eight; low mode keeps six moving, so two
  // stand. 20 frames per second is under the limit of 30, and 60 is not.
  expect([听到, 场景.演员表.filter(({ 仅站立 }) => 仅站立).length]).toEqual([听到的, 站着的]);
  expect(场景.画布.width / 原宽).toBeCloseTo(站着的 ? 0.6 : 1, 1);
});
