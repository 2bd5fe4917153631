/*
 * Registers one test per screen state and runs it in both diagonal variants, with a fresh context
 * for both. Soft expectations let the second variant run and the context close after a failed
 * check.
 */
import { expect, test } from 'vitest';
import { 画粗些 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 查画面, 等画面落定 } from './inspect.ts';
import { 两个对角, 布置状态, type 画面表 } from './state.ts';
import { 走得出去 } from './ways-out.ts';

/**
 * 一个区域的每种状态都打开两回：大的浅色中文，在最老的浏览器里；小的深色英文。
 * `要有出路`：盖住整个屏幕的那些，服务不答话时也出得去。
 */
export function 走遍画面(画面们: 画面表, 要有出路 = false): void {
  const 旅程 = 准备旅程('web', { 完整: Object.values(画面们).some(({ 摄像头 }) => 摄像头) });
  test.each(Object.entries(画面们))('%s：不报错，不横着滚，译全了，无障碍', async (_名, 状态) => {
    for (const 变体 of 两个对角) {
      const 台 = await 布置状态(旅程.浏览器, 旅程.站点, 状态, 变体, { 最老的: !变体.小 });
      await 画粗些(台.页.context());
      await 台.走到();
      await 等画面落定(台.页);
      expect.soft(await 查画面(台, 状态), JSON.stringify(变体)).toEqual([]);
      // Comes last because it silences the service and clicks buttons; the next 布置状态 resets the
      // service.
      if (要有出路 && 变体.小 && !状态.是起点)
        expect.soft(await 走得出去(台.页, 状态.等到, 旅程.站点), '服务不答话时出不去').toBe(true);
      await 台.页.context().close();
    }
  });
}
