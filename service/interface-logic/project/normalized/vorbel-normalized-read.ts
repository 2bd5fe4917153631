/*
 * Builds documents out of table rows for one user and one collection at a time. 读取 hands a
 * collection either to the shared single-row reader or to a method of the class, which loads the
 * parent rows, loads the children sorted by position, groups them in memory and maps both to the
 * document shape. The small functions at the end shape one nested part each. Stored times leave as
 * milliseconds and file ids as links.
 */
import { sql } from 'kysely';
import { 业务日期偏移 } from '../../../../web/toolkit/contracts/business-date';
import { 协议时段模式, 协议装备动作模式 } from '../../../../web/toolkit/contracts/plan-document';
import type { 存着的聊天消息 } from '../../../../web/toolkit/contracts/stored/documents';
import type { 读出 } from '../../../model/project/schema';
import { 解析装备在用列 } from '../../../model/project/vorbel-asset-usage';
import { 属性分析转分析视图 } from '../../../model/project/vorbel-prescription/asset-analysis';
import { 解析记录值列 } from '../../../model/project/vorbel-protocol-record';
import { 解码成分列 } from '../asset/vorbel-asset-analysis-codec';
import { 读取用户日历 } from '../vorbel-user-calendar-service';
import type { 查询者 } from './own-rows';
import { 是单行集合, 读取单行集合, type 读取条件 } from './single-row-collections';
import {
  type 业务集合,
  去除空字段,
  文件地址,
  type 文档,
  时间戳,
  type 答全,
  解析对象,
  解析文本列表,
} from './vorbel-normalized-tools';

/** 读取条件只是少读几行，读出的文档仍要照请求再挑、再排。 */
export type 读取选项 = 读取条件 & { 含已用完?: boolean; 会话种类?: string | undefined };

/**
 * Day offsets from the start of a plan's week; their count fixes how many days a protocol document
 * shows.
 */
const 七天 = [0, 1, 2, 3, 4, 5, 6];

/**
 * Items keep their input order inside a group, and groups appear in order of their first item. The
 * callers depend on this: sorting the query by position is enough to have each group sorted.
 */
function 分组<项>(项们: readonly 项[], 取键: (项: 项) => string): Map<string, 项[]> {
  const 组们 = new Map<string, 项[]>();
  for (const 项 of 项们) {
    const 组 = 组们.get(取键(项));
    if (组) 组.push(项);
    else 组们.set(取键(项), [项]);
  }
  return 组们;
}

/** 把行拼成文档。每次都重新拼，什么也不修补。 */
export class Vorbel规范读取 {
  private readonly db: 查询者;

  constructor(db: 查询者) {
    this.db = db;
  }

  /**
   * The options reach only the branches that take them; profiles, meal photos and feedback are
   * read in full whatever is passed.
   */
  async 读取(userId: string, 集合: 业务集合, 选项: 读取选项 = {}): Promise<文档[]> {
    if (是单行集合(集合)) return 读取单行集合(this.db, userId, 集合, 选项);
    switch (集合) {
      case 'user_profiles':
        return this.读取档案(userId);
      case 'user_assets':
        return this.读取装备(userId, 选项.含已用完 === true);
      case 'user_protocols':
        return this.读取协议(userId, 选项);
      case 'user_chat_conversations':
        return this.读取会话(userId, 选项);
      case 'meal_photos':
        return this.读取餐照(userId);
      case 'user_feedback':
        return this.读取反馈(userId);
      // A collection that is neither single-row nor listed above yields an empty list, not an
      // error.
      default:
        return [];
    }
  }

  async 读取档案(userId: string): Promise<文档[]> {
    // A missing user row is an error, while a user without a profile row simply has no profile
    // document.
    const 用户 = await this.db.selectFrom('user').selectAll().where('id', '=', userId).executeTakeFirstOrThrow();
    const 档案 = await this.db
      .selectFrom('vorbel_profile')
      .selectAll()
      .where('user_id', '=', userId)
      .executeTakeFirst();
    if (!档案) return [];
    const 偏好 = await this.db
      .selectFrom('vorbel_menstrual_preferences')
      .selectAll()
      .where('user_id', '=', userId)
      .executeTakeFirst();
    // Combines the user row, the profile row and the optional menstrual preferences. The two
    // members set to null are there to satisfy the type, which demands an answer for each contract
    // member; 去除空字段 then drops them along with other nulls. It works on one level only, so
    // onboardingDecisions needs its own call.
    return [
      去除空字段({
        _id: userId,
        userId,
        nickname: 用户.nickname,
        avatarUrl: 用户.avatar_url,
        gender: 用户.gender,
        birthday: 用户.birthday,
        phone: 去除区号(用户.phone),
        height: 档案.height_cm,
        weight: 档案.weight_kg,
        activityLevel: 档案.activity_level,
        bedtime: 档案.bedtime,
        wakeTime: 档案.wake_time,
        allergies: 档案.allergies,
        baumannType: 档案.skin_type,
        baumannLabel: 档案.skin_label,
        baumannScores: 档案.skin_scores_json === null ? null : 解析对象(档案.skin_scores_json),
        baumannDescription: 档案.skin_description,
        baumannAdvice: 解析文本列表(档案.skin_advice_json),
        baumannResultVersion: 档案.skin_result_version,
        skinConcerns: 解析文本列表(档案.skin_concerns_json),
        healthConcerns: 解析文本列表(档案.health_concerns_json),
        profileVersion: 档案.profile_version,
        profileDataChangedAt: null,
        fieldUpdatedAt: null,
        onboardTasks: {
          info: 档案.onboard_info_done === 1,
          skinTest: 档案.onboard_skin_done === 1,
          menstrual: 档案.onboard_menstrual_done === 1,
          gear: 档案.onboard_gear_done === 1,
        },
        onboardingDecisions: 去除空字段({
          gear: 档案.onboarding_gear_decision,
          protocol: 档案.onboarding_protocol_decision,
        }),
        onboardingStages: 解析对象(档案.onboarding_state_json),
        vorbelName: 档案.vorbel_name,
        menstrual: 偏好 ? 拼经期偏好(偏好) : null,
        createdAt: 时间戳(档案.created_at),
        updatedAt: 时间戳(档案.updated_at),
      } satisfies 答全<'user_profiles'>),
    ];
  }

  async 读取装备(userId: string, includeUsedUp: boolean): Promise<文档[]> {
    let 查询 = this.db.selectFrom('vorbel_asset').selectAll().where('user_id', '=', userId).orderBy('position');
    // Filtering here means a user whose assets are all used up gets no document at all, unless the
    // caller asked to include them.
    if (!includeUsedUp) 查询 = 查询.where('status', '!=', 'used_up');
    const 行们 = await 查询.execute();
    if (行们.length === 0) return [];
    // Today is the business date of the user's own calendar, not the server's, so the daily flags
    // below follow the user's day.
    const { businessDate } = await 读取用户日历(this.db, userId);
    const 状态们 = await this.db
      .selectFrom('vorbel_asset_daily_state')
      .innerJoin('vorbel_asset', 'vorbel_asset.id', 'asset_id')
      .select(['asset_id', 'used', 'prohibited'])
      .where('user_id', '=', userId)
      .where('vorbel_asset_daily_state.business_date', '=', businessDate)
      .execute();
    // An asset with no state row for today is absent from this map and reads as neither used nor
    // prohibited.
    const 今日 = new Map(状态们.map((状态) => [状态.asset_id, 状态]));
    const 取链接 = await this.读取文件链接(userId);
    // Optional members are spread in only when they have a value, so they are absent instead of
    // null, while missing brand, role and instructions become empty text. Passing the analysis
    // through JSON text strips undefined members and leaves plain JSON data.
    const assets = 行们.map((行): 文档 => {
      const { ingredients, analysis } = 解码成分列(行.ingredients_json, 行.name, 行.brand);
      const usage = 解析装备在用列(行.usage_stage);
      const imageUrl = 取链接(行.image_file_id);
      return {
        id: 行.id,
        type: 行.kind,
        name: 行.name,
        brand: 行.brand ?? '',
        role: 行.role ?? '',
        instructions: 行.instructions ?? '',
        ...(usage && { usage }),
        ingredients,
        ...(analysis && { analysis: JSON.parse(JSON.stringify(属性分析转分析视图(analysis))) }),
        ...(imageUrl !== undefined && { imageUrl }),
        usedToday: 今日.get(行.id)?.used === 1,
        prohibitedToday: 今日.get(行.id)?.prohibited === 1,
        status: 行.status,
        version: 行.version,
        createdAt: 时间戳(行.created_at),
        ...(行.used_up_at !== null && { usedUpAt: 时间戳(行.used_up_at) }),
        updatedAt: 时间戳(行.updated_at),
      };
    });
    // However many assets there are, they form one document whose id is the user's id.
    return [{ _id: userId, userId, assets }];
  }

  async 读取协议(userId: string, { 编号, 最前 }: 读取条件 = {}): Promise<文档[]> {
    // Kysely builders are immutable, so each condition has to be assigned back; dropping the
    // assignment would silently drop the condition.
    let 协议查询 = this.db.selectFrom('vorbel_protocol').where('user_id', '=', userId);
    if (编号 !== undefined) 协议查询 = 协议查询.where('id', '=', 编号);
    // The limit applies only when the requested order is one this query can produce; with another
    // field all matching rows are returned. The rowid settles ties, so both runs of this query
    // pick the same protocols.
    if (最前?.field === 'generatedAt') {
      协议查询 = 协议查询.orderBy('generated_at', 最前.direction).orderBy(sql`rowid`).limit(最前.份数);
    }
    // The protocol query serves as a subquery here and is run again below, which keeps tasks and
    // protocols to the same selection. The left join keeps tasks without a check-in and gives them
    // a null completed.
    const 任务查询 = this.db
      .selectFrom('vorbel_protocol_task as 任务')
      .leftJoin('vorbel_protocol_checkin as 打卡', '打卡.task_id', '任务.id')
      .selectAll('任务')
      .select(['打卡.completed', '打卡.value_json'])
      .where('任务.protocol_id', 'in', 协议查询.select('id'))
      .where('任务.voided_at', 'is', null)
      .orderBy('任务.position');
    // One key holds protocol and date, so several protocols covering the same dates do not mix
    // their tasks.
    const 任务们 = 分组(
      await 任务查询.execute(),
      ({ protocol_id, business_date }) => `${protocol_id} ${business_date}`,
    );
    return (await 协议查询.selectAll().execute()).map((协议) => {
      // The seven dates come from the start date, not from the tasks found, so a day without tasks
      // still takes its place as an empty list and later days keep their index.
      const 日期们 = 七天.map((天) => 业务日期偏移(协议.week_start_date, 天));
      const 各天 = 日期们.map((日期) => 任务们.get(`${协议.id} ${日期}`) ?? []);
      const generatedAt = 时间戳(协议.generated_at);
      // The source is given under both names the writing side accepts. completedMap is keyed by
      // date and then by source task id, the form 读取打卡 tries first, so marks survive reading a
      // document and sending it back.
      return {
        _id: 协议.id,
        userId,
        version: 协议.version,
        reportId: 协议.report_id,
        source: 协议.source,
        generationSource: 协议.source,
        generatedAt,
        createdAt: 时间戳(协议.created_at),
        updatedAt: 时间戳(协议.updated_at),
        weeklyProtocol: {
          startDate: 协议.week_start_date,
          generatedAt,
          days: 各天.map((当天) => 当天.map(拼任务)),
          completedMap: Object.fromEntries(日期们.map((日期, 天) => [日期, 拼打卡(各天[天] ?? [])])),
        },
      };
    });
  }

  async 读取会话(userId: string, { 编号, 日期, 会话种类, 最前 }: 读取选项 = {}): Promise<文档[]> {
    let 会话查询 = this.db.selectFrom('vorbel_chat_conversation').where('user_id', '=', userId);
    if (编号 !== undefined) 会话查询 = 会话查询.where('id', '=', 编号);
    if (日期 !== undefined) 会话查询 = 会话查询.where('business_date', '=', 日期);
    // sql.ref leaves the column untyped, which lets an arbitrary string be compared with it; an
    // unknown kind just matches nothing.
    if (会话种类 !== undefined) 会话查询 = 会话查询.where(sql.ref('kind'), '=', 会话种类);
    // Works as in 读取协议: limited only for this sort field, with rowid as the tie-break so that the
    // message subquery and the conversation query agree.
    if (最前?.field === 'updatedAt') {
      会话查询 = 会话查询.orderBy('updated_at', 最前.direction).orderBy(sql`rowid`).limit(最前.份数);
    }
    const 消息查询 = this.db
      .selectFrom('vorbel_chat_message')
      .selectAll()
      .where('conversation_id', 'in', 会话查询.select('id'))
      .orderBy('position');
    const 取链接 = await this.读取文件链接(userId);
    const 消息们 = 分组(await 消息查询.execute(), ({ conversation_id }) => conversation_id);
    return (await 会话查询.selectAll().execute()).map((会话) => {
      // A conversation without messages gets an empty list, and messageCount is taken from this
      // list, so the two cannot disagree.
      const messages = (消息们.get(会话.id) ?? []).map((消息) => 拼消息(消息, 取链接));
      return {
        _id: 会话.id,
        userId,
        type: 'text',
        conversationKind: 会话.kind,
        workflowStatus: 会话.workflow_status,
        accountKey: userId,
        conversationId: 会话.provider_conversation_id ?? '',
        locale: 会话.locale,
        title: 会话.title,
        businessDate: 会话.business_date,
        messageCount: messages.length,
        messages,
        createdAt: 时间戳(会话.created_at),
        updatedAt: 时间戳(会话.updated_at),
      } satisfies 答全<'user_chat_conversations'>;
    });
  }

  async 读取餐照(userId: string): Promise<文档[]> {
    const 行们 = await this.db
      .selectFrom('vorbel_meal_photo')
      .selectAll()
      .where('user_id', '=', userId)
      .orderBy('position')
      .execute();
    const 取链接 = await this.读取文件链接(userId);
    // Rows arrive sorted by position across all meals, and grouping preserves that order inside
    // each meal. The group key doubles as the document id.
    const 各餐 = 分组(行们, ({ business_date, meal }) => 餐照编号(userId, business_date, meal));
    // 分组 never makes an empty group, so the empty-text fallbacks only satisfy the index type.
    // Photos whose file has no link are left out.
    return [...各餐].map(([_id, 照片们]) => ({
      _id,
      userId,
      date: 照片们[0]?.business_date ?? '',
      meal: 照片们[0]?.meal ?? '',
      photos: 照片们.map(({ file_id }) => 取链接(file_id)).filter((链接) => 链接 !== undefined),
    }));
  }

  async 读取反馈(userId: string): Promise<文档[]> {
    const 反馈们 = await this.db.selectFrom('vorbel_feedback').selectAll().where('user_id', '=', userId).execute();
    // Image rows carry no user, so ownership is reached through the feedback row. The inner join
    // on files drops an image whose file row is gone.
    const 图片们 = await this.db
      .selectFrom('vorbel_feedback_image as 图片')
      .innerJoin('vorbel_feedback as 反馈', '反馈.id', '图片.feedback_id')
      .innerJoin('vorbel_file as 文件', '文件.id', '图片.file_id')
      .select(['图片.feedback_id', '文件.id', '文件.extension'])
      .where('反馈.user_id', '=', userId)
      .orderBy('图片.position')
      .execute();
    const 各条 = 分组(图片们, ({ feedback_id }) => feedback_id);
    return 反馈们.map(
      (反馈) =>
        ({
          _id: 反馈.id,
          userId,
          content: 反馈.content,
          status: 反馈.status,
          images: (各条.get(反馈.id) ?? []).map(({ id, extension }) => 文件地址(id, extension) ?? ''),
          createdAt: 时间戳(反馈.created_at),
          updatedAt: 时间戳(反馈.updated_at),
        }) satisfies 答全<'user_feedback'>,
    );
  }

  /** 只给用户自己的文件造链接。 */
  private async 读取文件链接(userId: string): Promise<(编号: string | null) => string | undefined> {
    // Loads the user's files once and returns a lookup that needs no further query, so rows can be
    // mapped synchronously. An id that is null, deleted or owned by someone else gives undefined.
    const 文件们 = await this.db
      .selectFrom('vorbel_file')
      .select(['id', 'extension'])
      .where('user_id', '=', userId)
      .execute();
    const 扩展名们 = new Map(文件们.map(({ id, extension }) => [id, extension]));
    return (编号) => 文件地址(编号, 编号 === null ? null : 扩展名们.get(编号));
  }
}

/**
 * For user u, the 12th and lunch, the parts are joined by colons in that order. The id therefore
 * changes when photos are filed under another date.
 */
export const 餐照编号 = (userId: string, 日期: string, 餐次: string): string => `${userId}:${日期}:${餐次}`;

/** 页面只认识不带区号的国内号码。 */
export const 去除区号 = (号码: string | null): string | null => 号码?.replace(/^\+86/, '') ?? null;

/**
 * Nulls inside this object stay, because the profile's 去除空字段 looks only at its own level.
 */
const 拼经期偏好 = (偏好: 读出<'vorbel_menstrual_preferences'>): 文档 => ({
  enabled: 偏好.enabled === 1,
  cycleRegularity: 偏好.cycle_regularity,
  averageCycleLength: 偏好.average_cycle_length,
  averagePeriodDuration: 偏好.average_period_duration,
  dysmenorrheaLevel: 偏好.dysmenorrhea_level,
  moodFluctuationLevel: 偏好.mood_fluctuation_level,
  periodAcneLevel: 偏好.period_acne_level,
  helpPreferences: 解析文本列表(偏好.help_preferences_json),
});

/**
 * completed has three states: 1 is done, 0 is explicitly not done, and null means there is no
 * check-in row.
 */
type 带打卡任务 = 读出<'vorbel_protocol_task'> & { completed: 0 | 1 | null; value_json: string | null };

/**
 * Here 0 and null both become false; the difference survives only in completedMap, built by 拼打卡.
 * False flags and empty text pass through 去除空字段, which drops just null and undefined.
 */
const 拼任务 = (任务: 带打卡任务): 文档 =>
  去除空字段({
    id: 任务.source_task_id,
    category: 任务.category,
    slot: 协议时段模式.nullable().parse(任务.slot),
    content: 任务.content,
    optional: 任务.is_optional === 1,
    isNew: 任务.is_new === 1,
    completed: 任务.completed === 1,
    value: 解析记录值列(任务.value_json),
    linkedAssetId: 任务.linked_asset_id,
    linkedAssetAction: 协议装备动作模式.nullable().parse(任务.linked_asset_action),
    assetDataChanged: 任务.asset_data_changed === 1,
  });

/** 没有打卡行的任务不在其中。 */
const 拼打卡 = (任务们: readonly 带打卡任务[]): 文档 =>
  Object.fromEntries(
    任务们
      .filter(({ completed }) => completed !== null)
      .map(({ source_task_id, completed }) => [source_task_id, completed === 1]),
  );

/**
 * Empty text is stored as null by the writing side and turned back into empty text here. A message
 * without a send time falls back to its creation time, and the satisfies clause makes a new
 * contract member fail to compile until it is answered here.
 */
const 拼消息 = (消息: 读出<'vorbel_chat_message'>, 取链接: (编号: string | null) => string | undefined): 文档 =>
  去除空字段({
    role: 消息.role,
    content: 消息.content,
    timestamp: 时间戳(消息.sent_at ?? 消息.created_at),
    status: 消息.status ?? 'complete',
    requestId: 消息.request_id ?? '',
    attemptId: 消息.attempt_id ?? '',
    retryContent: 消息.retry_content ?? '',
    completedActions: 解析文本列表(消息.completed_actions_json),
    guideCard: 消息.guide_target,
    imageId: 消息.image_id,
    imageUrl: 取链接(消息.image_id),
    retryImageId: 消息.retry_image_id,
  } satisfies Record<keyof 存着的聊天消息, unknown>);
