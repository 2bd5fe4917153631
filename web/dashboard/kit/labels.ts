/*
 * Maps the codes found in analytics data to Chinese and English names. Each table is turned by
 * 按表取名 into a function from code to name. Some tables are checked with satisfies against the
 * contract types, so the compiler reports a code that lacks a name. The last two declarations join
 * the value tables by field, so that a breakdown by any field can name its values.
 */
import type { 埋点事件种类, 埋点去向 } from '../../toolkit/contracts/analytics-events';
import type { 分组字段 } from '../../toolkit/contracts/api/dashboard';
import type { 文案对 } from '../../toolkit/texts/pair';
import { 按表取名 } from '../texts';

/**
 * satisfies requires a name for each 埋点去向 and rejects keys outside it. The table serves the page
 * field as well as the to field.
 */
export const 页面键文案 = 按表取名({
  home: ['首页', 'Home'],
  diet: ['饮食', 'Diet'],
  memory: ['记忆', 'Memory'],
  memory_book: ['记忆册', 'Memory book'],
  cabinet: ['盲盒展柜', 'Collection cabinet'],
  wardrobe: ['衣柜', 'Wardrobe'],
  profile: ['我的', 'Profile'],
  chat: ['和 Mirvo 聊天', 'Chat with Mirvo'],
  chat_history: ['聊天记录', 'Chat history'],
  gear: ['护肤架', 'Skincare shelf'],
  gear_detail: ['护肤品详情', 'Product detail'],
  gear_edit: ['护肤品编辑', 'Product edit'],
  protocol: ['护肤计划', 'Skincare plan'],
  skin_test: ['测肤', 'Skin test'],
  guide: ['新手引导', 'Guide'],
  journey: ['回访', 'Journey'],
  generation: ['生成计划', 'Plan generation'],
  onboarding: ['建档', 'Onboarding'],
  nest: ['小窝（小宠物）', 'Nest (pet)'],
  reports: ['报告', 'Reports'],
  report_detail: ['报告详情', 'Report detail'],
  voice: ['语音通话', 'Voice call'],
  settings: ['设置', 'Settings'],
  login: ['登录', 'Login'],
  notice: ['公告', 'Announcements'],
  collection: ['盲盒', 'Blind boxes'],
  other: ['其他页面', 'Other pages'],
  background: ['切到后台', 'Background'],
} satisfies Record<埋点去向, 文案对>);

/**
 * Checked against 埋点事件种类, so a new event kind needs a name here before the code compiles.
 */
export const 事件种类文案 = 按表取名({
  app_session: ['打开 App', 'App session'],
  page_leave: ['离开页面', 'Page left'],
  costume_change: ['换装', 'Costume change'],
  toxic_mode_change: ['开关毒舌', 'Toxic mode switch'],
  daily_state: ['每日状态', 'Daily state'],
} satisfies Record<埋点事件种类, 文案对>);

/**
 * Not tied to a contract type by satisfies, so a newly added platform has to be remembered by
 * hand.
 */
export const 平台文案 = 按表取名({
  all: ['全部', 'All'],
  ios: ['iOS', 'iOS'],
  android: ['Android', 'Android'],
  harmony: ['鸿蒙', 'HarmonyOS'],
  web: ['网页', 'Web'],
});

export const 打开来源文案 = 按表取名({
  icon: ['图标', 'App icon'],
  widget: ['桌面组件', 'Widget'],
  notification: ['通知', 'Notification'],
  share_link: ['分享链接', 'Shared link'],
  other: ['其他', 'Other'],
});

export const 组件种类文案 = 按表取名({
  skincare: ['护肤', 'Skincare'],
  overview: ['总览', 'Overview'],
  water: ['喝水', 'Water'],
  calories: ['热量', 'Calories'],
  cycle: ['周期', 'Cycle'],
  nest: ['小窝', 'Nest'],
});

export const 通知种类文案 = 按表取名({
  daily_morning: ['早间提醒', 'Morning reminder'],
  daily_evening: ['晚间提醒', 'Evening reminder'],
  streak_reminder: ['断签提醒', 'Streak reminder'],
  pet_skincare: ['宠物护肤提醒', 'Pet skincare reminder'],
  pet_feed: ['宠物喂食提醒', 'Pet feeding reminder'],
  remote_push: ['服务端推送', 'Server push'],
  other: ['其他', 'Other'],
});

export const 通知权限文案 = 按表取名({
  granted: ['开着', 'On'],
  denied: ['关着', 'Off'],
  not_asked: ['还没问过', 'Not asked yet'],
});

/**
 * The keys are the strings "true" and "false", since field values reach the lookup as text.
 */
export const 开关文案 = 按表取名({ true: ['开', 'On'], false: ['关', 'Off'] });

/**
 * Names the fields themselves, while 各字段的值 names their values. A new 分组字段 must be added here to
 * compile, but nothing forces an entry in the other table.
 */
export const 埋点字段名称 = 按表取名({
  page: ['页面', 'Page'],
  platform: ['平台', 'Platform'],
  appVersion: ['App 版本', 'App version'],
  source: ['打开来源', 'Open source'],
  widgetKind: ['组件种类', 'Widget kind'],
  widgetState: ['组件状态', 'Widget state'],
  notificationKind: ['通知种类', 'Notification kind'],
  to: ['去向', 'Destination'],
  itemCount: ['穿着件数', 'Item count'],
  enabled: ['开关', 'Switch'],
  notificationPermission: ['通知权限', 'Notification permission'],
  toxicMode: ['毒舌模式', 'Toxic mode'],
  optionalAnalytics: ['可选分析', 'Optional analytics'],
} satisfies Record<分组字段, 文案对>);

/**
 * appVersion, widgetState and itemCount have no entry, so their values are shown as they are. The
 * three on/off fields share one table.
 */
const 各字段的值: Record<string, (值: string) => string> = {
  page: 页面键文案,
  to: 页面键文案,
  platform: 平台文案,
  source: 打开来源文案,
  widgetKind: 组件种类文案,
  notificationKind: 通知种类文案,
  notificationPermission: 通知权限文案,
  enabled: 开关文案,
  toxicMode: 开关文案,
  optionalAnalytics: 开关文案,
};
/**
 * ('enabled', 'true') gives the name for "on", while ('itemCount', '3') finds no table and returns
 * '3'.
 */
export const 埋点字段值名称 = (字段: string, 值: string): string => 各字段的值[字段]?.(值) ?? 值;
