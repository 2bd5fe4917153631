/*
 * Asks the service on load whether the visitor is signed in and moves to the demo's login page if
 * not, with the request tied to 渲染信号.
 */
import { 组件基类 } from '../../toolkit/base';
import { 示例登录状态契约 } from '../../toolkit/contracts/api/demo';
import { 调用 } from '../../toolkit/request/call';

/** 示例页要先登录；问不到时留在原地，原因由吐司说明。 */
export class 演示登录检查组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-demo-auth-check', 演示登录检查组件);
  }

  protected override async 当加载时(): Promise<void> {
    const { isLogin } = await 调用(示例登录状态契约, {}, { 信号: this.渲染信号 });
    if (!isLogin) location.assign('/demo/login.html');
  }
}
