/*
 * Posts a safety screening in which each answer defaults to false, with the caller's own answers
 * spread last so that they win.
 */
import type { 站点 } from '../site.ts';

/** 让示例账号像是刚答过安全确认：没另说的都是“否”。 */
export function 答过安全确认(站: 站点, 令牌: string, 另说的 = {}): Promise<unknown> {
  const safetyScreen = {
    pregnancy: false,
    acneMedication: false,
    activeCondition: false,
    recentProcedure: false,
    severeLesion: false,
    ...另说的,
  };
  return 站.请求(
    'call-function',
    { name: 'saveGenerationSettings', data: { categories: ['护肤', '睡眠'], safetyScreen } },
    令牌,
  );
}
