import * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { 即时任务管理器, 定时任务管理器 } from '../../../../../service/global/global';
import { 服务即时任务 } from '../../../jobs/instant';
import { 服务定时任务 } from '../../../jobs/scheduled';
import { 造管理接口 } from '../../admin-endpoint';
import { 日志回答模式, 读取并跟随日志 } from '../../follow-log';

export default 造管理接口(
  '/api/admin-job/get-job-log',
  { 正文: z.strictObject({ id: z.string() }), 失败: ['任务不存在'], 成功: 日志回答模式 },
  async ({ id }, 推送通道) => {
    const 任务 = 定时任务管理器.通过id获得任务(id) ?? 即时任务管理器.查询任务((项) => 项.获得id() === id)[0];
    if (!(任务 instanceof 服务定时任务 || 任务 instanceof 服务即时任务)) return new Left('任务不存在');
    return new Right(读取并跟随日志(任务.日志, 推送通道));
  },
);
