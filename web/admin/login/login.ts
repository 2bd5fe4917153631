/*
 * Lets the user sign in, or register and be signed in at once, and then replaces the page with the
 * redirect target. One slot holds either panel; 正在注册 decides which, and 显示面板 rebuilds the slot and
 * the switch button's text from it. The panels call back into 登录 or 注册 and display the errors that
 * come out. When there is no remote service, a section for resetting the device's administrator
 * password is added below.
 */
import { 创建元素, 应用样式, type 样式, 组件基类 } from '../../toolkit/base';
import { 文本按钮 } from '../../toolkit/buttons';
import { 密码登录契约, 注册契约, 注册开关契约 } from '../../toolkit/contracts/api/users';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 显示输入对话框 } from '../../toolkit/dialogs';
import { 密码输入框 } from '../../toolkit/form/inputs';
import { API管理器 } from '../../toolkit/request/api-manager';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 计算安全重定向 } from './safe-redirect';
import { 创建登录面板, type 登录数据 } from './sign-in-panel';

const 外框样式: 样式 = { display: 'grid', justifyItems: 'center', gap: 'var(--间距-2)' };
const 状态样式: 样式 = { minHeight: '22px', textAlign: 'center', overflowWrap: 'anywhere' };

/** 管理页面的登录和注册。 */
export class 登录组件 extends 组件基类 {
  private readonly 面板位置 = 创建元素('div');
  private readonly 换页按钮 = new 文本按钮({ 自动加载: false, 点击处理函数: () => this.换面板() });
  private 正在注册 = false;

  static {
    组件基类.注册组件('tovk-login', 登录组件);
  }

  /**
   * An aborted request is rethrown, since a finished render says nothing about registration. Other
   * failures count as closed, so the switch button stays hidden.
   */
  async 获得允许注册(信号: AbortSignal): Promise<boolean> {
    try {
      const 选项 = { 信号 };
      const 数据 = await 调用(注册开关契约, {}, 选项);
      return 数据.enable_register;
    } catch (错误) {
      if (信号.aborted) throw 错误;
      return false;
    }
  }

  获得安全重定向(): string {
    return 计算安全重定向(new URLSearchParams(location.search).get('redirect'), location.origin);
  }

  /**
   * Asks twice and changes the password only when both answers are equal. Null means the dialog
   * was cancelled and ends quietly; '' is a real answer and is passed on, so two empty answers
   * reach the reset call, whose error message is then shown.
   */
  async 重设本机密码(状态元素: HTMLElement): Promise<void> {
    const 说 = (文字: string, color: string) => {
      状态元素.textContent = 文字;
      应用样式(状态元素, { color });
    };
    const 问密码 = (消息: string) => 显示输入对话框(消息, '', undefined, { 密码: true });
    const 密码 = await 问密码(双语('请输入新的本机管理员密码', 'New password for the administrator of this device'));
    if (密码 === null) return;
    const 再次 = await 问密码(双语('请再次输入新的本机管理员密码', 'Enter the new administrator password again'));
    if (再次 === null) return;
    if (密码 !== 再次) {
      说(双语('两次输入的密码不一致', "The two passwords don't match"), 'var(--错误前景)');
      return;
    }
    try {
      await API管理器.重置纯前端管理员密码(密码);
      说(双语('密码已重设', 'Password changed'), 'var(--成功前景)');
    } catch (错误) {
      const 原因 = 错误 instanceof Error ? 错误.message : '';
      说(原因 || 双语('重设失败', "Couldn't change the password"), 'var(--错误前景)');
    }
  }

  protected override async 当加载时(): Promise<void> {
    API管理器.跟着换人 = () => false;
    // The sign-in panel is already there while the answer is pending; the button appears only once
    // registration is known to be open.
    this.换页按钮.hidden = true;
    this.shadow.append(
      创建元素('div', {
        style: 外框样式,
        children: [this.面板位置, this.换页按钮, !有远端服务 && this.创建重设密码区()],
      }),
    );
    this.显示面板('');
    this.换页按钮.hidden = !(await this.获得允许注册(this.渲染信号));
  }

  private 换面板(): void {
    this.正在注册 = !this.正在注册;
    this.显示面板('');
  }

  /**
   * The old panel is discarded with what was typed in it. 用户名 prefills the sign-in panel and has
   * no effect on the registration panel.
   */
  private 显示面板(用户名: string): void {
    this.面板位置.replaceChildren(this.正在注册 ? this.创建注册面板() : this.创建登录面板(用户名));
    this.换页按钮.设置文本(
      this.正在注册 ? 双语('已有账号，去登录', 'I have an account') : 双语('注册新账号', 'Create an account'),
    );
  }

  private 创建登录面板(用户名: string): HTMLElement {
    return 创建登录面板({
      标题: 双语('登录', 'Sign in'),
      说明: 双语('用账号继续', 'Continue with your account'),
      按钮文本: 双语('登录', 'Sign in'),
      用户名,
      失败说明: 双语('登录失败', "Couldn't sign in"),
      提交: (数据) => this.登录(数据),
    });
  }

  /**
   * The repeated password is checked here and never sent: 注册 picks out just the name and the first
   * password.
   */
  private 创建注册面板(): HTMLElement {
    return 创建登录面板({
      标题: 双语('注册', 'Create an account'),
      说明: 双语('用户名 5 到 20 个字，密码 6 到 32 个字', 'User name 5–20 characters, password 6–32'),
      按钮文本: 双语('注册并登录', 'Create and sign in'),
      密码自动完成: 'new-password',
      附加项: [
        {
          键: 'again',
          标签: 双语('再次输入密码', 'Password again'),
          必填: true,
          宽度: 2,
          依赖字段: ['password'],
          组件: new 密码输入框({ 自动完成: 'new-password' }),
          校验器们: [
            async (值, { password }) =>
              值 === password ? null : 双语('两次输入的密码不一致', "The two passwords don't match"),
          ],
        },
      ],
      失败说明: 双语('注册失败', "Couldn't create the account"),
      提交: (数据) => this.注册(数据),
    });
  }

  private async 登录({ username, password }: 登录数据): Promise<void> {
    const 数据 = { userName: username, userPassword: password };
    const { token } = await 调用(密码登录契约, 数据);
    // Must come before the navigation, which ends this page.
    API管理器.设置token(token);
    // 登录页不留在历史里：从管理页返回，不该又见到空的登录。
    location.replace(this.获得安全重定向());
  }

  /**
   * An error from the registration call goes to the panel's status line. An error from the sign-in
   * after it is caught here, and the user lands on the sign-in panel with the new name filled in.
   */
  private async 注册(数据: 登录数据): Promise<void> {
    const { username, password } = 数据;
    await 调用(注册契约, { userName: username, userPassword: password });
    try {
      await this.登录(数据);
    } catch {
      // 账号已经有了，再按一次“注册”只会说重名；原因由吐司说明。
      this.正在注册 = false;
      this.显示面板(username);
    }
  }

  private 创建重设密码区(): HTMLElement {
    const 状态元素 = 创建元素('div', { role: 'status', style: 状态样式 });
    const 按钮 = new 文本按钮({
      文本: 双语('重设本机管理员密码', 'Change the administrator password of this device'),
      自动加载: false,
      点击处理函数: () => this.重设本机密码(状态元素),
    });
    return 创建元素('div', { style: { display: 'grid', justifyItems: 'center' }, children: [按钮, 状态元素] });
  }
}
