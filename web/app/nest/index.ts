/*
 * Passes the page context and the user's id to 小窝组件.
 */
import type { 建页面 } from '../shell/frame/page-element';
import { 小窝组件 } from './page/nest-page';

export const 创建小窝页: 建页面 = (上下文, { 用户 }) => new 小窝组件(上下文, 用户.id);
