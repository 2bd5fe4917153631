/*
 * Picks sentences about the speaker out of chat text and stores them as memories, one per user and
 * exact wording. 记下话里的事 does both in one transaction, so a failure stores none of them.
 */
import type { Transaction } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import { type 全部表, 远端事务 } from './schema';

export type 新记忆 = { content: string; category: string; categoryV2?: string | undefined; source: string };

/** 同一句话再来一次（断网后重发），仍是同一条记忆，答 false。 */
export async function 记下记忆(
  事务: Transaction<全部表>,
  用户id: string,
  { content, category, categoryV2, source }: 新记忆,
): Promise<boolean> {
  const 现在 = new Date().toISOString();
  const 已有 = await 事务
    .selectFrom('remote_memory')
    .select('id')
    .where('user_id', '=', 用户id)
    .where('content', '=', content)
    .executeTakeFirst();
  if (已有) return false;
  await 事务
    .insertInto('remote_memory')
    .values({
      id: randomUUID(),
      user_id: 用户id,
      content,
      category,
      category_v2: categoryV2 ?? null,
      source,
      weight: 1,
      created_at: 现在,
      updated_at: 现在,
    })
    .execute();
  return true;
}

/**
 * The first matching pattern decides the category, so order matters.
 */
const 值得记的说法: [说法: RegExp, 分类: string][] = [
  [/^我(?:对.+过敏|容易|总是?长)|^I(?:['’]m| am) allergic to /i, '困扰'],
  [/^我(?:很|最|不)?(?:喜欢|爱|讨厌).|^I (?:really |don['’]t )?(?:like|love|hate|prefer) /i, '偏好'],
  [/^我(?:每天|每周|经常|习惯|一般).|^I (?:usually|always|often) /i, '习惯'],
];

const 一次最多看几句 = 200;

/** 说自己的句子才记，问句不算。 */
export const 找出值得记的 = (话: string) =>
  (话.match(/[^。！？.!?\n]+[？?]?/g) ?? []).slice(0, 一次最多看几句).flatMap((句子) => {
    // The split keeps a closing question mark so that the filter below can see it. '我喜欢跑步。你呢？'
    // gives '我喜欢跑步', kept as 偏好, and '你呢？', dropped.
    const content = 句子.trim();
    const category = 值得记的说法.find(([说法]) => 说法.test(content))?.[1];
    return category && content.length <= 200 && !/[吗？?]$/.test(content) ? [{ content, category }] : [];
  });

/** 答新记下了几条。 */
export function 记下话里的事(用户id: string, 话: string): Promise<number> {
  return 远端事务(async (事务) => {
    let 条数 = 0;
    // Sentences are stored one after another, so a repeat within the same text finds the first and
    // adds 0.
    for (const 记忆 of 找出值得记的(话)) 条数 += Number(await 记下记忆(事务, 用户id, { ...记忆, source: 'chat' }));
    return 条数;
  });
}
