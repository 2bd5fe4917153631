/*
 * Turns one user's client document into table rows, or removes those rows, through the query
 * handle given to the constructor. 保存 and 删除 branch on the collection: single-row collections,
 * meal photos, protocols, chats and feedback are written by imported helpers, while the profile
 * and the product list are written here. A product save reads the stored rows first, because 拼装备行
 * needs the old row to decide whether its analysis can be carried over. After that it deletes,
 * writes and refreshes today's flags in that order. A profile save checks ranges before its first
 * update and merges the onboarding state inside the upsert.
 */
import { sql } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import type { 装备 } from '../../../../web/toolkit/contracts/api/products';
import { 昵称最多字数 } from '../../../../web/toolkit/contracts/api/profile';
import { type JSON值, 是记录 } from '../../../../web/toolkit/contracts/envelope';
import { 可存标识模式 } from '../../../../web/toolkit/contracts/storable-id';
import { 列表上限 } from '../../../../web/toolkit/contracts/stored/list-limits';
import { 身体数值可用 } from '../../../../web/toolkit/contracts/stored/profile';
import type { 写入 } from '../../../model/project/schema';
import { 装备在用状态Schema } from '../../../model/project/vorbel-asset-usage';
import { 装备内容指纹 } from '../../../model/project/vorbel-prescription/asset-analysis';
import { 缺分析属性 } from '../../../model/project/vorbel-prescription/attribute-analysis-rule';
import { type 属性分析, 属性分析Schema } from '../../../model/project/vorbel-prescription/attribute-card';
import { 编码成分列, 解码成分列 } from '../asset/vorbel-asset-analysis-codec';
import { 读取用户日历 } from '../vorbel-user-calendar-service';
import { 写入自己的行, 按名查表, 换成新值, type 有主表, type 查询者 } from './own-rows';
import { 保存单行集合, 单行集合表, 是单行集合 } from './single-row-collections';
import { 保存会话, 保存协议, 保存反馈, 保存餐照, 确认用户文件 } from './vorbel-normalized-detail-write';
import { Vorbel规范读取, 餐照编号 } from './vorbel-normalized-read';
import {
  type 业务集合,
  去除字段,
  子对象,
  字符串,
  字符串数组,
  对象数组,
  布尔,
  开关,
  必填字符串,
  数字,
  文件编号,
  type 文档,
  时间文本,
  type 有成员,
  查列表长度,
  type 送来的,
} from './vorbel-normalized-tools';

/** 一份文档一个编号的集合，编号就是这张表的行号。 */
const 编号所属表 = {
  diet_records: 单行集合表.diet_records.表,
  events: 单行集合表.events.表,
  user_chat_conversations: 'vorbel_chat_conversation',
  user_feedback: 'vorbel_feedback',
  user_menstrual_cycles: 单行集合表.user_menstrual_cycles.表,
  user_protocols: 'vorbel_protocol',
  user_weekly_reports: 单行集合表.user_weekly_reports.表,
} as const satisfies Partial<Record<业务集合, 有主表>>;

const 名字最多字数 = 12;
const 短文本 = 500;

/**
 * Spreading the string splits it by code point, so an emoji stored as two UTF-16 units counts once
 * and is not cut in half. Trimming comes before the cut: 14 letters with spaces around them become
 * the first 12 letters. Null, empty and blank names all end as null.
 */
export const 整理绒豆名字 = (名字: string | null): string | null =>
  [...(名字?.trim() ?? '')].slice(0, 名字最多字数).join('') || null;

/** 把文档写成行，或删掉它的行。要在事务里用：中途失败，什么也不该留下。 */
export class Vorbel规范写入 {
  private readonly db: 查询者;

  constructor(db: 查询者) {
    this.db = db;
  }

  /** 给出文档实际的编号：有的集合由用户、日期和餐次决定，不听页面的。 */
  async 保存(userId: string, 集合: 业务集合, documentId: string, 文档: 文档): Promise<string> {
    // Single-row collections leave here and keep the caller's id; the switch below has no case for
    // them.
    if (是单行集合(集合)) {
      await 保存单行集合(this.db, userId, 集合, documentId, 文档);
      return documentId;
    }
    switch (集合) {
      case 'user_profiles':
        await this.保存档案(userId, 文档);
        // There is one profile per user, so the id given back is the user's and documentId is
        // ignored. The product list works the same way.
        return userId;
      case 'user_assets':
        await this.保存装备(userId, 文档);
        return userId;
      case 'meal_photos':
        // The id is built from the value 保存餐照 returns, not from the document's own date field, so
        // it names the row that was really written.
        return 餐照编号(userId, await 保存餐照(this.db, userId, 文档), 必填字符串(文档, 'meal'));
      case 'user_protocols':
        await 保存协议(this.db, userId, documentId, 文档);
        return documentId;
      case 'user_chat_conversations':
        await 保存会话(this.db, userId, documentId, 文档);
        return documentId;
      case 'user_feedback':
        await 保存反馈(this.db, userId, documentId, 文档);
        return documentId;
    }
  }

  /**
   * Each delete also filters on user_id, so an id belonging to another user matches nothing.
   * Deleting something that does not exist ends quietly, without an error.
   */
  async 删除(userId: string, 集合: 业务集合, documentId: string): Promise<void> {
    switch (集合) {
      case 'user_profiles':
        await this.db.deleteFrom('vorbel_profile').where('user_id', '=', userId).execute();
        return;
      case 'user_assets':
        await this.db.deleteFrom('vorbel_asset').where('user_id', '=', userId).execute();
        return;
      case 'meal_photos': {
        // The delete goes by date and meal, so the id is first turned back into those two by
        // finding it among the user's own meal photos.
        const 文档 = (await new Vorbel规范读取(this.db).读取餐照(userId)).find(({ _id }) => _id === documentId);
        if (!文档) return;
        await this.db
          .deleteFrom('vorbel_meal_photo')
          .where('user_id', '=', userId)
          .where('business_date', '=', 字符串(文档, 'date') ?? '')
          .where('meal', '=', 字符串(文档, 'meal') ?? '')
          .execute();
        return;
      }
      default:
        await 按名查表(this.db)
          .deleteFrom(编号所属表[集合])
          .where('id', '=', documentId)
          .where('user_id', '=', userId)
          .execute();
    }
  }

  /**
   * The document is spread over three tables: nickname, avatar, gender and birthday go to `user`,
   * the menstrual preferences to their own table, and the rest to `vorbel_profile`. Apart from
   * vorbelName and the onboarding state, the columns are rewritten on each save, whatever the
   * document holds.
   */
  async 保存档案(userId: string, 文档: 送来的<'user_profiles'>): Promise<void> {
    const 现在 = new Date().toISOString();
    const nickname = 字符串(文档, 'nickname');
    const [height_cm, weight_kg] = [数字(文档, 'height'), 数字(文档, 'weight')];
    // Spreading `false` or `null` adds no key, so the object holds just the values that are out of
    // range; with a fitting nickname and a bad height it is `{ height_cm }`. This must come before
    // the update of `user`: afterwards the stored nickname would equal the new one and the
    // comparison would let it through.
    await this.拒绝越界(userId, {
      ...((nickname?.length ?? 0) > 昵称最多字数 && { nickname }),
      ...(height_cm !== null && !身体数值可用('height', height_cm) && { height_cm }),
      ...(weight_kg !== null && !身体数值可用('weight', weight_kg) && { weight_kg }),
    });
    await this.db
      .updateTable('user')
      .set({
        nickname,
        avatar_url: 字符串(文档, 'avatarUrl', 短文本),
        gender: 字符串(文档, 'gender', 短文本),
        birthday: 字符串(文档, 'birthday', 短文本),
      })
      .where('id', '=', userId)
      .execute();

    const 已完成 = 子对象(文档, 'onboardTasks');
    const 决定 = 子对象(文档, 'onboardingDecisions');
    const 值 = {
      user_id: userId,
      // 没给名字就不动存着的；给了空的才清掉。
      ...(文档.vorbelName !== undefined && { vorbel_name: 整理绒豆名字(字符串(文档, 'vorbelName')) }),
      height_cm,
      weight_kg,
      activity_level: 字符串(文档, 'activityLevel', 短文本),
      bedtime: 字符串(文档, 'bedtime', 短文本),
      wake_time: 字符串(文档, 'wakeTime', 短文本),
      allergies: 字符串(文档, 'allergies'),
      skin_type: 字符串(文档, 'baumannType'),
      skin_label: 字符串(文档, 'baumannLabel'),
      skin_scores_json: 有值时(文档, 'baumannScores', 子对象),
      skin_description: 字符串(文档, 'baumannDescription'),
      skin_advice_json: 有值时(文档, 'baumannAdvice', 文本列表),
      skin_result_version: 字符串(文档, 'baumannResultVersion'),
      skin_concerns_json: 有值时(文档, 'skinConcerns', 文本列表),
      health_concerns_json: 有值时(文档, 'healthConcerns', 文本列表),
      onboard_info_done: 开关(已完成.info),
      onboard_skin_done: 开关(已完成.skinTest),
      onboard_menstrual_done: 开关(已完成.menstrual),
      onboard_gear_done: 开关(已完成.gear),
      onboarding_gear_decision: 只要文本(决定.gear),
      onboarding_protocol_decision: 只要文本(决定.protocol),
      onboarding_state_json:
        文档.onboardingStages === undefined
          ? null
          : JSON.stringify(去除字段(子对象(文档, 'onboardingStages'), ['tutorialsSeen', 'seenSets'])),
      profile_version: 数字(文档, 'profileVersion') ?? 0,
      updated_at: 现在,
    };
    // The update list is taken from the keys of 值, so when vorbelName was not sent its column is
    // absent here too and the stored name survives. user_id is the conflict key, and the
    // onboarding state gets its own merge expression. created_at is added for the insert alone, so
    // later saves keep the first one.
    const 改写列 = Object.keys(值).filter((列) => !['user_id', 'onboarding_state_json'].includes(列));
    await this.db
      .insertInto('vorbel_profile')
      .values({ ...值, created_at: 时间文本(文档.createdAt) })
      .onConflict((冲突) =>
        冲突.column('user_id').doUpdateSet({ ...换成新值(改写列), onboarding_state_json: 合并引导状态 }),
      )
      .execute();
    await this.保存经期偏好(userId, 文档.menstrual, 现在);
  }

  /** 早先存下的也许就越了界：没动它的话，主人还要能改别的。 */
  private async 拒绝越界(
    userId: string,
    越界的: { nickname?: string | null; height_cm?: number; weight_kg?: number },
  ): Promise<void> {
    // With nothing out of range, the usual save costs no extra query.
    if (Object.keys(越界的).length === 0) return;
    // The left join still yields the nickname when the user has no profile row yet. Height and
    // weight are then null, which equals no number, so a first out-of-range value is refused.
    const 存着的 = await this.db
      .selectFrom('user')
      .leftJoin('vorbel_profile as 档案', '档案.user_id', 'user.id')
      .select(['user.nickname', '档案.height_cm', '档案.weight_kg'])
      .where('user.id', '=', userId)
      .executeTakeFirst();
    // Each offending value must be strictly equal to the stored one. If an out-of-range 300 is
    // stored, sending 300 again passes and sending 301 throws.
    for (const [列, 值] of Object.entries(越界的))
      if (值 !== 存着的?.[列 as keyof typeof 越界的]) throw new Error(`${列} 超出范围`);
  }

  private async 保存经期偏好(userId: string, 值: JSON值 | undefined, 现在: string): Promise<void> {
    // Anything other than an object, including a profile document without `menstrual`, removes the
    // stored preferences.
    if (!是记录(值)) {
      await this.db.deleteFrom('vorbel_menstrual_preferences').where('user_id', '=', userId).execute();
      return;
    }
    // user_id is left out so that the same object can serve as both the insert values and the
    // update set.
    const 偏好 = {
      enabled: 开关(布尔(值, 'enabled')),
      cycle_regularity: 字符串(值, 'cycleRegularity'),
      average_cycle_length: 数字(值, 'averageCycleLength'),
      average_period_duration: 数字(值, 'averagePeriodDuration'),
      dysmenorrhea_level: 字符串(值, 'dysmenorrheaLevel'),
      mood_fluctuation_level: 字符串(值, 'moodFluctuationLevel'),
      period_acne_level: 字符串(值, 'periodAcneLevel'),
      help_preferences_json: JSON.stringify(字符串数组(值.helpPreferences)),
      updated_at: 现在,
    };
    await this.db
      .insertInto('vorbel_menstrual_preferences')
      .values({ user_id: userId, ...偏好 })
      .onConflict((冲突) => 冲突.column('user_id').doUpdateSet(偏好))
      .execute();
  }

  /** 列表就是用户现在的产品；只有用完的，页面常常不带上，所以总是留下。 */
  async 保存装备(userId: string, 文档: 送来的<'user_assets'>): Promise<void> {
    // The daily flags belong to the user's own calendar day, which depends on the stored time
    // zone.
    const { businessDate } = await 读取用户日历(this.db, userId);
    const 已有 = await this.db
      .selectFrom('vorbel_asset')
      .select(['id', 'status', 'role', 'ingredients_json'])
      .where('user_id', '=', userId)
      .execute();
    const 旧行们 = new Map(已有.map((行) => [行.id, 行]));
    const 产品们 = 对象数组(文档.assets, 列表上限.产品, 已有.length).map((产品, 位置) => {
      // A product without an id gets a random one. An id that does not fit the pattern throws
      // here, before any row has been deleted or written.
      const id = 可存标识模式.parse(字符串(产品, 'id') ?? randomUUID());
      const 行 = 拼装备行(产品, id, 旧行们.get(id));
      return {
        行: { ...行, user_id: userId, position: 位置 },
        今日: {
          asset_id: id,
          business_date: businessDate,
          used: 开关(布尔(产品, 'usedToday')),
          prohibited: 开关(布尔(产品, 'prohibitedToday')),
        },
      };
    });
    // The image ids of the whole list go through one check, ahead of the first delete.
    await 确认用户文件(this.db, userId, ...产品们.map(({ 行 }) => 行.image_file_id));

    // Duplicates collapse in the set: ids a, b, a give a size of 2 against 3 products, and the
    // save stops. Otherwise one batch would carry two rows for the same key.
    const 编号们 = new Set(产品们.map(({ 行 }) => 行.id));
    if (编号们.size !== 产品们.length) throw new Error('有编号相同的产品');
    // Stored rows the list leaves out fall into two groups: used-up ones stay, all others are
    // deleted.
    const 没带上的 = 已有.filter(({ id }) => !编号们.has(id));
    const 不要的 = 没带上的.filter(({ status }) => status !== 'used_up').map(({ id }) => id);
    // This is the number of rows the user will have afterwards. With 8 sent, 5 left out and 3 of
    // those to be deleted, it is 8 + 5 - 3 = 10. Used-up products therefore count even though the
    // page did not send them.
    查列表长度(产品们.length + 没带上的.length - 不要的.length, 列表上限.产品, 已有.length);
    // No user filter is needed, since these ids came from the query on the user's own rows.
    if (不要的.length > 0) await this.db.deleteFrom('vorbel_asset').where('id', 'in', 不要的).execute();
    // An empty list has already had its effect through the delete above; there are no product rows
    // or flags left to write.
    if (产品们.length === 0) return;
    await 写入自己的行(
      this.db,
      'vorbel_asset',
      产品们.map(({ 行 }) => 行),
    );
    // The daily rows point at product ids, so they follow the products, some of which may be new.
    await this.保存今日状态(
      产品们.map(({ 今日 }) => 今日),
      businessDate,
    );
  }

  /** 没有行就是今天没用、也没禁用，所以只留有标记的：年年月月不会越积越多。 */
  private async 保存今日状态(状态们: readonly 写入<'vorbel_asset_daily_state'>[], 今天: string): Promise<void> {
    // A product with neither flag set still takes part in the delete below, which is how unticking
    // a flag clears its row. Rows of other days are not touched. The caller has already returned
    // for an empty list, so the `in` list has at least one id.
    const 有标记的 = 状态们.filter(({ used, prohibited }) => used === 1 || prohibited === 1);
    await this.db
      .deleteFrom('vorbel_asset_daily_state')
      .where('business_date', '=', 今天)
      .where(
        'asset_id',
        'in',
        状态们.map(({ asset_id }) => asset_id),
      )
      .execute();
    if (有标记的.length > 0) await this.db.insertInto('vorbel_asset_daily_state').values(有标记的).execute();
  }
}

/** 教程标记归账号接口管：档案怎样保存，它们都照旧。没给引导状态时，整个照旧。 */
const 存着的状态 = sql.ref('vorbel_profile.onboarding_state_json');
/**
 * `excluded` is the row the conflicting insert tried to write, as opposed to the one already
 * stored.
 */
const 送来的状态 = sql.ref('excluded.onboarding_state_json');
/**
 * The sent state has had both marker fields stripped before it gets here, and this patch puts the
 * stored ones back. When the stored state has no such field, json_extract yields null, and a null
 * member in json_patch removes the key instead of storing a null. On a first insert there is no
 * conflict, so this expression does not run.
 */
const 合并引导状态 = sql<string | null>`case when ${送来的状态} is null then ${存着的状态} else json_patch(
  ${送来的状态},
  json_object(
    'tutorialsSeen', json_extract(${存着的状态}, '$.tutorialsSeen'),
    'seenSets', json_extract(${存着的状态}, '$.seenSets')
  )
) end`;

type 档案 = 送来的<'user_profiles'>;
/**
 * Absent and null both become a null column, not the JSON text "null"; other values pass through
 * 取值 before being serialised.
 */
const 有值时 = (文档: 档案, 键: keyof 档案, 取值: (文档: 档案, 键: keyof 档案) => JSON值): string | null =>
  文档[键] === undefined || 文档[键] === null ? null : JSON.stringify(取值(文档, 键));

const 文本列表 = (文档: 档案, 键: keyof 档案): string[] => 字符串数组(文档[键]);

/**
 * A value of another type becomes null instead of failing the whole save.
 */
const 只要文本 = (值: JSON值 | undefined): string | null => (typeof 值 === 'string' ? 值 : null);

type 送来的产品 = 有成员<keyof 装备>;
type 旧装备行 = { role: string | null; ingredients_json: string | null };

/**
 * 页面保存时不带分析；名字、品牌和成分都没变，AI 的分析就还算数。
 * 只凭名单得出的卡跟着步骤变，不留：照原来的步骤再做一张，一样的就是它。
 */
function 还算数的AI分析(旧行: 旧装备行, name: string, brand: string | null, 指纹: string): 属性分析 | null {
  const { ingredients, analysis } = 解码成分列(旧行.ingredients_json, name, brand);
  // The new fingerprint is compared with one computed from the old ingredients under the new name
  // and brand; 解码成分列 also receives that name and brand.
  if (!analysis || 装备内容指纹(name, brand, ingredients) !== 指纹) return null;
  // Suppose just the role changed. A stored card equal to the one the rule gives for the old role
  // returns null, and 拼装备行 then makes a fresh card for the new role. A card that differs from the
  // rule's result is kept.
  const 名单的卡 = 缺分析属性({ role: 旧行.role ?? '', ingredients, name, brand });
  // 过一遍模式，成员的次序才和读出来的一样。
  return JSON.stringify(analysis) === JSON.stringify(属性分析Schema.parse(名单的卡)) ? null : analysis;
}

/**
 * Spread last, these override what was sent, while id, type, status, version and times stay. The
 * empty ingredient list also means no new analysis is made.
 */
const 删掉的 = { name: '', brand: null, role: null, instructions: null, ingredients: [], imageUrl: null };

function 拼装备行(送来的: 送来的产品, id: string, 旧行: 旧装备行 | undefined) {
  // 删掉的产品只留一行记号：写过什么不再留着。
  const 产品: 送来的产品 = 字符串(送来的, 'status') === 'deleted' ? { ...送来的, ...删掉的 } : 送来的;
  const name = 字符串(产品, 'name') ?? '';
  const brand = 字符串(产品, 'brand');
  const role = 字符串(产品, 'role');
  const kind = 必填字符串(产品, 'type');
  const ingredients = 字符串数组(产品.ingredients);
  // The role is not part of the fingerprint, so changing it alone does not invalidate an analysis.
  const 指纹 = 装备内容指纹(name, brand, ingredients);
  const 旧分析 = 旧行 && 还算数的AI分析(旧行, name, brand, 指纹);
  const 可分析 = kind === 'skincare' && ingredients.length > 0;
  // A carried-over analysis wins. Without one, a skincare product with ingredients gets a
  // rule-based card, and a supplement or an empty list gets null.
  const 分析 = 旧分析 ?? (可分析 ? 缺分析属性({ role: role ?? '', ingredients, name, brand }) : null);
  // An unknown usage value throws in the schema, while an absent status or version falls back to
  // `active` or 1. An absent used-up time stays null and does not go through 时间文本.
  return {
    id,
    kind,
    name,
    brand,
    role,
    instructions: 字符串(产品, 'instructions'),
    usage_stage: 装备在用状态Schema.nullable().parse(字符串(产品, 'usage')),
    ingredients_json: 编码成分列(ingredients, 分析, 指纹),
    image_file_id: 文件编号(字符串(产品, 'imageUrl')),
    status: 字符串(产品, 'status') ?? 'active',
    version: 数字(产品, 'version') ?? 1,
    created_at: 时间文本(产品.createdAt),
    updated_at: 时间文本(产品.updatedAt),
    used_up_at: 产品.usedUpAt === undefined || 产品.usedUpAt === null ? null : 时间文本(产品.usedUpAt),
  } satisfies Omit<写入<'vorbel_asset'>, 'user_id'>;
}
