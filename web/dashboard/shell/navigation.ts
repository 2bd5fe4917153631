/*
 * Holds the static tables that drive navigation: page names and subtitles, the groups with their
 * tabs, and the tabs of one user's profile. Tabs point to page keys and take their names from the
 * page table, so a tab's name is written once. The key types are derived from the tables, which
 * lets the compiler check the links between them.
 */
import type { 文案对 } from '../../toolkit/texts/pair';

/** 页面键 → 名称，和标题下面的一句话。 */
// biome-ignore format: 一页一行
export const 后台页面表 = {
  overview: [['总览', 'Overview'], ['所选日期里最要紧的数字。', 'The figures that matter most for the selected range.']],
  users: [['概况', 'Summary'], ['谁在用，用了多少。点昵称看一个人。', 'Who uses the app and how much. Click a name to see one person.']],
  'profile-duration': [['使用时长', 'Usage time']],
  'profile-timeline': [['行为记录', 'Activity log']],
  'profile-state': [['每日状态', 'Daily status']],
  'profile-ai': [['AI 对话', 'AI chats']],
  'profile-notice': [['公告阅读', 'Announcement reads']],
  funnel: [['新手漏斗', 'Newbie funnel'], ['新用户走到了哪一步，又在哪里离开。', 'How far newcomers get, and where they leave.']],
  source: [['用户来源', 'User sources'], ['新用户是从哪里听说我们的。', 'Where newcomers heard of us.']],
  'usage-overview': [['使用概况', 'Usage overview'], ['多少人打开，从哪里打开，待了多久。', 'How many open the app, from where, and for how long.']],
  'usage-pages': [['页面时长', 'Page time'], ['时间花在了哪些页面上。', 'Which pages the time goes to.']],
  'usage-streak': [['火花打卡', 'Streaks'], ['有计划的人里，多少人做完了当天的事。', 'How many people with a plan finish their day.']],
  'usage-pet': [['小宠物', 'Pets'], ['谁来小窝，给它换了什么。', 'Who visits the nest and dresses the pet.']],
  'usage-widget': [['桌面组件', 'Widgets'], ['装了哪些组件，点开了多少次。', 'Which widgets are installed, and how often they are tapped.']],
  'usage-notify': [['系统通知', 'System notifications'], ['多少人允许通知，哪些通知被点开。', 'Who allows notifications, and which ones are tapped.']],
  'usage-toxic': [['毒舌模式', 'Toxic mode'], ['多少人选了毒舌的语气。', 'How many people use toxic mode.']],
  ai: [['用量和费用', 'Usage and cost']],
  'track-quality': [['对话质量', 'Chat quality'], ['回得快不快，有没有超时和拦截。', 'How fast replies come, and what timed out or was blocked.']],
  'track-sessions': [['全部会话', 'All sessions'], ['打开原文会留下查看记录。', 'Opening the text leaves a view record.']],
  vector: [['记忆向量', 'Memory vectors'], ['哪些记忆还缺向量。', 'Which memories still lack a vector.']],
  notice: [['系统公告', 'Announcements'], ['写给用户的话，出现在首页的铃铛下面。', 'Messages to users, shown under the bell on the home page.']],
  'track-events': [['事件查询', 'Event query'], ['按种类、平台和用户查上报的事件。', 'Reported events by kind, platform and user.']],
  'track-health': [['埋点上报情况', 'Tracking health'], ['各平台、各版本的事件还在不在上报。', 'Whether every platform and version still reports.']],
  'track-viewlog': [['查看记录', 'View log'], ['谁在什么时候看过谁的私人信息。', 'Who looked at whose private data, and when.']],
} as const satisfies Record<string, readonly [名称: 文案对, 副标题?: 文案对]>;
/**
 * `as const` keeps the keys literal while `satisfies` checks the shape, so a mistyped page key
 * elsewhere is a compile error.
 */
export type 后台页面键 = keyof typeof 后台页面表;

/**
 * 键 identifies the tab within its group and 页面 the page it opens; they can differ, as with
 * `quality` and `track-quality`.
 */
export type 导航标签 = { 键: string; 页面: 后台页面键; 名称: 文案对 };
/**
 * Written order is display order, and the first entry is the default tab. Keys must not look like
 * whole numbers, since Object.entries would move those to the front.
 */
const 标签们 = (各页: Record<string, 后台页面键>): 导航标签[] =>
  Object.entries(各页).map(([键, 页面]) => ({ 键, 页面, 名称: 后台页面表[页面][0] }));

// biome-ignore format: 一组一行
export const 后台导航表 = [
  { 键: 'overview', 名称: ['总览', 'Overview'], 标签: [] },
  { 键: 'users', 名称: ['用户', 'Users'], 标签: [] },
  { 键: 'growth', 名称: ['增长', 'Growth'], 标签: 标签们({ funnel: 'funnel', source: 'source' }) },
  { 键: 'usage', 名称: ['使用', 'Usage'], 标签: 标签们({
    overview: 'usage-overview', pages: 'usage-pages', spark: 'usage-streak', pet: 'usage-pet', widget: 'usage-widget',
    notify: 'usage-notify', toxic: 'usage-toxic',
  }) },
  { 键: 'ai', 名称: ['AI', 'AI'], 标签: 标签们({ usage: 'ai', quality: 'track-quality', sessions: 'track-sessions', vector: 'vector' }) },
  { 键: 'ops', 名称: ['运营工具', 'Tools'], 标签: 标签们({ notice: 'notice' }) },
  { 键: 'system', 名称: ['系统', 'System'], 标签: 标签们({ events: 'track-events', health: 'track-health', audit: 'track-viewlog' }) },
] as const satisfies { 键: string; 名称: 文案对; 标签: 导航标签[] }[];
export type 导航分组 = (typeof 后台导航表)[number];
/**
 * A union of literal keys. Tab keys do not get this: 标签们 returns them as plain strings, so a wrong
 * tab key compiles and falls back to the group's first tab at run time.
 */
export type 组键 = 导航分组['键'];

/**
 * Shown in place of the empty `users` tab list while a user is open. `summary` reuses the page key
 * `users`, so that key means list or profile depending on whether a user is set.
 */
export const 档案标签们 = 标签们({
  summary: 'users',
  duration: 'profile-duration',
  timeline: 'profile-timeline',
  state: 'profile-state',
  ai: 'profile-ai',
  notice: 'profile-notice',
});
