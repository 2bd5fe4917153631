/*
 * Browser tests for the notice stage: staying visible and clickable above dialogs, the limit on
 * notices, timing and the place at the bottom. 说 puts up a notice and keeps its handle in 留着.
 * After each test those handles are closed and the steps collected in 收拾 undo changes to the page.
 * The stage element itself stays from one test to the next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 露着 } from '../../../tests/notices';
import { 按住 } from '../../../tests/pointer';
import { 创建元素 } from '../base';
import { 浮层管理器 } from './manager';
import { 登记模态对话框, 通知模态对话框关闭 } from './modal-registry';
import { 上台, type 提示位置, 提示停在上面, type 提示句柄, 摆底部, 收走能按的 } from './stage';

/**
 * Read while this module loads, after its imports have run and before a test puts anything up.
 */
const 引用以后 = document.querySelector('[data-notices]');
const 留着: 提示句柄[] = [];

type 更多 = { 停留?: number; 要紧?: boolean };

/** 没有可点的，手指就该穿过去。 */
function 说(文字: string, 位置: 提示位置 = 'top', { 停留 = 60_000, ...更多 }: 更多 = {}, onclick?: () => void) {
  // The default stay of 60 seconds keeps a notice from expiring in the middle of a test that is
  // about something else.
  const 样子 = { margin: '0', padding: '12px 40px', background: 'white', pointerEvents: onclick ? 'auto' : 'none' };
  // The stage tells clickable notices by the button element, so the tag matters here as much as
  // the handler.
  const 元素 = 创建元素(onclick ? 'button' : 'p', {
    'data-said': '',
    style: 样子,
    onclick: onclick ?? null,
    children: 文字,
  });
  留着.push(上台(元素, { 文字, 位置, 停留, ...更多 }));
  return 元素;
}

const 台上的 = () => [...document.querySelectorAll<HTMLElement>('[data-notices] [data-said]')];
const 话们 = () => 台上的().map(({ textContent }) => textContent);

/** 盖住整个屏幕，里面什么都比它高。 */
function 打开对话框(形式 = 'detail'): () => void {
  const 里面 = 创建元素('div', { style: { position: 'fixed', inset: '0', zIndex: '300', background: 'pink' } });
  const 对话框 = 创建元素('dialog', { 'data-interaction': 形式, children: 里面 });
  document.body.append(对话框);
  对话框.showModal();
  // Must follow showModal, because the stage looks for the topmost dialog that is open when the
  // event fires.
  登记模态对话框(对话框);
  return () => {
    对话框.remove();
    通知模态对话框关闭();
  };
}

function 没有顶层(): void {
  for (const 名 of ['showPopover', 'hidePopover'] as const) {
    // The descriptor is kept so that the cleanup can put the method back exactly as it was.
    const 原来的 = Object.getOwnPropertyDescriptor(HTMLElement.prototype, 名);
    Reflect.deleteProperty(HTMLElement.prototype, 名);
    收拾.push(() => Object.defineProperty(HTMLElement.prototype, 名, 原来的 ?? {}));
  }
  const 台 = document.querySelector('[data-notices]');
  台?.removeAttribute('popover');
  收拾.push(() => 台?.setAttribute('popover', 'manual'));
}
const 收拾: (() => void)[] = [];

afterEach(async () => {
  // Real time has to return first: closing relies on setTimeout, and the poll below has to wait in
  // real time.
  vi.useRealTimers();
  vi.restoreAllMocks();
  for (const 句柄 of 留着.splice(0)) 句柄.关闭();
  await expect.poll(话们).toEqual([]);
  // Runs after the notices are gone, so they leave under the conditions of the test.
  for (const 一样 of 收拾.splice(0)) 一样();
  // Makes the stage show itself again, now that the popover methods and the attribute are back.
  通知模态对话框关闭();
});

test('只是引用它，不动页面', () => expect(引用以后).toBe(null));

test.each([
  ['新的网页视图', () => undefined],
  ['没有顶层的网页视图', 没有顶层],
])('%s：打开一层之前和之后说的，都看得见，按得到；那一层关了也还在', async (_名, 准备) => {
  准备();
  const 按了 = vi.fn();
  for (const [文字, 位置] of [
    ['一', '顶边'],
    ['二', 'top'],
    ['三', 'bottom'],
  ] as const)
    说(文字, 位置);
  // The first three notices were there before the dialog; the next three are said while it is
  // open.
  const 关上 = 打开对话框();
  const 都露着 = () => 台上的().map((元素) => 露着(元素));
  await expect.poll(都露着).toEqual([true, true, true]);
  for (const 句柄 of 留着.splice(0)) 句柄.关闭();
  await expect.poll(话们).toEqual([]);

  // Index 1 picks 五, the one with a click handler.
  const 能按的 = [说('四', '顶边'), 说('五', 'top', {}, 按了), 说('六', 'bottom')][1];
  await expect.poll(都露着).toEqual([true, true, true]);
  await userEvent.click(能按的 as HTMLElement);
  关上();
  await expect.poll(都露着).toEqual([true, true, true]);
  expect([话们(), 按了.mock.calls.length]).toEqual([['四', '五', '六'], 1]);
});

test('没有可按的，手指按到底下的东西；焦点也不动', async () => {
  const 底下 = 创建元素('button', { style: { position: 'fixed', inset: '0' } });
  document.body.append(底下);
  底下.focus();
  // The point lies 20 px inside the notice, yet the hit test must return the button underneath.
  const { x, y } = 说('一句话').getBoundingClientRect();
  expect([document.elementFromPoint(x + 20, y + 20), document.activeElement]).toEqual([底下, 底下]);
  底下.remove();
});

test.each(['手指', '鼠标'] as const)('对话框开着，用%s按上面的提示：提示照办，对话框不关', async (用) => {
  const 按了 = vi.fn();
  const 内容元素 = 创建元素('input', { style: { position: 'fixed', bottom: '0' } });
  const 根元素 = 创建元素('div', { style: { position: 'fixed', inset: '0' }, children: 内容元素 });
  // A press on the backdrop would close this layer, so a root that is still connected shows that
  // neither press counted as one.
  const 层 = 浮层管理器.打开({ 根元素, 内容元素, 模态: true, 外部关闭: '仅遮罩' });
  for (const 提示 of [说('重试', 'top', {}, 按了), 说('一句话')]) await (await 按住(提示, 用)).松开();
  await expect.poll(() => 按了.mock.calls.length).toBe(1);
  expect(根元素.isConnected).toBe(true);
  await 层.关闭();
});

test('挨着排，最多三条；同一句再说一遍只有一条；丢了东西的那句，后来的挤不走', () => {
  说('丢了一餐', '顶边', { 要紧: true });
  // The urgent notice shares the top limit of three. The second 二 replaces the first, then 三 makes
  // four, and 一 goes because the urgent one cannot.
  for (const 文字 of ['一', '二', '二', '三']) 说(文字, 'top');
  // The bottom has a limit of its own, so 丁 pushes out 甲 and nothing at the top.
  for (const 文字 of ['甲', '乙', '丙', '丁']) 说(文字, 'bottom');
  expect(话们()).toEqual(['丢了一餐', '二', '三', '乙', '丙', '丁']);
  const 框们 = 台上的().map((元素) => 元素.getBoundingClientRect());
  // A box that overlaps itself and no other in height proves that the notices do not cover one
  // another.
  for (const 一个 of 框们)
    expect(框们.filter(({ top, bottom }) => top < 一个.bottom && bottom > 一个.top)).toEqual([一个]);
  // With three urgent notices nothing is left to push out but the older plain ones, so 好了 makes a
  // fourth.
  for (const 文字 of ['丢了照片', '丢了勾']) 说(文字, '顶边', { 要紧: true });
  说('好了', '顶边');
  expect(话们().slice(0, 4)).toEqual(['丢了一餐', '丢了照片', '丢了勾', '好了']);
});

test('没人看着就不算时间：手机锁着时说的，回来从头说，够他读完', async () => {
  vi.useFakeTimers();
  const 藏着 = vi.spyOn(document, 'hidden', 'get');
  const 切换 = (藏: boolean) => {
    藏着.mockReturnValue(藏);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  说('好了', '顶边', { 停留: 1500 });
  // 500 ms of the 1500 are left when the page is hidden; they are dropped, not saved.
  await vi.advanceTimersByTimeAsync(1000);
  切换(true);
  // Said while hidden, so no timer starts yet.
  说('有 1 条离线记录的饮食没能保存，已被服务器拒绝。', '顶边', { 停留: 1500, 要紧: true });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(话们()).toHaveLength(2);
  切换(false);
  // 好了 has begun its full 1500 ms again and is still there after 1400.
  await vi.advanceTimersByTimeAsync(1400);
  expect(话们()).toHaveLength(2);
  // The long sentence has 25 characters, 3 of them in the Latin range, so it stays 3500 + 150 × 23
  // = 6950 ms. It is there after 5400 ms and gone after 9400.
  await vi.advanceTimersByTimeAsync(4000);
  expect(话们()).toEqual(['有 1 条离线记录的饮食没能保存，已被服务器拒绝。']);
  await vi.advanceTimersByTimeAsync(4000);
  expect(话们()).toEqual([]);
});

test('原位的模态层（抽屉）开着时，也按得到', async () => {
  const 按了 = vi.fn();
  const 抽屉 = 创建元素('div', { style: { inset: '0', width: '100%', height: '100%' }, children: '抽屉' });
  document.body.append(抽屉);
  // Said before the layer opens, so the stage has to rise above something newer than itself.
  const 能按的 = 说('先来的', 'top', {}, 按了);
  const 句柄 = 浮层管理器.打开({ 根元素: 抽屉, 内容元素: 抽屉, 模态: true, 挂载方式: '原位弹出层' });
  await userEvent.click(能按的);
  expect(按了).toHaveBeenCalledTimes(1);
  await 句柄.关闭();
  抽屉.remove();
});

test.each([
  ['sheet', 'hidden'],
  ['confirm', 'hidden'],
  ['fade', 'hidden'],
  ['detail', 'visible'],
])('一直留着的，在 %s 形式的对话框上面是 %s，对话框开着时才出现的也一样', (形式, 应为) => {
  说('先', 'bottom', { 停留: 0 });
  const 关上 = 打开对话框(形式);
  // Hiding must also reach a notice that arrives later, with no dialog event to trigger it.
  说('后', 'bottom', { 停留: 0 });
  const 显隐 = () => 台上的().map((项) => getComputedStyle(项).visibility);
  expect(显隐()).toEqual([应为, 应为]);
  关上();
  expect(显隐()).toEqual(['visible', 'visible']);
});

test('面板开着：底部的“撤销”站到顶上，不盖住面板底下的按钮；关上了回到原处', () => {
  // It has a stay time, so it moves instead of being hidden.
  const 撤销 = 说('用完了', 'bottom', {}, () => undefined);
  const 在下半屏 = () => 撤销.getBoundingClientRect().top > innerHeight / 2;
  const 关上 = 打开对话框('sheet');
  expect(在下半屏()).toBe(false);
  关上();
  expect(在下半屏()).toBe(true);
});

test('底部的停在底栏和键盘上面；底栏藏起来，或者给别的层盖住，就不管它了；会滚的页面让出它的高度', async () => {
  const 底栏 = 提示停在上面(创建元素('footer', { style: { position: 'fixed', inset: 'auto 0 0', height: '188px' } }));
  document.body.append(底栏);
  const 提示 = 说('没有网络', 'bottom', { 停留: 0 });
  const 离底 = () => Math.round(innerHeight - 提示.getBoundingClientRect().bottom);
  // The bar is 188 px high and the gap above it 12, which makes 200.
  await expect.poll(离底).toBe(200);
  底栏.style.display = 'none';
  // With no bar showing, the bare margin of 16 is left.
  await expect.poll(离底).toBe(16);
  底栏.style.display = '';
  await expect.poll(离底).toBe(200);
  const 关上 = 打开对话框();
  // The bar lies outside the dialog and no longer counts.
  expect(离底()).toBe(16);
  document.documentElement.style.setProperty('--软键盘高度', '300px');
  // 300 for the keyboard plus the margin of 16.
  expect(离底()).toBe(316);
  关上();
  // 底栏自己让开了键盘。
  底栏.style.bottom = '300px';
  // Moving the bar does not change its size, so the observer stays silent and the placement is
  // asked for directly. The bar's top is now 488 px above the screen bottom, and 12 more make 500.
  摆底部();
  expect(离底()).toBe(500);
  document.documentElement.style.removeProperty('--软键盘高度');
  底栏.remove();
  await expect.poll(离底).toBe(16);
  const 让出 = () => Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--常驻提示到'));
  // One lasting notice reserves 20 + 52 = 72 px.
  expect(让出()).toBeGreaterThan(50);
  留着.splice(0)[0]?.关闭();
  await expect.poll(让出).toBe(0);
});

test('连点“关闭”，第二下不漏给底下的东西；换了人，能按的都走，也按不动', async () => {
  const [底下, 按了] = [vi.fn(), vi.fn()];
  const 垫着 = 创建元素('button', { style: { position: 'fixed', inset: '0' }, onclick: 底下 });
  document.body.append(垫着);
  收拾.push(() => 垫着.remove());
  const 提示 = 说('用完了', 'top', {}, () => 留着.splice(0)[0]?.关闭());
  const { x, y } = 提示.getBoundingClientRect();
  // The fade of 140 ms and the further 260 keep the notice in place for 400 ms, so the click after
  // 250 still lands on it.
  for (const 等 of [0, 250]) {
    await new Promise((过) => setTimeout(过, 等));
    (document.elementFromPoint(x + 20, y + 20) as HTMLElement).click();
  }
  await expect.poll(话们).toEqual([]);
  expect(底下).not.toHaveBeenCalled();

  说('没存上', 'top', {}, 按了);
  说('好了');
  收走能按的();
  // 没存上 is still in the page while it fades, but its handler must not run.
  台上的()[0]?.click();
  await expect.poll(话们).toEqual(['好了']);
  expect(按了).not.toHaveBeenCalled();
});

test('焦点在“撤销”上：不走，也不给后来的挤走；焦点走了才走', async () => {
  vi.useFakeTimers();
  说('用完了', 'top', { 停留: 2000 }, () => undefined).focus();
  // With 三 there are four at the top; the focused one is spared, so 一 goes.
  for (const 文字 of ['一', '二', '三']) 说(文字);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(话们()).toEqual(['用完了', '二', '三']);
  // The timer kept starting over while focus was inside, so the notice leaves within the next two
  // seconds or so.
  (document.activeElement as HTMLElement).blur();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(话们()).toEqual(['二', '三']);
});
