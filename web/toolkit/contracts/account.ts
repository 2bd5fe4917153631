/*
 * Describes the account's preference switches in one table, from which the key type, the key list
 * and the validation schema are derived, so a new row reaches all three. It also lists the
 * accepted sign-up sources.
 */
import * as z from 'zod';
import { 限长文本 } from './limited-text';

type 开关存处 = {
  列: string;
  /** 本机存储里的键。 */
  键: string;
  /** 键后面还接着用户的编号，退出登录也留着。没有的，退出就删：不然会算作下一个人的选择。 */
  每人一份?: true;
};
/** 账号记得的开关，一个一行；请求、存取和清理都照这张表。 */
export const 偏好开关表 = {
  soundEnabled: { 列: 'sound_enabled', 键: 'vorbel_sound_enabled' },
  hapticsEnabled: { 列: 'haptics_enabled', 键: 'vorbel_haptics_enabled' },
  optionalAnalyticsEnabled: { 列: 'optional_analytics_enabled', 键: 'vorbel_optional_analytics', 每人一份: true },
} as const satisfies Record<string, 开关存处>;
export type 偏好开关 = keyof typeof 偏好开关表;

export const 偏好开关们 = Object.keys(偏好开关表) as 偏好开关[];
/**
 * Calls the function once per switch: one that returns false yields soundEnabled, hapticsEnabled
 * and optionalAnalyticsEnabled, all false.
 */
export const 每个开关 = <T>(造: (开关: 偏好开关) => T) =>
  Object.fromEntries(偏好开关们.map((开关) => [开关, 造(开关)])) as Record<偏好开关, T>;

/** null 是从来没选过，和选了“否”不一样；服务还不知道的新开关，就是没选过。 */
export const 账号偏好模式 = z.object({
  ...每个开关(() => z.boolean().nullable().default(null)),
  aiConsent: z.object({ version: 限长文本(40).min(1), agreedAt: z.iso.datetime() }).nullable(),
});
export type 账号偏好 = z.infer<typeof 账号偏好模式>;

/** 注册时问的“从哪里知道我们的”；跳过也是一种回答。 */
export const 来源选项们 = [
  'xiaohongshu',
  'douyin',
  'wechat',
  'friend',
  'app_store_search',
  'creator',
  'tiktok',
  'instagram',
  'youtube',
  'pinterest',
  'other',
  'skipped',
] as const;
