import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 远端句柄 } from '../../../model/schema';
import { 造远端接口 } from '../../remote-endpoint';

export default 造远端接口(
  '/api/project/vorbel/memory/count',
  { 正文: z.object({}), 成功: z.object({ count: z.int() }) },
  async (userId) => {
    const 结果 = await 远端句柄()
      .selectFrom('remote_memory')
      .select(({ fn }) => fn.countAll<number>().as('count'))
      .where('user_id', '=', userId)
      .executeTakeFirstOrThrow();
    return new Right(结果);
  },
);
