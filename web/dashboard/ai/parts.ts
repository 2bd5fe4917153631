/*
 * Small helpers shared by the AI views: user labels, avatars, end-state tags, folds, preformatted
 * text and turn summaries. They hold no state and either return new elements or derive values from
 * their arguments.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import type { AI轮次摘要, 结束方式 } from '../../toolkit/contracts/api/dashboard-ai';
import { 创建图标 } from '../../toolkit/icons';
import { 创建状态标签 } from '../kit/blocks';
import { 块 } from '../kit/controls';
import { 毫秒文案, 计数文案 } from '../kit/formats';
import { 翻译固定文案 } from '../texts';

export const 显示名 = ({ nickname, userId }: { nickname: string; userId: string }): string => nickname || userId;

/**
 * Spreading splits the name by code point, so a leading emoji is not cut in half; an empty name
 * gives an avatar without a letter.
 */
export const 创建头像 = (名字: string, 大 = false) =>
  创建元素('span', {
    className: 大 ? 'ai-avatar large' : 'ai-avatar',
    'aria-hidden': true,
    children: [...名字][0]?.toUpperCase(),
  });

export function 结束方式标签(方式: 结束方式): HTMLElement {
  const 色调 = ({ 完成: 'ok', 中断: 'warn', 异常: 'err', 拦截: 'block', 未结束: 'mute' } as const)[方式];
  return 创建状态标签(翻译固定文案(方式 === '中断' ? '超时' : 方式), 色调);
}

export const 创建折叠块 = (摘要: 子内容, 内容: 子内容, open = false) =>
  创建元素('details', {
    className: 'ai-fold',
    open,
    children: [
      创建元素('summary', { className: 'ds-row', children: [摘要, 创建图标('chevron-down', 16)] }),
      块('ds-stack', 内容),
    ],
  });

export const 创建原样文本 = (文字: string) => 创建元素('pre', { className: 'ai-pre', children: 文字 });

export function 读JSON(文字: string): unknown {
  try {
    return JSON.parse(文字);
  } catch {
    return undefined;
  }
}

/**
 * Only objects, arrays and null are printed again with indentation. Text that does not parse, and
 * bare values such as 12, are shown exactly as received.
 */
export function 创建排版文本(文字: string): HTMLElement {
  const 值 = 读JSON(文字);
  return 创建原样文本(typeof 值 === 'object' ? JSON.stringify(值, null, 2) : 文字);
}

/**
 * Sorts a copy and compares start times as text, which relies on them sharing one sortable format.
 */
export const 新的在前 = (轮次们: AI轮次摘要[]) =>
  [...轮次们].sort((甲, 乙) => 乙.startedAt.localeCompare(甲.startedAt));

export const 轮次用量文案 = (轮: AI轮次摘要, 次: string): string =>
  [`${轮.modelRequests} ${次}`, `${计数文案(轮.inputTokens + 轮.outputTokens)} token`, 毫秒文案(轮.durationMs)].join(
    ' · ',
  );
