/*
 * Removes memories with a five-second chance to undo, and keeps each removal on the device until
 * it is settled. 准备删除 puts an entry in the outbox and starts a clock; when the clock runs out or
 * the person leaves, 提交 sends it, while 撤销 strikes it off. An id moves from 待删除 to 正在删除 and then
 * to 已删除, or becomes visible again after a refusal. The page filters its lists through 还在的 and
 * 看得见的, which combine these sets with the outbox.
 */
import * as z from 'zod';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语, 英文单复数 } from '../../../toolkit/texts/pair';
import { 删除记忆条目, type 长期记忆 } from '../../shell/data/memories';
import { 发件箱 } from '../../shell/data/outbox';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 提示没留住 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 每用户存储键 } from '../../shell/storage-keys';
import { 最多停毫秒, 走钟 } from '../actions/held-clock';

const 撤销毫秒 = 5000;
/** 停在“撤销”上的人，钟等他一会儿。 */
const 最久能撤销 = 撤销毫秒 + 最多停毫秒;

/** 说了“已移除”就记在设备上：人走开了、应用关了、退出了、断了网，也真的会删。 */
export const 记忆箱 = new 发件箱({
  键: 每用户存储键.待删记忆,
  模式: z.object({ id: z.string(), 记于: z.number() }),
  哪一队: ({ id }) => id,
  // Preparing the same id again replaces the older entry, so the latest time counts.
  合入: (排着的, 新的) => [...排着的.filter(({ id }) => id !== 新的.id), 新的],
  // A resend within the longest undo window does nothing yet. The absolute difference keeps a
  // device clock that was set far back from blocking the delete until that time comes round again.
  async 送出({ id, 记于 }, { 用户id, 问, 补传 }) {
    // 删它的那个标签页也许还开着，还能撤销。
    if (补传 && Math.abs(Date.now() - 记于) < 最久能撤销) return [];
    await 删除记忆条目(id, 用户id, 问);
  },
});

type 等着的 = { 停钟: () => void; 送出: () => Promise<void>; 划掉: () => void };

/** 一条记忆的去路：等五秒（还能撤销）→ 请求在路上 → 没了，或者回来。 */
export class 记忆删除 {
  private readonly 待删除 = new Map<string, 等着的>();
  private readonly 正在删除 = new Set<string>();
  /** 删掉了，或者总会删掉。删除之前发出的读取可能之后才回来，里面还有它。 */
  private readonly 已删除 = new Set<string>();
  private 删除提示 = '';
  private readonly 用户id: string;
  private readonly 变了: () => boolean;
  private readonly 停着: () => boolean;

  /** `变了` 答人还看不看得见 `提示`；`停着` 的时候，五秒不往下走。 */
  constructor(用户id: string, 变了: () => boolean, 停着 = () => false) {
    this.用户id = 用户id;
    this.变了 = 变了;
    this.停着 = 停着;
  }

  /** 说过移除、还没送到的，也不再给人看；正等着的这几条除外。 */
  还在的<记忆 extends { _id: string }>(记忆组: readonly 记忆[]): 记忆[] {
    const 说过的 = new Set(记忆箱.排着的(this.用户id).map(({ id }) => id));
    // Ids still waiting here are kept although the outbox lists them; 看得见的 is what hides those.
    return 记忆组.filter(({ _id }) => !this.已删除.has(_id) && (this.有下文(_id) || !说过的.has(_id)));
  }

  看得见的<记忆 extends { _id: string }>(记忆组: readonly 记忆[]): 记忆[] {
    return this.还在的(记忆组).filter(({ _id }) => !this.有下文(_id));
  }

  private 有下文(id: string): boolean {
    return this.待删除.has(id) || this.正在删除.has(id);
  }

  get 能撤销(): boolean {
    return this.待删除.size > 0;
  }

  /** 空的就是没有什么要说。 */
  get 提示(): string {
    const 条数 = this.待删除.size;
    if (this.删除提示) return this.删除提示;
    if (条数 === 0) return this.正在删除.size > 0 ? 双语('正在删除…', 'Deleting…') : '';
    return 双语(
      `已移除 ${条数} 条记忆，5 秒内可撤销`,
      `${条数} ${英文单复数(条数, 'memory', 'memories')} removed. Undo within 5 seconds.`,
    );
  }

  准备删除(id: string): void {
    if (this.已删除.has(id) || this.有下文(id)) return;
    this.删除提示 = '';
    const 项 = { id, 记于: Date.now() };
    // 退出登录以后也送得出去。
    const token = API管理器.获得token();
    const 放手 = 记忆箱.接手(this.用户id, 项);
    // Sending lets go of the entry with an empty list and then runs the same entry through the
    // outbox, whereas undo hands the entry back as struck off.
    const 送出 = () => {
      放手([]);
      return this.送出(id, () => 记忆箱.做(this.用户id, 项, token));
    };
    // The clock counts time that is not held. Once 提交 has taken the entry away, a further call
    // finds nothing and sends nothing.
    const 停钟 = 走钟(this.停着, (走了) => {
      if (走了 >= 撤销毫秒) void this.提交(id);
    });
    this.待删除.set(id, { 停钟, 送出, 划掉: () => 放手([项]) });
    this.变了();
  }

  撤销(): void {
    // The keys are copied first because 取走 deletes from the map during the loop.
    for (const id of [...this.待删除.keys()]) this.取走(id)?.划掉();
    this.删除提示 = '';
    this.变了();
  }

  /** 人走开了，也就没有要撤销的了。 */
  全部提交(): void {
    for (const id of [...this.待删除.keys()]) void this.提交(id);
  }

  /** 不给撤销的机会；失败时抛出。 */
  立即删除(id: string): Promise<void> {
    this.取走(id)?.划掉();
    return this.送出(id, () => 删除记忆条目(id, this.用户id));
  }

  /** 刚移除又要再记一遍的，旧的先真的删掉：新的要是并进了它，几秒以后就一起没了。 */
  async 删完同一句(内容: string, 记忆组: readonly 长期记忆[]): Promise<void> {
    const 看得见的 = this.看得见的(记忆组);
    for (const 记忆 of 记忆组)
      if (记忆.content.trim() === 内容 && !看得见的.includes(记忆)) await this.立即删除(记忆._id);
  }

  private 取走(id: string): 等着的 | undefined {
    const 那条 = this.待删除.get(id);
    那条?.停钟();
    this.待删除.delete(id);
    return 那条;
  }

  private async 送出(id: string, 删: () => Promise<void>): Promise<void> {
    this.正在删除.add(id);
    this.变了();
    try {
      await 删();
      // Marked as deleted before 变了 runs in the finally block; otherwise that refresh would show
      // the memory again for a moment.
      this.已删除.add(id);
    } finally {
      this.正在删除.delete(id);
      this.变了();
    }
  }

  private async 提交(id: string): Promise<void> {
    try {
      await this.取走(id)?.送出();
    } catch (错误) {
      const 记着的 = 记忆箱.排着的(this.用户id).filter((一条) => 一条.id === id);
      // Being signed out is not a refusal, so such a delete stays queued for a later try.
      const 不收 = 错误 instanceof 接口请求错误 && 错误.错误码 !== '未登录';
      // 记着的过一会儿再送，不必惊动人；换了人，也不说给下一个人听。
      if ((记着的.length > 0 && !不收) || 获得当前用户id() !== this.用户id) return void this.已删除.add(id);
      // A refused delete must leave the outbox, or 还在的 would go on hiding a memory that still
      // exists.
      记忆箱.划掉(this.用户id, 记着的);
      失败反馈();
      this.删除提示 =
        双语('删除失败，记忆已恢复：', 'Could not delete. Memory restored: ') + 取错误文字(错误, String(错误));
      if (!this.变了()) 提示没留住(this.删除提示);
    }
  }
}
