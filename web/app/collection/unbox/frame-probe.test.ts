/*
 * Simulates eight seconds of frames at a chosen rate and counts how often the probe answers true.
 */
import { expect, test } from 'vitest';
import { 创建帧率探针 } from './frame-probe';

test.each([
  ['只有开场卡', (秒: number) => (秒 < 0.7 ? 20 : 35), 0],
  ['一直卡', () => 25, 1],
  ['量完以后才卡', (秒: number) => (秒 < 2.1 ? 60 : 20), 0],
])('%s', (_, 帧率, 降几次) => {
  const 太慢了 = 创建帧率探针();
  let 次数 = 0;
  for (let 秒 = 0; 秒 < 8; 秒 += 1 / 帧率(秒)) 次数 += Number(太慢了(1 / 帧率(秒)));
  expect(次数).toBe(降几次);
});
