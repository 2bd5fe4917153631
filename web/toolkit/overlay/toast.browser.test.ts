import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建元素 } from '../base';
import { 浮层管理器 } from './manager';
import { 登记模态对话框, 通知模态对话框关闭 } from './modal-registry';
import { type 吐司句柄, 成功提示, 提示停在上面, 显示吐司 } from './toast';

const 留着: 吐司句柄[] = [];

function 常驻(文字: string, 选项: Parameters<typeof 显示吐司>[1] = {}): 吐司句柄 {
  const 句柄 = 显示吐司(文字, { 持续时间: 0, ...选项 });
  留着.push(句柄);
  return 句柄;
}

function 屏上(): (string | null)[] {
  return [...document.querySelectorAll('[role=status], [role=alert]')].map((项) => 项.textContent);
}

function 打开原生对话框(形式?: string): HTMLDialogElement {
  const 对话框 = 创建元素('dialog', { children: 创建元素('button', { children: '里面' }) });
  if (形式) 对话框.dataset.interaction = 形式;
  Object.assign(对话框.style, { width: '100vw', height: '100vh', maxWidth: 'none', maxHeight: 'none' });
  document.body.append(对话框);
  对话框.showModal();
  登记模态对话框(对话框);
  return 对话框;
}

function 关闭原生对话框(对话框: HTMLDialogElement): void {
  对话框.close();
  对话框.remove();
  通知模态对话框关闭();
}

afterEach(async () => {
  vi.useRealTimers();
  for (const 句柄 of 留着.splice(0)) 句柄.关闭();
  await expect.poll(屏上).toEqual([]);
  expect(document.querySelectorAll('[data-overlay-portal] > *')).toHaveLength(0);
});

test('每个位置最多三条，先来的先走', () => {
  for (const 文字 of ['一', '二', '三', '四']) 常驻(文字, { 可关闭: false });
  for (const 文字 of ['甲', '乙', '丙']) 常驻(文字, { 可关闭: false, 位置: 'bottom' });
  expect(屏上()).toEqual(['二', '三', '四', '甲', '乙', '丙']);
});

test('原生模态对话框开着时，吐司在它上面，操作按得到；对话框关了，吐司还在', async () => {
  const 点击 = vi.fn();
  常驻('先来的');
  const 对话框 = 打开原生对话框();
  常驻('后来的', { 操作: { 文字: '重试', 点击 } });
  const 操作 = [...document.querySelectorAll('button')].find((项) => 项.textContent === '重试');
  await userEvent.click(操作 as HTMLElement);
  expect(点击).toHaveBeenCalledTimes(1);
  expect(对话框.contains(document.querySelector('[role=status]'))).toBe(true);
  关闭原生对话框(对话框);
  await expect.poll(屏上).toEqual(['先来的']);
  const { x, y } = (document.querySelector('[role=status]') as HTMLElement).getBoundingClientRect();
  expect(document.elementFromPoint(x + 20, y + 20)?.closest('[role=status]')).not.toBeNull();
});

test('原位的模态层（抽屉）开着时，吐司的操作也按得到', async () => {
  const 点击 = vi.fn();
  const 抽屉 = 创建元素('div', { style: { inset: '0', width: '100%', height: '100%' }, children: '抽屉' });
  document.body.append(抽屉);
  常驻('先来的', { 操作: { 文字: '重试', 点击 } });
  const 句柄 = 浮层管理器.打开({ 根元素: 抽屉, 内容元素: 抽屉, 模态: true, 挂载方式: '原位弹出层' });
  await userEvent.click(document.querySelector('[role=status] button') as HTMLElement);
  expect(点击).toHaveBeenCalledTimes(1);
  await 句柄.关闭();
  抽屉.remove();
});

test.each([
  ['sheet', 'hidden'],
  ['confirm', 'hidden'],
  ['fade', 'hidden'],
  ['detail', 'visible'],
  [undefined, 'visible'],
])('离线提示在 %s 形式的对话框上面时是 %s，对话框开着时才出现的也一样', (形式, 应为) => {
  常驻('先');
  const 对话框 = 打开原生对话框(形式);
  常驻('后');
  const 显隐 = () => [...document.querySelectorAll('[role=status]')].map((项) => getComputedStyle(项).visibility);
  expect(显隐()).toEqual([应为, 应为]);
  关闭原生对话框(对话框);
  expect(显隐()).toEqual(['visible', 'visible']);
});

test('到时间自己离开；句柄关闭几次都可以', async () => {
  vi.useFakeTimers();
  const 短 = 显示吐司('短', { 持续时间: 300 });
  成功提示('默认');
  await vi.advanceTimersByTimeAsync(600);
  expect(屏上()).toEqual(['默认']);
  短.关闭();
  const 久 = 常驻('久', { 可关闭: false });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(屏上()).toEqual(['久']);
  久.关闭();
  久.关闭();
  await vi.runAllTimersAsync();
});

test('底下的东西不被一直留着的提示占住：点得到，滚得出来，底栏在它下面', async () => {
  const 全页 = getComputedStyle(document.documentElement);
  const 底栏 = 创建元素('button', { style: { position: 'fixed', inset: 'auto 0 0', height: '200px' } });
  document.body.append(底栏);
  const 句柄 = 常驻('没有网络', { 位置: 'bottom', 可关闭: false, 底部留白: 76 });
  const 框 = () => (document.querySelector('[role=status]') as HTMLElement).getBoundingClientRect();
  await expect.poll(() => document.getAnimations()).toEqual([]);
  const { x, y, height } = 框();
  expect(document.elementFromPoint(x + 20, y + height / 2)).toBe(底栏);
  expect(Number.parseFloat(全页.getPropertyValue('--常驻提示到'))).toBeGreaterThan(innerHeight - y);

  const 不再让开 = 提示停在上面(底栏);
  await expect.poll(() => 框().bottom).toBeLessThanOrEqual(innerHeight - 200);
  不再让开();
  expect(框().y).toBe(y);
  底栏.remove();
  句柄.关闭();
  await expect.poll(() => 全页.getPropertyValue('--常驻提示到')).toBe('0px');
});
