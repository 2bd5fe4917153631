/*
 * Stores the chosen categories and the answers about physical condition in the profile's
 * onboarding state. Confirmations that are too old are turned away before the database is touched;
 * the rest is read, merged and written in one transaction.
 */
import { 换修订 } from '../../../service/interface-logic/project/normalized/revisions';
import { 解析对象 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-tools';
import { 保存生成设置契约, 安全回答有效毫秒, 要确认安全码 } from '../../../web/toolkit/contracts/api/guide';
import { 远端事务 } from '../model/schema';
import { 实现函数 } from './function';

/** 写说明书之前的选择，留在档案里；页面拿它的时间和草稿比先后。 */
export const 记下生成设置 = 实现函数(保存生成设置契约, async (用户id, { categories, safetyScreen }) => {
  const 现在 = Date.now();
  // A missing confirmation time counts as now and therefore passes the age check.
  const { confirmedAt = 现在 } = safetyScreen;
  if (现在 - confirmedAt > 安全回答有效毫秒) return { error: 要确认安全码 };
  return 远端事务(async (事务) => {
    const 档案 = await 事务
      .selectFrom('vorbel_profile')
      .select('onboarding_state_json')
      .where('user_id', '=', 用户id)
      .executeTakeFirst();
    if (!档案) return { error: 'profile_incomplete' };
    // Spreading the old state first keeps its other keys. A confirmation time ahead of the server
    // clock is pulled back to now, so it cannot stay valid for longer.
    const 阶段 = {
      ...解析对象(档案.onboarding_state_json),
      protocolPreferences: { categories, updatedAt: 现在 },
      safetyScreen: { ...safetyScreen, confirmedAt: Math.min(confirmedAt, 现在) },
    };
    await 事务
      .updateTable('vorbel_profile')
      .set({ onboarding_state_json: JSON.stringify(阶段), updated_at: new Date(现在).toISOString() })
      .where('user_id', '=', 用户id)
      .execute();
    await 换修订(事务, 用户id, 'user_profiles', 用户id);
    return { success: true };
  });
});
