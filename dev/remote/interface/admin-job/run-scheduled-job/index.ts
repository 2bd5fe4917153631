import { Left, Right } from '../../../../../service/framework/result';
import { 定时任务管理器 } from '../../../../../service/global/global';
import { 运行定时任务契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 造管理接口 } from '../../admin-endpoint';

/** 等它做完再回答；没做成的原因在它的日志里。 */
export default 造管理接口(运行定时任务契约, async ({ id }) =>
  (await 定时任务管理器.手动触发任务(id)) ? new Right({}) : new Left('任务没有成功'),
);
