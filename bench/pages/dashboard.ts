/*
 * Tests how the dashboard's answers hold up when there are ten times as many users. People,
 * profiles and events are inserted by SQL through the admin endpoint, every request is timed, then
 * more people are added and the same requests are timed again. The two result lists follow the
 * order of the request table, which is how each row finds its pair. Time ratios are reported one
 * by one, answer sizes as a single largest ratio.
 */
import type { 站点 } from '../../tests/site.ts';
import { 业务日期偏移, 计算自然日期 } from '../../web/toolkit/contracts/business-date.ts';
import type { 读数, 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';

const 今天 = 计算自然日期(Date.now(), 'Asia/Shanghai');
/**
 * Day 0 lies 99 days back, so day 99 is today and the hundred days include both ends.
 */
const 一百天前 = `unixepoch('${今天}') - 86400 * 99`;

/** 每人一百条事件，摊在一百天里。 */
const 加人的语句 = (从: number, 到: number) => {
  // Counts with both ends included: from 1 to 3 it yields 1, 2 and 3, as the last step starts from
  // n = 2.
  const 序号 = (名: string, 起: number, 止: number) =>
    `${名}(n) as (select ${起} union all select n + 1 from ${名} where n < ${止})`;
  const 人们 = `with recursive ${序号('人', 从, 到)}`;
  // The third statement pairs every person with every day, so a batch of 1,000 people adds 100,000
  // events. Ids are built from the day and person numbers, so ranges must not overlap between
  // calls.
  return [
    `${人们} insert into user (id, has_onboarded) select 'bench-' || n, 1 from 人`,
    `${人们} insert into vorbel_profile (user_id, created_at, updated_at)
      select 'bench-' || n, strftime('%FT%T.000Z', ${一百天前} + n % 100 * 86400, 'unixepoch'), '' from 人`,
    `${人们}, ${序号('天', 0, 99)} insert into remote_analytics_event (id, user_id, kind, occurred_at, business_date, event_json)
      select 天.n, 'bench-' || 人.n, 'app_session', (${一百天前} + 天.n * 86400) * 1000, date(${一百天前} + 天.n * 86400, 'unixepoch'),
        '{"eventId":"x","page":"home","kind":"app_session","occurredAt":0,"platform":"ios","appVersion":"2.3.0","data":{"source":"icon","foregroundMs":9000}}'
      from 人, 天`,
  ];
};

const 分页 = { page: 1, size: 20, sortOrder: 'desc' };
/** 十倍的人，一个人的回答和各种汇总都不该慢多少。 */
const 各请求: [名称: string, 路径: string, 正文: object, 上限?: number][] = [
  ['one user’s timeline', 'user-behavior-timeline', { userId: 'bench-1' }, 3],
  ['one user’s days', 'user-behavior-state', { userId: 'bench-1' }, 3],
  ['one user’s summary', 'user-summary', { userId: 'bench-1' }, 3],
  ['list of users', 'users', { ...分页, sortBy: 'lastActive' }, 3],
  ['funnel', 'onboarding-funnel', {}, 3],
  ['usage', 'usage-detail', {}, 3],
  ['event query', 'system-event-query', { kind: 'app_session', platform: 'all' }, 3],
  ['tracking health', 'tracking-health', {}, 3],
];

/**
 * Inserts the people numbered from start to end, both included, and then measures. Earlier people
 * stay, so the second call sees the total of both.
 */
async function 加人再量(站: 站点, 令牌: string, 一批: number, 从: number, 到: number) {
  const 问 = async (路径: string, 正文: object) => {
    const { status, data } = await 站.请求(路径, 正文, 令牌);
    if (status !== 'success') throw new Error(`${路径}：${JSON.stringify(data)}`);
    return JSON.stringify(data).length;
  };
  // Batches bound the size of each statement: 1,001 to 10,000 in steps of 1,000 takes nine rounds.
  // The range must be a whole number of batches, since the last one is not cut short.
  for (let 起 = 从; 起 <= 到; 起 += 一批) {
    for (const sql of 加人的语句(起, 起 + 一批 - 1))
      await 问('/api/admin-sqlite/execute-query', { sql, parameters: [] });
  }
  const 结果们 = [];
  for (const [, 路径, 正文, 上限] of 各请求) {
    const [用时们, 字数们] = [[] as number[], [] as number[]];
    // Requests with a limit are repeated nine times for a steady median; one without would be
    // asked once.
    for (let 次 = 0; 次 < (上限 ? 9 : 1); 次 += 1) {
      const 开始 = performance.now();
      // From 29 days back to today is a window of thirty days. The row's own fields come last and
      // could override it.
      字数们.push(await 问(`dashboard/${路径}`, { start: 业务日期偏移(今天, -29), end: 今天, ...正文 }));
      用时们.push(performance.now() - 开始);
    }
    结果们.push({ 毫秒: 中位数(用时们), 字数: 中位数(字数们) });
  }
  return 结果们;
}

const 测量: 页面测量 = async ({ 站点, 多少 }) => {
  const 一批 = 多少(1000);
  const 站 = await 站点();
  const { token } = await 站.账号('administrator');
  const 少 = await 加人再量(站, token, 一批, 1, 一批);
  // Starts one past the first batch, adding nine more for ten times the people. With a batch of 1,
  // that means person 1 first and then 2 to 10.
  const 多 = await 加人再量(站, token, 一批, 一批 + 1, 10 * 一批);
  await 站.请求(
    '/api/admin-sqlite/execute-query',
    { sql: `delete from user where id like 'bench-%'`, parameters: [] },
    token,
  );
  // A missing result turns into NaN, which the runner refuses as a reading, so it cannot pass as a
  // good ratio.
  const 倍数 = (序: number, 键: '毫秒' | '字数') => Number(多[序]?.[键]) / Number(少[序]?.[键]);
  const 各行 = 各请求.map(
    ([名称, , , 上限], 序): 读数 => ({
      名称: `dashboard: ${名称}, 10,000 users / 1,000 (${多[序]?.毫秒.toFixed(0)} ms)`,
      数值: 倍数(序, '毫秒'),
      单位: 'times',
      ...(上限 && { 上限 }),
    }),
  );
  // Taking the largest ratio lets one limit cover the answers of all requests.
  const 最大的 = Math.max(...各请求.map((_, 序) => 倍数(序, '字数')));
  return [
    ...各行,
    { 名称: 'dashboard: size of the answers, 10,000 users / 1,000', 数值: 最大的, 单位: 'times', 上限: 1.2 },
  ];
};
export default 测量;
