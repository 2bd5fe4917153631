/*
 * Works out the newcomer funnel and the statistics on where users say they came from. For the
 * funnel, newcomers are read once as groups of people with identical progress, and the counting is
 * done in memory by adding up group sizes. The source handlers share one piece of SQL that picks
 * the answers by time and language.
 */
import { sql } from 'kysely';
import {
  其他原文契约,
  type 平台漏斗数据,
  新手漏斗契约,
  来源统计契约,
  漏斗步骤键,
} from '../../../web/toolkit/contracts/api/dashboard';
import { 漏斗步骤事件 } from '../../../web/toolkit/contracts/funnel-steps';
import { 一页, 数行数, 文本时刻在, 时刻在, 时间文本, 查, type 范围, 造区间接口, 造统计接口 } from './query';

/** 从这个版本起，应用才记漏斗事件。 */
const 最低版本 = '2.0.0';

/** 做过同样事情的人在一起，是一行。 */
type 新人们 = {
  /**
   * The weight of the group: totals add this number and do not count the groups.
   */
  人数: number;
  platform: string;
  建档了: boolean;
  次日来了: boolean;
  加了护肤品: boolean;
  做过: Set<string>;
};

async function 读新人(范围: 范围): Promise<新人们[]> {
  // Each funnel event owns a bit in done. The name is the kind alone, or kind:step when there is a
  // step, and has to match the names in 漏斗步骤事件.
  const 事件们 = await 查<{ 名: string; bit: number }>(
    sql`select kind || iif(step = '', '', ':' || step) as 名, bit from remote_funnel_event`,
  );
  type 行 = { 人数: number; platform: string; 版本: string | null } & Record<'建档' | '次日' | '加了' | 'done', number>;
  const 行们 = await 查<行>(sql`
    select count(*) as 人数, platform, app_version as 版本, onboarded as 建档, returned as 次日, geared as 加了, done
    from remote_newcomer where ${文本时刻在('signed_up_at', 范围)}
    group by platform, app_version, onboarded, returned, geared, done`);
  // Newcomers without a version are left out. The numeric comparison puts 10.0.0 after 2.0.0,
  // where plain text order would put it before.
  return 行们
    .filter(({ 版本 }) => 版本 !== null && 版本.localeCompare(最低版本, 'en', { numeric: true }) >= 0)
    .map(({ 人数, platform, 建档, 次日, 加了, done }) => ({
      人数,
      platform,
      建档了: 建档 === 1,
      次日来了: 次日 === 1,
      加了护肤品: 加了 === 1,
      做过: new Set(事件们.flatMap(({ 名, bit }) => (done & bit ? 名 : []))),
    }));
}

/** 应用里的先后就是这些步骤的先后：走到后面的人，前面也走过。 */
function 到了(人: 新人们, 键: 漏斗步骤键): boolean {
  // Steps without events are read from the newcomer row: onboarded from its own flag, any other
  // from the next-day flag. In the search below such steps are passed over, so coming back the
  // next day is no proof of an earlier step.
  if (!漏斗步骤事件[键]) return 键 === 'onboarded' ? 人.建档了 : 人.次日来了;
  const 从这步起 = 漏斗步骤键.options.slice(漏斗步骤键.options.indexOf(键));
  return 从这步起.some((步) => 漏斗步骤事件[步]?.some((事件) => 人.做过.has(事件)));
}

const 合计 = (人们: 新人们[]) => 人们.reduce((和, { 人数 }) => 和 + 人数, 0);

function 数漏斗(人们: 新人们[]): 平台漏斗数据 {
  // Shrinks from step to step, so the numbers in steps cannot rise. nextDayAll and gen start from
  // the whole cohort instead, and can include people who dropped out here.
  let 还在的 = 人们;
  const steps = {} as 平台漏斗数据['steps'];
  for (const 键 of 漏斗步骤键.options) {
    还在的 = 还在的.filter((人) => 到了(人, 键));
    steps[键] = 合计(还在的);
  }
  const 数 = (谁们: 新人们[], 键: 漏斗步骤键) => 合计(谁们.filter((人) => 到了(人, 键)));
  // The base for the gear comparison: added and skipped together make up exactly these people.
  const 走过护肤品 = 人们.filter((人) => 到了(人, 'profile_7'));
  const 添加的 = 走过护肤品.filter((人) => 人.加了护肤品);
  const 跳过的 = 走过护肤品.filter((人) => !人.加了护肤品);
  // Someone whose generation failed but who later got through counts under success and not under
  // failed.
  return {
    cohort: 合计(人们),
    nextDayAll: 数(人们, 'next_day'),
    steps,
    gen: {
      started: 数(人们, 'generate_start'),
      success: 数(人们, 'generate_done'),
      failed: 合计(人们.filter((人) => 人.做过.has('prescription_generate_failed') && !到了(人, 'generate_done'))),
    },
    gear: {
      added: 合计(添加的),
      addedConfirmed: 数(添加的, 'verdict_confirmed'),
      skipped: 合计(跳过的),
      skippedGenerated: 数(跳过的, 'generate_done'),
      skippedConfirmed: 数(跳过的, 'verdict_confirmed'),
    },
  };
}

/**
 * The text after "from", ending in a condition, so callers can add more. 'all' is in every list
 * and lets each row through; any other value must equal the row's language.
 */
const 回答们 = (范围: 范围, 语言: string) => sql`
  vorbel_signup_source join remote_source_time using (user_id) join user u on u.id = user_id
  where u.is_admin = 0 and ${时刻在('answered_at', 范围)} and ${语言} in ('all', language)`;

export const 增长接口们 = [
  造统计接口(新手漏斗契约, async (范围) => {
    const 人们 = await 读新人(范围);
    // People on a platform other than these two appear in none of the three funnels, not even in
    // all.
    const 用着 = (...平台们: string[]) => 数漏斗(人们.filter(({ platform }) => 平台们.includes(platform)));
    return {
      platforms: { all: 用着('ios', 'android'), ios: 用着('ios'), android: 用着('android') },
      minVersion: 最低版本,
      updatedAt: 时间文本(Date.now()),
    };
  }),

  造区间接口(来源统计契约, async (范围, { language }) => {
    const 各项 = await 查<{ option: string; count: number }>(
      sql`select option, count(*) as count from ${回答们(范围, language)} group by 1 order by 2 desc, 1`,
    );
    // total includes those who skipped the question, while options leaves them out: 10 answers
    // with 3 skipped leave options adding up to 7.
    return {
      total: 各项.reduce((和, { count }) => 和 + count, 0),
      skipped: 各项.find(({ option }) => option === 'skipped')?.count ?? 0,
      options: 各项.filter(({ option }) => option !== 'skipped'),
      countries: await 查<{ country: string | null; count: number }>(
        sql`select store_country as country, count(*) as count from ${回答们(范围, language)} group by 1 order by 2 desc, 1`,
      ),
    };
  }),

  造区间接口(其他原文契约, async (范围, 正文) => {
    const 写了字的 = sql`${回答们(范围, 正文.language)} and other_text is not null`;
    // user_id settles equal times, so pages neither repeat nor lose a row between them.
    const 行们 = await 查<{ answeredAt: number; language: string; country: string | null; text: string }>(sql`
      select answered_at as answeredAt, language, store_country as country, other_text as text
      from ${写了字的} order by answered_at desc, user_id ${一页(正文)}`);
    return { total: await 数行数(写了字的), items: 行们.map((行) => ({ ...行, answeredAt: 时间文本(行.answeredAt) })) };
  }),
];
