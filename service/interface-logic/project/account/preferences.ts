/*
 * Reads and changes a user's preference switches and AI consent, which live in columns of the user
 * row. A write either overwrites or, with fillOnly, fills only what was never set, and then
 * returns the preferences as read back from the database.
 */
import { 偏好开关们, 偏好开关表, 每个开关, type 账号偏好 } from '../../../../web/toolkit/contracts/account';
import type { 偏好修改 } from '../../../../web/toolkit/contracts/api/account';
import type { 查询者 } from '../normalized/own-rows';
import { 读数据库时间文本, 转数据库时间文本 } from './database-time';

/**
 * Keeps three states apart: null means never chosen, which differs from a stored 0.
 */
const 读开关 = (值: 0 | 1 | null): boolean | null => (值 === null ? null : 值 === 1);

export async function 读取账号偏好(db: 查询者, userId: string): Promise<账号偏好> {
  const 行 = await db
    .selectFrom('user')
    .select([...偏好开关们.map((开关) => 偏好开关表[开关].列), 'ai_consent_version', 'ai_consent_agreed_at'])
    .where('id', '=', userId)
    .executeTakeFirstOrThrow();
  return {
    ...每个开关((开关) => 读开关(行[偏好开关表[开关].列])),
    aiConsent:
      行.ai_consent_version === null || 行.ai_consent_agreed_at === null
        ? null
        : { version: 行.ai_consent_version, agreedAt: 读数据库时间文本(行.ai_consent_agreed_at).toISOString() },
  };
}

export async function 写入账号偏好(db: 查询者, userId: string, 修改: 偏好修改): Promise<账号偏好> {
  const 只填空 = 修改.fillOnly === true;
  // Kysely builders are immutable, so each set below starts from this same update and carries only
  // its own columns.
  const 更新 = db.updateTable('user').where('id', '=', userId);
  for (const 开关 of 偏好开关们) {
    const { 列 } = 偏好开关表[开关];
    const 值 = 修改[开关];
    // An absent switch leaves its column alone; false is a real value and is written as 0.
    if (值 === undefined) continue;
    const 语句 = 更新.set({ [列]: 值 ? 1 : 0 });
    await (只填空 ? 语句.where(列, 'is', null) : 语句).execute();
  }
  const { aiConsent } = 修改;
  if (aiConsent) {
    const 语句 = 更新.set({
      ai_consent_version: aiConsent.version,
      ai_consent_agreed_at: 转数据库时间文本(new Date(aiConsent.agreedAt)),
      ai_consent_withdrawn_at: null,
    });
    // 收回了的不算空着：一台旧设备记着的同意，不能把它带回来。
    const 空着的 = 语句.where('ai_consent_version', 'is', null).where('ai_consent_withdrawn_at', 'is', null);
    await (只填空 ? 空着的 : 语句).execute();
  } else if (aiConsent === null && !只填空) {
    // Only an explicit null withdraws consent. The withdrawal time stays in the row, which is what
    // blocks a later fillOnly consent and what 收回了AI同意 looks for.
    const ai_consent_withdrawn_at = 转数据库时间文本(new Date());
    await 更新.set({ ai_consent_version: null, ai_consent_agreed_at: null, ai_consent_withdrawn_at }).execute();
  }
  return 读取账号偏好(db, userId);
}

/** 只认明白收回过的：从来没有记录的，也许是旧页面，也许刚同意、还没送到。 */
export const 收回了AI同意 = async (db: 查询者, userId: string): Promise<boolean> =>
  (await db
    .selectFrom('user')
    .select('id')
    .where('id', '=', userId)
    .where('ai_consent_withdrawn_at', 'is not', null)
    .executeTakeFirst()) !== undefined;
