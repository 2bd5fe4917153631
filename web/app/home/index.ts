/*
 * Wraps the 首页 constructor in a plain factory function.
 */
import type { 建页面 } from '../shell/frame/page-element';
import { 首页 } from './home-page';

export const 创建首页: 建页面 = (上下文, 环境) => new 首页(上下文, 环境);
