import * as z from 'zod';
import { 限长文本 } from './limited-text';

const 可空开关 = z.boolean().nullable();

/** null 是从来没选过，和选了“否”不一样。 */
export const 账号偏好模式 = z.object({
  soundEnabled: 可空开关,
  hapticsEnabled: 可空开关,
  optionalAnalyticsEnabled: 可空开关,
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
