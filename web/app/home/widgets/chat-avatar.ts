import { 创建元素 } from '../../../toolkit/base';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 首页角色模型元素 } from '../../nest/mascot/home-mascot';
import { 首页头像就绪 } from '../../shell/curtain/home-avatar-hook';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触反馈 } from '../../shell/native/haptics';

export type 首页聊天组件 = { 页面: HTMLElement; 聊天: HTMLButtonElement; 通话: HTMLButtonElement };

const 头像外观 = {
  position: 'relative',
  width: '148px',
  height: '148px',
  padding: '0',
  border: '5px solid var(--首页气泡)',
  // 不用 outline：全应用得到焦点的元素都不画它，点一下这一圈就没了。
  boxShadow: '0 0 0 5px var(--首页气泡边框)',
  borderRadius: '50%',
  background: 'var(--首页聊天提示背景)',
  cursor: 'pointer',
};
const 圆外观 = { position: 'absolute', inset: '0', overflow: 'hidden', borderRadius: '50%' };
const 提示外观 = {
  position: 'absolute',
  right: '-6px',
  bottom: '6px',
  width: '42px',
  height: '24px',
  borderRadius: '999px',
  background: 'var(--首页气泡)',
  boxShadow: 'var(--浅阴影)',
};
const 点外观 = {
  position: 'absolute',
  top: '10px',
  width: '4.5px',
  height: '4.5px',
  borderRadius: '50%',
  background: 'var(--首页强调)',
  animation: 'home-typing 1.2s ease-in-out infinite',
};
const 通话外观 = {
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: '8px',
  width: '215px',
  minHeight: '48px',
  marginTop: '10px',
  padding: '8px 18px',
  border: '0',
  borderRadius: '999px',
  background: 'var(--首页通话背景)',
  color: 'var(--首页通话文字)',
  font: 'inherit',
  fontWeight: '700',
  cursor: 'pointer',
};
const 说明外观 = { margin: '10px 0 0', fontSize: '14px', color: 'var(--首页次要文字)', textAlign: 'center' };
const 打字动画 = `@keyframes home-typing { 0%, 60%, 100% { transform: none; opacity: .5; } 30% { transform: translateY(-3px); opacity: 1; } }
@media (prefers-reduced-motion: reduce) { .home-chat-hint i { animation: none !important; } }`;

/** 首页上的 Mirvo：点头像聊天，点药丸通话。 */
export function 创建首页聊天头像(
  聊天回调: () => void,
  通话回调: () => void,
  状态?: 'thinking',
  形象元素: HTMLElement = new 首页角色模型元素(),
  附加元素?: HTMLElement,
): 首页聊天组件 {
  形象元素.style.pointerEvents = 'none';
  const 按下 = (回调: () => void) => () => {
    轻触反馈();
    回调();
  };
  const 聊天 = 创建元素('button', {
    type: 'button',
    className: 'home-chat-avatar',
    ariaLabel: 翻译项目词条(状态 === 'thinking' ? '和 Mirvo 对话完善档案' : '和 Mirvo 对话'),
    style: 头像外观,
    onclick: 按下(聊天回调),
    children: [
      创建元素('span', { className: 'home-chat-portrait', style: 圆外观, children: 形象元素 }),
      创建元素('span', {
        className: 'home-chat-hint',
        'aria-hidden': 'true',
        style: 提示外观,
        children: [11, 19.5, 28].map((左, 位置) =>
          创建元素('i', { style: { ...点外观, left: `${左}px`, animationDelay: `${位置 * 0.16}s` } }),
        ),
      }),
    ],
  });
  const 通话 = 创建元素('button', {
    type: 'button',
    ariaLabel: 翻译项目词条('和 Mirvo 语音通话'),
    style: 通话外观,
    onclick: 按下(通话回调),
    children: [创建线条图标('phone', 20), 翻译项目词条('和 Mirvo 聊聊')],
  });
  const 英文 = 获得当前语言() !== 'zh-CN';
  const 页面 = 创建元素('section', {
    className: 'home-hero',
    ariaLabel: 翻译项目词条('Mirvo 陪伴'),
    style: { display: 'grid', justifyItems: 'center' },
    children: [
      创建元素('style', { textContent: 打字动画 }),
      创建元素('div', {
        className: 'home-avatar-area',
        style: { position: 'relative', padding: '5px' },
        children: [聊天, 附加元素],
      }),
      通话,
      创建元素('p', {
        className: 'home-chat-caption home-returning-caption',
        style: { ...说明外观, ...(英文 ? { textWrap: 'balance', maxWidth: 'calc(100vw - 2 * 92px)' } : {}) },
        children: 翻译项目词条('首页聊天说明'),
      }),
    ],
  });
  首页头像就绪(聊天);
  return { 页面, 聊天, 通话 };
}
