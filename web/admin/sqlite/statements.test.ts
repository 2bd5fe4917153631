/*
 * Runs the built statements against an in-memory SQLite database and checks which rows are left.
 * Names containing backticks, a value containing a quote and several rows sharing a null key make
 * a mistake in quoting or row matching change the result.
 */
import { Database } from 'node-sqlite3-wasm';
import { expect, test } from 'vitest';
import type { 语句 } from './database';
import { 写删除, 写插入, 写更新, 写查询 } from './statements';

const 表 = 'a`b';
const 主键列 = ['甲', 'x` OR 1 --'];

test('名字和值再怪也只是名字和值；复合键和空的键都只动到那一行', () => {
  const 库 = new Database();
  const 执行 = ({ sql, parameters }: 语句) => 库.all(sql, parameters);
  const 行 = (甲: string | null, 乙: number, 名: string) => ({ 甲, 'x` OR 1 --': 乙, 名 });
  const 查 = (筛选条件: Record<string, string>, 页码 = 1) =>
    写查询(表, { 页码, 每页数量: 3, 排序列表: [{ field: '名', direction: 'desc' }], 筛选条件 });
  库.run('CREATE TABLE `a``b` (甲 TEXT, `x`` OR 1 --` INT, 名 TEXT COLLATE NOCASE, PRIMARY KEY (甲, `x`` OR 1 --`))');
  // SQLite treats nulls in this key as distinct, so all five rows fit; `C` and `c` differ only in
  // case.
  const 键为空的 = ['C', 'c', 'd', 'd', 'e'].map((名) => 行(null, 1, 名));
  for (const 数据 of [行('k', 1, 'a'), 行('k', 2, "b' OR '1"), ...键为空的]) 执行(写插入(表, 数据));

  执行(写更新(表, 主键列, 行('k', 1, 'a'), { 名: 'a2' }));
  执行(写更新(表, 主键列, 行(null, 1, 'c'), { 名: 'c2' }));
  执行(写删除(表, 主键列, 行(null, 1, 'd')));

  const 各行 = [...执行(查({}).一页), ...执行(查({}, 2).一页)];
  expect(各行.map(({ 名 }) => 名)).toEqual(['e', 'd', 'c2', 'C', "b' OR '1", 'a2']);
  expect(执行(查({ 名: "' OR '", 甲: '' }).计数)).toEqual([{ count: 1 }]);
  库.close();
});
