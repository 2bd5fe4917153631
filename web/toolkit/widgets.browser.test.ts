/*
 * Drives the accordion, alert, drawer and tabs in a real browser, checking visibility, focus,
 * events and the address bar. Most tests mount a component through one helper that also records
 * its events, then act by click, key or method call. The document and the address are shared, so
 * both are restored after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 手风琴 } from './accordion';
import { 警告提示组件 } from './alert';
import { 创建元素, type 组件基类 } from './base';
import { 抽屉 } from './drawer';
import { 包含元素, 获得当前焦点 } from './overlay/focus';
import { 浮层管理器 } from './overlay/manager';
import { 横向tab组件 } from './tabs';

const 内容 = (文字: string) => 创建元素('p', { children: 文字 });
const 原地址 = location.href;

/**
 * Listeners go on before the component joins the page, so events fired during initialization are
 * recorded too. Each record is a pair of event name and detail.
 */
async function 放上<T extends 组件基类>(组件: T, 事件们: string[] = []): Promise<[T, unknown[]]> {
  const 听到: unknown[] = [];
  for (const 事件 of 事件们) 组件.addEventListener(事件, (项) => 听到.push([事件, (项 as CustomEvent).detail]));
  document.body.append(组件);
  await 组件.等待初始化();
  return [组件, 听到];
}

afterEach(() => {
  document.body.replaceChildren();
  history.replaceState(null, '', 原地址);
});

test('手风琴：一次只开一项，禁用的打不开，只为用户动的那一项报告', async () => {
  const 项列表 = [
    { 标题: '一', 内容: 内容('甲'), 初始展开: true },
    { 标题: '二', 内容: 内容('乙'), 初始展开: true },
    { 标题: '三', 内容: 内容('丙'), 禁用: true },
  ];
  expect(new 手风琴({ 项列表, 允许多项展开: true }).获得展开索引()).toEqual([0, 1]);
  const [组件, 听到] = await 放上(new 手风琴({ 项列表 }), ['切换']);
  // Two items ask to start open, but without 允许多项展开 only the first of them does.
  expect(组件.获得展开索引()).toEqual([0]);
  const 按钮们 = [...组件.shadow.querySelectorAll('button')];
  按钮们[1]?.click();
  按钮们[2]?.click();
  组件.设置展开(1, true);
  组件.设置展开(9, true);
  // Only the click on the second item is reported. The disabled item, the call for an item already
  // open and the out-of-range index 9 add nothing.
  expect(听到).toEqual([['切换', { 索引: 1, 展开: true }]]);
  expect(按钮们.map((项) => 项.getAttribute('aria-expanded'))).toEqual(['false', 'true', 'false']);
  expect([...组件.shadow.querySelectorAll('[role=region]')].map((项) => 项.checkVisibility())).toEqual([
    false,
    true,
    false,
  ]);
});

test('提醒：警告要立刻读出来；关闭后重新渲染也不再出现', async () => {
  const [组件, 听到] = await 放上(new 警告提示组件({ 内容: '小心', 类型: '警告', 可关闭: true }), ['关闭']);
  expect(组件.getAttribute('role')).toBe('alert');
  await userEvent.click(组件.shadow.querySelector('tovk-button-text')?.shadowRoot?.querySelector('button') as Element);
  await 组件.刷新();
  expect([组件.checkVisibility(), 听到.length]).toEqual([false, 1]);
});

// With true the drawer starts inside main and must still be there after closing. With false the
// test never attaches it, so opening has to.
test.each([true, false])('抽屉在页面里（%s）：只打开一次；还在离场就能再打开', async (在页面里) => {
  const 组件 = new 抽屉();
  const 听到: string[] = [];
  for (const 事件 of ['打开', '关闭']) 组件.addEventListener(事件, () => 听到.push(事件));
  const 家 = 创建元素('main', { children: 创建元素('button', { children: '开' }) });
  document.body.append(家);
  if (在页面里) 家.append(组件);
  组件.设置内容(创建元素('button', { children: '里面' }));
  家.querySelector('button')?.focus();

  组件.打开();
  组件.打开();
  await expect.poll(() => 包含元素(组件, 获得当前焦点())).toBe(true);
  expect(组件.是否打开()).toBe(true);
  await userEvent.click(组件.shadow.querySelector('section button') as Element);
  // The promise is held rather than awaited, so the next lines run during the exit; the state
  // already reads closed.
  const 离场 = 组件.关闭();
  expect(组件.是否打开()).toBe(false);
  组件.打开(); // 离场动画还在放
  expect(听到).toEqual(['打开', '关闭', '打开']);
  // The first close still settles after the reopening, and its ending must not hide the drawer.
  await 离场;
  expect(组件.checkVisibility()).toBe(true);
  const [遮罩, 面板] = [...组件.shadow.querySelectorAll(':host > div, section')] as [Element, Element];
  // Opacity and position are only final once the running animations finish.
  await Promise.all([遮罩, 面板].flatMap((项) => 项.getAnimations().map((动画) => 动画.finished)));
  expect([getComputedStyle(遮罩).opacity, Math.round(面板.getBoundingClientRect().right)]).toEqual(['1', innerWidth]);
  await 组件.关闭();
  expect(获得当前焦点()?.textContent).toBe('开');
  expect([组件.checkVisibility(), 家.contains(组件), 浮层管理器.是否有浮层()]).toEqual([false, 在页面里, false]);
  // Closing a closed drawer still resolves, but fires no second event.
  await 组件.关闭();
  expect(听到).toEqual(['打开', '关闭', '打开', '关闭']);
});

test('抽屉关不掉时没有关闭按钮，也不理 Escape；随页面离开时放开页面', async () => {
  const [组件, 听到] = await 放上(new 抽屉({ 可关闭: false }), ['关闭']);
  组件.打开();
  await userEvent.keyboard('{Escape}');
  expect([组件.是否打开(), 组件.shadow.querySelector('tovk-button-text')]).toEqual([true, null]);
  组件.remove();
  // Removal closes the drawer and frees its overlay without a 关闭 event.
  expect([组件.是否打开(), 浮层管理器.是否有浮层(), 听到]).toEqual([false, false, []]);
});

test('标签页：按地址栏打开，用键盘换页，只改自己的查询参数', async () => {
  history.replaceState({ 导航: 1 }, '', '?x=1&tab=form#尾');
  const 条数 = history.length;
  const [组件, 听到] = await 放上(new 横向tab组件({ 路由键: 'tab' }), ['切换']);
  // The third tab has no 标识, so its index stands in for it, giving tab=2 in the address below.
  for (const [标签, 标识] of [['基础', 'base'], ['表单', 'form'], ['扩展']] as [string, string?][]) {
    组件.添加标签页({ 标签, 标识 }, 内容(标签));
  }
  const 看得见的 = () =>
    [...组件.shadow.querySelectorAll('[role=tabpanel]')]
      .filter((项) => 项.checkVisibility())
      .map((项) => 项.textContent);
  expect(看得见的()).toEqual(['表单']);

  组件.shadow.querySelector<HTMLElement>('[aria-selected=true]')?.focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(看得见的()).toEqual(['扩展']);
  // The other parameter, the hash, the history state and the entry count all stay unchanged, so
  // switching tabs replaces the current entry.
  expect([location.search, decodeURI(location.hash), history.state, history.length]).toEqual([
    '?x=1&tab=2',
    '#尾',
    { 导航: 1 },
    条数,
  ]);
  // Starting from index 2, the right arrow wraps to 0, the left arrow wraps back to 2 and Home
  // goes to 0. The second Home changes nothing and reports nothing.
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}{Home}{Home}');
  expect(听到.map((项) => (项 as [string, { 当前索引: number }])[1].当前索引)).toEqual([2, 0, 2, 0]);
  expect(获得当前焦点()?.textContent).toBe('基础');
});

// Without a 标识 the value is read as an index from 0: 1 opens the second tab, 2x counts as 2, and 7
// is out of range and falls back to the first.
test.each([
  ['7', '甲'],
  ['1', '乙'],
  ['2x', '丙'],
])('没有标识的标签页：?tab=%s 打开%s', async (值, 应为) => {
  history.replaceState(null, '', `?tab=${值}`);
  const 组件 = new 横向tab组件({ 路由键: 'tab' });
  for (const 标签 of ['甲', '乙', '丙']) 组件.添加标签页({ 标签 }, 内容(标签));
  // Here the tabs are added before mounting, in the test above after it; the address decides the
  // open tab either way.
  await 放上(组件);
  expect(组件.shadow.querySelector('[aria-selected=true]')?.textContent).toBe(应为);
});
