/*
 * Shows the dashboard login form and lets a person in once the session question succeeds.
 * Submitting trades name and password for a token, stores it and then asks for the session; on
 * loading, the same question leads straight on if a session already holds.
 */
import { 创建登录面板, type 登录数据 } from '../admin/login/sign-in-panel';
import { 组件基类 } from '../toolkit/base';
import { 后台会话契约 } from '../toolkit/contracts/api/dashboard';
import { 密码登录契约 } from '../toolkit/contracts/api/users';
import { API管理器 } from '../toolkit/request/api-manager';
import { 安静调用, 调用 } from '../toolkit/request/call';
import { 获得接口错误提示 } from '../toolkit/request/failure-texts';
import { 翻译固定文案 } from './texts';
import { 令牌不管用, 保存后台专用token, 清除后台专用token, 获得后台请求选项, 进后台 } from './token';

const 问会话 = () => 安静调用(后台会话契约, {}, 获得后台请求选项());

async function 登录({ username, password }: 登录数据): Promise<void> {
  const { token } = await 调用(密码登录契约, { userName: username, userPassword: password });
  保存后台专用token(token);
  const 会话 = await 问会话();
  if (会话.status === 'success') return 进后台();
  // A correct password does not make an account an administrator: any answer other than success
  // takes the stored token back before the reason is thrown to the form.
  清除后台专用token();
  if (!令牌不管用(会话)) throw new Error(获得接口错误提示(会话));
  throw new Error(会话.data === '非管理员' ? '此账号没有后台管理员权限' : '登录状态无效');
}

export class 后台登录组件 extends 组件基类 {
  static {
    组件基类.注册组件('vorbel-dashboard-login', 后台登录组件);
  }

  protected override async 当加载时(): Promise<void> {
    API管理器.跟着换人 = () => false;
    this.shadow.append(
      创建登录面板({
        标题: 翻译固定文案('绒豆协议 · 后台登录'),
        说明: 翻译固定文案('使用当前环境的管理员账号查看运营数据。'),
        按钮文本: 翻译固定文案('登录后台'),
        用户名占位符: 翻译固定文案('请输入管理员用户名'),
        密码占位符: 翻译固定文案('请输入密码'),
        失败说明: 翻译固定文案('登录失败，请重试'),
        提交: 登录,
      }),
    );
    // 还登录着，就不用再登录。
    if ((await 问会话()).status === 'success') 进后台();
  }
}
