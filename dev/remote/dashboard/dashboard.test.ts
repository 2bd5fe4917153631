/*
 * Drives the dashboard's routes over HTTP: 送 posts raw JSON, 问 wraps it with a contract, and the
 * tests compare what different routes answer about the same data. The clock is shifted to a fixed
 * afternoon, the operations seed is laid, and its admin token becomes the default caller. The
 * tests share one database and that token, so several figures are asserted as a change from a
 * baseline taken just before, not as absolute counts. They also share one clock, so a shift made
 * in one test carries over until it is undone.
 */
import { sql } from 'kysely';
import { v4 as 新编号 } from 'uuid';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { 偏好契约 } from '../../../web/toolkit/contracts/api/account';
import { 使用记录契约, 埋点契约 } from '../../../web/toolkit/contracts/api/analytics';
import type { 回答, 契约, 正文 } from '../../../web/toolkit/contracts/api/contract';
import * as 后台 from '../../../web/toolkit/contracts/api/dashboard';
import * as AI from '../../../web/toolkit/contracts/api/dashboard-ai';
import * as 公告 from '../../../web/toolkit/contracts/api/dashboard-notices';
import { 文档写入契约 } from '../../../web/toolkit/contracts/api/documents';
import * as 应用公告 from '../../../web/toolkit/contracts/api/notices';
import { 拨动时钟, 获得时钟偏移 } from '../../clock';
import { 关上场景, 打开场景 } from '../control/scenarios';
import { 记录AI轮次 } from '../model/ai-turns';
import { 重置到种子 } from '../seeds';
import { 特别的人, 运营用户id } from '../seeds/operations';
import { 准备替身 } from '../test-remote';
import { 查 } from './query';

/**
 * Thirty days counting both ends, the last being the day the clock is set to, so what a test does
 * "now" falls inside the range.
 */
const 区间 = { start: '2026-11-27', end: '2026-12-26' };
const 第一页 = { page: 1, size: 20 };
const 常客 = 运营用户id(特别的人.常客);
let 管理员: string;

// The argument is an offset, target minus present, so time keeps running from 15:00 in Beijing.
// That is 02:00 of the same date in New York, which the streak test builds on.
beforeAll(() => 拨动时钟(Date.parse('2026-12-26T15:00:00+08:00') - Date.now()));
const { 来源 } = 准备替身();
beforeAll(async () => {
  管理员 = (await 重置到种子('operations')).token;
});
// Runs after a failed test too, so a scenario left open by a broken assertion does not spill into
// the next test.
afterEach(关上场景);
afterAll(() => 拨动时钟(0));

/**
 * The path is resolved against the project's base, so a relative one is appended while one with a
 * leading slash replaces the whole base path, as `/api/project/register` does below. 头 is spread
 * last and can override the other headers.
 */
async function 送(路径: string, 体: unknown, 令牌 = 管理员, 头 = {}) {
  const 回答 = await fetch(new URL(路径, `${来源()}/api/project/vorbel/`), {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${令牌}`, ...头 },
    body: JSON.stringify(体),
  });
  return (await 回答.json()) as { status: string; data: Record<string, unknown> };
}

/** 失败就抛出它的原因。 */
async function 问<约 extends 契约>(约: 约, 体: 正文<约>, 令牌?: string): Promise<回答<约>> {
  // An omitted 令牌 arrives as undefined, which makes 送 fall back to the admin's token.
  const { status, data } = await 送(约.路径, 体, 令牌);
  if (status !== 'success') throw new Error(String(data));
  // Parsing with the contract's own schema makes an answer of the wrong shape fail the test, even
  // when its status is success.
  return 约.成功.parse(data) as 回答<约>;
}

const 手机的头 = { 'x-vorbel-app-version': '2.3.0' };
/**
 * The first request yields the code and verification id that the second must send back. 头 goes
 * only with the second, and that is enough to decide whether the account enters the funnel.
 */
async function 注册(phone: string, 头: object): Promise<string> {
  const { testCode: code, verificationId } = (await 送('auth/phone', { phone })).data;
  const device = { id: `设备${phone}`, source: 'android_id' };
  // The empty string is deliberate: a default parameter replaces only undefined, so no admin token
  // is sent with this request.
  const { data } = await 送(
    'auth/sms/verify',
    { phone, code, verificationId, timeZone: 'Asia/Shanghai', device },
    '',
    头,
  );
  return String(data.token);
}

const 合计 = (数们: number[]) => 数们.reduce((和, 数) => 和 + 数, 0);
const 查看记录 = () => 问(后台.查看记录契约, { ...区间, ...第一页, kind: 'all' });
const 事件 = (kind: string, data: object, occurredAt = Date.now()) => ({
  ...{ eventId: 新编号(), sessionId: 新编号(), deviceId: 新编号(), page: 'home', appVersion: '2.3.0' },
  ...{ platform: 'ios', kind, data, occurredAt },
});

test('每一条路径都只给管理员', async () => {
  // Lays another seed for an ordinary user's token. The admin's token has to survive this, since
  // later tests go on using it.
  const { token } = await 重置到种子('mid-plan');
  // The modules export schemas as well as contracts; having a 路径 is what tells a contract apart.
  const 契约们 = Object.values({ ...后台, ...AI, ...公告 }).filter((值) => typeof 值 === 'object' && '路径' in 值);
  // Without a lower bound, a filter that matched nothing would leave the loop below empty and the
  // test green.
  expect(契约们.length).toBeGreaterThan(30);
  // 正文先于身份被查，所以给一份哪条路径都收的。
  const 万能的 = {
    ...{ ...区间, ...第一页, userId: 常客, 用户id: 常客, id: 'x', eventGroupId: 'x', sessionId: 'x', status: null },
    ...{ sortOrder: 'asc', language: 'all', platform: 'all', filter: 'all', search: '', keyword: '' },
    ...{ 起始用户id: null, 用户数: 1, 运行id: 'x' },
  };
  const 草稿 = { id: null, audience: 'all', copy: { titleZh: 'x', bodyZh: '', titleEn: '', bodyEn: '' } };
  // Tried in order, the first accepted one being sent. They are separate because the contracts
  // disagree: `kind` takes different values, and a new notice wants a null id where 万能的 has 'x'. A
  // new contract that accepts none of the three needs its own candidate here, or it is posted
  // without a body.
  const 候选们 = [{ ...万能的, kind: 'all' }, { ...万能的, kind: 'app_session', sortBy: 'createdAt' }, 草稿];
  for (const { 路径, 正文 } of 契约们) {
    const 体 = 候选们.find((候选) => 正文.safeParse(候选).success);
    expect(await 送(路径, 体, token), 路径).toMatchObject({ data: '非管理员' });
  }
});

// In turn: no dates, an end before its start, 367 days counting both ends (2024 is a leap year),
// and a day the calendar does not have.
test.each([
  ['', ''],
  ['2026-12-02', '2026-12-01'],
  ['2024-01-01', '2025-01-01'],
  ['2026-02-30', '2026-03-01'],
])('区间 %s 到 %s 无效', async (start, end) => {
  await expect(问(后台.新手漏斗契约, { start, end })).rejects.toThrow('日期区间无效');
});

test('各页的数字互相对得上', async () => {
  // 只有名字和密码的账号没用过应用：哪里都不算他。
  await 送('/api/project/register', { userName: 'plainuser', userPassword: 'plain-password' });
  const { totals } = await 问(后台.区间统计契约, 区间);
  const 使用 = await 问(后台.使用详情契约, 区间);
  // The sums below run over this one page, so its size must hold all users; the check of 列表.total
  // against totals.users does not prove that the page is complete.
  const 列表 = await 问(后台.用户列表契约, { ...区间, page: 1, size: 200, sortBy: 'openCount', sortOrder: 'desc' });
  const 查询 = await 问(后台.事件查询契约, { ...区间, kind: 'app_session', platform: 'all', groupBy: 'page' });
  const 各人次数 = 列表.users.map(({ openCount }) => openCount);
  expect(totals.opens).toBeGreaterThan(500);
  // Three separate routes to one number: usage totals, the sum over people, and the event query.
  expect([使用.totals.opens, 合计(各人次数), 查询.total.count]).toEqual([totals.opens, totals.opens, totals.opens]);
  expect(各人次数).toEqual([...各人次数].sort((甲, 乙) => 乙 - 甲));
  const 候选人 = await 问(公告.公告找人契约, { ...第一页, keyword: '' });
  expect([列表.total, 候选人.total]).toEqual([totals.users, totals.users]);
  const { topPage, perUserDayMs } = (await 问(后台.使用摘要契约, 区间)).pages;
  // Time on the top page divided by page_users, recomputed here from the details to check the
  // summary's own division.
  expect(perUserDayMs).toBe(Number(使用.kindTotals.page_ms?.[String(topPage)]) / Number(使用.totals.page_users));
  // Groups that are not listed by name are gathered in `other`, so both parts are needed to reach
  // the day's count.
  for (const 天 of 查询.days) expect(合计(Object.values(天.groups)) + 天.other).toBe(天.count);
  expect(合计(Object.values(使用.latest.dims.state_notify ?? {}))).toBe(使用.latest.values.state_users);

  const { total } = await 问(AI.AI每日契约, 区间);
  const 聊过的 = await 问(AI.AI用户契约, { ...区间, page: 1, size: 200, sortOrder: 'desc' });
  expect(合计(聊过的.items.map(({ turns }) => turns))).toBe(total.turns);
  expect(合计(列表.users.map(({ chatCount }) => chatCount))).toBe(total.turns);

  const { all, ios, android } = (await 问(后台.新手漏斗契约, 区间)).platforms;
  const 各步 = Object.values(all.steps);
  expect(各步.at(-1)).toBeGreaterThan(0);
  // Equal to its own descending sort means that no step has more people than the one before it.
  // With the last step above zero, all the others are too.
  expect(各步).toEqual([...各步].sort((甲, 乙) => 乙 - 甲));
  // Compared by position, so the order of the keys in `steps` must match the order of the
  // contract's options.
  expect(各步).toEqual(后台.漏斗步骤键.options.map((键) => ios.steps[键] + android.steps[键]));
  // Looks for seeded numbers in the clear. A masked one, such as 137****0007, has asterisks in the
  // middle and does not match.
  expect(JSON.stringify([列表, 聊过的, 候选人])).not.toMatch(/1370010\d{4}/);
});

test('号码只能整个搜到，或按脱敏的样子搜', async () => {
  const 搜 = async (keyword: string) => (await 问(公告.公告找人契约, { ...第一页, keyword })).total;
  // The whole number and its masked form find one person each. A prefix finds nobody, so a number
  // cannot be guessed digit by digit, and a bare % must not act as a wildcard for everyone.
  expect([await 搜('13700100007'), await 搜('137****0007'), await 搜('137001'), await 搜('%')]).toEqual([1, 1, 0, 0]);
});

test('在手机上注册的人没报事件也进漏斗，在浏览器里注册的不进', async () => {
  const 人数 = async () => (await 问(后台.新手漏斗契约, 区间)).platforms.all.cohort;
  const 起初 = await 人数();
  await 注册('13900000071', 手机的头);
  await 注册('13900000072', {});
  expect(await 人数()).toBe(起初 + 1);
});

// Each route is measured against a baseline taken after the person has registered, so he is
// already in the first step before any event is sent.
test('第一趟走哪条路都算到点确认；关了可选分析，就只剩第一步', async () => {
  const 漏斗 = async () => (await 问(后台.新手漏斗契约, 区间)).platforms.all;
  // The text spans two lines, which is why 走 splits on any whitespace and not on a single space.
  const 都要走的 = `plan_prereq_done plan_step_submitted:safety plan_step_submitted:categories
    prescription_generate_started prescription_generate_succeeded verdict_opened verdict_confirm_tapped`;
  const 各条路 = {
    13900000073: `plan_step_submitted:skin plan_step_submitted:basic plan_step_viewed:gear plan_step_submitted:gear ${都要走的}`,
    // 资料在别处填好了，也不排护肤。
    13900000074: 都要走的,
  };
  const 首页介绍 = 'home_intro_started home_intro_step_next:avatar home_intro_step_next:cards home_intro_card_tapped';
  for (const [phone, 路] of Object.entries(各条路)) {
    const token = await 注册(phone, 手机的头);
    await 查(sql`update user set has_onboarded = 1 where phone like ${`%${phone}`}`);
    const 起初 = await 漏斗();
    const 走 = async (各步: string) => {
      for (const 一步 of 各步.split(/\s+/)) {
        // `plan_step_submitted:safety` gives the name and the step 'safety'; an entry with no
        // colon gives an empty step.
        const [eventName = '', step = ''] = 一步.split(':');
        const 文档 = { collection: 'events', documentId: 新编号(), filters: {}, limit: 1, skip: 0 } as const;
        await 问(文档写入契约, { ...文档, operation: 'set', data: { eventName, step } }, token);
      }
    };
    // 首页介绍在第一份计划之后才出现：走到一半的人，不是丢在它那里。
    await 走(路);
    const 确认了 = { verdict_confirmed: 起初.steps.verdict_confirmed + 1 };
    // The plan is confirmed while intro_0 stays put: finishing the plan must not count as having
    // begun the introduction.
    expect((await 漏斗()).steps).toMatchObject({ ...确认了, intro_0: 起初.steps.intro_0 });
    await 走(首页介绍);
    expect((await 漏斗()).steps).toMatchObject({ ...确认了, intro_3: 起初.steps.intro_3 + 1 });
    expect(await 漏斗()).toMatchObject({
      steps: { verdict_confirmed: 起初.steps.verdict_confirmed + 1 },
      gear: { added: 起初.gear?.added, skippedConfirmed: (起初.gear?.skippedConfirmed ?? 0) + 1 },
    });
    await 问(偏好契约, { optionalAnalyticsEnabled: false }, token);
    // The baseline includes his registration, so equality means that all later steps are gone
    // while he himself still counts.
    expect(await 漏斗()).toEqual(起初);
  }
});

test('凌晨三点前的事件算前一天；一天只认最后一次状态', async () => {
  const { userId, token } = await 重置到种子('new');
  const widgets = { skincare: false, overview: false, water: false, calories: false, cycle: false, nest: false };
  const 状态 = (toxicMode: boolean, 时刻: string) =>
    事件('daily_state', { widgets, notificationPermission: 'denied', toxicMode }, Date.parse(`${时刻}+08:00`));
  // 02:59 on the 25th belongs to the 24th, as does 20:00 on the 24th. The later one is sent first,
  // so its `true` wins by time of occurrence and not by order of arrival.
  await 问(埋点契约, { attempt: 1, events: [状态(true, '2026-12-25T02:59'), 状态(false, '2026-12-24T20:00')] }, token);
  const { days } = await 问(后台.每日状态契约, { userId, start: '2026-12-24', end: '2026-12-25' });
  expect(days).toMatchObject([{ state: { toxicMode: true } }, { hasActivity: false, state: null }]);
});

test('火花断没断，等他那里过完了那一天才算', async () => {
  const 纽约的 = 运营用户id(特别的人.在纽约);
  // One fragment serves both as a table to select from and as the right side of `in`, so it must
  // keep returning a single column, `id`.
  const 那天的 = (
    日期: string,
  ) => sql`(select t.id from vorbel_protocol_task t join vorbel_protocol p on p.id = protocol_id
    where user_id = ${纽约的} and business_date = ${日期})`;
  // A streak breaks when a lit day is followed by an unlit one, so the 24th is completed in full
  // and the 25th loses its check-ins.
  await 查(
    sql`insert or replace into vorbel_protocol_checkin (task_id, completed) select id, 1 from ${那天的('2026-12-24')}`,
  );
  await 查(sql`delete from vorbel_protocol_checkin where task_id in ${那天的('2026-12-25')}`);
  const 断了 = async () => (await 问(后台.使用摘要契约, { start: '2026-12-25', end: '2026-12-25' })).streak.broke;
  // 北京 26 日 15 点，纽约的 25 日还有一小时。
  const 还没过完 = await 断了();
  // Two hours on it is 04:00 in New York, past the 03:00 end of the 25th, so the break now counts.
  拨动时钟(获得时钟偏移() + 2 * 3_600_000);
  expect(await 断了()).toBe(还没过完 + 1);
  // Later tests rely on the original hour.
  拨动时钟(获得时钟偏移() - 2 * 3_600_000);
});

test('每看一次留一条；用户关了开关，回答里就没有原文和行为，也不算看过', async () => {
  const { userId, token } = await 重置到种子('mid-plan');
  const 轮 = { requestId: '一', conversationId: '会话', startedAt: Date.now(), durationMs: 1, steps: [] };
  // The same word sits in the arguments, the result, the message and the reply, so a leak from any
  // of them is caught by one pattern.
  const toolCalls = [{ name: 'x', status: '成功', durationMs: 1, arguments: '秘密', result: '秘密' }];
  await 记录AI轮次(userId, { ...轮, endKind: '完成', userMessage: '秘密', finalReply: '秘密', toolCalls });
  await 问(埋点契约, { attempt: 1, events: [事件('toxic_mode_change', { enabled: true })] }, token);
  const 都看一遍 = async () =>
    JSON.stringify([
      await 问(AI.AI轮次列表契约, { ...区间, userId }),
      await 问(AI.AI单轮契约, { userId, eventGroupId: '一' }),
      await 问(AI.AI会话列表契约, { userId }),
      await 问(AI.AI会话契约, { userId, sessionId: '会话' }),
      await 问(AI.全部会话契约, { ...区间, ...第一页, search: userId }),
      await 问(后台.行为时间线契约, { ...区间, userId }),
    ]);
  const 最近开关的 = async () => JSON.stringify((await 问(后台.使用详情契约, 区间)).recentChanges);

  // The pattern needs this order: the timeline is read last, so its event comes after the
  // conversation text in the joined JSON.
  expect(await 都看一遍()).toMatch(/秘密.*toxic_mode_change/);
  expect(await 最近开关的()).toContain(userId);
  expect(await 问(后台.手机号契约, { 用户id: userId })).toEqual({ 手机号: '13800000002' });
  await 问(AI.向量详情契约, { 用户id: userId });
  const 记录 = await 查看记录();
  const 看他的 = 记录.items.filter(({ targetUserId }) => targetUserId === userId);
  // Newest first, so the list is the reverse of the reads. The search over all conversations
  // leaves no entry under this person, which is why eight reads give seven entries.
  expect(看他的.map(({ kind, targetKind }) => targetKind || kind)).toEqual([
    ...['vector', 'phone', 'timeline'],
    ...['session', 'sessions', 'turn', 'turns'],
  ]);

  await 送('me/experience-improvement', { enabled: false }, token);
  await 问(偏好契约, { optionalAnalyticsEnabled: false }, token);
  expect(await 都看一遍()).not.toMatch(/秘密|toxic_mode_change/);
  expect(await 最近开关的()).not.toContain(userId);
  // The reads above still succeed with the switches off, but since they showed nothing, they add
  // no entries.
  expect((await 查看记录()).total).toBe(记录.total);
});

test('关了使用统计，名单上就没有通话多长和什么手机；没报过的还是 0', async () => {
  const { userId, token } = await 重置到种子('mid-plan');
  const 他 = async () => {
    const 列表 = { ...区间, page: 1, size: 1, search: userId, sortBy: 'voiceSeconds', sortOrder: 'desc' } as const;
    // The default keeps an empty list from throwing here; the comparison then fails on undefined
    // values.
    const [{ voiceSeconds, brands } = {}] = (await 问(后台.用户列表契约, 列表)).users;
    return [voiceSeconds, brands];
  };
  expect(await 他()).toEqual([0, []]);
  const 手机 = { deviceId: '1', brand: '豆米', model: '1', platform: 'android', appVersion: '1' };
  const 何时 = { date: '2026-12-25', timeZone: 'Asia/Shanghai', startedAt: new Date().toISOString() };
  const 一通 = { ...手机, ...何时, id: 新编号(), kind: 'voice_call', seconds: 77, finished: true } as const;
  await 问(使用记录契约, { records: [一通] }, token);
  expect(await 他()).toEqual([77, ['豆米']]);
  await 问(偏好契约, { optionalAnalyticsEnabled: false }, token);
  // null means not known, unlike the 0 of someone who allows statistics and has made no call.
  expect(await 他()).toEqual([null, []]);
});

test('公告只给名单上的人；读了才算，撤回就不见，再发布不用重读', async () => {
  const [他, 别人] = [await 重置到种子('new'), await 重置到种子('ended-plan')];
  const copy = { titleZh: '标题', bodyZh: '', titleEn: '', bodyEn: '' };
  const 草稿 = { id: null, copy, audience: 'selected', userIds: [他.userId, 常客] } satisfies 正文<
    typeof 公告.保存公告契约
  >;
  await expect(问(公告.保存公告契约, { ...草稿, userIds: ['没有这个人'] })).rejects.toThrow('部分用户不存在');
  const 这条 = await 问(公告.保存公告契约, 草稿);
  await expect(问(公告.发布公告契约, 这条)).rejects.toThrow('中文正文不能为空');
  await expect(问(应用公告.公告已读契约, 这条, 他.token)).rejects.toThrow('公告不存在');
  // The saved id replaces the draft's null, so the next save updates this notice and does not
  // create a second one.
  const 写好的 = { ...草稿, ...这条, copy: { ...copy, bodyZh: '正文' } };
  await 问(公告.保存公告契约, 写好的);
  await 问(公告.发布公告契约, 这条);

  await expect(问(公告.保存公告契约, { ...写好的, audience: 'all' })).rejects.toThrow('不能修改发送范围');
  await expect(问(公告.删除公告契约, 这条)).rejects.toThrow('只有草稿可以删除');
  const 不要的 = await 问(公告.保存公告契约, 草稿);
  // Deleting twice gives the same empty answer, so a repeated request does no harm.
  for (let 次 = 0; 次 < 2; 次 += 1) expect(await 问(公告.删除公告契约, 不要的)).toEqual({});
  await expect(问(应用公告.公告详情契约, 这条, 别人.token)).rejects.toThrow('公告不存在');
  expect(await 问(应用公告.未读公告数契约, {}, 他.token)).toEqual({ unread: 1 });
  expect(await 问(应用公告.公告已读契约, 这条, 他.token)).toEqual(await 问(应用公告.公告已读契约, 这条, 他.token));
  // Emptying the list after publication does not shrink it: both recipients remain, one read and
  // one unread.
  await 问(公告.保存公告契约, { ...写好的, userIds: [] });
  expect(await 问(公告.后台公告详情契约, 这条)).toMatchObject({ targetCount: 2, readCount: 1, unreadCount: 1 });

  await 问(公告.撤回公告契约, 这条);
  expect(await 问(应用公告.公告列表契约, 第一页, 他.token)).toEqual({ items: [], total: 0 });
  await 问(公告.发布公告契约, 这条);
  expect(await 问(应用公告.公告列表契约, 第一页, 他.token)).toMatchObject({ items: [{ readAt: expect.any(String) }] });
});

test('补算：别人被锁在外面，锁两分钟后失效；走完以后什么都不缺', async () => {
  const 一批 = (运行id: string, 起始用户id: string | null = null) =>
    问(AI.补算一批契约, { 运行id, 起始用户id, 用户数: 20 });
  打开场景('vectors-down');
  // A batch moves on even when its vectors fail: 20 users are processed, none filled, and the
  // failures are counted.
  const 失败的 = await 一批('甲');
  expect(失败的).toMatchObject({ 已处理用户数: 20, 已补算向量数: 0 });
  expect(失败的.失败数).toBeGreaterThan(0);
  关上场景();
  // 甲 keeps the lock between batches, and it shuts out single-target runs as well as other batch
  // runs.
  await expect(一批('乙')).rejects.toThrow('已有补算任务在运行');
  await expect(问(AI.补算目标契约, { 用户id: 常客 })).rejects.toThrow('已有补算任务在运行');
  // 121 seconds, just past the two minutes.
  拨动时钟(获得时钟偏移() + 121_000);

  const 之前 = await 问(AI.向量详情契约, { 用户id: 常客 });
  const 缺的 = 之前.记忆.find(({ 有向量 }) => !有向量);
  // The memory itself plus its linked items without a vector. If no such memory were found, this
  // would be NaN and the next assertion would fail.
  const 已补算数 = 1 + Number(缺的?.关联缺失数);
  expect(await 问(AI.补算目标契约, { 用户id: 常客, 记忆id: 缺的?.id })).toMatchObject({ 已补算数, 剩余数: 0 });
  expect((await 问(AI.向量详情契约, { 用户id: 常客 })).统计.缺失数).toBe(之前.统计.缺失数 - 已补算数);

  let 游标: string | null = null;
  // null marks both the start and the end of the walk, so the condition can be tested only after a
  // batch has run.
  do 游标 = (await 一批('乙', 游标)).下一个起始用户id;
  while (游标);
  for (const page of [1, 2, 3, 4]) {
    expect((await 问(AI.向量用户契约, { page })).用户.filter(({ 缺失数 }) => 缺失数 > 0)).toEqual([]);
  }
});
