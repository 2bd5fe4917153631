/*
 * Checks that the counts kept up to date in small steps equal a count from scratch. 对照 pairs two
 * queries per figure, one reading the stored rows and one recomputing them, and 都对得上 counts what
 * is pending, runs both sides and compares. The main test changes the data through late events,
 * switches, role changes, edits and deletions, comparing after each group. Its steps build on one
 * another, so their order matters. The second test holds the funnel's event table against the
 * contract's list.
 */
import { sql } from 'kysely';
import { v4 as 新编号 } from 'uuid';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { 漏斗步骤事件 } from '../../../web/toolkit/contracts/funnel-steps';
import { 拨动时钟 } from '../../clock';
import { 删除应用账号 } from '../model/accounts';
import { 重置到种子 } from '../seeds';
import { 特别的人, 运营用户id } from '../seeds/operations';
import { 准备替身 } from '../test-remote';
import { 数到最新 } from './counting';
import { 查 } from './query';

// The fixed day keeps the literal dates below in step with the seeds.
beforeAll(() => 拨动时钟(Date.parse('2026-12-26T15:00:00+08:00') - Date.now()));
afterAll(() => 拨动时钟(0));
const { 发 } = 准备替身();

/**
 * Events of people who are counted, with `data` pulled out as a column of its own. A null switch
 * counts as on, as it does in the counting code.
 */
const 事件 = `(select *, event_json -> 'data' as data from remote_analytics_event where user_id not in
  (select id from user where optional_analytics_enabled = 0 or is_admin = 1))`;
/**
 * One day, six days and two months. The stored side counts a person in a range only on the row
 * whose previous active day lies before the start: with activity on the 20th and 22nd, the range
 * from the 20th takes the first row and skips the second, so nobody is counted twice.
 */
const 各区间 = `(values ('2026-12-26', '2026-12-26'), ('2026-12-20', '2026-12-25'), ('2026-11-01', '2026-12-31'))`;
/**
 * The previous row counts only if it is exactly the day before. With rows for the 24th and 26th,
 * the 26th gets null, and comparisons with null count neither a gain nor a loss. The query using
 * this must define the window 每人.
 */
const 昨天的 = (值: string) => `case when lag(date) over 每人 = date(date, '-1 day') then lag(${值}) over 每人 end`;

/** 存着的几行，和从一条条事件、一项项任务数出来的。 */
const 对照: Record<string, [存着的: string, 数出来的: string]> = {
  打开: [
    `select business_date as date, sum(n) as n, sum(ms) as ms from remote_event_sum
      where kind = 'app_session' and field = 'all' group by 1`,
    `select business_date as date, count(*) as n, sum(data ->> 'foregroundMs') as ms from ${事件}
      where kind = 'app_session' group by 1`,
  ],
  各页: [
    `select business_date as date, platform, value, sum(iif(field = 'page', n, 0)) as n, sum(iif(field = 'page', ms, 0)) as ms,
      sum(iif(field = 'exit', n, 0)) as exits
      from remote_event_sum where kind = 'page_leave' and field in ('page', 'exit') group by 1, 2, 3`,
    `select business_date as date, event_json ->> 'platform' as platform, event_json ->> 'page' as value, count(*) as n,
      sum(data ->> 'durationMs') as ms, sum(data ->> 'to' = 'background') as exits
      from ${事件} where kind = 'page_leave' group by 1, 2, 3`,
  ],
  每天的人: [
    `select crowd as kind, business_date as date, sum(users) as users from remote_crowd_sum
      where crowd in (select kind from remote_analytics_event) group by 1, 2 having sum(users) > 0`,
    `select kind, business_date as date, count(distinct user_id) as users from ${事件} group by 1, 2`,
  ],
  区间的人: [
    `select column1 as start, column2 as end, sum(users) as users from ${各区间} join remote_crowd_sum
      on crowd = 'page_leave' and business_date between column1 and column2 and previous_date < column1 group by 1, 2`,
    `select column1 as start, column2 as end, count(distinct user_id) as users from ${各区间} join ${事件}
      on kind = 'page_leave' and business_date between column1 and column2 group by 1, 2`,
  ],
  状态: [
    `select business_date as date, name, users from remote_state_sum
      where name in ('state_users', 'notify_gained', 'notify_lost', 'state_widget.water') and users > 0`,
    `with 每天 as (
        select user_id, business_date as date, data, data ->> 'notificationPermission' as 今, max(occurred_at)
        from ${事件} where kind = 'daily_state' group by 1, 2),
      比过 as (select *, ${昨天的('今')} as 昨 from 每天 window 每人 as (partition by user_id order by date))
      select date, 'state_users' as name, count(*) as users from 比过 group by 1
      union all select date, 'notify_gained', count(*) from 比过 where 今 = 'granted' and 昨 <> 'granted' group by 1
      union all select date, 'notify_lost', count(*) from 比过 where 今 <> 'granted' and 昨 = 'granted' group by 1
      union all select date, 'state_widget.water', count(*) from 比过 where data ->> '$.widgets.water' group by 1`,
  ],
  火花: [
    `select business_date as date, sum(users) as users, sum(lit * users) as lit,
      sum(iif(yesterday = 1 and not lit, users, 0)) as broke
      from remote_plan_sum group by 1 having sum(users) > 0`,
    `with 每份 as (
        select p.user_id, t.business_date as date, count(*) = sum(c.completed is 1 or exists (
          select 1 from remote_collection_mark m where m.user_id = p.user_id and kind = '协议任务'
            and m.business_date = t.business_date and target_id = source_task_id and m.protocol_id = p.id)) as 亮着
        from vorbel_protocol p join vorbel_protocol_task t on t.protocol_id = p.id
        left join vorbel_protocol_checkin c on c.task_id = t.id where voided_at is null
          and p.user_id not in (select id from user where is_admin = 1) group by p.id, 2),
      每天 as (select user_id, date, max(亮着) as 亮着 from 每份 group by 1, 2),
      比过 as (select *, ${昨天的('亮着')} as 昨天亮着 from 每天 window 每人 as (partition by user_id order by date))
      select date, count(*) as users, sum(亮着) as lit, total(昨天亮着 and not 亮着) as broke from 比过 group by 1`,
  ],
  区间断过的人: [
    `select column1 as start, column2 as end, sum(users) as users from ${各区间} join remote_crowd_sum
      on crowd like 'broke:%' and business_date between column1 and column2 and previous_date < column1 group by 1, 2`,
    `select column1 as start, column2 as end, count(distinct user_id) as users from ${各区间} join remote_plan_day
      on yesterday and not lit and business_date between column1 and column2 group by 1, 2`,
  ],
  新人: ['select * from remote_newcomer', 'select * from remote_newcomer_now'],
};

/**
 * Brings the stored rows up to date first; without that, pending changes would show up as
 * differences.
 */
async function 都对得上(说: string): Promise<void> {
  await 数到最新();
  for (const [名, 两边] of Object.entries(对照)) {
    // Neither side promises an order, so rows are compared as sorted JSON text. Both queries of a
    // pair must therefore name their columns alike and in the same order.
    const [存着的, 数出来的] = await Promise.all(
      两边.map(async (句) => (await 查(sql.raw(句))).map((行) => JSON.stringify(行)).sort()),
    );
    // Two empty results would be equal and prove nothing.
    expect(数出来的?.length, 名).toBeGreaterThan(0);
    expect(存着的, `${说}：${名}`).toEqual(数出来的);
  }
}

test('不管发生什么，各天的行都和从头数的一样', async () => {
  await 重置到种子('operations');
  const [常客, 纽约的, 别人] = [特别的人.常客, 特别的人.在纽约, 特别的人.没有昵称].map(运营用户id);
  await 都对得上('刚放好');

  const { token, userId } = await 重置到种子('mid-plan');
  // Water is on because 对照 follows that widget by name.
  const widgets = { skincare: false, overview: false, water: true, calories: false, cycle: false, nest: false };
  const 状态 = (notificationPermission: string) => ({
    kind: 'daily_state',
    data: { widgets, notificationPermission, toxicMode: true },
  });
  // Leaving to the background is what counts as an exit, so each of these adds to views, time and
  // exits.
  const 离开 = { kind: 'page_leave', data: { durationMs: 5, to: 'background' } };
  // Days and hours are shuffled on purpose. The page events arrive as 24, 20, 22, so the 24th's
  // previous active day has to end up as the 22nd. On the 23rd the last state by time is the 20:00
  // 'denied', though a 09:00 'granted' follows it in the list; with 'granted' on the 24th, that
  // makes one notify_gained there.
  const 晚到的 = [
    ...[
      { 时刻: '2026-12-24T12:00', ...离开 },
      { 时刻: '2026-12-20T12:00', ...离开 },
      { 时刻: '2026-12-22T12:00', ...离开 },
    ],
    ...[
      { 时刻: '2026-12-24T12:00', ...状态('granted') },
      { 时刻: '2026-12-23T12:00', ...状态('granted') },
    ],
    ...[
      { 时刻: '2026-12-23T20:00', ...状态('denied') },
      { 时刻: '2026-12-23T09:00', ...状态('granted') },
    ],
  ].map(({ 时刻, ...其余 }) => ({
    ...{ eventId: 新编号(), sessionId: 新编号(), deviceId: 新编号(), page: 'diet', appVersion: '2.3.0' },
    ...{ platform: 'harmony', ...其余 },
    occurredAt: Date.parse(`${时刻}+08:00`),
  }));
  await 发('project/vorbel/analytics/track', { attempt: 1, events: 晚到的 }, token);
  await 都对得上('离线的事件晚到，次序也乱');

  // Writes to the table directly, so the counts must notice the change without the help of any
  // route.
  const 开关 = (值: 0 | 1, 谁: string | undefined) =>
    查(sql`update user set optional_analytics_enabled = ${值} where id = ${谁}`);
  await 开关(0, 常客);
  await 开关(0, 别人);
  await 都对得上('关了可选分析');
  // Only one of the two comes back; the other stays switched off, so the later comparisons keep
  // covering a person who is left out.
  await 开关(1, 常客);
  // His raw events were kept while the switch was off, so they have to be counted again in full.
  await 都对得上('又打开');
  // An admin is left out of the plan figures too, whereas switching off analytics affects just the
  // events.
  await 查(sql`update user set is_admin = 1 where id = ${纽约的}`);
  await 都对得上('当了管理员');
  await 查(sql`update user set is_admin = 0 where id = ${纽约的}`);
  await 都对得上('又不是了');

  // 控制台里手一滑，不该让后台的几页都打不开。
  for (const 坏的 of ['{', '{}', '{"platform": "ios", "page": "home", "data": 1}'])
    await expect(
      查(sql`update remote_analytics_event set event_json = ${坏的} where user_id = ${userId}`),
    ).rejects.toThrow('不是一条完整的事件');
  // The refused texts were broken JSON, an object without fields, and one whose data is a number.
  // None may leave a trace in the counts.
  await 都对得上('写坏的没有收');

  // These five changes are counted together, so several reasons to recount the same person or day
  // can overlap.
  await 查(sql`delete from vorbel_diet_record where created_at > '2026-12-25'`);
  await 查(sql`update user set time_zone = 'Asia/Tokyo' where id = ${纽约的}`);
  // Taking every seventh rowid spreads the voided tasks over people and days.
  await 查(sql`update vorbel_protocol_task set voided_at = 'x' where rowid % 7 = 0`);
  await 查(sql`delete from vorbel_protocol_checkin where task_id in (
    select id from vorbel_protocol_task where business_date = '2026-12-25' and rowid % 3 = 0)`);
  await 查(sql`delete from vorbel_protocol where user_id = ${别人} and week_start_date < '2026-12-10'`);
  await 都对得上('任务作废、取消打卡、删掉计划、搬了家');

  // One account goes through the application's own deletion and the next by deleting the row
  // alone; the counts must follow both.
  await 删除应用账号(userId);
  await 查(sql`delete from user where id = ${常客}`);
  await 都对得上('账号删掉');
  await 查(sql`delete from user where is_admin = 0`);
  // Names lack the `remote_` prefix, and some carry a condition: the summed tables may keep rows
  // that have fallen to zero, while the per-person ones must have none.
  const 剩下的 = [
    'event_sum where n <> 0',
    'crowd_day',
    'crowd_sum where users <> 0',
    'state_sum where users <> 0',
    'newcomer',
  ];
  // 都对得上 cannot serve here because it refuses empty results. 数到最新 is not called either, so the
  // delete itself must have cleared these rows and left no plan days waiting.
  for (const 哪里 of [...剩下的, 'plan_change', 'plan_sum where users <> 0']) {
    expect(await 查(sql.raw(`select * from remote_${哪里}`)), 哪里).toEqual([]);
  }
});

test('漏斗用到的每个事件都有自己的一位', async () => {
  // Rebuilds the contract's spelling: the kind alone when the step is empty, otherwise
  // `kind:step`.
  const 有的 = await 查<{ 名: string }>(
    sql`select kind || iif(step = '', '', ':' || step) as 名 from remote_funnel_event`,
  );
  // A step may list several events, hence flat(). The table may hold more events than the contract
  // names, but not fewer.
  expect(有的.map(({ 名 }) => 名)).toEqual(expect.arrayContaining(Object.values(漏斗步骤事件).flat()));
});
