/*
 * Registers one named migration: an ordered list of SQL statements that gives analytics events a
 * business day and creates supporting tables and indexes. business_date is added and filled before
 * the indexes that contain it are built. Answer times are copied once from existing sign-up rows,
 * and a trigger records them from then on.
 */
import { 写迁移, 属于用户 } from '../subjects/subject';

/**
 * Julian day 2440587.5 is the Unix epoch, so one day later, 2440588.5, gives 86400000. round comes
 * before cast because cast truncates, and floating-point error could lose a millisecond.
 */
const 此刻毫秒 = `cast(round((julianday('now') - 2440587.5) * 86400000) as integer)`;
/**
 * Deleting a memory also removes its vector and link rows, provided foreign keys are enabled on
 * the connection.
 */
const 属于记忆 = 'memory_id text not null references remote_memory (id) on delete cascade';

/**
 * The +5 hours shift puts the day boundary at 19:00 UTC: an event at 19:30 UTC on 1 January is
 * filed under 2 January. The trigger uses insert or ignore, so a user who already has an answer
 * time keeps it.
 */
export const 后台迁移 = 写迁移(
  'remote-dashboard-0001',
  `alter table remote_analytics_event add column business_date text not null default ''`,
  `update remote_analytics_event set business_date = date(occurred_at / 1000, 'unixepoch', '+5 hours')`,
  // 带上事件本身：汇总顺着索引读就够了，不用一条一条回表。
  'create index analytics_by_day on remote_analytics_event (kind, business_date, occurred_at, event_json)',
  'create index analytics_by_user_day on remote_analytics_event (user_id, business_date, kind)',
  'create index analytics_by_user_time on remote_analytics_event (user_id, occurred_at)',
  'create index task_by_day on vorbel_protocol_task (business_date)',
  'create index profile_by_sign_up on vorbel_profile (created_at)',

  `create table remote_sign_up (
    ${属于用户}, platform text not null, app_version text not null, primary key (user_id)
  ) strict, without rowid`,
  `create table remote_source_time (${属于用户}, answered_at integer not null, primary key (user_id)) strict, without rowid`,
  `insert into remote_source_time
    select user_id, unixepoch(created_at) * 1000 from vorbel_signup_source join vorbel_profile using (user_id)`,
  `create trigger note_source_time after insert on vorbel_signup_source
  begin
    insert or ignore into remote_source_time values (new.user_id, ${此刻毫秒});
  end`,

  // 账号删掉以后，谁看过它仍然查得到；留下的只有编号。
  `create table remote_view_record (
    id integer primary key, kind text not null, viewer_id text not null, subject_id text not null,
    target_kind text not null, target_id text not null, viewed_at integer not null
  ) strict`,
  'create index view_record_by_time on remote_view_record (viewed_at)',

  // 替身没有向量模型：只记哪一条有了向量。
  `create table remote_memory_vector (${属于记忆}, primary key (memory_id)) strict, without rowid`,
  `create table remote_memory_clue (id text not null primary key, ${属于用户}, has_vector integer not null) strict`,
  'create index clue_by_user on remote_memory_clue (user_id)',
  `create table remote_memory_link (
    ${属于记忆}, clue_id text not null references remote_memory_clue (id) on delete cascade,
    has_vector integer not null, primary key (memory_id, clue_id)
  ) strict, without rowid`,
  'create index link_by_clue on remote_memory_link (clue_id)',
  `create table remote_lock_sample (
    started_at integer not null, source text not null, operation text not null, access text not null,
    wait_ms real not null, hold_ms real, succeeded integer not null
  ) strict`,
  'create index lock_sample_by_time on remote_lock_sample (started_at)',
);
