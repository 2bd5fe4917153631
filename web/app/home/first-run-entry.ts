/*
 * Leads a new person from the home page through the plan flow, its closing pages and the home
 * tutorial. A stored marker per user carries the position: 'flow', then 'tutorial', then null when
 * nothing is left. 接上流程 handles the first stage and hands over to 首次教学, which finishes the closing
 * pages before teaching. Downloads and idle waits lie between the steps, so conditions are checked
 * again after them. The pointer to the progress card runs beside this and does not touch the
 * marker.
 */
import { 创建元素 } from '../../toolkit/base';
import { 记下失败 } from '../../toolkit/contracts/log';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 创建待定 } from '../../toolkit/contracts/waiting';
import { 读取首次引导阶段 } from '../protocol/first-guide';
import { 生成现场 } from '../protocol/generation/state';
import { 写入强制引导标记, 读取强制引导标记 } from '../shell/data/first-run';
import { 显示强制底层, 移除强制底层 } from '../shell/frame/forced-layer';
import { 创建流程出口, 创建流程占位背景 } from '../shell/kit/flow-page';
import { 创建页面通用样式 } from '../shell/kit/page-style';
import { 开始首次练习, 首次练习待办 } from '../shell/practice/first-practice';
import { 等空闲再提示 } from '../shell/practice/idle';
import type { 进度指引 } from '../shell/practice/spotlight';

/**
 * State is offered as functions because the answers change during the awaits. The methods are
 * taken off the object and called bare, so the host has to supply them as arrow functions.
 */
export type 引导的首页 = {
  根: ShadowRoot;
  用户id: string;
  在眼前(): boolean;
  /** 送盒的过场要先演，或者还不知道要不要演。 */
  过场在先(): boolean;
  /** 教学完了：安静着的东西可以说话了。 */
  之后(): void;
  重读(): void;
};

/** 和流程自己等候的那一页一样，出口也在同一个地方：接上时看不出换了一层。 */
function 创建等候底(离开: () => void): HTMLElement {
  const 出口 = 创建流程出口(离开);
  出口.style.top = 'calc(var(--安全区顶部) + 38px)';
  return 创建元素('div', {
    style: { height: '100%' },
    children: [创建页面通用样式(), 创建流程占位背景(undefined, '', true), 出口],
  });
}

/** 新来的人在首页上依次遇到的：做第一份计划的流程、收尾、首页教学。 */
export class 首次引导 {
  /** 正在补播收尾，或者正在教。 */
  忙 = false;
  private readonly 首页: 引导的首页;
  /** 这次进应用已经走进过流程，不论是被带的还是自己点的。 */
  带过 = false;
  /**
   * Null until the first report, which therefore never counts as progress: 2 and then 3 points at
   * the card, a lone 3 does not.
   */
  private 上次进度: number | null = null;
  /**
   * Stays set after stopping, so one instance shows the pointer at most once.
   */
  private 进度指引: 进度指引 | null = null;

  constructor(首页: 引导的首页) {
    this.首页 = 首页;
  }

  /** 流程马上要盖住首页，首页先不读：藏着的它占着连接，流程就来得慢。带不成、走完了，都会请它 `重读`。 */
  get 要带了(): boolean {
    return 读取强制引导标记(this.首页.用户id) === 'flow' && 有远端服务 && !生成现场.流程运行中;
  }

  /**
   * 每次进应用只带一回：中途退出来的，从首页的卡片还能再进去。
   * `有计划` 答 null 是没读到：这回不带。
   */
  async 接上流程(有计划: Promise<boolean | null>): Promise<void> {
    const { 根, 用户id, 重读 } = this.首页;
    const 标记 = 读取强制引导标记(用户id);
    // Recorded before the early return below, so 晚了才接上 will not lead the person in a second time.
    this.带过 ||= 标记 !== null || 生成现场.流程运行中;
    if (!标记 || !有远端服务 || 生成现场.流程运行中) return;
    if (标记 === 'flow') {
      // 首页一露面就被盖住，人会以为点错了什么：从第一帧就盖着。不想等的人关掉它，这回就不带。
      const 不等了 = 创建待定<null>();
      const 离开 = () => 不等了.完成(null);
      const 底 = 创建等候底(离开);
      显示强制底层(true, 底, 离开);
      try {
        const 都来了 = Promise.all([有计划, import('../protocol/generation/run')]);
        // Leaving resolves the race with null, which becomes [null] here and so reads the same as
        // a plan answer that never arrived.
        const [有, 流程] = (await Promise.race([不等了.结果, 都来了])) ?? [null];
        if (有 === null || !底.isConnected) return;
        if (!有) {
          // The marker stays 'flow' on this path. Awaiting keeps the finally block from running
          // until the flow's promise has settled.
          if (this.首页.在眼前()) await 流程.开始生成流程(根);
          return;
        }
      } catch (错误) {
        return 记下失败('进入强制引导失败')(错误);
      } finally {
        移除强制底层();
        // 首页一直没读；中途退出来的人已经答了几步，卡片上的进度也要跟上。
        重读();
      }
    } else if ((await 有计划) === null) return;
    // 采纳的回答没等到就关了应用的人，标记还停在 flow；在别的设备上收尾过的，就不再带。
    const 带完了 = 标记 === 'flow' && 读取首次引导阶段(用户id) !== null;
    // With null the next call returns at once, because 轮到了 requires 'tutorial'.
    写入强制引导标记(用户id, 带完了 ? null : 'tutorial');
    await this.首次教学();
  }

  /** 在这台设备上刚登录的人，流程走没走完也许这才知道：等他手上没有别的事。 */
  晚了才接上(有计划: () => boolean | null): void {
    const { 根, 用户id, 在眼前 } = this.首页;
    const 该带 = () => !this.带过 && 在眼前() && 读取强制引导标记(用户id) === 'flow';
    if (!该带()) return;
    // 有计划 is asked when the idle moment comes, not now, so it answers from whatever has been read
    // by then.
    等空闲再提示('接上流程', 根, 用户id, true, 该带, () => void this.接上流程(Promise.resolve(有计划())));
  }

  async 首次教学(): Promise<void> {
    if (this.忙 || !this.轮到了()) return;
    // Raised before the first await: several callers may ask for the tutorial at nearly the same
    // time.
    this.忙 = true;
    const 收尾完了 = await this.补播收尾().catch(记下失败('补播采用后引导页失败'));
    const 模块 = 收尾完了 && (await import('./tutorials/home-script').catch(记下失败('首页教学没有下载成')));
    // Has to drop before 可以教 is asked, since that condition itself requires 忙 to be false.
    this.忙 = false;
    const { 根, 用户id, 过场在先, 之后 } = this.首页;
    const 可以教 = () => !this.忙 && this.轮到了() && !过场在先();
    if (!模块 || !可以教()) return;
    if (!首次练习待办(用户id, 'home')) {
      写入强制引导标记(用户id, null);
      return 之后();
    }
    const 开始 = () => {
      this.忙 = true;
      // Cleared at the start, so closing the app halfway does not bring the tutorial back. 忙 stays
      // up until the closing callback.
      写入强制引导标记(用户id, null);
      模块.打开首页新手教学(根, () => {
        this.忙 = false;
        之后();
      });
    };
    等空闲再提示('首页教学', 根, 用户id, true, 可以教, () => 可以教() && 开始首次练习(根, 用户id, 'home', 开始));
  }

  /** 从流程里退出来、发现又走完了一步的人，指给他看一次进度在哪儿。 */
  进度变了(完成数: number, 找卡片: () => HTMLElement): void {
    const 多了 = this.上次进度 !== null && 完成数 > this.上次进度;
    this.上次进度 = 完成数;
    if (!多了 || this.进度指引) return;
    const { 根, 用户id, 在眼前 } = this.首页;
    const 还该指 = () => 在眼前() && !this.进度指引 && 找卡片().matches('.home-onboarding-clickable');
    const 指 = async () => {
      const { 进度指引 } = await import('../shell/practice/spotlight');
      等空闲再提示('进度指引', 根, 用户id, true, 还该指, () => {
        if (!还该指() || 生成现场.流程运行中) return;
        this.进度指引 = new 进度指引(根);
        void this.进度指引.展示(找卡片());
      });
    };
    指().catch(记下失败('进度指引失败'));
  }

  停止进度指引(): void {
    this.进度指引?.停止();
  }

  private 轮到了(): boolean {
    const { 用户id, 在眼前 } = this.首页;
    return 读取强制引导标记(用户id) === 'tutorial' && 在眼前() && !生成现场.交接中;
  }

  /** 收尾到一半关了应用的人，回来时补完；又退了出来，就等下次进应用。 */
  private async 补播收尾(): Promise<boolean> {
    const { 根, 用户id } = this.首页;
    const { 收尾还有页 } = await import('./finale');
    if (!(await 收尾还有页(用户id))) return true;
    if (生成现场.收尾演过 || 生成现场.流程运行中 || !this.轮到了()) return false;
    await (await import('../protocol/generation/hand-off')).重播收尾(根);
    // Asked again after the replay, because the person may have left before the last page.
    return !(await 收尾还有页(用户id));
  }
}
