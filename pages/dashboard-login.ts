/*
 * Opens the dashboard's login page: translates the fixed title and places the login component in a
 * centred main area.
 */
import '../web/toolkit/contracts/interpret-schemas';
import '../web/toolkit/css-compat';
import { 创建居中主区域 } from '../web/admin/login/centred-main';
import { 后台登录组件 } from '../web/dashboard/login';
import { 打开后台页面 } from '../web/dashboard/page';
import { 翻译固定文案 } from '../web/dashboard/texts';

打开后台页面(翻译固定文案('绒豆协议 · 后台登录'), 创建居中主区域(new 后台登录组件()));
