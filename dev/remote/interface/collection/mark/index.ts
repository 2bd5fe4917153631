import { Right } from '../../../../../service/framework/result';
import { 造事务接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 如实标记契约 } from '../../../../../web/toolkit/contracts/api/collection';
import { 认得远端表 } from '../../../model/schema';

/** “今天没做”和“这餐没吃”：如实说了，就留着。 */
export default 造事务接口(如实标记契约, async (事务, userId, { marked, ...内容 }) => {
  const 标记 = {
    user_id: userId,
    kind: 内容.kind,
    business_date: 内容.businessDate,
    target_id: 内容.targetId,
    protocol_id: 内容.kind === '协议任务' ? 内容.protocolId : '',
  };
  const 库 = 认得远端表(事务);
  if (marked) {
    await 库
      .insertInto('remote_collection_mark')
      .values(标记)
      .onConflict((冲突) => 冲突.doNothing())
      .execute();
  } else {
    await 库
      .deleteFrom('remote_collection_mark')
      .where(({ and }) => and(标记))
      .execute();
  }
  return new Right({});
});
