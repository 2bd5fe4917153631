/*
 * Shows the consent page as a custom element and stores the answer. On loading, the element fills
 * its shadow root with text in the chosen language and two buttons. Agreeing locks both buttons,
 * on Android may first ask about ad measurement, then stores the flag and dispatches the
 * completion event; an error becomes a retry message in the status line. Declining stores nothing:
 * it shows a reassuring line and, on Android, asks the app to exit. The exported predicate reads
 * back the same stored flag.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块, 应用样式, 组件基类 } from '../../../toolkit/base';
import { 选择语言文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../kit/controls';
import { 创建页面通用样式 } from '../kit/page-style';
import { 创建品牌字标 } from '../kit/wordmark';
import { 广告归因控制器 } from '../native/attribution';
import { 退出应用 } from '../native/device';
import { 轻触反馈 } from '../native/haptics';
import { 获得平台 } from '../native/plugins';
import { 写入存储, 存储键, 读取存储 } from '../storage-keys';
import { 要统计广告效果, 询问广告效果统计 } from './ad-effect';
import { 创建协议链接 } from './agreement-link';

/**
 * The status line reserves 20px even when empty, so a one-line message appearing does not push the
 * buttons down. At heights of 700px or less that reserve is dropped to save room, and the layout
 * moves a little when a message arrives.
 */
const 同意页样式 = css`
  :host {
    min-height: var(--主页面可用高度);
    background: var(--隐私底色);
    color: var(--隐私标题);
  }
  main {
    display: flex;
    flex-direction: column;
    gap: 14px;
    width: 100%;
    max-width: 460px;
    min-height: var(--主页面可用高度);
    margin: 0 auto;
    padding: calc(20px + var(--安全区顶部)) 24px calc(16px + var(--安全区底部));
  }
  h1,
  p,
  ul {
    margin: 0;
    padding: 0;
  }
  h1 {
    font-size: var(--字号-大题);
    line-height: 1.3;
    font-weight: 800;
  }
  .bean {
    position: relative;
    flex: 1 1 84px;
    min-height: 72px;
  }
  .bean img {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    max-height: 200px;
    margin: auto;
    object-fit: contain;
  }
  .lead {
    color: var(--隐私正文);
    font-size: var(--字号-舒展);
    line-height: 1.65;
  }
  ul {
    display: grid;
    gap: 10px;
    list-style: none;
    color: var(--隐私正文);
    font-size: var(--字号-正文);
    line-height: 1.55;
  }
  li {
    position: relative;
    padding-left: 18px;
  }
  li::before {
    content: "";
    position: absolute;
    top: 0.5em;
    left: 2px;
    width: 7px;
    height: 7px;
    border-radius: 50%;
    background: var(--进度环起色);
  }
  .links {
    display: grid;
    overflow: hidden;
    border-radius: 20px;
    background: var(--隐私卡片);
    box-shadow: var(--柔和卡片阴影);
  }
  .agreement-link + .agreement-link {
    border-top: 1px solid var(--边框颜色);
  }
  .line {
    min-height: 20px;
    color: var(--隐私提示);
    font-size: var(--字号-说明);
    line-height: 20px;
    text-align: center;
  }
  footer {
    display: grid;
    gap: 8px;
  }
  footer .second {
    min-height: 44px;
    background: transparent;
    color: var(--隐私次按钮文字);
    font-size: var(--字号-正文);
    font-weight: 600;
  }
  @media (max-height: 700px) {
    main {
      gap: 10px;
    }
    h1 {
      font-size: 22px;
    }
    .lead,
    ul {
      font-size: var(--字号-说明);
    }
    ul {
      gap: 4px;
    }
    .bean {
      flex-basis: 60px;
      min-height: 60px;
    }
    footer {
      gap: 2px;
    }
    .line:empty {
      min-height: 0;
    }
    .line:not(:empty) {
      margin-bottom: 6px;
    }
  }
  /* 字比画要紧：两个按钮都得看得见。 */
  @media (max-height: 600px) {
    .bean {
      display: none;
    }
  }
  @media (prefers-reduced-motion: no-preference) {
    main {
      animation: vorbel-page-in 320ms ease-out;
    }
  }
`;

/**
 * Kept as a function so that the language is picked at each call; loading and declining both call
 * it. 安慰 quotes the label in 同意 word for word, so the two have to change together in both
 * languages.
 */
const 获得文字 = () =>
  选择语言文案(
    () => ({
      标题: '先和你约定一下',
      开头: '要照顾好你的皮肤和每一天，我得记住一些关于你的事。',
      要点: [
        '你写下的档案、照片和记录，用来提供你看到的功能。',
        '为了改进回答，授权人员可能查看聊天，这可以随时关闭。',
        '交给 AI 处理之前，会再单独问你一次。',
        '随时可以查看、更正，或者连账号一起删掉。',
      ],
      同意: '同意并继续',
      不同意: '暂不同意',
      安慰: '没关系，想好了再点“同意并继续”。',
    }),
    () => ({
      标题: 'First, a promise',
      开头: 'To look after your skin and your days, I need to remember a few things about you.',
      要点: [
        'Your profile, photos and notes are used for the features you see.',
        'Authorized team members may read chats to improve the answers. You can turn that off.',
        'We ask before anything goes to an AI.',
        'View, correct or delete it at any time.',
      ],
      同意: 'Agree and continue',
      不同意: 'Not now',
      安慰: 'No rush. Tap “Agree and continue” when you are ready.',
    }),
  );

/**
 * Only the exact string 'true' counts as consent; a missing key or any other value reads as not
 * agreed.
 */
export const 已同意隐私条款 = (): boolean => 读取存储(存储键.隐私同意) === 'true';

/** 这台设备第一次打开应用时的一页。事件：`完成`（已经记下同意）。 */
export class 隐私同意页 extends 组件基类 {
  /**
   * The reassuring text and the save error share this line, each replacing the other. The status
   * role lets screen readers announce a change without moving focus.
   */
  private readonly 说明 = 创建元素('p', { className: 'line', role: 'status' });
  /**
   * Both buttons are built with empty labels; 当加载时 fills them in once the language is chosen.
   */
  private readonly 同意按钮 = 创建按钮('', { 大小: '大', onclick: () => void this.同意() });
  private readonly 不同意按钮 = 创建按钮('', {
    大小: '大',
    className: 'second',
    onclick: () => void this.暂不同意(),
  });
  /**
   * Stays true from the tap until 同意 has finished, including the time spent waiting for the ad
   * question.
   */
  private 正在同意 = false;

  static {
    组件基类.注册组件('vorbel-privacy-consent', 隐私同意页);
  }

  protected override 当加载时(): void {
    const 文字 = 获得文字();
    应用样式(this, { display: 'block' });
    this.同意按钮.textContent = 文字.同意;
    this.不同意按钮.textContent = 文字.不同意;
    this.shadow.append(
      创建页面通用样式(),
      创建元素('style', { textContent: 同意页样式 }),
      创建元素('main', {
        children: [
          创建品牌字标('96px'),
          块('bean', 创建元素('img', { src: 素材地址('姿势', '合十'), alt: '', draggable: false })),
          创建元素('h1', { children: 文字.标题 }),
          创建元素('p', { className: 'lead', children: 文字.开头 }),
          创建元素('ul', { children: 文字.要点.map((要点) => 创建元素('li', { children: 要点 })) }),
          块('links', 创建协议链接('用户协议'), 创建协议链接('隐私政策')),
          创建元素('footer', { children: [this.说明, this.同意按钮, this.不同意按钮] }),
        ],
      }),
    );
  }

  private async 同意(): Promise<void> {
    // Drops a repeated call while the first is still waiting, so the ad question is not opened
    // twice.
    if (this.正在同意) return;
    this.设置忙碌(true);
    轻触反馈();
    try {
      // The ad answer is awaited and recorded before consent is written. If either step throws,
      // consent stays unwritten and the person can tap again.
      if (获得平台() === 'android' && 要统计广告效果()) {
        广告归因控制器.记下广告效果回答(await 询问广告效果统计(this.shadow));
      }
      // Written before the event goes out, so a listener that checks 已同意隐私条款 finds the flag
      // already there.
      写入存储(存储键.隐私同意, 'true');
      this.派发事件('完成', null);
    } catch (错误) {
      this.报告错误(错误);
      this.说明.textContent = 双语('没有记下来，请再点一次。', 'That was not saved. Please tap again.');
    } finally {
      // Runs on success as well as on failure: the retry message is of no use unless the buttons
      // work again.
      this.设置忙碌(false);
    }
  }

  /** 只有安卓能自己退出；别处就留在这一页。 */
  private async 暂不同意(): Promise<void> {
    轻触反馈();
    // Set before trying to exit, so the text is already in place if the app stays open.
    this.说明.textContent = 获得文字().安慰;
    // A rejected exit is swallowed, which leaves the page as it is with the reassuring text
    // showing.
    if (获得平台() === 'android') await 退出应用().catch(() => undefined);
  }

  /**
   * Changes the flag and both buttons together, so declining is also blocked while agreement is
   * being saved.
   */
  private 设置忙碌(忙: boolean): void {
    this.正在同意 = 忙;
    this.同意按钮.disabled = 忙;
    this.不同意按钮.disabled = 忙;
  }
}
