/*
 * Gives typed access to the admin database endpoints: version, table names, columns, statements
 * and row counts. Functions built on 安静取得 leave reporting a failure to the caller, while those
 * built on 调用 also tell the user.
 */
import * as z from 'zod';
import { 执行语句契约, 数据库信息契约, 表名契约, 表结构契约 } from '../../toolkit/contracts/api/admin';
import type { 回答 } from '../../toolkit/contracts/api/contract';
import { 安静取得, 调用 } from '../../toolkit/request/call';

export type 列值 = string | number | boolean | null;
export type 数据行 = Record<string, 列值>;

/** `pk` 是在主键里排第几；0 表示不在主键里。 */
export type 列记录 = 回答<typeof 表结构契约>['columns'][number];
export type 查询结果 = 回答<typeof 执行语句契约>;
export type 语句 = { sql: string; parameters: 列值[] };

export const 读取版本 = async (信号: AbortSignal): Promise<string> =>
  (await 安静取得(数据库信息契约, {}, { 信号 })).version;

export const 读取表名们 = async (信号: AbortSignal): Promise<string[]> =>
  (await 安静取得(表名契约, {}, { 信号 })).tables;

export const 安静地读取列们 = async (tableName: string, 信号: AbortSignal): Promise<列记录[]> =>
  (await 安静取得(表结构契约, { tableName }, { 信号 })).columns;

/** 失败时会提示。 */
export const 读取列们 = async (tableName: string, 信号: AbortSignal): Promise<列记录[]> =>
  (await 调用(表结构契约, { tableName }, { 信号 })).columns;

/**
 * Takes no signal, so the request is not cancelled when its view goes away.
 */
export const 安静地执行 = async (语句: 语句): Promise<查询结果> => 安静取得(执行语句契约, 语句);

/** 失败时会提示。 */
export const 执行 = async (语句: 语句, 信号: AbortSignal): Promise<查询结果> => 调用(执行语句契约, 语句, { 信号 });

/**
 * Expects one row with a column named count: [{ count: 42 }] gives 42, while no row, two rows or a
 * negative or fractional count throws.
 */
export async function 数行数(计数: 语句, 信号: AbortSignal): Promise<number> {
  const [计数行, ...多余的] = (await 执行(计数, 信号)).rows;
  if (!计数行 || 多余的.length > 0) throw new Error('查询表格总数时未得到唯一计数行');
  return z.int().nonnegative().parse(计数行.count);
}
