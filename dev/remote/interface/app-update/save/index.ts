import { Right } from '../../../../../service/framework/result';
import { 保存应用更新契约 } from '../../../../../web/toolkit/contracts/api/app-settings';
import { 修改应用设置 } from '../../../model/app-settings';
import { 造管理接口 } from '../../admin-endpoint';

/** 一次改一个平台。 */
export default 造管理接口(保存应用更新契约, async (改动) => {
  await 修改应用设置('app-update', 改动);
  return new Right({});
});
