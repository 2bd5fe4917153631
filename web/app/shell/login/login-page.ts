/*
 * Leads the user through the welcome, phone and code steps and then into the app. 渲染 rebuilds the
 * main element for the current step, while the inputs, checkbox, message line and resend button
 * are long-lived fields, so their contents survive a rebuild. Requests run through 独占请求, one at a
 * time, and 退一步 cancels the running one. The functions in requests.ts store the token; this class
 * then calls 登录完成. The code step is also saved, so a reload can pick it up again.
 */
import { 创建元素, 块, type 子内容, 应用样式, type 样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 主要按钮, 文本按钮 } from '../../../toolkit/buttons';
import { 本机存储 } from '../../../toolkit/contracts/device-storage';
import { 创建图标 } from '../../../toolkit/icons';
import { 接口请求错误, 是网络错误码, 网络请求错误, 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建页面通用样式 } from '../kit/page-style';
import { 先接返回 } from '../layers/back-first';
import { 减弱动效中 } from '../layers/motion';
import { 失败反馈, 成功反馈, 轻触反馈 } from '../native/haptics';
import { 执行Apple登录 } from './apple-sign-in';
import { 记下等着的验证码, 读取等着的验证码 } from './awaited-code';
import { 提交手机号登录, 提交短信验证码, 读取登录方式, type 验证信息 } from './requests';
import { 登录样式 } from './style';
import { 翻译项目词条, type 项目词条键 } from './texts';
import { 创建协议区域, 创建填写步骤, 创建登录欢迎页, 创建苹果标志, 获得主按钮样式, 获得主按钮颜色 } from './views';

const 重发间隔秒 = 60;
/**
 * Eleven digits, the first a 1 and the second from 3 to 9, without a country code.
 */
const 手机号格式 = /^1[3-9]\d{9}$/;
const 验证码格式 = /^\d{6}$/;

type 步骤 = 'welcome' | 'phone' | 'code';
type 登录方式 = 'loading' | 'phone' | 'apple' | 'failed';

/** 登录页。拿到令牌后交给 `登录完成`，由它带人进应用。 */
export class 登录页面 extends 组件基类 {
  private readonly 登录完成: () => Promise<void>;
  private readonly 手机号输入 = 创建元素('input', {
    type: 'tel',
    maxLength: 11,
    autocomplete: 'tel-national',
    className: 'login-input',
    placeholder: 翻译项目词条('请输入手机号'),
    ariaLabel: 翻译项目词条('手机号'),
    oninput: () => this.整理输入(this.手机号输入, 11),
    onpaste: 只粘贴数字,
    onkeydown: (事件: KeyboardEvent) => {
      if (事件.key === 'Enter') void this.提交手机号();
    },
  });
  private readonly 验证码输入 = 创建元素('input', {
    inputMode: 'numeric',
    maxLength: 6,
    autocomplete: 'one-time-code',
    enterKeyHint: 'done',
    className: 'login-input',
    placeholder: 翻译项目词条('请输入验证码'),
    ariaLabel: 翻译项目词条('短信验证码'),
    onpaste: 只粘贴数字,
    oninput: () => {
      this.整理输入(this.验证码输入, 6);
      // The sixth digit submits by itself; an Enter right after it is ignored, since 验证并登录 returns
      // while a request is running.
      if (this.验证码输入.value.length === 6) void this.验证并登录();
    },
    onkeydown: (事件: KeyboardEvent) => {
      if (事件.key === 'Enter') void this.验证并登录();
    },
  });
  private readonly 同意协议 = 创建元素('input', {
    type: 'checkbox',
    ariaLabel: 翻译项目词条('同意用户协议和隐私政策'),
    onchange: () => this.更新同意状态(),
  });
  private readonly 错误说明 = 创建元素('p', { className: 'line', role: 'status' });
  /**
   * Its spinner is driven by 独占请求, which gets this button as its third argument.
   */
  private readonly 重发按钮 = new 文本按钮({
    文本: 翻译项目词条('重新发送验证码'),
    宿主样式: { width: '100%' },
    元素样式: { width: '100%' },
    自动加载: false,
    点击处理函数: () => this.重新发送验证码(),
  });
  private 当前主按钮: 主要按钮 | null = null;
  /**
   * Kept as a field because 更新同意状态 changes this same object and applies it to the button again.
   */
  private 主按钮样式: 样式 = {};
  private 协议区域: HTMLElement | null = null;
  private 步骤: 步骤 = 'welcome';
  private 登录方式: 登录方式 = 'loading';
  private 本次请求: AbortController | null = null;
  /** 令牌拿到了，正在进应用：退不回去了。 */
  private 正在进入 = false;
  /**
   * The number the last successful request was made for, which may differ from what the input now
   * shows.
   */
  private 手机号 = '';
  private 验证信息: 验证信息 | null = null;
  private 发出时 = 0;
  private 剩余秒数 = 0;
  private 倒计时句柄: ReturnType<typeof setInterval> | undefined;

  static {
    组件基类.注册组件('vorbel-login', 登录页面);
  }

  constructor(登录完成?: () => Promise<void>) {
    super();
    this.登录完成 = 要求组件构造参数(登录完成, '登录页面');
  }

  protected override async 当加载时(): Promise<void> {
    应用样式(this, { display: 'block' });
    this.注册清理(先接返回(() => this.退一步()));
    if (!本机存储.留得住())
      this.说(双语('这台设备记不住登录，下次要再登录一次。', 'This device won’t remember your sign-in.'));
    // Rendering waits for this, because the welcome button's text and action depend on the sign-in
    // method.
    await this.确认登录方式();
    if (this.登录方式 === 'phone') this.接着等验证码();
    this.渲染();
    // Focus works only once the input is in the document, hence after 渲染.
    if (this.步骤 === 'code') this.验证码输入.focus();
  }

  protected override 当卸载时(): void {
    clearInterval(this.倒计时句柄);
  }

  private 渲染(): void {
    const 步骤们: Record<步骤, () => 子内容> = {
      welcome: () => this.创建欢迎步骤(),
      phone: () => this.创建手机号步骤(),
      code: () => this.创建验证码步骤(),
    };
    const 内容 = 创建元素('main', { className: 'step', 'data-step': this.步骤, children: 步骤们[this.步骤]() });
    // The first render also adds the two style sheets; later ones replace only main, so the styles
    // are not added twice.
    const 旧的 = this.shadow.querySelector('main');
    if (旧的) 旧的.replaceWith(内容);
    else this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 登录样式 }), 内容);
  }

  private 创建欢迎步骤(): 子内容 {
    const 苹果 = this.登录方式 === 'apple';
    const 文字 =
      this.登录方式 === 'failed' ? 翻译固定文案('重新加载') : 翻译项目词条(苹果 ? 'Apple登录' : '手机号登录');
    const 主按钮 = this.创建主按钮(文字, () => this.按下欢迎按钮(), '50px', 苹果);
    if (苹果) 主按钮.设置图标(创建苹果标志());
    return 创建登录欢迎页(主按钮, this.错误说明, this.更新协议区域(), this.登录方式 === 'phone');
  }

  private 创建手机号步骤(): 子内容 {
    const 字段 = 块('phone-field', 创建元素('span', { children: '+86' }), this.手机号输入);
    const 副标题 = 双语('没有账号也没关系，会自动为你注册。', 'New here? We’ll create your account.');
    const 主按钮 = this.创建主按钮(翻译项目词条('发送验证码'), () => this.提交手机号());
    const 表单 = this.创建表单([字段, this.错误说明], 主按钮);
    return 创建填写步骤(翻译项目词条('手机号登录'), 副标题, () => this.退一步(), 表单);
  }

  private 创建验证码步骤(): 子内容 {
    // Groups the digits 3-4-4: 13800138000 is shown as +86 138 0013 8000.
    const 号码 = `+86 ${this.手机号.replace(/^(\d{3})(\d{4})/, '$1 $2 ')}`;
    const 副标题 = 双语(`发到 ${号码}`, `Sent to ${号码}`);
    const 字段 = 创建元素('div', { className: 'code-field', children: this.验证码输入 });
    const 主按钮 = this.创建主按钮(翻译项目词条('登录注册'), () => this.验证并登录());
    // Countdown ticks skip this button on other steps, so its text is refreshed before it is shown
    // again.
    this.更新重发按钮状态();
    const 表单 = this.创建表单([字段, this.错误说明, this.重发按钮], 主按钮);
    return 创建填写步骤(翻译项目词条('请输入验证码'), 副标题, () => this.退一步(), 表单);
  }

  private 创建表单(内容: 子内容, 主按钮: 主要按钮): HTMLElement {
    return 创建元素('section', {
      className: 'login-form',
      children: [内容, 创建元素('footer', { children: [主按钮, this.更新协议区域()] })],
    });
  }

  /** 转圈由请求决定：填满验证码自动提交时，也看得到它在忙。 */
  private 创建主按钮(文本: string, 按下: () => Promise<void>, 圆角?: string, 苹果 = false): 主要按钮 {
    this.主按钮样式 = 获得主按钮样式(圆角, 苹果);
    const 主按钮 = new 主要按钮({
      文本,
      宿主样式: { width: '100%' },
      元素样式: this.主按钮样式,
      自动加载: false,
      点击处理函数: () => {
        轻触反馈();
        return 按下();
      },
    });
    // Remembered so that 独占请求 and 更新同意状态 act on the button of the current step; each step creates
    // a new one.
    this.当前主按钮 = 主按钮;
    return 主按钮;
  }

  private 更新协议区域(): HTMLElement {
    // A new area is built for each step around the same checkbox, so consent given on the welcome
    // page still holds later.
    this.协议区域 = 创建协议区域(this.同意协议, this.shadow);
    return this.协议区域;
  }

  private 换步骤(步骤: 步骤): void {
    this.步骤 = 步骤;
    // Saved on every change of step: entering the code step stores the pending code, and leaving
    // it erases the record.
    this.记下在等();
    this.渲染();
    const 焦点去处 = { welcome: this.同意协议, phone: this.手机号输入, code: this.验证码输入 };
    焦点去处[步骤].focus();
  }

  /** 返回键和页头的箭头是同一件事；在欢迎页上没有可退的。 */
  private 退一步(): boolean {
    const 上一步 = { welcome: null, phone: 'welcome', code: 'phone' } as const;
    const 步骤 = 上一步[this.步骤];
    // False tells the back handler that nothing was done here.
    if (步骤 === null) return false;
    // The token is already stored at this point, so the back action is swallowed without changing
    // the step.
    if (this.正在进入) return true;
    this.本次请求?.abort();
    // Cleared right away, so a new request can start before the cancelled one has finished
    // unwinding.
    this.本次请求 = null;
    轻触反馈();
    this.说('');
    this.换步骤(步骤);
    return true;
  }

  private 说(文字: string, 出错 = false): void {
    this.错误说明.textContent = 文字;
    this.错误说明.dataset.wrong = String(出错);
  }

  private 说错(词条: 项目词条键): void {
    this.说(翻译项目词条(词条), true);
  }

  private 整理输入(输入: HTMLInputElement, 最长: number): void {
    const 数字 = 输入.value.replace(/\D/g, '').slice(0, 最长);
    // Written back only when it differs, since assigning the value can move the caret. For the
    // phone field, 138-0013 becomes 1380013.
    if (数字 !== 输入.value) 输入.value = 数字;
    this.说('');
  }

  private async 确认登录方式(): Promise<void> {
    try {
      this.登录方式 = await 读取登录方式();
    } catch (错误) {
      this.登录方式 = 'failed';
      // The error is kept as a state instead of being thrown, so the page still renders and the
      // welcome button offers a reload.
      this.说(获得错误说明(错误, '登录方式读取失败'), true);
    }
  }

  private async 按下欢迎按钮(): Promise<void> {
    if (this.登录方式 === 'failed') {
      this.说(翻译项目词条('正在确认登录方式'));
      await this.确认登录方式();
      // The cast is needed because TypeScript still believes the field is failed after the check
      // above and does not see that the awaited call may have changed it.
      if (this.登录方式 !== ('failed' as 登录方式)) this.说('');
      return this.渲染();
    }
    if (this.没有同意()) return;
    if (this.登录方式 === 'apple') return this.Apple登录();
    if (this.登录方式 === 'phone') {
      this.说('');
      this.换步骤('phone');
    }
  }

  /**
   * Not a plain check: when consent is missing it also gives haptic feedback, shows the reminder
   * and shakes the area, unless motion is reduced.
   */
  private 没有同意(): boolean {
    if (this.同意协议.checked) return false;
    失败反馈();
    this.说错('同意协议提示');
    if (!减弱动效中()) {
      const 位置们 = [-5, 5, 0].map((x) => ({ transform: `translateX(${x}px)` }));
      this.协议区域?.animate(位置们, { duration: 250, iterations: 2 });
    }
    return true;
  }

  private 更新同意状态(): void {
    // Removes only the consent reminder; another message, such as a failed request, stays visible.
    if (this.同意协议.checked && this.错误说明.textContent === 翻译项目词条('同意协议提示')) this.说('');
    Object.assign(this.主按钮样式, 获得主按钮颜色(this.登录方式 === 'apple'), { boxShadow: 'none' });
    if (this.当前主按钮) 应用样式(this.当前主按钮.获得按钮元素(), this.主按钮样式);
  }

  /** 一次只有一个请求；失败时屏幕上的东西都还在，可以再试。人退回上一步，它就不作数了。 */
  private async 独占请求(
    执行: (信号: AbortSignal) => Promise<void>,
    失败时: (错误: unknown) => void,
    转圈的: 主要按钮 | 文本按钮 | null = this.当前主按钮,
  ): Promise<void> {
    // A second call returns silently, neither queued nor reported.
    if (this.本次请求) return;
    const 本次 = new AbortController();
    this.本次请求 = 本次;
    转圈的?.设置加载中(true);
    try {
      await 执行(本次.signal);
    } catch (错误) {
      // After a step back the abort surfaces as an error here, and it must not show on the step
      // the user returned to.
      if (!本次.signal.aborted) 失败时(错误);
    } finally {
      转圈的?.设置加载中(false);
      // The comparison keeps a cancelled request that ends late from releasing the lock of a newer
      // one.
      if (this.本次请求 === 本次) this.本次请求 = null;
    }
  }

  private async 进应用(): Promise<void> {
    this.正在进入 = true;
    try {
      await this.登录完成();
    } finally {
      // Reset on failure as well, otherwise the back action would stay blocked.
      this.正在进入 = false;
    }
  }

  private 报告失败(错误: unknown, 说法: 项目词条键): void {
    失败反馈();
    this.说(获得错误说明(错误, 说法), true);
  }

  private Apple登录(): Promise<void> {
    return this.独占请求(
      async () => {
        this.说(翻译项目词条('正在登录'));
        await 执行Apple登录();
        await this.进应用();
      },
      (错误) => {
        const 原因 = 错误 instanceof Error ? 翻译错误码(错误.message) : String(错误);
        // Closing the Apple dialog is a choice and not a failure, so the message is just cleared.
        if (原因.includes('APPLE_SIGN_IN_CANCELLED')) this.说('');
        else this.报告失败(错误, 'Apple登录失败');
      },
    );
  }

  private async 提交手机号(): Promise<void> {
    // Checked before validation, so that pressing Enter during a request does not overwrite its
    // progress message.
    if (this.本次请求) return;
    const 号码 = this.手机号输入.value.trim();
    if (!手机号格式.test(号码)) return this.说错('手机号格式错误');
    if (this.没有同意()) return;
    // 退回来看了看号码：刚发的验证码还能用，这么快也要不到新的。
    if (号码 === this.手机号 && this.剩余秒数 > 0) {
      this.说测试码();
      return this.换步骤('code');
    }
    await this.独占请求(
      async (信号) => {
        this.说(翻译项目词条('正在发送验证码'));
        const 回答 = await 提交手机号登录(号码, 信号);
        // Set only after the server has answered, so the shortcut above compares against a number
        // that was really accepted.
        this.手机号 = 号码;
        // The server may sign the user in without a code; the token is already stored by then.
        if (回答.action === 'login') return this.进应用();
        this.等待验证码(回答);
        this.换步骤('code');
      },
      (错误) => this.报告失败(错误, '发送验证码失败'),
    );
  }

  private async 重新发送验证码(): Promise<void> {
    if (this.剩余秒数 > 0) return;
    await this.独占请求(
      async (信号) => {
        const 回答 = await 提交手机号登录(this.手机号, 信号);
        if (回答.action === 'login') return this.进应用();
        this.等待验证码(回答);
        // Resending does not go through 换步骤, so the new verification data has to be saved here or
        // a reload would restore the old one.
        this.记下在等();
        this.验证码输入.focus();
      },
      (错误) => this.报告失败(错误, '发送验证码失败'),
      this.重发按钮,
    );
  }

  private 等待验证码(信息: 验证信息): void {
    this.验证信息 = 信息;
    this.发出时 = Date.now();
    // Digits typed for an earlier code are useless with the new verification data.
    this.验证码输入.value = '';
    this.说测试码();
    this.开始倒计时();
  }

  private 记下在等(): void {
    const { 步骤, 手机号, 验证信息, 发出时 } = this;
    // Outside the code step this passes null, which erases the saved record.
    记下等着的验证码(步骤 === 'code' && 验证信息 ? { 手机号, 验证信息, 发出时 } : null);
  }

  /** 重新载入以前已经勾过协议，验证码才发得出去。 */
  private 接着等验证码(): void {
    const 等着的 = 读取等着的验证码();
    if (!等着的) return;
    // Copies 手机号, 验证信息 and 发出时 onto the fields of the same names, so the stored schema and these
    // fields must be renamed together.
    Object.assign(this, 等着的);
    this.步骤 = 'code';
    this.手机号输入.value = 等着的.手机号;
    this.同意协议.checked = true;
    this.说测试码();
    // A code sent 25 seconds ago leaves 35 to wait; one sent 90 seconds ago gives -30, so
    // resending is possible at once.
    this.开始倒计时(重发间隔秒 - Math.floor((Date.now() - 等着的.发出时) / 1000));
  }

  private 说测试码(): void {
    const 码 = this.验证信息?.testCode;
    this.说(码 ? `${翻译项目词条('本地测试验证码')} ${码}` : '');
  }

  private async 验证并登录(): Promise<void> {
    if (this.本次请求 || this.没有同意()) return;
    const 验证码 = this.验证码输入.value.trim();
    // Both are captured before the request, so the callbacks keep working on the button that was
    // pressed even if another render replaces it.
    const { 验证信息, 当前主按钮: 主按钮 } = this;
    if (!验证码格式.test(验证码) || !验证信息) {
      失败反馈();
      return this.说错('验证码格式错误');
    }
    await this.独占请求(
      async (信号) => {
        this.说(翻译项目词条('正在登录'));
        await 提交短信验证码(this.手机号, 验证码, 验证信息.verificationId, 信号);
        // The code has been used, so a reload must not lead back to this step.
        记下等着的验证码(null);
        成功反馈();
        this.说('');
        // The spinner is stopped early so the check mark can be seen while the app is being
        // entered.
        主按钮?.设置加载中(false);
        主按钮?.设置文本('');
        主按钮?.设置图标(创建图标('check', 24));
        await this.进应用();
      },
      (错误) => {
        // Also reached when entering the app fails after the code was accepted, so the check mark
        // has to give way to the normal label.
        主按钮?.设置图标();
        主按钮?.设置文本(翻译项目词条('登录注册'));
        // 回答丢了，验证码也许已经用掉：马上就能再要一个。
        if (错误 instanceof 网络请求错误 && 是网络错误码(错误.错误码)) this.剩余秒数 = 0;
        this.更新重发按钮状态();
        this.报告失败(错误, '登录失败');
      },
    );
  }

  private 开始倒计时(秒 = 重发间隔秒): void {
    // Without this, a resend would leave two timers running and the seconds would drop twice as
    // fast.
    clearInterval(this.倒计时句柄);
    this.剩余秒数 = 秒;
    this.更新重发按钮状态();
    this.倒计时句柄 = setInterval(() => {
      this.剩余秒数 -= 1;
      if (this.剩余秒数 <= 0) clearInterval(this.倒计时句柄);
      // The count goes on while the user is on the phone step, where 提交手机号 uses it to decide
      // whether the last code can be reused.
      if (this.步骤 === 'code') this.更新重发按钮状态();
    }, 1000);
  }

  private 更新重发按钮状态(): void {
    const { 剩余秒数, 重发按钮 } = this;
    const 等待 = 翻译项目词条('秒后可重发');
    重发按钮.设置禁用(剩余秒数 > 0);
    重发按钮.设置文本(
      剩余秒数 <= 0 ? 翻译项目词条('重新发送验证码') : 双语(`${剩余秒数} ${等待}`, `${剩余秒数}${等待}`),
    );
  }
}

/** 服务写给用户看的原因照说；别的只进控制台。 */
function 获得错误说明(错误: unknown, 说法: 项目词条键): string {
  if (错误 instanceof 接口请求错误) return 错误.message;
  console.error('登录失败', 错误);
  return 翻译项目词条(说法);
}

/** 浏览器先按长度截断再给我们看：“138 0013 8000”会只剩九位数。 */
function 只粘贴数字(事件: ClipboardEvent): void {
  const 输入 = 事件.currentTarget as HTMLInputElement;
  事件.preventDefault();
  // All separators are removed before insertion, so a number pasted with spaces keeps its eleven
  // digits.
  const 数字 = (事件.clipboardData?.getData('text') ?? '').replace(/\D/g, '');
  // Replaces the selection or inserts at the caret. A script may exceed maxLength here; 整理输入 trims
  // the excess afterwards.
  输入.setRangeText(数字, 输入.selectionStart ?? 0, 输入.selectionEnd ?? 0, 'end');
  // setRangeText fires no input event, so one is sent by hand; a pasted six-digit code is
  // submitted through it.
  输入.dispatchEvent(new Event('input'));
}
