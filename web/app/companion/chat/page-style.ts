/*
 * Joins the styles of the chat page with those of its list, messages, progress card and composer
 * into one sheet. The page is a full-height column, while the dock floats over its lower end, and
 * the list leaves matching room through its bottom padding.
 */
import { css } from '../../../toolkit/base';
import { 输入栏样式 } from './composer';
import { 列表样式 } from './message-list';
import { 消息样式 } from './messages';
import { 过程卡样式 } from './progress-card';

/**
 * The dock lets taps through its transparent fade to the messages below, so its contents have to
 * switch pointer events on again for themselves. The parts are inserted last, so at equal
 * specificity their rules win over the ones here.
 */
export const 页面样式 = css`
  :host {
    position: relative;
    display: block;
    height: var(--主页面可用高度, 100dvh);
    color: var(--文字颜色);
  }
  .chat-page {
    display: flex;
    flex-direction: column;
    height: 100%;
  }
  .chat-header {
    width: 100%;
    max-width: 480px;
    margin: 0 auto;
    padding: calc(var(--安全区顶部) + var(--间距-2)) var(--间距-3) var(--间距-2);
  }
  .chat-page > .chat-header {
    z-index: var(--层级-抬起);
    box-shadow: 0 6px 10px 4px var(--聊天页面背景);
  }
  .chat-header .kit-top-bar > :last-child {
    gap: 6px;
  }
  .chat-title {
    display: grid;
    justify-items: center;
  }
  .chat-urgent {
    padding: 0 var(--间距-2);
    color: var(--错误颜色);
    font-weight: 600;
    text-align: center;
  }
  .chat-dock {
    position: absolute;
    z-index: var(--层级-抬起);
    inset: auto 0 0;
    max-width: 480px;
    margin: 0 auto;
    padding: 20px var(--间距-4) var(--安全区底部);
    background: linear-gradient(transparent, var(--聊天页面背景) 44px);
    pointer-events: none;
  }
  .chat-actions > :not(:empty) {
    margin-bottom: var(--间距-2);
  }
  .chat-foot {
    min-height: max(6px, var(--聊天底部提示高度) - var(--软键盘高度));
  }
  /* 键盘占去大半屏时，长长的输入不把等着确认的卡片顶出屏幕。 */
  .chat-actions:has(.action-confirm) + .chat-composer textarea {
    max-height: clamp(44px, 100dvh - var(--软键盘高度) - 330px, 140px);
  }
  @media (max-height: 480px) {
    .chat-foot {
      min-height: 6px;
    }
  }
  ${列表样式}
  ${消息样式}
  ${过程卡样式}
  ${输入栏样式}
`;
