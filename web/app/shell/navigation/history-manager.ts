/*
 * Keeps a table of app records in step with the browser's history entries, and owns the node tree
 * that says which records still count. Opening something adds a node, a record and a browser
 * entry, then renders. Moving works the other way: `走` asks the browser to move, and the later
 * `popstate` picks the record and renders it. Until that landing, new actions wait in `待操作`; a
 * timer ends the wait if the browser never moves. A back move the app didn't start is first
 * undone, then offered to the interceptor.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 标签页存储 } from '../../../toolkit/contracts/device-storage';
import { 项目标识 } from '../../../toolkit/contracts/identity';
import { 导航节点树 } from './node-tree';
import { 是主栏页面, 解析地址页面, type 页面名 } from './page-ids';

export type 历史记录项 = {
  /** 与浏览器历史里的位置同步：两条记录相差几，就隔几条历史。 */
  序号: number;
  页面: 页面名;
  /**
   * Steps and layers copy the page's id but have their own `节点标识`; on a page's first record the
   * two are equal.
   */
  页面标识: string;
  节点标识: string;
  流程: { 标识: string; 步骤: string } | null;
  有效: boolean;
};
export type 渲染方向 = '前进' | '返回' | '替换';
type 渲染回调 = (记录: 历史记录项, 方向: 渲染方向) => void;

/**
 * Strict parsing makes a state with other keys count as having no position.
 */
const 状态模式 = z.strictObject({ vorbelNavigation: z.string(), index: z.int().min(0) });
/** 浏览器会不理会 `history.go`（那里已经没有历史）。分几小段等，页面卡住一次不会把时间用光。 */
const 等落地 = { 毫秒: 250, 次数: 10 };

function 记录地址({ 页面, 流程 }: 历史记录项): string {
  if (!流程) return `#${页面}`;
  return `#${页面}?flow=${encodeURIComponent(流程.标识)}&step=${encodeURIComponent(流程.步骤)}`;
}

/** 浏览器现在停在我们的哪一条历史上；别人写的、人手输的都没有位置。 */
const 读取位置 = () => 状态模式.safeParse(history.state).data;

const 开头的会话键 = `${项目标识}:navigation-first`;

/**
 * 会话的第一条历史前面还有没有别的网页。只有刚进来时数得准：以后 `history.length` 也数进了应用自己的历史。
 * 所以标签页记住哪个会话排在最前面，重新载入后接着用那个答案。
 */
function 起点前有历史(会话: string, 刚进来: boolean): boolean {
  if (刚进来 && history.length === 1) 标签页存储.写(开头的会话键, 会话);
  return history.length > 1 && 标签页存储.读(开头的会话键) !== 会话;
}

/** 把应用的记录一条条写进浏览器历史，再把历史的移动变成渲染；不是应用发起的返回先问过拦截者。 */
export class 历史管理器 {
  readonly 节点 = new 导航节点树();
  private readonly 渲染: 渲染回调;
  private readonly 拦截返回: () => boolean;
  private readonly 流程节点 = new Map<string, string>();
  /** 重新载入后接着原来的会话和序号，前后的旧历史才仍然在它们该在的位置。 */
  private readonly 会话: string;
  private readonly 起点前有历史: boolean;
  private readonly 记录表 = new Map<number, 历史记录项>();
  private readonly 监听 = new AbortController();
  private 当前记录: 历史记录项;
  /**
   * Not null while the browser is being sent back to this index; `处理历史移动` then treats a landing as
   * part of that restore.
   */
  private 还原目标: number | null = null;
  private 还原后: (() => void) | null = null;
  /**
   * Set for moves the app starts itself, so the interceptor isn't asked about them.
   */
  private 跳过拦截 = false;
  private 正在移动 = false;
  private 移动计时: ReturnType<typeof setTimeout> | undefined;
  private 已停止 = false;
  private 待操作: (() => void)[] = [];
  /** 重新载入之前写下的历史还算数；从头来过之后就不算了。 */
  private 认旧历史 = true;

  constructor(渲染: 渲染回调, 拦截返回: () => boolean) {
    this.渲染 = 渲染;
    this.拦截返回 = 拦截返回;
    const 位置 = 读取位置();
    // With no stored position the session gets a new id and starts at index 0.
    this.会话 = 位置?.vorbelNavigation ?? 新编号();
    this.起点前有历史 = 起点前有历史(this.会话, 位置 === undefined);
    this.当前记录 = this.新记录(解析地址页面(location.hash), 位置?.index ?? 0, null);
    this.记录表.set(this.当前记录.序号, this.当前记录);
    this.节点.进入(this.当前记录.节点标识);
    // The browser entry already exists, so it is rewritten, not added.
    this.写入(this.当前记录, false);
    const { signal } = this.监听;
    window.addEventListener('popstate', () => this.处理历史移动(), { signal });
    // A typed address can fire both events. Whichever is handled first writes a position, and
    // `处理地址变化` then returns early on the second.
    window.addEventListener('hashchange', () => this.处理地址变化(), { signal });
  }

  获得当前(): 历史记录项 {
    return this.当前记录;
  }

  可操作(): boolean {
    return !this.正在移动 && !this.已停止;
  }

  /** 等历史停稳再做；那时已经换了页面就不做了。 */
  就绪后执行(动作: () => void): void {
    const { 页面标识 } = this.当前记录;
    this.停稳后执行(() => {
      if (页面标识 === this.当前记录.页面标识) 动作();
    });
  }

  停稳后执行(动作: () => void): void {
    if (this.已停止) return;
    if (this.正在移动) this.待操作.push(动作);
    else 动作();
  }

  获得记录(): 历史记录项[] {
    return [...this.记录表.values()].filter((记录) => this.可显示(记录));
  }

  打开(页面: 页面名): void {
    this.就绪后执行(() => this.新增(this.新记录(页面, this.当前记录.序号 + 1)));
  }

  记录步骤(流程: string, 步骤: string, 替换: boolean): void {
    this.就绪后执行(() => {
      // This must come before reading the current node: for a new flow it enters the flow node,
      // which then becomes the first step's source.
      const 流程节点 = this.取得流程节点(流程);
      const 当前 = this.节点.获得当前();
      const 换掉 = 替换 && 当前?.类型 === '步骤' ? 当前 : undefined;
      const 节点标识 = 新编号();
      // A replacing step takes the old step's source, so it survives when the old one is ended
      // below.
      this.节点.注册(节点标识, '步骤', 换掉 ? 换掉.来源 : (当前?.标识 ?? 流程节点));
      const 记录: 历史记录项 = {
        ...this.当前记录,
        节点标识,
        序号: this.当前记录.序号 + (替换 ? 0 : 1),
        流程: { 标识: 流程, 步骤 },
        有效: true,
      };
      // At index 4 a new step goes to 5 and is rendered; a replacing step stays at 4 and isn't.
      if (!替换) return this.新增(记录);
      if (换掉) this.节点.结束(换掉.标识);
      this.设为当前(记录);
      this.写入(记录, false);
    });
  }

  记录内容节点(节点标识: string): void {
    if (!this.可操作() || !this.节点.有效(节点标识)) return;
    // A node that already has a record is moved to, so it never gets a second entry.
    const 已有 = this.获得记录().find((记录) => 记录.节点标识 === 节点标识);
    if (已有) this.移动到(已有.序号);
    else this.新增({ ...this.当前记录, 节点标识, 序号: this.当前记录.序号 + 1, 有效: true });
  }

  替换(页面: 页面名, 重来: boolean): void {
    this.就绪后执行(() => {
      // 新页面顶替旧页面的位置：返回时去旧页面的来处，而不是一个已经没有记录的节点。
      const 来源 = this.节点.获得(this.当前记录.页面标识)?.来源 ?? null;
      if (重来) this.作废全部();
      else this.使页面失效(this.当前记录.页面标识);
      const 记录 = this.新记录(页面, this.当前记录.序号, 来源 !== null && this.节点.有效(来源) ? 来源 : null);
      this.设为当前(记录);
      this.写入(记录, false);
      this.渲染(记录, '替换');
    });
  }

  返回(): void {
    if (!this.可操作()) return;
    // With no usable record before this one, another page turns into home, and home itself leaves
    // through the browser.
    const 前一个 = this.当前记录.序号 - 1;
    if (this.可去(前一个)) this.移动到(前一个);
    else if (this.当前记录.页面 !== 'home') this.替换('home', true);
    else history.back();
  }

  移动到(序号: number): void {
    if (!this.可操作() || 序号 === this.当前记录.序号) return;
    this.跳过拦截 = true;
    this.走(序号 - this.当前记录.序号);
  }

  使流程失效(流程: string): void {
    const 节点 = this.流程节点.get(流程);
    if (节点) this.节点.结束(节点);
    // The browser entries can't be removed, so the records are only marked; `绕开失效记录` steps over
    // them later.
    for (const 记录 of this.记录表.values()) if (记录.流程?.标识 === 流程) 记录.有效 = false;
  }

  使页面失效(页面标识: string): void {
    this.节点.结束(页面标识);
    for (const 记录 of this.记录表.values()) if (记录.页面标识 === 页面标识) 记录.有效 = false;
  }

  重置(): void {
    this.待操作 = [];
    // Clearing the tree first leaves no current node, so the new home record can't inherit a
    // source.
    this.作废全部();
    this.停下();
    const 记录 = this.新记录('home', this.当前记录.序号);
    this.设为当前(记录);
    this.写入(记录, false);
  }

  重建当前节点(): void {
    const 标识 = 新编号();
    this.节点.注册(标识, 是主栏页面(this.当前记录.页面) ? '根' : '页面', null);
    this.当前记录.页面标识 = 标识;
    this.当前记录.节点标识 = 标识;
    this.当前记录.流程 = null;
    this.当前记录.有效 = true;
    this.节点.进入(标识);
  }

  关联流程(流程: string, 节点标识: string): void {
    this.节点.作为流程(节点标识);
    // `取得流程节点` will now find this node and not create a separate `flow:` one.
    this.流程节点.set(流程, 节点标识);
  }

  获得节点所属记录(节点标识?: string): 历史记录项 | undefined {
    const 记录们 = this.获得记录();
    // Climbs from the given node, or the current one if none is given, to the first node with a
    // record that can still be shown.
    for (const 标识 of this.节点.来路(节点标识)) {
      const 记录 = 记录们.find((项) => 项.节点标识 === 标识);
      if (记录) return 记录;
    }
    return undefined;
  }

  停止(): void {
    this.待操作 = [];
    this.已停止 = true;
    clearTimeout(this.移动计时);
    this.监听.abort();
  }

  private 可显示(记录: 历史记录项): boolean {
    return 记录.有效 && this.节点.有效(记录.节点标识);
  }

  /** 表里没有而历史里有的，是重新载入之前的页面。 */
  private 可去(序号: number): boolean {
    const 记录 = this.记录表.get(序号);
    return 记录 ? this.可显示(记录) : this.认旧历史 && 序号 >= 0;
  }

  private 作废全部(): void {
    for (const 记录 of this.记录表.values()) 记录.有效 = false;
    this.节点.清除();
    this.流程节点.clear();
    this.认旧历史 = false;
  }

  private 新记录(页面: 页面名, 序号: number, 来源 = this.节点.获得当前()?.标识 ?? null): 历史记录项 {
    const 标识 = 新编号();
    // Main tab pages become roots without a source, so a back request in the tree ends there.
    if (是主栏页面(页面)) this.节点.注册(标识, '根', null);
    else this.节点.注册(标识, '页面', 来源);
    return { 序号, 页面, 页面标识: 标识, 节点标识: 标识, 流程: null, 有效: true };
  }

  private 取得流程节点(流程: string): string {
    const 已有 = this.流程节点.get(流程);
    if (已有) return 已有;
    const 标识 = `flow:${流程}`;
    this.节点.注册(标识, '流程');
    this.节点.进入(标识);
    this.流程节点.set(流程, 标识);
    return 标识;
  }

  private 设为当前(记录: 历史记录项): void {
    this.记录表.set(记录.序号, 记录);
    this.当前记录 = 记录;
    this.节点.进入(记录.节点标识);
  }

  private 写入(记录: 历史记录项, 新开: boolean): void {
    const 状态 = { vorbelNavigation: this.会话, index: 记录.序号 };
    history[新开 ? 'pushState' : 'replaceState'](状态, '', 记录地址(记录));
  }

  private 新增(记录: 历史记录项, 新开 = true): void {
    // Pruning compares with the old current index, so it runs before the new record is set. The
    // new node's path is passed along because a record ahead may hold one of its ancestors.
    this.剪掉前方(this.节点.来路(记录.节点标识));
    this.设为当前(记录);
    this.写入(记录, 新开);
    this.渲染(记录, '前进');
  }

  /** 浏览器多了一条历史，原来能前进到的就都没有了。 */
  private 剪掉前方(留下的节点: string[]): void {
    for (const [序号, 旧] of this.记录表) {
      if (序号 <= this.当前记录.序号) continue;
      if (!留下的节点.includes(旧.节点标识)) this.节点.结束(旧.节点标识);
      this.记录表.delete(序号);
    }
  }

  private 走(步数: number): void {
    this.正在移动 = true;
    // `history.go` returns before the move happens, so the timer is started as a fallback; landing
    // clears it.
    this.等待落地(等落地.次数);
    history.go(步数);
  }

  private 稍后(动作: () => void): void {
    clearTimeout(this.移动计时);
    this.移动计时 = setTimeout(动作, 等落地.毫秒);
  }

  private 等待落地(次数: number): void {
    // Ten waits of 250 ms give the browser about 2.5 seconds.
    this.稍后(() => (次数 > 1 ? this.等待落地(次数 - 1) : this.就地停下()));
  }

  /** 走不到要去的地方：就在浏览器停着的那一条上，从该显示的页面重新开始。 */
  private 就地停下(): void {
    this.停下();
    const 序号 = 读取位置()?.index ?? this.当前记录.序号;
    const 该在 = this.获得节点所属记录();
    // Nothing is rebuilt if the browser still stands on the right record. Otherwise the current
    // record takes the browser's index first, so the replacement is written to the entry actually
    // on show.
    if (该在 !== this.当前记录 || 序号 !== 该在.序号) {
      this.当前记录 = { ...this.当前记录, 序号 };
      this.替换(该在?.页面 ?? 'home', true);
    }
    this.落地();
  }

  private 停下(): void {
    clearTimeout(this.移动计时);
    this.正在移动 = false;
    this.跳过拦截 = false;
    this.还原目标 = null;
    this.还原后 = null;
  }

  /** 移动期间关掉的层，这时才让历史跟上；然后做等着的事，其中一件又让历史动起来，其余的就接着等。 */
  private 落地(): void {
    const 该在 = this.获得节点所属记录();
    if (该在) this.移动到(该在.序号);
    // Checking before each action leaves the rest queued as soon as one starts a move.
    while (this.可操作() && this.待操作.length > 0) this.待操作.shift()?.();
  }

  /** 历史已经移走时先移回原处，再决定要不要真的离开。 */
  private 还原位置(离开后的序号: number, 之后: (() => void) | null = null): void {
    this.还原目标 = this.当前记录.序号;
    this.还原后 = 之后;
    // With the current record at 3 and the browser at 2, this goes forward by 1.
    this.走(this.当前记录.序号 - 离开后的序号);
  }

  private 处理历史移动(): void {
    const 位置 = 读取位置();
    if (!位置) return this.处理地址变化();
    const { index: 序号 } = 位置;
    if (this.还原目标 !== null) return this.处理还原(序号);
    // Read before `停下`, which clears the flag.
    const 问过 = this.跳过拦截;
    this.停下();
    if (序号 === this.当前记录.序号) return this.落地();
    const 在返回 = 序号 < this.当前记录.序号;
    const 记录 = this.记录表.get(序号);
    if (在返回 && !问过) {
      this.还原位置(序号, () => {
        // Runs once the browser is back in place; if nothing intercepts, the same move is made
        // again, this time without asking.
        if (!this.拦截返回()) this.移动到(序号);
      });
    } else if (!this.可去(序号)) this.绕开失效记录(序号, 在返回);
    else if (记录) this.显示记录(记录, 在返回);
    else this.接管旧历史(序号, 在返回);
  }

  private 处理还原(序号: number): void {
    const 之后 = this.还原后;
    // 人连按了几下，还原被挤掉了：等他停手再还原一次。
    if (序号 !== this.还原目标) return this.稍后(() => this.还原位置(序号, 之后));
    // `停下` must come before the callback, because `移动到` refuses to work while a move is under way.
    this.停下();
    之后?.();
    this.落地();
  }

  private 显示记录(记录: 历史记录项, 在返回: boolean): void {
    this.当前记录 = 记录;
    // If the current node already belongs to this record, it stays current, even when it lies
    // deeper than the record's own node.
    if (this.获得节点所属记录() !== 记录) this.节点.进入(记录.节点标识);
    this.渲染(记录, 在返回 ? '返回' : '前进');
    this.落地();
  }

  private 绕开失效记录(序号: number, 在返回: boolean): void {
    if (!在返回) return this.还原位置(序号);
    let 目标 = 序号 - 1;
    // Landing on 3 with 3 and 2 invalid and 1 valid, the target is 1 and the step is -2. If
    // nothing is left, the target is -1, which leaves the app, but only when another page came
    // before it.
    while (目标 >= 0 && !this.可去(目标)) 目标 -= 1;
    if (目标 < 0 && !this.起点前有历史) return this.还原位置(序号);
    this.跳过拦截 = true;
    this.走(目标 - 序号);
  }

  /** 重新载入之前写下的历史：位置仍然对，页面按地址重新打开。 */
  private 接管旧历史(序号: number, 在返回: boolean): void {
    const 页面 = 解析地址页面(location.hash);
    const 当前 = this.当前记录;
    if (页面 !== 当前.页面) {
      const 记录 = this.新记录(页面, 序号, 在返回 ? null : 当前.节点标识);
      this.记录表.set(序号, 记录);
      this.写入(记录, false);
      return this.显示记录(记录, 在返回);
    }
    // 同一页的又一条，原来是它的弹层或步骤，载入后已经没有了：不让人为它白按一次。
    if (!在返回) return this.还原位置(序号);
    // The copy is made before the old record is marked invalid, so it stays valid at the lower
    // index. The old index is then refused if someone goes forward to it.
    this.设为当前({ ...当前, 序号 });
    当前.有效 = false;
    this.写入(this.当前记录, false);
    this.返回();
  }

  private 处理地址变化(): void {
    if (读取位置()) return;
    // 再输一遍同样的地址不会多出历史，只抹掉了这一条的状态。
    if (location.hash === 记录地址(this.当前记录)) {
      this.停下();
      this.写入(this.当前记录, false);
      return this.落地();
    }
    const 页面 = 解析地址页面(location.hash);
    if (页面 !== this.当前记录.页面) {
      this.停下();
      // The browser has already added its own entry for the typed address, so this one is
      // rewritten, not pushed.
      this.新增(this.新记录(页面, this.当前记录.序号 + 1), false);
      return this.落地();
    }
    // 换了写法的同一页：浏览器多出的那一条不算数，退回去，否则以后每一步都差一格。
    const 序号 = this.当前记录.序号 + 1;
    this.剪掉前方(this.节点.来路());
    // With the current record at 4, the extra entry becomes an invalid 5 and the browser goes back
    // by 1; going forward to 5 later is turned back too.
    const 多出的 = { ...this.当前记录, 序号, 有效: false };
    this.记录表.set(序号, 多出的);
    this.写入(多出的, false);
    this.还原位置(序号);
  }
}
