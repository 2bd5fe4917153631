import type { 建页面 } from '../shell/app/page-table';
import { 饮食页 } from './day/diet-page';

export const 创建饮食页: 建页面 = (上下文, { 用户 }) => new 饮食页(上下文, 用户.id);
