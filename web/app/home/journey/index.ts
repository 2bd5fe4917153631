/*
 * Creates the journey page from the navigation context it receives.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 旅程页 } from './journey-page';

export const 创建旅程页: 建页面 = (上下文) => new 旅程页(上下文);
