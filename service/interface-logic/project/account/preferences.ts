import { 偏好开关们, 偏好开关表, 每个开关, type 账号偏好 } from '../../../../web/toolkit/contracts/account';
import type { 偏好修改 } from '../../../../web/toolkit/contracts/api/account';
import type { 查询者 } from '../normalized/own-rows';
import { 读数据库时间文本, 转数据库时间文本 } from './database-time';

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
  const 更新 = db.updateTable('user').where('id', '=', userId);
  for (const 开关 of 偏好开关们) {
    const { 列 } = 偏好开关表[开关];
    const 值 = 修改[开关];
    if (值 === undefined) continue;
    const 语句 = 更新.set({ [列]: 值 ? 1 : 0 });
    await (只填空 ? 语句.where(列, 'is', null) : 语句).execute();
  }
  const { aiConsent } = 修改;
  if (aiConsent) {
    const 语句 = 更新.set({
      ai_consent_version: aiConsent.version,
      ai_consent_agreed_at: 转数据库时间文本(new Date(aiConsent.agreedAt)),
    });
    await (只填空 ? 语句.where('ai_consent_version', 'is', null) : 语句).execute();
  } else if (aiConsent === null && !只填空) {
    await 更新.set({ ai_consent_version: null, ai_consent_agreed_at: null }).execute();
  }
  return 读取账号偏好(db, userId);
}
