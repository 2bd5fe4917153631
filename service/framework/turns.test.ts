/*
 * Seven jobs from three people enter the queue together; the test records the order in which they
 * start and the most that run at once.
 */
import { expect, test } from 'vitest';
import { 轮流 } from './turns';

// With two each and no total, 甲1, 甲2, 乙1, 乙2 and 丙1 start immediately, hence 5.
test.each([
  ['总共一件：一处排得再多，别处也轮得到', 1, 1, ['甲1', '甲2', '乙1', '丙1', '甲3', '乙2', '甲4'], 1],
  ['每人两件：各办各的', 2, undefined, ['甲1', '甲2', '乙1', '乙2', '丙1', '甲3', '甲4'], 5],
])('%s', async (_, 每人, 总共, 次序, 最多同时) => {
  const 队 = new 轮流(每人, 总共);
  const 先后: string[] = [];
  let [在办, 最多] = [0, 0];
  const 办 = (件: string) =>
    队.办(件[0] ?? '', async () => {
      先后.push(件);
      在办 += 1;
      最多 = Math.max(最多, 在办);
      await new Promise((好) => setTimeout(好));
      在办 -= 1;
    });
  await Promise.all(['甲1', '甲2', '甲3', '甲4', '乙1', '乙2', '丙1'].map(办));
  expect([先后, 最多]).toEqual([次序, 最多同时]);
});
