/*
 * Carries out one get, add, set, update or remove request for a user. Writes first pass the
 * revision check, then end in the private 保存, which validates, stores and, for an id that was
 * already deleted, removes the result again. Reads fetch from the store, then filter, sort and
 * page in memory before revisions are attached. Some checks throw after rows have been written, so
 * the caller's transaction has to undo them.
 */
import { v4 as randomUUID } from 'uuid';
import * as z from 'zod';
import type { 文档结果, 文档请求, 筛选条件 } from '../../../web/toolkit/contracts/api/documents';
import { type JSON值, 是记录 } from '../../../web/toolkit/contracts/envelope';
import { 限长文本 } from '../../../web/toolkit/contracts/limited-text';
import { 可存标识模式 } from '../../../web/toolkit/contracts/storable-id';
import type { 查询者 } from './normalized/own-rows';
import { 删掉过, 编号只用一次, 读取修订 } from './normalized/revisions';
import { 餐照编号 } from './normalized/vorbel-normalized-read';
import { Vorbel规范存储, type 业务集合 } from './normalized/vorbel-normalized-store';
import { type 文档, 时间文本 } from './normalized/vorbel-normalized-tools';

/** 写入之前要过的检查；其余成员由写的一方查。 */
const 事件最长 = 10_000;
/**
 * Collections without an entry go on without a check here. The event limit applies to the
 * serialised text, so field names and punctuation count towards it.
 */
const 写前检查: Partial<Record<业务集合, z.ZodType>> = {
  events: z
    .looseObject({ eventName: 限长文本(100) })
    .refine((事件) => JSON.stringify(事件).length <= 事件最长, '事件太长'),
  meal_photos: z.object({ date: z.string(), photos: z.array(z.string()) }),
  user_assets: z.object({
    assets: z.array(
      z.object({
        type: z.enum(['skincare', 'supplement']),
        status: z.enum(['active', 'recognizing', 'pending', 'failed', 'used_up', 'deleted']).optional(),
      }),
    ),
  }),
};

/** 每个用户只有一份的文档，编号就是用户的编号。 */
const 单份集合: readonly 业务集合[] = ['user_profiles', 'user_assets'];

/** 执行一个用户的一个请求；失败一律抛出。给它一个事务，写入就全有或全无。 */
export class Vorbel文档服务 {
  private readonly db: 查询者;
  private readonly 存储: Vorbel规范存储;

  constructor(db: 查询者) {
    this.db = db;
    this.存储 = new Vorbel规范存储(db);
  }

  async 执行(userId: string, 请求: 文档请求): Promise<文档结果> {
    // A stale write does not throw: it answers with a count of 0. For add and set the answer then
    // carries no id, which sets it apart from a success.
    if (请求.operation !== 'get' && !(await this.还是那个修订(userId, 请求))) {
      return { data: [], [请求.operation === 'remove' ? 'deleted' : 'updated']: 0 };
    }
    switch (请求.operation) {
      case 'get':
        return { data: await this.查询(userId, 请求) };
      case 'add':
        return { data: [], id: await this.添加(userId, 请求.collection, 请求.data ?? {}) };
      case 'set':
        return { data: [], id: await this.保存(userId, 请求.collection, 取编号(userId, 请求), 请求.data ?? {}) };
      case 'update': {
        const 文档 = await this.查找(userId, 请求);
        if (!文档) return { data: [], updated: 0 };
        // The whole merged document is saved again, so fields the request did not mention keep the
        // values just read.
        const 新文档 = 应用增量更新(文档, 请求.data ?? {});
        await this.保存(userId, 请求.collection, 取编号(userId, 请求), 新文档);
        return { data: [], updated: 1 };
      }
      case 'remove': {
        const 有 = await this.查找(userId, 请求);
        // 还没有也要记住：也许是它头一次保存还在路上。
        if (有 || 编号只用一次.has(请求.collection))
          await this.存储.删除(userId, 请求.collection, 取编号(userId, 请求));
        return { data: [], deleted: 有 ? 1 : 0 };
      }
    }
  }

  private async 查询(userId: string, 请求: 文档请求): Promise<文档[]> {
    const { collection, documentId, filters, orderBy, limit, skip, includeUsedUp } = 请求;
    const 条件们 = Object.entries(filters);
    // The id becomes one more filter, so a document must match both it and the given filters.
    if (documentId !== undefined) 条件们.push(['_id', documentId]);
    const 是会话 = collection === 'user_chat_conversations';
    // Limiting in the database is right only when no filter is left for memory; otherwise rows
    // could be cut off before a matching one is reached. `every` on no filters is true, so an
    // unfiltered list of any collection qualifies. With skip 20 and limit 10, 30 rows are
    // requested, because the skipping happens later.
    const 库里挑完了 = 条件们.every(([字段, 条件]) => 是会话 && 会话表挑得了(字段, 条件));
    const 文档们 = await this.存储.读取(userId, collection, {
      含已用完: includeUsedUp === true,
      编号: documentId ?? 只要文本(filters._id),
      日期: 只要文本(是会话 ? filters.businessDate : filters.date),
      会话种类: 只要文本(filters.conversationKind),
      最前: orderBy && 库里挑完了 ? { ...orderBy, 份数: skip + limit } : undefined,
    });
    // All filters are applied again whatever the store already narrowed, and an absent field
    // compares as null.
    const 选中 = 文档们.filter((文档) => 条件们.every(([字段, 条件]) => 符合(文档[字段] ?? null, 条件)));
    if (orderBy) {
      const 方向 = orderBy.direction === 'desc' ? -1 : 1;
      选中.sort((甲, 乙) => 方向 * 比较(甲[orderBy.field], 乙[orderBy.field]));
    }
    const 答出的 = 选中.slice(skip, skip + limit);
    // Revisions are looked up for the returned page alone.
    const 取修订 = await 读取修订(
      this.db,
      userId,
      collection,
      答出的.map(({ _id }) => String(_id)),
    );
    return 答出的.map((文档) => ({ ...文档, revision: 取修订(String(文档._id)) }));
  }

  /** 写入可以说出它照着哪个修订改的，`null` 是“还没有这一份”：对不上就是有人先写了。 */
  private async 还是那个修订(userId: string, 请求: 文档请求): Promise<boolean> {
    const { collection, filters, data = {} } = 请求;
    if (filters.revision === undefined) return true;
    const documentId = 请求.documentId ?? 自带的编号(userId, collection, data);
    // Without an id there is nothing to compare with, so the write passes only if it expects a new
    // document.
    if (documentId === undefined) return filters.revision === null;
    // Used-up entries are included here, so that they count as existing.
    if (filters.revision === null) return !(await this.查找(userId, { ...请求, documentId, includeUsedUp: true }));
    return 符合((await 读取修订(this.db, userId, collection, [documentId]))(documentId), filters.revision);
  }

  private async 查找(userId: string, 请求: 文档请求): Promise<文档 | undefined> {
    const 编号 = 取编号(userId, 请求);
    const 选项 = { 含已用完: 请求.includeUsedUp === true, 编号 };
    return (await this.存储.读取(userId, 请求.collection, 选项)).find(({ _id }) => _id === 编号);
  }

  private async 添加(userId: string, 集合: 业务集合, 文档: 文档): Promise<string> {
    // `||` rather than `??`, so that an empty `_id` also gets a random id.
    const 编号 = 只要文本(文档._id) || randomUUID();
    if (集合 !== 'diet_records') return this.保存(userId, 集合, 编号, 文档);
    // 手机的离线队列会重发：同一次添加不建第二条，也不盖掉后来的修改。
    const 重复 = await this.查找同次添加(userId, 编号, 只要文本(文档.operationId));
    // Equal times count as the same add, and the existing id is returned with nothing written. A
    // newer add overwrites the record it matched, under that record's id.
    if (重复 && 重复.updated_at >= 时间文本(文档.updatedAt)) return 重复.id;
    return this.保存(userId, 集合, 重复?.id ?? 编号, 文档);
  }

  private async 查找同次添加(userId: string, 编号: string, 操作编号: string | undefined) {
    // Either the id or the operation id may match. An absent or empty operation id becomes null,
    // and `= null` is not true for any row in SQL. If both conditions hit different rows, the id
    // match wins.
    const 行们 = await this.db
      .selectFrom('vorbel_diet_record')
      .select(['id', 'updated_at'])
      .where('user_id', '=', userId)
      .where((条件) => 条件.or([条件('id', '=', 编号), 条件('operation_id', '=', 操作编号 || null)]))
      .execute();
    return 行们.find(({ id }) => id === 编号) ?? 行们[0];
  }

  private async 保存(userId: string, 集合: 业务集合, 编号: string, 文档: 文档): Promise<string> {
    // The parsed result is dropped, so fields the schema does not name remain in the document that
    // is stored.
    写前检查[集合]?.parse(文档);
    const 早就删了 = await 删掉过(this.db, userId, 集合, 编号);
    // 实际的编号存了才知道；不行的话，事务会撤回。
    const 实际编号 = 可存标识模式.parse(await this.存储.保存(userId, 集合, 编号, 文档));
    // 迟到的那次：答得和存了一样，该拒绝的也照样拒绝，只是什么也不留下。
    if (早就删了) await this.存储.删除(userId, 集合, 实际编号);
    return 实际编号;
  }
}

/** 新建时就知道编号的那些；别的每次都是新的一份。 */
function 自带的编号(userId: string, 集合: 业务集合, 文档: 文档): string | undefined {
  if (单份集合.includes(集合)) return userId;
  // For meal photos the id follows from the date and meal as sent, so a first save can be checked
  // before it has a row.
  return 集合 === 'meal_photos' ? 餐照编号(userId, String(文档.date), String(文档.meal)) : 只要文本(文档._id);
}

function 取编号(userId: string, { collection, documentId }: 文档请求): string {
  if (documentId) return documentId;
  if (单份集合.includes(collection)) return userId;
  throw new Error('缺少文档编号');
}

const 只要文本 = (值: unknown): string | undefined => (typeof 值 === 'string' ? 值 : undefined);

/**
 * A list condition or a filter on `_id` returns false, which turns off the row limit in 查询.
 */
const 会话表挑得了 = (字段: string, 条件: 筛选条件): boolean =>
  字段 === 'type' ? 条件 === 'text' : ['businessDate', 'conversationKind'].includes(字段) && typeof 条件 === 'string';

const 符合 = (值: JSON值, 条件: 筛选条件): boolean =>
  typeof 条件 === 'object' && 条件 !== null ? 条件.values.some((项) => 项 === 值) : 值 === 条件;

/** 缺的最小，其次数字，其次文本：最新的排在前面时，没有时间的落在最后。 */
function 比较(甲: JSON值 | undefined, 乙: JSON值 | undefined): number {
  // Ascending, [undefined, "b", 3, "a"] becomes undefined, 3, "a", "b". Booleans, objects and null
  // rank with the absent ones and are equal to each other, so the stable sort keeps their order.
  const 类别 = (值: unknown) => (typeof 值 === 'number' ? 1 : typeof 值 === 'string' ? 2 : 0);
  const 差 = 类别(甲) - 类别(乙);
  if (差 !== 0 || 类别(甲) === 0) return 差;
  return 甲 === 乙 ? 0 : (甲 as string) < (乙 as string) ? -1 : 1;
}

/** 只换最上面一层的成员；增量加在原来的数上，原来不是数就从 0 加起。 */
export function 应用增量更新(文档: 文档, 数据: 文档): 文档 {
  const 结果 = { ...文档 };
  for (const [字段, 值] of Object.entries(数据)) {
    const 增量 = 读取增量(值);
    const 旧值 = 结果[字段];
    // An increment of 3 turns 2 into 5 and the text "x" into 3; any other value simply replaces
    // the old one.
    结果[字段] = 增量 === undefined ? 值 : (typeof 旧值 === 'number' ? 旧值 : 0) + 增量;
  }
  return 结果;
}

function 读取增量(值: JSON值): number | undefined {
  return 是记录(值) && 值.operator === 'increment' && typeof 值.amount === 'number' ? 值.amount : undefined;
}
