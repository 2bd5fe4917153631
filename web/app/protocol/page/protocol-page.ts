import { Capacitor } from '@capacitor/core';
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 应用宿主样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import {
  type 协议任务项,
  type 协议到期,
  type 协议文档,
  计算日序号,
  读取任务完成,
  读取协议到期,
} from '../../../toolkit/contracts/plan-document';
import { 加载指示器 } from '../../../toolkit/loading';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 合并离线打卡 } from '../../shell/data/checkin-queue';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 显示短提示 } from '../../shell/layers/short-toast';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 创建页面通用样式 } from '../../shell/page-kit/page-style';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 创建加载失败视图 } from '../../shell/startup/load-error-view';
import { 安排今日庆祝 } from '../check-in/celebration';
import { 任务日期, 当天任务全部完成 } from '../check-in/day-complete';
import { 切换任务, type 打卡页面 } from '../check-in/toggle';
import { 读取标记和盒子 } from '../day/box-status';
import { 执行饮食打卡同步 } from '../records/diet-check';
import { 保存没做标记 } from '../records/not-done';
import type { 装备文档 } from '../records/product-chip';
import type { 新记录, 记录页面 } from '../records/save-record';
import { 创建跨天检查 } from './cross-day';
import { 画当天 } from './day-content';
import { 取走选定日, 读取选定计划 } from './handover';
import { 创建协议页头 } from './header';
import { 创建语言提示 } from './language-hint';
import { 生成协议 } from './not-yet';
import { 协议页样式 } from './page-style';
import { 就地更新, 焦点保管, 记下原样 } from './patch';
import { 读取装备文档 } from './products';
import { type 说明书概要, 读取说明书 } from './skin-guide';

const 跨天间隔 = 30_000;

/** 这七天的计划：一次看一天，点一下就是做了。 */
export class 协议页面 extends 组件基类 implements 打卡页面, 记录页面, Omit<页面生命周期, '后台刷新'> {
  readonly 导航: 页面上下文;
  readonly 用户id: string;
  协议: 协议文档 | null = null;
  说明书: 说明书概要 | null = null;
  装备文档: 装备文档 | null = null;
  当前日 = 0;
  页面激活 = true;
  离线模式 = false;
  没做标记: Set<string> | null = null;
  readonly 正在切换任务组 = new Set<string>();
  readonly 想要的状态 = new Map<string, boolean>();
  private 页面已加载 = false;
  private 载入次数 = 0;
  private 显示着第几次 = 0;
  private 提示 = '';
  private 语言提示已入场协议id: string | null = null;
  private readonly 检查跨天 = 创建跨天检查();
  private readonly 焦点 = new 焦点保管();
  private 主体: HTMLElement | null = null;

  static {
    组件基类.注册组件('vorbel-protocol-page', 协议页面);
  }

  constructor(导航?: 页面上下文, 用户id?: string) {
    super();
    this.导航 = 要求组件构造参数(导航, '协议页面');
    this.用户id = 要求组件构造参数(用户id, '协议页面');
  }

  get 宿主(): ShadowRoot {
    return this.shadow;
  }

  protected override async 当加载时(): Promise<void> {
    const { 渲染信号 } = this;
    this.页面已加载 = false;
    this.主体 = null;
    this.安装监听();
    应用宿主样式(this.style, {
      display: 'block',
      height: 'var(--主页面可用高度)',
      overflow: 'hidden auto',
      overscrollBehavior: 'contain',
    });
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 协议页样式 }));
    this.整页替换(创建加载中视图(), 0);
    try {
      await this.载入(渲染信号);
    } catch (错误) {
      // 等它时可能已经联网重读过，计划就在屏幕上。
      if (渲染信号.aborted || this.页面已加载) return;
      void this.log.error('协议页面加载失败', 错误);
      this.整页替换(
        创建元素('div', {
          className: 'protocol-page',
          children: [创建协议页头(null, () => this.导航.返回()), 创建加载失败视图(错误, () => this.刷新(), true)],
        }),
        0,
      );
    }
  }

  private 安装监听(): void {
    const 监听 = new AbortController();
    this.注册清理(() => 监听.abort());
    const { signal } = 监听;
    const 看看是不是新的一天 = () => {
      if (document.visibilityState === 'hidden' || !this.页面激活) return;
      this.处理跨天().catch((错误: unknown) => this.log.error('协议页跨天处理失败', 错误));
    };
    const 计时 = setInterval(看看是不是新的一天, 跨天间隔);
    this.注册清理(() => clearInterval(计时));
    document.addEventListener('visibilitychange', 看看是不是新的一天, { signal });
    window.addEventListener(
      'online',
      () => {
        if (this.页面激活) this.恢复联网().catch((错误: unknown) => this.log.error('协议离线修改同步失败', 错误));
      },
      { signal },
    );
  }

  private async 载入(信号: AbortSignal): Promise<void> {
    this.载入次数 += 1;
    const 第几次 = this.载入次数;
    this.提示 = await this.先送离线修改();
    const { 协议, 来源 } = await 读取当前护肤计划(this.用户id, 读取选定计划());
    const 能联网 = 协议 !== null && 来源 === 'remote' && !当前网络不可用();
    const [说明书, 装备文档, 没做标记] = await Promise.all([
      读取说明书(this.用户id, 协议?.reportId).catch((错误: unknown) => {
        void this.log.warn('说明书读不懂，计划照样能用', 错误);
        return null;
      }),
      能联网 ? 读取装备文档() : null,
      能联网 ? 读取标记和盒子() : null,
    ]);
    // 早一次的回答可能来得更晚，例如断网时问的那次。
    if (信号.aborted || 第几次 < this.显示着第几次) return;
    this.显示着第几次 = 第几次;
    const 留在这天 = this.页面已加载 && this.协议 !== null;
    Object.assign(this, { 协议: 协议?.weeklyProtocol ? 协议 : null, 说明书, 装备文档, 没做标记 });
    this.离线模式 = 来源 === 'cache';
    const 选定日 = 取走选定日();
    const 开始日期 = 协议?.weeklyProtocol?.startDate;
    if (开始日期 && !留在这天) this.当前日 = 选定日 ?? 计算日序号(开始日期, 取用户业务日期());
    this.页面已加载 = true;
    this.渲染();
    void this.同步饮食打卡();
  }

  /** 送不出去不耽误看计划；有作废的，答要说的话。 */
  private async 先送离线修改(): Promise<string> {
    try {
      const { 已失效数量 } = await 合并离线打卡(this.用户id);
      return 已失效数量 > 0 ? 翻译项目词条('协议离线修改已失效') : '';
    } catch (错误) {
      void this.log.error('协议离线修改同步失败', 错误);
      return '';
    }
  }

  当页面停用(): void {
    this.页面激活 = false;
  }

  async 当页面激活(): Promise<void> {
    this.页面激活 = true;
    try {
      await this.处理跨天();
    } catch (错误) {
      void this.log.error('恢复协议日期失败', 错误);
    }
  }

  private async 处理跨天(): Promise<void> {
    const 开始日期 = this.协议?.weeklyProtocol?.startDate;
    if (!开始日期 || !this.页面已加载) return;
    this.当前日 = this.检查跨天(开始日期, this.当前日);
    this.就地渲染();
    await this.同步饮食打卡();
  }

  private async 恢复联网(): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    const { 网络不可用, 已失效数量 } = await 合并离线打卡(this.用户id);
    if (网络不可用) return;
    // 只换内容：人可能正开着面板写到一半。
    await this.载入(this.渲染信号);
    if (已失效数量 > 0) 显示短提示(this.shadow, 翻译项目词条('协议离线修改已失效'));
  }

  /** 勾上或取消眼前这一天的一项。 */
  切换任务(任务: 协议任务项, 当前已完成: boolean, 自动 = false, 值?: 新记录): Promise<boolean> {
    return 切换任务(this, { 任务, 日序号: this.当前日, 当前已完成, 自动, 值 });
  }

  /** 做了又说没做，先把勾取消。 */
  async 切换没做(任务: 协议任务项, 标为没做: boolean): Promise<void> {
    const { 协议, 当前日: 日序号 } = this;
    if (!协议) return;
    if (标为没做 && 读取任务完成(协议, 日序号, 任务.id) && !(await this.切换任务(任务, true))) return;
    const { 宿主, 没做标记, 正在切换任务组, 离线模式: 离线 } = this;
    const 重新渲染 = () => this.就地渲染();
    await 保存没做标记({ 宿主, 协议, 没做标记, 正在切换任务组, 离线, 重新渲染 }, 任务, 日序号, 标为没做);
    if (标为没做) await this.尝试今日庆祝(日序号);
  }

  /** 一项接一项，屏幕上也一项接一项地打勾；有一项没成就停下。 */
  async 整组完成(任务们: readonly 协议任务项[]): Promise<void> {
    const 日序号 = this.当前日;
    for (const 任务 of 任务们) {
      if (!this.协议 || 读取任务完成(this.协议, 日序号, 任务.id)) continue;
      if (!(await 切换任务(this, { 任务, 日序号, 当前已完成: false }))) return;
    }
  }

  async 尝试今日庆祝(日序号: number, 补打卡音 = false): Promise<void> {
    if (!this.协议?.weeklyProtocol) return;
    await 安排今日庆祝({
      业务日期: 任务日期(this.协议, 日序号),
      补打卡音,
      仍需要: () => this.页面激活 && this.协议 !== null && 当天任务全部完成(this.协议, 日序号, this.没做标记),
    });
  }

  去小窝(): void {
    this.导航.切换主栏('memory');
  }

  private async 同步饮食打卡(): Promise<void> {
    const { 协议, 当前日: 日序号, 没做标记: 没吃标记 } = this;
    if (!协议 || this.离线模式 || 当前网络不可用()) return;
    await 执行饮食打卡同步(
      { 协议, 日序号, 元数据组: this.说明书?.taskMeta, 没吃标记 },
      (任务, 当前已完成) => 切换任务(this, { 任务, 日序号, 当前已完成, 自动: true }),
      () => this.isConnected && this.当前日 === 日序号,
    );
    this.就地渲染();
  }

  切换日期(日序号: number): void {
    this.当前日 = 日序号;
    this.渲染();
    void this.同步饮食打卡();
  }

  /** 只换变了的卡片；焦点和滚动都留在原处。 */
  就地渲染(): void {
    if (!this.页面已加载 || !this.协议 || !this.isConnected) return;
    const 旧的 = this.主体?.querySelector<HTMLElement>('[data-day]');
    if (!旧的 || 旧的.dataset.day !== String(this.当前日)) return this.渲染();
    const 新的 = this.画好当天(this.协议);
    this.焦点.记下(this.shadow);
    if (就地更新(旧的, 新的)) this.焦点.还给(this.shadow);
    else this.渲染();
  }

  private 渲染(): void {
    this.整页替换(
      创建元素('main', {
        className: 'protocol-page',
        children: [创建协议页头(this.协议, () => this.导航.返回()), ...this.画正文()],
      }),
      this.scrollTop,
    );
  }

  private 画正文(): (HTMLElement | false | null)[] {
    const { 协议, 提示 } = this;
    const 提示条 = 提示 !== '' && 创建元素('p', { className: 'protocol-note', role: 'status', children: 提示 });
    const 生成 = (文字: '生成我的协议' | '生成下一组协议') =>
      创建元素('button', {
        type: 'button',
        className: 'protocol-generate',
        onclick: 生成协议,
        children: 翻译项目词条(文字),
      });
    if (!协议) return [提示条, 创建空计划(), 生成('生成我的协议')];
    const 语言提示 = 创建语言提示(协议, this.语言提示已入场协议id !== 协议._id);
    if (语言提示) this.语言提示已入场协议id = 协议._id;
    const 到期 = 读取协议到期(协议, 取用户业务日期());
    return [提示条, 语言提示, 到期 && 创建到期说明(到期), this.画好当天(协议), 到期 && 生成('生成下一组协议')];
  }

  private 画好当天(协议: 协议文档): HTMLElement {
    const 当天 = 画当天(this, 协议);
    记下原样(当天);
    return 当天;
  }

  /** 只换主体：开着的弹层和提示也在这个影子根里。 */
  private 整页替换(元素: HTMLElement, 滚动: number): void {
    this.焦点.记下(this.shadow);
    if (this.主体) this.主体.replaceWith(元素);
    else this.shadow.append(元素);
    this.主体 = 元素;
    this.scrollTop = 滚动;
    this.焦点.还给(this.shadow);
  }
}

function 创建加载中视图(): HTMLElement {
  return 创建元素('main', {
    className: 'protocol-loading',
    children: [new 加载指示器(), 创建元素('p', { children: 翻译项目词条('正在展开协议') })],
  });
}

function 创建空计划(): HTMLElement {
  return 创建元素('section', {
    className: 'protocol-empty',
    children: [
      创建元素('img', { src: 素材地址('绒豆', '记笔记'), alt: '', draggable: false }),
      创建元素('p', {
        children: 双语(
          '按你的皮肤和手上的护肤品，排好接下来的七天。',
          'Seven days planned around your skin and what you already own.',
        ),
      }),
    ],
  });
}

function 创建到期说明({ 已完成, 总数 }: 协议到期): HTMLElement {
  return 创建元素('p', {
    className: 'protocol-note',
    children: 双语(
      `这七天走完了，${总数} 件小事做到了 ${已完成} 件。`,
      `Seven days done. You kept ${已完成} of ${总数} small promises.`,
    ),
  });
}
