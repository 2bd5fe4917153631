import * as z from 'zod';
import { API管理器 } from '../../toolkit/request/api-manager';

export type 列值 = string | number | boolean | null;
export type 数据行 = Record<string, 列值>;

const 列值模式 = z.union([z.string(), z.number(), z.boolean(), z.null()]);
const 列记录模式 = z.object({
  name: z.string(),
  type: z.string(),
  notnull: z.number(),
  /** 在主键里排第几；0 表示不在主键里。 */
  pk: z.number(),
  dflt_value: z.string().nullish(),
});
const 查询结果模式 = z.object({
  rows: z.array(z.record(z.string(), 列值模式)),
  numAffectedRows: z.number().optional(),
});

export type 列记录 = z.infer<typeof 列记录模式>;
export type 查询结果 = z.infer<typeof 查询结果模式>;
export type 语句 = { sql: string; parameters: 列值[] };

const 路径 = '/api/admin-sqlite/';

/** 没有回答数据就抛出，附上服务说的原因；不弹提示，由页面自己说。 */
async function 安静地请求(名称: string, 体: Record<string, string | 列值[]>, 信号?: AbortSignal) {
  const 响应 = await API管理器.请求postJson(路径 + 名称, 体, { 信号 });
  if (响应.status === 'success') return 响应.data;
  const 详情 = 'detail' in 响应 ? 响应.detail : undefined;
  throw new Error(String(详情 ?? (typeof 响应.data === 'string' ? 响应.data : JSON.stringify(响应.data))));
}

export const 读取版本 = async (信号: AbortSignal): Promise<string> =>
  z.object({ version: z.string() }).parse(await 安静地请求('get-database-info', {}, 信号)).version;

export const 读取表名们 = async (信号: AbortSignal): Promise<string[]> =>
  z.object({ tables: z.array(z.string()) }).parse(await 安静地请求('get-tables', {}, 信号)).tables;

const 读出列们 = (数据: unknown): 列记录[] => z.object({ columns: z.array(列记录模式) }).parse(数据).columns;

export const 安静地读取列们 = async (tableName: string, 信号: AbortSignal): Promise<列记录[]> =>
  读出列们(await 安静地请求('get-table-schema', { tableName }, 信号));

/** 失败时会提示。 */
export const 读取列们 = async (tableName: string, 信号: AbortSignal): Promise<列记录[]> =>
  读出列们(await API管理器.请求postJson并处理错误(`${路径}get-table-schema`, { tableName }, { 信号 }));

export const 安静地执行 = async (语句: 语句): Promise<查询结果> =>
  查询结果模式.parse(await 安静地请求('execute-query', 语句));

/** 失败时会提示。 */
export const 执行 = async (语句: 语句, 信号: AbortSignal): Promise<查询结果> =>
  查询结果模式.parse(await API管理器.请求postJson并处理错误(`${路径}execute-query`, 语句, { 信号 }));

export async function 数行数(计数: 语句, 信号: AbortSignal): Promise<number> {
  const [计数行, ...多余的] = (await 执行(计数, 信号)).rows;
  if (!计数行 || 多余的.length > 0) throw new Error('查询表格总数时未得到唯一计数行');
  return z.int().nonnegative().parse(计数行.count);
}
