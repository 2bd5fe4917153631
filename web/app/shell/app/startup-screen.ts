/*
 * Draws the startup screen in three visual states: loading, slow and error. The constructor fixes
 * the initial state, mounting renders it, and a loading screen that is still mounted after ten
 * seconds is drawn again as slow. Rendering merges state texts, error texts and custom texts, then
 * rebuilds the content of one main element. A retry is sent out as an event, while offline entry
 * calls the function given to the constructor.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块, 组件基类 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../kit/controls';
import { 控件样式 } from '../kit/controls-style';
import { 创建报错详情 } from '../kit/failure/error-details-view';
import { 创建像素加载画布 } from '../kit/pixel-scene/canvas';
import type { 像素场景状态 } from '../kit/pixel-scene/frame';
import { 创建品牌字标 } from '../kit/wordmark';
import { 轻触再 } from '../native/haptics';
import { type 服务状态, 服务状态说明 } from '../session/service-status';

/** 慢一点的日子也这就进来了；等到这时，才给人别的路。 */
const 算慢的时间 = 10_000;

/**
 * The slow state is missing here because callers cannot request it; the component's own timer
 * switches to it.
 */
export type 启动状态 = 'loading' | 'error';
export type 启动错误信息 = { 是网络错误: boolean; 详情文本: string; 服务状态: 服务状态 | null };
/**
 * Without 重试 no recovery area is built, so a 提示 given alone would not appear.
 */
type 启动文案 = { 标签: string; 标题: string; 说明: string; 提示?: string; 重试?: string };
type 自定义文案 = Pick<启动文案, '标题' | '说明'>;

/** 画面从上往下排：下面多出按钮和详情时，上面的不挪地方。 */
const 启动样式 = css`
  :host {
    display: block;
  }
  main {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 8px;
    max-width: 408px;
    min-height: var(--主页面可用高度);
    margin: 0 auto;
    padding: calc(20px + var(--安全区顶部)) 24px calc(16px + var(--安全区底部));
    text-align: center;
  }
  main > * {
    flex: none;
  }
  header {
    display: flex;
    align-items: center;
    gap: 8px;
    margin-bottom: max(4px, calc(50dvh - 330px));
  }
  header img {
    height: 30px;
  }
  .startup-scene {
    width: 100%;
    margin-bottom: 10px;
    overflow: hidden;
    border-radius: 28px;
    background: var(--次要背景颜色);
  }
  .startup-scene canvas {
    margin-bottom: -4.5%;
  }
  .startup-label {
    padding: 4px 12px;
    border-radius: 999px;
    background: var(--强调背景颜色);
    color: var(--tab-激活文字);
    font-size: var(--字号-小);
    font-weight: 600;
  }
  h1 {
    margin: 2px 0 0;
    font-size: 22px;
    line-height: 1.35;
    text-wrap: balance;
  }
  p {
    margin: 0;
    color: var(--次要文字颜色);
    line-height: 1.6;
    text-wrap: balance;
  }
  .startup-hint {
    margin-bottom: 6px;
    font-size: var(--字号-小);
  }
  .startup-dots {
    display: flex;
    gap: 8px;
    margin: 12px 0 4px;
  }
  .startup-dots span {
    width: 8px;
    height: 8px;
    border-radius: 50%;
    background: var(--主色调);
    opacity: 0.25;
  }
  .startup-recovery {
    display: grid;
    justify-items: center;
    gap: 8px;
    width: 100%;
    margin-top: 8px;
  }
  .startup-recovery > button {
    width: 100%;
    max-width: 260px;
  }
  .startup-recovery > .startup-offline {
    border: 1px solid var(--边框颜色);
    background: var(--实色卡片背景);
    color: var(--文字颜色);
  }
  /* 平常的启动一眨眼就过去，不该先闪一下。 */
  [data-state="loading"] {
    animation: startup-appear 0.24s 0.12s backwards;
  }
  [data-state="slow"] .startup-recovery {
    animation: startup-appear 0.24s backwards;
  }
  @media (prefers-reduced-motion: no-preference) {
    .startup-dots span {
      animation: startup-dot 1.2s ease-in-out infinite;
    }
    .startup-dots span:nth-child(2) {
      animation-delay: 0.16s;
    }
    .startup-dots span:nth-child(3) {
      animation-delay: 0.32s;
    }
  }
  @keyframes startup-appear {
    from {
      opacity: 0;
      visibility: hidden;
    }
  }
  @keyframes startup-dot {
    40% {
      opacity: 1;
      transform: translateY(-4px);
    }
    80% {
      opacity: 0.25;
      transform: none;
    }
  }
`;

/**
 * The entries are functions, so texts are looked up when a state is drawn and not when the module
 * loads.
 */
const 状态文案: Record<像素场景状态, () => 启动文案> = {
  loading: () => ({
    标签: 双语('正在启动', 'Starting'),
    标题: 双语('绒豆正在赶来', 'Vorbel is on its way'),
    说明: 翻译固定文案('马上就好。'),
  }),
  slow: () => ({
    标签: 双语('还在等', 'Still waiting'),
    标题: 双语('比平时慢一点', 'This is taking a little longer'),
    说明: 双语('可以再等等，也可以重新连接。', 'You can keep waiting or reconnect.'),
    重试: 翻译固定文案('重新连接'),
  }),
  error: () => ({
    标签: 双语('没有连上', 'Not connected'),
    标题: 双语('暂时连不上服务', 'Can’t reach the service'),
    说明: 双语('检查一下网络，再试一次。', 'Check your connection and try again.'),
    提示: 双语('已经记下的内容都还在。', 'Everything you saved is still there.'),
    重试: 翻译固定文案('重新连接'),
  }),
};

/** 不是网络的问题，就不叫人去检查网络。 */
function 错误文案({ 是网络错误, 服务状态 }: 启动错误信息): 启动文案 | null {
  const 重试 = 翻译固定文案('重试');
  // A known service status wins over the network flag: with both present, the service texts are
  // shown.
  if (服务状态) {
    const 升级 = 服务状态.类型 === '升级';
    return {
      标签: 翻译固定文案(升级 ? '服务升级中' : '服务暂时不可用'),
      标题: 翻译固定文案(升级 ? '服务正在升级' : '服务暂时出了点问题'),
      说明: 服务状态说明(服务状态),
      重试,
    };
  }
  // Null makes the caller fall back to the error entry of 状态文案, which does tell people to check
  // their network.
  if (是网络错误) return null;
  return {
    标签: 翻译固定文案('加载失败'),
    标题: 翻译固定文案('页面没能打开'),
    说明: 翻译固定文案('出了点问题，可以重试，或把报错详情发给我们。'),
    重试,
  };
}

/** 应用启动时看到的第一屏，以及启动没有成功时的出路。事件：`重试`（人按的，或者等服务恢复时隔一会儿一次）。 */
export class 启动页面 extends 组件基类 {
  readonly 状态: 启动状态;
  private readonly 自定义文案: 自定义文案 | null;
  private readonly 离线进入: (() => void) | undefined;
  private readonly 错误信息: 启动错误信息 | null;
  /**
   * Created once and kept across redraws, so the polite live region stays in place and a change
   * from loading to slow can be announced.
   */
  private readonly 主体 = 创建元素('main', { ariaLive: 'polite' });

  static {
    组件基类.注册组件('vorbel-startup-screen', 启动页面);
  }

  constructor(
    状态: 启动状态 = 'loading',
    自定义文案: 自定义文案 | null = null,
    离线进入?: () => void,
    错误信息: 启动错误信息 | null = null,
  ) {
    super();
    this.状态 = 状态;
    this.自定义文案 = 自定义文案;
    this.离线进入 = 离线进入;
    // Error details are dropped unless the state is error. This keeps a loading screen from taking
    // error texts and makes the 服务状态 getter answer null for it.
    this.错误信息 = 状态 === 'error' ? 错误信息 : null;
  }

  get 服务状态(): 服务状态 | null {
    return this.错误信息?.服务状态 ?? null;
  }

  protected override 当加载时(): void {
    // The main element is mounted empty together with its styles, and the next call fills it.
    this.shadow.append(创建元素('style', { textContent: 控件样式 + 启动样式 }), this.主体);
    this.显示状态(this.状态);
    // An error screen already offers a retry, so it needs no timer that would redraw it as slow.
    if (this.状态 !== 'loading') return;
    // 服务收下请求却不答时，这是唯一的出路。
    const 计时 = setTimeout(() => this.显示状态('slow'), 算慢的时间);
    // Without this the timer would still redraw a screen that was removed within the ten seconds.
    this.注册清理(() => clearTimeout(计时));
  }

  private 显示状态(状态: 像素场景状态): void {
    // Later spreads win: custom title and description replace those of the state or error, while
    // label, hint and retry stay. A loading screen with a custom title therefore keeps that title
    // after ten seconds, but its label changes to the slow one and the retry button appears.
    const 文案 = { ...((this.错误信息 && 错误文案(this.错误信息)) ?? 状态文案[状态]()), ...this.自定义文案 };
    const 绒豆 = 创建元素('img', { src: 素材地址('绒豆', '启动'), alt: '', draggable: false });
    const 三个点 = [0, 1, 2].map(() => 创建元素('span'));
    // The stylesheet picks its animations by this attribute: loading fades in after 0.12 s, and
    // slow fades in just the recovery area.
    this.主体.dataset.state = 状态;
    // Replacing all children also removes the dots and recovery area of the previous state, so the
    // appends below cannot pile up.
    this.主体.replaceChildren(
      创建元素('header', { children: [绒豆, 创建品牌字标()] }),
      创建元素('div', { className: 'startup-scene', children: 创建像素加载画布(状态) }),
      创建元素('span', { className: 'startup-label', children: 文案.标签 }),
      创建元素('h1', { children: 文案.标题 }),
      创建元素('p', { children: 文案.说明 }),
    );
    // Loading and slow both keep the dots moving, since the app is still waiting in those states.
    if (状态 !== 'error') {
      this.主体.append(创建元素('div', { className: 'startup-dots', 'aria-hidden': 'true', children: 三个点 }));
    }
    // The plain loading texts have no 重试, so that state shows no buttons, even if an offline entry
    // was passed.
    if (文案.重试) this.主体.append(this.创建恢复区(文案.重试, 文案.提示));
  }

  /**
   * The retry button comes first. Offline entry depends on a callback having been given, and error
   * details appear just for errors without a service status, where the text can help explain the
   * failure.
   */
  private 创建恢复区(重试: string, 提示?: string): HTMLElement {
    const { 离线进入, 错误信息 } = this;
    const 按钮 = (文字: string, 动作: () => void, className = '') =>
      创建按钮(文字, { className, onclick: 轻触再(动作) });
    return 块(
      'startup-recovery',
      提示 && 创建元素('p', { className: 'startup-hint', children: 提示 }),
      按钮(重试, () => this.派发事件('重试', null)),
      离线进入 && 按钮(翻译固定文案('离线进入'), 离线进入, 'startup-offline'),
      错误信息 && !错误信息.服务状态 && 创建报错详情(错误信息.详情文本),
    );
  }
}
