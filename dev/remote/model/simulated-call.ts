import { v4 as 新编号 } from 'uuid';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 每用户内存 } from './per-user';

export type 通话事件 = { seq: number; magic: 'conv' | 'subv' | 'tool'; json: string };

const 智能体id = 'mirvo-simulated';
const 阶段 = { 在听: 1, 在想: 2, 在说: 3 };
/** 一步和下一步之间，像真的对话那样隔一会儿。 */
const 每步毫秒 = 400;

const 台词 = {
  'zh-CN': {
    温柔: '你好呀，这是一通模拟的通话。',
    毒舌: '又来了？先说好，这是一通模拟的通话。',
    用户: '刚才那件事先不做了。',
    收到: '知道了：',
  },
  'en-US': {
    温柔: 'Hi! This is a simulated call.',
    毒舌: 'You again? Mind you, this is a simulated call.',
    用户: 'Let’s skip that last thing.',
    收到: 'Got it: ',
  },
};

/** 没有语音服务时的智能体：照台词打招呼、听一句、调一次工具，再把工具的结果念出来。 */
export class 模拟通话 {
  readonly taskId = 新编号();
  readonly botUserId = 智能体id;
  private readonly 语言: 语言;
  private readonly 事件们: (通话事件 & { 时间: number })[] = [];
  private 等结果的: string | null = 新编号();

  constructor(用户id: string, 语气: '温柔' | '毒舌', 语言: 语言) {
    this.语言 = 语言;
    this.说(台词[语言][语气]);
    this.排上('subv', { data: [{ text: 台词[语言].用户, definite: true, userId: 用户id }] });
    this.排上('conv', { Stage: { Code: 阶段.在想 } });
    this.排上('tool', { tool_calls: [{ id: this.等结果的, function: { name: 'pending_cancel', arguments: '{}' } }] });
  }

  读取(之后: number): 通话事件[] {
    const 现在 = Date.now();
    return this.事件们.filter(({ seq, 时间 }) => seq > 之后 && 时间 <= 现在);
  }

  /** 答 false：没有这次调用在等。 */
  收下结果(调用id: string, 内容: string): boolean {
    if (调用id !== this.等结果的) return false;
    this.等结果的 = null;
    this.说(台词[this.语言].收到 + 内容);
    return true;
  }

  private 说(text: string): void {
    this.排上('conv', { Stage: { Code: 阶段.在说 } });
    this.排上('subv', { data: [{ text, definite: true, userId: 智能体id }] });
    this.排上('conv', { Stage: { Code: 阶段.在听 } });
  }

  private 排上(magic: 通话事件['magic'], 正文: object): void {
    const 时间 = Math.max(Date.now(), (this.事件们.at(-1)?.时间 ?? 0) + 每步毫秒);
    this.事件们.push({ seq: this.事件们.length + 1, magic, json: JSON.stringify(正文), 时间 });
  }
}

/** 每个用户最多一通；服务重启，通话也就断了。 */
export const 进行中的通话 = 每用户内存<模拟通话>();
