/*
 * Opens an admin page in a shared frame. The helper components and a loading indicator enter the
 * body first, and the page takes the indicator's place once the login check has settled. If the
 * viewer is being sent to log in, the indicator stays and the page isn't attached.
 */
import { 应用样式, type 样式, type 组件基类 } from '../../toolkit/base';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 加载指示器 } from '../../toolkit/loading';
import { 浮层管理器 } from '../../toolkit/overlay/manager';
import { 登录检查组件 } from '../../toolkit/page/login-check';
import { 设置调试组件 } from '../../toolkit/page/set-debug';
import { 设置全屏组件 } from '../../toolkit/page/set-html-full';
import { 设置主题组件 } from '../../toolkit/page/set-theme';
import { 空状态组件 } from '../../toolkit/result';

const 占满: 样式 = {
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  width: '100%',
  height: '100%',
  minWidth: '0',
  minHeight: '0',
};

/** 让元素占满可用的宽和高，里面竖着排。 */
export function 占满可用空间(元素: HTMLElement, 其余: 样式 = {}): void {
  // 其余 is spread last, so a caller's style wins over the shared one.
  应用样式(元素, { ...占满, ...其余 });
}

/** 四个管理页面共用的框：主题、调试、全屏、登录检查；不必去登录，才有页面自己。 */
export async function 打开管理页面(页面: 组件基类): Promise<void> {
  const 登录检查 = new 登录检查组件();
  const 等待 = new 加载指示器();
  应用样式(等待, { position: 'fixed', top: 'calc(50% - 12px)', left: 'calc(50% - 12px)' });
  document.body.append(
    new 设置主题组件(),
    new 设置调试组件({ 排除事件: 'mousemove,mouseenter,mouseleave,scroll' }),
    new 设置全屏组件(),
    登录检查,
    等待,
  );
  // 表单开着时按了返回：浏览器先问一声，填了一半的才不会没了。
  window.addEventListener('beforeunload', (事件) => {
    // With no overlay open, leaving goes ahead without a question.
    if (浮层管理器.是否有浮层()) 事件.preventDefault();
  });
  // 查不了登录也打开：页面自己会说服务怎么了。
  await 登录检查.等待初始化().catch(() => undefined);
  if (!登录检查.正去登录) 等待.replaceWith(页面);
}

/** 内容全在远端服务里的页面：没有服务，就说明这里用不了。 */
export function 打开服务管理页面(创建页面: () => 组件基类): Promise<void> {
  const 说明 = { 标题: '这里用不了', 描述: '数据都在本机，没有可以管理的服务。' };
  // The page comes as a function so that it is built only when there is a service; the notice goes
  // through the same frame.
  return 打开管理页面(有远端服务 ? 创建页面() : new 空状态组件(说明));
}
