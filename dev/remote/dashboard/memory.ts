/*
 * Reports how long memory work waited for and held its lock, and shows and fills in missing memory
 * vectors. 缺的 describes what is missing as SQL conditions; the same conditions are used to count,
 * to fill in and to count again. Each fill that does work also writes a lock sample, which the
 * lock report later reads. Batches from one run are kept apart from other runs by a lock in this
 * module's memory.
 */
import { sql } from 'kysely';
import {
  向量用户契约,
  向量详情契约,
  补算一批契约,
  补算目标契约,
  记忆锁契约,
} from '../../../web/toolkit/contracts/api/dashboard-ai';
import { 远端事务 } from '../model/schema';
import { 临时替换 } from '../overrides';
import { 应用用户, 搜到, 昵称, 脱敏手机号, 记下查看, 读用户开关 } from './people';
import { 一页, 北京日期, 数行数, 时刻在, 查, 查一行, type 片段, 造区间接口, 造后台接口 } from './query';

const 每页人数 = 20;
/**
 * In milliseconds, so two minutes. Each batch sets it anew; a run that stops halfway blocks others
 * no longer than this.
 */
const 锁时长 = 120_000;

const 已配置 = () => !临时替换.场景.has('vectors-unconfigured');

/** 缺向量的三种行；目标是一条记忆时连同它的关联，是一条线索时只有它自己。 */
function 缺的(用户id: 片段, { 记忆id, 线索id }: { 记忆id?: string | undefined; 线索id?: string | undefined } = {}) {
  // When a clue is the target, the 0 here empties the memories and with them the links. Without a
  // memory id, coalesce falls back to m.id and every memory of the user matches. 用户id is SQL, so
  // it can be a bound value or a column of an outer query.
  const 记忆们 = sql`remote_memory m where m.user_id = ${用户id} and ${Number(线索id === undefined)}
    and m.id = coalesce(${记忆id ?? null}, m.id)`;
  // Links are chosen through the memory they belong to, whether or not that memory has a vector
  // itself.
  return {
    记忆: sql`${记忆们} and not exists (select 1 from remote_memory_vector where memory_id = m.id)`,
    关联: sql`not has_vector and memory_id in (select id from ${记忆们})`,
    线索: sql`not has_vector and user_id = ${用户id} and ${Number(记忆id === undefined)} and id = coalesce(${线索id ?? null}, id)`,
  };
}
type 缺的 = ReturnType<typeof 缺的>;

/**
 * One bracketed expression, so it works as a column for each user in the list as well as on its
 * own.
 */
const 缺失数 = ({ 记忆, 关联, 线索 }: 缺的) => sql`((select count(*) from ${记忆})
  + (select count(*) from remote_memory_link where ${关联}) + (select count(*) from remote_memory_clue where ${线索}))`;
const 数缺失 = async (行们: 缺的) => (await 查一行<{ n: number }>(sql`select ${缺失数(行们)} as n`)).n;

async function 补算(行们: 缺的): Promise<{ 已补算数: number; 失败数: number; 剩余数: number }> {
  const 数 = await 数缺失(行们);
  // Unconfigured is not a failure: what is missing is reported as remaining, with nothing failed.
  // In the vectors-down scene the same number counts as failed too.
  if (数 === 0 || !已配置()) return { 已补算数: 0, 失败数: 0, 剩余数: 数 };
  if (临时替换.场景.has('vectors-down')) return { 已补算数: 0, 失败数: 数, 剩余数: 数 };
  const 开始 = Date.now();
  await 远端事务(async (事务) => {
    // Taken inside the transaction, so the time since 开始 is the wait and the time from here to the
    // sample insert is the hold. The sample shares the transaction with the work, so a rollback
    // drops both.
    const 拿到 = Date.now();
    await sql`insert into remote_memory_vector select id from ${行们.记忆}`.execute(事务);
    await sql`update remote_memory_link set has_vector = 1 where ${行们.关联}`.execute(事务);
    await sql`update remote_memory_clue set has_vector = 1 where ${行们.线索}`.execute(事务);
    await sql`insert into remote_lock_sample
      values (${开始}, 'backfill', 'embed', 'write', ${拿到 - 开始}, ${Date.now() - 拿到}, 1)`.execute(事务);
  });
  return { 已补算数: 数, 失败数: 0, 剩余数: await 数缺失(行们) };
}

let 锁: { 运行id: string; 到期: number } | undefined;
/**
 * Without a run id any live lock blocks. With one, the run passes its own lock, and an expired
 * lock blocks nobody.
 */
const 被别人锁着 = (运行id?: string) => 锁 !== undefined && 锁.运行id !== 运行id && 锁.到期 > Date.now();

type 样本 = { date: string; source: string; operation: string; access: string } & Record<
  'startedAt' | 'waitMs' | 'succeeded',
  number
> & { holdMs: number | null };

function 汇总(样本们: 样本[]) {
  const 等待 = 样本们.map(({ waitMs }) => waitMs).sort((甲, 乙) => 甲 - 乙);
  // Nearest rank on the sorted waits: with 20 samples, 0.95 gives index 18, the 19th smallest.
  // With no samples the index is -1 and the answer 0.
  const 分位 = (比例: number) => 等待[Math.ceil(等待.length * 比例) - 1] ?? 0;
  // Samples without a hold time do not compete. The sort is stable, so among equal holds the one
  // that comes first in the input wins.
  const [最久] = 样本们.filter(({ holdMs }) => holdMs !== null).sort((甲, 乙) => Number(乙.holdMs) - Number(甲.holdMs));
  const holdMaxMs = 最久?.holdMs ?? 0;
  return {
    数字: { count: 等待.length, waitP50Ms: 分位(0.5), waitP95Ms: 分位(0.95), waitMaxMs: 分位(1), holdMaxMs },
    longestHold: 最久
      ? { ...用途(最久), holdMs: holdMaxMs, startedAt: 最久.startedAt, succeeded: 最久.succeeded === 1 }
      : null,
  };
}
const 用途 = ({ source, operation, access }: 样本) => ({ source, operation, access });

function 分组(样本们: 样本[], 取键: (样本: 样本) => string): [样本, ...样本[]][] {
  const 各组 = new Map<string, [样本, ...样本[]]>();
  // push returns the new length, which is never null, so set runs only for a key not seen before.
  // The Map keeps the order of first appearance, which leaves the days in time order.
  for (const 样本 of 样本们) 各组.get(取键(样本))?.push(样本) ?? 各组.set(取键(样本), [样本]);
  return [...各组.values()];
}

export const 记忆接口们 = [
  造区间接口(记忆锁契约, async (范围) => {
    const 样本们 = await 查<样本>(sql`
      select ${北京日期('started_at')} as date, source, operation, access, started_at as startedAt, wait_ms as waitMs,
        hold_ms as holdMs, succeeded
      from remote_lock_sample where ${时刻在('started_at', 范围)} order by started_at`);
    const { 数字, longestHold } = 汇总(样本们);
    return {
      // 样本和工作在同一个事务里写下，没有积压，也不会丢。
      collection: { active: true, pending: 0, dropped: 0, writeFailed: false },
      total: { ...数字, longestHold, failures: 样本们.filter(({ succeeded }) => !succeeded).length },
      days: 分组(样本们, ({ date }) => date).map((当天) => {
        const { 数字, longestHold } = 汇总(当天);
        const groups = 分组(当天, (样本) => JSON.stringify(用途(样本))).map((组) => {
          const 这组 = 汇总(组);
          // Here a group without any hold time gives null, while the day and the total show 0.
          return { ...用途(组[0]), ...这组.数字, holdMaxMs: 这组.longestHold?.holdMs ?? null };
        });
        return { date: 当天[0].date, ...数字, longestHold, groups };
      }),
    };
  }),

  造后台接口(向量用户契约, async ({ page, search }) => {
    const 合条件的 = sql`${应用用户} where ${搜到(search)}`;
    type 行 = Record<'用户id' | '昵称' | '手机号', string> & Record<'记忆数' | '线索数' | '缺失数', number>;
    const 行们 = await 查<行>(sql`
      select u.id as 用户id, ${昵称} as 昵称, ${脱敏手机号} as 手机号, ${缺失数(缺的(sql`u.id`))} as 缺失数,
        (select count(*) from remote_memory where user_id = u.id) as 记忆数,
        (select count(*) from remote_memory_clue where user_id = u.id) as 线索数
      from ${合条件的} order by p.created_at ${一页({ page, size: 每页人数 })}`);
    const 总数 = await 数行数(合条件的);
    const 用户 = 行们.map((行) => ({ ...行, 有记忆空间: 行.记忆数 + 行.线索数 > 0 }));
    return { 用户, 总数, 总页数: Math.ceil(总数 / 每页人数), 向量是否已配置: 已配置() };
  }),

  造后台接口(向量详情契约, async ({ 用户id }, 管理员id) => {
    if (!(await 读用户开关(用户id))) return '用户不存在';
    await 记下查看(管理员id, 用户id, 'vector');
    // The left join keeps memories without links; count skips the null clue and total gives 0, so
    // both numbers are 0 for them. A weight of 2.5 falls under 一级, since the cases are tried from
    // the top.
    const 记忆们 = await 查<
      Record<'id' | '等级' | '创建时间', string> & Record<'有向量' | '关联缺失数' | '关联总数', number>
    >(sql`
      select m.id, case when weight >= 3 then '二级' when weight >= 2 then '一级' else '零级' end as 等级,
        created_at as 创建时间, exists (select 1 from remote_memory_vector where memory_id = m.id) as 有向量,
        total(not l.has_vector) as 关联缺失数, count(l.clue_id) as 关联总数
      from remote_memory m left join remote_memory_link l on l.memory_id = m.id
      where user_id = ${用户id} group by m.id order by created_at, m.id`);
    const 线索们 = await 查<{ id: string; 有向量: number; 使用次数: number }>(sql`
      select id, has_vector as 有向量, (select count(*) from remote_memory_link where clue_id = id) as 使用次数
      from remote_memory_clue where user_id = ${用户id} order by 使用次数 desc, id`);
    const 转开关 = <行 extends { 有向量: number }>(行: 行) => ({ ...行, 有向量: 行.有向量 === 1 });
    return {
      向量是否已配置: 已配置(),
      有记忆空间: 记忆们.length + 线索们.length > 0,
      统计: { 缺失数: await 数缺失(缺的(sql`${用户id}`)) },
      记忆: 记忆们.map(转开关),
      线索: 线索们.map(转开关),
    };
  }),

  造后台接口(补算目标契约, async ({ 用户id, ...目标 }) => {
    if (目标.记忆id !== undefined && 目标.线索id !== undefined) return '记忆id与线索id不能同时指定';
    if (被别人锁着()) return '已有补算任务在运行';
    if (!(await 读用户开关(用户id))) return '用户不存在';
    return { 向量是否已配置: 已配置(), ...(await 补算(缺的(sql`${用户id}`, 目标))) };
  }),

  造后台接口(补算一批契约, async ({ 起始用户id, 用户数, 运行id }) => {
    if (被别人锁着(运行id)) return '已有补算任务在运行';
    const 结果 = { 已处理用户数: 0, 已补算向量数: 0, 失败数: 0, 仍有缺失的用户数: 0, 向量是否已配置: 已配置() };
    // Hands back the same starting point and takes no lock, so the caller can go on from there
    // later.
    if (!结果.向量是否已配置) return { ...结果, 下一个起始用户id: 起始用户id };
    锁 = { 运行id, 到期: Date.now() + 锁时长 };
    // Asks for one user more than the batch handles. With 用户数 2 and users a, b, c, it fills a and
    // b and returns c as the next start, which ">=" then includes.
    const 人们 = await 查<{ id: string }>(
      sql`select u.id from ${应用用户} where u.id >= ${起始用户id ?? ''} order by u.id limit ${用户数 + 1}`,
    );
    for (const { id } of 人们.slice(0, 用户数)) {
      const { 已补算数, 失败数, 剩余数 } = await 补算(缺的(sql`${id}`));
      结果.已处理用户数 += 1;
      结果.已补算向量数 += 已补算数;
      结果.失败数 += 失败数;
      if (剩余数 > 0) 结果.仍有缺失的用户数 += 1;
    }
    const 下一个起始用户id = 人们[用户数]?.id ?? null;
    // No further user means the run is finished, so the lock is released at once and need not
    // expire.
    if (下一个起始用户id === null) 锁 = undefined;
    return { ...结果, 下一个起始用户id };
  }),
];
