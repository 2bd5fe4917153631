/*
 * Builds the common controls as plain elements carrying kit- classes; their look comes from 控件样式,
 * which has to be present in the same root. Callers' options pass through to 创建元素, while the kit's
 * own class is joined with theirs instead of being replaced.
 */
import { type 元素选项, 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 轻触再 } from '../native/haptics';
import { 创建线条图标, type 线条图标名 } from './line-icons';

type 按钮属性 = 元素选项<HTMLButtonElement>;

const 种类的类 = { 主要: 'kit-primary', 次要: 'kit-secondary', 危险: 'kit-danger', 安静: 'kit-quiet' };
const 大小的类 = { 大: 'kit-large', 中: '', 小: 'kit-small' };
/**
 * Drops empty and false parts, so a medium primary button gets 'kit-button kit-primary' with no
 * stray space.
 */
const 类名 = (...各个: (string | false | undefined)[]) => 各个.filter(Boolean).join(' ');

export type 按钮选项 = 按钮属性 & { 种类?: keyof typeof 种类的类; 大小?: keyof typeof 大小的类; 通栏?: boolean };

/** 其余选项照 `创建元素` 的来。忙碌的样子跟着 aria-busy，见 `以忙碌状态执行`。 */
export function 创建按钮(
  内容: 子内容,
  { 种类 = '主要', 大小 = '中', 通栏, ...其余 }: 按钮选项 = {},
): HTMLButtonElement {
  const className = 类名('kit-button', 种类的类[种类], 大小的类[大小], 通栏 && 'kit-wide', 其余.className);
  return 创建元素('button', { ...其余, className, children: 内容 });
}

/** 44 px 的圆按钮；`名称` 是读屏念的话。 */
export function 创建图标按钮(
  图标: 线条图标名,
  名称: string,
  { 有底, ...其余 }: 按钮属性 & { 有底?: boolean } = {},
): HTMLButtonElement {
  const className = 类名('kit-icon-button', 有底 && 'kit-raised', 其余.className);
  // Order matters: a caller's ariaLabel in 其余 wins over 名称, but className and the icon come last
  // and cannot be replaced.
  return 创建元素('button', { ariaLabel: 名称, ...其余, className, children: 创建线条图标(图标, 22) });
}

/**
 * The default name also applies when undefined is passed, which 创建顶栏 relies on when it has no
 * 返回名称.
 */
export const 创建返回按钮 = (回调: () => void, 名称 = 翻译固定文案('返回')): HTMLButtonElement =>
  创建图标按钮('chevron-left', 名称, {
    'data-focus': 'back',
    onclick: 轻触再(回调),
  });

export const 创建卡片 = (内容: 子内容, 选项: 元素选项<HTMLElement> = {}): HTMLElement =>
  创建元素('section', { ...选项, className: 类名('kit-card', 选项.className), children: 内容 });

/** 给了 onclick 是可以按的，否则只是一个标签。 */
export function 创建胶囊(内容: 子内容, { 选中, ...其余 }: 按钮属性 & { 选中?: boolean } = {}): HTMLElement {
  const 共同 = { ...其余, className: 类名('kit-chip', 其余.className), children: 内容 };
  // Only the button form carries aria-pressed; on a plain label 选中 has no effect.
  return 其余.onclick
    ? 创建元素('button', { 'aria-pressed': 选中, ...共同 })
    : 创建元素('span', 共同 as 元素选项<HTMLSpanElement>);
}

export type 列表行配置 = { 标题: 子内容; 说明?: string | undefined; 开头?: Node; 结尾?: 子内容; 点击?: () => void };

/** 能点的行自带箭头。 */
export function 创建列表行({ 标题, 说明, 开头, 结尾, 点击 }: 列表行配置): HTMLElement {
  const children = [
    开头,
    创建元素('span', { className: 'kit-row-text', children: [标题, 说明 && 创建元素('small', { children: 说明 })] }),
    创建元素('span', { className: 'kit-row-end', children: [结尾, 点击 && 创建线条图标('chevron-right', 18)] }),
  ];
  // 点击 is attached as it is, without the 轻触再 wrapper that 创建返回按钮 uses.
  return 点击
    ? 创建元素('button', { className: 'kit-row', onclick: 点击, children })
    : 创建元素('div', { className: 'kit-row', children });
}

/**
 * Without 返回 an empty span still takes the first of the bar's three grid columns; otherwise the
 * title would slide into it and no longer be centred.
 */
export type 顶栏配置 = { 标题: string | Node; 返回?: (() => void) | undefined; 返回名称?: string; 右侧?: 子内容 };

/** 文字的标题就是这一页的 h1。安全区和吸顶由页面自己定。 */
export const 创建顶栏 = ({ 标题, 返回, 返回名称, 右侧 }: 顶栏配置): HTMLElement =>
  块(
    'kit-top-bar',
    返回 ? 创建返回按钮(返回, 返回名称) : 创建元素('span'),
    typeof 标题 === 'string' ? 创建元素('h1', { children: 标题 }) : 标题,
    创建元素('span', { children: 右侧 }),
  );
