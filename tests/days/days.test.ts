/*
 * Runs a few screens through slow or broken days with `走一遍` and checks that the deed is stored
 * exactly once and that no false failure is shown.
 */
import { expect, test } from 'vitest';
import { 准备旅程 } from '../journey.ts';
import type { 画面名 } from './deeds.ts';
import { 走一遍 } from './walk.ts';

const 旅程 = 准备旅程();

/** 全部的画面和日子由 `npm run days` 走；这里只留最容易坏的。 */
test.each<画面名>(['diet', 'chat'])('%s，每个回答晚四秒：来得了，只做一次，不说假话，请求不过两倍', async (画面) => {
  // The good day gives the baseline: if it took 20 requests, the late day may take at most 40.
  const 平时 = await 走一遍(旅程.浏览器, 旅程.站点, { 画面, 日子: 'a good day' });
  const 慢的 = await 走一遍(旅程.浏览器, 旅程.站点, { 画面, 日子: '4 s late' });
  expect(慢的).toMatchObject({ 多了: 1, 假话: [] });
  expect(慢的.做成秒).not.toBe(null);
  expect(慢的.请求数).toBeLessThanOrEqual(2 * 平时.请求数);
});

test('打开饮食页时走出了无线网：来得晚一点，不说加载失败', async () => {
  const 那天 = await 走一遍(旅程.浏览器, 旅程.站点, { 画面: 'diet', 日子: 'out of the Wi-Fi' });
  expect(那天).toMatchObject({ 多了: 1, 假话: [] });
});
