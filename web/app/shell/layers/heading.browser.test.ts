/*
 * Checks what someone using a screen reader or keyboard meets: where focus lands on a new screen,
 * whether it survives a redraw, how dialogs are named, and which held keys repeat. The pages are
 * built with shadow roots, so the heading search and focus checks have to look inside them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 焦点保管 } from '../kit/focus-keeper';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 从标题读起 } from './heading';
import { 打开交互层 } from './interaction-layer';
import { 按住只点一次 } from './press-feedback';

afterEach(() => document.body.replaceChildren());

test('一屏从标题听起；人已经在里面做事，就不动他的焦点', () => {
  const 页 = document.body.appendChild(创建元素('div'));
  const 里面 = 页.attachShadow({ mode: 'open' });
  里面.append(创建元素('button', { children: '去做' }), 创建元素('h1', { children: '护肤计划' }));
  expect(从标题读起(页)).toBe('护肤计划');
  expect(里面.activeElement?.localName).toBe('h1');
  // Focus inside the shadow root makes the host match :focus-within, which is what stops the
  // second call from moving it.
  里面.querySelector('button')?.focus();
  从标题读起(页);
  expect(里面.activeElement?.localName).toBe('button');
});

test('整页重画了，焦点还在标题上', () => {
  const 页 = document.body.appendChild(创建元素('div'));
  const 里面 = 页.attachShadow({ mode: 'open' });
  const 焦点 = new 焦点保管(里面);
  const 画 = (标题: string) => 里面.replaceChildren(创建元素('h1', { children: 标题 }));
  画('护肤计划');
  从标题读起(页);
  // Replacing the children removes the focused h1, so focus has to be given to a different element
  // with the same role on the page.
  画('本周护肤计划');
  焦点.还给();
  expect(里面.activeElement?.textContent).toBe('本周护肤计划');
});

test('确认框得到焦点的那一个，说得出要做什么；只是挑一样的，不念成警告', () => {
  void 显示应用确认框(document.body, '删除账号？', '照片和记录都会一起删掉。', '永久删除', undefined, true);
  const 得到焦点的 = document.activeElement;
  expect(得到焦点的?.role).toBe('alertdialog');
  expect(document.getElementById(得到焦点的?.getAttribute('aria-describedby') ?? '')?.textContent).toBe(
    '照片和记录都会一起删掉。',
  );
  // The selector matches both dialog and alertdialog; a single match shows the inner element no
  // longer claims a dialog role.
  expect(document.querySelectorAll('[role$="dialog"]')).toHaveLength(1);
  const 挑语言 = 创建元素('div', { role: 'dialog', ariaLabel: '选择语言' });
  打开交互层(document.body, 挑语言, 挑语言, 'confirm');
  // The form is confirm but there is no description, so the wrapper gets no alertdialog role.
  expect([document.activeElement?.role, document.activeElement?.ariaLabel]).toEqual([null, '选择语言']);
});

test.each([
  ['按钮上按住回车，只点一次', 'button', 'Enter', false],
  ['按住空格打开的菜单接走了焦点，松开时不点它', 'button', ' ', false],
  ['写字的地方照样连着换行', 'textarea', 'Enter', true],
  ['也照样连着空格', 'input', ' ', true],
  ['别的键在按钮上也照样连着来', 'button', 'Tab', true],
] as const)('%s', (_名, 标签, key, 连着来) => {
  document.addEventListener('keydown', 按住只点一次, { capture: true });
  const 收到 = vi.fn();
  const 元素 = document.body.appendChild(创建元素(标签, { onkeydown: 收到 }));
  const 按下 = (repeat: boolean) => 元素.dispatchEvent(new KeyboardEvent('keydown', { key, repeat, cancelable: true }));
  // dispatchEvent answers false once the default is prevented. The capture listener also stops
  // propagation, so a blocked repeat leaves the element's own handler at one call.
  expect([按下(false), 按下(true), 收到.mock.calls.length]).toEqual([true, 连着来, 连着来 ? 2 : 1]);
});
