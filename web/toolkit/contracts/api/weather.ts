/*
 * Declares the weather/today contract: coordinates within fixed ranges and one of two locales go
 * in, and a loose weather object that keeps extra fields comes back.
 */
import * as z from 'zod';
import { 定远端契约 } from './contract';

export const 紫外线等级们 = ['low', 'moderate', 'high', 'very-high', 'extreme'] as const;

export const 天气模式 = z.looseObject({ city: z.string(), uvIndex: z.number(), uvLevel: z.enum(紫外线等级们) });
export type 天气 = z.infer<typeof 天气模式>;

export const 今日天气契约 = 定远端契约('weather/today', {
  正文: z.object({
    latitude: z.number().min(-90).max(90),
    longitude: z.number().min(-180).max(180),
    locale: z.enum(['zh-CN', 'en-US']),
  }),
  成功: 天气模式,
  可重问: true,
});
