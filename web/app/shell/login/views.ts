/*
 * Builds the DOM for the login welcome page, the fill-in steps and the agreement row. The caller
 * creates the main button, the notes, the form and the checkbox and passes them in; the functions
 * here only arrange them, so login state stays with the caller. Class names match the rules in the
 * login stylesheet, and wording is looked up while the elements are being built.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块, type 子内容, type 样式 } from '../../../toolkit/base';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语, 翻译固定文案, 选择语言文案 } from '../../../toolkit/texts';
import { 创建线条图标 } from '../kit/line-icons';
import { 创建品牌字标 } from '../kit/wordmark';
import { 打开协议文档 } from '../legal/viewer';
import { 存储键, 读取存储 } from '../storage-keys';
import { 翻译项目词条 } from './texts';

/** 应用的备案信息；没有号码时不显示。 */
const 备案 = { 号码: 环境变量.VORBEL_FILING_NUMBER, 地址: 'https://beian.miit.gov.cn/' };

/**
 * The colour pair is spread in from 获得主按钮颜色, so a button of another shape can take the same
 * colours alone.
 */
export function 获得主按钮样式(圆角 = '16px', 苹果 = false): 样式 {
  return {
    ...获得主按钮颜色(苹果),
    border: '0',
    borderRadius: 圆角,
    padding: '16px',
    width: '100%',
    fontSize: 'var(--字号-强调)',
    fontWeight: '900',
    boxShadow: '0 10px 15px var(--深阴影颜色)',
  };
}

export function 获得主按钮颜色(苹果: boolean): 样式 {
  return 苹果
    ? { background: '#000', color: '#fff' }
    : { background: 'var(--主要按钮背景)', color: 'var(--主要按钮文字)' };
}

/** 苹果设备的系统字体里才有这个字符。 */
export const 创建苹果标志 = (): HTMLElement =>
  创建元素('span', { 'aria-hidden': 'true', style: { fontSize: '23px', lineHeight: '1' }, children: '\uF8FF' });

const 都还在 = () =>
  双语(
    '登录过期了。你的东西都还在，再登录一次就好。',
    'Your sign-in expired. Everything is still here: just sign in again.',
  );

export function 创建登录欢迎页(
  主按钮: HTMLElement,
  说明: HTMLElement,
  协议: HTMLElement,
  用手机号: boolean,
): HTMLElement {
  // Only null counts as absent, so whatever value is stored under this key marks the sign-in as
  // expired. It is read once per build: a page already on screen keeps its wording.
  const 过期了 = 读取存储(存储键.登录过期了) !== null;
  // The position doubles as a class name. 'second' also matches the general .second rule, which
  // gives that bubble the secondary text colour.
  const 气泡 = (位置: string, 词条: '欢迎气泡一' | '欢迎气泡二') =>
    创建元素('span', { className: `welcome-bubble ${位置}`, children: 翻译项目词条(词条) });
  // After an expired sign-in the title and text change and the bottom heading and promise are left
  // out. The registration link is always built, but stays hidden unless phone login is in use and
  // a number is configured.
  return 创建元素('section', {
    className: 'welcome-content',
    children: [
      块('welcome-brand', 创建品牌字标('108px'), 创建元素('small', { children: 翻译项目词条('欢迎标语') })),
      块(
        'welcome-greeting',
        创建元素('h1', { children: 过期了 ? 翻译固定文案('欢迎回来') : 翻译项目词条('欢迎标题') }),
        创建元素('p', { className: 'second', children: 过期了 ? 都还在() : 翻译项目词条('欢迎说明') }),
      ),
      块(
        'welcome-scene',
        创建元素('div', { className: 'welcome-orbit', 'aria-hidden': 'true' }),
        气泡('first', '欢迎气泡一'),
        创建元素('img', {
          className: 'welcome-logo',
          src: 素材地址('绒豆', '问候'),
          alt: 翻译项目词条('欢迎气泡二'),
          draggable: false,
        }),
        气泡('second', '欢迎气泡二'),
      ),
      提示停在上面(
        块(
          'welcome-bottom',
          !过期了 && [
            创建元素('h2', { children: 翻译项目词条('欢迎底部标题') }),
            创建元素('p', { className: 'welcome-promise', children: 翻译项目词条('欢迎功能说明') }),
          ],
          主按钮,
          说明,
          协议,
          创建元素('a', {
            className: 'registration',
            href: 备案.地址,
            target: '_blank',
            rel: 'noopener noreferrer',
            hidden: !用手机号 || 备案.号码 === '',
            children: 备案.号码,
          }),
        ),
      ),
    ],
  });
}

/** 填手机号和填验证码两步的框架：往回走、标题、从输入框后面探头的绒豆。 */
export function 创建填写步骤(标题: string, 副标题: string, 返回: () => void, 表单: HTMLElement): 子内容 {
  // Returns siblings without a wrapper, so the caller's container lays out the back button, hero
  // and form itself.
  return [
    创建元素('button', {
      className: 'back',
      ariaLabel: 翻译固定文案('返回'),
      onclick: 返回,
      children: 创建线条图标('chevron-left', 26),
    }),
    块(
      'login-hero',
      创建元素('h1', { children: 标题 }),
      创建元素('p', { className: 'second', children: 副标题 }),
      块('login-bean', 创建元素('img', { src: 素材地址('绒豆', '探头'), alt: '', draggable: false })),
    ),
    表单,
  ];
}

/** 同一个勾选框搬到每一步里，勾没勾一直记得。 */
export function 创建协议区域(勾选框: HTMLInputElement, 影子: ShadowRoot): HTMLElement {
  const 链接 = (词条: '用户协议' | '隐私政策', 地址: string) => {
    const 名称 = 翻译固定文案(词条);
    return 创建元素('a', {
      href: 地址,
      // Cancelling the default keeps the login page in place while the document opens over the
      // given shadow root; the href still makes this a real, focusable link.
      onclick: (事件: Event) => {
        事件.preventDefault();
        打开协议文档(影子, 词条, 地址);
      },
      children: 选择语言文案(
        () => `《${名称}》`,
        () => 名称,
      ),
    });
  };
  // The label wraps the checkbox, so tapping the plain text toggles it without an id. Inserting
  // the same input again moves it out of the step that held it before.
  return 创建元素('label', {
    className: 'agreement',
    children: [
      勾选框,
      创建元素('span', {
        children: [
          翻译项目词条('我已阅读并同意'),
          链接('用户协议', '/terms/'),
          翻译项目词条('和'),
          链接('隐私政策', '/privacy/'),
        ],
      }),
    ],
  });
}
