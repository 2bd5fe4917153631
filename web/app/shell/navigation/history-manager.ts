import * as z from 'zod';
import { 导航节点树 } from './node-tree';
import { 是主栏页面, 解析地址页面, type 页面名 } from './page-ids';

export type 历史记录项 = {
  /** 与浏览器历史里的位置同步：两条记录相差几，就隔几条历史。 */
  序号: number;
  页面: 页面名;
  页面标识: string;
  节点标识: string;
  流程: { 标识: string; 步骤: string } | null;
  有效: boolean;
};
export type 渲染方向 = '前进' | '返回' | '替换';
type 渲染回调 = (记录: 历史记录项, 方向: 渲染方向) => void;

const 状态模式 = z.strictObject({ vorbelNavigation: z.string(), index: z.int().min(0) });
/** 浏览器偶尔不理会 `history.go`（例如那里已经没有历史）；等这么久就当作没有移动。 */
const 移动时限 = 1500;

function 记录地址({ 页面, 流程 }: 历史记录项): string {
  if (!流程) return `#${页面}`;
  return `#${页面}?flow=${encodeURIComponent(流程.标识)}&step=${encodeURIComponent(流程.步骤)}`;
}

/** 把应用的记录一条条写进浏览器历史，再把历史的移动变成渲染；不是应用发起的返回先问过拦截者。 */
export class 历史管理器 {
  readonly 节点 = new 导航节点树();
  private readonly 渲染: 渲染回调;
  private readonly 拦截返回: () => boolean;
  private readonly 流程节点 = new Map<string, string>();
  private readonly 会话 = crypto.randomUUID();
  private readonly 记录表 = new Map<number, 历史记录项>();
  private readonly 起点前有历史 = history.length > 1;
  private readonly 监听 = new AbortController();
  private 当前记录: 历史记录项;
  private 还原目标: number | null = null;
  private 还原后: (() => void) | null = null;
  private 跳过拦截 = false;
  private 正在移动 = false;
  private 移动计时: ReturnType<typeof setTimeout> | undefined;
  private 已停止 = false;
  private 待操作: { 页面标识: string; 执行: () => void }[] = [];

  constructor(渲染: 渲染回调, 拦截返回: () => boolean) {
    this.渲染 = 渲染;
    this.拦截返回 = 拦截返回;
    // 重新载入后接着原来的序号，前后的旧历史才仍然在它们该在的位置。
    const 旧状态 = 状态模式.safeParse(history.state);
    this.当前记录 = this.新记录(解析地址页面(location.hash), 旧状态.success ? 旧状态.data.index : 0);
    this.节点.进入(this.当前记录.节点标识);
    this.写入(this.当前记录, false);
    const { signal } = this.监听;
    window.addEventListener('popstate', (事件) => this.处理历史移动(事件.state), { signal });
    window.addEventListener('hashchange', () => this.处理地址变化(), { signal });
  }

  获得当前(): 历史记录项 {
    return this.当前记录;
  }

  可操作(): boolean {
    return !this.正在移动 && !this.已停止;
  }

  就绪后执行(动作: () => void): void {
    if (!this.已停止 && !this.延后操作(动作)) 动作();
  }

  获得记录(): 历史记录项[] {
    return [...this.记录表.values()].filter((记录) => this.可显示(记录));
  }

  打开(页面: 页面名): void {
    this.就绪后执行(() => this.新增(this.新记录(页面, this.当前记录.序号 + 1, false)));
  }

  记录步骤(流程: string, 步骤: string, 替换: boolean): void {
    this.就绪后执行(() => {
      const 流程节点 = this.取得流程节点(流程);
      const 当前 = this.节点.获得当前();
      const 换掉 = 替换 && 当前?.类型 === '步骤' ? 当前 : undefined;
      const 节点标识 = crypto.randomUUID();
      this.节点.注册(节点标识, '步骤', 换掉 ? 换掉.来源 : (当前?.标识 ?? 流程节点));
      const 记录: 历史记录项 = {
        ...this.当前记录,
        节点标识,
        序号: this.当前记录.序号 + (替换 ? 0 : 1),
        流程: { 标识: 流程, 步骤 },
        有效: true,
      };
      if (!替换) return this.新增(记录);
      if (换掉) this.节点.结束(换掉.标识);
      this.设为当前(记录);
      this.写入(记录, false);
    });
  }

  记录内容节点(节点标识: string): void {
    if (!this.可操作()) return;
    const 已有 = this.获得记录().find((记录) => 记录.节点标识 === 节点标识);
    if (已有) this.移动到(已有.序号);
    else this.新增({ ...this.当前记录, 节点标识, 序号: this.当前记录.序号 + 1, 有效: true });
  }

  替换(页面: 页面名, 重来: boolean): void {
    this.就绪后执行(() => {
      if (重来) {
        this.作废全部();
        this.节点.清除();
      }
      const 记录 = this.新记录(页面, this.当前记录.序号);
      this.设为当前(记录);
      this.写入(记录, false);
      this.渲染(记录, '替换');
    });
  }

  返回(): void {
    if (!this.可操作()) return;
    const 前一个 = this.当前记录.序号 - 1;
    const 上一条 = this.记录表.get(前一个);
    // 表里没有而历史里有的，是重新载入之前的页面：退回去时再按地址打开。
    if (上一条 ? this.可显示(上一条) : 前一个 >= 0) this.移动到(前一个);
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
    for (const 记录 of this.记录表.values()) if (记录.流程?.标识 === 流程) 记录.有效 = false;
  }

  使页面失效(页面标识: string): void {
    this.节点.结束(页面标识);
    for (const 记录 of this.记录表.values()) if (记录.页面标识 === 页面标识) 记录.有效 = false;
  }

  重置(): void {
    this.待操作 = [];
    this.节点.清除();
    this.流程节点.clear();
    this.作废全部();
    this.还原目标 = null;
    this.还原后 = null;
    this.跳过拦截 = false;
    this.停下();
    const 记录 = this.新记录('home', this.当前记录.序号);
    this.设为当前(记录);
    this.写入(记录, false);
  }

  重建当前节点(): void {
    const 标识 = crypto.randomUUID();
    this.节点.注册(标识, 是主栏页面(this.当前记录.页面) ? '根' : '页面', null);
    this.当前记录.页面标识 = 标识;
    this.当前记录.节点标识 = 标识;
    this.当前记录.流程 = null;
    this.当前记录.有效 = true;
    this.节点.进入(标识);
  }

  关联流程(流程: string, 节点标识: string): void {
    this.节点.作为流程(节点标识);
    this.流程节点.set(流程, 节点标识);
  }

  获得节点所属记录(节点标识?: string): 历史记录项 | undefined {
    const 记录们 = this.获得记录();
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

  private 作废全部(): void {
    for (const 记录 of this.记录表.values()) 记录.有效 = false;
  }

  private 新记录(页面: 页面名, 序号: number, 存入 = true): 历史记录项 {
    const 标识 = crypto.randomUUID();
    const 主栏 = 是主栏页面(页面);
    // 重新载入前的旧页面排在当前页面之前，不是从当前页面打开的。
    const 有来源 = !主栏 && !(序号 < this.当前记录?.序号);
    this.节点.注册(标识, 主栏 ? '根' : '页面', 有来源 ? (this.节点.获得当前()?.标识 ?? null) : null);
    const 记录: 历史记录项 = { 序号, 页面, 页面标识: 标识, 节点标识: 标识, 流程: null, 有效: true };
    if (存入) this.记录表.set(序号, 记录);
    return 记录;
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

  /** 新的一条接在当前之后，原来能前进到的都作废。 */
  private 新增(记录: 历史记录项): void {
    const 新节点的来路 = this.节点.来路(记录.节点标识);
    for (const [序号, 旧] of this.记录表) {
      if (序号 <= this.当前记录.序号) continue;
      if (!新节点的来路.includes(旧.节点标识)) this.节点.结束(旧.节点标识);
      this.记录表.delete(序号);
    }
    this.设为当前(记录);
    this.写入(记录, true);
    this.渲染(记录, '前进');
  }

  private 走(步数: number): void {
    this.正在移动 = true;
    clearTimeout(this.移动计时);
    this.移动计时 = setTimeout(() => {
      this.还原目标 = null;
      this.还原后 = null;
      this.跳过拦截 = false;
      this.正在移动 = false;
      this.执行待操作();
    }, 移动时限);
    history.go(步数);
  }

  private 停下(): void {
    clearTimeout(this.移动计时);
    this.正在移动 = false;
  }

  private 延后操作(执行: () => void): boolean {
    if (!this.正在移动) return false;
    this.待操作.push({ 页面标识: this.当前记录.页面标识, 执行 });
    return true;
  }

  private 执行待操作(): void {
    if (!this.可操作()) return;
    const 操作们 = this.待操作;
    this.待操作 = [];
    for (const { 页面标识, 执行 } of 操作们) if (页面标识 === this.当前记录.页面标识) 执行();
  }

  /** 历史已经移走时先移回原处，再决定要不要真的离开。 */
  private 还原位置(离开后的序号: number, 之后: (() => void) | null): void {
    this.还原目标 = this.当前记录.序号;
    this.还原后 = 之后;
    this.走(this.当前记录.序号 - 离开后的序号);
  }

  private 处理历史移动(状态: unknown): void {
    const 解析 = 状态模式.safeParse(状态);
    if (!解析.success) return this.补写当前地址();
    const { vorbelNavigation, index } = 解析.data;
    const 记录 = vorbelNavigation === this.会话 ? this.记录表.get(index) : this.接管旧历史(index);
    if (!记录) return;
    if (this.还原目标 !== null) return this.处理还原(记录);
    const 问过 = this.跳过拦截;
    this.跳过拦截 = false;
    this.停下();
    if (记录 === this.当前记录) return this.执行待操作();
    const 在返回 = 记录.序号 < this.当前记录.序号;
    if (在返回 && !问过) {
      this.还原位置(记录.序号, () => {
        if (!this.拦截返回()) this.移动到(记录.序号);
      });
    } else if (this.可显示(记录)) {
      this.显示记录(记录, 在返回 ? '返回' : '前进');
    } else {
      this.绕开失效记录(记录, 在返回);
    }
  }

  private 处理还原(记录: 历史记录项): void {
    if (记录.序号 !== this.还原目标) return;
    const 之后 = this.还原后;
    this.还原目标 = null;
    this.还原后 = null;
    this.停下();
    之后?.();
    this.执行待操作();
  }

  private 显示记录(记录: 历史记录项, 方向: 渲染方向): void {
    this.当前记录 = 记录;
    if (this.获得节点所属记录() !== 记录) this.节点.进入(记录.节点标识);
    this.渲染(记录, 方向);
    this.执行待操作();
  }

  private 绕开失效记录(记录: 历史记录项, 在返回: boolean): void {
    if (!在返回) return this.还原位置(记录.序号, null);
    const 更早的 = this.获得记录().filter(({ 序号 }) => 序号 < 记录.序号);
    const 目标 = 更早的.reduce((最近, { 序号 }) => Math.max(最近, 序号), -1);
    if (目标 < 0 && !this.起点前有历史) return this.还原位置(记录.序号, null);
    this.跳过拦截 = true;
    this.走((目标 < 0 ? -1 : 目标) - 记录.序号);
  }

  /** 重新载入之前写下的历史：位置仍然对，页面按地址重新打开。 */
  private 接管旧历史(序号: number): 历史记录项 | undefined {
    if (this.记录表.has(序号)) return undefined;
    const 记录 = this.新记录(解析地址页面(location.hash), 序号);
    this.写入(记录, false);
    return 记录;
  }

  /** 再输一遍同样的地址会抹掉这一条历史的状态，补写后它才仍然认得出来。 */
  private 补写当前地址(): void {
    if (this.可操作() && location.hash === 记录地址(this.当前记录)) this.写入(this.当前记录, false);
  }

  private 处理地址变化(): void {
    if (!this.可操作()) return;
    const 页面 = 解析地址页面(location.hash);
    if (页面 === this.当前记录.页面) return;
    const 记录 = this.新记录(页面, this.当前记录.序号 + 1);
    for (const 序号 of [...this.记录表.keys()]) if (序号 > 记录.序号) this.记录表.delete(序号);
    this.当前记录 = 记录;
    this.节点.进入(记录.节点标识);
    this.写入(记录, false);
    this.渲染(记录, '前进');
  }
}
