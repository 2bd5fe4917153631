/*
 * Builds SQL text and parameters for browsing one table: a count and a page query, an insert, and
 * an update or delete aimed at a single row. Nothing is executed here. Names are quoted into the
 * text while values travel as parameters, so their order has to follow the order of the question
 * marks.
 */
import type { 排序项, 筛选条件 } from '../../toolkit/table/types';
import type { 列值, 列记录, 数据行, 语句 } from './database';

/** 名字写在反引号里，里面的反引号写两次；值只作为参数。 */
const 引用 = (名称: string): string => `\`${名称.replaceAll('`', '``')}\``;

type 查询范围 = { 页码: number; 每页数量: number; 排序列表: 排序项[]; 筛选条件: 筛选条件 };

export function 写查询(表名: string, { 页码, 每页数量, 排序列表, 筛选条件 }: 查询范围): { 计数: 语句; 一页: 语句 } {
  const 筛选们 = Object.entries(筛选条件).filter(([, 文字]) => 文字 !== '');
  // Without filters this is an empty string, which is falsy, so WHERE is left out; ORDER BY works
  // the same way.
  const 条件 = 筛选们.map(([列]) => `${引用(列)} LIKE ?`).join(' AND ');
  const 来源 = `${引用(表名)}${条件 && ` WHERE ${条件}`}`;
  const 次序 = 排序列表.map(({ field, direction }) => `${引用(field)} ${direction.toUpperCase()}`).join(', ');
  const 参数 = 筛选们.map(([, 文字]) => `%${文字}%`);
  // Pages count from 1: page 3 of 20 rows skips (3 - 1) * 20 = 40.
  return {
    计数: { sql: `SELECT COUNT(*) as count FROM ${来源}`, parameters: 参数 },
    一页: {
      sql: `SELECT * FROM ${来源}${次序 && ` ORDER BY ${次序}`} LIMIT ? OFFSET ?`,
      parameters: [...参数, 每页数量, (页码 - 1) * 每页数量],
    },
  };
}

/** 可以不填的：自动编号、有默认值的和可空的列。 */
export const 可以不填 = ({ pk, notnull, dflt_value }: 列记录): boolean =>
  pk === 1 || notnull === 0 || (dflt_value ?? null) !== null;

export function 写插入(表名: string, 数据: 数据行): 语句 {
  const 列们 = Object.keys(数据);
  const 问号们 = 列们.map(() => '?').join(', ');
  return {
    sql: `INSERT INTO ${引用(表名)} (${列们.map(引用).join(', ')}) VALUES (${问号们})`,
    parameters: Object.values(数据),
  };
}

/**
 * 用读来的键找回那一行。空的键不只一行会有，那时整行都要一字不差地对上，
 * 完全相同的几行里也只取一行；空值用 IS 来比，等号永远不成立。
 */
function 找到这一行(表名: string, 主键列: readonly string[], 行: 数据行): 语句 {
  const 键有空值 = 主键列.some((列) => 行[列] === null);
  const 列们 = 键有空值 ? Object.keys(行) : 主键列;
  const parameters = 列们.map((列): 列值 => {
    const 值 = 行[列];
    // Null is a real value and passes; undefined means the row lacks that column.
    if (值 === undefined) throw new Error('意外的空数据');
    return 值;
  });
  // COLLATE BINARY overrides the column's own collation, so `c` does not hit `C` in a NOCASE
  // column.
  const 条件 = 列们.map((列) => `${引用(列)} ${键有空值 ? 'IS ? COLLATE BINARY' : '= ?'}`).join(' AND ');
  // 键可以为空的表一定有 _rowid_。
  const 位置 = 键有空值 ? `_rowid_ = (SELECT _rowid_ FROM ${引用(表名)} WHERE ${条件} LIMIT 1)` : 条件;
  return { sql: ` WHERE ${位置}`, parameters };
}

/** 只写改过的列：没有碰过的空值和数字照原样留着。 */
export function 写更新(表名: string, 主键列: readonly string[], 行: 数据行, 改动: 数据行): 语句 {
  const 位置 = 找到这一行(表名, 主键列, 行);
  // 改动 needs at least one column, since SQL does not accept an empty SET list.
  const 赋值们 = Object.keys(改动).map((列) => `${引用(列)} = ?`);
  return {
    sql: `UPDATE ${引用(表名)} SET ${赋值们.join(', ')}${位置.sql}`,
    parameters: [...Object.values(改动), ...位置.parameters],
  };
}

export function 写删除(表名: string, 主键列: readonly string[], 行: 数据行): 语句 {
  const 位置 = 找到这一行(表名, 主键列, 行);
  return { sql: `DELETE FROM ${引用(表名)}${位置.sql}`, parameters: 位置.parameters };
}
