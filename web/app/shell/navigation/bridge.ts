/*
 * Connects page content and interaction layers to the navigation tree and the browser history. A
 * request first changes the tree; then history either moves to the record that owns the current
 * node, or, if it is already there, the visible set is recomputed and the `激活`, `暂停` and `结束`
 * hooks are called. Permission and restore functions are kept by page id, and host elements are
 * mapped to those ids. Work that needs a settled history is queued through the history manager.
 */
import { v4 as 新编号 } from 'uuid';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 交互层接口, 交互层表, type 交互层钩子, type 导航句柄 } from '../layers/layer-records';
import type { 历史管理器 } from './history-manager';
import type { 待许可返回, 节点类型 } from './node-tree';

export type 节点配置 = {
  激活(): void;
  暂停?(): void;
  结束(): void;
  允许离开?(): boolean | Promise<boolean>;
  类型?: 节点类型;
};
export type 完成目标 = '首页' | '来源';
export type 节点句柄 = {
  进入(): void;
  返回(): void;
  退出(): void;
  收起(): void;
  完成(目标: 完成目标): void;
  有效(): boolean;
  活动(): boolean;
};
/**
 * `显示` remembers what was last told to the hooks, so activating and pausing happen only on a
 * change.
 */
type 界面项 = { 配置: 节点配置; 显示: boolean; 交互层: boolean };
type 许可函数 = () => boolean | Promise<boolean>;

/** 页面的边界：往上找到它们为止，再往上属于别的页面。 */
const 页面边界: readonly 节点类型[] = ['页面', '根', '子任务'];

/** 把页面和交互层的请求变成导航节点与历史记录，并决定每次变化之后什么可见。 */
export class 导航界面桥 {
  private readonly 历史: 历史管理器;
  private readonly 变化后: () => void;
  private readonly 界面 = new Map<string, 界面项>();
  private readonly 层节点 = new WeakMap<HTMLElement, string>();
  private readonly 页面许可 = new Map<string, 许可函数>();
  private readonly 内容恢复 = new Map<string, () => void>();
  private readonly 宿主页 = new WeakMap<HTMLElement, string>();
  private readonly 层登记: (层: HTMLElement, 钩子: 交互层钩子) => 导航句柄;
  private 活动宿主: HTMLElement | null = null;
  /**
   * Hooks run during a sync may ask for another one; this flag turns that nested call away.
   */
  private 同步中 = false;
  private 旧活动: string | null = null;

  constructor(历史: 历史管理器, 变化后: () => void) {
    this.历史 = 历史;
    this.变化后 = 变化后;
    this.层登记 = (层, 钩子) => this.登记交互层(层, 钩子);
    交互层接口.导航登记 = this.层登记;
  }

  /**
   * An undefined `来源` falls back to the tree's current node, while null means no source at all.
   */
  创建(配置: 节点配置, 交互层: boolean, 来源?: string | null): string {
    const 标识 = 新编号();
    this.历史.节点.注册(标识, 配置.类型 ?? '弹层', 来源);
    // 交互层打开时已经在屏幕上。
    this.界面.set(标识, { 配置, 显示: 交互层, 交互层 });
    return 标识;
  }

  注册(宿主: HTMLElement, 配置: 节点配置, 替换 = false): 节点句柄 {
    this.绑定宿主(宿主);
    const 当前 = this.历史.节点.获得当前();
    // A replacement takes over the old node's source, so going back leads where the old one would
    // have gone. Hung below the old node instead, it would be ended with it on the next line.
    const 标识 = this.创建(配置, false, 替换 ? (当前?.来源 ?? null) : 当前?.标识);
    if (替换 && 当前) this.历史.节点.结束(当前.标识);
    const { 节点 } = this.历史;
    const 活动 = () => 节点.获得当前()?.标识 === 标识;
    return {
      进入: () =>
        this.历史.就绪后执行(() => {
          if (!节点.进入(标识)) return;
          this.历史.记录内容节点(标识);
          this.同步();
        }),
      返回: () => {
        if (活动()) this.返回();
      },
      退出: () => void this.关闭(标识),
      收起: () => void this.关闭(标识),
      完成: (目标) => this.完成节点(标识, 目标),
      有效: () => 节点.有效(标识),
      活动,
    };
  }

  注册许可(宿主: HTMLElement, 函数: 许可函数): () => void {
    return this.按页登记(this.页面许可, 宿主, 函数, '页面离开条件缺少所属节点');
  }

  注册恢复(宿主: HTMLElement, 函数: () => void): () => void {
    return this.按页登记(this.内容恢复, 宿主, 函数, '页面内容恢复缺少所属节点');
  }

  绑定宿主(宿主: HTMLElement): void {
    // Only the first binding counts here; moving a host to another page id is left to `设置活动宿主`.
    if (!this.宿主页.has(宿主)) this.宿主页.set(宿主, this.历史.获得当前().页面标识);
  }

  /**
   * The host's page must be the current one. Climbing from the host, the nearest layer decides by
   * whether its node is on the current path; otherwise the active host must be reached. If neither
   * is found, the answer is true only while no active host is set.
   */
  宿主有效(宿主: HTMLElement): boolean {
    const 页面标识 = this.宿主页.get(宿主);
    if (!页面标识 || !this.历史.节点.有效(页面标识) || this.历史.获得当前().页面标识 !== 页面标识) return false;
    const 来路 = this.历史.节点.来路();
    for (let 元素: Node | null = 宿主; 元素; 元素 = 上级(元素)) {
      const 层节点 = 元素 instanceof HTMLElement ? this.层节点.get(元素) : undefined;
      if (层节点) return 来路.includes(层节点);
      if (元素 === this.活动宿主) return true;
    }
    return this.活动宿主 === null;
  }

  设置活动宿主(元素: HTMLElement | null): void {
    this.活动宿主 = 元素;
    if (!元素) return;
    const 新 = this.历史.获得当前().页面标识;
    const 旧 = this.宿主页.get(元素);
    if (旧 === 新) return;
    this.宿主页.set(元素, 新);
    if (!旧) return;
    // The same element now serves a new page id, so its permission and restore functions move
    // along; under the old id they would no longer be found.
    for (const 表 of [this.页面许可, this.内容恢复] as Map<string, unknown>[]) {
      const 函数 = 表.get(旧);
      if (函数 === undefined) continue;
      表.delete(旧);
      表.set(新, 函数);
    }
  }

  退出宿主(宿主: HTMLElement): void {
    if (this.宿主有效(宿主)) this.关闭(this.历史.获得当前().页面标识);
  }

  重置宿主内容(宿主: HTMLElement): void {
    if (!this.宿主有效(宿主)) return;
    this.历史.节点.重置内容(this.历史.获得当前().页面标识);
    this.变化后();
    this.移到当前节点();
  }

  /** 页面的元素拆掉了：历史再回到这一页时它是新建的，原来的步骤、弹层和离开条件都不再有。 */
  忘记页面内容(页面标识: string): void {
    for (const 记录 of this.历史.获得记录()) {
      // The page's own node is spared, because history may still return to it.
      if (记录.页面标识 === 页面标识 && 记录.节点标识 !== 页面标识) this.历史.节点.结束(记录.节点标识);
    }
    this.页面许可.delete(页面标识);
    this.内容恢复.delete(页面标识);
  }

  保留完成层(层: HTMLElement): void {
    const 标识 = this.层节点.get(层);
    // Without its entry, `更新可见` no longer calls this layer's `结束` when the node ends.
    if (标识) this.界面.delete(标识);
  }

  关联流程(层: HTMLElement, 流程: string): string {
    const 标识 = this.层节点.get(层);
    if (!标识 || !交互层表.has(层)) throw new Error('生成流程缺少统一宿主节点');
    this.历史.关联流程(流程, 标识);
    return 标识;
  }

  /** 答 false 表示已在根上，由历史决定往哪里退。 */
  返回(): boolean {
    // While history is moving, the press counts as handled and does nothing.
    if (!this.历史.可操作()) return true;
    const 请求 = this.历史.节点.请求返回();
    if (请求.类型 === '根') return false;
    if (请求.类型 === '许可') {
      const 回答 = this.询问许可(请求.节点);
      // A plain boolean is applied at once; a promise's answer also waits for history to settle.
      if (typeof 回答 === 'boolean') this.回答返回(请求, 回答);
      else void 回答.then((允许) => this.历史.就绪后执行(() => this.回答返回(请求, 允许)));
    }
    return true;
  }

  /**
   * True if `标识` is on the current path with no page boundary below it. With a path of layer,
   * step, page, the step can be completed; a page lying under another page cannot.
   */
  可完成(标识: string): boolean {
    const 来路 = this.历史.节点.来路();
    const 位置 = 来路.indexOf(标识);
    return 位置 >= 0 && 来路.slice(0, 位置).every((项) => !this.是页面边界(项));
  }

  /**
   * True means the node is closed, or was already gone. False means it is not current and neither
   * exception applies: being a page on the current path, or completing with no page boundary in
   * between.
   */
  关闭(标识: string, 作为完成 = false): boolean {
    const { 节点 } = this.历史;
    const 要关的 = 节点.获得(标识);
    if (!要关的 || 要关的.状态 === '结束') return true;
    if (节点.获得当前()?.标识 !== 标识) {
      const 是当前页面 = 要关的.类型 === '页面' && 节点.来路().includes(标识);
      if (!是当前页面 && !(作为完成 && this.可完成(标识))) return false;
    }
    const 进入了 = 节点.退出(标识);
    this.变化后();
    // `退出` gives null when there is no valid source to enter. A page then has nowhere to return
    // to, so home takes its place.
    if (!进入了 && 要关的.类型 === '页面') this.历史.替换('home', true);
    else this.移到当前节点();
    return true;
  }

  同步(): void {
    if (this.同步中) return;
    this.同步中 = true;
    try {
      this.更新可见();
      this.恢复页面内容();
    } finally {
      this.同步中 = false;
    }
  }

  清理(): void {
    // Another bridge may have registered since; its registration is left alone.
    if (交互层接口.导航登记 === this.层登记) 交互层接口.导航登记 = null;
    this.重置();
  }

  重置(): void {
    // Ending the nodes first lets the sync call each remaining entry's `结束` and drop it.
    this.历史.节点.清除();
    this.同步();
    this.页面许可.clear();
    this.内容恢复.clear();
  }

  private 登记交互层(层: HTMLElement, 钩子: 交互层钩子): 导航句柄 {
    const 标识 = this.创建({ ...钩子, 类型: '弹层' }, true);
    this.层节点.set(层, 标识);
    const { 节点 } = this.历史;
    // The node is entered at once, so the layer is current even while history moves; only its
    // history record has to wait.
    节点.进入(标识);
    this.历史.停稳后执行(() => {
      // 等历史停稳时人已经去了别处：这一层没有地方显示，让它结束。
      if (this.历史.获得节点所属记录(标识) === this.历史.获得当前()) this.历史.记录内容节点(标识);
      else 节点.结束(标识);
      this.同步();
    });
    return { 返回: () => void this.返回(), 关闭: (作为完成) => this.关闭(标识, 作为完成) };
  }

  private 按页登记<F>(表: Map<string, F>, 宿主: HTMLElement, 函数: F, 缺少: string): () => void {
    this.绑定宿主(宿主);
    const 登记处 = this.宿主页.get(宿主);
    if (!登记处) throw new Error(缺少);
    表.set(登记处, 函数);
    return () => {
      // The host may have been moved to another page id since, so the id is looked up again.
      // Comparing the function keeps a later registration from being removed.
      const 现在 = this.宿主页.get(宿主) ?? 登记处;
      if (表.get(现在) === 函数) 表.delete(现在);
    };
  }

  private 完成节点(标识: string, 目标: 完成目标): void {
    if (!this.可完成(标识)) return;
    if (目标 === '来源') {
      this.关闭(标识, true);
      return;
    }
    this.历史.节点.结束(标识);
    this.变化后();
    this.历史.替换('home', true);
  }

  private 询问许可(节点: string): boolean | Promise<boolean> {
    // The node's own condition goes before the page's, and with neither, leaving is allowed. A
    // check that throws or rejects counts as a refusal.
    const 许可 = this.界面.get(节点)?.配置.允许离开 ?? this.页面许可.get(this.历史.获得当前().页面标识);
    const 拒绝 = (错误: unknown) => {
      void 获得网页日志().error('导航离开检查失败', 错误);
      return false;
    };
    try {
      const 回答 = 许可?.() ?? true;
      return typeof 回答 === 'boolean' ? 回答 : 回答.catch(拒绝);
    } catch (错误) {
      return 拒绝(错误);
    }
  }

  private 回答返回({ 请求, 节点: 要离开的 }: 待许可返回, 允许: boolean): void {
    const { 节点 } = this.历史;
    // 用确认框来问时，确认框自己也是一个节点，它一打开，原来的请求就作废了：答应了就补一个。
    const 补的 = 允许 && 节点.获得当前()?.标识 === 要离开的 ? 节点.请求返回() : null;
    // Null means refused or out of date, so nothing on screen changes.
    if (节点.确认返回(补的?.类型 === '许可' ? 补的.请求 : 请求, 允许) === null) return;
    this.变化后();
    this.移到当前节点();
  }

  private 移到当前节点(): void {
    // A node without a record belongs to its nearest ancestor that has one. If that record isn't
    // current, only history moves here, and landing on it triggers the rendering.
    const 记录 = this.历史.获得节点所属记录();
    if (记录 && 记录 !== this.历史.获得当前()) this.历史.移动到(记录.序号);
    else this.同步();
  }

  private 是页面边界(标识: string): boolean {
    const 类型 = this.历史.节点.获得(标识)?.类型;
    return 类型 !== undefined && 页面边界.includes(类型);
  }

  /** 这一页上的交互层全部显示，内页只显示最上面的一个；答案从上到下。 */
  private 该显示的(): string[] {
    const 显示们: string[] = [];
    let 已有内页 = false;
    for (const 标识 of this.历史.节点.来路()) {
      if (this.是页面边界(标识)) break;
      const 项 = this.界面.get(标识);
      // For a path of layer A, inner page B, inner page C, page: A and B are shown, C is skipped,
      // and the walk stops at the page.
      if (!项 || (!项.交互层 && 已有内页)) continue;
      已有内页 ||= !项.交互层;
      显示们.push(标识);
    }
    return 显示们;
  }

  private 更新可见(): void {
    const 该显示 = this.该显示的();
    for (const [标识, 项] of [...this.界面]) {
      if (!this.历史.节点.有效(标识)) {
        // The entry goes before its hook runs, so a nested change can't end it twice.
        this.界面.delete(标识);
        项.配置.结束();
      } else if (项.显示 && !该显示.includes(标识)) {
        项.显示 = false;
        项.配置.暂停?.();
      }
    }
    // The list runs top to bottom; reversing it activates the topmost entry last.
    for (const 标识 of 该显示.reverse()) {
      const 项 = this.界面.get(标识);
      if (!项 || 项.显示) continue;
      项.显示 = true;
      项.配置.激活();
    }
  }

  private 恢复页面内容(): void {
    const { 节点 } = this.历史;
    // Ended nodes stay in the tree's table, so the type can still be read after the step or detail
    // has closed.
    const 旧类型 = this.旧活动 === null ? undefined : 节点.获得(this.旧活动)?.类型;
    const 当前 = 节点.获得当前();
    const 换了 = this.旧活动 !== (当前?.标识 ?? null);
    this.旧活动 = 当前?.标识 ?? null;
    const 离开内页 = 旧类型 === '步骤' || 旧类型 === '详情';
    // Restoring runs only on the way from a step or detail back to the page itself, not when a
    // layer closes.
    if (换了 && 离开内页 && (当前?.类型 === '页面' || 当前?.类型 === '根')) {
      this.内容恢复.get(this.历史.获得当前().页面标识)?.();
    }
  }
}

function 上级(节点: Node): Node | null {
  // A shadow root has no `parentNode`; going on to its host keeps the climb from stopping there.
  return 节点.parentNode ?? (节点 instanceof ShadowRoot ? 节点.host : null);
}
