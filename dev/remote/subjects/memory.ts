import 添加记忆 from '../interface/memory/add';
import 数记忆 from '../interface/memory/count';
import 列出记忆 from '../interface/memory/list';
import type { 主题 } from './subject';

export const 记忆: 主题 = { 接口们: [添加记忆, 数记忆, 列出记忆] };
