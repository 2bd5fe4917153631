import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 记忆数契约 } from '../../../../../web/toolkit/contracts/api/memory';
import { 远端句柄 } from '../../../model/schema';

export default 造应用接口(记忆数契约, async (userId) => {
  const 结果 = await 远端句柄()
    .selectFrom('remote_memory')
    .select(({ fn }) => fn.countAll<number>().as('count'))
    .where('user_id', '=', userId)
    .executeTakeFirstOrThrow();
  return new Right(结果);
});
