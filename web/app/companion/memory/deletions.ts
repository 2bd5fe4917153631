import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 双语, 英文单复数 } from '../../../toolkit/texts/pair';
import { 删除记忆条目 } from '../../shell/data/memories';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 提示没留住 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈 } from '../../shell/native/haptics';
import { 走钟 } from '../actions/held-clock';

const 撤销毫秒 = 5000;

/** 一条记忆的去路：等五秒（还能撤销）→ 请求在路上 → 没了，或者回来。 */
export class 记忆删除 {
  private readonly 待删除 = new Map<string, () => void>();
  private readonly 正在删除 = new Set<string>();
  /** 删除之前发出的读取可能之后才回来，里面还有它。 */
  private readonly 已删除 = new Set<string>();
  private 删除提示 = '';
  private readonly 变了: (删掉了一条: boolean) => boolean;
  private readonly 停着: () => boolean;

  /** `变了` 答人还看不看得见 `提示`；`停着` 的时候，五秒不往下走。 */
  constructor(变了: (删掉了一条: boolean) => boolean, 停着 = () => false) {
    this.变了 = 变了;
    this.停着 = 停着;
  }

  还在 = ({ _id }: { _id: string }): boolean => !this.已删除.has(_id);
  看得见 = (记忆: { _id: string }): boolean =>
    this.还在(记忆) && !this.待删除.has(记忆._id) && !this.正在删除.has(记忆._id);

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
    if (!this.看得见({ _id: id })) return;
    this.删除提示 = '';
    this.待删除.set(
      id,
      走钟(this.停着, (走了) => {
        if (走了 >= 撤销毫秒) void this.提交删除(id);
      }),
    );
    this.变了(false);
  }

  撤销(): void {
    this.放弃();
    this.删除提示 = '';
    this.变了(false);
  }

  /** 还在等的都不删了。 */
  放弃(): void {
    for (const 停钟 of this.待删除.values()) 停钟();
    this.待删除.clear();
  }

  /** 不给撤销的机会；失败时抛出。 */
  async 立即删除(id: string): Promise<void> {
    this.待删除.get(id)?.();
    this.待删除.delete(id);
    this.正在删除.add(id);
    this.变了(false);
    try {
      await 删除记忆条目(id);
      this.已删除.add(id);
    } finally {
      this.正在删除.delete(id);
      this.变了(this.已删除.has(id));
    }
  }

  private async 提交删除(id: string): Promise<void> {
    try {
      await this.立即删除(id);
    } catch (错误) {
      if (this.已删除.has(id) || 是中止错误(错误)) return;
      失败反馈();
      this.删除提示 =
        双语('删除失败，记忆已恢复：', 'Could not delete. Memory restored: ') + 取错误文字(错误, String(错误));
      if (!this.变了(false)) 提示没留住(this.删除提示);
    }
  }
}
