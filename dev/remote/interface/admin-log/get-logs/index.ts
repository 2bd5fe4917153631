import { Right } from '../../../../../service/framework/result';
import { 日志模型实例 } from '../../../../../service/global/global';
import { 运行日志契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 造管理接口 } from '../../admin-endpoint';
import { 读取并跟随日志 } from '../../follow-log';

export default 造管理接口(
  运行日志契约,
  async (_正文, 推送通道, 管理员id) => new Right(await 读取并跟随日志(日志模型实例, 推送通道, 管理员id)),
);
