/*
 * Runs 筛选排序分页 over four small records, with one table row for each case. A case overrides parts of
 * a default request and states the expected names in order and the total before paging.
 */
import { expect, test } from 'vitest';
import { 筛选排序分页 } from './filter-sort-page';

/**
 * Two records share the number 3 to show how ties are ordered, and one has null.
 */
const 记录们 = [
  { 名: 'XABY', 数: 3 },
  { 名: 'cab', 数: null },
  { 名: 'zz', 数: 10 },
  { 名: 'Abc', 数: 3 },
];
const 请求 = { 页码: 1, 每页数量: 10, 排序列表: [], 筛选条件: {} };
const 升 = { field: '数', direction: 'asc' } as const;
const 降 = { field: '数', direction: 'desc' } as const;

test.each([
  ['不筛不排', {}, ['XABY', 'cab', 'zz', 'Abc'], 4],
  ['筛选不分大小写', { 筛选条件: { 名: 'ab' } }, ['XABY', 'cab', 'Abc'], 3],
  ['空的和不可筛选的不算', { 筛选条件: { 名: '', 数: '3' } }, ['XABY', 'cab', 'zz', 'Abc'], 4],
  ['升序时没有值的在前，相等的保持次序', { 排序列表: [升] }, ['cab', 'XABY', 'Abc', 'zz'], 4],
  ['降序时没有值的在后', { 排序列表: [降] }, ['zz', 'XABY', 'Abc', 'cab'], 4],
  ['第二个排序键', { 排序列表: [降, { field: '名', direction: 'asc' }] }, ['zz', 'Abc', 'XABY', 'cab'], 4],
  ['最后一页不满', { 页码: 2, 每页数量: 3 }, ['Abc'], 4],
  ['超出末尾', { 页码: 9 }, [], 4],
] as const)('%s', (_说明, 改动, 名们, 总数) => {
  // The records are shared by all cases, so a sort in place would upset the later ones; the copy
  // reveals it.
  const 原来 = structuredClone(记录们);
  const 结果 = 筛选排序分页(记录们, { ...请求, ...改动 } as typeof 请求, ['名']);
  expect(结果).toMatchObject({ 总数 });
  expect(结果.数据.map(({ 名 }) => 名)).toEqual(名们);
  expect(记录们).toEqual(原来);
});
