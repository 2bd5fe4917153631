/*
 * Builds the chat page from the context and the user's id.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 聊天页 } from './chat-page';

export const 创建聊天页: 建页面 = (上下文, { 用户 }) => new 聊天页(上下文, 用户.id);
