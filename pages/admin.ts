/*
 * Opens the management page with the management centre component inside.
 */
import '../web/toolkit/contracts/interpret-schemas';
import '../web/toolkit/css-compat';
import { 管理中心组件 } from '../web/admin/hub/hub';
import { 打开管理页面 } from '../web/admin/hub/page-frame';

await 打开管理页面(new 管理中心组件());
