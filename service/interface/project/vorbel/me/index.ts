/*
 * Gathers the account summary in a single transaction, reading the user row first and then seen
 * marks, calendar, preferences and questionnaire state for the same userId.
 */
import { 账号契约 } from '../../../../../web/toolkit/contracts/api/account';
import { Right } from '../../../../framework/result';
import { 读取账号偏好 } from '../../../../interface-logic/project/account/preferences';
import { 读取账号已看状态 } from '../../../../interface-logic/project/account/seen-state';
import { 读取是否已答来源问卷 } from '../../../../interface-logic/project/account/signup-source';
import { 造事务接口 } from '../../../../interface-logic/project/app-interface';
import { 去除区号 } from '../../../../interface-logic/project/normalized/vorbel-normalized-read';
import { 读取用户日历 } from '../../../../interface-logic/project/vorbel-user-calendar-service';
import { 只留旧教程标识 } from '../../../../model/project/account';

/** 应用启动和回到前台时读的一切。 */
export default 造事务接口(账号契约, async (事务, userId) => {
  // A missing row throws here instead of giving a Left, so the code below can rely on the user.
  const 用户 = await 事务.selectFrom('user').selectAll().where('id', '=', userId).executeTakeFirstOrThrow();
  // 教程组 is sent twice: whole as seenMarks, and filtered by 只留旧教程标识 as tutorialSeen.
  const { 教程组, 已看集合 } = await 读取账号已看状态(事务, userId);
  const { businessDate, weekStartDate } = await 读取用户日历(事务, userId);
  // Flags are stored as numbers, and === 1 turns them into real booleans, with 0 and null both
  // giving false.
  return new Right({
    id: userId,
    nickname: 用户.nickname,
    avatarUrl: 用户.avatar_url,
    phone: 去除区号(用户.phone),
    hasOnboarded: 用户.has_onboarded === 1,
    timeZone: 用户.time_zone,
    experienceImprovementEnabled: 用户.experience_improvement_enabled === 1,
    privacyPolicyVersion: 用户.privacy_policy_version,
    tutorialSeen: 只留旧教程标识(教程组),
    seenMarks: 教程组,
    seenSets: 已看集合,
    preferences: await 读取账号偏好(事务, userId),
    signupSourceAnswered: await 读取是否已答来源问卷(事务, userId),
    calendar: { businessDate, weekStartDate },
    safeRepeats: true,
  });
});
