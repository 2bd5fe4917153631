import * as z from 'zod';
import { 业务日期Schema } from '../business-date';
import { 限长文本 } from '../limited-text';
import { 定契约, 应用前缀, 盲盒状态路径 } from './contract';

const 共有 = { targetId: 限长文本(200).min(1), businessDate: 业务日期Schema, marked: z.boolean() };

export const 如实标记契约 = 定契约({
  路径: `${应用前缀}collection/mark`,
  仅远端: true,
  正文: z.discriminatedUnion('kind', [
    z.object({ ...共有, kind: z.literal('协议任务'), protocolId: 限长文本(200).min(1) }),
    z.object({ ...共有, kind: z.literal('餐次') }),
  ]),
  成功: z.object({}),
});

export const 盲盒状态契约 = 定契约({
  路径: 盲盒状态路径,
  仅远端: true,
  正文: z.object({ supportedSeriesIds: z.array(z.string()) }),
  成功: z.object({
    boxNumber: z.int(),
    requiredDays: z.int(),
    displayProgress: z.number(),
    openedLayers: z.int(),
    openedToday: z.boolean(),
    allCollected: z.boolean(),
    giftBoxState: z.string().nullable(),
    /** 送的、可以直接拆的盒子有几个。 */
    bonusBoxCount: z.int(),
    today: z.string(),
    figures: z.array(
      z.object({
        id: z.string(),
        seriesId: z.string(),
        figureId: z.string(),
        boxNumber: z.int().nullable(),
        obtainedAt: z.string(),
        revealedAt: z.string().nullable(),
      }),
    ),
    marks: z.array(z.object({ kind: z.enum(['协议任务', '餐次']), businessDate: z.string(), targetId: z.string() })),
  }),
});
