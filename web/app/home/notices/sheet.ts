/*
 * Shows the notice list as a full-screen layer, loads it page by page, and opens a single notice
 * in a second layer on top. Both layers come from the same builder, which hands back a body to
 * fill and a way to ask whether the screen is still attached; the list and detail loads ask this
 * before drawing. The detail layer reports back through a callback, and the list then updates the
 * card, the unread number and the page position. The unread number lives on the 铃铛 object the
 * caller passed in, so changes made here are visible outside.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 创建卡片失败状态 } from '../../../toolkit/card-state';
import { type 应用公告列表项, 选择公告文案 } from '../../../toolkit/contracts/announcement';
import { 公告列表契约, 公告已读契约, 公告详情契约 } from '../../../toolkit/contracts/api/notices';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得, 安静调用 } from '../../../toolkit/request/call';
import { 填入文案, 格式化日期 } from '../../../toolkit/texts';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮, 创建胶囊, 创建顶栏 } from '../../shell/kit/controls';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 轻触再 } from '../../shell/native/haptics';
import { 新手任务开启 } from '../starter-tasks';
import { 翻译项目词条 } from '../texts';
import { 读取未读公告数 } from './unread';

const 每页 = 20;

const 公告样式 = css`
  .notice-screen {
    position: fixed;
    inset: 0;
    overflow-y: auto;
    overscroll-behavior: contain;
    background: var(--背景颜色);
    color: var(--文字颜色);
  }
  .notice-screen > div {
    max-width: 480px;
    margin: 0 auto;
  }
  .notice-head {
    position: sticky;
    top: 0;
    z-index: var(--层级-吸顶);
    padding: calc(8px + var(--安全区顶部)) 12px 8px;
    background: var(--背景颜色);
  }
  .notice-head .kit-chip {
    margin-right: 8px;
    white-space: nowrap;
  }
  .notice-body {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 10px;
    padding: 8px 20px calc(28px + var(--安全区底部));
  }
  .notice-item {
    display: grid;
    grid-template-columns: minmax(0, 1fr) auto;
    gap: 4px 12px;
    align-items: baseline;
    color: inherit;
    text-align: left;
  }
  .notice-item b {
    font-size: var(--字号-舒展);
    font-weight: 600;
  }
  .notice-item[data-unread] b {
    font-weight: 800;
  }
  .notice-item[data-unread] b::before {
    content: "";
    display: inline-block;
    width: 8px;
    height: 8px;
    margin: 0 8px 1px 0;
    border-radius: 50%;
    background: var(--错误颜色);
  }
  .notice-item span {
    display: -webkit-box;
    grid-column: 1 / -1;
    overflow: hidden;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    -webkit-box-orient: vertical;
    -webkit-line-clamp: 2;
  }
  .notice-screen time {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .notice-text h2 {
    margin: 8px 0 4px;
    font-size: var(--字号-页题);
    line-height: 1.35;
  }
  .notice-text p {
    margin: 18px 0 0;
    font-size: var(--字号-舒展);
    line-height: 1.75;
    white-space: pre-wrap;
  }
  .notice-text p:last-child {
    color: var(--次要文字颜色);
    text-align: right;
  }
  .notice-quiet {
    display: grid;
    justify-items: center;
    gap: 6px;
    padding-top: 18dvh;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-align: center;
  }
  .notice-quiet b {
    color: var(--文字颜色);
    font-size: var(--字号-强调);
  }
`;

const 选 = (中文: string, 英文: string) => 选择公告文案(中文, 英文, 获得当前语言() !== 'zh-CN');

/**
 * The year is left out when it equals the current year on the device clock, so a notice from last
 * December shows its year in January. The detail page forces it with 写全.
 */
function 创建日期(时间: string, 写全 = false): HTMLElement {
  const 日期 = new Date(时间);
  const 带年 = 写全 || 日期.getFullYear() !== new Date().getFullYear();
  const 文字 = 格式化日期(日期, { ...(带年 && { year: 'numeric' }), month: 'short', day: 'numeric' });
  return 创建元素('time', { dateTime: 时间, children: 文字 });
}

const 创建等待 = (文字: string) =>
  创建元素('div', {
    className: 'kit-loading notice-quiet',
    role: 'status',
    children: [创建元素('span', { className: 'kit-spinner' }), 文字],
  });

const 创建空白 = (标题: string, 说明?: string) =>
  创建元素('div', {
    className: 'notice-quiet',
    role: 'status',
    children: [
      创建元素('img', { src: 素材地址('绒豆', '坐着'), alt: '', height: 112 }),
      创建元素('b', { children: 标题 }),
      说明,
    ],
  });

function 打开一屏(根: ShadowRoot, 标题: string, 返回名称: string, 右侧?: HTMLElement) {
  const 正文 = 创建元素('div', { className: 'notice-body' });
  const 屏: HTMLElement = 创建元素('section', {
    className: 'notice-screen',
    ariaLabel: 标题,
    children: [
      创建页面通用样式(),
      创建元素('style', { textContent: 公告样式 }),
      块('notice-head', 创建顶栏({ 标题, 返回: () => 关闭交互层(屏), 返回名称, 右侧 })),
      正文,
    ],
  });
  打开交互层(根, 屏, 屏, 'detail');
  return { 还开着: () => 屏.isConnected, 正文, 显示: (内容: HTMLElement) => 正文.replaceChildren(内容) };
}

/** 正文到了眼前才算读过。 */
function 打开详情(根: ShadowRoot, { id, readAt }: 应用公告列表项, 有了结果: (结果: '读过' | '没了') => void): void {
  const 屏 = 打开一屏(根, 翻译项目词条('公告详情标题'), 翻译项目词条('公告详情返回'));
  const 载入 = async (): Promise<void> => {
    屏.显示(创建等待(翻译项目词条('公告正在加载详情')));
    const 响应 = await 安静调用(公告详情契约, { id });
    // The reader may have gone back while the request ran; then nothing is drawn and no read mark
    // is sent.
    if (!屏.还开着()) return;
    if (响应.status === 'fail' && 响应.data === '公告不存在') {
      屏.显示(创建空白(翻译项目词条('公告已不存在')));
      return 有了结果('没了');
    }
    if (响应.status !== 'success') return 屏.显示(创建卡片失败状态(undefined, 载入));
    const { titleZh, titleEn, bodyZh, bodyEn, publishedAt } = 响应.data;
    const children: 子内容 = [
      创建元素('h2', { children: 选(titleZh, titleEn) }),
      创建日期(publishedAt, true),
      创建元素('p', { children: 选(bodyZh, bodyEn) }),
      创建元素('p', { children: 翻译项目词条('公告落款') }),
    ];
    屏.显示(创建元素('article', { className: 'notice-text', children }));
    // readAt is the value from when the detail was opened, so an already read notice sends
    // nothing. The text is shown first, and if marking fails the card in the list stays unread.
    if (readAt === null && (await 安静调用(公告已读契约, { id })).status === 'success') 有了结果('读过');
  };
  void 载入();
}

export function 打开公告页(根: ShadowRoot, 用户id: string, 铃铛: { 未读: number }): void {
  if (根.querySelector('.notice-screen')) return;
  const 未读胶囊 = 创建胶囊('');
  const 标题 = 翻译项目词条(新手任务开启(用户id) ? '消息页标题' : '公告页标题');
  const 屏 = 打开一屏(根, 标题, 翻译项目词条('公告返回'), 未读胶囊);
  const 见过的 = new Set<string>();
  let 已载页数 = 0;

  const 设置未读 = (数: number) => {
    铃铛.未读 = Math.max(0, 数);
    未读胶囊.style.display = 铃铛.未读 > 0 ? '' : 'none';
    未读胶囊.textContent = 填入文案(翻译项目词条('公告顶栏未读'), { n: 铃铛.未读 });
  };

  const 创建一条 = (项: 应用公告列表项): HTMLElement => {
    const 题 = 选(项.titleZh, 项.titleEn);
    const 标上 = () => {
      卡.toggleAttribute('data-unread', 项.readAt === null);
      卡.ariaLabel = `${题}, ${翻译项目词条(项.readAt === null ? '公告状态未读' : '公告状态已读')}`;
    };
    const 有了结果 = (结果: '读过' | '没了') => {
      // The test on readAt must come before it is filled in: the first result lowers the count,
      // and a repeated result for the same item finds it set and leaves the count alone.
      if (项.readAt === null) 设置未读(铃铛.未读 - 1);
      项.readAt ??= new Date().toISOString();
      标上();
      // 少了一条，后面的都往前挪了：退回一页再翻，见过的不会重复。
      if (结果 === '没了') {
        卡.remove();
        // With two pages loaded and one card gone, the item that was 41st is now 40th, so asking
        // for page 3 would skip it. Going back to 1 fetches page 2 again, where it now sits.
        已载页数 = Math.max(0, 已载页数 - 1);
      }
    };
    const 卡: HTMLElement = 创建元素('button', {
      className: 'kit-card notice-item',
      onclick: 轻触再(() => 打开详情(根, 项, 有了结果)),
      children: [
        创建元素('b', { children: 题 }),
        创建日期(项.publishedAt),
        创建元素('span', { children: 选(项.summaryZh, 项.summaryEn) }),
      ],
    });
    标上();
    return 卡;
  };

  const 更多: HTMLButtonElement = 创建按钮(翻译项目词条('公告加载更多'), {
    种类: '次要',
    // Focus moves to the first new card, since the button ends up below the new cards or is
    // removed after the last page.
    onclick: () =>
      以忙碌状态执行(
        更多,
        翻译项目词条('公告正在加载'),
        async () => (await 载入一页())[0]?.focus(),
        (错误) => {
          void 获得网页日志().warn('公告列表加载失败', 错误);
          更多.after(翻页失败);
        },
      ),
  });
  // Retry goes through the button's own click, so it gets the same busy state and error handling.
  const 翻页失败 = 创建卡片失败状态(undefined, async () => 更多.click());

  async function 载入一页(): Promise<HTMLElement[]> {
    翻页失败.remove();
    // If this call rejects, the page counter below has not moved yet, so a retry asks for the same
    // page.
    const { items, total } = await 安静取得(公告列表契约, { page: 已载页数 + 1, size: 每页 });
    if (!屏.还开着()) return [];
    已载页数 += 1;
    // Set.add returns the set, which is truthy, so the filter records an id in the same step that
    // lets it through.
    const 新的 = items.filter(({ id }) => !见过的.has(id) && 见过的.add(id)).map(创建一条);
    屏.正文.querySelector('.notice-quiet')?.remove();
    // Appending the existing button moves it below the new cards.
    屏.正文.append(...新的, 更多);
    // With a total of 45, two pages cover 40 and the button stays; the third covers 60 and it
    // goes.
    if (已载页数 * 每页 >= total) 更多.remove();
    if (见过的.size === 0) 屏.显示(创建空白(翻译项目词条('公告空标题'), 翻译项目词条('公告空说明')));
    return 新的;
  }

  async function 首次载入(): Promise<void> {
    屏.显示(创建等待(翻译项目词条('公告正在加载')));
    try {
      await 载入一页();
    } catch (错误) {
      void 获得网页日志().warn('公告列表加载失败', 错误);
      return 屏.显示(创建卡片失败状态(undefined, 首次载入));
    }
    // Kept to notice a change during the request: if the bell went from 3 to 2 meanwhile, an
    // answer of 3 is dropped.
    const 原来 = 铃铛.未读;
    const 未读 = await 读取未读公告数();
    // 问的工夫又读了一条：这个回答已经旧了。
    if (未读 !== null && 铃铛.未读 === 原来) 设置未读(未读);
  }

  设置未读(铃铛.未读);
  void 首次载入();
}
