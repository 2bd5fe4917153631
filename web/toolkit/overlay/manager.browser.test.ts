/*
 * Drives the overlay stack with real keys, synthetic pointer events and native dialogs, then
 * checks focus, inertness, scroll lock and leftover DOM. 打开对话框 wraps a panel in a full-screen mask
 * and opens it as a modal layer unless told otherwise. The manager outlives each test, so
 * afterEach closes layers from the top until none is left.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建元素 } from '../base';
import { 获得当前焦点 } from './focus';
import { 浮层管理器, type 浮层配置 } from './manager';
import { 右键菜单管理器 } from './menu';
import { 登记模态对话框, 通知模态对话框关闭 } from './modal-registry';
import { 提示管理器 } from './tooltip';

const 等一帧 = () => new Promise((完成) => requestAnimationFrame(() => setTimeout(完成)));
const 按钮 = (名称: string, onclick?: () => void) => 创建元素('button', { children: 名称, onclick });
const 焦点文字 = () => 获得当前焦点()?.textContent;

/** 整屏遮罩里一个居中的面板。 */
function 打开对话框(子元素: HTMLElement[], 其他: Partial<浮层配置> = {}) {
  // The margins fix where the panel lies, from 60px across and 200px down; the pointer test relies
  // on this for its points on the mask and on the panel.
  const 面板 = 创建元素('div', { tabIndex: -1, style: { margin: '200px 60px', height: '200px' }, children: 子元素 });
  const 遮罩 = 创建元素('div', { style: { position: 'fixed', inset: '0' }, children: 面板 });
  return { 面板, 遮罩, 句柄: 浮层管理器.打开({ 根元素: 遮罩, 内容元素: 面板, 模态: true, ...其他 }) };
}

beforeEach(() => {
  document.body.replaceChildren();
  document.body.removeAttribute('style');
});
afterEach(async () => {
  while (浮层管理器.是否有浮层()) await 浮层管理器.关闭();
});

test('只用键盘：两层对话框、菜单和提示，最后页面与打开前一模一样', async () => {
  const 问号 = 按钮('?');
  问号.addEventListener('focus', () => 提示管理器.显示({ 文本: '说明' }, 问号));
  问号.addEventListener('blur', () => 提示管理器.隐藏());
  const 记录: string[] = [];
  const 开菜单 = 按钮('菜单', () =>
    右键菜单管理器.获得实例().显示菜单(20, 20, [
      { 文本: '复制', 禁用: true, 回调: () => void 记录.push('复制') },
      { 文本: '编辑', 回调: () => void 记录.push('编辑') },
      { 文本: '删除', 回调: () => void 记录.push('删除') },
    ]),
  );
  const 开二 = 按钮('开二', () => void 打开对话框([开菜单, 问号, 按钮('末')]));
  const 开一 = 按钮('开一', () => void 打开对话框([开二]));
  // Inert before any layer opens, so a manager that simply cleared inert on closing would fail the
  // final comparison.
  const 本来惰性 = 创建元素('aside', { inert: true });
  document.body.append(创建元素('main', { children: 开一 }), 本来惰性);
  Object.assign(document.body.style, { overflow: 'auto', paddingRight: '10px' });
  // Taken before anything opens; comparing outerHTML at the end exposes any leftover style,
  // attribute or element.
  const 之前 = document.body.cloneNode(true) as HTMLElement;

  开一.focus();
  await userEvent.keyboard('{Enter}');
  await 等一帧();
  expect(焦点文字()).toBe('开二');
  expect(开一.closest('main')?.inert).toBe(true);
  await userEvent.keyboard('{Enter}');
  await 等一帧();
  expect(焦点文字()).toBe('菜单');

  await userEvent.keyboard('{Enter}');
  await 等一帧();
  expect(焦点文字()).toBe('编辑');
  // End goes to the last item wherever the arrows led, so Enter runs 删除.
  await userEvent.keyboard('{ArrowUp}{ArrowDown}{End}{Enter}');
  await 等一帧();
  expect(记录).toEqual(['删除']);
  expect(焦点文字()).toBe('菜单');

  // 提示是最上层时不拿焦点，Tab 照样走出问号，走到头也不离开对话框。
  const 经过: unknown[] = [];
  for (let 次 = 0; 次 < 3; 次 += 1) {
    await userEvent.keyboard('{Tab}');
    await 等一帧();
    经过.push([焦点文字(), document.querySelectorAll('[role=tooltip]').length]);
  }
  expect(经过).toEqual([
    ['?', 1],
    ['末', 0],
    ['菜单', 0],
  ]);
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  expect(焦点文字()).toBe('末');

  await userEvent.keyboard('{Escape}');
  expect(焦点文字()).toBe('开二');
  // The outer dialog is still open, so closing the inner one must not release the scroll lock.
  expect(document.body.style.overflow).toBe('hidden');
  await userEvent.keyboard('{Escape}');
  expect(焦点文字()).toBe('开一');
  // The manager keeps its portal element in the body for reuse, so it is taken out before
  // comparing.
  for (const 门户 of document.querySelectorAll('[data-overlay-portal]')) 门户.remove();
  expect(document.body.outerHTML).toBe(之前.outerHTML);
});

test('最后一个控件是问号时，提示开着 Tab 也留在对话框里', async () => {
  const 问号 = 按钮('?');
  打开对话框([按钮('首'), 问号]);
  // The tooltip is now the top layer but not a modal one. The Tab loop starts at the dialog
  // beneath it, and the tooltip adds nothing focusable, so 问号 is still the last stop.
  提示管理器.显示({ 文本: '说明' }, 问号);
  问号.focus();
  await userEvent.keyboard('{Tab}');
  expect(焦点文字()).toBe('首');
  提示管理器.隐藏();
});

test.each([
  ['仅遮罩', '遮罩', '遮罩', true],
  ['仅遮罩', '面板', '面板', false],
  ['仅遮罩', '遮罩', '面板', false],
  ['仅遮罩', '面板', '遮罩', false],
  ['任意外部', '遮罩', '遮罩', true],
  ['不关闭', '遮罩', '遮罩', false],
] as const)('%s：在%s按下、在%s松开 → 关闭 %s', async (外部关闭, 按下处, 松开处, 会关) => {
  打开对话框([按钮('好')], { 外部关闭 });
  const 点 = { 遮罩: { clientX: 10, clientY: 10 }, 面板: { clientX: 100, clientY: 300 } };
  // All events are sent to body, because the manager decides by coordinates and not by target.
  const 派发 = (类型: string, 处: '遮罩' | '面板', pointerId: number) =>
    document.body.dispatchEvent(new PointerEvent(类型, { ...点[处], pointerId, bubbles: true }));
  派发('pointerdown', 按下处, 1);
  // Cancelling pointer 2 must not erase the press remembered for pointer 1.
  派发('pointercancel', 按下处, 2);
  派发('pointerup', 松开处, 1);
  expect(浮层管理器.是否有浮层()).toBe(!会关);
});

test('下层带着焦点先关，上层关闭后焦点回到更早的地方；用户移走的焦点不抢回来', async () => {
  const 起点 = 按钮('起点');
  const 别处 = 创建元素('input');
  document.body.append(起点, 别处);
  起点.focus();
  const 下 = 打开对话框([按钮('下')]);
  await 等一帧();
  const 上 = 打开对话框([按钮('上')]);
  await 等一帧();
  // The upper layer would return focus to the button 下, which leaves with this layer. Closing the
  // lower one therefore passes its own origin, 起点, up to the layer above.
  await 下.句柄.关闭();
  expect(焦点文字()).toBe('上');
  await 上.句柄.关闭();
  expect(焦点文字()).toBe('起点');

  const 菜单 = 打开对话框([按钮('项')], { 模态: false });
  await 等一帧();
  别处.focus();
  // Focus sits in 别处, neither inside the layer nor lost, so closing restores nothing.
  await 菜单.句柄.关闭();
  expect(获得当前焦点()).toBe(别处);
});

test('插槽里的控件也在面板之内：Tab 走得到，走到头才绕回来', async () => {
  const 宿主 = 创建元素('div', { children: [按钮('甲'), 按钮('乙')] });
  const 面板 = 创建元素('div', { children: [按钮('关闭'), 创建元素('slot')] });
  // The buttons are light children of the host and only appear inside the panel through its slot.
  // Checking plain DOM ancestry would count them as outside the panel.
  宿主.attachShadow({ mode: 'open' }).append(面板);
  浮层管理器.打开({ 根元素: 宿主, 内容元素: 面板, 模态: true });
  await expect.poll(焦点文字).toBe('关闭');
  const 经过: unknown[] = [];
  for (let 次 = 0; 次 < 3; 次 += 1) {
    await userEvent.keyboard('{Tab}');
    经过.push(焦点文字());
  }
  expect(经过).toEqual(['甲', '乙', '关闭']);
});

test('控件晚几帧才出现，也能得到焦点', async () => {
  const { 面板 } = 打开对话框([]);
  await 等一帧();
  // The first attempt has already found nothing; the button is picked up by one of the retries,
  // which run once per frame.
  面板.append(按钮('迟到'));
  await 等一帧();
  await 等一帧();
  expect(焦点文字()).toBe('迟到');
});

test('原生模态对话框里打开的层看得见、按得到；对话框关了，它也离开', async () => {
  const 面板内按钮 = 按钮('面板');
  const 对话框 = 创建元素('dialog', { children: 面板内按钮 });
  document.body.append(对话框);
  对话框.showModal();
  // Registering makes the dialog the host, so the next layer is mounted inside it and not in the
  // body, which showModal has made inert.
  登记模态对话框(对话框);
  let 问过 = 0;
  const 确定 = 按钮('确定');
  const 层 = 打开对话框([确定], {
    请求关闭: async () => {
      问过 += 1;
      await 层.句柄.关闭();
    },
  });
  await userEvent.click(确定);
  expect(焦点文字()).toBe('确定');
  expect(面板内按钮.inert).toBe(true);

  // Escape 只关这一层，对话框还在。
  await userEvent.keyboard('{Escape}');
  // The owner was asked once, and the dialog stays open because the manager cancels the default
  // action of Escape.
  expect([问过, 对话框.open, 面板内按钮.inert, 浮层管理器.是否有浮层()]).toEqual([1, true, false, false]);

  const 第二层 = 打开对话框([按钮('二')]);
  对话框.close();
  通知模态对话框关闭();
  // Nothing is awaited after the notification, so the layer has to be gone by the time it returns.
  expect([浮层管理器.是否有浮层(), 第二层.遮罩.isConnected, document.body.style.overflow]).toEqual([false, false, '']);
});

test('后来打开的原生对话框盖住浮层时，Escape 归对话框', async () => {
  打开对话框([按钮('下')]);
  const 对话框 = 创建元素('dialog', { children: 按钮('上') });
  document.body.append(对话框);
  对话框.showModal();
  登记模态对话框(对话框);
  await userEvent.keyboard('{Escape}');
  // The layer was opened with body as its host, and the top dialog is now a different host, so the
  // manager ignores the key and the browser closes the dialog.
  expect([对话框.open, 浮层管理器.是否有浮层()]).toEqual([false, true]);
  通知模态对话框关闭();
});

test('原位弹出层不在文档里时拒绝打开，什么也不留下', () => {
  const 根元素 = 创建元素('div');
  // The check comes before the manager touches the stack or the DOM, so a refused call needs no
  // cleanup.
  expect(() => 浮层管理器.打开({ 根元素, 内容元素: 根元素, 挂载方式: '原位弹出层' })).toThrow(
    '原位弹出层必须先连接至文档',
  );
  expect(浮层管理器.是否有浮层()).toBe(false);
});
