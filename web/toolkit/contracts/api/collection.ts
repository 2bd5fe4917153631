/*
 * Covers marking tasks and meals as done, and the collection of figures that boxes give out.
 * 盲盒状态契约 reads the whole state, 拆层契约 reports opened layers, and 开盒契约 or 拆送的盒子契约 returns a figure,
 * which 揭晓契约 then marks as seen by its record id.
 */
import * as z from 'zod';
import { 业务日期Schema } from '../business-date';
import { 编号文本, 限长文本 } from '../limited-text';
import { 定契约, 定远端契约, 盲盒状态路径 } from './contract';

/**
 * `marked` carries the final state, not a flip, so sending the same mark twice ends in the same
 * place.
 */
const 共有 = { targetId: 限长文本(200).min(1), businessDate: 业务日期Schema, marked: z.boolean() };

export const 如实标记契约 = 定远端契约('collection/mark', {
  正文: z.discriminatedUnion('kind', [
    z.object({ ...共有, kind: z.literal('协议任务'), protocolId: 限长文本(200).min(1) }),
    z.object({ ...共有, kind: z.literal('餐次') }),
  ]),
  成功: z.object({}),
  可重问: true,
  办一次: true,
  // `marked` is left out so that a mark and its removal share one key. `protocolId` is left out
  // too: two marks with the same kind, date and target are one thing even if their protocols
  // differ.
  同一样: ({ kind, businessDate, targetId }: { kind: string; businessDate: string; targetId: string }) =>
    `${kind} ${businessDate} ${targetId}`,
});

const 绒豆记录模式 = z.object({
  id: z.string(),
  seriesId: z.string(),
  figureId: z.string(),
  /** 送的盒子开出的和直接发的没有盒号。 */
  boxNumber: z.int().nullish(),
  obtainedAt: z.string(),
  /** 用户还没有看到它亮相时是空的。 */
  revealedAt: z.string().nullish(),
});
export type 绒豆记录 = z.infer<typeof 绒豆记录模式>;

/**
 * `bonusBoxCount` falls back to 0 when the answer omits it, while `giftBoxState` may be a string,
 * null or absent.
 */
export const 盲盒状态契约 = 定契约({
  路径: 盲盒状态路径,
  仅远端: true,
  正文: z.object({ supportedSeriesIds: z.array(编号文本).max(1000) }),
  成功: z.object({
    boxNumber: z.int(),
    requiredDays: z.int(),
    displayProgress: z.number(),
    openedLayers: z.int(),
    openedToday: z.boolean(),
    allCollected: z.boolean(),
    /** 当前的盒子是见面礼时才有：“可拆”，或者别的字，表示还要等。 */
    giftBoxState: z.string().nullish(),
    /** 送的、可以直接拆的盒子有几个。 */
    bonusBoxCount: z.int().default(0),
    today: z.string(),
    figures: z.array(绒豆记录模式),
    marks: z.array(z.object({ kind: z.enum(['协议任务', '餐次']), businessDate: z.string(), targetId: z.string() })),
  }),
  可重问: true,
});
export type 盲盒状态 = z.infer<typeof 盲盒状态契约.成功>;

/** 同一个 operationId 再问，答的还是那一只，不会再抽。 */
const 开盒 = {
  正文: z.object({ operationId: 限长文本(100).min(1), supportedSeriesIds: z.array(编号文本).max(1000) }),
  成功: z.object({ figure: 绒豆记录模式 }),
} as const;

/**
 * Shares its body and answer with 拆送的盒子契约; only the path and the failure texts differ.
 */
export const 开盒契约 = 定远端契约('collection/open', {
  ...开盒,
  失败: ['盲盒还没攒满', '盒子还没攒满', '包装还没拆完', '已集齐'],
  可重问: true,
});

export const 拆送的盒子契约 = 定远端契约('collection/open-bonus', {
  ...开盒,
  失败: ['没有可拆的盲盒', '没有可拆的盒子', '已集齐'],
  可重问: true,
});

export const 揭晓契约 = 定远端契约('collection/reveal', {
  正文: z.object({ figureRecordId: 限长文本(100).min(1) }),
  成功: z.object({}),
  失败: ['绒豆不存在'],
  可重问: true,
});

/** 可以重复，可以迟到；最后一层不报，开盒就是它。 */
export const 拆层契约 = 定远端契约('collection/layers', {
  正文: z.object({ boxNumber: z.int(), openedLayers: z.int().min(0) }),
  成功: z.object({}),
  可重问: true,
});
