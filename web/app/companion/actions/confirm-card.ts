/*
 * Builds the card for one action awaiting confirmation and returns its element together with two
 * functions for changing state and taking focus. The wording comes from 构造动作确认文案, and the two
 * callbacks are wired to the buttons once. After that 设置状态 rewrites the status line and the button
 * attributes in place. The card keeps no state of its own; its caller passes the complete state
 * each time.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import type { 待确认动作 } from '../../../toolkit/contracts/api/chat-actions';
import type { 语言 } from '../../../toolkit/contracts/language';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建动作卡片, 创建转圈图标 } from './pieces';
import { type 动作失败, 动作失败文案, 拆分不换行片段, 按语言, 构造动作确认文案 } from './rules';

/**
 * The list's left padding of 42px is the 32px badge plus the 10px gap, which lines the rows up
 * with the title.
 */
const 确认卡样式 = css`
  .action-confirm {
    padding: var(--间距-4) var(--间距-2) var(--间距-4) 0;
  }
  .action-confirm h2 {
    display: flex;
    align-items: center;
    gap: 10px;
    margin: 0;
    font-size: var(--字号-强调);
  }
  .action-confirm h2 small {
    flex: none;
    margin-left: auto;
    color: var(--首页次要文字);
    font-size: var(--字号-小);
    font-weight: 400;
  }
  .action-badge {
    display: grid;
    flex: none;
    place-items: center;
    width: 32px;
    height: 32px;
    border-radius: 50%;
    background: var(--首页打卡背景);
    color: var(--首页打卡文字);
  }
  /* 键盘占去大半屏时少露几行，按钮要留在屏幕里。 */
  .action-confirm ul {
    max-height: clamp(2.4em, 100dvh - var(--软键盘高度) - 330px, 24vh);
    margin: var(--间距-1) 0 0;
    padding: 0 0 0 42px;
    overflow-y: auto;
    color: var(--首页次要文字);
    line-height: 1.6;
    list-style: none;
  }
  .action-whole {
    display: inline-block;
  }
  .action-state {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: var(--间距-1) var(--间距-2);
  }
  .action-state:not(:empty) {
    margin-top: var(--间距-3);
  }
  .action-state[data-failed] {
    color: var(--错误颜色);
  }
  .action-state small {
    width: 100%;
    color: var(--首页次要文字);
    font-size: var(--字号-小);
  }
  .action-buttons {
    display: grid;
    grid-template-columns: 2fr 3fr;
    gap: var(--间距-2);
    margin-top: var(--间距-3);
    -webkit-user-select: none;
    user-select: none;
  }
  .action-buttons > * {
    padding-inline: var(--间距-2);
  }
  .action-buttons > [aria-disabled="true"] {
    opacity: 0.6;
  }
`;

export type 确认状态 = { 处理中?: true; 失败?: 动作失败 };
type 按钮回调 = { 确认: () => void; 取消: () => void };

/**
 * Pieces marked 不换行 become inline-block spans, so a bracketed part moves to the next line as a
 * whole when it fits there; the rest stays plain text.
 */
const 排一行 = (文本: string) =>
  拆分不换行片段(文本).map(({ 文字, 不换行 }) =>
    不换行 ? 创建元素('span', { className: 'action-whole', children: 文字 }) : 文字,
  );

/** 一件等着确认的事。换状态时按钮不重画，焦点留在原处。 */
export function 动作确认卡(动作: 待确认动作, 语言: 语言, { 确认, 取消 }: 按钮回调) {
  const 文案 = 构造动作确认文案(动作, 语言);
  const 状态行 = 创建元素('div', { className: 'action-state', role: 'status' });
  // Cancel comes first and confirm second, which matches the 2fr and 3fr columns in the style.
  const 按钮们 = [创建按钮(文案.取消文字, { 种类: '次要', onclick: 取消 }), 创建按钮(文案.确认文字, { onclick: 确认 })];
  const 图标 = 创建元素('span', { className: 'action-badge', children: 创建线条图标(文案.图标, 18) });
  // 小屏幕上露不出几行：要动几样，先说清楚。
  const 几项 = 文案.行组.length;
  // Three rows under the list icon give 共 3 项. A single row or another icon gives false, and no
  // count is added to the title.
  const 总数 = 文案.图标 === 'list' && 几项 > 1 && 按语言(语言, [`共 ${几项} 项`, `${几项} items`]);
  // tabIndex -1 lets code focus the section without making it a tab stop, while 0 on the list lets
  // keyboard users reach and scroll long content.
  const 内容 = 创建元素('section', {
    className: 'action-confirm',
    ariaLabel: 文案.标题,
    tabIndex: -1,
    children: [
      创建元素('h2', { children: [图标, 文案.标题, 总数 && 创建元素('small', { children: 总数 })] }),
      创建元素('ul', { tabIndex: 0, children: 文案.行组.map((行) => 创建元素('li', { children: 排一行(行) })) }),
      状态行,
      创建元素('div', { className: 'action-buttons', children: 按钮们 }),
    ],
  });
  const 元素 = 创建动作卡片([创建元素('style', { textContent: 确认卡样式 }), 内容]);
  function 设置状态({ 处理中, 失败 }: 确认状态): void {
    // aria-disabled keeps the buttons focusable, unlike disabled, but clicks still fire. The
    // callbacks therefore have to ignore presses while work is in progress.
    for (const 按钮 of 按钮们) 按钮.setAttribute('aria-disabled', String(处理中 !== undefined));
    状态行.toggleAttribute('data-failed', 失败 !== undefined);
    // Setting the text also removes an earlier spinner and waiting note, so the appends below
    // start from an empty line and an empty state clears everything.
    状态行.textContent = 失败 ? 动作失败文案(失败, 语言) : '';
    if (!处理中) return;
    状态行.append(创建转圈图标(), 文案.等待文案);
    if (文案.等待提示) 状态行.append(创建元素('small', { children: 文案.等待提示 }));
  }
  /** 不给按钮：正要按的回车不该替人答应。 */
  const 接过焦点 = () => 内容.focus({ preventScroll: true });
  return { 元素, 设置状态, 接过焦点 };
}
