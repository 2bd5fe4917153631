/*
 * Describes the requests of the administration pages: background jobs, logs and the SQLite
 * database. 定管理契约 spreads an entry first and its own fixed values after it, so an entry cannot
 * override the identity or the remote-only mark. Job kinds and log lines are shared schemas, which
 * keeps the requests that start, list and follow jobs in step.
 */
import * as z from 'zod';
import { type 契约, 定契约 } from './contract';

/** 管理页的每条路径都只给管理员，只有远端回答。 */
const 定管理契约 = <const 约 extends Pick<契约, '正文' | '成功' | '失败' | '推送'>>(路径: string, 约: 约) =>
  定契约({ ...约, 路径, 身份: '管理员', 仅远端: true });

/**
 * 时间 may be a number or text, so code that shows a line must handle both.
 */
const 一行日志 = z.object({ 时间: z.number().or(z.string()), 消息: z.string() });
export const 日志回答模式 = z.object({ 日志列表: z.array(一行日志) });

export const 即时任务种类名们 = ['check-database', 'compact-database', 'clean-files'] as const;
/**
 * A push carries a single line, whereas the answer carries the list 日志列表.
 */
const 新日志 = z.object({ 新日志: 一行日志 });

/**
 * Used for startedAt and endedAt, since a waiting job has neither started nor ended.
 */
const 时间 = z.number().nullable();

export const 即时任务契约 = 定管理契约('/api/admin-job/get-instant-jobs', {
  正文: z.strictObject({}),
  成功: z.object({
    jobs: z.array(
      z.object({
        id: z.string(),
        kind: z.enum(即时任务种类名们),
        name: z.string(),
        status: z.enum(['等待中', '运行中', '已完成', '已失败', '已取消']),
        createdAt: z.number(),
        startedAt: 时间,
        endedAt: 时间,
        result: z.string(),
      }),
    ),
  }),
});

export const 定时任务契约 = 定管理契约('/api/admin-job/get-scheduled-jobs', {
  正文: z.strictObject({}),
  成功: z.object({
    jobs: z.array(
      z.object({
        id: z.string(),
        name: z.string(),
        cron: z.string(),
        status: z.enum(['未启动', '运行中']),
        nextRunAt: z.number().nullable(),
        lastRunAt: z.number().nullable(),
        runCount: z.int(),
      }),
    ),
  }),
});

/**
 * Answers with an id and no outcome; status and result are read through 即时任务契约.
 */
export const 运行即时任务契约 = 定管理契约('/api/admin-job/run-instant-job', {
  正文: z.strictObject({ kind: z.enum(即时任务种类名们) }),
  成功: z.object({ id: z.string() }),
});

/**
 * Takes the id of a job, not a kind, and can report failure itself through 任务没有成功.
 */
export const 运行定时任务契约 = 定管理契约('/api/admin-job/run-scheduled-job', {
  正文: z.strictObject({ id: z.string() }),
  失败: ['任务没有成功'],
  成功: z.object({}),
});

export const 任务日志契约 = 定管理契约('/api/admin-job/get-job-log', {
  正文: z.strictObject({ id: z.string() }),
  失败: ['任务不存在'],
  成功: 日志回答模式,
  推送: 新日志,
});

export const 运行日志契约 = 定管理契约('/api/admin-log/get-logs', {
  正文: z.strictObject({}),
  成功: 日志回答模式,
  推送: 新日志,
});

export const 数据库信息契约 = 定管理契约('/api/admin-sqlite/get-database-info', {
  正文: z.strictObject({}),
  成功: z.object({ version: z.string() }),
});

export const 表名契约 = 定管理契约('/api/admin-sqlite/get-tables', {
  正文: z.strictObject({}),
  成功: z.object({ tables: z.array(z.string()) }),
});

/**
 * Follows the columns of SQLite's table_info. pk is not a flag: 0 means outside the primary key,
 * and 1, 2 and so on give the column's place in it.
 */
export const 列模式 = z.object({
  name: z.string(),
  type: z.string().default(''),
  notnull: z.number(),
  pk: z.number(),
  dflt_value: z.string().nullable(),
});

export const 表结构契约 = 定管理契约('/api/admin-sqlite/get-table-schema', {
  正文: z.strictObject({ tableName: z.string() }),
  失败: ['表不存在'],
  成功: z.object({ columns: z.array(列模式) }),
});

/**
 * Values travel in parameters, apart from the SQL text. Booleans may be sent but do not appear in
 * rows, as SQLite has no boolean type. numAffectedRows can be absent, so callers must not count on
 * it.
 */
export const 执行语句契约 = 定管理契约('/api/admin-sqlite/execute-query', {
  正文: z.strictObject({
    sql: z.string(),
    parameters: z.array(z.union([z.string(), z.number(), z.boolean(), z.null()])),
  }),
  失败: ['查询失败'],
  成功: z.object({
    rows: z.array(z.record(z.string(), z.union([z.string(), z.number(), z.null()]))),
    numAffectedRows: z.int().optional(),
  }),
});
