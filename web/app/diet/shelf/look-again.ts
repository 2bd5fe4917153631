/*
 * Keeps a per-user queue of work that must follow a shelf save, for when the save's outcome is
 * unknown. 改装备们 queues the entry before saving; a later delivery rereads the shelf and compares
 * versions to decide whether to wait, drop the entry or do the work.
 */
import * as z from 'zod';
import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 发件箱 } from '../../shell/data/outbox';
import { 同步今日装备打卡, 标记协议装备已变 } from '../../shell/data/product-links';
import { 修改装备们, 读取装备文档, type 问法 } from '../../shell/data/products';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 每用户存储键 } from '../../shell/storage-keys';
import type { 改动 } from './rules';

/** 那次保存也许还在路上：这么久以内，架上还没有不算没存成。 */
const 还在路上 = 120_000;

/**
 * An entry stored without a version parses as -1, so a shelf version of 0 or more counts as newer.
 */
const 后续模式 = z.object({
  id: z.string(),
  /** 计划里的任务跟着它的勾走，或者在计划里标出它变了。 */
  事: z.enum(['打卡', '计划']),
  日期: z.string(),
  记于: z.number(),
  /** 人看着的那一版；早先记下的没有。 */
  版本: z.number().default(-1),
});
/** 一件产品存下以后还要做的。 */
export type 后续 = z.infer<typeof 后续模式>;

/**
 * Pass the item as it was before the change. With the updated item, a save that arrived would look
 * as if it had not.
 */
export const 写成后续 = (事: 后续['事'], { id, version: 版本 }: 装备): 后续 => ({
  id,
  版本,
  事,
  日期: 取用户业务日期(),
  记于: Date.now(),
});

const 哪一队 = ({ 事, id }: 后续) => `${事} ${id}`;

/** 架子存没存下说不准，或者页面没了：过一会儿去看，存下了才接着做。 */
export const 后续箱 = new 发件箱<后续>({
  键: 每用户存储键.待跟上的装备,
  模式: 后续模式,
  哪一队,
  合入: (排着的, 新的) => [...排着的.filter((旧的) => 哪一队(旧的) !== 哪一队(新的)), 新的],
  // Returning [] keeps the entry queued and undefined drops it. Recorded at version 4 with the
  // shelf still at 4, it waits after 30 seconds and is dropped after 130; at version 5 the work is
  // done. An item gone from the shelf skips the version test, which is how a deletion gets
  // followed up.
  async 送出({ id, 事, 日期, 记于, 版本 }, { 问 }) {
    const 那件 = (await 读取装备文档(true, 问))?.assets.find((一件) => 一件.id === id);
    // 还是那一版：那次保存没有成，或者还在路上。
    if (那件 && 那件.version <= 版本) return Date.now() - 记于 < 还在路上 ? [] : undefined;
    if (事 === '计划') await 标记协议装备已变(id, 问);
    // 昨天的勾，今天已经不算。
    else if (日期 === 取用户业务日期()) await 同步今日装备打卡(id, 那件?.usedToday === true, 问, 记于);
  },
});

/** 改架上的产品。`后续` 先记下：断在半路的也许存下了，过一会儿去看。 */
export async function 改装备们(改: 改动, 后续: 后续 | undefined, 用户id: string, 问: 问法): Promise<装备[]> {
  if (后续) 后续箱.试着记下(用户id, 后续);
  try {
    return await 修改装备们(改, 问);
  } catch (错误) {
    // A network error or DOMException leaves open whether the save landed, so the entry stays.
    // Other errors count as a definite failure and cross it out.
    if (后续 && !(错误 instanceof 网络请求错误 || 错误 instanceof DOMException)) 后续箱.划掉(用户id, [后续]);
    throw 错误;
  }
}
