import { Right } from '../../../../../service/framework/result';
import { 即时任务管理器 } from '../../../../../service/global/global';
import { 运行即时任务契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 服务即时任务 } from '../../../jobs/instant';
import { 造管理接口 } from '../../admin-endpoint';

/** 排进去就回答，不等它做完。 */
export default 造管理接口(
  运行即时任务契约,
  async ({ kind }) => new Right({ id: 即时任务管理器.提交任务(new 服务即时任务(kind)) }),
);
