/*
 * These tests move from small pure functions to a real canvas. The table tests turn state, cups
 * and dates into spot counts, line keys and complexion. The later ones run the sync object, click
 * map, stage and keeper, partly with fakes. Pet state is shared at module level, so what one test
 * writes would reach the next without the reset. Outcomes that arrive on their own schedule are
 * polled for.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 小窝词条 } from '../../../toolkit/texts/tables/nest';
import { 没读全事件 } from '../../shell/kit/failure/incomplete';
import { 小窝主角模型 } from '../mascot/mascot';
import { 初始宠物状态, type 宠物状态, 更新宠物状态 } from '../pet/state';
import { 家具表, 房间宽 } from '../room-layout';
import { 小窝舞台 } from '../stage/stage';
import { 看守小窝 } from '../stage/stage-keeper';
import { 痘痘数, 舞台同步 } from '../stage/stage-sync';
import { 家具点击图 } from './click-map';
import { 计算气色 } from './complexion';
import { 喝水话键, 状态话键 } from './lines';

// The slow-run test leaves 断签天数 at 10 and others spy on 小窝舞台 and 小窝主角模型; without both resets the
// tests that follow would inherit them.
afterEach(() => {
  更新宠物状态(初始宠物状态());
  vi.restoreAllMocks();
});

// Each row holds changes to the initial state, the expected spots and the key's ending. An
// adjustment of 9 must come out as 6 spots, and a day missed but checked in today must praise the
// recovery, not scold.
test.each<[Partial<宠物状态>, number, string]>([
  [{ 痘痘调整: 9, 饭点没喂: true }, 6, '饿零'],
  [{ 痘痘调整: 0, 断签天数: 3 }, 0, '断签3'],
  [{ 断签天数: 1, 今天已打卡: true }, 2, '恢复做到'],
  [{ 今日甜: 2, 今日油辣: 1, 饭点没喂: true, 饱腹: 20 }, 1, '饿'],
  [{ 今日甜: 5, 气色: 100, 有护肤计划: true, 今天已打卡: true }, 0, '正常'],
])('%j：%i 颗痘，说“%s”的话', (改动, 痘, 话) => {
  const 状态 = { ...初始宠物状态(), ...改动 };
  expect([痘痘数(状态), 状态话键(状态)]).toEqual([痘, `小窝气泡${话}`]);
});

// The arguments are amount before, amount after, goal and cup number. Going from 1900 to 2000
// lands exactly on the goal and counts as full; 2000 to 2250 starts there already, so it gets an
// ordinary line again.
test('只有越过目标的那一杯说喝满了', () => {
  const 话们 = [喝水话键(0, 250, 2000, 1), 喝水话键(1900, 2000, 2000, 4), 喝水话键(2000, 2250, 2000, 5)];
  expect(话们).toEqual(['小窝喝水话2', '小窝喝满话', '小窝喝水话1']);
});

test('喝过了目标，没有哪一句还说离它更近了', () => {
  const 话们 = [5, 6, 7, 8, 9].map((杯数) => String(小窝词条[喝水话键(2000, 2250, 2000, 杯数)]));
  expect(话们.filter((话) => /更近|closer/.test(话))).toEqual([]);
});

// The plan covers seven days from the 20th. One of three tasks done gives 33, the empty last day
// gives 100, and the 27th is day eight, so the plan has ended. The day before the start has no
// plan but has not ended either.
test.each([
  ['2026-12-19', 0, false, false],
  ['2026-12-20', 33, true, false],
  ['2026-12-26', 100, true, false],
  ['2026-12-27', 0, false, true],
])('气色在 %s 是 %i', (今天, 气色, 有护肤计划, 护肤计划已结束) => {
  const days = [[{ id: '甲', completed: true }, { id: '乙' }, { id: '丙' }], [], [], [], [], [], []];
  const 协议 = { weeklyProtocol: { startDate: '2026-12-20', days } } as unknown as 协议文档;
  expect(计算气色(协议, 今天)).toEqual({ 气色, 有护肤计划, 护肤计划已结束 });
});

test('一趟很慢的时候来了十次变化：只再走一趟，带着最新的状态', async () => {
  let 走完 = () => {};
  // This promise stays open until the test calls 走完, which keeps the first run busy while further
  // changes come in.
  const 慢的 = new Promise<void>((完成) => {
    走完 = 完成;
  });
  const 舞台 = { 应用: vi.fn(() => 慢的), 设置睡觉: vi.fn(), 设置场景: vi.fn() };
  const 同步 = new 舞台同步(
    () => 舞台,
    () => false,
    vi.fn(),
  );
  // Eleven syncs: the one with 0 starts the slow run and the ten others arrive during it.
  for (let 断签天数 = 0; 断签天数 <= 10; 断签天数 += 1) {
    更新宠物状态({ 断签天数 });
    同步.同步();
  }
  走完();
  // Flattening joins the arguments of both scene calls. The first run keeps the state it began
  // with, the second sees 10 missed days, which share the key 断签3 and show 6 spots.
  await expect.poll(() => 舞台.设置场景.mock.calls.flat()).toEqual(['正常', 0, '断签3', 6]);
  expect(舞台.应用).toHaveBeenCalledTimes(2);
});

test('点在家具上、点在它边上都算；墙和地毯不算', async () => {
  const 图 = new 家具点击图();
  // The probe sits at mid-width and 45% of the height of each glow box. It is taken before and
  // after reading, because a tap that comes before the map is ready must still find its furniture.
  const 点中间 = () => 家具表.map(({ 光环: { x, y, 宽, 高 } }) => 图.找家具(x + 宽 / 2, y + 高 * 0.45));
  const 还没读到 = 点中间();
  await 图.读取();
  expect([还没读到, 点中间()]).toEqual(Array(2).fill(家具表.map(({ 名 }) => 名)));
  // 衣柜的圆顶在 y 912。
  expect([912 - 12, 912 - 24].map((y) => 图.找家具(752, y))).toEqual(['衣柜', null]);
  // Wall, rug and a point far outside the room must give null, not throw.
  expect([图.找家具(600, 300), 图.找家具(600, 1700), 图.找家具(-50, 9000)]).toEqual([null, null, null]);
});

test.each([360, 430])('宽 %i 时，绒豆站在脚线上', async (宽) => {
  const 舞台 = new 小窝舞台(创建元素('div'));
  舞台.设置尺寸(宽);
  await 舞台.应用({ 自己模型: null, 自己装扮: null });
  舞台.开始();
  await new Promise(requestAnimationFrame);
  const { width, height } = 舞台.画布;
  const 笔 = 创建元素('canvas', { width, height }).getContext('2d');
  // The stage canvas is WebGL and cannot be read with getImageData, so it is copied to a 2D
  // canvas, and before 销毁 is called.
  笔?.drawImage(舞台.画布, 0, 0);
  舞台.销毁();
  const 中间一列 = 笔?.getImageData(width / 2, 0, 1, height).data ?? [];
  // Alpha is every fourth byte, so row 100 is found at index 403 and gives 100.75. Values up to
  // 250 are skipped to ignore soft edges.
  const 最低 = [...中间一列].findLastIndex((值, 序) => 序 % 4 === 3 && 值 > 250) / 4;
  // 身子往前倾，底边的前沿比脚线低 12 个设计单位。
  expect(Math.abs((最低 / width) * 宽 - ((1706 + 12) / 房间宽) * 宽)).toBeLessThan(2);
});

test('舞台不比页面活得久；显存被收走，下次进页重建', async () => {
  const 层 = 创建元素('div');
  const 有了结果 = vi.fn();
  const 看守 = 看守小窝(层, 有了结果);
  const 开始 = vi.spyOn(小窝舞台.prototype, '开始');
  const 台上 = () => [...层.children].map(({ className }) => className);
  // Start, destroy, start and pause come in one go, before loading can finish. The result must be
  // reported once, and the stage must not run, since the last word was pause.
  看守.开始();
  看守.销毁();
  看守.开始();
  看守.暂停();
  await expect.poll(() => 有了结果).toHaveBeenCalledOnce();
  expect([台上(), 开始.mock.calls]).toEqual([['舞台画布'], []]);

  看守.舞台?.画布.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  await expect.poll(台上).toEqual(['主角替身']);
  看守.开始();
  await expect.poll(台上).toEqual(['舞台画布']);
  看守.销毁();
  expect(台上()).toEqual([]);
});

test.each(['舞台的代码', '绒豆的脸'])('%s有一回没下载成：先摆一张图，请这一页过会儿再来，再来就有了', async (什么) => {
  const 层 = 创建元素('div');
  document.body.append(层);
  const 没读全 = vi.fn();
  层.addEventListener(没读全事件, 没读全);
  const 载入 = vi.fn(() => import('../stage/stage'));
  if (什么 === '绒豆的脸') vi.spyOn(小窝主角模型, '创建').mockRejectedValueOnce(new Error('五官层加载失败'));
  else 载入.mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module'));
  // The callback uses 同步, declared just below. That works because the keeper calls it after 开始,
  // when the constant exists.
  const 看守 = 看守小窝(层, () => 同步.同步(), 载入);
  const 同步 = new 舞台同步(
    () => 看守.舞台,
    () => false,
    () => 看守.没上场(),
  );
  看守.开始();
  await expect.poll(() => 没读全).toHaveBeenCalledOnce();
  expect(层.firstElementChild?.className).toBe('主角替身');
  看守.开始();
  // The hat height serves as the sign that the second attempt has reached the face, so the canvas
  // is checked after it.
  await expect.poll(() => 层.style.getPropertyValue('--帽高')).toBeTruthy();
  expect([...层.children].map(({ className }) => className)).toEqual(['舞台画布']);
  看守.销毁();
  层.remove();
});
