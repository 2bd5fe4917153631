/**
 * Holds the navigation nodes as a tree linked by `来源`, with at most one active node, and decides
 * where going back leads. Going back takes two calls: `请求返回` issues a numbered request, and `确认返回`
 * carries it out only if that request is still pending. Entering or ending nodes cancels a pending
 * request. Ended nodes stay in the table, so an id can't be registered twice, and a path stops at
 * the first ended source.
 */
export type 节点类型 = '根' | '页面' | '流程' | '步骤' | '详情' | '面板' | '弹层' | '子任务';
export type 节点状态 = '挂起' | '活动' | '结束';
export type 导航节点 = { 标识: string; 类型: 节点类型; 来源: string | null; 状态: 节点状态 };
export type 待许可返回 = { 类型: '许可'; 请求: number; 节点: string; 来源: string };
export type 返回请求 = 待许可返回 | { 类型: '等待' } | { 类型: '根' };

/** 离开后就没有理由留着的节点；根和页面留着，步骤则连同整个流程结束。 */
const 离开即结束: readonly 节点类型[] = ['详情', '面板', '弹层', '子任务', '流程'];

/** 一切能返回的东西：页面、流程和步骤、详情、弹层。只决定返回到哪里，不碰浏览器历史。 */
export class 导航节点树 {
  private readonly 节点表 = new Map<string, 导航节点>();
  private 当前: string | null = null;
  private 请求序号 = 0;
  private 待许可: 待许可返回 | null = null;

  注册(标识: string, 类型: 节点类型, 来源: string | null = this.当前): void {
    if (this.节点表.has(标识)) throw new Error('导航节点标识重复');
    if (来源 !== null && !this.有效(来源)) throw new Error('导航来源已经失效');
    this.节点表.set(标识, { 标识, 类型, 来源, 状态: '挂起' });
  }

  获得(标识: string): 导航节点 | undefined {
    const 节点 = this.节点表.get(标识);
    // A copy is given out, so callers can't change the state kept here.
    return 节点 && { ...节点 };
  }

  获得当前(): 导航节点 | undefined {
    return this.当前 === null ? undefined : this.获得(this.当前);
  }

  当前是流程首步(): boolean {
    const 当前 = this.获得当前();
    return 当前?.类型 === '步骤' && this.是流程(当前.来源);
  }

  有效(标识: string): boolean {
    const 节点 = this.节点表.get(标识);
    return 节点 !== undefined && 节点.状态 !== '结束';
  }

  作为流程(标识: string): void {
    const 节点 = this.节点表.get(标识);
    if (!节点 || 节点.状态 === '结束') throw new Error('流程宿主节点失效');
    节点.类型 = '流程';
  }

  /** 从这个节点向上，到第一个失效的来源为止。 */
  来路(标识: string | null = this.当前): string[] {
    const 路径: string[] = [];
    for (let 下一个 = 标识; 下一个 !== null && this.有效(下一个); 下一个 = this.节点表.get(下一个)?.来源 ?? null) {
      路径.push(下一个);
    }
    return 路径;
  }

  进入(标识: string): boolean {
    const 节点 = this.节点表.get(标识);
    if (!节点 || 节点.状态 === '结束') return false;
    const 旧 = this.当前 === null ? undefined : this.节点表.get(this.当前);
    // An ended node must stay ended, so only an active one is suspended.
    if (旧?.状态 === '活动') 旧.状态 = '挂起';
    节点.状态 = '活动';
    this.当前 = 标识;
    this.待许可 = null;
    return true;
  }

  请求返回(): 返回请求 {
    if (this.待许可) return { 类型: '等待' };
    const 当前 = this.获得当前();
    if (!当前 || 当前.来源 === null) return { 类型: '根' };
    // A flow node has nothing to go back to, so its first step skips it: for step, flow, page the
    // source is the page. A later step simply returns to the step before it.
    const 来源 = 当前.类型 === '步骤' && this.是流程(当前.来源) ? this.节点表.get(当前.来源)?.来源 : 当前.来源;
    if (!来源 || !this.有效(来源)) throw new Error('当前节点的导航来源失效');
    this.请求序号 += 1;
    this.待许可 = { 类型: '许可', 请求: this.请求序号, 节点: 当前.标识, 来源 };
    return { ...this.待许可 };
  }

  确认返回(请求: number, 允许: boolean): string | null {
    const 许可 = this.待许可;
    // An answer to a cancelled or older request changes nothing.
    if (许可?.请求 !== 请求) return null;
    this.待许可 = null;
    const 当前 = this.获得当前();
    if (!允许 || 当前?.标识 !== 许可.节点 || !this.有效(许可.来源)) return null;
    if (离开即结束.includes(当前.类型)) this.结束(当前.标识);
    else if (当前.类型 === '步骤' && 当前.来源 !== null && this.是流程(当前.来源)) this.结束(当前.来源);
    this.进入(许可.来源);
    return 许可.来源;
  }

  退出(标识: string): string | null {
    const 节点 = this.获得(标识);
    // `节点` is a copy taken before ending, so the source can still be read afterwards.
    if (!节点 || 节点.状态 === '结束') return null;
    this.结束(标识);
    return 节点.来源 !== null && this.进入(节点.来源) ? 节点.来源 : null;
  }

  完成(标识: string, 目标: string): boolean {
    if (!this.有效(标识)) return false;
    // A target inside the branch would be ended together with it and couldn't be entered.
    if (this.获得(目标)?.类型 !== '根' || !this.有效(目标) || this.来路(目标).includes(标识)) {
      throw new Error('导航完成目标必须是分支之外的有效根节点');
    }
    this.结束(标识);
    return this.进入(目标);
  }

  结束(标识: string): void {
    this.结束这些(this.分支(标识));
  }

  清除(): void {
    this.结束这些([...this.节点表.keys()]);
    this.当前 = null;
  }

  重置内容(标识: string): void {
    if (!this.有效(标识)) return;
    // Everything below the node ends, while the node itself stays and becomes current.
    this.结束这些(this.分支(标识).filter((项) => 项 !== 标识));
    this.进入(标识);
  }

  private 是流程(标识: string | null): boolean {
    return 标识 !== null && this.节点表.get(标识)?.类型 === '流程';
  }

  private 分支(标识: string): string[] {
    // The whole list is built before anything is ended. Paths stop at ended nodes, so ending a
    // parent during the search would hide its descendants.
    return [...this.节点表.keys()].filter((项) => this.来路(项).includes(标识));
  }

  private 结束这些(标识们: string[]): void {
    for (const 标识 of 标识们) {
      const 节点 = this.节点表.get(标识);
      if (节点) 节点.状态 = '结束';
    }
    // The current node may have been among those ended; callers that need a new one enter it
    // themselves.
    if (this.当前 !== null && !this.有效(this.当前)) this.当前 = null;
    this.待许可 = null;
  }
}
