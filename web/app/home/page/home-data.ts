/*
 * Collects what the home page shows, first from what is stored on the device and then from the
 * service. Readers that depend on whether a plan exists take that as a promise, so they can start
 * before the plan has arrived.
 */
import { type 协议文档, 应用离线变更 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 组装首页盲盒, 读取盲盒状态 } from '../../collection/boxes/status';
import { 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 收成标记集 } from '../../shell/data/honest-marks';
import { 保存离线护肤计划, 读取当前护肤计划, 读取离线护肤计划 } from '../../shell/data/plans';
import { 取存着的摘要 } from '../summary';
import type { 协议区域数据 } from './plan-area';
import type { 首页生成状态 } from './plan-state';

export const 问得到服务 = (): boolean => 有远端服务 && !当前网络不可用();

/** 手机上留着的马上就有，人不用对着空卡等网。`协议` 是 undefined：有没有计划还不知道。 */
export function 取存着的首页(用户id: string) {
  const 概况 = 取存着的摘要();
  // A missing stored plan proves nothing by itself; a stored summary counting 0 plans does, and
  // turns the answer into null.
  const 协议 = 读取离线护肤计划(用户id, null) ?? (概况?.摘要.协议数 === 0 ? null : undefined);
  return { 协议, 摘要: 概况?.摘要 ?? null, 吃的: 概况?.吃的 ?? null };
}

/** 还没送到的勾也算，和计划页上一样。已经在读的交给 `现成的`，就不再问；它没读成，照常去读。 */
export async function 读取首页协议(
  用户id: string,
  现成的?: Promise<协议文档 | null | undefined>,
): Promise<协议文档 | null> {
  const 读好的 = await 现成的?.catch(() => undefined);
  if (读好的) 保存离线护肤计划(用户id, 读好的);
  // null from 现成的 means no plan and is taken as the answer; undefined, also the result of a
  // rejection, triggers a fresh read.
  const 协议 = 读好的 === undefined ? (await 读取当前护肤计划(用户id)).协议 : 读好的;
  return 协议?.weeklyProtocol ? 应用离线变更(协议, 读取计划的离线打卡(用户id, 协议._id)) : null;
}

/** 没有服务可问就答 null：屏幕上留着原来的。 */
export async function 读取生成状态(有协议: Promise<boolean>): Promise<首页生成状态 | null> {
  if (!问得到服务()) return null;
  return (await import('./generation-status')).读取首页生成状态(有协议);
}

/** 没有计划的人攒不了盒子，只看得到送的。读不到就抛出：那不等于没有。 */
export async function 读取盒子(有协议: Promise<boolean>): Promise<Pick<协议区域数据, '盲盒' | '标记'>> {
  if (!有远端服务) return { 盲盒: null };
  const [{ 状态, 层视图 }, 有] = await Promise.all([读取盲盒状态({ 安静: true }), 有协议]);
  return { 盲盒: 组装首页盲盒(状态, 层视图, !有), 标记: 收成标记集(状态.marks) };
}
