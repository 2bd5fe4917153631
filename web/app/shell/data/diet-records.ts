/*
 * Reads and changes diet records for the pages, with or without a connection. Reads go through the
 * offline cache and then get the waiting edits laid on top; add, amount change and delete all end
 * in 先记再送, which decides between queueing and sending. When a practice object is passed, each of
 * these works on its in-memory list and returns before touching storage or the service.
 */
import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import { 业务日期Schema } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 选择语言文案 } from '../../../toolkit/texts';
import { 英文单复数 } from '../../../toolkit/texts/pair';
import { 获得当前用户id } from '../session/current-user';
import { 标记饮食数据已更新 } from '../session/signals';
import { 应用饮食队列, 所属记录, 读取饮食队列, 饮食箱, type 饮食队列项 } from './diet-queue';
import {
  写下份量,
  创建饮食记录,
  存着的饮食记录模式,
  计算份量修改,
  type 饮食记录,
  饮食记录模式,
  type 饮食输入,
} from './diet-shape';
import { 提示失败, 读取集合 } from './document-store';
import { 丢了就去看 } from './lost-answer';
import { 列出缓存条件, 离线用户id, 离线读缓存读取 } from './read-cache';

const 接口 = 'diet_records';

/** 引导练习用的记录：只在内存里，不送也不存。 */
export type 练习饮食记录 = { 记录: 饮食记录[] };

/** 不给日期就是全部日期。不提示：饮食页自己说得清。`没读到过` 在只答得出刚记下的几条时调用。 */
export async function 读取饮食记录(
  日期: string | null = null,
  练习?: 练习饮食记录 | null,
  没读到过?: () => void,
): Promise<饮食记录[]> {
  // Cloned so that a caller changing the result does not change the practice list.
  if (练习) return structuredClone(练习.记录.filter(({ date }) => 日期 === null || date === 日期));
  const 记录们 = await 离线读缓存读取({
    接口,
    条件: 日期,
    校验: z.array(饮食记录模式),
    加载: () =>
      读取集合(
        接口,
        存着的饮食记录模式,
        {
          filters: 日期 === null ? {} : { date: 日期 },
          orderBy: { field: 'createdAt', direction: 'desc' },
          limit: 100,
        },
        安静取得,
      ),
    无缓存兜底: () => {
      没读到过?.();
      return [];
    },
  });
  const 用户id = 离线用户id();
  // Applied to freshly read lists as well, since edits still waiting are not in the service's
  // answer yet.
  return 用户id === null ? 记录们 : 应用饮食队列(记录们, 读取饮食队列(用户id), 日期);
}

/** 补传之后，让离线时看的那几天也是新的。 */
export async function 刷新饮食记录缓存(日期们: readonly string[]): Promise<void> {
  const 用户id = 离线用户id();
  if (用户id === null) return;
  try {
    // The set merges the given dates with the cached conditions, so a date in both is read once.
    // Reading is what renews the cache; the returned records are not needed.
    for (const 条件 of new Set([...日期们, ...列出缓存条件(用户id, 接口)])) {
      if (条件 === null || 业务日期Schema.safeParse(条件).success) await 读取饮食记录(条件 as string | null);
    }
  } catch (错误) {
    void 获得网页日志().warn('刷新饮食记录缓存失败', 错误);
  }
}

export async function 添加饮食记录(输入: 饮食输入, 练习?: 练习饮食记录 | null): Promise<void> {
  const 记录 = 创建饮食记录(输入);
  if (练习) {
    // Retrying with the same operation number adds nothing.
    if (!练习.记录.some(({ operationId }) => operationId === 记录.operationId)) 练习.记录.push(记录);
    return;
  }
  await 先记再送({ 类型: 'add', 操作编号: 记录.operationId, 记录 });
}

export async function 修改饮食记录份量(
  记录: 饮食记录,
  克数: number,
  热量: number,
  练习?: 练习饮食记录 | null,
): Promise<void> {
  const 字段 = 计算份量修改(记录, 克数, 热量);
  if (练习) {
    练习.记录 = 练习.记录.map((旧的) => (旧的._id === 记录._id ? { ...旧的, ...字段 } : 旧的));
    return;
  }
  // Both the amount seen and the amount wanted are recorded. A later resend thus accepts a record
  // that is untouched or already holds this edit, and refuses one with a third amount.
  await 先记再送({ 类型: 'update', 记录id: 记录._id, 字段, 认得的: [记录, 字段].map(写下份量) });
}

export async function 删除饮食记录(记录id: string, 练习?: 练习饮食记录 | null): Promise<void> {
  if (练习) {
    练习.记录 = 练习.记录.filter(({ _id }) => _id !== 记录id);
    return;
  }
  await 先记再送({ 类型: 'remove', 记录id });
}

/**
 * 先记在设备上再送，页面这时没了也不会丢。手机上没有回答的就留着，对调用方算成了；前面还有排着的，就接在后面：
 * 次序不乱，也不各等一遍。浏览器里没有离线的修改：回答没到就看一眼，真的没有就是失败。服务的拒绝总是抛出。
 */
async function 先记再送(修改: 饮食队列项): Promise<void> {
  const 用户id = 获得当前用户id() ?? '';
  const 能离线 = Capacitor.isNativePlatform();
  // On a phone the edit waits without an attempt if the network is known to be down or it has to
  // follow others.
  const 先排着 = 能离线 && (当前网络不可用() || 饮食箱.该接在后面(用户id, 修改));
  // 存储满了就照样去送：没送到，也说得出没存上。
  if (!先排着 || !饮食箱.试着记下(用户id, 修改)) {
    try {
      const 送到 = 饮食箱.做(用户id, 修改).then(() => true);
      await (能离线 ? 送到 : 丢了就去看(送到, () => 办成了(修改)));
    } catch (错误) {
      const 没回答 = 错误 instanceof 网络请求错误;
      // The error is swallowed only on a phone, without an answer, and with the edit really
      // stored. Otherwise the entry is struck out and the caller gets the error.
      if (!能离线 || !没回答 || !饮食箱.记着(用户id, 修改)) {
        饮食箱.划掉(用户id, [修改]);
        // 别的，那一行自己说是哪一样没成。
        if (修改.类型 === 'add' && !没回答) await 提示失败(错误);
        throw 错误;
      }
    }
    if (!能离线) 饮食箱.划掉(用户id, [修改]);
  }
  // Also reached when the edit is merely queued, because the overlay already changes what pages
  // should show.
  标记饮食数据已更新();
}

/** 添上的在了，是这一次的份量；删掉的没了。改份量的，写的时候自己会看。 */
async function 办成了(修改: 饮食队列项): Promise<true | null> {
  const [在着的] = await 读取集合(接口, z.looseObject({}), { documentId: 所属记录(修改) }, 安静取得);
  // A false comparison becomes null, so the result is either a confirmation or nothing. An add
  // found with a different amount is not confirmed.
  return (修改.类型 === 'add' ? 在着的 && 写下份量(在着的) === 写下份量(修改.记录) : !在着的) || null;
}

export const 离线饮食被拒说明 = (条数: number): string =>
  选择语言文案(
    () => `有 ${条数} 条离线记录的饮食没能保存，已被服务器拒绝。`,
    () =>
      `${条数} offline meal ${英文单复数(条数, 'record was', 'records were')} rejected by the server and could not be saved.`,
  );
