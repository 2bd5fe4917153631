/*
 * Keeps the latest gift box for the day page and decides when to ask for a new one. 取盒子 answers at
 * once from the cache and may start 去问, which waits, reads, stores and redraws. 读取中 holds the key
 * of the wanted request, so changing or clearing it retires an older one.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 组装首页盲盒, 读取标记和盲盒, 读取盲盒状态, type 首页盲盒 } from '../../collection/boxes/status';
import { 监听会话重置 } from '../../shell/session/signals';

/** 同一种状态的一天，十秒里只问一次。 */
const 保鲜 = 10_000;
/** 连着打几个勾，只为最后的样子问一次。 */
const 歇一歇 = 500;

export type 当天状态 = { 用户id: string; 完成数: number; 总数: number; 如实标完: boolean };
const 缓存键 = ({ 用户id, 完成数, 总数, 如实标完 }: 当天状态) => [用户id, 完成数, 总数, 如实标完 ? 1 : 0].join(':');

/** `当天` 是 null 的，是打开页面时跟着标记来的：头一回画礼盒正好用上。 */
let 缓存: { 当天: 当天状态 | null; 时刻: number; 盒子: 首页盲盒 | null } | null = null;
let 读取中: string | null = null;

export function 忘记盒子(): void {
  缓存 = null;
  读取中 = null;
}
监听会话重置(忘记盒子);

function 记住(当天: 当天状态 | null, 盒子: 首页盲盒 | null): void {
  缓存 = { 当天, 时刻: Date.now(), 盒子 };
  读取中 = null;
}

export const 读取标记和盒子 = (): Promise<Set<string> | null> => 读取标记和盲盒((盒子) => 记住(null, 盒子));

/**
 * 知道的盒子；不够新就去问，问到了 `重新渲染`。
 * 等着的时候先用上次的，免得每打一个勾标签都闪一下；这一天刚刚做完或不再算做完时，上次的就不对了。
 */
export function 取盒子(当天: 当天状态, 重新渲染: () => void): 首页盲盒 | null {
  const 键 = 缓存键(当天);
  // A box that came with the marks has no day yet, so the first day drawn claims it.
  if (缓存) 缓存.当天 ??= 当天;
  const 够新 = 缓存?.当天 && 缓存键(缓存.当天) === 键 && Date.now() - 缓存.时刻 < 保鲜;
  // Going back to a cached state, say 3/5 to 4/5 to 3/5, also drops the pending question for 4/5.
  if (够新) 读取中 = null;
  else if (有远端服务 && 读取中 !== 键 && !当前网络不可用()) void 去问(当天, 重新渲染);
  return 缓存?.当天?.如实标完 === 当天.如实标完 ? 缓存.盒子 : null;
}

async function 去问(当天: 当天状态, 重新渲染: () => void): Promise<void> {
  const 键 = 缓存键(当天);
  读取中 = 键;
  await new Promise((完成) => setTimeout(完成, 歇一歇));
  if (读取中 !== 键) return;
  try {
    const { 状态, 层视图 } = await 读取盲盒状态({ 安静: true });
    // 问的时候又打了卡，或换了人：这个回答已经过时。
    if (读取中 !== 键) return;
    记住(当天, 组装首页盲盒(状态, 层视图));
    重新渲染();
  } catch (错误) {
    // A newer request may own 读取中 by now, and it must not be cleared for it.
    if (读取中 === 键) 读取中 = null;
    void 获得网页日志().warn('协议页礼盒读取盲盒失败', 错误);
  }
}
