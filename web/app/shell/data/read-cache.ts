/*
 * Answers reads from the service and keeps a copy on the device for times without a network. A
 * successful value is stored under a key made of user, interface and condition; after a network
 * failure the stored copy is checked against the schema and returned, or else the fallback. An
 * index per user lists the keys by last write, which limits their number and lets cached
 * conditions be listed. Without an offline user id, the load runs directly and nothing is stored.
 */
import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import type { JSON值 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 调用 } from '../../../toolkit/request/call';
import { 手动离线码, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 强制离线中, 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 获得当前用户id } from '../session/current-user';
import { 通知答了旧的 } from '../session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储, 读取存储JSON } from '../storage-keys';
import type { 问法 } from './document-store';

const 最多条数 = 60;

/** 只有手机外壳里存离线数据；浏览器里答 null，什么也不留。 */
export const 离线用户id = (): string | null => (Capacitor.isNativePlatform() ? 获得当前用户id() : null);
/** 眼前还是这个人，这里也留他的离线数据。 */
export const 留离线数据 = (用户id: string): boolean => 离线用户id() === 用户id;

const 索引键 = (用户id: string) => 用户键(每用户存储键.离线读缓存索引, 用户id);
const 前缀 = (用户id: string, 接口: string) => `${用户键(每用户存储键.离线读缓存, 用户id)}:${接口}`;
/**
 * The condition becomes part of the key as JSON text, so the same members in another order make a
 * different entry.
 */
const 条目键 = (用户id: string, 接口: string, 条件?: JSON值) =>
  条件 === undefined ? 前缀(用户id, 接口) : `${前缀(用户id, 接口)}:${JSON.stringify(条件)}`;
const 读取索引 = (用户id: string) => 读取存储JSON(索引键(用户id), z.array(z.string())) ?? [];

export type 离线读选项<T> = {
  接口: string;
  条件?: JSON值;
  校验: z.ZodType<T>;
  /** 给它的 `问`，在有上次的可答时是安静的：人照样看得到内容，不必听见失败。没问到的，过一会儿再叫一次。 */
  加载: (问: 问法) => Promise<T>;
  /** 存得比答的少。 */
  缓存裁剪?: (值: T) => T;
  读缓存后处理?: (值: T, 用户id: string) => T;
  无缓存兜底?: () => T;
};

/** 先问服务；没网时答上次的，并且只答这个用户自己的。服务的拒绝从不被缓存掩盖。 */
export async function 离线读缓存读取<T>(选项: 离线读选项<T>): Promise<T> {
  const { 接口, 条件, 校验, 加载, 缓存裁剪, 读缓存后处理, 无缓存兜底 } = 选项;
  const 用户id = 离线用户id();
  if (用户id === null) return 加载(调用);
  const token = API管理器.获得token();
  const 键 = 条目键(用户id, 接口, 条件);
  try {
    // Thrown inside the try so that forced offline takes the same path as a lost connection,
    // without calling 加载.
    if (强制离线中()) throw new 网络请求错误(手动离线码, 手动离线码);
    const 有得答 = 无缓存兜底 !== undefined || 读取存储(键) !== null;
    const 值 = await 加载(有得答 ? 安静取得 : 调用);
    // 等着的时候换了人，答案可能已经是别人的。
    if (API管理器.获得token() === token) 写入缓存(用户id, 键, 缓存裁剪 ? 缓存裁剪(值) : 值);
    return 值;
  } catch (错误) {
    // While the network is down any error may lead to the cached copy; otherwise only a 网络请求错误
    // does.
    if (!(错误 instanceof 网络请求错误) && !当前网络不可用()) throw 错误;
    // 断了网的，恢复时自会重读。
    if (!当前网络不可用()) 通知答了旧的(() => 加载(安静取得));
    const 缓存 = 读取存储JSON(键, z.object({ data: 校验 }));
    if (缓存) return 读缓存后处理 ? 读缓存后处理(缓存.data, 用户id) : 缓存.data;
    if (无缓存兜底) return 无缓存兜底();
    throw 错误;
  }
}

export function 读取缓存值<T>(用户id: string, 接口: string, 校验: z.ZodType<T>): T | null {
  return 读取存储JSON(条目键(用户id, 接口), z.object({ data: 校验 }))?.data ?? null;
}

function 写入缓存(用户id: string, 键: string, data: unknown): void {
  写入存储(键, JSON.stringify({ cachedAt: Date.now(), data }));
  // Taking the key out before appending it moves it to the end, so the front is the oldest. With
  // 61 keys the splice removes one and its entry is cleared too.
  const 索引 = [...读取索引(用户id).filter((旧键) => 旧键 !== 键), 键];
  for (const 过期的 of 索引.splice(0, Math.max(0, 索引.length - 最多条数))) 写入存储(过期的, null);
  写入存储(索引键(用户id), JSON.stringify(索引));
}

/** 写成了的也记进去：这时断了网，刚存下的还看得到。没缓存过的不管。 */
export function 改缓存<T>(用户id: string, 接口: string, 校验: z.ZodType<T>, 改: (值: T) => T, 条件?: JSON值): void {
  const 键 = 条目键(用户id, 接口, 条件);
  const 缓存 = 读取存储JSON(键, z.object({ data: 校验 }));
  // Going through 写入缓存 also renews the entry's time and moves it to the end of the index.
  if (缓存) 写入缓存(用户id, 键, 改(缓存.data));
}

/** 这个接口缓存过哪些条件。 */
export function 列出缓存条件(用户id: string, 接口: string): JSON值[] {
  // The closing colon leaves out the entry without a condition and interfaces whose name merely
  // begins the same way.
  const 开头 = `${前缀(用户id, 接口)}:`;
  return 读取索引(用户id).flatMap((键) => {
    if (!键.startsWith(开头)) return [];
    try {
      return [JSON.parse(键.slice(开头.length)) as JSON值];
    } catch {
      return [];
    }
  });
}
