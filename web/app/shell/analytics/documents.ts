/*
 * Writes single analytics events as documents, each under an id that names the user and the
 * occurrence. The 记录 helpers check the user's choice, optionally look for an existing document,
 * then write, and they swallow failures. 写入分析文档 does neither check and lets errors through, so its
 * direct callers must handle both.
 */
import { v4 as 新编号 } from 'uuid';
import { 文档写入契约, 文档契约 } from '../../../toolkit/contracts/api/documents';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 取用户业务日期, 账号时区 } from '../session/business-day';
import { 可用使用分析, 安静请求 } from './allowed';

const 单个 = { collection: 'events', filters: {}, limit: 1, skip: 0 } as const;

/**
 * Spread last into the document, so a caller's field of the same name cannot replace these dates.
 */
const 公共字段 = (): JSON对象 => {
  const 现在 = new Date().toISOString();
  return {
    anonymousRetention: true,
    date: 取用户业务日期(),
    timeZone: 账号时区(),
    createdAt: 现在,
    updatedAt: 现在,
  };
};

export async function 写入分析文档(
  用户id: string,
  documentId: string,
  eventName: string,
  字段: JSON对象,
): Promise<void> {
  await 安静请求(用户id, 文档写入契约, {
    operation: 'set',
    documentId,
    ...单个,
    data: { eventName, ...字段, ...公共字段() },
  });
}

async function 已有(用户id: string, documentId: string): Promise<boolean> {
  const 回答 = await 安静请求(用户id, 文档契约, { operation: 'get', documentId, ...单个 });
  return 回答.data.length > 0;
}

/** 记不下就算了：使用分析从不打扰人。 */
async function 记录(用户id: string, 后缀: string, eventName: string, 字段: JSON对象, 先查 = false): Promise<void> {
  if (!可用使用分析(用户id)) return;
  const id = `analytics:${用户id}:${后缀}`;
  try {
    // Skips the write when the id exists, which keeps the first document and its createdAt.
    if (先查 && (await 已有(用户id, id))) return;
    await 写入分析文档(用户id, id, eventName, 字段);
  } catch {
    // 下次同样的事再记。
  }
}

/**
 * 键 must identify one completion: the same key is written once and later calls change nothing.
 */
export const 记录任务完成事件 = (用户id: string, 键: string): Promise<void> =>
  记录(用户id, 键, 'protocol_task_completed', {}, true);

/**
 * A new identifier in the suffix makes each call its own document, so no lookup is needed.
 */
export const 记录一次性事件 = (用户id: string, 事件: string, 字段: JSON对象): Promise<void> =>
  记录(用户id, `${事件}:${新编号()}`, 事件, 字段);

export const 记录渠道事件 = (用户id: string, 事件: string, channel: string, size: string): Promise<void> =>
  记录一次性事件(用户id, 事件, { channel, size });

export const 记录评分请求事件 = (
  用户id: string,
  trigger: 'unbox' | 'plan',
  连续天数: number,
  打卡天数: number,
): Promise<void> =>
  记录(
    用户id,
    `review-prompt-requested:${Date.now()}`,
    'review_prompt_requested',
    { trigger, streak_days: 连续天数, checkin_days: 打卡天数 },
    true,
  );
