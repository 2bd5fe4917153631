/*
 * Checks that dashboard and admin screens can draw the smallest answer their service is agreed to
 * give. Every row of the table holds a path, that answer, a factory for the screen, the buttons to
 * press and finally the text to find. The test replaces the one request method, so paths are
 * served from the table itself, then builds the screen, opens it, presses through and looks for
 * the text. Fixtures at the top are shared between rows, so changing one of their numbers can
 * change several expected sentences.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 推送演示 } from '../admin/demo/ws-demo';
import { 应用更新设置卡 } from '../admin/hub/update-settings';
import { 系统日志组件 } from '../admin/log/log';
import { 表数据组件 } from '../admin/sqlite/table-data';
import type { 组件基类 } from '../toolkit/base';
import type { JSON对象 } from '../toolkit/contracts/envelope';
import { 记住当前语言 } from '../toolkit/contracts/language';
import { API管理器 } from '../toolkit/request/api-manager';
import { 全部会话视图 } from './ai/all-sessions';
import { AI对话详情视图 } from './ai/detail';
import { 记忆锁遥测面板 } from './ai/lock-telemetry';
import { AI对话总览视图 } from './ai/overview';
import { AI质量页 } from './ai/quality';
import { 记忆向量页 } from './ai/vectors';
import { 新手漏斗页 } from './growth/funnel';
import { 用户来源页 } from './growth/sources';
import { 块, 状态行 } from './kit/controls';
import { 公告管理视图 } from './notices/notices';
import { 创建总览页 } from './overview';
import { 埋点事件查询页 } from './system/events';
import { 查看记录页 } from './system/view-log';
import { 创建使用视图组 } from './usage/pages';
import { 用户每日状态页 } from './users/daily-state';
import { 用户列表页 } from './users/list';
import type { 档案页上下文 } from './users/profile';
import { 用户行为时间线页 } from './users/timeline';

type 画面 = { 根元素: HTMLElement; 打开: () => unknown };

/**
 * Milliseconds for 04:05 UTC. The expected texts show it as 12:05, eight hours ahead, while the
 * row with timeZone Asia/Tokyo expects 13:05, so one moment checks both clocks.
 */
const 时刻 = Date.parse('2026-05-02T04:05:00Z');
const 日期 = () => ({ 开始: '2026-05-01', 结束: '2026-05-03' });
const 用量 = {
  ...{ turns: 7, estimatedCostCny: 1, turnTimeouts: 3, outputBlocked: 0 },
  ...{ compressAttempts: 0, compressSuccess: 0, compressTimeout: 0, compressFailed: 0 },
};
const 聊过的 = {
  ...用量,
  userId: '甲',
  phone: '138',
  inputTokens: 1,
  outputTokens: 1,
  experienceImprovementEnabled: true,
};
const 平台 = {
  ...{ cohort: 9, nextDayAll: 4, gen: { success: 6 } },
  steps: { onboarded: 9, generate_done: 6, verdict_confirmed: 5, intro_3: 5 },
};
/** 首页介绍在资料前面，还有这里没有名字的一步；键照字母排，不说先后。 */
const 别的先后 = {
  ...平台,
  steps: { basics: 75, generate_done: 50, intro_3: 80, next_day: 9, onboarded: 100, verdict_confirmed: 45 },
};
/**
 * Sorted by count, the steps of 别的先后 run 100, 80, 75, 50, 45, 9. The steepest fall is 45 to 9,
 * which is 80%; in the row that first presses 今天, next_day is left out, and 75 to 50, or 33.3%,
 * becomes the largest.
 */
const 别的漏斗 = { platforms: { all: 别的先后, ios: 平台, android: 平台 }, minVersion: '2', updatedAt: 时刻 };
/** 几步一样多的人，键也不说先后。 */
const 一样多 = { ...平台, steps: { generate_done: 2, onboarded: 2, verdict_confirmed: 1 } };
/**
 * onboarded and generate_done tie at 2, so counts alone cannot order them. The expected sentence
 * names 生成完成 → 点确认, 2 to 1 or 50%, which requires onboarded to be placed first.
 */
const 一样多的漏斗 = { ...别的漏斗, platforms: { all: 一样多, ios: 平台, android: 平台 } };
const 消息 = {
  ...{ role: 'user', content: '痒怎么办', createdAt: 时刻, contentTruncated: false, contentLength: 4 },
  ...{ isCompressionSummary: false, isInjection: false, toolCalls: [] },
};
const 用户行 = {
  ...{ id: '甲', nickname: '阿梨', phone: '138', regionLabel: '上海', regionSource: 'ip', hasOnboarded: true },
  ...{ appTracked: true, openCount: 1, appSeconds: 59, completeDietDays: 1, dietDays: 1, completedTasks: 1 },
  ...{ taskCount: 1, voiceSeconds: 0, chatCount: 1, assetCount: 1, assetTotal: 1 },
};
/**
 * A draft with audience selected makes the editor read the recipients as well before it unlocks,
 * so notice/recipients gets asked. expectedCount is the 1 in 将发送给 1 位用户; there is no publishedAt,
 * and the expected list row ends in a dash.
 */
const 公告 = {
  ...{ id: '甲', titleZh: '停机', titleEn: '', bodyZh: '今晚', bodyEn: '', audience: 'selected', status: 'draft' },
  ...{ createdAt: 时刻, updatedAt: 时刻, targetCount: 1, readCount: 0, unreadCount: 1, expectedCount: 1 },
};
const 没发布过 = { version: null, downloadUrl: null, forceUpdate: null };
/**
 * Spread into the total, the day and the group of the lock telemetry answer. The group sets
 * holdMaxMs to null after the spread, and the later key wins.
 */
const 等待 = { count: 1, waitP50Ms: 1, waitP95Ms: 1, waitMaxMs: 1, holdMaxMs: 1 };
const 状态 = {
  recordedAt: 时刻,
  appVersion: '2.3',
  platform: 'ios',
  notificationPermission: 'granted',
  toxicMode: true,
};

/**
 * 打开 does nothing here, so the requests have to come from the element itself or from the buttons
 * pressed afterwards.
 */
const 元素 = (它: 组件基类): 画面 => ({ 根元素: 它, 打开: () => undefined });
/**
 * These pages are functions that draw into a context they are given. 结果区域 is the very 根元素 returned
 * to the test, so whatever they draw there ends up in the document. The cast through unknown lets
 * the context carry just the fields put together here.
 */
const 档案 = (页: (上下文: 档案页上下文) => Promise<void>) => (): 画面 => {
  const 根元素 = 块('');
  const 上下文 = { 用户: { ...用户行, timeZone: '' }, 日期: 日期(), 状态: new 状态行(), 结果区域: 根元素 };
  // Not aborted by anything, and 仍有效 below is fixed to true, so no answer is dropped as stale.
  const 信号 = new AbortController().signal;
  return { 根元素, 打开: () => 页({ ...上下文, 信号, 仍有效: () => true } as unknown as 档案页上下文) };
};
const 总览 = () => 创建总览页(日期, () => undefined);
const 使用 = (键: 'usage-notify' | 'usage-toxic') => () => 创建使用视图组(日期, () => undefined)[键] as 画面;
const AI总览 = (): 画面 => {
  const 视图 = new AI对话总览视图({ 读取日期: 日期, 设置头部: () => undefined });
  视图.设置激活(true);
  // The view hands out 头部按钮 separately from its 根元素. Both go into one block, because a button
  // outside the document could not be found and pressed.
  return { 根元素: 块('', 视图.头部按钮, 视图.根元素), 打开: () => 视图.查询() };
};
const 详情 = (选中会话?: string) => () =>
  new AI对话详情视图({ 用户: { userId: '甲', nickname: '' }, ...日期(), 选中会话 }, { 返回: () => undefined });
const 日志 = () => 元素(new 系统日志组件());
const 一张表 = () => {
  const 表 = new 表数据组件();
  // The table name is set in 打开, which the test calls after the append.
  return { 根元素: 表, 打开: () => 表.设置表名('t') };
};

/** 约好的服务最少答这些：可以没有的都没有，时刻是毫秒。先按几下，再看到最后那句。 */
const 表: [路径: string, 最少的回答: JSON对象, 画面: () => 画面, ...按下: string[], 看见: string][] = [
  ['statistics', { totals: { newUsers: 12 } }, 总览, '所选日期注册12人'],
  [
    'usage-summary',
    {
      ...{ pages: {}, streak: { checked: 1, planUsers: 2, broke: 0 }, widget: { installed: 1, stateUsers: 2 } },
      ...{
        notify: { granted: 1, stateUsers: 2, opens: 0 },
        toxic: { on: 1, stateUsers: 2, turnedOn: 0, turnedOff: 0 },
      },
    },
    总览,
    '停得最久：—，人均每天 —',
  ],
  [
    'onboarding-funnel',
    { platforms: { all: 平台, ios: 平台, android: 平台 }, minVersion: '2', updatedAt: 时刻 },
    () => new 新手漏斗页(),
    '更新于 2026-05-02 12:05:00',
  ],
  ['onboarding-funnel', 别的漏斗, () => new 新手漏斗页(), '最大的流失在：点确认 → 次日回访，掉了 80%'],
  ['onboarding-funnel', 一样多的漏斗, () => new 新手漏斗页(), '最大的流失在：生成完成 → 点确认，掉了 50%'],
  // 都是今天注册的，还没有次日。
  ['onboarding-funnel', 别的漏斗, () => new 新手漏斗页(), '今天', '最大的流失在：basics → 生成完成，掉了 33.3%'],
  [
    'ai/daily',
    { total: { ...用量, activeUsers: 2 }, days: [{ date: '2026-05-01', turnTimeouts: 3, outputBlocked: 0 }] },
    总览,
    '整轮超时 3 次',
  ],
  ['ai/users', { items: [聊过的], total: 1 }, () => new AI质量页(日期), '共 7 轮聊天'],
  [
    'ai/turns',
    {
      ...{ contentVisible: true, truncated: false },
      turns: [
        {
          ...{ eventGroupId: 'r', startedAt: 时刻, endKind: '完成', modelRequests: 1, inputTokens: 1, outputTokens: 1 },
          ...{ durationMs: 5, hasCompression: false },
        },
      ],
    },
    AI总览,
    '展开最近对话',
    '1 次请求',
  ],
  [
    'ai/turn',
    {
      ...{ found: true, contentVisible: true },
      turn: {
        ...{ steps: [], userMessage: 消息, toolCalls: [], startedAt: 时刻, endKind: '完成', injections: [] },
        context: { systemPromptTruncated: false, toolDefinitions: [], messages: [消息] },
      },
    },
    详情(),
    '痒怎么办',
  ],
  [
    'ai/sessions',
    {
      ...{ contentVisible: true, truncated: false },
      sessions: [{ id: 's', updatedAt: 时刻, messageCount: 3, derivedSessionIds: [] }],
    },
    详情('s'),
    '3 条',
  ],
  ['ai/session', { found: true, contentVisible: true, session: { messages: [消息] } }, 详情('s'), '痒怎么办'],
  [
    'ai/all-conversations',
    { items: [{ userId: '甲', nickname: '阿梨', providerConversationId: 's' }], total: 1 },
    () => new 全部会话视图(日期),
    '阿梨ID 甲',
    '痒怎么办',
  ],
  [
    'ai/view-log',
    { items: [{ targetUserId: '甲', targetNickname: '阿梨', targetKind: 'turn', targetId: 'r' }], total: 1 },
    AI总览,
    '查看记录',
    '—',
    '痒怎么办',
  ],
  [
    'memory/lock-telemetry',
    {
      ...{ collection: { active: true, pending: 0, dropped: 0, writeFailed: false }, total: { ...等待, failures: 0 } },
      days: [
        {
          ...等待,
          date: '2026-05-01',
          groups: [{ ...等待, source: 'x', operation: 'y', access: 'z', holdMaxMs: null }],
        },
      ],
    },
    () => {
      const 面板 = new 记忆锁遥测面板({ 读取日期: 日期 });
      return { 根元素: 面板.根元素, 打开: () => 面板.加载() };
    },
    '2026-05-01 · 按用途',
  ],
  [
    'memory/vector-users',
    {
      用户: [{ 用户id: '甲', 昵称: '阿梨', 手机号: '138', 有记忆空间: true, 记忆数: 1, 线索数: 0, 缺失数: 1 }],
      ...{ 总数: 1, 总页数: 1, 向量是否已配置: true },
    },
    () => new 记忆向量页(),
    '共 1 位用户 · 第 1 / 1 页',
  ],
  [
    'memory/vector-user-detail',
    {
      ...{ 向量是否已配置: true, 有记忆空间: true, 统计: { 缺失数: 1 }, 线索: [] },
      记忆: [
        { id: 'm', 等级: '一级', 创建时间: new Date(时刻).toISOString(), 有向量: false, 关联缺失数: 0, 关联总数: 0 },
      ],
    },
    () => new 记忆向量页(),
    '查看',
    '缺向量合计 1 个',
  ],
  [
    'memory/backfill-vector-target',
    { 向量是否已配置: true, 已补算数: 1, 失败数: 0, 剩余数: 0 },
    () => new 记忆向量页(),
    '补这个用户',
    '确定',
    '已补 1 个，失败 0 个，还剩 0 个。',
  ],
  [
    'memory/backfill-vectors',
    { 已处理用户数: 1, 已补算向量数: 1, 失败数: 0, 仍有缺失的用户数: 0, 向量是否已配置: true },
    () => new 记忆向量页(),
    '一键全补',
    '确定',
    '这一轮走完了，没有发现遗留的缺失。',
  ],
  ['users', { users: [用户行], total: 1 }, () => new 用户列表页(日期, () => undefined), '来源：ip'],
  ['user-phone', {}, () => new 用户列表页(日期, () => undefined), '查看', '无手机号'],
  ['user-phone', { 手机号: '' }, () => new 用户列表页(日期, () => undefined), '查看', '无手机号'],
  ['user-behavior-state', { analyticsEnabled: false }, 档案(用户每日状态页), '该用户已关闭可选分析'],
  [
    'user-behavior-state',
    {
      ...{ analyticsEnabled: true, timeZone: 'Asia/Tokyo' },
      summary: { activeDays: 1, costumeChanges: 0, toxicChanges: 0 },
      days: [
        { date: '2026-05-02', hasActivity: true, state: 状态 },
        { date: '2026-05-01', hasActivity: false },
      ],
    },
    档案(用户每日状态页),
    '13:05',
  ],
  ['user-behavior-timeline', { analyticsEnabled: false }, 档案(用户行为时间线页), '该用户已关闭可选分析'],
  ['user-behavior-timeline', { analyticsEnabled: true, kindCounts: { page_leave: 8 } }, 档案(用户行为时间线页), '—'],
  [
    'user-source/summary',
    { total: 3, skipped: 1, options: [], countries: [{ count: 3 }] },
    () => new 用户来源页(日期),
    '未知（安卓、网页或旧版）',
  ],
  [
    'user-source/other-list',
    { total: 1, items: [{ answeredAt: 时刻, language: 'zh-CN', text: '路上看到' }] },
    () => new 用户来源页(日期),
    '路上看到',
  ],
  [
    'usage-detail',
    { days: [], latest: { values: {}, dims: {} }, recentChanges: [], totals: {}, kindTotals: {} },
    使用('usage-notify'),
    '没有每日状态上报',
  ],
  [
    'usage-detail',
    {
      ...{ days: [{ date: '2026-05-01', values: { state_users: 4 } }], recentChanges: [], totals: {}, kindTotals: {} },
      latest: { date: '2026-05-01', values: { state_users: 4, state_toxic_users: 1 }, dims: {} },
    },
    使用('usage-toxic'),
    '占上报状态的 4 人的 25%',
  ],
  ['system-event-query', { userAnalyticsOff: true }, () => new 埋点事件查询页(日期), '该用户已关闭可选分析'],
  [
    'system-event-query',
    {
      ...{ kind: 'page_leave', total: { count: 5, users: 2 }, days: [{ date: '2026-05-01', count: 5 }], catalog: [] },
      recent: [{ occurredAt: 时刻, fields: { to: 'home' }, appVersion: '2.3', platform: 'ios' }],
    },
    () => new 埋点事件查询页(日期),
    '05-02 12:05—to=home',
  ],
  [
    'system-view-log',
    { admins: [{ userId: '管理员甲' }], items: [], total: 0 },
    () => new 查看记录页(日期),
    '管理员甲',
  ],
  [
    'notice/list',
    { summary: { all: 1, published: 0, draft: 1, revoked: 0 }, items: [公告], total: 1 },
    () => new 公告管理视图(),
    '停机草稿—',
  ],
  ['notice/detail', 公告, () => new 公告管理视图(), '编辑公告', '今晚'],
  [
    'notice/recipients',
    { target: 1, read: 0, unread: 1, matched: 1, items: [{ userId: '甲', phone: '138' }] },
    () => new 公告管理视图(),
    '编辑公告',
    '已选择 1 位用户',
  ],
  [
    'notice/user-search',
    { items: [{ userId: '乙', phone: '139' }], total: 1 },
    () => new 公告管理视图(),
    '编辑公告',
    '139',
  ],
  ['notice/save', { id: '甲' }, () => new 公告管理视图(), '编辑公告', '发布', '将发送给 1 位用户'],
  ['/api/admin-log/get-logs', { 日志列表: [{ 时间: '2026-05-02 12:05:00', 消息: '启动了' }] }, 日志, '2026'],
  ['/api/admin-log/get-logs', { 日志列表: [{ 时间: 时刻, 消息: '启动了' }] }, 日志, '启动了'],
  [
    '/api/project/vorbel/app-update/get',
    { android: { ...没发布过, storeName: null }, ios: 没发布过, harmony: 没发布过, electron: 没发布过 },
    () => 元素(new 应用更新设置卡()),
    '还没有发布过',
  ],
  ['/api/admin-sqlite/get-table-schema', { columns: [{ name: '列甲', notnull: 0, pk: 1 }] }, 一张表, '列甲'],
  ['/api/admin-sqlite/execute-query', { rows: [{ count: 1, 列甲: '格甲' }] }, 一张表, '格甲'],
  ['/api/demo/ws/ws-test', {}, () => 元素(new 推送演示()), '开始测试', '发送消息'],
];

afterEach(() => {
  // Locators search the whole page and take the first match, so a screen left from the row before
  // could answer for the next one. Restoring the mocks gives 请求postJson back.
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

test.each(表)('只照约定的服务：%s', async (路径, 回答, 画, ...步骤) => {
  // Set before the screen is built, because the expected sentences are Chinese and buttons get
  // their text as they are created.
  记住当前语言('zh-CN');
  // A Map keeps the last value for a repeated key, so this row's own pair goes at the end.
  // onboarding-funnel stands in the table four times: without that pair, each of those rows would
  // get the answer of the fourth. The other paths are there for whatever else the screen asks.
  const 各路 = new Map([...表.map(([名, 答]) => [名, 答] as const), [路径, 回答] as const]);
  const 问过: string[] = [];
  vi.spyOn(API管理器, '请求postJson').mockImplementation(async (...[全路]) => {
    // Cuts everything through dashboard/, so a path ending in dashboard/users becomes users. Paths
    // without that piece stay whole, which is why some rows are keyed by their full path.
    const 名 = 全路.replace(/.*dashboard\//, '');
    问过.push(名);
    // A path the table does not know gets an empty success instead of an error.
    return { status: 'success', data: 各路.get(名) ?? {} };
  });
  const 视图 = 画();
  document.body.append(视图.根元素);
  await 视图.打开();
  // Takes the sentence off the end and leaves the buttons: from 查看, 无手机号 it keeps 查看 as the one
  // step. A row without buttons leaves an empty list.
  const 看见 = 步骤.pop() as string;
  for (const name of 步骤) {
    const 按钮 = page.getByRole('button', { name, exact: true }).first();
    // A native click() on a disabled button does nothing, and buttons may be locked while a
    // request runs, as in the editor. Waiting here keeps the press from getting lost.
    await expect.element(按钮).toBeEnabled();
    (按钮.element() as HTMLElement).click();
  }
  await expect.element(page.getByText(看见).first()).toBeInTheDocument();
  // The sentence may appear although another part of the same screen failed to draw, so error rows
  // and failed blocks are ruled out separately.
  expect(视图.根元素.querySelector('.status.error, .ds-failed, .card-failed')).toBeNull();
  // Proves that the row tested its own path; the sentence could otherwise have come from one of
  // the other answers.
  expect(问过.filter((名) => 名 === 路径).length).toBeGreaterThan(0);
});
