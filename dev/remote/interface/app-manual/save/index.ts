import { Right } from '../../../../../service/framework/result';
import { 保存使用说明契约 } from '../../../../../web/toolkit/contracts/api/app-settings';
import { 修改应用设置 } from '../../../model/app-settings';
import { 造管理接口 } from '../../admin-endpoint';

/** 只改给出的语言。 */
export default 造管理接口(保存使用说明契约, async (改动) => {
  await 修改应用设置('app-manual', 改动);
  return new Right({});
});
