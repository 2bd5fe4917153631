import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 添加记忆契约 } from '../../../../../web/toolkit/contracts/api/memory';
import { 记下记忆 } from '../../../model/memories';

export default 造应用接口(添加记忆契约, async (userId, 记忆) => {
  await 记下记忆(userId, 记忆);
  return new Right({});
});
