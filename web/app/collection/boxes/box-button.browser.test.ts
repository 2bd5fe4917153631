/*
 * Checks that the teaching bubble counts unbroken visible time, and that just a newcomer gets the
 * tutorial mark from it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 写入强制引导标记 } from '../../shell/data/first-run';
import { 教程标记已设置 } from '../../shell/session/tutorial-marks';
import { 创建抱盒绒豆按钮 } from './box-button';

afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
  localStorage.clear();
});

/** 可见性的报告在画完一帧之后才到。 */
async function 过几帧(): Promise<void> {
  for (let 帧 = 0; 帧 < 3; 帧 += 1) await new Promise(requestAnimationFrame);
}

test.each([true, false])('教学的话被连着看见八秒才收起；只有新手（%s）这样就算看过', async (新手) => {
  if (新手) 写入强制引导标记('u1', 'tutorial');
  // Animation frames stay real, because the visibility reports depend on them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const 按钮 = 创建抱盒绒豆按钮('u1', { 文字: '拆一层', 教学场景: '拆层教学' }, () => {});
  document.body.append(按钮);
  for (const 藏着 of [false, true, false]) {
    按钮.hidden = 藏着;
    await 过几帧();
    // Each round stops 100 ms short. Hiding the button in between restarts the count, so 7900 +
    // 7900 must not add up to eight seconds.
    vi.advanceTimersByTime(7900);
    expect([按钮.textContent, 教程标记已设置('u1', 'blindbox-unbox')]).toEqual(['拆一层', false]);
  }
  vi.advanceTimersByTime(100);
  vi.useRealTimers();
  await expect.poll(() => 按钮.textContent).toBe('');
  expect(教程标记已设置('u1', 'blindbox-unbox')).toBe(新手);
});
