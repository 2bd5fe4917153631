import { sql } from 'kysely';
import {
  其他原文契约,
  type 平台漏斗数据,
  新手漏斗契约,
  来源统计契约,
  漏斗步骤键,
} from '../../../web/toolkit/contracts/api/dashboard';
import { 漏斗步骤事件 } from '../../../web/toolkit/contracts/funnel-steps';
import { 不统计的人, 可用事件, 应用用户 } from './people';
import { 一天, 一页, 数行数, 文本时刻在, 时刻在, 时间文本, 查, type 范围, 造区间接口 } from './query';

/** 从这个版本起，应用才记漏斗事件。 */
const 最低版本 = '2.0.0';

type 新人 = { platform: string; 建档了: boolean; 次日来了: boolean; 加了护肤品: boolean; 做过: Set<string> };

async function 读新人(范围: 范围): Promise<新人[]> {
  const 第一次的 = (字段: string) =>
    sql`(select event_json ->> ${字段} from remote_analytics_event where user_id = u.id order by occurred_at limit 1)`;
  const 次日零点 = sql`(unixepoch(p.created_at, '+8 hours', 'start of day', '+16 hours') * 1000)`;
  // 生成以后才添的，不算在这一步添加。
  const 加了护肤品 = sql`exists (select 1 from vorbel_asset a where a.user_id = u.id and a.kind = 'skincare'
    and not exists (select 1 from vorbel_event e
      where e.user_id = u.id and e.kind = 'prescription_generate_started' and e.created_at < a.created_at))`;
  type 行 = { platform: string | null; 版本: string | null; 事件: string } & Record<'建档' | '次日' | '加了', number>;
  const 行们 = await 查<行>(sql`
    select coalesce(${第一次的('platform')}, s.platform) as platform,
      coalesce(${第一次的('appVersion')}, s.app_version) as 版本, u.has_onboarded as 建档, ${加了护肤品} as 加了,
      exists (select 1 from ${可用事件}
        where user_id = u.id and occurred_at between ${次日零点} and ${次日零点} + ${一天 - 1}) as 次日,
      (select json_group_array(distinct kind || ':' || coalesce(data_json ->> 'step', '')) from vorbel_event
        where user_id = u.id and user_id not in ${不统计的人}) as 事件
    from ${应用用户} left join remote_sign_up s on s.user_id = u.id where ${文本时刻在('p.created_at', 范围)}`);
  return 行们
    .filter(({ 版本 }) => 版本 !== null && 版本.localeCompare(最低版本, 'en', { numeric: true }) >= 0)
    .map(({ platform, 建档, 次日, 加了, 事件 }) => ({
      platform: platform ?? '',
      建档了: 建档 === 1,
      次日来了: 次日 === 1,
      加了护肤品: 加了 === 1,
      // 带着步骤的和不带的各记一份。
      做过: new Set((JSON.parse(事件) as string[]).flatMap((名) => [名, 名.replace(/:.*/s, '')])),
    }));
}

function 到了(人: 新人, 键: 漏斗步骤键): boolean {
  const 条件 = 漏斗步骤事件[键];
  if (!条件) return 键 === 'onboarded' ? 人.建档了 : 人.次日来了;
  return 条件.some((事件) => 人.做过.has(事件));
}

function 数漏斗(人们: 新人[]): 平台漏斗数据 {
  let 还在的 = 人们;
  const steps = {} as 平台漏斗数据['steps'];
  for (const 键 of 漏斗步骤键.options) {
    还在的 = 还在的.filter((人) => 到了(人, 键));
    steps[键] = 还在的.length;
  }
  const 数 = (谁们: 新人[], 键: 漏斗步骤键) => 谁们.filter((人) => 到了(人, 键)).length;
  const 走过护肤品 = 人们.filter((人) => 到了(人, 'profile_7'));
  const 添加的 = 走过护肤品.filter((人) => 人.加了护肤品);
  const 跳过的 = 走过护肤品.filter((人) => !人.加了护肤品);
  return {
    cohort: 人们.length,
    nextDayAll: 数(人们, 'next_day'),
    steps,
    gen: {
      started: 数(人们, 'generate_start'),
      success: 数(人们, 'generate_done'),
      failed: 人们.filter((人) => 人.做过.has('prescription_generate_failed') && !到了(人, 'generate_done')).length,
    },
    gear: {
      added: 添加的.length,
      addedConfirmed: 数(添加的, 'verdict_confirmed'),
      skipped: 跳过的.length,
      skippedGenerated: 数(跳过的, 'generate_done'),
      skippedConfirmed: 数(跳过的, 'verdict_confirmed'),
    },
  };
}

const 回答们 = (范围: 范围, 语言: string) => sql`
  vorbel_signup_source join remote_source_time using (user_id) join user u on u.id = user_id
  where u.is_admin = 0 and ${时刻在('answered_at', 范围)} and ${语言} in ('all', language)`;

export const 增长接口们 = [
  造区间接口(新手漏斗契约, async (范围) => {
    const 人们 = await 读新人(范围);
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
    const 行们 = await 查<{ answeredAt: number; language: string; country: string | null; text: string }>(sql`
      select answered_at as answeredAt, language, store_country as country, other_text as text
      from ${写了字的} order by answered_at desc, user_id ${一页(正文)}`);
    return { total: await 数行数(写了字的), items: 行们.map((行) => ({ ...行, answeredAt: 时间文本(行.answeredAt) })) };
  }),
];
