/*
 * Holds what the announcement views share: the request wrapper, badges, short texts, the filter
 * group and the revoke question. Requests go through 公告请求, which turns the response into a 公告结果,
 * so callers check 成功 and either use the data or show a ready message.
 */
import { 创建元素 } from '../../toolkit/base';
import type { 公告受众, 公告状态 } from '../../toolkit/contracts/announcement';
import type { 回答, 契约, 正文 } from '../../toolkit/contracts/api/contract';
import type { 标准接口响应 } from '../../toolkit/contracts/envelope';
import { 显示确认对话框 } from '../../toolkit/dialogs';
import type { 调用结果 } from '../../toolkit/request/call';
import { 获得接口错误提示 } from '../../toolkit/request/failure-texts';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建状态标签 } from '../kit/blocks';
import { 创建分段选择 } from '../kit/controls';
import { 完整时间 } from '../kit/formats';
import { 后台安静调用 } from '../token';

/** 没等到回答的，服务也许已经办了。 */
export type 公告结果<数据> = { 成功: true; 数据: 数据 } | { 成功: false; 消息: string; 没回音: boolean };

function 解读公告响应<约 extends 契约>(响应: 调用结果<约>): 公告结果<回答<约>> {
  if (响应.status === 'success') return { 成功: true, 数据: 响应.data };
  // Only the unexpected status sets 没回音; other failures count as an answer from the service.
  return { 成功: false, 消息: 获得接口错误提示(响应 as 标准接口响应), 没回音: 响应.status === 'unexpected' };
}

/**
 * NoInfer makes the contract alone fix the type, so the body is checked against it and cannot
 * widen it.
 */
export const 公告请求 = async <约 extends 契约>(约: 约, 体: NoInfer<正文<约>>) =>
  解读公告响应<约>(await 后台安静调用(约, 体));

export const 公告状态徽标 = (状态: 公告状态) =>
  ({
    draft: () => 创建状态标签(双语('草稿', 'Draft')),
    published: () => 创建状态标签(双语('已发布', 'Published'), 'ok'),
    revoked: () => 创建状态标签(双语('已撤回', 'Revoked'), 'warn'),
  })[状态]();

export const 阅读徽标 = (读于: string | null) =>
  读于 ? 创建状态标签(双语('已读', 'Read'), 'ok') : 创建状态标签(双语('未读', 'Unread'));
/**
 * Keeps the first 16 characters of 完整时间, so a change to that format also changes what is cut off
 * here.
 */
export const 公告时间 = (时间: string | null) => (时间 ? 完整时间(时间).slice(0, 16) : '—');
export const 范围文案 = (范围: 公告受众) =>
  范围 === 'all' ? 双语('全体用户', 'All users') : 双语('指定用户', 'Selected users');
export const 找人占位 = () => 双语('搜索昵称 / 手机号 / 用户ID', 'Search nickname / phone / user ID');

export function 公告标题({ titleZh, titleEn }: { titleZh: string; titleEn: string }): HTMLElement {
  // Chinese comes first and English fills in when it is empty. The lang attribute below follows
  // the same choice, so the two must change together.
  const title = titleZh || titleEn;
  return 创建元素('span', { className: 'notice-title', lang: titleZh ? 'zh-CN' : 'en-US', title, children: title });
}

/** 还没读到数的时候，只有名字。 */
export const 创建筛选组 = <值>(
  名称: string,
  项们: [值, string, number | undefined][],
  当前: 值,
  选择: (值: 值) => unknown,
) =>
  创建分段选择(
    项们.map(([值, 标签, 数]) => ({
      值,
      名称: 数 === undefined ? 标签 : `${标签} ${数}`,
      读作: 双语(`筛选：${标签}`, `Filter: ${标签}`),
    })),
    当前,
    选择,
    名称,
  );

export const 确认撤回 = () =>
  显示确认对话框(
    双语('确认撤回这条公告？', 'Revoke this announcement?'),
    双语(
      '撤回后用户不会再看到它，已读记录会保留。撤回了就不能再发布。',
      'Users will no longer see it. Read records are kept. It cannot be published again.',
    ),
    { 确定文本: 双语('撤回', 'Revoke'), 危险: true },
  );
