/*
 * Holds the contract between the profile page and its editors, and the small builders they share.
 * Editors get a 个人页面, read the user from it and call back to change or reload what it shows. The
 * builders wrap the shell's rows, buttons and layers with this page's classes, haptics and focus
 * markers.
 */
import { type 元素选项, 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 开关组件 } from '../../../toolkit/form/switch';
import type { 图标名 } from '../../../toolkit/icons';
import type { 用户档案 } from '../../shell/data/profiles';
import { 创建列表行, 创建按钮, 创建顶栏 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 轻触再 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import type { 当前用户 } from '../../shell/session/current-user';

/** 各个编辑器和设置行从个人页得到的东西。 */
export type 个人页面 = {
  readonly 根: ShadowRoot;
  readonly 导航: 页面上下文;
  readonly 用户: 当前用户;
  /**
   * Can be null, so the profile editors take a loaded profile as a separate argument.
   */
  readonly 档案: 用户档案 | null;
  readonly 删除操作id: string;
  退出登录(): Promise<void>;
  /** 正在传的那一张先显示出来，带着忙碌的样子；null 是传完了。 */
  换着头像(地址: string | null): void;
  /** 记到外壳的用户上，并且重画。 */
  改用户(改动: Partial<当前用户>): void;
  /** 刚存了什么：重读并重画。读不到不算没存上，过一会儿自己再读。 */
  重载(): Promise<void>;
};

export const 小字 = (children: 子内容): HTMLElement => 创建元素('p', { className: 'profile-note', children });

/**
 * 选项 is spread last and can replace the class or label.
 */
export const 创建输入框 = (名称: string, 选项: 元素选项<HTMLInputElement> = {}): HTMLInputElement =>
  创建元素('input', { className: 'profile-input', ariaLabel: 名称, ...选项 });

export const 创建字段 = (标签: string, 控件: HTMLElement): HTMLElement =>
  创建元素('label', { className: 'profile-field', children: [创建元素('span', { children: 标签 }), 控件] });

/** 答一个关上它的函数。 */
export function 打开资料详情页(根: ShadowRoot, 标题: string, 各块: 子内容, 埋点名?: string): () => Promise<void> {
  // The back button reads 层 only when pressed, by which time it has been assigned.
  const 内容 = 块('profile-detail-column', [创建顶栏({ 标题, 返回: () => 关闭交互层(层) }), 各块]);
  const 层 = 创建元素('section', {
    className: 'profile-detail',
    role: 'dialog',
    ariaLabel: 标题,
    'data-track-page': 埋点名,
    children: 内容,
  });
  打开交互层(根, 层, 层, 'detail');
  // Resolves once the layer has closed, or at once if it was already removed, so callers can await
  // it either way.
  return () => (层.isConnected ? new Promise((关上了) => 关闭交互层(层, false, 关上了)) : Promise.resolve());
}

export type 设置行配置 = {
  图标: 图标名;
  标题: string;
  说明?: string;
  尾部?: 子内容;
  危险?: boolean;
  点击: () => unknown;
};

export function 创建设置行({ 图标, 标题, 说明, 尾部, 危险, 点击 }: 设置行配置): HTMLElement {
  const 行 = 创建列表行({
    开头: 创建线条图标(图标, 21, 1.8),
    标题,
    说明,
    结尾: 尾部,
    点击: 轻触再(点击),
  });
  // The comparison matters: toggle with undefined would flip the class on instead of leaving it
  // off.
  行.classList.toggle('profile-danger', 危险 === true);
  return 行;
}

export function 创建开关行(
  标题: string,
  说明: string | undefined,
  值: boolean,
  变了: (值: boolean, 开关: 开关组件) => unknown,
  图标?: 图标名,
): HTMLElement {
  const 开关 = new 开关组件({ 值, 可访问名称: 标题 });
  // Hands over the switch too, so the handler can act on it.
  开关.监听发出事件('变化', () => void 变了(开关.获得值(), 开关));
  return 创建列表行({ ...(图标 && { 开头: 创建线条图标(图标, 21, 1.8) }), 标题, 说明, 结尾: 开关 });
}

export const 创建小按钮 = (文字: string, 按下: () => void, ariaLabel?: string): HTMLButtonElement =>
  创建按钮(文字, {
    种类: '次要',
    大小: '小',
    ariaLabel,
    'data-focus': ariaLabel ?? 文字,
    onclick: 轻触再(按下),
  });

export const 创建卡头 = (标题: string, 按钮?: HTMLElement | false): HTMLElement =>
  块('profile-card-head', [创建元素('h2', { children: 标题 }), 按钮]);
