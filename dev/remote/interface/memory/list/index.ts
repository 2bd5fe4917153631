import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 远端句柄 } from '../../../model/schema';
import { 造远端接口 } from '../../remote-endpoint';

const 记忆模式 = z.object({
  _id: z.string(),
  content: z.string(),
  category: z.string(),
  categoryV2: z.string().optional(),
  source: z.string(),
  weight: z.number(),
  createdAt: z.string(),
  updatedAt: z.string(),
});

export default 造远端接口(
  '/api/project/vorbel/memory/list',
  { 正文: z.object({}), 成功: z.object({ memories: z.array(记忆模式) }) },
  async (userId) => {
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
  },
);
