/*
 * Work is written to a per-user queue on the device, sent, and struck off once the service
 * answers. 做 sends one item at once, while 送出排着的 walks the stored queue in order, one tab at a
 * time where the browser offers locks. Both rely on in-memory sets that hold back a whole 哪一队
 * group, so later items cannot overtake an earlier one. Storage is read afresh at each step, and
 * items are matched by their serialised form, since objects read back are never the same
 * references.
 */
import type * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 接口请求错误, 是网络错误码, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 获得当前用户id } from '../session/current-user';
import { 取服务状态 } from '../session/service-status';
import { 监听会话重置, 通知有排着的 } from '../session/signals';
import { 创建独跑任务 } from '../session/user-tasks';
import { 存进设备, 用户键, type 要送的键, 读取存储列表 } from '../storage-keys';
import { 用令牌问, 留着再来, type 问法 } from './document-store';

export type 谁 = {
  /** 记下这件事的人；换了人，也照样办在他的账号里。 */
  用户id: string;
  token: string | null;
  问: 问法;
  /** 不是正在做的那一次：早先记下的，这中间别处也许又改过。 */
  补传: boolean;
};

export type 一种事<项> = {
  /** 键表里标了“送”的一个；`app/outbox-table.ts` 里也要有它。 */
  键: 要送的键;
  模式: z.ZodType<项>;
  /** 说同一样东西的（一条记录、一件产品）排一队：前面的没办成，后面的就等着它。 */
  哪一队: (项: 项) => string;
  /** 后来的怎样并进排着的；不给就接在后面。 */
  合入?: (排着的: 项[], 新的: 项) => 项[];
  /** 送出之前先改记成这样：应用这时被关掉，也记得服务可能已经有了。 */
  送出前?: (项: 项) => 项;
  /** 留下的这条也许送到过。服务不认得重复的，再送以前先去看：答 true 就是已经有了。 */
  先看?: (项: 项, 谁: 谁) => Promise<boolean>;
  /** 答办完了哪几条，空的是还没到时候；不答就是这一条。太晚了、别处又改过的，抛出 `接口请求错误`：要说给人听。 */
  送出: (项: 项, 谁: 谁) => Promise<readonly 项[] | undefined>;
};

export type 送出结果<项> = {
  送到的: 项[];
  /** 服务听懂了却不收的，已经划掉。 */
  不收的: { 项: 项; 错误: 接口请求错误 }[];
  /** 没有回答、没登录、在维护：后面的也没有试。 */
  没人答: boolean;
};

/** 没有人答话，或者还轮不到：后面的也不用试。 */
const 不是时候 = (错误: unknown) =>
  (错误 instanceof 接口请求错误 && 错误.错误码 === '未登录') ||
  取服务状态(错误) !== null ||
  (错误 instanceof 网络请求错误 && (错误.错误码 === null || 是网络错误码(错误.错误码)));

/** 别的标签页也许冻住了，锁还在它手里。 */
const 最多等别的页 = 5000;

/** 几个标签页轮着送，免得同一件送两遍。等久了照样送：送两遍也只办一次。 */
function 轮着送<T>(锁: string, 送: () => Promise<T>): Promise<T> {
  // Without the Web Locks API there is nothing to take turns with, so the send starts at once.
  if (!navigator.locks) return 送();
  let 送着: Promise<T> | undefined;
  // Lock and timer may both call this. The first call starts the send and the other gets the same
  // promise, so one page runs it once per call even if the lock arrives after the 5000 ms.
  const 开始 = () => (送着 ??= 送());
  const 不等了 = new Promise<void>((到了) => setTimeout(到了, 最多等别的页));
  return Promise.race([navigator.locks.request(锁, 开始), 不等了.then(开始)]);
}

/** 存储满了、关着，也照样送出：排着的送掉了，才腾得出地方。答记下了没有。 */
export function 试着记(写: () => void): boolean {
  try {
    写();
    return true;
  } catch (错误) {
    void 获得网页日志().warn('没能先记在设备上', 错误);
    return false;
  }
}

/** 做的事先记在这台设备上，服务有了回答才划掉：这中间页面没了，下次打开接着做完。 */
export class 发件箱<项> {
  private readonly 种: 一种事<项>;
  /** 在路上的，不用别人再送。 */
  private readonly 在路上 = new Set<项>();
  /** 页面接了手、迟早会送的；换了人，就没有人送了。 */
  private readonly 接了手的 = new Set<项>();
  /** 这一趟里服务答了话却没办成的。 */
  private readonly 放过的 = new Set<string>();

  constructor(种: 一种事<项>) {
    this.种 = 种;
    // Only the items a page promised to send are released. Sends under way stay held until their
    // own finally block removes them.
    监听会话重置(() => this.接了手的.clear());
  }

  排着的(用户id: string): 项[] {
    return 读取存储列表(用户键(this.种.键, 用户id), this.种.模式);
  }

  /** 存不下会抛出。 */
  记下(用户id: string, 项: 项): void {
    const 排着的 = this.排着的(用户id);
    // 合入 receives the stored list and must return the whole new one, because its result replaces
    // the queue.
    this.写入(用户id, this.种.合入?.(排着的, 项) ?? [...排着的, 项]);
    通知有排着的();
  }

  /** 给照样会送出的事用：存储满了、关着，只是页面没了就没人接着做。答记下了没有。 */
  试着记下(用户id: string, 项: 项): boolean {
    return 试着记(() => this.记下(用户id, 项));
  }

  /** 存储满了就没有记下；后来又改过的，也还在那一队。 */
  记着(用户id: string, 项: 项): boolean {
    return this.排着的(用户id).some((一条) => this.种.哪一队(一条) === this.种.哪一队(项));
  }

  /** 等回答时又改过的不划掉。答有没有划掉什么。 */
  划掉(用户id: string, 项们: readonly 项[]): boolean {
    const 办完的 = new Set(项们.map((项) => this.写成(项)));
    // The queue is read again here, so items added during the wait for an answer survive. Stored
    // items that serialise alike are struck together.
    const 排着的 = this.排着的(用户id);
    const 剩下的 = 排着的.filter((项) => !办完的.has(this.写成(项)));
    if (剩下的.length === 排着的.length) return false;
    this.写入(用户id, 剩下的);
    return true;
  }

  /** 前面还有没送到的，就该接在后面；正在做的和服务说不清的，只挡自己那一队。 */
  该接在后面(用户id: string, 项: 项): boolean {
    // With only queue 一 stored, a new item of queue 二 waits if 一 could be sent now, and goes ahead
    // if 一 is held back. 哪一队 is passed on bare, so it must not depend on `this`.
    return this.排着的(用户id)
      .map(this.种.哪一队)
      .some((队) => 队 === this.种.哪一队(项) || !this.先不送(队));
  }

  /** 记下，由调用方来做：做完以前别人不送。答的函数在做完时调用，划掉办完的。 */
  接手(用户id: string, 项: 项): (办完的: readonly 项[]) => void {
    // The hold comes before the write, because 记下 gives notice of queued work and a pass started
    // by it must already skip this item. Release needs the same object reference.
    this.接了手的.add(项);
    this.试着记下(用户id, 项);
    return (办完的) => {
      this.接了手的.delete(项);
      this.划掉(用户id, 办完的);
    };
  }

  /** 记下，送出，划掉。没有成就抛出，那一条多半还 `记着`：留不留由调用方定。 */
  async 做(用户id: string, 项: 项, token = API管理器.获得token()): Promise<void> {
    const 标过的 = this.标上(项);
    this.在路上.add(标过的);
    this.试着记下(用户id, 标过的);
    try {
      const 谁 = { 用户id, token, 问: 用令牌问(token), 补传: false };
      // Undefined means this item is done, while an empty list strikes nothing. If the send
      // throws, the item stays stored and the finally block only lifts the hold.
      this.划掉(用户id, (await this.种.送出(标过的, 谁)) ?? [标过的]);
    } finally {
      this.在路上.delete(标过的);
    }
  }

  /** 按次序送出排着的。换了人就停下，剩下的等这个人回来。 */
  readonly 送出排着的 = 创建独跑任务((用户id, token) => {
    const 送 = () => this.送一趟(用户id, token);
    // An empty queue needs no lock. The pass still runs, so the caller gets a normal empty result.
    return this.排着的(用户id).length > 0 ? 轮着送(用户键(this.种.键, 用户id), 送) : 送();
  });

  private async 送一趟(用户id: string, token: string | null): Promise<送出结果<项>> {
    const 结果: 送出结果<项> = { 送到的: [], 不收的: [], 没人答: false };
    const 谁 = { 用户id, token, 问: 用令牌问(token), 补传: true };
    this.放过的.clear();
    // Token and user are checked before each item, so a change of account stops the pass between
    // items.
    while (API管理器.获得token() === token && 获得当前用户id() === 用户id) {
      const 轮到的 = this.轮到的(用户id);
      if (轮到的 === undefined) break;
      const 队 = this.种.哪一队(轮到的);
      const 项 = this.标上(轮到的);
      // Without 送出前 the same object comes back and no write is needed.
      if (项 !== 轮到的) 试着记(() => this.换成(用户id, 项));
      try {
        const 有了 = !服务认得重复() && (await this.种.先看?.(项, 谁).catch(留着再来));
        // An empty list is truthy, so "not yet" stays empty here. Undefined, or an item already
        // there, falls back to this one item.
        const 办完的 = (!有了 && (await this.种.送出(项, 谁))) || [项];
        结果.送到的.push(...办完的);
        // Nothing was struck if the item was not due or was edited meanwhile. Without setting its
        // queue aside, the loop would pick the same item forever.
        if (!this.划掉(用户id, 办完的)) this.放过的.add(队);
      } catch (错误) {
        结果.没人答 = 不是时候(错误);
        if (结果.没人答) break;
        if (错误 instanceof 接口请求错误 && !('留着' in 错误)) {
          结果.不收的.push({ 项, 错误 });
          // Once the refused item is struck, its queue may go on. If it was edited meanwhile, the
          // newer version stays and its queue waits for the next pass.
          if (this.划掉(用户id, [项])) continue;
        }
        // 别挡着后面的。
        void 获得网页日志().warn('先记下的事没能送到，过一会儿再送', this.种.键, 错误);
        this.放过的.add(队);
      }
    }
    return 结果;
  }

  private 轮到的(用户id: string): 项 | undefined {
    return this.排着的(用户id).find((项) => !this.先不送(this.种.哪一队(项)));
  }

  private 先不送(队: string): boolean {
    // The comparison is by queue, not by item: one held item blocks everything that shares its
    // queue.
    return this.放过的.has(队) || [...this.在路上, ...this.接了手的].some((项) => this.种.哪一队(项) === 队);
  }

  private 标上(项: 项): 项 {
    return this.种.送出前?.(项) ?? 项;
  }

  private 换成(用户id: string, 标过的: 项): void {
    const 原文 = this.写成(标过的);
    this.写入(
      用户id,
      this.排着的(用户id).map((项) => (this.写成(项) === 原文 ? 标过的 : 项)),
    );
  }

  /** 标没标过都是同一条；成员的次序也不算。 */
  private 写成(项: 项): string {
    // Parsing puts the members in schema order, so {话, 谁} and {谁, 话} give the same text. Marking
    // first makes marked and unmarked copies equal, which requires 送出前 to give the same result
    // when applied twice.
    return JSON.stringify(this.种.模式.parse(this.标上(项)));
  }

  private 写入(用户id: string, 队列: readonly 项[]): void {
    存进设备(用户键(this.种.键, 用户id), 队列.length === 0 ? null : JSON.stringify(队列));
  }
}
