/*
 * Checks the login state on load, tries a local login when there is none, and otherwise sends the
 * visitor to the login page.
 */
import { 组件基类 } from '../base';
import { 本地登录契约, 登录状态契约 } from '../contracts/api/session';
import { API管理器 } from '../request/api-manager';
import { 安静调用, 调用 } from '../request/call';

/** 管理页面要登录才能用：本地模式自动登录，否则去登录页，登录后回到这里。 */
export class 登录检查组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-login-check', 登录检查组件);
  }

  正去登录 = false;

  protected override async 当加载时(): Promise<void> {
    const 选项 = { 信号: this.渲染信号 };
    const { isLogin } = await 调用(登录状态契约, {}, 选项);
    if (isLogin) return;
    const { status, data } = await 安静调用(本地登录契约, {}, 选项);
    if (status === 'success') {
      API管理器.设置token(data.token);
      return;
    }
    this.正去登录 = true;
    // Encoding keeps the page's own query inside `redirect`: `/a?x=1&y=2` becomes
    // `%2Fa%3Fx%3D1%26y%3D2`.
    location.replace(`/login.html?redirect=${encodeURIComponent(location.pathname + location.search)}`);
  }
}
