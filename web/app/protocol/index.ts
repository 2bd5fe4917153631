/*
 * Builds the plan page from the page context and the user's id.
 */
import type { 建页面 } from '../shell/frame/page-element';
import { 协议页面 } from './page/protocol-page';

export const 创建计划页: 建页面 = (上下文, { 用户 }) => new 协议页面(上下文, 用户.id);
