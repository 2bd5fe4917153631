/*
 * Builds the hero section of the home page: a round avatar button for chatting, a pill button for
 * calling, and a caption below. The two callbacks are wired to the buttons, and the finished chat
 * button is also handed to the avatar hook before the parts are returned. The avatar figure and an
 * extra element can be supplied by the caller; if no figure is given, a new model element is made.
 */
import { css, 创建元素, 块 } from '../../../toolkit/base';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 首页角色模型元素 } from '../../nest/mascot/home-mascot';
import { 首页头像就绪 } from '../../shell/curtain/home-avatar-hook';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译项目词条 } from '../texts';

export type 首页聊天组件 = { 页面: HTMLElement; 聊天: HTMLButtonElement; 通话: HTMLButtonElement };

/**
 * The balanced caption gives up 92px on both sides: a 390px wide screen leaves it 390 - 184 =
 * 206px. The typing dots peak 3px up at 30% of the 1.2s cycle (0.36s) and rest from 60% on
 * (0.72s).
 */
const 头像样式 = css`
  /* 记号 .home-returning-caption */
  .home-hero {
    display: grid;
    justify-items: center;
  }
  .home-avatar-area {
    position: relative;
    padding: 5px;
  }
  .home-chat-avatar {
    position: relative;
    width: 148px;
    height: 148px;
    padding: 0;
    border: 5px solid var(--首页气泡);
    border-radius: 50%;
    background: var(--首页聊天提示背景);
    /* 不用 outline：得到焦点的元素都不画它，点一下这一圈就没了。 */
    box-shadow: 0 0 0 5px var(--首页气泡边框);
  }
  .home-chat-portrait {
    position: absolute;
    inset: 0;
    overflow: hidden;
    border-radius: 50%;
  }
  .home-chat-hint {
    position: absolute;
    right: -6px;
    bottom: 6px;
    width: 42px;
    height: 24px;
    border-radius: 999px;
    background: var(--首页气泡);
    box-shadow: var(--浅阴影);
  }
  .home-chat-hint i {
    position: absolute;
    top: 10px;
    width: 4.5px;
    height: 4.5px;
    border-radius: 50%;
    background: var(--首页强调);
    animation: home-typing 1.2s ease-in-out infinite;
  }
  .home-call {
    display: inline-flex;
    align-items: center;
    justify-content: center;
    gap: 8px;
    width: 215px;
    min-height: 48px;
    margin-top: 10px;
    padding: 8px 18px;
    border: 0;
    border-radius: 999px;
    background: var(--首页通话背景);
    color: var(--首页通话文字);
    font-weight: 700;
  }
  .home-chat-caption {
    margin: 10px 0 0;
    color: var(--首页次要文字);
    font-size: var(--字号-正文);
    text-align: center;
  }
  .home-chat-caption[data-balanced] {
    max-width: calc(100vw - 2 * 92px);
    text-wrap: balance;
  }
  @keyframes home-typing {
    0%,
    60%,
    100% {
      transform: none;
      opacity: 0.5;
    }
    30% {
      transform: translateY(-3px);
      opacity: 1;
    }
  }
`;

/** 首页上的 Mirvo：点头像聊天，点药丸通话。 */
export function 创建首页聊天头像(
  聊天回调: () => void,
  通话回调: () => void,
  状态?: 'thinking',
  形象元素: HTMLElement = new 首页角色模型元素(),
  附加元素?: HTMLElement,
): 首页聊天组件 {
  // Lets taps pass through the figure to the button around it.
  形象元素.style.pointerEvents = 'none';
  // The thinking state changes nothing but the spoken label. The dots start after delays of 0s,
  // 0.16s and 0.32s, so they bounce as a wave from left to right.
  const 聊天 = 创建元素('button', {
    className: 'home-chat-avatar',
    ariaLabel: 翻译项目词条(状态 === 'thinking' ? '和 Mirvo 对话完善档案' : '和 Mirvo 对话'),
    onclick: 轻触再(聊天回调),
    children: [
      创建元素('span', { className: 'home-chat-portrait', children: 形象元素 }),
      创建元素('span', {
        className: 'home-chat-hint',
        'aria-hidden': 'true',
        children: [11, 19.5, 28].map((左, 位置) =>
          创建元素('i', { style: { left: `${左}px`, animationDelay: `${位置 * 0.16}s` } }),
        ),
      }),
    ],
  });
  const 通话 = 创建元素('button', {
    ariaLabel: 翻译项目词条('和 Mirvo 语音通话'),
    className: 'home-call',
    onclick: 轻触再(通话回调),
    children: [创建线条图标('phone', 20), 翻译项目词条('和 Mirvo 聊聊')],
  });
  // Every language other than zh-CN counts as 英文 here and gets the narrower, balanced caption.
  const 英文 = 获得当前语言() !== 'zh-CN';
  const 页面 = 创建元素('section', {
    className: 'home-hero',
    ariaLabel: 翻译项目词条('Mirvo 陪伴'),
    children: [
      创建元素('style', { textContent: 头像样式 }),
      块('home-avatar-area', [聊天, 附加元素]),
      通话,
      创建元素('p', {
        className: 'home-chat-caption home-returning-caption',
        'data-balanced': 英文 || undefined,
        children: 翻译项目词条('首页聊天说明'),
      }),
    ],
  });
  // Comes after the button is fully built, so a waiter receives it with its figure and handler in
  // place.
  首页头像就绪(聊天);
  return { 页面, 聊天, 通话 };
}
