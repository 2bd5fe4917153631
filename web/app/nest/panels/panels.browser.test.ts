/*
 * Drives 小窝面板控制 in a real browser page with pointer and keyboard input, and checks what is shown
 * and what would be written. The stage and the two write functions are mocks; the state store is
 * the real one. Each test gets a fresh room and controller, and a subscription calls 刷新 on state
 * changes, so a fed or thrown dish leaves the open panel as well.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 说着的话 } from '../../../../tests/notices';
import { 拖到, 按住, 正中, 点一下 } from '../../../../tests/pointer';
import { 创建元素 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 取走拍照预约 } from '../../diet/hand-over';
import { 绒豆名字键 } from '../../shell/data/mascot-name';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 匹配食物图标 } from '../food-icons';
import { type 今日菜项, 取宠物状态, type 宠物状态, 更新宠物状态, 订阅宠物状态 } from '../pet/state';
import { 买装饰, 处理菜 } from '../pet/writes';
import { 主角矩形 } from '../room-layout';
import { 小窝面板控制 } from './controller';
import { 小抽屉样式 } from './drawer-style';
import { 选餐日期文字, 默认餐次 } from './meal-picker';
import { 面板样式 } from './style';
import { 摆空房间 } from './test-room';

// vi.mock is hoisted above the imports, so the controller receives these mocks too.
vi.mock('../pet/writes', () => ({ 处理菜: vi.fn(), 买装饰: vi.fn() }));

const 菜 = (名: string, 变质?: true): 今日菜项 => ({
  id: 名,
  菜名中文: 名,
  菜名英文: 名,
  图标: 匹配食物图标(名),
  热量: 200,
  ...(变质 && { 变质 }),
});
/**
 * With these four the panel opens on the second, 苹果; the tests count on 米饭 to its left and 鸡蛋
 * next.
 */
const 四道菜 = ['米饭', '苹果', '鸡蛋', '牛奶'].map((名) => 菜(名));

let 房间: ReturnType<typeof 摆空房间>;
let 控制: 小窝面板控制;
let 退订: () => void;
const 舞台 = { 设置基础表情: vi.fn(), 主角吃: vi.fn(), 主角嫌弃: vi.fn() };
const 说话 = vi.fn();
const 去饮食页 = vi.fn();

const 中间的卡 = () => 房间.找('.转盘项[data-中]');
const 中间是 = () => 中间的卡().querySelector('.卡名')?.textContent;
const 处理了 = () => vi.mocked(处理菜).mock.calls.map(([{ id }, 动作]) => 动作 + id);
const 拖影没了 = () => expect.poll(() => 房间.全部('.拖影')).toEqual([]);

/** 主角左边往外几个设计单位的那一点。 */
function 主角旁(往外: number) {
  // One scale, width / 1206, serves both axes. A negative 往外 lies inside the figure: −100 is 100
  // design units in from its left edge.
  const { left, top, width } = 房间.舞台层.getBoundingClientRect();
  return { x: left + ((主角矩形.x - 往外) * width) / 1206, y: top + ((主角矩形.y + 100) * width) / 1206 };
}

async function 打开(种类: '喂食' | '商店', 状态: Partial<宠物状态>) {
  更新宠物状态(状态);
  控制.打开(种类);
  await expect.poll(() => 房间.找('.面板[data-开]')).toBeTruthy();
}

beforeEach(() => {
  vi.clearAllMocks();
  // The body has no await, so the dish is taken out of the state during the call itself, before
  // the promise settles.
  vi.mocked(处理菜).mockImplementation(async ({ id }) => {
    更新宠物状态({ 今日已拍的菜: 取宠物状态().今日已拍的菜.filter((那道) => 那道.id !== id) });
    return true;
  });
  房间 = 摆空房间(面板样式, 小抽屉样式);
  控制 = new 小窝面板控制({
    取舞台: () => 舞台,
    取舞台层: () => 房间.舞台层,
    取页面: () => 房间.页面,
    取宿主: () => 房间.根,
    叫醒() {},
    说话,
    去饮食页,
    喂食面板打开了() {},
  });
  退订 = 订阅宠物状态(() => 控制.刷新());
});
// Without this, the controllers of earlier tests would go on refreshing at every later state
// change.
afterEach(() => 退订());

describe('转盘', () => {
  // The rows sit on both sides of each threshold: 7.5 px sideways is still a tap and 9 scrolls,
  // 9.5 px up is nothing and 11 lifts the dish. A mostly sideways move scrolls even when it also
  // rises, and pulling down does nothing.
  test.each([
    [7.5, 0, '不动'],
    [9, 0, '滚动'],
    [0, -9.5, '不动'],
    [0, -11, '拖出'],
    [-20, -15, '滚动'],
    [0, 30, '不动'],
  ])('按住中间的卡挪 (%d, %d)：%s', async (dx, dy, 结果) => {
    await 打开('喂食', { 今日已拍的菜: 四道菜 });
    const 起点 = 正中(中间的卡());
    const 手 = await 按住(起点, '鼠标');
    await 手.移动(dx, dy, 200, 1);
    const 滚了 = 正中(中间的卡()).x !== 起点.x ? '滚动' : '不动';
    expect(房间.找('.拖影') ? '拖出' : 滚了).toBe(结果);
    await 手.移动(0, 40, 200, 1);
    await 手.松开();
  });

  // The hand covers 40 px in 40 ms, which is 1000 px/s. Let go 5 ms later it counts as a flick and
  // moves on to 鸡蛋; 300 ms exceeds 停住毫秒, so the speed is 0 and 苹果 returns to the centre.
  test.each([
    ['甩出 1000 px/s', 5, '鸡蛋'],
    ['停住再松手', 300, '苹果'],
  ])('%s', async (_, 停了, 停在) => {
    await 打开('喂食', { 今日已拍的菜: 四道菜 });
    const 起点 = 正中(中间的卡());
    const 手 = await 按住(起点);
    await 手.移动(-40, 0, 40, 2);
    await 手.松开(停了);
    await expect.poll(() => [中间是(), 正中(中间的卡()).x]).toEqual([停在, 起点.x]);
  });

  test('旁边的卡拖不出来，点它只是转到中间', async () => {
    await 打开('喂食', { 今日已拍的菜: 四道菜 });
    await 拖到(正中(房间.找('.转盘项')), 主角旁(-100));
    await 点一下(房间.找('.转盘项'));
    await expect.poll(中间是).toBe('米饭');
    expect(房间.全部('.拖影')).toEqual([]);
  });
});

describe('喂食', () => {
  test('拖着的时候列表变了，吃下的仍是手里那道；吃完之前不收第二道', async () => {
    await 打开('喂食', { 今日已拍的菜: 四道菜 });
    const 手 = await 按住(中间的卡());
    await 手.移动(0, -60);
    // Dropping 米饭 shifts the list, so the held dish's old position now belongs to 鸡蛋. Finding it
    // by position would feed the wrong one.
    更新宠物状态({ 今日已拍的菜: 四道菜.slice(1) });
    // 15 design units outside the figure is still within the slack of 20.
    await 手.移到(主角旁(15));
    await 手.松开();
    // Clicked while the first dish is being eaten, so it must be ignored.
    中间的卡().click();
    await 拖影没了();
    expect(处理了()).toEqual(['喂苹果']);
    expect(舞台.主角吃).toHaveBeenCalledOnce();
    expect(说话).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('Fruit'), 3000);

    // 蛋奶 now counts as already explained today, so the milk has to get an ordinary feeding line.
    更新宠物状态({ 今日已科普分组: ['蛋奶'] });
    await 点一下(中间的卡());
    await expect.poll(处理了).toEqual(['喂苹果', '喂牛奶']);
    expect(说话.mock.lastCall?.[0]).not.toContain('Eggs');
  });

  // The second and third rows differ only in distance: the full pet speaks when the dish reaches
  // it and stays silent when the drop misses.
  test.each<[string, Partial<宠物状态>, number, number]>([
    ['手里那道没了', { 今日已拍的菜: [菜('米饭'), 菜('鸡蛋')] }, -100, 0],
    ['放得太远', { 饱腹: 100 }, 30, 0],
    ['已经吃饱', { 饱腹: 100 }, -100, 1],
  ])('%s：菜飞回去', async (_, 改动, 往外, 说几句) => {
    await 打开('喂食', { 今日已拍的菜: 四道菜 });
    const 手 = await 按住(中间的卡());
    await 手.移动(0, -60);
    更新宠物状态(改动);
    await 手.移到(主角旁(往外));
    await 手.松开();
    await 拖影没了();
    expect([处理了(), 房间.全部('[data-拖]'), 说话.mock.calls.length]).toEqual([[], [], 说几句]);
  });

  test('变质的菜它不吃，只能扔进桶里', async () => {
    await 打开('喂食', { 今日已拍的菜: [菜('米饭', true)] });
    await 拖到(正中(中间的卡()), 主角旁(-100));
    await 拖影没了();
    expect([处理了(), 舞台.主角嫌弃.mock.calls.length]).toEqual([[], 1]);

    const 桶 = 房间.找('.垃圾桶');
    const 手 = await 按住(中间的卡());
    await 手.移动(0, -60);
    expect(桶.dataset.状态).toBe('拖');
    // The can is 64 px wide, so 44 px left of its centre is off the picture and still has to count
    // as a hit.
    await 手.移到({ x: 正中(桶).x - 44, y: 正中(桶).y });
    expect(桶.dataset.状态).toBe('悬');
    await 手.松开();
    expect(处理了()).toEqual(['扔米饭']);
    await expect.poll(() => 桶.isConnected).toBe(false);
    expect(房间.找('.面板空')).toBeTruthy();
  });

  test('点一下扔掉最后一道：这一下不会又按到换上来的按钮，再点才是', async () => {
    await 打开('喂食', { 今日已拍的菜: [菜('米饭', true)] });
    await 点一下(中间的卡());
    await 拖影没了();
    expect([处理了(), 控制.面板是否打开()]).toEqual([['扔米饭'], true]);
    await 点一下(房间.找('.面板空 button'));
    await expect.poll(() => 房间.找('.选餐抽屉[data-开]')).toBeTruthy();
  });
});

test.each([
  ['Bob', ['Feed Bob', 'Drag or tap to feed']],
  ['WWWWWWWWWWWW', ['Feed WWWWWWWWWWWW']],
])('喂食面板叫它 %s；名字太长，旁边的小字让开', async (名, 话们) => {
  localStorage.setItem(绒豆名字键(''), 名);
  await 打开('喂食', { 今日已拍的菜: 四道菜 });
  // The title was built on opening, so the name can be removed now and does not leak into later
  // tests.
  localStorage.removeItem(绒豆名字键(''));
  expect(房间.全部('.面板头 text').map(({ textContent }) => textContent)).toEqual(话们);
});

test('只用键盘：焦点进到面板里，底下的够不着；变质的不用拖也扔得掉；Escape 收起，焦点回到打开它的地方', async () => {
  const 餐桌 = 房间.舞台层.appendChild(创建元素('button', { children: '餐桌' }));
  const 焦点上 = () => 房间.根.activeElement?.ariaLabel;
  餐桌.focus();
  await 打开('喂食', { 今日已拍的菜: [菜('米饭', true), 菜('鸡蛋')] });
  // The table button lies behind the open panel, so this call must not move the focus.
  餐桌.focus();
  expect(焦点上()).toBe('Feed Vorbel');
  await userEvent.keyboard('{Tab}');
  await expect.poll(中间是).toBe('米饭');
  await userEvent.keyboard('{Enter}');
  expect([处理了(), 焦点上()]).toEqual([['扔米饭'], 'Feed 鸡蛋']);
  await userEvent.keyboard('{Escape}');
  expect([控制.面板是否打开(), 房间.根.activeElement]).toEqual([false, 餐桌]);
});

test('换面板时主角的脚仍在面板上方 14 px；点遮罩，房间落回去', async () => {
  await 打开('喂食', {});
  控制.打开('商店');
  // The old panel stays in the page until it has slid out, hence the polling for a single one.
  await expect.poll(() => 房间.全部('.面板').map(({ ariaLabel }) => ariaLabel)).toEqual(['Nest shop']);
  const { top, height } = 房间.舞台层.getBoundingClientRect();
  const 脚 = top + (height * (主角矩形.y + 0.96 * 主角矩形.高)) / 2622;
  // Precision 0 allows less than half a pixel of difference, which leaves room for the rounding in
  // 抬起房间.
  expect(房间.找('.面板').offsetTop - 脚).toBeCloseTo(14, 0);
  await 点一下({ x: 100, y: 100 });
  await expect.poll(() => [控制.面板是否打开(), 房间.舞台层.dataset.位移]).toEqual([false, '0']);
});

test('团币不够只提示；够了先问再买，没买成不报喜', async () => {
  await 打开('商店', { 代币: 1, 今日商店: [{ id: 'cactus', 价格: 2, 已买: false }] });
  await 点一下(中间的卡());
  expect([说着的话().includes('Not enough coins'), 房间.全部('dialog')]).toEqual([true, []]);

  更新宠物状态({ 代币: 2 });
  // A purchase that resolves to false must close the dialog and show no success message.
  vi.mocked(买装饰).mockResolvedValue(false);
  await 点一下(中间的卡());
  await expect.poll(() => 房间.找('dialog')?.textContent).toContain('Buy for 2 coins?');
  expect(买装饰).not.toHaveBeenCalled();
  房间
    .全部('dialog button')
    .find(({ textContent }) => textContent === 'Buy')
    ?.click();
  await expect.poll(() => 房间.全部('dialog')).toEqual([]);
  expect(买装饰).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 'cactus', 价格: 2 }));
  expect(说着的话()).not.toContain('It’s yours');
});

describe('选餐', () => {
  test('点旁边的拍照卡，选前天的晚餐，交给饮食页', async () => {
    await 打开('喂食', { 今日已拍的菜: [菜('米饭')] });
    await 点一下(房间.找('[data-占位]'));
    await expect.poll(() => 房间.找('.选餐抽屉[data-开]')).toBeTruthy();
    房间.找('.选餐日期').click();
    // Index 2 in the date row is two days back, since the row starts with today; index 2 among the
    // meals is dinner.
    房间.全部('.选餐日期项')[2]?.click();
    房间.全部('.选餐格')[2]?.click();
    // Tapped after the drawer has closed: lunch must not replace dinner, nor 去饮食页 be called twice.
    房间.全部('.选餐格')[1]?.click();
    expect([控制.面板是否打开(), 去饮食页.mock.calls.length]).toEqual([false, 1]);
    expect(取走拍照预约()).toEqual({ 日期: 业务日期偏移(取用户业务日期(), -2), 餐次: 'dinner', 拍完回宠物页: true });
  });

  test('默认的餐次和日期的写法', () => {
    // Each hour is the first of a new range or the first after one, apart from 4, which comes
    // before breakfast.
    expect([4, 5, 10, 14, 17, 21].map(默认餐次)).toEqual(['snack', 'breakfast', 'lunch', 'snack', 'dinner', 'snack']);
    // 2028 is a leap year, so the day before March 1 is February 29.
    const 写法 = ['2028-03-01', '2028-02-29', '2028-02-28'].map((日期) => 选餐日期文字(日期, '2028-03-01'));
    expect(写法).toEqual(['Today Mar 1', 'Yesterday Feb 29', 'Feb 28']);
  });
});
