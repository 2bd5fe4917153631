/*
 * Builds the placeholder screen for a page that is not ready yet: a title, a preview card and,
 * when destinations are given, a list of buttons leading elsewhere. The caller passes everything
 * in one configuration object, which the constructor stores and the load hook later turns into
 * elements in the shadow root. Main-tab pages get a plain heading, while other pages get a header
 * whose button goes back through the page context. A tapped destination travels from its button
 * through a callback to the navigation methods on that same context.
 */
import { css, 创建元素, 组件基类 } from '../../../toolkit/base';
import { 创建图标 } from '../../../toolkit/icons';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建流程页头 } from '../kit/flow-page';
import { 页面基类 } from '../kit/page-base';
import { 轻触反馈 } from '../native/haptics';
import type { 页面上下文 } from '../navigation/page-context';
import { 是主栏页面, type 页面名 } from '../navigation/page-ids';

type 两种说法 = readonly [中文: string, 英文: string];
export type 去处 = { 页面: 页面名; 名称: 两种说法; 说明: 两种说法; 图: string };
/** `图` 是绒豆；`物件` 是摆在它旁边的东西。 */
type 预告内容 = { 说明: 两种说法; 图: string; 物件?: string | undefined };
export type 即将开放配置 = {
  上下文: 页面上下文;
  /** 主栏页面没有返回按钮。 */
  是主栏?: boolean;
  标题: 两种说法;
  预告: 预告内容;
  去处?: readonly 去处[];
};

/**
 * The spread passes Chinese first and English second, so each pair must keep that order.
 */
const 取 = (文案: 两种说法): string => 双语(...文案);

/**
 * The accessory is absolutely placed, so it takes no grid row of the card. Its top of 106px plus
 * its height of 88px ends at 194px, just under the main picture's foot at 22px of padding plus
 * 168px, or 190px. Its height beats the 168px rule because two classes outrank a class plus a tag.
 * The list's chevron points down, and the -90deg turn makes it point right.
 */
const 页面样式 = css`
  main {
    display: flex;
    flex-direction: column;
    gap: 16px;
    min-height: var(--主页面可用高度) !important;
  }
  main > * {
    flex-shrink: 0;
  }
  main > header {
    margin: calc(-30px - var(--安全区顶部)) -24px 8vh;
  }
  .大标题 {
    margin: 0 0 2px;
    font-size: var(--字号-大题);
    line-height: 1.25;
    letter-spacing: -0.01em;
  }
  .预告 {
    position: relative;
    display: grid;
    justify-items: center;
    gap: 10px;
    padding: 22px 24px 26px;
    border: 1px solid var(--柔和卡片边框);
    border-radius: 28px;
    background: radial-gradient(circle at 50% 30%, var(--柔光颜色) 0%, transparent 62%), var(--柔和卡片背景);
    box-shadow: var(--柔和卡片阴影);
    text-align: center;
  }
  .预告 img {
    width: auto;
    max-width: 82%;
    height: 168px;
    object-fit: contain;
    user-select: none;
  }
  .预告 .物件 {
    position: absolute;
    top: 106px;
    left: calc(50% + 36px);
    height: 88px;
  }
  .预告 span {
    padding: 4px 12px;
    border-radius: 999px;
    background: var(--首页解锁背景);
    color: var(--协议待办文字);
    font-size: var(--字号-小);
    font-weight: 600;
  }
  .预告 p {
    max-width: 27em;
    margin: 0;
    color: var(--文字颜色);
    font-size: var(--字号-舒展);
    line-height: 1.6;
    text-wrap: balance;
    word-break: keep-all;
    overflow-wrap: anywhere;
  }
  .去处 {
    display: grid;
    gap: 12px;
    margin: 0;
    padding: 0;
    list-style: none;
  }
  .去处 button {
    display: grid;
    grid-template-columns: 52px 1fr 20px;
    align-items: center;
    gap: 12px;
    width: 100%;
    min-height: 76px;
    padding: 10px 14px 10px 12px;
    border: 1px solid var(--首页卡片边框);
    border-radius: 22px;
    background: var(--首页卡片);
    color: var(--文字颜色);
    box-shadow: var(--浅阴影);
    text-align: left;
  }
  .去处 img {
    width: 52px;
    height: 52px;
    object-fit: contain;
  }
  .去处 b {
    display: block;
    font-size: var(--字号-舒展);
  }
  .去处 small {
    display: block;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    line-height: 1.45;
    text-wrap: balance;
  }
  .去处 svg {
    color: var(--次要文字颜色);
    transform: rotate(-90deg);
  }
`;

/** 还没有做好的页面：说清它会做什么，不摆假的内容。 */
export class 即将开放页 extends 页面基类 {
  private readonly 配置: 即将开放配置;

  static {
    // Registration runs while the class is being defined, because the browser refuses to construct
    // a custom element that has not been registered.
    组件基类.注册组件('vorbel-coming-soon', 即将开放页);
  }

  constructor(配置: 即将开放配置) {
    super();
    this.配置 = 配置;
  }

  protected override 当加载时(): void {
    const { 上下文, 是主栏 = false, 标题, 预告, 去处 } = this.配置;
    // 流程页整页滑进来，里面的内容就不再一块块出现。
    const 主列 = this.准备页面(是主栏);
    主列.append(
      创建元素('style', { textContent: 页面样式 }),
      是主栏
        ? 创建元素('h1', { className: '大标题', children: 取(标题) })
        : 创建流程页头(取(标题), 0, () => 上下文.返回(), true),
      创建预告(预告),
    );
    // A missing list and an empty one both stop here, so no empty ul is left in the column.
    if (去处?.length) 主列.append(创建去处列表(去处, (页面) => 前往(上下文, 页面)));
    this.shadow.append(主列);
  }
}

/**
 * Without 物件 the second child is undefined rather than an element. The pictures carry empty alt
 * text, so screen readers skip them and read the badge and the sentence.
 */
function 创建预告({ 说明, 图, 物件 }: 预告内容): HTMLElement {
  return 创建元素('section', {
    className: '预告',
    'data-enter': '4',
    children: [
      创建元素('img', { src: 图, alt: '', draggable: false }),
      物件 && 创建元素('img', { className: '物件', src: 物件, alt: '', draggable: false }),
      创建元素('span', { children: 取(['即将开放', 'Coming soon']) }),
      创建元素('p', { children: 取(说明) }),
    ],
  });
}

function 前往(上下文: 页面上下文, 页面: 页面名): void {
  if (是主栏页面(页面)) 上下文.切换主栏(页面);
  else 上下文.打开(页面);
}

/**
 * Knows nothing of navigation: it hands the tapped page name to 打开, which the load hook binds to
 * 前往 and its context.
 */
function 创建去处列表(去处们: readonly 去处[], 打开: (页面: 页面名) => void): HTMLElement {
  return 创建元素('ul', {
    className: '去处',
    children: 去处们.map(({ 页面, 名称, 说明, 图 }) =>
      创建元素('li', {
        'data-enter': '5',
        children: 创建元素('button', {
          type: 'button',
          onclick: () => {
            轻触反馈();
            打开(页面);
          },
          children: [
            创建元素('img', { src: 图, alt: '', draggable: false }),
            创建元素('span', {
              children: [创建元素('b', { children: 取(名称) }), 创建元素('small', { children: 取(说明) })],
            }),
            创建图标('chevron-down', 20),
          ],
        }),
      }),
    ),
  });
}
