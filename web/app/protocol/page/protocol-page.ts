import { Capacitor } from '@capacitor/core';
import { 创建元素, 应用宿主样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import {
  type 协议任务项,
  type 协议到期,
  type 协议文档,
  应用离线变更,
  读取任务完成,
  读取协议到期,
} from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用, 监听网络恢复 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts/pair';
import { 合并离线打卡, 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import { 手动离线中 } from '../../shell/data/read-cache';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 就地更新, 忘记原样 } from '../../shell/kit/patch';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 监听别处改动, 通知别处改动, 通知数据已变 } from '../../shell/session/signals';
import { 任务日期, 当天任务全部完成 } from '../check-in/day-complete';
import { 保存没做标记 } from '../check-in/not-done';
import { 手机离线中 } from '../check-in/request';
import { 切换任务, type 打卡页面, 打好了卡, 换了人 } from '../check-in/toggle';
import { 忘记盒子, 读取标记和盒子 } from '../day/box-cache';
import { 先打上勾 } from '../day/task-card';
import type { 协议后台跟踪器 } from '../generation/tracker';
import type { 说明书概要 } from '../guide-records';
import { 执行饮食打卡同步 } from '../records/diet-check';
import type { 装备文档 } from '../records/product-chip';
import { 记录样式 } from '../records/record-style';
import { 翻译项目词条 } from '../texts';
import { 安排今日庆祝 } from '../week/celebration/schedule';
import { 第七天肤质记录 } from '../week/skin-log/day-seven';
import { 创建跨天检查, 计算今日日序号 } from './cross-day';
import { 画当天 } from './day-content';
import { 创建说明书链接 } from './guide-link';
import { 取走生成请求, 取走选定日, 清除新计划标记, 读取选定计划 } from './handover';
import { 创建协议页头 } from './header';
import { 创建语言提示 } from './language-hint';
import { 创建到期说明, 创建生成按钮, 创建空计划, 创建计划提示 } from './notices';
import { 协议页样式 } from './page-style';
import { 安静读取装备 } from './products';
import { 读取说明书, 读取说明书副本 } from './skin-guide';
import { 邀请护肤计划教学 } from './tutorial';

const 巡看间隔 = 30_000;

/** 这七天的计划：一次看一天，点一下就是做了。 */
export class 协议页面 extends 组件基类 implements 打卡页面, Omit<页面生命周期, '后台刷新'> {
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
  readonly 肤质 = new 第七天肤质记录(
    () => this.肤质已变化(),
    () => this.就地渲染(),
  );
  private 页面已加载 = false;
  /** 被别的页面盖着的时候，那边改了打卡或产品。 */
  private 该重读 = false;
  private 提示 = '';
  private 后台: 协议后台跟踪器 | null = null;
  /** 页内生成时，它的等待面板。 */
  private 正在生成: HTMLElement | null = null;
  private 语言提示已入场协议id: string | null = null;
  private readonly 检查跨天 = 创建跨天检查();
  private readonly 焦点 = new 焦点保管(this.shadow);
  private 主体: HTMLElement | null = null;
  private 画着的版面 = '';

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
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 协议页样式 + 记录样式 }));
    this.整页替换(创建加载中视图(翻译项目词条('正在展开协议')), 0);
    try {
      await this.载入(渲染信号);
    } catch (错误) {
      // 等它时可能已经联网重读过，计划就在屏幕上。
      if (渲染信号.aborted || this.页面已加载) return;
      void this.log.error('协议页面加载失败', 错误);
      const children = [...创建协议页头(undefined, this.导航), 创建加载失败视图(错误, () => this.刷新(), true)];
      this.整页替换(创建元素('div', { className: 'protocol-page', children }), 0);
    }
  }

  当页面停用(): void {
    this.页面激活 = false;
  }

  async 当页面激活(): Promise<void> {
    this.页面激活 = true;
    this.后台?.激活();
    if (this.该重读) 通知别处改动();
    await this.处理跨天().catch((错误: unknown) => this.log.error('恢复协议日期失败', 错误));
  }

  private 安装监听(): void {
    const 监听 = new AbortController();
    const { signal } = 监听;
    const 联网了 = () => {
      if (this.页面激活) this.恢复联网().catch((错误: unknown) => this.log.error('协议离线修改同步失败', 错误));
    };
    const 巡看 = () => {
      if (document.hidden || !this.页面激活) return;
      this.处理跨天().catch((错误: unknown) => this.log.error('协议页跨天处理失败', 错误));
      if (this.该再试联网()) 联网了();
    };
    const 重读 = () => {
      this.该重读 = !this.页面激活;
      if (this.页面激活) this.载入(this.渲染信号).catch((错误: unknown) => this.log.warn('重读协议失败', 错误));
    };
    this.注册清理(监听别处改动(重读));
    this.注册清理(监听网络恢复(() => this.离线模式 && 联网了()));
    window.addEventListener('online', 联网了, { signal });
    const 计时 = setInterval(巡看, 巡看间隔);
    // 离开的工夫，别的设备上也许打过卡。
    const 回来了 = () => {
      巡看();
      if (!document.hidden && this.页面已加载 && !this.该再试联网()) 重读();
    };
    document.addEventListener('visibilitychange', 回来了, { signal });
    document.addEventListener('visibilitychange', () => this.邀请教学(), { signal });
    this.注册清理(() => {
      监听.abort();
      clearInterval(计时);
      this.后台?.清理();
      this.后台 = null;
    });
  }

  /** 打开页面和恢复联网都走这里。后者只换内容：人可能正开着面板写到一半。 */
  private async 载入(信号: AbortSignal): Promise<void> {
    const 提示 = await this.先送离线修改();
    const 读之前 = this.协议;
    const { 协议, 来源 } = await 读取当前护肤计划(this.用户id, 读取选定计划());
    const 能联网 = 协议 !== null && 来源 === 'remote' && !当前网络不可用();
    const [说明书, 装备文档, 没做标记] = await Promise.all([
      // 计划都没问到，就不为说明书再等一回。
      (来源 === 'cache' ? 读取说明书副本 : 读取说明书)(this.用户id, 协议?.reportId),
      能联网 ? 安静读取装备() : null,
      能联网 ? 读取标记和盒子() : null,
    ]);
    const 头一回 = !this.页面已加载;
    // 离线的副本不会比屏幕上的新。
    if (信号.aborted || (!头一回 && 来源 === 'cache')) return;
    // 读着的时候打了卡，或者另一次先到了：这份回答也许已经过时。
    if (!头一回 && this.协议 !== 读之前) return this.载入(信号);
    const 换了计划 = 头一回 || 协议?._id !== this.协议?._id;
    this.协议 = 协议?.weeklyProtocol ? 应用离线变更(协议, 读取计划的离线打卡(this.用户id, 协议._id)) : null;
    Object.assign(this, { 说明书, 装备文档, 没做标记, 提示, 离线模式: 来源 === 'cache', 页面已加载: true });
    void this.肤质.载入(this.协议);
    const 选定日 = 取走选定日();
    const 开始日期 = 协议?.weeklyProtocol?.startDate;
    if (开始日期 && 换了计划) this.当前日 = 选定日 ?? 计算今日日序号(开始日期);
    this.就地渲染();
    void this.同步饮食打卡();
    if (this.协议 && 换了计划 && this.页面激活) 清除新计划标记(this.用户id);
    if (!头一回) return;
    const 跟上了 = this.跟踪后台(信号).catch((错误: unknown) => this.log.warn('读取后台生成状态失败', 错误));
    if (取走生成请求() && (!this.协议 || this.协议已到期())) {
      // 服务已经在写，或者有草稿等着看，就不另排一份。
      跟上了
        .then(() => (信号.aborted || this.后台?.创建内容() ? undefined : this.生成协议()))
        .catch((错误: unknown) => this.log.error('协议生成失败', 错误));
    } else this.邀请教学();
  }

  /** 计划画出来以后才开始：它慢了、失败了，都不耽误打卡。 */
  private async 跟踪后台(信号: AbortSignal): Promise<void> {
    if (!有远端服务) return;
    const { 协议后台跟踪器 } = await import('../generation/tracker');
    if (信号.aborted) return;
    this.后台 = new 协议后台跟踪器({
      宿主: this.shadow,
      活动: () => this.页面激活 && this.isConnected,
      可联网: () => !手机离线中(this.离线模式),
      可用离线协议: () => this.协议 !== null && 手机离线中(this.离线模式),
      已有协议: () => this.协议 !== null,
      更新: () => this.渲染(),
      刷新协议: () => this.载入(信号),
    });
    await this.后台.初始化(手机离线中(this.离线模式));
  }

  private async 生成协议(): Promise<void> {
    if (this.正在生成 || 手机离线中(this.离线模式)) return;
    const { 页内生成协议 } = await import('../generation/on-page');
    const 提示 = await 页内生成协议({
      开始: (面板) => {
        this.正在生成 = 面板;
        this.渲染();
      },
      重读: () => this.载入(this.渲染信号),
    });
    Object.assign(this, { 提示, 正在生成: null });
    this.渲染();
    this.邀请教学();
  }

  private 生成按钮(重新生成: boolean): HTMLElement {
    const 已到期 = this.协议已到期() !== null;
    const 点击 = async () => (await import('../generation/tracker')).确认重新生成(this.shadow, 重新生成, 已到期);
    const 忙碌 = this.正在生成 !== null || this.后台?.忙碌 === true;
    return 创建生成按钮(重新生成, { 离线: 手机离线中(this.离线模式), 忙碌, 已到期, 点击 });
  }

  /** 送不出去不耽误看计划；答要对人说的话。 */
  private async 先送离线修改(): Promise<string> {
    if (手动离线中()) return '';
    try {
      const { 已失效数量 } = await 合并离线打卡(this.用户id);
      return 已失效数量 > 0 ? 翻译项目词条('协议离线修改已失效') : '';
    } catch (错误) {
      void this.log.error('协议离线修改同步失败', 错误);
      if (!(错误 instanceof 接口请求错误)) return '';
      return 双语(
        `离线时的打卡还没能同步：${错误.message}`,
        `Your offline check-ins are not synced yet: ${错误.message}`,
      );
    }
  }

  /** 只是丢了一个回答、或服务一时够不着时，设备一直连着网，不会有 online 事件来叫醒页面。 */
  private 该再试联网(): boolean {
    if (!this.协议 || !navigator.onLine || 手动离线中()) return false;
    return 手机离线中(this.离线模式) || 读取计划的离线打卡(this.用户id, this.协议._id).length > 0;
  }

  private async 恢复联网(): Promise<void> {
    if (!Capacitor.isNativePlatform() || 手动离线中()) return;
    const { 渲染信号 } = this;
    // 被拒绝的，重读时会再送一次并说出原因。
    const 结果 = await 合并离线打卡(this.用户id).catch(() => null);
    if (结果?.网络不可用) return;
    if (结果?.已失效数量) 显示短提示(this.shadow, 翻译项目词条('协议离线修改已失效'));
    await this.载入(渲染信号);
  }

  private async 处理跨天(): Promise<void> {
    const 开始日期 = this.协议?.weeklyProtocol?.startDate;
    if (!开始日期 || !this.页面已加载 || this.正在生成) return;
    this.当前日 = this.检查跨天(开始日期, this.当前日);
    this.就地渲染();
    await this.同步饮食打卡();
  }

  private 协议已到期(): 协议到期 | null {
    return this.协议 && 读取协议到期(this.协议, 取用户业务日期());
  }

  private 邀请教学(): void {
    if (document.hidden || !this.页面激活 || !this.协议 || this.协议已到期() || 当前网络不可用()) return;
    if (!this.正在生成) 邀请护肤计划教学(this.shadow, this.用户id);
  }

  async 切换没做(任务: 协议任务项, 日序号: number, 标为没做: boolean): Promise<void> {
    await 保存没做标记(this, 任务, 日序号, 标为没做);
    if (标为没做) await this.尝试今日庆祝(日序号);
  }

  /** 一项接一项，屏幕上也一项接一项地打勾；有一项没成就停下。 */
  async 整组完成(任务们: readonly 协议任务项[], 日序号: number): Promise<void> {
    for (const 任务 of 任务们) {
      if (!this.协议 || 读取任务完成(this.协议, 日序号, 任务.id)) continue;
      if (!(await 切换任务(this, { 任务, 日序号, 当前已完成: false }))) return;
    }
  }

  async 尝试今日庆祝(日序号: number, 补打卡音 = false): Promise<void> {
    if (!this.协议?.weeklyProtocol) return;
    await 安排今日庆祝(this.导航, {
      宿主: this.shadow,
      用户id: this.用户id,
      业务日期: 任务日期(this.协议, 日序号),
      日序号,
      补打卡音,
      读取协议: () => ({ 协议: this.协议, 元数据组: this.说明书?.taskMeta, 没做标记: this.没做标记 }),
      重新渲染: () => {
        忘记盒子();
        this.就地渲染();
      },
      仍需要: () => this.页面激活 && this.协议 !== null && 当天任务全部完成(this.协议, 日序号, this.没做标记),
    });
  }

  private 肤质已变化(): void {
    if (!this.协议 || 换了人(this)) return;
    this.协议 = this.肤质.应用完成(this.协议, this.没做标记, this.用户id);
    this.就地渲染();
    通知数据已变();
    if (!this.页面激活) 通知别处改动();
    打好了卡(this, this.肤质.日序号, false);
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

  /** 手指点下去的那一帧只改这一张卡，不管这一天有多长。 */
  显示保存中(任务: 协议任务项, 日序号: number, 想要完成: boolean): void {
    const 卡 = this.主体?.querySelector(`[data-day="${日序号}"] [data-task-id="${CSS.escape(任务.id)}"]`);
    // 记录行和标着没做的卡，变的不只是勾。
    if (!卡?.matches('.protocol-task:not(.skipped)')) return this.就地渲染();
    先打上勾(卡, 想要完成);
    忘记原样(卡);
  }

  /** 只换变了的卡片；焦点和滚动都留在原处。 */
  就地渲染(): void {
    if (!this.页面已加载 || !this.isConnected) return;
    const 旧的 = this.版面() === this.画着的版面 && this.主体?.querySelector('[data-day]');
    if (旧的 && this.协议 && 就地更新(旧的, 画当天(this, this.协议, 旧的))) this.焦点.还给();
    else this.渲染();
  }

  /** 这些变了，那一天以外的东西也跟着变，例如过了三点计划到期。 */
  private 版面(): string {
    return [this.协议?._id, this.当前日, 取用户业务日期(), this.提示, this.离线模式].join('|');
  }

  private 渲染(): void {
    this.画着的版面 = this.版面();
    const 重新生成 = 有远端服务 && this.协议 && !this.协议已到期() ? this.生成按钮(true) : undefined;
    const 页头 = 创建协议页头(this.协议, this.导航, 重新生成);
    const children = [...页头, this.提示 && 创建计划提示(this.提示), ...this.画正文()];
    this.整页替换(创建元素('main', { className: 'protocol-page', children }), this.scrollTop);
  }

  private 画正文(): (HTMLElement | null)[] {
    const { 协议 } = this;
    const 后台 = this.正在生成 ?? this.后台?.创建内容() ?? null;
    if (!协议) return 后台 ? [后台] : [创建空计划(), this.生成按钮(false)];
    const 语言提示 = 创建语言提示(协议, this.语言提示已入场协议id !== 协议._id);
    if (语言提示) this.语言提示已入场协议id = 协议._id;
    const 到期 = this.协议已到期();
    return [后台, 语言提示, 到期 && 创建到期说明(到期, this.生成按钮(false)), 画当天(this, 协议), 创建说明书链接(this)];
  }

  /** 只换主体：开着的弹层和提示也在这个影子根里。 */
  private 整页替换(元素: HTMLElement, 滚动: number): void {
    if (this.主体) this.主体.replaceWith(元素);
    else this.shadow.append(元素);
    this.主体 = 元素;
    if (滚动 > 0) this.scrollTop = 滚动;
    this.焦点.还给();
  }
}
