/*
 * Builds the login page: a hidden theme element that skips the database, and the login component
 * in a centred area.
 */
import '../web/toolkit/contracts/interpret-schemas';
import '../web/toolkit/css-compat';
import { 创建居中主区域 } from '../web/admin/login/centred-main';
import { 登录组件 } from '../web/admin/login/login';
import { 设置主题组件 } from '../web/toolkit/page/set-theme';

const 主题 = new 设置主题组件({ 从数据库加载: false });
主题.hidden = true;
document.body.append(主题, 创建居中主区域(new 登录组件()));
