/*
 * Keeps the scrolling column of chat messages and decides when it stays at the newest one. 显示消息
 * takes the whole list each time, reuses the row built for each message object and spreads the
 * rows over fixed-size runs; 重绘 refreshes a single row. Following depends on 自动跟随最新, which the
 * scroll handler switches and which content and size changes obey.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 排好 } from '../../shell/kit/patch';
import { type 消息环境, type 消息行, 渲染聊天消息 } from './messages';
import type { 聊天消息 } from './store';
import { 翻译固定文案 } from './texts';

export const 列表样式 = css`
  .chat-list {
    flex: 1;
    min-height: 0;
    overflow: hidden auto;
    overscroll-behavior: contain;
  }
  .chat-content,
  .chat-run {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 22px;
  }
  /* 底下空得宽一些才好看；键盘出来以后没有地方可空，只让开底栏。 */
  .chat-content {
    --底下空着: calc(
      166px +
      var(--聊天底部提示高度) +
      var(--安全区底部) +
      var(--聊天附件高度, 0px) -
      var(--软键盘高度)
    );
    max-width: 480px;
    margin: 0 auto;
    padding: 24px 24px max(var(--底下空着), var(--聊天底栏高度, 0px) + 8px);
  }
  @media (max-height: 480px) {
    .chat-content {
      --底下空着: 0px;
    }
  }
  .chat-run {
    contain: layout style;
  }
  .chat-waiting {
    display: grid;
    place-items: center;
    min-height: 240px;
  }
`;

/** 消息按段装：打字时浏览器只重排最后一段，不管前面有多少条。 */
const 每段条数 = 12;

/** 会滚动的那一列。人在最底下时跟着新内容走，往上翻了就不再动。 */
export class 聊天消息列表 {
  private readonly 内容 = 创建元素('div', { className: 'chat-content' });
  readonly 元素 = 创建元素('div', {
    className: 'chat-list',
    role: 'log',
    tabIndex: 0,
    ariaLabel: 翻译固定文案('聊天消息列表'),
    onscroll: () => this.看人滚到哪儿(),
    children: this.内容,
  });
  自动跟随最新 = true;
  用户滑动过 = false;
  private readonly 环境: 消息环境;
  /**
   * Keyed by the message object itself: changing a message in place keeps its row, while a copy
   * with the same content gets a new one. Rows of dropped messages can be garbage collected.
   */
  private readonly 各行 = new WeakMap<聊天消息, 消息行>();
  private readonly 各段: HTMLElement[] = [];
  private 上次位置 = 0;

  constructor(环境: 消息环境) {
    this.环境 = 环境;
  }

  显示消息(开头: readonly HTMLElement[], 消息组: readonly 聊天消息[]): void {
    const 行们 = 消息组.map((消息) => {
      const 行 = this.各行.get(消息) ?? 渲染聊天消息(消息, this.环境);
      this.各行.set(消息, 行);
      行.更新();
      return 行.元素;
    });
    // With 30 messages there are three runs of 12, 12 and 6. Surplus runs are cut off and missing
    // ones added, so existing run elements stay in place.
    const 段数 = Math.ceil(行们.length / 每段条数);
    this.各段.splice(段数);
    while (this.各段.length < 段数) this.各段.push(创建元素('div', { className: 'chat-run' }));
    for (const [序, 段] of this.各段.entries()) 排好(段, 行们.slice(序 * 每段条数, (序 + 1) * 每段条数));
    排好(this.内容, [...开头, ...this.各段]);
    this.跟随();
  }

  重绘(消息: 聊天消息): void {
    this.各行.get(消息)?.更新();
  }

  /** 内容长高、底栏长高、键盘出来，最新的一条都留在眼前。答停止监听的操作。 */
  监听聊天布局尺寸(底栏: HTMLElement): () => void {
    const 观察 = new ResizeObserver(() => this.跟随());
    观察.observe(this.元素);
    观察.observe(this.内容, { box: 'border-box' });
    // 内边距到下一帧再改：在观察的回调里改被观察的尺寸，浏览器会报循环。
    const 量底栏 = new ResizeObserver(() =>
      requestAnimationFrame(() => this.内容.style.setProperty('--聊天底栏高度', `${底栏.offsetHeight}px`)),
    );
    量底栏.observe(底栏);
    // 提示不压着动作卡上的按钮。
    提示停在上面(底栏);
    return () => {
      观察.disconnect();
      量底栏.disconnect();
    };
  }

  private 跟随(): void {
    if (!this.自动跟随最新) return;
    this.元素.scrollTop = this.元素.scrollHeight;
    // Read back because the browser clamps scrollTop to the largest possible value. The scroll
    // event this causes then does not look like a move upwards.
    this.上次位置 = this.元素.scrollTop;
  }

  private 看人滚到哪儿(): void {
    const { scrollTop, scrollHeight, clientHeight } = this.元素;
    const 离底 = scrollHeight - clientHeight - scrollTop;
    const 往上 = scrollTop < this.上次位置;
    this.上次位置 = scrollTop;
    // Going down, following resumes within 40 pixels of the end; going up, only within 2. So
    // dragging up to 30 pixels from the end stops it, while coming down to 30 starts it again.
    // With 40 both ways, the next piece of text would pull back someone who has just begun to
    // scroll up.
    if (离底 <= (往上 ? 2 : 40)) this.自动跟随最新 = true;
    else if (往上) [this.自动跟随最新, this.用户滑动过] = [false, true];
  }
}
