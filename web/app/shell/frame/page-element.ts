/*
 * Describes what a page may implement and what it is given, and calls its two switching hooks.
 * Both calls go through 告诉, which returns without waiting for asynchronous work and logs a
 * failure.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import type { 页面上下文 } from '../navigation/page-context';
import type { 当前用户 } from '../session/current-user';
import type { 首页摘要 } from './home-summary';

/** 外壳对页面说的话；页面只实现它关心的。 */
export type 页面生命周期 = {
  当页面激活(): void | Promise<void>;
  当页面停用(): void | Promise<void>;
  后台刷新(用户: 当前用户): void | Promise<void>;
};
export type 应用页面 = HTMLElement & Partial<页面生命周期>;

/** 外壳交给每个页面的东西，页面各取所需。 */
export type 页面环境 = { 用户: 当前用户; 摘要: 首页摘要; 退出登录: () => Promise<void> };
export type 建页面 = (上下文: 页面上下文, 环境: 页面环境) => 应用页面;

/** 页面自己出错，不该挡住切换。 */
function 告诉(动作: () => void | Promise<void> | undefined): void {
  // Calling 动作 inside the executor turns a synchronous throw into a rejection, so one catch covers
  // both kinds.
  new Promise((完成) => 完成(动作())).catch((错误: unknown) => 获得网页日志().error('页面切换时出错', 错误));
}

export const 激活页面 = (页面: 应用页面): void => 告诉(() => 页面.当页面激活?.());
export const 停用页面 = (页面: 应用页面): void => 告诉(() => 页面.当页面停用?.());
