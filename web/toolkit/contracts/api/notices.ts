/*
 * Contracts for paging through notices, opening one, marking it read and counting the unread.
 * Opening and marking share one body rule and one failure, so an unavailable notice looks the same
 * in both.
 */
import * as z from 'zod';
import { 应用公告列表项模式, 应用公告详情模式 } from '../announcement';
import { 限长文本 } from '../limited-text';
import { 可存标识模式 } from '../storable-id';
import { 定契约, 定远端契约, 应用前缀 } from './contract';

/** 撤回了的、不是发给这个人的，都答不存在。 */
const 某条 = { 仅远端: true, 正文: z.object({ id: 限长文本(200, 可存标识模式) }), 失败: ['公告不存在'] } as const;

/**
 * Pages count from 1, so page 0 is refused.
 */
export const 公告列表契约 = 定远端契约('notice/list', {
  正文: z.object({ page: z.int().min(1).max(1_000_000), size: z.int().min(1).max(100) }),
  成功: z.object({ items: z.array(应用公告列表项模式), total: z.int() }),
  可重问: true,
});

export const 公告详情契约 = 定契约({ ...某条, 路径: `${应用前缀}notice/detail`, 成功: 应用公告详情模式, 可重问: true });

/** 再读一次，仍是第一次读的时间。 */
export const 公告已读契约 = 定契约({
  ...某条,
  路径: `${应用前缀}notice/read`,
  成功: z.object({ readAt: z.string().default('') }),
  可重问: true,
});

export const 未读公告数契约 = 定远端契约('notice/unread-count', {
  正文: z.object({}),
  成功: z.object({ unread: z.int() }),
  可重问: true,
});
