/*
 * Plays random but repeatable histories for six people and checks that the dashboard's figures
 * equal a plain recount. `后台看到` asks the real endpoints, while `重数` reads the raw tables and works
 * everything out in memory without the summary tables. Each round mixes late events, consent
 * changes, plans, make-ups and direct edits or deletions, so figures kept up by triggers must also
 * cope with data being taken back.
 */
import { sql } from 'kysely';
import { v4 as 新编号 } from 'uuid';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { 使用详情契约, 区间统计契约, 新手漏斗契约, 漏斗步骤键 } from '../../../web/toolkit/contracts/api/dashboard';
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 漏斗步骤事件 } from '../../../web/toolkit/contracts/funnel-steps';
import { 拨动时钟 } from '../../clock';
import { 删除应用账号 } from '../model/accounts';
import { 重置到种子 } from '../seeds';
import { 准备替身 } from '../test-remote';
import { 查 } from './query';

/**
 * The clock is moved to this day and put back afterwards. Random times reach about 16 days back,
 * so data falls on both sides of the range below as well as inside it.
 */
const 今天 = '2026-12-26';
const 小时 = 3_600_000;
beforeAll(() => 拨动时钟(Date.parse(`${今天}T15:00:00+08:00`) - Date.now()));
afterAll(() => 拨动时钟(0));
const { 发 } = 准备替身();

const 区间 = { start: '2026-12-12', end: '2026-12-24' };
const 在区间 = (日期: string) => 日期 >= 区间.start && 日期 <= 区间.end;
const 读全表 = async <行>(表: string): Promise<行[]> => 查<行>(sql.raw(`select * from ${表}`));
const 人数 = (行们: { user_id: string }[]) => new Set(行们.map(({ user_id }) => user_id)).size;

type 事件行 = { user_id: string; kind: string; occurred_at: number; business_date: string; event_json: string };
type 计划行 = { id: string; user_id: string };
type 任务行 = { id: string; protocol_id: string; business_date: string };
type 哪天 = { user_id: string; business_date: string };

/** 各人各天亮没亮：同一天有几份计划，做完一份就算。 */
async function 重数火花(): Promise<Map<string, boolean>> {
  const 计划们 = await 读全表<计划行>('vorbel_protocol');
  const 任务们 = await 读全表<任务行>('vorbel_protocol_task');
  const 打卡们 = await 读全表<{ task_id: string; completed: number }>('vorbel_protocol_checkin');
  const 补签们 = (await 读全表<哪天>('remote_pet_makeup')).map((行) => `${行.user_id} ${行.business_date}`);
  const 做了 = new Set(打卡们.filter(({ completed }) => completed).map(({ task_id }) => task_id));
  const 亮着 = new Map<string, boolean>();
  for (const { id, user_id } of 计划们) {
    const 它的 = 任务们.filter(({ protocol_id }) => protocol_id === id);
    for (const 日期 of new Set(它的.map(({ business_date }) => business_date))) {
      // Tasks of other days pass automatically, so only this date's tasks decide.
      const 都做了 = 它的.every((任务) => 任务.business_date !== 日期 || 做了.has(任务.id));
      const 哪天 = `${user_id} ${日期}`;
      // One finished plan or a make-up is enough, and a later unfinished plan can't undo it. A
      // make-up on a day without tasks adds no entry, since only days with tasks are visited.
      亮着.set(哪天, 都做了 || 亮着.get(哪天) === true || 补签们.includes(哪天));
    }
  }
  return 亮着;
}

/** 不看任何汇总的表，从一行行原样的记录数起。 */
async function 重数() {
  const 用户们 = await 查<{ id: string; 分析: number | null; 建档: number; 注册于: string }>(sql`
    select id, optional_analytics_enabled as 分析, has_onboarded as 建档, p.created_at as 注册于
    from user join vorbel_profile p on p.user_id = id where is_admin = 0`);
  const 算的 = new Set(用户们.filter(({ 分析 }) => 分析 !== 0).map(({ id }) => id));
  // Kept for everyone, even those who turned analytics off, because the funnel below takes the
  // platform from a person's first event whatever their consent.
  const 全部事件 = (await 读全表<事件行>('remote_analytics_event')).map((行) => ({
    ...行,
    ...JSON.parse(行.event_json),
  }));
  const 事件们 = 全部事件.filter(({ user_id, business_date }) => 算的.has(user_id) && 在区间(business_date));
  const 一种 = (kind: string, 日期?: string) =>
    事件们.filter((行) => 行.kind === kind && (!日期 || 行.business_date === 日期));

  const 亮着 = await 重数火花();
  // A break needs the day before to be present and lit; a missing day gives undefined and doesn't
  // count. Only the break itself must lie in the range, so a break on the 12th looks back to the
  // 11th.
  const 断了 = [...亮着].flatMap(([键, 亮]) => {
    const [user_id = '', 日期 = ''] = 键.split(' ');
    return !亮 && 在区间(日期) && 亮着.get(`${user_id} ${业务日期偏移(日期, -1)}`) ? { user_id, 日期 } : [];
  });
  const days = Array.from({ length: 13 }, (_, 序) => {
    const date = 业务日期偏移(区间.start, 序);
    const 当天亮着 = [...亮着].filter(([键]) => 键.endsWith(date)).map(([, 亮]) => 亮);
    // Later entries overwrite earlier ones in a Map, so sorting by time leaves each person's last
    // state of the day.
    const 状态们 = new Map(
      一种('daily_state', date)
        .sort((甲, 乙) => 甲.occurred_at - 乙.occurred_at)
        .map((行) => [行.user_id, 行.data.notificationPermission]),
    );
    return {
      date,
      opens: 一种('app_session', date).length,
      open_users: 人数(一种('app_session', date)),
      page_total_ms: 一种('page_leave', date).reduce((和, { data }) => 和 + data.durationMs, 0),
      state_users: 状态们.size,
      'state_notify.granted': [...状态们.values()].filter((权限) => 权限 === 'granted').length,
      plan_users: 当天亮着.length,
      streak_checked: 当天亮着.filter(Boolean).length,
      streak_broke: 断了.filter(({ 日期 }) => 日期 === date).length,
    };
  });

  const 漏斗行们 = await 读全表<{ user_id: string; kind: string; data_json: string }>('vorbel_event');
  const 走到 = 用户们.flatMap(({ id, 建档, 注册于 }) => {
    const 头一条 = 全部事件
      .filter(({ user_id }) => user_id === id)
      .sort((甲, 乙) => 甲.occurred_at - 乙.occurred_at)[0];
    const 注册日 = new Date(Date.parse(注册于) + 8 * 小时).toISOString().slice(0, 10);
    // Leaves the person out of the funnel altogether, unlike the 0 below, which merely reaches no
    // step.
    if (!头一条 || 头一条.platform === 'web' || !在区间(注册日)) return [];
    if (!建档) return 0;
    const 做过 = 漏斗行们
      .filter(({ user_id }) => user_id === id && 算的.has(id))
      .map(({ kind, data_json }) => [kind, JSON.parse(data_json).step].filter(Boolean).join(':'));
    // Takes the furthest step reached, even if earlier ones were skipped. Index 3 gives 4 and
    // counts for steps 0 to 3. With no match, -1 is lifted to 0 and gives 1, so having onboarded
    // alone passes the first step.
    const 最远 = 漏斗步骤键.options.findLastIndex((键) => 漏斗步骤事件[键]?.some((名) => 做过.includes(名)));
    return Math.max(最远, 0) + 1;
  });
  return {
    统计: { users: 用户们.length, opens: 一种('app_session').length, activeUsers: 人数(一种('app_session')) },
    days,
    断过的人: 人数(断了),
    漏斗: 漏斗步骤键.options.slice(0, -1).map((_, 序) => 走到.filter((步) => 步 > 序).length),
  };
}

test.each([1, 2, 3])('随便怎么过（%i），后台的数字都和从原样的记录数的一样', async (种子) => {
  let 状态 = 种子;
  // Seeded, so a failing run makes the same choices again. The state never becomes 0 or reaches
  // the modulus, which keeps the result strictly between 0 and 1 and the index in `挑` within the
  // array. The product stays small enough to be exact.
  const 随机 = () => {
    状态 = (状态 * 48_271) % 2_147_483_647;
    return 状态 / 2_147_483_647;
  };
  const 挑 = <项>(项们: readonly 项[]) => 项们[Math.floor(随机() * 项们.length)] as 项;
  const { token: 管理员 } = await 重置到种子('administrator');
  const 后台看到 = async () => {
    const 问 = async <约 extends { 路径: string }>(约: 约) => 发(约.路径.replace('/api/', ''), 区间, 管理员);
    const [{ totals: 统计 }, 使用, 漏斗] = [await 问(区间统计契约), await 问(使用详情契约), await 问(新手漏斗契约)];
    // The recount decides which columns are compared; one missing from the dashboard's answer is
    // read as 0.
    const 各列 = Object.keys((await 重数()).days[0] ?? {}).filter((列) => 列 !== 'date');
    return {
      统计: { users: 统计.users, opens: 统计.opens, activeUsers: 统计.activeUsers },
      days: 使用.days.map(({ date, values }: { date: string; values: Record<string, number> }) => ({
        date,
        ...Object.fromEntries(各列.map((列) => [列, values[列] ?? 0])),
      })),
      断过的人: 使用.totals.streak_broke_users,
      漏斗: 漏斗步骤键.options.slice(0, -1).map((键) => 漏斗.platforms.all.steps[键]),
    };
  };

  const 人们 = [];
  for (let 序 = 0; 序 < 6; 序 += 1) {
    const { userId, token } = await 重置到种子('new', { 手机号: `1390000009${序}` });
    // The first person stays without onboarding, so the funnel has someone who reaches no step.
    await 查(sql`update user set has_onboarded = ${Number(序 > 0)} where id = ${userId}`);
    // Sign-ups run from the 24th back to the 19th, all inside the range.
    const 注册于 = `${业务日期偏移(今天, -2 - 序)}T04:00:00.000Z`;
    await 查(sql`update vorbel_profile set created_at = ${注册于} where user_id = ${userId}`);
    人们.push({ userId, 写: (路径: string, 体: object) => 发(`project/vorbel/${路径}`, 体, token) });
  }

  let 流水 = 0;
  // Whole hours back, less a growing number of milliseconds, so no two times are equal and sorting
  // for the first or last event has no ties.
  const 某时 = () => Date.parse(`${今天}T03:00:00Z`) - Math.floor(随机() * 16 * 24) * 小时 - ++流水;
  const widgets = { skincare: false, overview: false, water: true, calories: false, cycle: false, nest: false };
  const 各种事件: [string, () => object][] = [
    ['app_session', () => ({ startedAt: 某时(), foregroundMs: 1000, source: 'icon' })],
    ['page_leave', () => ({ durationMs: Math.floor(随机() * 9000), to: 挑(['diet', 'background']) })],
    ['daily_state', () => ({ widgets, notificationPermission: 挑(['granted', 'denied']), toxicMode: false })],
  ];
  const 一条 = () => {
    const [kind, 造] = 挑(各种事件);
    const 编号们 = { eventId: 新编号(), sessionId: 新编号(), deviceId: 新编号() };
    const platform = 挑(['ios', 'android', 'web']);
    return { ...编号们, kind, data: 造(), page: 'home', appVersion: '2.3.0', platform, occurredAt: 某时() };
  };
  type 人 = (typeof 人们)[number];
  // One entry is drawn evenly each time. Tracking fills four of the eleven places, so events pile
  // up faster than the other changes can remove them.
  const 各种事: ((他: 人) => Promise<unknown>)[] = [
    // 离线时攒下的，晚到，次序也乱。
    ...Array(4).fill(({ 写 }: 人) => 写('analytics/track', { attempt: 1, events: Array.from({ length: 8 }, 一条) })),
    ({ 写 }) => 写('me/preferences', { optionalAnalyticsEnabled: 随机() < 0.5 }),
    ({ 写 }) => {
      const [eventName = '', step] = 挑(Object.values(漏斗步骤事件).flat()).split(':');
      return 写('database', { operation: 'add', collection: 'events', filters: {}, data: { eventName, step } });
    },
    ({ 写 }) => {
      // Plans last seven days and may start up to 15 days back, so they often overlap and a day
      // can belong to several. Two tasks at 0.8 each leave a day fully done about 64% of the time.
      const startDate = 业务日期偏移(今天, -Math.floor(随机() * 16));
      const days = Array.from({ length: 7 }, (_, 天) =>
        ['早', '晚'].map((slot) => {
          const completed = 随机() < 0.8;
          return { id: `${天}${slot}`, category: '护肤', slot, content: '洗脸', completed };
        }),
      );
      const data = { generatedAt: 某时(), weeklyProtocol: { startDate, days } };
      return 写('database', { operation: 'add', collection: 'user_protocols', filters: {}, data });
    },
    ({ userId }) =>
      查(
        sql`insert or ignore into remote_pet_makeup values (${userId}, ${业务日期偏移(今天, -Math.floor(随机() * 14))})`,
      ),
    // 控制台里删掉、改掉几条。
    ({ userId }) =>
      查(
        sql`delete from remote_analytics_event where user_id = ${userId} and occurred_at % 7 = ${Math.floor(随机() * 7)}`,
      ),
    ({ userId }) =>
      查(sql`update remote_analytics_event set business_date = date(business_date, '-1 day')
        where user_id = ${userId} and occurred_at % 11 = ${Math.floor(随机() * 11)}`),
    ({ userId }) => 查(sql`delete from vorbel_protocol where user_id = ${userId} and generated_at like '%1_Z'`),
  ];
  for (let 次 = 0; 次 < 160; 次 += 1) {
    await 挑(各种事)(挑(人们));
    // `pop` also takes the person out of the draw, so nothing is written for a deleted account.
    // The checks after steps 139 and 159 then show whether the figures forgot them.
    if (次 === 120) await 删除应用账号((人们.pop() as 人).userId);
    if (次 % 20 === 19) expect(await 后台看到(), `第 ${次} 件事以后`).toEqual(await 重数());
  }
  // Without this, a run in which both sides counted nothing would pass as well.
  expect((await 重数()).统计.opens).toBeGreaterThan(0);
});
