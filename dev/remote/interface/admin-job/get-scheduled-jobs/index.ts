import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 定时任务管理器 } from '../../../../../service/global/global';
import { 造管理接口 } from '../../admin-endpoint';

const 任务模式 = z.object({
  id: z.string(),
  name: z.string(),
  cron: z.string(),
  status: z.enum(['未启动', '运行中']),
  nextRunAt: z.number().nullable(),
  lastRunAt: z.number().nullable(),
  runCount: z.int(),
});

export default 造管理接口(
  '/api/admin-job/get-scheduled-jobs',
  { 正文: z.strictObject({}), 成功: z.object({ jobs: z.array(任务模式) }) },
  async () => {
    const jobs = 定时任务管理器.获取任务列表().map((信息) => ({
      id: 信息.id,
      name: 信息.名称,
      cron: 信息.表达式,
      status: 信息.状态,
      nextRunAt: 信息.下次执行时间?.getTime() ?? null,
      lastRunAt: 信息.最后执行时间?.getTime() ?? null,
      runCount: 信息.执行次数,
    }));
    return new Right({ jobs });
  },
);
