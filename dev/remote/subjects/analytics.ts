/*
 * Stores the usage records and events that the app sends in batches. Both endpoints drop entries
 * they can't accept and still answer with success, so one bad entry doesn't block the rest. They
 * differ on repeats: a usage record is overwritten by the newer one, while an event keeps its
 * first version.
 */
import { Right } from '../../../service/framework/result';
import { globalLog } from '../../../service/global/global';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 时刻可收, 校验埋点事件 } from '../../../web/toolkit/contracts/analytics-events';
import { 使用记录契约, 埋点契约 } from '../../../web/toolkit/contracts/api/analytics';
import { 计算用户业务日期 } from '../../../web/toolkit/contracts/business-date';
import { 远端句柄 } from '../model/schema';
import type { 主题 } from './subject';

const 一天秒数 = 86_400;

/**
 * 同一通电话会越送越长，以最后一次为准。
 * 离谱的不退回去，那会挡住同一批里别的：时间不对的丢掉，秒数最多算一天。
 */
const 上报使用记录 = 造应用接口(使用记录契约, async (userId, { records }) => {
  for (const 记录 of records) {
    if (!时刻可收(Date.parse(记录.startedAt), Date.now())) continue;
    // A record of 100,000 seconds is stored as 86,400. On a repeat only this JSON is replaced.
    const record_json = JSON.stringify({ ...记录, seconds: Math.min(记录.seconds, 一天秒数) });
    await 远端句柄()
      .insertInto('remote_usage_record')
      .values({ id: 记录.id, user_id: userId, kind: 记录.kind, record_json })
      .onConflict((冲突) => 冲突.columns(['user_id', 'id']).doUpdateSet({ record_json }))
      .execute();
  }
  return new Right({});
});

/** 同一个事件可能送来两次。不合目录的、时间离谱的丢掉：退回去，页面只会一直重发。 */
const 上报事件 = 造应用接口(埋点契约, async (userId, { events }) => {
  const { time_zone } = await 远端句柄()
    .selectFrom('user')
    .select('time_zone')
    .where('id', '=', userId)
    .executeTakeFirstOrThrow();
  const 行们 = events.flatMap((值) => {
    const 校验 = 校验埋点事件(值, Date.now());
    if (!校验.通过) return [];
    const { eventId, kind, occurredAt } = 校验.事件;
    // The day comes from when the event happened, in the time zone now stored for the user, not
    // from when it arrived.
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
  // Counts refused events only; repeats pass here and are skipped by the insert.
  if (行们.length < events.length) await globalLog.warn('丢掉 %d 条收不下的事件', events.length - 行们.length);
  // If all were dropped there are no rows, and an insert without values is not valid SQL.
  if (行们.length > 0) {
    await 远端句柄()
      .insertInto('remote_analytics_event')
      .values(行们)
      .onConflict((冲突) => 冲突.doNothing())
      .execute();
  }
  return new Right({});
});

export const 使用统计: 主题 = { 接口们: [上报使用记录, 上报事件] };
