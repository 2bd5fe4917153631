/*
 * Reads the box status from the server, judges how far the box has come and caches the answer per
 * key. 读取标记和盒子 fetches marks and box together and parks the box in 刚问到, where the next 取盒子 picks
 * it up. Later misses go through 去问, which waits briefly and redraws once the answer arrives.
 */
import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 取出如实标记 } from '../../shell/data/honest-marks';
import { 监听会话重置 } from '../../shell/session/signals';

const 盲盒状态模式 = z.looseObject({
  boxNumber: z.number(),
  requiredDays: z.number(),
  displayProgress: z.number(),
  openedLayers: z.number(),
  openedToday: z.boolean(),
  allCollected: z.boolean(),
  bonusBoxCount: z.number().nullish(),
  today: z.string().nullish(),
});
export type 盲盒状态 = z.infer<typeof 盲盒状态模式>;
export type 盒子情况 = { 情况: '能拆了' | '还差三餐' | '攒一格'; 还差天数: number | null };

/** 一层要攒一天；送的盒子不用攒。 */
export function 盒子可拆({ requiredDays, displayProgress, openedLayers, bonusBoxCount }: 盲盒状态): boolean {
  // Both sides are capped at requiredDays, so extra progress opens nothing more. With 7 required,
  // progress 3 and 2 layers opened, 3 > 2 allows one; with 7 opened, progress 9 gives 7 > 7 and
  // allows none.
  return (bonusBoxCount ?? 0) > 0 || Math.min(displayProgress, requiredDays) > Math.min(openedLayers, requiredDays);
}

export function 读取盲盒进度情况(盒子: 盲盒状态 | null): 盒子情况 {
  if (!盒子) return { 情况: '攒一格', 还差天数: null };
  const 可拆 = 盒子可拆(盒子);
  // For box 1 an openable layer is enough, even when today does not say 完成.
  const 今天完成 = 盒子.today === '完成' || (盒子.boxNumber === 1 && 可拆);
  if (今天完成 && 可拆) return { 情况: '能拆了', 还差天数: null };
  if (盒子.today === '未完成' && !今天完成) return { 情况: '还差三餐', 还差天数: null };
  // Part days round up: 7 required with progress 4.5 leaves 3. Zero or less becomes null, so no
  // count is given.
  const 还差 = Math.ceil(盒子.requiredDays - 盒子.displayProgress);
  return { 情况: '攒一格', 还差天数: 还差 > 0 ? 还差 : null };
}

/** 同一种状态的一天，十秒里只问一次。 */
const 保鲜 = 10_000;
const 歇一歇 = 500;
let 缓存: { 键: string; 时刻: number; 盒子: 盲盒状态 | null } | null = null;
let 读取中: string | null = null;
/** 打开页面时问过的那次，头一回画礼盒正好用上。 */
let 刚问到: { 时刻: number; 盒子: 盲盒状态 | null } | null = null;

export function 忘记盒子(): void {
  缓存 = null;
  读取中 = null;
  刚问到 = null;
}
监听会话重置(忘记盒子);

/** 全部集齐、又没有送的盒子，就没有盒子了。 */
async function 问状态(): Promise<{ 原文: unknown; 盒子: 盲盒状态 | null }> {
  const 响应 = await API管理器.请求postJson('/api/project/vorbel/collection/status', { supportedSeriesIds: [] });
  if (响应.status !== 'success') throw new Error(JSON.stringify(响应.data));
  const 盒子 = 盲盒状态模式.parse(响应.data);
  // Here null is a known answer, meaning there is no box, unlike the undefined of 取盒子.
  return { 原文: 响应.data, 盒子: 盒子.allCollected && !盒子.bonusBoxCount ? null : 盒子 };
}

/** 盒子和如实标记在同一个回答里：打开页面只问一次。不知道时答 null，不惊动用户。 */
export async function 读取标记和盒子(): Promise<Set<string> | null> {
  // 只有远程服务记着这些。
  if (环境变量.BUILD_TARGET === 'pure-frontend') return null;
  try {
    const { 原文, 盒子 } = await 问状态();
    // Stored before the marks are extracted, so the box is kept even if that step throws.
    刚问到 = { 时刻: Date.now(), 盒子 };
    return 取出如实标记(原文);
  } catch (错误) {
    void 获得网页日志().warn('读取如实记录标记失败', 错误);
    return null;
  }
}

/** 还不知道时答 undefined，并去问；问到了就 `重新渲染`。 */
export function 取盒子(键: string, 重新渲染: () => void): 盲盒状态 | null | undefined {
  const 现在 = Date.now();
  // The parked answer has no key, so it takes the key of the first caller. It is cleared either
  // way and can be used once at most.
  if (刚问到 && 现在 - 刚问到.时刻 < 保鲜) 缓存 = { 键, ...刚问到 };
  刚问到 = null;
  if (缓存?.键 === 键 && 现在 - 缓存.时刻 < 保鲜) return 缓存.盒子;
  if (环境变量.BUILD_TARGET !== 'pure-frontend' && 读取中 !== 键 && !当前网络不可用()) void 去问(键, 重新渲染);
  return undefined;
}

async function 去问(键: string, 重新渲染: () => void): Promise<void> {
  读取中 = 键;
  // 连着打几个勾，只为最后的样子问一次。
  await new Promise((完成) => setTimeout(完成, 歇一歇));
  // During the wait another key may have taken over, or 忘记盒子 may have run.
  if (读取中 !== 键) return;
  try {
    const { 盒子 } = await 问状态();
    // 问的时候又打了卡，或换了人：这个回答已经过时。
    if (读取中 !== 键) return;
    缓存 = { 键, 时刻: Date.now(), 盒子 };
    读取中 = null;
    重新渲染();
  } catch (错误) {
    if (读取中 === 键) 读取中 = null;
    void 获得网页日志().warn('协议页礼盒读取盲盒失败', 错误);
  }
}
