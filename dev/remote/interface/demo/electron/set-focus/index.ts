import { 桌面焦点契约 } from '../../../../../../web/toolkit/contracts/api/demo';
import { 造桌面外壳接口 } from '../shell-endpoint';

export default 造桌面外壳接口(桌面焦点契约, ({ value }) => (value ? '窗口允许焦点' : '窗口不允许焦点'));
