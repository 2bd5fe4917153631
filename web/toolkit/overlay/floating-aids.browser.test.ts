/*
 * Runs the context menu, the tooltip and the form help button against real layout, focus and
 * pointer events. Both managers are shared by all tests here, so afterEach closes the menu and
 * tooltip first and only then empties the body.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建元素, 组件基类 } from '../base';
import { 创建表单帮助按钮 } from '../form/control';
import { 获得当前焦点 } from './focus';
import { 右键菜单管理器 } from './menu';
import { 提示管理器 } from './tooltip';

const 菜单管理器 = 右键菜单管理器.获得实例();
const 查 = (选择器: string) => document.querySelector<HTMLElement>(选择器);
/**
 * The timeout is set inside an animation frame, so frame callbacks queued earlier, such as a first
 * focus attempt, have run by the time this resolves.
 */
const 等一轮 = () => new Promise((完成) => requestAnimationFrame(() => setTimeout(完成)));

afterEach(async () => {
  await 菜单管理器.隐藏菜单();
  提示管理器.隐藏();
  document.body.replaceChildren();
});

test('右下角的菜单整个留在窗口里，离边 8 像素', () => {
  // Two pixels from the corner there is no room, so the menu has to move back. The offset
  // properties read below ignore transforms, so a scale or slide in progress would not change the
  // numbers.
  菜单管理器.显示菜单(innerWidth - 2, innerHeight - 2, [{ 文本: '复制', 回调: () => undefined }, '分隔符']);
  const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = 查('[role=menu]') as HTMLElement;
  expect([innerWidth - offsetLeft - offsetWidth, innerHeight - offsetTop - offsetHeight]).toEqual([8, 8]);
});

test('不论怎样离开，关闭回调都只运行一次；全部禁用的菜单自己拿焦点', async () => {
  // One callback for each way out: replaced by another menu, closed with Escape, and closed by a
  // press outside.
  const 回调们 = [vi.fn(), vi.fn(), vi.fn()];
  菜单管理器.显示菜单(0, 0, [{ 文本: '一', 回调: () => undefined }], 回调们[0]);
  菜单管理器.显示菜单(0, 0, [{ 文本: '二', 回调: () => undefined }], 回调们[1]);
  await 等一轮();
  await userEvent.keyboard('{Escape}');
  菜单管理器.显示菜单(0, 0, [{ 文本: '三', 禁用: true, 回调: () => undefined }], 回调们[2]);
  await userEvent.keyboard('{ArrowDown}');
  expect(获得当前焦点()?.getAttribute('role')).toBe('menu');
  // Outside is judged by coordinates, so the point must lie clear of the menu opened at 0,0. The
  // shared pointerId ties the release to its press.
  document.body.dispatchEvent(new PointerEvent('pointerdown', { clientX: 300, clientY: 700, pointerId: 1 }));
  document.body.dispatchEvent(new PointerEvent('pointerup', { clientX: 300, clientY: 700, pointerId: 1 }));
  await 等一轮();
  expect(查('[role=menu]')).toBeNull();
  expect(回调们.map((回调) => 回调.mock.calls.length)).toEqual([1, 1, 1]);
});

test('选中的操作失败时，菜单已经关了，失败写进控制台', async () => {
  const 错误 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  // Starts as true so that the check also fails when the callback never runs.
  let 当时有菜单 = true;
  菜单管理器.显示菜单(0, 0, [
    {
      文本: '坏',
      回调: () => {
        当时有菜单 = 查('[role=menu]') !== null;
        throw new Error('坏了');
      },
    },
  ]);
  await userEvent.click(查('[role=menuitem]') as HTMLElement);
  await 等一轮();
  expect(当时有菜单).toBe(false);
  expect(错误).toHaveBeenCalledWith('执行右键菜单操作失败:', new Error('坏了'));
  错误.mockRestore();
});

class 问号表单 extends 组件基类 {
  static {
    组件基类.注册组件('test-help-form', 问号表单);
  }
  protected override 当加载时(): void {
    // Each input is followed by its help button, which gives the Tab order expected below.
    this.shadow.append(
      ...['名', '姓'].flatMap((名称) => [创建元素('input', { ariaLabel: 名称 }), 创建表单帮助按钮(`${名称}的说明`)]),
    );
  }
}

test('Tab 走过带问号的表单：每个问号只在有焦点时给出说明，焦点从不回头', async () => {
  const 表单 = new 问号表单();
  document.body.append(表单);
  await 表单.等待初始化();
  const 经过: unknown[] = [];
  for (let 次 = 0; 次 < 4; 次 += 1) {
    await userEvent.keyboard('{Tab}');
    await 等一轮();
    const 焦点 = 获得当前焦点();
    // Inputs are identified by their aria-label, help buttons by their text.
    经过.push([焦点?.ariaLabel ?? 焦点?.textContent, 查('[role=tooltip]')?.textContent]);
  }
  expect(经过).toEqual([
    ['名', undefined],
    ['?', '名的说明'],
    ['姓', undefined],
    ['?', '姓的说明'],
  ]);
  // 目标不见了就不会再有离开事件。
  表单.remove();
  await expect.poll(() => 查('[role=tooltip]')).toBeNull();
});

test('提示放在有地方的一边，并如实归还目标原来的描述', () => {
  // The doubled space shows that the attribute is treated as a list of tokens: it is rejoined with
  // single spaces, and taking out the tooltip id leaves 'a b'.
  const 上 = 创建元素('button', { 'aria-describedby': 'a  b', style: { position: 'fixed', top: '0', left: '0' } });
  const 下 = 创建元素('button', { style: { position: 'fixed', bottom: '0', right: '0' } });
  document.body.append(上, 下);
  提示管理器.显示({ 文本: '说明' }, 上);
  const 标识 = 查('[role=tooltip]')?.id;
  expect(标识).toMatch(/^tovk-tooltip-\d+$/);
  expect(上.getAttribute('aria-describedby')).toBe(`a b ${标识}`);
  expect(查('[role=tooltip]')?.getBoundingClientRect().top).toBe(上.getBoundingClientRect().bottom + 8);
  提示管理器.显示({ 文本: '说明' }, 下);
  expect(上.getAttribute('aria-describedby')).toBe('a b');
  const 提示框 = 查('[role=tooltip]')?.getBoundingClientRect();
  // Zero digits of precision accept a difference below half a pixel.
  expect(提示框?.bottom).toBeCloseTo(下.getBoundingClientRect().top - 8, 0);
  expect(提示框?.right).toBeCloseTo(innerWidth - 8, 0);
  提示管理器.隐藏();
  // This button had no description before, so the attribute must be gone, not left empty.
  expect(下.hasAttribute('aria-describedby')).toBe(false);
});
