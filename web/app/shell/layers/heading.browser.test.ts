import { afterEach, expect, test } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 从标题读起 } from './heading';
import { 按住只点一次 } from './press-feedback';

afterEach(() => document.body.replaceChildren());

test('一屏从标题听起；人已经在里面做事，就不动他的焦点', () => {
  const 页 = document.body.appendChild(创建元素('div'));
  const 里面 = 页.attachShadow({ mode: 'open' });
  里面.append(创建元素('button', { children: '去做' }), 创建元素('h1', { children: '护肤计划' }));
  expect(从标题读起(页)).toBe('护肤计划');
  expect(里面.activeElement?.localName).toBe('h1');
  里面.querySelector('button')?.focus();
  从标题读起(页);
  expect(里面.activeElement?.localName).toBe('button');
});

test('确认框得到焦点的那一个，说得出要做什么', () => {
  void 显示应用确认框(document.body, '删除账号？', '照片和记录都会一起删掉。', '永久删除', undefined, true);
  const 得到焦点的 = document.activeElement;
  expect(得到焦点的?.role).toBe('alertdialog');
  expect(document.getElementById(得到焦点的?.getAttribute('aria-describedby') ?? '')?.textContent).toBe(
    '照片和记录都会一起删掉。',
  );
  expect(document.querySelectorAll('[role$="dialog"]')).toHaveLength(1);
});

test('按住回车只点一次；写字的地方照样连着换行', () => {
  const 连着来 = (元素: HTMLElement, repeat: boolean) => {
    document.body.append(元素);
    元素.addEventListener('keydown', 按住只点一次);
    return 元素.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat, cancelable: true }));
  };
  expect([连着来(创建元素('button'), false), 连着来(创建元素('button'), true)]).toEqual([true, false]);
  expect(连着来(创建元素('textarea'), true)).toBe(true);
});
