/*
 * Maps documents to table rows and back for collections where one document is exactly one row.
 * 单行集合表 gives each member its column and a form, and 形式表 says how that form is written and read.
 * 读取单行集合 and 保存单行集合 both work from these tables, so a new member needs an entry there and a
 * migration, not new code. Members without a column go into the collection's JSON column, if it
 * has one.
 */
import { sql } from 'kysely';
import { 业务日期Schema } from '../../../../web/toolkit/contracts/business-date';
import type { JSON值 } from '../../../../web/toolkit/contracts/envelope';
import type { 成员名, 集合名 } from '../../../../web/toolkit/contracts/stored/documents';
import type { 写入, 数据库表 } from '../../../model/project/schema';
import { 写入自己的行, type 列值, 按名查表, type 有主表, type 查询者 } from './own-rows';
import {
  去除字段,
  去除空字段,
  字符串,
  开关,
  必填字符串,
  数字,
  type 文档,
  时间戳,
  时间文本,
  解析对象,
} from './vorbel-normalized-tools';

/**
 * 写 takes the whole document and the member name, so it can handle a missing member itself; 读 gets
 * only the column value.
 */
type 形式 = { 写: (文档: 文档, 成员: string) => 列值; 读: (值: 列值) => JSON值 };

const 照旧 = (值: 列值): JSON值 => 值;
const 日期 = (文档: 文档, 成员: string) => 业务日期Schema.nullable().parse(字符串(文档, 成员));

/**
 * Most forms return the stored value as it is. 序号 writes 1 when the number is missing, 开关 reads
 * anything but 1 as false, null included, and 时间 stores ISO text, so 0 becomes
 * '1970-01-01T00:00:00.000Z'.
 */
const 形式表 = {
  文本: { 写: 字符串, 读: 照旧 },
  必填文本: { 写: 必填字符串, 读: 照旧 },
  数字: { 写: 数字, 读: 照旧 },
  序号: { 写: (文档, 成员) => 数字(文档, 成员) ?? 1, 读: 照旧 },
  开关: { 写: (文档, 成员) => 开关(文档[成员]), 读: (值) => 值 === 1 },
  时间: { 写: (文档, 成员) => 时间文本(文档[成员]), 读: (值) => 时间戳(值 === null ? null : String(值)) },
  日期: { 写: 日期, 读: 照旧 },
  必填日期: { 写: (文档, 成员) => 业务日期Schema.parse(必填字符串(文档, 成员)), 读: 照旧 },
} satisfies Record<string, 形式>;

type 单行集合<名 extends 集合名, 表名 extends 有主表> = {
  表: 表名;
  /** 契约里的每个成员 → 表的列和形式：多一个、少一个、拼错了，都过不了类型检查。 */
  列: Record<Exclude<成员名<名>, '_id'>, readonly [列: keyof 数据库表[表名] & string, 形式: keyof typeof 形式表]>;
  /** 没有自己的列的成员，一起放在这个 JSON 列里。 */
  其余列?: 'data_json' | 'content_json';
  /** 空的成员也答出来。 */
  留空?: true;
};

/** 一份文档正好是一行的集合：读和写照同一张表，不会对不上。 */
export const 单行集合表 = {
  diet_records: {
    表: 'vorbel_diet_record',
    列: {
      date: ['business_date', '必填日期'],
      meal: ['meal', '文本'],
      foodName: ['food_name', '必填文本'],
      amount: ['amount_grams', '数字'],
      portion: ['portion', '数字'],
      calories: ['calories', '数字'],
      fullCalories: ['full_calories', '数字'],
      caloriesPer100g: ['calories_per_100g', '数字'],
      carbs: ['carbs', '数字'],
      protein: ['protein', '数字'],
      fat: ['fat', '数字'],
      carbsPer100g: ['carbs_per_100g', '数字'],
      proteinPer100g: ['protein_per_100g', '数字'],
      fatPer100g: ['fat_per_100g', '数字'],
      nutritionKnown: ['nutrition_known', '开关'],
      source: ['source', '文本'],
      sourceId: ['source_id', '文本'],
      operationId: ['operation_id', '文本'],
      createdAt: ['created_at', '时间'],
      updatedAt: ['updated_at', '时间'],
    },
  },
  events: {
    表: 'vorbel_event',
    列: {
      eventName: ['kind', '必填文本'],
      date: ['business_date', '日期'],
      operationId: ['operation_id', '文本'],
      createdAt: ['created_at', '时间'],
    },
    其余列: 'data_json',
    留空: true,
  },
  user_menstrual_cycles: {
    表: 'vorbel_menstrual_cycle',
    列: {
      startDate: ['start_date', '必填日期'],
      endDate: ['end_date', '日期'],
      source: ['source', '文本'],
      recordedAt: ['created_at', '时间'],
      updatedAt: ['updated_at', '时间'],
    },
  },
  user_weekly_reports: {
    表: 'vorbel_weekly_report',
    列: {
      weekStart: ['week_start_date', '必填日期'],
      reportNumber: ['report_number', '序号'],
      generationSource: ['generation_source', '文本'],
      protocolDecision: ['protocol_decision', '文本'],
      createdAt: ['created_at', '时间'],
      updatedAt: ['updated_at', '时间'],
    },
    其余列: 'content_json',
  },
} as const satisfies {
  /**
   * Ties each collection to its table, so the member names and the column names are both checked
   * by the compiler.
   */
  diet_records: 单行集合<'diet_records', 'vorbel_diet_record'>;
  events: 单行集合<'events', 'vorbel_event'>;
  user_menstrual_cycles: 单行集合<'user_menstrual_cycles', 'vorbel_menstrual_cycle'>;
  user_weekly_reports: 单行集合<'user_weekly_reports', 'vorbel_weekly_report'>;
};

export type 单行集合名 = keyof typeof 单行集合表;

type 放法 = {
  表: 有主表;
  列: Readonly<Record<string, readonly [列名: string, 形式: keyof typeof 形式表]>>;
  其余列?: 'data_json' | 'content_json';
  留空?: true;
};
/**
 * Widens the exact types to 放法 so that one piece of code serves the whole table. An entry becomes
 * a triple such as ['foodName', 'food_name', '必填文本'].
 */
function 取放法(集合: 单行集合名) {
  const { 列, ...其余 }: 放法 = 单行集合表[集合];
  return { ...其余, 列: Object.entries(列).map(([成员, [列名, 形式]]) => [成员, 列名, 形式] as const) };
}

/**
 * Checks own keys only, so an inherited name such as 'toString' is not taken for a collection.
 */
export const 是单行集合 = (集合: string): 集合 is 单行集合名 => Object.hasOwn(单行集合表, 集合);

/** 每份文档都有、但不存进 JSON 列的成员。`type` 是事件名的另一个叫法。 */
const 不另存: Record<单行集合名, readonly string[]> = {
  diet_records: [],
  user_menstrual_cycles: [],
  events: ['_id', 'userId', 'type'],
  user_weekly_reports: ['_id', 'userId'],
};

/** 几年的记录里，页面每次只看一份、一天，或排在最前的几份。 */
export type 读取条件 = {
  编号?: string | undefined;
  日期?: string | undefined;
  最前?: { field: string; direction: 'asc' | 'desc'; 份数: number } | undefined;
};

/** 这些列在数据库里的次序，和读成文档之后的一样。 */
const 可排序形式: readonly string[] = ['时间', '日期', '必填日期'];

export async function 读取单行集合(
  db: 查询者,
  userId: string,
  集合: 单行集合名,
  { 编号, 日期, 最前 }: 读取条件,
): Promise<文档[]> {
  const { 表, 列, 其余列, 留空 } = 取放法(集合);
  let 查询 = 按名查表(db).selectFrom(表).selectAll().where('user_id', '=', userId);
  if (编号 !== undefined) 查询 = 查询.where('id', '=', 编号);
  // Applies only where the document has a date member, and those members are stored in
  // business_date. For the other collections the date is ignored and their rows still come back.
  if (日期 !== undefined && 列.some(([成员]) => 成员 === 'date')) 查询 = 查询.where('business_date', '=', 日期);
  // Translates the requested member into its column, createdAt into created_at for instance. An
  // unknown member, or one whose form is not in 可排序形式, gives undefined.
  const 排序列 = 列.find(([成员, , 形式]) => 成员 === 最前?.field && 可排序形式.includes(形式))?.[1];
  // Sorting and limiting go together: without a usable column, a limit would cut off arbitrary
  // rows, so all matching rows are returned instead. rowid settles ties, so equal values keep a
  // fixed order.
  if (最前 && 排序列) 查询 = 查询.orderBy(排序列, 最前.direction).orderBy(sql`rowid`).limit(最前.份数);
  return (await 查询.execute()).map((行) => {
    // Later spreads win, so _id, userId and the mapped columns override members of the same name
    // in the JSON column. For events, type repeats the kind column that eventName also reads.
    const 文档: 文档 = {
      ...(其余列 && 解析对象(行[其余列] as string | null)),
      _id: String(行.id),
      userId,
      ...Object.fromEntries(列.map(([成员, 列名, 形式]) => [成员, 形式表[形式].读(行[列名] ?? null)])),
      ...(集合 === 'events' && { type: String(行.kind) }),
    };
    // Events keep their empty members as null; other collections drop them.
    return 留空 ? 文档 : 去除空字段(文档);
  });
}

export async function 保存单行集合(
  db: 查询者,
  userId: string,
  集合: 单行集合名,
  id: string,
  文档: 文档,
): Promise<void> {
  const { 表, 列, 其余列 } = 取放法(集合);
  // The id and owner come from the arguments, not from the document. The JSON column gets only
  // what has no column of its own, so a value is not stored twice.
  const 行 = {
    id,
    user_id: userId,
    ...Object.fromEntries(列.map(([成员, 列名, 形式]) => [列名, 形式表[形式].写(文档, 成员)])),
    ...(其余列 && { [其余列]: JSON.stringify(去除字段(文档, [...不另存[集合], ...列.map(([成员]) => 成员)])) }),
  };
  // The empty list means no column is kept from the old row: created_at is overwritten too, unlike
  // with the default. An id that belongs to another user makes the call throw.
  await 写入自己的行(db, 表, [行 as unknown as 写入<有主表>], []);
}
