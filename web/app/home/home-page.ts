import { 素材地址 } from '../../toolkit/assets';
import { 创建元素, 组件基类, 要求组件构造参数 } from '../../toolkit/base';
import { 创建卡片失败状态 } from '../../toolkit/card-state';
import { 计算日期字符串差 } from '../../toolkit/contracts/business-date';
import type { 协议文档 } from '../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建抱盒绒豆按钮 } from '../collection/boxes/box-button';
import type { 首页盲盒 } from '../collection/boxes/status';
import { 首页角色模型元素 } from '../nest/mascot/home-mascot';
import { 更新首次引导阶段, 读取首次引导阶段 } from '../protocol/first-guide';
import { 登记首页就绪接口 } from '../protocol/generation/home-ready';
import type { 生成流程选项 } from '../protocol/generation/resume';
import { 监听生成状态变化 } from '../protocol/generation/state';
import { 新计划未看, 清除新计划标记, 清除选定计划, 选定计划日 } from '../protocol/page/handover';
import { 记录漏斗事件 } from '../shell/analytics/funnel';
import type { 页面环境 } from '../shell/app/page-table';
import { 读取强制引导标记 } from '../shell/data/first-run';
import type { 页面生命周期 } from '../shell/frame/page-element';
import { 焦点保管 } from '../shell/kit/focus-keeper';
import { 页面基类 } from '../shell/kit/page-base';
import { 显示短提示 } from '../shell/kit/toasts/short-toast';
import { 创建毒舌徽章, 显示毒舌徽章 } from '../shell/kit/tone-badge';
import { 减弱动效中 } from '../shell/layers/motion';
import type { 页面上下文 } from '../shell/navigation/page-context';
import { 取用户业务日期 } from '../shell/session/business-day';
import { type 当前用户, 获得当前用户 } from '../shell/session/current-user';
import { 设置教程标记 } from '../shell/session/mark-sync';
import { 监听打卡晚到 } from '../shell/session/signals';
import { 当前对话语气 } from '../shell/session/tone';
import { 首次引导 } from './first-run-entry';
import { 读取未读公告数 } from './notices/unread';
import { 决定盒子说的话 } from './page/box-speech';
import { 创建紫外线卡, 创建装备卡, 创建饮食卡, 轮播一步 } from './page/cards';
import { 送盒过场 } from './page/gift-queue';
import { 首页头部 } from './page/header';
import { 读取生成状态, 读取盒子, 读取首页协议, 问得到服务 } from './page/home-data';
import { 创建首页建档进度卡 } from './page/plan-cards';
import {
  列出建档步骤,
  推导首页协议状态,
  无事发生,
  选引导气泡,
  type 首页协议状态,
  type 首页生成状态,
} from './page/plan-state';
import { 一格 } from './page/slot';
import { 创建协议状态卡 } from './page/state-card';
import { 首页样式 } from './page/style';
import { 读取首页摘要缓存 } from './summary';
import { 写紫外线提醒, 读取今日天气 } from './weather';
import { 创建首页聊天头像 } from './widgets/chat-avatar';
import { 创建首页周卡 } from './widgets/week-card';

const 轮播间隔 = 3000;

/** 首页：Mirvo，今天的计划、盒子、吃的和架上的。每一块读到了就画，谁也不等谁。 */
export class 首页 extends 页面基类 implements 页面生命周期 {
  private readonly 导航: 页面上下文;
  private readonly 环境: 页面环境;
  private readonly 用户id: string;
  private readonly 角色模型 = new 首页角色模型元素();
  private readonly 毒舌徽章 = 创建毒舌徽章(true);
  private readonly 头部: 首页头部;
  private readonly 焦点 = new 焦点保管(this.shadow);
  private readonly 过场: 送盒过场;
  private readonly 引导: 首次引导;
  private readonly 格 = { 协议卡: new 一格(), 绒豆: new 一格(), 天气: new 一格(), 饮食: new 一格(), 装备: new 一格() };
  private readonly 协议区域元素 = 创建元素('section', { className: 'home-protocol-area' });

  /** undefined 是还没读到。 */
  private 协议: 协议文档 | null | undefined;
  private 协议没读成 = false;
  private 生成: 首页生成状态 | undefined;
  private 盲盒: 首页盲盒 | null = null;
  private 读过盒子 = false;

  private 在眼前 = true;
  private 加载序号 = 0;
  private 最新渲染: Promise<void> = Promise.resolve();
  private 画的是哪天 = '';
  private 天气是哪天 = '';
  private 上次走送盒过场 = false;
  private 待标记赠送盒气泡 = false;
  private 轮播计时: ReturnType<typeof setInterval> | undefined;

  static {
    组件基类.注册组件('vorbel-home-page', 首页);
  }

  constructor(导航?: 页面上下文, 环境?: 页面环境) {
    super();
    this.导航 = 要求组件构造参数(导航, '首页');
    this.环境 = 要求组件构造参数(环境, '首页');
    const 用户id = this.环境.用户.id;
    this.用户id = 用户id;
    const 打开公告 = () => this.按需(import('./notices/sheet'), (块) => 块.打开公告页(this.shadow, 用户id, this.头部));
    this.头部 = new 首页头部({
      用户id,
      打开教学: () => this.按需(import('./tutorials/list'), (块) => 块.打开教学清单(this.shadow)),
      打开公告: 有远端服务 ? 打开公告 : undefined,
    });
    const 这一页 = { 根: this.shadow, 用户id, 在眼前: () => this.在眼前 };
    const 过场在先 = () => !this.读过盒子 || this.过场.进行中 || this.会送盒();
    this.引导 = new 首次引导({ ...这一页, 过场在先, 之后: () => this.画() });
    this.过场 = new 送盒过场({
      ...这一页,
      在眼前: () => this.在眼前 && !this.引导.忙,
      之后: () => {
        this.画();
        void this.引导.首次教学();
      },
    });
  }

  当页面激活(): void {
    this.在眼前 = true;
    this.角色模型.继续播放();
    this.启动轮播();
    this.画();
    void this.引导.首次教学();
  }

  当页面停用(): void {
    this.在眼前 = false;
    this.角色模型.暂停播放();
    this.引导.停止进度指引();
    clearInterval(this.轮播计时);
    this.标记赠送盒气泡已看();
  }

  /** 摘要是各页共用的那一份：之后打开的页面拿到的也是新的。 */
  后台刷新(用户: 当前用户): Promise<void> {
    this.头部.问好(用户.nickname, 取用户业务日期());
    return this.加载并渲染(false);
  }

  protected override 当加载时(): void {
    const { 格 } = this;
    const 打开通话 = () =>
      this.按需(import('../companion/call'), (块) => 块.打开语音通话(this.用户id, () => this.重读()));
    const 主角 = 创建首页聊天头像(() => this.导航.打开('chat'), 打开通话, undefined, this.角色模型, this.毒舌徽章);
    const 两张卡 = 创建元素('div', { className: 'home-cards', children: [格.饮食.元素, 格.装备.元素] });
    this.协议区域元素.replaceChildren(格.协议卡.元素, 格.绒豆.元素, 格.天气.元素, 两张卡);
    const 主列 = this.准备页面(false);
    主列.classList.add('home-page');
    主列.append(创建元素('style', { textContent: 首页样式 }), this.头部.元素, 主角.页面, this.协议区域元素);
    this.shadow.append(主列);
    this.画();
    this.安装监听();
    this.启动轮播();
    void this.引导.接上流程(this.环境.摘要.协议数 > 0);
    this.加载并渲染(true).catch((错误: unknown) => this.显示加载错误(错误));
  }

  protected override 当卸载时(): void {
    this.加载序号 += 1;
    this.过场.出队();
    this.当页面停用();
  }

  /** 应用常常整夜开在首页上：早上拿起来，得是今天的。 */
  private 安装监听(): void {
    const 选项 = { signal: this.渲染信号 };
    const 再看 = () => this.在眼前 && !document.hidden && this.重读();
    const 计时 = setInterval(() => this.画的是哪天 !== 取用户业务日期() && 再看(), 30_000);
    const 换了主题 = new MutationObserver(() => this.头部.刷新主题按钮());
    换了主题.observe(document.documentElement, { attributeFilter: ['data-theme'] });
    document.addEventListener('visibilitychange', 再看, 选项);
    window.addEventListener('online', 再看, 选项);
    this.注册清理(监听打卡晚到(再看));
    this.注册清理(监听生成状态变化(再看));
    this.注册清理(() => clearInterval(计时));
    this.注册清理(() => 换了主题.disconnect());
    this.注册清理(
      登记首页就绪接口({
        准备就绪态: () => this.准备就绪态(),
        播放就绪弹入: () => this.播放就绪弹入(),
        本次会播送盒过场: () => this.会送盒(),
        在流程层上播送盒过场: () => {
          this.上次走送盒过场 = true;
          void this.过场.开始(读取强制引导标记(this.用户id) === 'tutorial');
          return new Promise((好) => setTimeout(好, 300));
        },
        过渡完成: () => void this.引导.首次教学(),
      }),
    );
  }

  private 重读(): void {
    this.后台刷新(获得当前用户() ?? this.环境.用户).catch((错误: unknown) => this.显示加载错误(错误));
  }

  private 显示加载错误(错误: unknown): void {
    void this.log.warn('首页后台刷新失败，保留已显示内容', 错误);
  }

  private 加载并渲染(首次: boolean): Promise<void> {
    this.最新渲染 = this.执行加载并渲染(首次);
    return this.最新渲染;
  }

  /** 第一次的摘要是外壳刚读的。摘要读不到才算这一次失败；别的块各有各的退路。 */
  private async 执行加载并渲染(首次: boolean): Promise<void> {
    this.加载序号 += 1;
    const 序号 = this.加载序号;
    const 用上 = async <T>(读: Promise<T>, 记下: (值: T) => void) => {
      const 值 = await 读;
      if (序号 !== this.加载序号) return;
      记下(值);
      this.画();
    };
    const 读计划区 = async () => {
      try {
        await 用上(读取首页协议(this.用户id), (协议) => Object.assign(this, { 协议, 协议没读成: false }));
      } catch (错误) {
        void this.log.warn('首页读取本周计划失败', 错误);
        await 用上(Promise.resolve(), () => Object.assign(this, { 协议没读成: true }));
      }
      if (序号 !== this.加载序号 || this.协议 === undefined) return;
      const 有协议 = this.协议 !== null;
      await Promise.all([
        用上(读取生成状态(有协议), (生成) => Object.assign(this, { 生成: 生成 ?? this.生成 ?? 无事发生 })),
        用上(读取盒子(this.用户id, 有协议), (盲盒) => Object.assign(this, { 盲盒, 读过盒子: true })),
      ]);
      if (序号 !== this.加载序号) return;
      if (this.会送盒()) this.过场.排队();
      void this.引导.首次教学();
    };
    this.画();
    if (问得到服务()) this.读铃铛和天气();
    await Promise.all([读计划区(), 首次 || 用上(读取首页摘要缓存(), (摘要) => Object.assign(this.环境, { 摘要 }))]);
  }

  private 读铃铛和天气(): void {
    const 原来 = this.头部.未读;
    void 读取未读公告数().then(
      (数) => 数 !== null && this.头部.未读 === 原来 && Object.assign(this.头部, { 未读: 数 }),
    );
    const 今天 = 取用户业务日期();
    // 第一次的引导里有一页专门问定位，不抢在它前面。
    if (this.天气是哪天 === 今天 || 读取强制引导标记(this.用户id) !== null) return;
    this.天气是哪天 = 今天;
    void 读取今日天气(this.用户id, 今天).then(({ 已完成, 天气 }) => {
      const 提醒 = 写紫外线提醒(天气);
      if (!已完成) this.天气是哪天 = '';
      this.格.天气.画(提醒, () => 提醒 && 创建紫外线卡(提醒));
    });
  }

  /** 等到最新的那一次加载也画完。 */
  private async 准备就绪态(): Promise<void> {
    let 等着的 = this.后台刷新(获得当前用户() ?? this.环境.用户);
    for (await 等着的; 等着的 !== this.最新渲染; await 等着的) 等着的 = this.最新渲染;
    if (this.会送盒()) await import('./page/gift-cutscene');
  }

  private 播放就绪弹入(): void {
    this.上次走送盒过场 = false;
    const 周卡 = 新计划未看(this.用户id) ? this.shadow.querySelector('.home-week') : null;
    if (减弱动效中()) 周卡?.animate({ opacity: [0, 1] }, 300);
    else
      周卡?.animate(
        [
          { opacity: 0, scale: 0.96 },
          { scale: 1.015, offset: 0.65 },
          { opacity: 1, scale: 1 },
        ],
        { duration: 350, easing: 'ease-out' },
      );
  }

  private 会送盒(): boolean {
    return Boolean(this.协议 && this.盲盒?.数据.giftBoxState) && this.过场.还欠着;
  }

  private 画(): void {
    const {
      格,
      环境: { 摘要, 用户 },
    } = this;
    this.画的是哪天 = 取用户业务日期();
    this.头部.问好((获得当前用户() ?? 用户).nickname, this.画的是哪天);
    显示毒舌徽章(this.毒舌徽章, 当前对话语气() === '毒舌');
    格.饮食.画([摘要.今日热量, 摘要.今日餐次数, 摘要.今日饮食照片], () =>
      创建饮食卡(摘要, () => this.导航.切换主栏('diet')),
    );
    格.装备.画([摘要.装备数, 摘要.装备照片], () => 创建装备卡(摘要, () => this.导航.打开('gear')));
    const 状态 = this.生成 && this.协议 !== undefined ? 推导首页协议状态(this.协议 !== null, 摘要, this.生成) : null;
    this.画协议卡(状态);
    this.画绒豆(状态);
    this.焦点.还给();
  }

  private 画协议卡(状态: 首页协议状态 | null): void {
    const {
      协议,
      用户id,
      环境: { 摘要 },
      格: { 协议卡 },
    } = this;
    if (状态) {
      const 打开计划 = () => this.导航.打开('protocol');
      const 环境 = { 宿主: this.shadow, 用户id, 有协议: Boolean(协议), 打开计划, 重读: () => this.重读() };
      const 重画了 = 协议卡.画([状态, 环境.有协议], () =>
        创建协议状态卡(状态, { ...环境, 走流程: (选项) => this.走流程(选项) }),
      );
      if (!重画了 || 状态.状态 !== '草稿') return;
      协议卡.元素.querySelector('.home-plan-primary')?.addEventListener('click', () => {
        更新首次引导阶段(用户id, 'draft-seen');
        this.画();
      });
    } else if (协议?.weeklyProtocol) {
      const 日序号 = 计算日期字符串差(协议.weeklyProtocol.startDate, this.画的是哪天);
      const { 页面 } = 创建首页周卡(协议, 日序号, (哪天) => this.打开某天(哪天));
      协议卡.画([日序号, 页面.textContent], () => 页面);
    } else if (协议 === null && this.生成) {
      const 步骤们 = 列出建档步骤(摘要);
      if (this.在眼前) this.引导.进度变了(步骤们.filter(([, 完成]) => 完成).length, () => 协议卡.元素);
      协议卡.画(步骤们, () => {
        const done_count = [摘要.基本资料完成, 摘要.肤质完成, 摘要.生理期完成, 摘要.装备选择完成].filter(
          Boolean,
        ).length;
        void 记录漏斗事件(用户id, 'plan_card_shown', { done_count });
        return 创建首页建档进度卡(摘要, () => {
          void 记录漏斗事件(用户id, 'plan_card_tapped', { entry: 'home_card' });
          // 没有远程服务就写不出说明书；资料照样可以在计划页上补。
          if (有远端服务) this.走流程();
          else this.导航.打开('protocol');
        });
      });
    } else if (协议 === undefined && this.协议没读成) {
      协议卡.画('没读成', () => 创建卡片失败状态(undefined, () => this.加载并渲染(true)));
    } else 协议卡.画('等着', () => 创建元素('div', { className: 'home-placeholder' }));
  }

  private 画绒豆(状态: 首页协议状态 | null): void {
    const { 盲盒, 用户id, 格 } = this;
    const 要说计划好了 = Boolean(this.协议) && 新计划未看(用户id) && !this.上次走送盒过场 && !this.会送盒();
    const 文字 = 选引导气泡(读取首次引导阶段(用户id), 状态, 要说计划好了);
    if (文字) {
      const 按主要的 = () => this.协议区域元素.querySelector<HTMLElement>('.home-plan-primary, .home-week')?.click();
      格.绒豆.画(文字, () => 创建抱盒绒豆按钮(用户id, { 文字 }, 按主要的, null));
    } else if (盲盒) {
      const 安静 = this.过场.进行中 || this.引导.忙 || this.会送盒() || 读取强制引导标记(用户id) !== null;
      const 话 = 决定盒子说的话(用户id, 盲盒, 安静);
      this.待标记赠送盒气泡 ||= 话.是赠送气泡 && this.在眼前;
      格.绒豆.画(话, () => 创建抱盒绒豆按钮(用户id, 话.引导, () => this.拆盒(), 话.状态));
    } else {
      // 位置先留着：盒子读到时，下面的卡片不跳。
      const 坐着的 = 创建元素('img', { src: 素材地址('绒豆', '坐着'), alt: '' });
      const 留位 = Boolean(this.协议) && 有远端服务;
      格.绒豆.画(留位, () => (留位 ? 创建元素('div', { className: 'home-guide-vorbel', children: 坐着的 }) : null));
    }
    this.协议区域元素.dataset.guide = String(Boolean(文字 || 盲盒));
  }

  private 打开某天(日序号: number): void {
    if (新计划未看(this.用户id)) {
      清除新计划标记(this.用户id);
      清除选定计划();
    }
    选定计划日(日序号);
    this.导航.打开('protocol');
  }

  private 走流程(选项?: 生成流程选项): void {
    this.按需(import('../protocol/generation/run'), (块) => 块.开始生成流程(this.shadow, 选项).then(() => this.重读()));
  }

  private 拆盒(): void {
    const { 盲盒, 导航, 用户id } = this;
    if (!盲盒) return;
    this.标记赠送盒气泡已看();
    this.按需(import('../collection/boxes/chain'), (块) =>
      块.打开连续拆盒(导航, this.shadow, 用户id, 盲盒, () => this.重读()),
    );
  }

  private 标记赠送盒气泡已看(): void {
    if (this.待标记赠送盒气泡) 设置教程标记(this.用户id, 'gift-box-bubble');
    this.待标记赠送盒气泡 = false;
  }

  private 启动轮播(): void {
    clearInterval(this.轮播计时);
    this.轮播计时 = setInterval(() => {
      if (!document.hidden && !减弱动效中()) for (const { 元素 } of [this.格.饮食, this.格.装备]) 轮播一步(元素);
    }, 轮播间隔);
  }

  /** 点了才下载的东西；下载的工夫人走了，就不再打开。 */
  private 按需<T>(下载: Promise<T>, 用: (块: T) => unknown): void {
    下载
      .then((块) => this.在眼前 && 用(块))
      .catch((错误: unknown) => {
        void this.log.warn('首页没能打开', 错误);
        显示短提示(
          this.shadow,
          双语('没能打开，请检查网络后再试', 'Could not open. Check your connection and try again.'),
        );
      });
  }
}
