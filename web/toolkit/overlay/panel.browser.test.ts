/*
 * Browser tests for stacked modal panels: closing order, Escape and where focus goes.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建元素 } from '../base';
import { 普通输入框 } from '../form/inputs';
import { 获得当前焦点 } from './focus';
import { 关闭模态框, 显示模态框 } from './panel';

const 标题们 = () => [...document.querySelectorAll('[role=dialog] h2')].map((项) => 项.textContent);

test('叠着的面板从上往下关；不可关闭的只听代码的；关好时已经不在页面上', async () => {
  显示模态框({ 标题: '下' }, new 普通输入框({ 可访问名称: '名称' }));
  await expect.poll(() => 获得当前焦点()?.ariaLabel).toBe('名称');
  显示模态框({ 标题: '上', 可关闭: false }, 创建元素('p', { children: '保存中' }));
  await userEvent.keyboard('{Escape}');
  // Escape has left the upper panel alone; awaiting this call is enough for its title to be gone,
  // so the next check needs no polling.
  await 关闭模态框();
  expect(标题们()).toEqual(['下']);
  expect(获得当前焦点()?.ariaLabel).toBe('名称');
  await userEvent.keyboard('{Escape}{Escape}');
  await expect.poll(标题们).toEqual([]);
  // With nothing open, this must resolve without an error.
  await 关闭模态框();
});

test('双击打开面板的按钮：第二下落在遮罩上，面板还开着', async () => {
  const 输入框 = new 普通输入框();
  const 按钮 = 创建元素('button', { children: '开', onclick: () => 显示模态框({ 标题: '双击' }, 输入框) });
  document.body.append(按钮);
  await userEvent.dblClick(按钮);
  await Promise.all(document.getAnimations().map(({ finished }) => finished));
  // The typed letter reaches the input only if focus is still inside the panel.
  await userEvent.keyboard('a');
  expect([标题们(), 输入框.获得值()]).toEqual([['双击'], 'a']);
  await 关闭模态框();
  按钮.remove();
});
