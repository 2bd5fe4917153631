import * as 名单 from './list';
import type { 主题 } from './subject';

export const 主题们: readonly 主题[] = Object.values(名单);
