/*
 * Runs the login curtain in a real browser page. The first test drives animation frames by hand to
 * check positions and opacity at chosen moments of the flight; the other two check that the
 * curtain goes away when the home page has no avatar or fails to draw.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 登录过渡幕布 } from './curtain';
import { 等待首页入场 } from './home-entry';

const 新幕布 = () => new 登录过渡幕布(document.body, () => undefined);
const 幕布在 = () => document.querySelector('.login-curtain') !== null;

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  document.body.replaceChildren();
});

test('绒豆从等的地方起飞，落在半路挪了地方的头像上，之后什么也不藏着', async () => {
  const 角色 = 创建元素('div', {
    style: { position: 'fixed', left: '20px', top: '30px', width: '148px', height: '148px' },
  });
  const 区块 = 创建元素('p', { children: '本周' });
  document.body.append(角色, 区块);
  const 帧们: FrameRequestCallback[] = [];
  // Frames are queued instead of run, so the test decides the timestamp each one sees.
  vi.spyOn(window, 'requestAnimationFrame').mockImplementation((回调) => 帧们.push(回调));
  const 走一帧 = async (时间: number) => {
    await expect.poll(() => 帧们.length).toBe(1);
    帧们.pop()?.(时间);
    await Promise.resolve();
  };
  const 到位 = vi.fn();
  const 进完了 = 新幕布().接入(async () => ({ 角色, 区块: [区块], 到位 }));
  // This frame is the one the curtain waits for before measuring; the flight has not begun.
  await 走一帧(0);
  await expect.poll(() => document.querySelectorAll('img').length).toBe(2);
  const [等待图, 飞行图] = [...document.querySelectorAll('img')] as [HTMLImageElement, HTMLImageElement];
  expect(飞行图.getBoundingClientRect().left).toBeCloseTo(等待图.getBoundingClientRect().left);
  // The flight takes its first timestamp as its start, so 1000 is time zero.
  await 走一帧(1000);
  // 380 ms in, the handover is just starting: the avatar is still at 0.
  await 走一帧(1380);
  expect([角色.style.opacity, 区块.style.opacity]).toEqual(['0', '0']);
  角色.style.top = '200px';
  // 440 ms in, the handover is (440 − 380) / 120 = 0.5, so both images are half visible.
  await 走一帧(1440);
  expect([角色.style.opacity, 飞行图.style.opacity]).toEqual(['0.5', '0.5']);
  // At 500 ms the flight ends on the avatar's new top of 200px, not the 30px it started with.
  await 走一帧(1500);
  expect([飞行图.style.left, 飞行图.style.top, 飞行图.style.width]).toEqual(['20px', '200px', '148px']);
  await 进完了;
  expect([幕布在(), 角色.style.opacity, 区块.style.opacity, 到位.mock.calls.length]).toEqual([false, '', '', 1]);
});

test.each([
  ['首页三秒都没有头像', () => undefined],
  ['首页画不出来', () => JSON.parse('{')],
])('%s：幕布照样拉开', async (_情形, 渲染) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  await 新幕布().接入(() => {
    const 目标 = 等待首页入场(渲染);
    // Passes the three-second limit at once, so the promise resolves to null when no avatar was
    // reported.
    vi.advanceTimersByTime(3000);
    return 目标;
  });
  expect(幕布在()).toBe(false);
});
