import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 时刻可收 } from '../../../../../web/toolkit/contracts/analytics-events';
import { 使用记录契约 } from '../../../../../web/toolkit/contracts/api/analytics';
import { 远端句柄 } from '../../../model/schema';

const 一天秒数 = 86_400;

/**
 * 同一通电话会越送越长，以最后一次为准。
 * 离谱的不退回去，那会挡住同一批里别的：时间不对的丢掉，秒数最多算一天。
 */
export default 造应用接口(使用记录契约, async (userId, { records }) => {
  for (const 记录 of records) {
    if (!时刻可收(Date.parse(记录.startedAt), Date.now())) continue;
    const record_json = JSON.stringify({ ...记录, seconds: Math.min(记录.seconds, 一天秒数) });
    await 远端句柄()
      .insertInto('remote_usage_record')
      .values({ id: 记录.id, user_id: userId, kind: 记录.kind, record_json })
      .onConflict((冲突) => 冲突.columns(['user_id', 'id']).doUpdateSet({ record_json }))
      .execute();
  }
  return new Right({});
});
