/*
 * Builds the shelf page from the context, the user's id and whether a flow is active.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 有活动流程 } from '../../shell/navigation/router';
import { 装备库页 } from './shelf-page';

export const 创建装备库页: 建页面 = (上下文, { 用户 }) => new 装备库页(上下文, 用户.id, 有活动流程());
