/*
 * Builds a new 衣柜页 for each context it is given.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 衣柜页 } from './wardrobe-page';

export const 创建衣柜页: 建页面 = (上下文) => new 衣柜页(上下文);
