/*
 * Stores where a user says they came from, at most one row per user, and tells whether an answer
 * exists.
 */
import type { 来源答案 } from '../../../../web/toolkit/contracts/api/account';
import type { 查询者 } from '../normalized/own-rows';

/** 第一次的回答算数，之后的不改它。 */
export async function 记录来源答案(db: 查询者, userId: string, 答案: 来源答案): Promise<void> {
  // A repeated answer succeeds without changing the row. other_text is kept only for the option
  // 'other', trimmed, and text of spaces alone becomes null.
  await db
    .insertInto('vorbel_signup_source')
    .values({
      user_id: userId,
      option: 答案.option,
      other_text: (答案.option === 'other' && 答案.otherText?.trim()) || null,
      language: 答案.language,
      store_country: 答案.storeCountry ?? null,
    })
    .onConflict((冲突) => 冲突.column('user_id').doNothing())
    .execute();
}

export async function 读取是否已答来源问卷(db: 查询者, userId: string): Promise<boolean> {
  const 行 = await db
    .selectFrom('vorbel_signup_source')
    .select('user_id')
    .where('user_id', '=', userId)
    .executeTakeFirst();
  return 行 !== undefined;
}
