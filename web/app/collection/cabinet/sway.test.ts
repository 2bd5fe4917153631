/*
 * Runs twelve fake strips through a gust and a sudden stop at 34 ms a frame, and expects them to
 * settle within 200 frames.
 */
import { expect, it } from 'vitest';
import { 吊条风摆 } from './sway';

it('起风和急停以后摆一阵，自己停下；两头的布条不往里歪', () => {
  const 布条们 = Array.from({ length: 12 }, () => ({ style: { transform: '' } }));
  const 风摆 = new 吊条风摆(布条们);
  const 各条 = 布条们.map((): number[] => []);
  风摆.起风(0);
  let 帧 = 0;
  for (; 风摆.活动中() && 帧 < 600; 帧 += 1) {
    风摆.步进(帧 * 34, 0.034, 帧 < 5 ? 3000 : 0);
    for (const [序, { style }] of 布条们.entries()) 各条[序]?.push(Number.parseFloat(style.transform.slice(6)));
  }
  expect(帧).toBeLessThan(200);
  // Adding 0 turns −0 into 0, which toEqual tells apart.
  const 范围 = (序: number) => [Math.min(...(各条[序] ?? [])), Math.max(...(各条[序] ?? []))].map((度) => 度 + 0);
  expect([范围(0), 范围(5), 范围(11)]).toEqual([
    [-7, 0],
    [-7, expect.toSatisfy((度: number) => 度 > 1)],
    [0, 7],
  ]);
});
