/*
 * Draws the first screen of the app, either as a loading view or as an error view with ways to
 * recover. The constructor stores what it is given, and the load hook turns it into text, picture
 * and buttons. Text is layered from defaults for the state, then the kind of error, then the
 * caller's own wording. Recovery means reloading the page, by button or by timer, or entering
 * offline when the caller supplies a way to do so.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 应用宿主样式, 组件基类 } from '../../../toolkit/base';
import { 翻译固定文案, 选择语言文案 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../haptics';
import { 创建报错详情 } from './error-details-view';
import { type 服务状态, 服务状态说明 } from './service-status';
import { 创建品牌字标 } from './wordmark';

/** 服务说过“好了会自动进入”，就隔一会儿再试。 */
const 自动重试间隔 = 30_000;

export type 启动状态 = 'loading' | 'error';
export type 启动文案 = { 标签: string; 标题: string; 说明: string; 提示: string; 重试: string };
/**
 * A service status, when present, decides the wording before the network flag is looked at. The
 * detail text is shown only when there is no such status.
 */
export type 启动错误信息 = { 是网络错误: boolean; 详情文本: string; 服务状态: 服务状态 | null };

/**
 * These rules live in the shadow root, so the plain selectors for main, img, h1 and p do not reach
 * the rest of the page. Custom properties still inherit from outside, which is how the theme gets
 * in. Animations are declared only for users who have not asked for reduced motion, and the
 * picture moves only while loading.
 */
const 启动样式 = `
:host {
  position: relative;
  display: grid;
  place-items: center;
  min-height: var(--主页面可用高度);
  padding: calc(24px + var(--安全区顶部)) 28px calc(24px + var(--安全区底部));
  overflow: hidden;
  text-align: center;
}
main { display: grid; justify-items: center; gap: 10px; width: 100%; max-width: 340px; }
.startup-mascot { position: relative; display: grid; place-items: end center; width: 220px; height: 196px; margin-bottom: 14px; }
.startup-mascot::before {
  content: "";
  position: absolute;
  inset: -28px;
  border-radius: 50%;
  background: radial-gradient(circle, var(--柔光颜色) 0%, transparent 68%);
}
.startup-mascot::after {
  content: "";
  position: absolute;
  bottom: 2px;
  width: 118px;
  height: 14px;
  border-radius: 50%;
  background: var(--深阴影颜色);
  filter: blur(7px);
}
img { position: relative; z-index: 1; height: 176px; user-select: none; }
.startup-label {
  padding: 4px 12px;
  border-radius: 999px;
  background: var(--强调背景颜色);
  color: var(--tab-激活文字);
  font-size: var(--字号-小);
  font-weight: 600;
}
h1 { margin: 4px 0 0; font-size: 22px; line-height: 1.35; text-wrap: balance; }
p { margin: 0; color: var(--次要文字颜色); line-height: 1.6; text-wrap: pretty; }
.startup-hint { font-size: var(--字号-小); }
.startup-dots { display: flex; gap: 8px; margin-top: 14px; }
.startup-dots span { width: 8px; height: 8px; border-radius: 50%; background: var(--主色调); opacity: .25; }
.startup-recovery { display: grid; justify-items: center; gap: 8px; width: 100%; margin-top: 16px; }
.startup-recovery > button {
  width: 100%;
  max-width: 260px;
  min-height: var(--控件高度);
  border: 0;
  border-radius: 999px;
  background: var(--主要按钮背景);
  color: var(--主要按钮文字);
  font: inherit;
  font-weight: 600;
  cursor: pointer;
}
.startup-recovery > .startup-offline { background: var(--次要背景颜色); color: var(--文字颜色); }
@media (prefers-reduced-motion: no-preference) {
  .is-loading img { animation: startup-breathe 2.6s ease-in-out infinite; transform-origin: 50% 100%; }
  .startup-dots span { animation: startup-dot 1.2s ease-in-out infinite; }
  .startup-dots span:nth-child(2) { animation-delay: .16s; }
  .startup-dots span:nth-child(3) { animation-delay: .32s; }
}
@keyframes startup-breathe { 50% { transform: scale(1.025, .97); } }
@keyframes startup-dot { 40% { opacity: 1; transform: translateY(-4px); } 80% { opacity: .25; transform: none; } }
`;

/**
 * Each entry is a function, so the language is chosen when the screen is drawn and not when the
 * module loads.
 */
const 状态文案: Record<启动状态, () => 启动文案> = {
  loading: () =>
    选择语言文案(
      () => ({ 标签: '正在启动', 标题: '正在叫醒绒豆', 说明: '马上就好。', 提示: '', 重试: '' }),
      () => ({ 标签: 'Starting', 标题: 'Waking up your bean', 说明: 'Just a moment.', 提示: '', 重试: '' }),
    ),
  error: () =>
    选择语言文案(
      () => ({
        标签: '没有连上',
        标题: '暂时连不上服务',
        说明: '检查一下网络，再试一次。',
        提示: '已经记下的内容都还在。',
        重试: 翻译固定文案('重新连接'),
      }),
      () => ({
        标签: 'Not connected',
        标题: 'Can’t reach the service',
        说明: 'Check your connection and try again.',
        提示: 'Everything you saved is still there.',
        重试: 翻译固定文案('重新连接'),
      }),
    ),
};

/**
 * Returns only what should replace the default error text. The cases go from most to least
 * specific: a known service status, then a network failure, then anything else.
 */
function 错误文案({ 是网络错误, 服务状态 }: 启动错误信息): Partial<启动文案> {
  const 重试 = 翻译固定文案('重试');
  if (服务状态) {
    const 升级 = 服务状态.类型 === '升级';
    return {
      标签: 翻译固定文案(升级 ? '服务升级中' : '服务暂时不可用'),
      标题: 翻译固定文案(升级 ? '服务正在升级' : '服务暂时出了点问题'),
      说明: 服务状态说明(服务状态),
      提示: '',
      重试,
    };
  }
  // The default error text already describes a lost connection, so nothing is replaced.
  if (是网络错误) return {};
  return {
    标签: 翻译固定文案('加载失败'),
    标题: 翻译固定文案('页面没能打开'),
    说明: 翻译固定文案('出了点问题，可以重试，或把报错详情发给我们。'),
    提示: '',
    重试,
  };
}

/** 应用启动时看到的第一屏，以及启动没有成功时的出路。 */
export class 启动页面 extends 组件基类 {
  private readonly 状态: 启动状态;
  private readonly 自定义文案: Partial<启动文案> | null;
  /**
   * Left undefined when offline entry is not possible, and then its button is not created.
   */
  private readonly 离线进入: (() => void) | undefined;
  private readonly 错误信息: 启动错误信息 | null;

  static {
    // A custom element's constructor throws if its class is not registered, so registration
    // happens while the class is being defined, before anyone can create one.
    组件基类.注册组件('vorbel-startup-screen', 启动页面);
  }

  constructor(
    状态: 启动状态 = 'loading',
    自定义文案: Partial<启动文案> | null = null,
    离线进入?: () => void,
    错误信息: 启动错误信息 | null = null,
  ) {
    super();
    this.状态 = 状态;
    this.自定义文案 = 自定义文案;
    this.离线进入 = 离线进入;
    this.错误信息 = 错误信息;
  }

  protected override 当加载时(): void {
    应用宿主样式(this.style, { boxSizing: 'border-box' });
    // Timed reloads run only when a service status is known; other errors wait for the user to
    // press the button.
    if (this.错误信息?.服务状态) this.隔时重试();
    const 加载中 = this.状态 === 'loading';
    // Later spreads win and null adds nothing. For a network error with a custom title, the title
    // is the caller's and the rest comes from the default error text. Error details passed along
    // with the loading state do not change the wording.
    const 文案: 启动文案 = {
      ...状态文案[this.状态](),
      ...(!加载中 && this.错误信息 ? 错误文案(this.错误信息) : {}),
      ...this.自定义文案,
    };
    this.shadow.append(
      创建元素('style', { textContent: 启动样式 }),
      创建元素('main', {
        className: 加载中 ? 'is-loading' : '',
        ariaLive: 'polite',
        children: [
          创建品牌字标('104px'),
          创建元素('div', {
            className: 'startup-mascot',
            children: 创建元素('img', {
              src: 素材地址('绒豆', 加载中 ? '启动' : this.错误信息 ? '惊讶' : '问候'),
              alt: '',
              draggable: false,
            }),
          }),
          创建元素('span', { className: 'startup-label', children: 文案.标签 }),
          创建元素('h1', { children: 文案.标题 }),
          创建元素('p', { children: 文案.说明 }),
          加载中
            ? 创建元素('div', {
                className: 'startup-dots',
                'aria-hidden': 'true',
                children: [0, 1, 2].map(() => 创建元素('span')),
              })
            : this.创建恢复区(文案),
        ],
      }),
    );
  }

  private 隔时重试(): void {
    const 计时 = setInterval(() => {
      // A hidden page skips its turn and is looked at again 30 seconds later, so a page in the
      // background does not keep reloading.
      if (document.visibilityState === 'visible') location.reload();
    }, 自动重试间隔);
    // Handed over as cleanup because a timer left running would reload the page after this screen
    // has gone.
    this.注册清理(() => clearInterval(计时));
  }

  private 创建恢复区({ 提示, 重试 }: 启动文案): HTMLElement {
    const { 离线进入, 错误信息 } = this;
    // Wraps an action so that the haptic tap comes first, before a reload can take the page away.
    const 按下 = (动作: () => void) => () => {
      轻触反馈();
      动作();
    };
    return 创建元素('div', {
      className: 'startup-recovery',
      children: [
        提示 && 创建元素('p', { className: 'startup-hint', children: 提示 }),
        创建元素('button', { type: 'button', onclick: 按下(() => location.reload()), children: 重试 }),
        离线进入 &&
          创建元素('button', {
            type: 'button',
            className: 'startup-offline',
            onclick: 按下(离线进入),
            children: 翻译固定文案('离线进入'),
          }),
        错误信息 && !错误信息.服务状态 && 创建报错详情(错误信息.详情文本),
      ],
    });
  }
}
