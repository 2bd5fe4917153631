/*
 * Checks the week card's wording, keyboard opening and day bars in a real browser, that a waiter
 * gets the first avatar button, and how label prefixes are cut from profile text. The plan is a
 * hand-made week, and the language is set to zh-CN before each test because the expected strings
 * are Chinese.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 保存已选语言 } from '../../../toolkit/contracts/language';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 等待首页头像 } from '../../shell/curtain/home-avatar-hook';
import { 标记键 } from '../../shell/data/honest-marks';
import { 去除档案标签前缀 } from '../../shell/data/profile-labels';
import { 创建首页聊天头像 } from './chat-avatar';
import { 创建首页周卡 } from './week-card';

const 任务们 = ['洁面', '防晒'].map((id) => ({ id, category: '护肤', slot: '早', content: id, completed: false }));
/**
 * The week starts on Monday 2026-01-05: index 0 is fully done, index 1 half done and index 2 has
 * no tasks.
 */
const 协议 = {
  _id: 'p',
  weeklyProtocol: {
    startDate: '2026-01-05',
    days: [任务们, 任务们, [], 任务们, 任务们, 任务们, 任务们],
    completedMap: { '2026-01-05': { 洁面: true, 防晒: true }, '2026-01-06': { 洁面: true } },
  },
} as unknown as 协议文档;

/**
 * Index 3 has one of two tasks marked, leaving 1 open; index 4 has both marked, so nothing is
 * left.
 */
const 没做的 = new Set([
  标记键('协议任务', '2026-01-08', '洁面'),
  标记键('协议任务', '2026-01-09', '洁面'),
  标记键('协议任务', '2026-01-09', '防晒'),
]);

beforeEach(() => 保存已选语言('zh-CN'));
afterEach(() => document.body.replaceChildren());

test.each([
  [-2, '本周即将开始 ›点击查看协议', 0],
  [0, '计划第 1 天 ›都勾上了', 0],
  [1, '计划第 2 天 ›还有 1 件', 1],
  [3, '计划第 4 天 ›还有 1 件', 3],
  [4, '计划第 5 天 ›都有交代了', 4],
  [2, '计划第 3 天 ›今天没有安排', 2],
  [9, '上期护肤计划已结束 ›查看完成情况', 6],
])('周卡在第 %i 天说“%s”，按回车打开第 %i 天', async (日序号, 文字, 打开的) => {
  const 打开 = vi.fn();
  const { 页面, 日期按钮 } = 创建首页周卡(协议, 日序号, 打开, 没做的);
  document.body.append(页面);
  页面.focus();
  await userEvent.keyboard('{Enter}');
  expect([页面.querySelector('.home-week-open')?.textContent, 打开.mock.calls]).toEqual([文字, [[打开的]]]);
  expect(日期按钮.slice(0, 3).map((天) => [天.textContent, 天.style.getPropertyValue('--今日完成进度')])).toEqual([
    ['周一2/2', '100%'],
    ['周二1/2', '50%'],
    ['周三0/0', '0%'],
  ]);
});

test('登录后等头像的人只拿到第一个', () => {
  const 拿到 = vi.fn();
  等待首页头像(拿到);
  const [第一个] = [1, 2].map(() => 创建首页聊天头像(vi.fn(), vi.fn(), undefined, document.createElement('i')));
  expect(拿到.mock.calls).toEqual([[第一个?.聊天]]);
});

// A label with nothing after it stays whole, and the colon in 7:30 is not taken for the end of
// one.
test.each([
  ['过敏信息：花粉', '对花粉过敏'],
  ['过敏信息：对花粉过敏', '对花粉过敏'],
  [' 心情: 睡眠：七小时 ', '七小时'],
  ['睡眠：', '睡眠：'],
  ['起床 7:30', '起床 7:30'],
])('档案文字“%s”显示为“%s”', (文本, 预期) => {
  expect(去除档案标签前缀(文本, '心情')).toBe(预期);
});
