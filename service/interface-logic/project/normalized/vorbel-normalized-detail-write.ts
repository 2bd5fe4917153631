/*
 * Saves the documents that spread over several rows: chat conversations, meal photos, feedback and
 * weekly protocols. Each save function reads typed members out of the sent document, throws on
 * values it cannot accept, writes the parent row where there is one, and then writes the children.
 * Messages, meal photos and feedback images are deleted and inserted afresh, while protocol tasks
 * are voided and upserted so that earlier check-ins keep their task. List order is stored as a
 * position, which the reading side sorts by.
 */
import { sql } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import { 业务日期Schema, 业务日期偏移 } from '../../../../web/toolkit/contracts/business-date';
import { 是记录 } from '../../../../web/toolkit/contracts/envelope';
import { 语言模式 } from '../../../../web/toolkit/contracts/language';
import { 协议时段模式, 协议装备动作模式 } from '../../../../web/toolkit/contracts/plan-document';
import { 可存标识模式 } from '../../../../web/toolkit/contracts/storable-id';
import type { 存着的聊天消息 } from '../../../../web/toolkit/contracts/stored/documents';
import { 列表上限 } from '../../../../web/toolkit/contracts/stored/list-limits';
import type { 写入 } from '../../../model/project/schema';
import { 编码记录值列 } from '../../../model/project/vorbel-protocol-record';
import { 规整写入业务日期 } from '../vorbel-user-calendar-service';
import { 写入自己的行, 分批, 换成新值, type 查询者 } from './own-rows';
import {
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
  type 送来的,
} from './vorbel-normalized-tools';

/*
 * 有子行的文档怎样写。都在调用者的事务里：一处不对，整份文档都不留下。
 */

const 引导目标们 = ['diet_photo', 'skin_test', 'new_protocol', 'gear', 'profile'];
const 流程状态们 = ['active', 'completed', 'abandoned'];

/** 空的编号放过；其余都要是用户自己的文件。 */
export async function 确认用户文件(db: 查询者, userId: string, ...编号们: (string | null)[]): Promise<void> {
  // The set also protects the count check below: one file named twice comes back as a single row,
  // so comparing with the raw list would reject a valid document.
  const 要查的 = new Set(编号们.filter((编号) => 编号 !== null));
  if (要查的.size === 0) return;
  const 自己的 = await db
    .selectFrom('vorbel_file')
    .select('id')
    .where('user_id', '=', userId)
    .where('id', 'in', [...要查的])
    .execute();
  if (自己的.length !== 要查的.size) throw new Error('图片不属于当前用户');
}

/**
 * Keeps the order of the links and any repeats, because callers turn the array index into the
 * stored position. The first link without a file id stops the save with the caller's own message.
 */
async function 取自己的文件(
  db: 查询者,
  userId: string,
  链接们: readonly string[],
  无效说明: string,
): Promise<string[]> {
  const 编号们 = 链接们.map((链接) => {
    const 编号 = 文件编号(链接);
    if (编号 === null) throw new Error(无效说明);
    return 编号;
  });
  await 确认用户文件(db, userId, ...编号们);
  return 编号们;
}

export async function 保存会话(
  db: 查询者,
  userId: string,
  documentId: string,
  文档: 送来的<'user_chat_conversations'>,
): Promise<void> {
  const locale = 语言模式.parse(字符串(文档, 'locale') ?? 'zh-CN');
  const 流程状态 = 字符串(文档, 'workflowStatus') ?? 'active';
  // 字符串 gives null for a missing or empty member, so only a non-empty unknown status gets this far
  // and is rejected.
  if (!流程状态们.includes(流程状态)) throw new Error('workflowStatus 不在范围内');
  await 写入自己的行(db, 'vorbel_chat_conversation', [
    {
      id: documentId,
      user_id: userId,
      provider_conversation_id: 字符串(文档, 'conversationId'),
      locale,
      kind: 'normal',
      workflow_status: 流程状态,
      title: 字符串(文档, 'title') ?? (locale === 'en-US' ? 'Chat with Mirvo' : '和 Mirvo 的对话'),
      business_date: await 规整写入业务日期(db, userId, 字符串(文档, 'businessDate')),
      created_at: 时间文本(文档.createdAt),
      updated_at: 时间文本(文档.updatedAt),
    },
  ]);
  // The stored count has to be taken before the delete further down. It raises the list limit for
  // this conversation, so one that already holds more messages than the limit can still be saved
  // at its present length.
  const 存着的 = await db
    .selectFrom('vorbel_chat_message')
    .select('id')
    .where('conversation_id', '=', documentId)
    .execute();
  const 消息们 = 对象数组(文档.messages, 列表上限.聊天消息, 存着的.length).map(
    (消息: 有成员<keyof 存着的聊天消息>, position): 写入<'vorbel_chat_message'> => {
      // An unknown guide target is stored as null instead of failing the save, so the rest of the
      // message survives.
      const 引导目标 = 消息.guideCard;
      // The id comes from the position, so the first message of conversation c is c:0 on every
      // save. Old rows must therefore be gone before the new ones are inserted.
      return {
        id: `${documentId}:${position}`,
        conversation_id: documentId,
        position,
        role: 字符串(消息, 'role') ?? 'user',
        content: 字符串(消息, 'content') ?? '',
        sent_at: 时间文本(消息.timestamp),
        status: 字符串(消息, 'status'),
        request_id: 字符串(消息, 'requestId'),
        attempt_id: 字符串(消息, 'attemptId'),
        retry_content: 字符串(消息, 'retryContent'),
        image_id: 字符串(消息, 'imageId'),
        retry_image_id: 字符串(消息, 'retryImageId'),
        guide_target: typeof 引导目标 === 'string' && 引导目标们.includes(引导目标) ? 引导目标 : null,
        completed_actions_json: JSON.stringify(字符串数组(消息.completedActions)),
      };
    },
  );
  // 照片也许已经没了：删掉了，或者手机几天没有网，没等到这一问。话还要存得下。
  const 照片们 = 消息们.flatMap(({ image_id, retry_image_id }) => [image_id ?? [], retry_image_id ?? []].flat());
  // Looks only for ids that exist under another user. An id with no row passes, whereas 确认用户文件
  // insists on finding each one.
  const 别人的 = db.selectFrom('vorbel_file').select('id').where('id', 'in', 照片们).where('user_id', '!=', userId);
  // The query above is only built, not run. Testing the length first keeps it from being sent with
  // an empty list.
  if (照片们.length > 0 && (await 别人的.executeTakeFirst())) throw new Error('图片不属于当前用户');
  await db.deleteFrom('vorbel_chat_message').where('conversation_id', '=', documentId).execute();
  for (const 一批 of 分批(消息们)) await db.insertInto('vorbel_chat_message').values(一批).execute();
}

/** 给出照片实际归入的日期。 */
export async function 保存餐照(db: 查询者, userId: string, 文档: 送来的<'meal_photos'>): Promise<string> {
  const meal = 字符串(文档, 'meal');
  if (meal === null) throw new Error('餐照缺少餐次');
  const 给定日期 = 字符串(文档, 'date');
  if (给定日期 !== null) 业务日期Schema.parse(给定日期);
  const 读取餐次 = (日期: string) =>
    db
      .selectFrom('vorbel_meal_photo')
      .select('file_id')
      .where('user_id', '=', userId)
      .where('business_date', '=', 日期)
      .where('meal', '=', meal)
      .orderBy('position')
      .execute();
  // 往西飞过的人会有“明天”的餐照：已经在的留在原来那天；新来的归到今天，加在今天的照片后面。
  const 已在 = 给定日期 !== null && (await 读取餐次(给定日期)).length > 0;
  const 日期 = 已在 ? 给定日期 : await 规整写入业务日期(db, userId, 给定日期);
  // Stored photos are merged in only when the date was moved. If the 12th becomes the 11th, where
  // a and b are stored, sending b and c gives a, b, c. When the date stands, the sent list
  // replaces the stored one, so leaving a photo out removes it.
  const 原有 = 给定日期 === null || 日期 === 给定日期 ? [] : (await 读取餐次(日期)).map(({ file_id }) => file_id);

  const 新的 = await 取自己的文件(db, userId, 字符串数组(文档.photos), '餐照地址无效');
  const 编号们 = [...原有, ...新的.filter((编号) => !原有.includes(编号))];
  await db
    .deleteFrom('vorbel_meal_photo')
    .where('user_id', '=', userId)
    .where('business_date', '=', 日期)
    .where('meal', '=', meal)
    .execute();
  const 行们 = 编号们.map((file_id, position) => ({
    id: randomUUID(),
    user_id: userId,
    business_date: 日期,
    meal,
    file_id,
    position,
  }));
  if (行们.length > 0) await db.insertInto('vorbel_meal_photo').values(行们).execute();
  return 日期;
}

export async function 保存反馈(
  db: 查询者,
  userId: string,
  documentId: string,
  文档: 送来的<'user_feedback'>,
): Promise<void> {
  const content = 字符串(文档, 'content');
  if (content === null) throw new Error('反馈内容不能为空');
  await 写入自己的行(db, 'vorbel_feedback', [
    {
      id: documentId,
      user_id: userId,
      content,
      status: 字符串(文档, 'status') ?? 'pending',
      created_at: 时间文本(文档.createdAt),
      updated_at: new Date().toISOString(),
    },
  ]);
  // This can throw after the feedback row has been written, so removing that row again depends on
  // the caller's rollback.
  const 编号们 = await 取自己的文件(db, userId, 字符串数组(文档.images), '反馈图片地址无效');
  await db.deleteFrom('vorbel_feedback_image').where('feedback_id', '=', documentId).execute();
  const 行们 = 编号们.map((file_id, position) => ({ feedback_id: documentId, file_id, position }));
  if (行们.length > 0) await db.insertInto('vorbel_feedback_image').values(行们).execute();
}

/**
 * Matches the seven offsets the reading side looks up from the start date; a task on a later day
 * would be stored but not read back.
 */
const 计划天数 = 7;

export async function 保存协议(
  db: 查询者,
  userId: string,
  documentId: string,
  文档: 送来的<'user_protocols'>,
): Promise<void> {
  const 周计划 = 子对象(文档, 'weeklyProtocol');
  const 开始日期 = 业务日期Schema.parse(周计划.startDate);
  const 打卡表 = 子对象(周计划, 'completedMap');
  const 各天: unknown = 周计划.days ?? [];
  if (!Array.isArray(各天) || 各天.length > 计划天数) throw new Error('days 必须是至多七天的列表');

  const 任务们: 写入<'vorbel_protocol_task'>[] = [];
  const 打卡们: 写入<'vorbel_protocol_checkin'>[] = [];
  for (const [天, 当天] of 各天.entries()) {
    // The place in the list decides the date: with a start on the 10th, index 2 is the 12th.
    const business_date = 业务日期偏移(开始日期, 天);
    for (const 任务 of 对象数组(当天, 列表上限.一天的任务)) {
      const source_task_id = 可存标识模式.parse(必填字符串(任务, 'id'));
      // Saving the same task on the same date again yields the same id, so the upsert finds its
      // row and the check-in stays attached. Moving the start date yields new ids.
      const id = `${documentId}:${business_date}:${source_task_id}`;
      // The position is taken before the push and runs on through the week: with two tasks on the
      // first day, the second day starts at 2. The null voided_at brings back a task that the
      // update below has just voided.
      任务们.push({
        id,
        protocol_id: documentId,
        source_task_id,
        business_date,
        position: 任务们.length,
        category: 字符串(任务, 'category') ?? '',
        slot: 协议时段模式.nullable().parse(字符串(任务, 'slot')),
        content: 字符串(任务, 'content') ?? '',
        is_optional: 开关(布尔(任务, 'optional')),
        is_new: 开关(布尔(任务, 'isNew')),
        linked_asset_id: 字符串(任务, 'linkedAssetId'),
        linked_asset_action: 协议装备动作模式.nullable().parse(字符串(任务, 'linkedAssetAction')),
        asset_data_changed: 开关(布尔(任务, 'assetDataChanged')),
        voided_at: null,
      });
      const value_json = 编码记录值列(任务.value ?? null);
      const 记下的 = 读取打卡(打卡表, business_date, 天, source_task_id);
      // An explicit false in the map beats a true on the task, since ?? skips only null and
      // undefined.
      const completed = 开关(记下的 ?? 布尔(任务, 'completed'));
      // A task with no mark, no completion and no value produces no check-in, so the upsert leaves
      // whatever is stored for it untouched.
      if (记下的 !== undefined || completed === 1 || value_json !== null)
        打卡们.push({ task_id: id, completed, value_json });
    }
  }
  // 打卡只说任务的编号，不说哪一天。
  if (new Set(任务们.map(({ source_task_id }) => source_task_id)).size !== 任务们.length)
    throw new Error('计划里有编号相同的任务');

  // The whole plan has been parsed by now, so a bad task fails before any table changes. The
  // source may arrive under either of two names; the reading side gives it back under both.
  await 写入自己的行(db, 'vorbel_protocol', [
    {
      id: documentId,
      user_id: userId,
      version: 数字(文档, 'version') ?? 1,
      report_id: 字符串(文档, 'reportId'),
      source: 字符串(文档, 'source') ?? 字符串(文档, 'generationSource'),
      week_start_date: 开始日期,
      generated_at: 时间文本(文档.generatedAt ?? 周计划.generatedAt),
      created_at: 时间文本(文档.createdAt),
      updated_at: 时间文本(文档.updatedAt),
    },
  ]);
  // 不再出现的任务作废而不删除：当时的打卡是用户自己的记录。
  await db
    .updateTable('vorbel_protocol_task')
    .set({ voided_at: new Date().toISOString() })
    .where('protocol_id', '=', documentId)
    .where('voided_at', 'is', null)
    .execute();
  // An empty plan ends here with its old tasks voided and their check-ins kept.
  if (任务们.length === 0) return;
  // On a conflicting id, the row is updated only if it already belongs to this protocol. Otherwise
  // it is skipped and not counted, which the comparison below turns into an error.
  const { numInsertedOrUpdatedRows } = await db
    .insertInto('vorbel_protocol_task')
    .values(任务们)
    .onConflict((冲突) =>
      冲突
        .column('id')
        .doUpdateSet(换成新值(Object.keys(任务们[0] ?? {})))
        .whereRef('vorbel_protocol_task.protocol_id', '=', 'excluded.protocol_id'),
    )
    .executeTakeFirstOrThrow();
  if (numInsertedOrUpdatedRows !== BigInt(任务们.length)) throw new Error('任务属于其他计划');
  // 页面取消打卡时会明写“否”。打卡表里没提到的，是这份副本读出之后才打的卡，要留着。
  if (周计划.completedMap === undefined) await 清除其余打卡(db, documentId, 打卡们);
  if (打卡们.length === 0) return;
  await db
    .insertInto('vorbel_protocol_checkin')
    .values(打卡们)
    .onConflict((冲突) => 冲突.column('task_id').doUpdateSet({ ...换成新值(['completed']), value_json: 较新的记录值 }))
    .execute();
}

/** 送来的可能是旧副本：完成了而没带记录，或者带的比存着的早，都留下存着的。 */
const 存着的记录 = sql.ref('vorbel_protocol_checkin.value_json');
const 送来的记录 = sql.ref('excluded.value_json');
/**
 * Say the stored record was saved at 200: a sent one from 100 loses and one from 300 wins. A null
 * record with completed 0 falls through to the last branch and clears the stored one. A missing
 * savedAt makes the comparison null, so the sent record wins as well.
 */
const 较新的记录值 = sql<string | null>`case
  when ${送来的记录} is null and excluded.completed = 1 then ${存着的记录}
  when json_extract(${送来的记录}, '$.savedAt') < json_extract(${存着的记录}, '$.savedAt') then ${存着的记录}
  else ${送来的记录}
end`;

/**
 * Must run after the tasks are upserted, because it picks the tasks that are not voided at that
 * moment. Check-ins of voided tasks are outside the subquery and remain.
 */
async function 清除其余打卡(db: 查询者, documentId: string, 留下的: readonly { task_id: string }[]): Promise<void> {
  const 编号们 = 留下的.map(({ task_id }) => task_id);
  await db
    .deleteFrom('vorbel_protocol_checkin')
    .where('task_id', 'not in', 编号们)
    .where('task_id', 'in', (子查询) =>
      子查询
        .selectFrom('vorbel_protocol_task')
        .select('id')
        .where('protocol_id', '=', documentId)
        .where('voided_at', 'is', null),
    )
    .execute();
}

/** 打卡表比任务自己的标记新。旧计划的键是“第几天:任务”，新计划按日期分开。 */
function 读取打卡(打卡表: 文档, 日期: string, 天: number, 任务编号: string): boolean | undefined {
  const 当天 = 打卡表[日期];
  const 按日期 = 是记录(当天) ? 当天[任务编号] : undefined;
  // For index 2 and task t1 the older key is 2:t1. Anything but a boolean becomes undefined, which
  // sends the caller back to the task's own flag.
  const 值 = 按日期 ?? 打卡表[`${天}:${任务编号}`];
  return typeof 值 === 'boolean' ? 值 : undefined;
}
