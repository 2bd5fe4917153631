/*
 * Runs layers, back handling, entrances and press feedback in a real browser. The cases
 * concentrate on timing: closing twice, being ended during registration, coming back before a
 * delayed pause, and pages that vanish while a question is open. Reduced motion is often mocked to
 * make closing synchronous, so results can be checked without waiting. Layers and the navigation
 * hook are module state, which is why they are reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { 说着的话 } from '../../../../tests/notices';
import { 创建元素 } from '../../../toolkit/base';
import { 保存已选语言 } from '../../../toolkit/contracts/language';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 打开表单底部弹层 } from '../kit/sheets/form-sheet';
import { 先接返回, 有人接返回 } from './back-first';
import { 播放入场动画 } from './entrance';
import { 关闭交互层, 打开交互层, 结束全部交互层 } from './interaction-layer';
import { 交互层列表, 交互层接口, type 交互层钩子 } from './layer-records';
import { 按钮按压反馈, 结束按压反馈 } from './press-feedback';

const 根 = document.body;
const 减弱动效 = () => vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList);
/**
 * With both calls doing nothing, the shield never reaches the top layer and must cover the panel
 * by z-index alone.
 */
const 不认识弹出层 = () => {
  vi.spyOn(HTMLElement.prototype, 'popover', 'set').mockReturnValue(undefined);
  vi.spyOn(HTMLElement.prototype, 'showPopover').mockReturnValue(undefined);
};

beforeEach(() => 保存已选语言('zh-CN'));
afterEach(() => {
  vi.useRealTimers();
  // Ends layers while the test's navigation is still connected; a layer left in the shared list
  // would carry over into the next test.
  结束全部交互层();
  交互层接口.导航登记 = null;
  根.replaceChildren();
  vi.restoreAllMocks();
});

test('同一层只开一次；关了两次，两个后续都做；再打开时名字还在，不带着离开的样子', async () => {
  const 面板 = 创建元素('p', { children: '内容' });
  const 层 = 创建元素('div', { role: 'dialog', ariaLabel: '日记', children: 面板 });
  for (let 次 = 0; 次 < 2; 次 += 1) 打开交互层(根, 层, 面板, 'sheet');
  expect(根.querySelectorAll('dialog')).toHaveLength(1);
  // The second close finds the layer already leaving and only adds its callback, yet both promises
  // resolve when it ends.
  await Promise.all([1, 2].map(() => new Promise<void>((关了) => 关闭交互层(层, false, 关了))));
  expect(根.querySelector('dialog')).toBeNull();
  // From here on no entrance runs, so any leftover fade or shift from leaving would show in the
  // computed style.
  减弱动效();
  打开交互层(根, 层, 面板, 'sheet');
  expect([getComputedStyle(层).opacity, getComputedStyle(面板).transform]).toEqual(['1', 'none']);
  // The first opening moved the name from the layer to its wrapper. The removed wrapper is still
  // the layer's parent, so reopening finds it with the name intact.
  expect(根.querySelector('dialog')?.ariaLabel).toBe('日记');
});

test.each([
  ['sheet', false],
  ['detail', false],
  ['confirm', false],
  ['fade', true],
] as const)('减弱动效时关掉 %s，还在淡出：%s', (形式, 还在) => {
  减弱动效();
  const 层 = 创建元素('div');
  打开交互层(根, 层, 层, 形式);
  关闭交互层(层);
  // Only fade still has an animation to wait for under reduced motion; the other forms are gone as
  // soon as the close call returns.
  expect(层.isConnected).toBe(还在);
});

test.each([
  ['平常', () => undefined],
  ['减弱动效', 减弱动效],
  ['不认识弹出层的网页视图', 不认识弹出层],
])('连点的第二下点不到刚打开的面板，之后才点得到：%s', async (_名, 准备) => {
  准备();
  const 层 = 创建元素('div', { style: { position: 'fixed', inset: '0', zIndex: 'var(--层级-弹层)' } });
  打开交互层(根, 层, 创建元素('p'), 'sheet');
  // The shield is hit first; polling then waits until its timer removes it.
  expect(document.elementFromPoint(9, 9)).not.toBe(层);
  await expect.poll(() => document.elementFromPoint(9, 9)).toBe(层);
});

test('刚登记就被导航收掉的层，打开的人不出错', () => {
  减弱动效();
  交互层接口.导航登记 = (_层, 钩子) => {
    // Called before the handle exists, so the record has no navigation yet when it ends.
    钩子.结束();
    return { 返回() {}, 关闭: () => true };
  };
  const 层 = 创建元素('div');
  打开交互层(根, 层, 层, 'sheet');
  expect(根.querySelector('dialog')).toBeNull();
});

test.each([
  ['从没关过', false],
  ['压在下面时没关成', true],
])('主人不理会的层，导航结束它的时候也一定走：%s', (_名, 关过) => {
  减弱动效();
  let 钩子!: 交互层钩子;
  // In the second case the first close is refused, which must keep its callback queued. Once the
  // refusal is lifted, ending the layer runs that callback exactly once.
  let 压着 = 关过;
  交互层接口.导航登记 = (_层, 给的) => {
    钩子 = 给的;
    return { 返回() {}, 关闭: () => !压着 };
  };
  const [层, 关闭后] = [创建元素('div'), vi.fn()];
  // This owner ignores the request to close, so only the forced close after it can remove the
  // layer.
  打开交互层(根, 层, 层, 'detail', () => undefined);
  if (关过) 关闭交互层(层, false, 关闭后);
  expect(层.isConnected).toBe(true);
  压着 = false;
  钩子.结束();
  expect([根.querySelector('dialog'), 关闭后.mock.calls.length]).toEqual([null, Number(关过)]);
});

test('连按两下返回：第一下关上面的层，它还在离开，第二下就轮到下面的步骤', () => {
  const 退一步 = vi.fn(() => true);
  const 不再接 = 先接返回(退一步);
  const 层 = 创建元素('div');
  打开交互层(根, 层, 层, 'detail');
  // The open layer keeps the handler from being called at all. Once closing starts, the layer is
  // still connected but no longer counts.
  expect([有人接返回(), 退一步.mock.calls.length]).toEqual([false, 0]);
  关闭交互层(层);
  expect([层.isConnected, 有人接返回()]).toEqual([true, true]);
  不再接();
});

test('说了晚一点收起的层，在那之前回来就一直开着', () => {
  vi.useFakeTimers();
  let 钩子!: 交互层钩子;
  交互层接口.导航登记 = (_层, 给的) => {
    钩子 = 给的;
    return { 返回() {}, 关闭: () => true };
  };
  // The layer is itself a dialog, so it is not wrapped and its open property shows the state
  // directly.
  const 层 = 创建元素('dialog', { 'data-pause-delay-ms': '320' });
  打开交互层(根, 层, 层, 'detail');
  const 过了 = (动作: '暂停' | '激活', 毫秒: number) => {
    钩子[动作]();
    vi.advanceTimersByTime(毫秒);
    return 层.open;
  };
  // 319 ms is one short of the delay, so it is still open; returning clears the timer, and 500 ms
  // more change nothing. A full 320 ms closes it, and returning opens it again.
  expect([过了('暂停', 319), 过了('激活', 500), 过了('暂停', 320), 过了('激活', 0)]).toEqual([true, true, false, true]);
});

// The first two pages cannot show a question at all. In the third, opening another layer sweeps up
// the detached one; in the fourth, the dialog's close event drops it.
test.each<[string, (页面: HTMLElement) => Promise<boolean>]>([
  ['已经不在了', (页面) => 问(页面, () => 页面.remove())],
  ['藏着', (页面) => 问(页面, () => 页面.toggleAttribute('hidden'))],
  ['问到一半不在了', (页面) => 问(页面, undefined, () => [页面.remove(), 打开交互层(根, 创建元素('p'), 根, 'fade')])],
  ['的对话框被别人关了', (页面) => 问(页面, undefined, () => 页面.querySelector('dialog')?.close())],
])('提问的页面%s：答“否”，不让人等下去', async (_名, 做) => {
  expect(await 做(根.appendChild(创建元素('div')))).toBe(false);
});

function 问(页面: HTMLElement, 之前?: () => unknown, 之后?: () => unknown): Promise<boolean> {
  之前?.();
  const 回答 = 显示应用确认框(页面, '删除？', '');
  之后?.();
  return 回答;
}

test('严肃的确认框点外面不算回答，Escape 算“否”', async () => {
  const 回答 = 显示应用确认框(根, '删除？', '删了就没有了', undefined, undefined, true);
  expect([...根.querySelectorAll('button')].map((项) => 项.textContent)).toEqual(['再想想', '确定']);
  // Clicking the layer itself stands for clicking beside the content.
  交互层列表[0]?.层.click();
  expect(交互层列表[0]?.正在关闭).toBe(false);
  await userEvent.keyboard('{Escape}');
  expect([await 回答, 根.querySelector('dialog')]).toEqual([false, null]);
});

test.each([
  [new Error('名字太长'), '名字太长'],
  ['不是错误', '操作失败，请稍后重试。'],
])('提交失败（%s）：表单留着，说明原因，焦点回到按钮上', async (错误, 提示) => {
  // The rejection value differs per case: an Error shows its own message, anything else the
  // general one.
  打开表单底部弹层(根, '改名', '', 创建元素('input'), () => Promise.reject(错误));
  const 保存 = page.getByRole('button', { name: '保存' });
  await 保存.click();
  await expect.element(保存).toHaveFocus();
  expect([说着的话(), 交互层列表[0]?.正在关闭]).toEqual([提示, false]);
});

// In the first case the card starts at 120, six options follow 45 ms apart up to 390, the last
// three share 390, and the button adds 50. Expected delays are listed in document order, not
// playing order.
test.each<[string, string, number[]]>([
  [
    '九个选项，第六个以后一起进',
    `<div data-flow-content><div><div>${'<p role="radio"></p>'.repeat(9)}</div><div><button></button></div></div></div>`,
    [120, 165, 210, 255, 300, 345, 390, 390, 390, 390, 440],
  ],
  [
    '有标记就只动标记的，按级别先后',
    '<div data-flow-content><div><p data-enter="6"></p><p data-enter="4"></p><p data-enter="1"></p></div></div>',
    [280, 230, 170],
  ],
])('入场：%s', (_名, 内容, 延迟们) => {
  根.innerHTML = 内容;
  void 播放入场动画(根);
  const 动画们 = [...根.querySelectorAll('*')].flatMap((项) => 项.getAnimations());
  expect(动画们.map(({ effect }) => effect?.getTiming().delay)).toEqual(延迟们);
});

test.each([
  ['', true],
  ['width: 95px', false],
  ['border-radius: 4px', false],
  ['background: none', false],
  ['background: none; border: 1px solid', true],
])('药丸按钮（%s）按得下去：%s', (改动, 按得下) => {
  // Each change crosses one limit: 95 px is under the 96 px width, a 4 px radius is under 40% of
  // 50 px, and without a background a visible border is required.
  根.innerHTML = `<button style="width: 100px; height: 50px; border: 0; border-radius: 25px; background: red; ${改动}"></button>`;
  const 按钮 = 根.firstElementChild as HTMLElement;
  按钮.onpointerdown = 按钮按压反馈;
  按钮.dispatchEvent(new PointerEvent('pointerdown'));
  expect(按钮.getAnimations().length).toBe(按得下 ? 1 : 0);
  结束按压反馈();
  // Finishing the rebound must leave no transform behind.
  for (const 动画 of 按钮.getAnimations()) 动画.finish();
  expect(getComputedStyle(按钮).transform).toBe('none');
});
