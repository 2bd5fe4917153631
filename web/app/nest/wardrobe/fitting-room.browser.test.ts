/*
 * Tests the fitting room with real models in a browser: sliding to a target, late outfits, locked
 * colours and freed GPU memory. 压住 holds back downloads by name, so a test decides when one
 * arrives or fails. The stage's public actor table shows who is present at any moment.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 列出全部造型, type 造型项 } from '../../../toolkit/contracts/looks';
import { 没读全事件 } from '../../shell/kit/failure/incomplete';
import { 小窝主角模型 } from '../mascot/mascot';
import { 试衣间舞台 } from './fitting-room';

const 全部 = 列出全部造型();
const 等到 = (成了: () => void) => vi.waitFor(成了, { timeout: 30_000, interval: 10 });
/**
 * Two animation frames in a row guarantee that one full frame has passed since the call.
 */
const 画一帧 = async () => {
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
};
let 舞台: 试衣间舞台;

/** 地址里带着这个名字的下载先压住，由测试决定给不给。 */
function 压住(名: string) {
  const 闸 = { 放行() {}, 断网(_: Error) {} };
  // The promise runs its function at once, so both placeholder methods are replaced before 闸 is
  // returned.
  const 放行了 = new Promise<void>((放行, 断网) => Object.assign(闸, { 放行, 断网 }));
  const 原来的 = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (请求) => {
    if ((请求 as Request).url?.includes(名)) await 放行了;
    return 原来的(请求);
  });
  return 闸;
}
const 挑 = (...名们: string[]) => 名们.map((名) => 全部.find(({ id }) => id.endsWith(名)) as 造型项);
const 场上 = () => [...舞台.演员表.keys()].map((id) => id.split('/').at(-1)).sort();

beforeEach(() => {
  舞台 = 试衣间舞台.创建(document.body);
  舞台.设置尺寸(60, 40);
  舞台.开始();
});
afterEach(() => {
  舞台.销毁();
  vi.restoreAllMocks();
});

test('目标的模型到了才滑过去；下载不到就空着滑过去，下回再试', async () => {
  const { 断网 } = 压住('sakura');
  舞台.设置列表(挑('original', 'rose', 'aloe', 'sakura', 'peony'), 0, () => false);
  await 等到(() => expect(场上()).toEqual(['original', 'rose']));
  舞台.切换到(3);
  // Target 3 brings in 2 and 4, while current 0 still keeps 0 and 1. sakura itself is held back,
  // so the index stays at 0.
  await 等到(() => expect(场上()).toEqual(['aloe', 'original', 'peony', 'rose']));
  expect(舞台.当前序号).toBe(0);
  const 没读全 = vi.fn();
  document.body.addEventListener(没读全事件, 没读全, { once: true });
  断网(new TypeError('断网'));
  // The failure forces the move to 3; original and rose are now out of range and leave.
  await 等到(() => expect([舞台.当前序号, 场上()]).toEqual([3, ['aloe', 'peony']]));
  expect(没读全).toHaveBeenCalled();
  await 画一帧();
  // Restores the normal fetch, so sakura can load when index 4 asks for its neighbours.
  vi.restoreAllMocks();
  舞台.切换到(4);
  await 等到(() => expect(场上()).toEqual(['peony', 'sakura']));
});

test('衣服三秒没到就先光着上场，到了再穿上；锁着的又暗又蓝', async () => {
  const { 放行 } = 压住('gardener');
  舞台.设置列表(挑('gardener'), 0, () => true);
  await 等到(() => expect(场上()).toEqual(['gardener']));
  const [绒豆] = [...舞台.演员表.values()] as [小窝主角模型];
  expect(绒豆.根.getObjectByName('carrot_prop')).toBeUndefined();
  放行();
  await 等到(() => expect(绒豆.根.getObjectByName('carrot_prop')).toBeDefined());
  await 画一帧();
  const { color, userData } = 绒豆.左手.material;
  // Dividing by the stored base colour leaves just the tint, whatever colour the outfit has.
  expect(color.toArray().map((值, 序) => 值 / userData.基础色[序])).toEqual(
    [0.32, 0.32, 0.368].map((值) => expect.closeTo(值)),
  );
});

test('来回翻过以后，显存里的东西和起初一样多', async () => {
  // 头一眼里就有玩偶：渲染器为它的材质留下的那张查找表不算漏。
  const 列表 = 挑('pearl', 'sakura', 'original', 'sunny', 'camellia', 'scholar');
  const 翻到 = async (序: number) => {
    舞台.切换到(序, false);
    // The ends of the list have one neighbour, so index 0 or 5 expects two actors and the others
    // three.
    await 等到(() => expect(舞台.演员表.size).toBe(列表.slice(Math.max(0, 序 - 1), 序 + 2).length));
    await 画一帧();
    return { ...舞台.渲染器.info.memory };
  };
  // 眨过眼就多一张脸，所以不让时间走。
  vi.spyOn(小窝主角模型.prototype, '更新').mockImplementation(() => undefined);
  舞台.设置列表(列表, 0, () => false);
  const 起初 = await 翻到(0);
  expect(起初.geometries).toBeGreaterThan(6);
  for (const 序 of [1, 2, 3, 5]) await 翻到(序);
  expect(await 翻到(0)).toEqual(起初);
});
