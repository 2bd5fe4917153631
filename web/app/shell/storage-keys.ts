import * as z from 'zod';
import { type 偏好开关, 偏好开关们, 偏好开关表 } from '../../toolkit/contracts/account';
import { 本机存储 } from '../../toolkit/contracts/device-storage';
import { 项目标识 } from '../../toolkit/contracts/identity';

/**
 * 外壳在本机存储里的全部键；账号偏好的开关，键在 `偏好开关表` 里。
 * 以 vorbel_ 开头的是私人的，退出登录时删掉（`退出后保留` 里的除外）；
 * 以项目标识开头的留下：对这台设备说过一次就算数的答应，和去重用的操作编号。绒豆的名字送到服务以后也删。
 */
export const 存储键 = {
  隐私同意: 'vorbel_privacy_consent',
  声音开关: 偏好开关表.soundEnabled.键,
  触感开关: 偏好开关表.hapticsEnabled.键,
  声音每日记录: 'vorbel_sound_daily',
  使用分析设备: 'vorbel_analytics_device_id',
  使用分析同意: 'vorbel_optional_analytics_consent',
  归因安装记录: 'vorbel_attribution_installation',
  Apple姓名: 'vorbel_apple_name',
  缓存用户: 'vorbel_session_user',
  等着的验证码: 'vorbel_login_awaited_code',
} as const;

/** 每个用户一份，用 `用户键` 接上用户的编号。 */
export const 每用户存储键 = {
  埋点队列: 'vorbel_event_queue',
  埋点会话: 'vorbel_event_session',
  通话用量: 'vorbel_voice_usage',
  评分请求: 'vorbel_review_request',
  打开反馈时间: 'vorbel_feedback_opened',
  漏斗已记录: 'vorbel_funnel_recorded',
  AI同意: 'vorbel_ai_consent',
  待找回轮次: 'vorbel_chat_pending_round',
  待存通话: 'vorbel_call_pending_transcripts',
  待整理通话: 'vorbel_call_pending_memories',
  会话语气: 'vorbel_chat_tones',
  来源问卷答案: 'vorbel_source_question_answer',
  待存回答: 'vorbel_first_run_answers_pending',
  没收下的回答: 'vorbel_first_run_answers_refused',
  打卡队列: 'vorbel_protocol_pending',
  饮食队列: 'vorbel_diet_pending',
  待加入的餐照: 'vorbel_meal_photos_pending',
  待跟上的装备: 'vorbel_gear_pending',
  小窝里做的: 'vorbel_nest_pending',
  待删记忆: 'vorbel_memories_to_delete',
  离线读缓存: 'vorbel_read_cache',
  离线读缓存索引: 'vorbel_read_cache_index',
  离线护肤计划: 'vorbel_offline_plan',
  离线说明书: 'vorbel_offline_guide',
  今日庆祝: 'vorbel_day_celebrated',
  等着庆祝: 'vorbel_day_to_celebrate',
  团币提示日: 'vorbel_coin_toast_date',
  已提示喂食: 'vorbel_feed_prompted',
  小窝首次提示: 'vorbel_nest_first_hints',
  小窝恢复已庆祝: 'vorbel_nest_recovered_celebrated',
  小窝首次气色: 'vorbel_nest_first_complexion',
  新计划未看: 'vorbel_plan_unseen',
  今日天气: 'vorbel_home_weather',
  强制引导: 'vorbel_forced_guide',
  功能引导完成: 'vorbel_feature_guide_done',
  测肤存档: 'vorbel_skin_test_resume',
  首轮记号: 'vorbel_first_run_marks',
  流程续接: 'vorbel_generation_resume',
  协议重排中: 'vorbel_plan_rebuilding',
  收起的提醒: 'vorbel_generation_dismissed',
  拆层进度: `${项目标识}:box-layers`,
  待交拆层进度: `${项目标识}:box-layers-pending`,
  断签提示: `${项目标识}:box-notice`,
  拆盒操作编号: `${项目标识}:box-operation`,
  承诺已签: `${项目标识}:promise-signed`,
  通知引导已看: `${项目标识}:notification-guide-seen`,
  组件引导已看: `${项目标识}:widget-guide-seen`,
  待同步偏好: `${项目标识}-pending-preferences`,
  偏好迁移标记: `${项目标识}-preferences-migrated`,
  毒舌模式: `${项目标识}:toxic-mode`,
  绒豆名字: `${项目标识}:vorbel-name`,
  绒豆名字待同步: `${项目标识}:vorbel-name-pending`,
  绒豆名字已同步: `${项目标识}:vorbel-name-synced`,
} as const;

export const 用户键 = (键: string, 用户id: string): string => `${键}:${用户id}`;

export function 偏好开关键(开关: 偏好开关, 用户id: string): string {
  const 存处 = 偏好开关表[开关];
  return '每人一份' in 存处 ? 用户键(存处.键, 用户id) : 存处.键;
}

/** 属于设备而不是账号的选择，和还没送到服务的修改。 */
const 退出后保留: readonly string[] = [
  存储键.隐私同意,
  存储键.使用分析设备,
  存储键.使用分析同意,
  存储键.归因安装记录,
  存储键.等着的验证码,
];
/** 人做过、说过，服务还没有的。清缓存也留着；打卡不在内，清之前说过会清掉。 */
export const 没送到的 = [
  每用户存储键.待存回答,
  每用户存储键.没收下的回答,
  每用户存储键.饮食队列,
  每用户存储键.待加入的餐照,
  每用户存储键.待跟上的装备,
  每用户存储键.小窝里做的,
  每用户存储键.待找回轮次,
  每用户存储键.待存通话,
  每用户存储键.待整理通话,
  每用户存储键.待删记忆,
];
const 退出后保留前缀 = [
  ...没送到的,
  每用户存储键.打卡队列,
  ...偏好开关们.map((开关) => 偏好开关表[开关]).flatMap((存处) => ('每人一份' in 存处 ? 存处.键 : [])),
  每用户存储键.埋点队列,
  每用户存储键.通话用量,
  每用户存储键.来源问卷答案,
].map((键) => `${键}:`);

本机存储.可以让位 = (键) => 键.startsWith(`${每用户存储键.离线读缓存}:`);

export const 读取存储 = (键: string): string | null => 本机存储.读(键);

export function 读取存储开关(键: string): boolean | null {
  const 值 = 读取存储(键);
  return 值 === 'true' ? true : 值 === 'false' ? false : null;
}

/** 没有、读不懂、不是这个形状，都当没有。 */
export function 读取存储JSON<T>(键: string, 模式: z.ZodType<T>, 从 = 本机存储): T | null {
  try {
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
  return [读取存储JSON(键, z.unknown()) ?? []].flat().flatMap((值) => {
    const 结果 = 模式.safeParse(值);
    return 结果.success ? [结果.data] : [];
  });
}

/** 编号不会再给别人。 */
const 删掉账号的人 = new Set<string>();

const 是删掉的人的 = (键: string) => [...删掉账号的人].some((用户id) => 键.includes(用户id));

/** 从不抛出：设备不肯存，就记到页面关掉为止。删掉了账号的人，什么也不再替他存。 */
export function 写入存储(键: string, 值: string | null): void {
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
  删掉账号的人.add(用户id);
  删除存储((键) => 键.includes(用户id));
}

export function 删除私人存储(): void {
  删除送到了的名字();
  删除存储(
    (键) => 键.startsWith('vorbel_') && !退出后保留.includes(键) && !退出后保留前缀.some((前缀) => 键.startsWith(前缀)),
  );
}

/** 下次登录会从服务带回来；还没送到的留着。 */
function 删除送到了的名字(): void {
  const 前缀 = 用户键(每用户存储键.绒豆名字已同步, '');
  for (const 键 of 本机存储.键们().filter((键) => 键.startsWith(前缀))) {
    const 用户id = 键.slice(前缀.length);
    if (读取存储(用户键(每用户存储键.绒豆名字待同步, 用户id)) !== null) continue;
    for (const 一个 of [键, 用户键(每用户存储键.绒豆名字, 用户id)]) 本机存储.写(一个, null);
  }
}

/** 以前的版本留下的，已经没有人读。 */
export function 删除过时存储(): void {
  删除存储((键) => 键 === 'vorbel_cached_session' || /^vorbel_skin_(observations:|day7_)/.test(键));
}
