/*
 * Sets the document's title and language, then mounts a hidden theme component, the full-screen
 * component and the page's own content.
 */
import { 获得当前语言 } from '../toolkit/contracts/language';
import { 设置全屏组件 } from '../toolkit/page/set-html-full';
import { 设置主题组件 } from '../toolkit/page/set-theme';

/** 后台的两页都这样开头；主题只看这台设备。 */
export function 打开后台页面(标题: string, 内容: HTMLElement): void {
  document.title = 标题;
  document.documentElement.lang = 获得当前语言();
  const 主题 = new 设置主题组件({ 从数据库加载: false });
  主题.hidden = true;
  document.body.append(主题, new 设置全屏组件(), 内容);
}
