/*
 * Builds the links to the two legal documents, together with their icons. Icons are described as
 * plain tag and attribute data and turned into SVG elements by one function, which the link
 * builder calls. A click opens the document in a viewer over the current page.
 */
import { 创建元素 } from '../../../toolkit/base';
import { type 固定词条键, 翻译固定文案, 选择语言文案 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../haptics';
import { 打开协议文档 } from '../legal/viewer';

const 命名空间 = 'http://www.w3.org/2000/svg';

export type 图标形状 = { 标签: string; 属性: Record<string, string> };

const 线 = (d: string): 图标形状 => ({ 标签: 'path', 属性: { d } });

/** 两份文档各自的图标。 */
export const 协议图标 = {
  用户协议: [线('M7 3.5h7l4 4v13H7z'), 线('M14 3.5v4h4'), 线('M10 12h5'), 线('M10 15.5h5')],
  隐私政策: [线('M12 3.5l7 2.6v5.4c0 4.3-2.9 7.4-7 9-4.1-1.6-7-4.7-7-9V6.1z'), 线('M9 12l2.2 2.2L15.2 10')],
} satisfies Record<string, readonly 图标形状[]>;

export function 创建协议图标(形状们: readonly 图标形状[]): SVGSVGElement {
  // The SVG namespace is required; elements made with plain createElement would not be drawn as
  // SVG.
  const 建 = <K extends keyof SVGElementTagNameMap>(标签: K | string, 属性: Record<string, string>) => {
    const 元素 = document.createElementNS(命名空间, 标签);
    for (const [名, 值] of Object.entries(属性)) 元素.setAttribute(名, 值);
    return 元素;
  };
  const 图 = 建('svg', {
    viewBox: '0 0 24 24',
    fill: 'none',
    stroke: 'currentColor',
    'stroke-width': '1.6',
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
    'aria-hidden': 'true',
  }) as SVGSVGElement;
  图.append(...形状们.map(({ 标签, 属性 }) => 建(标签, 属性)));
  return 图;
}

/** 点开是在这一页上面看全文，不离开。 */
export function 创建协议链接(
  标题: Extract<固定词条键, '用户协议' | '隐私政策'>,
  地址: string,
  形状们: readonly 图标形状[],
): HTMLAnchorElement {
  const 名称 = 翻译固定文案(标题);
  const 链接 = 创建元素('a', {
    className: 'agreement-link',
    href: 地址,
    onclick: (事件: Event) => {
      // Stops the browser from following the href, which would leave the current page.
      事件.preventDefault();
      轻触反馈();
      // The root is read at click time because the link is not yet attached while it is being
      // built. The cast relies on the link being placed inside a shadow root.
      打开协议文档(链接.getRootNode() as ShadowRoot, 标题, 地址);
    },
    children: [
      创建元素('span', {
        children: [
          创建协议图标(形状们),
          创建元素('strong', {
            children: 选择语言文案(
              () => `《${名称}》`,
              () => 名称,
            ),
          }),
        ],
      }),
      创建元素('small', { children: `${翻译固定文案('阅读全文')} ›` }),
    ],
  });
  return 链接;
}
