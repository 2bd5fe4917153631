/*
 * Turns a chat message into its row: photo, progress card, bubble, waiting dots and the extras
 * under it. 渲染聊天消息 builds the elements once and returns an 更新 function that reads the same message
 * object again, so callers change the message and then call it. Extras are a retry button for an
 * unfinished answer, or recovery plan and guide cards for a finished one. Their clicks go back to
 * the page through 消息环境.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { type 带路目标, 带路目标模式 } from '../../../toolkit/contracts/api/chat';
import type { 语言 } from '../../../toolkit/contracts/language';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 双语, 格式化日期 } from '../../../toolkit/texts';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 按语言 } from '../actions/rules';
import { 带路卡文案 } from './guide-links';
import { 列出恢复方案, type 恢复方案动作, 恢复方案名称 } from './recovery-plans';
import { 没有答完, type 聊天消息 } from './store';
import { 翻译固定文案, 翻译项目词条 } from './texts';
import { 等待三点 } from './wait-dots';

export const 消息样式 = css`
  .chat-date {
    margin: 0;
    color: var(--首页问候文字);
    font-size: var(--字号-微);
    text-align: center;
    white-space: pre;
  }
  .chat-greeting {
    display: grid;
    justify-items: center;
    gap: var(--间距-1);
    padding-bottom: var(--间距-1);
    text-align: center;
  }
  .chat-greeting img {
    width: 112px;
    height: 112px;
    object-fit: contain;
  }
  .chat-greeting h2 {
    margin: 0;
    font-size: var(--字号-页题);
    line-height: 1.3;
  }
  .chat-greeting p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-wrap: balance;
  }
  .chat-message {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 6px;
  }
  .chat-bubble {
    justify-self: start;
    max-width: 92%;
    margin: 0;
    padding: 12px 16px;
    border: 1px solid var(--边框颜色);
    border-radius: 22px 22px 22px 8px;
    background: var(--聊天气泡背景);
    color: var(--聊天气泡文字);
    font-size: var(--字号-舒展);
    line-height: 1.6;
    white-space: pre-wrap;
  }
  [data-form="胶囊"] + .chat-bubble {
    min-width: 148px;
    padding-top: 18px;
  }
  [data-role="user"] > .chat-bubble {
    justify-self: end;
    max-width: 84%;
    padding-block: 10px;
    border: 0;
    border-radius: 22px 22px 8px;
    background: var(--首页打卡背景);
  }
  [data-failed] > .chat-bubble {
    border-color: var(--错误颜色);
    border-style: dashed;
    background: none;
    color: var(--次要文字颜色);
  }
  .chat-message > .chat-wait-dots {
    justify-self: start;
    margin: var(--间距-1) 0 0 var(--间距-2);
  }
  .chat-photo {
    justify-self: end;
    width: 168px;
    height: 168px;
    border-radius: 22px;
    background: var(--次要背景颜色);
    object-fit: cover;
  }
  .chat-extras {
    display: grid;
    justify-items: start;
    gap: 6px;
  }
  .chat-extras:empty {
    display: none;
  }
  .chat-offer {
    display: grid;
    gap: var(--间距-1);
    width: 92%;
    padding: 14px 16px 16px;
    border-radius: 22px;
    background: var(--首页聊天提示背景);
    font-size: var(--字号-正文);
  }
  .chat-offer strong {
    display: flex;
    align-items: center;
    gap: 6px;
  }
  .chat-offer p {
    margin: 0;
    color: var(--次要文字颜色);
  }
  .chat-offer button {
    margin-top: var(--间距-2);
    font-size: var(--字号-正文);
  }
`;

export function 日期时间文字(时间: number): string {
  const 日期 = new Date(时间);
  // An unreadable time gives an empty label, before the formatter gets to see an invalid date.
  if (Number.isNaN(日期.getTime())) return '';
  // Today is decided by the user's business date, not by comparing calendar days of the device.
  const 是今天 = 取用户业务日期(时间) === 取用户业务日期();
  const 哪天 = 是今天 ? 翻译项目词条('今天') : 格式化日期(日期, { month: 'long', day: 'numeric' });
  return `${哪天}  ${格式化日期(日期, { hour: 'numeric', minute: '2-digit' })}`;
}

export const 创建日期时间标签 = (时间: number): HTMLElement =>
  创建元素('p', { className: 'chat-date', children: 日期时间文字(时间) });

/**
 * Must stay in rising order, since the first row whose hour lies above the current one wins.
 */
const 问候表: [几点以前: number, 中文: string, 英文: string][] = [
  [5, '夜深了', 'It’s getting late'],
  [11, '早上好', 'Good morning'],
  [18, '今天还好吗', 'Hope your day’s going well'],
  [24, '晚上好', 'Good evening'],
];

export function 创建开场白(昵称: string, 时间: number): HTMLElement {
  // At 4:59 the hour 4 is below 5 and gives the first row; at 5:00 it is not, so the second row
  // applies. An invalid time has NaN as its hour, matches no row and leaves both texts empty.
  const [, 中文 = '', 英文 = ''] = 问候表.find(([几点以前]) => new Date(时间).getHours() < 几点以前) ?? [];
  const 说明 = 双语('告诉我吃了什么，或者问问今晚该做什么。', 'Tell me what you ate, or ask what to do tonight.');
  return 创建元素('div', {
    className: 'chat-greeting',
    children: [
      创建元素('img', { src: 素材地址('姿势', '招手'), alt: '', draggable: false }),
      创建元素('h2', { children: 双语(`${昵称 || '你好'}，${中文}`, 昵称 ? `${英文}, ${昵称}` : 英文) }),
      创建元素('p', { children: 说明 }),
    ],
  });
}

export type 消息环境 = {
  会话语言(): 语言;
  过程卡(消息: 聊天消息): HTMLElement | undefined;
  重试(内容: string, 图片id: string | undefined): void;
  动作(消息: 聊天消息, 动作: 恢复方案动作): void;
  带路(目标: 带路目标): void;
};
export type 消息行 = { 元素: HTMLElement; 更新(): void };

/** 一条消息只建一次；`更新` 只碰变了的地方，打字时每 28 毫秒调用一回。 */
export function 渲染聊天消息(消息: 聊天消息, 环境: 消息环境): 消息行 {
  const 文字 = document.createTextNode('');
  const 光标 = 创建元素('span', { className: 'chat-caret' });
  const 气泡 = 创建元素('p', { className: 'chat-bubble' });
  气泡.append(文字);
  // The dots exist only in a row that was built while its message was typing; other rows do
  // without them.
  const 三点 = 消息.status === 'typing' ? 等待三点() : undefined;
  const 附加 = 创建元素('div', { className: 'chat-extras' });
  const 过程卡 = 环境.过程卡(消息);
  // Photo, role, the failed mark and the progress card are read once, here. Later changes of the
  // message show only as far as 更新 covers them.
  const 元素 = 创建元素('div', {
    className: 'chat-message',
    'data-role': 消息.role,
    'data-failed': 没有答完(消息) ? '' : undefined,
    children: [消息.imageUrl && 创建照片(消息.imageUrl), 过程卡, 气泡, 三点, 附加],
  });
  let 上次形态 = '';

  function 更新(): void {
    // While an answer is being typed out, 已打出 holds the part shown so far and wins over the full
    // content, even when it is an empty string.
    const 显示的 = 消息.已打出 ?? 消息.content;
    if (文字.data !== 显示的) 文字.data = 显示的;
    const 在打字 = 消息.status === 'typing' || 消息.已打出 !== undefined;
    // Holds what the rest of the row depends on. A new answer starts as "true true undefined" and
    // turns into "true false undefined" with its first character; the following characters leave
    // it unchanged, so they only touch the text node.
    const 形态 = `${在打字} ${显示的 === ''} ${消息.completedActions?.length}`;
    if (形态 === 上次形态) return;
    上次形态 = 形态;
    元素.ariaBusy = String(在打字);
    // A row with nothing typed yet is hidden whole, unless it has a progress card to show.
    元素.hidden = 消息.已打出 === '' && !过程卡;
    气泡.hidden = 显示的 === '';
    if (三点) 三点.hidden = 显示的 !== '';
    // Appending an element that is already there moves it, so the caret ends up behind the text
    // and is not doubled.
    if (在打字) 气泡.append(光标);
    else 光标.remove();
    // Extras wait until typing has ended. They are rebuilt when the number of completed actions
    // changes, which is how a used plan button becomes disabled.
    附加.replaceChildren(...(在打字 || 消息.role === 'user' ? [] : 创建附加(消息, 环境)));
  }
  更新();
  return { 元素, 更新 };
}

function 创建照片(地址: string): HTMLElement {
  const 图 = 创建元素('img', { className: 'chat-photo', alt: 双语('你发的照片', 'Your photo') });
  设置API图片地址(图, 地址);
  return 图;
}

function 创建附加(消息: 聊天消息, 环境: 消息环境): HTMLElement[] {
  const { retryContent, retryImageId, guideCard } = 消息;
  if (没有答完(消息)) {
    // 带路回来的那一轮没有问题可以重发。
    if (!retryContent) return [];
    // An empty image id is passed on as undefined, meaning no picture.
    const onclick = () => 环境.重试(retryContent, retryImageId || undefined);
    return [创建按钮([创建线条图标('retry', 16), 翻译固定文案('重试')], { 种类: '次要', 大小: '小', onclick })];
  }
  const 方案卡们 = 列出恢复方案(消息).map((动作) => 创建方案卡(消息, 动作, 环境));
  // The guide card is checked against the known targets; a missing or unknown one yields undefined
  // and simply gives no card.
  const 去哪 = 带路目标模式.safeParse(guideCard).data;
  return 去哪 ? [...方案卡们, 创建带路卡(去哪, 环境)] : 方案卡们;
}

function 创建带路卡(目标: 带路目标, 环境: 消息环境): HTMLElement {
  const { 卡片标签, 说明, 按钮文字 } = 带路卡文案(目标, 环境.会话语言());
  return 创建元素('div', {
    className: 'chat-offer',
    children: [
      创建元素('strong', { children: [创建线条图标('target', 18), 卡片标签] }),
      创建元素('p', { children: 说明 }),
      创建按钮([按钮文字, 创建线条图标('arrow-right', 16)], { onclick: () => 环境.带路(目标) }),
    ],
  });
}

function 创建方案卡(消息: 聊天消息, 动作: 恢复方案动作, 环境: 消息环境): HTMLElement {
  const 语言 = 环境.会话语言();
  // Whether a plan was opened is stored on the message under its key, so the button stays disabled
  // when the row is built again.
  const 展开过 = 消息.completedActions?.includes(动作.键) ?? false;
  const 按钮文字 = 按语言(语言, 展开过 ? ['已展开', 'Opened'] : ['展开讲讲', 'Tell me more']);
  return 创建元素('div', {
    className: 'chat-offer',
    children: [
      创建元素('strong', { children: [创建线条图标('leaf', 18), 恢复方案名称(动作, 语言)] }),
      创建按钮(按钮文字, { disabled: 展开过, onclick: () => 环境.动作(消息, 动作) }),
    ],
  });
}
