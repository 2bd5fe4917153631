/*
 * Reads the box status, from the service or the device's copy, and derives what the home page and
 * cabinet show. 读取盲盒状态 is the main path: deliver queued layers, take a number, ask, then reconcile
 * the answer with the local record. The quiet readers wrap it and turn a failure into a log entry
 * and null, while other functions compute from a status already in hand. Numbers must be taken
 * before asking, or 对账拆层进度 could take an old answer for a new one.
 */
import { type 盲盒状态, 盲盒状态契约, type 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import { type 拆层状态, 计算拆层状态 } from '../../../toolkit/contracts/box-layers';
import { 支持的系列ids } from '../../../toolkit/contracts/collectibles';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读给人看 } from '../../../toolkit/contracts/reading';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 认定用户 } from '../../../toolkit/request/call';
import { 读取如实记录标记, 通知盲盒状态已读取 } from '../../shell/data/honest-marks';
import { 离线用户id, 离线读缓存读取, 读取缓存值 } from '../../shell/data/read-cache';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 取号, type 拆层进度, 补交拆层进度 } from './layer-progress';
import { 对账拆层进度, type 层视图 } from './reconcile';
import { 还能再拆 } from './requests';

export type { 盲盒状态, 绒豆记录 };
export type 盲盒读取结果 = { 类型: '正常'; 状态: 盲盒状态; 层视图: 层视图 | null };
/** 全部集齐时没有 `进度`。 */
export type 首页盲盒 = { 数据: 盲盒状态; 层状态: 拆层状态; 进度: 拆层进度 | null; 仅送的盒子: boolean };
export type 盒子情况 = { 情况: '能拆了' | '还差三餐' | '攒一格'; 还差天数: number | null };

/** 没送到的层对账时会算上，所以不必为一个悬着的提交让页面久等。 */
const 最多等补交 = 3000;

const 接口 = 'collection/status';

/** 手机里存着的上一次：回答还在路上时先看着它。 */
export function 上次的盲盒状态(): 盲盒读取结果 | null {
  const 用户id = 离线用户id();
  const 状态 = 用户id && 读取缓存值(用户id, 接口, 盲盒状态契约.成功);
  return 状态 ? { 类型: '正常', 状态, 层视图: 对账拆层进度(用户id, 状态, null) } : null;
}

/** 读到的状态已经和本机的拆层进度对过账。服务和离线副本都不答时抛出；`安静` 时不提示用户。 */
export async function 读取盲盒状态({ 安静 = false } = {}): Promise<盲盒读取结果> {
  const 用户id = 获得当前用户id();
  const 我 = 认定用户();
  let 问时的号: number | null = null;
  const 状态 = await 离线读缓存读取({
    接口,
    校验: 盲盒状态契约.成功,
    async 加载() {
      await 最多等(补交拆层进度(), 最多等补交);
      // Taken after the wait, because delivering layers raises 最近改动 and an earlier number would be
      // refused. If the three seconds run out and the delivery lands before this answer is used,
      // the answer is refused too.
      const 号 = 取号();
      const 正文 = { supportedSeriesIds: 支持的系列ids() };
      // 本地的服务没有盒子，这不值得惊动用户。
      const 不提示 = 安静 || !有远端服务;
      const 回答 = await (不提示 ? 我.安静取得 : 我.调用)(盲盒状态契约, 正文);
      if (不提示) 通知盲盒状态已读取(回答);
      // Set only once the service has answered; when the cached copy is used the number stays
      // null, so reconciling leaves the local record untouched.
      问时的号 = 号;
      return 回答;
    },
  });
  // The answer belongs to the user who asked, so it must not be reconciled into another user's
  // layers.
  if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  return { 类型: '正常', 状态, 层视图: 用户id === null ? null : 对账拆层进度(用户id, 状态, 问时的号) };
}

/** 读不到是 null：那不等于一只也没有。 */
export async function 读取展柜已拥有(): Promise<绒豆记录[] | null> {
  try {
    return (await 读取盲盒状态({ 安静: true })).状态.figures;
  } catch (错误) {
    void 获得网页日志().warn('小窝读取展柜已拥有失败', 错误);
    return null;
  }
}

/**
 * Two bonus boxes and a figure that can be opened again give 3; several such figures still add
 * only one.
 */
export const 取可拆送盒数 = ({ bonusBoxCount, figures }: 盲盒状态): number =>
  Math.max(0, bonusBoxCount) + Number(figures.some(还能再拆));

export function 组装首页盲盒(数据: 盲盒状态, 视图: 层视图 | null, 只看送的 = false): 首页盲盒 | null {
  const 仅送的盒子 = 只看送的 || 视图?.开过了 === true;
  // With the current box out of play, a gift is the only reason to show anything.
  if ((数据.allCollected || 仅送的盒子) && 取可拆送盒数(数据) === 0) return null;
  return { 数据, 层状态: 视图?.状态 ?? 计算拆层状态(数据.requiredDays, 0, 0), 进度: 视图?.进度 ?? null, 仅送的盒子 };
}

/** 没有盒子可看，或者读不到：都是 null，不打扰用户。读的总是登录着的那个人的。 */
export async function 读取首页盲盒状态(_用户id: string, 仅送的盒子: boolean): Promise<首页盲盒 | null> {
  if (!有远端服务) return null;
  try {
    const { 状态, 层视图 } = await 读取盲盒状态({ 安静: true });
    return 组装首页盲盒(状态, 层视图, 仅送的盒子);
  } catch (错误) {
    void 获得网页日志().warn('首页盲盒状态读取失败', 错误);
    return null;
  }
}

/** 如实记录的标记和盒子在同一个回答里：要标记的页面问一次，两样都有了。 */
export function 读取标记和盲盒(收下盒子: (盲盒: 首页盲盒 | null) => void): Promise<Set<string> | null> {
  const 用户id = 获得当前用户id();
  const 号 = 取号();
  return 读取如实记录标记((回答) => {
    const 状态 = 读给人看(接口, 盲盒状态契约.成功, 回答);
    if (状态 && 用户id) 收下盒子(组装首页盲盒(状态, 对账拆层进度(用户id, 状态, 号)));
  });
}

/** 当前的盒子现在有层可拆。 */
export const 首页盒子可拆 = ({ 仅送的盒子, 层状态 }: 首页盲盒): boolean => !仅送的盒子 && 层状态.可拆层数 > 0;

/** 有什么可拆：一层，或者一个送的盒子。 */
export const 盒子可拆 = (盲盒: 首页盲盒): boolean => 取可拆送盒数(盲盒.数据) > 0 || 首页盒子可拆(盲盒);

/** 现在就能拆到底的盒子有几个，当前的盒子还要攒几天。 */
export function 计算盒子提示(状态: 盲盒状态): { 可拆个数: number; 还差天数: number } {
  // With 5 days required and 3.5 shown, 1.5 rounds up to 2.
  const 还差天数 = 状态.allCollected ? 0 : Math.max(0, Math.ceil(状态.requiredDays - 状态.displayProgress));
  const 攒满了 = !状态.allCollected && 还差天数 === 0;
  return { 可拆个数: 取可拆送盒数(状态) + (攒满了 ? 1 : 0), 还差天数 };
}

export function 读取盲盒进度情况(盲盒: 首页盲盒 | null): 盒子情况 {
  if (!盲盒) return { 情况: '攒一格', 还差天数: null };
  const { today, boxNumber } = 盲盒.数据;
  if (盒子可拆(盲盒) && (today === '完成' || boxNumber === 1)) return { 情况: '能拆了', 还差天数: null };
  if (today === '未完成') return { 情况: '还差三餐', 还差天数: null };
  // Zero days becomes null, the same as having no number to tell.
  return { 情况: '攒一格', 还差天数: 计算盒子提示(盲盒.数据).还差天数 || null };
}

/** 没有盒子就没有庆祝。 */
export async function 读取今日庆祝盒况(用户id: string): Promise<(盒子情况 & { 盲盒: 首页盲盒 }) | null> {
  const 盲盒 = await 读取首页盲盒状态(用户id, false);
  return 盲盒 && { ...读取盲盒进度情况(盲盒), 盲盒 };
}
