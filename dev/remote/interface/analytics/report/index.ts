import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 使用记录契约 } from '../../../../../web/toolkit/contracts/api/analytics';
import { 远端句柄 } from '../../../model/schema';

/** 同一通电话会越送越长，以最后一次为准。 */
export default 造应用接口(使用记录契约, async (userId, { records }) => {
  for (const 记录 of records) {
    const record_json = JSON.stringify(记录);
    await 远端句柄()
      .insertInto('remote_usage_record')
      .values({ id: 记录.id, user_id: userId, kind: 记录.kind, record_json })
      .onConflict((冲突) => 冲突.columns(['user_id', 'id']).doUpdateSet({ record_json }))
      .execute();
  }
  return new Right({});
});
