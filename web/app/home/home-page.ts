import { css, 创建元素, 组件基类, 要求组件构造参数 } from '../../toolkit/base';
import { 双语 } from '../../toolkit/texts/pair';
import { 首页角色模型元素 } from '../nest/mascot/home-mascot';
import { 登记首页就绪接口 } from '../protocol/generation/home-ready';
import type { 页面环境 } from '../shell/app/page-table';
import type { 页面生命周期 } from '../shell/frame/page-element';
import { 页面基类 } from '../shell/kit/page-base';
import { 创建品牌字标 } from '../shell/kit/wordmark';
import { 播放单个入场动画 } from '../shell/layers/entrance';
import type { 页面上下文 } from '../shell/navigation/page-context';
import { type 当前用户, 获得当前用户 } from '../shell/session/current-user';
import { 接上首次引导 } from './first-run-entry';
import { 读取首页摘要缓存 } from './summary';
import { 创建首页聊天头像 } from './widgets/chat-avatar';
import { 首页本周 } from './widgets/current-week';

const 首页样式 = css`
  main {
    display: flex;
    flex-direction: column;
    gap: 20px;
  }
  header {
    display: grid;
    gap: 10px;
  }
  h1 {
    margin: 0;
    color: var(--首页标题);
    font-size: var(--字号-大题);
    line-height: 1.25;
  }
  .home-hero {
    margin: max(0px, 25dvh - 175px) 0;
  }
  @media (max-height: 700px) {
    main {
      gap: 12px;
      padding-top: calc(14px + var(--安全区顶部)) !important;
    }
    header {
      display: flex;
      flex-direction: row-reverse;
      align-items: center;
      justify-content: space-between;
    }
    header > :first-child {
      flex: none;
    }
    h1 {
      font-size: var(--字号-页题);
    }
  }
`;

/** 首页：Mirvo，和这一周走到了哪里。 */
export class 首页 extends 页面基类 implements 页面生命周期 {
  private readonly 上下文: 页面上下文;
  private readonly 环境: 页面环境;
  private readonly 问候 = 创建元素('h1');
  private readonly 角色 = new 首页角色模型元素();
  private readonly 本周: 首页本周;
  private 摘要刷新序号 = 0;

  static {
    组件基类.注册组件('vorbel-home-page', 首页);
  }

  constructor(上下文?: 页面上下文, 环境?: 页面环境) {
    super();
    this.上下文 = 要求组件构造参数(上下文, '首页');
    this.环境 = 要求组件构造参数(环境, '首页');
    this.本周 = new 首页本周(this.环境.用户.id, () => this.上下文.打开('protocol'));
    this.问好(this.环境.用户);
  }

  当页面激活(): void {
    this.本周.在眼前 = true;
    this.角色.继续播放();
  }

  当页面停用(): void {
    this.本周.在眼前 = false;
    this.角色.暂停播放();
  }

  /** 摘要是各页共用的那一份：之后打开的页面拿到的也是新的。 */
  async 后台刷新(用户: 当前用户): Promise<void> {
    this.问好(用户);
    this.摘要刷新序号 += 1;
    const 序号 = this.摘要刷新序号;
    const [摘要] = await Promise.all([读取首页摘要缓存(), this.本周.更新()]);
    if (序号 === this.摘要刷新序号) this.环境.摘要 = 摘要;
  }

  protected override 当加载时(): void {
    const 打开聊天 = () => this.上下文.打开('chat');
    const 主列 = this.准备页面(false);
    主列.append(
      创建元素('style', { textContent: 首页样式 }),
      创建元素('header', { children: [创建品牌字标(), this.问候] }),
      创建首页聊天头像(打开聊天, 打开聊天, undefined, this.角色).页面,
      this.本周,
    );
    this.shadow.append(主列);
    this.注册清理(
      登记首页就绪接口({
        准备就绪态: () => this.后台刷新(获得当前用户() ?? this.环境.用户),
        播放就绪弹入: () => void 播放单个入场动画(this.本周, 'card'),
        本次会播送盒过场: () => false,
        在流程层上播送盒过场: async () => undefined,
        过渡完成: () => this.当页面激活(),
      }),
    );
    void 接上首次引导(this.shadow, this.环境.用户.id, this.环境.摘要.协议数 > 0);
  }

  private 问好({ nickname }: 当前用户): void {
    const 称呼 = nickname?.trim() || 双语('新朋友', 'friend');
    this.问候.textContent = 双语(`你好，${称呼}`, `Hi, ${称呼}`);
  }
}
