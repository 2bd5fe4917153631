/*
 * Plays the other side of a voice call by turning typed text into a timed queue of events. 听见 adds
 * subtitles, then either answers at once through 照办 and 开口, or queues a tool call for intents that
 * change data and for confirm or cancel phrases. For those, the page runs the tool through 执行 and
 * hands the text to 收下结果, which makes the agent speak. 排上 is where events enter the queue, and 读取
 * releases them when their time has come.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 消息最长 } from '../../../web/toolkit/contracts/api/chat';
import type { 回答 } from '../../../web/toolkit/contracts/api/contract';
import { 取消工具名, type 执行通话动作契约, 确认工具名 } from '../../../web/toolkit/contracts/api/voice-call';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 限长文本 } from '../../../web/toolkit/contracts/limited-text';
import { type 意图, 认出意图 } from '../chat/intents';
import type { 答复 } from '../chat/turn';
import { 只做一次, 每用户内存 } from './per-user';
import { 远端事务 } from './schema';

export type 通话事件 = { seq: number; magic: 'conv' | 'subv' | 'tool'; json: string };
export type 通话设定 = { roomId: string; tone: '温柔' | '毒舌'; locale: 语言 };
/** 场景要的毛病。 */
export type 通话脾气 = { 重复调用?: boolean };
type 动作回答 = 回答<typeof 执行通话动作契约>;

const 智能体id = 'mirvo-simulated';
const 阶段 = { 在听: 1, 在想: 2, 在说: 3 };
/** 一步和下一步之间，像真的对话那样隔一会儿。 */
const 每步毫秒 = 150;
const 字幕分几段 = 3;

/** 这些意图会改数据，要绕到页面上去做。 */
const 工具们: readonly string[] = ['log_food', 'check_in', 'set_nickname', 'delete_meal'];
/**
 * The patterns cover the whole utterance, so "好的。" counts as a confirmation but "好的，再来一碗" does
 * not.
 */
const 页面工具表: [说法: RegExp, 工具: string][] = [
  [/^(?:好的?|确认|可以|是的?|yes|ok(?:ay)?|confirm)[。！.!]?$/i, 确认工具名],
  [/^(?:算了|不用了|取消|no|cancel|never ?mind)[。！.!]?$/i, 取消工具名],
];

/** 工具的参数，和页面自己回答的结果，都把话放在 `message` 里。 */
function 取出话(json: string): string | undefined {
  try {
    // Broken JSON and a message the schema rejects both end as undefined. The callers choose the
    // fallback: 执行 uses empty text, 收下结果 the raw content.
    return z.object({ message: 限长文本(消息最长) }).parse(JSON.parse(json)).message;
  } catch {
    return undefined;
  }
}

/** 没有语音服务时的智能体：控制台替用户说话，聊天的那张意图表来回答。 */
export class 模拟通话 {
  readonly taskId = 新编号();
  readonly botUserId = 智能体id;
  readonly roomId: string;
  /** 页面送来的东西，按先后。 */
  readonly 收到的: string[] = [];
  private readonly 用户id: string;
  private readonly 语言: 语言;
  private readonly 脾气: 通话脾气;
  private readonly 事件们: (通话事件 & { 时间: number })[] = [];
  private readonly 等结果的 = new Set<string>();

  constructor(用户id: string, { roomId, tone, locale }: 通话设定, 脾气: 通话脾气 = {}) {
    this.用户id = 用户id;
    this.roomId = roomId;
    this.语言 = locale;
    this.脾气 = 脾气;
    // 语言 has to be set before this, because 说 reads it to choose the wording.
    this.开口(
      tone === '温柔'
        ? this.说('你好呀，这是一通模拟的通话。', 'Hi! This is a simulated call.')
        : this.说('又来了？先说好，这是一通模拟的通话。', 'You again? Mind you, this is a simulated call.'),
    );
  }

  读取(之后: number): 通话事件[] {
    const 现在 = Date.now();
    // 之后 is the last seq the reader has seen and is itself left out. Events stay in the list, so
    // reading again from the same seq gives them again.
    return this.事件们.filter(({ seq, 时间 }) => seq > 之后 && 时间 <= 现在);
  }

  async 听见(原话: string): Promise<void> {
    this.出字幕(this.用户id, 原话);
    this.排上('conv', { Stage: { Code: 阶段.在想 } });
    const 意图 = 认出意图(原话);
    // Confirm and cancel phrases are tried before the intent; if neither names a tool, the answer
    // is spoken directly.
    const name = 页面工具表.find(([说法]) => 说法.test(原话))?.[1] ?? 工具们.find((名) => 名 === 意图.名称);
    if (!name) return this.开口((await this.照办(意图, 原话)).话);
    const id = 新编号();
    const 调用 = { tool_calls: [{ id, function: { name, arguments: JSON.stringify({ message: 原话 }) } }] };
    this.等结果的.add(id);
    this.排上('tool', 调用);
    // The copy carries the same id, so it tests that a repeated call runs only once.
    if (this.脾气.重复调用) this.排上('tool', 调用);
  }

  /** 同一个编号只做一遍。答 undefined：没有这样的工具。 */
  执行(调用id: string, 工具: string, 参数: string): Promise<动作回答> | undefined {
    const 原话 = 取出话(参数) ?? '';
    const 意图 = 认出意图(原话);
    // The intent is worked out again from the message, so a tool name that does not fit the words
    // is refused.
    if (意图.名称 !== 工具 || !工具们.includes(工具)) return undefined;
    // This stands before 只做一次, so a repeated call is also noted, though its work is not done
    // again.
    this.收到的.push(`run ${工具}`);
    return 只做一次(this.用户id, 调用id, async () => {
      const { 话, 做了, 提议 } = await this.照办(意图, 原话);
      return { content: 话, actions: 做了 ? [做了] : [], pendingActions: 提议 ? [提议] : [] };
    });
  }

  /** 答 false：没有这次调用在等。 */
  收下结果(调用id: string, 内容: string): boolean {
    // delete() answers false for an id that is not waiting, so a second result for the same call
    // is refused and not spoken.
    if (!this.等结果的.delete(调用id)) return false;
    this.收到的.push(`reply ${内容}`);
    this.开口(取出话(内容) ?? 内容);
    return true;
  }

  收下通知(文字: string, 要回应: boolean): void {
    this.收到的.push(`notify ${文字}`);
    if (要回应) this.开口(this.说('好，我知道了。', 'Okay, got it.'));
  }

  private readonly 说 = (中文: string, 英文: string) => (this.语言 === 'en-US' ? 英文 : 中文);

  private 照办(意图: 意图, 原话: string): Promise<答复> {
    const { 用户id, 语言, 说 } = this;
    // Reads run directly, while a write gets its own transaction.
    return 意图.答({ 用户id, 原话, 语言, 说, 读: (_种类, 读) => 读(), 写: (写) => 远端事务(写) });
  }

  private 开口(话: string): void {
    this.排上('conv', { Stage: { Code: 阶段.在说 } });
    this.出字幕(智能体id, 话);
    this.排上('conv', { Stage: { Code: 阶段.在听 } });
  }

  private 出字幕(userId: string, 话: string): void {
    // Spreading splits by code point, so a surrogate pair such as an emoji is not cut in half.
    const 字们 = [...话];
    for (let 段 = 1; 段 <= 字幕分几段; 段 += 1) {
      // Each part repeats the text from the start: five characters in three parts give lengths 2,
      // 4 and 5, and only the last is definite.
      const text = 字们.slice(0, Math.ceil((字们.length * 段) / 字幕分几段)).join('');
      this.排上('subv', { data: [{ text, definite: 段 === 字幕分几段, userId }] });
    }
  }

  private 排上(magic: 通话事件['magic'], 正文: object): void {
    // The later of now and the previous event plus 150 ms. Three events queued on an idle call at
    // 1000 get 1000, 1150 and 1300, so time rises together with seq.
    const 时间 = Math.max(Date.now(), (this.事件们.at(-1)?.时间 ?? 0) + 每步毫秒);
    this.事件们.push({ seq: this.事件们.length + 1, magic, json: JSON.stringify(正文), 时间 });
  }
}

/** 每个用户最多一通；服务重启，通话也就断了。 */
export const 进行中的通话 = 每用户内存<模拟通话>();
