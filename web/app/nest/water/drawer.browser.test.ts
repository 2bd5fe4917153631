/*
 * Drives the real drawer in a browser with simulated pointers and checks its stops, wheel, time
 * picker, undo and record rows. Each test gets a fresh room and an open drawer, with the clock set
 * to 14:00 and two records of 500 and 250 ml. Pet state is real, while deletion and the owner's
 * callbacks are mocks, so the tests check what was requested rather than a shortened list.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 按住, 点一下 } from '../../../../tests/pointer';
import { 小抽屉样式 } from '../panels/drawer-style';
import { 摆空房间 } from '../panels/test-room';
import { 取宠物状态, 更新宠物状态 } from '../pet/state';
import { 删除喝水记录 } from '../pet/writes';
import { 喝水抽屉 } from './drawer';
import { 喝水样式 } from './style';

vi.mock('../pet/writes', () => ({ 删除喝水记录: vi.fn() }));

let 房间: ReturnType<typeof 摆空房间>;
let 抽屉: 喝水抽屉;
const 记一份 = vi.fn();
const 开关变了 = vi.fn();
const 档 = () => 房间.找('.水抽屉').dataset.档;
const 各行位移 = () => 房间.全部('.记录内容').map(({ dataset }) => Number(dataset.位移));

async function 拉(dy: number, 毫秒: number, 停了: number) {
  const 手 = await 按住(房间.找('.果冻'));
  await 手.移动(0, dy, 毫秒);
  await 手.松开(停了);
}

beforeEach(() => {
  vi.clearAllMocks();
  // Only Date is mocked here, so animations and timeouts still run in real time.
  vi.setSystemTime(new Date().setHours(14, 0, 0, 0));
  房间 = 摆空房间(小抽屉样式, 喝水样式);
  更新宠物状态({
    已载入: true,
    今日喝水记录: [
      { id: '午', 时间: '12:00', 时刻: 12, 毫升: 500 },
      { id: '补记的', 时间: '08:00', 时刻: 8, 毫升: 250 },
    ],
  });
  抽屉 = new 喝水抽屉({ 挂载点: 房间.页面, 记一份, 开关变了 });
  抽屉.打开();
});
afterEach(() => {
  抽屉.关闭(true);
  vi.useRealTimers();
});

test('拖和甩到三个档位', async () => {
  // Each step starts at the stop where the one before ended. The same 60 px pull opens the second
  // stop only when it is fast and released at once; slow, or held for 300 ms first, it falls back.
  const 步骤: [dy: number, 毫秒: number, 停了: number, 到: string][] = [
    [-60, 600, 5, '一'],
    [-60, 60, 300, '一'],
    [-60, 60, 5, '二'],
    [250, 600, 300, '一'],
    [100, 60, 5, '关'],
  ];
  for (const [dy, 毫秒, 停了, 到] of 步骤) {
    await 拉(dy, 毫秒, 停了);
    expect(档(), `${dy} px，${毫秒} ms`).toBe(到);
  }
  expect(开关变了.mock.calls).toEqual([[true], [false]]);
  await expect.poll(() => 房间.找('.水抽屉').hidden).toBe(true);
});

test('鼠标按住把手快快一拉：头一步就出了抽屉，也拉得开；点一下又收回', async () => {
  const 手 = await 按住(房间.找('.水把手区'), '鼠标');
  await 手.移动(0, -60, 60);
  await 手.松开();
  expect(档()).toBe('二');
  await (await 按住(房间.找('.水把手区'), '鼠标')).松开();
  expect(档()).toBe('一');
});

test('关到一半又打开，不会被上一次的收尾藏起来', async () => {
  抽屉.关闭();
  抽屉.打开();
  // Waits longer than the 480 ms closing timer, which would hide the reopened drawer if it were
  // still pending.
  await new Promise((好) => setTimeout(好, 550));
  expect([档(), 房间.找('.水抽屉').hidden, 房间.找('.水大数').textContent]).toEqual(['一', false, '750']);
  // 没读到今天喝了多少，就不说是多少。
  更新宠物状态({ 已载入: false });
  抽屉.刷新(true);
  expect(房间.找('.水大数').textContent).toBe('–');
});

test('横着拨滚轮换水量，抽屉不动；马上关掉也不丢', async () => {
  const 手 = await 按住(房间.找('.滚轮'));
  // 130 px is a little over two items of 60 px, so the wheel has to settle on a whole item.
  await 手.移动(-130, 0, 800, 8);
  await 手.松开(300);
  await expect.poll(() => 取宠物状态().上次喝水量).toBe(350);
  expect(档()).toBe('一');

  房间.全部('.滚轮项')[9]?.click();
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  抽屉.关闭(true);
  // Outlasts the wheel's 110 ms settle delay, so a late reading from the hidden wheel would show
  // up as a wrong amount.
  await new Promise((好) => setTimeout(好, 200));
  expect(取宠物状态().上次喝水量).toBe(500);
});

test('补记只管下一杯；还没到的时间弹回现在', async () => {
  房间.找('.水时间钮').click();
  const 时列 = 房间.找('.时间列滚动');
  // Rows are 36 px per hour: this asks for 16:00, and the column must return to row 14.
  时列.scrollTop = 36 * 16;
  await expect.poll(() => 时列.scrollTop).toBe(36 * 14);
  expect(时列.querySelectorAll('[data-晚="false"]')).toHaveLength(12);
  expect(房间.找('.水时间钮').textContent).toBe('Now 14:00');

  const 手 = await 按住(时列);
  await 手.移动(0, 80, 800, 8);
  await 手.松开(300);
  await expect.poll(() => 房间.找('.水时间钮').textContent).toBe('Today 12:00');
  房间.找('.水加').click();
  房间.找('.水加').click();
  // The first drink uses the chosen time and clears it, so the second is sent with null.
  expect(记一份.mock.calls).toEqual([
    [250, '12:00'],
    [250, null],
  ]);
  expect(房间.找('.水时间钮').ariaExpanded).toBe('false');
});

test('撤销的是喝得最晚的一杯，不是最后记的', () => {
  房间.找('.水减').click();
  // The noon record comes first in the array but has the higher 时刻, 12 against 8.
  expect(删除喝水记录).toHaveBeenCalledExactlyOnceWith('午');
});

test('左滑或长按露出删除，一次只开一行', async () => {
  await 拉(-260, 600, 300);
  const [上, 下] = 房间.全部('.记录内容') as [HTMLElement, HTMLElement];
  // 按了多久由测试说了算：机器慢，滑动也不变成长按。
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const 滑 = await 按住(上);
  await 滑.移动(-30, 0, 100, 1);
  // The row has already claimed the gesture sideways, so this vertical move must not drag the
  // drawer.
  await 滑.移动(0, 120);
  await 滑.松开();
  expect([各行位移(), 档()]).toEqual([[-76, 0], '二']);

  const 长按 = await 按住(下);
  // 480 ms of holding opens the lower row, which also closes the upper one.
  vi.advanceTimersByTime(480);
  expect(各行位移()).toEqual([0, -76]);
  await 长按.松开();
  expect(各行位移()).toEqual([0, -76]);
  await 点一下(下.previousElementSibling as Element);
  await expect.poll(() => vi.mocked(删除喝水记录).mock.calls).toEqual([['补记的']]);
});
