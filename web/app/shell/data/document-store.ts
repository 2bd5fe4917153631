/*
 * Reads documents from the service's collections and rewrites them without losing changes made
 * elsewhere. 改写文档 queues the work per user and document, then 读改写 loops: read, check whether its
 * own write is already there, compute the new members, write on condition that the revision is
 * unchanged. An update count of zero or a lost answer leads back to reading. Reads keep unreadable
 * data apart from missing data, so that a document nobody could read is neither reported as absent
 * nor written over.
 */
import { v4 as 新编号 } from 'uuid';
import type * as z from 'zod';
import type { 正文 } from '../../../toolkit/contracts/api/contract';
import { 文档写入契约, 文档契约 } from '../../../toolkit/contracts/api/documents';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 尽量读出, 读给人看 } from '../../../toolkit/contracts/reading';
import type { 没有多余, 要存的成员, 集合名 } from '../../../toolkit/contracts/stored/documents';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 认定用户, 调用 } from '../../../toolkit/request/call';
import { 接口请求错误, 看不懂说明, 网络请求错误, 读不懂码 } from '../../../toolkit/request/failure-texts';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 双语 } from '../../../toolkit/texts/pair';
import { 获得当前用户id } from '../session/current-user';
import { 标记饮食数据已更新, 通知数据已变 } from '../session/signals';
import { 创建用户队列 } from '../session/user-tasks';

export type { 集合名 } from '../../../toolkit/contracts/stored/documents';

type 文档正文 = 正文<typeof 文档契约>;
/** 请求怎样送出：`调用` 失败时会提示；自己说明失败的页面给 `安静取得`。 */
export type 问法 = typeof 调用;

type 查询 = {
  documentId?: string;
  filters?: Record<string, string>;
  orderBy?: { field: string; direction: 'asc' | 'desc' };
  limit?: number;
  skip?: number;
  /** 只有产品用它：连用完的也要。 */
  includeUsedUp?: true;
};

/**
 * The given conditions come last and replace the defaults; without a limit of its own a query
 * returns one document.
 */
export const 查询请求体 = (collection: 集合名, 条件: 查询 = {}): 文档正文 => ({
  operation: 'get',
  collection,
  filters: {},
  limit: 1,
  skip: 0,
  ...条件,
});

export type 写入操作<名 extends 集合名 = 集合名> =
  | { operation: 'add'; data: 要存的成员<名> }
  | { operation: 'update' | 'set'; documentId: string; data: 要存的成员<名> }
  | { operation: 'remove'; documentId: string };

/**
 * NoInfer leaves the collection argument alone to decide the type, so data is checked against that
 * collection instead of widening it.
 */
export const 写入请求体 = <名 extends 集合名>(collection: 名, 操作: 写入操作<NoInfer<名>>): 文档正文 =>
  ({ collection, filters: {}, limit: 1, skip: 0, ...操作 }) as 文档正文;

/** 给人看的几份：不认得的值略过，读不懂的跳过。一份也读不懂就抛出：不能说成没有。 */
export function 读出文档们<模式 extends z.ZodType>(
  集合: 集合名,
  模式: 模式,
  文档们: readonly unknown[],
): z.output<模式>[] {
  const 读出的 = 文档们.flatMap((文档) => {
    const 一份 = 读给人看(集合, 模式, 文档);
    return 一份 === undefined ? [] : [一份];
  });
  if (读出的.length > 0 || 文档们.length === 0) return 读出的;
  throw Object.assign(new 网络请求错误(看不懂说明(), 读不懂码), { 接口路径: `${文档契约.路径} ${集合}` });
}

/** 不给看、看不懂、一时不收，都不等于服务不收：排着的留着。 */
export const 留着再来 = (错误: Error): never => {
  // The same error object is marked and thrown on, so instanceof checks further up still work.
  throw Object.assign(错误, { 留着: true });
};

/** 失败时抛出；不给安静的问法，就已经提示过用户。要整份写回去的，从 `改写文档` 读。 */
export async function 读取集合<模式 extends z.ZodType>(
  集合: 集合名,
  模式: 模式,
  条件?: 查询,
  问: 问法 = 调用,
): Promise<z.output<模式>[]> {
  return 读出文档们(集合, 模式, (await 问(文档契约, 查询请求体(集合, 条件)).catch(留着再来)).data);
}

/** 属于一个令牌：换了人，也照样写进原来那个人的账号。 */
export const 用令牌问 =
  (授权token: string | null): 问法 =>
  (约, 体, 选项) =>
    安静取得(约, 体, { ...选项, 授权token });

export type 改写选项<名 extends 集合名, 文档, 新的 extends 要存的成员<名>> = {
  集合: 名;
  /** 哪一份；选中几份时是排在最前的那一份。不给就是这个人唯一的一份。 */
  查询?: 查询;
  /** 只说 `改` 要看的成员；要写回去的那些用宽松的对象，里面不认得的值才留得住。 */
  校验: z.ZodType<文档>;
  /**
   * 给出要写的成员，没有要改的就答 null；文档还没有，或者在别处删掉了，拿到的是 null。
   * 别处刚好也在写，它会在更新的文档上再来一遍：所以只算，不做别的，也要认得出自己已经改过。
   * 新文档要自己定 `_id` 的，在外面先定好，每一遍都给同一个。
   */
  改: (现在的: 文档 | null) => 没有多余<新的, 要存的成员<名>> | null;
  /** 安静的问法，例如 `认定用户().安静取得`：失败由你说。不给，就由这里提示。 */
  问?: 问法 | undefined;
  /** 排在谁的队里；不给就是当前用户。 */
  用户id?: string | undefined;
};

/**
 * 写了 false with a number means the document exists but needed no change; null there means none was
 * found.
 */
export type 改写结果 = { 编号: string | null; 写了: boolean };

/** 谁写谁说：写成了由这里告诉别处。null 的没有别处在看，或者写它的模块自己说得更准。 */
const 写成以后: Record<集合名, (() => void) | null> = {
  // 没送到、先记在手机上的也算改了：见 `diet-records.ts`。
  diet_records: null,
  events: null,
  meal_photos: 标记饮食数据已更新,
  user_assets: 通知数据已变,
  user_chat_conversations: null,
  user_feedback: null,
  user_menstrual_cycles: 通知数据已变,
  // 一题接一题的回答不算：见 `profiles.ts`。
  user_profiles: null,
  user_protocols: 通知数据已变,
  user_weekly_reports: null,
};

const 最多写几次 = 5;
const 排队 = 创建用户队列();

/**
 * 整份写回的列表和文档，都从这里改：读现在的，改好，没人动过才写下，动过就再来一遍。
 * 同一份文档一次接一次。回答丢了就再读一眼，认出是自己写下的就算成了；读不到就什么也不写，并且抛出。
 */
export async function 改写文档<名 extends 集合名, 文档, 新的 extends 要存的成员<名>>(
  选项: 改写选项<名, 文档, 新的>,
): Promise<改写结果> {
  const { 集合, 查询, 问, 用户id = 获得当前用户id() ?? '' } = 选项;
  // 排着队的时候也可能换了人。
  const 安静地问 = 问 ?? 认定用户().安静取得;
  try {
    // Without a documentId the last part of the key is empty, so such rewrites of one collection
    // run one after another for that user.
    const 结果 = await 排队(`${用户id} ${集合} ${查询?.documentId ?? ''}`, () => 读改写(选项, 安静地问));
    if (结果.写了) 写成以后[集合]?.();
    return 结果;
  } catch (错误) {
    // A caller that passes its own 问 explains the failure itself; the error is thrown in both
    // cases.
    if (!问) await 提示失败(错误);
    throw 错误;
  }
}

async function 读改写<名 extends 集合名, 文档, 新的 extends 要存的成员<名>>(
  { 集合, 查询, 校验, 改 }: 改写选项<名, 文档, 新的>,
  问: 问法,
): Promise<改写结果> {
  // 每次尝试都用它：哪一次落了地，都认得出是自己的。
  const 新修订 = 新编号();
  // Holds the members of a write whose answer was lost, for comparison on the next read.
  let 没听到的: JSON对象 | undefined;
  for (let 次 = 1; ; 次 += 1) {
    const [原文] = (await 问(文档契约, 查询请求体(集合, { ...查询, limit: 1 })).catch(留着再来)).data;
    const 编号 = typeof 原文?._id === 'string' ? 原文._id : null;
    // This comes before 改, otherwise a change that already landed could be applied twice, such as
    // an entry appended to a list. The comparison covers services without revisions: amount 150
    // matches a stored 150 whatever updatedAt says, and extra stored members are ignored, but
    // lists must have equal length.
    if (原文?.revision === 新修订 || (没听到的 && 原文 && 写着(原文, 没听到的))) return { 编号, 写了: true };
    // 写法不同、该没有却写成空的，都认得；要略过别的才读得懂，写回去就丢了。
    const { 值: 现在的, 去掉的 } = 原文 ? 尽量读出(校验, 原文, true) : { 值: null, 去掉的: [] };
    // undefined means unreadable, while null means there is no document and is passed on to 改.
    if (现在的 === undefined) {
      void 获得网页日志().warn('读不懂就不写', 集合, 去掉的);
      return 留着再来(new 接口请求错误(看不懂说明(), 读不懂码));
    }
    const 新的 = 改(现在的) as JSON对象 | null;
    // Nothing to change ends the loop without a write request.
    if (!新的) return { 编号, 写了: false };
    try {
      const { id, updated } = await 问(文档写入契约, 条件写入(集合, 原文, 新的, 新修订, 查询));
      // Zero means the condition matched nothing, so the loop reads again. Any other answer,
      // including one without a count, is taken as written.
      if (updated !== 0) return { 编号: 编号 ?? id ?? null, 写了: true };
    } catch (错误) {
      // 不答修订的服务，看不出是不是自己写下的。
      if (!(错误 instanceof 网络请求错误) || 没听到的) throw 错误;
      没听到的 = 新的;
    }
    if (次 >= 最多写几次)
      throw new 接口请求错误(
        双语('这条记录别处也在改，请再试一次。', 'This was also being changed elsewhere. Please try again.'),
      );
  }
}

/** 服务不答修订，就看写下的是不是在那里。服务会多记几样；时间它自己定。 */
export const 写着 = (现在的: unknown, 写下的: unknown): boolean =>
  typeof 写下的 === 'object' && 写下的 !== null && typeof 现在的 === 'object' && 现在的 !== null
    ? (写下的 as JSON对象).length === (现在的 as JSON对象).length &&
      Object.entries(写下的).every(([名, 值]) => /At$/.test(名) || 写着((现在的 as JSON对象)[名], 值))
    : (写下的 ?? null) === (现在的 ?? null);

/** 新建也有条件：`null` 是“还没有这一份”。服务不答修订，就一样也不给它。 */
function 条件写入(
  collection: 集合名,
  原文: JSON对象 | undefined,
  新的: JSON对象,
  revision: string,
  查询?: 查询,
): 文档正文 {
  // For an existing document its own revision member decides; for a new one there is nothing to
  // look at, so the service's known ability does.
  const 有修订 = 原文 ? typeof 原文.revision === 'string' : 服务认得重复();
  // With a revision of r1 on the document read, the update applies only while r1 is still there,
  // and it stores the new one. Without revisions the filter is empty and the write carries no
  // condition.
  return {
    ...{ collection, limit: 1, skip: 0 },
    data: 有修订 ? { ...新的, revision } : 新的,
    filters: 有修订 ? { revision: (原文?.revision as string | undefined) ?? null } : {},
    ...(查询?.includeUsedUp && { includeUsedUp: true }),
    ...(原文 ? { operation: 'update', documentId: String(原文._id) } : { operation: 'add' }),
  };
}

/** 安静地问，到最后还是没成：这时才和 `调用` 一样提示用户。 */
export async function 提示失败(错误: unknown): Promise<void> {
  // Errors of other kinds pass without a prompt.
  if (!(错误 instanceof 接口请求错误 || 错误 instanceof 网络请求错误)) return;
  const status = 错误 instanceof 接口请求错误 ? 'fail' : 'unexpected';
  const 响应 = { status, data: 错误.错误码 ?? 错误.message } as const;
  // No request is sent here: the callback hands over the failed response built above. Its own
  // rejection is swallowed because callers throw the original error themselves.
  await API管理器.通用请求并处理错误(文档契约.路径, async () => 响应, true).catch(() => undefined);
}
