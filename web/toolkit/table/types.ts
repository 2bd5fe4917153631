/*
 * Holds the shapes shared by the table, its renderers and its owner, along with small helpers for
 * the page count and cell values. The owner fills in the configuration; the table sends a load
 * request and gets back rows and a total.
 */
import type { 样式 } from '../base';

export type 行键值 = number | string;
export type 排序项 = { field: string; direction: 'asc' | 'desc' };
/** 字段名 → 筛选文字；没有筛选的列不在里面。 */
export type 筛选条件 = Record<string, string>;

export type 表格列配置<行> = {
  字段名: string;
  显示名: string;
  可排序?: boolean | undefined;
  可筛选?: boolean | undefined;
  列最小宽度?: string | undefined;
  列最大宽度?: string | undefined;
  /** 给出文字或元素；给出别的就退回 `格式化`。 */
  渲染函数?: ((值: unknown, 行: 行) => unknown) | undefined;
  格式化?: ((值: unknown) => string | null | undefined) | undefined;
};

export type 行操作<行> = {
  名称: string;
  /** 答 {需要刷新: true} 时，表格随后重新加载。 */
  回调: (行: 行) => unknown;
};

export type 顶部操作 = { 名称: string; 回调: (事件: MouseEvent) => void | Promise<void> };

export type 表格加载请求 = {
  页码: number;
  每页数量: number;
  排序列表: 排序项[];
  筛选条件: 筛选条件;
  /** 有了更新的请求，或表格离开了文档，就中止。 */
  信号: AbortSignal;
};

export type 表格加载结果<行> = { 数据: 行[]; 总数: number };

export type 表格配置<行> = {
  /** 一页之内不可重复。 */
  行键: (行: 行, 序号: number) => 行键值;
  列配置: 表格列配置<行>[];
  加载数据: (请求: 表格加载请求) => Promise<表格加载结果<行>>;
  操作列表?: 行操作<行>[] | undefined;
  顶部操作列表?: 顶部操作[] | undefined;
  每页数量?: number | undefined;
  列最小宽度?: string | undefined;
  列最大宽度?: string | undefined;
  可访问名称?: string | undefined;
  宿主样式?: 样式 | undefined;
};

/**
 * 总数量 counts the rows of all pages, not just the loaded one.
 */
export type 分页配置 = { 当前页码: number; 每页数量: number; 总数量: number };

/**
 * At least 1: a total of 0 gives 1 page, and 12 at 10 per page gives 2.
 */
export function 计算总页数({ 总数量, 每页数量 }: 分页配置): number {
  return Math.max(1, Math.ceil(总数量 / 每页数量));
}

export function 取字段值(行: unknown, 字段名: string): unknown {
  return (行 as Record<string, unknown>)[字段名];
}

/** 没有值写作 NULL，表格里和剪贴板里都一样。 */
export function 转为文字(值: unknown): string {
  return 值 === null || 值 === undefined ? 'NULL' : String(值);
}
