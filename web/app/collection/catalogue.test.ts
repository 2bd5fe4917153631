/*
 * Checks card details in both languages, rejection of an id under the wrong series, and the hint
 * table's keys. The language getter is mocked, so each row picks its own language.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 全部系列 } from '../../toolkit/contracts/collectibles';
import { 获得当前语言 } from '../../toolkit/contracts/language';
import { 取绒豆卡信息 } from './catalogue';
import { 剪影提示 } from './hints';

vi.mock('../../toolkit/contracts/language', () => ({ 获得当前语言: vi.fn() }));
// Clears the mocked return value so one row's language cannot leak into the next test.
afterEach(() => vi.resetAllMocks());

test.each([
  ['zh-CN', 'rose', 1, 'common', '玫瑰绒豆', '普通', 'card-01-rose', 'card-back'],
  ['en-US', 'snow-lotus', 9, 'rare', 'Snow Lotus', 'Rare', 'card-09-snow-lotus-en', 'card-back-en'],
  [
    'en-US',
    'four-season-tree',
    12,
    'hidden',
    'Four Seasons Tree',
    'Secret',
    'card-12-four-season-tree-en',
    'card-back-en',
  ],
] as const)('卡信息跟着界面语言：%s %s', (语言, id, 序号, 档位, 名称, 档位名, 卡, 卡背) => {
  vi.mocked(获得当前语言).mockReturnValue(语言);
  expect(取绒豆卡信息('flower-1', id)).toEqual({
    绒豆id: id,
    序号,
    档位,
    名称,
    档位名,
    模型地址: `/models/flower-1/${id}.glb`,
    卡片地址: `/images/cards/flower-1/${卡}.webp`,
    卡背地址: `/images/cards/flower-1/${卡背}.webp`,
    系列id: 'flower-1',
    缓存键: `flower-1/${id}`,
  });
});

test('别的系列里的玩偶不算', () => {
  expect(() => 取绒豆卡信息('flower-1', 'hyaluronic')).toThrow('未知的绒豆编号: flower-1/hyaluronic');
});

test('每个剪影都有谜语', () => {
  // Comparing arrays also fixes the order: hints must be listed series by series, in catalogue
  // order.
  expect(Object.keys(剪影提示)).toEqual(全部系列.flatMap(({ 绒豆 }) => 绒豆.map(({ id }) => id)));
});
