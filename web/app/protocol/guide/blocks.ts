/*
 * Supplies the shared pieces that guide screens are assembled from: base styles, small element
 * builders, product pictures, a sheet and a simple full page. The sheet and the page each carry a
 * copy of the base styles, so the rules apply in whichever document or shadow root they are
 * mounted. 打开说明书弹层 returns a handle whose 换内容 refills the open sheet in place, and the first fill
 * takes the same path.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 创建图标按钮, 创建返回按钮 } from '../../shell/kit/controls';
import { 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 轻触反馈 } from '../../shell/native/haptics';

/**
 * .guide-clamp cuts text at the number of lines in --行数, or at three when the variable is not set.
 */
const 底子样式 = css`
  .guide {
    color: var(--文字颜色);
    font-size: var(--字号-正文);
    line-height: 1.55;
    text-align: start;
    overflow-wrap: break-word;
  }
  /* 记号 .guide-sheet */
  .guide,
  .guide * {
    box-sizing: border-box;
  }
  .guide [hidden] {
    display: none !important;
  }
  .guide :is(h1, h2, h3, p, ul) {
    margin: 0;
  }
  .guide h3 {
    font-size: var(--字号-舒展);
    line-height: var(--行高-紧凑);
  }
  .guide ul {
    display: grid;
    gap: 8px;
    padding-left: 20px;
  }
  .guide li::marker {
    color: var(--进度环起色);
  }
  .guide svg {
    flex: none;
  }
  .guide-stack {
    display: flex;
    flex-direction: column;
    gap: 12px;
  }
  .guide-row {
    display: flex;
    align-items: center;
    gap: 10px;
  }
  .guide-grow {
    flex: 1;
    min-width: 0;
  }
  .guide-muted {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .guide-error {
    color: var(--错误颜色);
  }
  .guide-tile {
    padding: 12px;
    border-radius: 18px;
    background: var(--柔和卡片背景);
  }
  .guide-clamp {
    display: -webkit-box;
    overflow: hidden;
    -webkit-box-orient: vertical;
    -webkit-line-clamp: var(--行数, 3);
  }
  .guide-one-line {
    overflow: hidden;
    text-overflow: ellipsis;
    white-space: nowrap;
  }
  .guide-row > h2 {
    font-size: var(--字号-标题);
    line-height: var(--行高-紧凑);
  }
  .guide-flow-page {
    display: flex;
    flex-direction: column;
    height: 100%;
    background: var(--背景颜色);
  }
  .guide-flow-page > header {
    display: grid;
    gap: 8px;
    padding: calc(var(--安全区顶部) + 12px) 20px 12px;
  }
  .guide-flow-page > header > button {
    margin-left: -12px;
  }
  .guide-flow-page > header > h1 {
    font-size: 24px;
    line-height: var(--行高-紧凑);
  }
  .guide-flow-page > main {
    flex: 1;
    min-height: 0;
    padding: 4px 20px 20px;
    overflow-y: auto;
  }
  .guide-flow-page > footer {
    padding: 12px 20px calc(var(--安全区底部) + 12px);
    border-top: 1px solid var(--柔和卡片边框);
  }
`;

/** 放在每一处说明书的根里；`更多` 是里面用到的那几样的样子。 */
export const 创建说明书样式 = (更多 = ''): HTMLStyleElement => 创建元素('style', { textContent: 底子样式 + 更多 });

export const 块 = (类名: string, ...children: 子内容[]): HTMLElement => 创建元素('div', { className: 类名, children });
export const 段 = (内容: 子内容, 类名 = ''): HTMLElement => 创建元素('p', { className: 类名, children: 内容 });
export const 粗 = (内容: 子内容): HTMLElement => 创建元素('strong', { children: 内容 });
export const 图片 = (src: string, 边长: number): HTMLImageElement =>
  创建元素('img', {
    src,
    alt: '',
    width: 边长,
    height: 边长,
    draggable: false,
    style: { objectFit: 'contain', flex: 'none' },
  });

/** 用户自己拍的要带着登录去取；没有就用备着的那张。 */
export function 产品图片(地址: string | null | undefined, 备用: string, 边长: number): HTMLImageElement {
  // Starts with the fallback picture, which simply stays when the address is null, missing or
  // empty.
  const 图 = 图片(备用, 边长);
  if (地址) {
    // A photo is cropped to fill the square, while the fallback keeps the contain setting and is
    // shown whole.
    Object.assign(图.style, { objectFit: 'cover', borderRadius: '28%' });
    设置API图片地址(图, 地址, 备用);
  }
  return 图;
}

/** 点了不再传给底下的卡片。 */
export const 点了 = (动作: () => unknown) => (事件: Event) => {
  事件.stopPropagation();
  轻触反馈();
  // The result is dropped, so an asynchronous 动作 has to handle its own failures.
  void 动作();
};

export type 说明书弹层 = { 元素: HTMLElement; 关闭(): void; 换内容(标题: string, 元素们: 子内容): void };

/**
 * Shared by all sheets, so that each gets its own id and two open ones never describe themselves
 * with the same paragraph.
 */
let 开过的弹层 = 0;

export function 打开说明书弹层(
  宿主: HTMLElement | ShadowRoot,
  标题: string,
  元素们: 子内容,
  关闭后: () => void = () => undefined,
  不要关闭按钮 = false,
): 说明书弹层 {
  const 说明id = `guide-sheet-note-${++开过的弹层}`;
  const 题 = 创建元素('h2', { className: 'guide-grow' });
  // 关闭 is wrapped in a function because the constant is assigned only below, by 升起面板; reading it
  // here directly would throw.
  const 叉 = !不要关闭按钮 && 创建图标按钮('close', 翻译固定文案('关闭'), { onclick: 点了(() => 关闭()) });
  const 元素 = 块('guide guide-stack guide-sheet');
  const 关闭 = 升起面板(宿主, {
    标题,
    页头: 块('guide guide-row', 题, 叉),
    内容: [创建说明书样式(), 元素],
    关闭后,
  });
  const 换内容 = (新标题: string, 新内容: 子内容) => {
    题.textContent = 新标题;
    // The throwaway block turns any kind of 子内容 into nodes, which then move into the sheet. The
    // style element is a sibling of 元素 and so survives the refill.
    元素.replaceChildren(...块('', 新内容).childNodes);
    const 开头 = 元素.firstElementChild;
    // Only a leading paragraph serves as the description. The earlier holder of the id has just
    // left with the old content.
    if (开头?.matches('p')) 开头.id = 说明id;
    // 名字和说明归得到焦点的那个对话框。
    const 对话框 = 元素.closest('dialog');
    if (对话框) 对话框.ariaLabel = 新标题;
    对话框?.setAttribute('aria-describedby', 说明id);
  };
  // Filled after the sheet is raised, because 换内容 looks for the dialog around 元素 to name it.
  换内容(标题, 元素们);
  return { 元素, 关闭, 换内容 };
}

type 简单流程页 = { 标题: string; 说明?: string; 内容: 子内容; 返回?: () => void; 底部?: readonly Node[] };

/**
 * An empty 底部 produces no footer at all, so no bordered strip is left at the bottom.
 */
export const 创建简单流程页 = ({ 标题, 说明, 内容, 返回, 底部 = [] }: 简单流程页): HTMLElement =>
  块(
    'guide guide-flow-page',
    创建元素('header', {
      children: [返回 && 创建返回按钮(返回), 创建元素('h1', { children: 标题 }), 说明 && 段(说明, 'guide-muted')],
    }),
    创建元素('main', { className: 'guide-stack', children: 内容 }),
    底部.length > 0 && 提示停在上面(创建元素('footer', { className: 'guide-stack', children: 底部 })),
    创建说明书样式(),
  );
