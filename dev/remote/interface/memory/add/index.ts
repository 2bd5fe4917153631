import { Right } from '../../../../../service/framework/result';
import { 造事务接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 添加记忆契约 } from '../../../../../web/toolkit/contracts/api/memory';
import { 记下记忆 } from '../../../model/memories';
import { 认得远端表 } from '../../../model/schema';

export default 造事务接口(添加记忆契约, async (事务, userId, 记忆) => {
  await 记下记忆(认得远端表(事务), userId, 记忆);
  return new Right({});
});
