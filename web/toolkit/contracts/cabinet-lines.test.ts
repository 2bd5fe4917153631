/*
 * Checks that the lines cover exactly the catalogue's ids plus 'initial', with no id repeated.
 */
import { expect, test } from 'vitest';
import { 展柜绒豆台词 } from './cabinet-lines';
import { 全部系列 } from './collectibles';

test('每只玩偶都有台词，id 在各系列之间不重复', () => {
  const ids = 全部系列.flatMap(({ 绒豆 }) => 绒豆.map(({ id }) => id));
  expect(Object.keys(展柜绒豆台词).sort()).toEqual(['initial', ...ids].sort());
});
