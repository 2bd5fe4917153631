/*
 * Browser tests for the shell's notices, progress bar, forced bottom layer, mascot card, control
 * snapshot and wheel picker. The router is mocked so that document.body serves as the page's root,
 * and real timers, the forced layer and an empty body are restored after each test. Several
 * expectations rest on real layout, such as 36 px wheel rows and a viewport 844 px high.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { 说着的话 } from '../../../../tests/notices';
import { 创建元素 } from '../../../toolkit/base';
import { 显示吐司 } from '../../../toolkit/overlay/toast';
import { 显示强制底层, 移除强制底层 } from '../frame/forced-layer';
import { 关闭交互层, 打开交互层 } from '../layers/interaction-layer';
import { 重置会话数据 } from '../session/signals';
import { 记录控件颜色快照 } from './control-snapshot';
import { 调整流程角色卡 } from './mascot-card';
import { 创建四段进度条 } from './progress';
import { 显示顶部行动提示 } from './toasts/action-toast';
import { 显示短提示 } from './toasts/short-toast';
import { 创建滚轮选择器 } from './wheel-picker';

vi.mock('../navigation/router', () => ({ 获得路由影子: () => document.body }));

const 下一帧 = () => new Promise(requestAnimationFrame);

afterEach(() => {
  vi.useRealTimers();
  移除强制底层();
  document.body.replaceChildren();
});

test('换了人：前一个人的“撤销”“再存一次”不留给后来的人', async () => {
  const 点击 = vi.fn();
  显示短提示('好了');
  显示顶部行动提示({ 文字: '没撤销成', 停留毫秒: 9000, 点击 });
  显示吐司('没存上', { 操作: { 文字: '再存一次', 点击 } });
  重置会话数据();
  // Presses whatever buttons are still shown after the reset; the spy must stay silent whether a
  // button is gone or merely dead.
  for (const 按钮 of document.querySelectorAll<HTMLElement>('[data-notices] button')) 按钮.click();
  await expect.poll(说着的话).toBe('好了');
  expect(点击).not.toHaveBeenCalled();
});

test('进度条只动变了的那几段，第一条不动', async () => {
  const 动画 = vi.spyOn(Element.prototype, 'animate');
  const 画 = async (阶段: number) => {
    const 条 = 创建四段进度条(阶段);
    document.body.replaceChildren(条);
    // The bar starts its animations in a frame callback requested earlier than this one, so they
    // have begun when the wait ends.
    await 下一帧();
    // The spy keeps the element of each animate call. It is not cleared between draws, but each
    // draw makes new elements, so older calls cannot match.
    return [...条.children].map((段) => 动画.mock.contexts.some((项) => 段.contains(项 as Node)));
  };
  // Going from 2 to 3 fills the third segment; going from 3 to 1 empties the second and third. The
  // first draw has no earlier stage to move from.
  expect([await 画(2), await 画(3), await 画(1)]).toEqual([
    [false, false, false, false],
    [false, false, true, false],
    [false, true, true, false],
  ]);
});

test('强制底层：Escape 关不掉，后开的流程层点得到', async () => {
  显示强制底层();
  for (let 次 = 0; 次 < 3; 次 += 1) await userEvent.keyboard('{Escape}');
  const 层: HTMLElement = 创建元素('button', { onclick: () => 关闭交互层(层, true), children: '下一步' });
  打开交互层(document.body, 层, 层, 'fade');
  await page.getByText('下一步').click();
  expect([...document.querySelectorAll('dialog[open]')].map((项) => 项.className)).toEqual(['强制底层']);
});

test('强制底层显示两次只有一层，从第一次算起二十秒后自己走', () => {
  vi.useFakeTimers();
  // The second call comes at 15 seconds, and 5 more reach 20 from the first, so it must not
  // restart the countdown.
  const 层数们 = [15_000, 5000].map((毫秒) => {
    显示强制底层();
    vi.advanceTimersByTime(毫秒);
    return document.querySelectorAll('dialog').length;
  });
  expect(层数们).toEqual([1, 0]);
});

test('矮的角色卡在图片到来之前也给它留着地方', () => {
  const 头 = 创建元素('div');
  调整流程角色卡({ 头, 图: 创建元素('img'), 气泡: 创建元素('p') }, false);
  // 844 × 0.36 × 0.4 is about 121.5 px of picture height; times 0.85 and plus 14, the padding is
  // about 117.3 px.
  expect(Number.parseFloat(头.style.paddingLeft)).toBeCloseTo(14 + 844 * 0.36 * 0.4 * 0.85, 1);
});

test('同名的控件在快照里各有各的键', () => {
  document.body.innerHTML = '<button> 下一步</button><label>选</label><p role="radio">下一步</p>';
  expect([...记录控件颜色快照(document.body).keys()]).toEqual(['下一步#1', '选#1', '下一步#2']);
});

async function 挂上滚轮(值: string) {
  const 选过: string[] = [];
  const 选项 = Array.from({ length: 100 }, (_, 位置) => String(100 + 位置));
  const 滚轮 = 创建滚轮选择器({ 名称: '身高', 选项, 值, 当选择: (文字) => 选过.push(文字) });
  // 建好时还没有尺寸。
  await 下一帧();
  document.body.append(滚轮.元素);
  const 正中的 = () => {
    const { x, y, width, height } = 滚轮.元素.getBoundingClientRect();
    return document.elementFromPoint(x + width / 2, y + height / 2)?.textContent;
  };
  await expect.poll(正中的).toBe(滚轮.取值());
  return { 滚轮, 选过, 正中的 };
}

test('滚轮飞快地滚：每换一行说一次，停下时的值就是正中的那一行', async () => {
  const { 滚轮, 选过, 正中的 } = await 挂上滚轮('120');
  expect([滚轮.取值(), 选过]).toEqual(['120', []]);
  // Row 20 shows 120. Fifty rows further is row 70, showing 170, and the extra 10 px must be
  // snapped away.
  滚轮.元素.scrollBy({ top: 50 * 36 + 10, behavior: 'smooth' });
  await expect.poll(() => 滚轮.元素.scrollTop).toBe(70 * 36);
  await 下一帧();
  expect([滚轮.取值(), 正中的(), 滚轮.元素.ariaValueNow, 选过.at(-1)]).toEqual(['170', '170', '170', '170']);
  // Equality with a sorted set proves that no value was reported twice or out of order; string
  // sorting suffices because all values have three digits.
  expect(选过).toEqual([...new Set(选过)].sort());
});

test('滚轮不认识的值从头开始；连按几下方向键就走几行，到头就停', async () => {
  const { 滚轮 } = await 挂上滚轮('没有');
  // An unknown value starts at 100, the first ArrowDown cannot go lower, and three ArrowUps reach
  // 103.
  for (const key of ['ArrowDown', 'ArrowUp', 'ArrowUp', 'ArrowUp']) {
    滚轮.元素.dispatchEvent(new KeyboardEvent('keydown', { key }));
  }
  await expect.poll(滚轮.取值).toBe('103');
});
