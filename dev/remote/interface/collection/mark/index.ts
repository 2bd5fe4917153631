import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 业务日期Schema } from '../../../../../web/toolkit/contracts/business-date';
import { 远端句柄 } from '../../../model/schema';
import { 造远端接口 } from '../../remote-endpoint';

const 共有 = { targetId: z.string().min(1).max(200), businessDate: 业务日期Schema, marked: z.boolean() };
const 正文 = z.discriminatedUnion('kind', [
  z.object({ ...共有, kind: z.literal('协议任务'), protocolId: z.string().min(1).max(200) }),
  z.object({ ...共有, kind: z.literal('餐次') }),
]);

/** “今天没做”和“这餐没吃”：如实说了，就留着。 */
export default 造远端接口(
  '/api/project/vorbel/collection/mark',
  { 正文, 成功: z.object({}) },
  async (userId, { marked, ...内容 }) => {
    const 标记 = {
      user_id: userId,
      kind: 内容.kind,
      business_date: 内容.businessDate,
      target_id: 内容.targetId,
      protocol_id: 内容.kind === '协议任务' ? 内容.protocolId : '',
    };
    const 句柄 = 远端句柄();
    if (marked) {
      await 句柄
        .insertInto('remote_collection_mark')
        .values(标记)
        .onConflict((冲突) => 冲突.doNothing())
        .execute();
    } else {
      await 句柄
        .deleteFrom('remote_collection_mark')
        .where(({ and }) => and(标记))
        .execute();
    }
    return new Right({});
  },
);
