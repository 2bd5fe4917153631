/*
 * Builds the panel used for both signing in and registering: picture, headings, form, status line
 * and button. The caller supplies the texts, optional fields after the password and a submit
 * callback. Pressing the button clears the status line and submits the form; the callback gets the
 * form's data, and the message of an error thrown on the way ends up in the status line.
 */
import { 素材地址 } from '../../toolkit/assets';
import { 创建元素, type 样式 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 表单, type 表单项配置 } from '../../toolkit/form/form';
import { 密码输入框, 普通输入框 } from '../../toolkit/form/inputs';
import { 双语 } from '../../toolkit/texts/pair';

export type 登录数据 = { username: string; password: string };

type 登录面板配置 = {
  标题: string;
  说明: string;
  按钮文本: string;
  用户名?: string | undefined;
  用户名占位符?: string | undefined;
  密码占位符?: string | undefined;
  /** 浏览器据此填入已存的密码，或提议一个新的。 */
  密码自动完成?: 'current-password' | 'new-password' | undefined;
  /** 排在密码后面的项。 */
  附加项?: readonly 表单项配置[] | undefined;
  /** 失败时抛出，原因写在状态行里。 */
  提交: (数据: 登录数据) => Promise<void>;
  /**
   * Shown when the thrown value is not an Error.
   */
  失败说明: string;
};

const 面板样式: 样式 = {
  display: 'grid',
  gap: 'var(--间距-2)',
  boxSizing: 'border-box',
  width: 'min(420px, calc(100vw - 32px))',
};
const 图样式: 样式 = { justifySelf: 'center', objectFit: 'contain' };
const 标题样式: 样式 = { margin: '0', fontSize: '26px', lineHeight: 'var(--行高-紧凑)', textAlign: 'center' };
const 说明样式: 样式 = {
  margin: '0 0 var(--间距-4)',
  color: 'var(--次要文字颜色)',
  textAlign: 'center',
};
const 状态样式: 样式 = { minHeight: '22px', color: 'var(--错误前景)', overflowWrap: 'anywhere', textAlign: 'center' };

/** 用户名和密码，填好后按按钮，或在最后一个密码框里按回车。 */
export function 创建登录面板(配置: 登录面板配置): HTMLElement {
  const { 标题, 说明, 附加项 = [], 失败说明 } = 配置;
  const 用户名标签 = 双语('用户名', 'User name');
  const 密码标签 = 双语('密码', 'Password');
  const 密码框 = new 密码输入框({
    占位符: 配置.密码占位符,
    自动完成: 配置.密码自动完成 ?? 'current-password',
  });
  const 登录表单 = new 表单<登录数据>({
    元素样式: { rowGap: 'var(--间距-1)' },
    项列表: [
      {
        键: 'username',
        标签: 用户名标签,
        必填: true,
        宽度: 2,
        组件: new 普通输入框({ 值: 配置.用户名, 占位符: 配置.用户名占位符, 自动完成: 'username' }),
      },
      { 键: 'password', 标签: 密码标签, 必填: true, 宽度: 2, 组件: 密码框 },
      ...附加项,
    ],
  });
  const 状态行 = 创建元素('div', { role: 'alert', style: 状态样式 });
  const 提交 = async () => {
    // The previous reason goes first, so it is not left standing while a new attempt runs.
    状态行.textContent = '';
    try {
      await 登录表单.提交((数据) => 配置.提交(数据));
    } catch (错误) {
      状态行.textContent = 错误 instanceof Error ? 错误.message : 失败说明;
    }
  };
  const 按钮 = new 主要按钮({
    文本: 配置.按钮文本,
    点击处理函数: 提交,
    尺寸: '宽松',
    宿主样式: { display: 'flex' },
    元素样式: { width: '100%' },
  });
  // Enter submits from the last field: the password when signing in, the repeated password when
  // registering, because that field is appended through 附加项.
  const 最后一项 = 附加项[附加项.length - 1]?.组件 ?? 密码框;
  // 与按下按钮是同一件事，所以按钮一样会转圈。
  最后一项.addEventListener('回车', () => 按钮.获得按钮元素().click());
  return 创建元素('section', {
    style: 面板样式,
    children: [
      创建元素('img', { src: 素材地址('绒豆', '问候'), alt: '', width: 112, height: 112, style: 图样式 }),
      创建元素('h1', { style: 标题样式, children: 标题 }),
      创建元素('p', { style: 说明样式, children: 说明 }),
      登录表单,
      状态行,
      按钮,
    ],
  });
}
