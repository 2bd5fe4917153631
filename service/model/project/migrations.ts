/*
 * Builds the SQLite schema from an ordered list of named steps, each running its SQL in a
 * transaction handed in by the caller. The first step creates the base tables and indexes and then
 * seeds the settings and an administrator; later steps add tables, columns and a trigger on top of
 * that. Shared column fragments are spliced into the table strings, so editing a fragment alters
 * the SQL of steps that use it. A failing statement rejects through the step to the caller, who
 * owns the transaction.
 */
import { CompiledQuery, type Transaction } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import { 环境变量 } from '../../../web/toolkit/contracts/settings';
import { 系统配置ID } from '../../global/const';
import type { 数据库表 } from './schema';

/**
 * A step must send its statements through the transaction it receives. SQLite's table changes are
 * transactional, so a rollback then removes the step's tables and rows together.
 */
export type 迁移 = { 名称: string; 执行: (事务: Transaction<数据库表>) => Promise<void> };

/*
 * 账号没了，它的行跟着没；父行没了，子行跟着没。
 * 指向文件、产品和报告的列不设外键：对方没了，引用的人还在。
 */
const 属于用户 = 'user_id text not null references user (id) on delete cascade';
/**
 * Being both primary key and foreign key, the column allows at most one row per user. SQLite
 * applies the cascade only on connections where foreign key enforcement is switched on.
 */
const 用户唯一 = 'user_id text not null primary key references user (id) on delete cascade';
/**
 * There is no default, so whoever inserts a row must bring the id, as the seeding code does with a
 * random UUID.
 */
const 编号 = 'id text not null primary key';
/**
 * Leaving the column out stores 0. The database itself takes any integer here; the range of 0 or 1
 * is held by the column types used in queries.
 */
const 开关 = 'integer not null default 0';
/**
 * SQLite accepts an expression as a column default only in parentheses, so the outer pair must
 * stay. The result is UTC with milliseconds, such as 2026-01-01T00:00:30.000Z, the same shape as
 * toISOString, so sorting the text also sorts by time.
 */
const 现在 = `(strftime('%Y-%m-%dT%H:%M:%fZ', 'now'))`;

/**
 * Order matters: an index can be created only after its table. Strict tables reject values that do
 * not fit the column type, such as a word in an integer column. A combined index works from its
 * left: the one on user_id and business_date serves a search by user, or by user and day, but not
 * by day alone. None of these indexes is unique, so two weekly reports for the same user and week
 * are accepted; uniqueness comes from the primary keys and the two columns marked unique.
 */
const 初始表 = [
  `create table user (
    ${编号},
    name text unique,
    pwd text,
    is_admin ${开关},
    time_zone text not null default 'Asia/Shanghai',
    nickname text,
    avatar_url text,
    gender text,
    birthday text,
    phone text,
    has_onboarded ${开关},
    experience_improvement_enabled ${开关},
    experience_improvement_updated_at text,
    privacy_policy_version text,
    privacy_policy_agreed_at text,
    sound_enabled integer,
    haptics_enabled integer,
    optional_analytics_enabled integer,
    ai_consent_version text,
    ai_consent_agreed_at text
  ) strict`,
  `create table user_config (
    ${编号},
    user_id text not null unique references user (id) on delete cascade,
    theme text not null default '系统'
  ) strict`,
  `create table system_config (
    ${编号},
    is_initialized ${开关},
    enable_register ${开关},
    enable_get_interface_type ${开关}
  ) strict`,

  `create table vorbel_diet_record (
    ${编号},
    ${属于用户},
    business_date text not null,
    meal text,
    food_name text not null,
    amount_grams real,
    portion real,
    calories real,
    full_calories real,
    calories_per_100g real,
    carbs real,
    protein real,
    fat real,
    carbs_per_100g real,
    protein_per_100g real,
    fat_per_100g real,
    nutrition_known ${开关},
    source text,
    source_id text,
    operation_id text,
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index diet_record_by_user on vorbel_diet_record (user_id, business_date)',
  'create index diet_record_by_operation on vorbel_diet_record (operation_id)',
  `create table vorbel_event (
    ${编号},
    ${属于用户},
    kind text not null,
    business_date text,
    data_json text,
    operation_id text,
    created_at text not null
  ) strict`,
  'create index event_by_user on vorbel_event (user_id)',
  `create table vorbel_file (
    ${编号},
    ${属于用户},
    extension text not null
  ) strict`,
  'create index file_by_user on vorbel_file (user_id)',
  `create table vorbel_meal_photo (
    ${编号},
    ${属于用户},
    business_date text not null,
    meal text not null,
    file_id text not null,
    position integer not null
  ) strict`,
  'create index meal_photo_by_user on vorbel_meal_photo (user_id, business_date, meal)',

  `create table vorbel_asset (
    ${编号},
    ${属于用户},
    position integer not null default 0,
    kind text not null,
    name text not null,
    brand text,
    role text,
    instructions text,
    usage_stage text,
    ingredients_json text,
    image_file_id text,
    status text not null default 'active',
    version real not null default 1,
    created_at text not null,
    updated_at text not null,
    used_up_at text
  ) strict`,
  'create index asset_by_user on vorbel_asset (user_id)',
  `create table vorbel_asset_daily_state (
    asset_id text not null references vorbel_asset (id) on delete cascade,
    business_date text not null,
    used ${开关},
    prohibited ${开关},
    primary key (asset_id, business_date)
  ) strict, without rowid`,

  `create table vorbel_chat_conversation (
    ${编号},
    ${属于用户},
    provider_conversation_id text,
    locale text not null,
    kind text not null default 'normal',
    workflow_status text not null default 'active',
    title text not null,
    business_date text not null,
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index conversation_by_user on vorbel_chat_conversation (user_id)',
  `create table vorbel_chat_message (
    ${编号},
    conversation_id text not null references vorbel_chat_conversation (id) on delete cascade,
    position integer not null,
    role text not null,
    content text not null,
    sent_at text,
    status text,
    request_id text,
    attempt_id text,
    image_id text,
    retry_image_id text,
    retry_content text,
    guide_target text,
    completed_actions_json text,
    created_at text not null default ${现在}
  ) strict`,
  'create index message_by_conversation on vorbel_chat_message (conversation_id, position)',

  `create table vorbel_feedback (
    ${编号},
    ${属于用户},
    content text not null,
    status text not null default 'pending',
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index feedback_by_user on vorbel_feedback (user_id)',
  `create table vorbel_feedback_image (
    feedback_id text not null references vorbel_feedback (id) on delete cascade,
    file_id text not null,
    position integer not null,
    primary key (feedback_id, position)
  ) strict, without rowid`,

  `create table vorbel_menstrual_cycle (
    ${编号},
    ${属于用户},
    start_date text not null,
    end_date text,
    source text,
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index menstrual_cycle_by_user on vorbel_menstrual_cycle (user_id, start_date)',
  `create table vorbel_menstrual_preferences (
    ${用户唯一},
    enabled ${开关},
    cycle_regularity text,
    average_cycle_length real,
    average_period_duration real,
    dysmenorrhea_level text,
    mood_fluctuation_level text,
    period_acne_level text,
    help_preferences_json text,
    updated_at text not null
  ) strict`,

  `create table vorbel_profile (
    ${用户唯一},
    vorbel_name text,
    height_cm real,
    weight_kg real,
    activity_level text,
    bedtime text,
    wake_time text,
    allergies text,
    skin_type text,
    skin_label text,
    skin_scores_json text,
    skin_description text,
    skin_advice_json text,
    skin_result_version text,
    skin_concerns_json text,
    health_concerns_json text,
    onboard_info_done ${开关},
    onboard_skin_done ${开关},
    onboard_menstrual_done ${开关},
    onboard_gear_done ${开关},
    onboarding_gear_decision text,
    onboarding_protocol_decision text,
    onboarding_state_json text,
    profile_version real not null default 0,
    created_at text not null,
    updated_at text not null
  ) strict`,

  `create table vorbel_protocol (
    ${编号},
    ${属于用户},
    version real not null default 1,
    report_id text,
    source text,
    week_start_date text not null,
    generated_at text not null,
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index protocol_by_user on vorbel_protocol (user_id)',
  `create table vorbel_protocol_task (
    ${编号},
    protocol_id text not null references vorbel_protocol (id) on delete cascade,
    source_task_id text not null,
    business_date text not null,
    position integer not null,
    category text not null,
    slot text,
    content text not null,
    is_optional ${开关},
    is_new ${开关},
    linked_asset_id text,
    linked_asset_action text,
    asset_data_changed ${开关},
    voided_at text
  ) strict`,
  'create index task_by_protocol on vorbel_protocol_task (protocol_id, source_task_id)',
  `create table vorbel_protocol_checkin (
    task_id text not null primary key references vorbel_protocol_task (id) on delete cascade,
    completed ${开关},
    value_json text
  ) strict, without rowid`,

  `create table vorbel_weekly_report (
    ${编号},
    ${属于用户},
    week_start_date text not null,
    report_number real not null default 1,
    generation_source text,
    protocol_decision text,
    content_json text,
    created_at text not null,
    updated_at text not null
  ) strict`,
  'create index weekly_report_by_user on vorbel_weekly_report (user_id, week_start_date)',

  `create table vorbel_signup_source (
    ${用户唯一},
    option text not null,
    other_text text,
    language text not null,
    store_country text
  ) strict`,
];

/** 没有密码的管理员：先用“重置管理员密码”设一个，才能用密码登录。 */
async function 放入初始数据(事务: Transaction<数据库表>): Promise<void> {
  // The flags are given explicitly because the two set to 1 would otherwise default to 0. This is
  // a plain insert with a fixed id, so running it twice would fail on the primary key.
  await 事务
    .insertInto('system_config')
    .values({ id: 系统配置ID, is_initialized: 1, enable_register: 1, enable_get_interface_type: 0 })
    .execute();
  // Kept in a variable because the configuration row below must point at the same user.
  const 管理员 = randomUUID();
  // The password column is left out and stays null. The name is unique in the table, so it can
  // belong to one account only.
  await 事务.insertInto('user').values({ id: 管理员, name: 环境变量.DEFAULT_SYSTEM_USER, is_admin: 1 }).execute();
  // The user row has to exist first, because user_id refers to it. The theme is omitted and takes
  // the table's default.
  await 事务.insertInto('user_config').values({ id: randomUUID(), user_id: 管理员 }).execute();
}

/** 已经发布的迁移不再改动：别人的文件里它已经跑过了。新的改动往后面加一项。 */
export const 浏览器迁移列表: readonly 迁移[] = [
  {
    名称: '0001-初始表',
    async 执行(事务) {
      // Statements run one at a time and in list order, so each index finds its table already
      // there.
      for (const 语句 of 初始表) await 事务.executeQuery(CompiledQuery.raw(语句));
      // Seeding needs the tables just created, and shares their transaction, so a failed insert
      // can undo them too.
      await 放入初始数据(事务);
    },
  },
  {
    名称: '0002-文档修订',
    // The three-part key allows one current revision per user, collection and document, so a new
    // revision has to replace the old row. Only the user is a foreign key: deleting the account
    // removes these rows, while deleting a document does not.
    async 执行(事务) {
      await 事务.executeQuery(
        CompiledQuery.raw(`create table vorbel_document_revision (
          ${属于用户},
          collection text not null,
          document_id text not null,
          revision text not null,
          primary key (user_id, collection, document_id)
        ) strict, without rowid`),
      );
    },
  },
  {
    名称: '0003-令牌作废',
    // The trigger fires when an update names one of the three columns, and the condition then
    // demands a real change. Replacing or clearing a stored password counts, and coalesce keeps a
    // cleared value from making the comparison null. Setting a first password does not, since
    // comparing with an old null is never true. Losing admin rights (1 to 0) counts, gaining them
    // does not. A generation of 3 becomes 4 and the kept token is wiped, so an exception must be
    // written after the change. The inner update touches neither of the watched columns, so it
    // does not set the trigger off again.
    async 执行(事务) {
      // 不论谁、从哪里改的，以前的令牌都跟着作废。
      for (const 语句 of [
        'alter table user add column token_generation integer not null default 0',
        'alter table user add column token_kept_iat integer',
        `create trigger revoke_tokens after update of pwd, phone, is_admin on user
        when old.pwd <> coalesce(new.pwd, '') or old.phone <> coalesce(new.phone, '') or old.is_admin > new.is_admin
        begin
          update user set token_generation = old.token_generation + 1, token_kept_iat = null where id = new.id;
        end`,
      ])
        await 事务.executeQuery(CompiledQuery.raw(语句));
    },
  },
  {
    名称: '0004-办过的事',
    // One outcome is stored per user, path, id and thing: inserting the same four again conflicts,
    // while the same id with another thing gets its own row. The index on done_at finds rows by
    // time across all users, which the primary key cannot do because it starts with the user.
    async 执行(事务) {
      for (const 语句 of [
        `create table vorbel_operation (
          ${属于用户},
          path text not null,
          id text not null,
          thing text not null,
          device text,
          number integer,
          outcome_json text not null,
          done_at integer not null,
          primary key (user_id, path, id, thing)
        ) strict, without rowid`,
        'create index operation_by_time on vorbel_operation (done_at)',
      ])
        await 事务.executeQuery(CompiledQuery.raw(语句));
    },
  },
  {
    名称: '0005-收回的和删掉的',
    // Existing users get null in the new column. The update blanks descriptive fields of products
    // already marked deleted when the step runs; later deletions have to clear their own. The name
    // becomes an empty string because its column forbids null. The rows themselves stay, so their
    // daily states are not cascaded away, and the image reference is left as it was.
    async 执行(事务) {
      for (const 语句 of [
        'alter table user add column ai_consent_withdrawn_at text',
        `update vorbel_asset set name = '', brand = null, role = null, instructions = null, ingredients_json = null
        where status = 'deleted'`,
      ])
        await 事务.executeQuery(CompiledQuery.raw(语句));
    },
  },
];
