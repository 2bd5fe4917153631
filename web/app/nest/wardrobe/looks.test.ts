/*
 * Checks the order and filtering of revealed looks, one table row per rule.
 */
import { expect, test } from 'vitest';
import { 按揭晓排序造型 } from './looks';

type 一只 = [键: string, 哪天: string, 盒号?: number, 揭晓了?: boolean];
const [玫瑰, 芦荟] = ['flower-1/rose', 'flower-1/aloe'];

// biome-ignore format: 一种情况一行
test.each<[string, 一只[], string[]]>([
  ['越新越靠前', [[玫瑰, '2026-01-01'], ['skincare-1/pearl', '2026-01-03'], [芦荟, '2026-01-02']], ['costume/skincare-1/pearl', 芦荟, 玫瑰]],
  ['没揭晓的、不认识的不列', [[玫瑰, '2026-01-01', 1, false], ['flower-9/x', '2026-01-01']], []],
  ['得过两次，按早的那次', [[玫瑰, '2026-01-03'], [芦荟, '2026-01-02'], [玫瑰, '2026-01-01']], [芦荟, 玫瑰]],
  ['同一时刻，按小的那个盒号', [[玫瑰, '2026-01-01', 5], [玫瑰, '2026-01-01', 3], [芦荟, '2026-01-01', 4]], [芦荟, 玫瑰]],
  ['读不懂的时间算最早', [[玫瑰, '?'], [芦荟, '2026-01-01']], [芦荟, 玫瑰]],
])('%s', (_, 各只, 顺序) => {
  // Leaving out the last two values means no box number and already revealed. The short key is
  // split into the series and figure ids that the sorting uses.
  const 记录们 = 各只.map(([id, obtainedAt, boxNumber = null, 揭晓了 = true]) => {
    const [seriesId = '', figureId = ''] = id.split('/');
    return { id, seriesId, figureId, obtainedAt, boxNumber, revealedAt: 揭晓了 ? '2026-02-01' : null };
  });
  // original is expected first in each case, even with nothing revealed.
  expect(按揭晓排序造型(记录们).map(({ id }) => id)).toEqual(['original', ...顺序]);
});
