/*
 * Opens the operations dashboard with a translated title and its shell component as content.
 */
import '../web/toolkit/contracts/interpret-schemas';
import '../web/toolkit/css-compat';
import { 打开后台页面 } from '../web/dashboard/page';
import { 运营后台组件 } from '../web/dashboard/shell/dashboard';
import { 翻译固定文案 } from '../web/dashboard/texts';

打开后台页面(翻译固定文案('绒豆协议 · 运营后台'), new 运营后台组件());
