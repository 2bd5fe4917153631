import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 即时任务管理器 } from '../../../../../service/global/global';
import { 即时任务种类名们, 服务即时任务 } from '../../../jobs/instant';
import { 造管理接口 } from '../../admin-endpoint';

/** 排进去就回答，不等它做完。 */
export default 造管理接口(
  '/api/admin-job/run-instant-job',
  { 正文: z.strictObject({ kind: z.enum(即时任务种类名们) }), 成功: z.object({ id: z.string() }) },
  async ({ kind }) => new Right({ id: 即时任务管理器.提交任务(new 服务即时任务(kind)) }),
);
