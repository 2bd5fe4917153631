/*
 * Builds the small interface pieces a guide page is put together from: headings, expandable
 * entries, folds, pills, picture tiles and term buttons that open an explanation. The functions
 * return ready DOM elements and leave placing them to the caller. Open and closed states live in
 * the elements through hidden, aria-expanded and a class, which the style sheet reads. Folds also
 * keep their open keys in a state object handed in by the caller, so that state can outlast the
 * elements.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import type { 术语条目 } from '../../../toolkit/contracts/guide-document';
import { 创建图标按钮 } from '../../shell/kit/controls';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import { 翻译固定文案 } from '../texts';
import { 图片, 块, 打开说明书弹层, 段, 点了, 粗 } from './blocks';
import { 创建说话人头像 } from './effects';
import { 创建术语切分器 } from './glossary';

/**
 * Many selectors here, such as .guide-item and .guide-fold, also stand in the sheet of style.ts
 * with the same declarations. Where both are on the page, the later of two equally specific rules
 * wins, so changes to one must be carried over to the other. Pills and status labels derive their
 * background, and the status its dot, from currentColor, so setting the text colour recolours the
 * whole label.
 */
export const 零件样式 = css`
  .guide-open .guide-clamp {
    -webkit-line-clamp: unset;
  }
  .guide-chapter {
    position: relative;
    display: flex;
    align-items: center;
    gap: 10px;
  }
  .guide-chapter > i {
    color: var(--主色调);
    font-size: 34px;
    font-weight: 800;
    line-height: 1;
    opacity: 0.75;
  }
  .guide-chapter h2 {
    font-size: 20px;
    line-height: 1.25;
  }
  .guide-peek {
    position: absolute;
    right: 0;
    bottom: -12px;
    width: 68px;
    height: 40px;
    overflow: hidden;
  }
  .guide-chapter > img:not(:last-child) {
    margin: -8px 4px 22px;
    width: 48px;
    height: 48px;
  }
  .guide-peek img {
    margin-top: -18px;
  }
  .guide-item {
    display: flex;
    align-items: flex-start;
    gap: 10px;
  }
  .guide-item .guide-chevron {
    flex: none;
    margin: -6px -12px -6px -10px;
    color: var(--次要文字颜色);
  }
  .guide [aria-expanded="true"] > svg:last-child {
    rotate: 180deg;
  }
  .guide-details {
    display: grid;
    gap: 4px;
    padding-top: 6px;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .guide-picture {
    display: grid;
    flex: none;
    place-items: center;
    overflow: hidden;
    border-radius: 18px;
  }
  .guide-tint {
    background: var(--柔和卡片背景);
  }
  .guide-term {
    padding: 0;
    border: 0;
    border-bottom: 1.5px dashed var(--术语下划线);
    background: none;
    color: inherit;
    font: inherit;
    line-height: 1.3;
    white-space: nowrap;
    cursor: pointer;
  }
  .guide-strip {
    display: flex;
    align-items: center;
    gap: 8px;
    padding: 10px 12px;
    border-radius: 14px;
    background: var(--次要背景颜色);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .guide-purple {
    background: var(--协议待办背景);
    color: var(--协议待办文字);
  }
  .guide-pill,
  .guide-status {
    display: inline-flex;
    flex: none;
    align-items: center;
    justify-self: start;
    gap: 4px;
    padding: 3px 10px;
    border: 0;
    border-radius: 99px;
    background: color-mix(in srgb, currentColor 7%, var(--卡片背景颜色));
    color: inherit;
    font: inherit;
    font-size: var(--字号-小);
    font-weight: 700;
    white-space: nowrap;
  }
  .guide-pill {
    min-height: 36px;
    padding-inline: 12px;
    font-size: var(--字号-说明);
    cursor: pointer;
  }
  .guide-status::before {
    content: "";
    width: 6px;
    height: 6px;
    border-radius: 50%;
    background: currentColor;
  }
  .guide-pill:disabled {
    opacity: 0.5;
  }
  .guide-fold {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .guide-fold > button {
    display: flex;
    align-items: center;
    gap: 10px;
    width: 100%;
    min-height: 54px;
    padding: 0 2px;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    font-size: var(--字号-舒展);
    text-align: start;
    cursor: pointer;
  }
  .guide-fold > button > :last-child {
    margin-left: auto;
    color: var(--次要文字颜色);
  }
  .guide-fold > div {
    gap: 8px;
    padding-bottom: 14px;
  }
  .guide-disc {
    display: grid;
    flex: none;
    place-items: center;
    width: 34px;
    height: 34px;
    border-radius: 50%;
    background: color-mix(in srgb, currentColor 16%, transparent);
    color: var(--主色调);
  }
  .guide-big {
    width: 52px;
    height: 52px;
  }
`;

export type 标注 = (文字: string) => 子内容;
export type 术语标注器 = (分区: string) => 标注;

/**
 * The splitter is created once and shared by all sections of this annotator. Calling the result
 * with a section gives a function that turns text into plain strings mixed with term buttons. A
 * missing term list is treated as an empty one.
 */
export function 创建术语标注器(术语们: readonly 术语条目[] | undefined, 宿主: HTMLElement): 术语标注器 {
  const 切 = 创建术语切分器(术语们 ?? []);
  // The explanation sheet is built on click, not with the button. The second tile appears just
  // when the term has a relation to tell.
  const 标出 = ({ term, explanation, relation }: 术语条目) =>
    创建元素('button', {
      className: 'guide-term',
      ariaLabel: 翻译固定文案('术语解释前缀') + term,
      children: term,
      onclick: 点了(() =>
        打开说明书弹层(宿主, term, [
          段(explanation),
          relation &&
            块(
              'guide-tile guide-row',
              创建说话人头像({ 身份: 'mirvo', 名: '' }, 36),
              段(翻译固定文案('术语关系前缀') + relation, 'guide-grow guide-muted'),
            ),
        ]),
      ),
    });
  return (分区) => (文字) => 切(分区, 文字).map((片段) => (typeof 片段 === 'string' ? 片段 : 标出(片段)));
}

type 可展开条目 = {
  标题: string;
  标题色?: string;
  标题术语?: 标注 | undefined;
  说明: string;
  行数?: number;
  全文?: string;
  详情?: readonly string[];
  术语?: 标注;
  左?: Node;
  开着?: boolean;
  展开时?: (() => void) | undefined;
  收起时?: () => void;
};

/**
 * Makes an entry whose short text is clamped and can be opened for the rest. 全文 replaces the short
 * text when open, while 详情 is added below it. Without a term annotator the text passes through
 * unchanged.
 */
export function 创建可展开条目(条目: 可展开条目): HTMLElement {
  const { 标题, 说明, 全文, 详情 = [], 行数 = 7, 术语 = (文字) => 文字, 标题术语 = (文字) => 文字 } = 条目;
  // The limits keep a toggle off entries with hardly more to show. With a title of 6 characters, a
  // full text of 10 doesn't make the entry expandable by itself, but one of 11 does.
  const 可展开 = 说明.length > 30 || (全文?.length ?? 0) > 标题.length + 4 || 详情.length > 0;
  const 题 = 创建元素('h3', { style: { color: 条目.标题色 }, children: 标题术语(标题) });
  const 短的 = 说明 ? 段(术语(说明), 'guide-clamp') : null;
  // Feeds the line clamp in the style sheet, which would otherwise fall back to 3 lines.
  短的?.style.setProperty('--行数', String(行数));
  const 其余 = 块(
    'guide-details',
    全文 && 段(术语(全文)),
    详情.map((行) => 段(术语(行))),
  );
  const 开关 = 可展开 ? 创建图标按钮('chevron-down', 标题, { className: 'guide-chevron' }) : null;
  const 根 = 块('guide-item', 条目.左, 块('guide-grow', 题, 短的, 其余), 开关);
  // Sets all signs of the open state together, so they can't drift apart. The short text is hidden
  // just when a full text takes its place; otherwise opening lifts its clamp.
  const 摆好 = (开: boolean) => {
    根.classList.toggle('guide-open', 开);
    其余.hidden = !开;
    if (短的) 短的.hidden = 开 && Boolean(全文);
    if (开关) 开关.ariaExpanded = String(开);
  };
  摆好(条目.开着 ?? false);
  // Measuring makes sense just when opening does nothing but lift the clamp. A full text or
  // details are always something more to see.
  if (开关 && 短的 && !全文 && 详情.length === 0) {
    // 一个字也没截掉的，展开了也没有别的可看。
    new ResizeObserver(() => {
      // One pixel of slack absorbs rounding between the two heights.
      const 全看得到 = 短的.scrollHeight <= 短的.clientHeight + 1;
      // Measured only while closed, because an open text has no clamp and would always seem to
      // fit, which would take away the button for closing it. Using visibility keeps the space
      // reserved, so hiding the arrow doesn't change the text width and set off another
      // measurement.
      if (其余.hidden) 开关.style.visibility = 全看得到 ? 'hidden' : '';
    }).observe(短的);
  }
  if (可展开) {
    // The handler sits on the whole entry, so a tap on the text works as well as one on the arrow,
    // which gets no handler of its own here.
    根.onclick = 点了(() => {
      // The hidden flag of the details is the current state, so its old value is the new open
      // state. The display is updated before the callback runs; an entry that starts open doesn't
      // trigger 展开时.
      const 开 = Boolean(其余.hidden);
      摆好(开);
      (开 ? 条目.展开时 : 条目.收起时)?.();
    });
  }
  return 根;
}

type 章节头 = { 序号: string; 标题: string; 副标题?: string | undefined; 插画?: string; 探头?: string };

/**
 * With both pictures given, the illustration is no longer the last child, and the style sheet
 * shrinks it from 60 to 48 pixels to make room for the one peeking in at the lower edge.
 */
export const 创建章节头 = ({ 序号, 标题, 副标题, 插画, 探头 }: 章节头): HTMLElement =>
  块(
    'guide-chapter',
    创建元素('i', { ariaHidden: 'true', children: 序号 }),
    块('guide-grow', 创建元素('h2', { children: 标题 }), 副标题 && 段(副标题, 'guide-muted')),
    插画 && 图片(插画, 60),
    探头 && 块('guide-peek', 图片(探头, 68)),
  );

export const 创建药丸按钮 = (内容: 子内容, 动作: () => unknown, 图标?: 线条图标名, 颜色?: string): HTMLButtonElement =>
  创建元素('button', {
    className: 'guide-pill',
    style: { color: 颜色 },
    onclick: 点了(动作),
    children: [内容, 图标 && 创建线条图标(图标, 14)],
  });

/**
 * The arrow stands on the side it points to: before the text for -1, after it for 1.
 */
export function 创建箭头按钮(文字: string, 方向: -1 | 1, 动作: () => void): HTMLButtonElement {
  const 按钮 = 创建药丸按钮(
    方向 < 0 ? [创建线条图标('chevron-left', 14), 文字] : [文字, 创建线条图标('chevron-right', 14)],
    动作,
  );
  // guide-next marks the forward button; inside .guide-turn it is pushed to the right and filled
  // with the main colour.
  按钮.classList.toggle('guide-next', 方向 > 0);
  return 按钮;
}

export const 创建提示条 = (图标: 线条图标名, 文字: string, 色调: '紫' | '灰' = '灰', 上边距 = 0): HTMLElement =>
  创建元素('div', {
    className: 色调 === '紫' ? 'guide-strip guide-purple' : 'guide-strip',
    style: { marginTop: `${上边距}px` },
    children: [创建线条图标(图标, 16), 段(文字, 'guide-grow')],
  });

/**
 * Owned by the caller and changed here: 已开 holds the keys of open folds and 元素表 the current
 * element for each key. Keys must be unique within one state, since a second fold with the same
 * key replaces the first in the map and shares its open state.
 */
export type 折叠状态 = { 已开: Set<string>; 变化: () => void; 元素表: Map<string, HTMLElement> };
type 折叠区 = { 键: string; 标题: string; 图标: 线条图标名; 状态: 折叠状态; 内容: () => 子内容; 数量?: number };

/** 里面的东西到第一次打开才画。 */
export function 创建折叠区({ 键, 标题, 图标, 状态, 内容, 数量 }: 折叠区): HTMLElement {
  let 身: HTMLElement | undefined;
  // Refers to 头 and 根, which are declared further down, so it must not run before both exist; the
  // first call comes after them.
  const 摆好 = () => {
    const 开 = 状态.已开.has(键);
    // The body is created on the first opening and kept afterwards. Closing hides it, so 内容 runs
    // at most once per fold and later openings show the same elements.
    if (开) 身 ??= 根.appendChild(块('guide-stack', 内容()));
    if (身) 身.hidden = !开;
    头.ariaExpanded = String(开);
  };
  const 头 = 创建元素('button', {
    'data-focus': `fold-${键}`,
    children: [
      块('guide-disc', 创建线条图标(图标, 18)),
      粗(标题),
      数量 && 段(数量, 'guide-muted'),
      创建线条图标('chevron-down', 18),
    ],
    onclick: 点了(() => {
      // delete returns true when the key was there, which means the fold was open and is now
      // closed. Otherwise the key is added and the fold opens.
      if (!状态.已开.delete(键)) 状态.已开.add(键);
      摆好();
      状态.变化();
    }),
  });
  const 根 = 块('guide-fold', 头);
  // Registered before the first layout, so the element can already be found by its key while its
  // content is being built.
  状态.元素表.set(键, 根);
  摆好();
  return 根;
}

/**
 * Transparency applies just when there is a picture. Without an address the tile keeps its tint
 * and shows the mascot at 78 percent, which is 53 pixels in a tile of 68.
 */
export const 创建配图方块 = (地址: string, 边长 = 68, 透明 = false): HTMLElement =>
  创建元素('div', {
    className: 透明 && 地址 ? 'guide-picture' : 'guide-picture guide-tint',
    style: { width: `${边长}px`, height: `${边长}px` },
    children: 地址 ? 图片(地址, 边长) : 图片(素材地址('绒豆', '坐着'), Math.round(边长 * 0.78)),
  });

type 注意条目 = {
  图标: 线条图标名;
  图标色: string;
  标题: string;
  条目: readonly string[];
  展开时?: () => void;
  术语: 标注;
};

export function 创建注意条目卡({
  图标,
  图标色,
  标题,
  条目: [说明, ...详情],
  展开时,
  术语,
}: 注意条目): HTMLElement | null {
  // The first entry becomes the visible text and the others the details. An empty list gives null
  // instead of a card with nothing but a title.
  if (说明 === undefined) return null;
  const 左 = 创建元素('div', {
    className: 'guide-disc guide-big',
    style: { color: 图标色 },
    children: 创建线条图标(图标, 24),
  });
  return 块('guide-tile', 创建可展开条目({ 标题, 标题色: 'var(--主色调)', 说明, 详情, 左, 展开时, 术语 }));
}

/**
 * Pairs the label with its colour. The key isn't always the label: 草稿 is shown as 待确认. as const
 * keeps the labels as literal types instead of plain strings.
 */
const 状态们 = {
  执行中: ['执行中', 'var(--成功颜色)'],
  草稿: ['待确认', 'var(--警告颜色)'],
  已完成: ['已完成', 'var(--次要文字颜色)'],
} as const;
export type 说明书状态 = keyof typeof 状态们;

export function 状态药丸(状态: 说明书状态): HTMLElement {
  const [说法, color] = 状态们[状态];
  return 创建元素('span', { className: 'guide-status', style: { color }, children: 翻译固定文案(说法) });
}
