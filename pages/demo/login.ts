/*
 * Builds the demo login page. The theme element does not load from the database, and both it and
 * the debug element are hidden yet still attached to the document.
 */
import '../../web/toolkit/contracts/interpret-schemas';
import '../../web/toolkit/css-compat';
import { 演示登录组件 } from '../../web/admin/demo/demo-login';
import { 创建居中主区域 } from '../../web/admin/login/centred-main';
import { 设置调试组件 } from '../../web/toolkit/page/set-debug';
import { 设置主题组件 } from '../../web/toolkit/page/set-theme';

const 主题 = new 设置主题组件({ 从数据库加载: false });
const 调试 = new 设置调试组件({ 排除事件: 'mousemove,mouseenter,mouseleave,scroll' });
主题.hidden = true;
调试.hidden = true;
document.body.append(主题, 调试, 创建居中主区域(new 演示登录组件()));
