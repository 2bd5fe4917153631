/*
 * Drives the dialogs through real browser input and checks focus, button labels and promised
 * results. A test opens a dialog without awaiting it, acts on it, and only then awaits the answer.
 * The language is set back to Chinese before each test, so the English case can switch it freely.
 */
import { beforeEach, expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 记住当前语言 } from './contracts/language';
import { 显示对话框, 显示确认对话框, 显示输入对话框 } from './dialogs';
import { 获得当前焦点 } from './overlay/focus';
import { 浮层管理器 } from './overlay/manager';

const 焦点文字 = () => 获得当前焦点()?.textContent;
const 按钮文字 = () => [...document.querySelectorAll('button')].map((按钮) => 按钮.textContent);
/**
 * The point lies near the page corner, outside the card. The click is forced because the overlay,
 * not the body, is what lies there.
 */
const 按遮罩 = () => userEvent.click(document.body, { position: { x: 5, y: 5 }, force: true });
const 按下 = (文字: string) =>
  userEvent.click([...document.querySelectorAll('button')].find((按钮) => 按钮.textContent === 文字) as Element);

beforeEach(() => 记住当前语言('zh-CN'));

it('危险的确认：先停在取消上，点遮罩不关闭，Escape 是否', async () => {
  const 结果 = 显示确认对话框('删除这条记录？', '无法找回', { 危险: true });
  await expect.poll(焦点文字).toBe('再想想');
  expect(按钮文字()).toEqual(['再想想', '删除']);
  await 按遮罩();
  expect(浮层管理器.是否有浮层()).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect(await 结果).toBe(false);
  // The promise settles only after closing, so no button may be left by now.
  expect(按钮文字()).toEqual([]);
});

it.each([
  ['确定', () => 按下('确定'), true],
  ['取消', () => 按下('取消'), false],
  ['遮罩', 按遮罩, false],
] as const)('普通确认：%s', async (_名称, 动作, 应得) => {
  const 结果 = 显示确认对话框('离开此页？');
  await 动作();
  expect(await 结果).toBe(应得);
});

it('通知只有一个按钮，按过就结束', async () => {
  const 结果 = 显示对话框('已经保存');
  await expect.poll(焦点文字).toBe('确定');
  expect(按钮文字()).toEqual(['确定']);
  await userEvent.keyboard('{Enter}');
  await expect(结果).resolves.toBeUndefined();
});

it.each([
  ['打字后回车', '豆豆{Enter}', '豆豆'],
  ['没有动过就回车', '{Enter}', ''],
  ['Escape', '豆豆{Escape}', null],
])('输入：%s', async (_名称, 按键, 应得) => {
  const 结果 = 显示输入对话框('起个名字');
  // Keys go to whatever has focus, so typing has to wait for the field.
  await expect.poll(获得当前焦点).toBeInstanceOf(HTMLInputElement);
  await userEvent.keyboard(按键);
  // An untouched field gives an empty string and Escape gives null, which keeps the two apart.
  expect(await 结果).toBe(应得);
});

it('英文界面', async () => {
  记住当前语言('en-US');
  const 结果 = 显示确认对话框('Delete this record?', undefined, { 危险: true });
  expect(按钮文字()).toEqual(['Not now', 'Delete']);
  await 按下('Delete');
  expect(await 结果).toBe(true);
});
