/*
 * Keeps a card of the current plan week on the home page up to date. Attaching draws the old card
 * or a placeholder, installs the listeners and then reads the plan; a return to view, a network
 * recovery, a late check-in or a new business day reads it again. Offline check-ins are merged
 * into the plan before drawing, and a tap passes the chosen day on before opening the plan page.
 */
import { 创建元素, type 样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { type 协议文档, 应用离线变更 } from '../../../toolkit/contracts/plan-document';
import { 选定计划日 } from '../../protocol/page/handover';
import { 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 监听打卡晚到 } from '../../shell/session/signals';
import { 翻译项目词条 } from '../texts';
import { 创建首页周卡 } from './week-card';

const 巡看间隔 = 30_000;

const 占位外观 = {
  width: '100%',
  minHeight: '132px',
  border: '1px solid var(--首页卡片边框)',
  borderRadius: '24px',
  background: 'var(--首页协议卡片)',
  color: 'var(--首页次要文字)',
  font: 'inherit',
} satisfies 样式;

/** 首页上的这一周：跟着最新的计划走，点它打开今天。 */
export class 首页本周 extends 组件基类 {
  /** 被别的页面盖着时不去读：回来时首页自己会更新它。 */
  在眼前 = true;
  private readonly 用户id: string;
  private readonly 打开计划: () => void;
  private 协议: 协议文档 | null = null;
  /**
   * Empty until the first draw, so it differs from today and the timer keeps retrying a failed
   * first load every 30 seconds while the card is in view.
   */
  private 画的是哪天 = '';
  private 卡片: HTMLElement | null = null;
  private 读取次数 = 0;

  static {
    组件基类.注册组件('vorbel-home-week', 首页本周);
  }

  constructor(用户id?: string, 打开计划?: () => void) {
    super();
    this.用户id = 要求组件构造参数(用户id, '首页本周');
    this.打开计划 = 要求组件构造参数(打开计划, '首页本周');
  }

  protected override async 当加载时(): Promise<void> {
    this.style.display = 'block';
    this.换上(this.卡片 ?? 创建元素('div', { style: 占位外观 }));
    this.安装监听();
    await this.更新();
  }

  /** 应用常常整夜开在首页上：早上拿起来，卡片得是今天的。 */
  private 安装监听(): void {
    const 选项 = { signal: this.渲染信号 };
    const 再看 = () => {
      if (this.在眼前 && !document.hidden) void this.更新();
    };
    const 计时 = setInterval(() => this.画的是哪天 !== 取用户业务日期() && 再看(), 巡看间隔);
    document.addEventListener('visibilitychange', 再看, 选项);
    window.addEventListener('online', 再看, 选项);
    this.注册清理(监听打卡晚到(再看));
    this.注册清理(() => clearInterval(计时));
  }

  /** 读到之前，上次的计划留在原处，只是日子先跟上。 */
  async 更新(): Promise<void> {
    const { 渲染信号, 用户id } = this;
    this.读取次数 += 1;
    const 第几次 = this.读取次数;
    // If read 1 is still waiting when read 2 starts, 读取次数 is 2 and the answer to read 1 is thrown
    // away.
    const 过时了 = () => 渲染信号.aborted || 第几次 !== this.读取次数;
    if (this.卡片) this.画卡片();
    try {
      const { 协议 } = await 读取当前护肤计划(用户id);
      if (过时了()) return;
      // 还没送到的勾也算，和计划页上一样。
      this.协议 = 协议?.weeklyProtocol ? 应用离线变更(协议, 读取计划的离线打卡(用户id, 协议._id)) : null;
      this.画卡片();
    } catch (错误) {
      void this.log.warn('首页读取本周计划失败', 错误);
      // A failed read leaves an existing card alone; the retry button appears when nothing has
      // been drawn yet.
      if (!过时了() && !this.卡片) this.换上(this.创建重试());
    }
  }

  private 画卡片(): void {
    this.画的是哪天 = 取用户业务日期();
    const 开始日期 = this.协议?.weeklyProtocol?.startDate;
    // A plan starting 2026-01-05 viewed on 2026-01-08 gives 3; with no plan the index is -1.
    const 日序号 = 开始日期 ? 计算日期字符串差(开始日期, this.画的是哪天) : -1;
    const { 页面 } = 创建首页周卡(this.协议, 日序号, (哪天) => {
      选定计划日(哪天);
      this.打开计划();
    });
    // 能不换就不换：手指可能正按在上面，从计划页回来的焦点也要落回它。
    if (页面.textContent === this.卡片?.textContent) return;
    if (this.卡片?.role === 'button' && 页面.role === 'button') {
      const { onclick, onkeydown } = 页面;
      // The element stays and takes over the new handlers, since the old ones were built for the
      // old day index.
      Object.assign(this.卡片, { onclick, onkeydown }).replaceChildren(...页面.children);
      return;
    }
    this.卡片 = 页面;
    this.换上(页面);
  }

  private 创建重试(): HTMLElement {
    return 创建元素('button', {
      type: 'button',
      style: 占位外观,
      onclick: () => {
        轻触反馈();
        void this.更新();
      },
      children: 翻译项目词条('卡片加载失败'),
    });
  }

  private 换上(元素: HTMLElement): void {
    for (const 旧的 of [...this.shadow.children]) if (旧的.tagName !== 'STYLE') 旧的.remove();
    this.shadow.append(元素);
  }
}
