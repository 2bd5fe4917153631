/*
 * Builds the cabinet page from the page context and the user's id.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 展柜组件 } from './page';

export const 创建展柜页: 建页面 = (上下文, { 用户 }) => new 展柜组件(上下文, 用户.id);
