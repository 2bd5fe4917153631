/*
 * Builds the demo page by appending theme, debug, login check and demo app to the body in that
 * order, leaving frequent mouse and scroll events out of debugging.
 */
import '../../web/toolkit/contracts/interpret-schemas';
import '../../web/toolkit/css-compat';
import { 演示登录检查组件 } from '../../web/admin/demo/auth-check';
import { 演示应用 } from '../../web/admin/demo/demo-app';
import { 设置调试组件 } from '../../web/toolkit/page/set-debug';
import { 设置主题组件 } from '../../web/toolkit/page/set-theme';

document.body.append(
  new 设置主题组件(),
  new 设置调试组件({ 排除事件: 'mousemove,mouseenter,mouseleave,scroll' }),
  new 演示登录检查组件(),
  new 演示应用(),
);
