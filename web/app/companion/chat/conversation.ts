/*
 * Keeps one open conversation in step with its stored copy. 保存 and 重读 queue 对齐, which hands the
 * store a callback that merges three lists with 并入: what was last seen, what is here now and what
 * is stored. 收下 then folds the result into the messages on screen and makes it the new base.
 * Messages may change while a save is running, so that second merge is needed, and several steps
 * rely on object identity.
 */
import { v4 as 新编号 } from 'uuid';
import { 获得当前语言, type 语言 } from '../../../toolkit/contracts/language';
import type { 问法 } from '../../shell/data/document-store';
import { 没有答完, type 聊天会话, type 聊天会话存储, type 聊天消息, 转成存储消息 } from './store';

const 在打字 = ({ status }: 聊天消息) => status === 'typing';

/** 同一条消息，在每台设备、每个标签页上都叫同一个名字；没答成的那一条，各处写的原因可以不同。 */
function 起名(消息们: readonly 聊天消息[]): Map<string, 聊天消息> {
  const 各条 = new Map<string, 聊天消息>();
  for (const 消息 of 消息们) {
    const { role, requestId, timestamp, content } = 消息;
    // With a requestId the timestamp is ignored, so two tabs asking at different moments agree on
    // the name. An unfinished reply has null for its content, which also keeps its name apart from
    // the finished one.
    const 名 = JSON.stringify([role, requestId || timestamp, requestId && 没有答完(消息) ? null : content]);
    let 第几条 = 0;
    // Identical messages are numbered 0, 1 and so on, so a true repeat is not lost.
    while (各条.has(`${名}${第几条}`)) 第几条 += 1;
    各条.set(`${名}${第几条}`, 消息);
  }
  return 各条;
}

/**
 * 三方合并：`底` 是这边上次见到的。别处新说的留着，这边新说的接在后面，哪一边去掉的都去掉。
 * 这边已有的还是原来那个对象，屏幕上才不用重画。
 */
export function 并入(底: readonly 聊天消息[], 我的: readonly 聊天消息[], 存着的: readonly 聊天消息[]): 聊天消息[] {
  const [见过的, 手上的] = [起名(底), 起名(我的)];
  const 留下的 = [...起名(存着的)].flatMap(([名, 消息]) => {
    const 我这条 = 手上的.get(名);
    // 送出时还在打字、现在不在手上的，已经换成了回复。
    if (!我这条) return 见过的.has(名) || 在打字(消息) ? [] : 消息;
    // Whatever remains in 手上的 after this pass is missing from the stored copy. With base A B, here
    // A B C and stored A D, the result is A D C: B was seen before, so its absence means removal.
    手上的.delete(名);
    const 别处做了的 = 消息.completedActions?.filter((键) => !我这条.completedActions?.includes(键)) ?? [];
    if (别处做了的.length > 0) 我这条.completedActions = [...(我这条.completedActions ?? []), ...别处做了的];
    return 我这条;
  });
  const 新说的 = [...手上的].flatMap(([名, 消息]) => (在打字(消息) || !见过的.has(名) ? 消息 : []));
  const 全部 = [...留下的, ...新说的];
  // 两个标签页等同一轮，也许只有一个等到了；等到的先读了进来，这边就不必再等着放它。
  const 是答完的 = ({ role, status }: 聊天消息) => role === 'assistant' && status === 'complete';
  const 答完的 = new Set(全部.filter(是答完的).map(({ requestId }) => requestId));
  return 全部.filter((消息) => !((没有答完(消息) || 在打字(消息)) && 消息.requestId && 答完的.has(消息.requestId)));
}

/** 页面上开着的那一段对话。换一段就换一个对象，所以晚到的保存写不到别的对话上。 */
export class 打开的对话 {
  消息组: 聊天消息[];
  conversationId: string;
  历史文档id: string | undefined;
  readonly 会话语言: 语言;
  readonly 创建时间: number;
  private readonly 存储: Pick<聊天会话存储, '保存'>;
  /** 不显示，但保存时要原样写回去。 */
  private 更早的: 聊天消息[];
  /** 编号由这边定：头一次保存的回答丢了，再存也不会多出一份。 */
  private 新文档id: string;
  private 上次见到的: 聊天消息[];
  private 存过的: string;
  private 不要了 = false;
  /** 存着的那一份在别处删掉了：这几轮还给人看，不再存回去，也不再接着它的会话问。 */
  private readonly 只看的 = new Set<unknown>();
  private 上一次: Promise<unknown> = Promise.resolve();

  constructor(
    存储: Pick<聊天会话存储, '保存'>,
    会话: Partial<聊天会话> = {},
    { 最多显示 = Number.POSITIVE_INFINITY, 新文档id = 新编号() } = {},
  ) {
    const 全部 = 会话.messages ?? [];
    const 起点 = Math.max(0, 全部.length - 最多显示);
    this.存储 = 存储;
    this.更早的 = 全部.slice(0, 起点);
    this.消息组 = 全部.slice(起点);
    this.conversationId = 会话.conversationId ?? '';
    this.历史文档id = 会话._id;
    this.新文档id = 新文档id;
    this.会话语言 = 会话.locale ?? 获得当前语言();
    this.创建时间 = 会话.createdAt ?? Date.now();
    this.上次见到的 = 全部;
    // The snapshot includes conversationId, so that field must be set first; later a changed id
    // alone counts as unsaved.
    this.存过的 = this.快照(全部);
  }

  /** 存着的那一份的编号，也许还没听到存好了的回答。 */
  get 文档id(): string {
    return this.历史文档id ?? this.新文档id;
  }

  get 有没存的(): boolean {
    return !this.不要了 && this.快照(this.全部) !== this.存过的;
  }

  /** 服务还没有的几句；改过的不算。 */
  get 新说的(): 聊天消息[] {
    return this.不要了 ? [] : this.全部.filter((消息) => !在打字(消息) && !this.上次见到的.includes(消息));
  }

  保存(问?: 问法): Promise<void> {
    return this.排队(async () => void (this.有没存的 && (await this.对齐(问))));
  }

  /** 别的设备也许接着聊了，这边也许还有没存上的。 */
  重读(问?: 问法): Promise<void> {
    return this.排队(async () => void ((this.有没存的 || this.历史文档id) && (await this.对齐(问))));
  }

  /** 人把它删了：还在路上的回答也不再存。 */
  删掉(): void {
    this.不要了 = true;
  }

  get 全部(): 聊天消息[] {
    return [...this.更早的, ...this.消息组].filter((消息) => !this.只看的.has(消息.requestId || 消息));
  }

  private 排队(做: () => Promise<void>): Promise<void> {
    const 这一次 = this.上一次.then(做);
    // A failed save rejects for its own caller only; the queue swallows the error and the next
    // step still runs.
    this.上一次 = 这一次.catch(() => undefined);
    return 这一次;
  }

  private async 对齐(问?: 问法): Promise<void> {
    if (this.不要了) return;
    let 送出的: 聊天消息[] = [];
    let 合好的 = null as 聊天消息[] | null;
    const 编号 = await this.存储.保存(
      this.文档id,
      (现在的) => {
        合好的 = null;
        // A known 历史文档id with nothing stored means a deletion elsewhere, and null cancels the
        // write. A first save has no such id and goes through.
        if (!现在的 && this.历史文档id) return null;
        送出的 = this.全部;
        合好的 = 并入(this.上次见到的, 送出的, 现在的?.messages ?? []);
        this.conversationId ||= 现在的?.conversationId ?? '';
        const { conversationId, 创建时间: createdAt, 会话语言: 语言 } = this;
        return { conversationId, 消息组: 合好的, createdAt, 语言 };
      },
      问,
    );
    if (合好的) {
      this.历史文档id = 编号;
      return this.收下(送出的, 合好的);
    }
    // 在别处删掉了：删掉的问题后来才有的回答也不存。之后说的，另存一份。
    for (const 消息 of this.上次见到的) this.只看的.add(消息.requestId || 消息);
    // Takes the id from the last snapshot, since conversationId may have moved on to a new one.
    this.只看的.add(JSON.parse(this.存过的)[0]);
    this.收下(this.上次见到的, []);
    this.历史文档id = undefined;
    this.新文档id = 新编号();
    // Repeats only if newer messages remain; with 历史文档id cleared, the callback no longer returns
    // null.
    if (this.有没存的) await this.对齐(问);
  }

  /** 等回答的工夫，这边也许又说了几句。 */
  private 收下(底: readonly 聊天消息[], 存着的: readonly 聊天消息[]): void {
    if (this.只看的.has(this.conversationId)) this.conversationId = '';
    const 不显示的 = new Set(this.更早的);
    const 要存的 = this.全部;
    const 全部 = 并入(
      底.filter((消息) => !在打字(消息)),
      要存的,
      存着的,
    );
    this.更早的 = 全部.filter((消息) => 不显示的.has(消息));
    const 只看的 = this.消息组.filter((消息) => !要存的.includes(消息));
    this.消息组 = [...只看的, ...全部.filter((消息) => !不显示的.has(消息))];
    this.上次见到的 = 存着的.filter((消息) => !在打字(消息));
    // Snapshots what was stored, not what is on screen, so a message added during the save still
    // counts as unsaved.
    this.存过的 = this.快照(存着的);
  }

  private 快照(消息们: readonly 聊天消息[]): string {
    return JSON.stringify([this.conversationId, 转成存储消息(消息们)]);
  }
}
