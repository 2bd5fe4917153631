import * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { 定时任务管理器 } from '../../../../../service/global/global';
import { 造管理接口 } from '../../admin-endpoint';

/** 等它做完再回答；没做成的原因在它的日志里。 */
export default 造管理接口(
  '/api/admin-job/run-scheduled-job',
  { 正文: z.strictObject({ id: z.string() }), 失败: ['任务没有成功'], 成功: z.object({}) },
  async ({ id }) => ((await 定时任务管理器.手动触发任务(id)) ? new Right({}) : new Left('任务没有成功')),
);
