import { v4 as 新编号 } from 'uuid';
import { 获得当前语言, type 语言 } from '../../../toolkit/contracts/language';
import { type 聊天会话, type 聊天会话存储, type 聊天消息, 转成存储消息 } from './store';

/** 页面上开着的那一段对话。换一段就换一个对象，所以晚到的保存写不到别的对话上。 */
export class 打开的对话 {
  消息组: 聊天消息[];
  conversationId: string;
  历史文档id: string | undefined;
  readonly 会话语言: 语言;
  readonly 创建时间: number;
  private readonly 存储: Pick<聊天会话存储, '保存'>;
  /** 不显示，但保存时要原样写回去。 */
  private readonly 更早的: 聊天消息[];
  /** 编号由这边定：头一次保存的回答丢了，再存也不会多出一份。 */
  private readonly 新文档id = 新编号();
  private 存过的: string;
  private 上一次保存: Promise<unknown> = Promise.resolve();

  constructor(存储: Pick<聊天会话存储, '保存'>, 会话: Partial<聊天会话> = {}, 最多显示 = Number.POSITIVE_INFINITY) {
    const 全部 = 会话.messages ?? [];
    const 起点 = Math.max(0, 全部.length - 最多显示);
    this.存储 = 存储;
    this.更早的 = 全部.slice(0, 起点);
    this.消息组 = 全部.slice(起点);
    this.conversationId = 会话.conversationId ?? '';
    this.历史文档id = 会话._id;
    this.会话语言 = 会话.locale ?? 获得当前语言();
    this.创建时间 = 会话.createdAt ?? Date.now();
    this.存过的 = this.快照();
  }

  /** 存着的那一份的编号，也许还没听到存好了的回答。 */
  get 文档id(): string {
    return this.历史文档id ?? this.新文档id;
  }

  /** 一次接一次，只存变了的：先发的不能盖掉后发的。 */
  保存(): Promise<void> {
    const 这一次 = this.上一次保存.then(async () => {
      const 快照 = this.快照();
      if (快照 === this.存过的) return;
      const { 历史文档id, conversationId, 创建时间, 会话语言, 新文档id } = this;
      const 全部 = [...this.更早的, ...this.消息组];
      this.历史文档id = await this.存储.保存(历史文档id, conversationId, 全部, 创建时间, { 语言: 会话语言, 新文档id });
      this.存过的 = 快照;
    });
    this.上一次保存 = 这一次.catch(() => undefined);
    return 这一次;
  }

  private 快照(): string {
    return JSON.stringify([this.conversationId, 转成存储消息(this.消息组)]);
  }
}
