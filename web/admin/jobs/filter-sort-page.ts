/*
 * Filters, sorts and pages records held in memory, in that order, so the total counts the matches
 * rather than the page.
 */
import type { 排序项, 表格加载结果, 表格加载请求 } from '../../toolkit/table/types';

type 记录 = Record<string, unknown>;

const 没有 = (值: unknown): boolean => 值 === null || 值 === undefined;

function 比较值(甲: unknown, 乙: unknown): number {
  if (甲 === 乙) return 0;
  // Null against 3 gives 0 - 1 = -1, so null comes first; two missing values give 0.
  if (没有(甲) || 没有(乙)) return Number(没有(乙)) - Number(没有(甲));
  if (typeof 甲 === 'number' && typeof 乙 === 'number') return 甲 - 乙;
  return String(甲).localeCompare(String(乙));
}

function 比较记录(甲: 记录, 乙: 记录, 排序列表: readonly 排序项[]): number {
  for (const { field, direction } of 排序列表) {
    const 差 = 比较值(甲[field], 乙[field]);
    // Descending order flips the sign for missing values too, which puts them last.
    if (差 !== 0) return direction === 'asc' ? 差 : -差;
  }
  return 0;
}

/** 给全在内存里的记录当表格的加载函数；没有值的排在有值的前面。 */
export function 筛选排序分页<行 extends 记录>(
  记录们: readonly 行[],
  { 页码, 每页数量, 排序列表, 筛选条件 }: Omit<表格加载请求, '信号'>,
  可筛选字段: readonly string[],
): 表格加载结果<行> {
  const 筛选们 = 可筛选字段.flatMap((字段) => {
    // An empty filter text is falsy and drops out here.
    const 文字 = 筛选条件[字段]?.toLocaleLowerCase();
    return 文字 ? [{ 字段, 文字 }] : [];
  });
  // Filter returns a new array, so the sort leaves the caller's untouched.
  const 全部 = 记录们
    .filter((记录) =>
      筛选们.every(({ 字段, 文字 }) =>
        String(记录[字段] ?? '')
          .toLocaleLowerCase()
          .includes(文字),
      ),
    )
    .sort((甲, 乙) => 比较记录(甲, 乙, 排序列表));
  // Page 2 with 3 per page starts at index 3.
  const 起点 = (页码 - 1) * 每页数量;
  return { 数据: 全部.slice(起点, 起点 + 每页数量), 总数: 全部.length };
}
