/*
 * Supplies the dashboard's buttons, selects, search box, pagers and status line, and swaps the
 * content of a container without losing keyboard focus. The controls hold little state: pagers and
 * segmented choices only report what was picked, and the caller draws them again with the new
 * value. Because redrawing replaces the focused element, 换内容 remembers that element by name per
 * container and gives focus to its successor.
 */
import { 创建元素, 块, type 子内容 } from '../../toolkit/base';
import { 双语 } from '../../toolkit/texts/pair';
import { 英文几个 } from './formats';

export type 动作 = () => unknown;

export { 块 };
export const 字 = (类名: string, ...children: 子内容[]) => 创建元素('span', { className: 类名, children });
export const 粗体 = (...children: 子内容[]) => 创建元素('b', { children });

/**
 * Identifies a control across redraws by its tag plus data-key, aria-label or text, in that order.
 * A control whose text changes between draws needs one of the first two to be found again.
 */
const 焦点名字 = (元素: Element) =>
  元素.localName + (元素.getAttribute('data-key') ?? 元素.ariaLabel ?? 元素.textContent);
/**
 * Weak keys let a discarded container be collected even if its focus was never given back.
 */
const 等着还的焦点 = new WeakMap<Element, string>();

/** 换掉内容。焦点原来在里面的话，还给同名的控件；中间隔着一次“正在读取”也行。 */
export function 换内容(容器: HTMLElement, ...内容: 子内容[]): void {
  // Asking the root node matters inside a shadow tree, where document.activeElement reports the
  // host and not the control within. It must be read before the replacement, because removing a
  // focused element drops the focus.
  const 焦点 = (容器.getRootNode() as Document | ShadowRoot).activeElement;
  if (焦点 && 容器.contains(焦点)) 等着还的焦点.set(容器, 焦点名字(焦点));
  容器.replaceChildren(...块('', 内容).childNodes);
  const 名字 = 等着还的焦点.get(容器);
  if (名字 === undefined) return;
  // Once the focused element is removed, document.activeElement falls back to body. Anything else
  // means the focus is in use somewhere, and it must not be pulled away.
  const 没丢 = document.activeElement !== document.body;
  const 同名的 = 没丢
    ? undefined
    : [...容器.querySelectorAll<HTMLElement>('button, input')].find((它) => 焦点名字(它) === 名字);
  同名的?.focus({ preventScroll: true });
  // The name is kept while the focus is lost and no match exists, as with a loading placeholder,
  // so the next call for this container can try again.
  if (没丢 || 同名的) 等着还的焦点.delete(容器);
}

/** 点过的按钮藏起来或换掉了：焦点交给这一个，键盘从这里接着走。 */
export function 接住焦点(接手的: HTMLElement | null | undefined): void {
  const 焦点 = (接手的?.getRootNode() as Document | ShadowRoot | undefined)?.activeElement;
  // An element without client rects is not rendered, for example under display: none. Focus that
  // is still on a visible element stays where it is, and a missing 接手的 makes the whole call do
  // nothing.
  if (!焦点?.getClientRects().length) 接手的?.focus({ preventScroll: true });
}

const 各种按钮 = { 普通: 'ds-btn', 主要: 'ds-btn primary', 链接: 'ds-link', 危险: 'ds-link danger' };
type 按钮选项 = { 样式?: keyof typeof 各种按钮; 名称?: string; 禁用?: boolean };

export function 创建按钮(文字: 子内容, 点击: 动作, { 样式 = '普通', 名称, 禁用 = false }: 按钮选项 = {}) {
  return 创建元素('button', {
    className: 各种按钮[样式],
    'aria-label': 名称,
    disabled: 禁用,
    children: 文字,
    onclick: () => void 点击(),
  });
}

export const 创建链接按钮 = (文字: 子内容, 点击: 动作, 名称?: string) =>
  创建按钮(文字, 点击, { 样式: '链接', ...(名称 && { 名称 }) });

/**
 * 读作 is the spoken label in 创建分段选择; 换选项 does not use it.
 */
export type 选项<值> = { 值: 值; 名称: string; 读作?: string };

/** 不记状态：选了以后，调用方带着新的值再画一次。 */
export function 创建分段选择<值>(选项们: readonly 选项<值>[], 当前: 值, 选择: (值: 值) => unknown, 名称?: string) {
  const children = 选项们.map((项) =>
    创建元素('button', {
      className: 项.值 === 当前 ? 'on' : '',
      'aria-pressed': 项.值 === 当前,
      'aria-label': 项.读作,
      children: 项.名称,
      onclick: () => void 选择(项.值),
    }),
  );
  return 创建元素('div', { className: 'ds-seg', role: 'group', 'aria-label': 名称, children });
}

/**
 * Typing alone triggers nothing; 回车 runs on Enter, and the caller reads the value from the
 * returned input.
 */
export function 创建搜索框(占位: string, 名称: string, 回车: 动作, type = 'search'): HTMLInputElement {
  return 创建元素('input', {
    type,
    className: 'ds-search',
    placeholder: 占位,
    maxLength: 200,
    'aria-label': 名称,
    // 输入法里的回车只是选字。
    onkeydown: (事件: KeyboardEvent) => void (事件.key === 'Enter' && !事件.isComposing && 回车()),
  });
}

/** 选着的那一项还在的话，仍然选着。 */
export function 换选项(选择框: HTMLSelectElement, 选项们: readonly 选项<string>[]): void {
  // Read before the options are replaced, since that resets the value. If the old value is no
  // longer offered, the browser selects the first option, and no change event fires.
  const 原值 = 选择框.value;
  选择框.replaceChildren(...选项们.map(({ 值, 名称 }) => new Option(名称, 值, false, 值 === 原值)));
}

export function 创建选择框(名称: string, 选项们: readonly 选项<string>[], 变化: 动作): HTMLSelectElement {
  const 选择框 = 创建元素('select', { 'aria-label': 名称, onchange: () => void 变化() });
  换选项(选择框, 选项们);
  return 选择框;
}

export const 创建字段 = (标题: string, ...内容: 子内容[]) => 块('ds-field', 块('ds-label', 标题), 内容);

/**
 * Serves as the request size and as the pager's default page size. A caller that asks for another
 * size must pass 每页, or the page count and the missing-row count go wrong.
 */
export const 每页条数 = 20;

/**
 * Pages count from 1. With 0 total pages both buttons are disabled on page 1, because 1 <= 1 and 1
 * >= 0.
 */
export function 创建分页条(文字: string, 页码: number, 总页数: number, 翻到: (页码: number) => unknown) {
  const 一步 = (步: number, 中文: string, 英文: string, 禁用: boolean) =>
    创建按钮(双语(中文, 英文), () => 翻到(页码 + 步), { 名称: 双语(中文, `${英文} page`), 禁用 });
  return 块(
    'ds-pager',
    字('', 文字),
    一步(-1, '上一页', 'Previous', 页码 <= 1),
    一步(1, '下一页', 'Next', 页码 >= 总页数),
  );
}

type 一页 = { 总数: number; 行们: readonly unknown[]; 页码: number; 每页?: number };

/** 读不懂的行不在表里：说出少了几条，总数才对得上。 */
export function 创建表的分页条(
  文字: string,
  { 总数, 行们, 页码, 每页 = 每页条数 }: 一页,
  翻到: (页码: number) => unknown,
) {
  // Rows this page ought to hold minus rows received. For 45 in total, page 3 at 20 per page
  // should hold min(20, 45 - 40) = 5; if 4 arrived, the note reports 1. A full page gives 0 and no
  // note.
  const 少了 = Math.min(每页, 总数 - (页码 - 1) * 每页) - 行们.length;
  const 说明 = 少了 > 0 ? 双语(` · 有 ${少了} 条没能显示`, ` · ${少了} can’t be shown`) : '';
  return 创建分页条(文字 + 说明, 页码, Math.ceil(总数 / 每页), 翻到);
}

/**
 * 单位 appears in the Chinese text only; the English text says "total" whatever is counted.
 */
export const 创建条数分页条 = (页: 一页, 翻到: (页码: number) => unknown, 单位 = '条') =>
  创建表的分页条(双语(`共 ${页.总数} ${单位} · 第 ${页.页码} 页`, `${页.总数} total · Page ${页.页码}`), 页, 翻到);

export const 创建用户分页条 = (页: 一页, 翻到: (页码: number) => unknown) =>
  创建表的分页条(
    双语(`共 ${页.总数} 位用户 · 第 ${页.页码} 页`, `${英文几个(页.总数, 'user')} · Page ${页.页码}`),
    页,
    翻到,
  );

/** 空着的时候不占地方。 */
export class 状态行 {
  /**
   * One element is kept and its text changed, because a live region announces changes to content
   * it already contains.
   */
  readonly 根元素 = 创建元素('p', { className: 'status', role: 'status', 'aria-live': 'polite' });

  /**
   * An empty string clears the line, and the stylesheet then takes the empty element out of the
   * layout flow.
   */
  说(文字: string, 是错误 = false): void {
    this.根元素.textContent = 文字;
    this.根元素.classList.toggle('error', 是错误);
  }
}
