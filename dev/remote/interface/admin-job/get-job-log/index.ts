/*
 * Finds a scheduled or instant job by id and answers with its log, handing over the push channel
 * for following it.
 */
import { Left, Right } from '../../../../../service/framework/result';
import { 即时任务管理器, 定时任务管理器 } from '../../../../../service/global/global';
import { 任务日志契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 服务即时任务 } from '../../../jobs/instant';
import { 服务定时任务 } from '../../../jobs/scheduled';
import { 造管理接口 } from '../../admin-endpoint';
import { 读取并跟随日志 } from '../../follow-log';

export default 造管理接口(任务日志契约, async ({ id }, 推送通道, 管理员id) => {
  const 任务 = 定时任务管理器.通过id获得任务(id) ?? 即时任务管理器.查询任务((项) => 项.获得id() === id)[0];
  // This also catches an unknown id, since undefined is no instance of either class.
  if (!(任务 instanceof 服务定时任务 || 任务 instanceof 服务即时任务)) return new Left('任务不存在');
  return new Right(await 读取并跟随日志(任务.日志, 推送通道, 管理员id));
});
