/*
 * Defines the admin calls for notices: listing, reading, saving, publishing, revoking and deleting
 * them, and finding who receives or has read them. Saving returns the id that the later calls
 * take. The reads keep the default retry rule of 定后台契约, and the writes each bring their own.
 */
import * as z from 'zod';
import {
  公告保存请求模式,
  公告保存错误模式,
  公告候选用户模式,
  公告列表项模式,
  公告删除撤回错误模式,
  公告发布错误模式,
  公告收件人模式,
  公告状态模式,
  公告详情模式,
  公告阅读筛选模式,
} from '../announcement';
import { 认得才重问 } from './contract';
import { 分页, 定后台契约, 搜索词 } from './dashboard';

/**
 * Stricter than a plain number: -1 and 1.5 both fail to parse.
 */
const 数 = z.int().min(0);
const 某条 = z.object({ id: z.string() });
const 不存在 = ['公告不存在'] as const;

export const 后台公告列表契约 = 定后台契约('notice/list', {
  正文: z.object({ ...分页, status: 公告状态模式.nullable() }),
  成功: z.object({
    summary: z.object({ all: 数, published: 数, draft: 数, revoked: 数 }),
    items: z.array(公告列表项模式),
    total: 数,
  }),
});

export const 后台公告详情契约 = 定后台契约('notice/detail', {
  正文: 某条,
  失败: 不存在,
  成功: 公告详情模式,
});

export const 公告收件人契约 = 定后台契约('notice/recipients', {
  正文: 某条.extend({ ...分页, filter: 公告阅读筛选模式, search: 搜索词 }),
  失败: 不存在,
  成功: z.object({ target: 数, read: 数, unread: 数, matched: 数, items: z.array(公告收件人模式) }),
});

export const 公告找人契约 = 定后台契约('notice/user-search', {
  正文: z.object({ ...分页, keyword: 搜索词 }),
  成功: z.object({ items: z.array(公告候选用户模式), total: 数 }),
});

/**
 * An `id` of null means a new notice and gives false; an `id` such as `n1` overwrites the same
 * notice, so it gives true.
 */
export const 保存公告契约 = 定后台契约('notice/save', {
  正文: 公告保存请求模式,
  失败: 公告保存错误模式.options,
  成功: 某条,
  // 新公告的编号由服务定：再问一次，就是两条。
  可重问: ({ id }: { id: string | null }) => id !== null,
});

/**
 * The body has only `id`, so the default rule would allow a retry everywhere; 认得才重问 limits it to
 * services that recognise repeats.
 */
const 只有状态 = { 正文: 某条, 成功: z.object({}), 可重问: 认得才重问 };
export const 发布公告契约 = 定后台契约('notice/publish', { ...只有状态, 失败: 公告发布错误模式.options });
export const 撤回公告契约 = 定后台契约('notice/revoke', { ...只有状态, 失败: 公告删除撤回错误模式.options });
export const 删除公告契约 = 定后台契约('notice/delete', { ...只有状态, 失败: 公告删除撤回错误模式.options });

export const 用户公告契约 = 定后台契约('user-notices', {
  正文: z.object({ ...分页, userId: z.string() }),
  成功: z.object({
    total: 数,
    read: 数,
    items: z.array(
      公告列表项模式
        .pick({ id: true, titleZh: true, titleEn: true, status: true, publishedAt: true })
        .extend({ readAt: 公告收件人模式.shape.readAt }),
    ),
  }),
});
