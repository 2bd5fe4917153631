/*
 * Makes the cards of a panel's wheel and the picture that follows a finger while dragging. Card
 * states leave as data- attributes and the flight as data-飞, with the looks left to CSS. Nothing
 * here adds listeners or puts elements into the page. A drag uses one picture throughout: create
 * it, move it, then send it flying.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语, 填入文案, 格式化数字 } from '../../../toolkit/texts';
import { 角标图 } from '../pictures';
import { 翻译固定文案 } from '../texts';

export type 面板项目 = {
  id: string;
  图标: string;
  名称: string;
  角标?: keyof typeof 角标图 | undefined;
  热量?: number;
  变质?: boolean;
  占位?: boolean;
  价格?: number;
  已买?: boolean;
  不够?: boolean;
};
export type 卡片文案 = { 金币图标: string; 已买文案: string; 变质文案?: string };

export const 创建小图 = (类名: string, src: string): HTMLImageElement =>
  创建元素('img', { className: 类名, src, alt: '', draggable: false });

export function 创建转盘卡(项: 面板项目, 序: number, { 金币图标, 已买文案, 变质文案 }: 卡片文案): HTMLElement {
  const { 名称, 热量, 价格, 不够, 已买, 占位, 变质 } = 项;
  const 有热量 = 热量 !== undefined;
  const 卡字 = 创建元素('span', {
    className: '卡字',
    children: 创建元素('span', { className: '卡名', children: 名称 }),
  });
  // Spoiled text takes the place of the calories. Testing for undefined lets a food with 0 still
  // say 0 kcal, while an item without calories gets no line.
  const 说热量 = 变质 ? 变质文案 : 有热量 && `${格式化数字(热量)} kcal`;
  if (说热量) 卡字.append(创建元素('span', { className: '卡热量', children: 说热量 }));
  if (价格 !== undefined) {
    const children = 已买 ? 已买文案 : [创建小图('卡币', 金币图标), String(价格)];
    卡字.append(创建元素('span', { className: '卡价', children }));
  }
  const 做什么 = 变质 ? 双语('扔掉{name}', 'Throw away {name}') : 翻译固定文案('小窝喂食菜卡标签');
  // The description is read from the second line of text, so the lines must be appended before
  // this. With 120 kcal and a price of 5 it says the calories; without calories, the price.
  const 卡 = 创建元素('button', {
    className: '转盘项',
    'data-序': 序,
    ariaLabel: 有热量 && !占位 ? 填入文案(做什么, { name: 名称 }) : 名称,
    'aria-description': 卡字.children[1]?.textContent ?? undefined,
    children: [
      创建元素('span', { className: '卡底' }),
      创建元素('span', { className: '卡影' }),
      创建小图('卡图', 项.图标),
      卡字,
    ],
  });
  if (项.角标) 卡.append(创建小图('角标', 角标图[项.角标]));
  // The double negation matters: toggleAttribute given undefined flips the attribute on, so a
  // missing flag would mark the card.
  for (const [名, 有] of Object.entries({ 不够, 已买, 占位, 变质, 热量: 有热量 }))
    卡.toggleAttribute(`data-${名}`, !!有);
  return 卡;
}

/** 拖影的 left、top 是视口里的一点，图以它为中心。 */
export function 挪拖影(拖影: HTMLElement, { x, y }: { x: number; y: number }): void {
  拖影.style.left = `${x}px`;
  拖影.style.top = `${y}px`;
}

export function 创建拖影({ 图标, 变质 }: Pick<面板项目, '图标' | '变质'>, 点: { x: number; y: number }): HTMLElement {
  const 拖影 = 创建小图('拖影', 图标);
  // An undefined flag would likewise switch the class on, hence the conversion.
  拖影.classList.toggle('拖影变质', !!变质);
  挪拖影(拖影, 点);
  return 拖影;
}

/** 怎么飞，写在样式表里。 */
export function 让拖影飞(拖影: HTMLElement, 去处: '回' | '嘴' | '桶', 点: { x: number; y: number }): void {
  // 先让起点生效，不然没有过渡。
  拖影.getBoundingClientRect();
  // Set together with the new position, after the start has been laid out, so the flight's
  // transition applies to that move.
  拖影.dataset.飞 = 去处;
  挪拖影(拖影, 点);
}
