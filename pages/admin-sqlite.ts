/*
 * Opens the service management page with the database management component inside.
 */
import '../web/toolkit/contracts/interpret-schemas';
import '../web/toolkit/css-compat';
import { 打开服务管理页面 } from '../web/admin/hub/page-frame';
import { 数据库管理组件 } from '../web/admin/sqlite/sqlite';

await 打开服务管理页面(() => new 数据库管理组件());
