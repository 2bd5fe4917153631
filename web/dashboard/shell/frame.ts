/*
 * Builds the dashboard's fixed frame: a sidebar of groups beside a scrolling column with header,
 * time-zone warning, tab bar and the body elements it is given. It keeps no navigation state of
 * its own. Clicks go out through the two callbacks, and the owner answers by calling 更新导航, then
 * 接住焦点, to redraw the marks and restore focus. The header texts are public elements that the owner
 * writes to directly.
 */
import { 素材地址 } from '../../toolkit/assets';
import { css, 创建元素 } from '../../toolkit/base';
import { 画线条 } from '../../toolkit/icons';
import { 滚动容器 } from '../../toolkit/scroll-container';
import { 块, 字, 换内容, 接住焦点, 粗体 } from '../kit/controls';
import { 北京时区 } from '../kit/formats';
import { 取文字, 后台文案, 翻译固定文案 } from '../texts';
import { 后台导航表, type 导航标签, type 组键 } from './navigation';

/**
 * `minmax(0, 1fr)` lets a track become smaller than its content, so a wide table cannot stretch
 * the column and a long page scrolls inside the right side instead of growing the shell beyond
 * 100dvh. The tab buttons' -1px margin lays their 2px indicator over the bar's bottom line. Up to
 * 760px wide, the sidebar turns into a top row.
 */
export const 外壳样式 = css`
  :host {
    display: block;
    height: 100dvh;
    background: var(--背景颜色);
    color: var(--文字颜色);
    font-size: 13px;
    font-variant-numeric: tabular-nums;
    line-height: 1.5;
  }
  .shell {
    display: grid;
    grid-template-columns: 188px minmax(0, 1fr);
    grid-template-rows: minmax(0, 1fr);
    height: 100%;
  }
  .sidebar {
    display: flex;
    flex-direction: column;
    gap: var(--间距-4);
    padding: var(--间距-4) var(--间距-3);
    overflow-y: auto;
    border-right: 1px solid var(--边框颜色);
    background: var(--主要背景颜色);
  }
  .brand {
    display: flex;
    align-items: center;
    gap: 6px;
    font-size: 16px;
    line-height: 1.25;
  }
  .brand .ds-sub {
    font-size: 9.5px;
    letter-spacing: 0.04em;
    white-space: nowrap;
  }
  .brand img {
    object-fit: contain;
  }
  .groups {
    display: grid;
    gap: 2px;
  }
  .groups button {
    display: flex;
    align-items: center;
    gap: 10px;
    padding: 8px var(--间距-3);
    border: 0;
    border-radius: 10px;
    background: none;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    white-space: nowrap;
  }
  .groups button:hover {
    background: var(--悬浮背景颜色);
  }
  .groups button[aria-current="page"] {
    background: var(--选中背景颜色);
    color: var(--tab-激活文字);
    font-weight: 600;
  }
  .sidebar-note {
    margin-top: auto;
    padding: 0 var(--间距-2);
  }
  .main {
    position: relative;
    max-width: 1680px;
    margin: 0 auto;
    padding: var(--间距-4) var(--间距-5) var(--间距-6);
  }
  .page-head {
    display: flex;
    flex-wrap: wrap;
    align-items: flex-start;
    gap: var(--间距-2);
    overflow-wrap: anywhere;
  }
  .page-head > :first-child {
    flex: 1 1 300px;
  }
  h1 {
    font-size: 22px;
    line-height: var(--行高-紧凑);
  }
  .tabs {
    display: flex;
    flex-wrap: wrap;
    gap: 0 20px;
    border-bottom: 1px solid var(--边框颜色);
  }
  .tabs button {
    margin-bottom: -1px;
    padding: 6px 0 8px;
    border: 0;
    border-bottom: 2px solid transparent;
    background: none;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .tabs button[aria-current="page"] {
    border-color: var(--tab-指示条);
    color: var(--tab-激活文字);
    font-weight: 600;
  }
  .session-failed {
    display: grid;
    place-content: center;
    justify-items: center;
    gap: var(--间距-4);
    height: 100%;
    padding: var(--间距-5);
    color: var(--警告前景);
    font-size: 15px;
  }
  @media (max-width: 760px) {
    .shell {
      grid-template-columns: minmax(0, 1fr);
      grid-template-rows: auto minmax(0, 1fr);
    }
    .sidebar {
      padding: calc(6px + var(--安全区顶部)) var(--间距-1) 6px;
      border-right: 0;
      border-bottom: 1px solid var(--边框颜色);
    }
    .brand,
    .sidebar-note {
      display: none;
    }
    .groups {
      display: flex;
      justify-content: space-between;
      gap: 0;
    }
    .groups button {
      flex: 1 1 auto;
      flex-direction: column;
      gap: 0;
      padding: 5px 2px;
      font-size: 11px;
    }
    .main {
      padding: var(--间距-3);
    }
  }
`;

/**
 * Typed by 组键, so a group added to 后台导航表 without an icon does not compile.
 */
const 分组图标: Record<组键, string> = {
  overview: 'M4 4h6v9H4zM14 4h6v4h-6zM14 12h6v8h-6zM4 17h6v3H4z',
  users: 'M12 4a4 4 0 1 0 0 8 4 4 0 0 0 0-8M5 20c0-3 3-5 7-5s7 2 7 5',
  growth: 'M3 17l6-6 4 4 8-8M15 7h6v6',
  usage: 'M5 20v-8M12 20V4M19 20V9',
  ai: 'M6 5h12a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2h-7l-4 3v-3H6a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2M9 11h.01M15 11h.01',
  ops: 'M6 16v-5a6 6 0 0 1 12 0v5l2 2H4zM10 21h4',
  system: 'M4 7h9M17 7h3M4 17h3M11 17h9M15 5v4M9 15v4',
};

export type 后台外壳依赖 = {
  选择分组: (键: 组键) => unknown;
  选择标签: (键: string) => unknown;
  头部操作: HTMLElement[];
  主体: HTMLElement[];
};

export class 后台外壳 {
  readonly 面包屑 = 块('ds-hint');
  readonly 标题 = 创建元素('h1');
  readonly 副标题 = 创建元素('p', { className: 'ds-muted' });
  readonly 时区提示 = 创建元素('p', { className: 'ds-warning', hidden: true });
  readonly 标签栏 = 创建元素('nav', { className: 'tabs', hidden: true });
  /**
   * Built once and kept by key, so 更新导航 can change `aria-current` without recreating them. A Map
   * keeps insertion order, so the sidebar follows 后台导航表.
   */
  readonly 分组按钮 = new Map<组键, HTMLButtonElement>();
  readonly 根元素: HTMLElement;
  private readonly 滚动区 = new 滚动容器();
  private readonly 选择标签: 后台外壳依赖['选择标签'];

  constructor({ 选择分组, 选择标签, 头部操作, 主体 }: 后台外壳依赖) {
    // Kept because tab buttons are recreated on each navigation, whereas group buttons capture
    // their callback here once.
    this.选择标签 = 选择标签;
    for (const { 键, 名称 } of 后台导航表) {
      const children = [画线条([分组图标[键]], 18), 取文字(名称)];
      this.分组按钮.set(键, 创建元素('button', { children, onclick: () => void 选择分组(键) }));
    }
    const 侧栏 = [
      块(
        'brand',
        创建元素('img', { src: 素材地址('绒豆', '微笑'), alt: '', width: 40, height: 40 }),
        块('', 粗体(翻译固定文案('绒豆协议')), 字('ds-sub', 'VORBEL · DASHBOARD')),
      ),
      创建元素('nav', {
        className: 'groups',
        'aria-label': 翻译固定文案('后台导航'),
        children: [...this.分组按钮.values()],
      }),
      块(
        'sidebar-note',
        字('ds-sub', 翻译固定文案('从每一次记录，看见变化。')),
        字('ds-sub', 翻译固定文案('业务日期：北京时间')),
      ),
    ];
    const 页头 = 创建元素('header', {
      className: 'page-head',
      children: [块('', this.面包屑, this.标题, this.副标题), 块('ds-row', 头部操作)],
    });
    this.滚动区.append(
      创建元素('main', { className: 'main ds-stack', children: [页头, this.时区提示, this.标签栏, 主体] }),
    );
    this.根元素 = 块('shell', 创建元素('aside', { className: 'sidebar', children: 侧栏 }), this.滚动区);
  }

  /**
   * Warns when the open user's zone differs from 北京时区. With no user open 时区 is undefined and the
   * notice stays hidden; its text is still rewritten, with an empty zone.
   */
  设置时区提示(时区: string | undefined): void {
    this.时区提示.hidden = !时区 || 时区 === 北京时区;
    this.时区提示.textContent = 后台文案('用户时区提示', 时区 ?? '');
  }

  /**
   * 当前标签 is an empty string when the group has no tabs; the tab bar is then emptied and hidden.
   */
  更新导航(当前组: 组键, 标签们: readonly 导航标签[], 当前标签: string, 时区: string | undefined): void {
    this.设置时区提示(时区);
    for (const [键, 按钮] of this.分组按钮) 按钮.setAttribute('aria-current', 键 === 当前组 ? 'page' : 'false');
    this.标签栏.hidden = 标签们.length === 0;
    const 一个 = ({ 键, 名称 }: 导航标签) =>
      创建元素('button', {
        'aria-current': 键 === 当前标签 ? 'page' : 'false',
        children: 取文字(名称),
        onclick: () => void this.选择标签(键),
      });
    // Replacing the buttons takes the one just clicked out of the document and focus goes with it,
    // which 接住焦点 makes up for.
    换内容(this.标签栏, 标签们.map(一个));
    // A new page would otherwise open at the old page's scroll position.
    this.滚动区.获得滚动元素().scrollTop = 0;
  }

  /**
   * Tabs are listed before groups, so the most specific mark wins. In Growth with User sources
   * open, both `source` and `growth` carry `page` and the tab gets focus; on Overview there are no
   * tabs, so the group button does.
   */
  接住焦点(): void {
    const 当前的 = [...this.标签栏.querySelectorAll('button'), ...this.分组按钮.values()].find(
      (按钮) => 按钮.getAttribute('aria-current') === 'page',
    );
    接住焦点(当前的);
  }
}
