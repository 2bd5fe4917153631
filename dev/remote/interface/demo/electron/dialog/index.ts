import { 桌面提示框契约 } from '../../../../../../web/toolkit/contracts/api/demo';
import { 造桌面外壳接口 } from '../shell-endpoint';

export default 造桌面外壳接口(桌面提示框契约, () => '显示提示框');
