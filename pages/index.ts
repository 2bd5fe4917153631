import '../web/toolkit/css-compat';
import { 应用根组件 } from '../web/app/shell/app/app';
import { 设置全屏组件 } from '../web/toolkit/page/set-html-full';
import { 设置主题组件 } from '../web/toolkit/page/set-theme';

document.body.append(new 设置主题组件(), new 设置全屏组件(), new 应用根组件());
