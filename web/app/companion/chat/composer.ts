/*
 * Builds the chat input as one element holding the photo preview, album button, textarea and send
 * button; the hint line is a separate element, not a child of it. Typing, a restored draft and the
 * trimming after a send go through 跟上输入, which writes the draft, fits the height and refreshes the
 * send button. Photo changes refresh that button as well. The owner supplies 发送 and reports locks
 * through 设置状态.
 */
import * as z from 'zod';
import { css, 创建元素 } from '../../../toolkit/base';
import { 草稿箱 } from '../../shell/session/drafts';
import { 急事的回答 } from './emergency';
import { 聊天图标按钮 } from './icon-button';
import { 聊天选图器 } from './photo-picker';
import { 翻译项目词条 } from './texts';

export const 输入栏样式 = css`
  .chat-composer {
    padding: 6px;
    border: 1px solid var(--边框颜色);
    border-radius: 29px;
    background: var(--首页气泡);
    box-shadow: var(--柔和卡片阴影);
    pointer-events: auto;
  }
  .chat-composer:focus-within {
    border-color: var(--首页强调);
  }
  .chat-input-row {
    display: flex;
    align-items: flex-end;
    gap: 2px;
  }
  .chat-composer textarea {
    flex: 1;
    height: 44px;
    padding: 10px 4px;
    border: 0;
    background: none;
    font-size: var(--字号-强调);
    line-height: 24px;
    resize: none;
  }
  .chat-attachment {
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    height: 70px;
    padding: 0 0 2px 10px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .chat-attachment img {
    width: 56px;
    height: 56px;
    border-radius: 12px;
    object-fit: cover;
  }
  .chat-attachment button {
    min-height: 44px;
    margin-left: auto;
    padding: 0 var(--间距-3);
    font-size: var(--字号-正文);
  }
  .chat-input-hint {
    margin: 0;
    padding: 2px 18px 0;
    color: var(--错误颜色);
    font-size: var(--字号-微);
    line-height: 16px;
    text-align: center;
  }
`;

/** 输入框、照片、发送和下面的一行提示。 */
export class 聊天输入栏 {
  readonly 元素: HTMLElement;
  readonly 输入提示 = 创建元素('p', { className: 'chat-input-hint', 'aria-live': 'polite' });
  readonly 选图: 聊天选图器;
  private readonly 输入框: HTMLTextAreaElement;
  private readonly 发送按钮: 聊天图标按钮;
  private readonly 相册按钮: 聊天图标按钮;
  private readonly 草稿 = new 草稿箱('chat', z.string());
  /**
   * Starts true, so a refresh before the first 设置状态 keeps sending disabled unless the text counts
   * as urgent.
   */
  private 忙 = true;
  private 发送中 = false;

  constructor(发送: () => Promise<void>, 照片变了: (有照片: boolean) => void) {
    const 更新照片 = (有照片: boolean) => {
      照片变了(有照片);
      this.更新发送按钮();
    };
    this.选图 = new 聊天选图器(更新照片, (文字) => this.提示(文字));
    this.输入框 = 创建元素('textarea', {
      rows: 1,
      placeholder: 翻译项目词条('聊天输入提示'),
      ariaLabel: 翻译项目词条('聊天输入提示'),
      enterKeyHint: 'send',
      oninput: () => this.跟上输入(),
      // Shift+Enter is left to the browser and makes a new line, while a held Enter is swallowed
      // without sending. This path calls 发送 directly and does not consult the button's disabled
      // state.
      onkeydown: (事件: KeyboardEvent) => {
        // 输入法里的回车是在选字；Safari 这时只给 229。
        if (事件.key !== 'Enter' || 事件.shiftKey || 事件.isComposing || 事件.keyCode === 229) return;
        事件.preventDefault();
        // 选完字还没松手的，不是要送出。
        if (!事件.repeat) void 发送();
      },
    });
    this.发送按钮 = new 聊天图标按钮('arrow-up', 翻译项目词条('发送消息'), () => void 发送(), true);
    // 焦点留在输入框里，键盘才不会一发就收起。
    this.发送按钮.addEventListener('mousedown', (事件) => 事件.preventDefault());
    this.相册按钮 = new 聊天图标按钮('image', 翻译项目词条('选择聊天照片'), () => this.选图.打开());
    const 一行 = 创建元素('div', {
      className: 'chat-input-row',
      children: [this.相册按钮, this.输入框, this.发送按钮],
    });
    this.元素 = 创建元素('div', { className: 'chat-composer', children: [this.选图.预览, 一行, this.选图.文件输入] });
  }

  get 文字(): string {
    return this.输入框.value.trim();
  }

  get 有未发输入(): boolean {
    return this.文字 !== '' || this.选图.有照片();
  }

  /** 放进页面以后叫：上次写到一半的还在。 */
  接着写(): void {
    // Needs layout: off the page scrollHeight is 0, so a long draft would stay at 44px.
    this.输入框.value = this.草稿.读() ?? '';
    this.跟上输入();
  }

  提示(文字: string): void {
    this.输入提示.textContent = 文字;
  }

  /** 事情过去了，说过的那一句也收回；后来说的别的话不动。 */
  收回(文字: string): void {
    if (this.输入提示.textContent === 文字) this.提示('');
  }

  /** 照片上传时接着打的字不是这一条的，留着。 */
  拿走文字(发出的 = this.文字): void {
    const 现有 = this.文字;
    // With 你好 sent and 你好 再问 in the box, 再问 remains. Text that no longer begins with what was sent
    // is kept whole, and an empty 发出的, as with a photo alone, removes nothing.
    this.输入框.value = 现有.startsWith(发出的) ? 现有.slice(发出的.length).trim() : 现有;
    this.跟上输入();
  }

  设置状态({ 锁住, 只收急事, 发送中 }: { 锁住: boolean; 只收急事: boolean; 发送中: boolean }): void {
    this.忙 = 锁住 || 发送中;
    // Only 锁住 stops typing; during a send the box stays editable for the next message.
    this.输入框.readOnly = 锁住;
    this.相册按钮.设置禁用(this.忙 || 只收急事);
    this.选图.设置禁用(发送中);
    this.发送中 = 发送中;
    this.更新发送按钮();
  }

  private 跟上输入(): void {
    const { style, value } = this.输入框;
    this.草稿.写(value || null);
    // Reset before measuring, because scrollHeight never falls below the current height and the
    // box could not shrink. Three lines measure 3 × 24 + 20 = 92px; seven would need 188 and stop
    // at 140, then scroll.
    style.height = '44px';
    if (value !== '') style.height = `${Math.min(140, Math.max(44, this.输入框.scrollHeight))}px`;
    this.更新发送按钮();
  }

  private 更新发送按钮(): void {
    // 急事不等上一轮答完。
    const 要等 = this.忙 && !急事的回答(this.文字);
    // 照片上传时，别处看不出在忙。
    this.发送按钮.设置加载中(this.发送中 && 要等);
    this.发送按钮.设置禁用(要等 || !this.有未发输入);
  }
}
