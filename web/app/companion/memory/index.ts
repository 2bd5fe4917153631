/*
 * Creates the memory page for the given user, starting in the universe view.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 记忆页 } from './memory-page';

export const 创建记忆页: 建页面 = (上下文, { 用户 }) => new 记忆页(上下文, 'universe', 用户.id);
