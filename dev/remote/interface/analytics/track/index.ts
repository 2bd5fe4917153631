import { Right } from '../../../../../service/framework/result';
import { globalLog } from '../../../../../service/global/global';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 校验埋点事件 } from '../../../../../web/toolkit/contracts/analytics-events';
import { 埋点契约 } from '../../../../../web/toolkit/contracts/api/analytics';
import { 计算用户业务日期 } from '../../../../../web/toolkit/contracts/business-date';
import { 远端句柄 } from '../../../model/schema';

/** 同一个事件可能送来两次。不合目录的、时间离谱的丢掉：退回去，页面只会一直重发。 */
export default 造应用接口(埋点契约, async (userId, { events }) => {
  const { time_zone } = await 远端句柄()
    .selectFrom('user')
    .select('time_zone')
    .where('id', '=', userId)
    .executeTakeFirstOrThrow();
  const 行们 = events.flatMap((值) => {
    const 校验 = 校验埋点事件(值, Date.now());
    if (!校验.通过) return [];
    const { eventId, kind, occurredAt } = 校验.事件;
    const business_date = 计算用户业务日期(occurredAt, time_zone);
    return {
      id: eventId,
      user_id: userId,
      kind,
      occurred_at: occurredAt,
      business_date,
      event_json: JSON.stringify(校验.事件),
    };
  });
  if (行们.length < events.length) await globalLog.warn('丢掉 %d 条收不下的事件', events.length - 行们.length);
  if (行们.length > 0) {
    await 远端句柄()
      .insertInto('remote_analytics_event')
      .values(行们)
      .onConflict((冲突) => 冲突.doNothing())
      .execute();
  }
  return new Right({});
});
