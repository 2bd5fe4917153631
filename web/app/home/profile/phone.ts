/*
 * Opens the bottom sheet where a user binds or replaces a phone number. The inputs, the send
 * button and the submit handler share one closure. Sending a code stores its verification id,
 * submitting needs that id, and editing the number drops it again. Once the binding is confirmed,
 * the user object is patched first and then the caller's callback runs, so the caller can redraw
 * from the new number.
 */
import { 块 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 打开表单底部弹层 } from '../../shell/kit/sheets/form-sheet';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 发送绑定验证码 } from '../../shell/login/requests';
import { 翻译项目词条 } from '../../shell/login/texts';
import { 失败反馈 } from '../../shell/native/haptics';
import { type 个人页面, 创建输入框, 小字 } from './kit';
import { 确认绑定手机号 } from './requests';
import { 遮盖手机号 } from './rules';
import { 翻译固定文案 } from './texts';

export const 当前手机号 = ({ 用户, 档案 }: 个人页面): string | null => 用户.phone ?? 档案?.phone ?? null;

export function 打开手机号绑定(页: 个人页面, 绑好了: () => void): void {
  const 原来 = 当前手机号(页);
  let 验证编号: string | null = null;
  let 等重发: ReturnType<typeof setTimeout> | undefined;
  const 号码 = 创建输入框(翻译固定文案('新手机号'), {
    type: 'tel',
    maxLength: 11,
    placeholder: 翻译固定文案('输入 11 位手机号'),
    value: 原来?.replace(/^\+86/, '') ?? '',
  });
  const 验证码 = 创建输入框(翻译项目词条('短信验证码'), {
    inputMode: 'numeric',
    autocomplete: 'one-time-code',
    maxLength: 6,
    placeholder: 翻译固定文案('输入 6 位验证码'),
    hidden: true,
  });
  const 状态 = Object.assign(小字(''), { role: 'status' });
  const 发送 = 创建按钮(翻译项目词条('发送验证码'), { 种类: '次要' });
  // Runs on each edit of the number. A code and its id belong to the number they were requested
  // for, so both are dropped here and sending is allowed again at once.
  号码.oninput = () => {
    号码.value = 号码.value.replace(/\D/g, '').slice(0, 11);
    验证编号 = null;
    Object.assign(验证码, { value: '', hidden: true });
    // 倒计时等的是上一个号码。
    clearTimeout(等重发);
    状态.textContent = '';
    发送.disabled = false;
  };
  验证码.oninput = () => {
    验证码.value = 验证码.value.replace(/\D/g, '').slice(0, 6);
  };
  发送.onclick = async () => {
    // Captured before the await. If the field holds another number when the answer or the error
    // arrives, it is ignored, because the input handler has already reset the form.
    const 发给 = 号码.value;
    try {
      if (!/^1[3-9]\d{9}$/.test(发给))
        throw new Error(双语('请输入正确的 11 位手机号。', 'Enter a valid 11-digit phone number.'));
      // Stays disabled after success until the countdown ends; a failure or an edit of the number
      // enables it sooner.
      发送.disabled = true;
      状态.textContent = 翻译项目词条('正在发送验证码');
      const { verificationId, retryAfterSeconds, testCode } = await 发送绑定验证码(发给);
      if (号码.value !== 发给) return;
      验证编号 = verificationId;
      Object.assign(验证码, { value: testCode ?? '', hidden: false }).focus();
      状态.textContent = 翻译固定文案(
        testCode ? '本地测试验证码已自动填入，没有发送短信。' : '验证码已发送，5 分钟内有效。',
      );
      等重发 = setTimeout(
        () => Object.assign(发送, { disabled: false, textContent: 翻译项目词条('重新发送验证码') }),
        retryAfterSeconds * 1000,
      );
    } catch (错误) {
      if (号码.value !== 发给) return;
      发送.disabled = false;
      失败反馈();
      状态.textContent = 取错误文字(错误, 翻译固定文案('验证码发送失败，请稍后重试。'));
    }
  };
  const 说明 = 原来
    ? 双语(
        `当前手机号 ${遮盖手机号(原来)}。更换后请使用新手机号登录。`,
        `Current number: ${遮盖手机号(原来)}. Use your new number to sign in after changing it.`,
      )
    : 翻译固定文案('绑定后可直接使用手机号登录并找回账号。');
  const 绑定 = async () => {
    // An edit after sending clears the id, so this also stops a code meant for the earlier number.
    if (!验证编号) throw new Error(双语('请先获取短信验证码。', 'Get a code first.'));
    if (验证码.value.length !== 6) throw new Error(双语('请输入正确的 6 位验证码。', 'Enter the 6-digit code.'));
    页.改用户({ phone: await 确认绑定手机号(号码.value, 验证码.value, 验证编号) });
    绑好了();
    显示短提示(翻译固定文案(原来 ? '手机号已更换。' : '手机号已绑定。'));
  };
  打开表单底部弹层(
    页.根,
    翻译固定文案(原来 ? '更换手机号' : '绑定手机号'),
    说明,
    块('profile-form', [号码, 发送, 验证码, 状态]),
    绑定,
    翻译固定文案(原来 ? '确认更换' : '确认绑定'),
  );
}
