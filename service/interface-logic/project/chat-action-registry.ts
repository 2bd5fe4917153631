/*
 * Keeps chat actions in memory for a limited time, so a user can confirm, cancel or undo them by
 * id. One table holds actions awaiting confirmation and another those that can be undone; both
 * rely on 限时登记 for ownership, expiry and running an action once.
 */
import { 可撤销毫秒, 待确认毫秒 } from '../../../web/toolkit/contracts/api/chat-actions';

export type 待确认动作 = {
  描述: string;
  /** 真正去做；几步里有做不成的，逐步说明。 */
  执行: () => Promise<{ 说明: string; 项组: { 描述: string; 成功: boolean; 说明: string }[] }>;
};
export type 可撤销操作 = { 描述: string; 撤销: () => Promise<void> };

/** 每个条目只属于一个用户，过期就没有了。 */
class 限时登记<条目> {
  private readonly 条目们 = new Map<
    string,
    { 用户id: string; 到期: number; 条目: 条目; 办过?: { 办法: unknown; 结局: unknown } }
  >();
  private readonly 有效毫秒: number;

  constructor(有效毫秒: number) {
    this.有效毫秒 = 有效毫秒;
  }

  放入(用户id: string, 编号: string, 条目: 条目): void {
    const 现在 = Date.now();
    // Expired entries are removed only when something is added, so 办 has to check the expiry
    // itself.
    for (const [旧编号, { 到期 }] of this.条目们) if (到期 <= 现在) this.条目们.delete(旧编号);
    this.条目们.set(编号, { 用户id, 到期: 现在 + this.有效毫秒, 条目 });
  }

  /**
   * 只办成一次。回答会丢，所以结局从办的时候起再留一个有效期：照样再来，答的就是那一次；换一种办法再来，就当没有。
   */
  办<结局>(用户id: string, 编号: string, 办法: (条目: 条目) => 结局): 结局 | undefined {
    const 登记 = this.条目们.get(编号);
    if (!登记 || 登记.用户id !== 用户id || 登记.到期 <= Date.now()) return undefined;
    if (!登记.办过) {
      // Renewed before the work starts, so a repeated request can still fetch the outcome for a
      // full period.
      登记.到期 = Date.now() + this.有效毫秒;
      const 结局 = 办法(登记.条目);
      // Stores the promise without waiting for it, so a second click during the work gets the same
      // promise instead of starting again.
      登记.办过 = { 办法, 结局 };
      // 抛出来的不算结局：人再按一次，就再办一次。
      Promise.resolve(结局).catch(() => delete 登记.办过);
    }
    // Compares function identity. The functions passed in must therefore be shared constants such
    // as 去做 and 放弃; a new closure per call would never match. Cancelling after confirming gives
    // undefined.
    return 登记.办过.办法 === 办法 ? (登记.办过.结局 as 结局) : undefined;
  }
}

const 去做 = async (动作: 待确认动作) => ({ 描述: 动作.描述, ...(await 动作.执行()) });
const 放弃 = ({ 描述 }: 待确认动作) => ({ 描述 });
const 去撤销 = async ({ 描述, 撤销 }: 可撤销操作) => {
  await 撤销();
  return { 描述 };
};

/**
 * 伙伴提议的动作等着用户点头，做过的动作短时间内可以反悔。
 * 不是这个用户的、过期的，都答 undefined。只在内存里：服务一停就没有了。页面里的服务没有会提议的伙伴，所以那里总是空的。
 */
class 聊天动作登记表 {
  private readonly 待确认 = new 限时登记<待确认动作>(待确认毫秒);
  private readonly 可撤销 = new 限时登记<可撤销操作>(可撤销毫秒);

  登记待确认(用户id: string, 编号: string, 动作: 待确认动作): void {
    this.待确认.放入(用户id, 编号, 动作);
  }

  登记可撤销(用户id: string, 编号: string, 操作: 可撤销操作): void {
    this.可撤销.放入(用户id, 编号, 操作);
  }

  确认(用户id: string, 编号: string) {
    return this.待确认.办(用户id, 编号, 去做);
  }

  取消(用户id: string, 编号: string) {
    return this.待确认.办(用户id, 编号, 放弃);
  }

  撤销(用户id: string, 编号: string) {
    return this.可撤销.办(用户id, 编号, 去撤销);
  }
}

export const 聊天动作登记 = new 聊天动作登记表();
