/*
 * Describes two uploads of usage data, voice call records and analytics events, both marked 没人等.
 */
import * as z from 'zod';
import { 最多事件数 } from '../analytics-events';
import { IANA时区Schema, 业务日期Schema } from '../business-date';
import { 限长文本 } from '../limited-text';
import { 定远端契约 } from './contract';

const 短文本 = 限长文本(200);

/**
 * Records are checked in full here, so one invalid record refuses its whole batch of up to 100.
 */
export const 使用记录契约 = 定远端契约('analytics/report', {
  没人等: true,
  正文: z.object({
    records: z
      .array(
        z.object({
          deviceId: 短文本,
          brand: 短文本,
          model: 短文本,
          platform: 短文本,
          appVersion: 短文本,
          id: 短文本.min(1),
          kind: z.literal('voice_call'),
          date: 业务日期Schema,
          timeZone: IANA时区Schema,
          startedAt: z.iso.datetime(),
          seconds: z.number().min(0),
          finished: z.boolean(),
        }),
      )
      .max(100),
  }),
  成功: z.object({}),
});

/**
 * Events stay unknown at this point, so a malformed one does not refuse the batch and each can be
 * judged alone by 校验埋点事件.
 */
export const 埋点契约 = 定远端契约('analytics/track', {
  没人等: true,
  正文: z.object({ attempt: z.int().min(1).max(1000), events: z.array(z.unknown()).max(最多事件数) }),
  成功: z.object({}),
});
