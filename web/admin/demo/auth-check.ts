import { 组件基类 } from '../../toolkit/base';
import { 请求示例接口 } from './requests';

/** 示例页要先登录；问不到时留在原地，原因由吐司说明。 */
export class 演示登录检查组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-demo-auth-check', 演示登录检查组件);
  }

  protected override async 当加载时(): Promise<void> {
    const { isLogin } = await 请求示例接口('查看登录', {}, { 信号: this.渲染信号 });
    if (!isLogin) location.assign('/demo/login.html');
  }
}
