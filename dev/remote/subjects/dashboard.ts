/*
 * Gathers the dashboard's endpoint groups into one flat list, together with its two migrations.
 * The two scenes hold only a description here, with no functions or rules of their own.
 */
import { AI接口们 } from '../dashboard/ai';
import { 统计迁移 } from '../dashboard/counting';
import { 事件接口们 } from '../dashboard/events';
import { 增长接口们 } from '../dashboard/growth';
import { 记忆接口们 } from '../dashboard/memory';
import { 后台迁移 } from '../dashboard/tables';
import { 使用接口们 } from '../dashboard/usage';
import { 用户接口们 } from '../dashboard/users';
import { 查看记录接口们 } from '../dashboard/view-log';
import type { 主题 } from './subject';

export const 运营后台: 主题 = {
  迁移们: [后台迁移, 统计迁移],
  接口们: [...用户接口们, ...增长接口们, ...使用接口们, ...事件接口们, ...AI接口们, ...记忆接口们, ...查看记录接口们],
  场景们: {
    'vectors-down': { 说明: '向量服务不可用：每一次补算都失败' },
    'vectors-unconfigured': { 说明: '没有配置向量模型：只能看，不能补' },
  },
};
