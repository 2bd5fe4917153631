/*
 * Builds the SQL for the remote service's own tables, triggers and clean-up, and lists it as
 * numbered migrations. Some statements come from mapping one template over table or action names,
 * so a change to a template reaches each copy. Order matters: later entries alter or guard tables
 * that the first one creates, and several triggers and updates refer to vorbel_ tables that this
 * list does not create.
 */
import type { 迁移 } from '../../../service/model/project/migrations';
import { 写迁移, 属于用户 } from '../subjects/subject';

/**
 * For tables whose id is unique by itself. Where two users may hold the same id, the table
 * declares a key of user_id and id instead.
 */
const 编号 = 'id text not null primary key';

/**
 * The last two entries are one trigger written twice, since a SQLite trigger names a single event.
 * When a check-in is stored as completed, it finds the task through new.task_id and deletes the
 * marks with the same plan, source task and date. Marks of kind '餐次' are left alone.
 */
const 初始表 = [
  `create table remote_sms_code (
    ${编号},
    phone text not null,
    attempts integer not null,
    created_at integer not null,
    expires_at integer not null
  ) strict`,
  'create index sms_code_by_phone on remote_sms_code (phone)',
  `create table remote_apple_account (subject text not null primary key, ${属于用户}) strict`,
  `create table remote_memory (
    ${编号},
    ${属于用户},
    content text not null,
    category text not null,
    category_v2 text,
    source text not null,
    weight real not null,
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index memory_by_user on remote_memory (user_id)',
  `create table remote_collection_mark (
    ${属于用户},
    kind text not null,
    business_date text not null,
    target_id text not null,
    protocol_id text not null,
    primary key (user_id, kind, business_date, target_id, protocol_id)
  ) strict, without rowid`,
  `create table remote_checkin_operation (
    id text not null,
    ${属于用户},
    applied integer not null,
    primary key (user_id, id)
  ) strict, without rowid`,
  `create table remote_analytics_event (
    id text not null,
    ${属于用户},
    kind text not null,
    occurred_at integer not null,
    event_json text not null,
    primary key (user_id, id)
  ) strict, without rowid`,
  `create table remote_usage_record (
    id text not null,
    ${属于用户},
    kind text not null,
    record_json text not null,
    primary key (user_id, id)
  ) strict, without rowid`,
  // 勾上的任务就不再是“今天没做”，不管是哪个接口勾的。
  ...['insert', 'update'].map(
    (动作) => `create trigger clear_mark_after_checkin_${动作}
    after ${动作} on vorbel_protocol_checkin when new.completed = 1
    begin
      delete from remote_collection_mark
      where kind = '协议任务' and (protocol_id, target_id, business_date) in (
        select protocol_id, source_task_id, business_date from vorbel_protocol_task where id = new.task_id
      );
    end`,
  ),
];

/**
 * The trigger copies the id and extension from the old row, because after the delete nothing else
 * in that table holds them. `insert or ignore` keeps an id that is already noted from making the
 * delete fail.
 */
const 已删的文件 = [
  `create table remote_deleted_file (${编号}, extension text not null) strict`,
  `create trigger note_deleted_file after delete on vorbel_file
  begin
    insert or ignore into remote_deleted_file values (old.id, old.extension);
  end`,
];

/**
 * Gives a SQL expression for UTC time as text, such as 2031-01-01T02:00:00.000Z. The fixed width
 * lets created_at be compared as a string, and 差 shifts the moment, for example by '+1 day'.
 */
const 此刻 = (差 = '+0 days') => `strftime('%Y-%m-%dT%H:%M:%fZ', 'now', '${差}')`;

/** 收得严以前存下的：一行就能让后台的整页算不出来，或者排到最前面去。 */
const 离谱的旧行 = [
  'update user set nickname = substr(nickname, 1, 40) where length(nickname) > 40',
  `update remote_usage_record set record_json = json_set(record_json, '$.seconds', 86400)
    where record_json ->> 'seconds' > 86400`,
  "delete from remote_analytics_event where occurred_at > (unixepoch('now') + 86400) * 1000",
  'delete from vorbel_event where not json_valid(data_json)',
  ...['vorbel_event', 'vorbel_diet_record'].map(
    (表) => `update ${表} set created_at = ${此刻()} where created_at > ${此刻('+1 day')}`,
  ),
];

/** 控制台里写坏的一条事件，会让几页统计都算不出来：在门口就不收。 */
const 只收读得懂的事件 = () => {
  // 是('data.toxicMode', 'true', 'false') becomes json_type(event_json, '$.data.toxicMode') in
  // ('true', 'false'). SQLite names the two booleans as separate types, so both are listed.
  const 是 = (字段: string, ...种类们: string[]) =>
    `json_type(event_json, '$.${字段}') in (${种类们.map((种类) => `'${种类}'`).join()})`;
  const 状态全的 = `${是('data.notificationPermission', 'text')} and ${是('data.toxicMode', 'true', 'false')}`;
  const 各项都在 = `${是('platform', 'text')} and ${是('page', 'text')} and ${是('data', 'object')}`;
  // json_valid is tested first because json_type raises an error on malformed JSON. A missing
  // field makes the condition null, and `is not 1` still counts that as unreadable, where a plain
  // `not` would stay null and let the row pass.
  const 读不懂 = `iif(json_valid(event_json), ${各项都在} and (kind <> 'daily_state' or ${状态全的}), 0) is not 1`;
  // Stored rows are cleared first, then the triggers guard new ones. The inner select gives
  // new.event_json and new.kind their bare column names, so the same condition text works in the
  // delete and in both triggers.
  return [
    `delete from remote_analytics_event where ${读不懂}`,
    ...['insert', 'update'].map(
      (动作) => `create trigger check_event_${动作} before ${动作} on remote_analytics_event
      when (select ${读不懂} from (select new.event_json as event_json, new.kind as kind))
      begin
        select raise(abort, 'event_json 不是一条完整的事件');
      end`,
    ),
  ];
};

/** 接在共用的迁移之后运行。 */
export const 远端迁移列表: readonly 迁移[] = [
  写迁移('remote-0001-初始表', ...初始表),
  写迁移(
    'remote-0002-应用设置',
    'create table remote_setting (key text not null primary key, value_json text not null) strict',
  ),
  写迁移('remote-0003-已删的文件', ...已删的文件),
  写迁移('remote-0004-离谱的旧行', ...离谱的旧行),
  写迁移('remote-0005-读不懂的事件', ...只收读得懂的事件()),
];
