/*
 * Contributes three migrations and nothing else, in the order listed.
 */
import { 删几个会话迁移, 删对话迁移, 轮次表迁移 } from '../model/ai-turns';
import type { 主题 } from './subject';

export const 对话观测: 主题 = { 迁移们: [轮次表迁移, 删对话迁移, 删几个会话迁移] };
