import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议文档, 应用离线变更 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 读取首页盲盒状态, type 首页盲盒 } from '../../collection/boxes/status';
import { 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 保存离线护肤计划, 读取当前护肤计划 } from '../../shell/data/plans';
import { 手动离线中 } from '../../shell/data/read-cache';
import type { 首页生成状态 } from './plan-state';

export const 问得到服务 = (): boolean => 有远端服务 && !手动离线中() && !当前网络不可用();

/** 还没送到的勾也算，和计划页上一样。刚读过的交给 `现成的`，就不再问。 */
export async function 读取首页协议(用户id: string, 现成的?: 协议文档 | null): Promise<协议文档 | null> {
  if (现成的) 保存离线护肤计划(用户id, 现成的);
  const 协议 = 现成的 === undefined ? (await 读取当前护肤计划(用户id)).协议 : 现成的;
  return 协议?.weeklyProtocol ? 应用离线变更(协议, 读取计划的离线打卡(用户id, 协议._id)) : null;
}

/** 问不到答 null：屏幕上留着原来的。 */
export async function 读取生成状态(有协议: boolean): Promise<首页生成状态 | null> {
  if (!问得到服务()) return null;
  try {
    return await (await import('./generation-status')).读取首页生成状态(有协议);
  } catch (错误) {
    void 获得网页日志().warn('首页读取生成状态失败', 错误);
    return null;
  }
}

/** 没有计划的人攒不了盒子，只看得到送的。 */
export const 读取盒子 = (用户id: string, 有协议: boolean): Promise<首页盲盒 | null> =>
  读取首页盲盒状态(用户id, !有协议);
