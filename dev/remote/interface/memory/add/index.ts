import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 记下记忆 } from '../../../model/memories';
import { 造远端接口 } from '../../remote-endpoint';

const 正文 = z.object({
  content: z.string().trim().min(1).max(2000),
  category: z.string().min(1).max(50),
  categoryV2: z.string().min(1).max(50).optional(),
  source: z.string().min(1).max(50),
});

export default 造远端接口('/api/project/vorbel/memory/add', { 正文, 成功: z.object({}) }, async (userId, 记忆) => {
  await 记下记忆(userId, 记忆);
  return new Right({});
});
