/*
 * Looks for a day that was completed outside the plan page, fills in diet ticks from recorded
 * meals, and then either asks for a celebration or quietly notes that none is due. Cheap checks
 * come first, and the user and date are captured before the first await so that the whole run
 * refers to the same person and day.
 */
import { 计算日期字符串差 } from '../../../../toolkit/contracts/business-date';
import { 有远端服务 } from '../../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../../toolkit/request/network-state';
import { 读取如实记录标记 } from '../../../shell/data/honest-marks';
import { 读取当前护肤计划 } from '../../../shell/data/plans';
import type { 页面名 } from '../../../shell/navigation/page-ids';
import { 取用户业务日期 } from '../../../shell/session/business-day';
import { 获得当前用户id } from '../../../shell/session/current-user';
import { 当天任务全部完成 } from '../../check-in/day-complete';
import { 读取说明书 } from '../../plan/skin-guide';
import { 补勾饮食任务 } from '../../records/diet-catch-up';
import { 今日庆祝已播, type 庆祝导航, 等着庆祝, 记下今日庆祝 } from './request';
import { 安排今日庆祝 } from './schedule';

export type 应用壳引用 = 庆祝导航 & { 获得当前页面(): 页面名; 获得宿主(): ShadowRoot; 刷新页面(): void };

/**
 * 最后一项可能是在计划页以外做完的，比如记下晚餐。计划页开着时，它自己看。
 * `刚做了事` 是说人刚在这里记过、打过卡；只是回到前台的话，别的设备上做完的一天已经在那边庆祝过了。
 */
export async function 今日完成检查(壳: 应用壳引用, 刚做了事: boolean): Promise<void> {
  const [用户id, 今天] = [获得当前用户id(), 取用户业务日期()];
  if (!有远端服务 || 用户id === null || 当前网络不可用()) return;
  if ((!刚做了事 && 今日庆祝已播(用户id, 今天)) || 壳.获得当前页面() === 'protocol') return;
  const { 协议: 读到的, 来源 } = await 读取当前护肤计划(用户id);
  if (来源 === 'cache' || !读到的?.weeklyProtocol) return;
  // Days count from 0, so 0 to 6 lie inside a seven-day plan and 7 is the day right after it.
  const 日序号 = 计算日期字符串差(读到的.weeklyProtocol.startDate, 今天);
  // 计划昨天刚过完的，昨天还能补。
  if (日序号 < 0 || 日序号 > 7) return;
  const [没做标记, 说明书] = await Promise.all([读取如实记录标记(), 读取说明书(用户id, 读到的.reportId)]);
  // The account may have changed during the reads; stop before ticking anything.
  if (!没做标记 || 获得当前用户id() !== 用户id) return;
  const 元数据组 = 说明书?.taskMeta;
  const 补勾 = (天: number) => 补勾饮食任务(读到的, 天, 元数据组, 没做标记);
  // 前几天漏记的一餐，今天才补上：连续天数等着这个勾。一起问，今天的不排在后面。
  const 前几天 = Array.from({ length: 刚做了事 ? 日序号 : 0 }, (_, 天) => 补勾(天));
  const [协议, ...其余] = await Promise.all([补勾(日序号), ...前几天]);
  // The comparison is by reference: getting back the very object that was read means nothing was
  // filled in for that day.
  if ([协议, ...其余].some((补过) => 补过 !== 读到的)) 壳.刷新页面();
  else if (!刚做了事 && !等着庆祝(用户id, 今天)) {
    // Nothing was done here and nothing is waiting, so a complete day is only marked as celebrated
    // and will not play on this device.
    if (当天任务全部完成(协议, 日序号, 没做标记)) 记下今日庆祝({ 用户id, 业务日期: 今天 });
    return;
  }
  await 安排今日庆祝(壳, {
    宿主: 壳.获得宿主(),
    用户id,
    业务日期: 今天,
    日序号,
    补打卡音: false,
    读取协议: () => ({ 协议, 元数据组 }),
    // Judges the plan as it stood after today's catch-up; it does not read again later.
    仍需要: () => 当天任务全部完成(协议, 日序号, 没做标记),
    重新渲染: 壳.刷新页面,
  });
}
