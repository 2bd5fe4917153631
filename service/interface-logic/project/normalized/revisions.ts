import { v4 as randomUUID } from 'uuid';
import { 限长文本 } from '../../../../web/toolkit/contracts/limited-text';
import { 可存标识模式 } from '../../../../web/toolkit/contracts/storable-id';
import type { 查询者 } from './own-rows';
import type { 业务集合 } from './vorbel-normalized-tools';

/** 有修订以前就存着、后来没再写过的文档，都是它。 */
const 最初的修订 = '0';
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
  const revision = 选好的 === undefined ? randomUUID() : 修订模式.parse(选好的);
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
  return (编号) => 修订们.get(编号) ?? 最初的修订;
}

export async function 忘掉修订(db: 查询者, userId: string, 集合: 业务集合, 编号: string): Promise<void> {
  await db
    .deleteFrom('vorbel_document_revision')
    .where('user_id', '=', userId)
    .where('collection', '=', 集合)
    .where('document_id', '=', 编号)
    .execute();
}
