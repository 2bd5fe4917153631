import { Right } from '../../../../../service/framework/result';
import { 使用说明契约 } from '../../../../../web/toolkit/contracts/api/app-settings';
import { 读取应用设置 } from '../../../model/app-settings';
import { 造公开接口 } from '../../remote-endpoint';

export default 造公开接口(使用说明契约, async () => new Right(await 读取应用设置('app-manual')));
