import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 记忆列表契约 } from '../../../../../web/toolkit/contracts/api/memory';
import { 远端句柄 } from '../../../model/schema';

export default 造应用接口(记忆列表契约, async (userId) => {
  const 行们 = await 远端句柄()
    .selectFrom('remote_memory')
    .selectAll()
    .where('user_id', '=', userId)
    .orderBy('created_at', 'desc')
    .execute();
  const memories = 行们.map((行) => ({
    _id: 行.id,
    content: 行.content,
    category: 行.category,
    ...(行.category_v2 === null ? {} : { categoryV2: 行.category_v2 }),
    source: 行.source,
    weight: 行.weight,
    createdAt: 行.created_at,
    updatedAt: 行.updated_at,
  }));
  return new Right({ memories });
});
