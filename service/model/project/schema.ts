/*
 * Describes the database to Kysely so that queries are checked at compile time. Each interface
 * gives the columns of one table, the map near the end ties them to the real table names, and the
 * last three types derive the shapes for reading, inserting and updating from that map. These
 * types have no effect at run time, so a column changed here also needs a matching migration.
 */
import type { Generated, Insertable, Selectable, Updateable } from 'kysely';

/*
 * 列的约定：行号是文本（UUID），开关是 0 或 1，名字以 _json 结尾的列放 JSON 文本，
 * 以 _at 结尾的是 UTC 时间文本，以 _date 结尾的是业务日期（YYYY-MM-DD）。
 * Generated 表示建行时可以不给，由表的默认值补上。
 */

type 开关 = 0 | 1;
/**
 * Reads back as 0 or 1 and may be left out when inserting. Booleans do not fit this type, so
 * callers convert them first.
 */
type 默认开关 = Generated<开关>;
/**
 * Kysely makes nullable columns optional on insert, and a column left out is stored as null here.
 */
type 文本 = string | null;
type 数值 = number | null;

export interface 用户表 {
  id: string;
  name: 文本;
  pwd: 文本;
  is_admin: 默认开关;
  time_zone: Generated<string>;
  nickname: 文本;
  avatar_url: 文本;
  gender: 文本;
  birthday: 文本;
  phone: 文本;
  has_onboarded: 默认开关;
  experience_improvement_enabled: 默认开关;
  experience_improvement_updated_at: 文本;
  privacy_policy_version: 文本;
  privacy_policy_agreed_at: 文本;
  /**
   * Null is a third state beside 0 and 1: these three columns have no default, so a new user holds
   * no choice yet.
   */
  sound_enabled: 开关 | null;
  haptics_enabled: 开关 | null;
  optional_analytics_enabled: 开关 | null;
  ai_consent_version: 文本;
  ai_consent_agreed_at: 文本;
  ai_consent_withdrawn_at: 文本;
  /** 密码、手机号换过或管理员撤过几次：以前签发的令牌都不算数了。由触发器加。 */
  token_generation: Generated<number>;
  /** 作废时例外留下的那个令牌的签发时间。 */
  token_kept_iat: 数值;
}

export interface 用户配置表 {
  id: string;
  /**
   * Unique in the table, so a user has at most one configuration row although id is the key.
   */
  user_id: string;
  theme: Generated<string>;
}

export interface 系统配置表 {
  id: string;
  /**
   * The table has defaults for these flags, but the type still requires all three on insert.
   */
  is_initialized: 开关;
  enable_register: 开关;
  enable_get_interface_type: 开关;
}

export interface 饮食记录表 {
  id: string;
  user_id: string;
  business_date: string;
  meal: 文本;
  food_name: string;
  amount_grams: 数值;
  portion: 数值;
  calories: 数值;
  full_calories: 数值;
  calories_per_100g: 数值;
  carbs: 数值;
  protein: 数值;
  fat: 数值;
  carbs_per_100g: 数值;
  protein_per_100g: 数值;
  fat_per_100g: 数值;
  nutrition_known: 默认开关;
  source: 文本;
  source_id: 文本;
  /**
   * Indexed without being unique, so several records can carry the same operation id.
   */
  operation_id: 文本;
  created_at: string;
  updated_at: string;
}

export interface 事件表 {
  id: string;
  user_id: string;
  kind: string;
  business_date: 文本;
  data_json: 文本;
  operation_id: 文本;
  created_at: string;
}

export interface 餐照表 {
  id: string;
  user_id: string;
  business_date: string;
  meal: string;
  file_id: string;
  /**
   * The table does not force positions to differ within a meal, so equal values are possible.
   */
  position: number;
}

export interface 文件表 {
  id: string;
  user_id: string;
  extension: string;
}

export interface 装备表 {
  id: string;
  user_id: string;
  /** 页面排的次序。 */
  position: Generated<number>;
  kind: string;
  name: string;
  brand: 文本;
  role: 文本;
  instructions: 文本;
  usage_stage: 文本;
  ingredients_json: 文本;
  image_file_id: 文本;
  status: Generated<string>;
  version: Generated<number>;
  created_at: string;
  updated_at: string;
  used_up_at: 文本;
}

/** 每件产品每个业务日期一行。 */
export interface 装备当日状态表 {
  asset_id: string;
  business_date: string;
  used: 默认开关;
  prohibited: 默认开关;
}

export interface 会话表 {
  id: string;
  user_id: string;
  provider_conversation_id: 文本;
  locale: string;
  kind: Generated<string>;
  workflow_status: Generated<string>;
  title: string;
  business_date: string;
  created_at: string;
  updated_at: string;
}

export interface 消息表 {
  id: string;
  /**
   * A message has no user_id of its own; its owner is found through the conversation. Deleting a
   * user removes the conversations and, through them, the messages.
   */
  conversation_id: string;
  position: number;
  role: string;
  content: string;
  sent_at: 文本;
  status: 文本;
  request_id: 文本;
  attempt_id: 文本;
  image_id: 文本;
  retry_image_id: 文本;
  retry_content: 文本;
  guide_target: 文本;
  /** 已经做过的恢复动作：丢了它，同一个动作就能再做一次。 */
  completed_actions_json: 文本;
  created_at: Generated<string>;
}

export interface 反馈表 {
  id: string;
  user_id: string;
  content: string;
  status: Generated<string>;
  created_at: string;
  updated_at: string;
}

export interface 反馈图片表 {
  feedback_id: string;
  file_id: string;
  /**
   * Part of the primary key together with feedback_id, so two images of one feedback cannot share
   * a position.
   */
  position: number;
}

export interface 经期表 {
  id: string;
  user_id: string;
  start_date: string;
  end_date: 文本;
  source: 文本;
  created_at: string;
  updated_at: string;
}

/** 每个用户一行，以 user_id 为键。 */
export interface 档案表 {
  user_id: string;
  vorbel_name: 文本;
  height_cm: 数值;
  weight_kg: 数值;
  activity_level: 文本;
  bedtime: 文本;
  wake_time: 文本;
  allergies: 文本;
  skin_type: 文本;
  skin_label: 文本;
  skin_scores_json: 文本;
  skin_description: 文本;
  skin_advice_json: 文本;
  skin_result_version: 文本;
  skin_concerns_json: 文本;
  health_concerns_json: 文本;
  onboard_info_done: 默认开关;
  onboard_skin_done: 默认开关;
  onboard_menstrual_done: 默认开关;
  onboard_gear_done: 默认开关;
  onboarding_gear_decision: 文本;
  onboarding_protocol_decision: 文本;
  onboarding_state_json: 文本;
  /**
   * Starts at 0, whereas the version of a product or a protocol starts at 1.
   */
  profile_version: Generated<number>;
  created_at: string;
  updated_at: string;
}

/** 每个用户一行，以 user_id 为键。 */
export interface 经期偏好表 {
  user_id: string;
  enabled: 默认开关;
  cycle_regularity: 文本;
  average_cycle_length: 数值;
  average_period_duration: 数值;
  dysmenorrhea_level: 文本;
  mood_fluctuation_level: 文本;
  period_acne_level: 文本;
  help_preferences_json: 文本;
  updated_at: string;
}

export interface 协议表 {
  id: string;
  user_id: string;
  version: Generated<number>;
  report_id: 文本;
  source: 文本;
  week_start_date: string;
  generated_at: string;
  created_at: string;
  updated_at: string;
}

export interface 协议任务表 {
  id: string;
  /**
   * The only link to the owner, so a query for one user's tasks must join the protocol.
   */
  protocol_id: string;
  /**
   * Not unique within a protocol, so a lookup by this id may return several rows.
   */
  source_task_id: string;
  business_date: string;
  position: number;
  category: string;
  slot: 文本;
  content: string;
  is_optional: 默认开关;
  is_new: 默认开关;
  linked_asset_id: 文本;
  linked_asset_action: 文本;
  asset_data_changed: 默认开关;
  voided_at: 文本;
}

/** 每个任务至多一行，以 task_id 为键。 */
export interface 协议打卡表 {
  task_id: string;
  completed: 默认开关;
  value_json: 文本;
}

export interface 周报表 {
  id: string;
  user_id: string;
  week_start_date: string;
  /**
   * The default is a constant 1, not a counter, so the writer has to supply 2 and onwards.
   */
  report_number: Generated<number>;
  generation_source: 文本;
  protocol_decision: 文本;
  content_json: 文本;
  created_at: string;
  updated_at: string;
}

/** 以前三列为键；没有行的文档，是有这张表以后还没写过的。 */
export interface 文档修订表 {
  user_id: string;
  collection: string;
  document_id: string;
  revision: string;
}

/** 带着编号来的请求和它的结局，以前四列为键。`thing` 是改的哪一样，不分先后的是空的。 */
export interface 办过的事表 {
  user_id: string;
  path: string;
  id: string;
  thing: string;
  device: 文本;
  number: 数值;
  outcome_json: string;
  /**
   * Stored as an integer, unlike the text times in the other tables, so the two cannot be compared
   * directly.
   */
  done_at: number;
}

/** 每个用户至多一行，以 user_id 为键：第一次的回答算数。 */
export interface 来源答案表 {
  user_id: string;
  option: string;
  other_text: 文本;
  language: string;
  store_country: 文本;
}

/**
 * The keys must match the table names in the SQL exactly. A new table needs an entry here before
 * typed queries can reach it.
 */
export interface 数据库表 {
  user: 用户表;
  user_config: 用户配置表;
  system_config: 系统配置表;
  vorbel_diet_record: 饮食记录表;
  vorbel_event: 事件表;
  vorbel_meal_photo: 餐照表;
  vorbel_file: 文件表;
  vorbel_asset: 装备表;
  vorbel_asset_daily_state: 装备当日状态表;
  vorbel_chat_conversation: 会话表;
  vorbel_chat_message: 消息表;
  vorbel_feedback: 反馈表;
  vorbel_feedback_image: 反馈图片表;
  vorbel_menstrual_cycle: 经期表;
  vorbel_profile: 档案表;
  vorbel_menstrual_preferences: 经期偏好表;
  vorbel_protocol: 协议表;
  vorbel_protocol_task: 协议任务表;
  vorbel_protocol_checkin: 协议打卡表;
  vorbel_weekly_report: 周报表;
  vorbel_document_revision: 文档修订表;
  vorbel_operation: 办过的事表;
  vorbel_signup_source: 来源答案表;
}

/** `读出<'vorbel_asset'>` 是查询给出的一行，`写入`和`修改`是建行和改行时要给的值。 */
export type 读出<表 extends keyof 数据库表> = Selectable<数据库表[表]>;
/**
 * For vorbel_feedback this requires id, user_id, content, created_at and updated_at; status may be
 * omitted and becomes 'pending'.
 */
export type 写入<表 extends keyof 数据库表> = Insertable<数据库表[表]>;
/**
 * Every column is optional here, so the type does not stop an update from changing an id or
 * user_id.
 */
export type 修改<表 extends keyof 数据库表> = Updateable<数据库表[表]>;
