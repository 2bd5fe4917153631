/*
 * Merges captions that grow piece by piece into a list with one message per sentence. Each role
 * has its own unfinished message and its own last caption, so both sides can talk at once without
 * mixing. New text overwrites the unfinished message, and a final caption closes it.
 */
import { 去掉写着的标记 } from '../../../toolkit/contracts/model-text';
import type { 字幕 } from '../../shell/voice/rtc-frame';

type 角色 = 'user' | 'assistant';
export type 通话消息 = { role: 角色; content: string; timestamp: number; status: 'complete' };

/** 这么短的间隔里又来的，算是重发。 */
const 重发毫秒 = 1000;

export const 是完整句 = (文字: string): boolean => /[。！？.!?…～~]["'”’」）)]?$/.test(文字);

/** 把一点点变长的字幕并成一句一条的通话记录。 */
export class 通话字幕合并器 {
  private 消息组: 通话消息[] = [];
  private 没说完的: { [键 in 角色]?: 通话消息 | undefined } = {};
  private 上一条: { [键 in 角色]?: { 键: string; 时间: number } } = {};

  /** 答 false：这一条丢掉了。 */
  处理字幕({ text, isFinal, isBot }: 字幕, 现在: number): boolean {
    const 文字 = (isBot ? 去掉写着的标记(text) : text).trim();
    if (文字 === '') return false;
    const role = isBot ? 'assistant' : 'user';
    // The prefix keeps partial and final apart, so a final caption with unchanged text still gets
    // through and closes the line.
    const 键 = `${isFinal ? 'F' : 'P'}|${文字}`;
    const 上一条 = this.上一条[role];
    const 紧接着 = 上一条 !== undefined && 现在 - 上一条.时间 <= 重发毫秒;
    if (紧接着 && 上一条.键 === 键) return false;
    const 是较短的重发 = ({ content }: 通话消息) => 紧接着 && content.startsWith(文字);

    let 这一句 = this.没说完的[role];
    const 末尾 = this.消息组.at(-1);
    // A bot line may be marked final in mid-sentence. If “今天天气” is followed by “今天天气很好。”, the same
    // message is extended instead of a second one being added.
    if (isBot && !这一句 && 末尾?.role === 'assistant' && !是完整句(末尾.content)) {
      if (文字.startsWith(末尾.content)) 这一句 = 末尾;
      else if (是较短的重发(末尾)) return false;
    }
    // Bot text that doesn't continue the current line starts a new one. A final caption may still
    // reword a line that has no closing punctuation yet.
    if (isBot && 这一句 && (!isFinal || 是完整句(这一句.content)) && !文字.startsWith(这一句.content)) {
      if (是较短的重发(这一句)) return false;
      这一句 = undefined;
    }

    this.上一条[role] = { 键, 时间: 现在 };
    if (这一句) 这一句.content = 文字;
    else {
      这一句 = { role, content: 文字, timestamp: 现在, status: 'complete' };
      this.消息组.push(这一句);
    }
    this.没说完的[role] = isFinal ? undefined : 这一句;
    return true;
  }

  结束Mirvo当前句(): void {
    this.没说完的.assistant = undefined;
  }

  /** 给的是副本：之后清空或者接着说，都不动它。 */
  取消息组(): 通话消息[] {
    return this.消息组.map((消息) => ({ ...消息 }));
  }

  清空(): void {
    this.消息组 = [];
    this.没说完的 = {};
    this.上一条 = {};
  }
}
