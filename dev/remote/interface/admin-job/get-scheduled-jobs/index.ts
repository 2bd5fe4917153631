/*
 * Lists the scheduled jobs with their status and run times for the admin page.
 */
import { Right } from '../../../../../service/framework/result';
import { 定时任务管理器 } from '../../../../../service/global/global';
import { 定时任务契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 造管理接口 } from '../../admin-endpoint';

export default 造管理接口(定时任务契约, async () => {
  // Dates go out as milliseconds; a missing next or last run becomes null instead of a dropped
  // field.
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
});
