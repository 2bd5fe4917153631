/*
 * Lists the service's instant jobs for the admin page, with times in milliseconds and null where a
 * job has no start or end time.
 */
import { Right } from '../../../../../service/framework/result';
import { 即时任务管理器 } from '../../../../../service/global/global';
import { 即时任务契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 服务即时任务 } from '../../../jobs/instant';
import { 造管理接口 } from '../../admin-endpoint';

/** 最新的在前。 */
export default 造管理接口(即时任务契约, async () => {
  // filter makes a new array, so the reverse below leaves the manager's list alone.
  const 任务们 = 即时任务管理器.获得所有任务列表().filter((任务) => 任务 instanceof 服务即时任务);
  const jobs = 任务们.reverse().map((任务) => ({
    id: 任务.获得id(),
    kind: 任务.种类,
    name: 任务.获得名称(),
    status: 任务.获得当前状态(),
    createdAt: 任务.获得创建时间().getTime(),
    startedAt: 任务.获得开始时间()?.getTime() ?? null,
    endedAt: 任务.获得结束时间()?.getTime() ?? null,
    result: 任务.获得结果(),
  }));
  return new Right({ jobs });
});
