import { type QueryExecutorProvider, sql } from 'kysely';
import type { 迁移 } from '../../../service/model/project/migrations';
import { 远端事务 } from '../model/schema';
import { 各天的行, 数上事件, 退回没数 } from './day-rows';
import { 事件的步骤, 换掉新人, 新人的行 } from './newcomer-rows';
import { 计划的行, 重算计划 } from './plan-rows';

/*
 * 统计是看的人的事：写的时候只记下谁变了，有人来看才数。
 * 一次数一批，各是一个事务，数着的时候别人的请求插得进来。
 */

const 一批 = { 人: 200, 事件: 1500, 计划天: 1000 };

const 算的人 = 'is_admin = 0 and optional_analytics_enabled is not 0';
const 下一批 = [
  `create view remote_person_next as select user_id from remote_person_change order by 1 limit ${一批.人}`,
  `create view remote_plan_next as select user_id, business_date from remote_plan_change order by 1, 2 limit ${一批.计划天}`,
  `create table remote_event_next (
    user_id text not null, id text not null, primary key (user_id, id),
    foreign key (user_id, id) references remote_event_uncounted on delete cascade
  ) strict, without rowid`,
];
const 挑事件 = `insert into remote_event_next select e.user_id, e.id
  from remote_person_next n join user u on u.id = n.user_id and ${算的人}
    cross join remote_event_uncounted e on e.user_id = n.user_id limit ${一批.事件}`;
const 不算的人 = `select user_id from remote_person_next join user on id = user_id and not (${算的人})`;

const 查得快 = [
  // 用户列表按最近活跃排：每个人只看最后一条，不翻完他的全部记录。
  'diet_by_user_time on vorbel_diet_record (user_id, created_at)',
  'turn_by_user_time on remote_ai_turn (user_id, started_at)',
  `event_by_kind on vorbel_event (user_id, kind, ${事件的步骤})`,
  'task_by_protocol_day on vorbel_protocol_task (protocol_id, business_date)',
].map((索引) => `create index if not exists ${索引}`);

const 有几个 = async (事务: QueryExecutorProvider, 从哪里: string): Promise<number> =>
  Number((await sql<{ n: number }>`select count(*) as n from ${sql.raw(从哪里)}`.execute(事务)).rows[0]?.n);

async function 做(事务: QueryExecutorProvider, 语句们: string[]): Promise<void> {
  for (const 句 of 语句们) await sql.raw(句).execute(事务);
}

/** 答还有没有要数的。 */
async function 数一批(事务: QueryExecutorProvider): Promise<boolean> {
  const 计划天 = await 有几个(事务, 'remote_plan_next');
  if (计划天 > 0) await 做(事务, 重算计划('remote_plan_next'));
  if ((await 有几个(事务, 'remote_person_next')) === 0) return 计划天 > 0;
  // 数过的事件，人都在 all 这一群里。
  const 还算着 = `remote_crowd_day where crowd = 'all' and user_id in (${不算的人})`;
  if ((await 有几个(事务, 还算着)) > 0) await 做(事务, 退回没数(`user_id in (${不算的人})`));
  await 做(事务, [挑事件]);
  const 事件 = await 有几个(事务, 'remote_event_next');
  if (事件 > 0) await 做(事务, 数上事件('(user_id, id) in remote_event_next'));
  // 一个人的事件太多，就留着他，下一批接着数。
  if (事件 < 一批.事件) await 做(事务, 换掉新人('remote_person_next'));
  return true;
}

export async function 数到最新(): Promise<void> {
  // 不让一让，事件循环就轮不到别人的请求。
  while (await 远端事务(数一批)) await new Promise(setImmediate);
}

/** 统计的表、视图和触发器都算得回来：改了它们，就换一个名称，全部重来。 */
export const 统计迁移: 迁移 = {
  名称: 'remote-dashboard-0008',
  async 执行(事务) {
    const { rows } = await sql<{ type: string; name: string; sql: string }>`
      select type, name, sql from sqlite_schema where type in ('trigger', 'view', 'table') order by type desc`.execute(
      事务,
    );
    const 是统计的 = /remote_(event|crowd|state|newcomer|funnel|plan|person)/;
    for (const 旧 of rows)
      if (是统计的.test(旧.type === 'trigger' ? 旧.sql : 旧.name))
        await sql.raw(`drop ${旧.type} if exists ${旧.name}`).execute(事务);
    await 做(事务, [...查得快, ...各天的行, ...新人的行, ...计划的行, ...下一批]);
  },
};
