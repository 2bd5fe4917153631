import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 文档写入契约, 文档契约 } from '../../../toolkit/contracts/api/documents';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 调用 } from '../../../toolkit/request/call';
import { 限时 } from './time-limit';

type 文档正文 = 正文<typeof 文档契约>;

export type 集合名 =
  | 'diet_records'
  | 'meal_photos'
  | 'user_assets'
  | 'user_feedback'
  | 'user_menstrual_cycles'
  | 'user_profiles'
  | 'user_protocols'
  | 'user_weekly_reports';

type 查询 = {
  filters?: Record<string, string>;
  orderBy?: { field: string; direction: 'asc' | 'desc' };
  limit?: number;
};

export const 查询请求体 = (collection: 集合名, { filters = {}, limit = 1, ...其余 }: 查询 = {}): 文档正文 => ({
  operation: 'get',
  collection,
  filters,
  ...其余,
  limit,
  skip: 0,
});

export type 写入操作 =
  | { operation: 'add'; data: JSON对象 }
  | { operation: 'update' | 'set'; documentId: string; data: JSON对象 }
  | { operation: 'remove'; documentId: string };

export const 写入请求体 = (collection: 集合名, 操作: 写入操作): 文档正文 => ({
  collection,
  filters: {},
  limit: 1,
  skip: 0,
  ...操作,
});

/**
 * 失败时已经提示过用户，并且抛出。
 * 分几步做的事从头到尾给同一个令牌：中途换了人，也不会写到别人名下。
 */
export async function 读取集合(集合: 集合名, 条件?: 查询, token?: string | null): Promise<unknown> {
  return (await 调用(文档契约, 查询请求体(集合, 条件), { ...限时, 授权token: token })).data;
}

/** 同上。要改的文档不在时不算失败，只是答 `updated: 0`。 */
export function 写入集合(集合: 集合名, 操作: 写入操作, token?: string | null): Promise<回答<typeof 文档写入契约>> {
  return 调用(文档写入契约, 写入请求体(集合, 操作), { ...限时, 授权token: token });
}
