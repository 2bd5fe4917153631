/*
 * Stores whether the user takes part in experience improvement, and when that was last set. The
 * time is renewed even if the value stays the same.
 */
import { 体验优化契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { Right } from '../../../../../framework/result';
import { 转数据库时间文本 } from '../../../../../interface-logic/project/account/database-time';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';

export default 造事务接口(体验优化契约, async (事务, userId, { enabled }) => {
  // Read once, so the stored time and the returned updatedAt come from the same instant.
  const 现在 = new Date();
  await 事务
    .updateTable('user')
    .set({
      experience_improvement_enabled: enabled ? 1 : 0,
      experience_improvement_updated_at: 转数据库时间文本(现在),
    })
    .where('id', '=', userId)
    .execute();
  return new Right({ enabled, updatedAt: 现在.toISOString() });
});
