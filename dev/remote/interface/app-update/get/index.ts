import { Right } from '../../../../../service/framework/result';
import { 应用更新契约 } from '../../../../../web/toolkit/contracts/api/app-settings';
import { 读取应用设置 } from '../../../model/app-settings';
import { 造公开接口 } from '../../remote-endpoint';

/** 应用每次启动都问；管理中心改了，下一次就看得到。 */
export default 造公开接口(应用更新契约, async () => new Right(await 读取应用设置('app-update')));
