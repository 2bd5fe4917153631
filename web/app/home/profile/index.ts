/*
 * Creates a new 个人档案页 from the given context and environment.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 个人档案页 } from './profile-page';

export const 创建个人页: 建页面 = (上下文, 环境) => new 个人档案页(上下文, 环境);
