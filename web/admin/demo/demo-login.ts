/*
 * Registers a sign-in element that gives a shared login panel its bilingual texts and a submit
 * handler. The handler trades the typed account and password for a token, stores it, then opens
 * the gallery.
 */
import { 组件基类 } from '../../toolkit/base';
import { 示例登录契约 } from '../../toolkit/contracts/api/demo';
import { API管理器 } from '../../toolkit/request/api-manager';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建登录面板 } from '../login/sign-in-panel';

export class 演示登录组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-demo-login', 演示登录组件);
  }

  protected override 当加载时(): void {
    this.shadow.append(
      创建登录面板({
        标题: 双语('模板功能演示', 'Component gallery'),
        说明: 双语('需要登录', 'Sign in to continue'),
        用户名占位符: 双语('输入演示账号', 'Demo account'),
        密码占位符: 双语('输入密码', 'Password'),
        按钮文本: 双语('登录演示系统', 'Open the gallery'),
        失败说明: 双语('登录失败', "Couldn't sign in"),
        提交: async ({ username, password }) => {
          const { token } = await 调用(示例登录契约, { userName: username, userPassword: password });
          // Stored before the page is left; if the call throws, neither step runs.
          API管理器.设置token(token);
          location.assign('/demo/index.html');
        },
      }),
    );
  }
}
