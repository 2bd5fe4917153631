/*
 * Opens and closes each kind of overlay in the demo gallery many times and counts what stays
 * behind. Each kind gets its own context and page, and the repeating is done by a function kept in
 * that page. A few rounds come first, then a census, then the long run and a second census; the
 * difference between the two is the result.
 */
import type { Locator, Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 清点 } from '../census.ts';
import type { 页面测量 } from '../measure.ts';

/**
 * 开法 is the name of the event sent to the trigger. 角色 is the selector whose visibility tells that
 * the overlay has come and gone; when it is empty, as for the toast, the loop waits for neither.
 */
type 浮层 = { 名称: string; 标签: string; 入口: (页: Page) => Locator; 开法: string; 角色: string };

const 按钮 = (name: string) => (页: Page) => 页.getByRole('button', { name, exact: true }).first();
const 下拉 = (name: string) => (页: Page) => 页.getByRole('combobox', { name });

/** 吐司自己走，说明随指针离开，其余的用 Escape 关。 */
const 浮层们: 浮层[] = [
  { 名称: 'dialog', 标签: 'overlay', 入口: 按钮('打开对话框'), 开法: 'click', 角色: '[aria-modal]' },
  { 名称: 'input dialog', 标签: 'extended', 入口: 按钮('输入密码'), 开法: 'click', 角色: '[aria-modal]' },
  { 名称: 'modal', 标签: 'overlay', 入口: 按钮('打开模态框'), 开法: 'click', 角色: '[aria-modal]' },
  { 名称: 'context menu', 标签: 'overlay', 入口: 按钮('右键打开菜单'), 开法: 'contextmenu', 角色: '[role=menu]' },
  { 名称: 'drawer', 标签: 'extended', 入口: 按钮('右边'), 开法: 'click', 角色: '[aria-modal]' },
  { 名称: 'multi-select', 标签: 'form', 入口: 下拉('多选下拉演示'), 开法: 'click', 角色: '[role=listbox]' },
  { 名称: 'combobox', 标签: 'extended', 入口: 下拉('城市'), 开法: 'click', 角色: '[role=listbox]' },
  { 名称: 'tooltip', 标签: 'extended', 入口: 按钮('?'), 开法: 'pointerenter', 角色: '[role=tooltip]' },
  { 名称: 'toast', 标签: 'overlay', 入口: 按钮('顶部通知'), 开法: 'click', 角色: '' },
];

/** 在页面里跑；每一次都等它真的出现、真的离开。 */
const 反复开关 = `async (入口, { 开法, 角色, 次数 }) => {
  const 看得见 = (根) => [...根.querySelectorAll('*')].some(
    (元素) => (元素.matches(角色) && 元素.checkVisibility()) || (元素.shadowRoot && 看得见(元素.shadowRoot)));
  const 等到 = async (开着) => {
    for (const 期限 = performance.now() + 20000; 看得见(document) !== 开着; await new Promise(requestAnimationFrame)) {
      if (performance.now() > 期限) throw new Error(角色 + (开着 ? ' 没有出现' : ' 没有离开'));
    }
  };
  入口.scrollIntoView({ block: 'center' });
  for (let 次 = 0; 次 < 次数; 次 += 1) {
    入口.dispatchEvent(new PointerEvent(开法, { bubbles: true, composed: true }));
    await (角色 ? 等到(true) : 0);
    await new Promise(requestAnimationFrame);
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    入口.dispatchEvent(new PointerEvent('pointerleave'));
    await (角色 ? 等到(false) : 0);
    await new Promise((完成) => setTimeout(完成));
  }
}`;

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 次数 = 多少(200);
  const 站 = await 站点();
  const 令牌 = (await 站.账号('administrator')).token;
  const 留下多少 = async ({ 名称, 标签, 入口, 开法, 角色 }: 浮层) => {
    const 人 = await 新的人(浏览器, { 地址: 站.地址, 令牌, 少动: true });
    const 页 = await 人.newPage();
    await 页.goto(`/demo/index.html?tab=${标签}`, { waitUntil: 'networkidle' });
    const 会话 = await 人.newCDPSession(页);
    // The parentheses turn the source text into an expression, so the page hands back a handle to
    // a live function that both runs can use.
    const 开关 = await 页.evaluateHandle<(...参数: unknown[]) => unknown>(`(${反复开关})`);
    const 元素 = await 入口(页).elementHandle();
    const 开关后清点 = async (次数: number) => {
      // On the page's side the handles become the function and the element themselves, even inside
      // the array.
      await 开关.evaluate((函数, [元素, 做法]) => 函数(元素, 做法), [元素, { 开法, 角色, 次数 }]);
      // 最后一次的吐司和查询也走完。
      await 页.waitForTimeout(多少(角色 ? 1000 : 6000));
      return 清点(会话);
    };
    // 头几次建起门户、容器这些一直留着的东西。
    const 之前 = await 开关后清点(多少(5));
    const 数值 = (await 开关后清点(次数)) - 之前;
    return [{ 名称: `left behind after opening ${次数} times: ${名称}`, 数值, 单位: '', 上限: 0 }];
  };
  return 浮层们.map((浮层) => ({ 什么: 浮层.名称, 量: () => 留下多少(浮层) }));
};

export default 测量;
