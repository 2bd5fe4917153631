/*
 * Opens the service management page with the system log component inside.
 */
import '../web/toolkit/contracts/interpret-schemas';
import '../web/toolkit/css-compat';
import { 打开服务管理页面 } from '../web/admin/hub/page-frame';
import { 系统日志组件 } from '../web/admin/log/log';

await 打开服务管理页面(() => new 系统日志组件());
