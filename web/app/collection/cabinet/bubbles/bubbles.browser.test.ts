/*
 * Checks the bubbles in a real browser layout with fake timers and seeded random numbers: enlarged
 * text must fit its cloud, and moving heads must not be covered. Motion is reduced, so a bubble
 * jumps straight to its target and each measured position can be checked at once.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../../toolkit/base';
import { 种子随机 } from '../../scene/math';
import type { 头顶 } from '../stage/renderer';
import { 展柜记忆气泡, 气泡样式 } from './bubbles';
import { type 矩形, 计算障碍, 重叠 } from './placement';

afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

test('系统把字放大了：气泡跟着大，一个字也不少', () => {
  vi.useFakeTimers();
  const 放大 = '.气泡层, .气泡文字 { font-size: 18px !important }';
  const 层 = 创建元素('div', { className: '气泡层', style: { position: 'fixed', left: 0, top: 0 } });
  document.body.append(创建元素('style', { textContent: 气泡样式 + 放大 }), 层);
  // At scale 0.29 this head stands at about 170 px, the middle of the 340 px layer.
  const 头: 头顶 = { id: '甲', 种类: '收集', x: 585, y: 900, 宽: 85, 高: 95 };
  const 布局 = { 比例: () => 0.29, 层宽: () => 340, 顶部限位: () => 0 };
  const 气泡 = new 展柜记忆气泡(层, 布局, () => [头], [], true, 种子随机(5));
  气泡.开始();
  const 说过的 = new Map<string, boolean>();
  for (let 步 = 0; 步 < 120; 步 += 1) {
    vi.advanceTimersByTime(1000);
    const 字 = 层.querySelector<HTMLElement>('.气泡文字');
    if (!字) continue;
    const 云 = 字.parentElement as HTMLElement;
    const 都看得见 = 字.scrollWidth <= 字.clientWidth && 字.scrollHeight <= 字.clientHeight;
    // 26 is the padding above and below the text, 13 each. A text said again overwrites its
    // earlier result.
    说过的.set(字.textContent, 都看得见 && 字.clientHeight <= 云.clientHeight - 26);
  }
  expect(说过的.size).toBeGreaterThan(3);
  expect([...说过的].filter(([, 看得见]) => !看得见)).toEqual([]);
  气泡.暂停();
});

test('玩偶们走动的三分钟里：最多两朵，不出柜子，不挡着谁；暂停就都没了', () => {
  vi.useFakeTimers();
  const k = 0.29;
  const 层 = 创建元素('div', { className: '气泡层', style: { position: 'fixed', left: 0, top: 0 } });
  document.body.append(创建元素('style', { textContent: 气泡样式 }), 层);
  const 随机 = 种子随机(5);
  const 头们 = Array.from({ length: 7 }, (_, 序): 头顶 => {
    // The first head is at 226, above the top limit of 345, so a cloud over it would break the
    // limit.
    return { id: `${序}`, 种类: '收集', x: 170 + 序 * 140, y: 序 === 0 ? 226 : 700 + 随机() * 300, 宽: 85, 高: 95 };
  });
  const 布局 = { 比例: () => k, 层宽: () => 1170 * k, 顶部限位: () => 345 * k };
  const 气泡 = new 展柜记忆气泡(层, 布局, () => 头们, [], true, 随机);
  气泡.开始();
  // A second start must not add another timer chain; the final timer count of 0 would show it.
  气泡.开始();
  const 朵数 = new Set<number>();
  for (let 步 = 0; 步 < 360; 步 += 1) {
    vi.advanceTimersByTime(500);
    (头们[步 % 7] as 头顶).x = 170 + 随机() * 840;
    气泡.更新位置();
    const 云们 = [...层.querySelectorAll('.气泡云朵')].map((云): 矩形 => {
      const { left, top, right, bottom } = 云.getBoundingClientRect();
      // Edges shrink by 0.1 px so rounding does not count as contact.
      return [left + 0.1, top + 0.1, right - 0.1, bottom - 0.1];
    });
    朵数.add(云们.length);
    for (const 云 of 云们) {
      expect([...计算障碍(头们, k), ...云们].filter((别的) => 别的 !== 云 && 重叠(云, 别的))).toEqual([]);
      expect([云[0] > 0.06 * 布局.层宽(), 云[2] < 0.94 * 布局.层宽(), 云[1] > 布局.顶部限位()]).toEqual([
        true,
        true,
        true,
      ]);
    }
  }
  expect([...朵数].sort()).toEqual([0, 1, 2]);
  气泡.暂停();
  expect([层.children.length, vi.getTimerCount()]).toEqual([0, 0]);
});
