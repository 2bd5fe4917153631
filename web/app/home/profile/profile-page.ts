/*
 * Draws the profile page and keeps it in step with the stored profile, the period records and the
 * signed-in user. Loads go through one numbered path that drops answers overtaken by a newer load
 * and skips the redraw when a signature of the data is unchanged. Drawing replaces the whole body
 * element, while the chosen tab and an uploading picture live in fields and so survive it. Editors
 * get the page object itself and report back through its methods for patching the user, reloading
 * or showing a picture.
 */
import { v4 as 新编号 } from 'uuid';
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块, type 子内容, 组件基类 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts/pair';
import { type 生理期记录, 读取生理期记录 } from '../../shell/data/periods';
import { type 用户档案, 用户档案模式, 读取用户档案 } from '../../shell/data/profiles';
import type { 页面环境 } from '../../shell/frame/page-element';
import { 创建列表行, 创建卡片, 创建图标按钮 } from '../../shell/kit/controls';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 创建分段 } from '../../shell/kit/segments';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触再 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 不看体重等级 } from '../../shell/profile/calorie-target';
import { 写日期 } from '../../shell/profile/last-period';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 保存当前用户, type 当前用户, 获得当前用户 } from '../../shell/session/current-user';
import { 选择头像 } from './avatar';
import { 性别们, 显示反馈表单, 显示昵称编辑, 编辑性别, 编辑生日, 编辑身体数值 } from './editors';
import { 创建习惯卡 } from './habits';
import { 健康数据卡 } from './health-card';
import { type 个人页面, 创建设置行, 小字 } from './kit';
import { 创建周期卡 } from './period';
import { 计算BMI } from './rules';
import { 打开账户与设置 } from './settings';
import { 创建肤质卡, 创建肤质变化提示 } from './skin-card';
import { 个人页样式 } from './style';
import { 翻译固定文案 } from './texts';

/** 首次引导只问年份，存成那年的第一天：没说过的月和日，不替人编。 */
const 写生日 = (生日: string | null | undefined): string | undefined =>
  生日?.replace(/^(\d{4})-01-01$/, '$1').replace(/^\d{4}-\d\d-\d\d$/, 写日期);

/** “我的”：看自己的档案，改它，和账户的设置。 */
export class 个人档案页 extends 组件基类 implements 个人页面 {
  readonly 导航: 页面上下文;
  readonly 退出登录: () => Promise<void>;
  /**
   * Made once per page object, so repeated attempts to delete the account from this page carry the
   * same operation id.
   */
  readonly 删除操作id = 新编号();
  readonly 根 = this.shadow;
  用户: 当前用户;
  档案: 用户档案 | null = null;
  private 周期记录组: 生理期记录[] = [];
  /**
   * Number of the newest load. A load whose own number no longer matches must not touch the page.
   */
  private 加载序号 = 0;
  /** 空的：还没有读成过。 */
  private 上次渲染签名 = '';
  private 当前面板 = 0;
  /**
   * Address of the picture shown while an upload runs, or null. While it is set, the avatar button
   * is disabled and shows a spinner.
   */
  private 传着的头像: string | null = null;
  /** 只换它：旁边开着的弹层不受重画的影响。 */
  private 主体: HTMLElement = 创建元素('div');
  private readonly 焦点 = new 焦点保管(this.shadow);

  static {
    组件基类.注册组件('vorbel-profile-page', 个人档案页);
  }

  constructor(导航: 页面上下文, { 用户, 退出登录 }: 页面环境) {
    super();
    this.导航 = 导航;
    this.用户 = 用户;
    this.退出登录 = 退出登录;
  }

  /**
   * The signature is cleared because the body is a loading view again; without that, unchanged
   * data would count as already drawn and the loading view would stay. The rejection is swallowed
   * since the refresh has put up its own failure view.
   */
  protected override async 当加载时(): Promise<void> {
    this.上次渲染签名 = '';
    this.主体 = 创建加载中视图(翻译固定文案('正在整理你的个人档案'));
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 个人页样式 }), this.主体);
    await this.后台刷新(this.用户).catch(() => undefined);
  }

  async 后台刷新(用户: 当前用户): Promise<void> {
    this.用户 = 用户;
    // Works out the number the load below will take, since its counter goes up before its first
    // await. A failure that finds a higher counter has been overtaken and is dropped without
    // rejecting.
    const 序号 = this.加载序号 + 1;
    try {
      await this.加载并渲染();
    } catch (错误) {
      // From here the failure belongs to the newest load. The failure view appears just when
      // nothing has been drawn yet; otherwise the old content stays and the caller learns of it
      // through the rejection.
      if (序号 !== this.加载序号) return;
      // 档案读不到，也要能退出登录、换语言。
      if (!this.上次渲染签名)
        this.换主体(块('', [this.设置按钮('profile-corner'), 创建加载失败视图(错误, () => this.后台刷新(this.用户))]));
      throw 错误;
    }
  }

  /**
   * Unlike the background refresh, this never rejects: a failed load turns into a notice and the
   * drawn content stays.
   */
  async 重载(): Promise<void> {
    await this.加载并渲染().catch(() => 说没读全(this));
  }

  换着头像(地址: string | null): void {
    this.传着的头像 = 地址;
    if (this.上次渲染签名) this.渲染();
  }

  /**
   * Applies a change the service has already accepted. The page's own user is patched first, then
   * the shell's stored user if it is the same account, then the page is redrawn and reloaded.
   */
  改用户(改动: Partial<当前用户>): void {
    Object.assign(this.用户, 改动);
    const 外壳的 = 获得当前用户();
    // The shell may hold another account by now, or none. Its stored user must not receive this
    // account's values.
    if (外壳的?.id !== this.用户.id) return;
    保存当前用户(Object.assign(外壳的, 改动));
    if (this.上次渲染签名) this.渲染();
    // 正在路上的回答还是改以前的。
    void this.重载();
  }

  private async 加载并渲染(): Promise<void> {
    const 序号 = ++this.加载序号;
    const [档案, 周期记录组] = await Promise.all([读取用户档案(), 读取生理期记录()]);
    // 过了凌晨三点，周期走到哪儿也变了。
    const 签名 = () => JSON.stringify([档案, 周期记录组, this.用户.nickname, 取用户业务日期()]);
    // The signature is a function because it is taken twice: here with the nickname as it stands,
    // and again below after the profile's nickname may have been copied in. Storing the earlier
    // one would make the next identical load look changed.
    if (序号 !== this.加载序号 || 签名() === this.上次渲染签名) return;
    // 昵称也可能是在聊天里，或者别的手机上改的。
    if (档案?.nickname && !当前网络不可用())
      Object.assign(this.用户, { nickname: 档案.nickname, avatarUrl: 档案.avatarUrl ?? null });
    this.上次渲染签名 = 签名();
    this.档案 = 档案;
    this.周期记录组 = 周期记录组;
    this.渲染();
  }

  /**
   * Replaces the body in place and remembers the new element, which the next swap needs as its
   * target. Focus is handed back last, once the new element is in the document.
   */
  private 换主体(新的: HTMLElement): void {
    this.主体.replaceWith(新的);
    this.主体 = 新的;
    this.焦点.还给();
  }

  private 渲染(): void {
    // Offline with no profile means unknown, not empty. Showing editable cards then would present
    // missing values as if they were unset.
    const 读不到 = !this.档案 && 当前网络不可用();
    // With no profile, the schema fills in one from the id alone, so the cards get an object
    // instead of null.
    const 档案 = this.档案 ?? 用户档案模式.parse({ _id: this.用户.id });
    const 各行 = [
      创建设置行({ 图标: 'document', 标题: 翻译固定文案('我的报告'), 点击: () => this.打开往期() }),
      有远端服务 &&
        创建设置行({
          图标: 'sparkle',
          标题: 翻译固定文案('我的小小变化'),
          说明: 双语('起点和第 7 天，放在一起看', 'Your start and day 7, side by side'),
          点击: () => this.导航.打开('journey'),
        }),
      创建设置行({ 图标: 'hand', 标题: 翻译固定文案('功能导览'), 点击: () => this.导航.打开('guide') }),
      创建设置行({ 图标: 'edit', 标题: 翻译固定文案('意见反馈'), 点击: () => 显示反馈表单(this) }),
    ];
    const 档案区 = 读不到
      ? 创建卡片(小字(翻译固定文案('离线时暂时无法读取或修改个人档案，联网后再试')))
      : [创建肤质变化提示(this), 创建肤质卡(this, 档案), this.创建面板们(档案)];
    this.换主体(
      创建元素('main', {
        className: 'profile-page',
        children: [this.创建页头(), 档案区, 创建卡片(各行, { className: 'profile-rows' })],
      }),
    );
  }

  private async 打开往期(): Promise<void> {
    try {
      // The history list is downloaded on the tap, so a failed download also lands in the catch
      // and becomes a short message.
      (await import('../../protocol/week/history/list')).打开往期列表(this.shadow);
    } catch (错误) {
      void this.log.warn('往期没能打开', 错误);
      显示短提示(翻译固定文案('没能打开，请检查网络后重试。'));
    }
  }

  private 设置按钮(className?: string): HTMLElement {
    return 创建图标按钮('settings', 翻译固定文案('账户与设置'), {
      有底: true,
      className,
      'data-focus': 'settings',
      onclick: 轻触再(() => 打开账户与设置(this)),
    });
  }

  private 创建页头(): HTMLElement {
    const { nickname, avatarUrl } = this.用户;
    const { 传着的头像 } = this;
    const 图 = 创建元素('img', { alt: '', src: 传着的头像 ?? 素材地址('绒豆', '头像') });
    if (avatarUrl && !传着的头像) 设置API图片地址(图, avatarUrl, 图.src);
    const 头像 = 创建元素('button', {
      className: 'profile-avatar',
      disabled: !有远端服务 || 传着的头像 !== null,
      ariaBusy: 传着的头像 === null ? null : 'true',
      ariaLabel: 双语('更换头像', 'Change picture'),
      'data-focus': 'avatar',
      onclick: () => 选择头像(this),
      children: [图, 传着的头像 !== null && 创建元素('i', { className: 'kit-spinner' })],
    });
    const 名字 = 创建元素('button', {
      className: 'profile-name',
      title: 翻译固定文案('修改昵称'),
      'data-focus': 'name',
      onclick: () => 显示昵称编辑(this),
      children: [nickname || 翻译固定文案('点击设置昵称'), 创建线条图标('edit', 16)],
    });
    return 创建元素('header', {
      className: 'profile-head',
      children: [头像, 创建元素('h1', { children: 名字 }), this.设置按钮()],
    });
  }

  private 创建身体卡(档案: 用户档案): HTMLElement {
    const { gender, birthday, height, weight } = 档案;
    const 一格 = (名: string, 值: 子内容, 编辑: () => void) =>
      创建元素('button', {
        className: 'profile-tile',
        'data-focus': 名,
        onclick: 轻触再(编辑),
        children: [创建元素('small', { children: 名 }), 创建元素('b', { children: 值 || 翻译固定文案('未设置') })],
      });
    // Three answers go in: without a birthday null, which gives 待完善; with one, true or false
    // depending on whether the weight class may be shown to this person.
    const { 值, 等级 } = 计算BMI(height, weight, birthday ? !不看体重等级(档案) : null);
    return 创建卡片([
      块('profile-pair', [
        一格(翻译固定文案('性别'), 性别们().find(([值]) => 值 === gender)?.[1], () => 编辑性别(this, 档案)),
        一格(翻译固定文案('生日'), 写生日(birthday), () => 编辑生日(this, 档案)),
        一格(翻译固定文案('身高'), height && `${height} cm`, () => 编辑身体数值(this, 档案, 'height')),
        一格(翻译固定文案('体重'), weight && `${weight} kg`, () => 编辑身体数值(this, 档案, 'weight')),
      ]),
      创建列表行({ 标题: `${翻译固定文案('BMI指数：')}${值?.toFixed(1) ?? '—'}`, 结尾: 等级 && 翻译固定文案(等级) }),
    ]);
  }

  /** 一次只显示一块；没显示的不画，也不去问健康数据。 */
  private 创建面板们(档案: 用户档案): HTMLElement[] {
    const 各块: [名: string, 画: () => HTMLElement][] = [
      [双语('身体', 'Body'), () => this.创建身体卡(档案)],
      [双语('习惯', 'Habits'), () => 创建习惯卡(this, 档案)],
      [
        双语('健康', 'Health'),
        () => 块('profile-form', [档案.gender !== 'male' && 创建周期卡(this, 档案, this.周期记录组), 健康数据卡()]),
      ],
    ];
    const 面板 = 创建元素('div');
    // Builds the chosen panel at the moment it is shown and replaces the previous one. The index
    // is kept on the page object so a full redraw returns to the same tab.
    const 切换面板 = (序: number, 带动画: boolean) => {
      this.当前面板 = 序;
      面板.replaceChildren(各块[序]?.[1]() ?? '');
      if (带动画 && !减弱动效中())
        面板.animate(
          { opacity: [0, 1], transform: ['translateY(4px)', 'none'] },
          { duration: 150, easing: 'ease-out' },
        );
    };
    const 分段 = 创建分段(
      双语('档案', 'Profile'),
      各块.map(([名], 序) => [序, 名] as const),
      this.当前面板,
      (序) => 切换面板(序, true),
    );
    // No fade here, because this runs on every redraw of the page and not on a tap.
    切换面板(this.当前面板, false);
    return [分段, 面板];
  }
}
