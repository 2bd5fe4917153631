/*
 * Records which privacy policy version a user has agreed to, and when. A version that still needs
 * agreement is refused before any query runs; otherwise the stored row decides between answering
 * with the old time and writing a new one.
 */
import { 同意政策契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { Left, Right } from '../../../../../framework/result';
import { 转数据库时间文本 } from '../../../../../interface-logic/project/account/database-time';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 政策版本需要重新同意 } from '../../../../../model/project/account';

/** 同意过这一版的，再来一次也保留第一次的时间。 */
export default 造事务接口(同意政策契约, async (事务, userId, { version }) => {
  if (政策版本需要重新同意(version)) return new Left('版本不是当前版本');
  const 用户 = await 事务
    .selectFrom('user')
    .select(['privacy_policy_version', 'privacy_policy_agreed_at'])
    .where('id', '=', userId)
    .executeTakeFirstOrThrow();
  // A matching version without a time does not count as agreed, so it falls through and gets a
  // time now.
  if (用户.privacy_policy_version === version && 用户.privacy_policy_agreed_at !== null) {
    return new Right({ version, agreedAt: 用户.privacy_policy_agreed_at });
  }
  const agreedAt = 转数据库时间文本(new Date());
  await 事务
    .updateTable('user')
    .set({ privacy_policy_version: version, privacy_policy_agreed_at: agreedAt })
    .where('id', '=', userId)
    .execute();
  return new Right({ version, agreedAt });
});
