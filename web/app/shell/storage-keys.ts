/*
 * Names the keys kept on the device, records which events each survives, and provides the reads,
 * writes and clean-ups built on that. Two tables are the source: one for the whole device, one per
 * user whose keys get the user's id appended. Key maps and the type of outgoing queues are derived
 * from them, so a new key needs just its row. Ordinary writes tolerate a device that refuses to
 * store, while writes of unsent user data must not. Once an account is deleted, its id is
 * remembered for the life of the page and new values under it are dropped.
 */
import * as z from 'zod';
import { type 偏好开关, 偏好开关表 } from '../../toolkit/contracts/account';
import { 本机存储, 标签页存储 } from '../../toolkit/contracts/device-storage';
import { 项目标识 } from '../../toolkit/contracts/identity';

/**
 * 本机存储里的每一个键，和它留不留得过三件事：登录过期、人自己退出、清缓存。
 * 天天来的人一周过期一次：看过的、问过的那时留着，不然每周又来一遍。
 * “送”是人做过、说过而服务还没有的，留到送到为止：每一种在 `app/outbox-table.ts` 里有一行。
 * 不在表里的（看过的提示、各种临时的），以 vorbel_ 开头的一退出就删，别的清缓存才删。
 */
type 去留 = readonly [键: string, 留不留: `${'留' | '删' | '送'}${'留' | '删' | '送'}${'留' | '删' | '送'}`];

/**
 * The three marks stand in order for expired login, logging out and clearing the cache. 缓存用户 with
 * 删删留 therefore goes in the first two cases and stays when the cache is cleared.
 */
const 整台设备的 = {
  令牌: [`${项目标识}-api-token`, '留留留'],
  语言: [`${项目标识}-language`, '留留留'],
  主题: ['tovk-theme-local', '留留留'],
  操作编号: [`${项目标识}-last-operation`, '留留留'],
  隐私同意: ['vorbel_privacy_consent', '留留留'],
  声音开关: [偏好开关表.soundEnabled.键, '删删留'],
  触感开关: [偏好开关表.hapticsEnabled.键, '删删留'],
  声音每日记录: ['vorbel_sound_daily', '删删删'],
  使用分析设备: ['vorbel_analytics_device_id', '留留删'],
  使用分析同意: ['vorbel_optional_analytics_consent', '留留留'],
  归因安装记录: ['vorbel_attribution_installation', '留留留'],
  Apple姓名: ['vorbel_apple_name', '删删删'],
  缓存用户: ['vorbel_session_user', '删删留'],
  业务日期锚点: ['vorbel_business_day', '删删留'],
  等着的验证码: ['vorbel_login_awaited_code', '留留删'],
  登录过期了: ['vorbel_login_expired', '留删删'],
} as const satisfies Record<string, 去留>;

/** 每个用户一份，用 `用户键` 接上用户的编号。 */
const 每个用户的 = {
  草稿: ['vorbel_draft', '留删删'],
  使用分析开关: [偏好开关表.optionalAnalyticsEnabled.键, '留留留'],
  埋点队列: ['vorbel_event_queue', '留留删'],
  埋点会话: ['vorbel_event_session', '留删删'],
  通话用量: ['vorbel_voice_usage', '留留删'],
  评分请求: ['vorbel_review_request', '留删删'],
  打开反馈时间: ['vorbel_feedback_opened', '留删删'],
  漏斗已记录: ['vorbel_funnel_recorded', '留删删'],
  送出过删除: ['vorbel_deletion_sent', '留留留'],
  AI同意: ['vorbel_ai_consent', '删删留'],
  待找回轮次: ['vorbel_chat_pending_round', '送送送'],
  待存通话: ['vorbel_call_pending_transcripts', '送送送'],
  待整理通话: ['vorbel_call_pending_memories', '留留留'],
  会话语气: ['vorbel_chat_tones', '留删删'],
  来源问卷答案: ['vorbel_source_question_answer', '留留留'],
  待存回答: ['vorbel_first_run_answers_pending', '送送送'],
  没收下的回答: ['vorbel_first_run_answers_refused', '留留留'],
  打卡队列: ['vorbel_protocol_pending', '送送删'],
  饮食队列: ['vorbel_diet_pending', '送送送'],
  待加入的餐照: ['vorbel_meal_photos_pending', '送送送'],
  待跟上的装备: ['vorbel_gear_pending', '送送送'],
  小窝里做的: ['vorbel_nest_pending', '送送送'],
  待删记忆: ['vorbel_memories_to_delete', '送送送'],
  离线读缓存: ['vorbel_read_cache', '删删删'],
  离线读缓存索引: ['vorbel_read_cache_index', '删删删'],
  离线护肤计划: ['vorbel_offline_plan', '删删删'],
  离线说明书: ['vorbel_offline_guide', '删删删'],
  今日庆祝: ['vorbel_day_celebrated', '留删删'],
  等着庆祝: ['vorbel_day_to_celebrate', '留删删'],
  团币提示日: ['vorbel_coin_toast_date', '留删删'],
  已提示喂食: ['vorbel_feed_prompted', '留删删'],
  小窝首次提示: ['vorbel_nest_first_hints', '留留删'],
  小窝恢复已庆祝: ['vorbel_nest_recovered_celebrated', '留删删'],
  小窝首次气色: ['vorbel_nest_first_complexion', '留删删'],
  新计划未看: ['vorbel_plan_unseen', '留删删'],
  上次入睡: ['vorbel_last_bedtime', '留删删'],
  今日天气: ['vorbel_home_weather', '删删删'],
  强制引导: ['vorbel_forced_guide', '删删删'],
  功能引导完成: ['vorbel_feature_guide_done', '删删删'],
  测肤存档: ['vorbel_skin_test_resume', '删删删'],
  首轮记号: ['vorbel_first_run_marks', '删删删'],
  流程续接: ['vorbel_generation_resume', '留删删'],
  协议重排中: ['vorbel_plan_rebuilding', '删删删'],
  收起的说明书: ['vorbel_guide_dismissed', '留删删'],
  草稿照的资料: ['vorbel_draft_basis', '留删删'],
  采纳中: ['vorbel_guide_accepting', '留删删'],
  安全回答: ['vorbel_safety_answers', '留留留'],
  拆层进度: [`${项目标识}:box-layers`, '留留删'],
  待交拆层进度: [`${项目标识}:box-layers-pending`, '送送送'],
  断签提示: [`${项目标识}:box-notice`, '留留删'],
  拆盒操作编号: [`${项目标识}:box-operation`, '留留留'],
  承诺已签: [`${项目标识}:promise-signed`, '留留留'],
  通知引导已看: [`${项目标识}:notification-guide-seen`, '留留留'],
  组件引导已看: [`${项目标识}:widget-guide-seen`, '留留留'],
  待同步偏好: [`${项目标识}-pending-preferences`, '送送送'],
  偏好迁移标记: [`${项目标识}-preferences-migrated`, '留留留'],
  毒舌模式: [`${项目标识}:toxic-mode`, '留留留'],
  绒豆名字: [`${项目标识}:vorbel-name`, '留留留'],
  绒豆名字待同步: [`${项目标识}:vorbel-name-pending`, '送送送'],
  绒豆名字已同步: [`${项目标识}:vorbel-name-synced`, '留留留'],
} as const satisfies Record<string, 去留>;

/**
 * The cast keeps each key's literal type, which Object.fromEntries would widen.
 */
const 只取键 = <表 extends Record<string, 去留>>(表: 表) =>
  Object.fromEntries(Object.entries(表).map(([名, [键]]) => [名, 键])) as { readonly [名 in keyof 表]: 表[名][0] };
export const 存储键 = 只取键(整台设备的);
export const 每用户存储键 = 只取键(每个用户的);
/** 少了一种的 `发件表`，过不了类型检查。 */
export type 要送的键 = Extract<(typeof 每个用户的)[keyof typeof 每个用户的], readonly [string, `送${string}`]>[0];

export const 用户键 = (键: string, 用户id: string): string => `${键}:${用户id}`;

/**
 * Some switches are stored per person and others once for the device; the shared switch table says
 * which.
 */
export function 偏好开关键(开关: 偏好开关, 用户id: string): string {
  const 存处 = 偏好开关表[开关];
  return '每人一份' in 存处 ? 用户键(存处.键, 用户id) : 存处.键;
}

// The trailing colon limits this to the per-user cache entries. The cache index, whose key merely
// begins the same way, is not offered up.
本机存储.可以让位 = (键) => 键.startsWith(`${每用户存储键.离线读缓存}:`);

export const 读取存储 = (键: string): string | null => 本机存储.读(键);

export function 读取存储开关(键: string): boolean | null {
  // Anything other than the two exact words gives null, so a caller can tell "never chosen" from
  // "switched off" and pick its own default.
  const 值 = 读取存储(键);
  return 值 === 'true' ? true : 值 === 'false' ? false : null;
}

/** 没有、读不懂、不是这个形状，都当没有。 */
export function 读取存储JSON<T>(键: string, 模式: z.ZodType<T>, 从 = 本机存储): T | null {
  try {
    // A missing key becomes an empty text, which JSON.parse rejects, so it ends in the same catch
    // as broken data.
    return 模式.parse(JSON.parse(从.读(键) ?? ''));
  } catch {
    return null;
  }
}

/**
 * 队列里坏了的一条只丢这一条：整个当成空的，下一次写入就会把别的也盖掉。
 * 以前只记得下一条的，存着的就是那一条。
 */
export function 读取存储列表<T>(键: string, 模式: z.ZodType<T>): T[] {
  // The outer shape is read without checking so that each item can be judged alone. A stored list
  // [good, bad] yields [good], a single stored object yields a list of one, and a missing key
  // yields an empty list.
  return [读取存储JSON(键, z.unknown()) ?? []].flat().flatMap((值) => {
    const 结果 = 模式.safeParse(值);
    return 结果.success ? [结果.data] : [];
  });
}

/** 编号不会再给别人。 */
const 删掉账号的人 = new Set<string>();

/**
 * User ids are part of the key, so a key belongs to a deleted user when it contains the id
 * anywhere.
 */
const 是删掉的人的 = (键: string) => [...删掉账号的人].some((用户id) => 键.includes(用户id));

/** 从不抛出：设备不肯存，就记到页面关掉为止。删掉了账号的人，什么也不再替他存。 */
export function 写入存储(键: string, 值: string | null): void {
  // A null value means removal and is let through even for deleted users; only new values are held
  // back.
  if (值 === null || !是删掉的人的(键)) 本机存储.写(键, 值);
}

/** 给人做过、说过而服务还没有的：设备存不住就抛出，不能当作存住了。 */
export function 存进设备(键: string, 值: string | null): void {
  if (值 === null) 本机存储.写(键, null);
  else if (!是删掉的人的(键)) 本机存储.存住(键, 值);
}

export function 删除存储(要删: (键: string) => boolean, 从 = 本机存储): void {
  for (const 键 of 从.键们()) if (要删(键)) 从.写(键, null);
}

/** 账号删掉了：平时退出也留着的队列和标记一起走，还在路上的事（刚挂断的通话）也不再写回来。 */
export function 删除用户的本机数据(用户id: string): void {
  // The id is recorded before the sweep, so a late write cannot restore what is being removed.
  删掉账号的人.add(用户id);
  删除存储((键) => 键.includes(用户id));
}

/** 刚登录着送出过删除：以后不认登录了，就是账号没有了，不是过期。 */
export const 刚送过删除 = (用户id: string): boolean =>
  Date.now() - Number(读取存储(用户键(每用户存储键.送出过删除, 用户id))) < 3_600_000;

const 三件事 = ['过期', '退出', '清缓存'] as const;

/** 遇到了哪件事，就照表清掉留不过它的；浏览器的草稿在标签页里。 */
export function 清掉存储(遇到: (typeof 三件事)[number]): void {
  // The event's position picks the mark: 退出 is index 1, so 留删删 reads 删 and the key is not kept. 送
  // counts as kept, since only 删 is filtered out.
  const 留下的 = [...Object.values<去留>(整台设备的), ...Object.values<去留>(每个用户的)]
    .filter(([, 留不留]) => 留不留[三件事.indexOf(遇到)] !== '删')
    .map(([键]) => 键);
  // Matching by prefix lets one table row cover the keys of every user. It also means that a kept
  // key protects any longer key beginning with the same text.
  const 该删 = (键: string) =>
    (遇到 === '清缓存' || 键.startsWith('vorbel_')) && !留下的.some((开头) => 键.startsWith(开头));
  for (const 存处 of [本机存储, 标签页存储]) 删除存储(该删, 存处);
}

/** 以前的版本留下的，已经没有人读。 */
export function 删除过时存储(): void {
  删除存储((键) => 键 === 'vorbel_cached_session' || /^vorbel_skin_(observations:|day7_)/.test(键));
}
