/*
 * Starts the app: loads the compatibility layer only if needed, mounts the theme, full-screen and
 * root elements, then arranges sound preloading and background music handling.
 */
import '../web/toolkit/contracts/interpret-schemas';
import { 应用根组件 } from '../web/app/shell/app/app';
import { 安排音效预加载 } from '../web/app/shell/sound/effects';
import { 启动背景音乐前后台监听 } from '../web/app/shell/sound/music';
import { 需要兼容 } from '../web/toolkit/css-compat/probes';
import { 设置全屏组件 } from '../web/toolkit/page/set-html-full';
import { 设置主题组件 } from '../web/toolkit/page/set-theme';

// 赶在第一个元素渲染之前装好；现在的网页视图什么也不缺，就不下载它。
if (需要兼容) await import('../web/toolkit/css-compat');

document.body.append(new 设置主题组件(), new 设置全屏组件(), new 应用根组件());
安排音效预加载();
启动背景音乐前后台监听();
