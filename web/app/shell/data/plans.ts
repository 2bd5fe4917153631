/*
 * Skincare plans are read from the service, with a per-user copy on the device to fall back on.
 * Reading the newest plan refreshes that copy, and 读取当前护肤计划 turns to it when the service gives
 * neither a success nor a refusal. Check-ins made offline are applied when a copy is read, not
 * when it is saved, so the stored plan stays as the service sent it.
 */
import * as z from 'zod';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { type 协议文档, 协议文档模式, 应用离线变更, 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 接口请求错误, 是网络错误码, 网络请求错误, 获得接口错误提示 } from '../../../toolkit/request/failure-texts';
import { 取用户业务日期 } from '../session/business-day';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';
import { 读取离线打卡队列 } from './checkin-queue';
import { 查询请求体, 读出文档们, 读取集合 } from './document-store';
import { 留离线数据, 离线用户id, 离线读缓存读取 } from './read-cache';

const 最新在前 = { field: 'generatedAt', direction: 'desc' } as const;
const 副本模式 = z.object({ userId: z.string(), protocol: 协议文档模式 });
const 副本键 = (用户id: string) => 用户键(每用户存储键.离线护肤计划, 用户id);

/** 没有每日安排的不算计划。 */
const 护肤计划仍有效 = (协议: 协议文档): boolean =>
  协议.weeklyProtocol !== undefined && 读取协议到期(协议, 取用户业务日期()) === null;

/** 浏览器里不留；存不下也不耽误眼前的计划。 */
export function 保存离线护肤计划(用户id: string, protocol: 协议文档): void {
  if (!留离线数据(用户id)) return;
  写入存储(副本键(用户id), JSON.stringify({ userId: 用户id, protocol }));
}

export function 读取离线护肤计划(用户id: string, 计划id: string | null): 协议文档 | null {
  if (!留离线数据(用户id)) return null;
  const 副本 = 读取存储JSON(副本键(用户id), 副本模式);
  // The owner is checked inside the copy as well as through the key. A null 计划id accepts whichever
  // plan is stored.
  if (副本?.userId !== 用户id || (计划id !== null && 副本.protocol._id !== 计划id)) return null;
  if (!护肤计划仍有效(副本.protocol)) {
    // An expired copy, or one without a weekly schedule, is removed on reading, so later reads
    // find nothing.
    写入存储(副本键(用户id), null);
    return null;
  }
  return 应用离线变更(副本.protocol, 读取离线打卡队列(用户id));
}

/** 不给计划编号就是最新的一份。失败不提示，由页面决定怎么说。 */
export async function 读取当前护肤计划(
  用户id: string,
  计划id: string | null = null,
): Promise<{ 协议: 协议文档 | null; 来源: 'remote' | 'cache' }> {
  // The token is taken before the request, so that the answer can be tied to the account that
  // asked.
  const token = API管理器.获得token();
  const 请求体 = 查询请求体('user_protocols', { filters: 计划id === null ? {} : { _id: 计划id }, orderBy: 最新在前 });
  const 响应 = await 安静调用(文档契约, 请求体, { 授权token: token });
  // A refusal is an answer from the service, so it is thrown and not hidden behind an old copy.
  if (响应.status === 'fail') throw new 接口请求错误(获得接口错误提示(响应), 响应.data);
  if (响应.status === 'success') {
    const [协议 = null] = 读出文档们('user_protocols', 协议文档模式, 响应.data.data);
    // Only the newest plan may replace the copy; one opened by id could be older. If the token
    // changed during the wait, nothing is saved.
    if (协议 && 计划id === null && API管理器.获得token() === token) 保存离线护肤计划(用户id, 协议);
    return { 协议, 来源: 'remote' };
  }
  const 协议 = 读取离线护肤计划(用户id, 计划id);
  if (协议) return { 协议, 来源: 'cache' };
  // 带着原因：没等到回答，还是服务自己出了问题，页面照它说。
  const 说明 = 是网络错误码(响应.data) ? '当前设备没有可离线打开的护肤计划缓存' : 获得接口错误提示(响应);
  throw new 网络请求错误(说明, 响应.data);
}

export async function 按id读取护肤计划(计划id: string): Promise<协议文档 | null> {
  return (await 读取集合('user_protocols', 协议文档模式, { filters: { _id: 计划id } }))[0] ?? null;
}

export function 读取最近护肤计划(数量: number): Promise<协议文档[]> {
  const 用户id = 离线用户id();
  const token = API管理器.获得token();
  return 离线读缓存读取({
    接口: 'user_protocols/recent',
    条件: 数量,
    校验: z.array(协议文档模式),
    加载: async (问) => {
      const 计划们 = await 读取集合('user_protocols', 协议文档模式, { orderBy: 最新在前, limit: 数量 }, 问);
      const [最新] = 计划们;
      // The list is newest first, so its head refreshes the same copy, under the user noted before
      // loading began.
      if (最新 && 用户id !== null && API管理器.获得token() === token) 保存离线护肤计划(用户id, 最新);
      return 计划们;
    },
    // Queued check-ins are laid over cached plans using the cache's own user, so one person's
    // ticks do not land on another's plan.
    读缓存后处理: (计划们, 缓存的用户) => 计划们.map((计划) => 应用离线变更(计划, 读取离线打卡队列(缓存的用户))),
  });
}
