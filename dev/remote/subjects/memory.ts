/*
 * Keeps a user's memories in remote_memory and serves adding, counting, listing, emphasising and
 * deleting them, plus extraction from a chat transcript. The queries written here filter by
 * user_id, so an id belonging to someone else behaves like one that does not exist. Seeding fills
 * the same table with sample rows.
 */
import { Left, Right } from '../../../service/framework/result';
import { 造事务接口, 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 提取聊天记忆契约 } from '../../../web/toolkit/contracts/api/chat';
import {
  删除记忆契约,
  添加记忆契约,
  记忆列表契约,
  记忆数契约,
  重点记住契约,
} from '../../../web/toolkit/contracts/api/memory';
import { 实现函数 } from '../functions/function';
import { 记下记忆, 记下话里的事 } from '../model/memories';
import { 只做一次 } from '../model/per-user';
import { 认得远端表, 远端事务, 远端句柄 } from '../model/schema';
import { 三个月的记忆, 平常的记忆 } from '../seeds/content/memories';
import type { 主题 } from './subject';

const 添加记忆 = 造事务接口(添加记忆契约, async (事务, userId, 记忆) => {
  await 记下记忆(认得远端表(事务), userId, 记忆);
  return new Right({});
});

const 数记忆 = 造应用接口(记忆数契约, async (userId) => {
  // An aggregate without grouping returns one row even when nothing matches, so a user with no
  // memories gets 0 and not an exception.
  const 结果 = await 远端句柄()
    .selectFrom('remote_memory')
    .select(({ fn }) => fn.countAll<number>().as('count'))
    .where('user_id', '=', userId)
    .executeTakeFirstOrThrow();
  return new Right(结果);
});

const 列出记忆 = 造应用接口(记忆列表契约, async (userId) => {
  const 行们 = await 远端句柄()
    .selectFrom('remote_memory')
    .selectAll()
    .where('user_id', '=', userId)
    .orderBy('created_at', 'desc')
    .execute();
  // A null category_v2 is left out of the reply altogether, not sent as null.
  const memories = 行们.map((行) => ({
    _id: 行.id,
    content: 行.content,
    category: 行.category,
    ...(行.category_v2 === null ? {} : { categoryV2: 行.category_v2 }),
    source: 行.source,
    weight: 行.weight,
    createdAt: 行.created_at,
    updatedAt: 行.updated_at,
  }));
  return new Right({ memories });
});

const 重点记住 = 造事务接口(重点记住契约, async (事务, 用户id, { id }) => {
  // The database adds the 1 itself, so no earlier read can make the weight stale. The returned id
  // shows whether a row matched; without one the answer is Left.
  const 改了的 = await 认得远端表(事务)
    .updateTable('remote_memory')
    .set((式) => ({ weight: 式('weight', '+', 1), updated_at: new Date().toISOString() }))
    .where('user_id', '=', 用户id)
    .where('id', '=', id)
    .returning('id')
    .executeTakeFirst();
  return 改了的 ? new Right({}) : new Left('记忆不存在' as const);
});

const 删除记忆 = 造应用接口(删除记忆契约, async (用户id, { id }) => {
  // Deleting an id that is already gone still answers Right, so a repeated request gets the same
  // reply.
  await 远端事务((事务) =>
    事务.deleteFrom('remote_memory').where('user_id', '=', 用户id).where('id', '=', id).execute(),
  );
  return new Right({});
});

/** 同一批再来不再整理：这中间删掉的记忆不会又回来。 */
const 提取记忆 = 实现函数(提取聊天记忆契约, (用户id, { transcript, documentId, lastMessageId }) =>
  只做一次(用户id, `${documentId}:${lastMessageId}`, async () => ({
    success: true as const,
    count: await 记下话里的事(用户id, transcript.replace(/^用户：/gm, '')),
  })),
);

export const 记忆: 主题 = {
  接口们: [添加记忆, 数记忆, 列出记忆, 重点记住, 删除记忆],
  函数们: [提取记忆],
  async 放种子(放, 种子) {
    if (种子 === 'new') return;
    const 行们 = (种子 === 'three-months' ? 三个月的记忆 : 平常的记忆).map(([category, 中文, 英文], 序) => {
      // Multiplying by 37 modulo 88 scatters the rows between 1 and 88 days back: row 0 lands on
      // day -1, row 1 on -38, row 3 on -24. As 37 and 88 share no factor, the first 88 rows get
      // different days.
      const 时间 = new Date(放.时刻(放.日期(-1 - ((序 * 37) % 88)), 21)).toISOString();
      return {
        ...{ id: 放.编号(`记忆${序}`), user_id: 放.用户id, content: 放.语言 === 'en-US' ? 英文 : 中文 },
        ...{ category, category_v2: null, source: 'chat', weight: 序 % 13 === 12 ? 2 : 1 },
        ...{ created_at: 时间, updated_at: 时间 },
      };
    });
    await 放.事务.insertInto('remote_memory').values(行们).execute();
  },
};
