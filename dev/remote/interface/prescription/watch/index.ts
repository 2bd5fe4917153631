import { Right } from '../../../../../service/framework/result';
import { 跟随说明书契约 } from '../../../../../web/toolkit/contracts/api/guide';
import { 获得说明书进度 } from '../../../model/guide-runs';
import { 造推送接口 } from '../../remote-endpoint';

export default 造推送接口(
  跟随说明书契约,
  async (userId, _正文, 通道) => new Right({ 生成: await 获得说明书进度(userId).跟随(通道) }),
);
