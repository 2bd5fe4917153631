/*
 * Tracks one revision per user, collection and document, so a writer can tell whether the copy it
 * saw is still current. 换修订 sets a new one after a write, 读取修订 looks up many at once, and 记住删了
 * records a deletion. Collections whose ids are used once keep a deletion mark; the others lose
 * their row.
 */
import { v4 as randomUUID } from 'uuid';
import { 限长文本 } from '../../../../web/toolkit/contracts/limited-text';
import { 可存标识模式 } from '../../../../web/toolkit/contracts/storable-id';
import type { 查询者 } from './own-rows';
import type { 业务集合 } from './vorbel-normalized-tools';

/** 有修订以前就存着、后来没再写过的文档，都是它。 */
const 最初的修订 = '0';
/** 空的修订谁也选不了：这一份已经删了。 */
const 已删 = '';
/** 别的集合，同一个编号删了以后还会有新的一份。 */
export const 编号只用一次: ReadonlySet<业务集合> = new Set([
  'diet_records',
  'user_chat_conversations',
  'user_feedback',
  'user_menstrual_cycles',
  'user_protocols',
  'user_weekly_reports',
]);
const 修订模式 = 限长文本(100, 可存标识模式).min(1);

/**
 * 文档每写一次就换一个修订，整份写回的人凭它知道自己看的是不是最新的。
 * 页面自己选好的就用它的：回答丢了，它还认得出。绕过文档库改了文档的行，也要来换一个。
 */
export async function 换修订(
  db: 查询者,
  user_id: string,
  collection: 业务集合,
  document_id: string,
  选好的?: unknown,
): Promise<void> {
  // A revision chosen by the page must pass 修订模式, otherwise this throws and nothing is written.
  await 写下修订(db, user_id, collection, document_id, 选好的 === undefined ? randomUUID() : 修订模式.parse(选好的));
}

async function 写下修订(
  db: 查询者,
  user_id: string,
  collection: 业务集合,
  document_id: string,
  revision: string,
): Promise<void> {
  // The insert becomes an update when the document already has a revision, so the latest one
  // replaces it.
  await db
    .insertInto('vorbel_document_revision')
    .values({ user_id, collection, document_id, revision })
    .onConflict((冲突) => 冲突.columns(['user_id', 'collection', 'document_id']).doUpdateSet({ revision }))
    .execute();
}

export async function 读取修订(
  db: 查询者,
  userId: string,
  集合: 业务集合,
  编号们: readonly string[],
): Promise<(编号: string) => string> {
  // With no ids there is nothing to look up, so the query is skipped.
  const 行们 =
    编号们.length === 0
      ? []
      : await db
          .selectFrom('vorbel_document_revision')
          .select(['document_id', 'revision'])
          .where('user_id', '=', userId)
          .where('collection', '=', 集合)
          .where('document_id', 'in', 编号们)
          .execute();
  const 修订们 = new Map(行们.map(({ document_id, revision }) => [document_id, revision]));
  // Returns a lookup function: an id without a row gives 最初的修订, so callers need not handle a
  // missing value.
  return (编号) => 修订们.get(编号) ?? 最初的修订;
}

/** 迟到的那次新建，不能让删掉的又回来。 */
export async function 记住删了(db: 查询者, userId: string, 集合: 业务集合, 编号: string): Promise<void> {
  if (编号只用一次.has(集合)) return 写下修订(db, userId, 集合, 编号, 已删);
  // With the row gone, the id reads as 最初的修订 again and a new document may take it.
  await db
    .deleteFrom('vorbel_document_revision')
    .where('user_id', '=', userId)
    .where('collection', '=', 集合)
    .where('document_id', '=', 编号)
    .execute();
}

/**
 * Can be true only where 记住删了 leaves the mark; for other collections a deleted id gives false.
 */
export const 删掉过 = async (db: 查询者, userId: string, 集合: 业务集合, 编号: string): Promise<boolean> =>
  (await 读取修订(db, userId, 集合, [编号]))(编号) === 已删;
