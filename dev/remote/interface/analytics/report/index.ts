import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { IANA时区Schema, 业务日期Schema } from '../../../../../web/toolkit/contracts/business-date';
import { 远端句柄 } from '../../../model/schema';
import { 造远端接口 } from '../../remote-endpoint';

const 短文本 = z.string().max(200);
const 使用记录 = z.object({
  deviceId: 短文本,
  brand: 短文本,
  model: 短文本,
  platform: 短文本,
  appVersion: 短文本,
  id: 短文本.min(1),
  kind: z.literal('voice_call'),
  date: 业务日期Schema,
  timeZone: IANA时区Schema,
  startedAt: z.iso.datetime(),
  seconds: z.number().min(0),
  finished: z.boolean(),
});

/** 同一通电话会越送越长，以最后一次为准。 */
export default 造远端接口(
  '/api/project/vorbel/analytics/report',
  { 正文: z.object({ records: z.array(使用记录).max(100) }), 成功: z.object({}) },
  async (userId, { records }) => {
    for (const 记录 of records) {
      const record_json = JSON.stringify(记录);
      await 远端句柄()
        .insertInto('remote_usage_record')
        .values({ id: 记录.id, user_id: userId, kind: 记录.kind, record_json })
        .onConflict((冲突) => 冲突.columns(['user_id', 'id']).doUpdateSet({ record_json }))
        .execute();
    }
    return new Right({});
  },
);
