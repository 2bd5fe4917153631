/*
 * Shows the actions carried out during a call as one card of rows with a countdown and an undo
 * button. 显示动作 adds rows and restarts the countdown, 撤销 sends the pending ones and reports through
 * 当撤销, and 检查收尾 replaces the button with a result line and closes the card shortly after. They
 * share 行组, whose row states change while an undo runs, and 渲染撤销 redraws the content from it.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import type { 已执行动作 } from '../../../toolkit/contracts/api/chat-actions';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 播放音效 } from '../../shell/sound/effects';
import {
  创建动作卡片,
  创建动作行,
  创建撤销胶囊,
  创建结果图标,
  开始倒计时,
  播放撤销结果,
  淡入,
  留下焦点,
  移走,
  设置撤销中,
} from '../actions/pieces';
import { 可以撤销, type 限时 } from '../actions/rules';
import { 列成行, 挑出, 撤销各行, type 撤销行, 说撤销结局 } from '../actions/undo';

const 胶囊样式 = css`
  .call-undo-rows {
    display: grid;
    flex: 1;
    min-width: 0;
  }
  .call-undo-row {
    display: flex;
    align-items: center;
    gap: var(--间距-2);
  }
  .call-undo-state {
    flex: none;
    padding-right: var(--间距-2);
    color: var(--首页次要文字);
    font-size: var(--字号-正文);
  }
  .call-undo-tick {
    display: grid;
    flex: none;
    place-items: center;
    width: 32px;
    height: 32px;
    border-radius: 50%;
    background: var(--提示成功底);
    color: var(--成功颜色);
  }
`;

export type 撤销结果 = { 成功: string[]; 失败: string[] };

const 等着撤销 = ({ 项, 状态 }: 撤销行) => 可以撤销(项) && 状态 === '待撤销';
const 撤销中 = ({ 状态 }: 撤销行) => 状态 === '撤销中';
const 有了结果 = ({ 状态 }: 撤销行) => 状态 !== '待撤销' && 状态 !== '撤销中';

/** 通话里刚做完的事：后来的并进同一张卡，窗口从头再走。 */
export class 撤销胶囊条 {
  private readonly 撤销槽: HTMLElement;
  private readonly 当撤销: (结果: 撤销结果) => void;
  private 行组: 撤销行[] = [];
  private 已收尾 = false;
  private 卡片: { 元素: HTMLElement; 内容: HTMLElement } | undefined;
  private 倒计时: ReturnType<typeof 开始倒计时> | undefined;
  private 收尾计时: ReturnType<typeof setTimeout> | undefined;
  private readonly 按钮 = 创建撤销胶囊(翻译固定文案('撤销'), () => void this.撤销());

  constructor(撤销槽: HTMLElement, 当撤销: (结果: 撤销结果) => void) {
    this.撤销槽 = 撤销槽;
    this.当撤销 = 当撤销;
  }

  显示动作(动作组: readonly 限时<已执行动作>[]): void {
    if (动作组.length === 0) return;
    // A card that already shows its result counts as finished, so new actions open a fresh card
    // instead of joining the old rows.
    const 首次 = this.行组.length === 0 || this.已收尾;
    this.行组 = [...(首次 ? [] : this.行组), ...列成行(动作组)];
    this.已收尾 = false;
    if (首次) {
      const 内容 = 创建元素('div');
      this.卡片 = { 元素: 创建动作卡片([创建元素('style', { textContent: 胶囊样式 }), 内容]), 内容 };
      this.撤销槽.replaceChildren(this.卡片.元素);
      淡入(this.卡片.元素);
      if (动作组.some(可以撤销)) 播放音效('撤销条出现');
    }
    // Five seconds while at least one row can still be undone, three when the card merely informs.
    this.重启倒计时(this.行组.some(等着撤销) ? 5 : 3);
    this.渲染撤销();
  }

  /**
   * Emptying 行组 also tells a late undo that its rows are gone: 还能再按 checks against it.
   */
  收起(立即 = false): void {
    this.停止计时();
    const 元素 = this.卡片?.元素;
    this.行组 = [];
    this.已收尾 = false;
    this.卡片 = undefined;
    if (元素) 移走(元素, 立即);
  }

  private 重启倒计时(总秒数: number): void {
    this.停止计时();
    const 还能撤的 = this.行组.filter(等着撤销).map(({ 项 }) => 项);
    this.倒计时 = 开始倒计时(总秒数, () => this.收起(), 还能撤的);
  }

  /**
   * Both timers stop together. A closing timer left running would take away a card that has just
   * received new rows.
   */
  private 停止计时(): void {
    this.倒计时?.停下();
    clearTimeout(this.收尾计时);
  }

  /** 窗口不等请求：卡片先走了，结果也照样报告。 */
  private async 撤销(): Promise<void> {
    // A snapshot: rows added while the request runs are not part of this undo or its report.
    const 要撤的 = this.行组.filter(等着撤销);
    if (要撤的.length === 0) return;
    const 说没撤销成 = await 撤销各行(要撤的, () => this.渲染撤销());
    const 说明 = (状态: 撤销行['状态']) => 挑出(要撤的, 状态).map(({ description }) => description);
    const [成功, 失败] = [说明('已撤销'), 说明('来不及')];
    播放撤销结果(成功.length > 0);
    this.当撤销({ 成功, 失败 });
    // 挂断了，或者收起通话去了别处。
    const 走开了 = !this.撤销槽.parentElement?.getClientRects().length;
    if (走开了) 说没撤销成();
    else this.还能再按(要撤的.filter(等着撤销));
    this.检查收尾();
  }

  /** 不知道撤销了没有：不说“来不及”，让人再按一次，服务会照实说。 */
  private 还能再按(没听到的: readonly 撤销行[]): void {
    if (没听到的.length === 0) return;
    // The countdown may have closed the card before the request ended. Rows missing from 行组 are
    // then shown again as new actions, with a new countdown.
    const 已经收走的 = 没听到的.filter((行) => !this.行组.includes(行));
    if (已经收走的.length > 0) return this.显示动作(已经收走的.map(({ 项 }) => 项));
    this.重启倒计时(5);
    this.渲染撤销();
  }

  private 检查收尾(): void {
    // Waits until no row is pending or under way and at least one has a result. An emptied 行组
    // fails the second test, so an answer arriving after the card closed starts no closing timer.
    if (this.行组.some((行) => 等着撤销(行) || 撤销中(行)) || !this.行组.some(有了结果)) return;
    this.已收尾 = true;
    this.停止计时();
    this.收尾计时 = setTimeout(() => this.收起(), 挑出(this.行组, '说不清').length > 0 ? 5000 : 1800);
    this.渲染撤销();
  }

  private 渲染撤销(): void {
    const 各行 = 创建元素('div', { className: 'call-undo-rows', children: this.行组.map(创建一行) });
    const 还能撤销 = this.行组.some((行) => 等着撤销(行) || 撤销中(行));
    设置撤销中(this.按钮, this.行组.some(撤销中));
    // Replacing the children takes the button out of the page and drops its focus, so this is read
    // before and given back at the end.
    const 有焦点 = this.按钮.matches(':focus');
    if (!还能撤销) 留下焦点(this.撤销槽);
    this.卡片?.内容.replaceChildren(
      创建动作行(各行, 还能撤销 && [this.倒计时?.元素, this.按钮]),
      ...(this.已收尾 ? [this.创建结果行()] : []),
    );
    if (有焦点) this.按钮.focus();
  }

  private 创建结果行(): HTMLElement {
    const { 成功, 文案 } = 说撤销结局(this.行组.filter(有了结果));
    return 创建动作行(创建结果图标(成功 ? 'check' : 'error'), 文案);
  }
}

function 创建一行(行: 撤销行): HTMLElement {
  const 没撤成 = 行.状态 === '说不清' ? 双语('没有回音', 'No answer') : 双语('来不及', 'Too late');
  const 结果 = 行.状态 === '已撤销' ? 翻译固定文案('已撤销') : 没撤成;
  return 创建元素('div', {
    className: 'call-undo-row',
    children: [
      创建元素('span', { className: 'action-title', children: 行.项.description }),
      有了结果(行) && 创建元素('span', { className: 'call-undo-state', children: 结果 }),
      !可以撤销(行.项) && 创建元素('span', { className: 'call-undo-tick', children: 创建线条图标('check', 16) }),
    ],
  });
}
