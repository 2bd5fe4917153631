import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 读取用户日历 } from '../../../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 读取每日结果 } from '../../../model/daily-results';
import { 远端句柄 } from '../../../model/schema';
import { 造远端接口 } from '../../remote-endpoint';

const 状态模式 = z.object({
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
});

/** 每个人从这里开始：第一个盒子，还没攒。 */
const 第一个盒子 = {
  boxNumber: 1,
  requiredDays: 3,
  displayProgress: 0,
  openedLayers: 0,
  openedToday: false,
  allCollected: false,
  giftBoxState: null,
  bonusBoxCount: 0,
  figures: [],
};

export default 造远端接口(
  '/api/project/vorbel/collection/status',
  { 正文: z.object({ supportedSeriesIds: z.array(z.string()) }), 成功: 状态模式 },
  async (userId) => {
    const { businessDate: 今天 } = await 读取用户日历(远端句柄(), userId);
    const [当天] = await 读取每日结果(userId, 今天, 今天);
    const marks = await 远端句柄()
      .selectFrom('remote_collection_mark')
      .select(['kind', 'business_date as businessDate', 'target_id as targetId'])
      .where('user_id', '=', userId)
      .orderBy('business_date')
      .execute();
    return new Right({ ...第一个盒子, today: 当天?.结果 ?? '没计划', marks });
  },
);
