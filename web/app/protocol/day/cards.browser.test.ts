/*
 * Checks the usage card and the product chip in a real DOM. The first table opens a card, compares
 * its headings and paragraphs in order, then presses 看为什么 and expects the right place in the
 * guide. The second table covers a product on the shelf and one that is used up.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import type { 任务说明, 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 创建产品建议 } from '../records/product-chip';
import { 打开用法卡 } from './usage-card';

// The expected texts are Chinese, so the language is fixed before each test.
beforeEach(() => 记住当前语言('zh-CN'));

const 任务 = {
  id: 'd3-am-cleanse',
  content: '🧼 温和洁面',
  linkedAssetId: '洁面',
  linkedAssetAction: '建议使用',
} as 协议任务项;
/**
 * Strings made only of spaces must count as empty too.
 */
const 空用法 = { requirement: '', technique: ' ', cautions: [' ', ''] };

test.each<[string, Partial<任务说明>, string[], object, string | null]>([
  [
    '空白的行和节不出现，孕期的提醒排在最前',
    { group: '早', usage: { ...空用法, cautions: [' 避开眼周 ', ''] } },
    ['早上 · 第 2 步', '温和洁面', '用的时候注意', '怀孕时先不用', '避开眼周'],
    { 滚动到: '流程', 步骤id: 'am-cleanse' },
    '怀孕时先不用',
  ],
  [
    '什么也没写',
    { group: '记录', usage: 空用法 },
    ['记录 · 第 2 步', '温和洁面', '这一步暂时没有更多说明。'],
    { 滚动到: '生活' },
    null,
  ],
])('用法卡：%s', async (_名, 说明, 文字们, 位置, 孕期提醒) => {
  const 根 = document.body.appendChild(创建元素('div')).attachShadow({ mode: 'open' });
  const 看为什么 = vi.fn();
  打开用法卡(根, 任务, { step: 2, role: '', goalIds: [], ...说明 }, 看为什么, 孕期提醒);
  expect([...根.querySelectorAll('h2, h3, p')].map(({ textContent }) => textContent)).toEqual(文字们);
  [...根.querySelectorAll('button')].find(({ textContent }) => textContent === '看为什么')?.click();
  // The morning task loses its day prefix, d3-am-cleanse becoming am-cleanse, while a 记录 task
  // points to 生活 without a step.
  expect(看为什么).toHaveBeenCalledWith(位置);
  // The dialog may take a moment to leave, so the check repeats until it is gone.
  await expect.poll(() => 根.querySelector('dialog')).toBeNull();
});

// A used-up product shows its notice, and clicking it must not call 打开.
test.each([
  ['active', '建议使用 · 洁面乳', [['洁面']]],
  ['used_up', '原来那件不在架上了', []],
])('产品是 %s：%s', (status, 文字, 打开了) => {
  const 打开 = vi.fn();
  const 建议 = 创建产品建议(任务, { assets: [{ id: '洁面', name: '洁面乳', status }] }, 打开);
  建议?.click();
  expect([建议?.textContent, 打开.mock.calls]).toEqual([文字, 打开了]);
});
