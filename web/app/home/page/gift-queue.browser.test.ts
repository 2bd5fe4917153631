/*
 * Starts the gift queue with a download that rejects, then checks that the home page is released
 * and the scene can still be owed later.
 */
import { expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 标记新计划未看 } from '../../protocol/page/handover';
import { 教程标记已设置 } from '../../shell/session/tutorial-marks';
import { 送盒过场 } from './gift-queue';

test('过场的脚本没下载成：这次不拦着首页，下次打开应用再送', async () => {
  const 宿主 = 创建元素('div');
  const 之后 = vi.fn();
  const 首页 = { 根: 宿主.attachShadow({ mode: 'open' }), 用户id: '甲', 在眼前: () => true, 之后 };
  标记新计划未看('甲');
  const 过场 = new 送盒过场(首页, () => Promise.reject(new TypeError('Failed to fetch dynamically imported module')));
  await 过场.开始(false);
  expect([之后.mock.calls.length, 过场.还欠着, 宿主.hasAttribute('data-gifting')]).toEqual([1, false, false]);
  // The failure lives in the instance, so a new one owes the scene again.
  expect([教程标记已设置('甲', 'gift-box-cutscene'), new 送盒过场(首页).还欠着]).toEqual([false, true]);
});
