/** 做成了是“成功”；不是这个用户的、过期的，都当作没有。 */
type 结局<内容> = ({ 结果: '成功' } & 内容) | { 结果: '不存在' };

export type 待确认动作 = {
  描述: string;
  /** 真正去做；几步里有做不成的，逐步说明。 */
  执行: () => Promise<{ 说明: string; 项组: { 描述: string; 成功: boolean; 说明: string }[] }>;
};
export type 可撤销操作 = { 描述: string; 撤销: () => Promise<void> };

const 待确认有效毫秒 = 10 * 60_000;
const 可撤销有效毫秒 = 60_000;

/** 每个条目只属于一个用户，取走一次就没有了，过期也没有。 */
class 限时登记<条目> {
  private readonly 条目们 = new Map<string, { 用户id: string; 到期: number; 条目: 条目 }>();
  private readonly 有效毫秒: number;

  constructor(有效毫秒: number) {
    this.有效毫秒 = 有效毫秒;
  }

  放入(用户id: string, 编号: string, 条目: 条目): void {
    const 现在 = Date.now();
    for (const [旧编号, { 到期 }] of this.条目们) if (到期 <= 现在) this.条目们.delete(旧编号);
    this.条目们.set(编号, { 用户id, 到期: 现在 + this.有效毫秒, 条目 });
  }

  取走(用户id: string, 编号: string): 条目 | undefined {
    const 登记 = this.条目们.get(编号);
    if (!登记 || 登记.用户id !== 用户id) return undefined;
    this.条目们.delete(编号);
    return 登记.到期 > Date.now() ? 登记.条目 : undefined;
  }
}

/**
 * 伙伴提议的动作等着用户点头，做过的动作短时间内可以反悔。
 * 只在内存里：服务一停就没有了。页面里的服务没有会提议的伙伴，所以那里总是空的。
 */
class 聊天动作登记表 {
  private readonly 待确认 = new 限时登记<待确认动作>(待确认有效毫秒);
  private readonly 可撤销 = new 限时登记<可撤销操作>(可撤销有效毫秒);

  登记待确认(用户id: string, 编号: string, 动作: 待确认动作): void {
    this.待确认.放入(用户id, 编号, 动作);
  }

  登记可撤销(用户id: string, 编号: string, 操作: 可撤销操作): void {
    this.可撤销.放入(用户id, 编号, 操作);
  }

  async 确认(
    用户id: string,
    编号: string,
  ): Promise<结局<{ 描述: string; 说明: string; 项组: { 描述: string; 成功: boolean; 说明: string }[] }>> {
    const 动作 = this.待确认.取走(用户id, 编号);
    if (!动作) return { 结果: '不存在' };
    return { 结果: '成功', 描述: 动作.描述, ...(await 动作.执行()) };
  }

  取消(用户id: string, 编号: string): 结局<{ 描述: string }> {
    const 动作 = this.待确认.取走(用户id, 编号);
    return 动作 ? { 结果: '成功', 描述: 动作.描述 } : { 结果: '不存在' };
  }

  async 撤销(用户id: string, 编号: string): Promise<结局<{ 描述: string }>> {
    const 操作 = this.可撤销.取走(用户id, 编号);
    if (!操作) return { 结果: '不存在' };
    await 操作.撤销();
    return { 结果: '成功', 描述: 操作.描述 };
  }
}

export const 聊天动作登记 = new 聊天动作登记表();
