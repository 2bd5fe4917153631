/*
 * Provides one input line for typing or dictating what was eaten, with a button that sends or
 * listens depending on whether there is text. Typing, speech and the tutorial's demonstration all
 * end in 更新, which derives the state of field and button from the text, the busy and ready flags,
 * the network and the microphone. Sending hands the trimmed text to the caller's callback and
 * leaves the field as it is.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts';
import { 创建图标按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 失败反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from '../texts';
import type { 面板环境 } from './context';
import { 听一句 } from './speech';

const 演示前等待 = 1400;
const 每字毫秒 = 110;
const 正在听 = () => 翻译固定文案('正在听，请说出你吃了什么…');

const 创建语音发送图标 = (发送: boolean): SVGSVGElement => 创建线条图标(发送 ? 'arrow-up' : 'mic', 15, 2.4);

/** 写一句或说一句吃了什么。按钮空着时是话筒，有字时是发送；说完的话等人自己发。有的手机听了就不会停：再按一下、动手写，都不再听。 */
export class 文字输入 {
  readonly 根: HTMLElement;
  readonly 输入 = 创建元素('input', {
    type: 'text',
    enterKeyHint: 'send',
    maxLength: 500,
    ariaLabel: 双语('吃了什么', 'What you ate'),
    placeholder: 双语('吃了什么？如：两个鸡蛋', 'What did you eat? e.g. two eggs'),
  });
  private readonly 按钮 = 创建图标按钮('mic', '');
  private readonly 环境: 面板环境;
  private readonly 状态行: HTMLElement;
  private 忙 = false;
  private 就绪: boolean;
  private 停止听: (() => void) | null = null;

  constructor(环境: 面板环境, 状态行: HTMLElement, 发送: (文字: string) => void) {
    this.环境 = 环境;
    this.状态行 = 状态行;
    // With a tutorial the field starts read-only and stays so until the demonstration has typed
    // its sentence.
    this.就绪 = !环境.教学;
    this.根 = 块('meal-text', this.输入, this.按钮);
    const 发 = () => {
      // The microphone is released before sending, so a late speech result cannot change the field
      // afterwards.
      this.放开话筒();
      发送(this.文字);
    };
    this.输入.oninput = () => this.放开话筒();
    this.输入.onkeydown = ({ key, isComposing }) => {
      // Enter that confirms an input-method candidate must not send. The disabled check covers
      // busy and not-ready states, which the key would otherwise bypass.
      if (key === 'Enter' && !isComposing && this.文字 && !this.按钮.disabled) 发();
    };
    this.按钮.onclick = () => {
      if (this.文字) 发();
      else if (this.停止听) this.放开话筒();
      else this.听();
    };
    this.更新();
  }

  private get 文字(): string {
    return this.输入.value.trim();
  }

  填入(文字: string): void {
    // Setting the value from code fires no input event, so the state is updated by hand and a
    // running microphone is not released.
    this.输入.value = 文字;
    this.更新();
  }

  设置忙碌(忙: boolean): void {
    this.忙 = 忙;
    this.更新();
  }

  放开话筒(): void {
    // Stopping detaches the end callback, so the clean-up has to be called directly. With no
    // microphone running this only updates the state.
    this.停止听?.();
    this.听完了();
  }

  演示样例输入(): void {
    const { 教学 } = this.环境;
    const 句子 = 双语('一碗燕麦粥和一个水煮蛋', 'A bowl of oatmeal and a boiled egg');
    let 起: number | undefined;
    const 打字 = (现在: number) => {
      // The loop ends by itself once the field has left the page.
      if (!this.输入.isConnected) return;
      // Fixed on the first frame: if that is at 1000, typing starts at 2400. At 2620 the count is
      // floor(220 / 110) + 1 = 3 characters, and the 11-character Chinese sentence is complete at
      // 3500. Without animation the whole sentence appears at 2400.
      起 ??= 现在 + 演示前等待;
      const 字数 = 教学?.允许教学动效() ? Math.floor((现在 - 起) / 每字毫秒) + 1 : 句子.length;
      // Set before 填入, whose update reads it to unlock the field and button.
      this.就绪 = 现在 >= 起 && 字数 >= 句子.length;
      this.填入(现在 < 起 ? '' : 句子.slice(0, 字数));
      if (this.就绪) 教学?.文字输入就绪(this.按钮);
      else requestAnimationFrame(打字);
    };
    requestAnimationFrame(打字);
  }

  private 听(): void {
    this.停止听 = 听一句({
      听到: (文字) => this.填入(文字),
      出错: () => {
        失败反馈();
        this.状态行.textContent = 翻译固定文案('没有听清，请重试或直接输入。');
      },
      结束: () => {
        this.听完了();
        // Focus moves to the field only when there is text to check; nothing is sent
        // automatically.
        if (this.文字) this.输入.focus();
      },
    });
    this.状态行.textContent = this.停止听 ? 正在听() : 翻译固定文案('当前浏览器不支持语音输入，请直接输入食物描述。');
    // Without speech support the user is led straight to typing.
    if (!this.停止听) this.输入.focus();
    this.更新();
  }

  private 听完了(): void {
    this.停止听 = null;
    // Only the listening notice is cleared, so an error message written just before the end event
    // stays visible.
    if (this.状态行.textContent === 正在听()) this.状态行.textContent = '';
    this.更新();
  }

  /** 字、忙碌和网络变了都要来一次。 */
  更新(): void {
    const { 输入, 按钮, 文字 } = this;
    // 写到一半断了网的，还能写完去试：也许只是闪了一下。
    输入.disabled = this.环境.离线 && !文字;
    // 忙的时候焦点还在这里。
    输入.readOnly = this.忙 || !this.就绪;
    // The button follows the field, so dictation is blocked whenever typing is.
    按钮.disabled = 输入.disabled || 输入.readOnly;
    const 按钮名 = this.停止听 ? 双语('停止语音输入', 'Stop voice input') : 双语('语音输入', 'Voice input');
    按钮.ariaLabel = 文字 ? 双语('识别这句话', 'Find the foods') : 按钮名;
    按钮.toggleAttribute('data-listening', this.停止听 !== null);
    按钮.replaceChildren(this.忙 ? 创建元素('span', { className: 'kit-spinner' }) : 创建语音发送图标(文字 !== ''));
  }
}
